#include "app/signal_settings.h"

#include <gmock/gmock.h>

namespace kwv {

using testing::ElementsAre;

namespace {

enum VoltUnit { V, mV };
enum HertzUnit { MHz, kHz, Hz, mHz, uHz };
enum SecondUnit { s, ms, us };

// Each command as one line, those without a line in the log marked; a refusal as one line.
std::vector<std::string> LinesOf(const Settings& settings) {
    if (const auto* refusal = std::get_if<Refusal>(&settings))
        return {(refusal->Field + ": " + refusal->Text.Chinese + " / " + refusal->Text.English).toStdString()};
    std::vector<std::string> lines;
    for (const Command& command : std::get<std::vector<Command>>(settings))
        lines.push_back(command.Text.toStdString() + (command.Logged ? "" : " (unlogged)"));
    return lines;
}

// The line that tells the case: a refusal, or the one command that begins like this.
std::string Line(const Settings& settings, const std::string& beginning) {
    const auto lines = LinesOf(settings);
    for (const std::string& line : lines)
        if (std::holds_alternative<Refusal>(settings) || line.starts_with(beginning))
            return line;
    return "no such command";
}

const AcEntries Sine = {.ArbitraryName = "",
                        .DutyCycle = "",
                        .Amplitude = {"1", V},
                        .Offset = {"0", V},
                        .Frequency = {"1", kHz},
                        .Phase = "0"};
const PulseEntries Pulses = {.Amplitude = {"1", V}, .Offset = {"0", V}, .Frequency = {"1", kHz}, .DutyCycle = "50"};
const BurstEntries Bursts = {
    .Amplitude = {"1", V}, .Offset = {"0", V}, .Spacing = {"10", ms}, .Frequency = {"1", kHz}, .Count = "3"};

// An instrument that knows its limits and remembers what it was asked.
struct AskedInstrument {
    // clang-format off
    std::map<QString, QString> Answers = {
        {"BURSt:INTernal:PERiod?max", "5.000000e+02\r"}, {"BURSt:INTernal:PERiod?min", "1.000000e-06"},
        {"SOURce1:FREQuency?max", "2.500000e+07"},       {"SOURce1:FREQuency?min", "1.000000e-06"},
        {"BURSt:NCYCles?max", "65535"},                  {"BURSt:NCYCles?min", "1"},
    };
    // clang-format on
    std::vector<std::string> Asked;

    Settings Set(const BurstEntries& entries) {
        return BurstSettings(entries, [&](const QString& query) {
            Asked.push_back(query.toStdString());
            return Answers.at(query);
        });
    }
};

}  // namespace

TEST(SignalSettings, Dc) {
    EXPECT_THAT(LinesOf(DcSettings({.Offset = {"-500", mV}, .Channel = 2})),
                ElementsAre("SOUR2:FUNC:ARB DC", "SOUR2:VOLT 0.101", "SOUR2:VOLT:OFFS -0.5000", "OUTPut2 ON"));
    EXPECT_EQ(LinesOf(DcSettings({.Offset = {"1", V}, .Output = false})).back(), "OUTPut1 OFF");

    const std::string too_far =
        "edt1: 偏移值有效范围[-9.9495v~9.9495v] / Valid range of offset value[-9.9495v~9.9495v]";
    const std::tuple<const char*, VoltUnit, std::string> rows[] = {
        {" 9.9495 ", V, "SOUR1:VOLT:OFFS 9.9495"},
        {"-9949.5", mV, "SOUR1:VOLT:OFFS -9.9495"},
        {"9.9496", V, too_far},
        {"-9949.6", mV, too_far},
        {"1e300", V, too_far},
        {"-1e308", V, too_far},
        {"0.00015", V, "SOUR1:VOLT:OFFS 0.0002"},
        {"0.00025", V, "SOUR1:VOLT:OFFS 0.0002"},
        {"-0.01", mV, "SOUR1:VOLT:OFFS 0.0000"},
        {" ", V, "edt1: 请输入偏移值 / Please enter an offset value"},
    };
    for (const auto& [text, unit, line] : rows)
        EXPECT_EQ(Line(DcSettings({.Offset = {text, unit}}), "SOUR1:VOLT:OFFS"), line) << text;
}

TEST(SignalSettings, Ac) {
    EXPECT_THAT(
        LinesOf(AcSettings({.Shape = Waveform::Arbitrary,
                            .ArbitraryName = u"ATTAlt(指数衰减振荡)"_s,
                            .DutyCycle = "",
                            .Amplitude = {"32", mV},
                            .Offset = {"234", mV},
                            .Frequency = {"60", MHz},
                            .Phase = "0"})),
        ElementsAre("SOUR1:FUNC ARBitrary (unlogged)", "SOUR1:FUNC:ARBitrary ATTAlt (unlogged)", "SOUR1:VOLT 0.032",
                    "SOUR1:VOLT:OFFS 0.234", "SOUR1:FREQ 60000000.000000", "SOUR1:PHASe 0.0", "OUTPut1 ON"));

    AcEntries square = Sine;
    square.Shape = Waveform::Square;
    square.DutyCycle = " 33.3 ";
    square.Channel = 2;
    square.Output = false;
    EXPECT_THAT(LinesOf(AcSettings(square)),
                ElementsAre("SOUR2:FUNC SQUare", "SOUR2:FUNC:SQUare:DCYCle 33.3 (unlogged)", "SOUR2:VOLT 1.000",
                            "SOUR2:VOLT:OFFS 0.000", "SOUR2:FREQ 1000.000000", "SOUR2:PHASe 0.0", "OUTPut2 OFF"));
    square.DutyCycle = "100.1";
    EXPECT_THAT(LinesOf(AcSettings(square)), ElementsAre("zkb_2: 占空比输入值错误。 / Invalid duty cycle"));
    square.Shape = Waveform::Noise;
    EXPECT_EQ(LinesOf(AcSettings(square)).front(), "SOUR2:FUNC NOISe") << "the duty cycle isn't asked for here";
}

TEST(SignalSettings, AmplitudeAndOffset) {
    const std::string amplitude = "edt4: 幅值有效值[2mV~20V] / Effective value of amplitude[2mV~20V]";
    const auto offset = [](const std::string& range) {
        return "x_1: 偏置值有效值[" + range + "] / Offset effective value[" + range + "]";
    };
    const std::tuple<Entry, Entry, std::string> rows[] = {
        {{"0", V}, {"0", V}, amplitude},
        {{"1.9", mV}, {"0", V}, amplitude},
        {{"20.001", V}, {"0", V}, amplitude},
        {{"2", mV}, {"0.249", V}, "SOUR1:VOLT:OFFS 0.249"},
        {{"100", mV}, {"-0.2", V}, "SOUR1:VOLT:OFFS -0.200"},
        {{"0.1004", V}, {"0.2001", V}, offset("-0.2V~0.2V")},
        {{"0.1005", V}, {"9.9495", V}, "SOUR1:VOLT:OFFS 9.949"},
        {{"1", V}, {"-9.5", V}, "SOUR1:VOLT:OFFS -9.500"},
        {{"1", V}, {"-9501", mV}, offset("-9.5V~9.5V")},
        {{"20", V}, {"0", V}, "SOUR1:VOLT:OFFS 0.000"},
        {{"20", V}, {"1", mV}, offset("0V~0V")},
        // 10 V less half the amplitude, which no binary number is exactly.
        {{"18.6", V}, {"0.7", V}, "SOUR1:VOLT:OFFS 0.700"},
        {{"19.998", V}, {"-1", mV}, "SOUR1:VOLT:OFFS -0.001"},
        {{"19.94", V}, {"31", mV}, offset("-0.03V~0.03V")},
        // A limit that ends in half a millivolt: neither the command nor the message may pass it.
        {{"31", mV}, {"0.2345", V}, "SOUR1:VOLT:OFFS 0.234"},
        {{"31", mV}, {"-234.5", mV}, "SOUR1:VOLT:OFFS -0.234"},
        {{"31", mV}, {"0.2335", V}, "SOUR1:VOLT:OFFS 0.234"},
        {{"31", mV}, {"0.23451", V}, offset("-0.234V~0.234V")},
        {{"19.999", V}, {"1", mV}, offset("0V~0V")},
    };
    for (const auto& [peak, bias, line] : rows) {
        AcEntries entries = Sine;
        entries.Amplitude = peak;
        entries.Offset = bias;
        EXPECT_EQ(Line(AcSettings(entries), "SOUR1:VOLT:OFFS"), line) << qPrintable(peak.Text + ", " + bias.Text);
    }
}

TEST(SignalSettings, FrequencyAndPhase) {
    const std::string frequency = "edt13: 频率有效值[1uHZ~60MHZ] / Frequency effective value[1uHZ~60MHZ]";
    const std::pair<Entry, std::string> frequencies[] = {
        {{"60.000001", MHz}, frequency},
        {{"1", uHz}, "SOUR1:FREQ 0.000001"},
        {{"0.999", uHz}, frequency},
        {{"1.0005", mHz}, "SOUR1:FREQ 0.001001"},
    };
    for (const auto& [entry, line] : frequencies) {
        AcEntries entries = Sine;
        entries.Frequency = entry;
        EXPECT_EQ(Line(AcSettings(entries), "SOUR1:FREQ"), line);
    }

    const std::string phase = "edt15: 相位有效值[0.0-360.0] / Phase effective value[0.0-360.0]";
    const std::pair<const char*, std::string> phases[] = {
        {"360", "SOUR1:PHASe 360.0"}, {"89.95", "SOUR1:PHASe 90.0"}, {"360.01", phase}, {"-1", phase}};
    for (const auto& [text, line] : phases) {
        AcEntries entries = Sine;
        entries.Phase = text;
        EXPECT_EQ(Line(AcSettings(entries), "SOUR1:PHASe"), line);
    }
}

TEST(SignalSettings, Pulse) {
    EXPECT_THAT(LinesOf(PulseSettings(Pulses)),
                ElementsAre("SOUR1:FUNC SQU", "SOUR1:VOLT 1.000", "SOUR1:VOLT:OFFS 0.000", "SOUR1:FREQ 1000.000000",
                            "SOUR1:FUNC:SQU:DCYC 50", "OUTPut1 ON"));

    const auto band = [](const std::string& range) {
        return "edt7: 占空比有效值[" + range + "] / Valid values for duty cycle[" + range + "]";
    };
    const std::tuple<Entry, const char*, std::string> rows[] = {
        {{"100", kHz}, "10", "SOUR1:FUNC:SQU:DCYC 10"},
        {{"100", kHz}, "99.1", band("1%~99%")},
        {{"100.001", kHz}, "10", band("20%~80%")},
        {{"5", MHz}, "80", "SOUR1:FUNC:SQU:DCYC 80"},
        {{"10", MHz}, "61", band("40%~60%")},
        {{"15", MHz}, "50.4", "SOUR1:FUNC:SQU:DCYC 50"},
        {{"15000000.00001", Hz}, "50", "SOUR1:FUNC:SQU:DCYC 50"},
        {{"15.1", MHz}, "50", "edt14: 频率有效值[1uHZ~15MHZ] / Frequency effective value[1uHZ~15MHZ]"},
    };
    for (const auto& [frequency, duty_cycle, line] : rows) {
        PulseEntries entries = Pulses;
        entries.Frequency = frequency;
        entries.DutyCycle = duty_cycle;
        EXPECT_EQ(Line(PulseSettings(entries), "SOUR1:FUNC:SQU:DCYC"), line) << duty_cycle;
    }
}

TEST(SignalSettings, Burst) {
    AskedInstrument instrument;
    EXPECT_THAT(LinesOf(instrument.Set(Bursts)),
                ElementsAre("BURS:MODE NCYC", "BURS:SOUR INT", "BURS:STAT ON", "OUTP1 ON", "SOUR1:VOLT 1.000",
                            "SOUR1:VOLT:OFFS 0.000", "BURS:INT:PER 0.010000", "SOURce1:FREQuency 1000.000000",
                            "BURS:NCYC 3", "BURSt:SOURce INTernal"));
    EXPECT_THAT(instrument.Asked,
                ElementsAre("BURSt:INTernal:PERiod?max", "BURSt:INTernal:PERiod?min", "SOURce1:FREQuency?max",
                            "SOURce1:FREQuency?min", "BURSt:NCYCles?max", "BURSt:NCYCles?min"));

    BurstEntries manual = Bursts;
    manual.Source = TriggerSource::Manual;
    manual.Output = false;
    const auto lines = LinesOf(instrument.Set(manual));
    EXPECT_THAT(lines, testing::IsSupersetOf({"BURS:STAT OFF", "OUTP1 OFF"}));
    EXPECT_EQ(lines.back(), "BURSt:SOURce MANual");
}

TEST(SignalSettings, BurstWithinTheInstrumentsLimits) {
    struct Row {
        Entry Spacing;
        Entry Frequency;
        const char* Count;
        std::string Line;
        std::size_t Queries;  // a refusal ends the questions
    };
    const std::string spacing = "edt18: 串间隔有效值[0.000001s~500s] / Valid values for string spacing[0.000001s~500s]";
    const std::string frequency =
        "edt17: 脉冲频率有效值[0.000001HZ~25000000HZ] / RMS pulse frequency[0.000001HZ~25000000HZ]";
    const std::string count = "edt10: 脉冲数有效值[1~65535] / Valid values for pulse count[1~65535]";
    const Row rows[] = {
        {{"500", s}, {"25", MHz}, "65535", "BURS:NCYC 65535", 6},
        {{"1", us}, {"1", uHz}, "1", "BURS:NCYC 1", 6},
        {{"500.001", s}, {"1", Hz}, "1", spacing, 2},
        {{"0", s}, {"1", Hz}, "1", spacing, 2},
        {{"1", s}, {"25.1", MHz}, "1", frequency, 4},
        {{"1", s}, {"1", Hz}, "0", count, 6},
        {{"1", s}, {"1", Hz}, "65536", count, 6},
    };
    for (const Row& row : rows) {
        AskedInstrument instrument;
        BurstEntries entries = Bursts;
        entries.Spacing = row.Spacing;
        entries.Frequency = row.Frequency;
        entries.Count = row.Count;
        EXPECT_EQ(Line(instrument.Set(entries), "BURS:NCYC "), row.Line);
        EXPECT_EQ(instrument.Asked.size(), row.Queries) << row.Line;
    }

    AskedInstrument silent;
    silent.Answers["SOURce1:FREQuency?max"] = "";
    EXPECT_THAT([&] { silent.Set(Bursts); }, testing::ThrowsMessage<EConvertError>("设备没有应答"));
    EXPECT_EQ(silent.Asked.size(), 3u);
}

// Emptied one by one from the last to the first, the fields are named in the order in which they are checked.
TEST(SignalSettings, EmptyFieldsInTheirOrder) {
    AcEntries ac = Sine;
    ac.Shape = Waveform::Ramp;
    ac.DutyCycle = "50";
    const std::pair<QString*, const char*> ac_rows[] = {
        {&ac.Phase, "edt15: 请输入相位 / Please enter the phase"},
        {&ac.Frequency.Text, "edt13: 请输入频率 / Please enter the frequency"},
        {&ac.Offset.Text, "x_1: 请输入偏置值 / Please enter the offset value"},
        {&ac.Amplitude.Text, "edt4: 请输入幅值 / Please enter the amplitude"},
        {&ac.DutyCycle, "zkb_2: 请输入占空比 / Please enter the duty cycle"},
    };
    for (const auto& [text, line] : ac_rows) {
        *text = " ";
        EXPECT_THAT(LinesOf(AcSettings(ac)), ElementsAre(line));
    }

    PulseEntries pulse = Pulses;
    const std::pair<QString*, const char*> pulse_rows[] = {
        {&pulse.DutyCycle, "edt7: 请输入占空比 / Please enter the duty cycle"},
        {&pulse.Frequency.Text, "edt14: 请输入频率 / Please enter the frequency"},
        {&pulse.Offset.Text, "x_11: 请输入偏置值 / Please enter the offset value"},
        {&pulse.Amplitude.Text, "edt16: 请输入幅值 / Please enter the amplitude"},
    };
    for (const auto& [text, line] : pulse_rows) {
        *text = "";
        EXPECT_THAT(LinesOf(PulseSettings(pulse)), ElementsAre(line));
    }

    BurstEntries burst = Bursts;
    const std::pair<QString*, const char*> burst_rows[] = {
        {&burst.Frequency.Text, "edt17: 请输入脉冲周期 / Please enter the pulse period"},
        {&burst.Count, "edt10: 请输入脉冲数量 / Please enter the number of pulses"},
        {&burst.Spacing.Text, "edt18: 请输入串间隔 / Please enter the string interval"},
        {&burst.Offset.Text, "x_12: 请输入偏置值 / Please enter the offset value"},
        {&burst.Amplitude.Text, "edt19: 请输入脉冲幅度 / Please enter the pulse amplitude"},
    };
    AskedInstrument instrument;
    for (const auto& [text, line] : burst_rows) {
        *text = "";
        EXPECT_THAT(LinesOf(instrument.Set(burst)), ElementsAre(line));
    }
    EXPECT_TRUE(instrument.Asked.empty());
}

TEST(SignalSettings, TextsThatAreNoNumbers) {
    for (const char* text : {"nan", "inf", ".", "1.2.3"}) {
        EXPECT_THAT([&] { DcSettings({.Offset = {text, V}}); },
                    testing::ThrowsMessage<EConvertError>("“" + std::string(text) + "”不是有效的数值"));
        AcEntries ac = Sine;
        ac.Phase = text;
        EXPECT_THROW(AcSettings(ac), EConvertError) << text;
    }
    EXPECT_THAT([&] { DcSettings({.Offset = {QString(5000, u'-'), V}}); },
                testing::ThrowsMessage<EConvertError>("“" + std::string(40, '-') + "…”不是有效的数值"));
}

}  // namespace kwv

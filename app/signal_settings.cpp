#include "app/signal_settings.h"

#include "app/instrument_number.h"
#include "platform/values/formats.h"

#include <QRegularExpression>
#include <algorithm>
#include <cmath>
#include <span>

namespace kwv {

namespace {

// ---- what the operator is told ----

struct Words {
    QStringView Chinese;
    QStringView English;
};

constexpr Words EnterDcOffset = {u"请输入偏移值", u"Please enter an offset value"};
constexpr Words EnterDutyCycle = {u"请输入占空比", u"Please enter the duty cycle"};
constexpr Words EnterAmplitude = {u"请输入幅值", u"Please enter the amplitude"};
constexpr Words EnterOffset = {u"请输入偏置值", u"Please enter the offset value"};
constexpr Words EnterFrequency = {u"请输入频率", u"Please enter the frequency"};
constexpr Words EnterPhase = {u"请输入相位", u"Please enter the phase"};
constexpr Words EnterPulseAmplitude = {u"请输入脉冲幅度", u"Please enter the pulse amplitude"};
constexpr Words EnterSpacing = {u"请输入串间隔", u"Please enter the string interval"};
constexpr Words EnterCount = {u"请输入脉冲数量", u"Please enter the number of pulses"};
constexpr Words EnterPulsePeriod = {u"请输入脉冲周期", u"Please enter the pulse period"};
constexpr Words WrongDutyCycle = {u"占空比输入值错误。", u"Invalid duty cycle"};

// The range follows in brackets.
constexpr Words DcOffsetRange = {u"偏移值有效范围", u"Valid range of offset value"};
constexpr Words AmplitudeRange = {u"幅值有效值", u"Effective value of amplitude"};
constexpr Words OffsetRange = {u"偏置值有效值", u"Offset effective value"};
constexpr Words FrequencyRange = {u"频率有效值", u"Frequency effective value"};
constexpr Words PhaseRange = {u"相位有效值", u"Phase effective value"};
constexpr Words DutyCycleRange = {u"占空比有效值", u"Valid values for duty cycle"};
constexpr Words SpacingRange = {u"串间隔有效值", u"Valid values for string spacing"};
constexpr Words PulseFrequencyRange = {u"脉冲频率有效值", u"RMS pulse frequency"};
constexpr Words CountRange = {u"脉冲数有效值", u"Valid values for pulse count"};

// A refusal is thrown where a check fails, and handed to the caller as the result.
Refusal Refused(const QString& field, const Words& words) {
    return {field, {words.Chinese.toString(), words.English.toString()}};
}

Refusal OutOfRange(const QString& field, const Words& words, const QString& range) {
    return {field, {u"%1[%2]"_s.arg(words.Chinese, range), u"%1[%2]"_s.arg(words.English, range)}};
}

void MustBeGiven(const QString& text, const QString& field, const Words& words) {
    if (text.trimmed().isEmpty())
        throw Refused(field, words);
}

// ---- values and their limits ----

// In the order of the unit boxes.
constexpr double Volts[] = {1, 1e-3};                  // V, mV
constexpr double Hertz[] = {1e6, 1e3, 1, 1e-3, 1e-6};  // MHz, kHz, Hz, mHz, uHz
constexpr double Seconds[] = {1, 1e-3, 1e-6};          // s, ms, us

// "1,500" without its comma, where people write thousands so. Of "1,5" nobody can say what it is meant to be.
QString WithoutThousands(const QString& text) {
    static const QRegularExpression grouped(u"^\\s*-?[1-9]\\d{0,2}(,\\d{3})+(\\.\\d*)?\\s*$"_s);
    const bool has_thousands = Locale().Formats.ThousandSeparator == u',' && grouped.match(text).hasMatch();
    return has_thousands ? QString(text).remove(u',') : text;
}

double NumberIn(const QString& text) {
    if (const auto number = TryStrToFloat(WithoutThousands(text)))
        return *number;
    throw NoNumber({u"“%1”不是有效的数值"_s, u"'%1' is not a valid number"_s}, text);
}

// Operators count in decimals. Cut to 15 digits, a product is the same number as its text.
double AsDecimal(double value) { return TryStrToFloat(FloatToStr(value)).value_or(value); }

double ValueOf(const Entry& entry, std::span<const double> units) {
    return AsDecimal(NumberIn(entry.Text) * units[entry.Unit]);
}

// Differences in the thirteenth digit don't count.
bool IsAbove(double value, double limit) {
    return value - limit > 1e-12 * std::max(1.0, std::min(std::abs(value), std::abs(limit)));
}

QString AmplitudeText(const Entry& entry, const QString& field) {
    const double amplitude = ValueOf(entry, Volts);
    if (amplitude < 0.002 || amplitude > 20)
        throw OutOfRange(field, AmplitudeRange, u"2mV~20V"_s);
    return FormatFloat(u"0.000"_s, amplitude);
}

// To whole millivolts as usual. Only the half that would pass the limit goes towards zero.
QString RoundedWithin(double limit, const QString& pattern, double volts) {
    const QString text = FormatFloat(pattern, volts);
    if (std::abs(StrToFloat(text)) <= limit)
        return text;
    return FormatFloat(pattern, volts - std::copysign(0.0005, volts));
}

// Amplitude and offset together must stay within what the output can give. An amplitude has three decimals, so the
// limit has four: 10 V less 9.3 V is 0.7 V and not a little below it.
QString OffsetText(const Entry& entry, const QString& field, const QString& amplitude_text) {
    const double amplitude = StrToFloat(amplitude_text);
    const double limit = StrToFloat(FormatFloat(u"0.0000"_s, (amplitude <= 0.1 ? 0.25 : 10) - amplitude / 2));
    const double offset = ValueOf(entry, Volts);
    if (std::abs(offset) > limit) {
        const QString least = RoundedWithin(limit, u"0.###"_s, -limit);
        const QString most = RoundedWithin(limit, u"0.###"_s, limit);
        throw OutOfRange(field, OffsetRange, u"%1V~%2V"_s.arg(least, most));
    }
    return RoundedWithin(limit, u"0.000"_s, offset);
}

QString FrequencyText(const Entry& entry, const QString& field, int most_megahertz) {
    const double frequency = ValueOf(entry, Hertz);
    if (frequency < 1e-6 - 1e-16 || IsAbove(frequency, most_megahertz * 1e6))
        throw OutOfRange(field, FrequencyRange, u"1uHZ~%1MHZ"_s.arg(most_megahertz));
    return FormatFloat(u"0.000000"_s, frequency);
}

// The faster the pulses, the narrower the band.
struct DutyCycleBand {
    double AboveHertz;
    int Least;
    int Most;
};
constexpr DutyCycleBand DutyCycleBands[] = {
    {5000000, 40, 60},
    {100000, 20, 80},
    {0, 1, 99},
};

QString PulseDutyCycleText(const QString& text, const QString& field, const QString& frequency_text) {
    const double duty_cycle = NumberIn(text);
    const double frequency = StrToFloat(frequency_text);
    const DutyCycleBand& band =
        *std::ranges::find_if(DutyCycleBands, [&](const DutyCycleBand& row) { return frequency > row.AboveHertz; });
    if (duty_cycle < band.Least || duty_cycle > band.Most)
        throw OutOfRange(field, DutyCycleRange, u"%1%~%2%"_s.arg(band.Least).arg(band.Most));
    return FormatFloat(u"0"_s, duty_cycle);
}

// The instrument itself knows its limits for bursts.
struct Limits {
    double Least;
    double Most;
};

Limits AskLimits(const AskInstrument& ask, const QString& setting) {
    const double most = ParseInstrumentNumber(ask(setting + u"?max"_s));
    const double least = ParseInstrumentNumber(ask(setting + u"?min"_s));
    return {least, most};
}

void MustLieWithin(const Limits& limits, double value, const QString& field, const Words& words, const QString& unit) {
    if (!IsAbove(limits.Least, value) && !IsAbove(value, limits.Most))
        return;
    const QString pattern = u"0.######"_s;
    throw OutOfRange(field, words,
                     FormatFloat(pattern, limits.Least) + unit + u'~' + FormatFloat(pattern, limits.Most) + unit);
}

// ---- commands ----

struct Shape {
    const char* Function;
    bool HasDutyCycle;
};
constexpr Shape Shapes[] = {
    // in the order of Waveform
    {"SIN", false}, {"SQUare", true}, {"RAMP", true}, {"PULSe", true}, {"NOISe", false}, {"ARBitrary", false},
};

constexpr const char* TriggerSourceNames[] = {"INTernal", "EXT", "MANual"};  // in the order of TriggerSource

constexpr bool Unlogged = false;

QString Source(int channel) { return "SOUR" + QString::number(channel); }

QString OnOff(bool on) { return on ? "ON" : "OFF"; }

QString OutputCommand(int channel, bool on) { return "OUTPut" + QString::number(channel) + " " + OnOff(on); }

}  // namespace

bool HasDutyCycle(Waveform waveform) { return Shapes[int(waveform)].HasDutyCycle; }

Settings DcSettings(const DcEntries& entries) try {
    MustBeGiven(entries.Offset.Text, u"edt1"_s, EnterDcOffset);

    // Counted in tenths of a millivolt; halves go to the even count.
    const double typed = std::nearbyint(AsDecimal(NumberIn(entries.Offset.Text) * 10000));
    const double count = std::nearbyint(AsDecimal(typed * Volts[entries.Offset.Unit]));
    if (std::abs(count) > 99495)
        throw OutOfRange(u"edt1"_s, DcOffsetRange, u"-9.9495v~9.9495v"_s);

    const QString source = Source(entries.Channel);
    return std::vector<Command>{
        {source + ":FUNC:ARB DC"},
        {source + ":VOLT 0.101"},
        {source + ":VOLT:OFFS " + FormatFloat(u"0.0000"_s, count / 10000)},
        {OutputCommand(entries.Channel, entries.Output)},
    };
} catch (const Refusal& refusal) {
    return refusal;
}

Settings AcSettings(const AcEntries& entries) try {
    const bool has_duty_cycle = HasDutyCycle(entries.Shape);
    if (has_duty_cycle) {
        MustBeGiven(entries.DutyCycle, u"zkb_2"_s, EnterDutyCycle);
        const double duty_cycle = NumberIn(entries.DutyCycle);
        if (duty_cycle < 0 || duty_cycle > 100)
            throw Refused(u"zkb_2"_s, WrongDutyCycle);
    }
    MustBeGiven(entries.Amplitude.Text, u"edt4"_s, EnterAmplitude);
    MustBeGiven(entries.Offset.Text, u"x_1"_s, EnterOffset);
    MustBeGiven(entries.Frequency.Text, u"edt13"_s, EnterFrequency);
    MustBeGiven(entries.Phase, u"edt15"_s, EnterPhase);

    const QString amplitude = AmplitudeText(entries.Amplitude, u"edt4"_s);
    const QString offset = OffsetText(entries.Offset, u"x_1"_s, amplitude);
    const QString frequency = FrequencyText(entries.Frequency, u"edt13"_s, 60);
    const double phase = NumberIn(entries.Phase);
    if (phase < 0 || phase > 360)
        throw OutOfRange(u"edt15"_s, PhaseRange, u"0.0-360.0"_s);

    const QString source = Source(entries.Channel);
    const bool arbitrary = entries.Shape == Waveform::Arbitrary;
    std::vector<Command> commands = {{source + ":FUNC " + Shapes[int(entries.Shape)].Function, !arbitrary}};
    if (arbitrary)
        commands.push_back({source + ":FUNC:ARBitrary " + entries.ArbitraryName.section(u'(', 0, 0), Unlogged});
    if (has_duty_cycle)
        commands.push_back({source + ":FUNC:SQUare:DCYCle " + entries.DutyCycle.trimmed(), Unlogged});
    commands.push_back({source + ":VOLT " + amplitude});
    commands.push_back({source + ":VOLT:OFFS " + offset});
    commands.push_back({source + ":FREQ " + frequency});
    commands.push_back({source + ":PHASe " + FormatFloat(u"0.0"_s, phase)});
    commands.push_back({OutputCommand(entries.Channel, entries.Output)});
    return commands;
} catch (const Refusal& refusal) {
    return refusal;
}

Settings PulseSettings(const PulseEntries& entries) try {
    MustBeGiven(entries.Amplitude.Text, u"edt16"_s, EnterAmplitude);
    MustBeGiven(entries.Offset.Text, u"x_11"_s, EnterOffset);
    MustBeGiven(entries.Frequency.Text, u"edt14"_s, EnterFrequency);
    MustBeGiven(entries.DutyCycle, u"edt7"_s, EnterDutyCycle);

    const QString amplitude = AmplitudeText(entries.Amplitude, u"edt16"_s);
    const QString offset = OffsetText(entries.Offset, u"x_11"_s, amplitude);
    const QString frequency = FrequencyText(entries.Frequency, u"edt14"_s, 15);
    const QString duty_cycle = PulseDutyCycleText(entries.DutyCycle, u"edt7"_s, frequency);

    const QString source = Source(entries.Channel);
    return std::vector<Command>{
        {source + ":FUNC SQU"},
        {source + ":VOLT " + amplitude},
        {source + ":VOLT:OFFS " + offset},
        {source + ":FREQ " + frequency},
        {source + ":FUNC:SQU:DCYC " + duty_cycle},
        {OutputCommand(entries.Channel, entries.Output)},
    };
} catch (const Refusal& refusal) {
    return refusal;
}

Settings BurstSettings(const BurstEntries& entries, const AskInstrument& ask) try {
    MustBeGiven(entries.Amplitude.Text, u"edt19"_s, EnterPulseAmplitude);
    MustBeGiven(entries.Offset.Text, u"x_12"_s, EnterOffset);
    MustBeGiven(entries.Spacing.Text, u"edt18"_s, EnterSpacing);
    MustBeGiven(entries.Count, u"edt10"_s, EnterCount);
    MustBeGiven(entries.Frequency.Text, u"edt17"_s, EnterPulsePeriod);

    const QString amplitude = AmplitudeText(entries.Amplitude, u"edt19"_s);
    const QString offset = OffsetText(entries.Offset, u"x_12"_s, amplitude);

    const Limits spacings = AskLimits(ask, u"BURSt:INTernal:PERiod"_s);
    const double spacing = ValueOf(entries.Spacing, Seconds);
    MustLieWithin(spacings, spacing, u"edt18"_s, SpacingRange, u"s"_s);

    const Limits frequencies = AskLimits(ask, u"SOURce1:FREQuency"_s);
    const double frequency = ValueOf(entries.Frequency, Hertz);
    MustLieWithin(frequencies, frequency, u"edt17"_s, PulseFrequencyRange, u"HZ"_s);

    const Limits counts = AskLimits(ask, u"BURSt:NCYCles"_s);
    const double count = NumberIn(entries.Count);
    MustLieWithin(counts, count, u"edt10"_s, CountRange, {});

    const QString output = OnOff(entries.Output);
    return std::vector<Command>{
        {"BURS:MODE NCYC"},
        {"BURS:SOUR INT"},
        {"BURS:STAT " + output},
        {"OUTP1 " + output},
        {"SOUR1:VOLT " + amplitude},
        {"SOUR1:VOLT:OFFS " + offset},
        {"BURS:INT:PER " + FormatFloat(u"0.000000"_s, spacing)},
        {"SOURce1:FREQuency " + FormatFloat(u"0.000000"_s, frequency)},
        {"BURS:NCYC " + FormatFloat(u"0"_s, count)},
        {QString("BURSt:SOURce ") + TriggerSourceNames[int(entries.Source)]},
    };
} catch (const Refusal& refusal) {
    return refusal;
}

}  // namespace kwv

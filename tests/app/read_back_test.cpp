#include "app/read_back.h"

#include <gmock/gmock.h>

namespace kwv {

using testing::ElementsAre;

namespace {

class ReadBack : public testing::Test {
protected:
    void TearDown() override { LanguageCode = u"CHN"_s; }

    // What the panel asks and shows for one tab when the instrument gives these answers in turn.
    static std::vector<std::string> Read(SignalTab tab, int channel, const std::vector<QString>& answers) {
        std::vector<std::string> lines;
        auto answer = answers.begin();
        for (const ReadBackLine& line : ReadBackLines(tab))
            lines.push_back((QueryOf(line, channel) + " " + MemoLine(line, *answer++)).toStdString());
        return lines;
    }
};

}  // namespace

TEST_F(ReadBack, InChinese) {
    EXPECT_THAT(Read(SignalTab::Dc, 1, {"-5.000000e-01\r"}), ElementsAre("SOUR1:VOLT:OFFS? 偏移: -0.5V"));
    EXPECT_THAT(Read(SignalTab::Pulse, 2, {"SQU\r", "1", "0.25", "1.500000e+07", "5.000000e+01"}),
                ElementsAre("SOUR2:FUNC? 波形: SQU", "SOUR2:VOLT? 幅值: 1v", "SOUR2:VOLT:OFFS? 偏置: 0.25v",
                            "SOUR2:FREQ? 频率: 15000000hz", "SOUR2:FUNC:SQU:DCYC? 占空比: 50%"));
    EXPECT_THAT(
        Read(SignalTab::Burst, 2, {"1", "0", "1.000000e-06", "1000", "3", "INT"}),
        ElementsAre("SOUR:VOLT? 幅值: 1v", "SOUR:VOLT:OFFS? 偏置: 0v", "BURS:INT:PER? 串间隔: 1E-6s",
                    "SOURce1:FREQuency? 脉冲频率: 1000hz", "BURSt:NCYCles? 脉冲数: 3", "BURSt:SOURce? 触发源: INT"));
}

TEST_F(ReadBack, InEnglish) {
    LanguageCode = u"ENG"_s;
    EXPECT_THAT(Read(SignalTab::Ac, 2, {"SIN", "2.000000e+00", "0.000000e+00", "1.000000e+03", "9.000000e+01"}),
                ElementsAre("SOUR2:FUNC? waveform: SIN", "SOUR2:VOLT? Amplitude: 2v", "SOUR2:VOLT:OFFS? Bias: 0v",
                            "SOUR2:FREQ? frequency: 1000hz", "SOUR2:PHASe? phase: 90°"));
}

TEST_F(ReadBack, AnAnswerThatIsNoNumber) {
    EXPECT_THROW(MemoLine(ReadBackLines(SignalTab::Dc).front(), "ERROR"), EConvertError);
}

}  // namespace kwv

#include "app/read_back.h"

#include "app/instrument_number.h"

namespace kwv {

namespace {

constexpr ReadBackLine Dc[] = {
    {u"SOUR%:VOLT:OFFS?", u"偏移", u"offset", u"V"},
};
constexpr ReadBackLine Ac[] = {
    {u"SOUR%:FUNC?", u"波形", u"waveform", u"", false}, {u"SOUR%:VOLT?", u"幅值", u"Amplitude", u"v"},
    {u"SOUR%:VOLT:OFFS?", u"偏置", u"Bias", u"v"},      {u"SOUR%:FREQ?", u"频率", u"frequency", u"hz"},
    {u"SOUR%:PHASe?", u"相位", u"phase", u"°"},
};
constexpr ReadBackLine Pulse[] = {
    {u"SOUR%:FUNC?", u"波形", u"waveform", u"", false},
    {u"SOUR%:VOLT?", u"幅值", u"Amplitude", u"v"},
    {u"SOUR%:VOLT:OFFS?", u"偏置", u"Bias", u"v"},
    {u"SOUR%:FREQ?", u"频率", u"frequency", u"hz"},
    {u"SOUR%:FUNC:SQU:DCYC?", u"占空比", u"Duty cycle", u"%"},
};
constexpr ReadBackLine Burst[] = {
    {u"SOUR:VOLT?", u"幅值", u"Amplitude", u"v"},
    {u"SOUR:VOLT:OFFS?", u"偏置", u"Bias", u"v"},
    {u"BURS:INT:PER?", u"串间隔", u"String interval", u"s"},
    {u"SOURce1:FREQuency?", u"脉冲频率", u"Pulse frequency", u"hz"},
    {u"BURSt:NCYCles?", u"脉冲数", u"Number of pulses", u""},
    {u"BURSt:SOURce?", u"触发源", u"Trigger source", u"", false},
};

constexpr std::span<const ReadBackLine> Tabs[] = {Dc, Ac, Pulse, Burst};

}  // namespace

std::span<const ReadBackLine> ReadBackLines(SignalTab tab) { return Tabs[int(tab)]; }

QString QueryOf(const ReadBackLine& line, int channel) {
    return line.Query.toString().replace(u'%', QString::number(channel));
}

QString MemoLine(const ReadBackLine& line, const QString& reply) {
    const QStringView label = IsEnglish() ? line.English : line.Chinese;
    const QString value = line.IsNumber ? FloatToStr(ParseInstrumentNumber(reply)) : reply.trimmed();
    return u"%1: %2%3"_s.arg(label, value, line.Unit);
}

}  // namespace kwv

#include "app/panel_texts.h"

#include "app/globals.h"

namespace kwv {

namespace {

struct ControlText {
    QStringView Control, Chinese, English;
};

struct Item {
    QStringView Chinese, English;
};

constexpr ControlText Texts[] = {
    // Menu and toolbar
    {u"N00", u"系统设置", u"System"},
    {u"N01", u"串口设置", u"Serial port settings"},
    {u"N10", u"帮助", u"Help"},
    {u"btn1", u"巡检设备", u"Inspection equipment"},
    {u"btn2", u"连接设备", u"Connected Device"},
    {u"btn3", u"断开设备", u"Disconnect device"},

    // DC
    {u"ts1", u"直流信号源", u"DC signal source"},
    {u"grp11", u"参数设置", u"Parameter settings"},
    {u"Show1_1", u"偏移", u"shifting"},
    {u"Show1", u"[-9.9495v~9.9495v]", u"[-9.9495v~9.9495v]"},
    {u"show1_2", u"直流信号", u"dc signal"},
    {u"btn1_1", u"设置", u"Set"},

    // AC
    {u"ts2", u"交流信号源", u"AC signal source"},
    {u"grp22", u"参数设置", u"Parameter settings"},
    {u"Show2_2", u"波形", u"wave form"},
    {u"zkb_1", u"占空比", u"Duty cycle"},
    {u"zkb_3", u"%", u"%"},
    {u"Show2_3", u"幅值", u"amplitude"},
    {u"Show2", u"[2mV~20V]", u"[2mV~20V]"},
    {u"Show2_4", u"偏置", u"bias"},
    {u"Show2_5", u"频率", u"frequency"},
    {u"Show3", u"[1uHZ~60MHZ]", u"[1uHZ~60MHZ]"},
    {u"Show2_6", u"相位", u"phase"},
    {u"lbl26", u"° ", u"° "},
    {u"Show4", u"[0.0~360.0]", u"[0.0~360.0]"},
    {u"show2_1", u"交流信号", u"ac signal"},
    {u"btn2_1", u"设置", u"Set"},

    // Pulse
    {u"ts3", u"脉冲信号源", u"Pulse signal source"},
    {u"grp33", u"参数设置", u"Parameter settings"},
    {u"show3_2", u"幅值", u"amplitude"},
    {u"Show6", u"[2mV~20V]", u"[2mV~20V]"},
    {u"show3_3", u"偏置", u"bias"},
    {u"show3_4", u"频率", u"frequency"},
    {u"Show7", u"[1uHZ~15MHZ]", u"[1uHZ~15MHZ]"},
    {u"show3_5", u"占空比", u"Duty cycle"},
    {u"lbl12", u"%", u"%"},
    {u"show3_1", u"脉冲信号", u"pulse signal"},
    {u"btn3_1", u"设置", u"Set"},

    // Pulse train
    {u"ts4", u"脉冲串信号源", u"Pulse train signal source"},
    {u"grp44", u"参数设置", u"Parameter settings"},
    {u"show4_2", u"脉冲幅值", u"amplitude"},
    {u"Show8", u"[2mV~20V]", u"[2mV~20V]"},
    {u"show4_3", u"偏置", u"bias"},
    {u"show4_4", u"串间隔", u"spacing"},
    {u"show4_5", u"脉冲频率", u"frequency"},
    {u"show4_6", u"脉冲数", u"Pulse count"},
    {u"show4_7", u"触发源", u"Trigger Source"},
    {u"show4_1", u"脉冲串信号", u"burst signal"},
    {u"btn4_1", u"设置", u"Set"},
    {u"Btn4_2", u"触发", u"Trigger"},

    // Information
    {u"grp12", u"信息", u"information"},
    {u"btnRead", u"读取", u"Read"},
    {u"btnclear", u"清空", u"Clear"},

    // Port dialog
    {u"FrmSysPara", u"通讯串口选择", u"Communication serial port selection"},
    {u"show1", u"串口号", u"serial:"},
    {u"btnok", u"确定", u"OK"},
    {u"btncancel", u"取消", u"Cancel"},
};

constexpr struct {
    QStringView Control, Hint;
} Hints[] = {
    {u"btn2", u"设置远程模式"},
    {u"edt4", u"范围(0v~10v)、精确到mv,溢出按极值计算"},
    {u"edt13", u"范围(1uHz~25MHz)、精确到uHz,溢出按极值计算"},
    {u"edt14", u"范围(1uHz~25MHz)、精确到uHz,溢出按极值计算"},
    {u"edt15", u"范围(0°~180°)、精确到0.1°,溢出按极值计算"},
    {u"edt7", u"范围(10%~90%)、精确到0.1%,溢出按极值计算"},
    {u"edt16", u"范围(-10v~10v)、精确到mv,溢出按极值计算"},
    {u"edt19", u"范围(-10v~10v)、精确到mv,溢出按极值计算"},
    {u"edt10", u"范围(1~65535),溢出按极值计算"},
    {u"edt17", u"范围(200ns~10s)、精确到100ns,溢出按极值计算"},
    {u"edt18", u"范围(4ms~500s)、精确到100ns,溢出按极值计算"},
};

// clang-format off
constexpr Item Waveforms[] = {
    {u"正弦波", u"SINesoid"}, {u"方波", u"SQUare"}, {u"三角波", u"RAMP"},
    {u"脉冲波", u"PULSe"},    {u"噪声", u"NOISe"},  {u"任意波", u"ARBitrary"},
};
// clang-format on

constexpr Item TriggerSourceTexts[] = {{u"内部源", u"INTernal"}, {u"外部源", u"EXT"}, {u"手动触发", u"MANual"}};

constexpr QStringView ArbitraryWaveforms[] = {
    u"NEGRamp(负斜波)",
    u"BOXCar(矩形窗)",
    u"ATTAlt(指数衰减振荡)",
    u"BARLett(巴特利特窗)",
    u"AMPAlt(指数增加振荡)",
    u"TRIAng(三角窗)",
    u"UPSTair(上阶梯)",
    u"BLACkman(布莱克曼窗)",
    u"HALFsin(半波正弦)",
    u"HAMMing(海明窗)",
    u"UDSTair(上下阶梯波)",
    u"HANNing(汉宁窗)",
    u"DNSTair(下阶梯波)",
    u"KAISer(凯塞窗)",
    u"PPLUse(冲激波)",
    u"DC(直流)",
    u"EXPRise(指数上升)",
    u"COMP(复合函数)",
    u"EXPFall(指数下降)",
    u"TANH(双曲正切)",
    u"TAN(正切)",
    u"COTH(双曲余切)",
    u"COT(余切)",
    u"GAMMa(伽马函数)",
    u"SQRT(二次根)",
    u"LERendre(勒让德多项式函数)",
    u"X^2(二次方)",
    u"CHEByshev(切比雪夫函数)",
    u"SINC(Sa函数)\t",
    u"BESSel(贝塞尔曲线)",
    u"GAUSs(高斯函数)",
    u"STEPresp(阶跃响应)",
    u"VOLatile(易失波)",
};

QStringList Chosen(std::span<const Item> items) {
    QStringList chosen;
    for (const Item& item : items)
        chosen << (IsEnglish() ? item.English : item.Chinese).toString();
    return chosen;
}

}  // namespace

QString PanelText(QStringView control) {
    const auto text = std::ranges::find(Texts, control, &ControlText::Control);
    if (text == std::end(Texts))
        return {};
    return (IsEnglish() ? text->English : text->Chinese).toString();
}

QString PanelHint(QStringView control) {
    for (const auto& row : Hints)
        if (row.Control == control)
            return row.Hint.toString();
    return {};
}

QStringList WaveformItems() { return Chosen(Waveforms); }
QStringList TriggerSourceItems() { return Chosen(TriggerSourceTexts); }

QStringList ArbitraryWaveformItems() {
    QStringList items;
    for (const QStringView item : ArbitraryWaveforms)
        items << (IsEnglish() ? item.left(item.indexOf(u'(')) : item).toString();
    return items;
}

}  // namespace kwv

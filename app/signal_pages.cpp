#include "app/signal_pages.h"

#include "app/panel_texts.h"

namespace kwv {

using enum TypedCharacters;

namespace {

constexpr QStringView FrequencyUnits = u"MHz kHz Hz mHz uHz";

}  // namespace

DcPage::DcPage() : SignalPage(u"ts1", u"grp11") {
    offset_ = AddNumber({u"Show1_1", u"edt1", SignedNumber, u"cbb5", u"V mV", u"Show1"});
    AddSide({.Picture = u"dc",
             .Caption = u"show1_2",
             .Output = u"cbb1",
             .SetButton = u"btn1_1",
             .FirstChannel = u"rb1",
             .SecondChannel = u"rb2"});
}

Settings DcPage::Read(const AskInstrument&) const {
    return DcSettings({.Offset = offset_.Typed(), .Channel = Channel(), .Output = Output()});
}

AcPage::AcPage() : SignalPage(u"ts2", u"grp22") {
    waveform_ = NewList(u"cb_bx", WaveformItems());
    arbitrary_waveform_ = NewList(u"cb_ryb", ArbitraryWaveformItems());
    waveform_->setFixedWidth(102);
    arbitrary_waveform_->setFixedWidth(202);
    WidenList(*arbitrary_waveform_);
    duty_cycle_ = NewNumberEdit(u"zkb_2", Number);
    duty_cycle_row_ = InOneRow({NewLabel(u"zkb_1"), duty_cycle_, NewLabel(u"zkb_3")});
    duty_cycle_row_->setFixedWidth(202);
    AddRow(u"Show2_2", {waveform_, arbitrary_waveform_, duty_cycle_row_});

    amplitude_ = AddNumber({u"Show2_3", u"edt4", SignedNumber, u"cbb6", u"Vpp mVpp", u"Show2"});
    offset_ = AddNumber({u"Show2_4", u"x_1", SignedNumber, u"cbb61", u"Vdc mVdc"});
    frequency_ = AddNumber({u"Show2_5", u"edt13", Number, u"cbb7", FrequencyUnits, u"Show3"});
    phase_ = AddNumber({u"Show2_6", u"edt15", Number, u"lbl26", {}, u"Show4"});
    AddSide({.Picture = u"ac",
             .Caption = u"show2_1",
             .Output = u"cbb2",
             .SetButton = u"btn2_1",
             .FirstChannel = u"rb3",
             .SecondChannel = u"rb4"});

    connect(waveform_, &QComboBox::currentIndexChanged, this, [this] { ShowWhatTheWaveformNeeds(); });
    ShowWhatTheWaveformNeeds();
}

void AcPage::ShowWhatTheWaveformNeeds() {
    arbitrary_waveform_->setVisible(Shape() == Waveform::Arbitrary);
    duty_cycle_row_->setVisible(HasDutyCycle(Shape()));
}

Settings AcPage::Read(const AskInstrument&) const {
    return AcSettings({
        .Shape = Shape(),
        .ArbitraryName = arbitrary_waveform_->currentText(),
        .DutyCycle = duty_cycle_->text(),
        .Amplitude = amplitude_.Typed(),
        .Offset = offset_.Typed(),
        .Frequency = frequency_.Typed(),
        .Phase = phase_.Edit->text(),
        .Channel = Channel(),
        .Output = Output(),
    });
}

PulsePage::PulsePage() : SignalPage(u"ts3", u"grp33") {
    amplitude_ = AddNumber({u"show3_2", u"edt16", Number, u"cbb8", u"V mV", u"Show6"});
    offset_ = AddNumber({u"show3_3", u"x_11", SignedNumber, u"cbb611", u"Vdc mVdc"});
    frequency_ = AddNumber({u"show3_4", u"edt14", SignedNumber, u"cbb9", FrequencyUnits, u"Show7"});
    duty_cycle_ = AddNumber({u"show3_5", u"edt7", Number, u"lbl12"});
    AddSide({.Picture = u"pulse",
             .Caption = u"show3_1",
             .Output = u"cbb3",
             .SetButton = u"btn3_1",
             .FirstChannel = u"rb5",
             .SecondChannel = u"rb6"});
}

Settings PulsePage::Read(const AskInstrument&) const {
    return PulseSettings({
        .Amplitude = amplitude_.Typed(),
        .Offset = offset_.Typed(),
        .Frequency = frequency_.Typed(),
        .DutyCycle = duty_cycle_.Edit->text(),
        .Channel = Channel(),
        .Output = Output(),
    });
}

BurstPage::BurstPage() : SignalPage(u"ts4", u"grp44") {
    amplitude_ = AddNumber({u"show4_2", u"edt19", Number, u"cbb12", u"V mV", u"Show8"});
    offset_ = AddNumber({u"show4_3", u"x_12", SignedNumber, u"cbb612", u"Vdc mVdc"});
    spacing_ = AddNumber({u"show4_4", u"edt18", Number, u"cbb11", u"s ms us"});
    frequency_ = AddNumber({u"show4_5", u"edt17", Number, u"cbb10", FrequencyUnits});
    count_ = AddNumber({u"show4_6", u"edt10", Digits});
    trigger_source_ = NewList(u"cb_cfy", TriggerSourceItems());
    trigger_source_->setFixedWidth(EditWidth);
    AddRow(u"show4_7", {trigger_source_});
    trigger_button_ = NewButton(u"Btn4_2");
    AddSide({.Picture = u"burst",
             .Caption = u"show4_1",
             .Output = u"cbb4",
             .SetButton = u"btn4_1",
             .MoreButton = trigger_button_});

    // The button shows until the operator first chooses a source.
    connect(trigger_source_, &QComboBox::currentIndexChanged, this,
            [this] { trigger_button_->setVisible(Source() == TriggerSource::Manual); });
}

Settings BurstPage::Read(const AskInstrument& ask) const {
    return BurstSettings(
        {
            .Amplitude = amplitude_.Typed(),
            .Offset = offset_.Typed(),
            .Spacing = spacing_.Typed(),
            .Frequency = frequency_.Typed(),
            .Count = count_.Edit->text(),
            .Source = Source(),
            .Output = Output(),
        },
        ask);
}

}  // namespace kwv

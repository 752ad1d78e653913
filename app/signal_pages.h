// The four signal tabs.
#pragma once

#include "app/signal_page.h"

namespace kwv {

class DcPage : public SignalPage {
public:
    DcPage();
    Settings Read(const AskInstrument& ask) const override;

private:
    NumberField offset_;
};

class AcPage : public SignalPage {
public:
    AcPage();
    Settings Read(const AskInstrument& ask) const override;

private:
    Waveform Shape() const { return Waveform(waveform_->currentIndex()); }
    void ShowWhatTheWaveformNeeds();

    QComboBox* waveform_;
    QComboBox* arbitrary_waveform_;
    QWidget* duty_cycle_row_;
    QLineEdit* duty_cycle_;
    NumberField amplitude_, offset_, frequency_, phase_;
};

class PulsePage : public SignalPage {
public:
    PulsePage();
    Settings Read(const AskInstrument& ask) const override;

private:
    NumberField amplitude_, offset_, frequency_, duty_cycle_;
};

class BurstPage : public SignalPage {
public:
    BurstPage();
    Settings Read(const AskInstrument& ask) const override;

    TWqButton& TriggerButton() const { return *trigger_button_; }

private:
    TriggerSource Source() const { return TriggerSource(trigger_source_->currentIndex()); }

    NumberField amplitude_, offset_, spacing_, frequency_, count_;
    QComboBox* trigger_source_;
    TWqButton* trigger_button_;
};

}  // namespace kwv

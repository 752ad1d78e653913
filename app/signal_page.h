// What the four signal tabs have in common: the entries on the left; the picture of the signal, the channel, the
// output and the Set button on the right.
#pragma once

#include "app/panel_controls.h"
#include "app/signal_settings.h"

#include <QGridLayout>
#include <QHBoxLayout>

namespace kwv {

class SignalPage : public QWidget {
public:
    // What the operator entered, as commands or as a refusal.
    virtual Settings Read(const AskInstrument& ask) const = 0;

    TWqButton& SetButton() const { return *set_button_; }

protected:
    SignalPage(QStringView name, QStringView group);

    static constexpr int EditWidth = 226;

    // A number with its unit beside it (a list, or a label when there is only one unit) and its range below it.
    struct NumberRow {
        QStringView Label, Edit;
        TypedCharacters Characters;
        QStringView Unit = {}, Units = {}, Range = {};
    };
    struct NumberField {
        QLineEdit* Edit = nullptr;
        QComboBox* Unit = nullptr;

        Entry Typed() const { return {Edit->text(), Unit ? Unit->currentIndex() : 0}; }
    };
    NumberField AddNumber(const NumberRow& row);
    void AddRow(QStringView label, const std::vector<QWidget*>& controls, QLabel* range = nullptr);

    // The right side comes last, so that Tab goes there last.
    struct Side {
        QStringView Picture, Caption, Output, SetButton;
        QStringView FirstChannel = {}, SecondChannel = {};
        TWqButton* MoreButton = nullptr;  // before the Set button
    };
    void AddSide(const Side& side);

    int Channel() const { return second_channel_ && second_channel_->isChecked() ? 2 : 1; }
    bool Output() const { return output_->currentIndex() == 0; }

private:
    QHBoxLayout* halves_;
    QGridLayout* entries_;
    QRadioButton* second_channel_ = nullptr;
    QComboBox* output_ = nullptr;
    TWqButton* set_button_ = nullptr;
};

}  // namespace kwv

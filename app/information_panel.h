// The lower part of the main window: what was read from the instrument. The status bar below belongs to it, but is
// placed by the window, which keeps it in sight.
#pragma once

#include "app/panel_controls.h"

#include <QBoxLayout>
#include <QGroupBox>
#include <QPlainTextEdit>

namespace kwv {

class InformationPanel : public QGroupBox {
public:
    InformationPanel();

    static constexpr int LeastHeight = 88;
    void SetHeight(int height);
    QWidget* StatusBar() const { return status_bar_; }

    void AddLine(const QString& line);
    void Clear() { memo_->clear(); }

    int Channel() const { return second_channel_->isChecked() ? 2 : 1; }
    void ShowChannels(bool shown);

    enum StatusPanel { Port, Connection, Sending, Time };
    void ShowStatus(StatusPanel panel, const QString& text) { status_[panel]->setText(text); }

    TWqButton& ReadButton() const { return *read_button_; }
    TWqButton& ClearButton() const { return *clear_button_; }

private:
    QWidget* NewStatusBar();

    QPlainTextEdit* memo_;
    QBoxLayout* buttons_;
    QRadioButton* first_channel_;
    QRadioButton* second_channel_;
    TWqButton* read_button_;
    TWqButton* clear_button_;
    std::array<QLabel*, 4> status_;
    QWidget* status_bar_;
};

}  // namespace kwv

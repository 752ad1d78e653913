// The dialog in which the operator picks the serial port.
#pragma once

#include "app/panel_controls.h"

#include <QDialog>

namespace kwv {

class TFrmSysPara : public QDialog {
public:
    explicit TFrmSysPara(QWidget* parent);

protected:
    // Enter belongs to the buttons and Escape to nobody, whatever other dialogs do with them.
    void keyPressEvent(QKeyEvent* event) override { event->ignore(); }
    bool eventFilter(QObject* watched, QEvent* event) override;

private:
    void UseChosenPort();

    QComboBox* ports_;
    TWqButton* ok_;
};

}  // namespace kwv

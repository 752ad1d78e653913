// How the panel looks, whatever the desktop's theme: its colours, font, pictures and style.
#pragma once

#include <QObject>

namespace kwv {

// Holds as long as it lives. Some themes set fonts and colours of their own when the program already runs, and the
// texts would no longer fit.
class Appearance : public QObject {
public:
    Appearance();

protected:
    bool eventFilter(QObject* watched, QEvent* event) override;

private:
    void SetFontAndColors();

    bool is_setting_ = false;
};

constexpr int GroupIndent = 14;  // of what a group box holds, and of its heading

}  // namespace kwv

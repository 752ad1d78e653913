// For figures that include painting.
#pragma once

#include "benchmarks/support/figures.h"

#include <QApplication>
#include <QWidget>

namespace kwv {

// Has some work done, waits until a widget shows the result, and checks that it does.
class Screen : public QObject {
public:
    explicit Screen(QWidget& widget) { widget.installEventFilter(this); }

    void Show(const Work& work) {
        is_painted_ = false;
        work();
        for (int round = 0; round < 3; ++round)  // our painting posts the copy to the screen, which counts too
            QApplication::processEvents();
        Check(is_painted_, "nothing was painted");
    }

private:
    bool eventFilter(QObject*, QEvent* event) override {
        is_painted_ = is_painted_ || event->type() == QEvent::Paint;
        return false;
    }
    bool is_painted_ = false;
};

}  // namespace kwv

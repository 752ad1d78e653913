// A form to put inner controls in, with the box font: letters are 5 wide and rows 10 high.
#pragma once

#include "platform/controls/inner_control.h"
#include "tests/platform/windows/witness.h"

namespace kwv {

class ControlTest : public WindowTest {
protected:
    ControlTest() {
        TFont font;
        font.Name = QStringLiteral("Test Boxes");
        font.Height = -10;
        form->SetFont(font);
    }

    template <class T>
    T* Put(int left, int top, int width, int height, TWinControl* parent = nullptr) {
        T* const control = Create<T>(form.get());
        control->SetParent(parent ? parent : form.get());
        control->SetBounds(left, top, width, height);
        return control;
    }

    // Does something to a new control each time, which dies in the first of the handlers that hears of it.
    template <class T>
    struct Death {
        const char* Where;
        std::function<void(T& control, const std::function<void()>& die)> Prepare;
        std::function<void(T& control)> Act;
    };
    template <class T>
    void DieInEach(const std::vector<Death<T>>& deaths) {
        for (const auto& [where, prepare, act] : deaths) {
            const WeakLink<T> control(Put<T>(10, 10, 100, 40));
            Show();
            prepare(*control, [control] { Release(control.Get()); });
            act(*control);
            Settle();
            EXPECT_FALSE(control) << where;
        }
    }
};

}  // namespace kwv

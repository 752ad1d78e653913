// A random walk over a form full of controls, by keys, mouse and code, whose handlers throw or release what they can
// reach and then go on using it. It is run under the sanitizers.
#pragma once

#include "library/foundation/containers/style_controller.h"
#include "platform/windows/desk.h"
#include "platform/windows/form.h"
#include "tests/support/hand.h"
#include "tests/support/longer_runs.h"

#include <random>

namespace kwv {

class Walk {
public:
    // Makes one control that the form owns, and gives its own events handlers by Arm. The walk places it, and arms the
    // events that all controls have.
    using Maker = TWinControl* (*)(Walk& walk);

    Walk(std::vector<Maker> makers, unsigned seed);
    ~Walk();
    void Run(int steps);

    template <class T>
    T* Make() {
        return Create<T>(form_.get());
    }
    // The handlers now and then throw, or release the control, its parent or the form.
    template <class... Events>
    void Arm(TControl& control, Events&... events) {
        ((events =
              [this, link = WeakLink<TControl>(control), name = std::string(40, 'x')](auto&&...) {
                  Misbehave(link.Get());
                  used_ += name.size();
              }),
         ...);
    }
    void Misbehave(TControl* control);
    int Below(int limit) { return int(random_() % unsigned(limit)); }

    // How often handlers were called, threw, released, and changed a table that was asking them.
    int Calls = 0, Throws = 0, Releases = 0, Changes = 0;

private:
    void Step();
    void GoOnInsideLoops();
    void BuildForm();
    void AddControl();
    void UseMouse(TWinControl& control);
    void UseKeys();
    void UseCode(TWinControl& control);
    void ChangeFont(TWinControl& control);
    void ShareStyle(TWinControl& control);
    void ChangeSystem();
    void AddOrRemovePainter();
    TWinControl* AnyControl();
    void CheckDesk();

    const std::vector<Maker> makers_;
    std::mt19937 random_;
    const std::unique_ptr<const TqvCustomLookAndFeelPainter> painter_;  // of the application, which comes and goes
    Owned<TForm> form_;
    std::vector<WeakLink<TWinControl>> controls_;
    WeakLink<TqvStyleController> styles_;
    Hand hand_;
    bool is_pressed_ = false;
    int steps_left_ = 0;
    int depth_ = 0;  // of the loop in which the present step began
    std::size_t used_ = 0;
    QObject pump_;
};

}  // namespace kwv

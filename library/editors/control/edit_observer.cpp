#include "library/editors/control/edit_observer.h"

namespace kwv {

namespace {

WeakLink<TqvEditObserver>& Observer() {
    static WeakLink<TqvEditObserver> observer;
    return observer;
}

}  // namespace

TqvEditObserver* GetEditObserver() { return Observer().Get(); }
void SetEditObserver(TqvEditObserver* observer) { Observer() = observer; }

}  // namespace kwv

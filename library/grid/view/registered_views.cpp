#include "library/grid/view/registered_views.h"

namespace kwv {

TqvGridRegisteredViews::TqvGridRegisteredViews() : TqvRegisteredClasses(InForms::Yes) { SetSorted(true); }

int TqvGridRegisteredViews::Compare(const Entry& a, const Entry& b) const {
    const int by_kind = int(a.Description().startsWith(u"DB")) - int(b.Description().startsWith(u"DB"));
    return by_kind != 0 ? by_kind : TqvRegisteredClasses::Compare(a, b);
}

TqvGridRegisteredViews& GetGridRegisteredViews() {
    static TqvGridRegisteredViews views;
    return views;
}

}  // namespace kwv

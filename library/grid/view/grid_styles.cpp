#include "library/grid/view/grid_styles.h"

#include "library/foundation/look/painters.h"
#include "library/grid/control/grid_control.h"
#include "library/grid/view/grid_view.h"
#include "library/grid/view/view_info.h"
#include "platform/objects/class_info.h"

namespace kwv {

const ClassInfo& TqvCustomGridStyles::Info() {
    static const ClassInfo info("TqvCustomGridStyles", &TqvStyles::Info());
    return info;
}

TqvStyleAttributes TqvCustomGridStyles::GetDefaultAttributes(int index, const TqvStyleSubject* subject) const {
    TqvStyleAttributes attributes = TqvStyles::GetDefaultAttributes(index, subject);
    if (const TqvCustomGridView* const view = GridView(); view && view->Control())
        attributes.Font = view->Control()->Font();
    return attributes;
}

void TqvCustomGridStyles::ItemChanged(int index) {
    TqvStyles::ItemChanged(index);
    TqvCustomGridView* const view = GridView();
    if (!view)
        return;
    const ChangingGridView changing(*view);
    // Cells may point to the bitmap of a style that is about to be freed.
    if (!GetStyle(index) || !view->ViewInfo().IsCalculating())
        view->ViewInfo().MarkOutdated();
    view->Changed(TqvViewChangeKind::Size);
}

const TqvCustomLookAndFeelPainter& TqvCustomGridStyles::LookAndFeelPainter() const {
    const TqvCustomGridView* const view = GridView();
    return view ? view->LookAndFeelPainter() : StandardPainter();
}

// --- those of a view

const ClassInfo& TqvCustomGridViewStyles::Info() {
    using T = TqvCustomGridViewStyles;
    static const ClassInfo info = Describe<T>("TqvCustomGridViewStyles", TqvCustomGridStyles::Info())
                                      .Reference("Background", &T::Background, &T::SetBackground);
    return info;
}

TqvCustomGridViewStyles::TqvCustomGridViewStyles(TPersistent* owner)
    : TqvCustomGridStyles(owner), view_(dynamic_cast<TqvCustomGridView*>(owner)) {}

void TqvCustomGridViewStyles::Assign(const TPersistent& source) {
    TqvCustomGridStyles::Assign(source);
    if (const auto* const styles = dynamic_cast<const TqvCustomGridViewStyles*>(&source))
        SetBackground(styles->Background());
}

TqvStyleAttributes TqvCustomGridViewStyles::GetDefaultAttributes(int index, const TqvStyleSubject* subject) const {
    TqvStyleAttributes attributes = TqvCustomGridStyles::GetDefaultAttributes(index, subject);
    if (index == vsBackground) {
        attributes.Color = LookAndFeelPainter().Color(PainterColor::Content);
        attributes.TextColor = clGrayText;
    }
    return attributes;
}

}  // namespace kwv

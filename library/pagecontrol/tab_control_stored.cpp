// A tab control in a stored form: what it publishes, and the page area that is written beside that.
#include "library/pagecontrol/tab_control.h"
#include "platform/base/guard.h"
#include "platform/base/scope.h"
#include "platform/controls/published.h"
#include "platform/drawing/image_list.h"
#include "platform/objects/object_text.h"
#include "platform/values/rounding.h"

namespace kwv {
namespace {

constexpr struct {
    const char* Name;
    int TRect::* Edge;
    bool IsStoredWhenZero;
} ClientRectEntries[] = {
    {"ClientRectBottom", &TRect::Bottom, false},
    {"ClientRectLeft", &TRect::Left, false},
    {"ClientRectRight", &TRect::Right, true},
    {"ClientRectTop", &TRect::Top, true},  // comes last, and says that the rectangle is there
};

}  // namespace

const ClassInfo& TqvCustomTabControl::Info() {
    using T = TqvCustomTabControl;
    static const ClassInfo info =
        DescribeControl<T>("TqvCustomTabControl", TqvControl::Info())
            .Hide("Caption")
            .Property("TabStop", &T::TabStop, &T::SetTabStop, true)
            .Field("Focusable", &T::Focusable, true)
            .Property("HideTabs", &T::HideTabs, &T::SetHideTabs, false)
            .Property("HotTrack", &T::HotTrack, &T::SetHotTrack, false)
            .Property("ImageBorder", &T::ImageBorder, &T::SetImageBorder, 0)
            .Reference("Images", &T::Images, &T::SetImages)
            .Object("LookAndFeel", [](T& control) -> TqvLookAndFeel& { return control.LookAndFeel(); })
            .Property("MaxRotatedTabWidth", &T::MaxRotatedTabWidth, &T::SetMaxRotatedTabWidth, 0)
            .Property("MultiLine", &T::MultiLine, &T::SetMultiLine, false)
            .Property("NavigatorPosition", &T::NavigatorPosition, &T::SetNavigatorPosition,
                      TqvPCNavigatorPosition::RightTop)
            .Property("Options", &T::Options, &T::SetOptions, DefaultOptions)
            .Property("OwnerDraw", &T::OwnerDraw, &T::SetOwnerDraw, false)
            .Property("RaggedRight", &T::RaggedRight, &T::SetRaggedRight, false)
            .Property("Rotate", &T::Rotate, &T::SetRotate, false)
            .Property("ScrollOpposite", &T::ScrollOpposite, &T::SetScrollOpposite, false)
            .Property("ShowFrame", &T::ShowFrame, &T::SetShowFrame, false)
            .Property("Style", &T::Style, &T::SetStyle, 0)
            .Property("TabHeight", &T::TabHeight, &T::SetTabHeight, 0)
            .Property("TabPosition", &T::TabPosition, &T::SetTabPosition, TqvTabPosition::Top)
            .Object("TabSlants", [](T& control) -> TqvTabSlants& { return control.TabSlants(); })
            .Property("TabWidth", &T::TabWidth, &T::SetTabWidth, 0)
            .Event("OnCanClose", &T::OnCanClose)
            .Event("OnChange", &T::OnChange)
            .Event("OnDrawTab", &T::OnDrawTab)
            .Event("OnDrawTabEx", &T::OnDrawTabEx)
            .Event("OnGetImageIndex", &T::OnGetImageIndex);
    return info;
}

const ClassInfo& TqvTabControl::Info() {
    using T = TqvTabControl;
    static const ClassInfo info = Describe<T>("TqvTabControl", TqvCustomTabControl::Info())
                                      .Field("MultiSelect", &T::MultiSelect, false)
                                      .Property("TabIndex", &T::TabIndex, &T::SetTabIndex, -1)
                                      .Object("Tabs", [](T& control) -> TqvTabs& { return control.Tabs(); })
                                      .Event("OnChanging", &T::OnChanging);
    return info;
}

void TqvCustomTabControl::DefineProperties(ExtraEntries& entries) {
    TqvControl::DefineProperties(entries);
    const auto page_area = [](const TqvCustomTabControl& control) {
        TRect rect = control.ClientRect();
        control.AdjustClientRect(rect);
        return rect;
    };
    const TRect own = page_area(*this);
    const auto* const ancestor = dynamic_cast<const TqvCustomTabControl*>(entries.Ancestor());
    for (const auto& entry : ClientRectEntries) {
        const auto edge = entry.Edge;
        const auto read = [this, edge](const Variant& value) {
            stored_client_rect_.*edge = std::clamp(value.ToInt(), 0, LargestTab);
            has_stored_client_rect_ = has_stored_client_rect_ || edge == &TRect::Top;
        };
        const int value = own.*edge;
        const bool has_data = ancestor ? value != page_area(*ancestor).*edge : value != 0 || entry.IsStoredWhenZero;
        entries.Value(QLatin1String(entry.Name), read, [value] { return Variant(value); }, has_data);
    }
}

void TqvCustomTabControl::ChangeScale(int multiplier, int divisor) {
    for (const auto& entry : ClientRectEntries)
        stored_client_rect_.*entry.Edge = MulDiv(stored_client_rect_.*entry.Edge, multiplier, divisor);
    TqvControl::ChangeScale(multiplier, divisor);
}

// The children are aligned only when there is a layout. The index that was read then goes the way of any other, so that
// its tab is scrolled into view, but silently.
void TqvCustomTabControl::Loaded() {
    const auto loading = AlignLater();
    TqvControl::Loaded();
    LayoutChanged();
    const ChangeEventsLock silently(*this);
    SetTabIndex(std::exchange(tab_index_, -1));
}

}  // namespace kwv

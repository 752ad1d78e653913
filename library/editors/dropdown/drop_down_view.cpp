#include "library/editors/dropdown/drop_down_view.h"

#include "library/editors/dropdown/drop_down_properties.h"

namespace kwv {

TqvCustomDropDownEditProperties& TqvCustomDropDownEditViewData::Properties() const {
    return static_cast<TqvCustomDropDownEditProperties&>(TqvCustomEditViewData::Properties());
}

bool TqvCustomDropDownEditViewData::IsFixedList() const {
    return Properties().GetEditingStyle() == TqvEditEditingStyle::FixedList;
}

// A fixed list has no caret, so it shows the focus by highlighting its item.
void TqvCustomDropDownEditViewData::ComputeLayout(TCanvas& canvas, const TRect& bounds, const EditMouse& mouse,
                                                  TqvCustomEditViewInfo& info) {
    TqvCustomTextEditViewData::ComputeLayout(canvas, bounds, mouse, info);
    const bool shows_focus = Focused && !PopupShown && !ShowsTypedText;
    const bool has_plain_look = !IsInplace() && !NativeStyle && !info.Transparent;
    static_cast<TqvCustomTextEditViewInfo&>(info).DrawSelectionBar = shows_focus && has_plain_look && IsFixedList();
}

// In the native look a fixed list is one large button.
int TqvCustomDropDownEditViewData::GetNativeEditState() const {
    if (!NativeStyle || !IsFixedList())
        return TqvCustomTextEditViewData::GetNativeEditState();
    const bool is_hot = ContainerState().testFlag(TqvContainerStateItem::Hot);
    using enum TqvButtonState;
    return StateIn(PlainStates, !Enabled ? Disabled : PopupShown ? Pressed : is_hot ? Hot : Normal);
}

// --- the button

bool TqvCustomDropDownEditViewData::IsDropDownButton(const TqvCustomEditViewInfo& info, int index) const {
    return info.Button(index).ButtonIndex == Properties().GetDropDownButtonIndex();
}

bool TqvCustomDropDownEditViewData::DrawArrowPressed() const {
    return NativeStyle || Properties().KeepArrowButtonPressed();
}

bool TqvCustomDropDownEditViewData::CanPressButton(const TqvCustomEditViewInfo& info, int index) const {
    return !HotWhileDroppedDown || !IsDropDownButton(info, index);
}

bool TqvCustomDropDownEditViewData::IsButtonPressed(const TqvCustomEditViewInfo& info, int index) const {
    return (PopupShown || HotWhileDroppedDown) && DrawArrowPressed() && IsDropDownButton(info, index);
}

}  // namespace kwv

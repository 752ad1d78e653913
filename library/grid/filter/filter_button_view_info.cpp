#include "library/grid/filter/filter_button_view_info.h"

#include "library/foundation/look/painter.h"
#include "library/grid/columns/column.h"
#include "library/grid/filter/filter_popup.h"
#include "library/grid/layout/column_container_view_info.h"
#include "library/grid/layout/table_view_info.h"
#include "library/grid/options/options_view.h"
#include "library/grid/table/table_controller.h"
#include "library/grid/table/table_view.h"

namespace kwv {

namespace {

using Button = TqvGridColumnHeaderFilterButtonViewInfo;
using enum TqvGridCellState;

}  // namespace

Button::TqvGridColumnHeaderFilterButtonViewInfo(TqvGridColumnHeaderViewInfo& header)
    : TqvCustomGridViewCellViewInfo(header.GridViewInfo()), header_(header) {}

// --- when it is there

bool Button::AlwaysVisible() const {
    return header_.GridView().OptionsView().ShowColumnFilterButtons() == TqvGridShowItemFilterButtons::Always;
}

bool Button::GetVisible() const { return AlwaysVisible() || header_.GetState() != Normal || GetState() == Pressed; }

// A header may be narrower than its button.
TRect Button::GetVisibleBounds() const { return header_.GetHitBounds(); }

void Button::StateChanged(TqvGridCellState previous) {
    if (!IsDestroying() && previous == Pressed && !GetVisible())
        header_.FilterButtonVisibilityChanged();
    TqvCustomGridViewCellViewInfo::StateChanged(previous);
}

void Button::DrawContent(TCanvas& canvas) {
    const TqvButtonState state = IsOwnCanvas(canvas) ? GetButtonState() : TqvButtonState::Normal;
    LookAndFeelPainter().DrawFilterDropDownGlyph(canvas, Bounds(), state, header_.Column().Filtered());
}

// --- the mouse

std::optional<TqvGridHitCode> Button::GetHitTestCode() const {
    return GridView().IsDesigning() ? std::nullopt : std::optional(TqvGridHitCode::ColumnHeaderFilterButton);
}

void Button::InitHitTest(TqvGridHitTest& hit) {
    TqvCustomGridViewCellViewInfo::InitHitTest(hit);
    hit.ContainerKind = header_.Container().GetKind();
    hit.Item = header_.Column();
}

bool Button::IsOwnHitTest(const TqvGridHitTest& hit) const { return hit.Cell == this; }

// So that the button stays when the popup closes below the mouse.
bool Button::MouseMove(const TqvGridHitTest& hit, ShiftState shift) {
    const bool is_handled = TqvCustomGridViewCellViewInfo::MouseMove(hit, shift);
    if (GetState() == Pressed)
        header_.SetState(Hot);
    return is_handled;
}

// --- the popup

TRect Button::GetOwnerBounds() {
    const TRect& around = header_.Bounds();
    return {around.Left, Bounds().Top, around.Right, Bounds().Bottom};
}

TqvCustomGridPopup* Button::GetPopup() { return &header_.GridView().Controller().GetFilterPopup(); }
TqvCustomGridPopup* Button::FindPopup() const { return header_.GridView().Controller().FindFilterPopup(); }

bool Button::IsPopupFree() const {
    const TqvGridFilterPopup* const popup = header_.GridView().Controller().FindFilterPopup();
    return TqvCustomGridViewCellViewInfo::IsPopupFree() && popup->Item == &header_.Column() &&
           popup->ContainerKind == header_.Container().GetKind();
}

void Button::ShowPopup() {
    if (TqvGridFilterPopup& popup = header_.GridView().Controller().GetFilterPopup(); !popup.IsOpen()) {
        popup.Item = header_.Column();
        popup.ContainerKind = header_.Container().GetKind();
    }
    TqvCustomGridViewCellViewInfo::ShowPopup();
}

}  // namespace kwv

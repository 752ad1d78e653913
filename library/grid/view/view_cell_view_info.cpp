#include "library/grid/view/view_cell_view_info.h"

#include "library/grid/control/grid_control.h"
#include "library/grid/view/design.h"
#include "library/grid/view/grid_controller.h"
#include "library/grid/view/grid_hints.h"
#include "library/grid/view/grid_painter.h"
#include "library/grid/view/grid_popup.h"
#include "library/grid/view/grid_view.h"
#include "library/grid/view/site.h"
#include "library/grid/view/view_info.h"

namespace kwv {

// --- life

TqvCustomGridViewCellViewInfo::TqvCustomGridViewCellViewInfo(TqvCustomGridViewInfo& view_info)
    : view_info_(view_info), list_(&view_info.Shared().cells_), place_(list_->size()) {
    list_->push_back(this);
}

TqvCustomGridViewCellViewInfo::~TqvCustomGridViewCellViewInfo() { LeaveCellList(); }

void TqvCustomGridViewCellViewInfo::BeforeDestruction() {
    LeaveCellList();
    if (GridHints& hints = Controller().Hints(); hints.Cell() == this || GetState() != TqvGridCellState::Normal)
        hints.CellLeaves(*this, GetHitTestCode());
    TqvCustomGridCellViewInfo::BeforeDestruction();
}

// The last cell of the list takes its place.
void TqvCustomGridViewCellViewInfo::LeaveCellList() {
    auto* const list = std::exchange(list_, nullptr);
    if (!list)
        return;
    list->back()->place_ = place_;
    (*list)[place_] = list->back();
    list->pop_back();
}

// --- its view

TqvCustomGridView& TqvCustomGridViewCellViewInfo::GridView() const { return view_info_.GridView(); }
TqvCustomGridController& TqvCustomGridViewCellViewInfo::Controller() const { return GridView().Controller(); }
const TqvCustomLookAndFeelPainter& TqvCustomGridViewCellViewInfo::LookAndFeelPainter() const {
    return GridView().LookAndFeelPainter();
}
TCanvas& TqvCustomGridViewCellViewInfo::Canvas() const { return view_info_.Canvas(); }
TqvControl* TqvCustomGridViewCellViewInfo::GetControl() const { return &GridView().Site(); }

bool TqvCustomGridViewCellViewInfo::IsOwnCanvas(const TCanvas& canvas) const {
    return GridView().Painter().IsPaintingOn(canvas);
}

// The layout may have been made anew since, with other cells.
void TqvCustomGridViewCellViewInfo::StopIfOutdated() const {
    if (IsDestroying() && view_info_.working_ > 0)
        throw ELayoutOutdated();
    view_info_.StopIfOutdated();
}

void TqvCustomGridViewCellViewInfo::Calculate(int left, int top, int width, int height) {
    TqvCustomGridCellViewInfo::Calculate(left, top, width, height);
    AdoptPopup();
    if (!RecheckHotStateAfterCalculation() || !IsPressable() || !view_info_.CanUpdateSiteVisibility())
        return;
    if (const std::optional<TqvGridHitTest> hit = GetHitTest(view_info_.MousePos()); hit && hit->Cell == this)
        MouseMove(*hit, {});
}

void TqvCustomGridViewCellViewInfo::AdoptPopup() {
    if (ClosePopupWhenDetached() || !IsPopupFree() || view_info_.IsInternalUseInChain() || IsDestroying())
        return;
    FindPopup()->SetPopupOwner(this);
    SetState(TqvGridCellState::Pressed);
}

void TqvCustomGridViewCellViewInfo::PrepareRecalculation() {
    view_info_.UpdateMousePos();
    TqvCustomGridCellViewInfo::PrepareRecalculation();
}

void TqvCustomGridViewCellViewInfo::Invalidate() {
    if (IsDestroying())
        return;
    CheckCalculateParams();
    TqvCustomGridCellViewInfo::Invalidate();
}

void TqvCustomGridViewCellViewInfo::InvalidateBounds() { GridView().PostRepaintRect(Bounds()); }

void TqvCustomGridViewCellViewInfo::InitHitTest(TqvGridHitTest& hit) {
    TqvCustomGridCellViewInfo::InitHitTest(hit);
    hit.GridView = GridView();
}

bool TqvCustomGridViewCellViewInfo::IsOwnHitTest(const TqvGridHitTest& hit) const {
    return TqvCustomGridCellViewInfo::IsOwnHitTest(hit) && hit.GridView == &GridView();
}

// --- design time

bool TqvCustomGridViewCellViewInfo::MouseDown(const TqvGridHitTest& hit, MouseButton button, ShiftState shift) {
    const bool selects = GridView().IsDesigning() && button == MouseButton::Left && IsOwnHitTest(hit);
    TPersistent* const object = selects ? DesignObject() : nullptr;
    if (!object)
        return TqvCustomGridCellViewInfo::MouseDown(hit, button, shift);
    GridDesigner(GridView()).Select(*object, shift);
    if (TqvGridControl* const grid = GridView().Control())
        grid->InvalidateWithChildren();  // the frames of the selection may lie in any view, or on a tab
    return true;
}

bool TqvCustomGridViewCellViewInfo::HasFocusRect() const {
    TPersistent* const object = DesignObject();
    return object && GridDesigner(GridView()).IsSelected(*object);
}

void TqvCustomGridViewCellViewInfo::DrawFocusRectIfNeeded(TCanvas& canvas) {
    constexpr int Width = 2;
    if (GridView().IsDesigning() && IsOwnCanvas(canvas) && HasFocusRect())
        DrawFocusRectWidth(canvas, Bounds().Inflated(-1, -1), Width);
}

// --- hints

bool TqvCustomGridViewCellViewInfo::MouseMove(const TqvGridHitTest& hit, ShiftState shift) {
    const bool is_handled = TqvCustomGridCellViewInfo::MouseMove(hit, shift);
    if (!IsDestroying() && GetVisible() && HasHint())
        UpdateHint(hit.Pos);
    return is_handled;
}

void TqvCustomGridViewCellViewInfo::UpdateHint(TPoint at) {
    std::optional<TqvGridCellHint> hint = NeedsHint(at);
    if (!hint || IsDestroying())
        return Controller().Hints().HideHint();
    if (const TRect seen = WithinHintClip(hint->TextRect); !seen.IsEmpty())
        hint->TextRect = seen;
    Controller().Hints().ShowHint(*this, *hint, Params.Font);
}

std::optional<TqvGridCellHint> TqvCustomGridViewCellViewInfo::NeedsHint(TPoint at) {
    const QString text = GetHintText();
    if (text.isEmpty() || !IsHintPoint(at) || (IsHintForTruncatedText() && !IsTextTruncated()))
        return {};
    return TqvGridCellHint{text, GetHintTextRect(at), IsHintMultiLine()};
}

bool TqvCustomGridViewCellViewInfo::IsTextTruncated() {
    const TRect area = GetTextAreaBounds();
    if (area.Height() < TextHeight(TextUse::Painting) || (!MultiLinePainting && area.Width() < TextWidth()))
        return true;
    const TRect text = GetTextRect();
    return text.Intersected(WithinHintClip(GetHintAreaBounds())) != text;
}

bool TqvCustomGridViewCellViewInfo::IsHintPoint(TPoint at) const {
    return WithinHintClip(GetHintAreaBounds()).Contains(at);
}

TRect TqvCustomGridViewCellViewInfo::WithinHintClip(const TRect& rect) const {
    const TRect clip = GetHintClipBounds();
    return clip.IsEmpty() ? rect : rect.Intersected(clip);
}

}  // namespace kwv

#include "library/grid/view/grid_hints.h"

#include "library/foundation/controls/control_hint.h"
#include "library/grid/view/grid_controller.h"
#include "library/grid/view/own_hit_test.h"
#include "library/grid/view/site.h"
#include "platform/objects/class_info.h"
#include "platform/windows/desk.h"

#include <limits>

namespace kwv {

void GridHints::ShowHint(TqvCustomGridViewCellViewInfo& cell, const TqvGridCellHint& hint, const TFont& font) {
    if (!controller_.CanShowHint() || (cell_ == &cell && shown_.Text == hint.Text && shown_.TextRect == hint.TextRect))
        return;
    if (const ClassInfo& wanted = controller_.GetHintWindowClass(); !window_ || !(window_->Class() == wanted))
        window_ = CreateHintWindow(wanted);
    window_->SetColor(Desk::Get().Metrics.HintColor);
    window_->SetFont(font);

    TRect rect = PlaceOnScreen(hint);
    QString text = hint.Text;
    if (!PrepareControlHint(controller_.Site(), window_, rect, text) || cell.IsDestroying())
        return HideHint();
    cell_ = &cell;
    shown_ = hint;
    window_->ActivateHint(rect, text);
    Watch();
}

void GridHints::HideHint() {
    checker_.reset();
    tracking_.Stop();
    cell_ = nullptr;
    if (window_)
        window_->Hide();
}

void GridHints::CellLeaves(TqvCustomGridViewCellViewInfo& cell, std::optional<TqvGridHitCode> code) {
    const bool has_capture = controller_.GetMouseCaptureCell() == &cell;
    left_cell_ =
        std::max(left_cell_.value_or(TqvGridHitCode::None), has_capture && code ? *code : TqvGridHitCode::None);
    if (cell_ == &cell)
        HideHint();
}

void GridHints::FollowLayout() {
    const std::optional<TqvGridHitCode> left = std::exchange(left_cell_, {});
    if (!left)
        return;
    TqvCustomGridViewInfo& layout = controller_.ViewInfo();
    const TqvGridHitTest hit = OwnHitTestAt(layout, layout.MousePos());
    if (hit.Cell && hit.Code == *left)
        hit.Cell->SetState(TqvGridCellState::Pressed);
    else if (hit.Cell)
        hit.Cell->MouseMove(hit, {});
}

// The text of the hint lies exactly over that of the cell.
TRect GridHints::PlaceOnScreen(const TqvGridCellHint& hint) const {
    constexpr TPoint TextInWindow{3, 1};
    constexpr int Unlimited = std::numeric_limits<int>::max() / 20;
    const TPoint corner = controller_.Site().ClientToScreen(hint.TextRect.TopLeft()) - TextInWindow;
    const int max_width = hint.IsMultiLine ? hint.TextRect.Width() : Unlimited;
    return window_->CalcHintRect(max_width, hint.Text).MovedBy(corner);
}

// The hint goes when the mouse leaves its place, and when another window comes between or becomes active.
void GridHints::Watch() {
    constexpr int CheckInterval = 100;
    if (!cell_ || checker_)
        return;
    tracking_.Start(
        &controller_.Site(), {}, [this] { HideHint(); }, [this](TPoint at) { return cell_->IsHintPoint(at); });
    checker_ = MakeOwned<TTimer>();
    checker_->SetInterval(CheckInterval);
    checker_->SetOnTimer([this](TPersistent&) {
        if (!controller_.CanShowHint())
            HideHint();
    });
}

}  // namespace kwv

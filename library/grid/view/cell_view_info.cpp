#include "library/grid/view/cell_view_info.h"

#include "library/base/geometry.h"
#include "library/foundation/drawing/measuring_canvas.h"
#include "library/grid/view/grid_popup.h"
#include "platform/base/finally.h"
#include "platform/base/scope.h"

#include <algorithm>

namespace kwv {

namespace {

using enum TqvGridCellState;

constexpr CanvasTextFlag HorzFlags[] = {CanvasTextFlag::Left, CanvasTextFlag::Right, CanvasTextFlag::CenterHorz};
constexpr CanvasTextFlag VertFlags[] = {CanvasTextFlag::Top, CanvasTextFlag::Bottom, CanvasTextFlag::CenterVert};

TRect TextExtent(const TqvCustomGridCellViewInfo& cell, const TRect& area, TqvCustomGridCellViewInfo::TextUse use) {
    constexpr CanvasTextFlags Placement =
        CanvasTextFlag::Right | CanvasTextFlag::CenterHorz | CanvasTextFlag::Bottom | CanvasTextFlag::CenterVert;
    MeasuringCanvas measuring;
    TCanvas& canvas = measuring;
    canvas.Font = cell.Params.Font;
    const CanvasTextFlags flags =
        (cell.GetDrawTextFlags(use) & ~Placement) | CanvasTextFlag::Left | CanvasTextFlag::Top;
    return TextExtentInRect(canvas, cell.Text, area, flags);
}

}  // namespace

void TqvCustomGridCellViewInfo::BeforeDestruction() {
    ForEachPart([](TqvCustomGridCellViewInfo& part) { part.Leave(); });
    if (TqvCustomGridPopup* const popup = FindPopup(); popup && popup->PopupOwner() == this)
        Guarded([popup] { popup->SetPopupOwner(nullptr); });
    SetMouseCapture(false);
    CutLinks();
    tracking_.Stop();
    SetState(Normal);
}

// --- layout

void TqvCustomGridCellViewInfo::ResetParamsCalculated() {
    params_state_ = ParamsState::Unknown;
    ForEachPart([](TqvCustomGridCellViewInfo& part) { part.ResetParamsCalculated(); });
}

void TqvCustomGridCellViewInfo::CheckCalculateParams() {
    if (params_state_ != ParamsState::Unknown)
        return;
    {
        const InScope calculating(params_state_, ParamsState::Calculating);
        CalculateParams();
    }
    params_state_ = ParamsState::Known;
}

void TqvCustomGridCellViewInfo::CalculateParams() {
    AlignmentHorz = GetAlignmentHorz();
    AlignmentVert = GetAlignmentVert();
    Params = GetViewParams();
    StopIfOutdated();
    style_bitmap_.reset();
    if (Params.Bitmap)
        style_bitmap_.emplace(Params.Bitmap);
    Borders = GetBorders();
    Text = GetText();
    StopIfOutdated();
    MultiLine = GetMultiLine();
    MultiLinePainting = GetMultiLinePainting();
    SetWidth(CalculateWidth());
}

void TqvCustomGridCellViewInfo::Calculate(int left, int top, int width, int height) {
    CheckCalculateParams();
    if (width == OwnSize)
        width = CalculateWidth();
    if (height == OwnSize)
        height = CalculateHeight();
    bounds_ = RectFromBounds(left, top, width, height);
    AfterCalculateBounds(bounds_);
    is_calculated_ = true;
}

void TqvCustomGridCellViewInfo::CalculateFromBounds(const TRect& bounds) {
    Calculate(bounds.Left, bounds.Top, std::max(bounds.Width(), 0), std::max(bounds.Height(), 0));
}

void TqvCustomGridCellViewInfo::PrepareRecalculation() {
    ResetParamsCalculated();
    bounds_ = GetAreaBounds();
}

void TqvCustomGridCellViewInfo::Recalculate() {
    if (IsDestroying())
        return;
    PrepareRecalculation();
    CalculateFromBounds(TRect(bounds_));
}

void TqvCustomGridCellViewInfo::RecalculateAndInvalidate() {
    Recalculate();
    Invalidate();
}

void TqvCustomGridCellViewInfo::DoOffset(int dx, int dy) {
    if (!is_calculated_)
        return;
    // What this invalidates moves with the picture, so it comes first.
    SetState(Normal);
    MouseLeave();
    Offset(dx, dy);
}

void TqvCustomGridCellViewInfo::Offset(int dx, int dy) {
    bounds_ = bounds_.MovedBy(dx, dy);
    ForEachPart([dx, dy](TqvCustomGridCellViewInfo& part) { part.DoOffset(dx, dy); });
}

TRect TqvCustomGridCellViewInfo::CalculateClientBounds() const {
    if (!Borders)
        return bounds_;
    return RectInsideMargins(bounds_, {GetBorderSize(Sides::Left), GetBorderSize(Sides::Top),
                                       GetBorderSize(Sides::Right), GetBorderSize(Sides::Bottom)});
}

TRect TqvCustomGridCellViewInfo::GetTextAreaBounds() const {
    return GetContentBounds().Inflated(-GridCellTextOffset, -GridCellTextOffset);
}

TRect TqvCustomGridCellViewInfo::GetHitBounds() const {
    const TRect limit = GetVisibleBounds();
    return limit.IsEmpty() ? GetAreaBounds() : GetAreaBounds().Intersected(limit);
}

TRect TqvCustomGridCellViewInfo::GetBorderBounds(Sides side) const {
    const TRect in = GetClientBounds();
    const int top = in.Top - GetBorderSize(Sides::Top), bottom = in.Bottom + GetBorderSize(Sides::Bottom);
    const int width = GetBorderWidth(side);
    switch (side) {
        case Sides::Left: return {in.Left - width, top, in.Left, bottom};
        case Sides::Right: return {in.Right, top, in.Right + width, bottom};
        case Sides::Top: return {in.Left, in.Top - width, in.Right, in.Top};
        default: return {in.Left, in.Bottom, in.Right, in.Bottom + width};
    }
}

// --- text

CanvasTextFlags TqvCustomGridCellViewInfo::GetDrawTextFlags(TextUse use) const {
    const bool wraps = use == TextUse::Painting ? MultiLinePainting : MultiLine;
    CanvasTextFlags flags = HorzFlags[int(AlignmentHorz)] | VertFlags[int(AlignmentVert)];
    flags |= wraps ? CanvasTextFlag::WordWrap : CanvasTextFlag::SingleLine;
    return flags.setFlag(CanvasTextFlag::EndEllipsis, ShowEndEllipsis());
}

int TqvCustomGridCellViewInfo::TextWidth() {
    constexpr int Unlimited = (1 << 30) - 1;
    CheckCalculateParams();
    return TextExtent(*this, {0, 0, Unlimited, Unlimited}, TextUse::Measuring).Width();
}

int TqvCustomGridCellViewInfo::TextHeight(TextUse use) {
    CheckCalculateParams();
    return TextExtent(*this, GetTextAreaBounds(), use).Height();
}

TRect TqvCustomGridCellViewInfo::GetTextRect() {
    const int width = TextWidth();
    const TRect area = GetTextAreaBounds();
    if (MultiLinePainting && area.Width() < width)
        return area;
    const int height = TextHeight(TextUse::Painting);
    // Top, bottom and centre are numbered as left, right and centre are.
    return RectFromBounds(area.Left + AlignedStart(AlignmentHorz, area.Width(), width),
                          area.Top + AlignedStart(Alignment(AlignmentVert), area.Height(), height), width, height);
}

int TqvCustomGridCellViewInfo::GetHeightForText() {
    CheckCalculateParams();
    return GetCellHeight(MultiLine ? TextHeight() : FontHeight(Params.Font));
}

int TqvCustomGridCellViewInfo::GetBestFitWidth() {
    const int text_width = TextWidthWithOffset();  // which also works out the borders
    return GetBorderSize(Sides::Left) + text_width + GetBorderSize(Sides::Right);
}

// --- painting

void TqvCustomGridCellViewInfo::Paint(TCanvas& canvas) {
    if (IsDestroying() || !CanDraw() || !CanPaint(canvas))
        return;
    BeforePainting(canvas);
    DoPaint(canvas);
    DrawFocusRectIfNeeded(canvas);
    if (ExcludeFromClipping())
        ExcludeFromClipRect(canvas);
}

void TqvCustomGridCellViewInfo::DoPaint(TCanvas& canvas) {
    if (HasCustomDraw() || HasCustomDrawBackground()) {
        const AtScopeEnd restore([this, params = SaveParams()] { RestoreParams(params); });
        if (!DoCustomDraw(canvas))
            DrawContent(canvas);
    } else {
        DrawContent(canvas);
    }
    DrawBorders(canvas);
}

void TqvCustomGridCellViewInfo::DrawContent(TCanvas& canvas) {
    if (HasBackground() && !DoCustomDrawBackground(canvas))
        DrawBackground(canvas);
    DrawText(canvas);
}

const TBitmap* TqvCustomGridCellViewInfo::GetBackgroundBitmap() const {
    return style_bitmap_ && !*style_bitmap_ ? nullptr : Params.Bitmap;
}

void TqvCustomGridCellViewInfo::DrawBackgroundRect(TCanvas& canvas, const TRect& rect) {
    if (!DrawBackgroundBitmap(canvas, rect))
        canvas.FillRect(rect, Params.Color);
}

bool TqvCustomGridCellViewInfo::DrawBackgroundBitmap(TCanvas& canvas, const TRect& rect) {
    const TBitmap* const bitmap = HasBackgroundBitmap() ? GetBackgroundBitmap() : nullptr;
    if (bitmap)
        FillRectWithBitmap(canvas, rect, bitmap);
    return bitmap != nullptr;
}

void TqvCustomGridCellViewInfo::DrawText(TCanvas& canvas) {
    const QString text = GetDisplayText();
    if (text.isEmpty())
        return;
    canvas.Font = Params.Font;
    if (Params.TextColor != clDefault)
        canvas.Font.Color = Params.TextColor;
    BeforeDrawText(canvas);
    kwv::DrawText(canvas, text, GetTextAreaBounds(), GetDrawTextFlags(TextUse::Painting));
}

void TqvCustomGridCellViewInfo::DrawBorders(TCanvas& canvas) {
    for (const Sides side : {Sides::Left, Sides::Top, Sides::Right, Sides::Bottom})
        if (Borders.testFlag(side))
            DrawBorder(canvas, side);
}

void TqvCustomGridCellViewInfo::DrawBorder(TCanvas& canvas, Sides side) {
    canvas.FillRect(GetBorderBounds(side), GetBorderColor(side));
}

void TqvCustomGridCellViewInfo::InvalidateBounds() {
    if (TqvControl* const control = GetControl())
        control->InvalidateRect(bounds_);
}

// --- custom drawing

bool TqvCustomGridCellViewInfo::DoCustomDraw(TCanvas& canvas) {
    return HasCustomDraw() && RunCustomDraw(canvas, &TqvCustomGridCellViewInfo::CustomDraw);
}

bool TqvCustomGridCellViewInfo::DoCustomDrawBackground(TCanvas& canvas) {
    return HasCustomDrawBackground() && RunCustomDraw(canvas, &TqvCustomGridCellViewInfo::CustomDrawBackground);
}

// Whatever the handler leaves on the canvas, a pen or a clip region, doesn't reach the next cell.
bool TqvCustomGridCellViewInfo::RunCustomDraw(TCanvas& canvas, bool (TqvCustomGridCellViewInfo::*draw)(TCanvas&)) {
    const SavedState saved(canvas);
    BeforeCustomDraw(canvas);
    const bool is_drawn = (this->*draw)(canvas);
    StopIfOutdated();
    if (!is_drawn)
        AfterCustomDraw(canvas);
    return is_drawn;
}

void TqvCustomGridCellViewInfo::BeforeCustomDraw(TCanvas& canvas) { ApplyStyleAttributes(canvas, Params); }

void TqvCustomGridCellViewInfo::AfterCustomDraw(TCanvas& canvas) {
    Params.Color = canvas.Brush.Color;
    Params.Font = canvas.Font;
    Params.TextColor = canvas.Font.Color;
}

// --- hit tests

std::optional<TqvGridHitTest> TqvCustomGridCellViewInfo::GetHitTest(TPoint at) {
    if (IsDestroying() || !IsVisibleForHitTest() || !HasPoint(at))
        return {};
    const std::optional<TqvGridHitCode> code = GetHitTestCode();
    if (!code)
        return {};
    TqvGridHitTest hit;
    hit.Code = *code;
    hit.Pos = at;
    InitHitTest(hit);
    return hit;
}

bool TqvCustomGridCellViewInfo::IsOwnHitTest(const TqvGridHitTest& hit) const {
    const std::optional<TqvGridHitCode> code = GetHitTestCode();
    return code && hit.Is(*code);
}

// --- the mouse. A cell that has captured it stays hot while it is outside, and is pressed again when it comes back.

bool TqvCustomGridCellViewInfo::MouseDown(const TqvGridHitTest& hit, MouseButton button, ShiftState) {
    if (IsDestroying() || button != MouseButton::Left || !IsPressable() || !IsOwnHitTest(hit))
        return false;
    // A press on the cell of an open popup has closed that before it comes here. It finds the cell neither hot nor
    // pressed, and doesn't open the popup again.
    if (!HasPopup() || state_ == Hot)
        SetState(Pressed);
    return true;
}

bool TqvCustomGridCellViewInfo::MouseMove(const TqvGridHitTest& hit, ShiftState) {
    if (IsDestroying() || !IsPressable() || IsHeldByPopup())
        return false;
    if (HasMouseCapture())
        SetState(IsOwnHitTest(hit) ? Pressed : Hot);
    else
        SetState(IsOwnHitTest(hit) ? Hot : Normal);
    return true;
}

bool TqvCustomGridCellViewInfo::MouseUp(const TqvGridHitTest& hit, MouseButton button, ShiftState shift) {
    if (button != MouseButton::Left)
        return false;
    if (HasPopup()) {
        MouseMove(hit, shift);  // hot again, for the next press
        return false;
    }
    const bool was_pressed = GetState() == Pressed;
    SetState(Normal);
    if (was_pressed && !IsDestroying())
        Click();
    return was_pressed;
}

void TqvCustomGridCellViewInfo::MouseLeave() {
    if (state_ != Normal && !HasMouseCapture() && !IsHeldByPopup())
        SetState(Normal);
}

bool TqvCustomGridCellViewInfo::HasMouseCapture() const {
    const TqvControl* const control = GetControl();
    return control && control->CaptureHolder() == this;
}

void TqvCustomGridCellViewInfo::SetMouseCapture(bool value) {
    if (TqvControl* const control = GetControl(); control && HasMouseCapture() != value)
        control->SetCaptureHolder(value ? this : nullptr);
}

void TqvCustomGridCellViewInfo::SetState(TqvGridCellState value) {
    if (state_ == value || (IsDestroying() && value != Normal))
        return;
    StateChanging();
    StateChanged(std::exchange(state_, value));
}

void TqvCustomGridCellViewInfo::StateChanged(TqvGridCellState) {
    if (InvalidateOnStateChange())
        Invalidate();
    if (state_ == Normal)
        return tracking_.Stop();
    const auto leave = [this] {
        const KeepLateObjects keep;
        MouseLeave();
    };
    tracking_.Start(GetControl(), GetAreaBounds(), leave, [this](TPoint at) { return ContainsPoint(at); });
    if (state_ == Pressed && CaptureMouseOnPress())
        SetMouseCapture(true);
    if (IsHeldByPopup())
        ShowPopup();
}

TqvButtonState TqvCustomGridCellViewInfo::GetButtonState() const {
    constexpr TqvButtonState States[] = {TqvButtonState::Normal, TqvButtonState::Hot, TqvButtonState::Pressed};
    return States[int(GetState())];
}

// --- popups

bool TqvCustomGridCellViewInfo::IsPopupFree() const {
    const TqvCustomGridPopup* const popup = FindPopup();
    return popup && popup->IsOpen() && !popup->PopupOwner();
}

void TqvCustomGridCellViewInfo::ShowPopup() {
    TqvCustomGridPopup* const popup = GetPopup();
    if (!popup || popup->IsOpen())
        return;
    popup->SetPopupOwner(this);
    TryFinally([popup] { popup->ShowPopup(); },
               [this, popup] {
                   if (!popup->IsOpen())
                       PopupClosed();
               });
}

}  // namespace kwv

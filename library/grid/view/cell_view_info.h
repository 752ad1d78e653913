// Everything that a grid shows is a cell: a header, a row, a value in it, a button. A cell knows its place, its text
// and its colours, paints itself, and follows the mouse.
//
//     bounds  ⊇  client bounds (inside the borders)  ⊇  content bounds  ⊇  text area
//
// Cells are made by MakeLate and held in a LatePtr (late_object.h). After a call that can reach a handler, a cell asks
// IsDestroying where going on would be wrong.
#pragma once

#include "library/foundation/controls/control.h"
#include "library/foundation/controls/mouse_tracking.h"
#include "library/foundation/drawing/canvas.h"
#include "library/foundation/drawing/canvas_text.h"
#include "library/foundation/look/painter_arguments.h"
#include "library/grid/view/hit_test.h"
#include "library/grid/view/late_object.h"
#include "platform/drawing/alignment.h"

#include <functional>
#include <optional>

namespace kwv {

class TqvCustomGridPopup;

class TqvCustomGridCellViewInfo : public IqvCaptureHolder, public LateObject {
public:
    // In place of a width or a height: the cell works it out itself.
    static constexpr int OwnSize = -1;

    // --- layout

    // Works out the params unless they hold, and takes this place.
    virtual void Calculate(int left, int top, int width = OwnSize, int height = OwnSize);
    void CalculateFromBounds(const TRect& bounds);
    // Works everything out anew, in the same place.
    void Recalculate();
    void RecalculateAndInvalidate();
    bool IsCalculated() const { return is_calculated_; }
    // Moves a calculated cell, which then is no longer hot or pressed.
    void DoOffset(int dx, int dy);

    // The size that it would like to have.
    virtual int CalculateWidth() { return bounds_.Width(); }
    virtual int CalculateHeight() { return bounds_.Height(); }
    virtual int GetBestFitWidth();
    virtual int GetWidth() { return bounds_.Width(); }
    virtual int GetHeight() { return bounds_.Height(); }
    virtual void SetWidth(int value) { bounds_.Right = bounds_.Left + value; }
    virtual void SetHeight(int value) { bounds_.Bottom = bounds_.Top + value; }

    const TRect& Bounds() const { return bounds_; }
    TRect GetClientBounds() const { return CalculateClientBounds(); }
    TRect GetContentBounds() const { return CalculateContentBounds(); }
    virtual TRect GetTextAreaBounds() const;
    // What belongs to the cell for the mouse. A header's bounds reach over its neighbour's border, and this doesn't.
    virtual TRect GetAreaBounds() const { return bounds_; }
    // The part of the site outside of which the cell can't be seen. An empty one is no limit.
    virtual TRect GetVisibleBounds() const { return {}; }
    // The area within that limit.
    TRect GetHitBounds() const;
    virtual TRect GetPaintBounds() const { return bounds_; }

    virtual bool GetVisible() const { return is_visible_; }
    void SetVisible(bool value) { is_visible_ = value; }

    // --- params: these are worked out once for a calculation, by CalculateParams

    TqvViewParams Params;
    QString Text;
    Alignment AlignmentHorz = Alignment::Left;
    VerticalAlignment AlignmentVert = VerticalAlignment::Top;
    SideSet Borders;
    // Whether the text wraps when it is measured, and when it is drawn.
    bool MultiLine = false, MultiLinePainting = false;

    void CheckCalculateParams();
    // They are worked out anew with the next calculation, and so are those of its parts.
    void ResetParamsCalculated();

    // --- borders and background

    virtual int GetBorderWidth(Sides) const { return 0; }
    // The width of a border that the cell has, or else 0.
    int GetBorderSize(Sides side) const { return Borders.testFlag(side) ? GetBorderWidth(side) : 0; }
    virtual TColor GetBorderColor(Sides) const { return clDefault; }
    // The left and the right strip include the corners.
    virtual TRect GetBorderBounds(Sides side) const;
    // That of the params, unless its style has ended since.
    virtual const TBitmap* GetBackgroundBitmap() const;
    virtual bool HasBackgroundBitmap() const { return GetBackgroundBitmap() != nullptr; }

    // --- text

    enum class TextUse { Measuring, Painting };
    virtual CanvasTextFlags GetDrawTextFlags(TextUse use) const;
    virtual bool ShowEndEllipsis() const { return false; }
    int TextWidth();
    int TextHeight(TextUse use = TextUse::Measuring);
    int TextWidthWithOffset() { return TextWidth() + 2 * GridCellTextOffset; }
    int TextHeightWithOffset() { return TextHeight() + 2 * GridCellTextOffset; }
    // Where the text stands in the text area.
    TRect GetTextRect();
    // The height of a cell of this class around a text of that height.
    virtual int GetCellHeight(int text_height) const { return text_height + 2 * GridCellTextOffset; }
    // The same around its own text: all its lines if it wraps, or else one.
    int GetHeightForText();

    // --- painting

    // Paints the cell if it is calculated, visible, and not wholly outside the clip region.
    virtual void Paint(TCanvas& canvas);
    virtual void Invalidate() { InvalidateBounds(); }

    // --- mouse. The three operations answer whether they have handled the event.

    virtual std::optional<TqvGridHitTest> GetHitTest(TPoint at);
    virtual bool ContainsPoint(TPoint at) const { return GetHitBounds().Contains(at); }
    virtual bool MouseDown(const TqvGridHitTest& hit, MouseButton button, ShiftState shift);
    virtual bool MouseMove(const TqvGridHitTest& hit, ShiftState shift);
    virtual bool MouseUp(const TqvGridHitTest& hit, MouseButton button, ShiftState shift);
    void CaptureLost() override { SetState(TqvGridCellState::Normal); }

    virtual TqvGridCellState GetState() const { return state_; }
    void SetState(TqvGridCellState value);
    TqvButtonState GetButtonState() const;

    // --- what the popup that it has dropped down asks of it

    // Where the popup attaches, in the client area of the site.
    virtual TRect GetOwnerBounds() { return bounds_; }
    // Whether the popup ends with the cell. If not, the cell that the next layout puts in its place takes it over.
    virtual bool ClosePopupWhenDetached() const { return true; }
    virtual void PopupClosed() { SetState(TqvGridCellState::Normal); }

protected:
    using PartVisit = std::function<void(TqvCustomGridCellViewInfo&)>;

    // Calls it for each cell that this one holds, those of its ancestors included. These parts take leave with the
    // cell, move with it, and have their params worked out anew with its own. It is also called before Initialize has
    // made them all.
    virtual void ForEachPart(const PartVisit&) const {}
    // An override calls this one.
    void BeforeDestruction() override;
    // The window in which the cell stands.
    virtual TqvControl* GetControl() const = 0;
    // Called after each step that may have reached a handler. It throws when the work must not go on.
    virtual void StopIfOutdated() const {}

    // --- layout

    // Fills the params from the operations below, and sets the width to CalculateWidth.
    virtual void CalculateParams();
    virtual Alignment GetAlignmentHorz() const { return Alignment::Left; }
    virtual VerticalAlignment GetAlignmentVert() const { return VerticalAlignment::Top; }
    virtual TqvViewParams GetViewParams() { return Params; }
    virtual SideSet GetBorders() const { return {}; }
    virtual QString GetText() { return {}; }
    virtual bool GetMultiLine() const { return false; }
    virtual bool GetMultiLinePainting() const { return MultiLine; }

    virtual TRect CalculateClientBounds() const;
    virtual TRect CalculateContentBounds() const { return GetClientBounds(); }
    // Called by Calculate when the cell has its new bounds, which it may still change.
    virtual void AfterCalculateBounds(TRect& /*bounds*/) {}
    virtual void PrepareRecalculation();
    // An override calls this one, and moves its own rectangles.
    virtual void Offset(int dx, int dy);

    // --- the steps of Paint, from the outside in

    virtual bool CanDraw() const { return GetVisible(); }
    virtual bool CanPaint(const TCanvas& canvas) const { return is_calculated_ && canvas.IsVisible(GetPaintBounds()); }
    virtual void BeforePainting(TCanvas&) {}
    // Custom drawing or else the content; then the borders. What a handler changes in the params holds only for this.
    virtual void DoPaint(TCanvas& canvas);
    // The background and then the text.
    virtual void DrawContent(TCanvas& canvas);
    virtual bool HasBackground() const { return true; }
    virtual void DrawBackground(TCanvas& canvas) { DrawBackgroundRect(canvas, GetClientBounds()); }
    virtual void DrawBackgroundRect(TCanvas& canvas, const TRect& rect);
    // Answers whether the cell has a bitmap to tile the rectangle with.
    virtual bool DrawBackgroundBitmap(TCanvas& canvas, const TRect& rect);
    virtual void DrawText(TCanvas& canvas);
    virtual QString GetDisplayText() const { return Text; }
    // The canvas has the cell's font by now.
    virtual void BeforeDrawText(TCanvas&) {}
    virtual void DrawBorders(TCanvas& canvas);
    virtual void DrawBorder(TCanvas& canvas, Sides side);
    virtual void DrawFocusRectIfNeeded(TCanvas&) {}
    // Whether what is painted later must leave the cell alone.
    virtual bool ExcludeFromClipping() const { return false; }
    virtual void ExcludeFromClipRect(TCanvas& canvas) { canvas.ExcludeClip(bounds_); }

    // --- custom drawing. The operations that draw answer whether they have drawn it all.

    virtual bool HasCustomDraw() const { return false; }
    virtual bool CustomDraw(TCanvas&) { return false; }
    virtual bool HasCustomDrawBackground() const { return false; }
    virtual bool CustomDrawBackground(TCanvas&) { return false; }
    bool DoCustomDraw(TCanvas& canvas);
    bool DoCustomDrawBackground(TCanvas& canvas);
    // Gives the canvas the params, and takes from it what a handler that left the drawing to the cell has changed.
    virtual void BeforeCustomDraw(TCanvas& canvas);
    virtual void AfterCustomDraw(TCanvas& canvas);
    virtual TqvViewParams SaveParams() const { return Params; }
    virtual void RestoreParams(const TqvViewParams& params) { Params = params; }

    // --- mouse

    // With none the mouse goes through the cell.
    virtual std::optional<TqvGridHitCode> GetHitTestCode() const = 0;
    virtual bool IsVisibleForHitTest() const { return GetVisible(); }
    virtual bool HasPoint(TPoint at) const { return ContainsPoint(at); }
    // Fills in what the cell knows: itself, its record, its item.
    virtual void InitHitTest(TqvGridHitTest& hit) { hit.Cell = this; }
    virtual bool IsOwnHitTest(const TqvGridHitTest& hit) const;

    // Whether it turns hot and pressed, and can be clicked.
    virtual bool IsPressable() const { return HasPopup(); }
    virtual bool CaptureMouseOnPress() const { return false; }
    bool HasMouseCapture() const;
    void SetMouseCapture(bool value);
    virtual void Click() {}
    virtual void MouseLeave();
    virtual void StateChanging() {}
    virtual void StateChanged(TqvGridCellState previous);
    virtual bool InvalidateOnStateChange() const { return true; }
    virtual void InvalidateBounds();

    // --- a cell with a popup is pressed for as long as that is open, and is never clicked

    virtual bool HasPopup() const { return false; }
    // The first creates the popup if need be. The second answers null until then.
    virtual TqvCustomGridPopup* GetPopup() { return nullptr; }
    virtual TqvCustomGridPopup* FindPopup() const { return nullptr; }
    // Whether the popup is open and has lost its cell, so that this one may take it over.
    virtual bool IsPopupFree() const;
    virtual void ShowPopup();

private:
    enum class ParamsState : std::uint8_t { Unknown, Calculating, Known };

    bool IsHeldByPopup() const { return state_ == TqvGridCellState::Pressed && HasPopup(); }
    bool RunCustomDraw(TCanvas& canvas, bool (TqvCustomGridCellViewInfo::*draw)(TCanvas&));

    TRect bounds_;
    MouseTracking tracking_;
    // Set while the params came with a bitmap. A style that a handler has chosen ends without a word to the view.
    std::optional<WeakLink<const TBitmap>> style_bitmap_;
    TqvGridCellState state_ = TqvGridCellState::Normal;
    ParamsState params_state_ = ParamsState::Unknown;
    bool is_calculated_ = false;
    bool is_visible_ = true;
};

}  // namespace kwv

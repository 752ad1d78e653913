// The input of a view. The site hands every key, mouse, focus and scroll event to it, and it hands the mouse on to the
// cell below.
#pragma once

#include "library/foundation/controls/control_scroll_bar.h"
#include "library/grid/view/hit_test.h"
#include "library/grid/view/view_handler.h"
#include "platform/windows/messages.h"

#include <memory>
#include <optional>

namespace kwv {

class ClassInfo;
class GridHints;
class TqvCustomGridCustomizationForm;
class TqvCustomGridDragAndDropObject;
class TqvDragAndDropObject;
class TCanvas;
struct TqvGridDragOpenTarget;
enum class DragState : std::uint8_t;
class TPersistent;

class TqvCustomGridController : public TqvGridViewHandler {
public:
    explicit TqvCustomGridController(TqvCustomGridView& view);
    ~TqvCustomGridController() override;

    // --- keys, after the view's events. A key that has been handled is set to 0.

    virtual void KeyDown(int& key, ShiftState shift) { DoKeyDown(key, shift); }
    virtual void KeyPress(QChar& /*key*/) {}
    virtual void KeyUp(int& /*key*/, ShiftState) {}
    // Whether a key would do something here at this moment. Otherwise the shortcuts of the program get it.
    virtual bool HasUseFor(int /*key*/, ShiftState) const { return true; }
    // Whether an Enter or Escape is for the cells, and not for the default or the cancel button of the form.
    virtual bool ComesBeforeButtons(int /*key*/, ShiftState) const { return false; }
    // Sees every message of the site before the site does.
    virtual void WndProc(TMessage&) {}
    // A letter that is typed with Alt goes to the focused view, and from there to its masters. These answer whether it
    // was an accelerator.
    virtual bool ProcessDialogChar(QChar key);
    virtual bool ProcessDetailDialogChar(TqvCustomGridView& detail, QChar key);

    // --- mouse, in the client area of the site

    // Called at each press, before the focus comes.
    virtual void BeforeMouseDown(ShiftState, TPoint) {}
    virtual void MouseDown(MouseButton button, ShiftState shift, TPoint at);
    virtual void MouseMove(ShiftState shift, TPoint at);
    virtual void MouseUp(MouseButton button, ShiftState shift, TPoint at);
    virtual void MouseLeave();
    virtual void CancelMouseOperations() {}
    // The TCursor to show. With crDefault the site shows its own.
    virtual int GetCursor(TPoint at) const;
    virtual bool IsOwnHitTest(const TqvGridHitTest& hit) const;
    // Whether the last press was the second of a double click.
    bool IsDblClick() const { return is_double_click_; }
    // Null unless a cell has captured the mouse.
    TqvCustomGridCellViewInfo* GetMouseCaptureCell() const;

    GridHints& Hints() const { return *hints_; }
    // Whether the mouse is over the site, in an active window.
    virtual bool CanShowHint() const;
    // The class of the window that shows the hints: at first the program's own.
    virtual const ClassInfo& GetHintWindowClass() const;

    // --- drags between controls. The first six are called on their source, the others on the view below them.

    virtual bool CanDrag(TPoint) const { return true; }
    // Called before the view's OnStartDrag, and after it.
    virtual void BeforeStartDrag() {}
    virtual void StartDrag() {}
    // The picture that follows the mouse. With an empty size there is none.
    virtual TSize GetDragImagesSize() { return {}; }
    virtual void DrawDragImage(TCanvas&, const TRect&) {}
    virtual void EndDrag() {}
    // Called after the view's OnDragOver.
    virtual void DragOver(TPersistent& /*source*/, TPoint, DragState, bool& /*accept*/) {}
    // Called before its OnDragDrop.
    virtual void DragDrop(TPersistent& /*source*/, TPoint) {}
    // Called when a drag has rested long enough on the expand button or the tab of one of its rows.
    virtual void DragOpen(const TqvGridDragOpenTarget&) {}

    // --- drags inside the view, which move or size something (drags/controller_drags.cpp)

    // The drag that a press at this point begins, or null.
    virtual std::unique_ptr<TqvDragAndDropObject> StartDragAndDrop(TPoint at);
    // The same for what has been hit.
    virtual std::unique_ptr<TqvDragAndDropObject> CreateDragAndDropObject(const TqvGridHitTest& hit);
    // Called before the drag object hears of the beginning and of the end, and after it has followed the mouse.
    virtual void BeginDragAndDrop() {}
    virtual void EndDragAndDrop(bool /*accepted*/) {}
    virtual void DragAndDrop(TPoint, bool& /*accepted*/) {}
    // Null unless a drag is running. After a press it may still wait for the mouse to move.
    TqvCustomGridDragAndDropObject* GetDragAndDropObject() const;
    bool IsDragging() const { return GetDragAndDropObject() != nullptr; }

    // --- the customization form, which lists what is hidden (customize/controller_customization.cpp)

    // Whether the form is open. It can't be opened for a pattern, nor before the site has a window.
    bool Customization() const { return customization_form_ != nullptr; }
    void SetCustomization(bool value);
    TqvCustomGridCustomizationForm* CustomizationForm() const { return customization_form_; }
    // Whether the form lies over this point of the site.
    bool IsCustomizationFormAt(TPoint at) const;
    // Called at the end of each update of the view.
    virtual void RefreshCustomizationForm();
    // Called after that when records have changed.
    void RefreshCustomizationFormData();

    // --- focus

    virtual bool MayFocus() const { return true; }
    virtual bool CanFocusOnClick(TPoint) const { return true; }
    // Whether a window that speaks for the site has the focus.
    virtual bool IsFocused() const { return false; }
    // The site gains the focus, or is about to lose it.
    virtual void DoEnter() {}
    virtual void DoExit() {}
    // The grid has gained or lost the focus.
    virtual void ControlFocusChanged();
    // The view has become the grid's focused view. IsFocusing is true meanwhile.
    void FocusChanged();
    bool IsFocusing() const { return is_focusing_; }
    // The view is no longer the grid's focused view.
    virtual void ViewLostFocus();
    // A detail of the view has become that, or a detail of that one.
    virtual void FocusedDetailChanged(TqvCustomGridView& detail);

    // --- scrolling

    // An override calls SetScrollBarInfo for both bars.
    virtual void InitScrollBarsParameters() {}
    virtual void Scroll(ScrollBarKind, ScrollCode, int& /*position*/) {}
    virtual bool IsPixelScrollBar(ScrollBarKind) const { return false; }
    virtual std::optional<ScrollBarKind> GetMouseWheelScrollingKind() const { return {}; }
    virtual bool CanScrollInDirection(ScrollDirection) { return false; }
    virtual bool IsAllDataVisible(bool /*from_master*/) { return true; }
    // The first does nothing while the grid's changes are locked.
    void UpdateScrollBars();
    void UpdateScrollBarsForced();
    // For a layout that has ended. A descendant overrides CheckCoordinates.
    void CheckCoordinatesSafe() { CheckCoordinates(); }

    // --- design time

    // Whether the mouse there is for the view, and not for the form designer.
    virtual bool IsDesignHitTest(const TqvGridHitTest& hit) const;
    // What the designer knows an object of the view as: a detail's stands for that of its pattern.
    virtual TPersistent& GetDesignObject(TPersistent& object) const;

    // Called around each painting of the view, and each move of its picture.
    virtual void BeforePaint();
    virtual void AfterPaint();

protected:
    virtual void DoKeyDown(int& /*key*/, ShiftState) {}
    // Shows the site, and gives it the focus if the grid has it.
    virtual void DoFocusChanged();
    // Called after each layout, to bring the scroll positions back within their limits.
    virtual void CheckCoordinates() {}
    void SetScrollBarInfo(ScrollBarKind kind, const ScrollBarInfo& info);

    // The site is its owner.
    virtual TqvCustomGridCustomizationForm* CreateCustomizationForm();
    virtual TSize GetCustomizationFormDefaultSize() const { return {180, 300}; }
    // Where the form opens on the screen: in the lower right corner of the site.
    virtual TRect GetCustomizationFormBounds() const;

private:
    // The cell that has the capture, or else the one that was hit.
    TqvCustomGridCellViewInfo* MouseReceiver(const TqvGridHitTest& hit) const;

    std::unique_ptr<GridHints> hints_;
    TqvCustomGridCustomizationForm* customization_form_ = nullptr;  // it says when it ends
    bool is_double_click_ = false, is_focusing_ = false;
};

}  // namespace kwv

// The window of a view. It does nothing itself: the painter paints it, and the controller gets its input.
#pragma once

#include "library/foundation/controls/control.h"

namespace kwv {

class TqvCustomGridController;
class TqvCustomGridView;

class TqvGridSite : public TqvControl {
public:
    TqvGridSite(TComponent* owner, TqvCustomGridView& view);
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    TqvCustomGridView& GridView() const { return view_; }

    void SetParent(TWinControl* parent) override;
    // A detail that has the focus keeps its window when it leaves the view. That waits here, far outside.
    static constexpr int ParkingLeft = 30000;
    bool IsParked() const { return Left() == ParkingLeft; }
    TRect GetClientBounds() const override;
    void SetFocus() override;
    bool IsFocused() const override;
    // Whether the focus is in the site or its editor, and not in one of its details.
    bool HoldsFocus() const;
    // Takes over the focus of the form if that is anywhere in the grid, also while the form isn't the active one.
    void TakeFocusOfGrid();
    bool CanFocusOnScrollBarClick() const override;
    bool ExecuteAction(TAction& action) override;
    bool UpdateAction(TAction& action) override;

    // Nothing while the view is laid out or hidden. Unless it is forced, it waits while the grid's changes are locked.
    void UpdateScrollBars() override;
    void UpdateScrollBarsForced();
    using TqvControl::SetScrollBarInfo;
    // Whether Tab reaches the view, in place of moving the focus to the next control.
    void SetWantsTab(bool value) { SetKeys(DLGC_WANTARROWS | DLGC_WANTCHARS | (value ? DLGC_WANTTAB : 0)); }
    // At design time: whether the mouse at this point is for the view. CM_DESIGNHITTEST asks this.
    bool GetDesignHitTest(TPoint at, ShiftState shift) const;
    // Makes up for the painting that was refused while the view was locked.
    void UpdateUnlocked();
    // Has a running drag follow the mouse, as if that had moved to where it is.
    void UpdateDragAndDrop();

protected:
    friend class TqvGridLevelTabControl;

    void Initialize() override;
    void WndProc(TMessage& message) override;
    void DoContextPopup(TPoint at, bool& handled) override;
    void BoundsChanged() override;
    void RequestAlign() override {}
    void EraseBackground(TCanvas&) override {}
    void Paint(TCanvas& canvas) override;

    bool MayFocus() const override;
    bool CanFocusOnClickAt(TPoint at) const override;
    void FocusChanged() override;
    void DoEnter() override;
    void DoExit() override;
    void StoreOwnTyping() override;
    void DropOwnTyping() override;
    bool NeedsKey(int key, ShiftState shift) override;
    bool AnswersKey(int key, ShiftState shift) override;
    void KeyDown(int& key, ShiftState shift) override;
    void KeyPress(QChar& key) override;
    void KeyUp(int& key, ShiftState shift) override;

    void MouseDown(MouseButton button, ShiftState shift, int x, int y) override;
    void BeforeMouseDown(MouseButton button, ShiftState shift, int x, int y) override;
    void MouseMove(ShiftState shift, int x, int y) override;
    void MouseUp(MouseButton button, ShiftState shift, int x, int y) override;
    void MouseEnter(TControl* child) override;
    void MouseLeave(TControl* child) override;
    bool DoMouseWheel(ShiftState shift, int delta, TPoint screen) override;
    void CancelMouseOperations() override;
    TCursor GetCurrentCursor(TPoint at) const override;

    bool CanDragAt(TPoint at) const override;
    void DoStartDrag(TDragObject*& object) override;
    TSize GetDragImagesSize() const override;
    void DrawDragImage(TCanvas& canvas, const TRect& bounds) override;
    void DragOver(TPersistent& source, TPoint at, DragState state, bool& accept) override;
    void DragDrop(TPersistent& source, TPoint at) override;
    void DoEndDrag(TControl* target, TPoint at) override;

    std::unique_ptr<TqvDragAndDropObject> StartDragAndDrop(TPoint at) override;
    void BeginDragAndDrop() override;
    void DragAndDrop(TPoint at, bool& accepted) override;
    void EndDragAndDrop(bool accepted) override;

    void InitScrollBarsParameters() override;
    void Scroll(ScrollBarKind kind, ScrollCode code, int& position) override;
    bool IsPixelScrollBar(ScrollBarKind kind) const override;
    std::optional<ScrollBarKind> GetMouseWheelScrollingKind() const override;
    TRect GetScrollBarBounds(ScrollBarKind kind) const override;

private:
    TqvCustomGridController& Controller() const;
    void ForwardEventsToView();
    // Answers whether the message is a key that those around the view have used.
    bool OfferKey(const TMessage& message);

    TqvCustomGridView& view_;
    TSize painted_size_;
    bool is_scroll_bar_update_forced_ = false;
    bool has_refused_painting_ = false;
};

}  // namespace kwv

// The list inside a check list box. It holds no texts but asks the items for them, and turns the mouse and the space
// bar into toggles.
#pragma once

#include "library/editors/set/checks/check_list_layout.h"
#include "library/foundation/containers/inner_list_box.h"

namespace kwv {

class TqvCustomCheckListBox;

class TqvCustomInnerCheckListBox : public TqvCustomInnerListBox {
public:
    // The owner is its check list box.
    explicit TqvCustomInnerCheckListBox(TComponent* owner);

    virtual TqvCheckListBoxMetrics GetCheckMetrics() const { return {}; }
    // Empty while no checks are shown.
    TRect GetCheckRect(int index) const;
    // The item whose check lies at that point, or −1.
    int CheckAtPos(TPoint at) const;
    // Whether the mouse is on that item's check, or holds it down.
    TqvButtonState CheckButtonState(int index) const;
    // As a click on the check does: only if the item is enabled and the value may be changed.
    void ToggleItemState(int index);

    // Takes that number of rows, and keeps its place. The selection goes with its item.
    void SetRowCount(int count);
    void SetItemIndex(int value) override;
    void InvalidateItem(int index) { InvalidateRect(ItemRect(index)); }

    bool ExecuteAction(TAction& action) override;
    bool UpdateAction(TAction& action) override;

protected:
    virtual void DoClickCheck(int index, TqvCheckBoxState previous_state, TqvCheckBoxState new_state);

    void Dispatch(TMessage& message) override;
    void PressToDrag(TMessage& press) override;
    void MouseDown(MouseButton button, ShiftState shift, int x, int y) override;
    void MouseMove(ShiftState shift, int x, int y) override;
    void MouseUp(MouseButton button, ShiftState shift, int x, int y) override;
    void DoClick() override;
    void DblClick() override;
    void KeyPress(QChar& key) override;
    void PaintItem(TCanvas& canvas, int index, const TRect& rect, ItemState state) override;

private:
    // The last press of the left button, as it was before the list scrolled to show its item.
    struct Press {
        int Item = -1;
        bool IsOnCheck = false;
        bool IsItemCut = false;
    };

    void HandlePress(TMessage& message);
    void FollowMouse(TPoint at, ShiftState shift);
    void MoveHighlight(int& highlighted, int index);

    TqvCustomCheckListBox& list_;
    Press press_;
    WeakLink<TCollectionItem> current_item_;
    // Each is the index of an item, or −1.
    int held_check_ = -1;  // The release will toggle it.
    int hot_check_ = -1;
    int pressed_check_ = -1;
};

}  // namespace kwv

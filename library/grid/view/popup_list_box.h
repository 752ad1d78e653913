// The list in a popup of the grid. The entry below the mouse is the current one. Choosing an entry closes the popup,
// unless it has a check box: then that is toggled.
#pragma once

#include "library/editors/list_box/styled_list_box.h"

namespace kwv {

class TqvCustomGridPopup;
class TqvCustomGridView;

using TqvGridIndexes = std::vector<int>;

class TqvGridPopupListBox : public TqvListBox {
public:
    // The popup owns it, and becomes its parent: `Create<ItsClass>(&popup, popup)`.
    TqvGridPopupListBox(TComponent* owner, TqvCustomGridPopup& popup);

    TqvCustomGridPopup& Popup() const { return popup_; }
    TqvCustomGridView& GridView() const;

    // --- size

    int LeftTextOffset = 2, RightTextOffset = 2, VertTextMargin = 0;
    // 0: all entries.
    int MaxVisibleItemCount = 0;
    // The most that the texts may ask for. 0: no limit.
    int WidthLimit = 0;
    // Takes the size that its entries need, and is at least as wide as the popup asks.
    virtual void AdjustSize();

    // --- check boxes

    // Whether the entries have check boxes, by which several can be chosen. A change takes all ticks away.
    bool MultiSelect() const { return multi_select_; }
    void SetMultiSelect(bool value);
    bool CanCheckItem(int index) const { return index >= 0 && ItemHasCheckBox(index) && ItemIsCheckable(index); }
    bool IsChecked(int index) const;
    void SetChecked(int index, bool value);
    // In the order in which they were ticked.
    const TqvGridIndexes& CheckedIndexes() const { return checked_; }
    void SetCheckedIndexes(TqvGridIndexes indexes);

    // Fires when an entry has been toggled, or has been chosen and the popup is closed.
    Event<TqvGridPopupListBox&, int /*index*/> OnAction;

protected:
    void Initialize() override;
    virtual void InitListBox();
    const TqvCustomLookAndFeelPainter& LookAndFeelPainter() const;

    virtual int CalculateItemHeight() const;
    virtual int GetVisibleItemCount() const;
    // The width of the widest entry's text.
    virtual int CalculateTextWidth() const;
    // Of very many texts, only the longest are measured.
    int WidthOfWidest(const QStringList& texts) const;
    // A check box with the room around it.
    int GetCheckAreaWidth() const;
    int GetCheckAreaHeight() const;

    // Whether the entry leaves room for a check box, and whether one stands there.
    virtual bool ItemHasCheckBox(int /*index*/) const { return multi_select_; }
    virtual bool ItemIsCheckable(int /*index*/) const { return false; }
    virtual void ToggleCheck(int index) { SetChecked(index, !IsChecked(index)); }
    // Called for a click, Enter and Space. With −1 it does nothing.
    virtual void DoAction(int index);
    // The entry on which a button is held down, or −1.
    int PressedIndex() const { return pressed_; }
    void SetPressedIndex(int index);
    void InvalidateItem(int index);

    bool DoDrawItem(TCanvas& canvas, int index, const TRect& rect, ItemState state) override;
    virtual void DrawCheck(TCanvas& canvas, int index, const TRect& rect, ItemState state);
    virtual void DrawItemContent(TCanvas& canvas, int index, const TRect& rect, ItemState state);

    void KeyDown(int& key, ShiftState shift) override;
    void KeyPress(QChar& key) override;
    void MouseDown(MouseButton button, ShiftState shift, int x, int y) override;
    void MouseMove(ShiftState shift, int x, int y) override;
    void MouseUp(MouseButton button, ShiftState shift, int x, int y) override;
    void MouseLeave(TControl* child) override;

private:
    TqvCustomGridPopup& popup_;
    TqvGridIndexes checked_;
    int pressed_ = -1;
    bool multi_select_ = false;
};

}  // namespace kwv

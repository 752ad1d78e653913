// The list on a page of the customization form. An entry that is dragged out of it becomes a drag of the view's site,
// and is dropped there like anything that is dragged inside the view.
#pragma once

#include "library/editors/list_box/styled_list_box.h"
#include "library/grid/view/hit_test.h"

namespace kwv {

class TqvCustomGridTableView;
class TqvGridTableView;

// Its entries are sorted, and the object of each is the item that it stands for.
class TqvCustomGridItemsListBox : public TqvListBox {
public:
    TqvCustomGridItemsListBox(TComponent* owner, TqvCustomGridView& view);

    // A descendant hides this with an accessor that answers its own class.
    TqvCustomGridView& GridView() const { return view_; }
    // −1 when it isn't listed.
    int IndexOfItem(const TPersistent* item) const;
    // The item of the entry on which the left button is held down, until it is dragged. Else null. Only compare it: the
    // item may have ended meanwhile.
    const TPersistent* GetPressedItem() const { return press_ ? press_->Item : nullptr; }
    // Fills the list anew, and keeps its place and its selection.
    void UpdateItems();
    // Draws the item's entry as the list does, for a drag image.
    void PaintItemTo(TCanvas& canvas, const TRect& rect, const TPersistent* item);

protected:
    virtual int GetItemHeight() const = 0;
    // Adds the entries to the empty list.
    virtual void RefreshItems() = 0;
    virtual void DrawItem(TCanvas& canvas, const TRect& rect, int index, bool is_focused) = 0;
    // Describes the item as if it had been pressed in the view, which makes the drag from that. The item may have ended
    // during an update of the view: compare it before it is used.
    virtual TqvGridHitTest CreateDragHitTest(const TPersistent* item) const = 0;
    virtual void DrawBorder(TCanvas& canvas, const TRect& rect);
    const TqvCustomLookAndFeelPainter& LookAndFeelPainter() const;

    void Initialize() override;
    TRect GetBorderExtent() const override;
    // The frame is its own, so the styles must not cut it away.
    std::optional<QRegion> CreateWindowRegion() const override { return {}; }
    void Paint(TCanvas& canvas) override;
    bool DoDrawItem(TCanvas& canvas, int index, const TRect& rect, ItemState state) override;
    void MouseDown(MouseButton button, ShiftState shift, int x, int y) override;
    void MouseMove(ShiftState shift, int x, int y) override;
    void MouseUp(MouseButton button, ShiftState shift, int x, int y) override;
    void KeyDown(int& key, ShiftState shift) override;

private:
    // The press of the left button on an entry, until it is released or becomes a drag.
    struct Press {
        const TPersistent* Item = nullptr;
        TPoint At;
    };

    void StartDrag(const Press& press);

    TqvCustomGridView& view_;
    std::optional<Press> press_;
};

// Lists the hidden items that a person may show.
class TqvCustomGridTableItemsListBox : public TqvCustomGridItemsListBox {
public:
    TqvCustomGridTableItemsListBox(TComponent* owner, TqvCustomGridTableView& view);

    TqvCustomGridTableView& GridView() const;

protected:
    void RefreshItems() override;
};

// Its entries look like headers.
class TqvGridTableItemsListBox : public TqvCustomGridTableItemsListBox {
public:
    TqvGridTableItemsListBox(TComponent* owner, TqvGridTableView& view);

    TqvGridTableView& GridView() const;

protected:
    // Answers false to leave the background to the look.
    virtual bool DrawItemBackground(TCanvas& canvas, const TRect& rect) = 0;
    virtual bool ShowsEndEllipsis() const = 0;

    int GetItemHeight() const override;
    void DrawItem(TCanvas& canvas, const TRect& rect, int index, bool is_focused) override;
    TColor GetBackgroundColor() const override;
};

class TqvGridTableColumnsListBox : public TqvGridTableItemsListBox {
public:
    using TqvGridTableItemsListBox::TqvGridTableItemsListBox;

protected:
    TqvGridHitTest CreateDragHitTest(const TPersistent* item) const override;
    bool DrawItemBackground(TCanvas& canvas, const TRect& rect) override;
    bool ShowsEndEllipsis() const override;
};

}  // namespace kwv

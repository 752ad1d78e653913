// A list of items to choose from. Its texts are its own, or are asked for one by one when only their number is known.
#pragma once

#include "platform/base/event.h"
#include "platform/base/names_of.h"
#include "platform/controls/inner_control.h"
#include "platform/objects/string_list.h"

namespace kwv {

enum class ListStyle : std::uint8_t { Standard, OwnerDrawFixed, OwnerDrawVariable, Virtual, VirtualOwnerDraw };

template <>
struct NamesOf<ListStyle> {
    static constexpr const char* Names[] = {"lbStandard", "lbOwnerDrawFixed", "lbOwnerDrawVariable", "lbVirtual",
                                            "lbVirtualOwnerDraw"};
};

struct ItemState {
    bool Selected = false;
    bool Focused = false;
    bool Disabled = false;
};

class TListBox;

// The texts of a list box, which follows each change.
class ListItems : public TStringList {
public:
    explicit ListItems(TListBox& list);

    int Add(const QString& text, TPersistent* object = nullptr) override;
    void Insert(int index, const QString& text, TPersistent* object = nullptr) override;
    void Put(int index, const QString& text) override;
    void Delete(int index) override;
    void Clear() override;
    void Sort() override;
    void BeginUpdate() override;  // the list isn't painted until the end
    void EndUpdate() override;
    bool IsUpdating() const { return updating_ > 0; }

private:
    TListBox& list_;
    int updating_ = 0;
};

class TListBox : public TInnerControl {
public:
    explicit TListBox(TComponent* owner = nullptr);

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    // --- items
    TStringList& Items() { return items_; }
    kwv::ListStyle ListStyle() const { return list_style_; }
    void SetListStyle(kwv::ListStyle value);
    int Count() const { return int(entries_.size()); }
    void SetCount(int value);  // of a virtual list
    QString ItemText(int index) const;
    TPersistent* ItemObject(int index) const;
    int FindItem(const QString& beginning, int behind = -1) const;  // goes on from the first; −1: there is none
    Event<TListBox&, int /*index*/, QString& /*text*/> OnData;
    Event<TListBox&, int /*index*/, TPersistent*& /*object*/> OnDataObject;
    Event<TListBox&, const QString& /*beginning*/, int& /*found*/> OnDataFind;

    // --- selection
    int ItemIndex() const { return current_; }  // −1: none
    virtual void SetItemIndex(int value);       // comes into view
    // Where the keys are: without a current item that is the first in view, which Space chooses. −1 in an empty list.
    int FocusedIndex() const { return current_ >= 0 ? current_ : std::min(top_, Count() - 1); }
    bool MultiSelect() const { return multi_select_; }
    void SetMultiSelect(bool value);
    bool ExtendedSelect = true;  // Ctrl toggles, Shift extends; else each press toggles
    bool Selected(int index) const;
    void SelectRange(int first, int last, bool select = true);
    void ClearSelection();
    bool AutoComplete = true;  // a letter leads to the next item that begins with it

    // --- places in the client area
    int TopIndex() const { return top_; }
    void SetTopIndex(int value);
    int ItemAtPos(TPoint at, bool existing) const;  // outside −1; below the last one the count, or −1 as well
    TRect ItemRect(int index) const;
    int ItemHeight() const;
    void SetItemHeight(int value);
    int Columns() const { return columns_; }
    void SetColumns(int value);
    int ScrollWidth() const { return scroll_width_; }
    void SetScrollWidth(int value);  // how far it can be scrolled to the right
    // The distance of tab stops, in quarters of the average character width. With 0 a tab is drawn as a blank.
    int TabWidth() const { return tab_width_; }
    void SetTabWidth(int value);
    int TabWidthInPixels() const;

    Event<TListBox&, TCanvas&, int /*index*/, const TRect&, ItemState> OnDrawItem;
    Event<TListBox&, int /*index*/, int& /*height*/> OnMeasureItem;
    void HandlerChanged() override;

protected:
    void Dispatch(TMessage& message) override;
    void DefaultHandler(TMessage& message) override;  // WM_SETFOCUS alone makes it look focused
    void Paint(TCanvas& canvas) override;
    int WantedKeys(ShiftState) const override { return DLGC_WANTARROWS | DLGC_WANTCHARS; }
    bool NeedsKey(int key, ShiftState shift) override;
    bool NeedsStrip(ScrollBarKind kind) const override;
    ScrollValues Scrolled(ScrollBarKind kind) const override;
    void ScrollTo(ScrollBarKind kind, int position) override;
    int ScrollStep(ScrollBarKind kind) const override;

    virtual void PaintItem(TCanvas& canvas, int index, const TRect& rect, ItemState state);  // below 0 it only fills
    virtual void DrawItem(TCanvas& canvas, int index, const TRect& rect, ItemState state);   // with brush and font set
    virtual bool NeedsFocusRect() const { return !OnDrawItem; }
    virtual void MeasureItem(int index, int& height);

private:
    friend class ListItems;
    struct Entry {
        int Height = 0;  // where they differ
        bool Selected = false;
    };

    bool IsVirtual() const { return list_style_ >= kwv::ListStyle::Virtual; }
    void ItemInserted(int index);
    void ItemDeleted(int index);
    bool MeasureEntry(int index);  // false: the handler has ended the list
    void MeasureItems();
    void LayoutChanged();
    int HeightOf(int index) const;
    int DistanceToTop(int index) const;
    int RowsInColumn() const { return std::max(1, ClientRect().Height() / ItemHeight()); }
    int FirstOnPageWith(int last) const;
    int LastTop() const { return Count() > 0 ? FirstOnPageWith(Count() - 1) : 0; }
    void ShowItem(int index);

    std::int64_t HandleList(const TMessage& message);
    void HandleMouse(const TMessage& message);
    void HandleKeyDown(TMessage& message);
    void HandleCharacter(TMessage& message);
    int ItemNear(TPoint at) const;
    void Choose(int index, ShiftState shift);
    void DragTo(int index);
    void MoveTo(int index, ShiftState shift);
    void ScrollByKey(int key);

    ListItems items_{*this};
    std::vector<Entry> entries_;
    kwv::ListStyle list_style_ = kwv::ListStyle::Standard;
    int current_ = -1, anchor_ = -1;
    int top_ = 0, left_ = 0;
    int item_height_ = 16, columns_ = 0, scroll_width_ = 0, tab_width_ = 0;
    bool multi_select_ = false;
    bool choosing_ = false;  // with the mouse
    bool looks_focused_ = false;
};

}  // namespace kwv

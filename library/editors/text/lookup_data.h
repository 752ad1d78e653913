// The items that a text editor offers: which one is chosen, how typed text finds one, how keys step through them, and
// the list that shows them in a drop-down window.
//
// Two indexes are kept. The item key is the item that the editor shows. The current item is the one that the list
// highlights; it runs ahead of the key while the list is open, until it is applied or given up.
#pragma once

#include "library/base/interfaced_persistent.h"
#include "library/editors/text/lookup_steps.h"
#include "platform/base/event.h"
#include "platform/drawing/geometry.h"
#include "platform/values/variant.h"

namespace kwv {

class TqvCustomEditListBox;
class TqvCustomTextEdit;
class TWinControl;

enum class LookupStart : bool { FirstItem, BehindCurrentItem };
// What a text that is looked for stands for: the beginning of an item, as it is typed, or all that the editor shows.
enum class LookupText : bool { Beginning, Whole };

class TqvCustomTextEditLookupData : public TqvInterfacedPersistent {
public:
    explicit TqvCustomTextEditLookupData(TqvCustomTextEdit& edit);
    ~TqvCustomTextEditLookupData() override;

    TqvCustomTextEdit& Edit() const { return edit_; }

    // --- the items: the lookup items of the editor's properties, unless a descendant has others
    virtual int GetItemCount() const;
    virtual QString GetItem(int index) const;
    bool IsEmpty() const { return GetItemCount() == 0; }
    // The first item that equals the text but for case; −1 when there is none.
    int FindItemByText(const QString& text) const;
    virtual bool ContainsText(const QString& text) const { return FindItemByText(text) >= 0; }
    // The text of the item with that key, empty for a key that no item has.
    QString ComposeDisplayText(const Variant& key) const;

    // Whether a text that was searched for in vain is searched for only in the items that were added since.
    // LookupDataOf sets it where all items are lookup items; others may change without telling.
    bool RemembersMisses = false;

    // --- choosing. The key of an item is its index, and −1 is none.
    Variant GetItemKey() const { return item_key_; }
    // Chooses the item, which the editor then shows.
    void SetItemKey(const Variant& key);
    int CurrentItemIndex() const { return current_index_; }
    // Chooses the next item in that direction. While the list is shown it may only be highlighted.
    void Go(LookupDirection direction, LookupWrap wrap);
    // Chooses the item that is highlighted.
    void ApplyListSelection();
    // Gives the highlight up: it returns to the chosen item.
    void CloseUp();

    TNotifyEvent OnItemKeyChanged;
    // Fires when an item is to be shown by the editor, which installs the handler.
    TNotifyEvent OnItemChosen;

    // --- searching
    // Finds the first item that begins with a typed text, and answers the rest of it in `tail`. Where only items are
    // allowed, the text takes the case that it has in the item.
    bool LocateText(QString& text, QString& tail, LookupStart start);
    // The editor may show another text now, or have other items: key and highlight follow. While the list is open, what
    // is highlighted stays so until the text changes.
    void TextChanged();
    virtual void ApplyPropertiesChange() { SyncListItemCount(); }

    // --- the list in a drop-down window
    // Null until the first InitializeVisualArea.
    TqvCustomEditListBox* GetListControl() const;
    bool IsMouseOverList(TPoint screen) const;
    // Makes the list when it is first needed, and gives it the editor's colour, font and items.
    virtual void InitializeVisualArea(TWinControl& parent);
    virtual void PositionVisualArea(const TRect& rect);
    // A limit of 0 is none.
    virtual TSize GetVisualAreaPreferredSize(int /*max_height*/, int /*max_width*/) { return {}; }
    // Asked while a person sizes the window. A descendant may fit the size to whole rows.
    virtual bool CanResizeVisualArea(TSize& /*size*/, int /*max_height*/, int /*max_width*/) { return true; }
    // The window is about to open. If that is because of a typed text, the second one follows when it shows.
    virtual void DroppedDown() {}
    virtual void DroppedDownOnTyping(const QString& /*text*/) {}

protected:
    // The list of a drop-down editor, owned by that window. There is none here.
    virtual TqvCustomEditListBox* CreateListBox(TWinControl& /*owner*/) { return nullptr; }
    virtual void ListItemIndexChanged();
    virtual bool Locate(QString& text, QString& tail, LookupStart start, LookupText kind);
    // Chooses the item that the editor shows.
    virtual void FollowEditor();
    // What the editor shows: its value, or the text that is being typed.
    virtual Variant GetShownValue() const;
    // What tells an item from the others when its index has changed.
    virtual Variant GetItemValue(int index) const { return GetItem(index); }
    virtual void SyncListItemCount();
    bool IsListShown() const;

    // Highlights an item.
    void SelectListIndex(int index);
    // Highlights an item and takes its key, without telling the editor.
    void SetCurrentItemIndex(int index);

private:
    // A text that the first items don't have. Each item that is added has the editor's text searched for.
    struct MissedText {
        QString Text;
        int Revision = -1;  // of the lookup items
        int Count = 0;
    };
    struct Highlight {
        std::optional<Variant> Item = {};
        Variant Shown = {};  // by the editor at that time
        int Row = 0;         // of the list, counted from its upper edge
        bool IsGone = false;
        bool OnlyFollows = false;  // the text, and was chosen by nobody
    };
    void NoteHighlight();
    void HighlightAgain(const Highlight& former);

    template <class Matches>
    int FindItem(const QString& text, int from, MissedText& missed, Matches matches) const;

    bool IsItem(int index) const { return index >= 0 && index < GetItemCount(); }
    bool IsShown(int index) const;
    int FindItemByBeginning(const QString& text, int from) const;
    void TakeKey(int index);
    void DoItemChosen();

    TqvCustomTextEdit& edit_;
    WeakLink<TqvCustomEditListBox> list_;
    int item_key_ = -1;
    int current_index_ = -1;
    Highlight highlight_;
    mutable MissedText missed_whole_, missed_beginning_;
};

}  // namespace kwv

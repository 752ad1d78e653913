// Cells are painted, not edited. To edit one, this puts an editor over it, gives it the cell's value, and takes the
// value back when the editor closes.
//
// The way of what is typed:
//   1. The editor opens on the focused cell. The record is not in edit yet.
//   2. Before the first change the editor asks, and the data controller begins to edit the record.
//   3. The value goes into that record when the editor closes, or when the data controller is about to post.
//   4. The record is posted when the focus leaves it. Until then Escape brings its former values back.
//
// A value that is refused, by the editor or by the data, raises. The editor then stays open with its text and the
// focus. What was typed goes only by Escape, by TypedValue::Discard, with its cell or record, or when the program
// enters something else for the person, by the item's SetEditValue. Scrolling, a new layout and changes of the data
// leave it alone.
#pragma once

#include "library/data/controller/held_record.h"
#include "library/editors/control/inplace_edit_list.h"
#include "library/grid/editing/interrupted_cell.h"
#include "library/grid/view/view_handler.h"
#include "platform/windows/timer.h"

namespace kwv {

class TqvCustomGridTableController;
class TqvCustomGridTableItem;
class TqvCustomGridTableView;
class TqvGridTableDataCellViewInfo;
struct TqvGridFocusMove;

enum class TypedValue : std::uint8_t { Discard, Accept };
enum class Typist;

class TqvGridEditingController : public TqvGridViewHandler {
public:
    // Where an editor waits while its cell is out of view.
    static constexpr int ParkingLeft = 30000;

    explicit TqvGridEditingController(TqvCustomGridTableController& controller);
    ~TqvGridEditingController() override;

    TqvCustomGridTableView& GridView() const;
    TqvCustomGridTableController& Controller() const;

    bool IsEditing() const { return Editor() != nullptr; }
    // Each is null while no editor is open.
    TqvCustomEdit* Editor() const;
    TqvCustomGridTableItem* EditedItem() const;
    // Whether the keys go to the editor, or to a popup of it.
    bool IsEditorFocused() const;
    // Where the person is who types into the focused record by this editor. One that always shows knows it only after
    // his first change.
    Typist GetTypist() const;
    // Whether the person has changed the editor since it got its value.
    bool HasBeenChanged() const { return has_been_changed_; }
    // Whether a value that is written now would go into the record for which it was typed. During an update the editor
    // isn't told that this record has been cancelled or deleted, and that another one has the focus.
    bool IsOnItsRecord() const;
    // Whether the focus has tried to leave a value that was refused, and that value is still there.
    bool ExitFailed() const { return exit_failed_; }

    // --- opening. Null stands for the focused item. Nothing opens unless the view has the keys and the item may be
    // edited. What was typed into another item is stored first, and raises when it is refused.

    void ShowEditor(TqvCustomGridTableItem* item = nullptr);
    // The character is typed into the editor.
    void ShowEditorByKey(TqvCustomGridTableItem* item, QChar key);
    // The press or release at this point of the site is repeated in the editor.
    void ShowEditorByMouse(TqvCustomGridTableItem* item, ShiftState shift, TPoint at);
    // Opens it once the time for a second click is over, unless StopShowTimer comes first.
    void ShowEditorDelayed(TqvCustomGridTableItem& item);
    void StopShowTimer();
    // With null it closes the editor, and drops what was typed.
    void SetEditedItem(TqvCustomGridTableItem* item);

    // --- closing

    virtual void HideEditor(TypedValue typed);
    // Closes it before a setting takes away what it stands on. Raises when the text is refused, and then nothing has
    // changed. If the cell can still be edited when all has changed, the editor opens again and typing goes on at the
    // caret.
    void InterruptTyping();
    // The same if it stands on this item, which may belong to no view.
    static void InterruptTypingIn(const TqvCustomGridTableItem& item);
    // Closes it when its cell, or the view, goes anyway. A text that is refused goes too, with a message.
    void StoreOrDropTyping() noexcept;
    // Releases the editor that is kept for these properties, also while it is open.
    virtual void RemoveEditor(const TqvCustomEditProperties& properties);

    // --- the value

    // Writes what was typed into the record in edit. The editor stays open.
    void PostEditValue();
    // Writes it and posts the record. Typing goes on.
    void PostRecord();
    // Where somebody was typing when the editor had to close.
    InterruptedCell& Interrupted() { return interrupted_; }
    void ResumeTyping() { interrupted_.Resume(); }
    // Gives the editor the value of its cell, in place of what was typed.
    void UpdateEditorValue();

    // --- the check that keeps an editor on the focused cell, with OptionsBehavior.AlwaysShowEditor

    // While it is false, no check runs and none is postponed.
    bool EditCheckEnabled = true;
    // Has the controller's CheckEditing run once the present event is over.
    void PostponeEditCheck();
    // Opens the editor of the focused cell, if that is in view.
    void RefreshEditor();

    // --- for the view and its controller

    // Called when the cells have other places. The editor follows before the next painting.
    void PlaceEditor();
    void UpdateBoundsIfPending();
    // Ends a press on the editor, such as on a check, at this point of the screen. Called when its cell moves, and the
    // release would come beside it. Answers whether there was one.
    bool ReleaseMouseAt(TPoint screen);
    // Called when the data has changed. The editor keeps its text, unless its own cell has changed. What is being typed
    // stays even then, and Escape shows the new value. Only a handler that hears of the typing may correct it.
    void FollowData();
    void FollowFocusMove(const TqvGridFocusMove& move);
    // Called when the edited item's own editor has other settings, such as one more lookup item. The open editor gets
    // them, too, once the present event is over, and typing goes on.
    void FollowSettings();

protected:
    // Whether the value goes into a record. That of the filter row changes the filter.
    virtual bool EditsRecord() const { return true; }
    // Whether the editor closes when another record gets the focus. If not, it moves along.
    virtual bool HidesEditorOnItemChange() const;
    // Asked before the first change in the editor. It begins the edit of the record.
    virtual bool CanEdit();
    virtual bool CanUpdateEditorValue() const;
    // Whether there is still something that waits for the typed value.
    bool IsValueAwaited() const;
    // Called after a value has been written into the cell, which is then no change to follow.
    void NoteCellValue();

    // Answers whether there is an editor that should be activated now.
    enum class Opening : std::uint8_t { Plain, ByMouse };
    virtual bool PrepareEditor(TqvCustomGridTableItem* item, Opening opening);
    // Called for an editor that is still hidden: it gets its parent, its place, its value and its events.
    virtual void InitEditor(TqvCustomEdit& edit);
    // Called for an editor that has just got a copy of the item's settings. It may change them for the cell.
    virtual void AdaptSettings(TqvCustomEdit& edit);
    virtual void FinishEditor(TqvCustomEdit& edit) { UnassignEditorEvents(edit); }
    virtual void AssignEditorEvents(TqvCustomEdit& edit);
    virtual void UnassignEditorEvents(TqvCustomEdit& edit);
    // Called when the editor closes with a value that is accepted.
    virtual void UpdateEditorData();

    // --- the events of the editor

    virtual void EditorEditing(bool& can_edit);
    virtual void EditorChanged();
    // Called first for each change of what the editor shows.
    virtual void EditorChangedHook() {}
    virtual void EditorValueChanged();
    virtual void EditorPostEditValue() { PostEditValue(); }
    virtual void EditorExit();
    virtual bool HandlesEditorExit() const { return true; }
    virtual void EditorFocusChanged();
    virtual void EditorKeyDown(int& key, ShiftState shift);
    virtual void HandleEditorKeyDown(int& key, ShiftState shift);
    virtual void EditorAfterKeyDown(int& key, ShiftState shift);
    virtual void EditorKeyPress(QChar& key);
    virtual void EditorKeyUp(int& key, ShiftState shift);

private:
    bool MayOpenEditor(TqvCustomGridTableItem& item);
    void OpenEditor(TqvCustomGridTableItem& item);
    void CloseEditor();
    void Interrupt();
    void HandFocusToSite(const TqvCustomEdit& edit);
    void UpdateEditorBounds();
    void TakeSettings();
    void KeepLearnedItems();
    int PresentRecord() const;
    void CloseByEnter(int& key, ShiftState shift);
    void CloseByEscape(int& key, ShiftState shift);
    void RunPendingEditCheck();

    std::optional<TqvInplaceEditList> editors_;  // made when first needed: they belong to the site
    WeakLink<TqvCustomEdit> editor_;
    WeakLink<TqvCustomGridTableItem> item_;
    // The handlers that the item's properties have for the two events which the editor reports here.
    TNotifyEvent saved_on_change_, saved_on_edit_value_changed_;
    // What the cell held when the editor last read or wrote it.
    Variant cell_value_;
    HeldRecord record_;  // of that cell: −1 for the new-item row
    InterruptedCell interrupted_{*this};
    Owned<TTimer> show_timer_;
    Listening formats_;

    bool is_preparing_ = false, is_hiding_ = false, is_telling_ = false;
    bool is_value_moving_ = false;  // between the cell and the editor
    bool has_been_changed_ = false, exit_failed_ = false;
    bool has_left_cell_ = false;  // since the last character, or Enter, arrived
    bool is_bounds_update_pending_ = false, is_edit_check_pending_ = false, are_settings_pending_ = false;
};

}  // namespace kwv

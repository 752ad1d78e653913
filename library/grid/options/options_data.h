// What a person may do to the records of a table view.
#pragma once

#include "library/grid/view/grid_options.h"

namespace kwv {

class TqvCustomGridTableOptionsData : public TqvCustomGridOptionsData {
public:
    using TqvCustomGridOptionsData::TqvCustomGridOptionsData;
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    // Whether moving down from the last record begins a new one.
    bool Appending() const { return appending_; }
    void SetAppending(bool value) { Change(appending_, value, TqvViewChangeKind::Properties); }
    // Whether a new record into which nothing was typed goes when the grid loses the focus.
    bool CancelOnExit() const { return cancel_on_exit_; }
    void SetCancelOnExit(bool value) { Change(cancel_on_exit_, value, TqvViewChangeKind::Properties); }
    bool Deleting() const { return deleting_; }
    void SetDeleting(bool value) { Change(deleting_, value, TqvViewChangeKind::Properties); }
    bool DeletingConfirmation() const { return deleting_confirmation_; }
    void SetDeletingConfirmation(bool value) { Change(deleting_confirmation_, value, TqvViewChangeKind::Properties); }
    bool Editing() const { return editing_; }
    // False closes the editor and drops what was typed. Who wants that kept calls the grid's StoreTyping() before.
    void SetEditing(bool value);
    bool Inserting() const { return inserting_; }
    void SetInserting(bool value) { Change(inserting_, value, TqvViewChangeKind::Properties); }

protected:
    void Changed(TqvViewChangeKind kind) override;

private:
    bool appending_ = false;
    bool cancel_on_exit_ = true;
    bool deleting_ = true;
    bool deleting_confirmation_ = true;
    bool editing_ = true;
    bool inserting_ = true;
};

class TqvGridTableOptionsData : public TqvCustomGridTableOptionsData {
public:
    using TqvCustomGridTableOptionsData::TqvCustomGridTableOptionsData;
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
};

}  // namespace kwv

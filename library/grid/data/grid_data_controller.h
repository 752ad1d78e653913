// The data controller of a table view. It leaves storing, sorting, grouping and summing up to its base, and answers the
// base's questions from the view and its items. Records that were entered in a form are stored with it, as "Data".
#pragma once

#include "library/data/controller/data_controller.h"

namespace kwv {

class TqvCustomGridTableItem;
class TqvCustomGridTableView;
class TqvGridDefaultValuesProvider;
class TqvGridItemDataBinding;
class TWinControl;

class TqvGridDataController : public TqvDataController {
public:
    explicit TqvGridDataController(TqvCustomGridTableView& view);

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
    void DefineProperties(ExtraEntries& entries) override;

    TqvCustomGridTableView& GridView() const { return view_; }
    // Takes over the records of another controller, or its source.
    void AssignData(const TqvCustomDataController& source);

    // Whether no row that can be focused lies before, or behind, the focused one.
    virtual bool IsAtFirstRecord() const;
    virtual bool IsAtLastRecord() const;

    // A descendant with other records may give the items other bindings, and their editors other defaults.
    virtual std::unique_ptr<TqvGridItemDataBinding> CreateItemDataBinding(TqvCustomGridTableItem& item);
    virtual std::unique_ptr<TqvGridDefaultValuesProvider> CreateDefaultValuesProvider(TqvGridItemDataBinding& binding);

    // These lock the view as well, so that it is laid out once.
    void BeginUpdate() override;
    void EndUpdate() override;
    void FlushPendingNotifications() override;

    // Called when an event of the summaries has another handler. They are calculated anew when the program has come to
    // rest.
    void HandlerChanged() override;
    TPersistent* GetItem(int item) const override;
    int GetItemID(const TPersistent* item) const override;
    QString GetItemCaption(const TPersistent* item) const override;
    // What the item's binding says, or else its caption.
    QString GetItemFieldName(const TPersistent* item) const override;
    QString GetDisplayText(int record, int item) const override;
    bool ShowsStoredText(int item) const override;
    bool GetItemSortByDisplayText(int item, bool default_value) const override;
    bool HasSortingValue(const TqvCustomDataField& field, SortPurpose purpose) const override;
    Variant GetSortingValue(int record, const TqvCustomDataField& field, SortPurpose purpose) const override;
    bool HasFilterValue(const TqvCustomDataField& field) const override;
    Variant GetFilterRecordValue(int record, const TqvCustomDataField& field) const override;
    QString GetFilterDisplayText(int record, int item) const override;
    void FilterChanged() override;
    bool CanSelectRow(int row) const override;
    bool CanSelectEveryRow() const override;
    bool ResolveDataController(int item) override;
    void FlushEditorValue() override;
    void Edit() override;
    void PrepareDetailChange() override;
    SummaryItemClass GetSummaryItemClass() const override;
    SummaryItemClass GetSummaryGroupItemLinkClass() const override;
    Owned<TComponent> CreateDetailLinkObject(TqvCustomDataRelation& relation, int record) override;
    TqvCustomDataController* GetDetailDataController(TComponent& link) const override;
    int GetDefaultActiveRelationIndex() const override;

protected:
    Typist FindTypist() const override;
    void ItemValueTypeChanged(int item) override;
    void RecordsMoved(const RecordShift& shift) override;

private:
    friend class TqvCustomGridTableController;  // of the view, in which people type
    friend class TqvGridEditingController;

    // Null once the view has been released: it lets go of its items, and the records keep their values.
    TqvCustomGridTableItem* FindItem(int item) const;
    bool IsDataStored(const TPersistent* ancestor) const;
    bool IsTypedBeside() const;

    TqvCustomGridTableView& view_;
    struct {
        WeakLink<const TWinControl> Editor;
        HeldRecord Record;
    } typed_beside_;                         // into which somebody has typed by an editor beside the table
    std::optional<QByteArray> loaded_data_;  // from a form, until its items are there
};

}  // namespace kwv

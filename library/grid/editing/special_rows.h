// The two rows that stand above the records and don't scroll with them. Their index is −1.
#pragma once

#include "library/grid/data/rows.h"

namespace kwv {

class TqvFilterCriteriaItem;
enum class TqvFilterOperatorKind : std::uint8_t;

// A record is typed into it, and joins the others when it is posted. Until then it is an internal one of the data
// controller, with a negative RecordIndex.
class TqvGridNewItemRow : public TqvGridDataRow {
public:
    explicit TqvGridNewItemRow(TqvCustomGridTableViewData& view_data);

    bool RefreshRecordInfo() override;
    bool IsLast() const override { return false; }
    Variant Value(int item) const override;
    void SetValue(int item, const Variant& value) override;
    QString DisplayText(int item) const override;
    void SetDisplayText(int item, const QString& text) override;
    // It is selected while it has the focus.
    bool Selected() const override;
    void SetSelected(bool value) override;
    bool Visible() const override { return true; }
    LatePtr<TqvCustomGridRecordViewInfo> CreateViewInfo(TqvCustomGridRecordsViewInfo& records) override;
};

// Each of its cells shows the condition that the filter has for the column, and a value set there becomes that.
class TqvGridFilterRow : public TqvGridNewItemRow {
public:
    using TqvGridNewItemRow::TqvGridNewItemRow;

    bool RefreshRecordInfo() override { return true; }
    // Null and an empty text stand for no condition.
    Variant Value(int item) const override;
    void SetValue(int item, const Variant& value) override;
    QString DisplayText(int item) const override;
    void SetDisplayText(int item, const QString& text) override;
    // Whether SetValue is changing the filter.
    bool IsApplyingValue() const { return is_applying_value_; }

    bool CanFocusCells() const override { return true; }
    bool Selected() const override { return is_selected_; }
    void SetSelected(bool value) override;
    // Escape leaves the row.
    void KeyDown(int& key, ShiftState shift) override;
    LatePtr<TqvCustomGridRecordViewInfo> CreateViewInfo(TqvCustomGridRecordsViewInfo& records) override;

protected:
    // Null unless the item has a condition that the row can show.
    TqvFilterCriteriaItem* FindCondition(int item) const;
    virtual QString DisplayTextOfValue(int item, const Variant& value);
    // "Like" for a text with a wildcard, and otherwise "equal".
    virtual TqvFilterOperatorKind OperatorKindOfValue(const Variant& value) const;
    virtual bool SupportsCondition(TqvFilterOperatorKind kind, const Variant& value) const;

private:
    bool is_selected_ = false, is_applying_value_ = false;
};

}  // namespace kwv

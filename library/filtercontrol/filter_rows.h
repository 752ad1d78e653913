// The rows of the filter builder: a tree of groups and conditions. A row is what a person edits, and it also keeps its
// layout, in coordinates of its own. So scrolling measures nothing, and a change measures only its row.
//
// Sources: filter_rows.cpp (what a row says), row_layout.cpp (where its parts stand).
#pragma once

#include "library/editors/control/custom_edit.h"
#include "library/editors/view/edit_view_info.h"
#include "library/filtercontrol/filter_item.h"
#include "library/filtercontrol/offered_operators.h"

namespace kwv {

class TqvConditionViewInfo;
class TqvCustomRowViewInfo;
class TqvFilterControlViewInfo;
class TqvGroupViewInfo;

enum class TqvFilterControlPart : std::uint8_t {
    None,
    Button,         // The one at the beginning of each row, which opens its menu.
    GroupOperator,  // AND, OR, …
    Item,
    Operator,
    Value,
    AddCondition,  // The button below the last row.
    AddValue,      // The "+" behind a list of values.
};

struct FilterRowPart {
    TqvFilterControlPart Part = TqvFilterControlPart::None;
    int ValueIndex = -1;  // Only a value has one.
    bool operator==(const FilterRowPart&) const = default;
};

// An element of the builder: where the focus is, or what lies below the mouse.
struct TqvFilterControlHitTest : FilterRowPart {
    WeakLink<TqvCustomRowViewInfo> Row = {};

    bool IsOn(const TqvCustomRowViewInfo* row, FilterRowPart part) const {
        return FilterRowPart(*this) == part && (Part == TqvFilterControlPart::AddCondition || Row == row);
    }
};

// A text, its place in the row and its font.
struct FilterLabel {
    QString Text;
    TRect Rect;
    TFont Font;
};

class TqvCustomRowViewInfo : public Linkable {
public:
    virtual ~TqvCustomRowViewInfo() = default;

    // Null for the root.
    TqvGroupViewInfo* Parent() const { return parent_; }
    int Level() const;
    // Whether no row of its group follows it.
    bool IsLast() const;
    virtual TqvGroupViewInfo* AsGroup() { return nullptr; }
    virtual TqvConditionViewInfo* AsCondition() { return nullptr; }
    // Whether it says enough to become part of a filter.
    virtual bool Ready() const { return true; }
    // What can have the focus, from left to right. The button is always the first, and there is at least one more.
    virtual std::vector<FilterRowPart> Parts() const = 0;

    // --- layout
    bool IsOutdated = true;
    FilterLabel Button;
    virtual void Calculate(TqvFilterControlViewInfo& view);
    virtual int GetWidth() const = 0;
    // Empty for a part that it doesn't have.
    virtual TRect PartRect(FilterRowPart part) const;
    FilterRowPart GetHitTestInfo(TPoint at) const;

private:
    friend class TqvGroupViewInfo;
    TqvGroupViewInfo* parent_ = nullptr;
};

class TqvGroupViewInfo : public TqvCustomRowViewInfo {
public:
    TqvFilterGroupOperator GroupOperator() const { return operator_; }
    void SetGroupOperator(TqvFilterGroupOperator value);

    const std::vector<std::unique_ptr<TqvCustomRowViewInfo>>& Children() const { return children_; }
    TqvGroupViewInfo& AddGroup();
    TqvConditionViewInfo& AddCondition(std::shared_ptr<FilterItem> item);
    // Destroys the row and all that is in it.
    void Remove(const TqvCustomRowViewInfo& child);
    // Appends itself and all rows below it, in the order in which they are shown.
    void ListRows(std::vector<TqvCustomRowViewInfo*>& rows);

    TqvGroupViewInfo* AsGroup() override { return this; }
    std::vector<FilterRowPart> Parts() const override;

    // --- layout
    FilterLabel OperatorLabel, Caption;
    void Calculate(TqvFilterControlViewInfo& view) override;
    int GetWidth() const override { return Caption.Rect.Right + 1; }
    TRect PartRect(FilterRowPart part) const override;

private:
    template <class Row>
    Row& Add(std::unique_ptr<Row> row);

    TqvFilterGroupOperator operator_ = TqvFilterGroupOperator::And;
    std::vector<std::unique_ptr<TqvCustomRowViewInfo>> children_;
};

// One value of a condition, and the cell that shows it.
struct TqvValueInfo {
    Variant Value = Variant::Null();
    QString Text = {};
    TRect Rect = {};
    std::unique_ptr<TqvCustomEditViewInfo> ViewInfo = {};
};

class TqvConditionViewInfo : public TqvCustomRowViewInfo {
public:
    explicit TqvConditionViewInfo(std::shared_ptr<FilterItem> item) { SetItem(std::move(item)); }

    const FilterItem& Item() const { return *item_; }
    void SetItemCaption(const QString& value) { item_->Caption = value; }
    // Begins anew: with "like" if the item allows it, otherwise with its first operator, and with a Null value.
    void SetItem(std::shared_ptr<FilterItem> item);
    // The item is the same, but its description is new. Operator and values stay.
    void RenewItem(std::shared_ptr<FilterItem> item);

    TqvFilterControlOperator Operator() const { return operator_; }
    // Keeps those of the values that the operator can use, and adds Null for what it lacks.
    void SetOperator(TqvFilterControlOperator value);
    FilterOperand Operand() const { return OperandOf(operator_); }
    bool HasValues() const { return Operand() != FilterOperand::None; }

    // A pair has two and a list any number. All others have one, even if it isn't shown.
    const std::vector<TqvValueInfo>& Values() const { return values_; }
    int ValueCount() const { return int(values_.size()); }
    void SetValues(const std::vector<TqvFilterEditValue>& values);
    void SetValue(int index, const TqvFilterEditValue& value);
    void AddValue();
    void DeleteValue(int index);

    // What its value editor remembers from one opening to the next.
    TqvEditDataSlot EditData;

    TqvConditionViewInfo* AsCondition() override { return this; }
    bool Ready() const override { return !item_->Caption.isEmpty() && operator_ != TqvFilterControlOperator::None; }
    std::vector<FilterRowPart> Parts() const override;

    // --- layout
    FilterLabel ItemLabel, OperatorLabel, AddValueButton;
    std::vector<FilterLabel> Signs;  // What stands between the values, and the brackets of a list.
    void Calculate(TqvFilterControlViewInfo& view) override;
    int GetWidth() const override { return right_ + 1; }
    TRect PartRect(FilterRowPart part) const override;

private:
    void CalculateValues(TqvFilterControlViewInfo& view);

    std::shared_ptr<FilterItem> item_;
    TqvFilterControlOperator operator_ = TqvFilterControlOperator::None;
    std::vector<TqvValueInfo> values_;
    int right_ = 0;
};

}  // namespace kwv

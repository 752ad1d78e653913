// The tree of a filter: groups, which join what is in them, and conditions.
#pragma once

#include "library/data/filter/prepared_condition.h"

namespace kwv {

class TPersistent;
class TqvFilterCriteria;
class TqvFilterCriteriaItem;
class TqvFilterCriteriaItemList;

class TqvCustomFilterCriteriaItem {
public:
    explicit TqvCustomFilterCriteriaItem(TqvFilterCriteria& criteria) : Criteria(criteria) {}
    virtual ~TqvCustomFilterCriteriaItem() = default;

    TqvFilterCriteria& Criteria;

    TqvFilterCriteriaItemList* Parent() const { return parent_; }  // null for the root
    virtual TqvFilterCriteriaItemList* AsGroup() { return nullptr; }
    virtual TqvFilterCriteriaItem* AsCondition() { return nullptr; }
    virtual bool IsEmptyNode() const = 0;  // asks nothing and isn't stored

protected:
    void Changed();

private:
    friend class TqvFilterCriteriaItemList;
    TqvFilterCriteriaItemList* parent_ = nullptr;
};

// One condition. What it is linked to, which value a record has there, and how the field is called is up to the
// filter's own class of conditions.
class TqvFilterCriteriaItem : public TqvCustomFilterCriteriaItem {
public:
    using TqvCustomFilterCriteriaItem::TqvCustomFilterCriteriaItem;

    virtual TPersistent* GetLink() const { return link_; }
    virtual void SetLink(TPersistent* link);

    TqvFilterOperatorKind OperatorKind() const { return kind_; }
    void SetOperatorKind(TqvFilterOperatorKind value);
    const Variant& Value() const { return value_; }  // [low, high] for "between", all for "in"
    void SetValue(const Variant& value);
    QString DisplayValue() const;  // as it was typed or picked; several with ";"
    void SetDisplayValue(const QString& value);

    virtual const FilterOperator& GetOperator() const;  // for Null: "is blank", "is not blank"

    virtual Variant GetRecordValue(int record) const = 0;
    virtual QString GetFieldCaption() const = 0;
    virtual QString GetFieldName() const = 0;  // several with ";"

    TqvFilterCriteriaItem* AsCondition() override { return this; }
    bool IsEmptyNode() const override { return !GetLink(); }

    // As the filter's present pass has it.
    const PreparedCondition& Prepared() const { return prepared_; }
    void Prepare(TDateTime today);

private:
    TPersistent* link_ = nullptr;  // only compared, never looked into
    TqvFilterOperatorKind kind_ = TqvFilterOperatorKind::Equal;
    Variant value_;
    QString display_value_;
    bool is_called_blank_ = false;  // by the library's word, which follows the language
    PreparedCondition prepared_;
};

enum class TqvFilterGroupOperator : std::uint8_t { And, Or, NotAnd, NotOr };  // stored by number
inline bool IsNegated(TqvFilterGroupOperator value) { return value >= TqvFilterGroupOperator::NotAnd; }

class TqvFilterCriteriaItemList : public TqvCustomFilterCriteriaItem {
public:
    using TqvCustomFilterCriteriaItem::TqvCustomFilterCriteriaItem;

    TqvFilterGroupOperator GroupOperator() const { return operator_; }
    void SetGroupOperator(TqvFilterGroupOperator value);

    const std::vector<std::unique_ptr<TqvCustomFilterCriteriaItem>>& Children() const { return children_; }
    TqvFilterCriteriaItem& AddCondition(TPersistent* link, TqvFilterOperatorKind kind, const Variant& value,
                                        const QString& display_value);
    TqvFilterCriteriaItemList& AddGroup(TqvFilterGroupOperator value);
    void RemoveChild(const TqvCustomFilterCriteriaItem& child);  // and destroys it
    void Clear();

    void TakeOver(TqvFilterCriteriaItemList& other);  // its operator and children in place of the own
    void MoveUp(TqvCustomFilterCriteriaItem& child);  // to the end of this group's own group

    TqvFilterCriteriaItemList* AsGroup() override { return this; }
    bool IsEmptyNode() const override { return children_.empty(); }

private:
    using Node = std::unique_ptr<TqvCustomFilterCriteriaItem>;
    void Add(Node child);
    Node Take(const TqvCustomFilterCriteriaItem& child);

    TqvFilterGroupOperator operator_ = TqvFilterGroupOperator::And;
    std::vector<Node> children_;
};

// Joins the answers to all conditions of a group. Answers are bits, one for each record that was asked about, with &=,
// |= and ~, such as std::bitset. An empty group fits all records.
template <class Answers, class Ask>
Answers JoinAnswers(const TqvFilterCriteriaItemList& group, const Answers& all, const Ask& ask) {
    const TqvFilterGroupOperator joins = group.GroupOperator();
    const bool needs_all = joins == TqvFilterGroupOperator::And || joins == TqvFilterGroupOperator::NotOr;
    Answers joined = needs_all || group.IsEmptyNode() ? all : ~all;
    for (const auto& child : group.Children()) {
        Answers answers = child->AsGroup() ? JoinAnswers(*child->AsGroup(), all, ask) : ask(*child->AsCondition());
        if (IsNegated(joins))
            answers = ~answers;
        if (needs_all)
            joined &= answers;
        else
            joined |= answers;
    }
    return joined;
}

}  // namespace kwv

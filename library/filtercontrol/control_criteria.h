// The filter builder's own filter. It is stored and put into words, but never asked about a record. Its links are those
// of the items that the builder's link component lists.
#pragma once

#include "library/data/filter/filter_criteria.h"

namespace kwv {

class TqvCustomFilterControl;

class TqvFilterControlCriteria : public TqvFilterCriteria {
public:
    explicit TqvFilterControlCriteria(TqvCustomFilterControl& control)
        : TqvFilterCriteria(WithNames), Control(control) {}

    TqvCustomFilterControl& Control;

    std::unique_ptr<TqvFilterCriteriaItem> MakeItem() override;
    int GetIDByLink(const TPersistent* link) const override;
    QString GetNameByLink(const TPersistent* link) const override;
    TPersistent* GetLinkByID(int id) const override;
    TPersistent* GetLinkByName(const QString& name) const override;

protected:
    // Whoever listens to the link's filter must not hear of this one.
    void CopyEvents(const TqvFilterCriteria&) override {}
};

class TqvFilterControlCriteriaItem : public TqvFilterCriteriaItem {
public:
    explicit TqvFilterControlCriteriaItem(TqvFilterControlCriteria& criteria)
        : TqvFilterCriteriaItem(criteria), control_(criteria.Control) {}

    const FilterOperator& GetOperator() const override;
    Variant GetRecordValue(int) const override { return Variant::Null(); }
    QString GetFieldCaption() const override;
    QString GetFieldName() const override;

private:
    const TqvCustomFilterControl& control_;
};

}  // namespace kwv

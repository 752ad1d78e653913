// Summary items that only the groups of certain columns have, in place of the default ones.
#pragma once

#include "library/data/controller/summaries/summary_items.h"
#include "platform/base/literals.h"

namespace kwv {

// A column whose groups show them.
class TqvDataSummaryGroupItemLink : public TqvCustomDataSummaryItem {
public:
    explicit TqvDataSummaryGroupItemLink(TCollection* links) : TqvCustomDataSummaryItem(links) {}

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
    void Assign(const TPersistent& source) override;

protected:
    TqvCustomDataController& Controller() const override;
    void FieldChanging(const TqvCustomDataField* field) override;  // it leaves the group in which it was
};

class TqvDataSummaryGroupItemLinks : public TCollection {
public:
    TqvDataSummaryGroupItemLinks(TPersistent* owner, TqvDataSummary& summary);

    TqvDataSummary& Summary;

    TqvDataSummaryGroupItemLink& operator[](int index) const {
        return static_cast<TqvDataSummaryGroupItemLink&>(Item(index));
    }
    bool Contain(const TqvCustomDataField& field) const;
    void Forget(const TqvCustomDataField& field);

protected:
    void Update(TCollectionItem*) override;
};

class TqvDataSummaryGroup : public TCollectionItem {
public:
    explicit TqvDataSummaryGroup(TCollection* groups);

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
    void Assign(const TPersistent& source) override;
    void DefineProperties(ExtraEntries& entries) override { items_.DefineTexts(entries, u"SummaryItems"_s); }

    TqvDataSummaryGroupItemLinks& Links() { return links_; }
    TqvDataSummaryItems& SummaryItems() { return items_; }

private:
    TqvDataSummaryGroupItemLinks links_;
    TqvDataSummaryItems items_;
};

class TqvDataSummaryGroups : public TCollection {
public:
    explicit TqvDataSummaryGroups(TqvDataSummary& summary);

    TqvDataSummary& Summary;

    TqvDataSummaryGroup& operator[](int index) const { return static_cast<TqvDataSummaryGroup&>(Item(index)); }
    TqvDataSummaryGroup* FindGroupOf(const TqvCustomDataField& field) const;  // null

protected:
    void Update(TCollectionItem*) override;
};

}  // namespace kwv

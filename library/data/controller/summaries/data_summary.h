// Sums, counts and the like over the records that are shown: of all of them, and of each group.
#pragma once

#include "library/data/controller/groups/record_list.h"
#include "library/data/controller/summaries/summary_groups.h"
#include "platform/base/event.h"

#include <QFlags>

namespace kwv {

enum class TqvSummaryOption {
    // An empty cell is left out of averages and counts, as in a spreadsheet. Otherwise it counts as 0 and as one.
    NullIgnore = 1,
    SelectedRecords = 2,          // only these count
    MultipleSelectedRecords = 4,  // only these, when there are several
};
Q_DECLARE_FLAGS(TqvSummaryOptions, TqvSummaryOption)
Q_DECLARE_OPERATORS_FOR_FLAGS(TqvSummaryOptions)

class TqvDataSummary : public TPersistent {
public:
    explicit TqvDataSummary(TqvCustomDataController& controller) : Controller(controller) {
        OnAfterSummary.SetOwner(*this);
    }
    ~TqvDataSummary() override;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
    void Assign(const TPersistent& source) override;
    void DefineProperties(ExtraEntries& entries) override;

    TqvCustomDataController& Controller;
    Event<TqvDataSummary&> OnAfterSummary;
    void HandlerChanged() override;

    TqvDataSummaryItems& FooterSummaryItems() { return ItemsOf(footer_items_, TqvSummaryPosition::Footer); }
    TqvDataSummaryItems& DefaultGroupSummaryItems() { return ItemsOf(group_items_, TqvSummaryPosition::Group); }
    TqvDataSummaryGroups& SummaryGroups() { return groups_; }
    TqvDataSummaryItems* GetGroupSummaryItems(int level) const;  // what the groups of that level show; null: nothing
    TqvSummaryOptions Options() const { return options_; }
    void SetOptions(TqvSummaryOptions value);

    Variant GetFooterSummaryValue(int index) const;  // Null when there is none
    QString GetFooterSummaryText(int index) const;
    // The items and their values for the row of a group. None for the row of a record, or when the group has none.
    struct GroupSummary {
        TqvDataSummaryItems& Items;
        const std::vector<Variant>& Values;
    };
    std::optional<GroupSummary> GetGroupRowSummary(int row) const;
    QString GetGroupRowSummaryText(int row) const;  // "" for the row of a record
    QString GetGroupFooterSummaryText(int row, int level, int index) const;

    void Changed(bool only_layout);
    void ClearFieldReferences(const TqvCustomDataField& field);

    // ---- for the controller ----

    bool CountsSelection() const;  // then it has to be asked again when that changes
    bool HasHandlers() const;      // of OnSummary
    bool HasFieldThat(const std::function<bool(const TqvCustomDataField&)>& holds) const;  // among those summed up
    void CalculateAll(RecordList& list);
    // Only the footers that follow from these fields, where null is any, and the groups that have no values.
    void CalculateTouched(RecordList& list, const std::vector<const TqvCustomDataField*>& changed);
    void ForgetFooter() { footer_values_.clear(); }
    void FireAfterSummary();
    bool SortsGroups() const;
    void SortGroups(RecordList& list) const;

private:
    using Items = std::unique_ptr<TqvDataSummaryItems>;
    TqvDataSummaryItems& ItemsOf(Items& items, TqvSummaryPosition position);
    std::vector<TqvDataSummaryItems*> AllItems() const;
    void Summarize(TqvDataSummaryItems& items, std::span<const int> records, std::vector<Variant>& values,
                   const std::function<bool(const TqvDataSummaryItem&)>& is_wanted) const;

    Items footer_items_, group_items_;  // made when they are asked for
    TqvDataSummaryGroups groups_{*this};
    std::vector<Variant> footer_values_;
    TqvSummaryOptions options_;
    std::optional<Bits> selected_;  // while only these are summed up
    bool is_telling_ = false;
};

}  // namespace kwv

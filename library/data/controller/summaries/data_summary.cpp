#include "library/data/controller/summaries/data_summary.h"

#include "library/data/controller/data_controller.h"
#include "library/data/controller/details/data_details.h"
#include "library/data/values/order.h"
#include "platform/base/scope.h"
#include "platform/objects/class_info.h"

namespace kwv {

using Option = TqvSummaryOption;

template <>
struct NamesOf<Option> {
    static constexpr const char* Names[] = {"soNullIgnore", "soSelectedRecords", "soMultipleSelectedRecords"};
};

TqvDataSummary::~TqvDataSummary() = default;

const ClassInfo& TqvDataSummary::Info() {
    using T = TqvDataSummary;
    static const ClassInfo info = Describe<T>("TqvDataSummary", TPersistent::Info())
                                      .Object("DefaultGroupSummaryItems", &T::DefaultGroupSummaryItems)
                                      .Object("FooterSummaryItems", &T::FooterSummaryItems)
                                      .Property("Options", &T::Options, &T::SetOptions, TqvSummaryOptions())
                                      .Object("SummaryGroups", &T::SummaryGroups)
                                      .Event("OnAfterSummary", &T::OnAfterSummary);
    return info;
}

void TqvDataSummary::DefineProperties(ExtraEntries& entries) {
    DefaultGroupSummaryItems().DefineTexts(entries, u"DefaultGroupSummaryItems"_s);
}

void TqvDataSummary::Assign(const TPersistent& source) {
    const auto* const other = dynamic_cast<const TqvDataSummary*>(&source);
    if (!other)
        return TPersistent::Assign(source);
    const Updating update(Controller);
    auto& asked = const_cast<TqvDataSummary&>(*other);  // its lists are only made when they are asked for
    FooterSummaryItems().Assign(asked.FooterSummaryItems());
    DefaultGroupSummaryItems().Assign(asked.DefaultGroupSummaryItems());
    groups_.Assign(other->groups_);
    SetOptions(other->options_);
    OnAfterSummary = other->OnAfterSummary;
}

void TqvDataSummary::HandlerChanged() { Controller.HandlerChanged(); }

TqvDataSummaryItems& TqvDataSummary::ItemsOf(Items& items, TqvSummaryPosition position) {
    if (!items)
        items = std::make_unique<TqvDataSummaryItems>(*this, position);
    return *items;
}

TqvDataSummaryItems* TqvDataSummary::GetGroupSummaryItems(int level) const {
    if (level < 0 || level >= Controller.Grouping().Count())
        return nullptr;
    TqvDataSummaryGroup* const group = groups_.FindGroupOf(*Controller.Grouping()[level].Field);
    return group ? &group->SummaryItems() : group_items_.get();
}

std::vector<TqvDataSummaryItems*> TqvDataSummary::AllItems() const {
    std::vector<TqvDataSummaryItems*> all;
    for (const Items* items : {&footer_items_, &group_items_})
        if (*items)
            all.push_back(items->get());
    for (int i = 0; i < groups_.Count(); ++i)
        all.push_back(&groups_[i].SummaryItems());
    return all;
}

// The two options for selected records exclude each other. The one that was set last holds.
void TqvDataSummary::SetOptions(TqvSummaryOptions value) {
    const TqvSummaryOptions both = Option::SelectedRecords | Option::MultipleSelectedRecords;
    if ((value & both) == both)
        value.setFlag(options_.testFlag(Option::MultipleSelectedRecords) ? Option::MultipleSelectedRecords
                                                                         : Option::SelectedRecords,
                      false);
    if (options_ == value)
        return;
    options_ = value;
    Changed(false);
}

void TqvDataSummary::Changed(bool only_layout) {
    if (!is_telling_)
        Controller.InvalidateInfo(only_layout);
}

void TqvDataSummary::ClearFieldReferences(const TqvCustomDataField& field) {
    for (const TqvDataSummaryItems* items : AllItems())
        for (int i = 0; i < items->Count(); ++i)
            if ((*items)[i].Field() == &field) {
                (*items)[i].ForgetField();
                Changed(false);
            }
    for (int i = 0; i < groups_.Count(); ++i)
        groups_[i].Links().Forget(field);
}

bool TqvDataSummary::HasHandlers() const {
    return std::ranges::any_of(AllItems(), [](const TqvDataSummaryItems* items) { return bool(items->OnSummary); });
}

bool TqvDataSummary::HasFieldThat(const std::function<bool(const TqvCustomDataField&)>& holds) const {
    for (const TqvDataSummaryItems* items : AllItems())
        for (int i = 0; i < items->Count(); ++i)
            if (const TqvCustomDataField* const field = (*items)[i].Field(); field && holds(*field))
                return true;
    return false;
}

bool TqvDataSummary::CountsSelection() const {
    return options_ & (Option::SelectedRecords | Option::MultipleSelectedRecords);
}

// ---- calculation ----

// Straight from the columns where that can be done. The other items go through the records together, each record with
// all of them, as a handler expects it.
void TqvDataSummary::Summarize(TqvDataSummaryItems& items, std::span<const int> records, std::vector<Variant>& values,
                               const std::function<bool(const TqvDataSummaryItem&)>& is_wanted) const {
    std::vector<int> counted;
    if (selected_) {
        const auto is_selected = [&](int record) { return record < selected_->Count() && (*selected_)[record]; };
        std::ranges::copy_if(records, std::back_inserter(counted), is_selected);
        records = counted;
    }
    values.resize(std::size_t(items.Count()));
    std::vector<std::pair<TqvDataSummaryItem*, SummaryValue>> running;
    for (int i = 0; i < items.Count(); ++i) {
        TqvDataSummaryItem& item = items[i];
        if (!is_wanted(item))
            continue;
        const SummaryRule rule{item.Kind(), options_.testFlag(Option::NullIgnore)};
        std::optional<Variant> value;
        if (!item.HasData())
            value = Variant();
        else if (!items.OnSummary && !item.Field())
            value = rule.IgnoresNull ? 0 : int(records.size());
        else if (!items.OnSummary && item.Field()->ValueDef())
            value = SummarizeColumn(Controller.Storage(), *item.Field()->ValueDef(), rule, records);
        if (value)
            values[std::size_t(i)] = std::move(*value);
        else
            running.emplace_back(&item, SummaryValue(rule));
    }
    for (std::size_t i = 0; !running.empty() && i < records.size(); ++i)
        for (auto& [item, summary] : running) {
            Variant value = item->Field() ? Controller.GetRecordValue(records[i], *item->Field()) : Variant::Null();
            TqvSummaryEventArguments arguments{records[i], *item, value, summary};
            items.OnSummary(items, arguments);
            Controller.StopIfOvertaken();
            if (!arguments.Done)
                summary.Add(std::move(value));
        }
    for (const auto& [item, summary] : running)
        values[std::size_t(item->Index())] = summary.Result();
}

void TqvDataSummary::CalculateAll(RecordList& list) {
    const bool counts_selection =
        options_.testFlag(Option::SelectedRecords) || (CountsSelection() && Controller.GetSelectedCount() > 1);
    const InScope selected(selected_, counts_selection ? std::optional(Controller.SelectedRecords()) : std::nullopt);
    for (TqvDataGroupInfo& group : list.Groups)
        group.Summaries.clear();
    ForgetFooter();
    CalculateTouched(list, {nullptr});
}

void TqvDataSummary::CalculateTouched(RecordList& list, const std::vector<const TqvCustomDataField*>& changed) {
    if (Controller.IsGridMode())  // those of the records that happen to be loaded would mislead
        return ForgetFooter();
    const auto is_touched = [&](const TqvDataSummaryItem& item) {
        return std::ranges::any_of(changed, [&](const TqvCustomDataField* field) {
            return !field || (item.Field() && Controller.MayChangeWith(*item.Field(), *field));
        });
    };
    // In the order of the storage, so that a sum of fractions doesn't change in its last digit by sorting.
    for (int i = 0; footer_items_ && i < footer_items_->Count(); ++i)
        if (is_touched((*footer_items_)[i])) {
            Summarize(*footer_items_, list.InAscendingOrder(Controller.RecordCount()), footer_values_, is_touched);
            break;
        }

    for (int level = 0; level < list.Groups.Levels(); ++level) {
        TqvDataSummaryItems* const items = GetGroupSummaryItems(level);
        for (int i = 0; items && items->Count() > 0 && i < list.Groups.Count(); ++i)
            if (TqvDataGroupInfo& group = list.Groups[i]; group.Level == level && group.Summaries.empty())
                Summarize(
                    *items,
                    std::span(list.Records()).subspan(std::size_t(group.First), std::size_t(group.End - group.First)),
                    group.Summaries, [](const TqvDataSummaryItem&) { return true; });
    }
}

void TqvDataSummary::FireAfterSummary() {
    if (Controller.IsOwnerDestroying() || Controller.Details().IsPattern())
        return;
    const InScope telling(*this, is_telling_, true);
    OnAfterSummary(*this);
}

// ---- groups in the order of their summaries ----

bool TqvDataSummary::SortsGroups() const {
    for (int level = 0; level < Controller.Grouping().Count(); ++level)
        if (const TqvDataSummaryItems* const items = GetGroupSummaryItems(level); items && items->GetSortedItem())
            return true;
    return false;
}

void TqvDataSummary::SortGroups(RecordList& list) const {
    struct Level {
        int Summary = -1;  // −1: this level stays as it is
        bool IsDescending = false;
    };
    std::vector<Level> levels;
    const int by_item = Controller.GetSortingBySummaryItemIndex();
    for (int level = 0; level < list.Groups.Levels(); ++level) {
        const TqvDataSummaryItems* const items = GetGroupSummaryItems(level);
        const TqvDataSummaryItem* const sorted = items ? items->GetSortedItem() : nullptr;
        const auto order = by_item < 0 ? Controller.Grouping()[level].Order : Controller.GetItemSortOrder(by_item);
        levels.push_back({sorted ? sorted->Index() : -1, order == TqvDataSortOrder::Descending});
    }
    list.SortGroups([&](const TqvDataGroupInfo& a, const TqvDataGroupInfo& b) -> std::weak_ordering {
        const Level& level = levels[std::size_t(a.Level)];
        if (level.Summary < 0)
            return std::weak_ordering::equivalent;
        const auto order = SortOrder(a.Summaries[std::size_t(level.Summary)], b.Summaries[std::size_t(level.Summary)]);
        return level.IsDescending ? 0 <=> order : order;
    });
}

// ---- results ----

Variant TqvDataSummary::GetFooterSummaryValue(int index) const {
    return index >= 0 && index < int(footer_values_.size()) ? footer_values_[std::size_t(index)] : Variant::Null();
}

QString TqvDataSummary::GetFooterSummaryText(int index) const {
    const bool exists = footer_items_ && index >= 0 && index < footer_items_->Count();
    return exists ? (*footer_items_)[index].FormatValue(GetFooterSummaryValue(index), true) : QString();
}

std::optional<TqvDataSummary::GroupSummary> TqvDataSummary::GetGroupRowSummary(int row) const {
    const GroupTree& groups = Controller.Groups();
    const int level = Controller.GetRowInfo(row).Level;
    TqvDataSummaryItems* const items = level < groups.Levels() ? GetGroupSummaryItems(level) : nullptr;
    if (!items || groups[groups.GroupOfRow(row)].Summaries.empty())
        return std::nullopt;
    return GroupSummary{*items, groups[groups.GroupOfRow(row)].Summaries};
}

QString TqvDataSummary::GetGroupRowSummaryText(int row) const {
    const auto summary = GetGroupRowSummary(row);
    return summary ? summary->Items.GetGroupRowText(summary->Values) : QString();
}

QString TqvDataSummary::GetGroupFooterSummaryText(int row, int level, int index) const {
    const GroupTree& groups = Controller.Groups();
    const TqvDataSummaryItems* const items = GetGroupSummaryItems(level);
    if (!items || index < 0 || index >= items->Count() || groups.Levels() == 0)
        return {};
    int group = groups.GroupOfRow(row);
    while (group >= 0 && groups[group].Level > level)
        group = groups[group].Parent;
    if (group < 0 || groups[group].Level != level || index >= int(groups[group].Summaries.size()))
        return {};
    return (*items)[index].FormatValue(groups[group].Summaries[std::size_t(index)], true);
}

}  // namespace kwv

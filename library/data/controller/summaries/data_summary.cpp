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
                                      .Object("SummaryGroups", &T::SummaryGroups);
    return info;
}

void TqvDataSummary::DefineProperties(ExtraEntries& entries) {
    DefaultGroupSummaryItems().DefineTexts(entries, u"DefaultGroupSummaryItems"_qs);
}

void TqvDataSummary::Assign(const TPersistent& source) {
    const auto* const other = dynamic_cast<const TqvDataSummary*>(&source);
    if (!other)
        return TPersistent::Assign(source);
    const Updating update(Controller);
    if (other->footer_items_)
        FooterSummaryItems().Assign(*other->footer_items_);
    if (other->group_items_)
        DefaultGroupSummaryItems().Assign(*other->group_items_);
    groups_.Assign(other->groups_);
    SetOptions(other->options_);
    OnAfterSummary = other->OnAfterSummary;
}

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

// Of the two ways to count selected records the one holds that was asked for last.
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

bool TqvDataSummary::DependsOn(const TqvCustomDataField& field) const {
    for (const TqvDataSummaryItems* items : AllItems())
        for (int i = 0; i < items->Count(); ++i)
            if ((*items)[i].Field() == &field || items->OnSummary)
                return true;
    return false;
}

// ---- which records count ----

bool TqvDataSummary::CountsSelection() const {
    return options_ & (Option::SelectedRecords | Option::MultipleSelectedRecords);
}

// None: all do.
std::optional<std::vector<int>> TqvDataSummary::SelectedRecords() const {
    if (!options_.testFlag(Option::SelectedRecords) && Controller.GetSelectedCount() < 2)
        return std::nullopt;
    std::vector<int> selected;
    for (int i = 0; i < Controller.GetSelectedCount(); ++i) {
        const TqvRowInfo row = Controller.GetRowInfo(Controller.GetSelectedRowIndex(i));
        if (row.Level == Controller.Groups().Levels())
            selected.push_back(row.RecordIndex);
    }
    std::ranges::sort(selected);
    return selected;
}

// ---- calculation ----

Variant TqvDataSummary::Summarize(TqvDataSummaryItem& item, std::span<const int> records) const {
    if (!item.HasData())
        return {};
    const SummaryRule rule{item.Kind(), options_.testFlag(Option::NullIgnore)};
    const TqvCustomDataField* const field = item.Field();
    TqvDataSummaryItems& items = item.Items();
    if (!items.OnSummary && !field)
        return rule.IgnoresNull ? 0 : int(records.size());
    if (!items.OnSummary && field->ValueDef())
        if (auto value = SummarizeColumn(Controller.Storage(), *field->ValueDef(), rule, records))
            return *value;

    SummaryValue summary(rule);
    for (const int record : records) {
        Variant value = field ? Controller.GetRecordValue(record, *field) : Variant::Null();
        TqvSummaryArguments arguments{record, item, value, summary};
        items.OnSummary(items, arguments);
        if (!arguments.Done)
            summary.Add(value);
    }
    return summary.Result();
}

std::vector<Variant> TqvDataSummary::Summarize(const TqvDataSummaryItems& items, std::span<const int> records) const {
    std::vector<int> counted;
    if (selected_) {
        const auto is_selected = [&](int record) { return std::ranges::binary_search(*selected_, record); };
        std::ranges::copy_if(records, std::back_inserter(counted), is_selected);
        records = counted;
    }
    std::vector<Variant> values;
    for (int i = 0; i < items.Count(); ++i)
        values.push_back(Summarize(items[i], records));
    return values;
}

void TqvDataSummary::Calculate(RecordList& list) {
    const InScope selected(selected_, CountsSelection() ? SelectedRecords() : std::nullopt);
    for (int i = 0; i < list.Groups.Count(); ++i)
        list.Groups[i].Summaries.clear();
    CalculateFooter(footer_items_ ? list.InAscendingOrder() : std::vector<int>());
    CalculateGroups(list);
}

void TqvDataSummary::CalculateFooter(std::span<const int> records) {
    footer_values_ = footer_items_ ? Summarize(*footer_items_, records) : std::vector<Variant>();
}

void TqvDataSummary::UpdateFooter(const RecordList& list, const std::vector<const TqvCustomDataField*>& changed) {
    if (!footer_items_ || footer_items_->Count() == 0)
        return;
    const std::vector<int> records = list.InAscendingOrder();
    const bool is_any = std::ranges::find(changed, nullptr) != changed.end() || footer_items_->OnSummary;
    footer_values_.resize(std::size_t(footer_items_->Count()));
    for (int i = 0; i < footer_items_->Count(); ++i)
        if (is_any || std::ranges::find(changed, (*footer_items_)[i].Field()) != changed.end())
            footer_values_[std::size_t(i)] = Summarize((*footer_items_)[i], records);
}

void TqvDataSummary::CalculateGroups(RecordList& list) {
    for (int level = 0; level < list.Groups.Levels(); ++level) {
        const TqvDataSummaryItems* const items = GetGroupSummaryItems(level);
        for (int i = 0; items && items->Count() > 0 && i < list.Groups.Count(); ++i) {
            TqvDataGroup& group = list.Groups[i];
            if (group.Level == level && group.Summaries.empty())
                group.Summaries = Summarize(
                    *items, {&list.Records()[std::size_t(group.First)], std::size_t(group.End - group.First)});
        }
    }
    Controller.Send(Report::Summary);
}

// A copy of the event: its handler may destroy the controller, and the event with it.
void TqvDataSummary::FireAfterSummary() {
    const auto event = OnAfterSummary;
    if (!event || Controller.IsOwnerDestroying() || Controller.Details().IsPattern())
        return;
    const InScope telling(*this, is_telling_, true);
    event(*this);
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
    list.SortGroups([&](const TqvDataGroup& a, const TqvDataGroup& b) -> std::weak_ordering {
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

QString TqvDataSummary::GetGroupRowSummaryText(int row) const {
    const GroupTree& groups = Controller.Groups();
    const TqvDataSummaryItems* const items = GetGroupSummaryItems(Controller.GetRowInfo(row).Level);
    return items ? items->GetGroupRowText(groups[groups.GroupOfRow(row)].Summaries) : QString();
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

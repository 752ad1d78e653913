#include "library/grid/columns/column_summary.h"

#include "library/data/controller/summaries/data_summary.h"
#include "library/grid/columns/table_item.h"
#include "library/grid/table/custom_table_view.h"
#include "platform/objects/class_info.h"

namespace kwv {

const ClassInfo& TqvGridColumnSummary::Info() {
    using T = TqvGridColumnSummary;
    static const ClassInfo info =
        Describe<T>("TqvGridColumnSummary", TqvCustomGridTableItemCustomOptions::Info())
            .Property("FooterFormat", &T::FooterFormat, &T::SetFooterFormat)
            .Stored(&T::IsNeverStored)
            .Property("FooterKind", &T::FooterKind, &T::SetFooterKind)
            .Stored(&T::IsNeverStored)
            .Property("GroupFooterFormat", &T::GroupFooterFormat, &T::SetGroupFooterFormat)
            .Stored(&T::IsNeverStored)
            .Property("GroupFooterKind", &T::GroupFooterKind, &T::SetGroupFooterKind)
            .Stored(&T::IsNeverStored)
            .Property("GroupFormat", &T::GroupFormat, &T::SetGroupFormat)
            .Stored(&T::IsNeverStored)
            .Property("GroupKind", &T::GroupKind, &T::SetGroupKind)
            .Stored(&T::IsNeverStored)
            .Property("SortByGroupFooterSummary", &T::SortByGroupFooterSummary, &T::SetSortByGroupFooterSummary)
            .Stored(&T::IsNeverStored)
            .Property("SortByGroupSummary", &T::SortByGroupSummary, &T::SetSortByGroupSummary)
            .Stored(&T::IsNeverStored);
    return info;
}

struct TqvGridColumnSummary::Address {
    TqvDataSummaryItems& Items;
    int Item;
    TqvSummaryPosition Position;
};

std::optional<TqvGridColumnSummary::Address> TqvGridColumnSummary::Find(Place place) const {
    if (!GridView() || Item().Index() < 0)
        return {};
    TqvDataSummary& summary = GridView()->DataController().Summary();
    return Address{place == Place::Footer ? summary.FooterSummaryItems() : summary.DefaultGroupSummaryItems(),
                   Item().Index(), place == Place::GroupRow ? TqvSummaryPosition::Group : TqvSummaryPosition::Footer};
}

TqvSummaryKind TqvGridColumnSummary::KindAt(Place place) const {
    const auto at = Find(place);
    return at ? at->Items.GetDataItemKind(at->Item, at->Position) : TqvSummaryKind::None;
}

void TqvGridColumnSummary::SetKindAt(Place place, TqvSummaryKind value) {
    if (const auto at = Find(place); at && KindAt(place) != value)
        at->Items.SetDataItemKind(at->Item, at->Position, value);
}

QString TqvGridColumnSummary::FormatAt(Place place) const {
    const auto at = Find(place);
    return at ? at->Items.GetDataItemFormat(at->Item, at->Position) : QString();
}

void TqvGridColumnSummary::SetFormatAt(Place place, const QString& value) {
    if (const auto at = Find(place); at && FormatAt(place) != value)
        at->Items.SetDataItemFormat(at->Item, at->Position, value);
}

bool TqvGridColumnSummary::IsSortedAt(Place place) const {
    const auto at = Find(place);
    return at && at->Items.GetDataItemSorted(at->Item, at->Position);
}

void TqvGridColumnSummary::SetSortedAt(Place place, bool value) {
    if (const auto at = Find(place); at && IsSortedAt(place) != value)
        at->Items.SetDataItemSorted(at->Item, at->Position, value);
}

}  // namespace kwv

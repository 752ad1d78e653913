#include "library/grid/filter/recent_filters.h"

#include "library/grid/filter/filtering_options.h"
#include "library/grid/table/custom_table_view.h"
#include "platform/base/stream.h"

namespace kwv {

namespace {

QByteArray BytesOf(const TqvFilterCriteria& filter) {
    TMemoryStream stream;
    filter.WriteToStream(stream);
    return stream.Bytes();
}

}  // namespace

TqvGridFilterMRUItem::TqvGridFilterMRUItem(TqvCustomDataController& controller, const TqvFilterCriteria& source) {
    std::unique_ptr<TqvDataFilterCriteria> copy = controller.CreateExtraFilter();
    copy->AssignCriteria(source, false);
    filter_ = std::move(copy);
}

void TqvGridFilterMRUItem::ApplyTo(TqvFilterCriteria& target) const { target.CopyItems(*filter_, false); }

bool TqvGridFilterMRUItem::operator==(const TqvGridFilterMRUItem& other) const {
    return BytesOf(*filter_) == BytesOf(*other.filter_);
}

void TqvGridFilterMRUItems::AddItem(const TqvFilterCriteria& filter) {
    if (filter.IsBlank())
        return;
    Add({filtering_.GridView().DataController(), filter});
    RefreshVisibleItems();
}

void TqvGridFilterMRUItems::DeleteEmptyItems() {
    for (int index = Count() - 1; index >= 0; --index)
        if (Get(index).Filter().IsBlank())
            Delete(index);
    RefreshVisibleItems();
}

void TqvGridFilterMRUItems::RefreshVisibleItems() {
    const int old_count = int(std::exchange(visible_, {}).size());
    if (Count() > 0) {
        const QByteArray present = BytesOf(filtering_.GridView().DataController().Filter());
        std::ranges::copy_if(Items(), std::back_inserter(visible_),
                             [&](const TqvGridFilterMRUItem& item) { return BytesOf(item.Filter()) != present; });
    }
    if (const int new_count = int(visible_.size()); new_count != old_count)
        filtering_.VisibleMRUItemsCountChanged(old_count, new_count);
}

}  // namespace kwv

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

// Whether what is quickly compared is the same in both.
bool LookAlike(const TqvFilterCriteriaItemList& a, const TqvFilterCriteriaItemList& b) {
    return a.GroupOperator() == b.GroupOperator() &&
           std::ranges::equal(a.Children(), b.Children(), [](const auto& one, const auto& other) {
               if (one->AsGroup() && other->AsGroup())
                   return LookAlike(*one->AsGroup(), *other->AsGroup());
               const TqvFilterCriteriaItem *const first = one->AsCondition(), *const second = other->AsCondition();
               return first && second && first->GetLink() == second->GetLink() &&
                      first->OperatorKind() == second->OperatorKind() &&
                      first->DisplayValue() == second->DisplayValue();
           });
}

bool AreSame(const TqvFilterCriteria& a, const TqvFilterCriteria& b) {
    return LookAlike(a.Root(), b.Root()) && BytesOf(a) == BytesOf(b);
}

}  // namespace

TqvGridFilterMRUItem::TqvGridFilterMRUItem(TqvCustomDataController& controller, const TqvFilterCriteria& source) {
    std::unique_ptr<TqvDataFilterCriteria> copy = controller.CreateExtraFilter();
    copy->AssignCriteria(source, false);
    filter_ = std::move(copy);
}

void TqvGridFilterMRUItem::ApplyTo(TqvFilterCriteria& target) const { target.CopyItems(*filter_, false); }

bool TqvGridFilterMRUItem::operator==(const TqvGridFilterMRUItem& other) const {
    return AreSame(*filter_, *other.filter_);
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
    const TqvFilterCriteria& present = filtering_.GridView().DataController().Filter();
    std::ranges::copy_if(Items(), std::back_inserter(visible_),
                         [&](const TqvGridFilterMRUItem& item) { return !AreSame(item.Filter(), present); });
    if (const int new_count = int(visible_.size()); new_count != old_count)
        filtering_.VisibleMRUItemsCountChanged(old_count, new_count);
}

}  // namespace kwv

#include "library/data/controller/order/sorting_fields.h"

#include <algorithm>

namespace kwv {

int SortingFields::IndexOf(const TqvCustomDataField* field) const {
    const auto found = std::ranges::find(fields_, field, &SortingField::Field);
    return found == fields_.end() ? -1 : int(found - fields_.begin());
}

TqvDataSortOrder SortingFields::OrderOf(const TqvCustomDataField* field) const {
    const int index = IndexOf(field);
    return index < 0 ? TqvDataSortOrder::None : (*this)[index].Order;
}

void SortingFields::SetOrder(TqvCustomDataField* field, TqvDataSortOrder order) {
    std::vector<SortingField> fields = fields_;
    if (order == TqvDataSortOrder::None)
        std::erase_if(fields, [field](const SortingField& entry) { return entry.Field == field; });
    else if (const int index = IndexOf(field); index >= 0)
        fields[std::size_t(index)].Order = order;
    else
        fields.push_back({field, order});
    Assign(std::move(fields));
}

void SortingFields::SetIndex(TqvCustomDataField* field, int index) {
    const TqvDataSortOrder order = OrderOf(field);
    std::vector<SortingField> fields = fields_;
    std::erase_if(fields, [field](const SortingField& entry) { return entry.Field == field; });
    if (index >= 0)
        fields.insert(fields.begin() + std::min(index, int(fields.size())),
                      {field, order == TqvDataSortOrder::None ? TqvDataSortOrder::Ascending : order});
    Assign(std::move(fields));
}

void SortingFields::Assign(std::vector<SortingField> fields) {
    if (fields_ == fields)
        return;
    fields_ = std::move(fields);
    changed_();
}

}  // namespace kwv

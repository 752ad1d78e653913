// The fields by which records are sorted or grouped, each with its direction.
#pragma once

#include <functional>
#include <vector>

namespace kwv {

class TqvCustomDataField;

enum class TqvDataSortOrder { None, Ascending, Descending };

struct SortingField {
    TqvCustomDataField* Field;
    TqvDataSortOrder Order;
    bool operator==(const SortingField&) const = default;
};

class SortingFields {
public:
    explicit SortingFields(std::function<void()> changed) : changed_(std::move(changed)) {}

    const std::vector<SortingField>& All() const { return fields_; }
    int Count() const { return int(fields_.size()); }
    const SortingField& operator[](int index) const { return fields_[std::size_t(index)]; }
    int IndexOf(const TqvCustomDataField* field) const;  // −1
    TqvDataSortOrder OrderOf(const TqvCustomDataField* field) const;

    void SetOrder(TqvCustomDataField* field, TqvDataSortOrder order);  // None takes the field out
    void SetIndex(TqvCustomDataField* field, int index);  // adds it when it isn't there; negative: takes it out
    void Assign(std::vector<SortingField> fields);

private:
    std::vector<SortingField> fields_;
    std::function<void()> changed_;
};

}  // namespace kwv

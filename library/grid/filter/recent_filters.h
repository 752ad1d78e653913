// The filters that a view has had, the latest first. The filter box offers those that differ from the present one.
#pragma once

#include "library/base/recent_items.h"
#include "library/data/controller/filtering/data_filter.h"

namespace kwv {

class TqvCustomGridTableFiltering;

// Two are equal when they are stored as the same bytes.
class TqvGridFilterMRUItem {
public:
    TqvGridFilterMRUItem() = default;
    // Copies the conditions into a filter of its own on the controller's items.
    TqvGridFilterMRUItem(TqvCustomDataController& controller, const TqvFilterCriteria& source);

    const TqvDataFilterCriteria& Filter() const { return *filter_; }
    QString Caption() const { return filter_->GetFilterCaption(); }
    // Replaces the conditions of the target.
    void ApplyTo(TqvFilterCriteria& target) const;
    bool operator==(const TqvGridFilterMRUItem& other) const;

private:
    std::shared_ptr<const TqvDataFilterCriteria> filter_;
};

class TqvGridFilterMRUItems : public TqvMRUItems<TqvGridFilterMRUItem> {
public:
    explicit TqvGridFilterMRUItems(TqvCustomGridTableFiltering& filtering) : filtering_(filtering) {}
    virtual ~TqvGridFilterMRUItems() = default;

    // A filter without conditions isn't kept.
    void AddItem(const TqvFilterCriteria& filter);
    // Deletes the filters whose conditions have all gone with their items.
    void DeleteEmptyItems();

    const std::vector<TqvGridFilterMRUItem>& VisibleItems() const { return visible_; }
    // Call it after changing the list with the operations of the base.
    void RefreshVisibleItems();

private:
    TqvCustomGridTableFiltering& filtering_;
    std::vector<TqvGridFilterMRUItem> visible_;
};

}  // namespace kwv

// The filter of a data controller. Its conditions are linked to the controller's items.
#pragma once

#include "library/data/controller/controller_settings.h"
#include "library/data/filter/filter_criteria.h"
#include "library/data/filter/filter_value_list.h"
#include "library/data/storage/bits.h"
#include "platform/base/event.h"
#include "platform/base/listeners.h"

namespace kwv {

class TqvCustomDataController;

class TqvDataFilterCriteria : public TqvFilterCriteria {
public:
    explicit TqvDataFilterCriteria(TqvCustomDataController& controller, FilterUse use = FilterUse::Extra);

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
    void DefineProperties(ExtraEntries& entries) override;  // the conditions, as bytes
    // Conditions that come with a form wait until this is called, because the items that they are linked to come later.
    void OwnerLoaded();

    bool Active() const { return is_active_; }
    void SetActive(bool value);
    // Whether it hides records. In grid mode the source does that.
    bool IsFiltering() const;

    Event<TqvDataFilterCriteria&, int /*item*/, TqvFilterValueList&> OnGetValueList;

    // The values that occur in an item, for a filter box. Of the records that are shown, or of all.
    void LoadValues(TqvFilterValueList& list, int item, bool use_item_text_sorting, bool only_filtered);

    Bits MatchingRecords();  // a bit for each record of the controller

    void AssignCriteria(const TqvFilterCriteria& source, bool ignore_names) override;
    std::unique_ptr<TqvFilterCriteriaItem> MakeItem() override;
    int GetIDByLink(const TPersistent* link) const override;
    QString GetNameByLink(const TPersistent* link) const override;
    TPersistent* GetLinkByID(int id) const override;
    TPersistent* GetLinkByName(const QString& name) const override;

protected:
    void FireChanged() override;
    void CopyEvents(const TqvFilterCriteria& source) override;

private:
    std::vector<int> RecordsToList(int item, bool by_text, bool only_filtered) const;

    TqvCustomDataController& controller_;
    const FilterUse use_;
    bool is_active_ = false;
    QByteArray loaded_conditions_;  // until the owner is loaded
    Listening removed_items_;
};

}  // namespace kwv

// A data controller for tests: items that are nothing but a value type, and a note of all that is reported.
#pragma once

#include "library/data/controller/data_controller.h"

namespace kwv {

class SampleController : public TqvDataController {
public:
    explicit SampleController(std::initializer_list<const TqvValueType*> types, TComponent* owner = nullptr)
        : TqvDataController(owner) {
        for (const TqvValueType* type : types)
            AddItem(items_.emplace_back(std::make_unique<TPersistent>()).get()).SetValueType(type);
        OnUpdateControl = [this](const TqvUpdateControlInfo& info) { Reported.push_back(info); };
    }

    std::vector<TqvUpdateControlInfo> Reported;

    TPersistent* GetItem(int item) const override { return items_.at(std::size_t(item)).get(); }

    // One record for each row of values.
    void Fill(const std::vector<std::vector<Variant>>& records) {
        const Updating update(*this);
        SetRecordCount(int(records.size()));
        for (int record = 0; record < int(records.size()); ++record)
            for (int item = 0; item < int(records[std::size_t(record)].size()); ++item)
                SetValue(record, item, records[std::size_t(record)][std::size_t(item)]);
    }

    template <class Info>
    std::vector<Info> ReportsOf() const {
        std::vector<Info> found;
        for (const TqvUpdateControlInfo& info : Reported)
            if (const Info* const one = std::get_if<Info>(&info))
                found.push_back(*one);
        return found;
    }

private:
    std::vector<std::unique_ptr<TPersistent>> items_;
};

}  // namespace kwv

// Sums, counts and the like over the records that are shown: of all of them, and of each group.
#pragma once

#include "library/data/controller/record_list.h"
#include "platform/objects/persistent.h"

class TqvCustomDataController;
class TqvCustomDataField;

class TqvDataSummary : public TPersistent {
public:
    explicit TqvDataSummary(TqvCustomDataController&) {}
    bool DependsOn(const TqvCustomDataField&) const { return false; }
    void ClearFieldReferences(const TqvCustomDataField&) {}
    void CalculateFooter(const std::vector<int>&) {}
    void UpdateFooter(const RecordList&, const std::vector<const TqvCustomDataField*>&) {}
    void CalculateGroups(RecordList&) {}
    void Calculate(RecordList&) {}
};

// A cell inside a record. It takes its selection and its background from the record, and a press on it focuses that.
#pragma once

#include "library/grid/rows/record_view_info.h"

namespace kwv {

class TqvGridTableCellViewInfo : public TqvCustomGridViewCellViewInfo {
public:
    explicit TqvGridTableCellViewInfo(TqvCustomGridRecordViewInfo& record_view_info);

    TqvCustomGridRecordViewInfo& RecordViewInfo() const { return record_view_info_; }
    TqvCustomGridRecord& GridRecord() const { return record_view_info_.GridRecord(); }
    TqvCustomGridTableViewInfo& GridViewInfo() const { return record_view_info_.GridViewInfo(); }
    TqvCustomGridTableView& GridView() const { return record_view_info_.GridView(); }
    TqvCustomGridTableController& Controller() const { return record_view_info_.Controller(); }

    // Whether it is drawn selected. That is worked out once for a calculation.
    bool Selected() const;
    virtual bool CanDrawSelected() const { return false; }
    // Whether it is selected whenever its record is, without regard to the focused cell.
    virtual bool AlwaysSelectedWithRecord() const { return false; }

    const TBitmap* GetBackgroundBitmap() const override;
    bool HasBackgroundBitmap() const override { return record_view_info_.IsTransparent(*this); }
    bool MouseDown(const TqvGridHitTest& hit, MouseButton button, ShiftState shift) override;

protected:
    virtual bool CalculateSelected() const;
    void CalculateParams() override;
    std::optional<TqvGridHitCode> GetHitTestCode() const override { return TqvGridHitCode::Record; }
    void InitHitTest(TqvGridHitTest& hit) override;

private:
    TqvCustomGridRecordViewInfo& record_view_info_;
    mutable std::optional<bool> selected_;
};

}  // namespace kwv

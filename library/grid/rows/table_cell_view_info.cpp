#include "library/grid/rows/table_cell_view_info.h"

#include "library/grid/layout/custom_table_view_info.h"
#include "library/grid/table/custom_table_view.h"

namespace kwv {

TqvGridTableCellViewInfo::TqvGridTableCellViewInfo(TqvCustomGridRecordViewInfo& record_view_info)
    : TqvCustomGridViewCellViewInfo(record_view_info.GridViewInfo()), record_view_info_(record_view_info) {}

bool TqvGridTableCellViewInfo::Selected() const {
    if (!selected_)
        selected_ = CalculateSelected();
    return *selected_;
}

bool TqvGridTableCellViewInfo::CalculateSelected() const {
    return GridView().DrawsRecordCellSelected(&GridRecord(), nullptr, this);
}

void TqvGridTableCellViewInfo::CalculateParams() {
    selected_.reset();
    TqvCustomGridViewCellViewInfo::CalculateParams();
}

const TBitmap* TqvGridTableCellViewInfo::GetBackgroundBitmap() const {
    const TBitmap* const own = TqvCustomGridViewCellViewInfo::GetBackgroundBitmap();
    return own ? own : record_view_info_.GetBackgroundBitmap();
}

void TqvGridTableCellViewInfo::InitHitTest(TqvGridHitTest& hit) {
    TqvCustomGridViewCellViewInfo::InitHitTest(hit);
    record_view_info_.SetRecordOf(hit);
}

bool TqvGridTableCellViewInfo::MouseDown(const TqvGridHitTest& hit, MouseButton button, ShiftState shift) {
    if (!record_view_info_.MouseDown(hit, button, shift))
        return false;
    TqvCustomGridViewCellViewInfo::MouseDown(hit, button, shift);
    return !GridView().IsDestroying();
}

}  // namespace kwv

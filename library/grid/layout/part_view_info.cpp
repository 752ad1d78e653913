#include "library/grid/layout/part_view_info.h"

#include "library/grid/table/custom_table_view.h"

namespace kwv {

TqvCustomGridPartViewInfo::TqvCustomGridPartViewInfo(TqvCustomGridTableViewInfo& view_info)
    : TqvCustomGridViewCellViewInfo(view_info) {}

TqvCustomGridTableViewInfo& TqvCustomGridPartViewInfo::GridViewInfo() const {
    return static_cast<TqvCustomGridTableViewInfo&>(TqvCustomGridViewCellViewInfo::GridViewInfo());
}

TqvCustomGridTableView& TqvCustomGridPartViewInfo::GridView() const { return GridViewInfo().GridView(); }

void TqvCustomGridPartViewInfo::CalculatePart() {
    if (GetVisible())
        CalculateVisible();
    else
        CalculateInvisible();
}

void TqvCustomGridPartViewInfo::CalculateVisible() {
    part_height_ = CalculateHeight();
    CalculateFromBounds(CalculatePartBounds());
}

bool TqvCustomGridPartViewInfo::HasCustomDrawBackground() const { return bool(GridView().OnCustomDrawPartBackground); }

bool TqvCustomGridPartViewInfo::CustomDrawBackground(TCanvas& canvas) {
    bool done = false;
    GridView().FireCustomDrawPartBackground(canvas, *this, done);
    return done;
}

}  // namespace kwv

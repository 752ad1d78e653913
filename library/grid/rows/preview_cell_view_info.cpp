#include "library/grid/rows/preview_cell_view_info.h"

#include "library/grid/layout/table_view_info.h"
#include "library/grid/options/background_bitmaps.h"
#include "library/grid/options/preview.h"
#include "library/grid/rows/data_row_view_info.h"
#include "library/grid/rows/rows_view_info.h"
#include "library/grid/table/table_view.h"
#include "library/grid/view/view_info_cache.h"

namespace kwv {

TqvGridPreview& TqvGridPreviewCellViewInfo::Preview() const { return GridView().Preview(); }
int TqvGridPreviewCellViewInfo::GetMaxLineCount() const { return Preview().MaxLineCount(); }
int TqvGridPreviewCellViewInfo::CalculateWidth() { return RecordViewInfo().GetCellsAreaWidth(); }

int TqvGridPreviewCellViewInfo::CalculateHeight() {
    CheckCalculateParams();
    int height = 0;
    if (Preview().AutoHeight())
        height = TqvGridDataCellViewInfo::CalculateHeight();
    else if (GetMaxLineCount() > 0)
        height = GetCellHeight(GetMaxLineCount() * GridViewInfo().GetFontHeight(Params.Font));
    return height > 0 ? RecordViewInfo().RecordsViewInfo().RowHeightOfContentHeight(height) : 0;
}

int TqvGridPreviewCellViewInfo::GetHeight() {
    if (const auto* const cached = height_ ? nullptr : RecordViewInfo().CacheItem())
        height_ = cached->PreviewHeight;
    if (!height_) {
        height_ = CalculateHeight();
        if (auto* const cached = RecordViewInfo().CacheItem())
            cached->PreviewHeight = height_;
    }
    return *height_;
}

TRect TqvGridPreviewCellViewInfo::GetTextAreaBounds() const {
    TRect area = TqvGridDataCellViewInfo::GetTextAreaBounds().Inflated(GridCellTextOffset, 0);
    area.Left += Preview().LeftIndent();
    area.Right -= Preview().RightIndent();
    return area;
}

// The editor adds a pixel of its own to each.
TRect TqvGridPreviewCellViewInfo::GetEditViewDataContentOffsets() const {
    TRect offsets = TqvGridDataCellViewInfo::GetEditViewDataContentOffsets();
    offsets.Left = Preview().LeftIndent() - 1;
    offsets.Right = Preview().RightIndent() - 1;
    return offsets;
}

SideSet TqvGridPreviewCellViewInfo::GetBorders() const {
    SideSet borders = GridViewInfo().GetCellBorders(true);
    if (Preview().Place() == TqvGridPreviewPlace::Top && GridView().VisibleColumnCount() > 0)
        borders.setFlag(Sides::Bottom, false);
    return borders;
}

const TBitmap* TqvGridPreviewCellViewInfo::GetBackgroundBitmap() const {
    return GridView().BackgroundBitmaps().GetBitmap(TqvGridTableBackgroundBitmaps::bbPreview);
}

}  // namespace kwv

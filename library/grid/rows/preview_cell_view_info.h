// The preview of a data row: the value of one column, wrapped across the whole width of the row.
#pragma once

#include "library/grid/rows/column_cell_view_info.h"

namespace kwv {

class TqvGridPreview;

class TqvGridPreviewCellViewInfo : public TqvGridDataCellViewInfo {
public:
    using TqvGridDataCellViewInfo::TqvGridDataCellViewInfo;

    TqvGridPreview& Preview() const;

    int CalculateWidth() override;
    // With its grid line. It is 0 when there is nothing to show.
    int CalculateHeight() override;
    // The same, measured only once while the cache keeps it.
    int GetHeight() override;
    TRect GetTextAreaBounds() const override;
    const TBitmap* GetBackgroundBitmap() const override;
    bool HasBackgroundBitmap() const override { return GetBackgroundBitmap() && !Selected(); }

protected:
    SideSet GetBorders() const override;
    bool GetMultiLine() const override { return true; }
    bool GetAutoHeight() const override { return true; }
    int GetMaxLineCount() const override;
    bool KeepsZeroAutoHeight() const override { return true; }
    TRect GetEditViewDataContentOffsets() const override;
    std::optional<TqvGridHitCode> GetHitTestCode() const override { return TqvGridHitCode::Preview; }

private:
    std::optional<int> height_;
};

}  // namespace kwv

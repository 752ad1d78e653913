// The layout of a master row: a data row behind an expand button, and while it is expanded, its details below.
//
//     ┌────────┬───┬──────────────────┐
//     │ indent │ − │ cells            │
//     │        │   ├──────────────────┴──────────┐   The details reach to the view's right edge, and stay where they
//     │        │   │ details site                │   are while the columns scroll. They never leave the records area:
//     │        ├───┴──────────────────┬──────────┘   a detail that doesn't fit takes the rest of it, and gets a scroll
//     │        │ footers, separator   │              bar.
//     └────────┴──────────────────────┘
#pragma once

#include "library/grid/details/details_site.h"
#include "library/grid/rows/data_row_view_info.h"

namespace kwv {

class TqvGridMasterDataRow;
class TqvGridMasterDataRowViewInfo;

class TqvGridDetailsSiteViewInfo : public TqvCustomGridDetailsSiteViewInfo {
public:
    explicit TqvGridDetailsSiteViewInfo(TqvGridMasterDataRowViewInfo& row);

    TqvGridMasterDataRowViewInfo& MasterDataRowViewInfo() const { return row_; }
    // Whether it has all the height that MaxDetailHeight allows.
    bool HasMaxHeight();

    TqvGridLevel* GetActiveLevel() const override;
    TqvCustomGridRecord* GetMasterRecord() const override;
    bool ShowTabHotkeys() const override;
    void TabClick(TqvGridLevel& level, FocusView focus) override;

protected:
    void BeforeDestruction() override;
    TWinControl& GetContainer() const override;
    TqvCustomGridView* FindActiveGridView() override;
    TqvGridLevelTabControl& ProvideTabControl() override;
    std::optional<int> RecallFirstShownTab() const override;
    bool HasLevelData(const TqvGridLevel& level) const override;
    void InitTabHitTest(TqvGridHitTest& hit) const override;
    void StopIfOutdated() const override;
    int GetMaxWidth() const override;
    int GetMaxHeight() const override;
    TqvGridViewHeight MeasureView(TqvCustomGridView& view, TSize room) override;
    Line GetLineBelowLeftTabs() const override;

private:
    int LimitHeight(int height) const;
    // Null when the view keeps none for the row.
    TqvCustomGridViewInfoCacheItem* CacheItem() const;

    TqvGridMasterDataRowViewInfo& row_;
    const int row_index_;  // for taking leave, which may come after the record's
};

// The column below the expand button, beside the details.
class TqvGridExpandButtonCellViewInfo : public TqvGridCellViewInfo {
public:
    explicit TqvGridExpandButtonCellViewInfo(TqvGridMasterDataRowViewInfo& row);

    TRect GetBorderBounds(Sides side) const override;

protected:
    SideSet GetBorders() const override;
    std::optional<TqvGridHitCode> GetHitTestCode() const override { return {}; }
    void DrawBackground(TCanvas& canvas) override { DrawBackgroundRect(canvas, Bounds()); }

private:
    TqvGridMasterDataRowViewInfo& row_;
};

class TqvGridMasterDataRowViewInfo : public TqvGridDataRowViewInfo {
public:
    TqvGridMasterDataRowViewInfo(TqvCustomGridRecordsViewInfo& records, TqvGridMasterDataRow& row);

    TqvGridMasterDataRow& GridRecord() const;
    // Null unless the row was expanded when this was made.
    TqvGridDetailsSiteViewInfo* DetailsSiteViewInfo() const { return details_.get(); }
    TqvGridExpandButtonCellViewInfo& ExpandButtonCellViewInfo() const { return *expand_cell_; }

    // --- across
    int GetCellsAreaLeft() const override;
    int GetCellsAreaWidth() const override;
    int GetDetailsLeft() const;

    // --- down
    void SetRestHeight(int height) override { rest_height_ = height; }
    // What the records area has left for the details.
    int GetDetailsRoom() const { return rest_height_ - data_height_; }
    int GetHeight() override;
    int GetContentHeight() const override;
    bool IsComplete() override;
    bool GetFullyVisible() const override;
    // Whether more room would show more of the details.
    bool AreDetailsCut() const;

    void Calculate(int left, int top, int width = OwnSize, int height = OwnSize) override;
    bool AllowsCellMerging() const override { return !details_; }
    TRect GetPaintBounds() const override;
    std::optional<TqvGridHitTest> GetHitTest(TPoint at) override;

    bool IsDetailVisible(const TqvCustomGridView& detail) const override;
    void ShowDetails() override;
    bool HandleKey(QChar key) override;

protected:
    void Initialize() override;
    void ForEachPart(const PartVisit& visit) const override;
    void BeforeDestruction() override;
    virtual LatePtr<TqvGridDetailsSiteViewInfo> CreateDetailsSiteViewInfo();
    virtual LatePtr<TqvGridExpandButtonCellViewInfo> CreateExpandButtonCellViewInfo();

    void Offset(int dx, int dy) override;
    TRect GetExpandButtonAreaBounds() const override;
    void DrawContent(TCanvas& canvas) override;

private:
    void PlaceExpandButtonCell();

    LatePtr<TqvGridDetailsSiteViewInfo> details_;
    LatePtr<TqvGridExpandButtonCellViewInfo> expand_cell_;
    int rest_height_ = 0;
    // The row without its details, and these. GetHeight finds them out.
    int data_height_ = 0, details_height_ = 0;
};

}  // namespace kwv

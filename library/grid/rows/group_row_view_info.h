// The row of a group: its expand button, its caption, and its summaries behind that or above their columns.
//
//     [+] City : Wuhan (SUM=25, COUNT=2)              MAX=20
//         └ caption    └ spacer   spacer ┘            └ above its column
#pragma once

#include "library/grid/rows/group_cell_view_infos.h"

#include <vector>

namespace kwv {

class TqvGridGroupRowViewInfo : public TqvCustomGridRowViewInfo {
public:
    using SummaryCells = std::vector<LatePtr<TqvGridGroupSummaryCellViewInfo>>;

    TqvGridGroupRowViewInfo(TqvCustomGridRecordsViewInfo& records, TqvGridGroupRow& row);

    TqvGridGroupRow& GridRecord() const;
    // It fills the content. The summaries are painted over it.
    TqvGridGroupCellViewInfo& CellViewInfo() const { return *cell_; }
    // In the order of their items.
    const SummaryCells& SummaryCellViewInfos() const { return summaries_; }
    // Around the summaries that follow the caption. Null when there are none.
    TqvGridGroupRowSpacerViewInfo* BeginningSpacer() const { return beginning_.get(); }
    TqvGridGroupRowSpacerViewInfo* EndingSpacer() const { return ending_.get(); }
    bool HasOffice11Style() const;

    bool CanSize() const override;
    int CheckHeight(int value) const override;
    void SetSizingHeight(int value) override;

    void Calculate(int left, int top, int width = OwnSize, int height = OwnSize) override;
    int CalculateHeight() override;
    const TBitmap* GetBackgroundBitmap() const override;
    bool HasFooter(int level) const override;
    // In the Office11 style the thick line below the caption takes its place.
    bool HasSeparator() const override { return !HasOffice11Style(); }
    TRect GetSeparatorBounds() const override;
    std::optional<TqvGridHitTest> GetHitTest(TPoint at) override;

protected:
    void Initialize() override;
    // The group cell, and then what is painted over that.
    void ForEachPart(const PartVisit& visit) const override;
    virtual LatePtr<TqvGridGroupCellViewInfo> CreateCellViewInfo();
    virtual LatePtr<TqvGridGroupSummaryCellViewInfo> CreateSummaryCellViewInfo(TqvDataSummaryItem& item,
                                                                               const Variant& value);

    TRect GetExpandButtonAreaBounds() const override;
    TRect GetFocusRectBounds() const override;
    bool IsWholeRecordSelection() const override { return true; }

    void DrawContent(TCanvas& canvas) override;
    void DrawIndentParts(TCanvas& canvas) override;

private:
    // Summaries that stand side by side.
    using Run = std::vector<TqvGridGroupSummaryCellViewInfo*>;

    void CreateSummaries();
    // Those above a column, or with null, those that follow the caption.
    Run RunOf(const TqvGridColumn* column) const;
    void PlaceSummaries();
    // Answers where they end.
    int PlaceBehindCaption(const TRect& area);
    void PlaceAboveColumns(const TRect& area);
    // The strip of the content in which the caption stands.
    TRect GetCaptionLineBounds() const;

    LatePtr<TqvGridGroupCellViewInfo> cell_;
    SummaryCells summaries_;
    LatePtr<TqvGridGroupRowSpacerViewInfo> beginning_, ending_;
};

}  // namespace kwv

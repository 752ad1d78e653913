// The group footers below one row: one for each group that ends with it, the innermost first.
#pragma once

#include "library/grid/layout/footer_view_info.h"

namespace kwv {

class TqvCustomGridRowViewInfo;

class TqvGridRowFooterViewInfo : public TqvGridFooterViewInfo {
public:
    // The level is the one for which the row answers HasFooter.
    TqvGridRowFooterViewInfo(TqvGridTableViewInfo& view_info, TqvCustomGridRow& row, int level);

    int Level() const { return level_; }
    // How far right of the row it begins.
    int GetIndent() const;

    TqvCustomGridRow* Row() const override;
    int GroupLevel() const override { return group_level_; }
    QString GetSummaryText(const TqvDataSummaryItem& summary) const override;
    TqvGridHitCode GetItemHitTestCode() const override { return TqvGridHitCode::GroupFooterCell; }
    bool HasSeparator() const override { return false; }
    bool GetVisible() const override { return true; }
    int CalculateWidth() override { return TqvGridFooterViewInfo::CalculateWidth() - GetIndent(); }
    int GetColumnWidth(const TqvGridColumn& column) const override;

protected:
    virtual int GetIndentLevelCount() const;

    TqvDataSummaryItems* GetSummaryItems() const override;
    bool CanShowMultipleSummaries() const override;
    bool ExcludeFromClipping() const override { return false; }
    std::optional<TqvGridHitCode> GetHitTestCode() const override { return TqvGridHitCode::GroupFooter; }

private:
    WeakLink<TqvCustomGridRow> row_;
    int row_level_, level_, group_level_;
};

class TqvGridRowFootersViewInfo : public LateObject {
public:
    explicit TqvGridRowFootersViewInfo(TqvCustomGridRowViewInfo& row) : row_(row) {}

    const std::vector<LatePtr<TqvGridRowFooterViewInfo>>& Items() const { return items_; }
    // Of all together. It is measured once, and needs no place.
    int Height();
    // The left is that of the row.
    virtual void Calculate(int left, int top);
    virtual void Offset(int dx, int dy);
    void Paint(TCanvas& canvas);
    virtual std::optional<TqvGridHitTest> GetHitTest(TPoint at);
    // The top of the first footer of this level or a higher one. The indent of the level ends there.
    std::optional<int> GetFooterTop(int level) const;
    int GetColumnBestFitWidth(const TqvGridColumn& column);

protected:
    void Initialize() override;
    void BeforeDestruction() override;
    virtual LatePtr<TqvGridRowFooterViewInfo> CreateItem(TqvCustomGridRow& row, int level);

private:
    TqvCustomGridRowViewInfo& row_;
    std::vector<LatePtr<TqvGridRowFooterViewInfo>> items_;
    std::optional<int> height_;
};

}  // namespace kwv

// The styles of one item of a table view. What they leave open comes from the styles of the view.
#pragma once

#include "library/grid/styles/style_events.h"
#include "library/grid/view/grid_styles.h"

namespace kwv {

class TqvCustomGridTableItemStyles : public TqvCustomGridStyles {
public:
    static constexpr int isContent = 0;

    explicit TqvCustomGridTableItemStyles(TqvCustomGridTableItem& item);
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
    void Assign(const TPersistent& source) override;

    TqvCustomGridTableItem& Item() const { return item_; }
    TqvCustomGridView* GridView() const override;

    TqvStyle* Content() const { return GetStyle(isContent); }
    void SetContent(TqvStyle* style) { SetStyle(isContent, style); }
    TqvGridGetCellStyleEvent OnGetContentStyle;

    // How the item's cell in that record looks while it isn't selected.
    virtual TqvViewParams GetContentParams(TqvCustomGridRecord* record) const;
    TqvStyleAttributes GetDefaultAttributes(int index, const TqvStyleSubject* subject) const override;

private:
    TqvCustomGridTableItem& item_;
};

class TqvGridColumnStyles : public TqvCustomGridTableItemStyles, public ColumnStyleEvents {
public:
    static constexpr int isFooter = 1, isGroupSummary = 2, isHeader = 3;

    explicit TqvGridColumnStyles(TqvGridColumn& column);
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
    void Assign(const TPersistent& source) override;

    TqvGridColumn& Column() const;

    TqvStyle* Footer() const { return GetStyle(isFooter); }
    void SetFooter(TqvStyle* style) { SetStyle(isFooter, style); }
    TqvStyle* GroupSummary() const { return GetStyle(isGroupSummary); }
    void SetGroupSummary(TqvStyle* style) { SetStyle(isGroupSummary, style); }
    TqvStyle* Header() const { return GetStyle(isHeader); }
    void SetHeader(TqvStyle* style) { SetStyle(isHeader, style); }

    // The view's footer has no row, and the level −1.
    virtual TqvViewParams GetFooterParams(TqvCustomGridRow* row, int group_level, TqvDataSummaryItem* summary) const;
    virtual TqvViewParams GetGroupSummaryParams(TqvGridGroupRow* row, TqvDataSummaryItem* summary) const;
    virtual TqvViewParams GetHeaderParams() const;
    TqvStyleAttributes GetDefaultAttributes(int index, const TqvStyleSubject* subject) const override;
};

}  // namespace kwv

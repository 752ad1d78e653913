// The layout of the new-item row and of the filter row: cells below the headers, or a text that says what the row is
// for, and a bar below.
#pragma once

#include "library/grid/rows/data_row_view_info.h"

namespace kwv {

class TqvGridSpecialRowOptions;

class TqvGridNewItemRowViewInfo : public TqvGridDataRowViewInfo {
public:
    using TqvGridDataRowViewInfo::TqvGridDataRowViewInfo;

    virtual const TqvGridSpecialRowOptions& Options() const;
    // Whether the text stands in place of the cells. The mouse finds these all the same.
    virtual bool ShowsInfoText() const;

    // The row has no indents, so its first cell is as wide as the header above it.
    int GetCellLeft(int index) const override;
    int GetCellWidth(int index) const override;
    TRect GetTextAreaBounds() const override;
    bool GetAutoHeight() const override { return false; }
    bool GetFullyVisible() const override { return true; }
    bool AllowsCellMerging() const override { return false; }
    bool HasFooters() const override { return false; }
    int GetSeparatorWidth() const override;
    TColor GetSeparatorColor() const override;

protected:
    virtual int GetInfoTextStyleIndex() const;

    LatePtr<TqvGridPreviewCellViewInfo> CreatePreviewViewInfo(TqvGridColumn&) override { return nullptr; }
    int CalculateCellHeight() override;
    Alignment GetAlignmentHorz() const override { return Alignment::Center; }
    VerticalAlignment GetAlignmentVert() const override { return VerticalAlignment::Center; }
    TqvViewParams GetViewParams() override;
    QString GetText() override;

    void DrawContent(TCanvas& canvas) override;
    void DrawSeparator(TCanvas& canvas) override;
};

class TqvGridFilterRowViewInfo : public TqvGridNewItemRowViewInfo {
public:
    using TqvGridNewItemRowViewInfo::TqvGridNewItemRowViewInfo;

    const TqvGridSpecialRowOptions& Options() const override;
    // Not while there is a filter.
    bool ShowsInfoText() const override;

protected:
    int GetInfoTextStyleIndex() const override;
};

}  // namespace kwv

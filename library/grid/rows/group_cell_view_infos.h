// The cells of a group's row: the caption, each summary, and the fixed texts between these.
#pragma once

#include "library/grid/rows/row_view_info.h"
#include "platform/values/variant.h"

namespace kwv {

class TqvGridColumn;
class TqvGridGroupRow;
class TqvGridGroupRowViewInfo;

// Shows the caption: "City : Wuhan".
class TqvGridGroupCellViewInfo : public TqvGridCellViewInfo {
public:
    explicit TqvGridGroupCellViewInfo(TqvGridGroupRowViewInfo& row);

    TqvGridGroupRowViewInfo& RecordViewInfo() const;
    TqvGridGroupRow& GridRecord() const;

    int CalculateWidth() override;
    bool CanDrawSelected() const override { return true; }
    TRect GetTextAreaBounds() const override;
    int GetBorderWidth(Sides side) const override;
    TColor GetBorderColor(Sides side) const override;

protected:
    VerticalAlignment GetAlignmentVert() const override;
    SideSet GetBorders() const override;
    QString GetText() override;
    void DrawBorder(TCanvas& canvas, Sides side) override;
    bool HasCustomDraw() const override;
    bool CustomDraw(TCanvas& canvas) override;
};

// One line of text among the summaries. It is as wide as that text, and looks as the row does.
class TqvCustomGridGroupRowTextViewInfo : public TqvCustomGridViewCellViewInfo {
public:
    explicit TqvCustomGridGroupRowTextViewInfo(TqvGridGroupRowViewInfo& row);

    TqvGridGroupRowViewInfo& RowViewInfo() const { return row_; }
    TqvGridTableView& GridView() const;

    int CalculateWidth() override;
    TRect GetTextAreaBounds() const override { return Bounds().Inflated(0, -GridCellTextOffset); }
    const TBitmap* GetBackgroundBitmap() const override;

protected:
    void CalculateParams() override;
    VerticalAlignment GetAlignmentVert() const override;

private:
    TqvGridGroupRowViewInfo& row_;
    std::optional<int> text_width_;
};

// A bracket around summaries, or a comma between them.
class TqvGridGroupRowSpacerViewInfo : public TqvCustomGridGroupRowTextViewInfo {
public:
    TqvGridGroupRowSpacerViewInfo(TqvGridGroupRowViewInfo& row, QString text);

    // It shows with the next calculation.
    void SetText(const QString& text);

protected:
    TqvViewParams GetViewParams() override;
    QString GetText() override { return text_; }
    std::optional<TqvGridHitCode> GetHitTestCode() const override { return {}; }

private:
    QString text_;
};

// One summary, with the separator behind it.
class TqvGridGroupSummaryCellViewInfo : public TqvCustomGridGroupRowTextViewInfo {
public:
    TqvGridGroupSummaryCellViewInfo(TqvGridGroupRowViewInfo& row, TqvDataSummaryItem& item, Variant value);

    // Null once it has been deleted.
    TqvDataSummaryItem* SummaryItem() const { return item_.Get(); }
    // Null when the summary has none.
    TqvGridColumn* Column() const;
    const Variant& Value() const { return value_; }
    TqvGridGroupRowSpacerViewInfo& SeparatorViewInfo() const { return *separator_; }
    // One without a value, as the sum of no amounts, shows nothing.
    bool HasText();
    // The last of those that stand side by side has no separator.
    void SetIsLast(bool value);

    void Calculate(int left, int top, int width = OwnSize, int height = OwnSize) override;
    int CalculateWidth() override;
    TRect GetTextAreaBounds() const override;
    // A sum that is cut off without a sign would pass for another number.
    bool ShowEndEllipsis() const override { return true; }
    void Paint(TCanvas& canvas) override;

protected:
    void Initialize() override;
    void ForEachPart(const PartVisit& visit) const override;
    Alignment GetAlignmentHorz() const override;
    TqvViewParams GetViewParams() override;
    QString GetText() override;
    bool HasCustomDraw() const override;
    bool CustomDraw(TCanvas& canvas) override;
    std::optional<TqvGridHitCode> GetHitTestCode() const override { return TqvGridHitCode::GroupSummary; }
    // A press on a summary is one on its row.
    void InitHitTest(TqvGridHitTest& hit) override;
    TPersistent* DesignObject() const override;

private:
    WeakLink<TqvDataSummaryItem> item_;
    Variant value_;
    LatePtr<TqvGridGroupRowSpacerViewInfo> separator_;
};

}  // namespace kwv

#include "library/grid/rows/group_cell_view_infos.h"

#include "library/foundation/look/painter.h"
#include "library/grid/columns/column.h"
#include "library/grid/data/rows.h"
#include "library/grid/layout/table_view_info.h"
#include "library/grid/options/options_view.h"
#include "library/grid/rows/group_row_view_info.h"
#include "library/grid/rows/rows_view_info.h"
#include "library/grid/styles/table_summary_items.h"
#include "library/grid/styles/table_view_styles.h"
#include "library/grid/table/table_view.h"

namespace kwv {

// --- the caption

TqvGridGroupCellViewInfo::TqvGridGroupCellViewInfo(TqvGridGroupRowViewInfo& row) : TqvGridCellViewInfo(row) {}

TqvGridGroupRowViewInfo& TqvGridGroupCellViewInfo::RecordViewInfo() const {
    return static_cast<TqvGridGroupRowViewInfo&>(TqvGridCellViewInfo::RecordViewInfo());
}

TqvGridGroupRow& TqvGridGroupCellViewInfo::GridRecord() const { return RecordViewInfo().GridRecord(); }
int TqvGridGroupCellViewInfo::CalculateWidth() { return RecordViewInfo().GetContentWidth(); }

QString TqvGridGroupCellViewInfo::GetText() {
    QString text = GridRecord().BuildGroupCaption();
    StopIfOutdated();
    if (TqvGridColumn* const column = GridRecord().GroupedColumn())
        column->DoGetDisplayText(&GridRecord(), text);
    return text;
}

TRect TqvGridGroupCellViewInfo::GetTextAreaBounds() const {
    TRect area = TqvGridCellViewInfo::GetTextAreaBounds();
    if (RecordViewInfo().HasExpandButton())
        area.Left += GridViewInfo().LevelIndent();
    return area;
}

VerticalAlignment TqvGridGroupCellViewInfo::GetAlignmentVert() const {
    return RecordViewInfo().HasOffice11Style() ? VerticalAlignment::Bottom : VerticalAlignment::Center;
}

SideSet TqvGridGroupCellViewInfo::GetBorders() const {
    return TqvGridCellViewInfo::GetBorders() | (RecordViewInfo().HasOffice11Style() ? Sides::Bottom : Sides::None);
}

int TqvGridGroupCellViewInfo::GetBorderWidth(Sides side) const {
    return side == Sides::Bottom && RecordViewInfo().HasOffice11Style()
               ? RecordViewInfo().RecordsViewInfo().GetGroupRowSeparatorWidth()
               : TqvGridCellViewInfo::GetBorderWidth(side);
}

TColor TqvGridGroupCellViewInfo::GetBorderColor(Sides side) const {
    return side == Sides::Bottom && RecordViewInfo().HasOffice11Style()
               ? LookAndFeelPainter().Color(PainterColor::Office11GroupRowLine)
               : TqvGridCellViewInfo::GetBorderColor(side);
}

// Below the button of an expanded group no line parts the row from the indent that it opens.
void TqvGridGroupCellViewInfo::DrawBorder(TCanvas& canvas, Sides side) {
    TqvGridCellViewInfo::DrawBorder(canvas, side);
    const TqvGridGroupRowViewInfo& row = RecordViewInfo();
    if (side != Sides::Bottom || row.HasOffice11Style() || !row.Expanded())
        return;
    TRect gap = GetBorderBounds(side);
    gap.Right = std::min(gap.Right, gap.Left + GridViewInfo().LevelIndent() - GridViewInfo().GetGridLineWidth());
    row.FillAsIndent(canvas, GridRecord().Level(), gap);
}

bool TqvGridGroupCellViewInfo::HasCustomDraw() const { return bool(GridView().OnCustomDrawGroupCell); }

bool TqvGridGroupCellViewInfo::CustomDraw(TCanvas& canvas) {
    bool done = false;
    GridView().DoCustomDrawGroupCell(canvas, *this, done);
    return done;
}

// --- a line of text

TqvCustomGridGroupRowTextViewInfo::TqvCustomGridGroupRowTextViewInfo(TqvGridGroupRowViewInfo& row)
    : TqvCustomGridViewCellViewInfo(row.GridViewInfo()), row_(row) {}

TqvGridTableView& TqvCustomGridGroupRowTextViewInfo::GridView() const { return row_.GridView(); }

void TqvCustomGridGroupRowTextViewInfo::CalculateParams() {
    text_width_.reset();
    TqvCustomGridViewCellViewInfo::CalculateParams();
}

int TqvCustomGridGroupRowTextViewInfo::CalculateWidth() {
    CheckCalculateParams();
    if (!text_width_)
        text_width_ = Text.isEmpty() ? 0 : TextWidth();
    return *text_width_;
}

VerticalAlignment TqvCustomGridGroupRowTextViewInfo::GetAlignmentVert() const {
    return row_.CellViewInfo().AlignmentVert;
}

const TBitmap* TqvCustomGridGroupRowTextViewInfo::GetBackgroundBitmap() const {
    const TqvGridGroupCellViewInfo& caption = row_.CellViewInfo();
    if (!caption.HasBackgroundBitmap())
        return nullptr;
    const TBitmap* const own = TqvCustomGridViewCellViewInfo::GetBackgroundBitmap();
    return own ? own : caption.GetBackgroundBitmap();
}

// --- a spacer

TqvGridGroupRowSpacerViewInfo::TqvGridGroupRowSpacerViewInfo(TqvGridGroupRowViewInfo& row, QString text)
    : TqvCustomGridGroupRowTextViewInfo(row), text_(std::move(text)) {}

void TqvGridGroupRowSpacerViewInfo::SetText(const QString& text) {
    if (std::exchange(text_, text) != text)
        ResetParamsCalculated();
}

TqvViewParams TqvGridGroupRowSpacerViewInfo::GetViewParams() {
    return GridView().Styles().GetGroupSummaryCellContentParams(&RowViewInfo().GridRecord(), nullptr);
}

// --- a summary

TqvGridGroupSummaryCellViewInfo::TqvGridGroupSummaryCellViewInfo(TqvGridGroupRowViewInfo& row, TqvDataSummaryItem& item,
                                                                 Variant value)
    : TqvCustomGridGroupRowTextViewInfo(row), item_(item), value_(std::move(value)) {}

void TqvGridGroupSummaryCellViewInfo::Initialize() {
    TqvCustomGridGroupRowTextViewInfo::Initialize();
    separator_ = MakeLate<TqvGridGroupRowSpacerViewInfo>(RowViewInfo(), QString());
}

void TqvGridGroupSummaryCellViewInfo::ForEachPart(const PartVisit& visit) const {
    if (separator_)
        visit(*separator_);
}

TqvGridColumn* TqvGridGroupSummaryCellViewInfo::Column() const {
    return item_ ? dynamic_cast<TqvGridColumn*>(item_->LinkedItem()) : nullptr;
}

bool TqvGridGroupSummaryCellViewInfo::HasText() {
    CheckCalculateParams();
    return !Text.isEmpty();
}

void TqvGridGroupSummaryCellViewInfo::SetIsLast(bool value) {
    separator_->SetText(value || !item_ ? QString() : item_->Items().Separator() + u' ');
}

Alignment TqvGridGroupSummaryCellViewInfo::GetAlignmentHorz() const {
    const TqvGridColumn* const column = Column();
    const bool is_distributed =
        GridView().OptionsView().GetGroupSummaryLayout() == TqvGridGroupSummaryLayout::AlignWithColumnsAndDistribute;
    return column && is_distributed ? column->GroupSummaryAlignment() : Alignment::Left;
}

TqvViewParams TqvGridGroupSummaryCellViewInfo::GetViewParams() {
    return GridView().Styles().GetGroupSummaryCellContentParams(&RowViewInfo().GridRecord(), item_.Get());
}

QString TqvGridGroupSummaryCellViewInfo::GetText() {
    if (!item_)
        return {};
    return RowViewInfo().GridViewInfo().Summaries().Format(*item_,
                                                           [this] { return item_->FormatValue(value_, false); });
}

int TqvGridGroupSummaryCellViewInfo::CalculateWidth() {
    const int text_width = TqvCustomGridGroupRowTextViewInfo::CalculateWidth();
    return text_width + separator_->CalculateWidth();
}

void TqvGridGroupSummaryCellViewInfo::Calculate(int left, int top, int width, int height) {
    TqvCustomGridGroupRowTextViewInfo::Calculate(left, top, width, height);
    TRect behind = Bounds();
    behind.Left = std::max(behind.Left, behind.Right - separator_->CalculateWidth());
    separator_->CalculateFromBounds(behind);
}

TRect TqvGridGroupSummaryCellViewInfo::GetTextAreaBounds() const {
    TRect area = TqvCustomGridGroupRowTextViewInfo::GetTextAreaBounds();
    area.Right -= separator_->Bounds().Width();
    return area;
}

void TqvGridGroupSummaryCellViewInfo::Paint(TCanvas& canvas) {
    TqvCustomGridGroupRowTextViewInfo::Paint(canvas);
    separator_->Paint(canvas);
}

bool TqvGridGroupSummaryCellViewInfo::HasCustomDraw() const {
    const TqvGridColumn* const column = Column();
    return item_ && ((column && column->OnCustomDrawGroupSummaryCell) || GridView().OnCustomDrawGroupSummaryCell);
}

bool TqvGridGroupSummaryCellViewInfo::CustomDraw(TCanvas& canvas) {
    TqvGridGroupRow& row = RowViewInfo().GridRecord();
    bool done = false;
    if (TqvGridColumn* const column = Column())
        column->DoCustomDrawGroupSummaryCell(canvas, row, *item_, *this, done);
    StopIfOutdated();
    if (!done && item_)
        GridView().DoCustomDrawGroupSummaryCell(canvas, row, Column(), *item_, *this, done);
    return done;
}

void TqvGridGroupSummaryCellViewInfo::InitHitTest(TqvGridHitTest& hit) {
    TqvCustomGridGroupRowTextViewInfo::InitHitTest(hit);
    RowViewInfo().SetRecordOf(hit);
    if (!GridView().IsDesigning())
        hit.Cell = RowViewInfo();
    hit.SummaryItem = item_;
}

TPersistent* TqvGridGroupSummaryCellViewInfo::DesignObject() const { return SummaryItem(); }

}  // namespace kwv

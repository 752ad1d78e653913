#include "library/grid/styles/table_view_styles.h"

#include "library/data/controller/summaries/data_summary.h"
#include "library/foundation/look/painter.h"
#include "library/grid/columns/column.h"
#include "library/grid/data/rows.h"
#include "library/grid/options/background_bitmaps.h"
#include "library/grid/options/options_view.h"
#include "library/grid/options/preview.h"
#include "library/grid/styles/grid_style_subject.h"
#include "library/grid/styles/item_styles.h"
#include "library/grid/table/table_view.h"
#include "platform/objects/class_info.h"

namespace kwv {

namespace {

TqvGridColumn* ColumnOf(const TqvDataSummaryItem* summary) {
    return summary ? static_cast<TqvGridColumn*>(summary->LinkedItem()) : nullptr;
}

TqvViewParams WithTextColor(TqvViewParams params, TColor color) {
    params.TextColor = color;
    return params;
}

}  // namespace

const ClassInfo& TqvGridTableViewStyles::Info() {
    using T = TqvGridTableViewStyles;
    static const ClassInfo info =
        Describe<T>("TqvGridTableViewStyles", TqvCustomGridTableViewStyles::Info())
            .Reference("FilterRowInfoText", &T::FilterRowInfoText, &T::SetFilterRowInfoText)
            .Reference("Footer", &T::Footer, &T::SetFooter)
            .Reference("Group", &T::Group, &T::SetGroup)
            .Reference("GroupByBox", &T::GroupByBox, &T::SetGroupByBox)
            .Reference("GroupFooterSortedSummary", &T::GroupFooterSortedSummary, &T::SetGroupFooterSortedSummary)
            .Reference("GroupSortedSummary", &T::GroupSortedSummary, &T::SetGroupSortedSummary)
            .Reference("GroupSummary", &T::GroupSummary, &T::SetGroupSummary)
            .Reference("Header", &T::Header, &T::SetHeader)
            .Reference("Indicator", &T::Indicator, &T::SetIndicator)
            .Reference("NewItemRowInfoText", &T::NewItemRowInfoText, &T::SetNewItemRowInfoText)
            .Reference("Preview", &T::Preview, &T::SetPreview)
            .Event("OnGetFooterStyle", &T::OnGetFooterStyle)
            .Event("OnGetFooterStyleEx", &T::OnGetFooterStyleEx)
            .Event("OnGetFooterSummaryStyle", &T::OnGetFooterSummaryStyle)
            .Event("OnGetGroupStyle", &T::OnGetGroupStyle)
            .Event("OnGetGroupSummaryStyle", &T::OnGetGroupSummaryStyle)
            .Event("OnGetHeaderStyle", &T::OnGetHeaderStyle)
            .Event("OnGetPreviewStyle", &T::OnGetPreviewStyle);
    return info;
}

void TqvGridTableViewStyles::Assign(const TPersistent& source) {
    TqvCustomGridTableViewStyles::Assign(source);
    const auto* const other = dynamic_cast<const TqvGridTableViewStyles*>(&source);
    if (!other)
        return;
    for (int index = vsFilterRowInfoText; index <= vsPreview; ++index)
        SetStyle(index, other->GetStyle(index));
}

TqvGridTableView* TqvGridTableViewStyles::TableView() const { return static_cast<TqvGridTableView*>(GridView()); }

// --- Footers

TqvViewParams TqvGridTableViewStyles::GetFooterCellParams(TqvCustomGridRow* row, TqvGridColumn* column, int group_level,
                                                          TqvDataSummaryItem* summary) const {
    if (group_level < 0 || !summary || !summary->Sorted())
        return GetUnsortedFooterCellParams(row, column, group_level, summary);
    const GridStyleSubject cell(row, column, summary, group_level);
    return ResolveAttributes(vsGroupFooterSortedSummary, &cell);
}

TqvViewParams TqvGridTableViewStyles::GetUnsortedFooterCellParams(TqvCustomGridRow* row, TqvGridColumn* column,
                                                                  int group_level, TqvDataSummaryItem* summary) const {
    return column ? column->Styles().GetFooterParams(row, group_level, summary)
                  : GetFooterParams(row, nullptr, group_level, summary);
}

TqvViewParams TqvGridTableViewStyles::GetFooterParams(TqvCustomGridRow* row, TqvGridColumn* column, int group_level,
                                                      TqvDataSummaryItem* summary) const {
    TqvGridTableView* const view = TableView();
    if (!view)
        return ResolveAttributes(vsFooter);
    const GridStyleSubject cell(row, column, summary, group_level);
    TqvViewParams params = ResolveAttributes(vsFooter, nullptr, AskForFooterStyle(*this, *view, cell));
    params.Bitmap = view->BackgroundBitmaps().GetBitmap(TqvGridTableBackgroundBitmaps::bbFooter);
    return params;
}

// --- Groups

TqvViewParams TqvGridTableViewStyles::GetGroupParams(TqvCustomGridRecord* record, int level) const {
    TqvStyle* style = nullptr;
    if (TableView())
        AskForStyle(OnGetGroupStyle, *TableView(), record, record ? record->Level() : level, style);
    const GridStyleSubject row(record);
    return ResolveAttributes(vsGroup, &row, style);
}

TqvViewParams TqvGridTableViewStyles::GetDefaultGroupParams(TqvCustomGridRecord* record) const {
    using enum PainterColor;
    if (!TableView() || TableView()->OptionsView().GroupRowStyle() == TqvGridGroupRowStyle::Standard)
        return InColors(GetRecordContentParams(record, nullptr), GroupRow, GroupRowText);
    return InColors(GetRecordContentParams(record, nullptr), record ? Office11RecordGroupRow : Office11GroupRow,
                    Office11GroupRowText);
}

TqvViewParams TqvGridTableViewStyles::GetGroupSummaryCellContentParams(TqvGridGroupRow* row,
                                                                       TqvDataSummaryItem* summary) const {
    if (!TableView() || !TableView()->DrawsRecordCellSelected(row, nullptr))
        return GetGroupSummaryCellParams(row, summary);
    if (summary)
        return GetSelectionParams(row, summary);
    return GetSelectionParams(row, TableView()->DataController().Summary().GetGroupSummaryItems(row->Level()));
}

TqvViewParams TqvGridTableViewStyles::GetGroupSummaryCellParams(TqvGridGroupRow* row,
                                                                TqvDataSummaryItem* summary) const {
    if (!summary || summary != summary->Items().GetSortedItem())
        return GetUnsortedGroupSummaryParams(row, summary);
    const GridStyleSubject cell(row, nullptr, summary);
    return ResolveAttributes(vsGroupSortedSummary, &cell);
}

TqvViewParams TqvGridTableViewStyles::GetUnsortedGroupSummaryParams(TqvGridGroupRow* row,
                                                                    TqvDataSummaryItem* summary) const {
    const TqvGridColumn* const column = ColumnOf(summary);
    return column ? column->Styles().GetGroupSummaryParams(row, summary) : GetGroupSummaryParams(row, summary);
}

TqvViewParams TqvGridTableViewStyles::GetGroupSummaryParams(TqvGridGroupRow* row, TqvDataSummaryItem* summary) const {
    TqvStyle* style = nullptr;
    if (row && TableView())
        AskForStyle(OnGetGroupSummaryStyle, *TableView(), *row, ColumnOf(summary), summary, style);
    const GridStyleSubject cell(row);
    return ResolveAttributes(vsGroupSummary, &cell, style);
}

// --- Header, preview and content

TqvViewParams TqvGridTableViewStyles::GetHeaderParams(TqvGridColumn* column) const {
    TqvStyle* style = nullptr;
    if (TableView())
        AskForStyle(OnGetHeaderStyle, *TableView(), column, style);
    return ResolveAttributes(vsHeader, nullptr, style);
}

TqvViewParams TqvGridTableViewStyles::GetPreviewParams(TqvCustomGridRecord* record,
                                                       TqvCustomGridTableItem* item) const {
    TqvStyle* style = nullptr;
    if (TableView())
        AskForStyle(OnGetPreviewStyle, *TableView(), record, item, style);
    const GridStyleSubject cell(record, item);
    return ResolveAttributes(vsPreview, &cell, style);
}

TqvViewParams TqvGridTableViewStyles::GetItemContentParams(TqvCustomGridRecord* record, TPersistent* item) const {
    auto* const summary = dynamic_cast<TqvDataSummaryItem*>(item);
    if (summary || dynamic_cast<TqvDataSummaryItems*>(item))
        return GetGroupSummaryCellParams(dynamic_cast<TqvGridGroupRow*>(record), summary);
    return TqvCustomGridTableViewStyles::GetItemContentParams(record, item);
}

TqvViewParams TqvGridTableViewStyles::GetDefaultItemContentParams(TqvCustomGridRecord* record,
                                                                  TqvCustomGridTableItem* item) const {
    if (record && !record->IsData() && dynamic_cast<TqvGridGroupRow*>(record))
        return GetGroupParams(record, -1);
    return TqvCustomGridTableViewStyles::GetDefaultItemContentParams(record, item);
}

TqvViewParams TqvGridTableViewStyles::GetRecordContentParams(TqvCustomGridRecord* record,
                                                             TqvCustomGridTableItem* item) const {
    return IsPreviewColumn(item) ? GetPreviewParams(record, item)
                                 : TqvCustomGridTableViewStyles::GetRecordContentParams(record, item);
}

bool TqvGridTableViewStyles::DependsOnRecord(const TqvCustomGridTableItem& item) const {
    return TqvCustomGridTableViewStyles::DependsOnRecord(item) || (OnGetPreviewStyle && IsPreviewColumn(&item));
}

bool TqvGridTableViewStyles::IsPreviewColumn(const TqvCustomGridTableItem* item) const {
    return item && TableView() && TableView()->Preview().Column() == item;
}

// --- Defaults

TqvStyleAttributes TqvGridTableViewStyles::GetDefaultAttributes(int index, const TqvStyleSubject* subject) const {
    TqvStyleAttributes inherited = TqvCustomGridTableViewStyles::GetDefaultAttributes(index, subject);
    const GridStyleSubject& cell = GridStyleSubject::Of(subject);
    switch (index) {
        case vsFilterRowInfoText:
        case vsNewItemRowInfoText: return WithTextColor(GetRecordContentParams(cell.Record, nullptr), clGrayText);
        case vsFooter: return InColors(inherited, PainterColor::Footer, PainterColor::FooterText);
        case vsGroup: return GetDefaultGroupParams(cell.Record);
        case vsGroupByBox: return InColors(inherited, PainterColor::GroupByBox, PainterColor::GroupByBoxText);
        case vsGroupFooterSortedSummary:
            return GetUnsortedFooterCellParams(static_cast<TqvCustomGridRow*>(cell.Record),
                                               static_cast<TqvGridColumn*>(cell.Item), cell.GroupLevel,
                                               cell.Summary.Get());
        case vsGroupSortedSummary:
            return GetUnsortedGroupSummaryParams(static_cast<TqvGridGroupRow*>(cell.Record), cell.Summary.Get());
        case vsGroupSummary: return GetDefaultItemContentParams(cell.Record, nullptr);
        case vsHeader:
        case vsIndicator: return InColors(inherited, PainterColor::Header, PainterColor::HeaderText);
        case vsPreview:
            return WithTextColor(TqvCustomGridTableViewStyles::GetRecordContentParams(
                                     cell.Record, TableView() ? TableView()->Preview().Column() : nullptr),
                                 LookAndFeelPainter().Color(PainterColor::PreviewText));
        default: return inherited;
    }
}

// --- The style sheet

const ClassInfo& TqvGridTableViewStyleSheet::Info() {
    static const ClassInfo info =
        Describe<TqvGridTableViewStyleSheet>("TqvGridTableViewStyleSheet", TqvCustomStyleSheet::Info());
    return info;
}

std::unique_ptr<TqvStyles> TqvGridTableViewStyleSheet::MakeStyles() {
    return std::make_unique<TqvGridTableViewStyles>(this);
}

}  // namespace kwv

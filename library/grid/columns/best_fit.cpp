#include "library/grid/columns/best_fit.h"

#include "library/editors/text/text_edit_properties.h"
#include "library/editors/view/edit_view_data.h"
#include "library/grid/columns/table_item.h"
#include "library/grid/data/view_data.h"
#include "library/grid/layout/custom_table_view_info.h"
#include "library/grid/layout/table_painter.h"
#include "library/grid/options/options_behavior.h"
#include "library/grid/options/options_view.h"
#include "library/grid/rows/rows_view_info.h"
#include "library/grid/styles/custom_table_view_styles.h"
#include "library/grid/styles/item_styles.h"
#include "library/grid/table/custom_table_controller.h"
#include "library/grid/table/custom_table_view.h"
#include "platform/drawing/text.h"

namespace kwv {

namespace {

// Measures cells of one item. Any handler may take the item out of its view, or change the rows.
class CellMeter {
public:
    CellMeter(TqvCustomGridTableItem& item, TqvCustomEditProperties& properties);

    // Every `step`-th row from `first` on, and before `end`.
    void MeasureRows(int first, int end, int step);
    int WidthWithFrame();

    // Otherwise all even rows look alike, and so do all odd ones.
    const bool NeedsEachRecord;

private:
    void TakeStyleOf(TqvCustomGridRecord* record);
    int GetTextLineLimit() const;
    int GetHeightLimit() const;
    void MeasureWithRecord(int row);
    void Measure(int record);
    bool IsSurelyNarrower(const QString& text) const;

    TqvCustomGridTableItem& item_;
    TqvCustomGridTableView& view_ = *item_.GridView();
    TqvGridDataController& data_ = view_.DataController();
    TCanvas& canvas_ = view_.Painter().Canvas();
    const std::shared_ptr<TqvCustomEditViewData> view_data_;
    TqvEditSizeProperties limits_;
    int widest_ = 0;

    // Null unless the editor is the plain text editor, and shows the data's texts as they are.
    const TqvTextEditProperties* plain_text_ = nullptr;
    std::optional<TFont> font_;
    int empty_width_ = 0;
};

CellMeter::CellMeter(TqvCustomGridTableItem& item, TqvCustomEditProperties& properties)
    : NeedsEachRecord(item.OnGetDisplayText || item.GridView()->Styles().DependsOnRecord(item)), item_(item),
      view_data_(item.CreateEditViewData(properties)) {
    if (typeid(properties) == typeid(TqvTextEditProperties) && !view_data_->FormatsValues && !NeedsEachRecord) {
        plain_text_ = static_cast<const TqvTextEditProperties*>(&properties);
        empty_width_ = view_data_->CalculateContentSize(canvas_, QString(), limits_).Width;
    }
    const TqvCustomGridRecordsViewInfo& rows = view_.ViewInfo().RecordsViewInfo();
    if (rows.GetAutoCellHeight() || rows.GetItemAutoHeight(item)) {
        view_data_->PaintFlags |= TqvEditPaintOption::MultiLine;
        view_data_->MaxLineCount = view_.OptionsView().CellTextMaxLineCount();
    }
    limits_.Height = GetHeightLimit();
}

void CellMeter::MeasureRows(int first, int end, int step) {
    bool has_style = false;
    for (int row = first; row < std::min(end, data_.RowCount()) && item_.Index() >= 0; row += step) {
        const TqvRowInfo info = data_.GetRowInfo(row);
        if (info.Level < data_.Grouping().Count() || info.RecordIndex < 0)
            continue;
        if (std::exchange(has_style, !NeedsEachRecord))
            Measure(info.RecordIndex);
        else
            MeasureWithRecord(row);
    }
}

void CellMeter::MeasureWithRecord(int row) {
    TqvCustomGridTableViewData& rows = view_.ViewData();
    const bool was_there = rows.GetRecordFromList(row);
    TqvCustomGridRecord& record = rows.GetRecord(row);
    TakeStyleOf(&record);
    if (record.IsDestroying() || item_.Index() < 0)
        return;
    Measure(record.RecordIndex());
    view_data_->Data.reset();
    if (!was_there && !record.IsDestroying() && !record.ViewInfo())
        rows.DestroyRecord(row);
}

void CellMeter::TakeStyleOf(TqvCustomGridRecord* record) {
    item_.InitStyle(view_data_->Style(), item_.Styles().GetContentParams(record), true);
    view_data_->Data = record;
    const std::optional<TFont> former = std::exchange(font_, view_data_->VisibleFont());
    if (view_data_->PaintFlags & TqvEditPaintOption::MultiLine && font_ != former)
        limits_.MaxLineCount = GetTextLineLimit();
    item_.GetPropertiesForDisplay();  // a handler may have used the properties for another item
}

// A row of assigned height may have room for fewer lines than the options allow.
int CellMeter::GetTextLineLimit() const {
    const int limit = view_.OptionsView().CellTextMaxLineCount();
    const auto* const rows = dynamic_cast<const TqvGridRowsViewInfo*>(&view_.ViewInfo().RecordsViewInfo());
    if (!rows || rows->GetAutoDataCellHeight() || !rows->IsDataRowHeightAssigned())
        return limit;
    const int one_line = rows->RowHeightOfContentHeight(item_.CalculateDefaultCellHeight(canvas_, *font_));
    const int fitting = 1 + std::max(rows->DataRowHeight() - one_line, 0) / std::max(FontHeight(*font_), 1);
    return limit > 0 ? std::min(limit, fitting) : fitting;
}

// A picture is fitted into its row. Where rows are as high as they need, one should still fit into the view.
int CellMeter::GetHeightLimit() const {
    const auto* const rows = dynamic_cast<const TqvGridRowsViewInfo*>(&view_.ViewInfo().RecordsViewInfo());
    if (!rows)
        return -1;
    const int row = rows->GetAutoDataCellHeight() ? rows->ContentBounds().Height() : rows->DataRowHeight();
    const int content = row - rows->RowHeightOfContentHeight(2 * GridCellEditorMargin);
    return content > 0 ? content : -1;
}

void CellMeter::Measure(int record) {
    Variant value;
    if (view_data_->FormatsValues)
        value = data_.GetValue(record, item_.Index());
    else if (const QString text = data_.GetDisplayText(record, item_.Index()); !IsSurelyNarrower(text))
        value = text;
    else
        return;
    widest_ = std::max(widest_, view_data_->CalculateContentSize(canvas_, value, limits_).Width);
}

// Adding up the widths of letters is several times faster than the editor's layout, which few texts need after that.
bool CellMeter::IsSurelyNarrower(const QString& text) const {
    return plain_text_ && empty_width_ + RunWidth(*font_, plain_text_->PrepareDisplayText(text)) <= widest_;
}

int CellMeter::WidthWithFrame() {
    TakeStyleOf(nullptr);
    const EditFrameSize frame = view_data_->GetFrameSize(canvas_, Variant::Null(), limits_, nullptr);
    return std::max(widest_, frame.MinContent.Width) + frame.Frame.Width;
}

}  // namespace

int MeasureWidestCell(TqvCustomGridTableItem& item) {
    const KeepLateObjects keep;
    TqvCustomEditProperties* const properties = item.GetPropertiesForDisplay();
    if (!properties)
        return 0;
    const TqvCustomGridTableView& view = *item.GridView();
    int first = 0, end = view.DataController().RowCount();
    if (const int limit = view.OptionsBehavior().BestFitMaxRecordCount(); limit > 0) {
        first = std::max(view.Controller().TopRowIndex(), 0);
        end = first + std::min(limit, end - first);
    }

    CellMeter meter(item, *properties);
    if (meter.NeedsEachRecord) {
        meter.MeasureRows(first, end, 1);
    } else {
        meter.MeasureRows(first, end, 2);
        meter.MeasureRows(first + 1, end, 2);
    }
    const int width = meter.WidthWithFrame();
    return width > 0 ? width + 2 * GridCellEditorMargin : 0;
}

}  // namespace kwv

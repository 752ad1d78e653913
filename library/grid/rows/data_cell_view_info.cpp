#include "library/grid/rows/data_cell_view_info.h"

#include "library/data/storage/value_type.h"
#include "library/editors/description/edit_properties.h"
#include "library/editors/text/text_view.h"
#include "library/grid/columns/table_item.h"
#include "library/grid/data/item_data_binding.h"
#include "library/grid/data/record.h"
#include "library/grid/data/view_data.h"
#include "library/grid/layout/custom_table_view_info.h"
#include "library/grid/layout/table_painter.h"
#include "library/grid/options/options_behavior.h"
#include "library/grid/options/options_selection.h"
#include "library/grid/options/options_view.h"
#include "library/grid/rows/cell_errors.h"
#include "library/grid/rows/records_view_info.h"
#include "library/grid/styles/custom_table_view_styles.h"
#include "library/grid/table/custom_table_controller.h"
#include "library/grid/table/custom_table_view.h"

namespace kwv {

namespace {

// Such a cell of the filter row stays empty. The 0 that a spin editor shows for no value would look like a condition.
bool IsWithoutCondition(const TqvGridTableDataCellViewInfo& cell) {
    const TqvCustomGridRecord& record = cell.GridRecord();
    return record.IsSpecial() && cell.GridView().ViewData().GetRecordKind(record) == TqvGridRecordKind::Filter &&
           record.Value(cell.Item().Index()).IsNull();
}

// The letters that have been typed.
EditSelection SearchMark(const TqvCustomGridTableView& view) {
    const TqvViewParams params = view.Styles().ResolveAttributes(TqvCustomGridTableViewStyles::vsIncSearch);
    return {0, int(view.Controller().IncSearchText().size()), params.TextColor, params.Color};
}

}  // namespace

TqvGridTableDataCellViewInfo::TqvGridTableDataCellViewInfo(TqvCustomGridRecordViewInfo& record_view_info,
                                                           TqvCustomGridTableItem& item)
    : TqvGridTableCellViewInfo(record_view_info), item_(item) {}

TqvGridTableDataCellViewInfo::~TqvGridTableDataCellViewInfo() = default;

// --- what it shows

TqvCustomEditProperties* TqvGridTableDataCellViewInfo::GetProperties() const {
    TqvCustomEditProperties* const properties = item_.GetPropertiesForRecord(&GridRecord());
    StopIfOutdated();
    return properties;
}

Variant TqvGridTableDataCellViewInfo::GetValue() const { return GridRecord().Value(item_.Index()); }

Variant TqvGridTableDataCellViewInfo::GetDisplayValue(const TqvCustomEditProperties& properties) const {
    return properties.UsesDataDisplayText(EditFocus::Unfocused) ? Variant(GridRecord().DisplayText(item_.Index()))
                                                                : GetValue();
}

bool TqvGridTableDataCellViewInfo::IsFocused() const { return item_.Focused() && RecordViewInfo().Focused(); }

bool TqvGridTableDataCellViewInfo::IsIncSearchCell() const { return item_.IncSearching() && GridRecord().IsFocused(); }

bool TqvGridTableDataCellViewInfo::CalculateSelected() const {
    return GridView().DrawsRecordCellSelected(&GridRecord(), &item_, this) && !IsEditing();
}

TqvViewParams TqvGridTableDataCellViewInfo::GetViewParams() {
    return GridView().Styles().GetDataCellParams(&GridRecord(), &item_, Selected());
}

bool TqvGridTableDataCellViewInfo::GetMultiLine() const {
    return RecordViewInfo().RecordsViewInfo().GetItemAutoHeight(item_);
}

TRect TqvGridTableDataCellViewInfo::GetEditViewDataContentOffsets() const {
    return {GridCellEditorMargin, GridCellEditorMargin, GridCellEditorMargin, GridCellEditorMargin};
}

int TqvGridTableDataCellViewInfo::GetMaxLineCount() const { return GridView().OptionsView().CellTextMaxLineCount(); }

// A part of a text is seen to be one. That of a number or a date reads like another number or date.
bool TqvGridTableDataCellViewInfo::ShowEndEllipsis() const {
    const TqvValueType* const type = item_.DataBinding().ValueTypeClass();
    return GridView().OptionsView().CellEndEllipsis() || (type && !type->IsTextType());
}

TRect TqvGridTableDataCellViewInfo::GetVisibleBounds() const {
    return RecordViewInfo().RecordsViewInfo().GetCellAreaBounds(*this);
}

// --- layout

void TqvGridTableDataCellViewInfo::Calculate(int left, int top, int width, int height) {
    TqvGridTableCellViewInfo::Calculate(left, top, width, height);
    if (GridView().ErrorsOfCells().Try(CellErrors::Work::Layout, *this, [this] { LayOutValue(); }))
        return;
    edit_view_info_.reset();
    edit_view_info_class_ = nullptr;
    Text.clear();
}

void TqvGridTableDataCellViewInfo::LayOutValue() {
    TqvCustomEditProperties* const properties = GetProperties();
    if (!properties) {
        edit_view_info_.reset();
        edit_view_info_class_ = nullptr;
        Text = GridRecord().DisplayText(item_.Index());
        return StopIfOutdated();
    }
    if (const EditViewInfoClass needed = properties->GetViewInfoClass(); needed != edit_view_info_class_) {
        edit_view_info_ = properties->CreateViewInfo();
        edit_view_info_class_ = needed;
    }
    CalculateEditViewInfo(*BorrowViewData(*properties), *edit_view_info_);
    const auto* const text = dynamic_cast<const TqvCustomTextEditViewInfo*>(edit_view_info_.get());
    Text = text ? text->Text : QString();
}

std::shared_ptr<TqvCustomEditViewData> TqvGridTableDataCellViewInfo::BorrowViewData(
    TqvCustomEditProperties& properties) {
    std::shared_ptr<TqvCustomEditViewData> view_data = item_.GetEditViewData(properties);
    item_.InitStyle(view_data->Style(), Params, RecordViewInfo().Focused());
    view_data->Data = &GridRecord();
    view_data->Position = {&item_, GridRecord().Index()};
    view_data->IsSelected = Selected();
    view_data->Selection = IsIncSearchCell() ? SearchMark(GridView()) : EditSelection();
    view_data->MaxLineCount = GetMaxLineCount();
    return view_data;
}

void TqvGridTableDataCellViewInfo::CalculateEditViewInfo(TqvCustomEditViewData& view_data,
                                                         TqvCustomEditViewInfo& info) {
    const Variant value = GetDisplayValue(view_data.Properties());
    StopIfOutdated();
    const bool wraps = MultiLine || GetAutoHeight();
    view_data.InplaceBorderExtent = GetEditViewDataContentOffsets();
    view_data.PaintFlags = {};
    view_data.PaintFlags.setFlag(TqvEditPaintOption::MultiLine, wraps);
    view_data.PaintFlags.setFlag(TqvEditPaintOption::EndEllipsis, ShowEndEllipsis());
    if (!wraps)
        view_data.MaxLineCount = 0;
    info.Transparent = HasBackgroundBitmap();

    view_data.EditValueToDrawValue(Canvas(), value, info);
    StopIfOutdated();
    if (auto* const text = IsWithoutCondition(*this) ? dynamic_cast<TqvCustomTextEditViewInfo*>(&info) : nullptr)
        text->Text.clear();
    view_data.ComputeLayout(Canvas(), GetEditViewDataBounds(),
                            mouse_ ? EditMouse{.At = *mouse_, .IsEvent = true} : EditMouse(), info);
}

int TqvGridTableDataCellViewInfo::CalculateHeight() {
    CheckCalculateParams();
    std::optional<int> measured;
    if (item_.CanAutoHeight())
        GridView().ErrorsOfCells().Try(CellErrors::Work::Layout, *this, [&] { measured = MeasureValue(); });
    int height = 0;
    if (measured > 0)
        height = *measured + 2 * GridCellEditorMargin;
    else if (!measured || !KeepsZeroAutoHeight())
        height = item_.CalculateDefaultCellHeight(Canvas(), Params.Font);
    GridView().FireGetCellHeight(GridRecord(), item_, *this, height);
    StopIfOutdated();
    return height;
}

std::optional<int> TqvGridTableDataCellViewInfo::MeasureValue() {
    TqvCustomEditProperties* const properties = GetProperties();
    if (!properties)
        return {};
    const int width = GetTextAreaBounds().Width() + 2 * (GridCellTextOffset - GridCellEditorMargin);
    if (width < 1)
        return 0;
    const std::shared_ptr<TqvCustomEditViewData> view_data = BorrowViewData(*properties);
    const Variant value = GetDisplayValue(*properties);
    StopIfOutdated();
    view_data->InplaceBorderExtent = {};
    view_data->PaintFlags = TqvEditPaintOption::Measuring;
    const TSize size = view_data->GetEditSize(Canvas(), value, {.MaxLineCount = GetMaxLineCount(), .Width = width});
    StopIfOutdated();
    return size.Height;
}

void TqvGridTableDataCellViewInfo::Offset(int dx, int dy) {
    TqvGridTableCellViewInfo::Offset(dx, dy);
    if (edit_view_info_)
        edit_view_info_->Offset(dx, dy);
}

// --- painting

void TqvGridTableDataCellViewInfo::DoPaint(TCanvas& canvas) {
    const auto paint = [&] {
        TqvGridTableCellViewInfo::DoPaint(canvas);
        DrawDataCellFocusRect(canvas);
    };
    if (GridView().ErrorsOfCells().Try(CellErrors::Work::Painting, *this, paint))
        return;
    DrawBackgroundRect(canvas, GetClientBounds());
    DrawBorders(canvas);
}

void TqvGridTableDataCellViewInfo::DrawContent(TCanvas& canvas) {
    if (!edit_view_info_)
        return TqvGridTableCellViewInfo::DrawContent(canvas);
    if (edit_view_info_->Transparent)
        DrawBackground(canvas);
    edit_view_info_->Paint(canvas);
}

void TqvGridTableDataCellViewInfo::DrawDataCellFocusRect(TCanvas& canvas) {
    if (ShowsFocusRect() && IsFocused())
        GridView().Painter().DrawFocusRect(canvas, GetContentBounds(), GridView().OptionsSelection().HideFocusRect());
}

bool TqvGridTableDataCellViewInfo::ShowsFocusRect() const {
    return !GridView().OptionsSelection().InvertSelect() && !IsEditing();
}

bool TqvGridTableDataCellViewInfo::HasCustomDraw() const {
    return item_.OnCustomDrawCell || GridView().OnCustomDrawCell;
}

bool TqvGridTableDataCellViewInfo::CustomDraw(TCanvas& canvas) {
    bool done = false;
    item_.DoCustomDrawCell(canvas, *this, done);
    StopIfOutdated();
    if (!done)
        GridView().FireCustomDrawCell(canvas, *this, done);
    return done;
}

void TqvGridTableDataCellViewInfo::BeforeCustomDraw(TCanvas& canvas) { ApplyStyleAttributes(canvas, SaveParams()); }

void TqvGridTableDataCellViewInfo::AfterCustomDraw(TCanvas& canvas) {
    RestoreParams({Params.Bitmap, canvas.Brush.Color, canvas.Font, canvas.Font.Color});
}

TqvViewParams TqvGridTableDataCellViewInfo::SaveParams() const {
    if (!edit_view_info_)
        return Params;
    return {Params.Bitmap, edit_view_info_->BackgroundColor, edit_view_info_->Font, edit_view_info_->TextColor};
}

void TqvGridTableDataCellViewInfo::RestoreParams(const TqvViewParams& params) {
    if (!edit_view_info_)
        return TqvGridTableCellViewInfo::RestoreParams(params);
    edit_view_info_->SetBackgroundColor(params.Color);
    edit_view_info_->Font = params.Font;
    edit_view_info_->TextColor = params.TextColor;
}

// --- mouse. What opens the editor stands in editing/cell_editing.cpp.

void TqvGridTableDataCellViewInfo::InitHitTest(TqvGridHitTest& hit) {
    TqvGridTableCellViewInfo::InitHitTest(hit);
    hit.Item = item_;
}

// --- hints

bool TqvGridTableDataCellViewInfo::UsesCellHints() const { return GridView().OptionsBehavior().CellHints(); }
bool TqvGridTableDataCellViewInfo::HasCellHintHandler() const { return bool(item_.OnGetCellHint); }

std::optional<TqvGridCellHint> TqvGridTableDataCellViewInfo::FindOwnHint(TPoint at) {
    if (UsesBaseHint() || !edit_view_info_)
        return TqvGridTableCellViewInfo::NeedsHint(at);
    const std::optional<EditHint> hint = edit_view_info_->GetHintInfoEx(Canvas(), at, GetHintClipBounds());
    if (!hint)
        return {};
    return TqvGridCellHint{hint->Text, hint->Rect, hint->IsMultiLine};
}

std::optional<TqvGridCellHint> TqvGridTableDataCellViewInfo::NeedsHint(TPoint at) {
    const std::optional<TqvGridCellHint> own = UsesCellHints() ? FindOwnHint(at) : std::nullopt;
    if (!HasCellHintHandler() || (!own && !IsHintPoint(at)))
        return own;
    TqvGridCellHint hint = own.value_or(TqvGridCellHint{{}, GetHintTextRect(at), false});
    item_.DoGetCellHint(GridRecord(), *this, at, hint.Text, hint.IsMultiLine, hint.TextRect);
    if (hint.Text.isEmpty())
        return {};
    return hint;
}

}  // namespace kwv

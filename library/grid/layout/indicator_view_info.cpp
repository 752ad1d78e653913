#include "library/grid/layout/indicator_view_info.h"

#include "library/foundation/look/painter.h"
#include "library/grid/customize/customization_popup.h"
#include "library/grid/data/view_data.h"
#include "library/grid/layout/footer_view_info.h"
#include "library/grid/layout/header_view_info.h"
#include "library/grid/layout/table_view_info.h"
#include "library/grid/options/background_bitmaps.h"
#include "library/grid/options/options_customize.h"
#include "library/grid/options/options_selection.h"
#include "library/grid/options/options_view.h"
#include "library/grid/rows/row_view_info.h"
#include "library/grid/rows/rows_view_info.h"
#include "library/grid/styles/table_view_styles.h"
#include "library/grid/table/table_controller.h"
#include "library/grid/table/table_view.h"
#include "library/grid/view/grid_strings.h"

namespace kwv {

// --- every cell

TqvCustomGridIndicatorItemViewInfo::TqvCustomGridIndicatorItemViewInfo(TqvGridTableViewInfo& view_info)
    : TqvCustomGridViewCellViewInfo(view_info) {}

TqvGridTableViewInfo& TqvCustomGridIndicatorItemViewInfo::GridViewInfo() const {
    return static_cast<TqvGridTableViewInfo&>(TqvCustomGridViewCellViewInfo::GridViewInfo());
}

TqvGridTableView& TqvCustomGridIndicatorItemViewInfo::GridView() const { return GridViewInfo().GridView(); }

TqvViewParams TqvCustomGridIndicatorItemViewInfo::GetViewParams() {
    return GridView().Styles().ResolveAttributes(TqvGridTableViewStyles::vsIndicator);
}

PaintsBackground TqvCustomGridIndicatorItemViewInfo::BitmapPainter() {
    return [this](TCanvas& canvas, const TRect& rect) { return DrawBackgroundBitmap(canvas, rect); };
}

bool TqvCustomGridIndicatorItemViewInfo::HasCustomDraw() const { return bool(GridView().OnCustomDrawIndicatorCell); }

bool TqvCustomGridIndicatorItemViewInfo::CustomDraw(TCanvas& canvas) {
    bool done = false;
    GridView().DoCustomDrawIndicatorCell(canvas, *this, done);
    return done;
}

// --- beside the header

bool TqvGridIndicatorHeaderItemViewInfo::IsColumnsQuickCustomization() const {
    return GridView().OptionsCustomize().ColumnsQuickCustomization();
}

TqvViewParams TqvGridIndicatorHeaderItemViewInfo::GetViewParams() {
    return GridView().Styles().GetHeaderParams(nullptr);
}

QString TqvGridIndicatorHeaderItemViewInfo::GetText() { return GridString("sqvGridColumnsQuickCustomizationHint"); }

const TBitmap* TqvGridIndicatorHeaderItemViewInfo::GetBackgroundBitmap() const {
    return GridViewInfo().HeaderViewInfo().GetItemsBackgroundBitmap();
}

void TqvGridIndicatorHeaderItemViewInfo::DrawContent(TCanvas& canvas) {
    const TextCell face{.Rect = Bounds(),
                        .TextRect = Bounds(),
                        .State = GetButtonState(),
                        .TextColor = clNone,
                        .Color = Params.Color,
                        .OnBackground = BitmapPainter()};
    LookAndFeelPainter().DrawHeaderCell(canvas, {face, Sides::Right});
    if (IsColumnsQuickCustomization())
        DrawQuickCustomizationMark(canvas);
    if (GetState() == TqvGridCellState::Pressed)
        LookAndFeelPainter().DrawHeaderPressedEffect(canvas, Bounds());
}

void TqvGridIndicatorHeaderItemViewInfo::DrawQuickCustomizationMark(TCanvas& canvas) {
    LookAndFeelPainter().DrawIndicatorCustomizeGlyph(canvas, Bounds(), Params.TextColor);
}

TqvCustomGridPopup* TqvGridIndicatorHeaderItemViewInfo::GetPopup() {
    return &GridView().Controller().GetItemsCustomizationPopup();
}

TqvCustomGridPopup* TqvGridIndicatorHeaderItemViewInfo::FindPopup() const {
    return GridView().Controller().FindItemsCustomizationPopup();
}

// --- beside a row

TqvGridIndicatorRowItemViewInfo::TqvGridIndicatorRowItemViewInfo(TqvGridTableViewInfo& view_info,
                                                                 TqvCustomGridRowViewInfo& row)
    : TqvCustomGridIndicatorItemViewInfo(view_info), row_(row) {}

TqvCustomGridRowViewInfo* TqvGridIndicatorRowItemViewInfo::RowViewInfo() const { return row_.Get(); }

TqvCustomGridRecord* TqvGridIndicatorRowItemViewInfo::GridRecord() const {
    return row_ ? &row_->GridRecord() : nullptr;
}

const TBitmap* TqvGridIndicatorRowItemViewInfo::GetBackgroundBitmap() const {
    return GridView().BackgroundBitmaps().GetBitmap(TqvGridTableBackgroundBitmaps::bbIndicator);
}

IndicatorGlyph TqvGridIndicatorRowItemViewInfo::GetIndicatorKind() const {
    const TqvCustomGridRecord* const record = GridRecord();
    if (!record)
        return IndicatorGlyph::None;
    if (const TqvGridRecordKind kind = GridView().ViewData().GetRecordKind(*record); kind != TqvGridRecordKind::Normal)
        return kind == TqvGridRecordKind::Filter ? IndicatorGlyph::Filter : IndicatorGlyph::Insert;
    const TqvCustomDataController& data = GridView().DataController();
    if (data.IsEditing() && record->IsData() && record->RecordIndex() == data.GetEditingRecordIndex())
        return data.GetEditState().testFlag(TqvDataEditState::Inserting) ? IndicatorGlyph::Insert
                                                                         : IndicatorGlyph::Edit;
    if (GridView().OptionsSelection().MultiSelect() && record->Selected())
        return record->IsFocused() ? IndicatorGlyph::MultiArrow : IndicatorGlyph::MultiDot;
    return record->IsFocused() ? IndicatorGlyph::Arrow : IndicatorGlyph::None;
}

void TqvGridIndicatorRowItemViewInfo::DrawContent(TCanvas& canvas) {
    LookAndFeelPainter().DrawIndicatorCell(canvas, Bounds(), GetIndicatorKind(), Params.Color, BitmapPainter());
}

void TqvGridIndicatorRowItemViewInfo::InitHitTest(TqvGridHitTest& hit) {
    TqvCustomGridIndicatorItemViewInfo::InitHitTest(hit);
    if (row_)
        row_->SetRecordOf(hit);
    hit.MultiSelect = GridView().OptionsSelection().MultiSelect();
    // A press here is the row's to handle.
    if (hit.Code == TqvGridHitCode::RowIndicator)
        hit.Cell = row_.Get();
}

TRect TqvGridIndicatorRowItemViewInfo::GetSizingEdgeBounds() const {
    constexpr int Reach = 4;
    const TRect& own = Bounds();
    return row_ && row_->CanSize() ? TRect{own.Left, own.Bottom - Reach, own.Right, own.Bottom + Reach} : TRect{};
}

std::optional<TqvGridHitTest> TqvGridIndicatorRowItemViewInfo::GetHitTest(TPoint at) {
    if (IsDestroying() || !GetSizingEdgeBounds().Contains(at))
        return TqvCustomGridIndicatorItemViewInfo::GetHitTest(at);
    TqvGridHitTest hit = GridViewInfo().MakeHitTest(TqvGridHitCode::RowSizingEdge, at);
    InitHitTest(hit);
    return hit;
}

bool TqvGridIndicatorRowItemViewInfo::MouseDown(const TqvGridHitTest& hit, MouseButton button, ShiftState shift) {
    const bool is_double_click = button == MouseButton::Left && shift.testFlag(Shift::Double);
    if (!is_double_click || hit.Code != TqvGridHitCode::RowSizingEdge || !row_)
        return TqvCustomGridIndicatorItemViewInfo::MouseDown(hit, button, shift);
    row_->SetSizingHeight(0);
    return true;
}

// --- beside the footer

SideSet TqvGridIndicatorFooterItemViewInfo::GetBorders() const { return LookAndFeelPainter().FooterBorderSides(); }

int TqvGridIndicatorFooterItemViewInfo::GetBorderWidth(Sides side) const {
    const TqvGridFooterViewInfo& footer = GridViewInfo().FooterViewInfo();
    return footer.GetBorderWidth(side) + (side == Sides::Top ? footer.GetSeparatorWidth() : 0);
}

const TBitmap* TqvGridIndicatorFooterItemViewInfo::GetBackgroundBitmap() const {
    return GridViewInfo().FooterViewInfo().GetBackgroundBitmap();
}

void TqvGridIndicatorFooterItemViewInfo::DrawBorders(TCanvas& canvas) {
    GridViewInfo().FooterViewInfo().DrawFrame(canvas, Bounds());
}

void TqvGridIndicatorFooterItemViewInfo::DrawContent(TCanvas& canvas) {
    const TqvLookAndFeel* const look = GridView().LookAndFeel();
    const TqvCustomLookAndFeelPainter* const painter = look ? look->AddedPainter() : nullptr;
    if (!painter)
        return TqvCustomGridIndicatorItemViewInfo::DrawContent(canvas);
    const TextCell face{.Rect = Bounds(), .TextRect = Bounds(), .Color = Params.Color};
    painter->DrawHeaderCell(canvas, {face, Sides::None, Sides::None});
}

// --- the column

TqvGridIndicatorViewInfo::TqvGridIndicatorViewInfo(TqvGridTableViewInfo& view_info)
    : TqvCustomGridViewCellViewInfo(view_info) {}

void TqvGridIndicatorViewInfo::ForEachPart(const PartVisit& visit) const {
    for (const auto& item : items_)
        visit(*item);
}

TqvGridTableViewInfo& TqvGridIndicatorViewInfo::GridViewInfo() const {
    return static_cast<TqvGridTableViewInfo&>(TqvCustomGridViewCellViewInfo::GridViewInfo());
}

TqvGridTableView& TqvGridIndicatorViewInfo::GridView() const { return GridViewInfo().GridView(); }

// The button for choosing the columns needs it too.
bool TqvGridIndicatorViewInfo::GetVisible() const {
    return GridView().OptionsView().Indicator() || GridView().OptionsCustomize().ColumnsQuickCustomization();
}

int TqvGridIndicatorViewInfo::Width() const { return GetVisible() ? GridView().OptionsView().IndicatorWidth() : 0; }

int TqvGridIndicatorViewInfo::CalculateHeight() {
    return std::max(GridViewInfo().GetRecordsAreaBoundsWithParts().Height(), 0);
}

const TBitmap* TqvGridIndicatorViewInfo::GetBackgroundBitmap() const { return GridViewInfo().GetBackgroundBitmap(); }

TqvViewParams TqvGridIndicatorViewInfo::GetViewParams() {
    TqvViewParams params;
    params.Color = GridViewInfo().GetBackgroundColor();
    return params;
}

LatePtr<TqvCustomGridIndicatorItemViewInfo> TqvGridIndicatorViewInfo::CreateHeaderItem() {
    return MakeLate<TqvGridIndicatorHeaderItemViewInfo>(GridViewInfo());
}

LatePtr<TqvCustomGridIndicatorItemViewInfo> TqvGridIndicatorViewInfo::CreateFooterItem() {
    return MakeLate<TqvGridIndicatorFooterItemViewInfo>(GridViewInfo());
}

LatePtr<TqvCustomGridIndicatorItemViewInfo> TqvGridIndicatorViewInfo::CreateRowItem(TqvCustomGridRowViewInfo& row) {
    return MakeLate<TqvGridIndicatorRowItemViewInfo>(GridViewInfo(), row);
}

void TqvGridIndicatorViewInfo::Calculate(int left, int top, int width, int height) {
    TqvCustomGridViewCellViewInfo::Calculate(left, top, width, height);
    items_.clear();
    if (const int header = GridViewInfo().HeaderViewInfo().PartHeight(); header > 0)
        AddItemAt(Bounds().Top, header, CreateHeaderItem());
    if (const int footer = GridViewInfo().FooterViewInfo().PartHeight(); footer > 0)
        AddItemAt(Bounds().Bottom - footer, footer, CreateFooterItem());
    first_row_item_ = items_.size();
    CalculateRowItems();
}

void TqvGridIndicatorViewInfo::CalculateRowItems() {
    items_.resize(first_row_item_);
    const TqvGridRowsViewInfo& rows = GridViewInfo().RecordsViewInfo();
    const auto add = [this](TqvCustomGridRowViewInfo& row) {
        AddItemAt(row.Bounds().Top, row.Bounds().Height(), CreateRowItem(row));
    };
    for (TqvCustomGridRowViewInfo* const row : rows.SpecialRows())
        add(*row);
    for (int position = 0; position < rows.Count(); ++position)
        add(rows.Item(position));
}

void TqvGridIndicatorViewInfo::AddItemAt(int top, int height, LatePtr<TqvCustomGridIndicatorItemViewInfo> item) {
    items_.emplace_back(std::move(item))->Calculate(Bounds().Left, top, Bounds().Width(), height);
}

TRect TqvGridIndicatorViewInfo::GetRowItemBounds(const TqvCustomGridRowViewInfo& row) const {
    return IsCalculated() ? TRect{Bounds().Left, row.Bounds().Top, Bounds().Right, row.Bounds().Bottom} : TRect{};
}

void TqvGridIndicatorViewInfo::DrawContent(TCanvas& canvas) {
    const SavedState saved(canvas);
    canvas.IntersectClip(Bounds());
    const bool items_first = LookAndFeelPainter().PaintsIndicatorItemsFirst();
    if (items_first)
        DrawItems(canvas);
    TqvCustomGridViewCellViewInfo::DrawContent(canvas);
    if (!items_first)
        DrawItems(canvas);
}

// By index: a handler may scroll. A glyph may be larger than its cell.
void TqvGridIndicatorViewInfo::DrawItems(TCanvas& canvas) {
    for (std::size_t index = 0; index < items_.size(); ++index) {
        TqvCustomGridIndicatorItemViewInfo& item = *items_[index];
        if (!canvas.IsVisible(item.Bounds()))
            continue;
        {
            const SavedState saved(canvas);
            canvas.IntersectClip(item.Bounds());
            item.Paint(canvas);
        }
        canvas.ExcludeClip(item.Bounds());
    }
}

std::optional<TqvGridHitTest> TqvGridIndicatorViewInfo::GetHitTest(TPoint at) {
    if (!ContainsPoint(at))
        return {};
    for (const auto& item : items_)
        if (auto hit = item->GetHitTest(at))
            return hit;
    return TqvCustomGridViewCellViewInfo::GetHitTest(at);
}

}  // namespace kwv

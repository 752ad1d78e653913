#include "library/grid/layout/column_header_view_info.h"

#include "library/base/auto_widths.h"
#include "library/base/geometry.h"
#include "library/foundation/drawing/glyphs.h"
#include "library/foundation/look/painter.h"
#include "library/grid/columns/column.h"
#include "library/grid/filter/filter_button_view_info.h"
#include "library/grid/layout/header_view_info.h"
#include "library/grid/layout/table_view_info.h"
#include "library/grid/options/item_options.h"
#include "library/grid/options/options_behavior.h"
#include "library/grid/options/options_view.h"
#include "library/grid/styles/item_styles.h"
#include "library/grid/table/table_controller.h"
#include "library/grid/table/table_view.h"

#include <limits>

namespace kwv {

namespace {

// The sizing edge reaches so far to each side of the header's right border.
constexpr int SizingEdgeReach = 4;
// The room between the caption and an area beside it.
constexpr int AreaGap = 2;

}  // namespace

TqvGridColumnHeaderViewInfo::TqvGridColumnHeaderViewInfo(TqvGridColumnContainerViewInfo& container,
                                                         TqvGridColumn& column)
    : TqvCustomGridViewCellViewInfo(container.GridViewInfo()), container_(container), column_(&column),
      indent_(container.GetColumnIndent(column)) {}

TqvGridColumnHeaderViewInfo::~TqvGridColumnHeaderViewInfo() = default;

void TqvGridColumnHeaderViewInfo::Initialize() {
    TqvCustomGridViewCellViewInfo::Initialize();
    if (HasFilterButton())
        filter_button_ = CreateFilterButton();
}

void TqvGridColumnHeaderViewInfo::ForEachPart(const PartVisit& visit) const {
    if (filter_button_)
        visit(*filter_button_);
}

TqvGridTableViewInfo& TqvGridColumnHeaderViewInfo::GridViewInfo() const { return container_.GridViewInfo(); }
TqvGridTableView& TqvGridColumnHeaderViewInfo::GridView() const { return container_.GridView(); }

// --- params

void TqvGridColumnHeaderViewInfo::CalculateParams() {
    neighbours_ = container_.GetItemNeighbours(Column());
    TqvCustomGridViewCellViewInfo::CalculateParams();
    // A text that wraps is measured in its area before the header has a place.
    if (MultiLine)
        CalculateTextAreaBounds();
}

QString TqvGridColumnHeaderViewInfo::GetCaption() const { return Column().GetVisibleCaption(); }
QString TqvGridColumnHeaderViewInfo::GetText() { return Column().Options().ShowCaption() ? GetCaption() : QString(); }
Alignment TqvGridColumnHeaderViewInfo::GetAlignmentHorz() const { return Column().HeaderAlignmentHorz(); }
VerticalAlignment TqvGridColumnHeaderViewInfo::GetAlignmentVert() const { return Column().HeaderAlignmentVert(); }
TqvViewParams TqvGridColumnHeaderViewInfo::GetViewParams() { return Column().Styles().GetHeaderParams(); }
SideSet TqvGridColumnHeaderViewInfo::GetBorders() const { return LookAndFeelPainter().HeaderBorderSides(neighbours_); }
int TqvGridColumnHeaderViewInfo::GetBorderWidth(Sides) const { return container_.GetItemBorderWidth(); }
bool TqvGridColumnHeaderViewInfo::GetMultiLine() const { return container_.GetItemMultiLine(); }
bool TqvGridColumnHeaderViewInfo::ShowEndEllipsis() const { return GridView().OptionsView().HeaderEndEllipsis(); }
bool TqvGridColumnHeaderViewInfo::HasHint() const { return GridView().OptionsBehavior().ColumnHeaderHints(); }

bool TqvGridColumnHeaderViewInfo::GetMultiLinePainting() const {
    return MultiLine || container_.GetItemMultiLinePainting();
}

const TBitmap* TqvGridColumnHeaderViewInfo::GetBackgroundBitmap() const {
    return GridViewInfo().HeaderViewInfo().GetItemsBackgroundBitmap();
}

// --- its place

// A header whose look leaves out a border gets it all the same, over that of its neighbour. So it has a whole frame
// wherever it is painted alone.
void TqvGridColumnHeaderViewInfo::Calculate(int left, int top, int width, int height) {
    CheckCalculateParams();
    if (width == OwnSize)
        width = CalculateWidth();
    if (height == OwnSize)
        height = container_.ItemHeight();
    const auto overlap_at = [own = GetBorders(), this](Sides side) {
        return own.testFlag(side) ? 0 : GetBorderWidth(side);
    };
    overlap_ = {overlap_at(Sides::Left), overlap_at(Sides::Top)};
    Borders = Sides::All;
    TqvCustomGridViewCellViewInfo::Calculate(left - overlap_.X, top - overlap_.Y, width + overlap_.X,
                                             height + overlap_.Y);
    CalculateVisibility();
    if (filter_button_)
        filter_button_->AdoptPopup();
    PlaceAreas();
    // The press on that button may end an edit, and so have the header made anew before it gets here.
    if (filter_button_ && !filter_button_->GetVisible() && IsMouseAtFilterButton())
        SetState(TqvGridCellState::Hot);
}

bool TqvGridColumnHeaderViewInfo::IsMouseAtFilterButton() const {
    const TPoint mouse = GridViewInfo().MousePos();
    if (!ContainsPoint(mouse) || !GridViewInfo().CanUpdateSiteVisibility())
        return false;
    TRect place = TqvCustomGridViewCellViewInfo::GetTextAreaBounds();
    place.Left = place.Right - LookAndFeelPainter().FilterDropDownButtonExtent().Width;
    return place.Contains(mouse);
}

void TqvGridColumnHeaderViewInfo::CalculateVisibility() {
    const std::optional<TRect> limit = container_.GetItemVisibleBounds();
    const TRect area = GetAreaBounds();
    SetVisible(!limit || (area.Left < limit->Right && area.Right > limit->Left));
}

void TqvGridColumnHeaderViewInfo::Offset(int dx, int dy) {
    for (TRect* const rect : {&text_area_, &filter_button_bounds_, &sorting_mark_, &glyph_})
        *rect = rect->MovedBy(dx, dy);
    // After these: a pressed filter button that goes has them placed anew.
    TqvCustomGridViewCellViewInfo::Offset(dx, dy);
    CalculateVisibility();
}

TRect TqvGridColumnHeaderViewInfo::GetAreaBounds() const {
    return RectInsideMargins(Bounds(), {overlap_.X, overlap_.Y, 0, 0});
}

TRect TqvGridColumnHeaderViewInfo::GetVisibleBounds() const {
    return container_.GetItemVisibleBounds().value_or(TRect{});
}

// --- the areas beside the caption

bool TqvGridColumnHeaderViewInfo::HasSortingMark() const { return Column().SortOrder() != TqvDataSortOrder::None; }
bool TqvGridColumnHeaderViewInfo::HasGlyph() const { return !Column().HeaderGlyph().IsEmpty(); }

bool TqvGridColumnHeaderViewInfo::HasFilterButton() const { return Column().CanFilter(TqvGridColumn::FilterBy::Popup); }

LatePtr<TqvGridColumnHeaderFilterButtonViewInfo> TqvGridColumnHeaderViewInfo::CreateFilterButton() {
    return MakeLate<TqvGridColumnHeaderFilterButtonViewInfo>(*this);
}

void TqvGridColumnHeaderViewInfo::FilterButtonVisibilityChanged() {
    if (IsDestroying() || !IsCalculated())
        return;
    GridViewInfo().UpdateMousePos();
    PlaceAreas();
    Invalidate();
}

void TqvGridColumnHeaderViewInfo::PlaceAreas() {
    CalculateTextAreaBounds();
    if (filter_button_ && filter_button_->GetVisible())
        filter_button_->CalculateFromBounds(filter_button_bounds_);
}

std::vector<TqvGridColumnHeaderViewInfo::Area> TqvGridColumnHeaderViewInfo::GetAreas() {
    std::vector<Area> areas;
    if (filter_button_ && (filter_button_->GetVisible() || ReservesFilterButtonSpace()))
        areas.push_back({.Size = LookAndFeelPainter().FilterDropDownButtonExtent(), .Bounds = &filter_button_bounds_});
    if (HasSortingMark())
        areas.push_back({.Size = LookAndFeelPainter().SortMarkAreaExtent(), .Bounds = &sorting_mark_});
    if (const TqvGridColumn& column = Column(); HasGlyph())
        areas.push_back({.Size = {column.HeaderGlyph().Width(), column.HeaderGlyph().Height()},
                         .Horz = column.HeaderGlyphAlignmentHorz(),
                         .Vert = column.HeaderGlyphAlignmentVert(),
                         .Bounds = &glyph_});
    return areas;
}

int TqvGridColumnHeaderViewInfo::GapBeside(const std::vector<Area>& areas, Alignment side) const {
    return !Text.isEmpty() && std::ranges::count(areas, side, &Area::Horz) > 0 ? AreaGap : 0;
}

void TqvGridColumnHeaderViewInfo::CalculateTextAreaBounds() {
    text_area_ = TqvCustomGridViewCellViewInfo::GetTextAreaBounds();
    filter_button_bounds_ = sorting_mark_ = glyph_ = {};
    const std::vector<Area> areas = GetAreas();
    for (const Area& area : areas)
        *area.Bounds = PlaceArea(area);
    text_area_.Left += GapBeside(areas, Alignment::Left);
    text_area_.Right -= GapBeside(areas, Alignment::Right);
}

// It takes its room from the text area. In the middle it joins a centred caption, unless they stand at opposite edges.
TRect TqvGridColumnHeaderViewInfo::PlaceArea(const Area& area) {
    const TRect room = text_area_;
    const int width = area.Size.Width, height = area.Size.Height != 0 ? area.Size.Height : room.Height();
    TRect place = RectFromBounds(room.Left + AlignedStart(area.Horz, room.Width(), width),
                                 room.Top + AlignedStart(Alignment(area.Vert), room.Height(), height), width, height);
    const bool is_opposite = area.Vert != AlignmentVert && area.Vert != VerticalAlignment::Center &&
                             AlignmentVert != VerticalAlignment::Center;
    if (area.Horz == Alignment::Left) {
        text_area_.Left = place.Right;
    } else if (area.Horz == Alignment::Right) {
        text_area_.Right = place.Left;
    } else if (AlignmentHorz == Alignment::Center && !is_opposite) {
        const int text_width = TextWidthWithOffset();
        place = place.MovedBy(room.Left + std::max(room.Width() - width - text_width, 0) / 2 - place.Left, 0);
        text_area_.Left = place.Right;
        text_area_.Right = std::min(room.Right, place.Right + text_width);
    }
    return place;
}

// --- its size

int TqvGridColumnHeaderViewInfo::CalculateWidth() {
    if (!width_)
        width_ = container_.GetColumnWidth(Column());
    return *width_;
}

void TqvGridColumnHeaderViewInfo::SetWidth(int value) {
    TqvCustomGridViewCellViewInfo::SetWidth(value + overlap_.X);
    width_ = value;
}

int TqvGridColumnHeaderViewInfo::GetRealWidth() const { return GetAreaBounds().Width() - indent_; }

int TqvGridColumnHeaderViewInfo::GetCellHeight(int text_height) const {
    return TqvCustomGridViewCellViewInfo::GetCellHeight(text_height) + 2 * container_.GetItemBorderWidth();
}

int TqvGridColumnHeaderViewInfo::GetBestFitWidth() {
    int width = TqvCustomGridViewCellViewInfo::GetBestFitWidth() - overlap_.X;
    const std::vector<Area> areas = GetAreas();
    for (const Area& area : areas)
        width += area.Size.Width;
    return width + GapBeside(areas, Alignment::Left) + GapBeside(areas, Alignment::Right);
}

int TqvGridColumnHeaderViewInfo::GetMinWidth() {
    return Column().IsWidthFixedNow() ? CalculateWidth() : container_.GetColumnMinWidth(Column());
}

// The headers at its right give way. Those at its left do so only for the last one.
int TqvGridColumnHeaderViewInfo::GetMaxWidth() {
    if (!GridViewInfo().HeaderViewInfo().IsAutoWidth())
        return std::numeric_limits<int>::max();
    int room = GridViewInfo().GetContentWidth();
    bool gives_way = container_.Count() > 0 && container_.Items().back().get() == this;
    for (const auto& other : container_.Items()) {
        if (other.get() == this)
            gives_way = true;
        else
            room -= gives_way ? other->GetMinWidth() : other->CalculateWidth();
    }
    return std::max(room, GetMinWidth());
}

int TqvGridColumnHeaderViewInfo::CheckWidth(int value) { return std::clamp(value, GetMinWidth(), GetMaxWidth()); }

TqvAutoWidthItem TqvGridColumnHeaderViewInfo::GetAutoWidthItem() {
    return {.BaseWidth = CalculateWidth(), .MinimumWidth = GetMinWidth(), .IsFixed = Column().IsWidthFixedNow()};
}

// --- painting

bool TqvGridColumnHeaderViewInfo::IsPressed() const {
    return GetState() == TqvGridCellState::Pressed || GridView().Controller().HeaderPressedColumn() == column_;
}

TextCell TqvGridColumnHeaderViewInfo::AsTextCell() {
    return {.Rect = Bounds(),
            .TextRect = GetTextAreaBounds(),
            .Text = GetDisplayText(),
            .Font = Params.Font,
            .TextColor = Params.TextColor,
            .Color = Params.Color,
            .Horz = AlignmentHorz,
            .Vert = AlignmentVert,
            .MultiLine = MultiLinePainting,
            .EndEllipsis = ShowEndEllipsis(),
            .OnBackground = [this](TCanvas& canvas, const TRect& rect) { return DrawBackgroundBitmap(canvas, rect); }};
}

// On another canvas than the site's, as in a drag image, it is neither hot nor pressed.
void TqvGridColumnHeaderViewInfo::DoPaint(TCanvas& canvas) {
    TqvCustomGridViewCellViewInfo::DoPaint(canvas);
    if (IsPressed() && IsOwnCanvas(canvas))
        DrawPressed(canvas);
}

void TqvGridColumnHeaderViewInfo::DrawContent(TCanvas& canvas) {
    HeaderCell cell{AsTextCell(), neighbours_, Borders, Column().IsMostRight()};
    if (IsOwnCanvas(canvas))
        cell.State = IsPressed() ? TqvButtonState::Pressed : GetButtonState();
    LookAndFeelPainter().DrawHeaderCell(canvas, cell);
    DrawAreas(canvas);
}

// A header may be narrower or lower than its areas.
void TqvGridColumnHeaderViewInfo::DrawAreas(TCanvas& canvas) {
    if (filter_button_bounds_.IsEmpty() && sorting_mark_.IsEmpty() && glyph_.IsEmpty())
        return;
    const SavedState saved(canvas);
    canvas.IntersectClip(Bounds());
    if (filter_button_)
        filter_button_->Paint(canvas);
    if (!sorting_mark_.IsEmpty())
        LookAndFeelPainter().DrawSortMark(canvas, sorting_mark_, Column().SortOrder() == TqvDataSortOrder::Ascending);
    if (!glyph_.IsEmpty())
        DrawGlyphOrImage(canvas, glyph_, Column().HeaderGlyph());
}

void TqvGridColumnHeaderViewInfo::DrawPressed(TCanvas& canvas) {
    LookAndFeelPainter().DrawHeaderPressedEffect(canvas, Bounds());
}

bool TqvGridColumnHeaderViewInfo::HasCustomDraw() const {
    return Column().OnCustomDrawHeader || GridView().OnCustomDrawColumnHeader;
}

bool TqvGridColumnHeaderViewInfo::CustomDraw(TCanvas& canvas) {
    bool done = false;
    Column().DoCustomDrawHeader(canvas, *this, done);
    StopIfOutdated();
    if (!done)
        GridView().DoCustomDrawColumnHeader(canvas, *this, done);
    return done;
}

// --- the mouse

bool TqvGridColumnHeaderViewInfo::HasHorzSizingEdge() const {
    return container_.GetKind() == TqvGridItemContainerKind::Header && Column().CanHorzSize();
}

TRect TqvGridColumnHeaderViewInfo::GetHorzSizingEdgeBounds() const {
    const TRect& own = Bounds();
    return HasHorzSizingEdge() ? TRect{own.Right - SizingEdgeReach, own.Top, own.Right + SizingEdgeReach, own.Bottom}
                               : TRect{};
}

std::optional<TqvGridHitTest> TqvGridColumnHeaderViewInfo::GetHitTest(TPoint at) {
    if (IsDestroying() || !GetVisible())
        return {};
    if (!GetHorzSizingEdgeBounds().Contains(at)) {
        const std::optional<TqvGridHitTest> on_button = filter_button_ ? filter_button_->GetHitTest(at) : std::nullopt;
        return on_button ? on_button : TqvCustomGridViewCellViewInfo::GetHitTest(at);
    }
    TqvGridHitTest hit = GridViewInfo().MakeHitTest(TqvGridHitCode::ColumnHeaderHorzSizingEdge, at);
    InitHitTest(hit);
    return hit;
}

void TqvGridColumnHeaderViewInfo::InitHitTest(TqvGridHitTest& hit) {
    TqvCustomGridViewCellViewInfo::InitHitTest(hit);
    hit.ContainerKind = container_.GetKind();
    hit.Item = column_;
}

bool TqvGridColumnHeaderViewInfo::IsOwnHitTest(const TqvGridHitTest& hit) const {
    return TqvCustomGridViewCellViewInfo::IsOwnHitTest(hit) && hit.Item == column_ &&
           hit.ContainerKind == container_.GetKind();
}

bool TqvGridColumnHeaderViewInfo::IsPressable() const {
    return LookAndFeelPainter().HeadersHotTrack() || (filter_button_ && !filter_button_->AlwaysVisible());
}

void TqvGridColumnHeaderViewInfo::StateChanged(TqvGridCellState previous) {
    if (filter_button_ && filter_button_->GetVisible() == filter_button_bounds_.IsEmpty())
        FilterButtonVisibilityChanged();
    TqvCustomGridViewCellViewInfo::StateChanged(previous);
}

TPersistent* TqvGridColumnHeaderViewInfo::DesignObject() const { return CanPress() ? column_ : nullptr; }

bool TqvGridColumnHeaderViewInfo::MouseDown(const TqvGridHitTest& hit, MouseButton button, ShiftState shift) {
    const bool is_handled = TqvCustomGridViewCellViewInfo::MouseDown(hit, button, shift);
    if (IsDestroying() || button != MouseButton::Left)
        return is_handled;
    const bool is_double = shift.testFlag(Shift::Double);
    if (hit.Code == TqvGridHitCode::ColumnHeaderHorzSizingEdge) {
        if (is_double)
            Column().ApplyBestFit({.CheckSizingAbility = true, .FireEvents = true});
        return is_double;
    }
    if (is_double || !CanPress() || GridView().IsDesigning())
        return is_handled;
    GridView().Controller().SetHeaderPressedColumn(column_);
    Column().DoHeaderClick();
    return true;
}

}  // namespace kwv

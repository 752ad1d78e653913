#include "library/pagecontrol/painters/tab_painter.h"

#include "library/foundation/drawing/parent_background.h"
#include "library/pagecontrol/painters/tab_content.h"
#include "library/pagecontrol/painters/tab_sides.h"
#include "library/pagecontrol/tab_control.h"
#include "platform/drawing/text.h"

namespace kwv {
namespace {

TRect Normalized(const TRect& rect) {
    return {rect.Left, rect.Top, std::max(rect.Left, rect.Right), std::max(rect.Top, rect.Bottom)};
}

std::optional<TColor> OwnColorOf(const TControl* page) {
    return page && !page->ParentColor() ? std::optional(page->Color()) : std::nullopt;
}

// The content of a button moves down and to the right when it is pressed, whichever way it reads.
TabMargins AsButton(TabMargins margins, bool is_down, Rotation direction, bool has_images) {
    const int across = is_down != (direction == Rotation::Right) ? 1 : 0;
    const int along = !is_down ? 0 : direction == Rotation::Left ? -1 : 1;
    const int with_caption = along + (has_images && direction == Rotation::Left ? 1 : 0);
    margins.Image = margins.Image.Shifted(across);
    margins.Text = margins.Text.Shifted(across);
    margins.ImageOnly = margins.ImageOnly.Shifted(along);
    margins.Content = margins.Content.Shifted(with_caption);
    margins.MinContent = margins.MinContent.Shifted(with_caption);
    return margins;
}

}  // namespace

// --- the control, as painters see it

const TqvLookAndFeel& TqvPCCustomPainter::LookAndFeel() const { return control_.LookAndFeel(); }
TqvTabPosition TqvPCCustomPainter::TabPosition() const { return control_.TabPosition(); }
TRect TqvPCCustomPainter::GetControlRect() const { return {0, 0, control_.Width(), control_.Height()}; }
bool TqvPCCustomPainter::ShowsRows() const { return !control_.HideTabs() && control_.Layout().RowCount > 0; }
TqvTab& TqvPCCustomPainter::ForHandlers(const TqvTab& tab) const { return control_.VisibleTab(tab.VisibleIndex()); }

// During an update the layout may know more tabs than there still are.
std::vector<TabRange> TqvPCCustomPainter::GetShownRows() const {
    std::vector<TabRange> rows = control_.Layout().GetDisplayRowBounds();
    for (TabRange& row : rows)
        row.Last = std::min(row.Last, control_.GetShownRange().Last);
    return rows;
}

const TqvTab* TqvPCCustomPainter::MainTab() const {
    const int main = control_.MainTab();
    return main < 0 ? nullptr : &control_.VisibleTab(main);
}

const TqvTab* TqvPCCustomPainter::PreviousInRow(const TqvTab& tab) const { return NeighbourInRow(tab, -1); }
const TqvTab* TqvPCCustomPainter::NextInRow(const TqvTab& tab) const { return NeighbourInRow(tab, 1); }

const TqvTab* TqvPCCustomPainter::NeighbourInRow(const TqvTab& tab, int step) const {
    const int index = tab.VisibleIndex() + step;
    if (!control_.GetShownRange().Contains(index))
        return nullptr;
    const TqvTab& neighbour = control_.VisibleTab(index);
    return neighbour.Place().DisplayRow == tab.Place().DisplayRow ? &neighbour : nullptr;
}

std::optional<TqvPCNavigatorButton> TqvPCCustomPainter::GetNavigatorButtonAt(TPoint at) const {
    using enum TqvPCNavigatorButton;
    for (const TqvPCNavigatorButton button : {TopLeft, BottomRight, GoDialog, Close})
        if (GetNavigatorButtonBounds(button).Contains(at))
            return button;
    return {};
}

TPoint TqvPCCustomPainter::GetGoDialogPopupPoint(TSize window) const {
    using enum TqvPCNavigatorPosition;
    const TRect button = GetGoDialogButtonBounds();
    const TqvPCNavigatorPosition position = control_.NavigatorPosition();
    const bool has_vertical_rows = IsLeftOrRight(TabPosition());
    const bool goes_left =
        has_vertical_rows ? TabPosition() == TqvTabPosition::Right : position == RightTop || position == RightBottom;
    const bool goes_up =
        has_vertical_rows ? position == LeftBottom || position == RightBottom : TabPosition() == TqvTabPosition::Bottom;
    return {goes_left ? button.Right - window.Width : button.Left,
            goes_up ? button.Top - window.Height : button.Bottom};
}

// --- the page

bool TqvPCCustomPainter::HasFrame() const { return control_.ShowFrame(); }

TRect TqvPCCustomPainter::GetTabRowsInsets() const {
    const TabLayout& layout = control_.Layout();
    if (!ShowsRows() || layout.Area.RowLength < 1)
        return {};
    const auto across = [&](const TRect& rect) { return IsLeftOrRight(TabPosition()) ? RectTransposed(rect) : rect; };
    const TRect near = across(layout.NearRowsRect);
    const TRect far = across(layout.FarRowsRect);
    const int extent = across(GetControlRect()).Bottom;
    const bool has_opposite_rows = control_.HasOppositeRows();
    if (!IsBottomOrRight(TabPosition()))
        return {0, near.Bottom, 0, has_opposite_rows ? extent - far.Top : 0};
    return {0, extent - far.Top, 0, has_opposite_rows ? near.Bottom : 0};
}

TRect TqvPCCustomPainter::GetPageAreaInsets() const {
    const TRect rows = GetTabRowsInsets();
    const int frame = HasFrame() ? GetFrameThickness() : 0;
    return {rows.Left + frame, rows.Top + frame, rows.Right + frame, rows.Bottom + frame};
}

TRect TqvPCCustomPainter::GetPageFrameRect() const {
    return Normalized(Deflated(GetControlRect(), GetTabRowsInsets(), TabPosition()));
}

TRect TqvPCCustomPainter::GetDisplayRect() const {
    return Normalized(Deflated(GetControlRect(), GetPageAreaInsets(), TabPosition()));
}

// --- colours

std::optional<TColor> TqvPCCustomPainter::GetActivePageColor() const {
    return OwnColorOf(control_.GetActivePageControl());
}

TColor TqvPCCustomPainter::GetPageAreaColor() const { return GetActivePageColor().value_or(control_.Color()); }

TColor TqvPCCustomPainter::GetTabBaseColor(const TqvTab& tab) const {
    if (tab.Color() != clDefault || !(control_.Has(TqvPCOption::UsePageColorForTab) || TakesTabColorFromPage()))
        return tab.Color();
    return OwnColorOf(control_.GetTabPage(tab.Index())).value_or(clDefault);
}

TColor TqvPCCustomPainter::GetTabTextColor(const TqvTab& tab) const {
    return tab.Highlighted() ? clHighlightText : tab.IsHot() ? clHotLight : clBtnText;
}

// --- the content of a tab

bool TqvPCCustomPainter::HasImages() const { return control_.ImageSource().GetImageSize().Width > 0; }

TSize TqvPCCustomPainter::GetBorderedImageSize() const {
    const auto [width, height] = control_.ImageSource().GetImageSize();
    const int borders = 2 * control_.ImageBorder();
    return width > 0 ? TSize{width + borders, height + borders} : TSize{};
}

int TqvPCCustomPainter::GetImageRoom(const TqvTab* tab) const {
    const int width = GetBorderedImageSize().Width;
    return width > 0 && tab && !control_.Rotate() && control_.GetTabImageIndex(tab->Index()) < 0 ? 0 : width;
}

int TqvPCCustomPainter::MeasureCaption(const TqvTab& tab) const {
    const QString caption = control_.TabText(tab);
    return caption.isEmpty() ? 0 : TextSize(control_.TabFont(ForHandlers(tab)), caption, TextFormat::SingleLine).Width;
}

int TqvPCCustomPainter::GetMaxCaptionHeight() const {
    int height = 0;
    for (int index = 0; index < control_.VisibleTabCount(); ++index)
        height = std::max(height, FontHeight(control_.TabFont(control_.VisibleTab(index))));
    return height;
}

TabMargins TqvPCCustomPainter::GetMarginsInEffect(const TqvTab& tab) const {
    const Rotation direction = control_.Orientation().CaptionDirection();
    TabMargins margins = GetTabMargins(tab);
    if (class_.HasPressableTabs)
        margins = AsButton(margins, IsTabDisplayedActive(tab), direction, HasImages());
    else if (control_.Rotate())
        margins.Image = margins.Text = {};
    if (class_.MovesMainTabRowToPage && GetPageSide(tab) == Sides::Top) {
        margins.Image = margins.Image.Swapped();
        margins.Text = margins.Text.Swapped();
    }
    return margins;
}

Sides TqvPCCustomPainter::GetPageSide(const TqvTab& tab) const {
    return PageSeenFromCaption(tab.GetEffectiveSide(), control_.Orientation().CaptionDirection());
}

TabContentData TqvPCCustomPainter::DrawTabContent(TCanvas& canvas, const TqvTab& tab) const {
    canvas.Font = control_.TabFont(ForHandlers(tab));
    canvas.TextBackground = clNone;
    const int image = control_.GetTabImageIndex(tab.Index());
    const Rotation direction = control_.Orientation().CaptionDirection();
    const bool is_aligned = control_.Rotate() && control_.TabWidth() <= 0 && control_.MaxRotatedTabWidth() <= 0;
    TabContentData content = LayOutTabContent({
        .Bounds = tab.GetAdjustedRect(),
        .Direction = direction,
        .Margins = GetMarginsInEffect(tab),
        .Caption = control_.TabText(tab),
        .Font = canvas.Font,
        .HasImage = image >= 0,
        .ImageSize = control_.ImageSource().GetImageSize(),
        .ImageBorder = control_.ImageBorder(),
        .HasImageColumn = control_.Rotate() && HasImages(),
        .CaptionAlignment = is_aligned ? control_.RotatedCaptionAlignment() : Alignment::Center,
        .WidestCaption = control_.WidestRotatedCaption(),
    });
    content.VisibleIndex = tab.VisibleIndex();

    if (image >= 0)
        control_.ImageSource().Draw(canvas, content.ImageRect.TopLeft(), image, tab.IsEnabledInEffect(), direction);
    if (canvas.IsVisible(content.CaptionRect))
        DrawRotated(canvas, content.CaptionRect, direction,
                    [&](TCanvas& upright, const TRect& rect) { DrawTabText(upright, tab, rect); });
    return content;
}

void TqvPCCustomPainter::DrawTabText(TCanvas& canvas, const TqvTab& tab, const TRect& rect) const {
    const QString text = control_.TabText(tab);
    if (tab.IsEnabledInEffect()) {
        DrawText(canvas, text, rect, CaptionFormat);
        return;
    }
    const SavedState saved(canvas);
    canvas.IntersectClip(rect);
    if (DrawsEmbossedDisabledText())
        return DrawDisabledText(canvas, text, rect, CaptionFormat);
    canvas.Font.Color = clBtnShadow;
    DrawText(canvas, text, rect, CaptionFormat);
}

bool TqvPCCustomPainter::DoCustomDrawTab(TCanvas& canvas, const TqvTab& tab) const {
    if (!control_.OwnerDraw())
        return false;
    const SavedState saved(canvas);
    bool default_draw = true;
    control_.OnDrawTab(control_, canvas, ForHandlers(tab), default_draw);
    return !default_draw;
}

void TqvPCCustomPainter::FinishTabPaint(TCanvas& canvas, const TqvTab& tab, const TabContentData& content) const {
    control_.TabContentPainted(canvas, ForHandlers(tab), content);
}

// --- painting

void TqvPCCustomPainter::Paint(TCanvas& canvas) const {
    const SavedState saved(canvas);
    if (IsVisibleAroundPage(canvas)) {
        const SavedState around_page(canvas);
        canvas.ExcludeClip(GetDisplayRect());
        PaintBackground(canvas);
    }
    PaintParts(canvas);
}

// Pages ask for the page area alone, as their background.
bool TqvPCCustomPainter::IsVisibleAroundPage(const TCanvas& canvas) const {
    return std::ranges::any_of(QRegion(GetControlRect().ToQt()) - GetDisplayRect().ToQt(),
                               [&](const QRect& strip) { return canvas.IsVisible(TRect::FromQt(strip)); });
}

void TqvPCCustomPainter::PaintParts(TCanvas& canvas) const {
    PaintTabRows(canvas);
    PaintPageAreaAndFrame(canvas);
}

void TqvPCCustomPainter::PaintTabRows(TCanvas& canvas) const {
    if (!ShowsRows())
        return;
    DrawNavigatorButtons(canvas);  // in a control that is too small for tabs, they lie over the page
    if (control_.Layout().Area.RowLength > 0 && IsVisibleAroundPage(canvas))
        DrawTabs(canvas);
}

void TqvPCCustomPainter::PaintPageAreaAndFrame(TCanvas& canvas) const {
    if (HasFrame())
        DrawFrame(canvas);
    FillPageArea(canvas);
    canvas.ExcludeClip(GetPageFrameRect());
}

void TqvPCCustomPainter::FillPageArea(TCanvas& canvas) const { canvas.FillRect(GetDisplayRect(), GetPageAreaColor()); }

void TqvPCCustomPainter::PaintParentBackground(TCanvas& canvas, const TRect& rect) const {
    DrawParentBackground(control_, canvas, rect);
}

// The current tab reaches over its neighbours, and some styles give its colour to a part of the page. Any tab may
// blend the pixels at its edge with those next to it.
void TqvPCCustomPainter::RepaintTab(const TqvTab& tab, TabChange change) const {
    if (change == TabChange::Color && tab.IsMain())
        control_.Invalidate();
    else if (tab.IsShown())
        control_.InvalidateRect(tab.GetShownRect().Inflated(1, 1), false);
}

void TqvPCCustomPainter::InvalidateNavigatorButton(TqvPCNavigatorButton button) const {
    control_.InvalidateRect(GetNavigatorButtonBounds(button), false);
}

}  // namespace kwv

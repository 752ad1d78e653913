// Everything is worked out along and across the rows, and becomes x and y in the last step.
#include "library/pagecontrol/tab_layout.h"

#include "library/base/geometry.h"
#include "library/pagecontrol/row_balancing.h"

#include <algorithm>

namespace kwv {
namespace {

class LayoutMaker {
public:
    explicit LayoutMaker(const TabLayoutSettings& settings);

    TabLayout Make() &&;
    int MissingRowLength();

private:
    enum class Fit { AllTabs, Overflow };

    int Along(TPoint point) const { return orientation_.AreRowsVertical() ? point.Y : point.X; }
    int Across(TPoint point) const { return orientation_.AreRowsVertical() ? point.X : point.Y; }
    // Exchanges x and y where the rows are vertical; it is its own inverse.
    TRect Turned(const TRect& rect) const { return orientation_.AreRowsVertical() ? RectTransposed(rect) : rect; }
    int Extent(int tab) const { return orientation_.Rotate ? settings_.TabHeight : layout_.Tabs[tab].Width; }
    int LengthOf(TabRange run) const;
    int RowLength() const { return layout_.Area.RowLength; }

    void UseButtons(Fit fit);
    void MakeSingleRow();
    int FirstTabOfRowEndingWith(int last) const;
    void ShowFrom(int first);
    void Reveal(int tab);
    void MakeRows();
    void Justify(TabRange row);
    void OrderRows();
    void MeasureRowExtent();
    void Place(TabRange row);
    void MakeRowRects();

    const TabLayoutSettings& settings_;
    const TabOrientation orientation_ = settings_.Orientation;
    const int tab_gap_ = orientation_.Rotate ? settings_.Spacing.Y : settings_.Spacing.X;
    const int row_gap_ = orientation_.Rotate ? settings_.Spacing.X : settings_.Spacing.Y;
    const TabRange all_{0, int(settings_.TabWidths.size()) - 1};
    TabLayout layout_;
    std::vector<TabRange> rows_;
};

LayoutMaker::LayoutMaker(const TabLayoutSettings& settings) : settings_(settings) {
    layout_.TabHeight = settings.TabHeight;
    layout_.Tabs.resize(settings.TabWidths.size());
    for (int tab = 0; tab <= all_.Last; ++tab)
        layout_.Tabs[tab].Width = settings.TabWidths[tab];
}

TabLayout LayoutMaker::Make() && {
    if (all_.IsEmpty())
        layout_.Area = settings_.TabsArea({});
    else if (settings_.MultiLine)
        MakeRows();
    else
        MakeSingleRow();

    if (!rows_.empty() && RowLength() >= 1) {
        MeasureRowExtent();
        for (const TabRange row : rows_)
            Place(row);
        MakeRowRects();
    }
    return std::move(layout_);
}

int LayoutMaker::MissingRowLength() {
    UseButtons(Fit::AllTabs);
    return LengthOf(all_) - RowLength();
}

int LayoutMaker::LengthOf(TabRange run) const {
    int length = -tab_gap_;
    for (int tab = run.First; tab <= run.Last; ++tab)
        length += Extent(tab) + tab_gap_;
    return length;
}

// The navigator buttons take their room from the row.
void LayoutMaker::UseButtons(Fit fit) {
    using enum TqvPCNavigatorButton;
    const auto has = [this](TqvPCOption option) { return settings_.Options.testFlag(option); };
    const bool overflows = fit == Fit::Overflow;
    TqvPCNavigatorButtons buttons;
    if (!settings_.MultiLine) {
        buttons.setFlag(Close, has(TqvPCOption::CloseButton));
        buttons.setFlag(TopLeft, overflows && !has(TqvPCOption::NoArrows));
        buttons.setFlag(BottomRight, overflows && !has(TqvPCOption::NoArrows));
        buttons.setFlag(GoDialog,
                        has(TqvPCOption::GoDialog) && (overflows || has(TqvPCOption::AlwaysShowGoDialogButton)));
    }
    layout_.NavigatorButtons = buttons;
    layout_.Area = settings_.TabsArea(buttons);
}

// --- one row

void LayoutMaker::MakeSingleRow() {
    layout_.RowCount = 1;
    layout_.NearRowCount = orientation_.IsOnFarSide() ? 0 : 1;
    if (MissingRowLength() <= 0) {
        layout_.Shown = all_;
    } else {
        UseButtons(Fit::Overflow);
        ShowFrom(std::clamp(settings_.FirstShownTab, 0, all_.Last));
        if (all_.Contains(settings_.TabToReveal))
            Reveal(settings_.TabToReveal);
    }
    rows_ = {layout_.Shown};
}

// The earliest tab from which a row can show all up to this one whole; that one itself when it is too long.
int LayoutMaker::FirstTabOfRowEndingWith(int last) const {
    int first = last;
    for (int length = Extent(last); first > 0 && length + tab_gap_ < RowLength(); --first) {
        length += tab_gap_ + Extent(first - 1);
        if (length > RowLength())
            break;
    }
    return first;
}

// The last shown tab may be cut off. A row isn't scrolled so far that room stays unused at its end.
void LayoutMaker::ShowFrom(int first) {
    first = std::min(first, FirstTabOfRowEndingWith(all_.Last));
    int last = first;
    int length = Extent(first);
    while (last < all_.Last && length + tab_gap_ < RowLength() && RowLength() >= 1)
        length += tab_gap_ + Extent(++last);
    layout_.Shown = {first, last};
    layout_.AllTabsFit = last == all_.Last && length <= RowLength();
}

void LayoutMaker::Reveal(int tab) {
    if (tab < layout_.Shown.First)
        ShowFrom(tab);
    else if (tab >= layout_.Shown.Last && !layout_.AllTabsFit)
        ShowFrom(FirstTabOfRowEndingWith(tab));
}

// --- several rows

void LayoutMaker::MakeRows() {
    layout_.Shown = all_;
    UseButtons(Fit::AllTabs);
    if (RowLength() < 1)
        return;

    std::vector<int> extents;
    for (int tab = 0; tab <= all_.Last; ++tab)
        extents.push_back(Extent(tab));
    const bool is_greedy = orientation_.Rotate && settings_.RaggedRight;
    rows_ = DistributeTabsToRows(extents, RowLength(), tab_gap_, is_greedy ? RowFilling::Greedy : RowFilling::Balanced);
    layout_.RowCount = int(rows_.size());

    for (int row = 0; row < layout_.RowCount; ++row) {
        for (int tab = rows_[row].First; tab <= rows_[row].Last; ++tab) {
            TabPlace& place = layout_.Tabs[tab];
            place.LayoutRow = row;
            if (!orientation_.Rotate && place.Width > RowLength() && settings_.MinTabWidth(tab) < RowLength())
                place.Width = RowLength();
        }
        if (layout_.RowCount > 1 && !orientation_.Rotate && !settings_.RaggedRight)
            Justify(rows_[row]);
    }
    OrderRows();
}

// The free room is shared out in proportion to the widths; the last tab gets what rounding has left.
void LayoutMaker::Justify(TabRange row) {
    const int length = LengthOf(row);
    const int room = RowLength() - length;
    const int widths = length - (row.Last - row.First) * tab_gap_;
    if (room <= 0 || widths <= 0)
        return;
    int left = room;
    for (int tab = row.First; tab < row.Last; ++tab) {
        const int share = int(std::int64_t(layout_.Tabs[tab].Width) * room / widths);
        layout_.Tabs[tab].Width += share;
        left -= share;
    }
    layout_.Tabs[row.Last].Width += left;
}

// Rows are first counted from the control's edge towards the page, and then from its top or left.
void LayoutMaker::OrderRows() {
    const int count = layout_.RowCount;
    const bool reads_backwards = orientation_.AreRowsVertical() ? !orientation_.Rotate && orientation_.TopToBottomText
                                                                : orientation_.Rotate && !orientation_.TopToBottomText;
    const auto from_edge = [&](const TabPlace& tab) {
        return reads_backwards != orientation_.IsOnFarSide() ? count - tab.LayoutRow - 1 : tab.LayoutRow;
    };

    int rows_before_page = count;
    int turn = 0;
    if (all_.Contains(settings_.MainTab)) {
        const int main_row = from_edge(layout_.Tabs[settings_.MainTab]);
        if (settings_.ScrollOpposite)
            rows_before_page = main_row + 1;
        else if (settings_.MovesMainTabRowToPage)
            turn = count - main_row - 1;
    }

    for (TabPlace& tab : layout_.Tabs) {
        const int row = (from_edge(tab) + turn) % count;
        tab.DisplayRow = orientation_.IsOnFarSide() ? count - row - 1 : row;
    }
    layout_.NearRowCount = orientation_.IsOnFarSide() ? count - rows_before_page : rows_before_page;
}

// --- rectangles

void LayoutMaker::MeasureRowExtent() {
    layout_.RowExtent = settings_.TabHeight;
    if (!orientation_.Rotate)
        return;
    const TabRange among = settings_.Options.testFlag(TqvPCOption::FixedTabWidthWhenRotated) ? all_ : layout_.Shown;
    const auto tabs = layout_.Tabs.begin();
    const auto widest = std::ranges::max_element(tabs + among.First, tabs + among.Last + 1, {}, &TabPlace::Width);
    layout_.WidestTab = int(widest - tabs);
    layout_.RowExtent = widest->Width;
    if (settings_.MaxRotatedTabWidth >= 1)
        layout_.RowExtent = std::min(layout_.RowExtent, settings_.MaxRotatedTabWidth);
}

void LayoutMaker::Place(TabRange row) {
    const TqvPCTabsArea& area = layout_.Area;
    const int display_row = layout_.Tabs[row.First].DisplayRow;
    const int pitch = layout_.RowExtent + row_gap_;
    const int across = display_row < layout_.NearRowCount
                           ? Across(area.StartPoint) + display_row * pitch
                           : Across(area.EndPoint) + row_gap_ - (layout_.RowCount - display_row) * pitch;
    int offset = 0;
    for (int tab = row.First; tab <= row.Last; ++tab) {
        const int extent = Extent(tab);
        const int along =
            Along(area.StartPoint) + (orientation_.IsRowReversed() ? RowLength() - offset - extent : offset);
        layout_.Tabs[tab].NormalRect = Turned(RectFromBounds(along, across, extent, layout_.RowExtent));
        offset += extent + tab_gap_;
    }
}

// Where the rows of both sides meet, those on the side of TabPosition keep their room.
void LayoutMaker::MakeRowRects() {
    const TqvPCTabsArea& area = layout_.Area;
    const TRect room = Turned(area.AreaRect);
    const int pitch = layout_.RowExtent + row_gap_;
    const int far_count = layout_.RowCount - layout_.NearRowCount;
    TRect near = room;
    TRect far = room;
    near.Bottom =
        std::min(room.Bottom, Across(area.StartPoint) + layout_.NearRowCount * pitch - row_gap_ + area.NearExtra);
    far.Top = std::max(room.Top, Across(area.EndPoint) - far_count * pitch + row_gap_ + area.FarExtra);
    if (layout_.NearRowCount > 0 && far_count > 0) {
        if (orientation_.IsOnFarSide())
            near.Bottom = std::min(near.Bottom, std::max(far.Top - area.RowGap, room.Top));
        else
            far.Top = std::max(far.Top, std::min(near.Bottom + area.RowGap, room.Bottom));
    }
    layout_.NearRowsRect = Turned(near);
    layout_.FarRowsRect = Turned(far);
}

}  // namespace

std::vector<TabRange> TabLayout::GetDisplayRowBounds() const {
    std::vector<TabRange> rows(RowCount);
    for (int tab = Shown.First; tab <= Shown.Last && RowCount > 0; ++tab) {
        TabRange& row = rows[Tabs[tab].DisplayRow];
        row = {row.IsEmpty() ? tab : row.First, tab};
    }
    return rows;
}

TabLayout LayOutTabs(const TabLayoutSettings& settings) { return LayoutMaker(settings).Make(); }

int MissingRowLength(const TabLayoutSettings& settings) { return LayoutMaker(settings).MissingRowLength(); }

}  // namespace kwv

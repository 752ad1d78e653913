#include "library/grid/view/design_selector.h"

#include "library/grid/view/design.h"
#include "library/grid/view/grid_view.h"

namespace kwv {

namespace {

struct SelectorColors {
    TColor Fill, Frame;
};

// By whether it is selected, and then by whether it is hot.
// clang-format off
constexpr SelectorColors Colors[2][2] = {
    {{Rgb(255, 213, 141), Rgb(242, 149, 54)},  {Rgb(249, 183, 104), Rgb(242, 149, 54)}},
    {{Rgb(157, 193, 228), Rgb(104, 140, 175)}, {Rgb(103, 158, 214), Rgb(128, 128, 128)}},
};
// clang-format on

// A line down the left side, and from it lines to the right that get shorter.
void DrawGrip(TCanvas& canvas, const TRect& rect, TColor color) {
    canvas.FillRect({rect.Left, rect.Top, rect.Left + 1, rect.Bottom}, color);
    for (int down = 0; down + 1 < rect.Height(); down += 2)
        canvas.FillRect({rect.Left + 1, rect.Top + down, rect.Right - down, rect.Top + down + 1}, color);
}

}  // namespace

QRegion TqvGridDesignSelectorViewInfo::Triangle() const {
    QRegion triangle;
    for (int y = 0; y < Extent; ++y)
        triangle += QRect(Bounds().Left, Bounds().Top + y, Extent - y, 1);
    return triangle;
}

bool TqvGridDesignSelectorViewInfo::ContainsPoint(TPoint at) const { return Triangle().contains(QPoint(at.X, at.Y)); }

TPersistent* TqvGridDesignSelectorViewInfo::DesignObject() const { return &GridView(); }

void TqvGridDesignSelectorViewInfo::DoPaint(TCanvas& canvas) {
    const bool is_selected = GridDesigner(GridView()).IsSelected(GridView());
    const SelectorColors& colors = Colors[is_selected][GetState() == TqvGridCellState::Hot];
    const TRect& bounds = Bounds();
    FillAndFrameRegion(canvas, Triangle(), colors.Fill, colors.Frame);
    DrawGrip(canvas, {bounds.Left + 3, bounds.Top + 3, bounds.Right - 8, bounds.Bottom - 8}, colors.Frame);
}

void TqvGridDesignSelectorViewInfo::ExcludeFromClipRect(TCanvas& canvas) {
    SetClipRegion(canvas, Triangle(), CombineRegion::Subtract);
}

}  // namespace kwv

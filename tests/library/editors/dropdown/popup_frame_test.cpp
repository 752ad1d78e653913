// The frame of an editor's popup and the place of its grip, without a window.
#include "library/editors/dropdown/popup_geometry.h"
#include "tests/support/picture.h"

#include <gtest/gtest.h>

namespace kwv {

using Border = TqvEditPopupBorderStyle;
using enum GripCorner;

namespace {

std::string Picture(TqvCustomEditPopupWindowViewInfo& frame, TSize size) {
    QImage sheet(size.Width, size.Height, QImage::Format_RGB32);
    sheet.fill(Qt::magenta);
    frame.Calculate(size);
    TCanvas canvas(sheet);
    frame.Paint(canvas);
    ColorLetters letters = SystemLetters();
    letters[clFuchsia] = '.';
    return Letters(sheet, letters);
}

}  // namespace

TEST(PopupFrame, TakesRoomForEachOfItsParts) {
    const struct {
        Border Style;
        bool InnerEdge, Shadow, Panel;
        GripCorner Corner;
        TRect Extent;
    } rows[] = {
        {Border::Default, true, false, false, BottomRight, {0, 0, 0, 0}},
        {Border::Single, true, true, false, BottomRight, {3, 3, 6, 6}},
        {Border::Single, false, false, true, BottomLeft, {1, 1, 1, 20}},
        {Border::Flat, true, false, true, TopLeft, {3, 21, 3, 3}},
        {Border::Frame3D, true, true, true, BottomRight, {6, 6, 9, 27}},
    };
    for (const auto& row : rows) {
        TqvCustomEditPopupWindowViewInfo frame;
        frame.PopupBorderStyle = row.Style;
        frame.InnerEdge = row.InnerEdge;
        frame.Shadow = row.Shadow;
        frame.SysPanelStyle = row.Panel;
        frame.GripCorner = row.Corner;
        EXPECT_EQ(frame.GetBorderExtent(), row.Extent) << &row - rows;
    }
}

TEST(PopupFrame, PutsGripAndCloseButtonAtOppositeEnds) {
    TqvCustomEditPopupWindowViewInfo frame;
    frame.PopupBorderStyle = Border::Single;
    frame.SysPanelStyle = frame.Sizeable = frame.CloseButton = true;
    frame.Calculate({100, 60});
    EXPECT_EQ(frame.GripHitBounds, (TRect{83, 43, 99, 59}));
    EXPECT_EQ(frame.GripBounds, (TRect{85, 45, 99, 59}));
    EXPECT_EQ(frame.CloseButtonBounds, (TRect{4, 43, 18, 57}));
    frame.GripCorner = TopLeft;
    frame.Calculate({100, 60});
    EXPECT_EQ(frame.GripBounds, (TRect{1, 1, 15, 15}));
    EXPECT_EQ(frame.CloseButtonBounds, (TRect{82, 3, 96, 17}));
    EXPECT_EQ(frame.GetMinSize(), (TSize{2 + 14 + 10 + 16, 21}));
}

TEST(PopupFrame, IsPaintedInItsStyleOrByAHandler) {
    TqvCustomEditPopupWindowViewInfo frame;
    frame.PopupBorderStyle = Border::Frame3D;
    EXPECT_EQ(Picture(frame, {10, 9}), R"(
LLLLLLLLLD
LHHHHHHHSD
LHFFFFFFSD
LHFSSSHFSD
LHFSFFHFSD
LHFHHHHFSD
LHFFFFFFSD
LSSSSSSSSD
DDDDDDDDDD
)");
    frame.Shadow = true;
    frame.OnDrawPopupBorder = [](auto&, TCanvas* canvas, const TRect& rect, bool& handled, int& width) {
        handled = true;
        width = 2;
        if (canvas)
            canvas->FillRect(rect, clBlack);
    };
    EXPECT_EQ(Picture(frame, {9, 8}), R"(
KKKKKK...
KKKKKK...
KKFFKK...
KKKKKKSSS
KKKKKKSSS
...SSSSSS
...SSSSSS
...SSSSSS
)");
}

TEST(PopupGeometry, PutsTheGripWhereThePopupIsFree) {
    using enum TqvPopupPlacement;
    const PopupSurroundings around{{300, 300, 400, 320}, {0, 0, 500, 600}};
    const struct {
        TRect Popup;
        TqvPopupPlacement Horizontal;
        GripCorner Corner;
    } rows[] = {
        {{300, 320, 450, 400}, Start, BottomRight}, {{300, 220, 450, 300}, Start, TopRight},
        {{250, 320, 400, 400}, End, BottomLeft},    {{250, 220, 400, 300}, End, TopLeft},
        {{200, 320, 500, 400}, Start, BottomLeft},  {{0, 320, 400, 400}, End, BottomRight},
    };
    for (const auto& row : rows)
        EXPECT_EQ(FindGripCorner(row.Popup, around, row.Horizontal, End), row.Corner) << &row - rows;
}

TEST(PopupGeometry, KeepsAResizedPopupOnTheScreenAndAtItsEditor) {
    const PopupSurroundings around{{300, 300, 400, 320}, {0, 0, 500, 600}};
    EXPECT_EQ(ResizeAtGrip({300, 320, 450, 400}, BottomRight, {400, 400}, around), (TRect{300, 320, 500, 600}));
    EXPECT_EQ(ResizeAtGrip({200, 220, 500, 300}, TopLeft, {50, 30}, around), (TRect{399, 270, 500, 300}));
}

}  // namespace kwv

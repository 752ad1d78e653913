#include "library/foundation/drawing/gradients.h"

#include "library/foundation/drawing/canvas.h"
#include "library/foundation/drawing/canvas_text.h"
#include "library/foundation/drawing/color_schemes.h"
#include "library/foundation/drawing/expand_button.h"
#include "tools/gallery/pages.h"
#include "tools/gallery/sample.h"

namespace kwv {

namespace {

// Four neighbours, each painted on its own, around the origin: their tiles fit together.
void DrawTiles(TCanvas& canvas, const TRect& rect) {
    TBitmap tile(12, 12);
    tile.Canvas().Brush.Color = clSilver;
    tile.Canvas().Ellipse({0, 0, 12, 12});
    const int x = rect.Right / 2, y = rect.Bottom / 2;
    canvas.SetViewportOrigin(canvas.ViewportOrigin() + TPoint{x, y});
    for (const TRect& part : {TRect{-x, -y, -20, 5}, {-20, -y, x, 5}, {-x, 5, -20, y}, {-20, 5, x, y}})
        FillRectWithBitmap(canvas, part.Inflated(-1, -1), &tile);
}

}  // namespace

void ShowGradientsAndFrames(GalleryPage& page) {
    const auto gradient = [&](const char* heading, TColor from, TColor to, bool horizontal) {
        page.Add<TSample>(heading, 200, 40).OnDraw = [=](TCanvas& canvas, const TRect& rect) {
            FillRectWithGradient(canvas, rect, from, to, horizontal);
        };
    };
    gradient("Gradients", clBlack, clWhite, true);
    gradient("", clRed, clYellow, true);
    gradient("", clNavy, clAqua, false);
    using enum Office11ColorScheme;
    for (const Office11ColorScheme scheme : {Blue, Olive, Silver})
        gradient("", Office11Color(Office11::TabArea1, scheme), Office11Color(Office11::TabArea2, scheme), false);
    gradient("", Office11Color(Office11::Selected1, Blue), Office11Color(Office11::Selected2, Blue), false);
    gradient("", Office11Color(Office11::Pressed1, Blue), Office11Color(Office11::Pressed2, Blue), false);

    page.BeginColumn();
    page.Add<TSample>("Grips and expand buttons", 200, 40).OnDraw = [](TCanvas& canvas, const TRect& rect) {
        DrawOffice11GripDots(canvas, {6, 6, 10, rect.Bottom - 6}, true);
        DrawOffice11GripDots(canvas, {20, 16, 80, 20}, false);
        canvas.Draw(100, 14, Office11ExpandButton(false));
        canvas.Draw(120, 14, Office11ExpandButton(true));
        DrawOffice11SizeGrip(canvas, rect);
    };
    page.Add<TSample>("Frames", 200, 40).OnDraw = [](TCanvas& canvas, const TRect&) {
        FrameRect(canvas, {8, 8, 48, 32}, clRed, 3);
        FrameRect(canvas, {56, 8, 96, 32}, clBlue, 2, Sides::Left | Sides::Bottom);
        DrawTwoColorFrame(canvas, {104, 8, 144, 32}, clBtnHighlight, clBtnShadow, Sides::All, 2);
        DrawFocusRectWidth(canvas, {152, 8, 192, 32}, 2);
    };
    page.Add<TSample>("Tiles", 200, 60).OnDraw = DrawTiles;
    page.Add<TSample>("Turned text", 200, 90).OnDraw = [](TCanvas& canvas, const TRect& rect) {
        using enum CanvasTextFlag;
        constexpr CanvasTextFlags Middle = CenterHorz | CenterVert | SingleLine;
        FillRectWithGradient(canvas, rect, clWhite, clSilver, true);
        DrawText(canvas, u"to the left"_s, {10, 4, 30, 86}, Middle, true, Rotation::Left);
        DrawText(canvas, u"to the right"_s, {170, 4, 190, 86}, Middle, true, Rotation::Right);
        DrawText(canvas, u"upside down"_s, {40, 10, 160, 30}, Middle, true, Rotation::Half);
        DrawText(canvas, u"disabled"_s, {40, 50, 160, 70}, Middle, false);
    };
}

}  // namespace kwv

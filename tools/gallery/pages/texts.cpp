#include "platform/drawing/text.h"
#include "tools/gallery/pages.h"
#include "tools/gallery/sample.h"

namespace kwv {

void ShowTexts(GalleryPage& page) {
    const auto sample = [&](const char* heading, int width, int height, const QString& text, TextFormats format) {
        page.Add<TSample>(heading, width, height).OnDraw = [text, format](TCanvas& canvas, const TRect& rect) {
            DrawText(canvas, text, rect, format);
        };
    };
    using enum TextFormat;
    const QString mixed = u"Words break between words, 中文则可以在任何字之间换行，标点除外。"_s;
    sample("Wrapped", 170, 80, mixed, WordBreak);
    sample("Only between words", 170, 80, mixed, WordBreak | NoFullWidthCharBreak);
    sample("Long words broken", 90, 60, u"an uncommonly-long-word"_s, WordBreak | EditControl);
    sample("Shortened at the end", 170, 20, u"A text that is too long for its place"_s,
           SingleLine | VCenter | EndEllipsis);
    sample("Shortened in a path", 170, 20, u"C:\\Data\\Measurements\\June\\signal.txt"_s,
           SingleLine | VCenter | PathEllipsis);
    page.BeginColumn();
    sample("Accelerator", 170, 20, u"Save &As…"_s, SingleLine | VCenter | Center);
    sample("Right", 170, 36, u"one\nand two"_s, Right);
    sample("Tabs", 170, 36, u"a\tb\tc\nlonger\td"_s, ExpandTabs);
    page.Add<TSample>("Disabled", 170, 20).OnDraw = [](TCanvas& canvas, const TRect& rect) {
        DrawDisabledText(canvas, u"Can't be used"_s, rect, SingleLine | VCenter | Center);
    };
    page.Add<TSample>("Spread over the width", 170, 20).OnDraw = [](TCanvas& canvas, const TRect& rect) {
        const QString text = u"Blanks grow with it"_s;
        DrawSpacedRun(canvas, rect.Left, rect.Top + 1, text, rect.Width() - RunWidth(canvas.Font, text));
    };
    page.Add<TSample>("Turned", 170, 90).OnDraw = [](TCanvas& canvas, const TRect& rect) {
        for (const int angle : {0, 450, 900, -450}) {
            canvas.Font.Angle = angle;
            canvas.TextOut(rect.Left + 60, rect.Top + 50, u"  turned"_s);
        }
    };
}

}  // namespace kwv

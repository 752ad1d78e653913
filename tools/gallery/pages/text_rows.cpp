#include "library/foundation/text/text_rows.h"

#include "tools/gallery/pages.h"
#include "tools/gallery/sample.h"

namespace kwv {

void ShowTextRows(GalleryPage& page) {
    const auto sample = [&](const char* heading, int width, int height, const QString& text, TextRowFlags flags,
                            const TextHighlight& highlight = {}, int font_height = -12) {
        page.Add<TSample>(heading, width, height).OnDraw = [=](TCanvas& canvas, const TRect& rect) {
            canvas.FillRect(rect, clWindow);
            canvas.Font.Height = font_height;
            TqvTextRows(canvas.Font, text, rect, flags | TextRowFlag::AutoIndents).Draw(canvas, highlight);
        };
    };
    using enum TextRowFlag;
    const QString mixed = u"Words are wrapped between words, 中文则可以在任何字之间换行，标点除外。 "
                          "What comes then no longer has a place here."_s;
    sample("Left, the end is missing", 220, 48, mixed, WordWrap | EndEllipsis);
    sample("Centred", 220, 48, mixed, WordWrap | EndEllipsis | Center);
    sample("Right", 220, 48, mixed, WordWrap | EndEllipsis | Right);
    sample("Spread, but for the last row", 220, 64, mixed, SpreadWrapped);
    page.BeginColumn();
    sample("Highlighted", 220, 64, mixed, WordWrap, {18, 40});
    sample("Highlighted up to the dots", 220, 22, mixed, SingleLine | CenterVert | EndEllipsis, {18, 200});
    sample("In colours of its own", 220, 22, u"Found: the word in a cell"_s, SingleLine | CenterVert,
           {11, 4, clYellow, clBlack});
    sample("From right to left", 220, 22, u"שלום עולם"_s, SingleLine | CenterVert | Right, {0, 4});
    sample("Distributed", 220, 90, u"one\ntwo\nthree"_s, Distributed | Center);
    page.BeginColumn();
    sample("Long words stand out", 90, 50, u"an uncommonlylongword"_s, WordWrap);
    sample("Long words are broken", 90, 50, u"an uncommonlylongword"_s, WordWrap | BreakLongWords);
    sample("Tabs", 140, 36, u"a\tb\tc\nlonger\td"_s, ExpandTabs);
    sample("Too small to read", 140, 50, mixed, WordWrap | GreekTinyText, {}, -4);
}

}  // namespace kwv

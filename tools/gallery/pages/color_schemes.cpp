#include "library/foundation/drawing/color_schemes.h"

#include "tools/gallery/pages.h"
#include "tools/gallery/sample.h"

namespace kwv {

namespace {

constexpr struct {
    const char* Name;
    Office11ColorScheme Scheme;
} Schemes[] = {
    {"System colours", Office11ColorScheme::None},
    {"Blue", Office11ColorScheme::Blue},
    {"Olive", Office11ColorScheme::Olive},
    {"Silver", Office11ColorScheme::Silver},
};

using enum Office11;
constexpr struct {
    const char* Name;
    Office11 Entry;
} Entries[] = {
    {"Button", Button},
    {"Tab", Tab},
    {"Tab area 1", TabArea1},
    {"Tab area 2", TabArea2},
    {"Grip, dark", GripDark},
    {"Grip, light", GripLight},
    {"Separator, dark", SeparatorDark},
    {"Separator, light", SeparatorLight},
    {"Filter box", FilterBox},
    {"Filter box, text", FilterBoxText},
    {"Hot border", HotBorder},
    {"Selected 1", Selected1},
    {"Selected 2", Selected2},
    {"Pressed 1", Pressed1},
    {"Pressed 2", Pressed2},
    {"Text", Text},
    {"Disabled text", DisabledText},
    {"Group-by box", GroupByBox},
    {"Control border", ControlBorder},
    {"Group row", GroupRow},
    {"Selected day", SelectedDay},
    {"Border", Border},
    {"Office11 row", OfficeRow},
    {"… its text", OfficeRowText},
    {"… its line", OfficeRowLine},
};

}  // namespace

void ShowColorSchemes(GalleryPage& page) {
    constexpr int RowHeight = 17, Swatch = 40;
    for (const auto& column : Schemes) {
        const auto draw = [scheme = column.Scheme](TCanvas& canvas, const TRect& rect) {
            TRect row{rect.Left, rect.Top, rect.Right, rect.Top + RowHeight};
            for (const auto& entry : Entries) {
                canvas.FillRect({row.Left, row.Top, row.Left + Swatch, row.Bottom}, Office11Color(entry.Entry, scheme));
                canvas.TextOut(row.Left + Swatch + 4, row.Top + 1, QString::fromUtf8(entry.Name));
                row = row.MovedBy(0, RowHeight);
            }
        };
        page.Add<TSample>(column.Name, 155, RowHeight * int(std::size(Entries)) + 2).OnDraw = draw;
        page.BeginColumn();
    }
}

}  // namespace kwv

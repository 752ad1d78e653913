#include "library/foundation/look/native_parts.h"

#include "library/foundation/look/cell_text.h"

namespace kwv {

void DrawPartText(TCanvas& canvas, VisualStyleEngine& engine, StylePart part, const TextCell& cell, bool show_prefix) {
    if (cell.Text.isEmpty())
        return;
    using enum TextFormat;
    constexpr TextFormat Beside[] = {Left, Right, Center};
    constexpr TextFormat Above[] = {Left, Bottom, VCenter};
    TextFormats format = Beside[std::size_t(cell.Horz)] | EditControl;
    format.setFlag(NoPrefix, !show_prefix);
    format |= cell.MultiLine ? TextFormats(WordBreak) : Above[std::size_t(cell.Vert)] | SingleLine;
    format.setFlag(EndEllipsis, cell.EndEllipsis);

    canvas.Font = cell.Font;
    canvas.Font.Color = cell.TextColor;
    TRect rect = cell.TextRect;
    if (cell.MultiLine)  // an engine puts several rows at the top
        rect.Top = std::max(rect.Top, TextExtentInRect(canvas, cell.Text, rect, TextFlagsOf(cell)).Top);
    engine.DrawText(canvas, part, cell.Text, rect, int(format));
}

}  // namespace kwv

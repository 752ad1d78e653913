#include "library/foundation/look/cell_text.h"

namespace kwv {

CanvasTextFlags TextFlagsOf(const TextCell& cell) {
    using enum CanvasTextFlag;
    constexpr CanvasTextFlag Beside[] = {Left, Right, CenterHorz};
    constexpr CanvasTextFlag Above[] = {Top, Bottom, CenterVert};
    CanvasTextFlags flags = Beside[std::size_t(cell.Horz)] | Above[std::size_t(cell.Vert)];
    flags |= cell.MultiLine ? WordWrap : SingleLine;
    flags.setFlag(EndEllipsis, cell.EndEllipsis);
    return flags;
}

void DrawTextOf(TCanvas& canvas, const TextCell& cell, TColor color, TPoint shift) {
    if (cell.Text.isEmpty())
        return;
    canvas.Font = cell.Font;
    canvas.Font.Color = color;
    DrawText(canvas, cell.Text, cell.TextRect.MovedBy(shift), TextFlagsOf(cell));
}

}  // namespace kwv

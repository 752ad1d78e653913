// The colours of a picture are divided into boxes with about as many pixels each; every box gives one colour.
#include "imaging/gif/reduction_methods.h"

namespace kwv {

namespace {

// Only the four highest bits of each channel count.
using Nibbles = std::array<int, 3>;  // red, green, blue
constexpr int CellCount = 16 * 16 * 16;
constexpr int CellOf(QRgb color) { return int(color >> 12 & 0xF00) | int(color >> 8 & 0xF0) | int(color >> 4 & 0xF); }

struct Cell {
    Nibbles Color;
    std::int64_t Pixels = 0;
    int Place = 0;  // among all 4096
};

struct Box {
    std::span<Cell> Cells;
    Nibbles From, To;  // 0 to 255

    std::int64_t Pixels() const {
        return std::accumulate(Cells.begin(), Cells.end(), std::int64_t(0),
                               [](std::int64_t sum, const Cell& cell) { return sum + cell.Pixels; });
    }
};

std::vector<Cell> UsedCells(const QImage& colors) {
    std::vector<std::int64_t> pixels(CellCount);
    for (int y = 0; y < colors.height(); ++y)
        for (const QRgb color : std::span(PixelRow(colors, y), std::size_t(colors.width())))
            ++pixels[std::size_t(CellOf(color))];
    std::vector<Cell> cells;
    for (int i = 0; i < CellCount; ++i)
        if (pixels[std::size_t(i)] > 0)
            cells.push_back({{i >> 8, i >> 4 & 0xF, i & 0xF}, pixels[std::size_t(i)], i});
    return cells;
}

// The longest side of all boxes that can be divided.
std::pair<Box*, std::size_t> LongestSide(std::vector<Box>& boxes) {
    std::pair<Box*, std::size_t> longest;
    int length = 0;
    for (Box& box : boxes)
        for (std::size_t channel = 0; channel < 3; ++channel)
            if (box.Cells.size() > 1 && box.To[channel] - box.From[channel] > length) {
                length = box.To[channel] - box.From[channel];
                longest = {&box, channel};
            }
    return longest;
}

// Leaves the darker half of the pixels in the box and answers the rest.
Box Divide(Box& box, std::size_t channel) {
    const auto by_channel = [channel](const Cell& cell) { return cell.Color[channel]; };
    std::ranges::stable_sort(box.Cells, {}, by_channel);
    const std::int64_t half = box.Pixels() / 2;
    std::size_t taken = 1;
    for (std::int64_t pixels = box.Cells[0].Pixels; taken + 1 < box.Cells.size(); ++taken) {
        pixels += box.Cells[taken].Pixels;
        if (pixels > half)
            break;
    }
    Box rest = box;
    rest.Cells = box.Cells.subspan(taken);
    rest.From[channel] = 16 * by_channel(rest.Cells.front());
    box.Cells = box.Cells.first(taken);
    box.To[channel] = 16 * by_channel(box.Cells.back());
    return rest;
}

QRgb ColorOf(const Box& box) {
    constexpr int Darkest = 16;
    Nibbles color{};
    for (std::size_t channel = 0; channel < 3; ++channel) {
        for (const Cell& cell : box.Cells)
            color[channel] += cell.Color[channel] * 16 + 15;
        color[channel] /= int(box.Cells.size());
    }
    const bool is_black = std::ranges::all_of(color, [](int value) { return value <= Darkest; });
    return is_black ? NoAlpha : qRgb(color[0], color[1], color[2]);
}

}  // namespace

QImage ReduceByMedianCut(const QImage& colors) {
    std::vector<Cell> cells = UsedCells(colors);
    std::vector<Box> boxes = {{cells, {0, 0, 0}, {255, 255, 255}}};
    boxes.reserve(PaletteSize);
    while (boxes.size() < PaletteSize) {
        const auto [box, channel] = LongestSide(boxes);
        if (!box)
            break;
        boxes.push_back(Divide(*box, channel));
    }

    QList<QRgb> palette(PaletteSize, NoAlpha);
    std::vector<int> index_of(CellCount);
    for (std::size_t i = 0; i < boxes.size(); ++i) {
        palette[qsizetype(i)] = ColorOf(boxes[i]);
        for (const Cell& cell : boxes[i].Cells)
            index_of[std::size_t(cell.Place)] = int(i);
    }
    return MapPixels(colors, palette, [&](QRgb color, int, int) { return index_of[std::size_t(CellOf(color))]; });
}

}  // namespace kwv

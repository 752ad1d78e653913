// The most frequent colours of a picture become its palette.
#include "imaging/gif/reduction_methods.h"
#include "platform/drawing/palette.h"

namespace kwv {

namespace {

// Counts colours. When they are too many, it looks at fewer bits of them from then on.
class Histogram {
public:
    struct Entry {
        QRgb Color = 0;
        std::uint32_t Count = 0;
        int Index = 0;  // in the palette
    };

    std::vector<Entry>& Entries() { return entries_; }  // in the order in which the colours appeared
    void Add(QRgb color, std::uint32_t count = 1);
    int IndexOf(QRgb color) const { return entries_[slots_[SlotOf(color & mask_)]].Index; }

private:
    static constexpr std::size_t MostEntries = 2049, SlotCount = 8192;
    static constexpr std::uint16_t Empty = 0xFFFF;

    std::size_t SlotOf(QRgb color) const;
    void Coarsen();

    int red_ = 0xFF, green_ = 0xFF, blue_ = 0xFF;  // the bits that still count
    QRgb mask_ = 0xFFFFFF;
    std::vector<Entry> entries_;
    std::vector<std::uint16_t> slots_ = std::vector<std::uint16_t>(SlotCount, Empty);
};

std::size_t Histogram::SlotOf(QRgb color) const {
    std::size_t slot = color * 0x9E3779B1u >> 19;
    while (slots_[slot] != Empty && entries_[slots_[slot]].Color != color)
        slot = (slot + 1) % SlotCount;
    return slot;
}

void Histogram::Add(QRgb color, std::uint32_t count) {
    std::uint16_t& entry = slots_[SlotOf(color & mask_)];
    if (entry == Empty) {
        if (entries_.size() == MostEntries) {
            Coarsen();
            return Add(color, count);
        }
        entry = std::uint16_t(entries_.size());
        entries_.push_back({color & mask_});
    }
    entries_[entry].Count += count;
}

// Blue, red and green lose a bit in turn.
void Histogram::Coarsen() {
    int& channel = red_ < green_ ? green_ : blue_ < red_ ? red_ : blue_;
    channel = channel << 1 & 0xFF;
    mask_ = QRgb(red_ << 16 | green_ << 8 | blue_);
    std::ranges::fill(slots_, Empty);
    for (const Entry& finer : std::exchange(entries_, {}))
        Add(finer.Color, finer.Count);
}

}  // namespace

QImage ReduceByHistogram(const QImage& colors) {
    Histogram histogram;
    for (int y = colors.height() - 1; y >= 0; --y)
        for (const QRgb color : std::span(PixelRow(colors, y), std::size_t(colors.width())))
            histogram.Add(color);

    std::vector<Histogram::Entry*> by_count;
    for (Histogram::Entry& entry : histogram.Entries())
        by_count.push_back(&entry);
    std::ranges::stable_sort(by_count, std::greater(), &Histogram::Entry::Count);

    QList<QRgb> palette(PaletteSize, UnusedColor);
    for (int i = 0; i < int(by_count.size()); ++i) {
        Histogram::Entry& entry = *by_count[std::size_t(i)];
        if (i < PaletteSize)
            palette[i] = entry.Color | NoAlpha;
        entry.Index = i < PaletteSize ? i : NearestColor(palette, entry.Color | NoAlpha);
    }
    return MapPixels(colors, palette, [&](QRgb color, int, int) { return histogram.IndexOf(color); });
}

}  // namespace kwv

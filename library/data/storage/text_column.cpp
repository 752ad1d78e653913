#include "library/data/storage/columns.h"
#include "library/data/values/text_order.h"
#include "library/data/values/utf8.h"
#include "library/data/values/variant_stream.h"

#include <QStringEncoder>

namespace kwv {

namespace {

constexpr std::size_t LargestBlock = std::numeric_limits<std::uint32_t>::max();
constexpr char16_t FirstByte = 0xDC00;  // bytes in a UTF-16 stream: half of a character, which no text has alone

bool IsAsciiOnly(std::span<const char> bytes) {
    return (std::accumulate(bytes.begin(), bytes.end(), 0, std::bit_or()) & 0x80) == 0;
}

QString BytesAsWide(std::string_view bytes) {
    QString wide;
    for (const char byte : bytes)
        wide += QChar(FirstByte + std::uint8_t(byte));
    return wide;
}

Variant WideTextOrBytes(const QString& stored) {
    const auto is_byte = [](QChar unit) { return unit >= FirstByte && unit <= QChar(FirstByte + 0xFF); };
    if (stored.isEmpty() || !std::all_of(stored.begin(), stored.end(), is_byte))
        return stored;
    QByteArray bytes;
    for (const QChar unit : stored)
        bytes += char(unit.unicode() - FirstByte);
    return Variant::Bytes(bytes);
}

}  // namespace

void TextColumn::Resize(int slots) {
    TqvColumn::Resize(slots);
    is_picture_.Resize(slots);
    cells_.Resize(std::size_t(slots), Cell());
    block_.Reserve(ReadableBehind);
}

void TextColumn::GiveBackMemory() {
    if (garbage_ > 0)
        CollectGarbage();
    cells_.GiveBackMemory();
    block_.GiveBackMemory(ReadableBehind);
}

Variant TextColumn::GetCell(int slot) const {
    const std::string_view content = View(slot);
    if (is_picture_[slot])
        return Variant::Bytes(QByteArray(content.data(), content.size()));
    const QString text = FromUtf8(content);
    return IsWide() ? Variant(text) : Variant::Text(text);
}

QString TextColumn::GetCellText(int slot) const {
    return is_picture_[slot] ? GetCell(slot).ToString() : FromUtf8(View(slot));
}

void TextColumn::SetCell(int slot, const Variant& value) {
    if (value.Type() == Variant::Kind::Bytes)
        return Store(slot, value.ToBytes(), Content::Picture);
    const QString text = value.ToString();
    QVarLengthArray<char, 256> ascii(text.size());
    char16_t units = 0;
    for (qsizetype at = 0; at < text.size(); ++at) {
        units |= text[at].unicode();
        ascii[at] = char(text[at].unicode());
    }
    if (units < 0x80)
        Store(slot, {ascii.data(), text.size()}, Content::Ascii);
    else
        Store(slot, QByteArray(QStringEncoder(QStringEncoder::Utf8)(text)), Content::OtherText);
}

void TextColumn::Store(int slot, QByteArrayView bytes, Content content) {
    Cell& cell = cells_[slot];
    const std::size_t length = std::size_t(bytes.size()), old_length = cell.Length;
    if (length > old_length) {
        if (block_.size() + length > LargestBlock)
            CollectGarbage();
        if (block_.size() + length > LargestBlock)
            throw Exception(u"A field can't hold more than 4 GB of text"_tr);
        if (const std::size_t needed = block_.size() + length + ReadableBehind; needed > block_.Capacity())
            MakeRoom(slot, needed);
        garbage_ += old_length;
        cell.Start = std::uint32_t(block_.size());
        block_.Append(bytes.data(), length);
    } else {
        garbage_ += old_length - length;
        std::copy(bytes.begin(), bytes.end(), block_.begin() + cell.Start);
    }
    cell.Length = std::uint32_t(length);
    picture_count_ += int(content == Content::Picture) - int(is_picture_[slot]);
    is_picture_.Set(slot, content == Content::Picture);
    is_ascii_ = is_ascii_ && content == Content::Ascii;

    // Not for a few bytes in a long column: each time costs a walk over all cells.
    if (garbage_ > block_.size() / 2 && garbage_ > cells_.size())
        CollectGarbage();
}

// A column is mostly filled from its first cell to its last: those behind will take about as much as those before. One
// long text among the first ones doesn't tell, so no step is a large one.
void TextColumn::MakeRoom(int slot, std::size_t needed) {
    const bool is_being_filled = slot + 1 < SlotCount() && !HasValue()[slot + 1];
    const std::size_t expected = is_being_filled ? std::size_t(double(needed) / (slot + 1) * SlotCount()) : 0;
    block_.Reserve(std::max(std::min(expected, 4 * needed), WithSpare(needed)));
}

void TextColumn::CollectGarbage() {
    Block<char> block;
    block.Reserve(block_.size() - garbage_ + ReadableBehind);
    for (Cell& cell : cells_) {
        const auto start = std::uint32_t(block.size());
        block.Append(block_.begin() + cell.Start, cell.Length);
        cell.Start = start;
    }
    block_ = std::move(block);
    garbage_ = 0;
    is_ascii_ = IsAsciiOnly(block_);
}

std::weak_ordering TextColumn::CompareCells(int slot, const TqvColumn& other, int other_slot) const {
    return CompareOrdinal(View(slot), static_cast<const TextColumn&>(other).View(other_slot));
}

void TextColumn::ReadText(int slot, TqkStream& stream) {
    MarkAsHeld(slot);
    if (IsWide() || stream.IsUnicode())
        return SetCell(slot, WideTextOrBytes(ReadStreamWideText(stream)));
    const QByteArray stored = ReadStreamAnsiText(stream);
    if (!IsAsciiOnly(stored))
        return SetCell(slot, TextOrBytes(stored));
    Store(slot, stored, Content::Ascii);
}

void TextColumn::WriteText(int slot, TqkStream& stream) const {
    const std::string_view content = View(slot);
    if (IsWide() || stream.IsUnicode())
        WriteStreamWideText(stream, is_picture_[slot] ? BytesAsWide(content) : GetCell(slot).ToString());
    else if (is_ascii_ || is_picture_[slot])
        WriteStreamAnsiText(stream, QByteArray::fromRawData(content.data(), content.size()));
    else
        stream.WriteText(GetCell(slot).ToString());
}

}  // namespace kwv

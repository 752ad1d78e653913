#include "library/data/storage/columns.h"
#include "library/data/values/text_order.h"
#include "library/data/values/variant_stream.h"

namespace {

constexpr std::size_t LargestBlock = std::numeric_limits<std::uint32_t>::max();
constexpr char16_t FirstByte = 0xDC00;   // bytes in a UTF-16 stream: half of a character, which no text has alone

bool IsAsciiOnly(std::string_view content) {
    return std::all_of(content.begin(), content.end(), [](char byte) { return std::uint8_t(byte) < 0x80; });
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
    cells_.resize(slots);
}

void TextColumn::GiveBackMemory() {
    if (garbage_ > 0)
        CollectGarbage();
    cells_.shrink_to_fit();
    block_.shrink_to_fit();
}

Variant TextColumn::GetCell(int slot) const {
    const std::string_view content = View(slot);
    if (is_picture_[slot])
        return Variant::Bytes(QByteArray(content.data(), content.size()));
    const QString text = QString::fromUtf8(content.data(), content.size());
    return IsWide() ? Variant(text) : Variant::Text(text);
}

void TextColumn::SetCell(int slot, const Variant& value) {
    const bool is_picture = value.Type() == Variant::Kind::Bytes;
    const QByteArray content = is_picture ? value.ToBytes() : value.ToString().toUtf8();
    Store(slot, {content.constData(), std::size_t(content.size())}, !is_picture);
}

void TextColumn::Store(int slot, std::string_view content, bool is_text) {
    Cell& cell = cells_[slot];
    if (content.size() > cell.Length) {
        if (block_.size() + content.size() > LargestBlock)
            CollectGarbage();
        if (block_.size() + content.size() > LargestBlock)
            throw Exception(u"A field can't hold more than 4 GB of text"_qs);
        garbage_ += cell.Length;
        cell.Start = std::uint32_t(block_.size());
        block_ += content;
    } else {
        garbage_ += cell.Length - content.size();
        std::copy(content.begin(), content.end(), block_.begin() + cell.Start);
    }
    cell.Length = std::uint32_t(content.size());
    is_picture_.Set(slot, !is_text);
    is_ascii_ = is_ascii_ && IsAsciiOnly(content);

    // Not for a few bytes in a long column: each time costs a walk over all cells.
    if (garbage_ > block_.size() / 2 && garbage_ > cells_.size())
        CollectGarbage();
}

void TextColumn::CollectGarbage() {
    std::string block;
    block.reserve(block_.size() - garbage_);
    for (Cell& cell : cells_) {
        const auto start = std::uint32_t(block.size());
        block.append(block_, cell.Start, cell.Length);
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
    const std::string_view content(stored.constData(), stored.size());
    IsAsciiOnly(content) ? Store(slot, content) : SetCell(slot, TextOrBytes(stored));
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

#include "library/data/storage/column.h"

#include "platform/base/errors.h"

namespace kwv {

void TqvColumn::Resize(int slots) { has_value_.Resize(slots); }

void TqvColumn::Set(int slot, const Variant& value) {
    const bool is_null = value.IsNull() || (value.IsEmpty() && Type.ValueKind != Variant::Kind::Empty);
    if (is_null)
        return SetNull(slot);
    SetCell(slot, value);
    has_value_.Set(slot, true);
}

void TqvColumn::SetNull(int slot) {
    if (!has_value_[slot])
        return;
    has_value_.Set(slot, false);
    ClearCell(slot);
}

QString TqvColumn::GetText(int slot) const {
    try {
        return has_value_[slot] ? GetCellText(slot) : QString();
    } catch (const EVariantError&) {
        return {};
    }
}

std::weak_ordering TqvColumn::Compare(int slot, const TqvColumn& other, int other_slot) const {
    const bool has_value = has_value_[slot], other_has_value = other.has_value_[other_slot];
    if (has_value && other_has_value)
        return CompareCells(slot, other, other_slot);
    return has_value <=> other_has_value;
}

void TqvColumn::Write(int slot, TqkStream& stream) const {
    const bool is_null = !has_value_[slot];
    stream.WriteNumber(std::uint8_t(is_null));
    if (!is_null)
        WriteCell(slot, stream);
}

void TqvColumn::Read(int slot, TqkStream& stream) {
    if (stream.ReadNumber<std::uint8_t>() != 0)
        return SetNull(slot);
    ReadCell(slot, stream);
    has_value_.Set(slot, Type.Cells != CellKind::Object);  // objects aren't stored
}

}  // namespace kwv

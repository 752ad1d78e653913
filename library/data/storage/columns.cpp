#include "library/data/storage/columns.h"

#include "library/data/values/order.h"
#include "library/data/values/variant_stream.h"
#include "platform/values/numbers.h"

namespace kwv {

std::unique_ptr<TqvColumn> MakeColumn(const TqvValueType& type) {
    switch (type.Cells) {
        case CellKind::Boolean: return std::make_unique<FixedColumn<std::uint8_t>>(type);
        case CellKind::Int16: return std::make_unique<FixedColumn<std::int16_t>>(type);
        case CellKind::UInt16: return std::make_unique<FixedColumn<std::uint16_t>>(type);
        case CellKind::Int32: return std::make_unique<FixedColumn<std::int32_t>>(type);
        case CellKind::Int64: return std::make_unique<FixedColumn<std::int64_t>>(type);
        case CellKind::Double: return std::make_unique<FixedColumn<double>>(type);
        case CellKind::Currency: return std::make_unique<FixedColumn<Currency>>(type);
        case CellKind::Date: return std::make_unique<FixedColumn<DateValue>>(type);
        case CellKind::TimeStamp: return std::make_unique<FixedColumn<TimeStamp>>(type);
        case CellKind::Text: return std::make_unique<TextColumn>(type);
        case CellKind::Variant: return std::make_unique<VariantColumn>(type);
        default: return std::make_unique<ObjectColumn>(type);
    }
}

// ---- values of any kind ----

void VariantColumn::Resize(int slots) {
    TqvColumn::Resize(slots);
    cells_.reserve(slots);  // no more than that
    cells_.resize(slots);
}

void VariantColumn::SetCell(int slot, const Variant& value) {
    cells_[slot] = HoldsDecimals() ? value.As(Variant::Kind::Decimal) : value;
}

std::weak_ordering VariantColumn::CompareCells(int slot, const TqvColumn& other, int other_slot) const {
    return SortOrder(cells_[slot], static_cast<const VariantColumn&>(other).cells_[other_slot]);
}

// Decimal numbers are stored as texts. They have a point in every locale; older ones may have its comma.
void VariantColumn::WriteCell(int slot, TqkStream& stream) const {
    const Variant& cell = cells_[slot];
    SaveVariantToStream(stream, HoldsDecimals() ? Variant::Text(QString::fromLatin1(cell.ToDecimal().Digits)) : cell);
}

void VariantColumn::ReadCell(int slot, TqkStream& stream) {
    const Variant stored = LoadVariantFromStream(stream);
    if (!HoldsDecimals() || !stored.IsText())
        return SetCell(slot, stored);
    const QString number = stored.ToString().replace(u',', u'.');
    if (!TryStrToFloat(number))
        throw EReadError();
    cells_[slot] = DecimalOf(number.toLatin1());
}

// ---- owned objects ----

TPersistent* ObjectColumn::Object(int slot) const {
    const auto found = objects_.find(slot);
    return found == objects_.end() ? nullptr : found->second.get();
}

void ObjectColumn::SetObject(int slot, std::unique_ptr<TPersistent> object) {
    SetNull(slot);
    if (!object)
        return;
    objects_[slot] = std::move(object);
    MarkAsHeld(slot);
}

void ObjectColumn::SetCell(int, const Variant&) {
    throw EVariantError(u"A value can't take the place of an object that a record owns"_tr);
}

std::weak_ordering ObjectColumn::CompareCells(int slot, const TqvColumn& other, int other_slot) const {
    return std::compare_three_way()(Object(slot), static_cast<const ObjectColumn&>(other).Object(other_slot));
}

void ObjectColumn::ClearCell(int slot) {
    const auto taken_out = objects_.extract(slot);  // first: an object may ask for others while it goes
}

}  // namespace kwv

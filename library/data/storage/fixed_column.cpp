#include "library/data/storage/columns.h"
#include "library/data/values/extended_float.h"
#include "library/data/values/order.h"
#include "library/data/values/variant_stream.h"

namespace kwv {

namespace {

// ---- each kind of cell as a Variant and back ----

template <class Cell>
Variant ToVariant(const Cell& cell) {
    return cell;
}
Variant ToVariant(std::uint8_t cell) { return cell != 0; }
Variant ToVariant(const TimeStamp& cell) { return DateValue{Variant(cell).ToDate()}; }

void Take(std::uint8_t& cell, const Variant& value) { cell = value.ToBool(); }
void Take(std::int16_t& cell, const Variant& value) { cell = std::int16_t(value.As(Variant::Kind::SmallInt).ToInt()); }
void Take(std::uint16_t& cell, const Variant& value) { cell = std::uint16_t(value.As(Variant::Kind::Word).ToInt()); }
void Take(std::int32_t& cell, const Variant& value) { cell = value.ToInt(); }
void Take(std::int64_t& cell, const Variant& value) { cell = value.ToInt64(); }
void Take(double& cell, const Variant& value) { cell = value.ToDouble(); }
void Take(Currency& cell, const Variant& value) { cell = value.ToCurrency(); }
void Take(DateValue& cell, const Variant& value) { cell.Days = value.ToDate(); }
void Take(TimeStamp& cell, const Variant& value) { cell = value.ToTimeStamp(); }

// ---- their order ----

template <class Cell>
std::weak_ordering Order(const Cell& a, const Cell& b) {
    return a <=> b;
}
std::weak_ordering Order(double a, double b) { return SortOrder(a, b); }
std::weak_ordering Order(DateValue a, DateValue b) { return SortOrder(TimeLine(a.Days), TimeLine(b.Days)); }

// ---- their bytes in a stream ----

template <class Cell>
void WriteTo(TStream& stream, const Cell& cell) {
    stream.WriteNumber(cell);
}
void WriteTo(TStream& stream, double cell) { WriteStreamExtended(stream, cell); }
void WriteTo(TStream& stream, Currency cell) { stream.WriteNumber(cell.TenThousandths); }
void WriteTo(TStream& stream, DateValue cell) { stream.WriteNumber(cell.Days); }
void WriteTo(TStream& stream, const TimeStamp& cell) { SaveVariantToStream(stream, ToVariant(cell)); }

template <class Cell>
void ReadFrom(TStream& stream, Cell& cell) {
    cell = stream.ReadNumber<Cell>();
}
void ReadFrom(TStream& stream, std::uint8_t& cell) { cell = stream.ReadNumber<std::uint8_t>() != 0; }
void ReadFrom(TStream& stream, double& cell) { cell = ReadStreamExtended(stream); }
void ReadFrom(TStream& stream, Currency& cell) { cell.TenThousandths = stream.ReadNumber<std::int64_t>(); }
void ReadFrom(TStream& stream, DateValue& cell) { cell.Days = stream.ReadNumber<double>(); }
void ReadFrom(TStream& stream, TimeStamp& cell) { cell = LoadVariantFromStream(stream).ToTimeStamp(); }

}  // namespace

template <class Cell>
void FixedColumn<Cell>::Resize(int slots) {
    TqvColumn::Resize(slots);
    cells_.Resize(std::size_t(slots), Cell());
}

template <class Cell>
Variant FixedColumn<Cell>::GetCell(int slot) const {
    return ToVariant(cells_[slot]);
}

template <class Cell>
void FixedColumn<Cell>::SetCell(int slot, const Variant& value) {
    Take(cells_[slot], value);
}

template <class Cell>
std::weak_ordering FixedColumn<Cell>::CompareCells(int slot, const TqvColumn& other, int other_slot) const {
    return Order(cells_[slot], static_cast<const FixedColumn&>(other).cells_[other_slot]);
}

template <class Cell>
void FixedColumn<Cell>::ReadCell(int slot, TqkStream& stream) {
    ReadFrom(stream, cells_[slot]);
}

template <class Cell>
void FixedColumn<Cell>::WriteCell(int slot, TqkStream& stream) const {
    WriteTo(stream, cells_[slot]);
}

template class FixedColumn<std::uint8_t>;
template class FixedColumn<std::int16_t>;
template class FixedColumn<std::uint16_t>;
template class FixedColumn<std::int32_t>;
template class FixedColumn<std::int64_t>;
template class FixedColumn<double>;
template class FixedColumn<Currency>;
template class FixedColumn<DateValue>;
template class FixedColumn<TimeStamp>;

}  // namespace kwv

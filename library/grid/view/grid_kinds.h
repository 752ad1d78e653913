// The small enumerations that all parts of the grid speak of.
#pragma once

#include <cstdint>

namespace kwv {

// How much of a view a new setting touches: its picture, its layout, or also the heights that it has measured.
enum class TqvViewChangeKind : std::uint8_t { Properties, Layout, Size };

// The ordinary rows have a row index. The special ones stand above them and have none.
enum class TqvGridRecordKind : std::int8_t { None = -1, Normal, NewItem, Filter };

// Where a column's header or footer cell stands.
enum class TqvGridItemContainerKind : std::uint8_t { None, CustomizationForm, Header, GroupByBox, Footer };

enum class TqvGridCellState : std::uint8_t { Normal, Hot, Pressed };

// The room between a cell's border and its text, on each side.
constexpr int GridCellTextOffset = 2;

}  // namespace kwv

// The records of a table in a stream, beside the names of their columns. So the next version of a program reads them
// whatever columns it has.
//
//     text "GridRecords1"; int32: the number of columns; for each its name, and a byte, 1 where texts are kept beside
//     the values; and the records as the data controller writes them (stored_table.h)
//
// A column without a name goes by its ID. Streams that begin with the IDs of all columns, each an int32, are read too.
#pragma once

#include <QStringList>

namespace kwv {

class TqvCustomGridTableView;
class TStream;

void WriteRecords(TStream& stream, TqvCustomGridTableView& view);

// Puts the stream's records in place of the view's. Answers the columns that had values for which there is no place any
// more: the view has no such column, or it holds another type, perhaps with fewer digits. A damaged stream is an
// exception, and changes nothing.
[[nodiscard]] QStringList ReadRecords(TStream& stream, TqvCustomGridTableView& view);

}  // namespace kwv

// The records of a data controller in a stream: "DataController1", the number of fields and the kind of each, the
// number of records, and the records. The controller itself reads only those that have its own fields.
#pragma once

#include "library/data/storage/data_storage.h"

#include <functional>

namespace kwv {

constexpr const char* StoredTableSignature = "DataController1";

// Reads them whatever fields they have. The storage has one for each then, and the records. It is to be empty, and
// WithRecordIDs as the controller was. The stream doesn't tell in which fields texts are kept beside the values.
void ReadStoredTable(TStream& stream, TqvDataStorage& storage, const std::function<bool(int field)>& has_texts);

}  // namespace kwv

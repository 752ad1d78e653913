#include "library/data/controller/table/data_table.h"
#include "library/data/data_strings.h"
#include "library/data/values/filer.h"

namespace kwv {

namespace {

constexpr const char* StoredTableSignature = "DataController1";

// Those of the items, in their order. A field that shows the values of another one adds none.
std::vector<const TqvValueDef*> StreamedDefs(const TqvCustomDataFieldList& fields) {
    std::vector<const TqvValueDef*> defs;
    for (int i = 0; i < fields.ItemCount(); ++i)
        if (const TqvValueDef* const def = fields[i].ValueDef(); def && def->Link == &fields[i])
            defs.push_back(def);
    return defs;
}

void Require(bool fits) {
    if (!fits)
        throw EqvInvalidDataControllerOperation(DataString("qvSDataInvalidStreamFormat"));
}

}  // namespace

void DataTable::WriteRecordsToStream(TStream& stream) const {
    RequireOwnRecords();
    const std::vector<const TqvValueDef*> defs = StreamedDefs(fields_);
    TqvWriter writer(stream);
    writer.WriteText(StoredTableSignature);
    writer.WriteInt32(int(defs.size()));
    for (const TqvValueDef* const def : defs)
        writer.WriteText(def->Type.ClassName);
    writer.WriteInt32(RecordCount());
    for (int record = 0; record < RecordCount(); ++record)
        storage_.SaveRecord(record, stream, defs);
}

void DataTable::ReadRecordsFromStream(TStream& stream) {
    RequireOwnRecords();
    const std::vector<const TqvValueDef*> defs = StreamedDefs(fields_);
    TqvReader reader(stream);
    Require(reader.ReadText() == StoredTableSignature);
    Require(reader.ReadInt32() == int(defs.size()));
    for (const TqvValueDef* const def : defs)
        Require(reader.ReadText() == def->Type.ClassName);
    const int count = reader.ReadInt32();

    const Updating update(*this);
    storage_.LoadRecords(count, stream, defs);
    RecordsReplaced();
}

}  // namespace kwv

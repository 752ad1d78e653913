// A storage with a field of every type that is stored, for streams to be read into.
#pragma once

#include "library/data/storage/data_storage.h"

namespace kwv {

class SampleRecords {
public:
    explicit SampleRecords(int count = 1) {
        for (const TqvValueType& type : ValueTypes)
            if (&type != &TqvObjectValueType)
                Defs.push_back(&Storage.AddDef(type, {.KeepText = type.IsTextType()}));
        Storage.SetWithRecordIDs(true);
        Storage.SetRecordCount(count);
    }

    // The same in all fields, as far as they can take it.
    void Fill(int record, const Variant& value) {
        for (const TqvValueDef* def : Defs)
            if (Variant fitting = value; def->Type.CoerceValue(fitting))
                Storage.StoreValue(record, *def, fitting);
    }

    QByteArray Saved() const {
        TMemoryStream stream;
        for (int record = 0; record < Storage.RecordCount(); ++record)
            Storage.SaveRecord(record, stream, Defs);
        return stream.Bytes();
    }
    void Load(const QByteArray& bytes, int count) {
        TMemoryStream stream(bytes);
        Storage.LoadRecords(count, stream, Defs);
    }

    TqvDataStorage Storage;
    std::vector<const TqvValueDef*> Defs;
};

}  // namespace kwv

// What the storage knows of a field, and where it takes values from.
#pragma once

#include "library/data/storage/value_type.h"

namespace kwv {

class TqvCustomDataField;

class TqvValueDef {
public:
    struct Options {
        bool KeepValue = true;  // False: records keep none where KeptValuesOnly is set; internal ones do
        bool KeepText = false;  // a display text beside each value
        TqvCustomDataField* Link = nullptr;
    };
    TqvValueDef(const TqvValueType& type, const Options& options, int index)
        : Type(type), KeepValue(options.KeepValue), KeepText(options.KeepText), Link(options.Link), index_(index) {}

    const TqvValueType& Type;
    const bool KeepValue;
    const bool KeepText;
    TqvCustomDataField* Link;  // the field whose values these are

    int Index() const { return index_; }

private:
    friend class TqvDataStorage;
    int index_;  // in the storage's list
};

// Where FillRecordFromReader takes the values of a record from.
class TqvValueDefReader {
public:
    virtual ~TqvValueDefReader() = default;
    virtual Variant ProvideValue(const TqvValueDef&) { return Variant::Null(); }
    virtual QString ProvideText(const TqvValueDef&) { return {}; }
    virtual bool IsSkipped(const TqvValueDef&) { return false; }
};

}  // namespace kwv

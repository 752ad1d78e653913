// Rows of values with a column for each field. A row is named by its slot.
#pragma once

#include "library/data/storage/columns.h"
#include "library/data/storage/value_def.h"

namespace kwv {

class RecordRows {
public:
    struct Field {
        std::unique_ptr<TqvColumn> Values;  // null: these records keep none
        std::unique_ptr<TextColumn> Texts;  // null: no display texts
    };
    using Defs = std::span<const TqvValueDef* const>;

    const Field& operator[](const TqvValueDef& def) const { return fields_[std::size_t(def.Index())]; }
    void AddField(const TqvValueDef& def, bool is_kept);  // as the last one
    Field TakeField(const TqvValueDef& def);              // out of the rows
    bool KeepsValues() const;                             // of one field at least

    // There may be more slots than records, so that not all columns grow each time one comes.
    int SlotCount() const { return exists_.Count(); }
    void SetSlotCount(int count);
    void MakeRoomFor(int slot);
    void GiveBackMemory();

    // A record without a row has no values yet.
    bool Exists(int slot) const { return exists_[slot]; }
    void Create(int slot) { exists_.Set(slot, true); }
    void Clear(int slot);  // with all that its values own

    int ID(int slot) const { return ids_.empty() ? 0 : ids_[std::size_t(slot)]; }
    void SetID(int slot, int id);

    void Write(int slot, TStream& stream, Defs defs, bool with_id) const;
    void Read(int slot, TStream& stream, Defs defs, bool with_id);

private:
    std::vector<Field> fields_;  // in the order of the defs
    Bits exists_;
    std::vector<std::int32_t> ids_;  // empty until there is one
};

}  // namespace kwv

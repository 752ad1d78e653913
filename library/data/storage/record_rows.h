// Rows of values with a column for each field. A row is named by its slot.
#pragma once

#include "library/data/storage/columns.h"
#include "library/data/storage/value_def.h"

class RecordRows {
public:
    struct Field {
        std::unique_ptr<TqvColumn> Values;                    // null: these records keep none
        std::unique_ptr<TextColumn> Texts;                    // null: no display texts
    };
    using Defs = std::span<const TqvValueDef* const>;

    const Field& At(const TqvValueDef& def) const { return fields_[std::size_t(def.Index())]; }
    void AddField(const TqvValueDef& def, bool is_kept);      // as the last one
    void RemoveField(const TqvValueDef& def);
    bool HasFields() const;                                   // that keep values

    // There may be more slots than records, so that records can come without all columns growing each time.
    int SlotCount() const { return exists_.Count(); }
    void SetSlotCount(int count);
    void MakeRoomFor(int slot);
    void GiveBackMemory();

    bool Exists(int slot) const { return slot < SlotCount() && exists_[slot]; }
    void Create(int slot);                                    // nothing when it exists
    void Clear(int slot);                                     // and what its values own
    void ClearAll();

    int ID(int slot) const { return slot < int(ids_.size()) ? ids_[std::size_t(slot)] : 0; }
    void SetID(int slot, int id);

    void Write(int slot, TStream& stream, Defs defs, bool with_id) const;
    void Read(int slot, TStream& stream, Defs defs, bool with_id);

private:
    std::vector<Field> fields_;                               // in the order of the defs
    Bits exists_;
    std::vector<std::int32_t> ids_;                           // as far as there are any
};

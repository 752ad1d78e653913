#include "library/data/storage/record_rows.h"

#include "library/data/data_strings.h"

namespace kwv {

namespace {

[[noreturn]] void FailToRead() { throw EReadError(DataString("qvSDataReadError")); }

template <class Visit>
void ForEachColumn(const std::vector<RecordRows::Field>& fields, Visit visit) {
    for (const auto& [values, texts] : fields) {
        if (values)
            visit(*values);
        if (texts)
            visit(*texts);
    }
}

}  // namespace

void RecordRows::AddField(const TqvValueDef& def, bool is_kept) {
    Field& field = fields_.emplace_back();
    if (!is_kept)
        return;
    field.Values = MakeColumn(def.Type);
    field.Values->Resize(SlotCount());
    if (!def.KeepText)
        return;
    field.Texts = std::make_unique<TextColumn>(TqvStringValueType);
    field.Texts->Resize(SlotCount());
}

RecordRows::Field RecordRows::TakeField(const TqvValueDef& def) {
    Field field = std::move(fields_[def.Index()]);
    fields_.erase(fields_.begin() + def.Index());
    return field;
}

bool RecordRows::KeepsValues() const {
    return std::any_of(fields_.begin(), fields_.end(), [](const Field& field) { return field.Values != nullptr; });
}

void RecordRows::SetSlotCount(int count) {
    ForEachColumn(fields_, [=](TqvColumn& column) { column.Resize(count); });
    exists_.Resize(count);
    if (!ids_.empty())
        ids_.resize(count);
}

void RecordRows::MakeRoomFor(int slot) {
    if (slot >= SlotCount())
        SetSlotCount(int(WithSpare(std::size_t(slot))));
}

void RecordRows::GiveBackMemory() {
    ForEachColumn(fields_, [](TqvColumn& column) { column.GiveBackMemory(); });
    ids_.shrink_to_fit();
}

void RecordRows::Clear(int slot) {
    if (!Exists(slot))
        return;
    exists_.Set(slot, false);
    ForEachColumn(fields_, [=](TqvColumn& column) { column.SetNull(slot); });
    if (!ids_.empty())
        ids_[slot] = 0;
}

void RecordRows::SetID(int slot, int id) {
    ids_.resize(SlotCount());
    ids_[slot] = id;
}

void RecordRows::Write(int slot, TStream& stream, Defs defs, bool with_id) const {
    WriteMarkedBlock(stream, [&](TqkStream& block) {
        block.WriteNumber(std::uint8_t(!Exists(slot)));
        if (!Exists(slot))
            return;
        if (with_id)
            block.WriteNumber(std::int32_t(ID(slot)));
        for (const TqvValueDef* def : defs) {
            const auto& [values, texts] = (*this)[*def];
            if (values)
                values->Write(slot, block);
            if (texts)
                texts->WriteText(slot, block);
        }
    });
}

void RecordRows::Read(int slot, TStream& stream, Defs defs, bool with_id) {
    TqkStream block(stream);
    const auto has_no_row = block.ReadNumber<std::uint8_t>();
    if (has_no_row > 1)  // the start of a marker that was cut off, for one
        FailToRead();
    if (has_no_row)
        return Clear(slot);
    Create(slot);
    if (with_id)
        SetID(slot, block.ReadNumber<std::int32_t>());
    try {
        for (const TqvValueDef* def : defs) {
            const auto& [values, texts] = (*this)[*def];
            if (values)
                values->Read(slot, block);
            if (texts)
                texts->ReadText(slot, block);
        }
    } catch (const EVariantError&) {  // a value of another kind than the field's
        FailToRead();
    }
}

}  // namespace kwv

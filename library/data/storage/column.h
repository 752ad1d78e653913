// The values of one field, side by side. Each record has its place in them, its slot.
#pragma once

#include "library/base/marked_stream.h"
#include "library/data/storage/bits.h"
#include "library/data/storage/value_type.h"

namespace kwv {

class TqvColumn {
public:
    explicit TqvColumn(const TqvValueType& type) : Type(type) {}
    virtual ~TqvColumn() = default;

    const TqvValueType& Type;

    int SlotCount() const { return has_value_.Count(); }
    virtual void Resize(int slots);   // new ones are Null
    virtual void GiveBackMemory() {}  // that was kept for growing

    const Bits& HasValue() const { return has_value_; }  // 0: Null

    Variant Get(int slot) const { return has_value_[slot] ? GetCell(slot) : Variant::Null(); }
    QString GetText(int slot) const;           // "" for Null and for what has no text
    void Set(int slot, const Variant& value);  // EVariantError: the old value stays
    void SetNull(int slot);

    // In the order of SortOrder. The other column has the same type.
    std::weak_ordering Compare(int slot, const TqvColumn& other, int other_slot) const;

    void Read(int slot, TqkStream& stream);
    void Write(int slot, TqkStream& stream) const;

protected:
    void MarkAsHeld(int slot) { has_value_.Set(slot, true); }

    virtual Variant GetCell(int slot) const = 0;
    virtual QString GetCellText(int slot) const { return GetCell(slot).ToString(); }
    virtual void SetCell(int slot, const Variant& value) = 0;
    virtual void ClearCell(int) {}
    virtual std::weak_ordering CompareCells(int slot, const TqvColumn& other, int other_slot) const = 0;
    virtual void ReadCell(int slot, TqkStream& stream) = 0;
    virtual void WriteCell(int slot, TqkStream& stream) const = 0;

private:
    Bits has_value_;
};

}  // namespace kwv

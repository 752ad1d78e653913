// Columns of every kind, and the way to the bare values in them. With one AddKeys for each kind that matters:
//
//     VisitColumn(*storage.Values(def), [&](const auto& column) { AddKeys(keys, column); });
#pragma once

#include "library/data/storage/block.h"
#include "library/data/storage/column.h"
#include "platform/objects/persistent.h"

#include <string_view>

namespace kwv {

// Cells of one fixed size. Booleans are 0 and 1 in eight bits.
template <class Cell>
class FixedColumn : public TqvColumn {
public:
    using TqvColumn::TqvColumn;

    std::span<const Cell> Cells() const { return cells_; }  // one for each slot; what stands for a Null is open

    void Resize(int slots) override;
    void GiveBackMemory() override { cells_.GiveBackMemory(); }

protected:
    Variant GetCell(int slot) const override;
    void SetCell(int slot, const Variant& value) override;
    std::weak_ordering CompareCells(int slot, const TqvColumn& other, int other_slot) const override;
    void ReadCell(int slot, TqkStream& stream) override;
    void WriteCell(int slot, TqkStream& stream) const override;

private:
    Block<Cell> cells_;
};

// Texts lie one after the other in one block, as UTF-8. String fields hold pictures as well: bytes that are no text.
class TextColumn : public TqvColumn {
public:
    using TqvColumn::TqvColumn;

    struct Cell {
        std::uint32_t Start = 0, Length = 0;
    };
    std::span<const Cell> Cells() const { return cells_; }
    // Eight more bytes can be read behind each text, so that loops may take it word by word.
    static constexpr std::size_t ReadableBehind = 8;
    std::string_view View(int slot) const {
        const Cell& cell = cells_[std::size_t(slot)];
        return {block_.begin() + cell.Start, cell.Length};
    }
    bool HasPictures() const { return picture_count_ > 0; }
    bool IsAscii() const { return is_ascii_; }  // then the bytes are in ordinal order as they stand

    // Display texts are stored without a mark for Null.
    void ReadText(int slot, TqkStream& stream);
    void WriteText(int slot, TqkStream& stream) const;

    void Resize(int slots) override;
    void GiveBackMemory() override;

protected:
    Variant GetCell(int slot) const override;
    QString GetCellText(int slot) const override;
    void SetCell(int slot, const Variant& value) override;
    void ClearCell(int slot) override { Store(slot, {}, Content::Ascii); }
    std::weak_ordering CompareCells(int slot, const TqvColumn& other, int other_slot) const override;
    void ReadCell(int slot, TqkStream& stream) override { ReadText(slot, stream); }
    void WriteCell(int slot, TqkStream& stream) const override { WriteText(slot, stream); }

private:
    enum class Content { Ascii, OtherText, Picture };

    bool IsWide() const { return Type.ValueKind == Variant::Kind::WideText; }
    void Store(int slot, QByteArrayView bytes, Content content);
    void MakeRoom(int slot, std::size_t needed);
    void CollectGarbage();

    Block<Cell> cells_;
    Bits is_picture_;
    int picture_count_ = 0;
    Block<char> block_;
    std::size_t garbage_ = 0;  // bytes of the block that no cell uses
    bool is_ascii_ = true;
};

// Values of any kind, or decimal numbers of any length.
class VariantColumn : public TqvColumn {
public:
    using TqvColumn::TqvColumn;

    std::span<const Variant> Cells() const { return cells_; }

    void Resize(int slots) override;
    void GiveBackMemory() override { cells_.shrink_to_fit(); }

protected:
    Variant GetCell(int slot) const override { return cells_[std::size_t(slot)]; }
    void SetCell(int slot, const Variant& value) override;
    void ClearCell(int slot) override { cells_[std::size_t(slot)] = Variant(); }
    std::weak_ordering CompareCells(int slot, const TqvColumn& other, int other_slot) const override;
    void ReadCell(int slot, TqkStream& stream) override;
    void WriteCell(int slot, TqkStream& stream) const override;

private:
    bool HoldsDecimals() const { return Type.ValueKind == Variant::Kind::Decimal; }

    std::vector<Variant> cells_;
};

// Objects that belong to their record and go with it. They are neither copied nor stored.
class ObjectColumn : public TqvColumn {
public:
    using TqvColumn::TqvColumn;

    const auto& Objects() const { return objects_; }  // by slot, only those that are there
    TPersistent* Object(int slot) const;              // null when there is none
    void SetObject(int slot, std::unique_ptr<TPersistent> object);

protected:
    Variant GetCell(int slot) const override { return Object(slot); }
    void SetCell(int slot, const Variant& value) override;
    void ClearCell(int slot) override;
    std::weak_ordering CompareCells(int slot, const TqvColumn& other, int other_slot) const override;
    void ReadCell(int slot, TqkStream&) override { ClearCell(slot); }
    void WriteCell(int, TqkStream&) const override {}

private:
    std::unordered_map<int, std::unique_ptr<TPersistent>> objects_;
};

std::unique_ptr<TqvColumn> MakeColumn(const TqvValueType& type);

// Calls the visitor with the column as the class that it is.
template <class Visitor>
auto VisitColumn(const TqvColumn& column, Visitor&& visitor) {
    switch (column.Type.Cells) {
        case CellKind::Boolean: return visitor(static_cast<const FixedColumn<std::uint8_t>&>(column));
        case CellKind::Int16: return visitor(static_cast<const FixedColumn<std::int16_t>&>(column));
        case CellKind::UInt16: return visitor(static_cast<const FixedColumn<std::uint16_t>&>(column));
        case CellKind::Int32: return visitor(static_cast<const FixedColumn<std::int32_t>&>(column));
        case CellKind::Int64: return visitor(static_cast<const FixedColumn<std::int64_t>&>(column));
        case CellKind::Double: return visitor(static_cast<const FixedColumn<double>&>(column));
        case CellKind::Currency: return visitor(static_cast<const FixedColumn<Currency>&>(column));
        case CellKind::Date: return visitor(static_cast<const FixedColumn<DateValue>&>(column));
        case CellKind::TimeStamp: return visitor(static_cast<const FixedColumn<TimeStamp>&>(column));
        case CellKind::Text: return visitor(static_cast<const TextColumn&>(column));
        case CellKind::Variant: return visitor(static_cast<const VariantColumn&>(column));
        default: return visitor(static_cast<const ObjectColumn&>(column));
    }
}

}  // namespace kwv

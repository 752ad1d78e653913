// Asks the same of all cells of a column, in the order in which they lie in memory.
#pragma once

#include "library/data/storage/bits.h"
#include "library/data/storage/record_slots.h"

#include <QtEndian>
#include <algorithm>

namespace kwv {

// A bit for each slot. No branch depends on an answer, which couldn't be foreseen.
template <class Test>
Bits ScanSlots(const RecordSlots& records, const Test& test) {
    Bits answers(records.SlotCount());
    for (int first = 0; first < answers.Count(); first += Bits::WordSize) {
        std::uint8_t bytes[Bits::WordSize] = {};
        const int count = std::min(Bits::WordSize, answers.Count() - first);
        for (int i = 0; i < count; ++i)
            bytes[i] = test(first + i);
        std::uint64_t word = 0;
        // The product gathers the lowest bits of eight bytes in its highest.
        for (int i = 0; i < Bits::WordSize; i += 8)
            word |= qFromLittleEndian<quint64>(bytes + i) * 0x0102040810204080 >> 56 << i;
        answers.SetWord(first / Bits::WordSize, word);
    }
    return answers;
}

// From a bit for each slot to one for each record.
inline Bits ByRecord(const RecordSlots& records, Bits of_slots) {
    if (records.AreInOrder())
        return of_slots;
    Bits of_records(records.Count());
    for (int record = 0; record < records.Count(); ++record)
        of_records.Set(record, of_slots[records[record]]);
    return of_records;
}

}  // namespace kwv

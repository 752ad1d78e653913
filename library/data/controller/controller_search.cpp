// How a data controller finds records by their texts.
#include "library/data/controller/data_controller.h"
#include "library/data/controller/filtering/column_scan.h"
#include "library/data/values/text_match.h"
#include "library/data/values/utf8.h"

namespace kwv {

// None when the records have to be asked one by one.
std::optional<Bits> TqvCustomDataController::RecordsBeginningWith(int item, const QString& text) const {
    const TextColumn* const texts = ShownTexts(item);
    if (!texts || text.isEmpty() || !text.isValidUtf16())
        return std::nullopt;
    const CaselessPrefix prefix(text);
    const RecordSlots& slots = storage_.Slots();
    return ByRecord(slots, ScanSlots(slots, [&](int slot) { return prefix.Begins(texts->View(slot)); }));
}

int TqvCustomDataController::FindRecordByDisplayText(int start, int item, const QString& text, bool partial, bool wrap,
                                                     bool forward) const {
    return FindRecord({start, item, text, partial, wrap, forward}, &TqvCustomDataController::GetDisplayText);
}

// For the incremental search.
int TqvCustomDataController::FindMatch(const TextSearch& search, bool is_next) {
    return IsGridMode() ? SearchWindow(search, is_next)
                        : FindRecord(search, &TqvCustomDataController::GetIncrementalSearchText);
}

int TqvCustomDataController::FindRecord(const TextSearch& search, TextOfRecord text_of) const {
    constexpr int NearPlaces = 1000;  // a match among these is found sooner than the column is read
    const std::vector<int>& listed = list_.Records();
    const int count = int(listed.size()), record_count = RecordCount();
    if (search.Start < 0 || search.Start >= count)
        return -1;
    const int last = search.GoesForward ? count - 1 : 0;
    const int steps = search.Wraps && search.Start != 0 ? count : std::abs(last - search.Start) + 1;
    std::optional<Bits> candidates;
    for (int step = 0, place = search.Start; step < steps; ++step) {
        if (step == NearPlaces)
            candidates = RecordsBeginningWith(search.Item, search.Text);
        const int record = listed[std::size_t(place)];
        const bool matches = record >= 0 && (!candidates || (*candidates)[record]) &&
                             TextMatchesPattern((this->*text_of)(record, search.Item), search.Text, search.IsPartial);
        if (RecordCount() != record_count || int(listed.size()) != count)
            return -1;  // whoever gave the text has changed the records
        if (matches)
            return record;
        place = place == last ? count - 1 - last : place + (search.GoesForward ? 1 : -1);  // from one end to the other
    }
    return -1;
}

}  // namespace kwv

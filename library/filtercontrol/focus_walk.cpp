#include "library/filtercontrol/focus_walk.h"

namespace kwv {

namespace {

enum class Entry : std::uint8_t { First, Main, Last };

struct StepRule {
    int Along;     // Parts to the right, within the row.
    int Across;    // Rows down, when it doesn't or can't go along.
    Entry Enters;  // Where it arrives in another row.
};

// By FocusStep.
// clang-format off
constexpr StepRule Rules[] = {
    {-1,  0, Entry::Main},   // Left
    {+1,  0, Entry::Main},   // Right
    { 0, -1, Entry::Main},   // Up
    { 0, +1, Entry::Main},   // Down
    {-1, -1, Entry::Last},   // Previous
    {+1, +1, Entry::First},  // Next
    { 0, -1, Entry::Last},   // PreviousRow
    { 0, +1, Entry::First},  // NextRow
};
// clang-format on

TqvFilterControlHitTest Enter(TqvCustomRowViewInfo& row, Entry entry) {
    const std::vector<FilterRowPart> parts = row.Parts();
    return {entry == Entry::First ? parts.front() : entry == Entry::Last ? parts.back() : parts[1], &row};
}

}  // namespace

TqvFilterControlHitTest MainPartOf(TqvCustomRowViewInfo& row) { return Enter(row, Entry::Main); }

int LineOf(std::span<TqvCustomRowViewInfo* const> rows, const TqvFilterControlHitTest& element) {
    if (element.Part == TqvFilterControlPart::AddCondition)
        return int(rows.size());
    return int(std::ranges::find(rows, element.Row.Get()) - rows.begin());
}

TqvFilterControlHitTest WalkFocus(std::span<TqvCustomRowViewInfo* const> rows, const TqvFilterControlHitTest& from,
                                  FocusStep step) {
    const StepRule& rule = Rules[std::size_t(step)];
    const int count = int(rows.size());
    int line = LineOf(rows, from);
    if (line == count)  // The button has no neighbours, so both side arrows lead up.
        return rule.Across > 0 ? from : Enter(*rows.back(), rule.Enters);

    if (rule.Along != 0) {
        const std::vector<FilterRowPart> parts = from.Row->Parts();
        const auto place = std::ranges::find(parts, FilterRowPart(from)) - parts.begin() + rule.Along;
        if (place >= 0 && place < std::ssize(parts))
            return {parts[std::size_t(place)], from.Row};
    }
    line += rule.Across;
    if (rule.Across == 0 || line < 0)
        return from;
    if (line == count)
        return {{TqvFilterControlPart::AddCondition}, from.Row};
    return Enter(*rows[std::size_t(line)], rule.Enters);
}

}  // namespace kwv

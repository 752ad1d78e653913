#include "library/editors/masks/reg_expr_ex_mode.h"

#include "library/editors/masks/characters.h"
#include "platform/drawing/line_breaks.h"

namespace kwv {

// The places between the units of a text, both of its ends among them.
class TqvMaskEditRegExprExMode::Units {
public:
    std::vector<int> Stops;
    // Where the forced beginning ends; 0 if there is none.
    int FirstFree = 0;

    int StopAtOrBefore(int place) const { return *(std::ranges::upper_bound(Stops, std::max(place, 0)) - 1); }
    int StopAtOrBehind(int place) const { return *std::ranges::lower_bound(Stops, std::min(place, Stops.back())); }
    // Where a change of the selection begins: the forced beginning is spared.
    int StartOfChange(FieldSelection selection) const {
        return selection.IsEmpty() ? selection.Caret : std::max(selection.Start(), FirstFree);
    }
};

QString TqvMaskEditRegExprExMode::FormatText(const QString& text, MaskedTextKind kind) {
    const QString taken = TqvMaskEditRegExprMode::FormatText(text, kind);
    return taken + TakeForcedChars();
}

QString TqvMaskEditRegExprExMode::TakeForcedChars() {
    std::u32string taken;
    for (std::optional<char32_t> forced; (forced = Matcher().GetForcedChar()) && Matcher().AcceptChar(*forced);)
        taken += *forced;
    return TextOf(taken);
}

// --- units

TqvMaskEditRegExprExMode::Units TqvMaskEditRegExprExMode::UnitsIn(const QString& text) {
    Units units{.Stops = {0}};
    StartWith({});
    int place = 0;
    for (char32_t character : CharactersOf(text)) {
        const int next = place + Utf16Length(character);
        const bool was_due = Matcher().GetForcedChar().has_value();
        const bool is_forced = Matcher().AcceptChar(character) && was_due;
        if (is_forced && place == units.FirstFree)
            units.FirstFree = next;
        if (!is_forced && place > 0)
            units.Stops.push_back(place);
        place = next;
    }
    units.Stops.push_back(int(text.size()));
    return units;
}

TqvMaskEditRegExprExMode::Units TqvMaskEditRegExprExMode::SnapSelection(MaskedField& field) {
    Units units = UnitsIn(field.Text());
    const FieldSelection selection = field.Selection();
    const int start = units.StopAtOrBefore(selection.Start());
    const int end = selection.IsEmpty() ? start : units.StopAtOrBehind(selection.End());
    if (start != selection.Start() || end != selection.End())
        field.Select(selection.Caret < selection.Anchor ? FieldSelection{end, start} : FieldSelection{start, end});
    return units;
}

// --- keys that change the text

bool TqvMaskEditRegExprExMode::PressSymbol(MaskedField& field, char32_t& character) {
    const Units units = SnapSelection(field);
    const int from = units.StartOfChange(field.Selection());
    StartWith(field.Text().first(from));
    if (Matcher().AcceptChar(character))
        ReplaceAndRefit(field, from, field.Selection().End(), TextOf(character) + TakeForcedChars());
    else
        field.Beep();
    return false;
}

bool TqvMaskEditRegExprExMode::PressBackspace(MaskedField& field) {
    const Units units = SnapSelection(field);
    const FieldSelection selection = field.Selection();
    if (selection.End() > units.FirstFree)
        Erase(field, selection.IsEmpty() ? units.StopAtOrBefore(selection.Caret - 1) : units.StartOfChange(selection),
              selection.End());
    else if (selection.End() > 0)
        field.Beep();
    return false;
}

bool TqvMaskEditRegExprExMode::PressDelete(MaskedField& field) {
    const Units units = SnapSelection(field);
    const FieldSelection selection = field.Selection();
    if (!selection.IsEmpty())
        return PressBackspace(field);
    if (selection.Caret < units.FirstFree)
        field.Beep();
    else if (selection.Caret < units.Stops.back())
        Erase(field, selection.Caret, units.StopAtOrBehind(selection.Caret + 1));
    return false;
}

void TqvMaskEditRegExprExMode::Erase(MaskedField& field, int from, int to) {
    StartWith(field.Text().first(from));
    ReplaceAndRefit(field, from, to, {});
}

// The matcher has read the head and what is typed. A tail that fits behind that gets the forced characters that are due
// at its end; one that doesn't is cut off.
void TqvMaskEditRegExprExMode::ReplaceAndRefit(MaskedField& field, int from, int to, const QString& typed) {
    const QString text = field.Text(), tail = text.sliced(to);
    const QString new_tail = ContinueWith(tail) ? tail + TakeForcedChars() : QString();
    if (new_tail == tail)
        return field.Replace(from, to, typed);
    field.Replace(from, int(text.size()), typed + new_tail);
    const int caret = from + int(typed.size());
    field.Select({caret, caret});
}

// --- keys that move the caret. The mode takes it over the forced characters, and the inner edit makes the last step.

bool TqvMaskEditRegExprExMode::PressLeft(MaskedField& field, ShiftState shift) {
    const Units units = SnapSelection(field);
    const auto [anchor, caret] = field.Selection();
    const bool extends = shift.testFlag(Shift::Shift);
    if (caret > 0 && (extends || anchor == caret)) {
        const int almost = NextCharacter(field.Text(), units.StopAtOrBefore(caret - 1));
        field.Select({extends ? anchor : almost, almost});
    }
    return true;
}

bool TqvMaskEditRegExprExMode::PressRight(MaskedField& field, ShiftState shift) {
    const Units units = SnapSelection(field);
    const auto [anchor, caret] = field.Selection();
    const bool extends = shift.testFlag(Shift::Shift);
    if (caret < units.Stops.back() && (extends || anchor == caret)) {
        const int almost = PreviousCharacter(field.Text(), units.StopAtOrBehind(caret + 1));
        field.Select({extends ? anchor : almost, almost});
    }
    return true;
}

// --- pasting

void TqvMaskEditRegExprExMode::BeforePasteFromClipboard(MaskedField& field, const QString&) { SnapSelection(field); }

// Left before the forced characters that the paste has brought, the caret would fall back into the pasted text.
void TqvMaskEditRegExprExMode::FinishPaste(MaskedField& field, int, const QString&) {
    const int caret = UnitsIn(field.Text()).StopAtOrBehind(field.Selection().Caret);
    field.Select({caret, caret});
}

}  // namespace kwv

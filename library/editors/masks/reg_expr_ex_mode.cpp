#include "library/editors/masks/reg_expr_ex_mode.h"

#include "library/editors/masks/characters.h"
#include "platform/drawing/line_breaks.h"

namespace kwv {

// The places between the units of a text, both of its ends among them.
class TqvMaskEditRegExprExMode::Units {
public:
    std::vector<int> Stops = {0};
    // The places behind the characters that weren't forced.
    std::vector<int> EndsOfTyped;
    // Where the forced beginning ends; 0 if there is none.
    int FirstFree = 0;

    int StopAtOrBefore(int place) const { return *(std::ranges::upper_bound(Stops, std::max(place, 0)) - 1); }
    int StopAtOrBehind(int place) const { return *std::ranges::lower_bound(Stops, std::min(place, Stops.back())); }
    // How many of the characters before the second place are forced, back to the first one.
    int ForcedBefore(int from, int to) const {
        const auto behind = std::ranges::upper_bound(EndsOfTyped, to);
        return to - (behind == EndsOfTyped.begin() ? from : std::max(from, *(behind - 1)));
    }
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
    Units units;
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
        if (!is_forced)
            units.EndsOfTyped.push_back(next);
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
    const bool inserts = field.Selection().IsEmpty();
    const Units units = inserts ? UnitsIn(field.Text()) : SnapSelection(field);
    const int from = units.StartOfChange(field.Selection()), to = field.Selection().End();
    StartWith(field.Text().first(from));
    if (TakeTyped(character) || TakeTyped(character = PlainCharacter(character)))
        ReplaceAndRefit(field, from, to, units.ForcedBefore(from, to), TextOf(character) + TakeForcedChars());
    else
        field.Beep();
    return false;
}

bool TqvMaskEditRegExprExMode::PressBackspace(MaskedField& field) {
    const bool takes_one = field.Selection().IsEmpty();
    const Units units = takes_one ? UnitsIn(field.Text()) : SnapSelection(field);
    const FieldSelection selection = field.Selection();
    if (selection.End() > units.FirstFree)
        Erase(field, units, takes_one ? units.StopAtOrBefore(selection.Caret - 1) : units.StartOfChange(selection),
              selection.End());
    else if (selection.End() > 0)
        field.Beep();
    return false;
}

bool TqvMaskEditRegExprExMode::PressDelete(MaskedField& field) {
    if (!field.Selection().IsEmpty())
        return PressBackspace(field);
    const Units units = UnitsIn(field.Text());
    const int caret = units.StopAtOrBehind(field.Selection().Caret);
    if (caret < units.FirstFree)
        field.Beep();
    else if (caret < units.Stops.back())
        Erase(field, units, caret, units.StopAtOrBehind(caret + 1));
    return false;
}

void TqvMaskEditRegExprExMode::Erase(MaskedField& field, const Units& units, int from, int to) {
    StartWith(field.Text().first(from));
    ReplaceAndRefit(field, from, to, units.ForcedBefore(from, to), {});
}

// The matcher has read the head and what is typed. The last characters of what is replaced were forced: the person may
// have meant to replace only what stands before them.
void TqvMaskEditRegExprExMode::ReplaceAndRefit(MaskedField& field, int from, int to, int forced, const QString& typed) {
    const QString text = field.Text(), tail = text.sliced(to);
    const QString waiting = tail.isEmpty() ? field.LeftByLastKey().value_or(QString()) : QString();
    const QString rest = tail.isEmpty() ? waiting : text.sliced(to - forced);
    const std::optional<QString> fitting = FittingPart(rest, tail.isEmpty() ? 0 : forced, typed);
    QString new_tail;
    if (fitting) {
        ContinueWith(*fitting);
        new_tail = *fitting + TakeForcedChars();
    }
    if (new_tail == tail) {
        field.Replace(from, to, typed);
    } else {
        field.Replace(from, int(text.size()), typed + new_tail);
        const int caret = from + int(typed.size());
        field.Select({caret, caret});
    }
    if (!fitting && (!tail.isEmpty() || from + typed.size() > 0))
        field.LeaveForNextKey(rest);
}

// The tail, or what is left of it without what is typed once more: the separators that came with a character, or the
// group of letters or digits in which somebody types.
std::optional<QString> TqvMaskEditRegExprExMode::FittingPart(const QString& tail, int forced, const QString& typed) {
    const auto signs_before = [](const QString& text, bool in_group) {
        const auto is_other = [&](QChar sign) { return sign.isLetterOrNumber() != in_group; };
        return std::ranges::find_if(text, is_other) - text.begin();
    };
    const std::pair<QString, Input> candidates[] = {{tail, Input::Any},
                                                    {tail.sliced(forced), Input::Any},
                                                    {tail.sliced(signs_before(tail, true)), Input::Complete}};
    for (const auto& [rest, input] : std::span(candidates).first(typed.isEmpty() ? 2 : 3)) {
        if (CanContinueWith(rest, input))
            return rest;
        const auto separators = signs_before(rest, false);
        if (typed.endsWith(rest.first(separators)) && CanContinueWith(QStringView(rest).sliced(separators), input))
            return rest.sliced(separators);
    }
    return std::nullopt;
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

// Forced characters that the text lacks are added, as while typing.
QString TqvMaskEditRegExprExMode::BeforePasteFromClipboard(MaskedField& field, const QString& pasted) {
    SnapSelection(field);
    StartWith(field.Text().first(field.Selection().Start()));
    QString read;
    for (char32_t character : CharactersOf(pasted)) {
        if (Matcher().AcceptChar(character)) {
            read += TextOf(character);
        } else if (const QString forced = TakeForcedChars(); !forced.isEmpty()) {
            read += forced;
            if (Matcher().AcceptChar(character))
                read += TextOf(character);
        }
    }
    return read;
}

// Left before the forced characters that the paste has brought, the caret would fall back into the pasted text.
void TqvMaskEditRegExprExMode::FinishPaste(MaskedField& field, int, const QString&) {
    const int caret = UnitsIn(field.Text()).StopAtOrBehind(field.Selection().Caret);
    field.Select({caret, caret});
}

}  // namespace kwv

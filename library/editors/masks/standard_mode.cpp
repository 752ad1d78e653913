#include "library/editors/masks/standard_mode.h"

#include "library/editors/masks/characters.h"

#include <ranges>

namespace kwv {

namespace {

// The position behind the one that a pasted character overwrites. Literals that it doesn't bring along are passed over.
int BehindPasted(const TqvStandardMask& mask, int position, char32_t character) {
    while (position < mask.Count() && mask.Items()[position].IsLiteral() && mask.Items()[position].Literal != character)
        ++position;
    return position + 1;
}

int EndOfPaste(const TqvStandardMask& mask, int start, const QString& pasted) {
    int end = start;
    for (const char32_t character : CharactersOf(pasted))
        end = BehindPasted(mask, end, character);
    return end;
}

// In a text that was copied from such a mask, a space is a place without a character.
bool FitsAsItStands(const TqvStandardMask& mask, const QString& text) {
    const QString masked = mask.ApplyText(text, MaskCaseUse::Keep, MaskedTextKind::Value);
    return mask.IsFullValidText(text) || (mask.IsFullValidText(masked) && mask.GetValueText(masked) == text);
}

bool HasPlaceFor(const TqvStandardMask& mask, char32_t character) {
    const auto takes = [=](const MaskPosition& position) {
        char32_t taken = character;
        return position.Accepts(taken);
    };
    return character == mask.Blank() || std::ranges::any_of(mask.Items(), takes);
}

// Whether a space has a meaning here: it is taken as a character, is among the literals that come next, or ends a group
// that a space follows.
bool TakesSpace(const TqvStandardMask& mask, int position) {
    char32_t space = ' ';
    const auto& items = mask.Items();
    const auto takes_it = [&](int place) { return place < mask.Count() && items[place].Accepts(space); };
    if (takes_it(position))
        return true;
    const bool is_in_group = position < mask.Count() && !items[position].IsLiteral();
    while (position < mask.Count() && items[position].IsLiteral() == !is_in_group && !takes_it(position))
        ++position;
    return takes_it(position);
}

// The places that stay free when a separator ends its group early, as the first point of 10.0.0.7 does under
// 999.999.999.999.
int PlacesLeftBy(const TqvStandardMask& mask, int position, char32_t separator) {
    const auto& items = mask.Items();
    int end = position;
    while (end < mask.Count() && !items[end].IsLiteral())
        ++end;
    char32_t taken = separator;
    const bool is_inside = position > 0 && position < end && !items[position - 1].IsLiteral();
    const bool ends_group = end < mask.Count() && items[end].Literal == separator;
    return is_inside && ends_group && !items[position].Accepts(taken) ? end - position : 0;
}

}  // namespace

// A field as it is at one moment, counted in positions of the picture.
class TqvMaskEditStandardMode::Line {
public:
    explicit Line(const MaskedField& field) : Line(field.Text(), field.Selection()) {}
    Line(const QString& text, FieldSelection selection) : Characters(CharactersOf(text)) {
        Start = PositionOf(selection.Start());
        End = PositionOf(selection.End());
        IsCaretAtStart = selection.Caret == selection.Start();
    }

    int Length() const { return int(Characters.size()); }
    // Whether more is selected than the one character that stands for the caret.
    bool HasLongSelection() const { return End - Start > 1; }

    int PositionOf(int offset) const {
        int position = 0;
        for (; offset > 0 && position < Length(); ++position)
            offset -= Utf16Length(Characters[position]);
        return position;
    }
    void Select(MaskedField& field, int anchor, int caret) const { field.Select({OffsetOf(anchor), OffsetOf(caret)}); }
    void PutCaret(MaskedField& field, int position) const { Select(field, position, position + 1); }
    void Show(MaskedField& field, int caret) const {
        const QString former = field.Text(), text = TextOf(Characters);
        if (text != former)
            field.Replace(0, int(former.size()), text);  // which can be undone
        PutCaret(field, caret);
    }

    std::u32string Characters;
    int Start = 0, End = 0;
    bool IsCaretAtStart = true;

private:
    int OffsetOf(int position) const {
        int offset = 0;
        for (int i = 0; i < std::min(position, Length()); ++i)
            offset += Utf16Length(Characters[i]);
        return offset;
    }
};

// --- texts

QString TqvMaskEditStandardMode::FormatText(const QString& text, MaskedTextKind kind) {
    return mask_.ApplyText(text, MaskCaseUse::Convert, kind);
}

QString TqvMaskEditStandardMode::GetValueText(const QString& text, MaskedTextKind kind) {
    return mask_.Count() == 0 ? text : mask_.GetValueText(mask_.ApplyText(text, Options.CaseOfValues, kind));
}

bool TqvMaskEditStandardMode::IsFullValidText(const QString& text) {
    return mask_.IsFullValidText(text) || (Options.IgnoreMaskBlank && text == mask_.GetEmptyText());
}

// --- keys that change the text

bool TqvMaskEditStandardMode::PressSymbol(MaskedField& field, char32_t& character) {
    const QString typed_before = field.LeftByLastKey().value_or(QString());
    Line line(field);
    if (IsLiteral(line.Start)) {
        if (line.HasLongSelection())
            PressDelete(field);
        line.PutCaret(field, SkipLiterals(line.Start, line.Length()));
        line = Line(field);
    }
    const int place = line.Start;
    if (place >= std::min(line.Length(), mask_.Count())) {
        // Of 14:84 the 4 is refused. Who takes back both digits means the minutes, and not the hour.
        if (QChar::isDigit(character))
            field.LeaveForNextKey(typed_before);
        return false;
    }
    const MaskPosition& position = mask_.Items()[place];
    const MaskedField::Moment before{field.Text(), field.Selection(), typed_before};
    char32_t typed = character;
    if (!position.Accepts(character))
        typed = character = PlainCharacter(typed);
    if (!position.Accepts(character)) {
        EndGroup(field, typed, typed_before);
        return false;
    }
    if (!field.IsCharValidForPosition(character, place + 1))
        return false;

    // The test may have corrected the text and moved the caret: 9 typed over "10:20" is the second digit of 09. What
    // was selected goes all the same, or it would be 09:20.
    const int selected_to = line.HasLongSelection() ? line.End : 0;
    line = Line(field);
    line.End = std::max(line.End, std::min(selected_to, line.Length()));
    const bool had_more = line.HasLongSelection();
    if (had_more)
        BlankSelection(line);
    if (character == 0) {
        field.Beep();
        if (had_more)
            line.Show(field, line.Start);
    } else if (line.Start < line.Length()) {
        line.Characters[line.Start] = character;
        line.Show(field, SkipLiterals(line.Start + 1, line.Length()));
    }
    // What this key has filled up is a group of its own. A 2 that has made an hour of 02 may still be the first of 21.
    const bool ends_group = line.Start == place && character != 0 && IsLiteral(place + 1);
    field.LeaveForNextKey(typed_before + TextOf(typed) + (ends_group ? u" "_s : QString()),
                          QChar::isDigit(typed) ? std::optional(before) : std::nullopt);
    return false;
}

void TqvMaskEditStandardMode::EndGroup(MaskedField& field, char32_t separator, const QString& typed_before) const {
    const auto is_other = [](QChar sign) { return !sign.isLetterOrNumber(); };
    const auto typed = std::find_if(typed_before.crbegin(), typed_before.crend(), is_other) - typed_before.crbegin();
    Line line(field);
    const int begin = BeginOfGroup(line.Start);
    if (EndOfGroup(begin) == mask_.Count() || line.HasLongSelection())
        return;
    if (begin == line.Start)
        PassGroup(field, line, separator);
    else if (typed >= line.Start - begin)
        CompleteGroup(field, line, begin, separator);
    const int place = Line(field).Start;
    if (IsLiteral(place - 1) && StandsFor(separator, mask_.Items()[place - 1].Literal))
        field.LeaveForNextKey(typed_before + TextOf(separator));
}

// A group that has a value even if nobody types it can be passed over, but not by the separator in front of it.
void TqvMaskEditStandardMode::PassGroup(MaskedField& field, const Line& line, char32_t separator) const {
    const int begin = line.Start, end = EndOfGroup(begin);
    const auto& items = mask_.Items();
    const auto has_value = [&](int place) {
        char32_t blank = GetBlank(place + 1);
        return blank != 0 && items[place].Accepts(blank);
    };
    const auto has_led_here = [&](int place) { return items[place].Literal == separator; };
    const int before = InputBefore(begin).value_or(begin - 1) + 1;
    if (items[end].Literal == separator && std::ranges::all_of(std::views::iota(begin, end), has_value) &&
        std::ranges::none_of(std::views::iota(before, begin), has_led_here))
        line.PutCaret(field, SkipLiterals(end, line.Length()));
}

// The digits that were typed into a group go to its end: 2 typed over the 10 of "10:20" becomes 02 then, and not 20.
// They move on if the separator ends the next group: the 18 of "24.12. 18:30" is an hour, and the year stays open.
// A longer group has room for fewer characters, and its rest is emptied: 10.0.0.7 is an address in 999.999.999.999.
void TqvMaskEditStandardMode::CompleteGroup(MaskedField& field, Line& line, int begin, char32_t separator) const {
    const std::u32string digits = line.Characters.substr(std::size_t(begin), std::size_t(line.Start - begin));
    int end = EndOfGroup(begin);
    const bool has_moved_on = !StandsFor(separator, mask_.Items()[end].Literal);
    if (has_moved_on) {
        line.Start = begin;
        line.End = end;
        BlankSelection(line);
        begin = SkipLiterals(end, mask_.Count());
        end = EndOfGroup(begin);
        if (end == mask_.Count() || mask_.Items()[end].Literal != separator)
            return;
    }
    if (const std::optional<std::u32string> number = FilledFromRight(begin, end, digits)) {
        line.Characters.replace(std::size_t(begin), std::size_t(end - begin), *number);
    } else if (!has_moved_on) {
        line.End = end;
        BlankSelection(line);
    } else {
        return;
    }
    line.Show(field, SkipLiterals(end, line.Length()));
}

std::optional<std::u32string> TqvMaskEditStandardMode::FilledFromRight(int begin, int end,
                                                                       const std::u32string& digits) const {
    const int width = end - begin, missing = width - int(digits.size());
    const bool is_number = std::ranges::all_of(
        std::views::iota(begin, end), [&](int place) { return mask_.Items()[place].Kind == MaskPositionKind::Digit; });
    // They may come from the group before, which takes letters.
    const auto fits = [&](char32_t digit) { return mask_.Items()[begin].Accepts(digit); };
    if (!is_number || !std::ranges::all_of(digits, fits) || missing < 0 || !(width == 2 || mask_.IsRightAligned()))
        return std::nullopt;
    return std::u32string(std::size_t(missing), width == 2 ? U'0' : GetBlank(begin + 1)) + digits;
}

// A digit that was just typed goes with all that it has changed: 7 fills up 07, and 14 is 02 PM on a clock of twelve
// hours. Otherwise what still stands before the caret counts as typed.
bool TqvMaskEditStandardMode::PressBackspace(MaskedField& field) {
    const std::optional<MaskedField::Moment> before = field.BeforeDigit();
    if (!before && !Line(field).HasLongSelection())
        PressLeft(field, {});
    Line line = before ? Line(before->Text, before->Selection) : Line(field);
    BlankSelection(line);
    line.Show(field, line.Start);
    field.LeaveForNextKey(before ? before->Left : field.Text().first(field.Selection().Start()));
    return false;
}

bool TqvMaskEditStandardMode::PressDelete(MaskedField& field) {
    if (Line line(field); line.Start < line.End) {
        BlankSelection(line);
        line.Show(field, line.Start);
    }
    return false;
}

void TqvMaskEditStandardMode::BlankSelection(Line& line) const {
    const bool takes_all = line.Start == 0 && line.End >= mask_.Count();
    const auto blank_at = [&](int place) { return takes_all ? GetBlankOfAll(place) : GetBlank(place); };
    for (int position = line.Start; position < std::min(line.End, mask_.Count()); ++position)
        if (const char32_t blank = IsLiteral(position) ? 0 : blank_at(position + 1))
            line.Characters[position] = blank;
}

// --- keys that move the caret. With Shift the inner edit extends the selection, of which the character under the caret
// is the first.

bool TqvMaskEditStandardMode::PressLeft(MaskedField& field, ShiftState shift) {
    const Line line(field);
    if (shift.testFlag(Shift::Shift)) {
        if (line.End - line.Start == 1)
            line.Select(field, line.End, line.Start);
        return true;
    }
    line.PutCaret(field, line.HasLongSelection() ? SkipLiterals(line.Start, line.End)
                                                 : InputBefore(line.Start).value_or(line.Start));
    return false;
}

bool TqvMaskEditStandardMode::PressRight(MaskedField& field, ShiftState shift) {
    const Line line(field);
    if (shift.testFlag(Shift::Shift)) {
        if (line.End - line.Start == 1)
            line.PutCaret(field, line.Start);
        return true;
    }
    if (!line.HasLongSelection())
        line.PutCaret(field, SkipLiterals(line.Start + 1, line.Length()));
    else if (line.End == line.Length())
        line.PutCaret(field, line.End);
    else
        line.PutCaret(field, std::max(InputBefore(line.End).value_or(0), line.Start));
    return false;
}

bool TqvMaskEditStandardMode::PressHome(MaskedField& field, ShiftState shift) {
    if (shift.testFlag(Shift::Shift))
        return true;
    const Line line(field);
    line.PutCaret(field, SkipLiterals(0, line.Length()));
    return false;
}

bool TqvMaskEditStandardMode::PressEnd(MaskedField& field, ShiftState shift) {
    if (shift.testFlag(Shift::Shift))
        return true;
    const Line line(field);
    line.PutCaret(field, line.Length());
    return false;
}

// The first place for input from here on, or `end`.
int TqvMaskEditStandardMode::SkipLiterals(int from, int end) const {
    while (from < end && IsLiteral(from))
        ++from;
    return std::min(from, end);
}

int TqvMaskEditStandardMode::BeginOfGroup(int position) const {
    while (position > 0 && !IsLiteral(position - 1))
        --position;
    return position;
}

int TqvMaskEditStandardMode::EndOfGroup(int position) const {
    while (position < mask_.Count() && !IsLiteral(position))
        ++position;
    return position;
}

std::optional<int> TqvMaskEditStandardMode::InputBefore(int position) const {
    while (--position >= 0)
        if (!IsLiteral(position))
            return position;
    return std::nullopt;
}

// --- the caret

bool TqvMaskEditStandardMode::IsCursorBegin(const MaskedField& field) const {
    const Line line(field);
    return !InputBefore(line.Start) && (!line.HasLongSelection() || line.IsCaretAtStart);
}

void TqvMaskEditStandardMode::CursorCorrection(MaskedField& field) {
    if (!field.Selection().IsEmpty())
        return;
    const Line line(field);
    line.PutCaret(field, line.Start);
}

void TqvMaskEditStandardMode::ReformatEditText(MaskedField& field, const QString& text) {
    field.SetText(text);
    CursorCorrection(field);
}

// --- pasting overwrites

// A text from elsewhere, without what the mask has no place for. The spaces in "123 456 7890" go too: they would take
// the places of digits. A separator ends its group as when it is typed.
QString TqvMaskEditStandardMode::ReadPasted(int position, const QString& pasted) const {
    if (FitsAsItStands(mask_, pasted))
        return pasted;
    std::u32string read;
    for (char32_t character : CharactersOf(pasted)) {
        const bool is_space = QChar::isSpace(character);
        if (is_space)
            character = ' ';
        else if (!HasPlaceFor(mask_, character))
            character = PlainCharacter(character);
        if (is_space ? !TakesSpace(mask_, position) : !HasPlaceFor(mask_, character))
            continue;
        if (const int left = PlacesLeftBy(mask_, position, character)) {
            const int begin = BeginOfGroup(position), end = position + left;
            const std::size_t kept = read.size() - std::min(read.size(), std::size_t(position - begin));
            const std::u32string digits = read.substr(kept);
            const bool is_whole_group = int(digits.size()) == position - begin;
            read.resize(kept);
            read += (is_whole_group ? FilledFromRight(begin, end, digits) : std::nullopt)
                        .value_or(digits + std::u32string(std::size_t(left), mask_.Blank()));
            position = end;
        }
        read += character;
        position = BehindPasted(mask_, position, character);
    }
    return TextOf(read);
}

QString TqvMaskEditStandardMode::BeforePasteFromClipboard(MaskedField& field, const QString& pasted) {
    Line line(field);
    const QString read = ReadPasted(line.Start, pasted);
    if (read.isEmpty())
        return read;
    const int behind = EndOfPaste(mask_, line.Start, read);
    const int end = line.HasLongSelection() ? std::max(line.End, behind) : behind;
    line.Select(field, line.Start, end);
    // The rest of what was selected goes, in the same change: the text may still be refused.
    BlankSelection(line);
    return end > behind ? read + TextOf(line.Characters.substr(std::size_t(behind), std::size_t(end - behind))) : read;
}

void TqvMaskEditStandardMode::FinishPaste(MaskedField& field, int start, const QString& pasted) {
    const Line line(field);
    const int place = line.PositionOf(start), behind = EndOfPaste(mask_, place, ReadPasted(place, pasted));
    line.PutCaret(field, SkipLiterals(std::max(std::min(behind, line.Length() - 1), 0), line.Length()));
}

}  // namespace kwv

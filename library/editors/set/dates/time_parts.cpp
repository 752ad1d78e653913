#include "library/editors/set/dates/time_parts.h"

#include "platform/values/dates.h"

namespace kwv {

namespace {

// A blank, or a place beyond the text, counts as 0.
int DigitAt(const QString& text, int position) {
    return position <= text.size() ? std::max(text[position - 1].digitValue(), 0) : 0;
}

int NumberAt(const QString& text, int position) { return 10 * DigitAt(text, position) + DigitAt(text, position + 1); }

QChar CharacterOf(int digit) { return QChar(u'0' + digit); }

bool IsSameLetter(QChar a, QChar b) { return a.toCaseFolded() == b.toCaseFolded(); }

std::optional<TypedTime> TypeDigit(QString text, int position, QChar character, const TqvTimePartInfo& part) {
    const bool is_hours = part.Part == TimePart::Hours;
    const int lowest = is_hours && !part.Use24HourFormat ? 1 : 0;
    const int highest = !is_hours ? 59 : part.Use24HourFormat ? 23 : 12;
    const int digit = character.digitValue(), tens = DigitAt(text, part.Start), ones = DigitAt(text, part.Start + 1);
    const bool is_first = position == part.Start;
    if (digit < 0)
        return std::nullopt;
    if (const int number = is_first ? 10 * digit + ones : 10 * tens + digit; number >= lowest && number <= highest)
        return TypedTime{text, position, character};

    const auto with_digits = [&](int first, int second) {
        return text.replace(part.Start - 1, 2, QString(CharacterOf(first)) + CharacterOf(second));
    };
    if (!is_first)  // 7 over the 3 of "23" makes "07"; 0 over the 1 of "01" is refused where no hour is 00
        return digit == 0 ? std::nullopt : std::optional(TypedTime{with_digits(0, ones), position, character});
    if (digit == 0)  // over the 1 of "10", where no hour is 00, it makes "01"
        return TypedTime{with_digits(0, tens), position + 1, {}};
    if (digit > highest / 10)  // 7 over the 1 of "15" makes "07"
        return TypedTime{with_digits(0, ones), position + 1, character};
    return TypedTime{with_digits(digit, 0), position + 1, {}};  // 2 over the 1 of "17" makes "20"
}

// The first letter in which the two designators differ chooses between them.
qsizetype DecidingLetterOf(const TimeDesignators& words) {
    return std::ranges::mismatch(words.Am, words.Pm, IsSameLetter).in1 - words.Am.begin();
}

// Behind the letter that decides, the caret goes on behind the whole word, where the hour may stand. All others can
// only be typed again.
std::optional<TypedTime> TypeDesignator(QString text, int position, QChar character, const TqvTimePartInfo& part) {
    const auto [am, pm] = GetTimeDesignators(part.DesignatorKind);
    const auto deciding = DecidingLetterOf({am, pm});
    const int offset = position - part.Start;
    const auto width = std::max(am.size(), pm.size());
    if (offset != deciding) {
        const QString expected = offset >= 0 && offset < deciding ? am.mid(offset, 1) : text.mid(position - 1, 1);
        if (expected.isEmpty() || !IsSameLetter(character, expected[0]))
            return std::nullopt;
        return TypedTime{text, position, expected[0]};
    }
    const int behind = part.Start + int(width);
    const bool has_blank = behind <= text.size() && text[behind - 1] == u' ';
    const std::optional<QString> chosen = DesignatorChosenBy(character, {am, pm});
    if (!chosen)
        return std::nullopt;
    return TypedTime{text.replace(part.Start - 1, width, chosen->leftJustified(width)), behind + has_blank, {}};
}

}  // namespace

std::optional<QString> DesignatorChosenBy(QChar letter, const TimeDesignators& words) {
    const qsizetype deciding = DecidingLetterOf(words);
    for (const QString& word : {words.Am, words.Pm})
        if (deciding < word.size() && IsSameLetter(letter, word[deciding]))
            return word;
    return IsSameLetter(letter, u'a')   ? std::optional(words.Am)
           : IsSameLetter(letter, u'p') ? std::optional(words.Pm)
                                        : std::nullopt;
}

TimeDesignators GetTimeDesignators(AmPmStyle style) {
    const TFormatSettings& formats = FormatSettings();
    if (style == AmPmStyle::Letters)
        return {u"A"_s, u"P"_s};
    if (style == AmPmStyle::Pairs || formats.TimeAMString.isEmpty() || formats.TimePMString.isEmpty())
        return {u"AM"_s, u"PM"_s};
    return {formats.TimeAMString, formats.TimePMString};
}

// --- the layout

TimePart TimeLayout::PartAt(int position) const {
    if (!Use24HourFormat && position > DigitsLength())
        return TimePart::AmPm;
    return TimePart(std::clamp(position, 1, DigitsLength()) / 3);
}

int TimeLayout::StartOf(TimePart part) const { return part == TimePart::AmPm ? DigitsLength() + 2 : 3 * int(part) + 1; }

QString TimeLayout::EditMask() const {
    QString mask = u"00:00:00"_s.left(DigitsLength());
    if (!Use24HourFormat) {
        const auto [am, pm] = GetTimeDesignators();
        mask += u' ' + QString(std::max(am.size(), pm.size()), u'c');
    }
    return mask + u";1;0"_s;
}

QString TimeLayout::TextOf(TDateTime time) const {
    const TimeParts parts = DecodeTime(time);
    QString text;
    text.reserve(16);
    for (const int number : {Use24HourFormat ? parts.Hour : (parts.Hour + 11) % 12 + 1, parts.Minute, parts.Second})
        text.append(CharacterOf(number / 10)).append(CharacterOf(number % 10)).append(FormatSettings().TimeSeparator);
    text.truncate(DigitsLength());
    if (!Use24HourFormat) {
        const auto [am, pm] = GetTimeDesignators();
        text.append(u' ').append(parts.Hour < 12 ? am : pm);
    }
    return text;
}

int TimeLayout::SecondsIn(const QString& text) const {
    const QString digits = text.left(DigitsLength()), designator = text.mid(DigitsLength()).trimmed();
    const auto [am, pm] = GetTimeDesignators();
    const bool is_am = designator.startsWith(am),
               is_pm = designator.startsWith(pm) && (!is_am || pm.size() > am.size());

    int hours = NumberAt(digits, 1);
    const int minutes = NumberAt(digits, 4), seconds = NumberAt(digits, 7);
    if (is_am || is_pm)
        hours = hours % 12 + (is_pm ? 12 : 0);
    return hours < 24 && minutes < 60 && seconds < 60 ? 3600 * hours + 60 * minutes + seconds : 0;
}

// --- typing

// Many number pads have only a comma.
bool IsSameSeparator(char32_t typed, char32_t literal) {
    const auto is_separator = [](char32_t sign) {
        return std::u32string_view(U":./-").find(sign) != std::u32string_view::npos;
    };
    const bool is_hour_sign = typed == U'h' || typed == U'H';
    return typed == literal || (is_hour_sign && literal == FormatSettings().TimeSeparator.unicode()) ||
           ((typed == U' ' || typed == U',' || is_separator(typed)) && is_separator(literal));
}

std::optional<TypedTime> TypeIntoTimePart(const QString& text, int position, QChar character,
                                          const TqvTimePartInfo& part) {
    return part.Part == TimePart::AmPm ? TypeDesignator(text, position, character, part)
                                       : TypeDigit(text, position, character, part);
}

}  // namespace kwv

#include "library/editors/set/dates/time_picture_mode.h"

#include "library/editors/masks/characters.h"

#include <QRegularExpression>

namespace kwv {

namespace {

// Places in a time such as 02:10, counted from the first digit of its hour.
constexpr int SecondOfHour = 1, FirstOfMinutes = 3, SecondOfMinutes = 4;

// A 2 leads on to the minutes, so only the separator behind 21 tells it from 2:1.
std::optional<int> HourBeyondTwelve(const QString& typed, int place) {
    static const QRegularExpression at_hour(u"(?<!\\d)(00|0[ :.,/h-]|1[3-9])$"_s),
        at_minutes(u"(?<!\\d)2[0-3][ :.,/h-]$"_s);
    const QRegularExpressionMatch match = place == SecondOfHour      ? at_hour.match(typed)
                                          : place == SecondOfMinutes ? at_minutes.match(typed)
                                                                     : QRegularExpressionMatch();
    return match.hasMatch() ? std::optional(match.captured().left(2).toInt()) : std::nullopt;  // 0 for "0:"
}

// A letter counts behind digits that were just typed.
std::optional<int> HourWithDesignator(int hour, const QString& typed) {
    static const QRegularExpression letter_behind_digits(u"\\d[^\\d\\pL]*\\pL$"_s);
    const TimeDesignators words = GetTimeDesignators();
    const std::optional<QString> word = DesignatorChosenBy(typed.back(), words);
    if (hour < 1 || hour > 12 || !word || !letter_behind_digits.match(typed).hasMatch())
        return std::nullopt;
    return hour % 12 + (word == words.Pm ? 12 : 0);
}

}  // namespace

bool TimePictureMode::PressSymbol(MaskedField& field, char32_t& character) {
    const MaskedField::Moment before = field.Present();
    const auto& [text, selection, left] = before;
    const std::optional<TqvTimePartInfo> hours = FindPart(TimePart::Hours, text);
    const int place = hours ? selection.Start() - (hours->Start - 1) : 0;
    const std::optional<TqvTimePartInfo> part = PartAt(selection.Start() + 1);
    if (place < SecondOfHour || left.isEmpty() || (part && part->Part == TimePart::AmPm))
        return TqvMaskEditStandardMode::PressSymbol(field, character);

    const QString typed = left + TextOf(PlainCharacter(character));
    const auto beyond = hours->Use24HourFormat ? std::nullopt : HourBeyondTwelve(typed, place);
    const int shown = QStringView(text).mid(hours->Start - 1, std::min(place, 2)).toInt();  // the 1 of 10, so far
    const auto hour = beyond ? beyond : HourWithDesignator(shown, typed);
    if (!hour)
        return TqvMaskEditStandardMode::PressSymbol(field, character);
    QString meant = WithHour(text, *hour);
    const int minutes = std::min(hours->Start - 1 + FirstOfMinutes, int(meant.size()));
    if (beyond && place == SecondOfMinutes)
        meant.replace(minutes, 2, u"00"_s);
    field.Replace(0, int(text.size()), meant);
    const bool leads_on = beyond || place == SecondOfHour;
    field.Select(leads_on ? FieldSelection{minutes, std::min(minutes + 1, int(meant.size()))} : selection);
    if (beyond)
        field.LeaveForNextKey(typed + u' ', before);
    return false;
}

std::optional<TqvTimePartInfo> TimePictureMode::FindPart(TimePart kind, const QString& text) const {
    for (int position = 1; position <= text.size(); ++position)
        if (const std::optional<TqvTimePartInfo> part = PartAt(position); part && part->Part == kind)
            return part;
    return std::nullopt;
}

// The hour counts from 0 to 23, and is written as the clock of the picture has it.
QString TimePictureMode::WithHour(QString text, int hour) const {
    const auto write = [&](const TqvTimePartInfo& part, const QString& shown) {
        text.replace(part.Start - 1, shown.size(), shown);
    };
    if (const auto hours = FindPart(TimePart::Hours, text))
        write(*hours, u"%1"_s.arg(hours->Use24HourFormat ? hour : (hour + 11) % 12 + 1, 2, 10, QChar(u'0')));
    if (const auto half = FindPart(TimePart::AmPm, text)) {
        const auto [am, pm] = GetTimeDesignators(half->DesignatorKind);
        write(*half, (hour < 12 ? am : pm).leftJustified(std::max(am.size(), pm.size())));
    }
    return text;
}

}  // namespace kwv

#include "platform/values/formats.h"

#include "platform/values/currency_forms.h"
#include "platform/values/locale_reader.h"

#include <map>

namespace kwv {

namespace {

struct Process {
    Process() { Load(); }

    void Load() {
        Names = LocaleForTests.isEmpty() ? LocaleNames::OfUser() : LocaleNames::All(LocaleForTests);
        Locale = ReadLocale(Names);
        Formats = Locale.Formats;
        Calendars.clear();
        for (const auto& pin : Pins)
            pin(Formats);
    }

    QString LocaleForTests;
    LocaleNames Names;
    LocaleSettings Locale;
    TFormatSettings Formats;
    std::map<int, CalendarNames> Calendars;  // those that were asked for; reading them takes a while
    std::vector<std::function<void(TFormatSettings&)>> Pins;
    Listeners<> Changed;
};

Process& TheProcess() {
    static Process process;
    return process;
}

}  // namespace

const TFormatSettings& FormatSettings() { return TheProcess().Formats; }
const LocaleSettings& Locale() { return TheProcess().Locale; }
Listeners<>& FormatsChanged() { return TheProcess().Changed; }

CalendarNames NamesInCalendar(int calendar_type) {
    auto& known = TheProcess().Calendars;
    if (!known.contains(calendar_type))
        known[calendar_type] = ReadCalendarNames(TheProcess().Names.Dates, calendar_type);
    return known[calendar_type];
}

void ReloadFormats() {
    TheProcess().Load();
    FormatsChanged().Tell();
}

void PinFormats(std::function<void(TFormatSettings&)> change) {
    TheProcess().Pins.push_back(std::move(change));
    ReloadFormats();
}

void UnpinFormats() {
    TheProcess().Pins.clear();
    ReloadFormats();
}

void SetLocaleForTests(const QString& name) {
    TheProcess().LocaleForTests = name;
    ReloadFormats();
}

QString CurrToStrF(double value, int decimals, const TFormatSettings& formats) {
    const QString pattern = decimals > 0 ? u"#,##0."_s + QString(decimals, u'0') : u"#,##0"_s;
    QString amount = FormatFloat(pattern, value, formats.Signs());
    const bool negative = amount.startsWith(u'-');  // -0.001 isn't
    if (negative)
        amount.remove(0, 1);

    QString text;
    const char* form = negative ? CurrencyFormAt(NegativeCurrencyForms, formats.NegativeCurrencyFormat)
                                : CurrencyFormAt(PositiveCurrencyForms, formats.CurrencyFormat);
    for (const char sign : std::string_view(form))
        text += sign == '$' ? formats.CurrencyString : sign == '1' ? amount : QString(QLatin1Char(sign));
    return text;
}

}  // namespace kwv

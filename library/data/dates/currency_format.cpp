#include "library/data/dates/currency_format.h"

#include "platform/values/currency_forms.h"
#include "platform/values/formats.h"

namespace kwv {

namespace {

QString CurrencyPattern(const char* form) {
    const TFormatSettings& formats = FormatSettings();
    QString currency = formats.CurrencyString;
    currency.replace(u","_s, u"','"_s).replace(u"."_s, u"'.'"_s);
    const QString amount = u",0."_s + QString(formats.CurrencyDecimals, u'0');

    QString pattern;
    for (const char sign : std::string_view(form))
        pattern += sign == '$' ? currency : sign == '1' ? amount : QString(QLatin1Char(sign));
    return currency.isEmpty() ? pattern.remove(u' ') : pattern;
}

}  // namespace

QString BuildCurrencyDisplayFormat() {
    return CurrencyPattern(CurrencyFormAt(PositiveCurrencyForms, FormatSettings().CurrencyFormat));
}

QString GetCurrencyFormat() {
    const char* const negative = CurrencyFormAt(NegativeCurrencyForms, FormatSettings().NegativeCurrencyFormat);
    return BuildCurrencyDisplayFormat() + u';' + CurrencyPattern(negative);
}

}  // namespace kwv

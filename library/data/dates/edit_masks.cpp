#include "library/data/dates/edit_masks.h"

#include <span>

namespace kwv {

namespace {

using Item = DatePatternItem;

// How one character of an item is written in a standard mask and in a format.
struct ItemSigns {
    Item::Kinds Kind;
    char16_t Mask, Format;
};
constexpr ItemSigns Signs[] = {
    {Item::Year, u'9', u'y'},        {Item::Month, u'9', u'm'},         {Item::Day, u'9', u'd'},
    {Item::Hour, u'9', u'h'},        {Item::Minute, u'9', u'n'},        {Item::Second, u'9', u's'},
    {Item::Millisecond, u'9', u'z'},  // has no length, as an edit leaves it out
    {Item::AmPm, u'c', u'a'},        {Item::DateSeparator, u'/', u'/'}, {Item::TimeSeparator, u':', u':'},
};

const ItemSigns& SignsOf(const Item& item) { return *std::ranges::find(Signs, item.Kind, &ItemSigns::Kind); }

bool IsName(const Item& item) { return (item.Kind == Item::Month || item.Kind == Item::Day) && item.Length() > 2; }

char16_t MaskSignOf(const Item& item, MaskFor what) {
    const bool is_clock_time = item.Kind >= Item::Hour && item.Kind <= Item::Second;
    if (is_clock_time && what == MaskFor::Times)
        return u'0';
    return IsName(item) ? u'l' : SignsOf(item).Mask;
}

QString MaskOf(const Item& item, MaskFor what) {
    if (item.Kind != Item::Literal)
        return QString(FormatItemDisplayLength(item), MaskSignOf(item, what));
    QString mask;
    for (const QChar sign : item.Text)
        mask += u'\\' + QString(sign);
    return mask;
}

QString FormatOf(const Item& item) {
    if (item.Kind == Item::Literal)
        return u'\'' + QString(item.Text).replace(u'\'', u"'\"'\"'"_s) + u'\'';
    if (item.Kind == Item::AmPm)
        return item.Text.toLower();
    return QString(FormatItemDisplayLength(item), SignsOf(item).Format);
}

// ---- regular expressions ----

// An apostrophe would end the quotes.
QString Quoted(const QString& text) {
    QStringList runs = text.split(u'\'');
    for (QString& run : runs)
        if (!run.isEmpty())
            run = u'\'' + run + u'\'';
    return runs.join(u"\\'"_s);
}

QString AnyOf(QStringList texts) {
    texts.removeAll(QString());
    for (QString& text : texts)
        text = Quoted(text);
    return texts.join(u'|');
}

QString SeparatorExpression(QChar separator) {
    if (separator.isNull())
        return {};
    return separator == u' ' ? Quoted(separator) : u'\\' + QString(separator);
}

// A set isn't forced: "de" would else begin with a letter that stands for all of "dic".
QString NameExpression(const QString& name) {
    QString expression;
    for (const char32_t sign : name.toUcs4()) {
        const QString text = QString::fromUcs4(&sign, 1);
        expression += QChar::isLetter(sign) ? u'[' + text + u']' : u' ' + Quoted(text);
    }
    return expression;
}

QString AmPmExpression(const Item& item) {
    switch (AmPmStyleOf(item)) {
        case AmPmStyle::Letters: return u"(A|P)?"_s;
        case AmPmStyle::Pairs: return u"(AM|PM)?"_s;
        case AmPmStyle::OfLocale: break;
    }
    const QString words = AnyOf({FormatSettings().TimeAMString, FormatSettings().TimePMString});
    return words.isEmpty() ? QString() : u'(' + words + u")?"_s;
}

QString ExpressionOf(const Item& item, bool twelve_hours) {
    const TFormatSettings& formats = FormatSettings();
    switch (item.Kind) {
        case Item::Literal: return Quoted(item.Text);
        case Item::Year: return item.Length() == 4 ? u"\\d\\d(\\d\\d)?"_s : u"\\d\\d"_s;
        case Item::Month: {
            const auto& names = item.Length() == 4 ? formats.LongMonthNames : formats.ShortMonthNames;
            QStringList expressions;
            for (const QString& name : names)
                if (!name.isEmpty())
                    expressions += NameExpression(name);
            return u"((0?[1-9]|1[012])|("_s + expressions.join(u'|') + u"))"_s;
        }
        case Item::Day: return u"([012]?[1-9]|[123]0|31)"_s;
        case Item::Hour: return twelve_hours ? u"(0?[1-9]|1[012])"_s : u"([01]?\\d|2[0-3])"_s;
        case Item::Minute: return u"[0-5]?\\d"_s;
        case Item::Second: return u"([0-5]?\\d)?"_s;  // "2:30 PM" is typed over the separator that is there already
        case Item::AmPm: return AmPmExpression(item);
        case Item::DateSeparator: return SeparatorExpression(formats.DateSeparator);
        case Item::TimeSeparator: return SeparatorExpression(formats.TimeSeparator);
        case Item::Millisecond:
        case Item::Era: break;
    }
    return {};
}

// Who leaves out a designator that stands before the hour also leaves out the blank behind it.
QString LeadingAmPmExpression(const Item& item, const Item& literal) {
    const QString words = AmPmExpression(item);
    return words.isEmpty() ? Quoted(literal.Text) : u'(' + words.chopped(1) + Quoted(literal.Text) + u")?"_s;
}

// Who types 31/12/99 or 2024-12-31 where the month comes first has three parts when the year begins. More of them are
// let in, so that the whole is refused and doesn't become the year 1299 or 4123.
QString LastYearExpression(const Item& item) {
    const QString separator = SeparatorExpression(FormatSettings().DateSeparator);
    const QString year = ExpressionOf(item, false);
    return item.Length() < 4 || separator.isEmpty() ? year
                                                    : u'(' + year + u"|\\d\\d?"_s + separator + u"[0-9:./\\-]*)"_s;
}

// Before a separator one digit will do: who types 3/4 for 03/04 means a day of this year.
QString FirstYearExpression(const Item& item) { return item.Length() == 4 ? u"\\d(\\d(\\d\\d)?)?"_s : u"\\d\\d?"_s; }

QString ExpressionOf(const TqvDateTimeFormatInfo& layout) {
    QString expression;
    for (std::span<const Item> items = layout.Items; !items.empty();) {
        const bool is_leading = items.size() > 2 && items[0].Kind == Item::AmPm && items[1].Kind == Item::Literal &&
                                items[2].Kind == Item::Hour;
        const bool is_first_year = items.size() == layout.Items.size() && items.size() > 1 &&
                                   items[0].Kind == Item::Year && items[1].Kind == Item::DateSeparator;
        const bool is_last_year = items.size() == 1 && items[0].Kind == Item::Year;
        const QString next = is_leading      ? LeadingAmPmExpression(items[0], items[1])
                             : is_first_year ? FirstYearExpression(items[0])
                             : is_last_year  ? LastYearExpression(items[0])
                                             : ExpressionOf(items[0], layout.TwelveHours);
        items = items.subspan(is_leading ? 2 : 1);
        if (expression.endsWith(u'\'') && next.startsWith(u'\''))
            expression += u' ';  // two apostrophes in a row would be one in the text
        expression += next;
    }
    return expression;
}

// Where a designator follows, a time can also be typed as the clock of 24 hours has it, and without one: "13:10" would
// else become 1:10 under the typing, and "00:10" 1:00.
QString TimeExpression(const TqvDateTimeFormatInfo& time) {
    if (!time.TwelveHours)
        return ExpressionOf(time);
    TqvDateTimeFormatInfo of_24_hours = time;
    of_24_hours.TwelveHours = false;
    auto& items = of_24_hours.Items;
    items.erase(items.begin(), std::ranges::find(items, Item::Hour, &Item::Kind));
    std::erase_if(items, [](const Item& item) { return item.Kind == Item::AmPm; });
    return u'(' + ExpressionOf(time) + u'|' + ExpressionOf(of_24_hours) + u')';
}

}  // namespace

QString StandardMask(const TqvDateTimeFormatInfo& layout, MaskFor what) {
    if (layout.Items.empty())
        return {};
    QString mask;
    for (const Item& item : layout.Items)
        mask += MaskOf(item, what);
    return what == MaskFor::Times ? mask + u";1;0"_s : u'!' + mask + u";1; "_s;
}

QString MaskedFormat(const TqvDateTimeFormatInfo& layout) {
    QString format;
    for (const Item& item : layout.Items)
        format += FormatOf(item);
    return format;
}

QString RegExprMask(const TqvDateTimeFormatInfo& date, const TqvDateTimeFormatInfo& time, const QStringList& words) {
    const QString word = u'(' + AnyOf(words) + u")((\\+|-)\\d(\\d(\\d\\d?)?)?)?"_s;
    if (date.Items.empty())
        return word;
    QString mask = ExpressionOf(date);
    if (!time.Items.empty())
        mask += u" ' '("_s + TimeExpression(time) + u")?"_s;
    return u'(' + mask + u")|"_s + word;
}

}  // namespace kwv

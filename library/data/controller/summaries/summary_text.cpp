// How summary values are written.
#include "library/data/controller/summaries/summary_items.h"
#include "library/data/dates/currency_format.h"
#include "platform/values/dates.h"
#include "platform/values/formats.h"

#include <cmath>

namespace kwv {

namespace {

enum Place { InGroupRow, InFooter };

// One row for each kind. Money has its own pattern where %1 stands; a date comes behind what is in front of "=".
struct DefaultFormat {
    const char* Money[2];
    const char* Date[2];
    const char* Number[2];
};
constexpr DefaultFormat DefaultFormats[] = {
    {{"", ""}, {"", ""}, {"", ""}},
    {{"SUM=%1;SUM=-%1", "%1;-%1"}, {"SUM=", ""}, {"SUM=0.00;SUM=-0.00", "0.00;-0.00"}},
    {{"MIN=%1;MIN=-%1", "MIN=%1;MIN=-%1"}, {"MIN=", "MIN="}, {"MIN=0.00;MIN=-0.00", "MIN=0.00;MIN=-0.00"}},
    {{"MAX=%1;MAX=-%1", "MAX=%1;MAX=-%1"}, {"MAX=", "MAX="}, {"MAX=0.00;MAX=-0.00", "MAX=0.00;MAX=-0.00"}},
    {{"COUNT=0", "0"}, {"COUNT=0", "0"}, {"COUNT=0", "0"}},
    {{"AVG=%1;AVG=-%1", "AVG=%1;AVG=-%1"}, {"AVG=", "AVG="}, {"AVG=0.00;AVG=-0.00", "AVG=0.00;AVG=-0.00"}},
};

QString DefaultFormatOf(TqvSummaryKind kind, const Variant& value, Place place) {
    const DefaultFormat& formats = DefaultFormats[int(kind)];
    if (value.IsDate())
        return QString::fromLatin1(formats.Date[place]);
    if (value.Type() != Variant::Kind::Currency && value.Type() != Variant::Kind::Decimal)
        return QString::fromLatin1(formats.Number[place]);
    return QString::fromLatin1(formats.Money[place]).replace(u"%1"_qs, BuildCurrencyDisplayFormat());
}

QString DateText(TDateTime value) {
    const bool has_time = std::trunc(value) != value;
    return has_time && std::trunc(value) == 0 ? TimeToStr(value) : DateTimeToStr(value);
}

QString TextOf(const TqvDataSummaryItem& item, const Variant& value, Place place) {
    if (value.IsNull())
        return {};
    if (item.Kind() == TqvSummaryKind::None)
        return value.ToString();
    const QString format = item.Format().isEmpty() ? DefaultFormatOf(item.Kind(), value, place) : item.Format();
    if (value.IsDate())
        return format + DateText(value.ToDate());
    const auto number = value.IsEmpty() ? 0 : value.TryToDouble();  // the first or last of some texts is none
    return number ? FormatFloat(format, *number, FormatSettings().Signs()) : value.ToString();
}

}  // namespace

QString TqvDataSummaryItem::FormatValue(const Variant& value, bool is_footer) {
    QString text = TextOf(*this, value, is_footer ? InFooter : InGroupRow);
    OnGetText(*this, value, is_footer, text);
    return text;
}

QString TqvDataSummaryItems::GetGroupRowText(const std::vector<Variant>& values) const {
    QStringList texts;
    for (int i = 0; i < std::min(Count(), int(values.size())); ++i)
        if ((*this)[i].Position() == TqvSummaryPosition::Group)
            texts += (*this)[i].FormatValue(values[std::size_t(i)], false);
    const QString text = texts.join(separator_ + u' ');
    return text.isEmpty() ? text : begin_text_ + text + end_text_;
}

}  // namespace kwv

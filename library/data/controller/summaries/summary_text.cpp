// How summary values are written.
#include "library/data/controller/summaries/summary_items.h"
#include "library/data/dates/currency_format.h"
#include "platform/base/library_texts.h"
#include "platform/values/dates.h"
#include "platform/values/formats.h"

#include <cmath>

namespace kwv {

namespace {

enum Place { InGroupRow, InFooter };

// What stands before a value whose item has no format. It is no part of the pattern, where the letters and signs of a
// translation could have a meaning.
QString DefaultLabelOf(TqvSummaryKind kind, Place place) {
    constexpr const char* Words[] = {"", "SUM", "MIN", "MAX", "COUNT", "AVG"};
    if (place == InFooter && (kind == TqvSummaryKind::Sum || kind == TqvSummaryKind::Count))
        return {};
    return TranslateLibraryText(QString::fromLatin1(Words[int(kind)])) + u'=';
}

QString DefaultPatternOf(TqvSummaryKind kind, const Variant& value) {
    if (kind == TqvSummaryKind::Count)
        return u"0"_s;
    const bool is_money = value.Type() == Variant::Kind::Currency || value.Type() == Variant::Kind::Decimal;
    return u"%1;-%1"_s.arg(is_money ? BuildCurrencyDisplayFormat() : u"0.00"_s);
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
    const bool has_format = !item.Format().isEmpty();
    if (value.IsDate())
        return (has_format ? item.Format() : DefaultLabelOf(item.Kind(), place)) + DateText(value.ToDate());
    const auto number = value.IsEmpty() ? 0 : value.TryToDouble();  // the first or last of some texts is none
    if (!number)
        return value.ToString();
    if (has_format)
        return FormatFloat(item.Format(), *number, FormatSettings().Signs());
    return DefaultLabelOf(item.Kind(), place) +
           FormatFloat(DefaultPatternOf(item.Kind(), value), *number, FormatSettings().Signs());
}

}  // namespace

QString TqvDataSummaryItem::FormatValue(const Variant& value, bool is_footer) {
    QString text = TextOf(*this, value, is_footer ? InFooter : InGroupRow);
    OnGetText(*this, value, is_footer, text);
    return text;
}

// A summary without a value, as the sum of no amounts, leaves no gap.
QString TqvDataSummaryItems::GetGroupRowText(const std::vector<Variant>& values) const {
    QStringList texts;
    for (int i = 0; i < std::min(Count(), int(values.size())); ++i)
        if ((*this)[i].Position() == TqvSummaryPosition::Group)
            texts += (*this)[i].FormatValue(values[std::size_t(i)], false);
    texts.removeAll(QString());
    const QString text = texts.join(separator_ + u' ');
    return text.isEmpty() ? text : begin_text_ + text + end_text_;
}

}  // namespace kwv

// What a filter says: for people, and as an expression such as SQL has behind WHERE.
#include "library/data/filter/filter_criteria.h"
#include "platform/values/dates.h"

namespace kwv {

namespace {

struct GroupWords {
    QString And, Or, Not;
};

template <class Say>
QString TextOf(const TqvFilterCriteriaItemList& group, const GroupWords& words, const Say& say) {
    if (group.IsEmptyNode())
        return {};
    QStringList parts;
    for (const auto& child : group.Children())
        parts += u'(' + (child->AsGroup() ? TextOf(*child->AsGroup(), words, say) : say(*child->AsCondition())) + u')';
    const TqvFilterGroupOperator joins = group.GroupOperator();
    const bool is_or = joins == TqvFilterGroupOperator::Or || joins == TqvFilterGroupOperator::NotOr;
    const QString text = parts.join(u' ' + (is_or ? words.Or : words.And) + u' ');
    return IsNegated(joins) ? words.Not + u" ("_s + text + u')' : text;
}

QString Sentence(const QString& field, const QString& verb, const QString& value) {
    return value.isEmpty() ? field + u' ' + verb : field + u' ' + verb + u' ' + value;
}

// ---- for people ----

struct LikeCaption {
    StringOf<FilterStrings> Expected, NotExpected;
};
constexpr LikeCaption LikeCaptions[] = {
    // by LikeShape
    {"qvSFilterOperatorLike", "qvSFilterOperatorNotLike"},
    {"qvSFilterOperatorBeginsWith", "qvSFilterOperatorDoesNotBeginWith"},
    {"qvSFilterOperatorEndsWith", "qvSFilterOperatorDoesNotEndWith"},
    {"qvSFilterOperatorContains", "qvSFilterOperatorDoesNotContain"},
};

bool IsInWords(const TqvFilterCriteriaItem& condition) {
    return condition.Criteria.Rules().Has(TqvFilterCriteriaOption::ShowOperatorDescription);
}

QString OperatorCaption(const TqvFilterCriteriaItem& condition) {
    const FilterOperator& own = condition.GetOperator();
    const bool has_sign = own.Operand == FilterOperand::One || own.Comparison == FilterComparison::Blank;
    if (has_sign && !IsInWords(condition)) {
        const QString sign = QString::fromLatin1(own.Token);
        return sign.front().isLetter() ? TranslateLibraryText(sign) : sign;
    }
    if (own.Comparison != FilterComparison::Like)
        return GetLibraryResourceString(own.Caption);
    const Variant& pattern = condition.Value();
    const QString text = pattern.IsText() ? pattern.ToString() : QString();
    const auto& caption = LikeCaptions[std::size_t(PhraseOf(text, condition.Criteria.PercentWildcard()).Shape)];
    return GetLibraryResourceString(own.Expected ? caption.Expected : caption.NotExpected);
}

// Where there are several values, they were typed with a semicolon between them.
QString PairCaption(const TqvFilterCriteriaItem& condition) {
    const QString typed = condition.DisplayValue();
    const Variant::Array limits = condition.Value().IsArray() ? condition.Value().ToArray() : Variant::Array();
    const auto limit = [&](std::size_t index, const QString& text) {
        return index < limits.size() && limits[index].IsNull() ? FilterString("qvSFilterBlankCaption") : text.trimmed();
    };
    return limit(0, typed.section(u';', 0, 0)) + u' ' + FilterString("qvSFilterAndCaption") + u' ' +
           limit(1, typed.section(u';', 1));
}

QString ListCaption(const QString& typed) {
    QStringList values = typed.split(u';');
    for (QString& value : values)
        value = value.trimmed();
    return u'(' + values.join(u", "_s) + u')';
}

QString ValueCaption(const TqvFilterCriteriaItem& condition) {
    const QString typed = condition.DisplayValue();
    switch (condition.GetOperator().Comparison) {
        case FilterComparison::Between: return PairCaption(condition);
        case FilterComparison::InList: return ListCaption(typed);
        case FilterComparison::Dates: return {};
        case FilterComparison::Blank: return IsInWords(condition) ? QString() : typed;
        case FilterComparison::Like:
            return IsInWords(condition) ? PhraseOf(typed, condition.Criteria.PercentWildcard()).Text : typed;
        default: return typed;
    }
}

QString CaptionOf(const TqvFilterCriteriaItem& condition) {
    return Sentence(condition.GetFieldCaption(), OperatorCaption(condition), ValueCaption(condition));
}

// ---- as an expression ----

QString Quoted(QString text) { return u'\'' + text.replace(u'\'', u"''"_s) + u'\''; }

// Numbers have a point whatever the locale, because a comma would part them.
QString UsualValueText(const TqvFilterCriteria& criteria, const Variant& value) {
    if (!value.HasValue())
        return u"NULL"_s;
    if (value.IsDate())
        return Quoted(criteria.FormatDateValue(value));
    if (value.Type() == Variant::Kind::Boolean)
        return criteria.FormatBooleanValue(value);
    const QString text = value.ToString();
    return value.IsNumeric() ? QString(text).replace(FormatSettings().DecimalSeparator, u'.') : Quoted(text);
}

QString ValueText(const TqvFilterCriteriaItem& condition, const Variant& value) {
    QString text = UsualValueText(condition.Criteria, value);
    condition.Criteria.AdjustValueText(condition, value, text);
    return text;
}

QString OperandText(const TqvFilterCriteriaItem& condition) {
    const FilterOperand operand = condition.GetOperator().Operand;
    const Variant& value = condition.Value();
    if (!value.IsArray() || operand == FilterOperand::One)
        return ValueText(condition, value);
    QStringList values;
    for (const Variant& item : value.ToArray())
        values += ValueText(condition, item);
    return operand == FilterOperand::Pair ? values.join(u" AND "_s) : u'(' + values.join(u", "_s) + u')';
}

QString KeyExpression(const TqvFilterCriteriaItem& condition, const Variant::Array& values) {
    const QStringList fields = condition.GetFieldName().split(u';');
    QStringList parts;
    for (qsizetype i = 0; i < qsizetype(values.size()); ++i)
        parts += u'(' + fields.value(i).trimmed() + u" = "_s + ValueText(condition, values[std::size_t(i)]) + u')';
    const QString text = parts.join(u" AND "_s);
    return condition.GetOperator().Expected ? text : u"NOT ("_s + text + u')';
}

QString DatesExpression(const TqvFilterCriteriaItem& condition) {
    const DateRange range = RangeOf(condition.GetOperator().Span, kwv::Today());
    QStringList parts;
    const auto add = [&](const QString& sign, TDateTime limit) {
        if (std::isfinite(limit))
            parts += u'(' + Sentence(condition.GetFieldName(), sign, ValueText(condition, DateValue{limit})) + u')';
    };
    add(u">="_s, range.Begin);
    add(u"<"_s, range.End);
    return parts.join(u" AND "_s);
}

QString ExpressionOf(const TqvFilterCriteriaItem& condition) {
    const FilterOperator& own = condition.GetOperator();
    if (own.Comparison == FilterComparison::Dates)
        return DatesExpression(condition);
    if (own.Comparison == FilterComparison::Equal && condition.Value().IsArray())  // the keys of several fields
        return KeyExpression(condition, condition.Value().ToArray());
    return Sentence(condition.GetFieldName(), QString::fromLatin1(own.Token), OperandText(condition));
}

}  // namespace

QString TqvFilterCriteria::FormatBooleanValue(const Variant& value) const { return value.ToString(); }

QString TqvFilterCriteria::FormatDateValue(const Variant& value) const {
    return FormatDateTime(date_time_format_, value.ToDate());
}

QString TqvFilterCriteria::GetFilterCaption() const {
    const GroupWords words = {FilterString("qvSFilterAndCaption"), FilterString("qvSFilterOrCaption"),
                              FilterString("qvSFilterNotCaption")};
    return TextOf(root_, words, CaptionOf);
}

QString TqvFilterCriteria::GetFilterText() const { return TextOf(root_, {u"AND"_s, u"OR"_s, u"NOT"_s}, ExpressionOf); }

}  // namespace kwv

#include "library/filtercontrol/value_entry.h"

#include "library/data/filter/filter_criteria.h"
#include "library/data/storage/value_type.h"
#include "library/editors/text/text_edit.h"
#include "library/editors/text/text_filter_helper.h"
#include "library/filtercontrol/filter_control_strings.h"
#include "library/filtercontrol/filter_link.h"
#include "library/filtercontrol/offered_operators.h"

#include <cmath>

namespace kwv {

namespace {

// An application's text editor that writes 1510 as 25:10. A plain one would take neither this nor show it.
bool ReadsInItsOwnWay(const TqvCustomFilterEditHelper& helper, const TqvCustomEditProperties& source) {
    return &helper == &FilterTextEditHelper && dynamic_cast<const TqvTextEditProperties*>(&source) &&
           !source.UsesDataDisplayText(EditFocus::Unfocused);
}

bool IsAcceptable(Variant& value, const TqvValueType& value_type, const TqvCustomFilterEditHelper& helper) {
    try {
        return helper.IsValueAcceptable(value_type, value);
    } catch (const std::exception&) {
        return false;
    }
}

bool IsAboutDates(const TqvFilterCriteriaItem& condition) {
    const Variant& value = condition.Value();
    return condition.GetOperator().Comparison == FilterComparison::Dates || value.IsDate() ||
           (value.IsArray() && std::ranges::any_of(value.ToArray(), &Variant::IsDate));
}

// Texts can hold dates. Then they have an editor that offers to compare them so.
bool HoldsDates(const TqvValueType& value_type, const TqvCustomEditProperties* properties) {
    return value_type.IsDateTimeType() || value_type.ValueKind == Variant::Kind::Empty ||
           (properties && FilterHelperOf(*properties)
                              .GetAllowedOperators(*properties, &value_type, FilterOperatorSet::Extended)
                              .Contains(TqvFilterControlOperator::Today));
}

// A whole number can be turned into a date, but nobody means that.
bool IsOfType(Variant value, const TqvValueType& value_type) {
    return !(value_type.IsDateTimeType() && value.IsInteger()) && value_type.CoerceValue(value);
}

bool DoesFit(const TqvFilterCriteriaItem& condition, const TqvValueType& value_type,
             const TqvCustomEditProperties* properties) {
    if (IsAboutDates(condition) && !HoldsDates(value_type, properties))
        return false;
    const FilterOperator& asked = condition.GetOperator();
    const auto is_of_type = [&](const Variant& value) { return IsOfType(value, value_type); };
    switch (asked.Operand) {
        case FilterOperand::None: return true;
        case FilterOperand::One: return asked.Comparison == FilterComparison::Like || is_of_type(condition.Value());
        default:
            return condition.Value().IsArray() &&
                   (asked.Operand == FilterOperand::List || condition.Value().ToArray().size() == 2) &&
                   std::ranges::all_of(condition.Value().ToArray(), is_of_type);
    }
}

// Visits the conditions on items that are there, with the index of each.
template <class Visit>
void ForEachCondition(const TqvFilterCriteriaItemList& group, const IqvFilterControl& items, const Visit& visit) {
    for (const auto& child : group.Children())
        if (const TqvFilterCriteriaItemList* const inner = child->AsGroup())
            ForEachCondition(*inner, items, visit);
        else if (const int index = items.IndexOfFilterItem(child->AsCondition()->GetLink()); index >= 0)
            visit(*child->AsCondition(), index);
}

bool IsWrittenByCountry(const TqvValueType& value_type) {
    using enum Variant::Kind;
    constexpr Variant::Kind Fractions[] = {Single, Double, Currency, Decimal};
    return value_type.IsDateTimeType() || std::ranges::count(Fractions, value_type.ValueKind) > 0;
}

bool IsWrittenAnew(const Variant& value) { return value.IsDate() || value.IsNumeric(); }

QString TextHere(const Variant& value, const QString& stored, const TqvCustomEditProperties& properties) {
    try {
        return IsWrittenAnew(value) ? properties.ComposeDisplayText(value) : stored;
    } catch (const Exception&) {
        return stored;
    }
}

// The program may name the value again. Otherwise a text without a digit stays, which it has chosen before.
void WriteAsHere(TqvFilterCriteriaItem& condition, int index, const IqvFilterControl& items) {
    const Variant::Array values =
        condition.Value().IsArray() ? condition.Value().ToArray() : Variant::Array{condition.Value()};
    if (std::ranges::none_of(values, IsWrittenAnew))
        return;
    const QStringList stored = condition.DisplayValue().split(u';');
    QStringList written, kept;
    for (qsizetype i = 0; i < std::ssize(values); ++i) {
        const QString text = stored.value(i);
        const bool has_digit = std::ranges::any_of(text, [](QChar sign) { return sign.isDigit(); });
        written += TextHere(values[std::size_t(i)], text, *items.FilterItemProperties(index));
        kept += has_digit ? written.back() : text;
    }
    QString named = written.join(u';');
    items.NameFilterValue(index, condition.Value(), named);
    if (named != written.join(u';'))
        condition.SetDisplayValue(named);
    else if (stored.size() == written.size())
        condition.SetDisplayValue(kept.join(u';'));
}

}  // namespace

void RequireFittingValues(const TqvFilterCriteria& filter, const IqvFilterControl& items) {
    ForEachCondition(filter.Root(), items, [&](const TqvFilterCriteriaItem& condition, int index) {
        const TqvValueType* const value_type = items.FilterItemValueType(index);
        if (value_type && !DoesFit(condition, *value_type, items.FilterItemProperties(index)))
            RaiseFilterControlError(u"The filter %1 doesn't suit the values of \"%2\""_tr.arg(
                filter.GetFilterCaption(), items.FilterItemCaption(index)));
    });
}

void WriteValuesAsHere(TqvFilterCriteria& filter, const IqvFilterControl& items) {
    const Updating update(filter);
    ForEachCondition(filter.Root(), items, [&](TqvFilterCriteriaItem& condition, int index) {
        const TqvValueType* const value_type = items.FilterItemValueType(index);
        if (value_type && items.FilterItemProperties(index) && IsWrittenByCountry(*value_type))
            WriteAsHere(condition, index, items);
    });
}

const TqvCustomFilterEditHelper& FilterHelperOf(const TqvCustomEditProperties& properties) {
    const TqvCustomFilterEditHelper* const helper = GetFilterEditsController().GetHelperClass(properties.Class());
    return helper ? *helper : FilterTextEditHelper;
}

TqvCustomEditClass NamedValueEditClass(const TqvCustomFilterEditHelper& helper, const TqvCustomEditProperties& source) {
    return ReadsInItsOwnWay(helper, source) ? nullptr : helper.GetValueEditClass();
}

TqvCustomEditClass FilterValueEditClass(const TqvCustomFilterEditHelper& helper,
                                        const TqvCustomEditProperties& source) {
    const TqvCustomEditClass named = NamedValueEditClass(helper, source);
    return named ? named : source.GetEditorClass();
}

void AdmitWildcards(TqvCustomEdit& edit, const TqvFilterCriteria& filter, TqvFilterControlOperator comparison) {
    auto* const text = dynamic_cast<TqvCustomTextEditProperties*>(&edit.Properties());
    if (!text)
        return;
    for (const QChar wildcard : {filter.PercentWildcard(), filter.UnderscoreWildcard()}) {
        text->ExtraValidChars.remove(wildcard);
        if (LikeOperators.Contains(comparison))
            text->ExtraValidChars += wildcard;
    }
}

void CheckFilterValue(Variant& value, TqvFilterControlOperator comparison, const TqvValueType* value_type,
                      const TqvCustomFilterEditHelper& helper) {
    if (!value_type)
        return;
    if (value.IsText() && value.ToString().isEmpty() && !value_type->IsTextType())
        value = Variant::Null();
    if (!value.IsNull() && !LikeOperators.Contains(comparison) && !IsAcceptable(value, *value_type, helper))
        RaiseFilterControlError(FilterControlString("qvSFilterDialogInvalidValue"));
}

TqvFilterEditValue ReadFilterValue(TqvCustomEdit& edit, const TqvCustomEditProperties& source,
                                   TqvFilterControlOperator comparison, const TqvValueType* value_type,
                                   const TqvCustomFilterEditHelper& helper) {
    TqvFilterEditValue entered = helper.ReadEditValue(edit, source);
    const std::optional<double> typed = entered.Value.TryToDouble();
    CheckFilterValue(entered.Value, comparison, value_type, helper);
    const std::optional<double> kept = entered.Value.TryToDouble();
    if (typed && kept && *kept != *typed && *kept == std::round(*kept))
        entered.DisplayText = source.ComposeDisplayText(entered.Value);
    return entered;
}

}  // namespace kwv

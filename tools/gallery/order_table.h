// Orders to filter, with an item for each kind of editor that has a filter helper.
#pragma once

#include "library/editors/dropdown/combo_box_properties.h"
#include "library/editors/set/calculator/calc_edit.h"
#include "library/editors/set/checks/check_box_properties.h"
#include "library/editors/set/dates/date_edit_properties.h"
#include "library/editors/set/dates/time_edit_properties.h"
#include "library/editors/set/groups/radio_group_properties.h"
#include "library/editors/set/numbers/currency_edit.h"
#include "library/editors/set/texts/hyperlink_edit.h"
#include "library/editors/set/texts/image_combo_box_properties.h"
#include "library/editors/set/texts/memo_properties.h"
#include "library/editors/set/texts/mru_edit.h"
#include "platform/base/literals.h"
#include "platform/values/dates.h"
#include "tools/gallery/filtered_table.h"

namespace kwv::orders {

// clang-format off
enum Item { Customer, Country, Code, Paid, Shipping, Count, Time, Date, Price, Weight, State, Note, Site, Seller };
constexpr const char* Names[] = {"Customer", "Country", "Code", "Paid", "Shipping", "Count", "Time", "Date", "Price",
                                 "Weight", "State", "Note", "Site", "Seller"};
// clang-format on

inline void AddItems(TFilteredTable& table, std::span<const char* const> names = Names) {
    const auto name = [&](Item item) { return QString::fromUtf8(names[item]); };
    const TqvValueType& text = TqvWideStringValueType;
    table.AddItem(name(Customer), text);
    auto& countries = table.AddItem<TqvComboBoxProperties>(name(Country), text);
    countries.SetSorted(true);
    countries.Items().SetLines({u"Spain"_s, u"Italy"_s, u"Sweden"_s, u"China"_s});
    table.AddItem<TqvMaskEditProperties>(name(Code), text).SetEditMask(u"LL-000;1;_"_s);
    table.AddItem<TqvCheckBoxProperties>(name(Paid), TqvBooleanValueType);
    auto& shipping = table.AddItem<TqvRadioGroupProperties>(name(Shipping), TqvIntegerValueType);
    for (int value = 0; const QString& caption : {u"By road"_s, u"By sea"_s, u"By air"_s})
        shipping.Items().Add(caption, value++);
    table.AddItem<TqvSpinEditProperties>(name(Count), TqvIntegerValueType);
    table.AddItem<TqvTimeEditProperties>(name(Time), TqvDateTimeValueType);
    table.AddItem<TqvDateEditProperties>(name(Date), TqvDateTimeValueType);
    table.AddItem<TqvCurrencyEditProperties>(name(Price), TqvCurrencyValueType);
    table.AddItem<TqvCalcEditProperties>(name(Weight), TqvFloatValueType);
    auto& states = table.AddItem<TqvImageComboBoxProperties>(name(State), TqvIntegerValueType);
    for (int value = 0; const QString& description : {u"Open"_s, u"Packed"_s, u"Sent"_s}) {
        TqvImageComboBoxItem& state = states.Items().Add();
        state.SetValue(value++);
        state.SetDescription(description);
    }
    table.AddItem<TqvMemoProperties>(name(Note), text);
    table.AddItem<TqvHyperLinkEditProperties>(name(Site), text);
    table.AddItem<TqvMRUEditProperties>(name(Seller), text);
}

// A value for each item. The first order is of today, and each further one a day older.
inline std::vector<Variant> Order(int number) {
    const auto one_of = [number](const QStringList& texts) { return texts[number % texts.size()]; };
    return {one_of({u"Alvarez"_s, u"Bianchi"_s, u"Sandberg"_s, u"李明"_s, u"Serrano"_s}),
            one_of({u"Spain"_s, u"Italy"_s, u"Sweden"_s, u"China"_s}),
            u"AB-%1"_s.arg(100 + number),
            number % 3 != 2,
            number % 3,
            1 + number * 7 % 20,
            DateValue{(8 + number % 10) / 24.0},
            DateValue{Today() - number},
            Currency{(number * 37 % 90 + 5) * 12500},
            0.5 + number % 8,
            number / 2 % 3,
            one_of({u"Fragile"_s, u"Call before delivery"_s}),
            one_of({u"example.org"_s, u"example.com"_s}),
            one_of({u"Ann"_s, u"Bo"_s, u"Cleo"_s})};
}

// A filter of nested groups with a condition on every item.
inline void AddConditions(TFilteredTable& table) {
    using enum TqvFilterOperatorKind;
    const std::vector<Variant> first = Order(0), other = Order(1);
    const auto add = [&](TqvFilterCriteriaItemList& group, Item item, TqvFilterOperatorKind kind,
                         Variant::Array values) {
        QStringList texts;
        for (const Variant& value : values)
            texts += table.FilterItemProperties(item)->ComposeDisplayText(value);
        const FilterOperand operand = OperatorOf(kind).Operand;
        const bool has_several = operand == FilterOperand::Pair || operand == FilterOperand::List;
        table.AddCondition(item, kind, has_several ? Variant(values) : values.front(), texts.join(u';'), &group);
    };
    const Updating update(table.Filter());
    TqvFilterCriteriaItemList& root = table.Filter().Root();
    add(root, Country, InList, {u"Spain", u"Italy", u"China"});
    add(root, Price, Between, {Currency{50000}, Currency{1000000}});
    TqvFilterCriteriaItemList& any = root.AddGroup(TqvFilterGroupOperator::Or);
    add(any, Customer, Like, {u"S%"});
    add(any, Paid, Equal, {true});
    TqvFilterCriteriaItemList& none = any.AddGroup(TqvFilterGroupOperator::NotOr);
    add(none, Shipping, Equal, {other[Shipping]});
    add(none, State, Equal, {first[State]});
    add(none, Code, Equal, {first[Code]});
    add(any, Count, Greater, {15});
    add(root, Date, LessEqual, {first[Date]});
    add(root, Time, GreaterEqual, {first[Time]});
    add(root, Weight, Less, {7.5});
    add(root, Note, NotLike, {u"%cancel%"});
    add(root, Site, NotEqual, {u"example.net"});
    add(root, Seller, NotEqual, {Variant::Null()});
}

}  // namespace kwv::orders

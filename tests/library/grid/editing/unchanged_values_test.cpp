// Whatever an editor shows, it changes by what a person presses, and by nothing else. Each kind of editor is tried in
// its default settings with values of every type, on a form and in a column.
#include "library/data/storage/value_type.h"
#include "library/editors/description/edit_repository.h"
#include "library/editors/set/repository/repository_items.h"
#include "platform/values/dates.h"
#include "tests/library/grid/editing/edited_grid.h"

namespace kwv {
namespace {

const struct {
    const TqvValueType& Type;
    Variant Value;
} Samples[] = {
    {TqvStringValueType, Variant::Text(u"2.25"_qs)},
    {TqvStringValueType, Variant::Text(u" two  blanks "_qs)},
    {TqvWideStringValueType, u"two\r\nlines"_qs},
    {TqvWideStringValueType, u"0012"_qs},
    {TqvSmallintValueType, std::int16_t(-7)},
    {TqvIntegerValueType, 1234567},
    {TqvWordValueType, std::uint16_t(60000)},
    {TqvBooleanValueType, true},
    {TqvFloatValueType, 2.25},
    {TqvFloatValueType, 0.1 + 0.2},
    {TqvFloatValueType, 1.5e-9},
    {TqvCurrencyValueType, Currency{123456}},
    {TqvDateTimeValueType, DateValue{EncodeDate(2024, 5, 15) + 0.4375}},
    {TqvLargeIntValueType, std::int64_t(9007199254740993)},
    {TqvFMTBcdValueType, Variant(u"0.12345678901234567891"_qs).ToDecimal()},
    {TqvSQLTimeStampValueType, TimeStamp{2024, 5, 15, 10, 30, 15, 123456789}},
    {TqvVariantValueType, 2.25},
    {TqvVariantValueType, Variant::Null()},
};

// What one press of Up adds, in an editor that steps.
double StepOf(const ClassInfo& item_class) {
    return &item_class == &TqvEditRepositorySpinItem::Info()   ? 1
           : &item_class == &TqvEditRepositoryTimeItem::Info() ? 1.0 / 24
                                                               : 0;
}

std::string Described(const Variant& value) {
    return std::to_string(int(value.Type())) + ":" + value.ToString().toStdString();
}

class UnchangedValues : public EditedGrid {
protected:
    // Calls `check` for each kind of editor, with a sample that it can hold.
    template <class Check>
    void ForEachEditor(Check check) {
        for (const auto item_class : RepositoryItemClasses())
            for (const auto& sample : Samples) {
                const TqvCustomEditProperties& properties = repository->MakeItem(item_class()).Properties();
                SCOPED_TRACE(item_class().Name().toStdString() + " " + sample.Type.ClassName + " " +
                             Described(sample.Value));
                check(properties, sample.Type, sample.Value, StepOf(item_class()));
            }
    }

    static void ExpectStep(const Variant& before, const Variant& after, double step, const char* key) {
        const double from = before.HasValue() ? before.TryToDouble().value_or(0) : 0;
        const double by = key == std::string("Up") ? step : key == std::string("Down") ? -step : 0;
        if (by != 0 && after.HasValue() && !after.IsSameAs(before))
            EXPECT_NEAR(after.ToDouble(), from + by, 1e-9 + std::abs(from) * 1e-15) << key;
        else
            EXPECT_EQ(Described(after), Described(before)) << key;
    }

    Owned<TqvEditRepository> repository = MakeOwned<TqvEditRepository>();
};

TEST_F(UnchangedValues, OnAForm) {
    ForEachEditor(
        [&](const TqvCustomEditProperties& properties, const TqvValueType&, const Variant& value, double step) {
            for (const char* const key : {"", "Up", "Down"}) {
                TqvCustomEdit& edit = *properties.GetEditorClass()(form.get(), EditPlacement::Standalone);
                edit.SetBounds(0, 300, 100, 21);
                edit.SetParent(form.get());
                edit.SetEditValue(value);
                const bool holds_it = edit.EditValue().IsSameAs(value);  // a number is no picture
                Variant checked = value;
                const bool can_step = properties.IsEditValueValid(checked, EditFocus::Focused);
                edit.SetFocus();
                Settle();
                if (*key && can_step)
                    Keys({key});
                Site().SetFocus();
                Settle();
                if (holds_it)
                    ExpectStep(value, edit.EditValue(), step, key);
                EXPECT_EQ(TakeErrors(), Log());
                Release(&edit);
            }
        });
}

TEST_F(UnchangedValues, InAColumn) {
    ForEachEditor(
        [&](const TqvCustomEditProperties& properties, const TqvValueType& type, const Variant& value, double step) {
            TqvGridColumn& column = AddColumn("More", 120, type);
            column.SetPropertiesClass(&properties.Class());
            std::cerr << properties.Class().Name().toStdString() << type.ClassName << "\n";
            for (const char* const key : {"", "Up", "Down"}) {
                Data().SetValue(1, column.Index(), value);
                const Variant before = Data().GetValue(1, column.Index());
                Variant checked = before;
                const bool can_step = properties.IsEditValueValid(checked, EditFocus::Focused);
                FocusCell(1, column);
                Keys({"F2"});
                if (*key && can_step)
                    Keys({key});
                FocusCell(3, column);
                ExpectStep(before, Data().GetValue(1, column.Index()), step, key);
                EXPECT_EQ(TakeErrors(), Log());
                Keys({"Esc", "Esc"});
            }
            Release(&column);
        });
}

}  // namespace
}  // namespace kwv

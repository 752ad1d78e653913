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
    {TqvStringValueType, Variant::Text(u"2.25"_s)},
    {TqvStringValueType, Variant::Text(u" two  blanks "_s)},
    {TqvWideStringValueType, u"two\r\nlines"_s},
    {TqvWideStringValueType, u"0012"_s},
    {TqvSmallintValueType, std::int16_t(7)},
    {TqvIntegerValueType, 1234567},
    {TqvWordValueType, std::uint16_t(60000)},
    {TqvBooleanValueType, true},
    {TqvFloatValueType, 2.25},
    {TqvFloatValueType, 0.1 + 0.2},
    {TqvFloatValueType, 1.5e-9},
    {TqvCurrencyValueType, Currency{123456}},
    {TqvDateTimeValueType, DateValue{EncodeDate(2024, 5, 15) + 0.4375}},
    {TqvLargeIntValueType, std::int64_t(9007199254740993)},
    {TqvFMTBcdValueType, DecimalOf("0.12345678901234567891")},
    {TqvSQLTimeStampValueType, TimeStamp{2024, 5, 15, 10, 30, 15, 123456789}},
    {TqvVariantValueType, 2.25},
    {TqvVariantValueType, Variant::Null()},
};

constexpr double Hour = 1.0 / 24, Second = Hour / 3600;

// What one press of Up adds, and how exactly: a time steps from whole second to whole second.
struct Step {
    double By = 0, Within = 0;
};
Step StepOf(const ClassInfo& item_class) {
    return &item_class == &TqvEditRepositorySpinItem::Info()   ? Step{1, 1e-9}
           : &item_class == &TqvEditRepositoryTimeItem::Info() ? Step{Hour, Second}
                                                               : Step{};
}

std::string Described(const Variant& value) {
    return "kind " + std::to_string(int(value.Type())) + " " + value.ToString().toStdString();
}

// How far apart two numbers of that kind may be that stand for the same: an amount has four decimals, and a large
// number more digits than the comparison.
double RoundingOf(const Variant& value) {
    const double rest_of_amount = value.Type() == Variant::Kind::Currency ? 0.5e-4 : 0;
    return std::max(rest_of_amount, 3e-16 * std::abs(value.TryToDouble().value_or(0)));
}

// At an end of the editor's range a key changes nothing.
void ExpectOnlyStep(const Variant& before, const Variant& after, const Step& step, const std::string& key) {
    const double by = key == "Up" ? step.By : key == "Down" ? -step.By : 0;
    if (after.IsSameAs(before))
        return;
    EXPECT_NE(by, 0) << Described(before) << " became " << Described(after) << " by '" << key << "'";
    EXPECT_NEAR(after.TryToDouble().value_or(NAN), before.TryToDouble().value_or(0) + by,
                step.Within + RoundingOf(after))
        << key;
}

class UnchangedValues : public EditedGrid {
protected:
    // Calls `check` for each kind of editor, with a sample of each type.
    template <class Check>
    void ForEachEditor(Check check) {
        for (const auto item_class : RepositoryItemClasses()) {
            const TqvCustomEditProperties& properties = repository->MakeItem(item_class()).Properties();
            for (const auto& [type, value] : Samples) {
                SCOPED_TRACE(item_class().Name().toStdString() + " " + type.ClassName + " " + Described(value));
                check(properties, type, value, StepOf(item_class()));
                EXPECT_EQ(TakeErrors(), Log());
            }
        }
    }

    // A value that the editor can't show isn't there to be stepped.
    static bool CanShow(const TqvCustomEditProperties& properties, Variant value) {
        return properties.IsEditValueValid(value, EditFocus::Focused);
    }

    void PressIfAny(const std::string& key) {
        if (!key.empty())
            Keys({key.c_str()});
    }

    Owned<TqvEditRepository> repository = MakeOwned<TqvEditRepository>();
};

TEST_F(UnchangedValues, OnAForm) {
    ForEachEditor([&](const TqvCustomEditProperties& properties, const TqvValueType&, const Variant& value, Step step) {
        TqvCustomEdit& edit = *properties.GetEditorClass()(form.get(), EditPlacement::Standalone);
        edit.SetBounds(0, 300, 100, 21);
        edit.SetParent(form.get());
        for (const std::string key : {"", "Up", "Down"}) {
            edit.SetEditValue(value);
            const Variant before = edit.EditValue();  // a number is no picture
            edit.SetFocus();
            Settle();
            if (CanShow(edit.ActiveProperties(), value))
                PressIfAny(key);
            Site().SetFocus();
            Settle();
            ExpectOnlyStep(before, edit.EditValue(), step, key);
        }
        Release(&edit);
    });
}

TEST_F(UnchangedValues, InAColumn) {
    ForEachEditor(
        [&](const TqvCustomEditProperties& properties, const TqvValueType& type, const Variant& value, Step step) {
            TqvGridColumn& column = AddColumn("More", 120, type);
            column.SetPropertiesClass(&properties.Class());
            for (const std::string key : {"", "Up", "Down"}) {
                Data().SetValue(1, column.Index(), value);
                const Variant before = Data().GetValue(1, column.Index());
                FocusCell(1, column);
                const auto press_and_leave = [&] {
                    if (CanShow(*column.GetPropertiesForEdit(), before))
                        PressIfAny(key);
                    FocusCell(3, column);
                };
                // A BLOB drops down at once, and F2 returns when that has closed.
                const bool drops_down = dynamic_cast<const TqvCustomBlobEditProperties*>(&properties);
                if (drops_down)
                    InNextLoop(press_and_leave);
                Keys({"F2"});
                if (!drops_down)
                    press_and_leave();
                ExpectOnlyStep(before, Data().GetValue(1, column.Index()), step, key);
            }
            Release(&column);
        });
}

}  // namespace
}  // namespace kwv

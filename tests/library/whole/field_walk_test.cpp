// What a field shows when it is left is what it stores. Somebody types, deletes, clicks and pastes at random, in
// editors on a form and in cells of a table, with the formats of ten countries. Then a second editor gets the value
// from before and the text that showed, but none of the keys: it has to store the same, or to refuse it likewise.
//
// KWV_WALK_STEPS and KWV_WALK_SEED make it another walk.
#include "library/data/values/order.h"
#include "library/editors/masks/mask_edit.h"
#include "library/editors/set/dates/date_edit.h"
#include "library/editors/set/dates/time_edit.h"
#include "library/editors/set/numbers/currency_edit.h"
#include "library/editors/view/edit_utilities.h"
#include "library/grid/columns/column.h"
#include "library/grid/control/grid_control.h"
#include "library/grid/data/item_data_binding.h"
#include "library/grid/editing/editing_controller.h"
#include "library/grid/options/options_data.h"
#include "library/grid/table/table_controller.h"
#include "library/grid/table/table_view.h"
#include "library/start_up.h"
#include "platform/values/formats.h"
#include "platform/windows/dialogs.h"
#include "tests/platform/windows/witness.h"
#include "tests/support/longer_runs.h"

#include <random>

namespace kwv {
namespace {

constexpr const char* Countries[] = {"en_US", "en_GB", "de_DE", "fr_FR", "sv_SE",
                                     "fi_FI", "da_DK", "hu_HU", "zh_CN", "pl_PL"};

// A kind of editor, what people type there, and a text from which a part may be pasted.
struct WalkedField {
    QString Name = {};
    std::function<TqvCustomTextEdit&(TComponent&)> Create = {};
    std::function<void(TqvGridColumn&)> UseIn = {};
    const TqvValueType* Type;
    QString Keys;
    QStringList Pasted;
    std::function<Variant(std::mt19937&)> Value;
};

template <class Edit, class Prepare>
WalkedField KindOf(const char* name, const WalkedField& like, Prepare prepare) {
    using Properties = std::remove_reference_t<decltype(std::declval<Edit>().Properties())>;
    WalkedField kind = like;
    kind.Name = QString::fromLatin1(name);
    kind.Create = [prepare](TComponent& owner) -> TqvCustomTextEdit& {
        Edit& edit = *kwv::Create<Edit>(&owner);
        prepare(edit.Properties());
        return edit;
    };
    kind.UseIn = [prepare](TqvGridColumn& column) { prepare(column.UseProperties<Properties>()); };
    return kind;
}

std::vector<WalkedField> DateAndMaskKinds() {
    const auto moment = [](std::mt19937& random) {
        const double time = random() % 2 ? double(random() % 86400) / 86400 : 0;
        return random() % 5 ? Variant(DateValue{EncodeDate(1985, 1, 1) + random() % 20000 + time}) : Variant::Null();
    };
    const auto text = [](const char* written) {
        return [written](std::mt19937& random) {
            return random() % 3 ? Variant(QString::fromLatin1(written)) : Variant::Null();
        };
    };
    const WalkedField date{
        .Type = &TqvDateTimeValueType,
        .Keys = u"0112233456789./- ,:apx"_s,
        .Pasted = {u"3"_s, u"12/5"_s, u"20260403"_s, u"5. Nov. 2024"_s, u"2024-05-01 08:15"_s, u"1,5"_s},
        .Value = moment,
    };
    const WalkedField time{
        .Type = &TqvDateTimeValueType,
        .Keys = u"011223456789:. ,apmx"_s,
        .Pasted = {u"14:30"_s, u"7"_s, u"9:15 PM"_s, u"99"_s},
        .Value = moment,
    };
    const WalkedField phone{
        .Type = &TqvStringValueType,
        .Keys = u"0123456789()- x"_s,
        .Pasted = {u"555"_s, u"123 456 7890"_s},
        .Value = text("(555)123-4567"),
    };
    const auto of_date = [](TqvCalendarKind calendar, TqvInputKind input) {
        return [=](TqvCustomDateEditProperties& properties) {
            properties.SetKind(calendar);
            properties.SetInputKind(input);
        };
    };
    const auto of_time = [](TqvTimeEditTimeFormat format, bool has_24_hours) {
        return [=](TqvCustomTimeEditProperties& properties) {
            properties.SetTimeFormat(format);
            properties.SetUse24HourFormat(has_24_hours);
        };
    };
    const auto of_mask = [](TqvEditMaskKind kind, const char* mask) {
        return [=](TqvCustomMaskEditProperties& properties) {
            properties.SetMaskKind(kind);
            properties.SetEditMask(QString::fromLatin1(mask));
        };
    };
    using enum TqvCalendarKind;
    using enum TqvTimeEditTimeFormat;
    return {
        KindOf<TqvDateEdit>("date", date, of_date(Date, TqvInputKind::RegExpr)),
        KindOf<TqvDateEdit>("date by mask", date, of_date(Date, TqvInputKind::Mask)),
        KindOf<TqvDateEdit>("date without mask", date, of_date(Date, TqvInputKind::Standard)),
        KindOf<TqvDateEdit>("moment", date, of_date(DateTime, TqvInputKind::Mask)),
        KindOf<TqvDateEdit>("moment by expression", date, of_date(DateTime, TqvInputKind::RegExpr)),
        KindOf<TqvTimeEdit>("time", time, of_time(HourMinSec, true)),
        KindOf<TqvTimeEdit>("time of 12 hours", time, of_time(HourMinSec, false)),
        KindOf<TqvTimeEdit>("time without seconds", time, of_time(HourMin, true)),
        KindOf<TqvTimeEdit>("time of 12 hours without seconds", time, of_time(HourMin, false)),
        KindOf<TqvMaskEdit>("phone", phone, of_mask(TqvEditMaskKind::Standard, "(999)000-0000")),
        KindOf<TqvMaskEdit>("phone by expression", phone,
                            of_mask(TqvEditMaskKind::RegExprEx, "(\\(\\d\\d\\d\\))?\\d\\d\\d\\-\\d\\d\\d\\d")),
        KindOf<TqvMaskEdit>("plain expression", phone, of_mask(TqvEditMaskKind::RegExpr, "(\\(\\d+\\))?[\\d\\-]+")),
    };
}

std::vector<WalkedField> NumberKinds() {
    const WalkedField number{
        .Type = &TqvFloatValueType,
        .Keys = u"0123456789..,,- x"_s,
        .Pasted = {u"1.5"_s, u"1,250"_s, u"12"_s, u"-7"_s, u"1 234,50"_s},
        .Value =
            [](std::mt19937& random) {
                const int number = int(random() % 20000) - 3000;
                return random() % 5 ? Variant(double(number)) : Variant::Null();
            },
    };
    const auto of_type = [](TqvSpinEditValueType type) {
        return [=](TqvCustomSpinEditProperties& properties) { properties.SetValueType(type); };
    };
    return {
        KindOf<TqvSpinEdit>("number", number, of_type(TqvSpinEditValueType::Float)),
        KindOf<TqvSpinEdit>("whole number", number, of_type(TqvSpinEditValueType::Int)),
        KindOf<TqvCurrencyEdit>("amount", number, [](TqvCustomCurrencyEditProperties&) {}),
        KindOf<TqvCurrencyEdit>(
            "amount in thousands", number,
            [](TqvCustomCurrencyEditProperties& properties) { properties.SetUseThousandSeparator(true); }),
    };
}

struct StartedLibrary {
    const StartUp Started = StartLibrary();
};

class FieldWalk : private StartedLibrary, public WindowTest {
protected:
    ~FieldWalk() override {
        form.reset();
        SetLocaleForTests({});
    }

    int Below(int limit) { return int(random_() % unsigned(limit)); }
    bool OneIn(int chances) { return Below(chances) == 0; }

    void Prepare(const WalkedField& kind, const char* country) {
        SetLocaleForTests(QString::fromLatin1(country));
        form = MakeOwned<TForm>();
        form->SetBounds(60, 80, 400, 300);
        place_ = kind.Name + u" in "_s + QString::fromLatin1(country);
        const auto add = [&](int top) {
            TqvCustomTextEdit& edit = kind.Create(*form);
            edit.SetBounds(10, top, 200, 21);
            edit.SetParent(form.get());
            return &edit;
        };
        edit_ = add(10);
        twin_ = add(40);
        elsewhere_ = Add("Elsewhere", 10, 70);
        grid_ = Create<TqvGridControl>(form.get());
        grid_->SetBounds(10, 100, 300, 150);
        grid_->SetParent(form.get());
        view_ = &grid_->CreateView<TqvGridTableView>();
        grid_->Levels().Add().SetGridView(view_);
        column_ = &view_->CreateColumn();
        column_->DataBinding().SetValueTypeClass(kind.Type);
        kind.UseIn(*column_);
        column_->SetWidth(200);
        view_->DataController().SetRecordCount(2);
        view_->OptionsData().SetDeleting(false);
        Show();
    }

    void Visit(const WalkedField& kind, bool is_cell, int& steps) {
        const Variant before = kind.Value(random_);
        keys_ = u"from "_s +
                (before.IsDate() ? FormatDateTime(u"yyyy-mm-dd hh:nn:ss"_s, before.ToDate()) : before.ToString());
        WeakLink<TqvCustomTextEdit> edit = edit_;
        if (is_cell) {
            view_->DataController().SetValue(0, 0, before);
            grid_->SetFocus();
            view_->DataController().GotoFirst();
            column_->SetFocused(true);
            Press(u"F2"_s);
            edit = dynamic_cast<TqvCustomTextEdit*>(view_->Controller().EditingController().Editor());
            ASSERT_TRUE(edit);
        } else {
            edit_->SetEditValue(before);
            edit_->SetFocus();
            Settle();
        }
        const QString entered = edit->ComposeDisplayText();
        QString shown = entered;
        bool is_modified = false;
        for (int actions = 1 + Below(12); actions > 0 && steps > 0; --actions, --steps) {
            Act(kind, *edit);
            if (!edit || !edit->Focused())
                break;  // Left and Right lead on to the next cell
            shown = edit->ComposeDisplayText();
            is_modified = edit->EditModified();
        }
        const Log refusal = Leave(is_cell), expected_refusal = LeaveTwin(before, shown, is_modified);
        const Variant value = is_cell ? view_->DataController().GetValue(0, 0) : edit_->EditValue();
        const Variant expected = twin_->EditValue();
        ASSERT_EQ(refusal, expected_refusal) << Story(shown);
        const bool may_stay = shown == entered;  // and nobody may have typed it
        ASSERT_TRUE(AreSame(value, expected) || (may_stay && AreSame(value, before)))
            << Story(shown) << "\nstored " << Written(value) << ", and by the text alone " << Written(expected);
    }

    void Walk(const std::vector<WalkedField>& kinds) {
        for (int steps = NumberFromOutside("KWV_WALK_STEPS", 600); steps > 0;) {
            const WalkedField& kind = kinds[std::size_t(Below(int(kinds.size())))];
            Prepare(kind, Countries[Below(int(std::size(Countries)))]);
            for (int visits = 0; visits < 12 && steps > 0; ++visits)
                ASSERT_NO_FATAL_FAILURE(Visit(kind, OneIn(2), steps));
        }
    }

private:
    void Press(const QString& key) {
        keys_ += u" <"_s + key + u'>';
        hand.Key(key);
    }

    void Act(const WalkedField& kind, TqvCustomTextEdit& edit) {
        constexpr const char* Others[] = {"Backspace", "Backspace", "Del",        "Left",   "Right",
                                          "Home",      "End",       "Shift+Left", "Ctrl+A", "Ctrl+X"};
        switch (Below(12)) {
            case 0:
            case 1:
            case 2: return Press(QString::fromLatin1(Others[Below(int(std::size(Others)))]));
            case 3: {
                const int letter = Below(int(edit.ComposeDisplayText().size()) + 1);
                keys_ += u" <click "_s + QString::number(letter) + u'>';
                return hand.Click(*edit.InnerEdit(), edit.InnerEdit()->PlaceOf(letter).X + 1, 5);
            }
            case 4:
                SetClipboardText(kind.Pasted[Below(int(kind.Pasted.size()))]);
                keys_ += u" <"_s + ClipboardText() + u'>';
                return hand.Key(u"Ctrl+V"_s);
            default: keys_ += kind.Keys[Below(int(kind.Keys.size()))]; hand.Type(keys_.last(1));
        }
    }

    // Answers the message of a refused text, which is given up.
    Log Leave(bool is_cell) {
        hand.Key(is_cell ? u"Return"_s : u"Tab"_s);
        const Log refusal = std::exchange(errors, {});
        if (!refusal.empty())
            hand.Key(u"Esc"_s);
        elsewhere_->SetFocus();
        Settle();
        EXPECT_EQ(std::exchange(errors, {}), Log{}) << Story({});
        return refusal;
    }

    // The second editor knows only these.
    Log LeaveTwin(const Variant& before, const QString& shown, bool is_modified) {
        twin_->SetEditValue(before);
        twin_->SetFocus();
        Settle();
        if (is_modified) {
            twin_->InnerEdit()->SelectAll();
            twin_->InnerEdit()->SetSelText(shown);
            twin_->SetModified(true);
        }
        return Leave(false);
    }

    // A cell keeps no empty text.
    static bool AreSame(const Variant& a, const Variant& b) {
        return IsVariantEqualSameType(a, b) || (IsSoftNullVariant(a) && IsSoftNullVariant(b));
    }
    std::string Story(const QString& shown) const {
        return (place_ + u": "_s + keys_ + u" shows \""_s + shown + u'"').toStdString();
    }
    static std::string Written(const Variant& value) {
        return (value.IsDate() ? FormatDateTime(u"yyyy-mm-dd hh:nn:ss"_s, value.ToDate()) : value.ToString())
            .toStdString();
    }

    std::mt19937 random_{WalkSeed(59)};
    const InScope<std::function<void()>> quiet_{SystemDialogs().Beep, [] {}};
    TqvCustomTextEdit *edit_ = nullptr, *twin_ = nullptr;
    TWitness* elsewhere_ = nullptr;
    TqvGridControl* grid_ = nullptr;
    TqvGridTableView* view_ = nullptr;
    TqvGridColumn* column_ = nullptr;
    QString place_, keys_;
};

TEST_F(FieldWalk, StoresTheDatesTimesAndMaskedTextsThatShow) { Walk(DateAndMaskKinds()); }
TEST_F(FieldWalk, StoresTheNumbersThatShow) { Walk(NumberKinds()); }

}  // namespace
}  // namespace kwv

// Each kind of editor as the editor of a filter's value, in the builder and in the custom dialog.
#include "library/editors/push_button/push_button.h"
#include "library/editors/set/groups/radio_group.h"
#include "library/editors/set/numbers/spin_edit.h"
#include "library/editors/set/pictures/image_properties.h"
#include "library/editors/set/texts/button_edit.h"
#include "library/filtercontrol/custom_filter_dialog.h"
#include "library/filtercontrol/filter_dialogs.h"
#include "library/filtercontrol/value_entry.h"
#include "platform/base/clock.h"
#include "tests/library/filtercontrol/builder_test.h"
#include "tools/gallery/order_table.h"

namespace kwv {
namespace {

struct EditorCase {
    orders::Item Item;
    const char* Editor;
    int Operators;
    const char* Keys;  // They change the value of the first order
    Variant Changed;   // to this one.
};

// An application's editor, which writes 90 minutes as 1:30.
struct MinutesProperties : TqvTextEditProperties {
    using TqvTextEditProperties::TqvTextEditProperties;
    static const ClassInfo& Info() {
        static const ClassInfo info = Describe<MinutesProperties>("MinutesProperties", TqvTextEditProperties::Info());
        return info;
    }
    const ClassInfo& Class() const override { return Info(); }
    TqvCustomEditClass GetEditorClass() const override;
    bool UsesDataDisplayText(EditFocus) const override { return false; }
    Variant ConvertEditValueToDisplayValue(const Variant& value, EditFocus) const override {
        return value.HasValue() && !value.IsText()
                   ? u"%1:%2"_s.arg(value.ToInt() / 60).arg(value.ToInt() % 60, 2, 10, QChar(u'0'))
                   : value.ToString();
    }
};

struct MinutesEdit : TqvTextEdit {
    using TqvTextEdit::TqvTextEdit;
    const ClassInfo& GetPropertiesClass() const override { return MinutesProperties::Info(); }
    Variant ConvertDisplayValueToEditValue(const Variant& text, EditFocus) override {
        const QStringList parts = text.ToString().split(u':');
        return parts.size() == 2 ? Variant(parts[0].toInt() * 60 + parts[1].toInt()) : Variant::Null();
    }
};

TqvCustomEditClass MinutesProperties::GetEditorClass() const { return EditOf<MinutesEdit>::Create; }

class ValueEditors : public BuilderTest {
protected:
    ValueEditors() {
        Clock::Hold(QDateTime({2024, 3, 15}, {12, 0}));
        UseEmptyTable();
        orders::AddItems(*table);
        for (int number = 0; number < 5; ++number)
            table->AddRecord(orders::Order(number));
    }
    ~ValueEditors() override { Clock::Release(); }

    static std::vector<EditorCase> Cases() {
        using namespace orders;
        return {
            {Customer, "TqvTextEdit", 14, "Ctrl+A x", u"x"},
            {orders::Country, "TqvComboBox", 14, "F4 Up Return", u"Italy"},
            {Code, "TqvMaskEdit", 12, "Home x", u"xB-100"},
            {Paid, "TqvComboBox", 4, "F4 Down Return", false},
            {Shipping, "TqvComboBox", 6, "F4 Down Return", 1},
            {Count, "TqvSpinEdit", 12, "Ctrl+A 7", 7},
            {Time, "TqvTimeEdit", 12, "Home 0 9", DateValue{9 / 24.0}},
            {Date, "TqvDateEdit", 34, "F4 Left Return", DateValue{Today() - 1}},
            {orders::Price, "TqvCurrencyEdit", 12, "Ctrl+A 3", Currency{30000}},
            {Weight, "TqvCalcEdit", 12, "Ctrl+A 4", 4.0},
            {State, "TqvImageComboBox", 6, "F4 Down Return", 1},
            {Note, "TqvTextEdit", 4, "Ctrl+A x", u"x"},
            {Site, "TqvHyperLinkEdit", 14, "Ctrl+A x", u"http://x"},
            {Seller, "TqvTextEdit", 14, "Ctrl+A x", u"x"},
        };
    }
    void AskForFirstOrder(orders::Item item) {
        const Variant value = orders::Order(0)[item];
        table->Filter().ClearConditions();
        table->AddCondition(item, item == orders::Note ? Kind::Like : Kind::Equal, value,
                            table->FilterItemProperties(item)->ComposeDisplayText(value));
        Relink();
    }
    void Work(const char* keys) {
        for (const QString& key : QString::fromLatin1(keys).split(u' '))
            key.size() == 1 ? hand.Type(key) : hand.Key(key);
    }
    void ExpectValue(const Variant& value) {
        EXPECT_TRUE(Condition(0).Value() == value && Condition(0).Value().IsText() == value.IsText())
            << Condition(0).Value().ToString().toStdString() << " is not " << value.ToString().toStdString();
    }
    bool CustomFilter(int item) {
        return ExecuteFilterDialog(table->Filter(), table->FilterItemLink(item), *table->FilterItemProperties(item),
                                   table->FilterItemCaption(item), table->FilterItemValueType(item));
    }
};

TEST_F(ValueEditors, EditInPlace) {
    for (const EditorCase& editor : Cases()) {
        SCOPED_TRACE(orders::Names[editor.Item]);
        AskForFirstOrder(editor.Item);
        EXPECT_EQ(std::ssize(ListOf(builder->Rows()[1]->AsCondition()->Item().AllowedOperators)), editor.Operators);
        const std::string rows = Rows();
        Keys("Down Right Right Return");
        ASSERT_TRUE(builder->ValueEdit());
        EXPECT_EQ(builder->ValueEdit()->Class().Name().toStdString(), editor.Editor);
        Keys("Return");
        EXPECT_EQ(Applied().at(0), 0);
        EXPECT_EQ(Rows(), rows);
        ExpectValue(orders::Order(0)[editor.Item]);

        Keys("Down Right Right Return");
        Work(editor.Keys);
        builder->ApplyFilter();
        ExpectValue(editor.Changed);
    }
}

TEST_F(ValueEditors, LeaveANullValueAsItIs) {
    for (const EditorCase& editor : Cases()) {
        SCOPED_TRACE(orders::Names[editor.Item]);
        AskForFirstOrder(editor.Item);
        Keys("Down Right Right Return Esc");  // The editor has had another value before.
        builder->Rows()[1]->AsCondition()->SetValue(0, {Variant::Null(), {}});
        Keys("Return Return");
        EXPECT_TRUE(builder->Rows()[1]->AsCondition()->Values()[0].Value.IsNull()) << Rows();
    }
}

// The item may have other limits and choices than when the condition was made.
TEST_F(ValueEditors, LeaveWhatTheyCannotShowAsItIs) {
    UseEmptyTable();
    auto& spin = table->AddItem<TqvSpinEditProperties>(u"Count"_s, TqvIntegerValueType);
    spin.SetMinValue(1);
    spin.SetMaxValue(100);
    auto& group = table->AddItem<TqvRadioGroupProperties>(u"Shipping"_s, TqvIntegerValueType);
    group.Items().Add(u"A"_s, 1);
    group.Items().Add(u"B"_s, 2);
    for (const auto& [item, value] : {std::pair{0, 500}, {1, 7}}) {
        table->Filter().ClearConditions();
        table->AddCondition(item, Kind::Equal, value, QString::number(value));
        Relink();
        Keys("Down Right Right Return Return");
        builder->ApplyFilter();
        ExpectValue(value);
        InNextLoop([&] {
            auto& dialog = dynamic_cast<TqvFilterDialog&>(*Desk::Get().ActiveForm());
            Keys("Tab Tab");
            dialog.btnOK->Click();
        });
        EXPECT_TRUE(CustomFilter(item));
        ExpectValue(value);
        EXPECT_EQ(Condition(0).DisplayValue(), QString::number(value));
    }
}

TEST_F(ValueEditors, EditInTheCustomDialog) {
    for (const EditorCase& editor : Cases()) {
        SCOPED_TRACE(orders::Names[editor.Item]);
        AskForFirstOrder(editor.Item);
        for (const bool changes : {false, true}) {
            InNextLoop([&] {
                auto& dialog = dynamic_cast<TqvFilterDialog&>(*Desk::Get().ActiveForm());
                EXPECT_EQ(dialog.ValueEdit1->Class().Name().toStdString(), editor.Editor);
                Keys("Tab");
                EXPECT_TRUE(dialog.ValueEdit1->Focused());
                if (changes)
                    Work(editor.Keys);
                dialog.btnOK->Click();
            });
            EXPECT_TRUE(CustomFilter(editor.Item));
            ExpectValue(changes ? editor.Changed : orders::Order(0)[editor.Item]);
        }
    }
}

TEST_F(ValueEditors, AMemoBeginsWithLikeAndADateKnowsToday) {
    Relink();
    Keys("Ins Return");
    Choose(u"Note"_s);
    EXPECT_EQ(Rows(), "AND[Note like <empty>]");
    Keys("Left Return");
    Choose(u"Date"_s);
    Keys("Return");
    Choose(u"is today"_s);
    EXPECT_EQ(Applied(), Records({0}));
}

TEST_F(ValueEditors, APatternForLinksMaySayItselfHowTheyBegin) {
    const std::pair<const char*, const char*> patterns[] = {
        {"%shop%", "%shop%"}, {"http%", "http%"}, {"https%", "https%"}, {"shop%", "http://shop%"}};
    for (const auto& [typed, asked] : patterns) {
        table->Filter().ClearConditions();
        table->AddCondition(orders::Site, Kind::Like, Variant::Null(), {});
        Relink();
        Keys("Down Right Right");
        hand.Type(QString::fromLatin1(typed));
        builder->ApplyFilter();
        ExpectValue(QString::fromLatin1(asked));
    }
}

TEST_F(ValueEditors, ARoundedNumberReadsAsItIsCompared) {
    UseEmptyTable();
    table->AddItem(u"Count"_s, TqvIntegerValueType);
    Relink();
    Keys("Ins Right Right");
    hand.Type(u"5.7"_s);
    builder->ApplyFilter();
    ExpectValue(6);
    EXPECT_EQ(Condition(0).DisplayValue(), u"6");
}

TEST_F(ValueEditors, OfAnApplicationReadWhatTheyWrite) {
    UseEmptyTable();
    table->AddItem<MinutesProperties>(u"End"_s, TqvIntegerValueType);
    table->AddCondition(0, Kind::Greater, 90, u"1:30"_s);
    Relink();
    Keys("Down Right Right Return Ctrl+A");
    hand.Type(u"25:10"_s);
    builder->ApplyFilter();
    ExpectValue(1510);
    EXPECT_EQ(Rows(), "AND[End is greater than 25:10]");

    InNextLoop([&] {
        auto& dialog = dynamic_cast<TqvFilterDialog&>(*Desk::Get().ActiveForm());
        Keys("Tab");
        EXPECT_EQ(dialog.ValueEdit1->ComposeDisplayText(), u"25:10");
        Keys("Ctrl+A");
        hand.Type(u"17:00"_s);
        dialog.btnOK->Click();
    });
    EXPECT_TRUE(CustomFilter(0));
    ExpectValue(1020);
    EXPECT_EQ(Condition(0).DisplayValue(), u"17:00");
}

TEST_F(ValueEditors, AButtonEditIsMaskedAndAPictureHasNone) {
    const TqvButtonEditProperties with_button;
    const TqvCustomFilterEditHelper& helper = FilterHelperOf(with_button);
    const Owned<TqvCustomEdit> edit(FilterValueEditClass(helper, with_button)(nullptr, EditPlacement::Standalone));
    helper.PrepareEdit(*edit, with_button);
    EXPECT_EQ(edit->Class().Name(), u"TqvMaskEdit");
    EXPECT_EQ(edit->Properties().Buttons().Count(), 0);

    table->AddItem<TqvImageProperties>(u"Photo"_s, TqvVariantValueType);
    EXPECT_FALSE(CustomFilter(table->FilterItemCount() - 1));
}

TEST_F(ValueEditors, RunOnlyThoseHandlersOfTheItemThatReadOrDraw) {
    UseEmptyTable();
    auto& item = table->AddItem<TqvComboBoxProperties>(u"Country"_s, TqvWideStringValueType);
    item.Items().SetLines({u"Spain"_s, u"Italy"_s});
    item.SetReadOnly(true);
    const auto watch = [](auto&... events) {
        ((events = [](auto&&...) { ADD_FAILURE() << "a handler has run"; }), ...);
    };
    watch(item.OnButtonClick, item.OnChange, item.OnEditValueChanged, item.OnValidate, item.OnPopupClosed,
          item.OnInitPopup, item.OnPopup, item.OnCloseUp, item.OnPopupFinished, item.OnNewLookupDisplayText);
    int measured = 0;
    item.OnMeasureItem = [&](auto&&...) { ++measured; };
    Relink();
    Keys("Ins Right Right Return F4 Down Return End x Return");
    EXPECT_EQ(Rows(), "AND[Country like Spainx]");
    EXPECT_GT(measured, 0);

    auto& dozens = table->AddItem<TqvSpinEditProperties>(u"Boxes"_s, TqvIntegerValueType);
    dozens.OnGetValue = [](TPersistent&, const QString& text, Variant& value, QString&, bool& error) {
        if (text == u"doz")
            value = 12, error = false;
    };
    InNextLoop([&] {
        auto& dialog = dynamic_cast<TqvFilterDialog&>(*Desk::Get().ActiveForm());
        dialog.ValueEdit1->SetFocus();
        hand.Type(u"doz"_s);
        dialog.btnOK->Click();
    });
    EXPECT_TRUE(CustomFilter(table->FilterItemCount() - 1));
    EXPECT_EQ(FilterText(), "(Boxes = 12)");
}

}  // namespace
}  // namespace kwv

// Descriptions of editors without any control: changes, defaults, buttons, styles, and the registries.
#include "library/data/storage/value_type.h"
#include "library/editors/description/edit_strings.h"
#include "library/editors/description/editor_registry.h"
#include "library/editors/description/filter_helper.h"
#include "library/editors/description/published_settings.h"
#include "library/editors/text/text_edit.h"
#include "library/editors/text/text_filter_helper.h"
#include "platform/base/library_texts.h"
#include "platform/drawing/bitmap.h"
#include "tests/library/editors/editor_checks.h"

namespace kwv {

using ::testing::HasSubstr;
using ::testing::Not;

namespace {

struct RangeProperties : TqvCustomEditProperties {
    explicit RangeProperties(TPersistent* owner = nullptr) : TqvCustomEditProperties(owner) { ValidateOnEnter = true; }
    static const ClassInfo& Info() {
        static const ClassInfo info = Publishing<RangeProperties>(
            "RangeProperties", TqvCustomEditProperties::Info(),
            {"Alignment", "AssignedValues", "Buttons", "MaxValue", "ReadOnly", "ValidateOnEnter"});
        return info;
    }
    const ClassInfo& Class() const override { return Info(); }
};

struct TqvEditRepositoryRangeItem : TqvEditRepositoryItemOf<RangeProperties> {
    using TqvEditRepositoryItemOf::TqvEditRepositoryItemOf;
    static const ClassInfo& Info() {
        static const ClassInfo info =
            Describe<TqvEditRepositoryRangeItem>("TqvEditRepositoryRangeItem", TqvEditRepositoryItem::Info());
        return info;
    }
    const ClassInfo& Class() const override { return Info(); }
};

struct PriceColumn : TqvCustomEditDefaultValuesProvider {
    Alignment DefaultAlignment() const override { return Alignment::Right; }
    double DefaultMaxValue() const override { return 99; }
    bool DefaultReadOnly() const override { return true; }
};

class EditProperties : public EditorTest {
protected:
    EditProperties() {
        properties.OnPropertiesChanged = [this](TPersistent&) { ++changes; };
    }
    int TakeChanges() { return std::exchange(changes, 0); }

    RangeProperties properties;
    int changes = 0;
};

}  // namespace

TEST_F(EditProperties, AnUpdateIsOneChangeOrNone) {
    using enum TqvCustomEditProperties::Report;
    for (const auto report : {Yes, No}) {
        properties.BeginUpdate();
        properties.SetAutoSelect(!properties.AutoSelect());
        properties.Alignment().SetHorz(Alignment::Center);
        properties.Buttons().Add().SetWidth(9);
        properties.EndUpdate(report);
        EXPECT_EQ(TakeChanges(), report == Yes ? 1 : 0);
    }
    properties.EndUpdate();
    properties.SetAutoSelect(properties.AutoSelect());
    properties.Alignment().SetHorz(Alignment::Center);
    EXPECT_EQ(TakeChanges(), 0);
    properties.SetReadOnly(false);
    EXPECT_EQ(TakeChanges(), 1) << "it is assigned now";
}

TEST_F(EditProperties, TheDataDecidesWhatIsNotAssignedForAsLongAsItLives) {
    auto column = std::make_unique<PriceColumn>();
    properties.SetDefaultValuesProvider(column.get());
    EXPECT_FALSE(properties.CanModify());
    EXPECT_EQ(properties.MaxValue(), 99);
    EXPECT_EQ(properties.Alignment().Horz(), Alignment::Right);

    properties.SetReadOnly(false);
    properties.SetMaxValue(0);
    properties.Alignment().SetHorz(Alignment::Left);
    EXPECT_TRUE(properties.CanModify());
    EXPECT_EQ(properties.MaxValue(), 0);
    EXPECT_EQ(properties.Alignment().Horz(), Alignment::Left);

    TakeChanges();
    properties.RevertToDefaults();
    EXPECT_EQ(TakeChanges(), 1);
    EXPECT_TRUE(properties.ReadOnly());
    EXPECT_EQ(properties.Alignment().Horz(), Alignment::Right);
    column.reset();
    EXPECT_FALSE(properties.ReadOnly());
    EXPECT_EQ(properties.MaxValue(), 0);
}

TEST_F(EditProperties, ButtonsHaveOneDefaultAndAreCopiedWhole) {
    TqvEditButtons& buttons = properties.Buttons();
    EXPECT_EQ(properties.GetSupportedOperations().toInt(), 0);
    buttons.Add().SetDefault(true);
    buttons.Add().SetVisible(false);
    TqvEditButton& open = buttons.Add();
    open.SetCaption(u"&Open && go"_s);
    open.SetDefault(true);
    open.SetWidth(20);
    open.SetWidth(-5);
    open.SetTextColor(clRed);
    TakeChanges();
    open.Glyph().Assign(TBitmap(3, 2));
    EXPECT_GT(TakeChanges(), 0);

    RangeProperties copy;
    copy.Assign(properties);
    EXPECT_EQ(PublishedValues(copy), PublishedValues(properties));
    EXPECT_EQ(copy.GetSupportedOperations().toInt(), 32);
    EXPECT_EQ(copy.Buttons().VisibleButtonCount(), 2);
    EXPECT_FALSE(copy.Buttons()[0].Default());
    const TqvEditButton& copied = copy.Buttons()[2];
    EXPECT_EQ(copied.VisibleCaption(), u"Open & go");
    EXPECT_EQ(copied.Width(), 20);
    EXPECT_EQ(copied.TextColor(), clRed);
    EXPECT_EQ(copied.Glyph().Width(), 3);
}

TEST_F(EditProperties, ARepositoryIsStoredWithItsItemsAndTheirAssignedZeros) {
    RegisterClass(TqvEditRepositoryRangeItem::Info());
    auto& repository = *Create<TqvEditRepository>(form.get());
    repository.SetName(u"Shared"_s);
    repository.MakeItem<TqvEditRepositoryRangeItem>();
    TqvEditRepositoryItem& item = repository.MakeItemWithOwner(TqvEditRepositoryRangeItem::Info(), form.get());
    item.SetName(item.GetBaseName());
    PriceColumn column;
    item.Properties().SetDefaultValuesProvider(&column);
    EXPECT_THAT(WriteComponent(*form).toStdString(), Not(HasSubstr("Properties.")));

    item.Properties().SetMaxValue(0);
    item.Properties().SetMinValue(0);
    item.Properties().ValidateOnEnter = false;
    const QString text = WriteComponent(*form);
    EXPECT_THAT(text.toStdString(), HasSubstr("  object Shared: TqvEditRepository\n"
                                              "    object SharedRangeItem: TqvEditRepositoryRangeItem\n"
                                              "      Properties.AssignedValues.MaxValue = True\n"
                                              "      Properties.ValidateOnEnter = False\n"
                                              "    end\n"
                                              "  end\n"));
    const auto read = MakeOwned<TForm>();
    ReadComponent(text, *read);
    auto* const loaded = dynamic_cast<TqvEditRepository*>(read->FindComponent(u"Shared"_s));
    ASSERT_EQ(loaded->Count(), 1);
    const WeakLink<TqvEditRepositoryItem> loaded_item = loaded->Item(0);
    EXPECT_TRUE(loaded_item->Properties().IsAssigned(esMaxValue));
    Release(loaded);
    EXPECT_FALSE(loaded_item) << "it ends with its repository, although the form owns it";
    UnregisterClass(TqvEditRepositoryRangeItem::Info());
}

TEST_F(EditProperties, StyleValuesComeFromTheStateTheControllerAndTheNormalStyle) {
    auto& edit = AddEditor<TqvTextEdit>(u"a"_s);
    auto& in_cell = AddEditor<TqvTextEdit>(u"a"_s, EditPlacement::Inplace);
    edit.StyleFocused().SetGradient(true);
    EXPECT_TRUE(edit.Style().IsAssignedHere(svGradient));
    EXPECT_FALSE(edit.StyleFocused().IsAssignedHere(svGradient));

    GetDefaultEditStyleController()->Style().SetButtonStyle(TqvEditButtonStyle::Simple);
    EXPECT_EQ(edit.StyleHot().ButtonStyle(), TqvEditButtonStyle::Simple);
    EXPECT_EQ(in_cell.StyleHot().ButtonStyle(), TqvEditButtonStyle::Default);
    auto& controller = *Create<TqvEditStyleController>(form.get());
    controller.SetName(u"Styles"_s);
    controller.StyleHot().SetButtonStyle(TqvEditButtonStyle::Flat);
    controller.Style().SetBorderStyle(TqvEditBorderStyle::Thick);
    edit.Style().SetStyleController(&controller);
    EXPECT_EQ(edit.StyleHot().ButtonStyle(), TqvEditButtonStyle::Flat);
    EXPECT_EQ(edit.StyleFocused().ButtonStyle(), TqvEditButtonStyle::Simple);

    const std::string text = WriteComponent(*form).toStdString();
    EXPECT_THAT(text, HasSubstr("Style.BorderStyle = ebsThick"));
    EXPECT_THAT(text, HasSubstr("StyleHot.ButtonStyle = btsFlat"));
    EXPECT_THAT(text, Not(HasSubstr("Gradient"))) << "a text editor doesn't publish it";
}

TEST_F(EditProperties, AnApplicationReplacesTheirTexts) {
    EXPECT_EQ(std::size(EditStrings), 103u);
    SetLibraryTextTranslator([](const QString&) { return u"Nein"_s; });
    EXPECT_EQ(properties.ValidationErrorText(EditErrorKind::InvalidValue), u"Nein");
    SetLibraryTextTranslator({});
}

TEST_F(EditProperties, AFilterHelperServesAllThatDerivesFromItsCustomClass) {
    const TqvFilterEditsController& helpers = GetFilterEditsController();
    const ClassInfo descendant("TNameProperties", &TqvTextEditProperties::Info());
    EXPECT_TRUE(dynamic_cast<const TqvFilterTextEditHelper*>(helpers.GetHelperClass(descendant)));
    EXPECT_EQ(helpers.GetHelperClass(TqvCustomTextEditProperties::Info()), nullptr);
    EXPECT_EQ(helpers.GetHelperClass(TqvCustomEditProperties::Info()), nullptr);
    EXPECT_EQ(GetRegisteredEditProperties().FindByClassName(u"TqvTextEditProperties"_s),
              &TqvTextEditProperties::Info());

    using enum TqvFilterControlOperator;
    using Operators = TqvFilterControlOperators;
    const TqvCustomFilterEditHelper& helper = *helpers.GetHelperClass(descendant);
    EXPECT_TRUE(helper.GetAllowedOperators(properties, nullptr, FilterOperatorSet::Simple) ==
                Operators({Equal, NotEqual, Less, LessEqual, Greater, GreaterEqual, Blanks, NonBlanks}));
    EXPECT_TRUE(helper.GetAllowedOperators(properties, &TqvStringValueType, FilterOperatorSet::Extended) ==
                Operators::Range(Equal, NotInList));
}

}  // namespace kwv

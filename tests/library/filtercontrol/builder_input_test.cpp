// Building a filter with keys and with the mouse.
#include "library/editors/set/pictures/image_properties.h"
#include "tests/library/filtercontrol/builder_test.h"

namespace kwv {
namespace {

using ::testing::ElementsAre;

using BuilderByKeys = BuilderTest;

TEST_F(BuilderByKeys, BuildsAndAppliesAFilter) {
    Keys("Ins");
    EXPECT_EQ(Rows(), "AND[Country like <empty>]");
    EXPECT_EQ(Focus(), "1 Item");
    Keys("Right Right");
    hand.Type(u"S%"_s);
    Keys("Return");
    EXPECT_TRUE(table->Filter().IsBlank());
    EXPECT_EQ(Applied(), Records({0, 2, 5}));

    Keys("Ins Return");
    Choose(u"Price"_s);
    EXPECT_EQ(Rows(), "AND[Country like S%; Price equals <empty>]");
    Keys("Return");
    EXPECT_EQ(builder->Chooser().Properties().Items().Count(), 12);
    Choose(u"between"_s);
    hand.Type(u"10"_s);
    Keys("Return Right");
    hand.Type(u"5"_s);
    Keys("Return");
    EXPECT_EQ(Applied(), Records({0, 2}));
    EXPECT_EQ(FilterText(), "(Country LIKE 'S%') AND (Price BETWEEN 5 AND 10)");
    EXPECT_EQ(builder->GetFilterText().toStdString(), FilterText());
    EXPECT_EQ(Condition(1).DisplayValue(), u"5;10");

    Keys("Space");
    Choose(u"NOT OR"_s);
    EXPECT_EQ(Applied(), Records({3}));
}

TEST_F(BuilderByKeys, ListIsLeftByEscapeAndTakenBySpace) {
    Keys("Ins Return Down Esc");
    EXPECT_EQ(Rows(), "AND[Country like <empty>]");
    EXPECT_TRUE(builder->Focused());
    EXPECT_FALSE(builder->Chooser().Visible());
    Keys("Return");
    EXPECT_FALSE(builder->Chooser().LookupData()->GetListControl()->Font().Style.Underline);
    Keys("Down Space");
    EXPECT_EQ(Rows(), "AND[Price equals <empty>]");
    EXPECT_EQ(builder->ChooserMode(), TqvFilterChooserMode::None);
}

TEST_F(BuilderByKeys, AnotherOperatorKeepsTheValuesThatItCanUse) {
    table->AddCondition(Price, Kind::InList, Variant::Array{1, 2, 3}, u"1;2;3"_s);
    Relink();
    const std::pair<const char*, const char*> steps[] = {
        {"not in", "AND[Price not in 1,2,3]"}, {"between", "AND[Price between 1,2]"},
        {"equals", "AND[Price equals 1]"},     {"not between", "AND[Price not between 1,<empty>]"},
        {"is blank", "AND[Price is blank]"},   {"in", "AND[Price in <empty>]"},
    };
    for (const auto& [caption, rows] : steps) {
        Keys("Up Down Right Return");
        Choose(QString::fromLatin1(caption));
        EXPECT_EQ(Rows(), rows);
    }
}

TEST_F(BuilderByKeys, OffersTheItemsAndOperatorsThatCanBeUsed) {
    table->AddItem(u"amount"_s, TqvWideStringValueType);
    table->AddItem<TqvImageProperties>(u"Photo"_s, TqvVariantValueType);
    table->Filter().LikeSupported = false;
    builder->SortItems = true;
    Relink();
    Keys("Ins Return");
    EXPECT_EQ(Rows(), "AND[amount equals <empty>]");
    EXPECT_THAT(builder->Chooser().Properties().Items().Lines(), ElementsAre(u"amount", u"Country", u"Price"));
    Choose(u"Country"_s);
    Keys("Return");
    EXPECT_EQ(Rows(), "AND[Country equals <empty>]");
    EXPECT_FALSE(builder->Chooser().Properties().Items().Lines().contains(u"like"_s));
}

// --- The focus

class BuilderFocus : public BuilderTest {
protected:
    bool IsFocusInView() const {
        const TRect rect = builder->ViewInfo().RectOf(builder->Focus());
        return !rect.IsEmpty() && rect.Intersected(builder->GetClientBounds()) == rect;
    }
};

TEST_F(BuilderFocus, GoesToAPartThatTheRowHas) {
    table->AddCondition(Country, Kind::InList, Variant::Array{u"a", u"b"}, u"a;b"_s);
    Relink();
    builder->FocusRow(*builder->Rows()[1]);
    builder->SetFocusPart({Part::Value, 1});
    EXPECT_EQ(Focus(), "1 Value 1");
    for (const FilterRowPart missing : {FilterRowPart{Part::Value, 2}, {Part::GroupOperator}, {Part::None}})
        builder->SetFocusPart(missing);
    EXPECT_EQ(Focus(), "1 Value 1");
    Keys("x");  // typed into an editor, which the next move closes
    builder->SetFocusPart({Part::AddCondition});
    EXPECT_EQ(Focus(), "2 AddCondition");
    EXPECT_EQ(Rows(), "AND[Country in a,x]");
}

TEST_F(BuilderFocus, TabWalksAllPartsOrLeaves) {
    table->AddCondition(Country, Kind::InList, Variant::Array{u"a", u"b"}, u"a;b"_s);
    table->AddCondition(Price, Kind::Equal, Variant::Null(), {});
    Relink();
    const TWitness* const next = Add("next", 0, 230);
    builder->SetWantTabs(true);
    const Log stops = {"0 Joins",    "1 Button", "1 Item", "1 Operator", "1 Value 0",     "1 Value 1",
                       "1 AddValue", "2 Button", "2 Item", "2 Operator", "3 AddCondition"};
    for (const std::string& stop : stops) {
        EXPECT_EQ(Focus(), stop);
        Keys("Tab");
    }
    for (auto stop = stops.rbegin(); stop != stops.rend(); ++stop) {
        EXPECT_EQ(Focus(), *stop);
        Keys("Shift+Tab");
    }
    Keys("Down Right Right x Tab");  // It also posts a value and goes on.
    EXPECT_EQ(Focus(), "1 Value 1");
    EXPECT_EQ(Rows(), "AND[Country in x,b; Price is blank]");
    Keys("Ctrl+Tab");
    EXPECT_TRUE(next->Focused());

    builder->SetWantTabs(false);
    for (const char* const keys : {"Tab", "y Tab"}) {
        builder->SetFocus();
        Keys(keys);
        EXPECT_TRUE(next->Focused()) << keys;
    }
    EXPECT_EQ(Rows(), "AND[Country in x,y; Price is blank]");
}

TEST_F(BuilderFocus, ArrowsStayInTheRowOrGoToTheNextMainPart) {
    Keys("Ins");
    const std::pair<const char*, const char*> steps[] = {
        {"Right Right Right", "1 Value 0"}, {"Down", "2 AddCondition"}, {"Down Right", "1 Item"},
        {"Left Left", "1 Button"},          {"Up Up", "0 Joins"},       {"Down Down Up", "1 Item"},
        {"Right Right a Up", "0 Joins"},
    };
    for (const auto& [keys, focus] : steps) {
        Keys(keys);
        EXPECT_EQ(Focus(), focus) << keys;
    }
    EXPECT_EQ(Rows(), "AND[Country like a]");

    using enum TqvCustomFilterControl::Wrap;
    builder->FocusDown(Yes);
    EXPECT_EQ(Focus(), "1 Button");
    builder->FocusDown(Yes);
    builder->FocusUp(Yes);
    EXPECT_EQ(Focus(), "1 Value 0");
}

TEST_F(BuilderFocus, IsAlwaysInView) {
    TqvFilterCriteriaItemList& group = table->Filter().Root().AddGroup(TqvFilterGroupOperator::Or);
    table->AddCondition(Price, Kind::InList, Variant::Array(40, 1234), {}, &group);
    for (int row = 0; row < 100; ++row)
        table->AddCondition(Price, Kind::Less, row, QString::number(row));
    Relink();
    const std::pair<const char*, int> moves[] = {{"Down", 2},   {"Right", 43},    {"Return", 1},
                                                 {"Left", 45},  {"Ins", 1},       {"Down", 101},
                                                 {"Return", 1}, {"Ctrl+Del", 15}, {"Up", 90}};
    for (const auto& [key, count] : moves)
        for (int press = 0; press < count; ++press) {
            Keys(key);
            ASSERT_TRUE(IsFocusInView()) << key << " to " << Focus();
        }
    EXPECT_EQ(Focus(), "0 Joins");
    EXPECT_EQ(builder->Rows()[2]->AsCondition()->ValueCount(), 41);

    hand.Move(*builder, 400, 10);
    hand.Wheel(-100);  // It stops where the button is in the last whole line.
    EXPECT_EQ(builder->ViewInfo().TopRow + builder->ViewInfo().VisibleRowCount(), std::ssize(builder->Rows()) + 1);
}

// --- The mouse

using BuilderByMouse = BuilderTest;

TEST_F(BuilderByMouse, BuildsAList) {
    AnswerMenu(u"Add &Condition"_s);
    Click(0, Part::Button);
    EXPECT_THAT(menu, ElementsAre(u"Add &Condition", u"Add &Group"));
    Click(1, Part::Operator);
    ClickLine(u"in"_s);
    Click(1, Part::Value, 0);
    hand.Type(u"Spain"_s);
    Click(1, Part::AddValue);
    hand.Type(u"Italy"_s);
    EXPECT_EQ(Applied(), Records({0, 1, 5}));
    EXPECT_EQ(Condition(0).DisplayValue(), u"Spain;Italy");

    const TRect value = RectOf(1, Part::Value, 0);
    hand.Drag(*builder, {value.Left + 6, value.Top + 4}, {value.Left + 21, value.Top + 4});
    ASSERT_TRUE(builder->ValueEdit());
    EXPECT_EQ(static_cast<TqvCustomTextEdit*>(builder->ValueEdit())->SelText(), u"pai");

    Keys("Ctrl+Del");
    EXPECT_EQ(Rows(), "AND[Country in Italy]");
    Keys("Ctrl+Del Ctrl+Del");
    EXPECT_EQ(Rows(), "AND[]");
}

TEST_F(BuilderByMouse, AddsAndRemovesGroups) {
    AnswerMenu(u"Add &Group"_s);
    Click(0, Part::Button);
    Click(2, Part::Button);
    EXPECT_THAT(menu, ElementsAre(u"Add &Condition", u"Add &Group", u"-", u"&Remove Row"));
    Click(4, Part::AddCondition);  // It adds to the group of the last row.
    const std::string row = "Country like <empty>";
    EXPECT_EQ(Rows(), "AND[AND[" + row + "; AND[" + row + "; " + row + "]]]");

    Keys("Ctrl+Del Ctrl+Del");
    EXPECT_EQ(Rows(), "AND[AND[" + row + "]]");
    AnswerMenu(u"&Remove Row"_s);
    Click(2, Part::Button);
    EXPECT_EQ(Rows(), "AND[]");

    Keys("Ins");
    const TRect root = RectOf(0, Part::Button);
    AnswerMenu(u"Clear &All"_s);
    hand.Click(*builder, root.Left + 3, root.Top + 3, MouseButton::Right);
    EXPECT_EQ(Focus(), "1 Item");
    Click(0, Part::Button);
    EXPECT_EQ(Rows(), "AND[]");
}

TEST_F(BuilderByMouse, ClosesAListByAPressOnItsTextOrBesideIt) {
    Keys("Ins");
    Click(1, Part::Item);
    EXPECT_TRUE(builder->Chooser().DroppedDown());
    Click(1, Part::Item);
    EXPECT_FALSE(builder->Chooser().DroppedDown());
    Click(1, Part::Item);
    Click(0, Part::GroupOperator);
    EXPECT_EQ(builder->ChooserMode(), TqvFilterChooserMode::GroupOperator);
    hand.Click(*builder, 400, 200);
    EXPECT_EQ(builder->ChooserMode(), TqvFilterChooserMode::None);
    EXPECT_EQ(Rows(), "AND[Country like <empty>]");
}

// --- Values that are refused

using BuilderValues = BuilderTest;

TEST_F(BuilderValues, ARefusedOneStaysInItsEditor) {
    table->AddCondition(Price, Kind::Equal, 5, u"5"_s);
    Relink();
    Keys("Down Right Right");
    hand.Type(u"abc"_s);
    const std::function<void()> attempts[] = {[&] { Keys("Return"); }, [&] { Keys("Down"); },
                                              [&] { Click(0, Part::GroupOperator); },
                                              [&] { Guarded([&] { builder->ApplyFilter(); }); }};
    for (const auto& attempt : attempts) {
        attempt();
        EXPECT_THAT(TakeErrors(), ElementsAre("Invalid value"));
        ASSERT_TRUE(builder->ValueEdit());
        EXPECT_TRUE(builder->ValueEdit()->Focused());
        EXPECT_EQ(builder->ValueEdit()->Text(), u"abc");
        EXPECT_EQ(FilterText(), "(Price = 5)");
    }
    Keys("Esc");
    EXPECT_TRUE(builder->Focused());
    EXPECT_EQ(Rows(), "AND[Price equals 5]");

    Keys("x Return Backspace Return");  // It can also be mended. An empty text is Null.
    EXPECT_THAT(TakeErrors(), ElementsAre("Invalid value"));
    EXPECT_EQ(Rows(), "AND[Price equals <empty>]");
    EXPECT_EQ(Applied(), Records({5}));
    EXPECT_EQ(Rows(), "AND[Price is blank]");
}

TEST_F(BuilderValues, AnEmptyTextReadsBlankExceptAfterEquals) {
    table->AddCondition(Country, Kind::Equal, u"", {});
    table->AddCondition(Country, Kind::Less, u"", {});
    Relink();
    builder->ApplyFilter();
    EXPECT_EQ(Condition(0).DisplayValue(), u"");
    EXPECT_EQ(Condition(1).DisplayValue(), u"blank");
}

}  // namespace
}  // namespace kwv

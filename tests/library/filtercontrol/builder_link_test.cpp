// The filter builder with its link, its files and its stored form, also when things end under its hands.
#include "platform/base/library_texts.h"
#include "platform/base/replace_file.h"
#include "platform/objects/object_text.h"
#include "tests/library/filtercontrol/builder_test.h"

#include <QTemporaryDir>

namespace kwv {
namespace {

using ::testing::HasSubstr;
using ::testing::Not;

constexpr const char* CantBuild = "Can't build filter from source";

using BuilderLink = BuilderTest;

TEST_F(BuilderLink, WithoutOneNothingCanBeDone) {
    const QByteArray saved = Saved();
    builder->SetLinkComponent(form.get());
    EXPECT_FALSE(builder->LinkComponent());
    Keys("Ins Return Down Return");
    EXPECT_EQ(Rows(), "AND[]");
    TMemoryStream stream(saved);
    EXPECT_EQ(ErrorOf([&] { builder->LoadFromStream(stream); }), CantBuild);
    EXPECT_EQ(builder->ViewInfo().CalculateFocusRect(), builder->GetClientBounds().Inflated(-2, -2));
}

TEST_F(BuilderLink, HearsOfOneChangeWhichIncludesThatOfTheHandler) {
    int changes = 0;
    table->Filter().OnChanged = [&](TPersistent&) { ++changes; };
    Relink();
    builder->OnApplyFilter = [&](TPersistent&) { table->AddCondition(Price, Kind::Less, 6, u"6"_s); };
    Keys("Ins Right Right");
    hand.Type(u"S%"_s);
    EXPECT_EQ(builder->GetFilterCaption(), u"(Country LIKE S%)");
    EXPECT_EQ(changes, 0);
    EXPECT_EQ(Applied(), Records({0, 5}));
    EXPECT_EQ(changes, 1);
    EXPECT_EQ(Rows(), "AND[Country like S%; Price is less than 6]");
}

TEST_F(BuilderLink, ARowWhoseItemIsGoneIsNeitherAppliedNorSaved) {
    table->AddCondition(Country, Kind::Equal, u"Spain", u"Spain"_s);
    table->AddCondition(Price, Kind::Less, 6, u"6"_s);
    Relink();
    table->UnlistedItems = 1;
    EXPECT_EQ(ErrorOf([&] { builder->ApplyFilter(); }), CantBuild);
    EXPECT_EQ(ErrorOf([&] { Saved(); }), CantBuild);
    EXPECT_EQ(Focus(), "2 Item");
    EXPECT_EQ(FilterText(), "(Country = 'Spain') AND (Price < 6)");

    Relink();  // A condition that was never shown goes with the next apply.
    EXPECT_EQ(Rows(), "AND[Country equals Spain]");
    builder->ApplyFilter();
    EXPECT_EQ(FilterText(), "(Country = 'Spain')");
}

TEST_F(BuilderLink, AnOrGoesWithTheLastConditionThatItJoins) {
    table->Filter().Root().SetGroupOperator(TqvFilterGroupOperator::Or);
    table->AddCondition(Price, Kind::Less, 6, u"6"_s);
    Relink();
    builder->FocusRow(*builder->Rows()[1]);
    builder->RemoveRow();
    EXPECT_EQ(Rows(), "OR[]");
    builder->ApplyFilter();
    EXPECT_EQ(Rows(), "AND[]");
    EXPECT_EQ(table->Filter().Root().GroupOperator(), TqvFilterGroupOperator::And);
}

TEST_F(BuilderLink, MayEndWhileAnEditorOrAListIsOpen) {
    for (const char* const keys : {"Ins Right Right a", "Ins Return Down"}) {
        UseEmptyTable();
        table->AddItem(u"Count"_s, TqvIntegerValueType);
        table->AddItem(u"Other"_s, TqvIntegerValueType);
        Relink();
        Keys(keys);
        ASSERT_NE(builder->ChooserMode(), TqvFilterChooserMode::None);
        table.reset();
        EXPECT_FALSE(builder->LinkComponent());
        EXPECT_EQ(builder->ChooserMode(), TqvFilterChooserMode::None);
        EXPECT_TRUE(builder->Focused());
        Keys("Return Down");
        EXPECT_EQ(Rows(), "AND[]");
    }
}

TEST_F(BuilderLink, TheHandlerOfApplyingMayThrowOrEndAnything) {
    Keys("Ins Right Right");
    hand.Type(u"S%"_s);
    builder->OnApplyFilter = [](TPersistent&) { throw Exception(u"No"_s); };
    EXPECT_EQ(ErrorOf([&] { builder->ApplyFilter(); }), "No");
    EXPECT_EQ(table->Data().FilteredRecords(), Records({0, 2, 5}));
    EXPECT_EQ(Focus(), "0 Joins");

    auto* const second = Create<TqvFilterControl>(form.get());
    second->SetLinkComponent(table.get());
    second->ClearAll();
    second->OnApplyFilter = [&](TPersistent&) { Release(second); };
    second->ApplyFilter();
    EXPECT_TRUE(table->Filter().IsBlank());

    builder->OnApplyFilter = [&](TPersistent&) { table.reset(); };
    builder->ApplyFilter();
    EXPECT_EQ(Rows(), "AND[]");
}

TEST_F(BuilderLink, ApplyingForgetsTheRowBelowThePointer) {
    builder->OnKeyDown = [&](TWinControl&, int& key, ShiftState) { key == VK_F4 ? builder->ApplyFilter() : void(); };
    Keys("Ins");
    const TRect button = RectOf(1, Part::Button);
    hand.Move(*builder, button.Left + 2, button.Top + 2);
    EXPECT_EQ(builder->ViewInfo().ButtonState(builder->Rows()[1], Part::Button), TqvButtonState::Hot);
    Keys("F4");
    EXPECT_EQ(builder->Hot().Part, Part::None);
    hand.Move(*builder, button.Left + 3, button.Top + 2);
    EXPECT_TRUE(builder->Hot().IsOn(builder->Rows()[1], {Part::Button}));
}

using BuilderRanges = BuilderTest;

TEST_F(BuilderRanges, AreOrderedAsTheFilterComparesThem) {
    table->Filter().SetOptions(TqvFilterCriteriaOption::CaseInsensitive);
    table->AddCondition(Country, Kind::Between, Variant::Array{u"j", u"T"}, u"j;T"_s);
    Relink();
    EXPECT_EQ(Applied(), Records({0, 2, 3, 5}));
    EXPECT_EQ(Rows(), "AND[Country between j,T]");
}

// --- Files

class BuilderFiles : public BuilderTest {
protected:
    BuilderFiles() {
        table->AddCondition(Country, Kind::InList, Variant::Array{u"Spain", u"a;b"}, u"Spain;a;b"_s);
        table->AddCondition(Price, Kind::Between, Variant::Array{1.0, 9.0}, u"1;9"_s,
                            &table->Filter().Root().AddGroup(TqvFilterGroupOperator::NotOr));
        Relink();
    }
    QByteArray Stored() const {
        TMemoryStream stream;
        table->Filter().WriteToStream(stream);
        return stream.Bytes();
    }
    std::string ErrorOfLoading(const QByteArray& bytes) {
        TMemoryStream stream(bytes);
        return ErrorOf([&] { builder->LoadFromStream(stream); });
    }
    QByteArray FileBytes() const {
        TFileStream stream(file, TFileStream::Mode::Read);
        return stream.ReadBytes(stream.Size());
    }

    const std::string rows = "AND[Country in Spain,a;b; NOT OR[Price between 1,9]]";
    const QTemporaryDir folder;
    const QString file = folder.filePath(u"one.flt"_s);
};

TEST_F(BuilderFiles, HoldTheFilterAndOpenWithItemsInAnotherOrder) {
    builder->SaveToFile(file);
    builder->ApplyFilter();
    EXPECT_TRUE(FileBytes().startsWith("\xFE\xFF\xFF\xFF"));
    EXPECT_EQ(FileBytes(), Stored());

    UseEmptyTable();
    table->AddItem(u"Price"_s, TqvFloatValueType);
    table->AddItem(u"Country"_s, TqvWideStringValueType);
    Relink();
    builder->LoadFromFile(file);
    EXPECT_EQ(Rows(), rows);
    EXPECT_TRUE(table->Filter().IsBlank());
}

TEST_F(BuilderFiles, WhatCannotBeOpenedLeavesEverything) {
    const QByteArray good = Stored();
    EXPECT_THAT(ErrorOf([&] { builder->LoadFromFile(file); }), HasSubstr("one.flt"));
    for (qsizetype size = 0; size < good.size(); ++size)
        EXPECT_NE(ErrorOfLoading(good.first(size)), "") << size;

    table->AddItem(u"Unknown"_s, TqvFloatValueType);
    table->UnlistedItems = 1;
    const std::tuple<int, Kind, Variant> conditions[] = {
        {2, Kind::Equal, 1}, {Price, Kind::InList, 1}, {Price, Kind::Between, Variant::Array{1, 2, 3}}};
    table->Filter().SetActive(false);
    for (const auto& [item, kind, value] : conditions) {
        table->Filter().ClearConditions();
        table->AddCondition(item, kind, value, {});
        EXPECT_EQ(ErrorOfLoading(Stored()), CantBuild);
    }
    EXPECT_EQ(Rows(), rows);
    EXPECT_EQ(Saved(), good);
}

TEST_F(BuilderFiles, MustEndWithTheirFilter) {
    QByteArray one_row_less = Stored();
    --one_row_less[5];  // The root's count, behind the signature and its operator.
    for (const QByteArray& bytes : {QByteArray(64, 0), one_row_less}) {
        ASSERT_FALSE(ReplaceFile(file, bytes));
        EXPECT_THAT(ErrorOf([&] { builder->LoadFromFile(file); }), HasSubstr("one.flt is damaged"));
        EXPECT_EQ(Rows(), rows);
    }
}

TEST_F(BuilderFiles, ARefusedValueLeavesTheOldFile) {
    builder->SaveToFile(file);
    const QByteArray before = FileBytes();
    Keys("Down Down Down Right Right a b c");
    EXPECT_EQ(ErrorOf([&] { builder->SaveToFile(file); }), "Invalid value");
    EXPECT_EQ(FileBytes(), before);
    Keys("Esc");
    EXPECT_THAT(ErrorOf([&] { builder->SaveToFile(folder.filePath(u"none/two.flt"_s)); }), HasSubstr("two.flt"));
}

TEST_F(BuilderFiles, AnEmptyListHasOnlyItsButton) {
    table->Filter().ClearConditions();
    table->AddCondition(Price, Kind::InList, Variant::Array(), {});
    ASSERT_EQ(ErrorOfLoading(Stored()), "");
    EXPECT_EQ(Saved(), Stored());
    Keys("Down Right Right");
    EXPECT_EQ(Focus(), "1 AddValue");
    Keys("Return");
    hand.Type(u"8"_s);
    EXPECT_EQ(Applied(), Records({4}));
}

// --- Stored forms

using BuilderInAForm = BuilderTest;

TEST_F(BuilderInAForm, KeepsWhatDiffersFromItsDefaults) {
    builder->SetName(u"Builder"_s);
    builder->SetLinkComponent(nullptr);
    EXPECT_THAT(WriteComponent(*form).toStdString(),
                Not(::testing::ContainsRegex("FontItem|NullString|object .*Combo")));

    TFont font = builder->FontItem();
    font.Height = -20;
    builder->SetFontItem(font);
    builder->SetNullString(u"?"_s);
    builder->SetWantTabs(true);
    const auto copy = MakeOwned<TForm>();
    ReadComponent(WriteComponent(*form), *copy);
    copy->Show();
    const auto& read = dynamic_cast<TqvFilterControl&>(*copy->FindComponent(u"Builder"_s));
    EXPECT_EQ(read.FontItem(), font);
    EXPECT_EQ(read.FontValue(), builder->FontValue());
    EXPECT_EQ(read.NullString(), u"?");
    EXPECT_TRUE(read.WantTabs());
    EXPECT_EQ(read.Color(), clBtnFace);
}

TEST_F(BuilderInAForm, FollowsTheTranslation) {
    SetLibraryTextTranslator([](const QString& text) { return text == u"AND" ? u"且"_s : u"~"_s + text; });
    EXPECT_EQ(builder->NullString(), u"~<empty>");
    EXPECT_EQ(builder->Root().OperatorLabel.Text, u"且");
    SetLibraryTextTranslator({});
}

TEST_F(BuilderInAForm, FollowsTheCaptionsThatTheApplicationTranslates) {
    struct Table : TFilteredTable {
        using TFilteredTable::TFilteredTable;
        QString FilterItemCaption(int) const override { return Caption; }
        QString Caption = u"Country"_s;
    };
    const auto countries = MakeOwned<Table>();
    countries->AddItem(u"Country"_s, TqvWideStringValueType);
    countries->AddCondition(0, Kind::Equal, u"Spain"_s, u"Spain"_s);
    builder->SetLinkComponent(countries.get());
    const Listening naming = LibraryTextsChanged().Add([&] { countries->Caption = u"Land"_s; });
    LibraryTextsChanged().Tell();
    Settle();
    EXPECT_EQ(builder->Rows()[1]->AsCondition()->ItemLabel.Text, u"Land");
}

}  // namespace
}  // namespace kwv

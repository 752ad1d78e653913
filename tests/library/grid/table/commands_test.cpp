#include "library/data/controller/incremental_search.h"
#include "library/editors/set/calculator/calc_edit.h"
#include "library/editors/text/text_edit.h"
#include "library/foundation/popups/open_popups.h"
#include "library/grid/editing/editing_controller.h"
#include "library/grid/options/date_time_handling.h"
#include "library/grid/options/preview.h"
#include "library/grid/options/special_row_options.h"
#include "library/grid/styles/table_view_styles.h"
#include "platform/controls/button.h"
#include "platform/values/dates.h"
#include "tests/library/data/controller/list_source.h"
#include "tests/library/grid/table/input_test.h"

namespace kwv {
namespace {

using testing::ElementsAre;

using TableKeys = TableInputTest;

TEST_F(TableKeys, TabGoesFromCellToCellAndAtTheEndsLeavesTheGrid) {
    TWitness* const next = Add("next", 0, 310);
    view->OptionsBehavior().SetFocusCellOnTab(true);
    Click(150, MiddleOf(4));
    Keys({"Tab"});
    EXPECT_TRUE(qty->Focused() && Site().Focused());
    Keys({"Tab"});
    EXPECT_TRUE(next->Focused());

    Click(50, MiddleOf(0));
    Keys({"Shift+Tab"});
    EXPECT_TRUE(next->Focused());

    Click(230, MiddleOf(4));
    Keys({"F2", "Tab"});
    EXPECT_FALSE(next->Focused()) << "not from an open editor";
    Keys({"Ctrl+Tab"});
    EXPECT_TRUE(next->Focused());

    qty->UseProperties<TqvCalcEditProperties>();
    Click(230, MiddleOf(4));
    Keys({"F2", "Alt+Down"});
    hand.Type(u"5"_s);
    Keys({"Tab"});
    EXPECT_TRUE(qty->Editing() && OpenPopupWindows().empty()) << "of which only the popup is left";
    Keys({"Ctrl+Tab"});
    EXPECT_TRUE(next->Focused());
    EXPECT_EQ(Data().GetValue(4, qty->Index()), 5);
}

TEST_F(TableKeys, EnterAndEscapeAreForTheCellsBeforeTheyClickAButton) {
    auto& button = *Create<TButton>(form.get());
    button.SetParent(form.get());
    button.SetDefault(true);
    button.Cancel = true;
    button.OnClick = [this](auto&&...) { log.push_back("click"); };
    Click(50, MiddleOf(0));
    Keys({"F2", "x", "Return"});
    EXPECT_TRUE(Data().IsEditing());
    Keys({"Esc"});
    EXPECT_EQ(Rows(), "Li An Bo Cy Di");
    EXPECT_THAT(log, ElementsAre());
    Keys({"Esc", "Return"});
    EXPECT_THAT(TakeLog(), ElementsAre("click", "click")) << "nothing is in edit";

    view->OptionsData().SetEditing(false);
    view->OptionsBehavior().SetGoToNextCellOnEnter(true);
    Keys({"Return"});
    EXPECT_FALSE(name->Focused());
    EXPECT_THAT(log, ElementsAre());
}

TEST_F(TableKeys, TabAndEnterMayGoOnToTheNextRecord) {
    view->OptionsBehavior().SetFocusCellOnTab(true);
    view->OptionsBehavior().SetFocusCellOnCycle(true);
    Click(230, MiddleOf(0));
    Keys({"Tab"});
    EXPECT_TRUE(name->Focused());
    EXPECT_EQ(Controller().FocusedRowIndex(), 1);

    view->OptionsData().SetEditing(false);
    view->OptionsBehavior().SetGoToNextCellOnEnter(true);
    Keys({"Shift+Return"});
    EXPECT_TRUE(qty->Focused());
    EXPECT_EQ(Controller().FocusedRowIndex(), 0);
    Keys({"Ctrl+End", "Return"});
    EXPECT_TRUE(qty->Focused() && Site().Focused());
}

TEST_F(TableKeys, DeleteAsksFirst) {
    ClickRow(2);
    answer = DialogButton::Cancel;
    Keys({"Del"});
    EXPECT_EQ(Rows(), "Li An Bo Cy Di");
    answer = DialogButton::Ok;
    Keys({"Shift+Del", "Del"});
    EXPECT_EQ(Rows(), "Li An Cy Di");
    EXPECT_THAT(TakeLog(), ElementsAre("Confirm: Delete record?", "Confirm: Delete record?"));
    EXPECT_FALSE(Controller().EditingController().IsEditing());

    view->OptionsData().SetDeletingConfirmation(false);
    Keys({"Ctrl+Del"});
    view->OptionsData().SetDeleting(false);
    Keys({"Del"});
    EXPECT_EQ(Rows(), "Li An Di");
    EXPECT_THAT(log, ElementsAre());
}

TEST_F(TableKeys, DeleteSaysWhenItMeansMoreThanTheFocusedRecord) {
    const char* const several = "Confirm: Delete all selected records?";
    view->OptionsSelection().SetMultiSelect(true);
    Keys({"Ctrl+Down", "Del"});
    EXPECT_EQ(Rows(), "An Bo Cy Di");
    EXPECT_THAT(TakeLog(), ElementsAre(several));

    city->SetGroupIndex(0);
    Keys({"Ctrl+Home", "Del", "Del"});
    EXPECT_EQ(Rows(), "[Yulin]");
    EXPECT_THAT(TakeLog(), ElementsAre("Confirm: Delete record?", several));
}

TEST_F(TableKeys, AViewThatEndsDuringTheQuestionKeepsItsRecords) {
    bool was_deleted = false;
    Data().OnBeforeDelete = [&](auto&&...) { was_deleted = true; };
    SystemDialogs().ShowMessage = [&](const MessageDialog&) {
        Release(grid);
        return DialogButton::Ok;
    };
    Keys({"Del"});
    EXPECT_FALSE(was_deleted);
}

TEST_F(TableKeys, WhatTheQuestionWasAboutIsDeletedWhateverHappensMeanwhile) {
    const struct {
        std::function<void()> Meanwhile;
        const char* Left;
    } cases[] = {
        {[&] { Data().ChangeFocusedRecordIndex(4); }, "An Bo Cy Di"},
        {[&] { Data().DeleteRecordAt(0); }, "An Bo Cy Di"},
        {[&] { name->SetSortOrder(TqvDataSortOrder::Ascending); }, "An Bo Cy Di"},
        {[&] {
             Data().SetRecordCount(0);
             AddRecord("Ny", "Wuhan", 1);
             Data().GotoFirst();
         },
         "Ny"},
    };
    for (const auto& [meanwhile, left] : cases) {
        SystemDialogs().ShowMessage = [&](const MessageDialog&) {
            meanwhile();
            return DialogButton::Ok;
        };
        Keys({"Del"});
        EXPECT_EQ(Rows(), left);
        Release(grid);
        MakeSample();
    }

    city->SetGroupIndex(0);
    Data().GotoFirst();
    SystemDialogs().ShowMessage = [&](const MessageDialog&) {
        AddRecord("Ny", "Wuhan", 1);
        return DialogButton::Ok;
    };
    Keys({"Del"});
    Data().FullExpand();
    EXPECT_EQ(Rows(), "[Wuhan] Ny [Xian] An Cy [Yulin] Di") << "one that joins the group wasn't asked about";
}

TEST_F(TableKeys, InsertBeginsARecordAndEscTakesItBack) {
    view->OptionsSelection().SetMultiSelect(true);
    view->OptionsBehavior().SetFocusFirstCellOnNewRecord(true);
    Click(150, MiddleOf(2));
    Keys({"Ins"});
    EXPECT_EQ(Rows(), "Li An  Bo Cy Di");
    EXPECT_TRUE(name->Focused() && Controller().FocusedRecord()->Selected());
    Keys({"Esc"});
    EXPECT_EQ(Rows(), "Li An Bo Cy Di");
    EXPECT_EQ(SelectedRows(), "2");

    view->OptionsData().SetInserting(false);
    Keys({"Ins"});
    EXPECT_EQ(Data().RecordCount(), 5);
    Controller().InsertOrAppend(NewRecordPlace::AtEnd);
    EXPECT_EQ(Controller().FocusedRowIndex(), 5);
}

// A table may have that row and a button as well. What is typed next mustn't go into the record that had the focus.
TEST_F(TableKeys, WhatTheProgramAppendsBeginsInTheNewItemRow) {
    ClickRow(2);
    view->NewItemRow().SetVisible(true);
    view->OptionsBehavior().SetFocusFirstCellOnNewRecord(true);
    for (const QString& text : {u"Ed"_s, u"Flo"_s}) {
        Controller().InsertOrAppend(NewRecordPlace::AtEnd);
        EXPECT_TRUE(Controller().NewItemRowFocused());
        hand.Type(text);
    }
    Data().Post();
    EXPECT_EQ(Rows(), "Li An Bo Cy Di Ed Flo");
}

// A source that can't insert gets each new record last, wherever the focus was.
TEST_F(TableKeys, LeaveAnUntouchedRecordForTheOneThatIsMeant) {
    ListSource source(3);
    for (int number = 0; number < 5; ++number)
        source.All.push_back({number, {number, number, number}});
    for (const bool can_insert : {true, false}) {
        source.Inserts = can_insert;
        Data().SetCustomDataSource(&source);
        for (const auto& [key, row] : {std::pair{"Up", can_insert ? 1 : 4}, {"PgUp", 0}, {"Ctrl+Home", 0}}) {
            Click(150, MiddleOf(2));
            Keys({"Ins", key});
            EXPECT_EQ(Controller().FocusedRowIndex(), row) << key;
            EXPECT_EQ(Data().RecordCount(), 5);
        }
    }
    Data().SetCustomDataSource(nullptr);
}

// --- the incremental search

class TableSearch : public TableInputTest {
protected:
    TableSearch() {
        AddRecord("Anna", "Xian", 2);
        AddRecord("Abe", "Xian", 3);
        view->OptionsBehavior().SetIncSearch(true);
    }
    std::string State() const {
        return Controller().IncSearchText().toStdString() + " " + std::to_string(Controller().FocusedRowIndex());
    }
};

TEST_F(TableSearch, FollowsWhatIsTyped) {
    const struct {
        const char *Key, *Then;
    } steps[] = {
        {"a", "a 1"},       {"b", "ab 6"},       {"x", "ab 6"},   {"Backspace", "a 6"}, {"Ctrl+Down", "a 6"},
        {"Ctrl+Up", "a 5"}, {"Backspace", " 5"}, {"d", "d 4"},    {"Esc", " 4"},        {"c", "c 3"},
        {"Down", " 4"},     {"l", "l 0"},        {"Right", " 0"}, {"y", "y 4"},
    };
    for (const auto& [key, then] : steps) {
        key[1] ? hand.Key(QString::fromLatin1(key)) : hand.Type(QString::fromLatin1(key));
        EXPECT_EQ(State(), then) << key;
        EXPECT_FALSE(Controller().EditingController().IsEditing()) << key;
    }
    EXPECT_TRUE(city->IncSearching());
    city->Options().SetIncSearch(false);
    EXPECT_FALSE(Controller().IsIncSearching());
}

TEST_F(TableSearch, MarksTheLettersThatItHasFound) {
    const auto style = MakeOwned<TqvStyle>();
    style->SetColor(clYellow);
    view->Styles().SetIncSearch(style.get());
    const auto marked = [&](int row) {
        int width = 0;
        for (int x = 0; x < 264; ++x)
            for (int y = MiddleOf(row) - 9; y < MiddleOf(row) + 9; ++y)
                if (ColorAt(x, y) == clYellow) {
                    ++width;
                    break;
                }
        return width;
    };
    hand.Type(u"an"_s);
    EXPECT_EQ(marked(1), 10);
    hand.Type(u"n"_s);
    EXPECT_EQ(marked(1), 0);
    EXPECT_EQ(marked(5), 15);
    view->OptionsBehavior().SetIncSearch(false);
    EXPECT_EQ(marked(5), 0);
}

TEST_F(TableSearch, TakesTheChosenItemWhileNoCellHasTheFocusAndLeavesARecordInEditAlone) {
    view->OptionsSelection().SetCellSelect(false);
    hand.Type(u"b"_s);
    EXPECT_EQ(State(), "b 2");
    view->OptionsBehavior().SetIncSearchItem(city);
    Keys({"Esc"});
    hand.Type(u"y"_s);
    EXPECT_EQ(State(), "y 4");

    view->OptionsSelection().SetCellSelect(true);
    Data().Edit();
    hand.Type(u"l"_s);
    EXPECT_EQ(State(), " 4");
    EXPECT_TRUE(Controller().EditingController().IsEditing());
}

TEST_F(TableSearch, LeavesTheSpecialRowsToTheirEditors) {
    view->NewItemRow().SetVisible(true);
    view->FilterRow().SetVisible(true);
    for (int row = 0; row < 2; ++row) {
        Keys({"Up"});
        hand.Type(u"a"_s);
        EXPECT_TRUE(Controller().EditingController().IsEditing() && !Controller().IsIncSearching()) << row;
        Keys({"Esc"});
    }
}

// --- the clipboard

using TableCopy = TableInputTest;

TEST_F(TableCopy, HasALineForEachSelectedRowBelowTheCaptions) {
    view->OptionsSelection().SetMultiSelect(true);
    ClickRow(2, Shift::Ctrl);
    EXPECT_EQ(Copied(), "Name|City|Qty/Li|Wuhan|5/Bo|Wuhan|20");
    EXPECT_EQ(SelectedRows(), "0 2");

    Data().SetValue(2, city->Index(), Variant::Text(u"武汉"_s));
    view->OptionsBehavior().SetCopyCaptionsToClipboard(false);
    qty->SetVisible(false);
    Keys({"Ctrl+Ins"});
    EXPECT_EQ(ClipboardText(), u"Li\tWuhan\r\nBo\t武汉"_s);
}

TEST_F(TableCopy, MeansTheFocusedRecordWhileNoneIsSelected) {
    view->OptionsSelection().SetMultiSelect(true);
    Controller().ClearSelection();
    EXPECT_EQ(Copied(), "Name|City|Qty/Li|Wuhan|5");

    Data().SetRecordCount(0);
    SetClipboardText(u"before"_s);
    Keys({"Ctrl+C"});
    EXPECT_EQ(ClipboardText(), u"before"_s);
}

TEST_F(TableCopy, GivesAGroupOneCellAndPutsThePreviewLast) {
    city->SetGroupIndex(0);
    view->ViewData().GetRecord(0).SetExpanded(true);
    name->SetAlternateCaption(u"Who"_s);
    view->Preview().SetColumn(name);
    view->Preview().SetVisible(true);
    view->CopyRecordsToClipboard(CopiedRows::All);
    EXPECT_EQ(ClipboardText(), u"City\tQty\tWho\r\nWuhan\r\nWuhan\t5\tLi\r\nWuhan\t20\tBo\r\nXian\r\nYulin"_s);
}

TEST_F(TableCopy, GivesAGroupOfDatesAsItsRowShowsIt) {
    TqvGridColumn& since = AddColumn("Since", 64, TqvDateTimeValueType);
    for (int record = 0; record < 5; ++record)
        Data().SetValue(record, since.Index(), DateValue{EncodeDate(2024 + record / 3, 5, 1 + record)});
    view->DateTimeHandling().SetGrouping(TqvGridDateTimeGrouping::ByYear);
    since.SetGroupIndex(0);
    view->OptionsBehavior().SetCopyCaptionsToClipboard(false);
    view->CopyRecordsToClipboard(CopiedRows::All);
    EXPECT_EQ(ClipboardText(), u"2024\r\n2025"_s);
}

TEST_F(TableCopy, KeepsTextsWithBreaksAndTabsInTheirCells) {
    name->SetCaption(u"Full\nname"_s);
    Data().SetValue(0, name->Index(), Variant::Text(u"Li\r\nNa\n\tDr.\r"_s));
    EXPECT_EQ(Copied(), "Full name|City|Qty/Li Na  Dr. |Wuhan|5");
}

TEST_F(TableCopy, GivesAPasswordAsItsCellShowsIt) {
    city->UseProperties<TqvTextEditProperties>().SetEchoMode(TqvEditEchoMode::Password);
    EXPECT_EQ(Copied(), "Name|City|Qty/Li|*****|5");
    EXPECT_EQ(Data().GetFilterDisplayText(0, city->Index()), u"*****") << "in the list of its filter";

    Controller().SetFocusedItem(city);
    Keys({"F2", "End"});
    hand.Type(u"1"_s);
    Keys({"Return"});
    EXPECT_EQ(Data().GetValue(0, city->Index()), u"Wuhan1") << "its editor has it all the same";
}

TEST_F(TableCopy, LeavesTheClipboardAloneWhenItFails) {
    SetClipboardText(u"before"_s);
    qty->OnGetDataText = [](auto&&...) { throw EAbort(); };
    EXPECT_THROW(view->CopyRecordsToClipboard(CopiedRows::All), EAbort);
    qty->OnGetDataText = {};
    EXPECT_EQ(ClipboardText(), u"before"_s);
    EXPECT_FALSE(grid->IsChangeLocked());
}

// --- handlers that make texts

using TableTexts = TableInputTest;

TEST_F(TableTexts, TheirHandlersMayDeleteRecordsWhoeverAsks) {
    const std::function<void()> askers[] = {
        [&] { qty->ApplyBestFit(); },
        [&] { view->Changed(TqvViewChangeKind::Size); },
        [&] { qty->SetSortOrder(TqvDataSortOrder::Ascending); },
        [&] { qty->SetGroupIndex(0); },
        [&] { view->CopyRecordsToClipboard(CopiedRows::All); },
        [&] { Data().Search().Locate(qty->Index(), u"19"_s); },
    };
    for (const bool in_properties : {false, true})
        for (const auto& ask : askers) {
            SCOPED_TRACE(testing::Message() << in_properties << " " << &ask - askers);
            FillTo(20);
            qty->Options().SetSortByDisplayText(TqvGridItemSortByDisplayText::On);
            const auto delete_records = [this, calls = std::make_shared<int>()](auto&&...) {
                if (++*calls == 6)
                    Data().SetRecordCount(2);
            };
            if (in_properties)
                qty->OnGetProperties = delete_records;
            else
                qty->OnGetDataText = delete_records;
            EXPECT_NO_THROW(ask());
            Settle();
            EXPECT_EQ(Data().RecordCount(), 2);
            EXPECT_EQ(Data().RowCount(), 2);
            Release(grid);
            MakeSample();
        }
}

}  // namespace
}  // namespace kwv

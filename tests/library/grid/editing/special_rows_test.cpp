// The new-item row and the filter row.
#include "library/data/controller/filtering/data_filter.h"
#include "library/editors/dropdown/combo_box_properties.h"
#include "library/editors/masks/mask_edit_properties.h"
#include "library/editors/set/numbers/spin_edit_properties.h"
#include "library/editors/set/texts/memo_properties.h"
#include "library/editors/text/text_edit.h"
#include "library/grid/layout/table_view_info.h"
#include "library/grid/rows/row_view_info.h"
#include "library/grid/rows/rows_view_info.h"
#include "tests/library/grid/editing/edited_grid.h"

namespace kwv {
namespace {

// The filter row stands at y 48..68 and the new-item row at 74..94, each above a bar of 6.
class SpecialRows : public EditedGrid {
protected:
    SpecialRows() {
        view->FilterRow().SetVisible(true);
        view->NewItemRow().SetVisible(true);
        Settle();
    }

    std::string FocusedRow() const {
        if (Controller().IsSpecialRowFocused())
            return Controller().IsFilterRowFocused() ? "filter" : "new";
        const TqvCustomGridRecord* const record = Controller().FocusedRecord();
        return record ? record->DisplayText(name->Index()).toStdString() : "none";
    }
    std::string Filter() const { return Data().Filter().GetFilterCaption().toStdString(); }
    void FilterAtEachKey() { view->FilterRow().SetApplyChanges(TqvGridFilterRowApplyChangesMode::Immediately); }
};

TEST_F(SpecialRows, StandAboveTheRecordsAndDontScroll) {
    FillTo(100);
    Controller().ScrollRecords(Way::Forward, 3);
    const TqvGridRowsViewInfo& rows = view->ViewInfo().RecordsViewInfo();
    EXPECT_EQ(rows.FilterRowViewInfo()->Bounds(), (TRect{0, 48, 264, 74}));
    EXPECT_EQ(rows.NewItemRowViewInfo()->Bounds(), (TRect{0, 74, 264, 100}));
    EXPECT_EQ(rows.Item(0).Bounds().Top, 100);
    EXPECT_EQ(view->ViewInfo().GetPageRecordCount(), 10);

    Click(150, 55);
    EXPECT_EQ(FocusedRow(), "filter");
    EXPECT_EQ(Editor()->BoundsRect(), (TRect{101, 49, 198, 66}));
    EXPECT_EQ(Controller().TopRowIndex(), 3);
}

TEST_F(SpecialRows, TheArrowsLeadThroughThem) {
    const std::pair<const char*, const char*> steps[] = {
        {"Up", "new"},      {"Up", "filter"},  {"Up", "filter"},  {"Down", "new"},   {"Down", "Li"}, {"PgUp", "new"},
        {"PgUp", "filter"}, {"Del", "filter"}, {"Ins", "filter"}, {"PgDown", "new"}, {"Del", "new"}, {"PgDown", "Li"},
    };
    for (const auto& [key, row] : steps) {
        Keys({key});
        EXPECT_EQ(FocusedRow(), row) << key;
    }
    EXPECT_EQ(Data().RecordCount(), 5);

    view->NewItemRow().SetVisible(false);
    Keys({"Up"});
    EXPECT_EQ(FocusedRow(), "filter");
    Keys({"Esc"});
    EXPECT_EQ(FocusedRow(), "Li");
}

// The data controller has the same record focused all the while, so a program that asks for it changes nothing: what is
// typed next would go into that record.
TEST_F(SpecialRows, KeepTheFocusWhenCodeAsksForTheRecordThatHasItAnyway) {
    const std::pair<const char*, std::function<void()>> ways[] = {
        {"GotoFirst", [&] { Data().GotoFirst(); }},
        {"its record", [&] { Data().ChangeFocusedRecordIndex(0); }},
        {"its row", [&] { Controller().SetFocusedRowIndex(0); }},
        {"inside an update",
         [&] {
             const Updating update(Data());
             Data().GotoFirst();
         }},
    };
    view->NewItemRow().SetVisible(false);
    for (const auto& [way, go] : ways) {
        Data().GotoFirst();
        Keys({"Up"});
        Type("B");
        go();
        Type("o");
        EXPECT_EQ(FocusedRow(), "filter") << way;
        EXPECT_EQ(EditorText(), "Bo") << way;
        Keys({"Esc", "Esc"});
        EXPECT_EQ(Rows(), "Li An Bo Cy Di") << way;
    }
    Keys({"Up"});
    Controller().SetFocusedRecord(view->ViewData().RecordAt(0));
    EXPECT_EQ(FocusedRow(), "Li") << "a row that is named itself gets it";
}

// A handler that goes to the first record found doesn't take the keys from the person who types the condition.
TEST_F(SpecialRows, AFilterThatIsBeingTypedKeepsTheFocus) {
    FilterAtEachKey();
    Data().OnDataChanged = [&](auto&) { Data().GotoFirst(); };
    Click(20, 55);
    Type("Li");
    EXPECT_EQ(FocusedRow(), "filter");
    EXPECT_EQ(Data().RowCount(), 1);
}

TEST_F(SpecialRows, AFilterThatIsBeingTypedOutlivesTheFocusedRecord) {
    Click(20, 55);
    Type("B");
    Data().DeleteRecordAt(0);
    Settle();
    Type("o");
    Keys({"Return"});
    EXPECT_EQ(Rows(), "Bo");
    EXPECT_EQ(FocusedRow(), "filter");
}

// Who finds a record by a filter takes that away to see what stands around the record.
TEST_F(SpecialRows, TheFocusedRecordStaysInViewWhenAFilterIsTypedOrEmptied) {
    FillTo(100);
    Data().ChangeFocusedRecordIndex(54);
    Settle();
    for (const char* const city : {"C5", "", "C5"}) {
        Click(150, 55);
        Keys({"Ctrl+A", "Del"});
        Type(city);
        Keys({"Return"});
        EXPECT_EQ(FocusedRow(), "filter");
        EXPECT_EQ(Data().GetFocusedRecordIndex(), 54);
        EXPECT_LE(Controller().TopRowIndex(), Controller().FocusedRowIndex()) << city;
        EXPECT_GE(Controller().LastVisibleRowIndex(), Controller().FocusedRowIndex()) << city;
    }
}

// Who doesn't find a record by a filter begins it.
TEST_F(SpecialRows, TheRecordForWhichTheFilterRowIsLeftIsInView) {
    FillTo(100);
    view->NewItemRow().SetVisible(false);
    const std::pair<const char*, std::function<void()>> ways[] = {
        {"a new one", [&] { Controller().InsertOrAppend(NewRecordPlace::AtEnd); }},
        {"the last one", [&] { Data().GotoLast(); }},
    };
    int left = -1;
    view->OnFocusedRecordChanged = [&](auto&, const TqvCustomGridRecord* previous, auto*, bool) {
        left = previous ? previous->Index() : -1;
    };
    for (const auto& [record, go] : ways) {
        Data().GotoFirst();
        Click(20, 55);
        ASSERT_EQ(FocusedRow(), "filter");
        go();
        EXPECT_EQ(Controller().LastVisibleRowIndex(), Controller().FocusedRowIndex()) << record;
        EXPECT_EQ(left, 0) << record;
    }
    view->OnFocusedRecordChanged = nullptr;
}

// --- the new-item row

TEST_F(SpecialRows, AreLeftForTheFirstRecordThatCanBeFocused) {
    view->OnCanFocusRecord = [](auto&, TqvCustomGridRecord& record, bool& allow) { allow = record.Index() != 0; };
    for (const char* const key : {"Down", "PgDown"}) {
        Controller().SetNewItemRowFocused(true);
        Keys({key});
        EXPECT_EQ(FocusedRow(), "An") << key;
    }
}

TEST_F(SpecialRows, ATypedRecordJoinsTheOthersWhenTheRowIsLeft) {
    Keys({"Up", "F2", "Return", "Down"});
    EXPECT_EQ(Data().RecordCount(), 5);
    Keys({"Up"});
    Type("Ed");
    Keys({"Return"});
    EXPECT_EQ(Data().RecordCount(), 5);
    EXPECT_EQ(name->GetFocusedCellViewInfo()->Text, u"Ed"_s);
    Keys({"Down"});
    EXPECT_EQ(Rows(), "Li An Bo Cy Di Ed");

    Keys({"Up"});
    Type("Fu");
    Keys({"Return", "Esc"});
    EXPECT_EQ(name->GetFocusedCellViewInfo()->Text, QString());
    Type("Gu");
    Keys({"Up"});
    EXPECT_EQ(Rows(), "Li An Bo Cy Di Ed Gu");
}

// A value may be worked out from another, and has to be there when the record is saved. Its handler is called for that
// one, too, and needn't ask.
TEST_F(SpecialRows, WhatIsTypedLastIsToldBeforeTheRecordIsPosted) {
    Data().OnRecordChanged = [&](auto&, int record, int) {
        Data().SetValue(record, city->Index(), Data().GetValue(record, name->Index()));
    };
    std::string saved;
    Data().OnBeforePost = [&](auto&) { saved = Text(Data().GetEditingRecordIndex(), *city); };
    const std::pair<const char*, std::function<void()>> ways[] = {
        {"Down", [&] { Keys({"Down"}); }},
        {"PgDown", [&] { Keys({"PgDown"}); }},
        {"GotoLast", [&] { Data().GotoLast(); }},
        {"Post", [&] { Data().Post(); }},
        {"a sort", [&] { qty->SetSortOrder(TqvDataSortOrder::Descending); }},
        {"a grouping", [&] { qty->ChangeGroupIndex(0); }},  // in an update
        {"its end", [&] { Controller().UngroupAllColumns(); }},
    };
    for (const auto& [way, leave] : ways) {
        Controller().SetNewItemRowFocused(true);
        name->SetFocused(true);
        Type(way);
        leave();
        EXPECT_EQ(saved, way);
        EXPECT_EQ(Text(Data().RecordCount() - 1, *city), way);
        Controller().SetNewItemRowFocused(false);
    }
}

TEST_F(SpecialRows, TabBehindTheLastCellBeginsTheNextRecord) {
    view->OptionsBehavior().SetFocusCellOnTab(true);
    view->OptionsBehavior().SetFocusCellOnCycle(true);
    Data().SetRecordCount(0);
    Data().OnNewRecord = [&](auto&, int record) { Data().SetValue(record, city->Index(), Variant::Text(u"Xian"_s)); };
    Click(50, 80);
    for (const char* const typed : {"Ed", "Fu"}) {
        Type(typed);
        Keys({"Tab", "Tab", "4", "Tab"});
    }
    EXPECT_EQ(Rows(), "Ed Fu");
    EXPECT_EQ(Text(1, *city) + Text(1, *qty), "Xian4");
    EXPECT_EQ(FocusedRow(), "new");
}

// As when another page was shown meanwhile. The record stands among the others then, and the next one would be typed
// over its neighbour.
TEST_F(SpecialRows, TabBehindARecordThatWasSavedHalfTypedBeginsTheNextOne) {
    view->OptionsBehavior().SetFocusCellOnTab(true);
    view->OptionsBehavior().SetFocusCellOnCycle(true);
    name->SetSortOrder(TqvDataSortOrder::Ascending);
    auto* const beside = Create<TqvTextEdit>(form.get());
    beside->SetParent(form.get());
    Controller().SetNewItemRowFocused(true);
    name->SetFocused(true);
    view->SetFocused(true);
    Type("Abe");
    Keys({"Tab", "Tab"});
    form->StoreTyping();
    beside->SetFocus();
    view->Site().SetFocus();
    EXPECT_EQ(FocusedRow(), "Abe");
    Keys({"4", "Tab"});
    EXPECT_EQ(FocusedRow(), "new");
    Type("Ed");
    Data().Post();
    EXPECT_EQ(Rows(), "Abe An Bo Cy Di Ed Li");
    EXPECT_EQ(Text(5, *qty), "4");
}

// --- the filter row

TEST_F(SpecialRows, TheFilterFollowsEachKey) {
    FilterAtEachKey();
    Click(150, 55);
    Type("X");
    EXPECT_EQ(Rows(), "An Cy");
    EXPECT_EQ(Filter(), "(City LIKE X%)");
    ASSERT_EQ(EditorText(), "X");
    EXPECT_TRUE(Editor()->Focused());
    Type("z");
    EXPECT_EQ(Rows(), "");
    Keys({"Backspace", "Return", "F2"});
    EXPECT_EQ(EditorText(), "X");

    Type("W");
    EXPECT_EQ(Rows(), "Li Bo");
    Keys({"Esc"});
    EXPECT_EQ(Filter(), "(City LIKE X%)");
    Keys({"F2", "Backspace"});
    EXPECT_EQ(Rows(), "Li An Bo Cy Di");
    EXPECT_EQ(FocusedRow(), "filter");
}

TEST_F(SpecialRows, OtherwiseItWaitsForTheCellToBeLeftAndOffersTheColumnsValues) {
    Click(150, 55);
    EXPECT_EQ(static_cast<TqvCustomTextEdit*>(Editor())->Properties().LookupItems().Count(), 3);
    Type("Y");
    EXPECT_EQ(EditorText(), "Yulin");
    EXPECT_EQ(Data().RowCount(), 5);
    Keys({"Down"});
    EXPECT_EQ(Filter(), "(City = Yulin)");
    EXPECT_EQ(Rows(), "Di");

    Click(150, 55);
    Type("%an");
    Click(50, 125);
    EXPECT_EQ(Rows(), "Li An Bo Cy");
    EXPECT_EQ(FocusedRow(), "An");
}

// The condition moves the rows under the mouse. Nobody else's check may change.
TEST_F(SpecialRows, AClickThatEndsAConditionIsMeantForTheRecordThatWasThere) {
    TqvGridColumn& paid = AddColumn("Paid", 64, TqvBooleanValueType);
    for (const auto& [y, its_name] : {std::pair{130, "An"}, {150, ""}, {170, "Cy"}}) {  // Bo goes
        for (int record = 0; record < Data().RecordCount(); ++record)
            Data().SetValue(record, paid.Index(), false);
        Data().Filter().ClearConditions();
        Settle();
        Click(150, 55);
        Type("Xian");
        Click(296, y);
        view->StoreTyping();
        EXPECT_EQ(Rows(), "An Cy");
        std::string checked;
        for (int record = 0; record < Data().RecordCount(); ++record)
            if (Data().GetValue(record, paid.Index()) == Variant(true))
                checked += Text(record, *name);
        EXPECT_EQ(checked, its_name);
    }
}

TEST_F(SpecialRows, EnterEndsAConditionOnTextsOfSeveralLinesToo) {
    city->UseProperties<TqvMemoProperties>();
    for (const auto& [typed, filter] : {std::pair{"%an", "(City LIKE %an)"}, {"%in", "(City LIKE %in%)"}}) {
        Click(150, 55);
        Keys({"Ctrl+A"});
        Type(typed);
        Keys({"Return"});
        EXPECT_EQ(Filter(), filter);
        FilterAtEachKey();
    }
}

TEST_F(SpecialRows, OfSeveralValuesNoneIsTheConditionOfTheCell) {
    auto& cities = city->UseProperties<TqvComboBoxProperties>();
    cities.SetDropDownListStyle(TqvEditDropDownListStyle::FixedList);
    cities.Items().SetLines({u"Xian"_s, u"Yulin"_s});
    TqvFilterCriteriaItemList& either = Data().Filter().Root().AddGroup(TqvFilterGroupOperator::Or);
    for (const QString& value : {u"Xian"_s, u"Yulin"_s})
        either.AddCondition(city, TqvFilterOperatorKind::Equal, value, value);
    Data().Filter().SetActive(true);
    EXPECT_EQ(Rows(), "An Cy Di");
    Keys({"Up", "Up"});
    city->SetFocused(true);
    EXPECT_EQ(city->GetFocusedCellViewInfo()->Text, QString());
    Type("X");
    Keys({"Return", "Return"});
    EXPECT_EQ(Filter(), "(City = Xian)");
    EXPECT_EQ(city->GetFocusedCellViewInfo()->Text, u"Xian");
}

TEST_F(SpecialRows, AColumnOfNumbersIsFilteredByNumbersAlone) {
    FilterAtEachKey();
    Click(230, 55);
    Type("30");
    EXPECT_EQ(Rows(), "An");
    Type("x");
    EXPECT_EQ(Rows(), "An");
    Keys({"Return"});
    EXPECT_THAT(TakeErrors(), testing::SizeIs(1));
    EXPECT_EQ(EditorText(), "30x");

    Keys({"Ctrl+A"});
    Type("1.5");
    EXPECT_EQ(Rows(), "Cy") << "as after the 1";
    Keys({"Return"});
    EXPECT_THAT(TakeErrors(), testing::SizeIs(1));
}

TEST_F(SpecialRows, AnEmptiedCellHasNoConditionWhateverItsEditorMakesOfThat) {
    qty->UseProperties<TqvSpinEditProperties>();
    name->UseProperties<TqvMaskEditProperties>().SetEditMask(u"LL"_s);
    Keys({"Up", "Up"});
    for (const bool at_each_key : {false, true}) {
        for (const auto& [column, typed] : {std::pair{qty, "30"}, std::pair{name, "An"}}) {
            SCOPED_TRACE(typed);
            column->SetFocused(true);
            Type(typed);
            Keys({"Return"});
            EXPECT_EQ(Rows(), "An");
            Keys({"F2", "Ctrl+A", "Del"});
            EXPECT_EQ(Filter().empty(), at_each_key);
            Keys({"Return"});
            EXPECT_EQ(Filter(), "");
            EXPECT_EQ(column->GetFocusedCellViewInfo()->Text, QString());
        }
        FilterAtEachKey();
    }
}

TEST_F(SpecialRows, DeleteEmptiesACellInWhichNothingCanBeTyped) {
    auto& cities = city->UseProperties<TqvComboBoxProperties>();
    cities.SetDropDownListStyle(TqvEditDropDownListStyle::FixedList);
    cities.Items().Add(u"Xian"_s);
    Keys({"Up", "Up"});
    city->SetFocused(true);
    for (const bool is_open : {false, true}) {
        Type("X");
        Keys({"Return", "Return"});
        EXPECT_EQ(Rows(), "An Cy");
        if (is_open)
            Keys({"F2"});
        Keys({"Del"});
        EXPECT_EQ(Rows(), "Li An Bo Cy Di");
        EXPECT_EQ(FocusedRow(), "filter");
    }
}

TEST_F(SpecialRows, ACheckIsTakenBackByTheThirdPress) {
    TqvGridColumn& paid = AddColumn("Paid", 64, TqvBooleanValueType);
    Data().SetValue(1, paid.Index(), true);
    Data().SetValue(2, paid.Index(), false);
    Keys({"Up", "Up"});
    paid.SetFocused(true);
    for (const char* const rows : {"An", "Bo", "Li An Bo Cy Di", "An"}) {
        Keys({"Space", "Return"});
        EXPECT_EQ(Rows(), rows);
    }
}

TEST_F(SpecialRows, ANumberIsAskedForAsItWasTyped) {
    qty->UseProperties<TqvSpinEditProperties>();
    Data().SetValue(2, qty->Index(), 0);
    Keys({"Up", "Up"});
    qty->SetFocused(true);
    Type("0");
    Keys({"Return"});
    EXPECT_EQ(Rows(), "Bo");
    Keys({"F2", "Ctrl+A"});
    Type("3");
    Keys({"Return"});
    EXPECT_EQ(Rows(), "");  // and not An, who has 30
}

TEST_F(SpecialRows, EnterBehindTheLastFilterCellAppendsNoRecord) {
    view->NewItemRow().SetVisible(false);
    view->OptionsData().SetAppending(true);
    view->OptionsBehavior().SetGoToNextCellOnEnter(true);
    view->OptionsBehavior().SetFocusCellOnCycle(true);
    Click(230, 55);
    Keys({"3", "0", "Return"});
    EXPECT_EQ(Rows(), "An");
    EXPECT_EQ(FocusedRow(), "filter");
    EXPECT_TRUE(name->Editing());
}

TEST_F(SpecialRows, AReadOnlyColumnCanBeFilteredAndStaysReadOnly) {
    FilterAtEachKey();
    city->UseProperties<TqvTextEditProperties>().SetReadOnly(true);
    Click(150, 55);
    Type("X");
    EXPECT_EQ(Rows(), "An Cy");
    Keys({"Down", "Down"});
    Type("Q");
    Keys({"Return"});
    EXPECT_EQ(FocusedRow(), "An");
    EXPECT_EQ(Text(1, *city), "Xian");
}

TEST_F(SpecialRows, HidingOneTakesItsEditorAlongAndWritesNothing) {
    for (TqvGridSpecialRowOptions* const row :
         std::initializer_list<TqvGridSpecialRowOptions*>{&view->NewItemRow(), &view->FilterRow()}) {
        Click(50, row == &view->FilterRow() ? 55 : 80);
        Type("Ed");
        row->SetVisible(false);
        EXPECT_EQ(EditorText(), "closed");
        EXPECT_EQ(Rows(), "Li An Bo Cy Di");
        EXPECT_FALSE(Controller().IsSpecialRowFocused());
    }
}

}  // namespace
}  // namespace kwv

// Opening an editor, typing, posting, and what may not be lost on the way.
#include "library/data/controller/filtering/data_filter.h"
#include "library/editors/dropdown/combo_box.h"
#include "library/editors/masks/mask_edit_properties.h"
#include "library/editors/set/numbers/currency_edit.h"
#include "library/editors/set/pictures/blob_edit.h"
#include "library/editors/set/pictures/blob_popup.h"
#include "library/editors/set/texts/memo_properties.h"
#include "library/grid/layout/indicator_view_info.h"
#include "library/grid/layout/table_view_info.h"
#include "library/grid/options/item_options.h"
#include "tests/library/data/controller/list_source.h"
#include "tests/library/data/controller/sorted_source.h"
#include "tests/library/grid/editing/edited_grid.h"

#include <QGuiApplication>
#include <QInputMethodEvent>

namespace kwv {
namespace {

using testing::SizeIs;

class GridEditing : public EditedGrid {
protected:
    IndicatorGlyph GlyphOfRow(int row) const {
        const auto& item = *view->ViewInfo().IndicatorViewInfo().Items().at(std::size_t(row + 1));
        return static_cast<const TqvGridIndicatorRowItemViewInfo&>(item).GetIndicatorKind();
    }
    void Wait(int milliseconds) {
        Clock::Advance(milliseconds);
        Settle();
    }
    const int DoubleClickTime = Desk::Get().Metrics.DoubleClickTime;
};

// --- opening

TEST_F(GridEditing, AClickOpensTheEditorAtTheRelease) {
    hand.Move(Site(), 50, 75);
    hand.Press();
    EXPECT_EQ(Controller().FocusedRowIndex(), 1);
    EXPECT_EQ(EditorText(), "closed");
    hand.Release();
    ASSERT_EQ(EditorText(), "An");
    EXPECT_EQ(Editor()->BoundsRect(), (TRect{1, 69, 98, 86}));
    EXPECT_TRUE(Editor()->Focused());
    EXPECT_FALSE(Data().IsEditing());
}

TEST_F(GridEditing, APressOnAButtonOpensItAtOnceAndTheButtonActs) {
    view->OptionsView().SetShowEditButtons(TqvGridShowEditButtons::Always);
    city->UseProperties<TqvComboBoxProperties>().Items().SetText(u"Wuhan\nXian\nYulin"_s);
    int clicks = 0;
    view->OnCellClick = [&](auto&&...) { ++clicks; };
    Settle();
    hand.Move(Site(), 192, 78);
    hand.Press();
    ASSERT_EQ(EditorText(), "Xian");
    EXPECT_TRUE(Editor()->HasShownPopupWindow());
    hand.Release();
    EXPECT_EQ(clicks, 0);
}

TEST_F(GridEditing, AButtonOfACellFollowsTheMouse) {
    grid->LookAndFeel().SetKind(TqvLookAndFeelKind::UltraFlat);
    view->OptionsView().SetShowEditButtons(TqvGridShowEditButtons::Always);
    city->UseProperties<TqvComboBoxProperties>();
    hand.Move(Site(), 20, 200);
    const QImage cold = Site().Picture();
    hand.Move(Site(), 192, 78);
    EXPECT_NE(Site().Picture(), cold);
    hand.Move(Site(), 20, 200);
    Wait(500);
    EXPECT_EQ(Site().Picture(), cold);
}

TEST_F(GridEditing, WithoutImmediateEditorOnlyASlowSecondClickOpensIt) {
    view->OptionsBehavior().SetImmediateEditor(false);
    int double_clicks = 0;
    view->OnCellDblClick = [&](auto&&...) { ++double_clicks; };
    Click(50, 75);
    Wait(DoubleClickTime);
    EXPECT_EQ(EditorText(), "closed");

    hand.DoubleClick(Site(), 50, 75);
    Wait(DoubleClickTime);
    EXPECT_EQ(double_clicks, 1);
    EXPECT_EQ(EditorText(), "closed");

    Click(50, 75);
    Wait(DoubleClickTime - 1);
    EXPECT_EQ(EditorText(), "closed");
    Wait(1);
    EXPECT_EQ(EditorText(), "An");
}

TEST_F(GridEditing, EachOfThePermissionsKeepsItClosed) {
    const std::function<void(bool)> permissions[] = {
        [&](bool allow) { view->OptionsData().SetEditing(allow); },
        [&](bool allow) { name->Options().SetEditing(allow); },
        [&](bool allow) { name->Options().SetCellMerging(!allow); },
        [&](bool allow) { view->OnEditing = [allow](auto&, auto&, bool& answer) { answer = allow; }; },
    };
    for (const auto& permit : permissions) {
        SCOPED_TRACE(&permit - permissions);
        permit(false);
        Keys({"F2", "Return"});
        Type("a");
        Click(50, 55);
        EXPECT_EQ(EditorText(), "closed");
        permit(true);
        Keys({"F2"});
        EXPECT_EQ(EditorText(), "Li");
        Keys({"Esc"});
    }
}

// --- typing and posting

TEST_F(GridEditing, EscapeTakesBackTheCellAndThenTheRecord) {
    view->OptionsView().SetIndicator(true);
    FocusCell(1, *name);
    Type("Zed");
    Keys({"Return"});
    EXPECT_EQ(Rows(), "Li Zed Bo Cy Di");
    EXPECT_EQ(GlyphOfRow(1), IndicatorGlyph::Edit);
    EXPECT_TRUE(Site().Focused());

    Type("Other");
    Keys({"Esc"});
    EXPECT_EQ(Rows(), "Li Zed Bo Cy Di");
    Keys({"F2", "Esc"});  // an editor that wasn't changed passes the key on
    EXPECT_EQ(Rows(), "Li An Bo Cy Di");
    EXPECT_EQ(GlyphOfRow(1), IndicatorGlyph::Arrow);
}

TEST_F(GridEditing, ARecordKeepsItsRowUntilItIsLeft) {
    name->SetSortOrder(TqvDataSortOrder::Ascending);
    FocusCell(0, *name);
    Type("Zed");
    Keys({"Return"});
    EXPECT_EQ(Rows(), "Zed Bo Cy Di Li");
    Keys({"Down"});
    EXPECT_EQ(Rows(), "Bo Cy Di Li Zed");
    EXPECT_EQ(Controller().FocusedRowIndex(), 4);
    EXPECT_FALSE(Data().IsEditing());
    FocusCell(0, *name);
    Type("Zoe");
    Keys({"Down"});
    Type("Ada");  // no row follows, and nobody means "ZoeAda"
    EXPECT_EQ(EditorText(), "Ada");
    for (const char* const key : {"Down", "PgDown"}) {
        form->StoreTyping();  // the step has nothing left to store
        Keys({key});
        Type("Zoe");
        EXPECT_EQ(EditorText(), "Zoe") << key;
    }
}

TEST_F(GridEditing, ARefusedValueKeepsTheEditorAndTheFocus) {
    TWitness* const other = Add("other", 0, 310);
    const std::function<void()> ways_out[] = {
        [&] { Click(50, 95); },  [&] { hand.Click(*other, 5, 5); },
        [&] { Keys({"Down"}); }, [&] { Keys({"Return"}); },
        [&] { Keys({"Tab"}); },  [&] { Click(50, 40); },
    };
    FocusCell(0, *qty);
    Type("x");
    for (const auto& leave : ways_out) {
        SCOPED_TRACE(&leave - ways_out);
        leave();
        EXPECT_THAT(TakeErrors(), SizeIs(1));
        ASSERT_EQ(EditorText(), "x");
        EXPECT_TRUE(Editor()->Focused());
        EXPECT_EQ(Controller().FocusedRowIndex(), 0);
        EXPECT_EQ(Text(0, *qty), "5");
    }
    Keys({"End", "Backspace", "8", "Down"});
    EXPECT_EQ(Text(0, *qty), "8");
    EXPECT_EQ(Controller().FocusedRowIndex(), 1);
}

// Of 12o only the letter is wrong. A value that the mask refuses, or with which its record is refused, is typed anew.
TEST_F(GridEditing, ASlipIsCorrectedWhereItStands) {
    view->OptionsBehavior().SetGoToNextCellOnEnter(true);
    view->OptionsBehavior().SetFocusCellOnTab(true);
    for (const auto& [key, has_next_cell] :
         {std::pair{"Return", false}, {"Return", true}, {"Tab", true}, {"Down", true}}) {
        view->OptionsBehavior().SetFocusCellOnCycle(has_next_cell);
        FocusCell(0, *qty);
        Type("12o");
        Keys({key, "Backspace", "0", key});
        EXPECT_EQ(Text(0, *qty), "120") << key << has_next_cell;
        EXPECT_THAT(TakeErrors(), SizeIs(1)) << key << has_next_cell;
    }
    Data().OnBeforePost = [&](auto&) {
        if (Text(0, *qty) == "100")
            throw EVariantError(u"Too few"_s);
    };
    FocusCell(0, *qty);
    Type("100");
    Keys({"Return"});
    EXPECT_EQ(TakeErrors(), Log{"Too few"});
    Type("1000");
    Keys({"Return"});
    EXPECT_EQ(Text(0, *qty), "1000");

    qty->UseProperties<TqvMaskEditProperties>().SetEditMask(u"0000;1;_"_s);
    Data().SetValue(0, qty->Index(), Variant::Null());
    FocusCell(0, *qty);
    Type("12");
    Keys({"Return"});
    EXPECT_THAT(TakeErrors(), SizeIs(1));
    Type("1234");
    Keys({"Return"});
    EXPECT_EQ(Text(0, *qty), "1234");
}

TEST_F(GridEditing, TheTypedTextOutlastsScrollingAndChangesElsewhere) {
    FillTo(100);
    for (const bool always_show : {false, true}) {
        view->OptionsBehavior().SetAlwaysShowEditor(always_show);
        FocusCell(1, *name);
        Type("Ze");
        hand.Move(Site(), 150, 150);
        hand.Wheel(-5);
        ASSERT_EQ(EditorText(), "Ze");
        EXPECT_EQ(Editor()->Left(), TqvGridEditingController::ParkingLeft);
        hand.Wheel(5);
        EXPECT_EQ(Editor()->BoundsRect(), (TRect{1, 69, 98, 86}));

        Data().SetValue(1, qty->Index(), 77);
        AddRecord("Late", "Xian", 1);
        city->SetWidth(city->Width() + 1);
        hand.Wheel(-5);
        Type("d");  // which brings the cell back
        EXPECT_EQ(EditorText(), "Zed");
        EXPECT_EQ(Editor()->Left(), 1);
        Keys({"Esc", "Esc"});
        Controller().SetTopRowIndex(0);
    }
}

TEST_F(GridEditing, AKeyFindsACellThatIsOutOfViewOrWiderThanIt) {
    FillTo(100);
    name->SetWidth(900);
    Controller().SetTopRowIndex(50);
    Type("Lu");
    ASSERT_EQ(EditorText(), "Lu");
    EXPECT_EQ(Editor()->BoundsRect(), (TRect{1, 49, view->ViewInfo().GetEditAreaBounds().Right, 66}));
}

TEST_F(GridEditing, WhatTheProgramDoesMeanwhileKeepsTheTextOrDropsItButNeverMisplacesIt) {
    const struct {
        std::function<void()> Do;
        const char* Rows;
    } cases[] = {
        {[&] { Controller().SetFocusedRowIndex(3); }, "Li Zed Bo Cy Di"},
        {[&] { qty->SetFocused(true); }, "Li Zed Bo Cy Di"},
        {[&] { name->SetVisible(false); }, "Li Zed Bo Cy Di"},
        {[&] { name->SetSortOrder(TqvDataSortOrder::Descending); }, "Zed Li Di Cy Bo"},
        {[&] { Data().Post(); }, "Li Zed Bo Cy Di"},
        {[&] { Data().DeleteRecordAt(0); }, "Zed Bo Cy Di"},
        {[&] { Data().DeleteRecordAt(1); }, "Li Bo Cy Di"},
        {[&] { Data().DeleteFocused(); }, "Li Bo Cy Di"},
        {[&] { Data().Cancel(); }, "Li An Bo Cy Di"},
        {[&] { qty->SetEditing(true); }, "Li Zed Bo Cy Di"},
        {[&] { view->OptionsData().SetEditing(false); }, "Li An Bo Cy Di"},
        {[&] { name->Options().SetEditing(false); }, "Li An Bo Cy Di"},
        {[&] { view->NewItemRow().SetVisible(true); }, "Li Zed Bo Cy Di"},
    };
    for (const auto& [change, rows] : cases) {
        FocusCell(1, *name);
        Type("Zed");
        change();
        Keys({"Return"});
        Data().Post();
        EXPECT_EQ(Rows(), rows);
        Release(grid);
        MakeSample();
    }
}

// The editor hears of all this only at the end, and the other record's cell is as empty as its own was.
TEST_F(GridEditing, TextForARecordThatEndsDuringAnUpdateGoesIntoNoOther) {
    const auto post_city = [&] {
        Data().SetEditValue(city->Index(), Variant::Text(u"Dali"_s), TqvEditValueSource::Value);
        Data().Post();
    };
    // clang-format off
    const std::function<void()> changes[] = {
        [&] { Data().Cancel(); Data().Append(); },
        [&] { Data().Cancel(); Data().ChangeFocusedRowIndex(3); post_city(); },
        [&] { Data().DeleteFocused(); post_city(); },
        [&] { Data().DeleteFocused(); Data().Insert(); post_city(); },
    };
    // clang-format on
    for (const auto& change : changes) {
        Data().SetValue(1, name->Index(), Variant::Null());
        FocusCell(1, *name);
        Type("Zed");
        {
            const Updating update(*view);
            change();
        }
        Data().Post();
        EXPECT_EQ(Rows().find("Zed"), std::string::npos) << &change - changes << ": " << Rows();
        Release(grid);
        MakeSample();
    }
}

// The program changes the cell meanwhile, or another table does. A handler that hears of the typing may correct it, and
// the program may enter something for the person.
TEST_F(GridEditing, TheTypedTextOutlastsWhatOthersWriteIntoItsCell) {
    ListSource source(3);
    source.All = {{100, {u"An"_s, u"Xian"_s, 1}}, {101, {u"Bo"_s, u"Wuhan"_s, 2}}};
    const std::function<void(const QString&)> writes[] = {
        [&](const QString& text) { Data().SetValue(0, name->Index(), text); },
        [&](const QString& text) {
            source.SetValue(100, name->Index(), text);
            source.RecordsChanged();
        },
    };
    for (const auto& write : writes) {
        FocusCell(0, *name);
        Type("Ze");
        write(u"Xu"_s);
        EXPECT_EQ(EditorText(), "Ze");
        Keys({"Esc"});
        EXPECT_EQ(Text(0, *name), "Xu");
        Type("Ze");
        write(u"Yu"_s);
        Keys({"Return"});
        EXPECT_EQ(Text(0, *name), "Ze");
        Type("Z");
        name->SetEditValue(u"Zed"_s);
        Type("i");
        EXPECT_EQ(EditorText(), "Zedi") << "typing goes on behind what the program has added";
        name->SetEditValue(u"Yu"_s);
        view->OnEditChanged = [&](auto&, auto&) {
            if (EditorText() == "a")
                Data().SetValue(0, name->Index(), u"A"_s);
        };
        Type("ab");
        EXPECT_EQ(EditorText(), "Ab");
        view->OnEditChanged = nullptr;
        Keys({"Esc", "Esc"});
        Data().SetCustomDataSource(&source);
    }
    Data().SetCustomDataSource(nullptr);
}

TEST_F(GridEditing, EscapeTakesBackARecordThatItsSourceHasMoved) {
    SortedSource source;
    const auto before =
        source.All = {{u"An"_s, u"Xian"_s, u"1"_s}, {u"Bo"_s, u"Wuhan"_s, u"2"_s}, {u"Cy"_s, u"Xian"_s, u"3"_s}};
    Data().SetCustomDataSource(&source);
    FocusCell(0, *name);
    Keys({"F2", "Ctrl+A"});
    Type("Xu");
    Keys({"Return"});
    EXPECT_EQ(Rows(), "Bo Cy Xu");
    EXPECT_EQ(Controller().FocusedRowIndex(), 2);
    Keys({"Escape", "Escape"});
    EXPECT_EQ(source.All, before);
    Data().SetCustomDataSource(nullptr);
}

TEST_F(GridEditing, AnEditorDoesntKeepTheTextOfARecordThatWasPostedAway) {
    Data().SetOptions(Data().Options() | TqvDataControllerOption::ImmediatePost);
    view->OptionsBehavior().SetAlwaysShowEditor(true);
    Data().Filter().AddCondition(nullptr, city, TqvFilterOperatorKind::Equal, u"Wuhan"_s, u"Wuhan"_s);
    Data().Filter().SetActive(true);
    FocusCell(1, *city);
    Type("Dali");
    Keys({"Up"});
    EXPECT_EQ(Rows(), "Li");
    EXPECT_EQ(EditorText(), "Wuhan");

    view->NewItemRow().SetVisible(true);
    Keys({"Up"});
    Type("Wuhan");
    Editor()->PostEditValue();
    Settle();
    EXPECT_EQ(Data().RowCount(), 2);
    EXPECT_EQ(EditorText(), "Wuhan") << "typing goes on in the record that has joined the others";
    view->OptionsBehavior().SetFocusCellOnTab(true);
    Keys({"Tab"});
    Type("5");
    Keys({"Return"});
    Controller().SetFocusedRowIndex(0);
    EXPECT_EQ(Data().RecordCount(), 6);
    EXPECT_EQ(Text(5, *city) + Text(5, *qty), "Wuhan5");
}

// Whoever posts it: the step, or the value before that.
TEST_F(GridEditing, AStepGoesOnFromARecordThatItsNewValueHides) {
    const std::function<void()> posts[] = {
        [] {},
        [&] { Data().SetOptions(Data().Options() | TqvDataControllerOption::ImmediatePost); },
        [&] { view->OnEditValueChanged = [&](auto&&...) { Data().Post(); }; },
    };
    for (const auto& post : posts) {
        SCOPED_TRACE(&post - posts);
        Release(grid);
        MakeSample();
        post();
        view->OptionsBehavior().SetGoToNextCellOnEnter(true);
        view->OptionsBehavior().SetFocusCellOnCycle(true);
        Data().Filter().AddCondition(nullptr, qty, TqvFilterOperatorKind::NotEqual, 500, u"500"_s);
        Data().Filter().SetActive(true);
        FocusCell(2, *qty);
        Type("500");
        Keys({"Down"});
        EXPECT_EQ(Rows(), "Li An Cy Di");
        EXPECT_EQ(Controller().FocusedRowIndex(), 2);
        Type("500");
        Keys({"Up"});
        EXPECT_EQ(Rows(), "Li An Di");
        EXPECT_EQ(Controller().FocusedRowIndex(), 1);
        Type("500");
        Keys({"Return"});
        EXPECT_EQ(Rows(), "Li Di");
        EXPECT_EQ(Controller().FocusedRowIndex(), 1);
    }
}

// To the details of another master, say.
struct HandingOverSource : ListSource {
    using ListSource::ListSource;
    void SetValue(int record, int, const Variant&) override {
        std::erase_if(All, [&](const Entry& entry) { return entry.Number == record; });
        RecordsChanged();
    }
};

TEST_F(GridEditing, AStepGoesOnFromARecordThatItsSourceHandsOver) {
    view->OptionsBehavior().SetGoToNextCellOnEnter(true);
    view->OptionsBehavior().SetFocusCellOnCycle(true);
    view->OptionsBehavior().SetFocusCellOnTab(true);
    for (const auto& [key, next] : {std::pair{"Down", u"Cy"}, {"Return", u"Cy"}, {"Tab", u"Cy"}, {"Up", u"An"}}) {
        HandingOverSource source(3);
        for (const QString& each : {u"Li"_s, u"An"_s, u"Bo"_s, u"Cy"_s, u"Di"_s})
            source.All.push_back({int(source.All.size()), {each, u"Wuhan"_s, 1}});
        Data().SetCustomDataSource(&source);
        FocusCell(2, *city);
        Type("Xian");
        Keys({key});
        EXPECT_EQ(Controller().FocusedRecord()->DisplayText(name->Index()), next) << key;
        Data().SetCustomDataSource(nullptr);
    }
}

// As where a scanner enters one number after the other.
TEST_F(GridEditing, AStepEndsAtTheRecordThatAHandlerHasBegun) {
    view->OptionsBehavior().SetGoToNextCellOnEnter(true);
    view->OptionsBehavior().SetFocusCellOnTab(true);
    view->OptionsBehavior().SetFocusCellOnCycle(true);
    for (const auto& [row, key] : {std::pair{1, "Return"}, {2, "Tab"}, {3, "Down"}}) {
        FocusCell(row, *qty);
        view->OnEditValueChanged = [&](auto&, auto&) {
            view->OnEditValueChanged = nullptr;
            Data().Append();
        };
        Type("500");
        Keys({key});
        EXPECT_EQ(Text(row, *qty), "500") << key;
        EXPECT_EQ(Controller().FocusedRowIndex(), 5) << key;
        EXPECT_TRUE(Data().IsEditingUnsaved()) << key;
        Keys({"Esc"});
    }
}

TEST_F(GridEditing, AClickBelongsToItsRecordAlsoWhenPostingMovesThat) {
    name->SetSortOrder(TqvDataSortOrder::Ascending);
    view->OnCellClick = [&](auto&, auto& cell, auto&&...) {
        log.push_back(cell.GridRecord().DisplayText(name->Index()).toStdString());
    };
    for (const bool is_posted_at_once : {false, true}) {
        SCOPED_TRACE(is_posted_at_once);
        Data().SetOptions(Data().Options().setFlag(TqvDataControllerOption::ImmediatePost, is_posted_at_once));
        for (const auto& [typed, below_now] : {std::pair{"Al", u"Cy"}, {"Zed", u"Di"}}) {
            FocusCell(0, *name);
            Type(typed);
            Click(150, 95);
            EXPECT_EQ(Controller().FocusedRecord()->DisplayText(name->Index()), u"Cy"_s);
            EXPECT_EQ(EditorText(), "Xian");
            Wait(DoubleClickTime + 100);
            Click(150, 95);
            EXPECT_EQ(Controller().FocusedRecord()->DisplayText(name->Index()), below_now);
        }
        EXPECT_EQ(TakeLog(), (Log{"Cy", "Cy", "Di"}));  // without the one into the open editor
        Data().SetValue(1, name->Index(), u"An"_s);
    }
}

TEST_F(GridEditing, AGroupTakesNoValueAndGivesTheFocusBackToItsRecord) {
    Controller().SetFocusedRowIndex(3);
    city->SetGroupIndex(0);
    name->SetEditValue(u"Ed"_s);
    view->ViewData().ExpandAll(Recurse::Yes);
    EXPECT_EQ(Rows(), "[Wuhan] Li Bo [Xian] An Cy [Yulin] Di");
    EXPECT_EQ(Controller().FocusedRowIndex(), 5);
    city->SetGroupIndex(-1);
    EXPECT_EQ(Rows(), "Li An Bo Cy Di");
    EXPECT_EQ(Controller().FocusedRowIndex(), 3);
}

TEST_F(GridEditing, AGroupThatIsClosedKeepsTheFocusWhenItsFirstRecordGoesToAnother) {
    city->SetGroupIndex(0);
    view->ViewData().ExpandAll(Recurse::Yes);
    Controller().SetFocusedRowIndex(4);
    Data().SetEditValue(city->Index(), u"Yulin"_s, TqvEditValueSource::Value);
    view->ViewData().GetRecord(3).SetExpanded(false);
    EXPECT_EQ(Rows(), "[Wuhan] Li Bo [Xian] [Yulin] An Di");
    EXPECT_EQ(Controller().FocusedRowIndex(), 3);
}

TEST_F(GridEditing, AListCanBeTickedOffWhileItsFilterHidesWhatIsDone) {
    for (const bool is_posted_at_once : {false, true}) {
        SCOPED_TRACE(is_posted_at_once);
        Release(grid);
        MakeSample();
        Data().SetOptions(Data().Options().setFlag(TqvDataControllerOption::ImmediatePost, is_posted_at_once));
        TqvGridColumn& done = AddColumn(u"Done"_s, 60, TqvBooleanValueType);
        for (int record = 0; record < Data().RecordCount(); ++record)
            Data().SetValue(record, done.Index(), false);
        Data().Filter().AddCondition(nullptr, &done, TqvFilterOperatorKind::Equal, false, u"False"_s);
        Data().Filter().SetActive(true);
        Settle();
        for (const int y : {78, 98, 98}) {  // each but the first lies one row lower than the one before has left it
            Click(294, y);
            if (y == 78)
                view->StoreTyping();  // as by a program that saves itself: the record stays until the focus has left it
            Wait(DoubleClickTime);
        }
        is_posted_at_once ? Controller().SetFocusedRowIndex(0) : void(Data().Post());
        EXPECT_EQ(Rows(), "Li Di");
    }
}

TEST_F(GridEditing, ARowOfChecksIsTickedWithBlanksAndArrows) {
    std::vector<TqvGridColumn*> rights;
    for (const QString& right : {u"Read"_s, u"Write"_s, u"Print"_s})
        rights.push_back(&AddColumn(right, 40, TqvBooleanValueType));
    FocusCell(1, *rights[0]);
    Keys({"Space", "Right", "Space", "Right", "Space", "Left", "Space"});
    Data().Post();
    EXPECT_EQ(Text(1, *rights[0]) + Text(1, *rights[1]) + Text(1, *rights[2]), "TrueFalseTrue");
}

TEST_F(GridEditing, AClickReachesItsCellAlsoWhenARecordArrivesAboveItMeanwhile) {
    TqvGridColumn& done = AddColumn(u"Done"_s, 60, TqvBooleanValueType);
    name->SetSortOrder(TqvDataSortOrder::Ascending);
    Settle();
    const auto click = [&](int x) {  // on Bo
        hand.Move(Site(), x, 78);
        hand.Press();
        Data().SetValue(Data().AppendNewRecord(), name->Index(), u"Al"_s);
        Settle();
        hand.Release();
    };
    click(150);
    EXPECT_EQ(EditorText(), "Wuhan");
    Data().DeleteRecordAt(Data().RecordCount() - 1);
    Settle();
    click(294);
    Data().Post();
    EXPECT_EQ(Controller().FocusedRecord()->DisplayText(name->Index()), u"Bo"_s);
    EXPECT_EQ(Controller().FocusedRecord()->Value(done.Index()), Variant(true));
}

// Such as one on the same records, which stores what was typed there.
TEST_F(GridEditing, AClickReachesItsCheckAlsoWhenTheWindowThatItLeavesMovesTheRows) {
    TqvGridColumn& done = AddColumn(u"Done"_s, 60, TqvBooleanValueType);
    name->SetSortOrder(TqvDataSortOrder::Ascending);
    const auto other = MakeOwned<TForm>();
    other->SetBounds(600, 80, 100, 100);
    other->OnDeactivate = [&](auto&) { Data().SetValue(Data().AppendNewRecord(), name->Index(), u"Al"_s); };
    other->Show();
    Settle();
    Click(294, 78);  // on Bo
    Data().Post();
    EXPECT_EQ(Rows(), "Al An Bo Cy Di Li");
    EXPECT_EQ(Data().GetValue(2, done.Index()), Variant(true));
}

// The row is still below the mouse then, but not with the check.
TEST_F(GridEditing, AClickReachesItsCheckAlsoWhenTheRowAboveGrowsByALine) {
    TqvGridColumn& done = AddColumn(u"Done"_s, 60, TqvBooleanValueType);
    name->UseProperties<TqvMemoProperties>();
    view->OptionsView().SetDataRowHeight(0);
    view->OptionsView().SetCellAutoHeight(true);
    Settle();
    const TRect row = view->ViewInfo().RecordsViewInfo().Item(1).Bounds();
    for (int y = row.Top + 3; y < row.Bottom - 2; ++y) {
        SCOPED_TRACE(y - row.Top);
        Data().SetValue(0, name->Index(), u"Li"_s);
        Data().SetValue(1, done.Index(), false);
        FocusCell(0, *name);
        Keys({"F2", "Return"});
        Click(294, y);
        Data().Post();
        EXPECT_EQ(Data().GetValue(1, done.Index()), Variant(true));
        Wait(DoubleClickTime);
    }
}

// Its neighbour has come below the mouse, and isn't meant.
TEST_F(GridEditing, AClickOnARecordThatGoesWithTheTypingElsewhereSwitchesNothing) {
    TqvGridColumn& done = AddColumn(u"Done"_s, 60, TqvBooleanValueType);
    FocusCell(0, *name);
    Type("Lu");
    Data().SetOptions(Data().Options() | TqvDataControllerOption::ImmediatePost);
    view->OnEditValueChanged = [&](auto&&...) {
        view->OnEditValueChanged = nullptr;
        Data().DeleteRecordAt(2);
    };
    Click(294, 98);  // on Bo
    Data().Post();
    EXPECT_EQ(Rows(), "Lu An Cy Di");
    for (int record = 0; record < Data().RecordCount(); ++record)
        EXPECT_NE(Data().GetValue(record, done.Index()), Variant(true)) << record;
}

TEST_F(GridEditing, AGroupKeepsItsNameWhileItsFirstRecordIsAboutToLeave) {
    city->SetGroupIndex(0);
    view->ViewData().ExpandAll(Recurse::Yes);
    FocusCell(1, *name);
    city->SetEditValue(u"Xian"_s);
    EXPECT_EQ(Rows(), "[Wuhan] Li Bo [Xian] An Cy [Yulin] Di");
    Data().Post();
    EXPECT_EQ(Rows(), "[Wuhan] Bo [Xian] Li An Cy [Yulin] Di");
}

TEST_F(GridEditing, CollapsingItsGroupPostsTheRecord) {
    city->SetGroupIndex(0);
    view->ViewData().ExpandAll(Recurse::Yes);
    for (const bool all : {false, true}) {
        FocusCell(1, *name);
        Type(all ? "Lo" : "Lu");
        all ? view->ViewData().CollapseAll(Recurse::Yes) : view->ViewData().GetRecord(0).SetExpanded(false);
        EXPECT_EQ(Text(0, *name), all ? "Lo" : "Lu");
        EXPECT_EQ(EditorText(), "closed");
        view->ViewData().ExpandAll(Recurse::Yes);
    }
}

TEST_F(GridEditing, WhatWasTypedIsStoredWhenTheFocusGoesToItsGroup) {
    city->SetGroupIndex(0);
    view->ViewData().ExpandAll(Recurse::Yes);
    const std::pair<const char*, std::function<void()>> ways[] = {
        {"Up", [&] { Keys({"Up"}); }},
        {"PgUp", [&] { Keys({"PgUp"}); }},
        {"click", [&] { Click(100, FocusedBounds(*name).Top - 8); }},
        {"program", [&] { Controller().SetFocusedRowIndex(0); }},
    };
    for (const auto& [way, leave] : ways) {
        FocusCell(1, *name);
        Type(way);
        leave();
        Settle();
        EXPECT_EQ(Controller().FocusedRowIndex(), 0) << way;
        EXPECT_EQ(Text(0, *name), way);
    }
}

TEST_F(GridEditing, TheNextRecordsValueIsReplacedByTypingThoughItBeginsLikeTheLastOne) {
    view->OptionsBehavior().SetAlwaysShowEditor(true);
    Data().SetValue(1, name->Index(), u"Lisa"_s);
    const std::function<void()> ways[] = {[&] { Keys({"Down"}); }, [&] { Controller().SetFocusedRowIndex(1); }};
    for (const auto& go_down : ways) {
        FocusCell(0, *name);
        Type("Li");
        go_down();
        Type("Z");
        EXPECT_EQ(EditorText(), "Z");
        Keys({"Esc", "Esc"});
    }
}

// --- from cell to cell

TEST_F(GridEditing, TabLeavesTheGridBehindTheLastCellOrCycles) {
    TWitness* const other = Add("other", 0, 310);
    view->OptionsBehavior().SetFocusCellOnTab(true);
    FocusCell(4, *qty);
    Keys({"Tab"});
    EXPECT_TRUE(other->Focused());
    Site().SetFocus();
    Keys({"8", "Tab"});
    EXPECT_EQ(EditorText(), "8") << "an open editor keeps the focus in the grid";
    Keys({"Ctrl+Tab"});
    EXPECT_TRUE(other->Focused());
    EXPECT_EQ(Text(4, *qty), "8");

    Site().SetFocus();
    view->OptionsBehavior().SetFocusCellOnCycle(true);
    FocusCell(0, *qty);
    Keys({"6", "Tab"});
    EXPECT_EQ(Text(0, *qty), "6");
    EXPECT_EQ(Controller().FocusedRowIndex(), 1);
    EXPECT_TRUE(name->Focused() && Site().Focused());
}

TEST_F(GridEditing, TabTakesTheValueAlongToTheNextControl) {
    TWitness* const other = Add("other", 0, 310);
    Type("Lu");
    Keys({"Tab"});
    EXPECT_TRUE(other->Focused());
    EXPECT_EQ(Rows(), "Lu An Bo Cy Di");
    Keys({"Shift+Tab"});
    EXPECT_TRUE(Site().Focused());
}

TEST_F(GridEditing, EnterMayOpenTheNextCell) {
    view->OptionsBehavior().SetGoToNextCellOnEnter(true);
    Type("Lu");
    Keys({"Return"});
    EXPECT_EQ(Text(0, *name), "Lu");
    EXPECT_EQ(EditorText(), "Wuhan");
}

TEST_F(GridEditing, AnEditorThatIsAlwaysShownMovesAlong) {
    view->OptionsBehavior().SetAlwaysShowEditor(true);
    Settle();
    ASSERT_EQ(EditorText(), "Li");
    const WeakLink<TqvCustomEdit> first = Editor();
    Type("Lu");
    Keys({"Down"});
    EXPECT_EQ(Editor(), first.Get());
    EXPECT_EQ(EditorText(), "An");
    EXPECT_EQ(Editor()->Top(), 69);
    Type("Ai");
    Click(150, 115);
    EXPECT_EQ(EditorText(), "Xian");
    EXPECT_EQ(Rows(), "Lu Ai Bo Cy Di");
    Keys({"Esc"});
    EXPECT_TRUE(Editor() && Editor()->Focused());
}

// --- new records

TEST_F(GridEditing, DownAppendsOneRecordAndAnUntouchedOneGoes) {
    TWitness* const other = Add("other", 0, 310);
    FocusCell(4, *name);
    Keys({"Down"});
    EXPECT_EQ(Data().RecordCount(), 5);
    view->OptionsData().SetAppending(true);
    Keys({"Down", "Down"});
    EXPECT_EQ(Data().RecordCount(), 6);
    Keys({"Up"});
    EXPECT_EQ(Data().RecordCount(), 5);
    EXPECT_EQ(Controller().FocusedRowIndex(), 4);

    Keys({"Down"});
    Type("Ed");
    Keys({"Down", "F2"});
    EXPECT_EQ(Data().RecordCount(), 7);
    hand.Click(*other, 5, 5);
    EXPECT_EQ(Rows(), "Li An Bo Cy Di Ed");
}

TEST_F(GridEditing, NewRecordsTypedInARowSpareThoseThatTheOrderPutsBehindThem) {
    view->OptionsData().SetAppending(true);
    view->OptionsBehavior().SetFocusCellOnTab(true);
    view->OptionsBehavior().SetFocusCellOnCycle(true);
    name->SetSortOrder(TqvDataSortOrder::Ascending);
    const std::string former = Rows();
    Data().GotoLast();
    FocusCell(Controller().FocusedRowIndex(), *name);
    Keys({"Down"});
    for (const char* const typed : {"Aa", "Ab", "Ac"}) {
        Type(typed);
        Keys({"Down"});
    }
    for (const char* const rest : {"d", "e"}) {  // a program saves in the middle of a word
        Type("A");
        form->StoreTyping();
        Type(rest);
        form->StoreTyping();
        Keys({"Down"});
    }
    Data().PostIfEditing();
    EXPECT_EQ(Rows(), "Aa Ab Ac Ad Ae " + former);
}

// --- events and input methods

TEST_F(GridEditing, TheEventsTellOfEachStepOnce) {
    Log heard;
    const auto hear = [&](const char* what) { return [&heard, what](auto&&...) { heard.push_back(what); }; };
    auto& properties = name->UseProperties<TqvTextEditProperties>();
    properties.OnChange = hear("own change");
    properties.OnEditValueChanged = hear("own value");
    view->OnEditing = hear("editing");
    view->OnEditChanged = hear("change");
    view->OnEditValueChanged = hear("value");
    view->OnEditKeyDown = hear("down");
    view->OnEditKeyPress = [](auto&, auto&, auto&, QChar& key) { key = key.toUpper(); };
    view->OnInitEditValue = [](auto&, auto&, auto&, Variant& value) { value = Variant::Text(value.ToString() + u'-'); };
    view->OnInitEdit = [](auto&, auto&, TqvCustomEdit& edit) { edit.Style().SetColor(clYellow); };
    Keys({"F2"});
    EXPECT_EQ(EditorText(), "Li-");
    EXPECT_EQ(Editor()->GetBackgroundColor(), clYellow);
    Keys({"a", "Return"});
    EXPECT_EQ(heard, (Log{"editing", "down", "own change", "change", "down", "own value", "value"}));
    EXPECT_EQ(Text(0, *name), "A");
}

// As where a size follows its unit, or a price is rounded.
TEST_F(GridEditing, HoweverACellIsLeftItsHandlerFindsTheFormerValueAndMayEnterAnother) {
    const std::pair<const char*, std::function<void()>> ways[] = {
        {"Return", [&] { Keys({"Return"}); }},
        {"Down", [&] { Keys({"Down"}); }},
        {"a click on another record", [&] { Click(257, 110); }},
        {"saving", [&] { view->StoreTyping(); }},
    };
    for (const bool always : {false, true}) {
        for (const auto& [way, leave] : ways) {
            SCOPED_TRACE(testing::Message() << way << (always ? ", always shown" : ""));
            Release(grid);
            MakeSample();
            view->OptionsBehavior().SetAlwaysShowEditor(always);
            const std::string before = Text(0, *qty);
            Log found;
            qty->UseProperties<TqvTextEditProperties>().OnEditValueChanged = [&](auto&) {
                found.push_back(qty->GetEditValue().ToString().toStdString());
                qty->SetEditValue(100);
            };
            FocusCell(0, *qty);
            Type("7");
            leave();
            EXPECT_EQ(found, Log{before});
            EXPECT_EQ(Text(0, *qty), "100");
        }
    }
}

TEST_F(GridEditing, AnInputMethodComposesInTheCell) {
    const auto send = [](const QString& composing, const QString& committed) {
        QInputMethodEvent event(composing, {});
        event.setCommitString(committed);
        QCoreApplication::sendEvent(QGuiApplication::focusObject(), &event);
        Settle();
    };
    FocusCell(1, *city);
    Keys({"Shift+F12"});  // Shift counts as held from here on, as it is for capital letters
    send(u"xi"_s, {});
    ASSERT_TRUE(Editor() && Editor()->Focused());
    send(u"xi'an"_s, {});
    send({}, u"西安"_s);
    Keys({"Down"});
    EXPECT_EQ(Text(1, *city), "西安");
    send({}, u"武汉"_s);  // some commit without having composed
    Keys({"Down"});
    EXPECT_EQ(Text(2, *city), "武汉");

    // An amount that is spoken comes as one word.
    TqvGridColumn& paid = AddColumn("Paid", 80, TqvCurrencyValueType);
    paid.UseProperties<TqvCurrencyEditProperties>();
    FocusCell(1, paid);
    Keys({"F2"});
    send({}, u"1,234.50"_s);
    Keys({"Return"});
    EXPECT_EQ(Text(1, paid), "1234.5");

    // A memo opens its popup first, so that the whole word is composed in there.
    city->UseProperties<TqvBlobEditProperties>().SetBlobEditKind(TqvBlobEditKind::Memo);
    view->OnInitEdit = [](auto&, auto&, TqvCustomEdit& edit) {
        static_cast<TqvBlobEdit&>(edit).PopupWindow().RunsMessageLoop = false;
    };
    FocusCell(3, *city);
    const std::string before = Text(3, *city);
    send(u"z"_s, {});
    ASSERT_TRUE(Editor() && Editor()->HasShownPopupWindow());
    EXPECT_EQ(EditorText(), before) << "nothing is committed yet";
    send(u"zhong'guo"_s, {});
    send({}, u"中国"_s);
    EXPECT_EQ(EditorText(), "中国" + before);
}

}  // namespace
}  // namespace kwv

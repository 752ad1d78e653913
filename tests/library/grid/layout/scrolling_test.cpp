// Scrolling moves cells and pixels, and most changes repaint only a part. Here both are compared with the long way.
#include "library/grid/columns/column_summary.h"
#include "library/grid/layout/table_view_info.h"
#include "library/grid/navigator/navigator_buttons.h"
#include "library/grid/navigator/navigator_view_info.h"
#include "library/grid/options/background_bitmaps.h"
#include "library/grid/options/item_options.h"
#include "library/grid/options/options_behavior.h"
#include "library/grid/options/options_customize.h"
#include "library/grid/options/options_data.h"
#include "library/grid/options/options_selection.h"
#include "library/grid/options/preview.h"
#include "library/grid/options/special_row_options.h"
#include "library/grid/rows/data_cell_view_info.h"
#include "library/grid/rows/row_view_info.h"
#include "library/grid/rows/rows_view_info.h"
#include "library/grid/table/record_drags.h"
#include "library/grid/table/table_navigator.h"
#include "platform/system/settings_store.h"
#include "tests/library/grid/filter/filtered_grid.h"
#include "tests/library/grid/grid_walk.h"

#include <QTemporaryDir>

namespace kwv {
namespace {

class GridScrolling : public GridWalk<FilteredGrid> {
protected:
    TqvGridColumn& AnyColumn(const char* what) { return view->Column(Noted(what, Below(view->ColumnCount()))); }
    Way AnyWay(const char* what) { return Way(Noted(what, OneIn(3) ? -1 : 1)); }
    int AnyRow() { return Below(view->ViewData().RecordCount()); }

    void ChooseOptions(int seed) {
        BeginWalk(seed);
        view->StoringName = u"Walk%1"_s.arg(seed);
        const Updating update(*view);
        FillTo(40);
        TqvGridColumn& remark = AddColumn("Remark of some length", 70);
        AddColumn("More", 45);
        for (int record = 0; record < Data().RecordCount(); ++record)
            Data().SetValue(record, remark.Index(), Variant::Text(u"word "_s.repeated(Below(3) * Below(14))));
        grid->LookAndFeel().SetKind(TqvLookAndFeelKind(Noted("look", Below(4))));
        grid->LookAndFeel().SetNativeStyle(Noted("native", OneIn(5)));

        TqvGridTableOptionsView& options = view->OptionsView();
        options.SetIndicator(Noted("indicator", OneIn(2)));
        options.SetNavigator(Noted("navigator", OneIn(2)));
        options.SetHeader(Noted("header", !OneIn(5)));
        options.SetGroupByBox(Noted("box", OneIn(2)));
        options.SetFooter(Noted("footer", OneIn(2)));
        options.SetGroupFooters(TqvGridGroupFootersMode(Noted("group footers", Below(3))));
        options.SetGroupRowStyle(TqvGridGroupRowStyle(Noted("group style", Below(2))));
        options.SetGroupSummaryLayout(TqvGridGroupSummaryLayout(Noted("summary layout", Below(3))));
        options.SetGridLines(TqvGridLines(Noted("lines", Below(4))));
        options.SetRowSeparatorWidth(Noted("separator", OneIn(4) ? 3 : 0));
        options.SetDataRowHeight(Noted("row height", OneIn(3) ? 21 : 0));
        options.SetCellAutoHeight(Noted("auto height", OneIn(3)));
        options.SetColumnAutoWidth(Noted("auto width", OneIn(8)));
        view->NewItemRow().SetVisible(Noted("new-item row", OneIn(4)));
        view->FilterRow().SetVisible(Noted("filter row", OneIn(4)));
        view->OptionsSelection().SetInvertSelect(Noted("invert", OneIn(2)));
        view->OptionsSelection().SetMultiSelect(Noted("multi-select", OneIn(2)));
        view->OptionsSelection().SetCellMultiSelect(Noted("cell multi-select", OneIn(4)));
        view->OptionsBehavior().SetIncSearch(Noted("search", OneIn(2)));
        view->OptionsBehavior().SetPullFocusing(Noted("pull", OneIn(2)));
        view->OptionsBehavior().SetImmediateEditor(false);
        view->OptionsData().SetDeletingConfirmation(false);
        view->OnFilterDialogShow = [](auto&, auto*, bool& done) { done = true; };  // a drag may end on its entry
        city->Options().SetCellMerging(Noted("merging", OneIn(4)));
        if (Noted("preview", OneIn(3))) {
            view->Preview().SetColumn(&remark);
            view->Preview().SetVisible(true);
            view->Preview().SetPlace(TqvGridPreviewPlace(Below(2)));
        }
        for (TqvGridColumn* const column : {name, qty}) {
            const TqvSummaryKind kind = column == qty ? TqvSummaryKind::Sum : TqvSummaryKind::Count;
            column->Summary().SetFooterKind(kind);
            column->Summary().SetGroupFooterKind(kind);
            column->Summary().SetGroupKind(kind);
        }
        if (const int levels = Noted("levels", Below(3)); levels > 0) {
            city->SetGroupIndex(0);
            if (levels > 1)
                qty->SetGroupIndex(1);
        }
        if (OneIn(3))
            SetTiles(Noted("bitmap", Below(TqvGridTableBackgroundBitmaps::bbPreview + 1)));
    }

    void SetTiles(int part) {
        TBitmap tile(7, 11);
        tile.Canvas().FillRect({0, 0, 3, 4}, clAqua);
        view->BackgroundBitmaps().GetByIndex(part).Assign(tile);
    }

    void TakeStep() {
        TqvGridTableController& controller = Controller();
        const int first = Noted("with", Below(300)), second = Noted("and", Below(200));
        if (view->ViewData().RecordCount() == 0)
            return Filter().ClearConditions();
        if (OneIn(10))
            return TakeFilteringStep();
        if (OneIn(8))
            return TakeDraggingStep({first % Site().Width(), second / 2});
        switch (Below(23)) {
            case 0:
            case 1:
            case 2: return controller.ScrollRecords(AnyWay("rows"), 1 + first % 3);
            case 3: return controller.ScrollPage(AnyWay("page"));
            case 4:
            case 5:
            case 6: return controller.SetLeftPos(Noted("left", controller.LeftPos() + first % 120 - 50));
            case 7: return controller.SetFocusedRowIndex(Noted("focus row", controller.TopRowIndex() + first % 9));
            case 8: return AnyColumn("focus column").SetFocused(true);
            case 9: return view->ViewData().GetRecord(Noted("toggle", AnyRow())).ToggleExpanded();
            case 10: return AnyColumn("sort").SetSortOrder(TqvDataSortOrder(1 + first % 2));
            case 11: return AnyColumn("show").SetVisible(first % 3 != 0);
            case 12: return Data().SetValue(Noted("value of", first % Data().RecordCount()), qty->Index(), second % 50);
            case 13: return grid->SetBounds(0, 0, Noted("width", 40 + first), 40 + second);
            case 14: return hand.Move(Site(), Noted("mouse", first % Site().Width()), second % 60);
            case 15: return Site().InvalidateRect({Noted("dirty", first), second, first + 70, second + 70});
            case 16: return view->NavigatorButtons().Button(TqvNavigatorAction(Noted("button", first % 6))).Click();
            case 17: return Noted("restore", first % 2) ? view->RestoreFrom(store_) : view->StoreTo(store_);
            default: return TakeSelectingStep({first % Site().Width(), second % Site().Height()});
        }
    }

    void TakeSelectingStep(TPoint at) {
        constexpr const char* Keys[] = {"Shift+Down", "Shift+Up", "Shift+Right", "Shift+PgDown",
                                        "Ctrl+Down",  "Ctrl+Up",  "Left",        "Ctrl+A"};
        TqvGridTableController& controller = Controller();
        const TqvGridHitTest hit = HitAt(at.X, at.Y);
        switch (Noted("selecting", Below(8))) {
            case 0:
            case 1:
            case 2: return hand.Key(QString::fromLatin1(Keys[Noted("key", Below(int(std::size(Keys))))]));
            case 3: return controller.SetIncSearchText(controller.IncSearchText() + (OneIn(2) ? u'N' : u'1'));
            case 4: return controller.RecordDrags().SetDragHighlightedRecord(hit.Record());
            case 5:
                if (controller.SelectedRecordCount() < 3 && Data().RecordCount() > 25)
                    hand.Key(u"Del"_s);
                return;
            default:
                if (!hit.CanFocusRecordOnClick() || hit.DragKind() != TqvGridDragKind::None)
                    return;
                hand.Keys = ShiftState::fromInt(Noted("held", Below(6))) & (Shift::Shift | Shift::Ctrl);
                hand.Drag(Site(), at, at + TPoint{30, 30});
                hand.Keys = {};
        }
    }

    void TakeFilteringStep() {
        switch (Noted("filtering", Below(8))) {
            case 0: return Filter().SetActive(!Filter().Active());
            case 1: return Filter().ClearConditions();
            case 2: return view->FilterBox().SetPosition(TqvGridFilterPosition(Noted("filter box", Below(2))));
            case 3: return view->OptionsView().SetShowColumnFilterButtons(TqvGridShowItemFilterButtons(Below(2)));
            default: break;
        }
        for (int attempt = 0; attempt < 100; ++attempt) {
            const TPoint at{Below(Site().Width()), Below(Site().Height())};
            if (HitAt(at.X, at.Y).Code == TqvGridHitCode::ColumnHeader)
                hand.Move(Site(), at.X, at.Y);
            if (HitAt(at.X, at.Y).Code != TqvGridHitCode::ColumnHeaderFilterButton)
                continue;
            Click(Noted("popup at", at.X), Noted("and", at.Y));
            const TqvGridPopupListBox& list = Popup().ListBox();
            for (int count = Below(5); count > 0 && Popup().IsOpen(); --count) {
                if (const int index = Noted("tick", Below(std::min(list.Count(), 15))); list.CanCheckItem(index))
                    ClickOn(list, list.ItemRect(index));
                Controller().SetLeftPos(Noted("left", Controller().LeftPos() + Below(2) * 7));
            }
            return Popup().CloseUp();
        }
    }

    // Drags a header, or the edge of a column or of a row. The rows may scroll meanwhile.
    void TakeDraggingStep(TPoint to) {
        view->OptionsCustomize().SetDataRowSizing(true);
        view->OptionsCustomize().SetGroupRowSizing(true);
        const auto wanted = TqvGridDragKind(Noted("dragging", 1 + Below(3)));
        for (int attempt = 0; attempt < 300; ++attempt) {
            const TPoint from{wanted == TqvGridDragKind::RowSizing ? 5 : Below(Site().Width()), Below(Site().Height())};
            if (HitAt(from.X, from.Y).DragKind() != wanted)
                continue;
            hand.Move(Site(), Noted("from", from.X), Noted("and", from.Y));
            if (HitAt(from.X, from.Y).DragKind() != wanted)
                continue;  // a filter button has appeared below the mouse
            hand.Press();
            hand.Move(Site(), to.X, to.Y);
            Controller().ScrollRecords(AnyWay("rows"), Below(2));
            if (Noted("cancelled", Controller().IsDragging() && OneIn(4)))
                hand.Key(u"Esc"_s);
            return hand.Release();
        }
    }

private:
    const QTemporaryDir folder_;
    TIniStore store_{folder_.filePath(u"state.ini"_s)};
};

TEST_F(GridScrolling, ThePictureIsAlwaysAFreshOne) {
    for (const int seed : Seeds()) {
        ChooseOptions(seed);
        grid->SetBounds(0, 0, 240, 200);
        if (!OneIn(3))
            view->ViewData().ExpandAll(Recurse::Yes);
        const std::string options = trace;
        for (int step = 0; step < 25; ++step) {
            trace = options + "| ";
            Site().Update();
            const bool is_locked = Noted("locked", OneIn(8));
            if (is_locked)
                grid->BeginUpdate();
            for (int count = 1 + Below(3); count > 0; --count) {
                TakeStep();
                if (OneIn(2))
                    Site().Update();
            }
            if (is_locked)
                grid->EndUpdate();
            Popup().CloseUp();  // a press that was to drag a header may have met its filter button
            TakeMouseAway();
            ASSERT_TRUE(ShowsFreshPicture()) << "seed " << seed << ", step " << step;
        }
    }
}

TEST_F(GridScrolling, RowsThatStayInViewAreNeitherLaidOutNorPaintedAgain) {
    FillTo(1000);
    Controller().SetTopRowIndex(100);
    Settle();
    std::set<int> painted;
    view->OnCustomDrawCell = [&](auto&, TCanvas&, TqvGridTableDataCellViewInfo& cell, bool&) {
        painted.insert(cell.RecordViewInfo().GridRecord().Index());
    };
    Settle();
    painted.clear();
    const WeakLink<TqvCustomGridRecordViewInfo> staying = view->ViewData().GetRecord(105).ViewInfo();

    Controller().ScrollRecords(Way::Forward, 1);
    Settle();
    EXPECT_THAT(painted, testing::ElementsAre(112, 113));  // the one that was cut off, and the new one
    painted.clear();
    Controller().ScrollRecords(Way::Backward, 2);
    Settle();
    EXPECT_THAT(painted, testing::ElementsAre(99, 100));
    ASSERT_TRUE(staying);
    EXPECT_EQ(staying->Bounds().Top, 48 + 6 * 20);
    EXPECT_EQ(view->ViewInfo().RecordsViewInfo().Count(), 13);
}

TEST_F(GridScrolling, FollowsTheFocusedRecordUnlessSomebodyHasScrolledAwayFromIt) {
    FillTo(50);
    qty->SetSortOrder(TqvDataSortOrder::Descending);
    Data().GotoFirst();
    Settle();
    const auto come = [&](int count) {
        const Updating update(Data());
        for (; count > 0; --count)
            AddRecord(u"newest"_s, u"Xian"_s, 1000 + Data().RecordCount());
    };
    come(30);
    EXPECT_EQ(Controller().FocusedRowIndex(), 30);
    EXPECT_EQ(Controller().LastVisibleRowIndex(), 30);

    Controller().SetTopRowIndex(0);
    come(1);
    EXPECT_EQ(Controller().TopRowIndex(), 0);

    Controller().InsertOrAppend(NewRecordPlace::BeforeFocused);
    EXPECT_EQ(Controller().LastVisibleRowIndex(), 31) << "whoever begins a record types into it";
    Data().Cancel();

    city->SetGroupIndex(0);
    Data().GotoLast();
    Data().GotoFirst();
    Data().ChangeFocusedRowIndex(1);
    Settle();
    Data().ChangeExpanding(0, true, false);
    EXPECT_EQ(Controller().TopRowIndex(), 0) << "whoever opens a group looks at that";
}

TEST_F(GridScrolling, KeepsTheFocusedRowInViewWhenTheLayoutIsAskedForEarly) {
    FillTo(50);
    qty->SetSortOrder(TqvDataSortOrder::Descending);
    Data().GotoFirst();
    Settle();
    const int last = Controller().LastVisibleRowIndex();
    Data().ChangeFocusedRowIndex(last);
    Settle();
    Data().OnDataChanged = [this](auto&) { Site(); };  // before the view knows that the focused record has another row
    Data().SetValue(view->ViewData().GetRecord(49).RecordIndex(), qty->Index(), 5000);
    EXPECT_EQ(Controller().FocusedRowIndex(), last + 1);
    EXPECT_EQ(Controller().LastVisibleRowIndex(), last + 1);
}

// The handler runs for the row that comes into view, when the others have been moved already.
TEST_F(GridScrolling, TheBarFollowsDuringAnUpdateOfTheGrid) {
    FillTo(100);
    {
        const Updating lock(*grid);
        Controller().SetTopRowIndex(3);
    }
    EXPECT_EQ(Site().ScrollBar(ScrollBarKind::Vertical)->Position(), 3);
}

TEST_F(GridScrolling, AHandlerMayInterruptIt) {
    FillTo(100);
    view->OptionsView().SetIndicator(true);
    const std::function<void()> interruptions[] = {
        [] { throw std::runtime_error("no text"); },
        [&] { Controller().ScrollRecords(Way::Forward, 2); },
        [&] { Controller().SetTopRowIndex(50); },
        [&] { city->SetWidth(600); },
        [&] { Controller().SetLeftPos(30); },
        [&] { Data().DeleteRecordAt(0); },
        [&] { Release(city); },
    };
    for (const std::function<void()>& interruption : interruptions) {
        Settle();
        bool has_run = false;
        name->OnGetDisplayText = [&](auto&&...) {
            if (!std::exchange(has_run, true))
                interruption();
        };
        Guarded([&] { Controller().ScrollRecords(Way::Forward, 1); });
        EXPECT_TRUE(has_run);
        Settle();
        EXPECT_TRUE(ShowsFreshPicture()) << &interruption - interruptions;
        name->OnGetDisplayText = {};
    }
    EXPECT_THAT(std::exchange(errors, {}), testing::ElementsAre("no text"));
}

TEST_F(GridScrolling, AHandlerMayScrollDuringALayout) {
    FillTo(100);
    name->SetWidth(500);
    for (const std::function<void()>& scroll : std::initializer_list<std::function<void()>>{
             [&] { Controller().SetTopRowIndex(50); }, [&] { Controller().SetLeftPos(60); }}) {
        name->OnGetDisplayText = [&](auto&&...) { scroll(); };
        view->Changed(TqvViewChangeKind::Layout);
        Settle();
        EXPECT_TRUE(ShowsFreshPicture());
    }
    EXPECT_EQ(Controller().TopRowIndex(), 50);
    EXPECT_EQ(Controller().LeftPos(), 60);
    name->OnGetDisplayText = {};
}

TEST_F(GridScrolling, StartsFromTheLayoutThatWaits) {
    FillTo(100);
    Settle();
    name->SetWidth(90);
    Controller().SetTopRowIndex(99);
    EXPECT_EQ(Controller().TopRowIndex(), 99);  // it takes any row
    for (const int row : {99, 86}) {
        view->OptionsView().SetDataRowHeight(20);
        Controller().SetTopRowIndexChecked(99);
        Settle();
        view->OptionsView().SetDataRowHeight(10);
        view->ViewData().GetRecord(row).MakeVisible();
        EXPECT_EQ(Controller().LastVisibleRowIndex(), 99);
        EXPECT_TRUE(ShowsFreshPicture());
    }
}

TEST_F(GridScrolling, AHandlerMayDeleteTheRowsToWhichItLeads) {
    for (const int distance : {1, 50}) {
        FillTo(100);
        Settle();
        name->OnGetDisplayText = [&](auto&&...) {
            if (Data().RecordCount() > 2)
                Data().SetRecordCount(2);
        };
        Controller().ScrollRecords(Way::Forward, distance);
        Settle();
        EXPECT_EQ(Controller().TopRowIndex(), 0);
        EXPECT_TRUE(ShowsFreshPicture()) << distance;
        name->OnGetDisplayText = {};
    }
}

}  // namespace
}  // namespace kwv

// The handlers of what a table shows, and of the ways through it.
#include "library/grid/options/options_selection.h"
#include "tests/library/grid/misbehaving_handlers.h"
#include "tests/library/grid/table_events.h"

namespace kwv {

using GridHandlers = MisbehavingHandlers<>;

TEST_P(GridHandlers, MayDoSoInEveryEvent) {
    const auto prepare = [&] {
        FillTo(30);
        ShowAllParts(*view, *qty);
    };
    const auto for_each_event = [&](const auto& visit) { ForEachTableEvent(*view, *qty, visit); };
    const Steps steps = {
        [&] { view->Changed(TqvViewChangeKind::Size); },
        [&] { Click(240, 75); },
        [&] { hand.DoubleClick(Site(), 240, 95); },
        [&] { Click(240, 40); },
        [&] { hand.Key(u"Down"_s); },
        [&] { hand.Wheel(-1); },
        [&] { hand.DoubleClick(Site(), 275, 40); },
        [&] { view->OptionsSelection().SetMultiSelect(true); },
        [&] { Controller().SelectAll(); },
        [&] { Data().SetValue(0, 0, Variant::Text(u"Zed"_s)); },
        [&] { city->SetGroupIndex(0); },
        [&] { view->ViewData().ExpandAll(Recurse::Yes); },
        [&] { name->SetWidth(500); },
        [&] { Controller().SetLeftPos(200); },
        [&] { view->Preview().SetColumn(city); },
        [&] { view->Preview().SetVisible(true); },
    };
    TryEachEvent(prepare, for_each_event, steps);
}

INSTANTIATE_TEST_SUITE_P(, GridHandlers, AllMisdeeds(), NameOfMisdeed);

using BareGrid = SampleGrid;

// Each message box brings up another picture, and so would never be the last.
TEST_F(BareGrid, TellsOnceOfAHandlerThatFailsInEveryPicture) {
    bool is_last = false;
    for (int number = 0; !is_last; ++number) {
        ShowAllParts(*view, *qty);
        city->SetGroupIndex(0);
        view->ViewData().ExpandAll(Recurse::Yes);
        Settle();
        int events = 0;
        const char* failing = "";
        ForEachTableEvent(*view, *qty, [&](const char* its_name, auto& event) {
            if (events++ != number)
                return;
            failing = its_name;
            event = [](auto&&...) { throw EInvalidOperation(u"the handler has failed"_s); };
        });
        is_last = number + 1 >= events;
        for (int picture = 0; picture < 3; ++picture) {
            view->ViewInfo().MarkOutdated();
            Site().Invalidate();
            Settle();
        }
        EXPECT_LE(std::exchange(errors, {}).size(), 1U) << failing;
        Release(grid);
        MakeSample();
        errors.clear();
    }
}

TEST_F(BareGrid, WorksWithoutColumnsWithoutRecordsAndWithoutRoom) {
    const std::function<void()> strippings[] = {
        [&] { view->ClearItems(); },
        [&] { Data().SetRecordCount(0); },
        [&] { grid->SetBounds(0, 0, 1, 1); },
    };
    for (const auto& strip : strippings) {
        ShowAllParts(*view, *qty);
        city->SetGroupIndex(0);
        strip();
        for (const int y : {0, 40, 60, 290})
            hand.DoubleClick(Site(), 0, std::min(y, Site().Height() - 1));
        for (const char* const key : {"Down", "PgDown", "End", "Ctrl+End", "Right", "PgUp", "Left", "Ctrl+Home"})
            hand.Key(QString::fromLatin1(key));
        hand.Wheel(-2);
        view->BestFitItems();
        view->OptionsView().SetColumnAutoWidth(true);
        EXPECT_EQ(Site().Picture().deviceIndependentSize(), QSize(grid->Width(), grid->Height()));
        Release(grid);
        MakeSample();
    }
}

}  // namespace kwv

// Each handler may throw, or release the column, the view or the grid. The sanitizers do most of the judging.
#include "library/grid/layout/table_view_info.h"
#include "library/grid/options/options_selection.h"
#include "tests/library/grid/sample_grid.h"
#include "tests/library/grid/table_events.h"

namespace kwv {

namespace {

enum class Misdeed { Throw, ReleaseColumn, ReleaseView, ReleaseGrid, DeleteRecords };

std::string NameOf(const ::testing::TestParamInfo<Misdeed>& tested) {
    constexpr const char* Names[] = {"Throw", "ReleaseColumn", "ReleaseView", "ReleaseGrid", "DeleteRecords"};
    return Names[int(tested.param)];
}

}  // namespace

class GridHandlers : public SampleGrid, public ::testing::WithParamInterface<Misdeed> {
protected:
    static constexpr const char* Failure = "the handler has failed";

    void Misbehave() {
        switch (GetParam()) {
            case Misdeed::Throw: throw EInvalidOperation(QString::fromLatin1(Failure));
            case Misdeed::ReleaseColumn: return Release(qty);
            case Misdeed::ReleaseView: return Release(view);
            case Misdeed::ReleaseGrid: return Release(grid);
            case Misdeed::DeleteRecords: return Data().SetRecordCount(2);
        }
    }

    // What a person and a program do with a table, until the handler has been called and one step beyond.
    void UseTable(const bool& has_misbehaved) {
        const std::function<void()> steps[] = {
            [&] { view->Changed(TqvViewChangeKind::Size); },
            [&] { Click(240, 75); },
            [&] { hand.DoubleClick(Site(), 240, 95); },
            [&] { Click(240, 40); },
            [&] { hand.Key(u"Down"_qs); },
            [&] { hand.Wheel(-1); },
            [&] { hand.DoubleClick(Site(), 275, 40); },
            [&] { view->OptionsSelection().SetMultiSelect(true); },
            [&] { Controller().SelectAll(); },
            [&] { Data().SetValue(0, 0, Variant::Text(u"Zed"_qs)); },
            [&] { city->SetGroupIndex(0); },
            [&] { view->ViewData().ExpandAll(Recurse::Yes); },
            [&] { name->SetWidth(500); },
            [&] { Controller().SetLeftPos(200); },
            [&] { view->Preview().SetColumn(city); },
            [&] { view->Preview().SetVisible(true); },
        };
        const WeakLink<TqvGridTableView> alive(view);
        for (const auto& step : steps) {
            const bool is_last = has_misbehaved;
            Guarded(step);
            Settle();
            if (is_last || !alive)
                return;
        }
    }

    void ExpectUsable() {
        EXPECT_FALSE(view->IsUpdateLocked() || grid->IsChangeLocked() || view->ViewInfo().IsCalculating());
        view->Changed(TqvViewChangeKind::Size);
        Settle();
        EXPECT_EQ(HitAt(300, 5).Code, TqvGridHitCode::GroupByBox);
    }

    // Gives the event with this number the handler. Answers its name, or null when there is no such event.
    const char* Arm(int number, bool& has_misbehaved) {
        const char* armed = nullptr;
        ForEachTableEvent(*view, *qty, [&](const char* its_name, auto& event) {
            if (number-- != 0)
                return;
            armed = its_name;
            event = [this, &has_misbehaved](auto&&...) {
                if (!std::exchange(has_misbehaved, true))
                    Misbehave();
            };
        });
        return armed;
    }
};

TEST_P(GridHandlers, MayDoSoInEveryEvent) {
    for (int number = 0;; ++number) {
        FillTo(30);
        ShowAllParts(*view, *qty);
        bool has_misbehaved = false;
        const char* const event = Arm(number, has_misbehaved);
        if (!event)
            break;
        SCOPED_TRACE(event);
        const WeakLink<TqvGridControl> its_grid(grid);
        const WeakLink<TqvGridTableView> its_view(view);
        UseTable(has_misbehaved);

        EXPECT_TRUE(has_misbehaved) << "never fired";
        EXPECT_EQ(std::exchange(errors, {}), GetParam() == Misdeed::Throw ? Log{Failure} : Log{});
        if (its_view)
            ExpectUsable();
        EXPECT_FALSE(its_grid && grid->IsChangeLocked());
        Release(its_grid.Get());
        MakeSample();
    }
}

INSTANTIATE_TEST_SUITE_P(, GridHandlers,
                         ::testing::Values(Misdeed::Throw, Misdeed::ReleaseColumn, Misdeed::ReleaseView,
                                           Misdeed::ReleaseGrid, Misdeed::DeleteRecords),
                         NameOf);

using BareGrid = SampleGrid;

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
        EXPECT_EQ(Site().Picture().size(), QSize(grid->Width(), grid->Height()));
        Release(grid);
        MakeSample();
    }
}

}  // namespace kwv

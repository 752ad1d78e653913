// A handler that the details reach may throw, or release a level, a pattern, a clone or the grid. The sanitizers do
// most of the judging.
#include "library/grid/styles/table_view_styles.h"
#include "tests/library/grid/details/sample_details.h"

namespace kwv {
namespace {

enum class Victim { None, Level, InnerLevel, Pattern, Clones, Master, Grid, Records };

class DetailsHandlers : public SampleDetails, public ::testing::WithParamInterface<Victim> {
protected:
    static constexpr const char* Failure = "the handler has failed";

    void Prepare() {
        Release(grid_.Get());
        MakeSample();
        AddOrders();
        parts_ = AddLevel(*orders->Level(), u"Parts"_s).Level();
        AddLevel(*view->Level(), u"&Notes"_s);
        view->Level()->Options().SetDetailTabsPosition(TqvGridDetailTabsPosition::Top);
        view->DataController().OnDetailExpanded =
            orders->DataController().OnDetailExpanded = [](TqvCustomDataController& data, int record) {
                auto* const detail = static_cast<TqvGridTableView*>(data.GetOwner())->Details().View(record, 0);
                if (detail && detail->DataController().ItemCount() == 2)
                    detail->DataController().SetRecordCount(2);
            };
        grid_ = grid;
        alive_ = view;
        pattern_ = orders;
        level_ = orders->Level();
        has_misbehaved_ = false;
    }

    template <class Visit>
    void ForEachEvent(Visit visit) {
#define VISIT(event) visit(#event, event)
        VISIT(level_->OnGetGridView);
        VISIT(parts_->OnGetGridView);
        VISIT(level_->Styles().OnGetOwnTabStyle);
        VISIT(view->Level()->Styles().OnGetTabStyle);
        VISIT(grid->OnActiveDetailChanged);
        VISIT(grid->OnFocusedViewChanged);
        VISIT(grid->OnLayoutChanged);
        VISIT(view->OnFocusedRecordChanged);
        VISIT(Data().OnDetailExpanding);
        VISIT(Data().OnDetailCollapsed);
        VISIT(orders->DataController().OnDataChanged);
        VISIT(orders->DataController().OnSortingChanged);
        VISIT(orders->DataController().OnDetailExpanding);
        VISIT(orders->Styles().OnGetContentStyle);
        VISIT(orders->Styles().OnGetHeaderStyle);
        VISIT(orders->Column(0).OnGetDisplayText);
        VISIT(orders->OnCustomDrawCell);
        VISIT(orders->OnCanFocusRecord);
        VISIT(orders->OnFocusedRecordChanged);
        VISIT(orders->OnKeyDown);
#undef VISIT
    }

    void Misbehave() {
        switch (GetParam()) {
            case Victim::None: throw EInvalidOperation(QString::fromLatin1(Failure));
            case Victim::Level: return Release(level_.Get());
            case Victim::InnerLevel: return Release(parts_.Get());
            case Victim::Pattern: return Release(pattern_.Get());
            case Victim::Master: return Release(view);
            case Victim::Grid: return Release(grid);
            case Victim::Records: return Data().SetRecordCount(0);
            case Victim::Clones:
                for (TqvCustomGridView* const clone : std::vector(orders->Clones()))
                    Release(clone);
        }
    }

    // They are taken until the handler has misbehaved, and two beyond.
    void TakeSteps() {
        const auto key = [this](const char* its_name) {
            return [=, this] { hand.Key(QString::fromLatin1(its_name)); };
        };
        const auto sort = [this] {
            if (const TqvCustomGridView* const detail = view->Details().FindView(Li, 0); detail && detail->IsVisible())
                hand.Click(detail->Site(), 40, 8);
        };
        const std::function<void()> steps[] = {
            key("Num+*"), key("Down"),  key("Down"),  key("Down"),
            sort,         key("Alt+N"), key("Alt+O"), [this] { view->Details().Collapse(Li, Recurse::Yes); },
            key("Down"),  key("Num+*"),
        };
        int beyond = 0;
        for (const auto& step : steps) {
            if (!alive_ || (has_misbehaved_ && ++beyond > 2))
                return;
            Guarded(step);
            Settle();
        }
    }

    WeakLink<TqvGridControl> grid_{grid};
    WeakLink<TqvGridTableView> alive_, pattern_;
    WeakLink<TqvGridLevel> level_, parts_;
    bool has_misbehaved_ = false;
};

TEST_P(DetailsHandlers, MayDoTheirWorst) {
    for (int number = 0;; ++number) {
        Prepare();
        const char* armed = nullptr;
        ForEachEvent([&, left = number](const char* its_name, auto& event) mutable {
            if (left-- != 0)
                return;
            armed = its_name;
            event = [this](auto&&...) {
                if (!std::exchange(has_misbehaved_, true))
                    Misbehave();
            };
        });
        if (!armed)
            break;
        SCOPED_TRACE(armed);
        TakeSteps();
        EXPECT_TRUE(has_misbehaved_) << "never fired";
        EXPECT_EQ(std::exchange(errors, {}), GetParam() == Victim::None ? Log{Failure} : Log{});
        EXPECT_FALSE(grid_ && grid->IsChangeLocked());
        if (!alive_)
            continue;
        EXPECT_FALSE(view->IsUpdateLocked() || (pattern_ && pattern_->IsUpdateLocked()));
        EXPECT_TRUE(grid->FocusedView() && grid->FocusedView()->CanFocus());
        EXPECT_EQ(HitAt(300, 5).Code, TqvGridHitCode::GroupByBox);
    }
}

std::string NameOfVictim(const ::testing::TestParamInfo<Victim>& tested) {
    constexpr const char* Names[] = {"Throw", "Level", "InnerLevel", "Pattern", "Clones", "Master", "Grid", "Records"};
    return Names[int(tested.param)];
}

INSTANTIATE_TEST_SUITE_P(Each, DetailsHandlers,
                         ::testing::Values(Victim::None, Victim::Level, Victim::InnerLevel, Victim::Pattern,
                                           Victim::Clones, Victim::Master, Victim::Grid, Victim::Records),
                         NameOfVictim);

}  // namespace
}  // namespace kwv

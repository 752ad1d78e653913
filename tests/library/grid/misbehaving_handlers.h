// Each handler may throw, delete records, or release the column, the view or the grid. The sanitizers do most of the
// judging.
#pragma once

#include "library/grid/layout/table_view_info.h"
#include "tests/library/grid/sample_grid.h"

namespace kwv {

enum class Misdeed { Throw, ReleaseColumn, ReleaseView, ReleaseGrid, DeleteRecords, CloseEditor };

// But for closing the editor, which only a test that opens one asks for.
inline auto AllMisdeeds() {
    return ::testing::Values(Misdeed::Throw, Misdeed::ReleaseColumn, Misdeed::ReleaseView, Misdeed::ReleaseGrid,
                             Misdeed::DeleteRecords);
}

inline std::string NameOfMisdeed(const ::testing::TestParamInfo<Misdeed>& tested) {
    constexpr const char* Names[] = {"Throw",       "ReleaseColumn", "ReleaseView",
                                     "ReleaseGrid", "DeleteRecords", "CloseEditor"};
    return Names[int(tested.param)];
}

template <class Sample = SampleGrid>
class MisbehavingHandlers : public Sample, public ::testing::WithParamInterface<Misdeed> {
protected:
    using Steps = std::vector<std::function<void()>>;

    // Each event gets a new sample, which `prepare` sets up, and a handler that misbehaves once. The steps are taken
    // until it has, and one beyond. `for_each_event(visit)` calls `visit(name, event)` for all of them.
    template <class ForEachEvent>
    void TryEachEvent(const std::function<void()>& prepare, const ForEachEvent& for_each_event, const Steps& steps) {
        for (int number = 0;; ++number) {
            prepare();
            this->view->ViewInfo();  // laid out without the handler
            const char* const event = Arm(number, for_each_event);
            if (!event)
                break;
            SCOPED_TRACE(event);
            const WeakLink<TqvGridControl> its_grid(this->grid);
            const WeakLink<TqvGridTableView> its_view(this->view);
            Take(steps);

            EXPECT_TRUE(has_misbehaved_) << "never fired";
            EXPECT_EQ(std::exchange(this->errors, {}), GetParam() == Misdeed::Throw ? Log{Failure} : Log{});
            if (its_view)
                ExpectUsable();
            EXPECT_FALSE(its_grid && its_grid->IsChangeLocked());
            Release(its_grid.Get());
            this->MakeSample();
        }
    }

private:
    static constexpr const char* Failure = "the handler has failed";

    // Answers the name of the event with this number, or null when there is none.
    template <class ForEachEvent>
    const char* Arm(int number, const ForEachEvent& for_each_event) {
        const char* armed = nullptr;
        has_misbehaved_ = true;  // not yet: a new handler is called for the layout that it brings
        for_each_event([&](const char* its_name, auto& event) {
            if (number-- != 0)
                return;
            armed = its_name;
            event = [this](auto&&...) {
                if (!std::exchange(has_misbehaved_, true))
                    Misbehave();
            };
        });
        Settle();
        has_misbehaved_ = false;
        return armed;
    }

    void Misbehave() {
        switch (GetParam()) {
            case Misdeed::Throw: throw EInvalidOperation(QString::fromLatin1(Failure));
            case Misdeed::ReleaseColumn: return Release(this->qty);
            case Misdeed::ReleaseView: return Release(this->view);
            case Misdeed::ReleaseGrid: return Release(this->grid);
            case Misdeed::DeleteRecords: return this->Data().SetRecordCount(2);
            case Misdeed::CloseEditor: return this->Controller().SetEditingItem(nullptr);
        }
    }

    void Take(const Steps& steps) {
        const WeakLink<TqvGridTableView> alive(this->view);
        for (const auto& step : steps) {
            const bool is_last = has_misbehaved_;
            Guarded(step);
            Settle();
            if (is_last || !alive)
                return;
        }
    }

    void ExpectUsable() {
        TqvGridTableView& used = *this->view;
        EXPECT_FALSE(used.IsUpdateLocked() || this->grid->IsChangeLocked() || used.ViewInfo().IsCalculating());
        used.Changed(TqvViewChangeKind::Size);
        Settle();
        EXPECT_EQ(this->HitAt(300, 5).Code, TqvGridHitCode::GroupByBox);
    }

    bool has_misbehaved_ = false;
};

}  // namespace kwv

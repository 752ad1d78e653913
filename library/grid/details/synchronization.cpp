#include "library/grid/details/synchronization.h"

#include "library/grid/control/grid_control.h"
#include "library/grid/view/grid_options.h"
#include "library/grid/view/grid_view.h"
#include "platform/base/change_lock.h"
#include "platform/base/scope.h"

namespace kwv {

namespace {

void WithChangesLocked(TqvGridControl* grid, const std::function<void()>& work) {
    if (!grid)
        return work();
    const Updating lock(*grid);
    work();
}

}  // namespace

bool GridSynchronizer::IsOn() const { return pattern_ ? pattern_->Synchronizer().is_on_ : is_on_; }

// A view without a level may yet become a pattern.
void GridSynchronizer::SetOn(bool value) {
    if (pattern_ || (view_.Level() && !view_.IsPattern()) || is_on_ == value)
        return;
    is_on_ = value;
    has_news_ = false;
    Changed();
    HandlerChanged();
}

bool GridSynchronizer::IsAtWork() const {
    return (pattern_ || !clones_.empty()) && (IsOn() || view_.IsDesigning()) && !view_.IsDestroying();
}

// --- coming and going

void GridSynchronizer::BecomeCloneOf(TqvCustomGridView& pattern, TqvGridControl& grid,
                                     const std::function<void()>& bind) {
    pattern_ = &pattern;
    pattern.Synchronizer().clones_.push_back(&view_);
    view_.Transient = true;
    view_.SetDesigning(pattern.IsDesigning());
    view_.SetControl(&grid);
    TakeOverQuietly(bind);
}

void GridSynchronizer::Leave() {
    if (TqvCustomGridView* const pattern = std::exchange(pattern_, nullptr))
        std::erase(pattern->Synchronizer().clones_, &view_);
    while (!clones_.empty()) {
        TqvCustomGridView& last = *clones_.back();
        Release(&last);
        last.Synchronizer().Leave();  // one whose own Release has led here is still there
    }
}

// --- giving

void GridSynchronizer::Changed() {
    if (!IsAtWork() || is_spreading_ || is_taking_over_ || is_stale_)
        return;
    has_news_ = true;
    if (!view_.IsUpdateLocked())
        Spread();
}

void GridSynchronizer::HandlerChanged() {
    TqvCustomGridView& pattern = pattern_ ? *pattern_ : view_;
    GridSynchronizer& all = pattern.Synchronizer();
    if (!IsAtWork() || is_taking_over_ || all.is_spreading_handlers_)
        return;
    const InScope spreading(all.is_spreading_handlers_, true);
    if (pattern_)
        pattern.AssignEvents(view_);
    const std::vector<TqvCustomGridView*> clones = all.clones_;
    for (TqvCustomGridView* const clone : clones)
        clone->AssignEvents(pattern);
}

void GridSynchronizer::UpdateEnding() {
    if (has_news_)
        Spread();
}

// What is being changed in the pattern itself comes first.
void GridSynchronizer::Spread() {
    has_news_ = false;
    if (!IsAtWork() || (pattern_ && pattern_->Synchronizer().has_news_))
        return;
    WithChangesLocked(view_.Control(), [this] {
        const InScope spreading(is_spreading_, true);
        if (!pattern_)
            return SpreadToClones();
        GridSynchronizer& of_pattern = pattern_->Synchronizer();
        if (of_pattern.is_spreading_ || of_pattern.is_taking_over_)
            return;
        of_pattern.TakeOver(view_);
        const InScope passing_on(of_pattern.is_spreading_, true);
        of_pattern.SpreadToClones();
    });
}

// All are marked first, so that a handler that throws in one leaves the others to catch up.
void GridSynchronizer::SpreadToClones() {
    std::vector<TqvCustomGridView*> behind;
    for (TqvCustomGridView* const clone : clones_)
        if (GridSynchronizer& other = clone->Synchronizer(); !other.is_spreading_ && !other.is_taking_over_) {
            other.is_stale_ = true;
            behind.push_back(clone);
        }
    for (TqvCustomGridView* const clone : behind)
        clone->Synchronizer().Follow();
}

// --- taking

void GridSynchronizer::Follow() {
    if (!pattern_ || view_.IsDestroying())
        return;
    if (view_.IsVisible() || view_.Focused() || !view_.OptionsBehavior().PostponedSynchronization())
        TakeOver(*pattern_);
    else
        view_.PostSizeChange();  // its master counts on a height that may be another now
}

void GridSynchronizer::CatchUp() {
    if (is_stale_ && pattern_ && !is_taking_over_ && !view_.IsDestroying())
        TakeOverQuietly();
}

void GridSynchronizer::TakeOver(const TqvCustomGridView& source, const std::function<void()>& then) {
    const InScope taking_over(is_taking_over_, true);
    is_stale_ = has_news_ = false;
    const Updating update(view_);
    view_.Assign(source);
    if (then && !view_.IsReleased())
        then();
}

void GridSynchronizer::TakeOverQuietly(const std::function<void()>& then) {
    const InScope quiet(is_quiet_, true);
    WithChangesLocked(view_.Control(), [&] {
        TakeOver(*pattern_, then);
        if (TqvGridControl* const grid = view_.Control())
            grid->DropChangesOf(view_);
    });
}

}  // namespace kwv

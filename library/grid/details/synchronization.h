// Keeps the details of one level alike. The view on the level is a pattern, and each record shows a clone of it.
//
//     clone  ──settings, handlers──▶  pattern  ──settings, handlers──▶  all other clones
//
// Settings go at the end of the update that has changed them. A clone that is out of view is only marked as stale: it
// catches up when it is next shown or asked for, and until then what is changed in it goes nowhere. Handlers go to all
// at once, since also the data of a clone out of view call them. Records never spread.
#pragma once

#include <functional>
#include <vector>

namespace kwv {

class TqvCustomGridView;
class TqvGridControl;

class GridSynchronizer {
public:
    explicit GridSynchronizer(TqvCustomGridView& view) : view_(view) {}

    // Null unless the view is a clone.
    TqvCustomGridView* Pattern() const { return pattern_; }
    const std::vector<TqvCustomGridView*>& Clones() const { return clones_; }
    // A clone answers for its pattern.
    bool IsOn() const;
    void SetOn(bool value);

    // Makes a new view a clone. `bind` then gives it its place, in the same update.
    void BecomeCloneOf(TqvCustomGridView& pattern, TqvGridControl& grid, const std::function<void()>& bind);
    // Called when the view ends. A pattern releases its clones.
    void Leave();

    // Called when a setting of the view may have changed.
    void Changed();
    // Called when an event of the view, or of a part of it, has been given another handler.
    void HandlerChanged();
    // One of these is called at the end of the view's outermost update.
    void UpdateEnding();
    void UpdateCancelled() { has_news_ = false; }

    // Whether the view is given its settings and handlers just before its master lays it out.
    bool IsTakingOverQuietly() const { return is_quiet_; }
    bool IsStale() const { return is_stale_; }
    void CatchUp();

private:
    bool IsAtWork() const;
    void Spread();
    void SpreadToClones();
    void Follow();
    void TakeOver(const TqvCustomGridView& source, const std::function<void()>& then = {});
    // What the view posts meanwhile is dropped: its master is about to lay it out anyway.
    void TakeOverQuietly(const std::function<void()>& then = {});

    TqvCustomGridView& view_;
    TqvCustomGridView* pattern_ = nullptr;
    std::vector<TqvCustomGridView*> clones_;
    bool is_on_ = true;
    // It has changes that the others haven't got yet, or the other way round.
    bool has_news_ = false, is_stale_ = false;
    bool is_spreading_ = false, is_taking_over_ = false, is_quiet_ = false;
    // Of a pattern: its clones are given its handlers.
    bool is_spreading_handlers_ = false;
};

}  // namespace kwv

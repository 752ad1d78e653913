// How a parent places its children: along its edges in the order top, bottom, left, right, then what fills the rest;
// and those that are only anchored, by how far they stood from its edges.
#include "platform/base/scope.h"
#include "platform/windows/window.h"

namespace kwv {

namespace {

// Those that are hidden show while their form is designed.
bool TakesRoom(const TControl& child) { return child.Visible() || child.Parent()->Is(ComponentState::Designing); }

// Grows from the edge inwards.
int DistanceFromEdge(Align edge, const TRect& place) {
    switch (edge) {
        case Align::Top: return place.Top;
        case Align::Bottom: return -place.Bottom;
        case Align::Left: return place.Left;
        case Align::Right: return -place.Right;
        default: return 0;
    }
}

}  // namespace

void TControl::SetAlign(kwv::Align value) {
    if (std::exchange(align_, value) == value)
        return;
    RememberPlace();
    RequestAlign();
}

void TControl::SetAnchors(kwv::Anchors value) {
    anchors_ = value;
    if (align_ == kwv::Align::None)
        RememberPlace();
}

// Anchors are reckoned from here, however often the parent is resized in between: so nothing is lost to rounding, nor
// when the parent becomes very small for a while.
void TControl::RememberPlace() {
    anchored_bounds_ = BoundsRect();
    const TRect client = parent_ ? parent_->ClientRect() : TRect{};
    anchored_in_ = {client.Width(), client.Height()};
    place_at_edge_.reset();
}

void TControl::RequestAlign() {
    if (parent_)
        parent_->AlignChild(*this);
}

void TWinControl::Realign() { AlignAround(nullptr); }

void TWinControl::AlignChild(TControl& child) {
    if (child.Align() != kwv::Align::None)
        AlignAround(&child);
}

void TWinControl::LoadingFailed() {
    TControl::LoadingFailed();
    Realign();
}

// Children that move while they are aligned ask for nothing. While a form is loading all stand where they were stored:
// what fills the rest would take the place of those that follow, and its own children would be anchored in that.
void TWinControl::AlignAround(TControl* child) {
    if (aligning_ || Is(ComponentState::Loading) || Is(ComponentState::Destroying))
        return;
    if (alignments_.IsLocked())
        return alignments_.Changed();
    aligning_ = true;
    const AtScopeEnd aligned([this] { aligning_ = false; });
    TRect area = ClientRect();
    AlignControls(child, area);
}

void TWinControl::AlignControls(TControl* control, TRect& area) {
    AdjustClientRect(area);
    for (const auto align :
         {kwv::Align::Top, kwv::Align::Bottom, kwv::Align::Left, kwv::Align::Right, kwv::Align::Client}) {
        int distance = DistanceFromEdge(align, area);
        for (const WeakLink<TControl>& child : AlignedTo(align, control)) {
            if (child && child->Parent() == this && TakesRoom(*child))
                PlaceAligned(*child, area);
            if (!child || child->Parent() != this || child->Align() != align || align == kwv::Align::Client)
                continue;
            const bool lies = align == kwv::Align::Top || align == kwv::Align::Bottom;
            child->place_at_edge_ = distance;
            distance += std::max(lies ? child->Height() : child->Width(), 1);
        }
    }
    std::vector<WeakLink<TControl>> anchored;
    std::ranges::copy_if(controls_, std::back_inserter(anchored),
                         [](const TControl* child) { return child->Align() == kwv::Align::None; });
    for (const auto& child : anchored)
        if (child && child->Align() == kwv::Align::None && child->Parent() == this)
            FollowAnchors(*child);
}

// Those at one edge, the outermost first. Whoever is hidden keeps its place among them, and so does who is only sized.
// Of two at the same place the one that has just moved goes first.
std::vector<WeakLink<TControl>> TWinControl::AlignedTo(kwv::Align align, const TControl* moved) const {
    std::vector<TControl*> row, newcomers;
    for (TControl* const child : controls_)
        if (child->Align() == align && (align != kwv::Align::Client || TakesRoom(*child)))
            (child->place_at_edge_ ? row : newcomers).push_back(child);
    const auto distance = [align](const TControl* child) { return DistanceFromEdge(align, child->BoundsRect()); };
    std::ranges::stable_sort(row, {}, &TControl::place_at_edge_);
    std::ranges::stable_sort(newcomers, {}, distance);
    for (TControl* const child : newcomers) {
        const bool goes_first = child == moved || !TakesRoom(*child);
        const int limit = distance(child) + (goes_first ? 0 : 1);
        const auto is_behind = [&](const TControl* other) { return TakesRoom(*other) && distance(other) >= limit; };
        row.insert(std::ranges::find_if(row, is_behind), child);
    }
    return {row.begin(), row.end()};
}

// Takes its strip from the area. Limits of size may leave it larger or smaller than its strip.
void TWinControl::PlaceAligned(TControl& child, TRect& area) {
    const WeakLink<TControl> placed(child);
    const int width = std::max(area.Width(), 0), height = std::max(area.Height(), 0);
    switch (child.Align()) {
        case kwv::Align::Top:
            child.SetBounds(area.Left, area.Top, width, child.Height());
            if (placed)
                area.Top += child.Height();
            return;
        case kwv::Align::Bottom:
            child.SetBounds(area.Left, area.Bottom - child.Height(), width, child.Height());
            if (placed)  // its height may follow its width
                child.SetTop(area.Bottom - child.Height());
            if (placed)
                area.Bottom -= child.Height();
            return;
        case kwv::Align::Left:
            child.SetBounds(area.Left, area.Top, child.Width(), height);
            if (placed)
                area.Left += child.Width();
            return;
        case kwv::Align::Right:
            child.SetBounds(area.Right - child.Width(), area.Top, child.Width(), height);
            if (placed)
                area.Right -= child.Width();
            return;
        case kwv::Align::Client: return child.SetBounds(area.Left, area.Top, width, height);
        default: return;
    }
}

void TWinControl::FollowAnchors(TControl& child) {
    const TRect client = ClientRect();
    const int wider = client.Width() - child.anchored_in_.Width;
    const int higher = client.Height() - child.anchored_in_.Height;
    const auto follow = [](int first, int last, int grown, bool holds_first, bool holds_last) {
        if (holds_first)
            return std::pair(first, holds_last ? std::max(last + grown, first) : last);
        const int moved = holds_last ? grown : grown / 2;
        return std::pair(first + moved, last + moved);
    };
    const kwv::Anchors anchors = child.Anchors();
    const TRect& place = child.anchored_bounds_;
    const auto [left, right] =
        follow(place.Left, place.Right, wider, anchors.testFlag(Anchor::Left), anchors.testFlag(Anchor::Right));
    const auto [top, bottom] =
        follow(place.Top, place.Bottom, higher, anchors.testFlag(Anchor::Top), anchors.testFlag(Anchor::Bottom));
    child.SetBounds(left, top, right - left, bottom - top);
}

}  // namespace kwv

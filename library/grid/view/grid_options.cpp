#include "library/grid/view/grid_options.h"

#include "library/grid/view/grid_styles.h"
#include "library/grid/view/grid_view.h"
#include "library/grid/view/site.h"
#include "platform/base/change_lock.h"
#include "platform/objects/class_info.h"

namespace kwv {

const ClassInfo& TqvCustomGridOptions::Info() {
    static const ClassInfo info("TqvCustomGridOptions", &TPersistent::Info());
    return info;
}

TPersistent* TqvCustomGridOptions::GetOwner() const { return &view_; }

void TqvCustomGridOptions::Assign(const TPersistent& source) {
    if (!dynamic_cast<const TqvCustomGridOptions*>(&source))
        return TPersistent::Assign(source);
    const Updating update(view_);
    CopyProperties(source, *this);
}

void TqvCustomGridOptions::Changed(TqvViewChangeKind kind) { view_.Changed(kind); }

const TqvCustomLookAndFeelPainter& TqvCustomGridOptions::LookAndFeelPainter() const {
    return view_.LookAndFeelPainter();
}

bool TqvCustomGridOptions::IsLoading() const { return view_.IsLoading(); }

// --- bitmaps

const ClassInfo& TqvCustomGridBackgroundBitmaps::Info() {
    using T = TqvCustomGridBackgroundBitmaps;
    static const ClassInfo info = Describe<T>("TqvCustomGridBackgroundBitmaps", TqvCustomGridOptions::Info())
                                      .Object("Background", &T::Background);
    return info;
}

TBitmap& TqvCustomGridBackgroundBitmaps::GetByIndex(int index) {
    const auto [entry, is_new] = bitmaps_.try_emplace(index);
    if (is_new)
        entry->second.OnChange = [this](TPersistent&) { Changed(TqvViewChangeKind::Layout); };
    return entry->second;
}

const TBitmap* TqvCustomGridBackgroundBitmaps::GetBitmap(int index) const {
    const auto own = bitmaps_.find(index);
    return own != bitmaps_.end() && !own->second.IsEmpty() ? &own->second : GetDefaultBitmap(index);
}

int TqvCustomGridBackgroundBitmaps::GetBitmapStyleIndex(int index) const {
    return index == bbBackground ? TqvCustomGridViewStyles::vsBackground : -1;
}

const TBitmap* TqvCustomGridBackgroundBitmaps::GetDefaultBitmap(int index) const {
    const int style = GetBitmapStyleIndex(index);
    return style < 0 ? nullptr : GridView().Styles().GetAssignedBitmap(style);
}

// --- behaviour and view

const ClassInfo& TqvCustomGridOptionsBehavior::Info() {
    using T = TqvCustomGridOptionsBehavior;
    static const ClassInfo info =
        Describe<T>("TqvCustomGridOptionsBehavior", TqvCustomGridOptions::Info())
            .Property("PostponedSynchronization", &T::PostponedSynchronization, &T::SetPostponedSynchronization, true);
    return info;
}

bool TqvCustomGridOptionsBehavior::PostponedSynchronization() const {
    return GridView().PatternGridView().OptionsBehavior().postponed_synchronization_;
}

const ClassInfo& TqvCustomGridOptionsView::Info() {
    using T = TqvCustomGridOptionsView;
    static const ClassInfo info = Describe<T>("TqvCustomGridOptionsView", TqvCustomGridOptions::Info())
                                      .Property("ScrollBars", &T::ScrollBars, &T::SetScrollBars, ScrollStyle::Both);
    return info;
}

ScrollStyle TqvCustomGridOptionsView::ScrollBars() const { return GridView().Site().ScrollBars(); }

void TqvCustomGridOptionsView::SetScrollBars(ScrollStyle value) {
    if (ScrollBars() == value)
        return;
    GridView().Site().SetScrollBars(value);
    Changed(TqvViewChangeKind::Layout);
}

}  // namespace kwv

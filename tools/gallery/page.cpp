#include "tools/gallery/page.h"

#include "platform/controls/label.h"

namespace kwv {

namespace {

constexpr int Margin = 12, Gap = 10, ColumnGap = 24;

}  // namespace

void GalleryPage::BeginColumn() {
    left_ += std::exchange(column_width_, 0) + ColumnGap;
    top_ = 0;
}

void GalleryPage::Place(TControl& control, const char* heading, int width, int height) {
    auto* const label = Create<TLabel>(&on_);
    label->SetParent(&on_);
    label->SetCaption(QString::fromUtf8(heading));
    const int above = *heading ? Gap + label->Height() + 2 : 4;  // without one it belongs to the control before
    if (top_ + above + height > on_.ClientRect().Bottom - Margin)
        BeginColumn();
    label->SetBounds(left_, top_ + Gap, label->Width(), label->Height());
    control.SetParent(&on_);
    control.SetBounds(left_, top_ + above, width, height);
    top_ = control.BoundsRect().Bottom;
    column_width_ = std::max({column_width_, width, label->Width()});
}

}  // namespace kwv

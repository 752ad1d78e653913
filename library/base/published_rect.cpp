#include "library/base/published_rect.h"

#include "platform/objects/class_info.h"

namespace kwv {

const ClassInfo& TqvRect::Info() {
    static const ClassInfo info = Describe<TqvRect>("TqvRect", TPersistent::Info())
                                      .Property("Left", &TqvRect::Left, &TqvRect::SetLeft, 0)
                                      .Property("Top", &TqvRect::Top, &TqvRect::SetTop, 0)
                                      .Property("Right", &TqvRect::Right, &TqvRect::SetRight, 0)
                                      .Property("Bottom", &TqvRect::Bottom, &TqvRect::SetBottom, 0)
                                      .Event("OnChange", &TqvRect::OnChange);
    return info;
}

void TqvRect::Assign(const TPersistent& source) {
    if (const auto* const other = dynamic_cast<const TqvRect*>(&source))
        SetRect(other->rect_);
}

void TqvRect::SetRect(const TRect& value) {
    TRect adjusted = value;
    AdjustNewRect(adjusted);
    if (rect_ == adjusted)
        return;
    rect_ = adjusted;
    OnChange(*this);
}

}  // namespace kwv

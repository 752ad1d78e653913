// The scroll bars at the edges of a control. What they are to show is worked out for both before either changes.
#pragma once

#include "library/foundation/controls/scroll_bar.h"

namespace kwv {

// What a control asks of one of its bars.
struct ScrollBarInfo {
    int Min = 0, Max = 0, Step = 1, Page = 0, Position = 0;
    bool MayShow = true;
    bool MayHide = true;  // false: when all is seen, the bar stays and is disabled
};

class TqvControlScrollBar : public TqvScrollBar {
public:
    explicit TqvControlScrollBar(TComponent* owner = nullptr);

    struct State {
        ScrollBarValues Values;
        int SmallChange = 1, LargeChange = 1;
        bool Enabled = true, Visible = false;
        bool MayHide = true;
    } Next;  // what it will be
    void Prepare(const ScrollBarInfo& info);
    void Keep();  // it won't hide, whatever was asked
    void Apply();
    int TimesShown = 0;  // by the update of the control that is under way

protected:
    void Dispatch(TMessage& message) override;
    virtual void FocusParent();  // before a press
};

}  // namespace kwv

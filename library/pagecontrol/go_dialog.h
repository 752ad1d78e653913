// The menu behind the go button of a tab control. It lists the tabs that can be chosen, also those that are scrolled
// out of the row.
#pragma once

#include "platform/windows/menu.h"

namespace kwv {

class TqvCustomTabControl;

enum class GoDialogOrder { AsShown, Sorted };

class TqvPCGoDialog : public TPopupMenu {
public:
    TqvPCGoDialog(TComponent* owner, TqvCustomTabControl& control);

    // Shows the menu below the go button, and returns when it has closed.
    void Execute(GoDialogOrder order);

    // Fires after Execute has returned.
    Event<int /*tab_index*/> OnTabClick;

private:
    void FillItems(GoDialogOrder order);

    TqvCustomTabControl& control_;
};

}  // namespace kwv

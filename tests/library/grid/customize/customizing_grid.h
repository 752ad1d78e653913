// The sample with its customization form and its quick popup at hand.
#pragma once

#include "library/editors/set/checks/check_list_box.h"
#include "library/grid/customize/customization_form.h"
#include "library/grid/customize/customization_popup.h"
#include "library/grid/customize/items_list_box.h"
#include "tests/library/grid/drags/dragging_grid.h"

namespace kwv {

class CustomizingGrid : public DraggingGrid {
protected:
    static TPoint MiddleOf(const TRect& rect) { return {(rect.Left + rect.Right) / 2, (rect.Top + rect.Bottom) / 2}; }

    // --- the form

    static constexpr TPoint OnForm{300, 200};

    void OpenForm() {
        Controller().SetCustomization(true);
        SettleActive();
    }
    TqvCustomGridTableCustomizationForm& Form() const {
        return dynamic_cast<TqvCustomGridTableCustomizationForm&>(*Controller().CustomizationForm());
    }
    // The middle of an entry of its list, in the view.
    TPoint OnEntry(int index) const {
        const TqvCustomGridItemsListBox& list = Form().ItemsListBox();
        return Site().ScreenToClient(list.ClientToScreen(MiddleOf(list.ItemRect(index))));
    }

    // --- the popup

    void OpenPopup() {
        Customize().SetColumnsQuickCustomization(true);
        MoveTo({7, InHeader});  // only a button that has turned hot opens it
        Click(5, InHeader);
        SettleActive();
    }
    TqvCustomGridCustomizationPopup& Popup() const { return Controller().GetItemsCustomizationPopup(); }
    TqvCheckListBox& Checks() const { return Popup().CheckListBox(); }
    void Tick(int index) {
        const TqvCustomInnerCheckListBox& inner = Checks().InnerCheckListBox();
        hand.Click(inner.ClientToScreen(MiddleOf(inner.GetCheckRect(index))));
    }
    // A point on the caption of an entry, so far below its top, in the view.
    TPoint OnCaption(int index, int down) const {
        const TRect entry = Checks().ItemRect(index);
        return Site().ScreenToClient(Checks().ClientToScreen({entry.Left + 24, entry.Top + down}));
    }
};

}  // namespace kwv

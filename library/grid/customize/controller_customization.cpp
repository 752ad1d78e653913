// How the controllers open and close the customization form and the quick popup.
#include "library/grid/control/grid_control.h"
#include "library/grid/customize/customization_form.h"
#include "library/grid/customize/customization_popup.h"
#include "library/grid/layout/table_view_info.h"
#include "library/grid/table/table_controller.h"
#include "library/grid/table/table_view.h"
#include "library/grid/view/site.h"
#include "platform/base/finally.h"
#include "platform/windows/title_bar.h"
#include "platform/windows/work_area.h"

namespace kwv {

// --- the form

// Showing and ending a window moves the focus, and a handler of that may switch back.
void TqvCustomGridController::SetCustomization(bool value) {
    const TqvCustomGridView& view = GridView();
    if (value == Customization() || (value && (view.IsDestroying() || view.IsPattern() || !Site().HandleAllocated())))
        return;
    if (value) {
        customization_form_ = CreateCustomizationForm();
        const TRect place = GetCustomizationFormBounds();  // the corner of the grid may be beyond the screen's edge
        customization_form_->SetBounds(MoveRectIntoWorkArea(place, place.TopLeft()));
        customization_form_->Show();
    } else {
        TqvCustomGridCustomizationForm* const form = std::exchange(customization_form_, nullptr);
        TryFinally([this] { Site().FinishDragAndDrop(false); }, [form] { Release(form); });
    }
    if (!view.IsReleased() && Control())
        Control()->SendNotifications(TqvGridNotificationKind::Customization);
    if (!view.IsReleased())
        GridView().DoCustomization();
}

TqvCustomGridCustomizationForm* TqvCustomGridController::CreateCustomizationForm() {
    return Create<TqvCustomGridCustomizationForm>(&Site(), *this);
}

TRect TqvCustomGridController::GetCustomizationFormBounds() const {
    const TRect client = Site().GetClientBounds();
    const TPoint corner = Site().ClientToScreen({client.Right, client.Bottom});
    const TSize size = GetCustomizationFormDefaultSize();
    return {corner.X - size.Width, corner.Y - size.Height, corner.X, corner.Y};
}

bool TqvCustomGridController::IsCustomizationFormAt(TPoint at) const {
    if (!customization_form_ || !customization_form_->Visible())
        return false;
    TRect window = customization_form_->BoundsRect();
    window.Top -= TitleBarHeight(*customization_form_);
    return window.Contains(Site().ClientToScreen(at));
}

void TqvCustomGridController::RefreshCustomizationForm() {
    if (customization_form_)
        customization_form_->RefreshData();
}

void TqvCustomGridController::RefreshCustomizationFormData() {
    if (customization_form_)
        customization_form_->RefreshItemLists();
}

TqvCustomGridCustomizationForm* TqvGridTableController::CreateCustomizationForm() {
    return Create<TqvGridTableCustomizationForm>(&Site(), *this);
}

// Its title bar must not cover the header either. That will be as high as the one of the view's window.
TRect TqvGridTableController::GetCustomizationFormBounds() const {
    const TRect bounds = TqvCustomGridTableController::GetCustomizationFormBounds();
    const int header_bottom = Site().ClientToScreen({0, ViewInfo().GetClientBounds().Top}).Y;
    TCustomForm* const window = GetParentForm(&Site());
    return bounds.MovedBy(0, std::max(header_bottom + (window ? TitleBarHeight(*window) : 0) - bounds.Top, 0));
}

// --- the popup

TqvCustomGridItemsCustomizationPopup& TqvCustomGridTableController::GetItemsCustomizationPopup() {
    if (!items_popup_)
        items_popup_ = CreateItemsCustomizationPopup();
    return *items_popup_;
}

TqvCustomGridItemsCustomizationPopup* TqvCustomGridTableController::FindItemsCustomizationPopup() const {
    return items_popup_.Get();
}

TqvCustomGridItemsCustomizationPopup* TqvCustomGridTableController::CreateItemsCustomizationPopup() {
    return Create<TqvCustomGridItemsCustomizationPopup>(&Site(), GridView());
}

TqvCustomGridItemsCustomizationPopup* TqvGridTableController::CreateItemsCustomizationPopup() {
    return Create<TqvGridColumnsCustomizationPopup>(&Site(), GridView());
}

}  // namespace kwv

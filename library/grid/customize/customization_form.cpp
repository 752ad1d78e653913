#include "library/grid/customize/customization_form.h"

#include "library/grid/control/grid_control.h"
#include "library/grid/customize/items_list_box.h"
#include "library/grid/options/options_customize.h"
#include "library/grid/table/table_view.h"
#include "library/grid/view/grid_controller.h"
#include "library/grid/view/grid_strings.h"
#include "library/grid/view/site.h"
#include "library/pagecontrol/page_control.h"
#include "platform/drawing/text.h"
#include "platform/windows/desk.h"

namespace kwv {

// --- every view's

TqvCustomGridCustomizationForm::TqvCustomGridCustomizationForm(TComponent* owner, TqvCustomGridController& controller)
    : TForm(owner), controller_(controller) {
    Transient = true;
}

TqvCustomGridView& TqvCustomGridCustomizationForm::GridView() const { return controller_.GridView(); }

void TqvCustomGridCustomizationForm::Initialize() {
    TForm::Initialize();
    SetBorderStyle(kwv::BorderStyle::SizeableToolWindow);
    SetBorderIcons(BorderIcon::SystemMenu);
    SetOwnerForm(GetParentForm(&controller_.Site()));
    if (const TqvGridControl* const grid = controller_.Control())
        SetFont(grid->Font());
    CreateControls();
    UpdateTexts();
    texts_ = LibraryTextsChanged().Add([this] { UpdateTexts(); });
}

void TqvCustomGridCustomizationForm::UpdateTexts() { SetCaption(GridString("sqvGridCustomizationFormCaption")); }

void TqvCustomGridCustomizationForm::BeforeDestruction() {
    texts_.Stop();
    visibility_timer_.SetEnabled(false);
    TForm::BeforeDestruction();
    if (controller_.CustomizationForm() == this)
        Guarded([this] { controller_.SetCustomization(false); });
}

void TqvCustomGridCustomizationForm::CreateControls() {
    page_control_ = Create<TqvPageControl>(this);
    page_control_->Focusable = false;
    page_control_->SetHotTrack(true);
    page_control_->LookAndFeel().SetMaster(GridView().LookAndFeel());
    page_control_->SetParent(this);
    page_control_->SetBounds(GetPageControlBounds());
    page_control_->SetAnchors(Anchor::Left | Anchor::Top | Anchor::Right | Anchor::Bottom);
    InitPageControl();
}

TRect TqvCustomGridCustomizationForm::GetContentBounds() const {
    const int margin = FontHeight(Font()) / 6;
    return ClientRect().Inflated(-margin, -margin);
}

TqvTabSheet& TqvCustomGridCustomizationForm::CreateTabSheet(const QString& caption, bool is_tab_visible) {
    TqvTabSheet& page = *Create<TqvTabSheet>(this);
    page.SetCaption(caption);
    page.SetTabVisible(is_tab_visible);
    page.SetPageControl(page_control_);
    return page;
}

void TqvCustomGridCustomizationForm::ActivatePage(TqvTabSheet& page) {
    if (page.TabVisible())
        page_control_->SetActivePage(&page);
}

// --- following the view, which hears nothing when a window around it is hidden

void TqvCustomGridCustomizationForm::DoShow() {
    constexpr int Interval = 100;
    visibility_timer_.SetInterval(Interval);
    visibility_timer_.SetOnTimer([this](TPersistent&) { CheckVisibility(); });
    TForm::DoShow();
}

// Whoever hides it has closed it. It ends when the handlers of its window have returned.
void TqvCustomGridCustomizationForm::DoHide() {
    if (!is_put_aside_)
        Desk::Get().PostWork([self = WeakLink<TCustomForm>(this)] { Release(self.Get()); });
    TForm::DoHide();
}

void TqvCustomGridCustomizationForm::CheckVisibility() {
    TCustomForm* const window = GetParentForm(&controller_.Site());
    if (window && window->IsMinimized()) {
        is_put_aside_ = true;
        Hide();
    } else if (!controller_.Site().IsWindowVisible() || (window && window->IsHiddenByHost())) {
        controller_.SetCustomization(false);
    } else if (std::exchange(is_put_aside_, false)) {
        const WeakLink<TCustomForm> active(Desk::Get().ActiveForm());
        Show();
        if (active)
            active->Show();  // which gives it the keys back
    }
}

// --- that of a view with items

void TqvCustomGridTableCustomizationForm::InitPageControl() {
    TqvCustomGridCustomizationForm::InitPageControl();
    items_page_ = &CreateTabSheet({}, IsItemsPageVisible());
}

void TqvCustomGridTableCustomizationForm::UpdateTexts() {
    TqvCustomGridCustomizationForm::UpdateTexts();
    items_page_->SetCaption(CaptionOfItemsPage());
}

void TqvCustomGridTableCustomizationForm::CreateControls() {
    TqvCustomGridCustomizationForm::CreateControls();
    items_list_box_ = CreateItemsListBox();
    items_list_box_->SetAlign(kwv::Align::Client);
    items_list_box_->SetParent(items_page_);
    items_list_box_->UpdateItems();
}

bool TqvCustomGridTableCustomizationForm::IsItemsPageVisible() const {
    return static_cast<TqvCustomGridTableView&>(GridView()).OptionsCustomize().AllowItemMoving();
}

void TqvCustomGridTableCustomizationForm::RefreshData() {
    TqvCustomGridCustomizationForm::RefreshData();
    items_page_->SetTabVisible(IsItemsPageVisible());
    if (!PageControl().ActivePage())
        ActivatePage(*items_page_);
    items_list_box_->UpdateItems();
}

// --- that of the table view

TqvCustomGridItemsListBox* TqvGridTableCustomizationForm::CreateItemsListBox() {
    return Create<TqvGridTableColumnsListBox>(this, static_cast<TqvGridTableView&>(GridView()));
}

QString TqvGridTableCustomizationForm::CaptionOfItemsPage() const {
    return GridString("sqvGridCustomizationFormColumnsPageCaption");
}

}  // namespace kwv

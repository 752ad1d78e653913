// The tool window of a view in which a person finds what is hidden, to drag it back. The controller opens it:
//
//     view.Controller().SetCustomization(true);
//
// It ends when it is closed, and when its view is no longer to be seen.
#pragma once

#include "platform/base/listeners.h"
#include "platform/windows/form.h"
#include "platform/windows/timer.h"

namespace kwv {

class TqvCustomGridController;
class TqvCustomGridItemsListBox;
class TqvCustomGridView;
class TqvPageControl;
class TqvTabSheet;

class TqvCustomGridCustomizationForm : public TForm {
public:
    TqvCustomGridCustomizationForm(TComponent* owner, TqvCustomGridController& controller);

    TqvCustomGridController& Controller() const { return controller_; }
    TqvCustomGridView& GridView() const;
    TqvPageControl& PageControl() const { return *page_control_; }
    // Nothing while the page has no tab.
    void ActivatePage(TqvTabSheet& page);
    // Called at the end of each update of the view. A descendant brings its pages up to date.
    virtual void RefreshData() {}
    // Called after that when records have changed, for lists that depend on them.
    virtual void RefreshItemLists() {}

protected:
    // Makes the page control, and then calls InitPageControl, in which a descendant makes its pages.
    virtual void CreateControls();
    virtual void InitPageControl() {}
    TqvTabSheet& CreateTabSheet(const QString& caption, bool is_tab_visible);
    // The client area without a margin that grows with the font.
    virtual TRect GetContentBounds() const;
    virtual TRect GetPageControlBounds() const { return GetContentBounds(); }
    // Called at the beginning, and whenever library texts may read differently.
    virtual void UpdateTexts();

    void Initialize() override;
    void BeforeDestruction() override;
    void DoShow() override;
    void DoHide() override;

private:
    void CheckVisibility();

    TqvCustomGridController& controller_;
    TqvPageControl* page_control_ = nullptr;
    TTimer visibility_timer_{this};
    Listening texts_;
    // It is hidden only because the window of its view is minimized.
    bool is_put_aside_ = false;
};

// It has a page with the hidden items.
class TqvCustomGridTableCustomizationForm : public TqvCustomGridCustomizationForm {
public:
    using TqvCustomGridCustomizationForm::TqvCustomGridCustomizationForm;

    TqvTabSheet& ItemsPage() const { return *items_page_; }
    TqvCustomGridItemsListBox& ItemsListBox() const { return *items_list_box_; }
    void RefreshData() override;

protected:
    // The form is its owner.
    virtual TqvCustomGridItemsListBox* CreateItemsListBox() = 0;
    virtual QString CaptionOfItemsPage() const = 0;
    // The page is of use only while items can be moved.
    virtual bool IsItemsPageVisible() const;

    void CreateControls() override;
    void InitPageControl() override;
    void UpdateTexts() override;

private:
    TqvTabSheet* items_page_ = nullptr;
    TqvCustomGridItemsListBox* items_list_box_ = nullptr;
};

// Its items are columns.
class TqvGridTableCustomizationForm : public TqvCustomGridTableCustomizationForm {
public:
    using TqvCustomGridTableCustomizationForm::TqvCustomGridTableCustomizationForm;

protected:
    TqvCustomGridItemsListBox* CreateItemsListBox() override;
    QString CaptionOfItemsPage() const override;
};

}  // namespace kwv

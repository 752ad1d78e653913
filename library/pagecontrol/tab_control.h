// A strip of tabs on any side of a page area, in one row that scrolls or in several.
//
//     auto* tabs = Create<TqvTabControl>(form);
//     tabs->SetParent(form);
//     tabs->Tabs().SetLines({"&Day", "&Week", "&Month"});
//     tabs->OnChange = [=](TPersistent&) { ShowPeriod(tabs->TabIndex()); };
//
// The control holds the settings. From them and its painter's measures it has a layout made (tab_layout.h); the painter
// reads both, and mouse and keys (tab_input.h) change the settings.
#pragma once

#include "library/foundation/controls/control.h"
#include "library/pagecontrol/tab_images.h"
#include "library/pagecontrol/tab_layout.h"
#include "library/pagecontrol/tab_slants.h"
#include "library/pagecontrol/tabs.h"
#include "platform/drawing/alignment.h"

namespace kwv {

class TabInput;
class TqvPCCustomPainter;
class TqvPCGoDialog;

using TqvTabChangingEvent = Event<TPersistent&, bool& /*allow_change*/>;
using TqvPCCanCloseEvent = Event<TPersistent&, bool& /*can_close*/>;
using TqvDrawTabEvent = Event<TqvCustomTabControl&, TCanvas&, TqvTab&, bool& /*default_draw*/>;
using TqvDrawTabExEvent = Event<TqvCustomTabControl&, TqvTab&, TFont&>;
using TqvGetTabImageEvent = Event<TPersistent&, int /*tab_index*/, int& /*image_index*/>;

class TqvCustomTabControl : public TqvControl {
public:
    static constexpr TqvPCOptions DefaultOptions = TqvPCOption::AlwaysShowGoDialogButton | TqvPCOption::Gradient |
                                                   TqvPCOption::GradientClientArea | TqvPCOption::RedrawOnResize;

    explicit TqvCustomTabControl(TComponent* owner = nullptr);
    ~TqvCustomTabControl() override;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    // --- the tabs
    const TqvTabs& Tabs() const { return tabs_; }
    TqvTab& VisibleTab(int visible_index) const { return tabs_.GetVisibleTab(visible_index); }
    int VisibleTabCount() const { return tabs_.VisibleTabCount(); }
    // The index of the current tab, or −1. Setting it asks OnChanging, scrolls the tab into view and fires OnChange;
    // an index that isn't there is ignored.
    int TabIndex() const { return tab_index_; }
    void SetTabIndex(int value);
    // Makes the first tab current whose caption has this accelerator, and answers whether there was one.
    virtual bool SelectTabByAccelerator(QChar key);
    // Whether Ctrl+click selects further tabs, in the styles whose tabs are buttons.
    bool MultiSelect = false;
    // The tab at a point of the client area, or −1.
    int IndexOfTabAt(int x, int y) const;
    int VisibleIndexOfTabAt(int x, int y) const;

    // While they are locked, and while the control is loading, the events around a change of tab or page don't fire.
    void LockChangeEvents() { ++change_locks_; }
    void UnlockChangeEvents() { change_locks_ = std::max(change_locks_ - 1, 0); }
    bool ChangeEventsLocked() const { return change_locks_ > 0 || Is(ComponentState::Loading); }

    // --- how they look
    // A number under which no style is registered is ignored. A style that can't rotate its tabs switches Rotate off.
    TqvPCStyleID Style() const { return style_; }
    void SetStyle(TqvPCStyleID value);
    TqvPCOptions Options() const { return options_; }
    void SetOptions(TqvPCOptions value);
    bool Has(TqvPCOption option) const { return options_.testFlag(option); }
    // The look of tabs that stand inside another control, as those of a grid's levels do.
    bool EmbeddedLook() const { return embedded_look_; }
    void SetEmbeddedLook(bool value) { SetLaidOut(embedded_look_, value); }
    bool HideTabs() const { return hide_tabs_; }
    void SetHideTabs(bool value) { SetLaidOut(hide_tabs_, value); }
    bool HotTrack() const { return hot_track_; }
    void SetHotTrack(bool value);
    TCustomImageList* Images() const { return images_.BaseImages(); }
    void SetImages(TCustomImageList* value) { images_.SetBaseImages(value); }
    // The pixels that stay free on each side of an image.
    int ImageBorder() const { return image_border_; }
    void SetImageBorder(int value);
    bool OwnerDraw() const { return owner_draw_; }
    void SetOwnerDraw(bool value);
    bool ShowFrame() const { return show_frame_; }
    void SetShowFrame(bool value) { SetLaidOut(show_frame_, value); }
    const TqvTabSlants& TabSlants() const { return tab_slants_; }
    TqvTabSlants& TabSlants() { return tab_slants_; }
    Alignment RotatedCaptionAlignment() const { return rotated_caption_alignment_; }
    void SetRotatedCaptionAlignment(Alignment value) { SetLaidOut(rotated_caption_alignment_, value); }

    // --- where they lie
    TqvTabPosition TabPosition() const { return tab_position_; }
    void SetTabPosition(TqvTabPosition value) { SetLaidOut(tab_position_, value); }
    TqvPCNavigatorPosition NavigatorPosition() const { return navigator_position_; }
    void SetNavigatorPosition(TqvPCNavigatorPosition value) { SetLaidOut(navigator_position_, value); }
    bool MultiLine() const { return multi_line_; }
    void SetMultiLine(bool value) { SetLaidOut(multi_line_, value); }
    // Whether the tabs of several rows keep their widths, where they would otherwise be stretched to fill the rows.
    bool RaggedRight() const { return ragged_right_; }
    void SetRaggedRight(bool value) { SetLaidOut(ragged_right_, value); }
    // Whether the captions stand across their row. Raises EqkException in a style that can't do that.
    bool Rotate() const { return rotate_; }
    void SetRotate(bool value);
    // Whether the rows between the current tab and the page go to the other side of the page.
    bool ScrollOpposite() const { return scroll_opposite_; }
    void SetScrollOpposite(bool value) { SetLaidOut(scroll_opposite_, value); }
    // With 0, each of these three sizes follows from the tabs' content.
    int TabWidth() const { return tab_width_; }
    void SetTabWidth(int value) { SetLaidOut(tab_width_, std::clamp(value, -LargestTab, LargestTab)); }
    int TabHeight() const { return tab_height_; }
    void SetTabHeight(int value) { SetLaidOut(tab_height_, std::clamp(value, -LargestTab, LargestTab)); }
    int MaxRotatedTabWidth() const { return max_rotated_tab_width_; }
    void SetMaxRotatedTabWidth(int value) { SetLaidOut(max_rotated_tab_width_, std::max(value, 0)); }
    // The visible indexes at the ends of a single row. It can't be scrolled so far that room stays unused.
    int FirstShownTab() const { return first_shown_tab_; }
    void SetFirstShownTab(int value) { SetLaidOut(first_shown_tab_, value); }
    int LastShownTab() const { return layout_.Shown.Last; }
    int RowCount() const { return layout_.RowCount; }
    // The page area, in which children are aligned.
    TRect CalcDisplayRect() const;
    // The width, or with tabs at a side the height, at which one row would show all tabs. Needs no parent.
    int CalcSizeToFitTabs();

    // --- focus
    bool Focusable = true;
    bool CanFocus() const override { return Focusable && TqvControl::CanFocus(); }

    // --- what painters read. Tabs are named by their visible index, and −1 is none.
    const TqvPCCustomPainter& TabPainter() const { return *painter_; }
    const TabLayout& Layout() const { return layout_; }
    TabOrientation Orientation() const { return {tab_position_, rotate_, Has(TqvPCOption::TopToBottomText)}; }
    TabRange GetShownRange() const;
    // Whether ScrollOpposite has sent rows to the other side of the page.
    bool HasOppositeRows() const;
    // The text width of the widest tab's caption, while the tabs are rotated.
    int WidestRotatedCaption() const { return widest_rotated_caption_; }
    // The tab at TabIndex; in place of a hidden one its visible neighbour.
    int MainTab() const { return tab_index_ < 0 ? -1 : tabs_.NearestVisibleIndex(tab_index_); }
    int HotTab() const;
    int PressedTab() const;
    // The tab that the arrow keys have moved to, in styles whose tabs are buttons.
    int FocusedTab() const;
    TqvPCNavigatorButtonState NavigatorButtonState(TqvPCNavigatorButton button) const;
    const TqvPCImageList& ImageSource() const { return images_; }
    // The font and colour of a tab's caption, as PrepareTabFont makes them.
    TFont TabFont(TqvTab& tab) const;
    // The caption as a tab and the menu of tabs show it: "&" marks a letter.
    virtual QString TabText(const TqvTab& tab) const { return tab.Caption(); }
    // The image that the tab of this index shows, after OnGetImageIndex; −1 when there is no such image.
    virtual int GetTabImageIndex(int index) const;
    // The control that shows the current page, and the page of the tab of this index. Null where there are no pages.
    virtual TControl* GetActivePageControl() const { return nullptr; }
    virtual TControl* GetTabPage(int /*index*/) const { return nullptr; }
    // Called by the painter after it has painted a tab.
    virtual void TabContentPainted(TCanvas&, TqvTab&, const TabContentData&) {}

    // Fires before another tab becomes the current one.
    TqvTabChangingEvent OnChanging;
    // Fires after another tab has become the current one, and after the current one was closed.
    TNotifyEvent OnChange;
    // Fires when the close button was clicked.
    TqvPCCanCloseEvent OnCanClose;
    // With OwnerDraw, fires for each tab that is painted. Who paints the tab clears the flag.
    TqvDrawTabEvent OnDrawTab;
    // May change the font of a tab. Fires whenever its caption is measured or painted.
    TqvDrawTabExEvent OnDrawTabEx;
    // May give a tab another image. Fires whenever the tab is measured or painted.
    TqvGetTabImageEvent OnGetImageIndex;
    void HandlerChanged() override;

    void DefineProperties(ExtraEntries& entries) override;

protected:
    class ChangeEventsLock;

    TqvTabs& WritableTabs() { return tabs_; }
    // Leaves the control without a current tab. Nobody is asked or told.
    void ForgetTabIndex() { tab_index_ = -1; }

    // --- the steps of a change of tab
    virtual bool IsTabSelectable(int index) const;
    // Whether a hidden tab can't be the current one. Hiding the current tab then selects its neighbour.
    virtual bool CurrentTabMustBeVisible() const { return false; }
    virtual bool CanChangeTab(int new_index);
    virtual void NotifyChange();

    // --- what a person does
    // Called when the left button was pressed and released on the same tab.
    virtual void DoTabClick(int /*visible_index*/, ShiftState) {}
    // Answers whether the key is one that moves among the tabs.
    virtual bool HandleNavigationKey(int key, ShiftState shift);
    virtual bool CanCloseTab();
    virtual void CloseActiveTab();
    // Shows the menu of the go button, and returns when it has closed. The tab that was chosen comes afterwards.
    virtual void ShowGoDialog();
    virtual void GoDialogTabClick(int tab_index) { SetTabIndex(tab_index); }

    // Makes the font of a tab's caption out of the control's own.
    virtual void PrepareTabFont(TqvTab& tab, TFont& font) const;
    virtual void ImagesChanged() { LayoutChanged(); }
    // Measures and places the tabs anew, aligns the children and repaints.
    virtual void LayoutChanged();

    void Initialize() override;
    void Loaded() override;
    void InitControl() override { LayoutChanged(); }
    void Resize() override;
    void ChangeScale(int multiplier, int divisor) override;
    void AdjustClientRect(TRect& rect) const override;
    void FontChanged() override;
    void FocusChanged() override;
    void EnabledChanged() override;
    void LookAndFeelChanged(TqvLookAndFeelValues changed) override;
    bool HasScrollBars() const override { return false; }
    bool NeedsRedrawOnResize() const override;
    void EraseBackground(TCanvas&) override {}
    void Paint(TCanvas& canvas) override;

    void Dispatch(TMessage& message) override;
    void KeyDown(int& key, ShiftState shift) override;
    bool CanFocusOnClickAt(TPoint at) const override;
    void MouseDown(MouseButton button, ShiftState shift, int x, int y) override;
    void MouseMove(ShiftState shift, int x, int y) override;
    void MouseUp(MouseButton button, ShiftState shift, int x, int y) override;
    void MouseEnter(TControl* child) override;
    void MouseLeave(TControl* child) override;
    bool DoMouseWheel(ShiftState shift, int delta, TPoint screen) override;
    void CancelMouseOperations() override;

private:
    // They call the operations above and below; none of them touches a field.
    friend class TabInput;
    friend class TqvTab;
    friend class TqvTabs;

    static constexpr int LargestTab = 32767;

    template <class Value>
    void SetLaidOut(Value& field, Value value) {
        if (std::exchange(field, value) != value)
            LayoutChanged();
    }
    bool HasAnotherTab() const;
    bool TurnsPagesAroundFocus(int key, ShiftState shift);
    void FirstTabAdded();
    void CurrentTabHidden();
    void TabChanged(const TqvTab& tab, TabChange change);
    void ScrollTabIntoView(int visible_index);
    void InstallPainter();
    TabLayoutSettings MeasureTabs();
    void MakeLayout();

    TqvTabs tabs_{*this};
    int tab_index_ = -1;
    int change_locks_ = 0;

    TqvPCStyleID style_ = 0;
    TqvPCOptions options_ = DefaultOptions;
    TqvTabPosition tab_position_ = TqvTabPosition::Top;
    TqvPCNavigatorPosition navigator_position_ = TqvPCNavigatorPosition::RightTop;
    Alignment rotated_caption_alignment_ = Alignment::Center;
    TqvTabSlants tab_slants_{this};
    TqvPCImageList images_;
    int image_border_ = 0;
    int tab_width_ = 0;
    int tab_height_ = 0;
    int max_rotated_tab_width_ = 0;
    int first_shown_tab_ = -1;
    bool embedded_look_ = false;
    bool hide_tabs_ = false;
    bool hot_track_ = false;
    bool multi_line_ = false;
    bool owner_draw_ = false;
    bool ragged_right_ = false;
    bool rotate_ = false;
    bool scroll_opposite_ = false;
    bool show_frame_ = false;

    std::shared_ptr<TqvPCCustomPainter> painter_;  // shared with whoever is in a call to it: a handler may set Style
    std::unique_ptr<TabInput> input_;
    TqvPCGoDialog* go_dialog_ = nullptr;  // made when it is first needed

    TabLayout layout_;
    int widest_rotated_caption_ = 0;
    WeakLink<TqvTab> tab_to_reveal_;  // for the next layout
    bool is_laying_out_ = false;
    // The page area as a stored form has it, so that children find their places before there is a layout.
    TRect stored_client_rect_;
    bool has_stored_client_rect_ = false;
};

// Locks the change events for a scope.
class TqvCustomTabControl::ChangeEventsLock {
public:
    explicit ChangeEventsLock(TqvCustomTabControl& control) : control_(control) { control_.LockChangeEvents(); }
    ~ChangeEventsLock() { control_.UnlockChangeEvents(); }
    ChangeEventsLock(const ChangeEventsLock&) = delete;
    ChangeEventsLock& operator=(const ChangeEventsLock&) = delete;

private:
    TqvCustomTabControl& control_;
};

// Tabs without pages: the application fills the list, and shows in the page area what belongs to the current tab.
class TqvTabControl : public TqvCustomTabControl {
public:
    using TqvCustomTabControl::TqvCustomTabControl;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    using TqvCustomTabControl::Tabs;
    TqvTabs& Tabs() { return WritableTabs(); }
};

}  // namespace kwv

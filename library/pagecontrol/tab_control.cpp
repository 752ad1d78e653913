// How a tab becomes the current one, how a style is chosen, and how the layout is kept up to date.
#include "library/pagecontrol/tab_control.h"

#include "library/pagecontrol/go_dialog.h"
#include "library/pagecontrol/page_control_strings.h"
#include "library/pagecontrol/painters/tab_painter.h"
#include "library/pagecontrol/tab_input.h"
#include "platform/base/finally.h"
#include "platform/base/scope.h"
#include "platform/drawing/text.h"
#include "platform/windows/desk.h"
#include "platform/windows/post_call.h"

namespace kwv {

TqvCustomTabControl::TqvCustomTabControl(TComponent* owner)
    : TqvControl(owner), input_(std::make_unique<TabInput>(*this)) {
    TControl::Style = {.Opaque = true, .ParentBackground = true, .AcceptsControls = true, .SetCaption = false};
    SetKeys(DLGC_WANTARROWS);
    SetBounds(0, 0, 289, 193);
}

TqvCustomTabControl::~TqvCustomTabControl() = default;

void TqvCustomTabControl::Initialize() {
    TqvControl::Initialize();
    tab_slants_.OnChange = [this](TPersistent&) { LayoutChanged(); };
    images_.OnChange = [this] { ImagesChanged(); };
    OnDrawTab.SetOwner(*this);
    OnDrawTabEx.SetOwner(*this);
    OnGetImageIndex.SetOwner(*this);
    InstallPainter();
}

// The handler is first called when the program has come to rest, so that setting it never throws.
void TqvCustomTabControl::HandlerChanged() { PostCall(*this, &TqvCustomTabControl::LayoutChanged); }

// --- The current tab. The handlers are asked first; then the index changes, the layout follows, and they are told,
// also when the layout has failed: whoever follows the current tab must not stay behind.

void TqvCustomTabControl::SetTabIndex(int value) {
    if (Is(ComponentState::Loading)) {
        tab_index_ = value;
        return;
    }
    if (value < -1 || value >= tabs_.Count())
        return;
    if (value >= 0 && CurrentTabMustBeVisible() && !tabs_[value].Visible())
        value = -1;
    if (value == tab_index_)
        return;

    const WeakLink<TqvTab> tab(value >= 0 ? &tabs_[value] : nullptr);
    if (!CanChangeTab(value) || IsReleased() || (value >= 0 && !tab))
        return;
    for (int index = 0; index < tabs_.Count(); ++index)
        tabs_[index].SetSelected(false);
    input_->ForgetFocusedTab();
    tab_index_ = tab ? tab->Index() : -1;
    TryFinally([this] { ScrollTabIntoView(MainTab()); }, [this] { NotifyChange(); });
}

bool TqvCustomTabControl::CanChangeTab(int) {
    bool allow_change = true;
    if (!ChangeEventsLocked())
        OnChanging(*this, allow_change);
    return allow_change;
}

void TqvCustomTabControl::NotifyChange() {
    if (!ChangeEventsLocked())
        OnChange(*this);
}

void TqvCustomTabControl::FirstTabAdded() {
    if (tab_index_ == -1 && !Is(ComponentState::Loading))
        tab_index_ = 0;
}

void TqvCustomTabControl::CurrentTabHidden() {
    if (CurrentTabMustBeVisible() && MainTab() >= 0)
        SetTabIndex(VisibleTab(MainTab()).Index());
}

bool TqvCustomTabControl::IsTabSelectable(int index) const {
    return tabs_[index].Visible() && tabs_[index].IsEnabledInEffect();
}

// Accelerators work wherever the control could have the focus, also when it isn't Focusable.
bool TqvCustomTabControl::SelectTabByAccelerator(QChar key) {
    for (int index = 0; index < tabs_.Count(); ++index) {
        if (IsAccelerator(key, TabText(tabs_[index])) && IsTabSelectable(index) && TqvControl::CanFocus()) {
            SetTabIndex(index);
            return true;
        }
    }
    return false;
}

bool TqvCustomTabControl::CanCloseTab() {
    bool can_close = true;
    OnCanClose(*this, can_close);
    return can_close;
}

void TqvCustomTabControl::CloseActiveTab() {
    tabs_.Delete(tab_index_);
    NotifyChange();
}

void TqvCustomTabControl::ShowGoDialog() {
    if (!go_dialog_) {
        go_dialog_ = Create<TqvPCGoDialog>(this, *this);
        go_dialog_->OnTabClick = [this](int tab_index) { GoDialogTabClick(tab_index); };
    }
    go_dialog_->Execute(Has(TqvPCOption::Sort) ? GoDialogOrder::Sorted : GoDialogOrder::AsShown);
}

// --- settings

void TqvCustomTabControl::SetStyle(TqvPCStyleID value) {
    const TqvPCPaintersFactory* const factory = GetPCPaintersFactory();
    if (value != 0 && !(factory && factory->FindPainterClassByID(value)))
        return;
    style_ = value;
    InstallPainter();
}

// A style that was unregistered meanwhile keeps its painter. So do all of them when the control outlives the library.
void TqvCustomTabControl::InstallPainter() {
    if (painter_ && !GetPCPaintersFactory())
        return;
    const TqvPCPaintersFactory without_styles;
    const TqvPCPaintersFactory& factory = GetPCPaintersFactory() ? *GetPCPaintersFactory() : without_styles;
    TqvPCStyleID id = style_ != 0 ? style_ : factory.FindStyleIDForLookAndFeel(LookAndFeel());
    if (id == -1)
        id = factory.GetDefaultStyleID(LookAndFeel());
    const TqvPCPainterClass* const painter_class = factory.FindPainterClassByID(id);
    if (!painter_class || (painter_ && &painter_->PainterClass() == painter_class))
        return;

    painter_ = factory.GetPainterInstance(painter_class, *this);
    rotate_ = rotate_ && painter_class->CanRotateTabs;
    LayoutChanged();
    InvalidateWithChildren();
}

void TqvCustomTabControl::LookAndFeelChanged(TqvLookAndFeelValues changed) {
    TqvControl::LookAndFeelChanged(changed);
    InstallPainter();
    LayoutChanged();
    InvalidateWithChildren();
}

void TqvCustomTabControl::SetOptions(TqvPCOptions value) {
    constexpr TqvPCOptions ReadWhenNeeded = TqvPCOption::RedrawOnResize | TqvPCOption::Sort;
    constexpr TqvPCOptions OnlyPainted = TqvPCOption::UsePageColorForTab;
    const TqvPCOptions changed = std::exchange(options_, value) ^ value;
    if (changed & ~(ReadWhenNeeded | OnlyPainted))
        LayoutChanged();
    else if (changed & OnlyPainted)
        Invalidate();
}

void TqvCustomTabControl::SetRotate(bool value) {
    if (const TqvPCPainterClass& style = painter_->PainterClass(); value && !style.CanRotateTabs)
        throw EqkException(FillIn(PageControlString("sqvPCAllowRotateError"), QString::fromUtf8(style.StyleName)));
    SetLaidOut(rotate_, value);
}

void TqvCustomTabControl::SetHotTrack(bool value) {
    hot_track_ = value;
    input_->TrackPointer();
}

void TqvCustomTabControl::SetImageBorder(int value) {
    if (value >= 0)
        SetLaidOut(image_border_, std::min(value, LargestTab));
}

void TqvCustomTabControl::SetOwnerDraw(bool value) {
    if (std::exchange(owner_draw_, value) != value)
        Invalidate();
}

// --- the layout

void TqvCustomTabControl::LayoutChanged() {
    if (!painter_ || is_laying_out_ || Is(ComponentState::Loading) || Is(ComponentState::Destroying))
        return;
    tabs_.Hold([this] { MakeLayout(); });
    Invalidate();
    Realign();
    input_->LayoutChanged();  // only now the page has left what the tabs have taken from it
}

void TqvCustomTabControl::MakeLayout() {
    const InScope laying_out(is_laying_out_, true);
    const std::shared_ptr<TqvPCCustomPainter> painter = painter_;
    tab_index_ = std::clamp(tab_index_, -1, tabs_.Count() - 1);
    if (max_rotated_tab_width_ > 0)
        max_rotated_tab_width_ = std::max(max_rotated_tab_width_, painter->GetMinTabWidth(nullptr));

    TabLayoutSettings settings = MeasureTabs();
    if (const WeakLink<TqvTab> tab = std::exchange(tab_to_reveal_, {}))
        settings.TabToReveal = tab->VisibleIndex();
    layout_ = LayOutTabs(settings);
    first_shown_tab_ = layout_.Shown.IsEmpty() ? -1 : layout_.Shown.First;
    widest_rotated_caption_ = layout_.WidestTab < 0 ? 0 : painter->MeasureCaption(VisibleTab(layout_.WidestTab));
}

// The tabs must be held, from here until the settings have been used.
TabLayoutSettings TqvCustomTabControl::MeasureTabs() {
    const std::shared_ptr<TqvPCCustomPainter> painter = painter_;
    layout_.TabHeight = painter->MeasureTabHeight();
    std::vector<int> widths(VisibleTabCount());
    for (int tab = 0; tab < VisibleTabCount(); ++tab)
        widths[tab] = painter->MeasureTabWidth(VisibleTab(tab));
    return {
        .Orientation = Orientation(),
        .Options = options_,
        .MultiLine = multi_line_,
        .RaggedRight = ragged_right_,
        .ScrollOpposite = scroll_opposite_,
        .MovesMainTabRowToPage = painter->PainterClass().MovesMainTabRowToPage,
        .MaxRotatedTabWidth = max_rotated_tab_width_,
        .MainTab = MainTab(),
        .FirstShownTab = first_shown_tab_,
        .TabWidths = std::move(widths),
        .TabHeight = layout_.TabHeight,
        .Spacing = painter->GetTabSpacing(),
        .MinTabWidth = [this, painter](int tab) { return painter->GetMinTabWidth(&VisibleTab(tab)); },
        .TabsArea = [painter](TqvPCNavigatorButtons buttons) { return painter->CalculateTabsArea(buttons); },
    };
}

int TqvCustomTabControl::CalcSizeToFitTabs() {
    if (VisibleTabCount() == 0)
        return 0;
    int missing = 0;
    tabs_.Hold([&] { missing = MissingRowLength(MeasureTabs()); });
    return (Orientation().AreRowsVertical() ? Height() : Width()) + missing;
}

// With −1 the row stays where it is.
void TqvCustomTabControl::ScrollTabIntoView(int visible_index) {
    tab_to_reveal_ = visible_index >= 0 ? &VisibleTab(visible_index) : nullptr;
    LayoutChanged();
}

void TqvCustomTabControl::TabChanged(const TqvTab& tab, TabChange change) {
    if (change == TabChange::Layout)
        return LayoutChanged();
    painter_->RepaintTab(tab, change);
    if (change == TabChange::Enabled)
        input_->TrackPointer();
}

void TqvCustomTabControl::Resize() {
    LayoutChanged();
    TqvControl::Resize();
}

void TqvCustomTabControl::FontChanged() {
    TqvControl::FontChanged();
    LayoutChanged();
}

TRect TqvCustomTabControl::CalcDisplayRect() const { return painter_ ? painter_->GetDisplayRect() : ClientRect(); }

void TqvCustomTabControl::AdjustClientRect(TRect& rect) const {
    if (!Is(ComponentState::Loading))
        rect = CalcDisplayRect();
    else if (has_stored_client_rect_)
        rect = stored_client_rect_;
}

// During an update the layout may know more tabs than there still are.
TabRange TqvCustomTabControl::GetShownRange() const {
    return {layout_.Shown.First, std::min(layout_.Shown.Last, VisibleTabCount() - 1)};
}

bool TqvCustomTabControl::HasOppositeRows() const {
    return layout_.NearRowCount != (Orientation().IsOnFarSide() ? 0 : layout_.RowCount);
}

int TqvCustomTabControl::VisibleIndexOfTabAt(int x, int y) const {
    const TabRange shown = hide_tabs_ ? TabRange{} : GetShownRange();
    for (int index = shown.First; index <= shown.Last; ++index)
        if (const TqvTab& tab = VisibleTab(index);
            tab.GetShownRect().Contains({x, y}) && painter_->IsTabHit(tab, {x, y}))
            return index;
    return -1;
}

int TqvCustomTabControl::IndexOfTabAt(int x, int y) const {
    const int visible_index = VisibleIndexOfTabAt(x, y);
    return visible_index < 0 ? -1 : VisibleTab(visible_index).Index();
}

// --- painting

void TqvCustomTabControl::Paint(TCanvas& canvas) {
    if (Is(ComponentState::Destroying))
        return;
    const SavedState saved(canvas);
    tabs_.Hold([&canvas, painter = painter_] { painter->Paint(canvas); });
}

bool TqvCustomTabControl::NeedsRedrawOnResize() const {
    return Has(TqvPCOption::RedrawOnResize) && painter_ && painter_->NeedsRedrawOnResize();
}

TFont TqvCustomTabControl::TabFont(TqvTab& tab) const {
    TFont font = Font();
    PrepareTabFont(tab, font);
    return font;
}

void TqvCustomTabControl::PrepareTabFont(TqvTab& tab, TFont& font) const {
    font.Color = painter_->GetTabTextColor(tab);
    if (tab.Index() >= 0)
        OnDrawTabEx(tab.TabControl(), tab, font);
}

int TqvCustomTabControl::GetTabImageIndex(int index) const {
    if (index < 0 || index >= tabs_.Count())
        return -1;
    int image_index = tabs_[index].ImageIndex();
    OnGetImageIndex(tabs_.TabControl(), index, image_index);
    return image_index >= 0 && image_index < images_.Count() && images_.GetImageSize().Width > 0 ? image_index : -1;
}

void TqvCustomTabControl::FocusChanged() {
    TqvControl::FocusChanged();
    if (!Is(ComponentState::Destroying) && MainTab() >= 0)
        TabChanged(VisibleTab(MainTab()), TabChange::Focus);
}

// --- mouse and keys

int TqvCustomTabControl::HotTab() const { return input_->HotTab(); }
int TqvCustomTabControl::PressedTab() const { return input_->PressedTab(); }
int TqvCustomTabControl::FocusedTab() const { return input_->FocusedTab(); }

TqvPCNavigatorButtonState TqvCustomTabControl::NavigatorButtonState(TqvPCNavigatorButton button) const {
    return input_->Navigator().StateOf(button);
}

bool TqvCustomTabControl::HasAnotherTab() const {
    for (int index = 0; index < tabs_.Count(); ++index)
        if (index != tab_index_ && IsTabSelectable(index))
            return true;
    return false;
}

// Whether the tabs around the focus have used the key. Where pages stand inside a page, the inner ones turn, unless
// there is but one.
bool TqvCustomTabControl::TurnsPagesAroundFocus(int key, ShiftState shift) {
    bool is_used = false;
    for (TWinControl* around = Desk::Get().Focus(); ContainsControl(around); around = around->Parent()) {
        auto* const tabs = dynamic_cast<TqvCustomTabControl*>(around);
        const bool can_turn = tabs && tabs->HasAnotherTab();
        is_used |= tabs && tabs->HandleNavigationKey(key, shift);
        if (is_used && can_turn)
            break;
    }
    return is_used;
}

// Keys that nobody wants come by way of the form: so Ctrl+Tab works from inside a page.
void TqvCustomTabControl::Dispatch(TMessage& message) {
    const bool is_used = (message.Msg == CM_DIALOGCHAR && SelectTabByAccelerator(QChar(char16_t(message.WParam)))) ||
                         (message.Msg == CM_DIALOGKEY && TurnsPagesAroundFocus(int(message.WParam), message.Shift));
    if (is_used)
        message.Result = 1;
    else
        TqvControl::Dispatch(message);
}

void TqvCustomTabControl::KeyDown(int& key, ShiftState shift) {
    TqvControl::KeyDown(key, shift);
    if (HandleNavigationKey(key, shift))
        key = 0;
}

bool TqvCustomTabControl::HandleNavigationKey(int key, ShiftState shift) { return input_->Key(key, shift); }

bool TqvCustomTabControl::CanFocusOnClickAt(TPoint at) const {
    return TqvControl::CanFocusOnClickAt(at) && MainTab() >= 0 && VisibleIndexOfTabAt(at.X, at.Y) == MainTab();
}

void TqvCustomTabControl::MouseDown(MouseButton button, ShiftState shift, int x, int y) {
    TqvControl::MouseDown(button, shift, x, y);
    input_->Press(button, {x, y}, shift);
}

void TqvCustomTabControl::MouseMove(ShiftState shift, int x, int y) {
    TqvControl::MouseMove(shift, x, y);
    input_->Move({x, y});
}

void TqvCustomTabControl::MouseUp(MouseButton button, ShiftState shift, int x, int y) {
    TqvControl::MouseUp(button, shift, x, y);
    input_->Release(button, {x, y}, shift);
}

bool TqvCustomTabControl::DoMouseWheel(ShiftState shift, int delta, TPoint screen) {
    return TqvControl::DoMouseWheel(shift, delta, screen) || input_->Wheel(delta, ScreenToClient(screen));
}

void TqvCustomTabControl::MouseEnter(TControl* child) {
    TqvControl::MouseEnter(child);
    input_->TrackPointer();
}

void TqvCustomTabControl::MouseLeave(TControl* child) {
    TqvControl::MouseLeave(child);
    input_->TrackPointer();
}

void TqvCustomTabControl::EnabledChanged() {
    TqvControl::EnabledChanged();
    input_->TrackPointer();
}

void TqvCustomTabControl::CancelMouseOperations() {
    TqvControl::CancelMouseOperations();
    input_->CancelPress();
}

}  // namespace kwv

#include "library/grid/details/level_tab_control.h"

#include "library/grid/control/grid_control.h"
#include "library/grid/details/details_site.h"
#include "library/grid/details/level_options.h"
#include "library/grid/view/grid_view.h"
#include "library/grid/view/site.h"
#include "library/pagecontrol/painters/tab_painter.h"
#include "platform/base/scope.h"
#include "platform/windows/form.h"

namespace kwv {

std::vector<LevelTab> CollectLevelTabs(const TqvCustomGridDetailsSiteViewInfo& site) {
    std::vector<LevelTab> tabs;
    for (TqvGridLevel* const level : site.Level().VisibleItems())
        if (!site.IsDestroying() && !level->IsReleased() &&
            (level == site.GetActiveLevel() || site.IsTabVisible(*level)))
            tabs.push_back({level, site.Level().Styles().GetTabParams(site.GetMasterRecord(), *level)});
    std::erase_if(tabs, [](const LevelTab& tab) { return !tab.Level; });
    return tabs;
}

TqvGridLevelTabControl::TqvGridLevelTabControl(TComponent* owner) : TqvTabControl(owner) {
    Transient = true;
    Focusable = false;
}

void TqvGridLevelTabControl::Initialize() {
    TqvTabControl::Initialize();
    SetEmbeddedLook(true);
    SetOptions(Options() | TqvPCOption::FixedTabWidthWhenRotated);
    SetParentBackground(false);
}

// --- following the site

void TqvGridLevelTabControl::Arrange(const TqvCustomGridDetailsSiteViewInfo& site, const std::vector<LevelTab>& tabs) {
    const ChangeEventsLock quiet(*this);
    show_hotkeys_ = site.ShowTabHotkeys();
    TakeStyle(site.Level());
    TakeTabs(tabs, site.Level().Styles().GetTabDefaultParams());
    SelectLevel(site.GetActiveLevel());
    if (!is_measured_)
        Measure();
}

void TqvGridLevelTabControl::LayoutChanged() {
    is_measured_ = false;
    TqvTabControl::LayoutChanged();
}

// In the bounds of a strip there is no page area to be measured, and arrows may stand beside the tabs.
void TqvGridLevelTabControl::Measure() {
    constexpr int Ample = 4000;
    const TRect bounds = BoundsRect();
    const int first = FirstShownTab();
    SetBounds(bounds.Left, bounds.Top, Ample, Ample);
    thickness_ = Orientation().AreRowsVertical() ? CalcDisplayRect().Left : CalcDisplayRect().Top;
    length_ = CalcSizeToFitTabs();
    SetBounds(bounds);
    SetFirstShownTab(first);
    is_measured_ = true;
}

void TqvGridLevelTabControl::TakeStyle(const TqvGridLevel& level) {
    TqvGridControl& grid = *level.Control();
    TqvGridLevelTabs& settings = grid.LevelTabs();
    LookAndFeel().SetMaster(&grid.LookAndFeel());
    SetFont(grid.Font());
    const TColor color = level.Styles().ResolveAttributes(TqvGridLevelStyles::lsTabsBackground).Color;
    SetColor(color != clDefault ? color : grid.Painter().Color(PainterColor::Site));

    SetStyle(settings.Style());
    SetImageBorder(settings.ImageBorder());
    if (Images() != settings.Images())
        SetImages(settings.Images());
    const TSize image_size = ImageSource().GetImageSize();
    if (std::exchange(image_size_, image_size) != image_size)  // the grid hears first that its images have grown
        LayoutChanged();
    SetRotatedCaptionAlignment(settings.CaptionAlignment());
    TabSlants().SetKind(settings.Slants().Kind());
    TabSlants().SetPositions(settings.Slants().Positions());

    const bool is_left = level.Options().DetailTabsPosition() == TqvGridDetailTabsPosition::Left;
    SetTabPosition(is_left ? TqvTabPosition::Left : TqvTabPosition::Top);
    SetRotate(is_left && TabPainter().PainterClass().CanRotateTabs);
}

void TqvGridLevelTabControl::TakeTabs(const std::vector<LevelTab>& tabs, const TqvViewParams& defaults) {
    const bool has_same_fonts = std::ranges::equal(tabs, tabs_, [](const LevelTab& a, const LevelTab& b) {
        return a.Params.Font == b.Params.Font && a.Params.TextColor == b.Params.TextColor;
    });
    tabs_ = tabs;
    default_text_color_ = defaults.TextColor;
    const int count = int(tabs.size());
    while (Tabs().Count() > count)
        Tabs().Delete(Tabs().Count() - 1);
    for (int index = 0; index < count; ++index) {
        const auto& [level, params] = tabs[std::size_t(index)];
        if (index == Tabs().Count())
            Tabs().Insert(index, GetTabCaption(*level));
        TqvTab& tab = Tabs()[index];
        tab.SetCaption(GetTabCaption(*level));
        tab.SetImageIndex(level->ImageIndex());
        tab.SetColor(params.Color != defaults.Color ? params.Color : clDefault);
    }
    if (!has_same_fonts)
        LayoutChanged();
}

void TqvGridLevelTabControl::SelectLevel(const TqvGridLevel* level) {
    const auto found = std::ranges::find_if(tabs_, [level](const LevelTab& tab) { return tab.Level == level; });
    SetTabIndex(found == tabs_.end() ? 0 : int(found - tabs_.begin()));
}

void TqvGridLevelTabControl::Serve(TqvCustomGridDetailsSiteViewInfo& site, TWinControl& container,
                                   std::optional<int> first_shown_tab) {
    const bool is_new = !Parent(), was_measured = is_measured_;
    site_ = site;
    SetBounds(site.GetTabsBounds());
    SetParent(&container);
    if (is_new && first_shown_tab)
        SetFirstShownTab(*first_shown_tab);
    is_measured_ = was_measured;
}

TqvGridLevel* TqvGridLevelTabControl::GetLevel(int tab_index) const {
    return tab_index >= 0 && tab_index < std::ssize(tabs_) ? tabs_[std::size_t(tab_index)].Level.Get() : nullptr;
}

// --- captions

QString TqvGridLevelTabControl::GetTabCaption(const TqvGridLevel& level) const {
    return StripLevelCaptionHotkeys && show_hotkeys_ ? level.Caption()
                                                     : level.GetDisplayCaption().replace(u'&', u"&&"_s);
}

void TqvGridLevelTabControl::SetShowHotkeys(bool value) {
    if (std::exchange(show_hotkeys_, value) == value)
        return;
    for (int index = 0; index < Tabs().Count(); ++index)
        if (const TqvGridLevel* const level = GetLevel(index))
            Tabs()[index].SetCaption(GetTabCaption(*level));
}

void TqvGridLevelTabControl::PrepareTabFont(TqvTab& tab, TFont& font) const {
    TqvTabControl::PrepareTabFont(tab, font);
    if (!GetLevel(tab.Index()))
        return;
    const TqvViewParams& params = tabs_[std::size_t(tab.Index())].Params;
    const TColor color = params.TextColor != default_text_color_ ? params.TextColor : font.Color;
    font = params.Font;
    font.Color = color;
}

// In a form designer a selected level has a frame around its caption.
void TqvGridLevelTabControl::TabContentPainted(TCanvas& canvas, TqvTab& tab, const TabContentData& content) {
    TqvGridLevel* const level = GetLevel(tab.Index());
    if (!level || !GridDesigner(level->Control()).IsSelected(*level))
        return;
    const bool is_upright = Orientation().IsTabTextVertical();
    const TRect frame = content.CaptionRect.Inflated(is_upright ? 2 : 3, is_upright ? 3 : 2);
    canvas.DrawFocusRect(frame);
    canvas.DrawFocusRect(frame.Inflated(-1, -1));
}

// --- choosing a tab

// Whatever comes of it, the current tab is afterwards that of the active level.
void TqvGridLevelTabControl::NotifyChange() {
    TqvTabControl::NotifyChange();
    TqvGridLevel* const level = GetLevel(TabIndex());
    if (ChangeEventsLocked() || !site_ || !level)
        return;
    const KeepLateObjects keep;
    const AtScopeEnd settle([this] {
        const ChangeEventsLock quiet(*this);
        if (site_ && !IsReleased())
            SelectLevel(site_->GetActiveLevel());
    });
    using FocusView = TqvCustomGridDetailsSiteViewInfo::FocusView;
    site_->TabClick(*level, focuses_on_tab_change_ ? FocusView::Yes : FocusView::No);
}

bool TqvGridLevelTabControl::SelectTabByAccelerator(QChar key) {
    const TqvCustomGridView* const view = site_ ? site_->GetActiveGridView() : nullptr;
    const InScope focusing(focuses_on_tab_change_, view && view->Focused());
    return TqvTabControl::SelectTabByAccelerator(key);
}

// The form offers an accelerator to all its controls, but only the tabs at the focus may take it. The grid asks them.
void TqvGridLevelTabControl::Dispatch(TMessage& message) {
    if (message.Msg != CM_DIALOGCHAR)
        TqvTabControl::Dispatch(message);
}

// --- mouse and drags

template <class Call>
void TqvGridLevelTabControl::TellParent(TPoint at, const Call& call) {
    const KeepLateObjects keep;
    const TPoint there{at.X + Left(), at.Y + Top()};
    if (auto* const site = dynamic_cast<TqvGridSite*>(Parent()))
        call(*site, there);
    else if (auto* const grid = dynamic_cast<TqvGridControl*>(Parent()))
        call(*grid, there);
}

// Before another view is shown, what is being typed is stored, which may be refused, and the grid takes the focus.
void TqvGridLevelTabControl::MouseDown(MouseButton button, ShiftState shift, int x, int y) {
    const auto tell_parent = [&] {
        TellParent({x, y}, [&](auto& parent, TPoint at) { parent.MouseDown(button, shift, at.X, at.Y); });
    };
    TqvGridLevel* const level = button == MouseButton::Left && !(shift & Shift::Double) ? LevelAt({x, y}) : nullptr;
    if (TqvGridControl* const grid = level ? level->Control() : nullptr; grid && grid->Is(ComponentState::Designing)) {
        GridDesigner(grid).Select(*level, shift);
        grid->InvalidateWithChildren();
    }
    const bool switches = level && level != GetLevel(TabIndex());
    if (TCustomForm* const form = switches ? GetParentForm(this) : nullptr)
        form->StoreFocusedTyping();
    if (switches)
        tell_parent();
    if (!IsReleased())
        TqvTabControl::MouseDown(button, shift, x, y);
    if (!switches)
        tell_parent();
}

void TqvGridLevelTabControl::MouseMove(ShiftState shift, int x, int y) {
    TqvTabControl::MouseMove(shift, x, y);
    TellParent({x, y}, [&](auto& parent, TPoint at) { parent.MouseMove(shift, at.X, at.Y); });
}

void TqvGridLevelTabControl::MouseUp(MouseButton button, ShiftState shift, int x, int y) {
    TqvTabControl::MouseUp(button, shift, x, y);
    TellParent({x, y}, [&](auto& parent, TPoint at) { parent.MouseUp(button, shift, at.X, at.Y); });
}

void TqvGridLevelTabControl::DblClick() {
    TqvTabControl::DblClick();
    TellParent({}, [](auto& parent, TPoint) { parent.DblClick(); });
}

void TqvGridLevelTabControl::DragOver(TPersistent& source, TPoint at, DragState state, bool& accept) {
    TellParent(at, [&](auto& parent, TPoint there) { parent.DragOver(source, there, state, accept); });
}

void TqvGridLevelTabControl::DragDrop(TPersistent& source, TPoint at) {
    TellParent(at, [&](auto& parent, TPoint there) { parent.DragDrop(source, there); });
}

}  // namespace kwv

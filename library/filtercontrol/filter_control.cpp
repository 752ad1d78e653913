// What the filter builder is made of, its settings, and how it follows changes and scrolls.
#include "library/filtercontrol/filter_control.h"

#include "library/data/dates/format_controller.h"
#include "library/editors/dropdown/combo_box.h"
#include "library/filtercontrol/control_criteria.h"
#include "library/filtercontrol/filter_control_strings.h"
#include "library/filtercontrol/filter_view_info.h"
#include "platform/controls/published.h"

namespace kwv {

const ClassInfo& TqvCustomFilterControl::Info() {
    static const ClassInfo info("TqvCustomFilterControl", &TqvControl::Info());
    return info;
}

// The control's own font is read before the four, which it would otherwise change.
const ClassInfo& TqvFilterControl::Info() {
    using Own = TqvFilterControl;
    static const ClassInfo info = DescribeControl<Own>("TqvFilterControl", TqvCustomFilterControl::Info())
                                      .Hide("Caption")
                                      .Property("Color", &Own::Color, &Own::SetColor, clBtnFace)
                                      .Property("ParentColor", &Own::ParentColor, &Own::SetParentColor, false)
                                      .Property("TabStop", &Own::TabStop, &Own::SetTabStop, true)
                                      .Property("FontBoolOperator", &Own::FontBoolOperator, &Own::SetFontBoolOperator)
                                      .Stored(&Own::IsFontStored<BoolOperatorFont>)
                                      .Property("FontCondition", &Own::FontCondition, &Own::SetFontCondition)
                                      .Stored(&Own::IsFontStored<ConditionFont>)
                                      .Property("FontItem", &Own::FontItem, &Own::SetFontItem)
                                      .Stored(&Own::IsFontStored<ItemFont>)
                                      .Property("FontValue", &Own::FontValue, &Own::SetFontValue)
                                      .Stored(&Own::IsFontStored<ValueFont>)
                                      .Field("HotTrackOnUnfocused", &Own::HotTrackOnUnfocused, true)
                                      .Reference("LinkComponent", &Own::LinkComponent, &Own::SetLinkComponent)
                                      .Object("LookAndFeel", &Own::LookAndFeel)
                                      .Property("NullString", &Own::NullString, &Own::SetNullString)
                                      .Stored(&Own::IsNullStringStored)
                                      .Property("ShowLevelLines", &Own::ShowLevelLines, &Own::SetShowLevelLines, true)
                                      .Field("SortItems", &Own::SortItems, false)
                                      .Property("WantTabs", &Own::WantTabs, &Own::SetWantTabs, false)
                                      .Event("OnApplyFilter", &Own::OnApplyFilter);
    return info;
}

// --- Its parts

TqvCustomFilterControl::TqvCustomFilterControl(TComponent* owner) : TqvControl(owner) {
    Style.ParentBackground = false;
    Style.Opaque = true;
    for (const PartFont font : {BoolOperatorFont, ItemFont, ConditionFont, ValueFont})
        fonts_[font] = DefaultPartFont(font);
}

TqvCustomFilterControl::~TqvCustomFilterControl() = default;

void TqvCustomFilterControl::Initialize() {
    criteria_ = CreateCriteria();
    view_info_ = CreateViewInfo();
    SetRoot(std::make_unique<TqvGroupViewInfo>());
    TqvControl::Initialize();
    CreateInternalControls();
    SetBounds(0, 0, 300, 200);
    SetColor(clBtnFace);
    SetWantTabs(false);
    formats_ = GetFormatController().FormatChanged.Add([this] { Changed(); });
}

void TqvCustomFilterControl::BeforeDestruction() {
    formats_.Stop();
    mouse_tracking_.Stop();
    TqvControl::BeforeDestruction();
    DestroyInternalControls();
}

std::unique_ptr<TqvFilterControlCriteria> TqvCustomFilterControl::CreateCriteria() {
    return std::make_unique<TqvFilterControlCriteria>(*this);
}

std::unique_ptr<TqvFilterControlViewInfo> TqvCustomFilterControl::CreateViewInfo() {
    return std::make_unique<TqvFilterControlViewInfo>(*this);
}

void TqvCustomFilterControl::CreateInternalControls() {
    CreateChooser();
    CreateRowMenu();
}

// The chooser and the menu end with the control, which owns them.
void TqvCustomFilterControl::DestroyInternalControls() {
    mode_ = TqvFilterChooserMode::None;
    value_edit_ = nullptr;
    value_edits_.Clear();
}

// --- Settings

TFont TqvCustomFilterControl::DefaultPartFont(PartFont font) const {
    constexpr TColor Colors[] = {clRed, clGreen, clMaroon, clBlue};
    return {.Name = Font().Name,
            .Height = Font().Height,
            .Style = {.Underline = font != ValueFont},
            .Charset = Font().Charset,
            .Color = Colors[font]};
}

void TqvCustomFilterControl::SetPartFont(PartFont font, const TFont& value) {
    if (std::exchange(fonts_[font], value) != value)
        Changed();
}

// Once a stored form has been read, its fonts are as they were meant: the parent's font doesn't undo them.
void TqvCustomFilterControl::FontChanged() {
    TqvControl::FontChanged();
    if (!Is(ComponentState::Loading) || Is(ComponentState::Reading) || Is(ComponentState::Designing)) {
        for (TFont& font : fonts_) {
            font.Name = Font().Name;
            font.Height = Font().Height;
            font.Charset = Font().Charset;
        }
    }
    Changed();
}

QString TqvCustomFilterControl::NullString() const {
    return null_string_ ? *null_string_ : FilterControlString("qvSFilterControlNullString");
}

void TqvCustomFilterControl::SetNullString(const QString& value) {
    if (value == NullString())
        return;
    null_string_ = value;
    if (value == FilterControlString("qvSFilterControlNullString"))
        null_string_.reset();
    Changed();
}

void TqvCustomFilterControl::SetShowLevelLines(bool value) {
    if (std::exchange(show_level_lines_, value) != value)
        Invalidate();
}

// Enter and Escape are asked for one by one (Dispatch), because "all keys" would include Tab.
void TqvCustomFilterControl::SetWantTabs(bool value) {
    want_tabs_ = value;
    SetKeys(DLGC_WANTARROWS | DLGC_WANTCHARS | (value ? DLGC_WANTTAB : 0));
}

// --- Layout

void TqvCustomFilterControl::Changed() {
    view_info_->Outdate();
    Relayout();
}

// The application's own handler may give its columns their new captions after this.
void TqvCustomFilterControl::TranslationChanged() {
    Changed();
    Desk::Get().PostWork([link = WeakLink<TqvCustomFilterControl>(this)] {
        if (TqvCustomFilterControl* const builder = link.Get())
            builder->AskForCaptions();
    });
}

void TqvCustomFilterControl::AskForCaptions() {
    for (TqvCustomRowViewInfo* const row : rows_)
        if (TqvConditionViewInfo* const condition = row->AsCondition())
            if (const int index = IndexOfItem(condition->Item().Link); index >= 0)
                condition->SetItemCaption(GetFilterControlIntf()->FilterItemCaption(index));
    Changed();
}

// An open list can't follow its place, so the layout waits for it to close.
void TqvCustomFilterControl::Relayout() {
    if (HandleAllocated() && !Is(ComponentState::Loading) && !Is(ComponentState::Destroying) && !IsChoosing())
        layout_lock_.Changed();
}

void TqvCustomFilterControl::LayoutChanged() {
    TqvFilterControlViewInfo& view = *view_info_;
    view.Calculate();
    UpdateScrollBars();
    if (view.TopRow > view.LastTopRow() || view.LeftPos > view.LastLeftPos()) {
        view.TopRow = std::min(view.TopRow, view.LastTopRow());
        view.LeftPos = std::min(view.LeftPos, view.LastLeftPos());
        UpdateScrollBars();
    }
    if (value_edit_)
        value_edit_->SetBounds(view.RectOf(focus_));
    Invalidate();
}

void TqvCustomFilterControl::Loaded() {
    TqvControl::Loaded();
    Changed();
}

void TqvCustomFilterControl::InitControl() {
    TqvControl::InitControl();
    Relayout();
}

void TqvCustomFilterControl::BoundsChanged() {
    TqvControl::BoundsChanged();
    Relayout();
}

void TqvCustomFilterControl::ColorChanged() {
    TqvControl::ColorChanged();
    Changed();
}

void TqvCustomFilterControl::EnabledChanged() {
    TqvControl::EnabledChanged();
    Relayout();
}

void TqvCustomFilterControl::LookAndFeelChanged(TqvLookAndFeelValues changed) {
    TqvControl::LookAndFeelChanged(changed);
    Changed();
}

void TqvCustomFilterControl::Paint(TCanvas& canvas) { view_info_->Paint(canvas); }

// --- Scrolling: down by rows, across by pixels

void TqvCustomFilterControl::InitScrollBarsParameters() {
    const TqvFilterControlViewInfo& view = *view_info_;
    if (view.RowHeight() == 0)
        return;
    SetScrollBarInfo(ScrollBarKind::Vertical,
                     {.Max = int(rows_.size()) - 1, .Page = view.VisibleRowCount() - 1, .Position = view.TopRow});
    SetScrollBarInfo(ScrollBarKind::Horizontal,
                     {.Max = view.WidestRow(), .Page = GetClientBounds().Width(), .Position = view.LeftPos});
}

void TqvCustomFilterControl::Scroll(ScrollBarKind kind, ScrollCode code, int& position) {
    TqvFilterControlViewInfo& view = *view_info_;
    const bool is_vertical = kind == ScrollBarKind::Vertical;
    int& offset = is_vertical ? view.TopRow : view.LeftPos;
    const int line = is_vertical ? 1 : 8;
    const int page = is_vertical ? view.VisibleRowCount() - 1 : GetClientBounds().Width();
    const int last = is_vertical ? view.LastTopRow() : std::max(view.LastLeftPos() - 1, 0);

    int wanted = 0;
    switch (code) {
        case ScrollCode::LineUp: wanted = offset - line; break;
        case ScrollCode::LineDown: wanted = offset + line; break;
        case ScrollCode::PageUp: wanted = offset - page; break;
        case ScrollCode::PageDown: wanted = offset + page; break;
        case ScrollCode::Track: wanted = position; break;
        default: return;
    }
    HideChooser();
    position = std::clamp(wanted, 0, last);
    if (std::exchange(offset, position) != position)
        Relayout();
}

// --- The link

bool TqvCustomFilterControl::HasItems() const {
    const IqvFilterControl* const link = GetFilterControlIntf();
    return link && link->FilterItemCount() > 0;
}

int TqvCustomFilterControl::IndexOfItem(const TPersistent* item_link) const {
    const IqvFilterControl* const link = GetFilterControlIntf();
    return link ? link->IndexOfFilterItem(item_link) : -1;
}

// A link that is on its way out isn't asked any more.
const IqvFilterControl* TqvFilterControl::GetFilterControlIntf() const {
    return link_component_ && !link_component_->Is(ComponentState::Destroying) ? link_ : nullptr;
}

void TqvFilterControl::SetLinkComponent(TComponent* value) {
    const auto* const link = dynamic_cast<const IqvFilterControl*>(value);
    if (link == link_)
        return;
    if (link_component_)
        link_component_->RemoveFreeNotification(*this);
    link_ = link;
    link_component_ = link ? value : nullptr;
    if (link_component_)
        link_component_->FreeNotification(*this);
    LinkChanged();
}

void TqvFilterControl::ReadState(const std::function<void()>& read, TComponent* parent) {
    if (!Is(ComponentState::Updating))
        BeginUpdating();
    TqvCustomFilterControl::ReadState(read, parent);
}

void TqvFilterControl::EndUpdating() {
    TqvCustomFilterControl::EndUpdating();
    LinkChanged();
}

void TqvFilterControl::Notification(TComponent& component, Operation operation) {
    TqvCustomFilterControl::Notification(component, operation);
    if (operation == Operation::Remove && &component == link_component_)
        SetLinkComponent(nullptr);
}

}  // namespace kwv

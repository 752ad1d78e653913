#include "library/grid/columns/table_item.h"

#include "library/foundation/controls/cursors.h"
#include "library/grid/columns/item_editor.h"
#include "library/grid/data/item_data_binding.h"
#include "library/grid/dates/date_ranges.h"
#include "library/grid/editing/editing_controller.h"
#include "library/grid/filter/grid_filter_value_list.h"
#include "library/grid/options/date_time_handling.h"
#include "library/grid/options/item_options.h"
#include "library/grid/styles/item_styles.h"
#include "library/grid/table/custom_table_controller.h"
#include "library/grid/table/custom_table_view.h"
#include "library/grid/view/design.h"
#include "platform/base/finally.h"
#include "platform/objects/class_info.h"
#include "platform/objects/object_text.h"

namespace kwv {

TqvCustomGridTableItem::TqvCustomGridTableItem(TComponent* owner)
    : TComponent(owner), editor_(std::make_unique<ItemEditor>(*this, [this](ItemEditor::Change change) {
          change == ItemEditor::Change::OtherEditor ? EditorReplaced() : EditorSettingsChanged();
      })) {}

TqvCustomGridTableItem::~TqvCustomGridTableItem() = default;

void TqvCustomGridTableItem::Initialize() {
    TComponent::Initialize();
    filtering_date_ranges_ = CreateFilteringDateRanges();
    grouping_date_ranges_ = CreateGroupingDateRanges();
    options_ = CreateOptions();
    styles_ = CreateStyles();
    WatchHandlers(*this, *this);
    WatchHandlers(*styles_, *this);
}

std::unique_ptr<TqvCustomGridTableItemOptions> TqvCustomGridTableItem::CreateOptions() {
    return std::make_unique<TqvCustomGridTableItemOptions>(*this);
}

std::unique_ptr<TqvCustomGridTableItemStyles> TqvCustomGridTableItem::CreateStyles() {
    return std::make_unique<TqvCustomGridTableItemStyles>(*this);
}

// It leaves the view while links to it still hold, so that the view can tell whether it has the focus.
void TqvCustomGridTableItem::BeforeDestruction() {
    if (view_ && !view_->IsDestroying())
        Guarded([this] { GridDesigner(*view_).Unselect(*this); });
    if (view_)
        Guarded([this] { view_->DetachItem(*this); });
    editor_->Detach();
    TComponent::BeforeDestruction();
}

// --- Stored forms and assignment

const ClassInfo& TqvCustomGridTableItem::Info() {
    using T = TqvCustomGridTableItem;
    static const ClassInfo info =
        Describe<T>("TqvCustomGridTableItem", TComponent::Info())
            .Property("AlternateCaption", &T::AlternateCaption, &T::SetAlternateCaption, QString())
            .Property("Caption", &T::Caption, &T::SetCaption)
            .Stored(&T::IsCaptionStored)
            .Object("DataBinding", [](T& item) { return item.data_binding_.get(); })
            .Property("PropertiesClassName", &T::PropertiesClassName, &T::SetPropertiesClassName, QString())
            .Object("Properties", &T::Properties)
            .Event("PropertiesEvents", &T::PropertiesEvents)
            .Reference("RepositoryItem", &T::RepositoryItem, &T::SetRepositoryItem)
            .Event("StylesEvents", &T::StylesEvents)
            .Property("Visible", &T::Visible, &T::SetVisible, true)
            .Stored(&T::IsVisibleStored)
            .Event("OnCustomDrawCell", &T::OnCustomDrawCell)
            .Event("OnGetCellHint", &T::OnGetCellHint)
            .Event("OnGetDataText", &T::OnGetDataText)
            .Event("OnGetDisplayText", &T::OnGetDisplayText)
            .Event("OnGetFilterDisplayText", &T::OnGetFilterDisplayText)
            .Event("OnGetFilterValues", &T::OnGetFilterValues)
            .Event("OnGetProperties", &T::OnGetProperties)
            .Event("OnGetPropertiesForEdit", &T::OnGetPropertiesForEdit)
            .Event("OnGetStoredProperties", &T::OnGetStoredProperties)
            .Event("OnGetStoredPropertyValue", &T::OnGetStoredPropertyValue)
            .Event("OnInitFilteringDateRanges", &T::OnInitFilteringDateRanges)
            .Event("OnInitGroupingDateRanges", &T::OnInitGroupingDateRanges)
            .Unpublished()
            .Event("OnSetStoredPropertyValue", &T::OnSetStoredPropertyValue)
            .Event("OnUserFiltering", &T::OnUserFiltering);
    return info;
}

void TqvCustomGridTableItem::DefineProperties(ExtraEntries& entries) {
    TComponent::DefineProperties(entries);
    entries.Value(
        u"Hidden"_s, [this](const Variant& is_hidden) { SetVisibleForCustomization(!is_hidden.ToBool()); }, nullptr,
        false);
    // A form leaves out an empty text. So these two stand for a caption and a value type that are empty, and not the
    // usual ones.
    const auto read = [this](const Variant& is_assigned) {
        caption_ = is_assigned.ToBool() ? std::optional(caption_.value_or(QString())) : std::nullopt;
    };
    entries.Value(u"IsCaptionAssigned"_s, read, [] { return Variant(true); }, caption_ && caption_->isEmpty());
    const auto read_type = [this](const Variant& type) { DataBinding().SetValueType(type.ToString()); };
    const bool has_no_type = view_ && !DataBinding().ValueTypeClass() && DataBinding().GetDefaultValueTypeClass();
    entries.Value(
        u"DataBinding.ValueType"_s, read_type, [] { return Variant(QString()); }, has_no_type && !entries.Ancestor());
}

TComponent* TqvCustomGridTableItem::GetParentComponent() const { return view_; }

void TqvCustomGridTableItem::SetParentComponent(TComponent* parent) {
    if (auto* const view = dynamic_cast<TqvCustomGridTableView*>(parent))
        view->AttachItem(*this);
}

void TqvCustomGridTableItem::Assign(const TPersistent& source) {
    const auto* const item = dynamic_cast<const TqvCustomGridTableItem*>(&source);
    if (!item)
        return TComponent::Assign(source);
    if (!view_)
        return AssignSettings(*item);
    const ChangingGridView changing(*view_);
    AssignSettings(*item);
}

void TqvCustomGridTableItem::AssignSettings(const TqvCustomGridTableItem& source) {
    // Read first, since the source may be in the same view. An order that only comes from grouping is no sorting.
    const int group_index = source.GroupIndex(), sort_index = source.SortIndex();
    const TqvDataSortOrder sort_order = source.IsSortOrderStored() ? source.SortOrder() : TqvDataSortOrder::None;

    if (data_binding_ && source.data_binding_)
        data_binding_->Assign(*source.data_binding_);
    SetAlternateCaption(source.alternate_caption_);
    if (std::exchange(caption_, source.caption_) != caption_)
        CaptionChanged();
    SetHeaderAlignmentHorz(source.header_alignment_horz_);
    SetHeaderAlignmentVert(source.header_alignment_vert_);
    SetBestFitMaxWidth(source.best_fit_max_width_);
    Change(min_width_, source.min_width_, TqvViewChangeKind::Size);
    Change(width_, source.width_, TqvViewChangeKind::Size);
    options_->Assign(*source.options_);
    styles_->Assign(*source.styles_);

    SetPropertiesClass(source.PropertiesClass());
    if (source.Properties())
        SetProperties(*source.Properties());
    SetRepositoryItem(source.RepositoryItem());

    SetDateTimeGrouping(source.date_time_grouping_);
    SetGroupIndex(group_index);
    SetSortOrder(sort_order);
    SetSortIndex(sort_index);
    WasVisibleBeforeGrouping = source.WasVisibleBeforeGrouping;
    StoreVisible(source.visible_);
    SetVisibleForCustomization(source.visible_for_customization_);
    SetTag(source.Tag());
    CopyHandlers(source, *this);
}

void TqvCustomGridTableItem::SetTag(std::intptr_t value) {
    if (Tag() == value)
        return;
    TComponent::SetTag(value);
    Changed(TqvViewChangeKind::Properties);
}

void TqvCustomGridTableItem::RestoreDefaults() {
    caption_.reset();
    width_.reset();
    header_alignment_horz_ = Alignment::Left;
    header_alignment_vert_ = VerticalAlignment::Top;
    Changed(TqvViewChangeKind::Size);
}

// --- Its place in the view

// Whoever is just asking a released item something goes on with it. It still has its view and its data, but no place in
// them.
void TqvCustomGridTableItem::SetGridView(TqvCustomGridTableView* view) {
    if (IsReleased())
        return;
    view_ = view;
    editor_->ForgetDefault();
    data_binding_ = view ? view->DataController().CreateItemDataBinding(*this) : nullptr;
    if (data_binding_)
        data_binding_->SetValueTypeClass(data_binding_->GetDefaultValueTypeClass());
    InitGroupingDateRanges();
}

TqvGridItemDataBinding& TqvCustomGridTableItem::DataBinding() const {
    if (!data_binding_)
        throw EInvalidOperation(u"An item has no data until it belongs to a view"_tr);
    return *data_binding_;
}

void TqvCustomGridTableItem::SetIndex(int value) {
    if (view_)
        view_->SetItemIndex(*this, value);
}

bool TqvCustomGridTableItem::IsLast() const {
    return view_ && visible_index_ >= 0 && visible_index_ == view_->VisibleItemCount() - 1;
}

bool TqvCustomGridTableItem::IsLoading() const { return Is(ComponentState::Loading) || (view_ && view_->IsLoading()); }

void TqvCustomGridTableItem::Changed(TqvViewChangeKind kind) {
    if (view_)
        view_->Changed(kind);
}

void TqvCustomGridTableItem::DataChanged() {
    if (data_binding_)
        data_binding_->Init();
}

void TqvCustomGridTableItem::ValueTypeClassChanged() {
    if (Editing())
        view_->Controller().EditingController().StoreOrDropTyping();
    if (data_binding_)
        data_binding_->FilterMRUValueItems().Clear();
    DataChanged();
    editor_->ForgetDefault();
    if (Properties())
        Properties()->Changed();
    else
        Changed(TqvViewChangeKind::Size);
}

void TqvCustomGridTableItem::SetVisible(bool value) {
    if (Visible() == value)
        return;
    if (!value)
        TqvGridEditingController::InterruptTypingIn(*this);
    StoreVisible(value);
}

void TqvCustomGridTableItem::StoreVisible(bool value) {
    if (visible_ == value)
        return;
    const auto store = [&] {
        visible_ = value;
        VisibleChanged();
    };
    view_ ? view_->ChangeVisibility({this}, store) : store();
}

void TqvCustomGridTableItem::SetVisibleForCustomization(bool value) {
    if (std::exchange(visible_for_customization_, value) != value)
        VisibleForCustomizationChanged();
}

// --- Header

QString TqvCustomGridTableItem::GetDefaultCaption() const {
    return data_binding_ ? data_binding_->GetDefaultCaption() : QString();
}

void TqvCustomGridTableItem::SetCaption(const QString& value) {
    if (Caption() == value)
        return;
    caption_ = value;
    CaptionChanged();
}

void TqvCustomGridTableItem::SetAlternateCaption(const QString& value) {
    if (std::exchange(alternate_caption_, value) != value)
        CaptionChanged();
}

QString TqvCustomGridTableItem::GetAlternateCaption() const {
    return alternate_caption_.isEmpty() ? GetDefaultAlternateCaption() : alternate_caption_;
}

void TqvCustomGridTableItem::CaptionChanged() {
    if (view_)
        view_->HandleItemCaptionChange(this);
}

// --- Width

int TqvCustomGridTableItem::GetDefaultWidth() const {
    constexpr int WithoutData = 64;
    return data_binding_ ? data_binding_->GetDefaultWidth() : WithoutData;
}

void TqvCustomGridTableItem::SetWidth(int value) {
    value = std::clamp(value, HasFixedWidth() ? 0 : min_width_, MaxWidth);
    if (Width() == value && !IsLoading())
        return;
    width_ = value;
    Changed(TqvViewChangeKind::Size);
}

void TqvCustomGridTableItem::SetMinWidth(int value) {
    value = std::clamp(value, 0, MaxWidth);
    if (std::exchange(min_width_, value) == value || IsLoading())
        return;
    if (Width() < MinWidth())
        SetWidth(MinWidth());
    else
        Changed(TqvViewChangeKind::Size);
}

bool TqvCustomGridTableItem::IsWidthFixedNow() const {
    return HasFixedWidth() || (view_ && view_->Controller().ForcedWidthItem == this);
}

void TqvCustomGridTableItem::ForceWidth(int value) {
    if (!view_)
        return SetWidth(value);
    const InScope<WeakLink<TqvCustomGridTableItem>> forced(view_->Controller().ForcedWidthItem, this);
    SetWidth(value);
}

void TqvCustomGridTableItem::SetBestFitMaxWidth(int value) {
    Change(best_fit_max_width_, std::max(value, 0), TqvViewChangeKind::Properties);
}

int TqvCustomGridTableItem::GetBestFitWidth() {
    const int width = CalculateBestFitWidth();
    return best_fit_max_width_ > 0 ? std::min(width, best_fit_max_width_) : width;
}

void TqvCustomGridTableItem::ApplyBestFit(TqvGridBestFitOptions options) {
    if (!view_ || view_->IsPattern() || (options.CheckSizingAbility && !CanHorzSize()))
        return;
    const auto measure = [&] {
        std::optional<ChangingGridView> without_layout;
        if (options.LayoutStands)
            without_layout.emplace(*view_);
        return GetBestFitWidth();
    };
    const auto fit = [&] {
        const HourglassCursor hourglass;
        ForceWidth(measure());
        if (view_)
            GridDesigner(*view_).Modified();
    };
    TryFinally(fit, [&] { BestFitApplied(options); });
}

// --- Sorting and grouping

TqvDataSortOrder TqvCustomGridTableItem::SortOrder() const {
    return HasField() ? view_->DataController().GetItemSortOrder(index_) : TqvDataSortOrder::None;
}

void TqvCustomGridTableItem::SetSortOrder(TqvDataSortOrder value) {
    if (!HasField() || SortOrder() == value)
        return;
    const HourglassCursor hourglass;
    view_->DataController().SetItemSortOrder(index_, value);
}

int TqvCustomGridTableItem::SortIndex() const {
    return HasField() ? view_->DataController().GetItemSortingIndex(index_) : -1;
}

void TqvCustomGridTableItem::SetSortIndex(int value) {
    if (!HasField())
        return;
    if (auto* const pending = view_->PendingItemPositions(); pending && value >= 0)
        return pending->Sorted.Request(*this, value);
    if (SortIndex() == value)
        return;
    const HourglassCursor hourglass;
    view_->DataController().ChangeSortIndex(index_, value);
}

int TqvCustomGridTableItem::GroupIndex() const {
    return HasField() ? view_->DataController().GetItemGroupIndex(index_) : -1;
}

void TqvCustomGridTableItem::SetGroupIndex(int value) {
    if (!HasField())
        return;
    if (auto* const pending = view_->PendingItemPositions(); pending && value >= 0)
        return pending->Grouped.Request(*this, value);
    if (GroupIndex() == value)
        return;
    if (GroupIndex() < 0 && !view_->IsAfterAssigningItems())
        WasVisibleBeforeGrouping = Visible();
    const HourglassCursor hourglass;
    view_->DataController().ChangeGroupIndex(index_, value);
}

bool TqvCustomGridTableItem::IsSortingByDisplayText(bool ask_editor) const {
    if (options_->SortByDisplayText() != TqvGridItemSortByDisplayText::Default)
        return options_->SortByDisplayText() == TqvGridItemSortByDisplayText::On;
    return OnGetDataText || (ask_editor && EditorSupports(TqvEditSupportedOperation::SortingByDisplayText));
}

void TqvCustomGridTableItem::SetDateTimeGrouping(TqvGridDateTimeGrouping value) {
    if (std::exchange(date_time_grouping_, value) != value)
        DateTimeHandlingChanged();
}

TqvGridDateTimeGrouping TqvCustomGridTableItem::GetEffectiveDateTimeGrouping() const {
    const bool asks_view = view_ && date_time_grouping_ == TqvGridDateTimeGrouping::Default;
    return asks_view ? view_->DateTimeHandling().Grouping() : date_time_grouping_;
}

void TqvCustomGridTableItem::DateTimeHandlingChanged() {
    InitGroupingDateRanges();
    if (HasField())
        view_->DataController().RefreshIfItemSorted(index_);
}

// --- Events

void TqvCustomGridTableItem::HandlerChanged() {
    if (view_)
        view_->HandlerChanged();
}

void TqvCustomGridTableItem::AssignEvents(const TqvCustomGridTableItem& source) {
    CopyHandlers(source, *this);
    CopyHandlers(source.Styles(), Styles());
    if (Properties() && source.Properties())
        CopyHandlers(*source.Properties(), *Properties());
}

void TqvCustomGridTableItem::DoCustomDrawCell(TCanvas& canvas, TqvGridTableDataCellViewInfo& cell, bool& done) {
    if (view_)
        CallHandler(OnCustomDrawCell, *view_, canvas, cell, done);
}

void TqvCustomGridTableItem::DoGetCellHint(TqvCustomGridRecord& record, TqvGridTableDataCellViewInfo& cell,
                                           TPoint mouse, QString& text, bool& is_multi_line, TRect& text_rect) {
    CallHandler(OnGetCellHint, *this, record, cell, mouse, text, is_multi_line, text_rect);
}

void TqvCustomGridTableItem::DoGetDataText(int record, QString& text) {
    CallHandler(OnGetDataText, *this, record, text);
}

void TqvCustomGridTableItem::DoGetDisplayText(TqvCustomGridRecord* record, QString& text) {
    CallHandler(OnGetDisplayText, *this, record, text);
}

}  // namespace kwv

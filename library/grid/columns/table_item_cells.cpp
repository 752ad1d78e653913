// The editor of an item, and what lays out its cells with it.
#include "library/grid/columns/table_item.h"

#include "library/editors/description/editor_registry.h"
#include "library/editors/view/edit_view_data.h"
#include "library/grid/columns/item_editor.h"
#include "library/grid/data/item_data_binding.h"
#include "library/grid/data/view_data.h"
#include "library/grid/editing/editing_controller.h"
#include "library/grid/options/item_options.h"
#include "library/grid/options/options_view.h"
#include "library/grid/table/custom_table_controller.h"
#include "library/grid/table/custom_table_view.h"
#include "library/grid/view/choices.h"

namespace kwv {

// --- Choosing the editor

TqvCustomEditProperties* TqvCustomGridTableItem::Properties() const { return editor_->OwnProperties(); }

void TqvCustomGridTableItem::SetProperties(const TqvCustomEditProperties& value) {
    if (Properties())
        Properties()->Assign(value);
}

const ClassInfo* TqvCustomGridTableItem::PropertiesClass() const {
    return Properties() ? &Properties()->Class() : nullptr;
}
void TqvCustomGridTableItem::SetPropertiesClass(const ClassInfo* value) {
    if (value != PropertiesClass())
        TqvGridEditingController::InterruptTypingIn(*this);
    editor_->SetOwnClass(value);
}

QString TqvCustomGridTableItem::PropertiesClassName() const {
    return Properties() ? PropertiesClass()->Name() : QString();
}

void TqvCustomGridTableItem::SetPropertiesClassName(const QString& value) {
    SetPropertiesClass(GetRegisteredEditProperties().FindByClassName(value));
}

TqvEditRepositoryItem* TqvCustomGridTableItem::RepositoryItem() const { return editor_->RepositoryItem(); }
void TqvCustomGridTableItem::SetRepositoryItem(TqvEditRepositoryItem* value) {
    if (value != RepositoryItem())
        TqvGridEditingController::InterruptTypingIn(*this);
    editor_->SetRepositoryItem(value);
}

// The editor makes the display texts, and sorting, groups and filters may go by those.
void TqvCustomGridTableItem::EditorReplaced() {
    if (!HasField() || view_->IsDestroying())
        return;
    const ChangingGridView changing(*view_);
    TqvGridEditingController::InterruptTypingIn(*this);
    Changed(TqvViewChangeKind::Size);
    view_->DataController().DataChanged(DataChangeKind::Everything, index_);
}

void TqvCustomGridTableItem::EditorSettingsChanged() {
    if (editor_->EditData)
        editor_->EditData->Clear();
    if (!HasField() || view_->IsDestroying())
        return;
    if (view_->IsPattern())
        return Changed(TqvViewChangeKind::Properties);  // for its clones
    if (Editing())
        view_->Controller().EditingController().FollowSettings();
    const ChangingGridView changing(*view_);
    Changed(TqvViewChangeKind::Size);
    view_->DataController().RefreshIfItemSorted(index_);
}

// --- The properties in force

TqvCustomEditProperties* TqvCustomGridTableItem::GetProperties(TqvCustomGridRecord* record) const {
    TqvCustomEditProperties* properties = editor_->PropertiesInForce();
    LetChoose(OnGetProperties, const_cast<TqvCustomGridTableItem&>(*this), record, properties);
    return properties;
}

void TqvCustomGridTableItem::InitProperties(TqvCustomEditProperties& properties) const {
    TqvCustomEditDefaultValuesProvider* const provider =
        data_binding_ ? &data_binding_->DefaultValuesProvider() : nullptr;
    if (properties.DefaultValuesProvider() == provider)
        return;
    const auto silently = properties.Silently();
    properties.SetDefaultValuesProvider(provider);
}

TqvCustomEditProperties* TqvCustomGridTableItem::Initialized(TqvCustomEditProperties* properties) const {
    if (properties)
        InitProperties(*properties);
    return properties;
}

TqvCustomEditProperties* TqvCustomGridTableItem::GetPropertiesForDisplay() const {
    return Initialized(editor_->PropertiesInForce());
}

TqvCustomEditProperties* TqvCustomGridTableItem::GetPropertiesForRecord(TqvCustomGridRecord* record) const {
    TqvCustomEditProperties* const usual = editor_->PropertiesInForce();
    TqvCustomEditProperties* const chosen = GetProperties(record);
    return Initialized(chosen == usual ? editor_->PropertiesInForce() : chosen);  // the handler may have changed those
}

TqvCustomEditProperties* TqvCustomGridTableItem::GetPropertiesForRecordIndex(int record) const {
    TqvCustomGridRecord* const found =
        view_ && OnGetProperties ? view_->ViewData().GetRecordByRecordIndex(record) : nullptr;
    return found ? GetPropertiesForRecord(found) : GetPropertiesForDisplay();
}

TqvCustomEditProperties* TqvCustomGridTableItem::GetPropertiesForEdit() const {
    if (!view_)
        return nullptr;
    TqvCustomGridRecord* const record = view_->Controller().FocusedRecord();
    TqvCustomEditProperties* properties = GetPropertiesForRecord(record);
    CallHandler(OnGetPropertiesForEdit, const_cast<TqvCustomGridTableItem&>(*this), record, properties);
    return Initialized(properties);
}

bool TqvCustomGridTableItem::EditorSupports(TqvEditSupportedOperation operation) const {
    const TqvCustomEditProperties* const properties = GetPropertiesForDisplay();
    return properties && properties->GetSupportedOperations().testFlag(operation);
}

// --- Laying out cells

std::unique_ptr<TqvCustomEditStyle> TqvCustomGridTableItem::CreateCellStyle(
    const TqvCustomEditProperties& properties) const {
    std::unique_ptr<TqvCustomEditStyle> style = kwv::CreateCellStyle(properties.GetStyleClass());
    if (view_)
        style->LookAndFeel().SetMaster(view_->LookAndFeel());
    return style;
}

void TqvCustomGridTableItem::InitStyle(TqvCustomEditStyle& style, const TqvViewParams& params,
                                       bool is_record_focused) const {
    style.SetColor(params.Color);
    style.SetFont(params.Font);
    style.SetTextColor(params.TextColor);
    style.SetButtonTransparency(ShowButtons(is_record_focused) ? TqvEditButtonTransparency::None
                                                               : TqvEditButtonTransparency::HideInactive);
    style.SetHotTrack(true);
}

bool TqvCustomGridTableItem::ShowButtons(bool is_record_focused) const {
    if (options_->ShowEditButtons() != TqvGridItemShowEditButtons::Default || !view_)
        return options_->ShowEditButtons() == TqvGridItemShowEditButtons::Always;
    const TqvGridShowEditButtons of_view = view_->OptionsView().ShowEditButtons();
    return of_view == TqvGridShowEditButtons::Always ||
           (of_view == TqvGridShowEditButtons::ForFocusedRecord && is_record_focused);
}

std::shared_ptr<TqvCustomEditViewData> TqvCustomGridTableItem::CreateEditViewData(TqvCustomEditProperties& properties) {
    struct WithStyle {
        std::unique_ptr<TqvCustomEditStyle> Style;
        std::unique_ptr<TqvCustomEditViewData> ViewData;
    };
    const auto made = std::make_shared<WithStyle>();
    InitProperties(properties);
    made->Style = CreateCellStyle(properties);
    made->ViewData = properties.CreateViewData(*made->Style, EditPlacement::Inplace);
    made->ViewData->Position.Item = this;
    made->ViewData->OnGetDisplayText = [this](const TqvCustomEditViewData& sender, QString& text) {
        const auto* const record = std::any_cast<TqvCustomGridRecord*>(&sender.Data);
        DoGetDisplayText(record ? *record : nullptr, text);
    };
    return {made, made->ViewData.get()};
}

std::shared_ptr<TqvCustomEditViewData> TqvCustomGridTableItem::GetEditViewData(TqvCustomEditProperties& properties) {
    if (&properties != editor_->PropertiesInForce())
        return CreateEditViewData(properties);
    InitProperties(properties);
    return editor_->SharedViewData(properties);
}

int TqvCustomGridTableItem::CalculateDefaultCellHeight(TCanvas& canvas, const TFont& font) {
    TqvCustomEditProperties* const properties = GetPropertiesForDisplay();
    if (!properties)
        return 0;
    const std::unique_ptr<TqvCustomEditStyle> style = CreateCellStyle(*properties);
    style->SetFont(font);
    const int height = properties->GetEditSize(canvas, *style, EditPlacement::Inplace, Variant::Null()).Height;
    return height > 0 ? height + 2 * GridCellEditorMargin : 0;
}

}  // namespace kwv

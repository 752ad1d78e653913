#include "library/grid/data/grid_data_controller.h"

#include "library/data/controller/details/data_relations.h"
#include "library/editors/control/custom_edit.h"
#include "library/editors/description/edit_properties.h"
#include "library/foundation/popups/open_popups.h"
#include "library/grid/columns/item_editor.h"
#include "library/grid/columns/table_item.h"
#include "library/grid/control/grid_level.h"
#include "library/grid/data/item_data_binding.h"
#include "library/grid/data/view_data.h"
#include "library/grid/editing/editing_controller.h"
#include "library/grid/table/custom_table_controller.h"
#include "library/grid/table/custom_table_view.h"
#include "library/grid/table/record_selection.h"
#include "platform/base/stream.h"
#include "platform/objects/class_info.h"
#include "platform/objects/object_text.h"
#include "platform/windows/desk.h"
#include "platform/windows/form_focus.h"
#include "platform/windows/tells_of_typing.h"
#include "platform/windows/text_selection.h"

namespace kwv {

namespace {

QByteArray RecordsAsBytes(const TqvCustomDataController& controller) {
    TMemoryStream stream;
    controller.WriteRecordsToStream(stream);
    return stream.Bytes();
}

// Whether somebody is in an edit of the form, and not at a button.
bool IsEditorEntered(const TCustomForm& form) {
    return SelectionIn(form.ActiveControl()) || dynamic_cast<const TqvCustomEdit*>(form.ActiveControl());
}

}  // namespace

TqvGridDataController::TqvGridDataController(TqvCustomGridTableView& view) : TqvDataController(&view), view_(view) {}

const ClassInfo& TqvGridDataController::Info() {
    static const ClassInfo info = Describe<TqvGridDataController>("TqvGridDataController", TqvDataController::Info());
    return info;
}

// --- stored records

// "Data" is a length of four bytes and then the stream of the records.
void TqvGridDataController::DefineProperties(ExtraEntries& entries) {
    TqvDataController::DefineProperties(entries);
    if (CustomDataSource())
        return;
    const auto read = [this](TStream& stream) {
        const auto length = stream.ReadNumber<std::int32_t>();
        if (length < 0)
            throw EReadError();
        loaded_data_ = stream.ReadBytes(length);
    };
    const auto write = [this](TStream& stream) {
        const QByteArray bytes = RecordsAsBytes(*this);
        if (!std::in_range<std::int32_t>(bytes.size()))
            throw EWriteError();
        stream.WriteNumber(std::int32_t(bytes.size()));
        stream.WriteBytes(bytes);
    };
    entries.Binary(u"Data"_s, read, write, IsDataStored(entries.Ancestor()));
}

bool TqvGridDataController::IsDataStored(const TPersistent* ancestor) const {
    const auto* const inherited = dynamic_cast<const TqvCustomDataController*>(ancestor);
    return inherited ? RecordsAsBytes(*this) != RecordsAsBytes(*inherited) : RecordCount() > 0;
}

void TqvGridDataController::FlushPendingNotifications() {
    const std::optional<QByteArray> data = std::exchange(loaded_data_, std::nullopt);
    TqvDataController::FlushPendingNotifications();
    if (!data || CustomDataSource())
        return;
    TMemoryStream stream(*data);
    ReadRecordsFromStream(stream);
}

void TqvGridDataController::AssignData(const TqvCustomDataController& source) {
    const Updating update(*this);
    TqvCustomRecordSource* const before = CustomDataSource();
    if (TqvCustomRecordSource* const records = source.CustomDataSource()) {
        SetCustomDataSource(nullptr);
        return SetCustomDataSource(records);
    }
    TMemoryStream stream(RecordsAsBytes(source));
    SetCustomDataSource(nullptr);
    try {
        ReadRecordsFromStream(stream);
    } catch (...) {
        SetCustomDataSource(before);
        throw;
    }
}

// --- the view

// A source may have other records already, so the rows that are about to go must not be laid out first.
void TqvGridDataController::BeginUpdate() {
    const ChangingGridView changing(view_);
    view_.BeginUpdate();
}

void TqvGridDataController::EndUpdate() { view_.EndUpdate(); }

void TqvGridDataController::RecordsMoved(const RecordShift& shift) {
    TqvDataController::RecordsMoved(shift);
    view_.ViewData().RecordsMoved(shift);
    view_.told_focus_.Record = shift.NumberOf(view_.told_focus_.Record);
    view_.Controller().MouseAim().RecordsMoved(shift);
}

bool TqvGridDataController::IsAtFirstRecord() const {
    const bool is_loaded = !IsGridMode() || IsBOF();
    return is_loaded && view_.Controller().FindNextRecord(GetFocusedRowIndex(), Way::Backward, Cycle::No).Index < 0;
}

bool TqvGridDataController::IsAtLastRecord() const {
    const bool is_loaded = !IsGridMode() || IsEOF();
    return is_loaded && view_.Controller().FindNextRecord(GetFocusedRowIndex(), Way::Forward, Cycle::No).Index < 0;
}

void TqvGridDataController::HandlerChanged() {
    view_.HandlerChanged();
    if (IsUpdating())
        return InvalidateInfo(false);  // at its end, together with all else
    Desk::Get().PostWork([link = WeakLink<TqvGridDataController>(this)] {
        if (link)
            link->InvalidateInfo(false);
    });
}

bool TqvGridDataController::CanSelectRow(int row) const { return view_.AllowsRecordSelection(row); }

bool TqvGridDataController::CanSelectEveryRow() const { return !view_.OnCanSelectRecord; }

TqvGridDataController::SummaryItemClass TqvGridDataController::GetSummaryItemClass() const {
    return view_.GetSummaryItemClass().value_or(TqvDataController::GetSummaryItemClass());
}

TqvGridDataController::SummaryItemClass TqvGridDataController::GetSummaryGroupItemLinkClass() const {
    return view_.GetSummaryGroupItemLinkClass().value_or(TqvDataController::GetSummaryGroupItemLinkClass());
}

// --- details: the item of a relation is a level, and the object that shows them a view

Owned<TComponent> TqvGridDataController::CreateDetailLinkObject(TqvCustomDataRelation& relation, int record) {
    auto* const level = dynamic_cast<TqvGridLevel*>(relation.Item);
    return level ? level->CreateLinkObject(relation, record) : nullptr;
}

TqvCustomDataController* TqvGridDataController::GetDetailDataController(TComponent& link) const {
    return &static_cast<TqvCustomGridView&>(link).DataController();
}

int TqvGridDataController::GetDefaultActiveRelationIndex() const { return view_.GetDefaultDetailIndex(); }

// --- its items

std::unique_ptr<TqvGridItemDataBinding> TqvGridDataController::CreateItemDataBinding(TqvCustomGridTableItem& item) {
    return std::make_unique<TqvGridItemDataBinding>(item);
}

std::unique_ptr<TqvGridDefaultValuesProvider> TqvGridDataController::CreateDefaultValuesProvider(
    TqvGridItemDataBinding& binding) {
    return std::make_unique<TqvGridDefaultValuesProvider>(binding);
}

TqvCustomGridTableItem* TqvGridDataController::FindItem(int item) const {
    return item >= 0 && item < view_.ItemCount() ? &view_.Item(item) : nullptr;
}

TPersistent* TqvGridDataController::GetItem(int item) const { return FindItem(item); }

int TqvGridDataController::GetItemID(const TPersistent* item) const {
    const auto* const own = dynamic_cast<const TqvCustomGridTableItem*>(item);
    return own ? own->ID() : -1;
}

QString TqvGridDataController::GetItemCaption(const TPersistent* item) const {
    const auto* const own = dynamic_cast<const TqvCustomGridTableItem*>(item);
    return own ? own->GetFilterCaption() : QString();
}

QString TqvGridDataController::GetItemFieldName(const TPersistent* item) const {
    const auto* const own = dynamic_cast<const TqvCustomGridTableItem*>(item);
    const QString name = own ? own->DataBinding().GetFilterFieldName() : QString();
    return name.isEmpty() ? GetItemCaption(item) : name;
}

QString TqvGridDataController::GetDisplayText(int record, int item) const {
    TqvCustomGridTableItem* const shown = FindItem(item);
    if (!shown)
        return TqvDataController::GetDisplayText(record, item);
    CheckRecord(record);
    std::optional<QString> text = view_.ViewData().GetItemDisplayText(record, *shown);
    if (shown->Index() >= 0 && record < RecordCount()) {  // OnGetProperties may have taken either away
        if (!text)
            text = TqvDataController::GetDisplayText(record, shown->Index());
        shown->DoGetDataText(record, *text);
    }
    StopIfOvertaken();
    return std::move(text).value_or(QString());
}

bool TqvGridDataController::ShowsStoredText(int item) const {
    TqvCustomGridTableItem* const shown = FindItem(item);
    if (!shown || shown->OnGetDataText || shown->OnGetProperties)
        return false;
    const TqvCustomEditProperties* const properties = shown->GetPropertiesForDisplay();
    return !properties || (properties->UsesDataDisplayText(EditFocus::Unfocused) && !HidesText(*properties));
}

bool TqvGridDataController::GetItemSortByDisplayText(int item, bool default_value) const {
    TqvCustomGridTableItem* const sorted = FindItem(item);
    return sorted && sorted->IsSortingByDisplayText(default_value);
}

bool TqvGridDataController::ResolveDataController(int item) { return view_.FocusItemAt(item); }

// What is typed beside the table comes by the editor's events, which put it into the record. Whoever is just leaving
// the table for there hasn't typed anything yet.
void TqvGridDataController::FlushEditorValue() {
    const FormFocus* const beside = IsTypedBeside() ? FormFocus::Around(*typed_beside_.Editor) : nullptr;
    if (beside && !ControlHasWindow(view_.Control(), beside->Entered()))
        GetParentForm(typed_beside_.Editor.Get())->StoreFocusedTyping();
    view_.PostEditorValue();
}

void TqvGridDataController::Edit() {
    const TWinControl* const editor = TellsOfTyping::Edit();
    const bool is_beside = editor && !IsWindowInsideControl(view_.Control(), editor);
    if (!IsTypedBeside())
        typed_beside_ = {};  // he has left that record since
    TqvDataController::Edit();
    if (!is_beside)
        return;
    typed_beside_ = {editor, HeldRecord(*this, GetEditingRecordIndex())};
    AwaitEditorValue();
}

// The next field of that form is meant for the same record, which may have been posted since.
bool TqvGridDataController::IsTypedBeside() const {
    const TCustomForm* const form = typed_beside_.Editor ? GetParentForm(typed_beside_.Editor.Get()) : nullptr;
    const TWinControl* const entered = form ? form->ActiveControl() : nullptr;
    const int record = GetEditingRecordIndex();
    return entered && !IsWindowInsideControl(view_.Control(), entered) && typed_beside_.Record == record &&
           IsTypedInto(record);
}

// What is typed into a detail goes out of sight with the record above it.
Typist TqvGridDataController::FindTypist() const {
    if (IsTypedBeside())
        return IsEditorEntered(*GetParentForm(typed_beside_.Editor.Get())) ? Typist::InWord : Typist::AtForm;
    const auto* const focused =
        view_.Control() ? dynamic_cast<const TqvCustomGridTableView*>(view_.Control()->FocusedView()) : nullptr;
    if (!focused || !focused->IsDetailOf(view_))
        return view_.Controller().EditingController().GetTypist();
    const bool is_there =
        focused->DataController().IsEditing() || focused->Controller().EditingController().GetTypist() != Typist::Away;
    if (!is_there)
        return Typist::Away;
    return view_.Control()->HasFocusInForm() ? Typist::InWord : Typist::AtValue;
}

// A record that goes out of sight must not stay in edit, with nobody to post it.
void TqvGridDataController::PrepareDetailChange() { PostIfEditing(); }

void TqvGridDataController::ItemValueTypeChanged(int item) {
    TqvDataController::ItemValueTypeChanged(item);
    if (TqvCustomGridTableItem* const changed = FindItem(item))
        changed->ValueTypeClassChanged();
}

}  // namespace kwv

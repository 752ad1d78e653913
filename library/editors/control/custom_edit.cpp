// An editor and its parts: how it is made, loaded and ended, and which properties it follows.
#include "library/editors/control/custom_edit.h"

#include "library/editors/control/edit_observer.h"
#include "library/editors/description/edit_errors.h"
#include "library/editors/description/edit_strings.h"
#include "library/editors/view/edit_view_info.h"
#include "platform/controls/edit.h"
#include "platform/objects/class_info.h"

namespace kwv {

const ClassInfo& TqvCustomEdit::Info() {
    using Own = TqvCustomEdit;
    static const ClassInfo info = Describe<Own>("TqvCustomEdit", TqvContainer::Info())
                                      .Property("Width", &Own::Width, &Own::SetWidth)
                                      .Stored(&Own::IsWidthStored)
                                      .Property("Height", &Own::Height, &Own::SetHeight)
                                      .Stored(&Own::IsHeightStored)
                                      .Property("AutoSize", &Own::AutoSize, &Own::SetAutoSize, true)
                                      .Reference("RepositoryItem", &Own::RepositoryItem, &Own::SetRepositoryItem)
                                      .Object("Properties", &Own::Properties)
                                      .Property("EditValue", &Own::EditValue, &Own::SetEditValue)
                                      .Stored(&Own::EditValueIsStored)
                                      .Event("OnEditing", &Own::OnEditing)
                                      .Event("PropertiesEvents", &Own::PropertiesEvents);
    return info;
}

TqvCustomEdit::TqvCustomEdit(TComponent* owner, EditPlacement placement)
    : TqvCustomEditContainer(owner), placement_(placement) {}

TqvCustomEdit::~TqvCustomEdit() = default;

// The properties come first: they know the classes of the styles and of the view info.
void TqvCustomEdit::Initialize() {
    properties_ = CreateEditProperties(GetPropertiesClass(), this);
    binding_ = CreateDataBinding();
    if (!IsInplace())
        properties_->SetDefaultValuesProvider(&binding_->DefaultValuesProvider());
    TqvCustomEditContainer::Initialize();
    ViewInfo().Edit = this;
    InitializeContentParams();
    TControl::Style.Opaque = true;
    SetTabStop(true);

    inner_edit_ = CreateInnerEdit();
    if (inner_edit_)
        InitializeInnerEdit();
    if (IsInplace())
        SetKeys(DLGC_WANTALLKEYS | DLGC_WANTARROWS | (inner_edit_ ? 0 : DLGC_WANTTAB));

    double_click_timer_.Transient = true;
    double_click_timer_.SetEnabled(false);
    double_click_timer_.SetOnTimer([this](TPersistent&) { double_click_timer_.SetEnabled(false); });
    properties_->OnPropertiesChanged = [this](TPersistent&) {
        if (!repository_item_ && IsLive())
            ApplyPropertiesChange();
    };
}

std::unique_ptr<TqvEditDataBinding> TqvCustomEdit::CreateDataBinding() {
    return std::make_unique<TqvEditDataBinding>(*this);
}

void TqvCustomEdit::InitializeInnerEdit() {
    inner_edit_->SetParentShowHint(false);
    if (properties_->IsChangeReportedByInnerEdit())
        inner_edit_->OnChange = [this](TPersistent&) { InnerEditChanged(); };
}

void TqvCustomEdit::BeforeDestruction() {
    Guarded([this] { TellEditObserver(&TqvEditObserver::Ending, *this); });
    if (repository_item_)
        std::exchange(repository_item_, nullptr)->DetachListener(*this);
    TqvCustomEditContainer::BeforeDestruction();
}

// What was read is no change that a handler should hear of.
void TqvCustomEdit::Loaded() {
    const auto no_clicks = LockClick();
    const auto no_events = LockChangeEvents(Pending::Drop);
    are_anchors_from_stream_ = true;
    TqvCustomEditContainer::Loaded();
    binding_->UpdateLink();
    ApplyPropertiesChange();
    binding_->RefreshDisplayValue();
}

void TqvCustomEdit::SetParent(TWinControl* parent) {
    Q_ASSERT_X(binding_, "TqvCustomEdit", "This isn't an editor yet. Create makes one.");
    if (parent && !std::exchange(has_had_parent_, true)) {
        binding_->UpdateLink();
        ApplyPropertiesChange();
        binding_->RefreshDisplayValue();
    }
    TqvCustomEditContainer::SetParent(parent);
    TakeAutoSize();
}

void TqvCustomEdit::SetName(const QString& name) {
    TqvCustomEditContainer::SetName(name);
    binding_->UpdateLink();
}

bool TqvCustomEdit::ExecuteAction(TAction& action) {
    return TqvCustomEditContainer::ExecuteAction(action) || binding_->ExecuteAction(action);
}

bool TqvCustomEdit::UpdateAction(TAction& action) {
    return TqvCustomEditContainer::UpdateAction(action) || binding_->UpdateAction(action);
}

// --- Properties

// Shared properties answer for the editor that has asked last.
TqvCustomEditProperties& TqvCustomEdit::ActiveProperties() const {
    if (!repository_item_)
        return *properties_;
    TqvCustomEditProperties& shared = repository_item_->Properties();
    if (shared.DefaultValuesProvider() != &binding_->DefaultValuesProvider())
        shared.SetDefaultValuesProvider(&binding_->DefaultValuesProvider());
    return shared;
}

bool TqvCustomEdit::IsRepositoryItemAcceptable(const TqvEditRepositoryItem* item) const {
    return !item || item->IsPropertiesClassAccepted(GetPropertiesClass());
}

void TqvCustomEdit::SetRepositoryItem(TqvEditRepositoryItem* item) {
    if (item == repository_item_ || IsReleased())
        return;
    if (!IsRepositoryItemAcceptable(item) || (item && item->IsReleased()))
        throw EqvEditError(EditString("qvSEditInvalidRepositoryItem"));
    BeforeRepositoryItemChange();
    if (repository_item_)
        repository_item_->DetachListener(*this);
    repository_item_ = item;
    if (item)
        item->AttachListener(*this);
    {
        const auto silence = properties_->Silently();
        properties_->SetDefaultValuesProvider(item ? nullptr : &binding_->DefaultValuesProvider());
    }
    if (IsLive())
        ApplyPropertiesChange();
    AfterRepositoryItemChange();
}

void TqvCustomEdit::ItemPropertiesChanged(TqvEditRepositoryItem&) {
    if (IsLive())
        ApplyPropertiesChange();
}

void TqvCustomEdit::ApplyPropertiesChange() {
    is_validated_ = false;
    ApplyReadOnly();
    if (EditModified() && IsValueReadOnly() && !is_validating_ && !is_posting_) {
        // The program may go on to a locked record. Whoever wants what was typed calls StoreTyping first.
        FinishChanges();
        binding_->RefreshDisplayValue();
    }
    if (ActiveProperties().Transparent())
        SetTransparent(true);
    CalculateAnchors();
    RefreshLayout();
}

void TqvCustomEdit::ApplyReadOnly() {
    if (inner_edit_)
        inner_edit_->SetReadOnly(IsValueReadOnly());
}

}  // namespace kwv

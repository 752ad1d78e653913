#include "library/editors/set/pictures/blob_edit.h"

#include "library/editors/set/pictures/blob_popup.h"
#include "library/foundation/containers/container_published.h"
#include "platform/base/finally.h"

namespace kwv {

namespace {

using Reason = TqvEditCloseUpReason;

}  // namespace

const ClassInfo& TqvCustomBlobEdit::Info() {
    static const ClassInfo info("TqvCustomBlobEdit", &TqvCustomPopupEdit::Info());
    return info;
}

const ClassInfo& TqvBlobEdit::Info() {
    static const ClassInfo info = DescribeContainer<TqvBlobEdit>("TqvBlobEdit", TqvCustomBlobEdit::Info());
    return info;
}

void TqvCustomBlobEdit::BeforeDestruction() {
    TqvCustomPopupEdit::BeforeDestruction();
    DestroyPopupControls();
}

void TqvCustomBlobEdit::ApplyPropertiesChange() {
    TqvCustomPopupEdit::ApplyPropertiesChange();
    if (HasShownPopupWindow())
        UpdateContentSettings();
}

void TqvCustomBlobEdit::StyleChanged(TqvContainerStyle& style) {
    TqvCustomPopupEdit::StyleChanged(style);
    if (!HasShownPopupWindow())
        return;
    UpdateContentSettings();
    SetupPopupWindow();
}

const ClassInfo* TqvCustomBlobEdit::GetGraphicClass(GraphicUse use) {
    const TqvCustomBlobEditProperties& properties = ActiveProperties();
    return ChooseGraphicClass(properties.PictureGraphicClass(), use, [&](bool is_pasting, const ClassInfo*& proposal) {
        if (IsInplace())
            properties.OnGetGraphicClass(InplacePosition.Item, InplacePosition.RecordIndex, is_pasting, proposal);
        else
            OnEditGetGraphicClass(*this, is_pasting, proposal);
    });
}

// --- the control in the popup

TqvBlobEditPopupWindow& TqvCustomBlobEdit::PopupWindow() const {
    return static_cast<TqvBlobEditPopupWindow&>(TqvCustomPopupEdit::PopupWindow());
}

TqvPopupMemo* TqvCustomBlobEdit::OpenMemo() const {
    return HasShownPopupWindow() ? dynamic_cast<TqvPopupMemo*>(content_.get()) : nullptr;
}

TqvPopupImage* TqvCustomBlobEdit::PopupImage() const { return dynamic_cast<TqvPopupImage*>(content_.get()); }

template <class Content>
void TqvCustomBlobEdit::UseContent() {
    if (dynamic_cast<Content*>(content_.get()))
        return;
    DestroyPopupControls();
    content_.reset(Create<Content>(nullptr, *this));
    TqvCustomEdit& content = *content_;
    content.Style().SetBorderStyle(TqvEditBorderStyle::None);
    content.Style().LookAndFeel().SetMaster(&PopupLookAndFeel());
    content.OnEditing = [this](TPersistent& sender, bool& can_edit) { PopupControlEditing(sender, can_edit); };
    content.Properties().OnChange = [this, &content](TPersistent&) {
        PopupWindow().EnableOK(content.ModifiedAfterEnter());
    };
    content.Properties().OnPopupClosed = [this](TPersistent&, Reason reason) { PopupImageClosed(reason); };
    content.SetParent(&PopupWindow());
    content.SetTabOrder(0);
}

void TqvCustomBlobEdit::UpdateContentSettings() {
    if (auto* const memo = dynamic_cast<TqvPopupMemo*>(content_.get()))
        memo->FollowBlobEdit();
    else if (PopupImage())
        PopupImage()->FollowBlobEdit();
}

void TqvCustomBlobEdit::CreatePopupControls() {
    switch (ActiveProperties().ResolveAutoKind()) {
        case TqvBlobEditKind::Memo: UseContent<TqvPopupMemo>(); break;
        case TqvBlobEditKind::Pict: UseContent<TqvPopupImage>(); break;
        default: return DestroyPopupControls();
    }
    UpdateContentSettings();
    content_->Properties().SetReadOnly(!CanModify());
    content_->SetEditValue(IsMemo() ? Variant(MemoTextOf(EditValue())) : EditValue());
}

// --- the window

void TqvCustomBlobEdit::DoInitPopup() {
    TqvCustomPopupEdit::DoInitPopup();
    if (!IsReleased())
        CreatePopupControls();
}

void TqvCustomBlobEdit::InitializePopupWindow() {
    TqvCustomPopupEdit::InitializePopupWindow();
    TqvBlobEditPopupWindow& window = PopupWindow();
    window.ContentAutoSize = PopupImage() && ActiveProperties().PictureAutoSize;
    window.PrepareButtons();
    window.EnableOK(content_ && content_->ModifiedAfterEnter());
}

TSize TqvCustomBlobEdit::GetPopupWindowClientPreferredSize() {
    constexpr int AroundPicture = 4;
    if (!PopupImage())
        return {};
    const TPicture& picture = PopupImage()->Picture();
    return {picture.Width() + AroundPicture, picture.Height() + AroundPicture};
}

void TqvCustomBlobEdit::PositionPopupWindowChildren(const TRect& client) {
    if (content_)
        content_->SetBounds(client);
    PopupWindow().PlaceButtons();
}

// --- saving

bool TqvCustomBlobEdit::KeepsPopupData(TqvEditCloseUpReason reason) const {
    return reason == Reason::Accept || (reason != Reason::Cancel && ActiveProperties().AlwaysSaveData);
}

// The cycle ends even if the value is refused.
void TqvCustomBlobEdit::PopupWindowClosed() {
    const auto save = [this, reason = CloseReason()] {
        if (KeepsPopupData(reason))
            SavePopupData();
    };
    TryFinally(save, [this] { TqvCustomPopupEdit::PopupWindowClosed(); });
}

// As when the editor is left, which closes the popup without a reason.
void TqvCustomBlobEdit::StoreOwnTyping() {
    if (HasShownPopupWindow() && KeepsPopupData(Reason::None))
        SavePopupData();
    TqvCustomPopupEdit::StoreOwnTyping();
}

// The dialog in which a file was chosen has closed the popup.
void TqvCustomBlobEdit::PopupImageClosed(TqvEditCloseUpReason reason) {
    if (!HasShownPopupWindow() && reason == Reason::Accept)
        SavePopupData();
    DoOnClosePopup(reason);
}

void TqvCustomBlobEdit::SavePopupData() {
    const auto events = LockChangeEvents();
    if (!content_ || !content_->ModifiedAfterEnter() || IsReleased() || !DoEditing())
        return;
    content_->SetModifiedAfterEnter(false);
    const TqvPopupImage* const image = PopupImage();
    ChangeEditValue(image ? image->EditValue() : Variant(content_->ComposeDisplayText()));
    SetModified(true);
    if (image) {
        const TPicture& picture = image->Picture();
        last_graphic_class_ = picture.IsEmpty() ? nullptr : &picture.Graphic()->Class();
        AnnounceAssignedPicture(*this, [&] { Fire(&TqvCustomBlobEditProperties::OnAssignPicture, picture); });
    }
    PostIfImmediate();
}

// --- text and value

Variant TqvCustomBlobEdit::GetCurrentValue() const {
    if (OpenMemo())
        return OpenMemo()->Text();
    return HasShownPopupWindow() && PopupImage() ? PopupImage()->EditValue() : EditValue();
}

// What was discarded still stands in the closed memo.
QString TqvCustomBlobEdit::ComposeDisplayText() const {
    return ActiveProperties().BlobEditKind() == TqvBlobEditKind::Memo ? MemoTextOf(GetCurrentValue()) : QString();
}

QString TqvCustomBlobEdit::GetTextForMessage() const {
    return Is(ComponentState::Designing) || IsMemo() ? MemoTextOf(GetCurrentValue()) : QString();
}

bool TqvCustomBlobEdit::SetTextFromMessage(const QString& text) {
    if (!Is(ComponentState::Designing) && !IsMemo())
        return false;
    if (TqvPopupMemo* const memo = OpenMemo()) {
        memo->SetEditText(text);
        PopupWindow().EnableOK(memo->ModifiedAfterEnter());
    } else {
        SetEditValue(text);
    }
    return true;
}

void TqvCustomBlobEdit::SetEditText(const QString& text) {
    if (OpenMemo())
        SetText(text);
    else if (IsMemo())
        TqvCustomPopupEdit::SetEditText(text);
}

// OnValidate may have corrected the text.
void TqvCustomBlobEdit::InternalSetDisplayValue(const Variant& display_value) {
    const QString text = PlainText(display_value);
    if (!IsMemo() || text == ComposeDisplayText())
        return;
    if (OpenMemo())
        SetTextFromMessage(text);
    else
        InternalSetEditValue(text, Validate::No);
}

void TqvCustomBlobEdit::SyncEditValueFromText() {
    if (OpenMemo())
        TqvCustomPopupEdit::SyncEditValueFromText();
}

void TqvCustomBlobEdit::DoEditKeyPress(QChar& key) {
    TqvCustomPopupEdit::DoEditKeyPress(key);
    key = {};
}

}  // namespace kwv

// An editor for a large value. Closed, it shows an icon or a few words; its popup has a memo for a text, or an image
// editor for a picture.
//
// The value goes into that control when the popup opens. It comes back when the popup closes, if it was changed and
// the popup wasn't cancelled.
#pragma once

#include "library/editors/set/pictures/blob_properties.h"

namespace kwv {

class TqvBlobEditPopupWindow;
class TqvPopupImage;
class TqvPopupMemo;

class TqvCustomBlobEdit : public EditorWith<TqvCustomPopupEdit, TqvCustomBlobEditProperties> {
public:
    using EditorWith::EditorWith;
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    // --- the popup
    TqvBlobEditPopupWindow& PopupWindow() const;
    // The memo or the image editor. It is made at the first opening, and anew when the kind has changed.
    TqvCustomEdit* PopupContentControl() const { return content_.get(); }

    // --- pictures
    const ClassInfo* GetGraphicClass(GraphicUse use);
    // Asked on a form when the properties name no class. In place it is their own event that is asked.
    TqvImageEditGraphicClassEvent OnEditGetGraphicClass;
    // That of the picture that was saved last. Null: it was empty.
    const ClassInfo* LastGraphicClass() const { return last_graphic_class_; }

    // --- text and value. While the popup is open they are those of its control. Only a memo has a text.
    Variant GetCurrentValue() const override;
    QString ComposeDisplayText() const override;
    void SetEditText(const QString& text) override;
    void PasteFromClipboard() override {}
    bool InnerEditDisplaysValue() const override { return false; }
    bool AwaitsAnswer() const override {
        return TqvCustomPopupEdit::AwaitsAnswer() || (content_ && content_->AwaitsAnswer());
    }

protected:
    // Runs before each opening, and hands the value to the control.
    virtual void CreatePopupControls();
    virtual void DestroyPopupControls() { content_.reset(); }
    // The OnEditing of the control.
    virtual void PopupControlEditing(TPersistent& /*sender*/, bool& can_edit) { can_edit = DoEditing(); }

    void BeforeDestruction() override;
    void ApplyPropertiesChange() override;
    void StyleChanged(TqvContainerStyle& style) override;

    // --- the popup. Its control is the editor's own, so none is borrowed through properties that others may share.
    void DoInitPopup() override;
    bool CanDropDown() const override { return content_ != nullptr; }
    void SavePopupControlData() override {}
    void InitializePopupWindow() override;
    TSize GetPopupWindowClientPreferredSize() override;
    void PositionPopupWindowChildren(const TRect& client) override;
    TWinControl* GetPopupFocusedControl() const override { return content_.get(); }
    void PopupWindowClosed() override;
    void StoreOwnTyping() override;

    // --- text and value. The inner edit only takes the keys, and stays empty.
    QString GetTextForMessage() const override;
    bool SetTextFromMessage(const QString& text) override;
    void SynchronizeDisplayValue() override { UpdateStateFromCursor(); }
    void InternalSetDisplayValue(const Variant& display_value) override;
    void SetInnerEditDisplayValue(const Variant&) override {}
    void SyncEditValueFromText() override;
    void DoEditKeyPress(QChar& key) override;
    bool IsValueChangingKey(int, ShiftState) const override { return false; }
    bool IsValueChangingChar(QChar) const override { return false; }

private:
    bool IsMemo() const { return ActiveProperties().ResolveAutoKind() == TqvBlobEditKind::Memo; }
    // Each is null unless the control is of that kind; the first also while the popup is closed.
    TqvPopupMemo* OpenMemo() const;
    TqvPopupImage* PopupImage() const;

    template <class Content>
    void UseContent();
    void UpdateContentSettings();
    void PopupImageClosed(TqvEditCloseUpReason reason);
    // Whether a popup that closes for this reason leaves its content in the editor.
    bool KeepsPopupData(TqvEditCloseUpReason reason) const;
    void SavePopupData();

    Owned<TqvCustomEdit> content_;
    const ClassInfo* last_graphic_class_ = nullptr;
};

class TqvBlobEdit : public EditorWith<TqvCustomBlobEdit, TqvBlobEditProperties> {
public:
    using EditorWith::EditorWith;
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
};

}  // namespace kwv

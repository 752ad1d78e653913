// The editor for a picture. A person changes it through the clipboard and through files, by keys or from its menu.
//
//     photo->Properties().SetGraphicClassName(u"TJPEGImage"_s);
//     photo->SetEditValue(Variant::Bytes(bytes_of_a_file));
//
// Its sources: image_edit.cpp (picture, value and scrolling), image_edit_commands.cpp (clipboard, files, keys, menu).
#pragma once

#include "library/editors/control/custom_edit.h"
#include "library/editors/set/pictures/image_properties.h"
#include "platform/base/literals.h"

namespace kwv {

class TqvCustomImage : public EditorWith<TqvCustomEdit, TqvCustomImageProperties> {
public:
    using EditorWith::EditorWith;
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    // --- settings
    // Asked on a form when the properties name no class. In place it is their own event that is asked.
    TqvImageEditGraphicClassEvent OnGetGraphicClass;

    // --- the picture
    // A change of it fires OnChange. A new EditValue doesn't.
    TPicture& Picture() const { return picture_; }
    void SetPicture(const TPicture& value) { picture_.Assign(value); }
    // The bytes of the picture, or Null. A value that couldn't be read comes back whole until the picture is changed.
    Variant EditValue() const override { return picture_.IsEmpty() ? unread_value_ : PictureToValue(picture_); }

    // --- what its menu does. What changes the picture asks DoEditing.
    void CopyToClipboard() override;
    void CutToClipboard() override;
    void PasteFromClipboard() override;
    void DeletePicture();
    // These two ask for the file. One that can't be read or written raises, and the picture stays.
    void LoadFromFile();
    void SaveToFile();

    // It counts as focused while one of its dialogs is open.
    bool Focused() const override { return is_dialog_open_ || TqvCustomEdit::Focused(); }

protected:
    virtual const ClassInfo* GetGraphicClass(GraphicUse use);
    virtual bool CanPasteFromClipboard() const;
    virtual void DoCustomClick() { Fire(&TqvCustomImageProperties::OnCustomClick); }
    virtual void PictureLoadedFromFile(const QString& /*file_name*/) {}

    void Initialize() override;
    void ApplyPropertiesChange() override;
    void InternalSetEditValue(const Variant& value, Validate validate) override;

    // --- size and scrolling
    bool CanAutoSize() const override { return TqvCustomEdit::CanAutoSize() && !picture_.IsEmpty(); }
    bool IsButtonsAutoWidth() const override { return true; }
    void AlignInnerControl() override;
    void InitializeViewData(TqvCustomEditViewData& view_data) override;
    TRect GetClientBounds() const override;
    bool HasScrollBars() const override { return !IsInplace(); }
    bool IsPixelScrollBar(ScrollBarKind) const override { return true; }
    void InitScrollBarsParameters() override;
    void Scroll(ScrollBarKind kind, ScrollCode code, int& position) override;

    // --- keys and the menu
    void DoEditKeyDown(int& key, ShiftState shift) override;
    void DoEditKeyPress(QChar& key) override;
    bool NeedsAfterKeyDown(int key, ShiftState shift) const override;
    void Dispatch(TMessage& message) override;
    void DoContextPopup(TPoint at, bool& handled) override;

private:
    void PictureChanged();
    void ShowPicture();
    // How far the picture reaches beyond the client area. 0 where it doesn't scroll.
    TSize ScrollRange() const;

    bool HasOwnMenu() const { return !PopupMenu() && ActiveProperties().PopupMenuLayout().MenuItems; }
    TqvPopupMenuItems PossibleCommands() const;
    void RunCommand(TqvPopupMenuItem command);
    QString ChooseFile(bool is_saving, const ClassInfo* graphic_class);
    void TakePicture(const TPicture& loaded);

    mutable TPicture picture_;
    Variant unread_value_ = Variant::Null();
    TPoint scrolled_;
    TImageEditMenu* menu_ = nullptr;  // Made when it is first shown.
    bool is_reading_value_ = false;
    bool is_dialog_open_ = false;
};

class TqvImage : public EditorWith<TqvCustomImage, TqvImageProperties> {
public:
    using EditorWith::EditorWith;
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
};

}  // namespace kwv

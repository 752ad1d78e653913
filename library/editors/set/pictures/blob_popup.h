// What stands in the popup of a BLOB editor: a memo or an image editor, and the window with its two buttons.
#pragma once

#include "library/editors/dropdown/popup_edit.h"
#include "library/editors/push_button/push_button.h"
#include "library/editors/set/pictures/image_edit.h"
#include "library/editors/set/texts/memo.h"

namespace kwv {

class TqvCustomBlobEdit;

class TqvPopupMemo : public TqvMemo {
public:
    TqvPopupMemo(TComponent* owner, TqvCustomBlobEdit& blob_edit) : TqvMemo(owner), blob_edit_(blob_edit) {}
    TqvCustomBlobEdit& BlobEdit() const { return blob_edit_; }

    // Takes the settings of the BLOB editor.
    void FollowBlobEdit();
    void SetEditValueSilently(const Variant& value) override;

protected:
    void KeyDown(int& key, ShiftState shift) override;

private:
    TqvCustomBlobEdit& blob_edit_;
};

class TqvPopupImage : public TqvImage {
public:
    TqvPopupImage(TComponent* owner, TqvCustomBlobEdit& blob_edit) : TqvImage(owner), blob_edit_(blob_edit) {}
    TqvCustomBlobEdit& BlobEdit() const { return blob_edit_; }

    // Takes the settings of the BLOB editor.
    void FollowBlobEdit();

protected:
    const ClassInfo* GetGraphicClass(GraphicUse use) override;
    void KeyDown(int& key, ShiftState shift) override;

private:
    TqvCustomBlobEdit& blob_edit_;
};

// Its system panel has OK and Cancel, or for what can only be read, Close.
class TqvBlobEditPopupWindow : public TqvPopupEditPopupWindow {
public:
    using TqvPopupEditPopupWindow::TqvPopupEditPopupWindow;
    TqvCustomBlobEdit& BlobEdit() const;

    // Null before the first opening, and OK also while the editor is read-only.
    TqvButton* OKButton() const { return ok_.get(); }
    TqvButton* CancelButton() const { return cancel_.get(); }

    // Makes the buttons that the editor needs now, in its font, and gives the panel room for them.
    void PrepareButtons();
    // OK is disabled until there is a change to keep, and then it is the default button.
    void EnableOK(bool value);
    // Called when the window has its size.
    void PlaceButtons();

    // Gives the window the result of a key that closes it. Answers whether it is such a key.
    enum class EnterKey : bool { Closes, BreaksLine };
    bool CloseByKey(int key, ShiftState shift, EnterKey enter);

protected:
    void SendCharToFocused(QChar key) override;

private:
    void PrepareButton(Owned<TqvButton>& button, const QString& caption, int result);

    Owned<TqvButton> ok_, cancel_;
    TSize button_size_;
};

}  // namespace kwv

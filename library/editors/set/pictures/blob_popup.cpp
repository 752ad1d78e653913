#include "library/editors/set/pictures/blob_popup.h"

#include "library/editors/description/edit_strings.h"
#include "library/editors/set/pictures/blob_edit.h"
#include "platform/controls/edit.h"
#include "platform/drawing/text.h"
#include "platform/values/rounding.h"
#include "platform/windows/desk.h"

namespace kwv {

using EnterKey = TqvBlobEditPopupWindow::EnterKey;

// --- the memo

void TqvPopupMemo::FollowBlobEdit() {
    const TqvCustomBlobEditProperties& source = blob_edit_.ActiveProperties();
    TqvMemoProperties& own = Properties();
    const Updating update(own);
    own.SetCharCase(source.MemoCharCase);
    own.SetImeMode(source.ImeMode());
    own.SetImeName(source.ImeName());
    own.SetMaxLength(source.MemoMaxLength);
    own.SetOEMConvert(source.MemoOEMConvert);
    own.SetScrollBars(source.MemoScrollBars);
    own.SetWantReturns(source.MemoWantReturns);
    own.SetWantTabs(source.MemoWantTabs);
    own.SetWordWrap(source.MemoWordWrap);
    Style().SetFont(blob_edit_.GetActiveDisplayFont());
    Style().SetColor(blob_edit_.GetBackgroundColor());
}

void TqvPopupMemo::SetEditValueSilently(const Variant& value) { blob_edit_.SetEditValueSilently(value); }

// The character of a key that closes the popup must not be typed.
void TqvPopupMemo::KeyDown(int& key, ShiftState shift) {
    const EnterKey enter = Properties().WantReturns() ? EnterKey::BreaksLine : EnterKey::Closes;
    if (!blob_edit_.PopupWindow().CloseByKey(key, shift, enter))
        return TqvMemo::KeyDown(key, shift);
    key = 0;
    Desk::Get().RemovePending(*InnerEdit(), WM_CHAR);
}

// --- the image editor

void TqvPopupImage::FollowBlobEdit() {
    const TqvCustomBlobEditProperties& source = blob_edit_.ActiveProperties();
    TqvImageProperties& own = Properties();
    const Updating update(own);
    own.SetShowFocusRect(false);
    own.SetStretch(true);
    own.SetCustomFilter(source.PictureFilter);
    own.SetGraphicTransparency(source.PictureTransparency);
    own.SetPictureClass(source.PictureGraphicClass());

    TqvPopupMenuItems items = source.ShowExPopupItems ? ClipboardMenuItems | FileMenuItems : ClipboardMenuItems;
    own.PopupMenuLayout().MenuItems = source.ShowPicturePopup ? items : TqvPopupMenuItems();
}

const ClassInfo* TqvPopupImage::GetGraphicClass(GraphicUse use) { return blob_edit_.GetGraphicClass(use); }

void TqvPopupImage::KeyDown(int& key, ShiftState shift) {
    if (blob_edit_.PopupWindow().CloseByKey(key, shift, EnterKey::Closes))
        key = 0;
    else
        TqvImage::KeyDown(key, shift);
}

// --- the window's keys

TqvCustomBlobEdit& TqvBlobEditPopupWindow::BlobEdit() const { return static_cast<TqvCustomBlobEdit&>(Edit()); }

bool TqvBlobEditPopupWindow::CloseByKey(int key, ShiftState shift, EnterKey enter) {
    if (key == VK_ESCAPE)
        Result = mrCancel;
    else if (IsPopupToggleKey(key, shift))
        Result = BlobEdit().ActiveProperties().AlwaysSaveData ? mrOk : mrCancel;
    else if (key == VK_RETURN && (enter == EnterKey::Closes || shift.testFlag(Shift::Ctrl)))
        Result = mrOk;
    else
        return false;
    return true;
}

// An input method hands over a whole word, whose first letter replaces the text.
void TqvBlobEditPopupWindow::SendCharToFocused(QChar key) {
    auto* const memo = dynamic_cast<TqvPopupMemo*>(BlobEdit().PopupContentControl());
    const bool is_first = memo && !memo->ModifiedAfterEnter();
    if (is_first && !memo->IsValueReadOnly() && BlobEdit().ActiveProperties().MemoAutoReplace)
        memo->SelectAll();
    TqvPopupEditPopupWindow::SendCharToFocused(key);
}

// --- its buttons

void TqvBlobEditPopupWindow::PrepareButtons() {
    const TqvCustomBlobEdit& edit = BlobEdit();
    if (edit.ActiveProperties().PopupFontSizeFromEditor) {
        TFont font = Font();
        font.Height = edit.GetActiveDisplayFont().Height;
        SetFont(font);
    }
    const bool is_read_only = edit.IsValueReadOnly();
    const QString ok = EditString("qvSBlobButtonOK");
    const QString cancel = is_read_only ? EditString("qvSBlobButtonClose") : EditString("qvSBlobButtonCancel");
    const auto width_for = [this](const QString& caption) { return RunWidth(Font(), caption + u"00"_s); };
    button_size_ = {std::max(width_for(ok), width_for(cancel)), MulDiv(FontHeight(Font()), 20, 13)};

    if (is_read_only)
        ok_.reset();
    else
        PrepareButton(ok_, ok, mrOk);
    PrepareButton(cancel_, cancel, mrCancel);
    cancel_->Cancel = true;

    const auto [width, height] = button_size_;
    ViewInfo().SysPanelStyle = true;
    ViewInfo().CloseButton = false;
    ViewInfo().SysPanelMinHeight = height + height / 3;
    MinWidth = Desk::Get().Metrics.ScrollBarWidth + (height / 3 + width) * (ok_ ? 2 : 1) + height / 2;
}

void TqvBlobEditPopupWindow::PrepareButton(Owned<TqvButton>& button, const QString& caption, int result) {
    if (!button) {
        button = MakeOwned<TqvButton>();
        button->ModalResult = result;
        button->LookAndFeel().SetMaster(&Edit().PopupLookAndFeel());
        button->SetParent(this);
    }
    button->SetCaption(caption);
}

void TqvBlobEditPopupWindow::EnableOK(bool value) {
    if (!ok_)
        return;
    ok_->SetEnabled(value);
    ok_->SetDefault(value);
}

// They keep to the right end of the panel, and clear of the grip.
void TqvBlobEditPopupWindow::PlaceButtons() {
    if (!cancel_)
        return;
    const TqvCustomEditPopupWindowViewInfo& frame = ViewInfo();
    const auto [width, height] = button_size_;
    const bool has_grip_at_right = !frame.GripBounds.IsEmpty() && !IsAtLeft(frame.GripCorner);
    const int right = (has_grip_at_right ? frame.GripBounds.Left : frame.FrameInnerBounds.Right) - height / 6;
    const int margin = (frame.SysPanelHeight - height) / 2;
    const int top = IsAtTop(frame.GripCorner) ? frame.FrameInnerBounds.Top + margin
                                              : frame.FrameInnerBounds.Bottom - margin - height;
    cancel_->SetBounds(right - width, top, width, height);
    if (ok_)
        ok_->SetBounds(right - 2 * width - height / 3, top, width, height);
}

}  // namespace kwv

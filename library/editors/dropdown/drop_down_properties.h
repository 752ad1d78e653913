// The settings that all drop-down editors have: when their popup opens, where, and how large it is.
#pragma once

#include "library/editors/masks/mask_edit_properties.h"
#include "library/foundation/popups/popup_window.h"

namespace kwv {

class TqvCustomDropDownEdit;
class TqvCustomEditPopupWindow;

// Makes popup windows of one class: `PopupWindowOf<T>` (edit_popup_window.h).
using TqvCustomEditPopupWindowClass = TqvCustomEditPopupWindow* (*)(TComponent* owner, TqvCustomDropDownEdit& edit);

class TqvCustomDropDownEditProperties : public TqvCustomMaskEditProperties {
public:
    explicit TqvCustomDropDownEditProperties(TPersistent* owner = nullptr);

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    // --- the button
    // The picture that takes the place of the arrow while it isn't empty. Null when there is no button to carry it.
    TBitmap* ButtonGlyph() const;
    // Copies the picture. Null brings the arrow back.
    void SetButtonGlyph(const TBitmap* value);
    int GlyphCarrierIndex() const { return glyph_carrier_index_; }
    // Moves the picture to another button.
    void SetGlyphButtonIndex(int index);
    // Whether the button stays down while the popup is open. In the native look it always does.
    bool KeepArrowButtonPressed() const { return keep_arrow_button_pressed_; }
    void SetKeepArrowButtonPressed(bool value) { Change(keep_arrow_button_pressed_, value); }

    // --- opening and closing
    // Whether typing opens the popup.
    bool ImmediateDropDown = true;
    // Whether an in-place editor opens the popup as soon as it is activated.
    bool ImmediatePopup = false;
    // Whether Tab takes what is chosen in the popup before it moves on.
    bool PostPopupValueOnTab = false;

    // --- the place of the popup. Along its direction it stands beside the editor, across it in line with one end.
    Qt::Orientation DropDirection = Qt::Vertical;
    TqvPopupPlacement PopupAlignHorz = TqvPopupPlacement::Start;
    TqvPopupPlacement PopupAlignVert = TqvPopupPlacement::End;
    // PopupAlignHorz, as stored forms name it.
    kwv::Alignment PopupAlignment() const;
    void SetPopupAlignment(kwv::Alignment value);

    // --- its size, with the frame. These take effect at the next opening.
    // Whether it takes the size of its content, and not PopupWidth and PopupHeight.
    bool PopupAutoSize = true;
    // With 0 it is as wide as the editor. Any other width is at least PopupMinWidth.
    int PopupWidth() const { return popup_size_.Width; }
    void SetPopupWidth(int value) { popup_size_.Width = value > 0 ? std::max(value, PopupMinWidth()) : 0; }
    int PopupHeight() const { return popup_size_.Height; }
    void SetPopupHeight(int value) { popup_size_.Height = std::max(value, PopupMinHeight()); }
    int PopupMinWidth() const { return popup_min_size_.Width; }
    void SetPopupMinWidth(int value);
    int PopupMinHeight() const { return popup_min_size_.Height; }
    void SetPopupMinHeight(int value);

    // --- its frame
    bool PopupClientEdge() const { return popup_client_edge_; }
    void SetPopupClientEdge(bool value) { Change(popup_client_edge_, value); }
    // A person sizes it by the grip, which stands in the system panel.
    bool PopupSizeable() const { return popup_sizeable_; }
    void SetPopupSizeable(bool value) { Change(popup_sizeable_, value); }
    bool PopupSysPanelStyle() const { return popup_sys_panel_style_; }
    void SetPopupSysPanelStyle(bool value) { Change(popup_sys_panel_style_, value); }

    // --- events, in the order of a popup's cycle. OnPopupClosed comes between the last two.
    // The popup is about to open: the time to fill it.
    TNotifyEvent OnInitPopup;
    TNotifyEvent OnPopup;
    // Asked when the close button or a modal result would close the popup.
    Event<TPersistent& /*sender*/, bool& /*can_close*/> OnCloseQuery;
    // Follows each OnInitPopup that has succeeded, even if no popup was shown.
    TNotifyEvent OnPopupFinished;
    TNotifyEvent OnCloseUp;

    // --- what this kind of drop-down editor is
    virtual int GetDropDownButtonIndex() const { return 0; }
    // Whether a click on the text opens the popup too.
    virtual bool DropDownOnClick() const { return false; }
    // Whether the popup has set the value by the time it closes, so that only posting is left.
    virtual bool HandlesCloseUpValue() const { return false; }
    virtual TqvCustomEditPopupWindowClass GetPopupWindowClass() const;
    // Whether the popup is made smaller where the screen has too little room. Otherwise it is moved.
    virtual bool CanShrinkPopup() const { return true; }
    // Whether the focus goes into the popup. Otherwise the editor keeps it and works the popup by its keys.
    virtual bool PopupCapturesFocus() const { return false; }

    TqvCustomEditClass GetEditorClass() const override;
    TqvCustomEditViewDataClass GetViewDataClass() const override;
    bool IsLookupListPopup() const override { return true; }

protected:
    void AssignSettings(const TqvCustomEditProperties& source) override;
    void DoChanged() override;

private:
    TqvEditButton* GlyphCarrier() const;
    void UpdateGlyphCarrierKind();

    TSize popup_size_, popup_min_size_;
    int glyph_carrier_index_ = 0;
    bool keep_arrow_button_pressed_ = false;
    bool popup_client_edge_ = false;
    bool popup_sizeable_ = false;
    bool popup_sys_panel_style_ = false;
};

}  // namespace kwv

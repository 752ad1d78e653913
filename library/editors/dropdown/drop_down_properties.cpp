#include "library/editors/dropdown/drop_down_properties.h"

#include "library/editors/description/published_settings.h"
#include "library/editors/dropdown/drop_down_edit.h"
#include "library/editors/dropdown/drop_down_view.h"
#include "library/editors/dropdown/edit_popup_window.h"
#include "platform/drawing/bitmap.h"

namespace kwv {

const ClassInfo& TqvCustomDropDownEditProperties::Info() {
    using Own = TqvCustomDropDownEditProperties;
    static const ClassInfo info =
        Unpublished(Describe<Own>("TqvCustomDropDownEditProperties", TqvCustomMaskEditProperties::Info())
                        .Object("ButtonGlyph", &Own::ButtonGlyph)
                        .Field("ImmediateDropDown", &Own::ImmediateDropDown, true)
                        .Field("ImmediatePopup", &Own::ImmediatePopup, false)
                        .Property("PopupAlignment", &Own::PopupAlignment, &Own::SetPopupAlignment, Alignment::Left)
                        .Field("PopupAutoSize", &Own::PopupAutoSize, true)
                        .Property("PopupClientEdge", &Own::PopupClientEdge, &Own::SetPopupClientEdge, false)
                        .Property("PopupHeight", &Own::PopupHeight, &Own::SetPopupHeight, 0)
                        .Property("PopupMinHeight", &Own::PopupMinHeight, &Own::SetPopupMinHeight, 0)
                        .Property("PopupMinWidth", &Own::PopupMinWidth, &Own::SetPopupMinWidth, 0)
                        .Property("PopupSizeable", &Own::PopupSizeable, &Own::SetPopupSizeable, false)
                        .Property("PopupSysPanelStyle", &Own::PopupSysPanelStyle, &Own::SetPopupSysPanelStyle, false)
                        .Property("PopupWidth", &Own::PopupWidth, &Own::SetPopupWidth, 0)
                        .Field("PostPopupValueOnTab", &Own::PostPopupValueOnTab, false)
                        .Event("OnCloseQuery", &Own::OnCloseQuery)
                        .Event("OnCloseUp", &Own::OnCloseUp)
                        .Event("OnInitPopup", &Own::OnInitPopup)
                        .Event("OnPopup", &Own::OnPopup)
                        .Event("OnPopupClosed", &Own::OnPopupClosed)
                        .Event("OnPopupFinished", &Own::OnPopupFinished));
    return info;
}

TqvCustomDropDownEditProperties::TqvCustomDropDownEditProperties(TPersistent* owner)
    : TqvCustomMaskEditProperties(owner) {
    const auto silence = Silently();
    Buttons().Add().SetKind(TqvEditButtonKind::Down);
}

// The picture has come with the buttons.
void TqvCustomDropDownEditProperties::AssignSettings(const TqvCustomEditProperties& source) {
    TqvCustomMaskEditProperties::AssignSettings(source);
    const auto* const other = dynamic_cast<const TqvCustomDropDownEditProperties*>(&source);
    if (!other)
        return;
    SetKeepArrowButtonPressed(other->keep_arrow_button_pressed_);
    ImmediateDropDown = other->ImmediateDropDown;
    ImmediatePopup = other->ImmediatePopup;
    PostPopupValueOnTab = other->PostPopupValueOnTab;
    DropDirection = other->DropDirection;
    Change(PopupAlignHorz, other->PopupAlignHorz);
    PopupAlignVert = other->PopupAlignVert;
    PopupAutoSize = other->PopupAutoSize;
    popup_size_ = other->popup_size_;
    popup_min_size_ = other->popup_min_size_;
    SetPopupClientEdge(other->popup_client_edge_);
    SetPopupSizeable(other->popup_sizeable_);
    SetPopupSysPanelStyle(other->popup_sys_panel_style_);
}

TqvCustomEditClass TqvCustomDropDownEditProperties::GetEditorClass() const {
    return EditOf<TqvCustomDropDownEdit>::Create;
}

TqvCustomEditViewDataClass TqvCustomDropDownEditProperties::GetViewDataClass() const {
    return ViewDataOf<TqvCustomDropDownEditViewData>;
}

TqvCustomEditPopupWindowClass TqvCustomDropDownEditProperties::GetPopupWindowClass() const {
    return PopupWindowOf<TqvCustomEditPopupWindow>;
}

// --- the picture on the button

TqvEditButton* TqvCustomDropDownEditProperties::GlyphCarrier() const {
    const bool exists = glyph_carrier_index_ >= 0 && glyph_carrier_index_ < Buttons().Count();
    return exists ? &Buttons()[glyph_carrier_index_] : nullptr;
}

TBitmap* TqvCustomDropDownEditProperties::ButtonGlyph() const {
    return GlyphCarrier() ? &GlyphCarrier()->Glyph() : nullptr;
}

void TqvCustomDropDownEditProperties::SetButtonGlyph(const TBitmap* value) {
    if (!GlyphCarrier())
        return;
    const Updating update(*this);
    GlyphCarrier()->SetGlyph(value);
    UpdateGlyphCarrierKind();
}

void TqvCustomDropDownEditProperties::SetGlyphButtonIndex(int index) {
    if (index == glyph_carrier_index_)
        return;
    const Updating update(*this);
    const TBitmap glyph = ButtonGlyph() ? *ButtonGlyph() : TBitmap();
    SetButtonGlyph(nullptr);
    glyph_carrier_index_ = index;
    SetButtonGlyph(&glyph);
}

void TqvCustomDropDownEditProperties::UpdateGlyphCarrierKind() {
    TqvEditButton* const button = GlyphCarrier();
    if (button && !button->Glyph().IsEmpty())
        button->SetKind(TqvEditButtonKind::Glyph);
    else if (button && button->Kind() == TqvEditButtonKind::Glyph)
        button->SetKind(TqvEditButtonKind::Down);
}

// A picture may have been loaded straight into the button.
void TqvCustomDropDownEditProperties::DoChanged() {
    {
        const auto silence = Silently();
        UpdateGlyphCarrierKind();
    }
    TqvCustomMaskEditProperties::DoChanged();
}

// --- place and size

Alignment TqvCustomDropDownEditProperties::PopupAlignment() const {
    constexpr kwv::Alignment ByPlacement[] = {Alignment::Left, Alignment::Center, Alignment::Right};
    return ByPlacement[std::size_t(PopupAlignHorz)];
}

void TqvCustomDropDownEditProperties::SetPopupAlignment(kwv::Alignment value) {
    using enum TqvPopupPlacement;
    Change(PopupAlignHorz, value == Alignment::Left ? Start : value == Alignment::Right ? End : Center);
}

void TqvCustomDropDownEditProperties::SetPopupMinWidth(int value) {
    popup_min_size_.Width = std::max(value, 0);
    SetPopupWidth(PopupWidth());
}

void TqvCustomDropDownEditProperties::SetPopupMinHeight(int value) {
    popup_min_size_.Height = std::max(value, 0);
    SetPopupHeight(PopupHeight());
}

}  // namespace kwv

// A drop-down editor whose popup is a list of its items. The focus stays in the editor, which works the list.
//
//     auto* const fruit = Create<TqvComboBox>(form);
//     fruit->Properties().Items().Add(u"Apple"_s);
//     fruit->Properties().SetDropDownListStyle(TqvEditDropDownListStyle::FixedList);
//     fruit->OnClick = [fruit](TPersistent&) { Show(fruit->ItemIndex()); };
//
// OnClick fires when another item is chosen, and never for the mouse itself.
#pragma once

#include "library/editors/dropdown/combo_box_properties.h"
#include "library/editors/dropdown/drop_down_edit.h"
#include "platform/base/literals.h"

namespace kwv {

class TqvCustomComboBox : public EditorWith<TqvCustomDropDownEdit, TqvCustomComboBoxProperties> {
public:
    using EditorWith::EditorWith;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    bool IsFreeTextInput() const override;
    void Activate(TqvEditDataSlot& edit_data) override;

    // --- what its list and its view ask
    bool HasDrawItemEvent() const { return HasHandler(&TqvCustomComboBoxProperties::OnDrawItem); }
    bool HasMeasureItemEvent() const { return HasHandler(&TqvCustomComboBoxProperties::OnMeasureItem); }
    void DoDrawItem(TCanvas& canvas, int index, const TRect& rect, ComboItemState state);
    void DoMeasureItem(int index, TCanvas& canvas, int& height);

protected:
    void Initialize() override;
    TCustomEdit* CreateInnerEdit() override;
    bool CanDropDown() const override;
    void InitializePopupWindow() override;
    TSize GetPopupWindowClientPreferredSize() override;
    void PopupWindowShowed() override;
    void InnerEditChanged() override;
    void DblClick() override;
    void MouseMove(ShiftState shift, int x, int y) override;
};

class TqvComboBox : public EditorWith<TqvCustomComboBox, TqvComboBoxProperties> {
public:
    using EditorWith::EditorWith;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    bool AcceptsFreeText() const override { return IsFreeTextInput(); }
};

}  // namespace kwv

// The settings of a combo box: its items, whether other texts may be typed, and how its list looks.
#pragma once

#include "library/editors/dropdown/drop_down_properties.h"
#include "platform/controls/list_box.h"

namespace kwv {

class TqvCustomComboBox;

enum class TqvEditDropDownListStyle : std::uint8_t {
    EditFixedList,  // Only what begins an item can be typed.
    EditList,       // Any text can be typed.
    FixedList,      // There is no caret; an item is chosen.
};
template <>
struct NamesOf<TqvEditDropDownListStyle> {
    static constexpr const char* Names[] = {"lsEditFixedList", "lsEditList", "lsFixedList"};
};

struct ComboItemState : ItemState {
    // The item is drawn in the editor or in a cell, and not in the list.
    bool ComboBoxEdit = false;
};

// The control is null in a cell. Brush and font of the canvas are set.
using TqvEditDrawItemEvent =
    Event<TqvCustomComboBox* /*control*/, TCanvas&, int /*index*/, const TRect&, ComboItemState>;
using TqvEditMeasureItemEvent = Event<TqvCustomComboBox& /*control*/, int /*index*/, TCanvas&, int& /*height*/>;

class TqvCustomComboBoxProperties : public TqvCustomDropDownEditProperties {
public:
    explicit TqvCustomComboBoxProperties(TPersistent* owner = nullptr);

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    // --- the items
    TStringList& Items() const { return LookupItems(); }
    bool Sorted() const { return LookupItemsSorted(); }
    void SetSorted(bool value) { SetLookupItemsSorted(value); }
    TqvEditDropDownListStyle DropDownListStyle() const { return list_style_; }
    void SetDropDownListStyle(TqvEditDropDownListStyle value) { Change(list_style_, value); }
    // Whether a double click chooses the next item, and the first after the last.
    bool Revertable = false;

    // --- the list
    // How many items show at once. Less than one is ignored.
    int DropDownRows() const { return drop_down_rows_; }
    void SetDropDownRows(int value);
    // With 0 it is the height of the font.
    int ItemHeight() const { return item_height_; }
    void SetItemHeight(int value) { Change(item_height_, std::max(value, 0)); }
    // Whether the list is as wide as its longest item, and not as DropDownWidth or the editor.
    bool DropDownAutoWidth() const { return PopupAutoSize; }
    void SetDropDownAutoWidth(bool value) { PopupAutoSize = value; }
    int DropDownWidth() const { return PopupWidth(); }
    void SetDropDownWidth(int value) { SetPopupWidth(value); }
    bool DropDownSizeable() const { return PopupSizeable(); }
    void SetDropDownSizeable(bool value) { SetPopupSizeable(value); }

    // Draws the items of the list. For a fixed list it draws the chosen one too, in the editor and in cells.
    TqvEditDrawItemEvent OnDrawItem;
    TqvEditMeasureItemEvent OnMeasureItem;
    void HandlerChanged() override { Changed(); }

    TqvCustomEditClass GetEditorClass() const override;
    TqvCustomEditViewDataClass GetViewDataClass() const override;
    TqvCustomEditViewInfoClass GetViewInfoClass() const override;
    TqvTextEditLookupDataClass GetLookupDataClass() const override;
    TqvCustomEditPopupWindowClass GetPopupWindowClass() const override;
    TqvEditEditingStyle GetEditingStyle() const override;
    int GetDropDownRowCount() const override { return drop_down_rows_; }
    bool HasLookupData() const override { return true; }
    bool DropDownOnClick() const override { return list_style_ == TqvEditDropDownListStyle::FixedList; }

protected:
    void AssignSettings(const TqvCustomEditProperties& source) override;

private:
    TqvEditDropDownListStyle list_style_ = TqvEditDropDownListStyle::EditList;
    int drop_down_rows_ = 8;
    int item_height_ = 0;
};

class TqvComboBoxProperties : public TqvCustomComboBoxProperties {
public:
    using TqvCustomComboBoxProperties::TqvCustomComboBoxProperties;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
};

}  // namespace kwv

// Check boxes, check lists, radio groups and group boxes: a column for each look.
#include "library/editors/set/checks/check_box.h"
#include "library/editors/set/checks/check_list_box.h"
#include "library/editors/set/groups/radio_button.h"
#include "library/editors/set/groups/radio_group.h"
#include "tools/gallery/cell_row.h"
#include "tools/gallery/looks.h"
#include "tools/gallery/pages.h"

namespace kwv {
namespace {

constexpr int CheckWidth = 150;

template <class T>
T& Put(TWinControl& parent, const QString& caption, const TRect& bounds) {
    T& control = *Create<T>(&parent);
    control.SetParent(&parent);
    control.SetCaption(caption);
    control.SetBounds(bounds);
    return control;
}

void AddShapes(TqvRadioGroupProperties& properties) {
    for (const QString& shape : {u"Sine"_s, u"Square"_s, u"Ramp"_s, u"噪声"_s})
        properties.Items().Add(shape);
    properties.SetColumns(2);
}

void AddCheckBoxes(GalleryPage& page, const Look& look) {
    auto& box = page.Add<TqvGroupBox>(look.Name, CheckWidth, 90);
    SetLook(box.Style().LookAndFeel(), look);
    box.SetCaption(u"Output"_s);
    const auto add = [&](const QString& caption, int top, const Variant& value) -> TqvCheckBox& {
        auto& check = Put<TqvCheckBox>(box, caption, {6, top, CheckWidth - 6, top + 21});
        SetLook(check.Style().LookAndFeel(), look);
        check.SetEditValue(value);
        return check;
    };
    add(u"&Enabled"_s, 18, true);
    add(u"Three states"_s, 40, Variant::Null()).Properties().SetAllowGrayed(true);
    add(u"Disabled"_s, 62, true).SetEnabled(false);
}

void AddCheckList(GalleryPage& page, const Look& look) {
    auto& list = page.Add<TqvCheckListBox>("Check list", CheckWidth, 64);
    SetLook(list.Style().LookAndFeel(), look);
    list.SetEditValueFormat(TqvCheckStatesValueFormat::StatesString);
    list.AllowGrayed = true;
    for (const QString& color : {u"Red"_s, u"Green"_s, u"Blue"_s, u"黄色"_s, u"White"_s})
        list.Items().Add(color).SetEnabled(color != u"Blue");
    list.SetEditValue(u"121"_s);
}

void AddRadioGroup(GalleryPage& page, const Look& look) {
    auto& group = page.Add<TqvRadioGroup>("Radio group", CheckWidth, 66);
    SetLook(group.Style().LookAndFeel(), look);
    group.SetCaption(u"Shape"_s);
    AddShapes(group.Properties());
    group.Properties().Items()[2].SetEnabled(false);
    group.SetItemIndex(1);
}

void AddTurnedBox(GalleryPage& page, const Look& look) {
    auto& box = page.Add<TqvGroupBox>("Radio buttons, panel", CheckWidth, 62);
    SetLook(box.Style().LookAndFeel(), look);
    box.SetCaption(u"Channel"_s);
    box.SetAlignment(TqvCaptionAlignment::LeftCenter);
    for (const int channel : {1, 2}) {
        const int left = channel * 56 - 30;
        auto& button = Put<TqvRadioButton>(box, u"CH%1"_s.arg(channel), {left, 10, left + 56, 28});
        SetLook(button.LookAndFeel(), look);
        button.SetChecked(channel == 1);
    }
    auto& panel = Put<TqvGroupBox>(box, u"Panel"_s, {26, 32, CheckWidth - 10, 54});
    SetLook(panel.Style().LookAndFeel(), look);
    panel.SetAlignment(TqvCaptionAlignment::CenterCenter);
    panel.PanelStyle().SetActive(true);
    panel.PanelStyle().SetOfficeBackgroundKind(TqvPanelOffice11BackgroundKind::Gradient);
}

void AddCells(GalleryPage& page, const Look& look) {
    auto& checks = page.Add<TCellRow>("Cells", CheckWidth, 22);
    SetLook(checks.LookAndFeel(), look);
    checks.Use<TqvCheckBoxProperties>();
    checks.SetValues({true, false, Variant::Null()});

    auto& shapes = page.Add<TCellRow>("A radio cell", CheckWidth, 38);
    SetLook(shapes.LookAndFeel(), look);
    AddShapes(shapes.Use<TqvRadioGroupProperties>());
    shapes.SetValues({u"Ramp"_s});
}

}  // namespace

void ShowChecksAndGroups(GalleryPage& page) {
    for (const Look& look : Looks) {
        for (const auto add : {AddCheckBoxes, AddCheckList, AddRadioGroup, AddTurnedBox, AddCells})
            add(page, look);
        page.BeginColumn();
    }
}

}  // namespace kwv

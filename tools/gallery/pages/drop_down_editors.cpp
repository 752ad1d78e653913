// Combo boxes and popup edits to open, and the frames of their popups laid out side by side.
#include "library/editors/dropdown/combo_box.h"
#include "library/editors/dropdown/popup_edit.h"
#include "library/editors/list_box/styled_list_box.h"
#include "library/editors/push_button/push_button.h"
#include "platform/controls/panel.h"
#include "platform/drawing/text.h"
#include "tools/gallery/cell_row.h"
#include "tools/gallery/looks.h"
#include "tools/gallery/pages.h"

namespace kwv {

namespace {

using ComboStyle = TqvEditDropDownListStyle;
using PopupBorder = TqvEditPopupBorderStyle;

constexpr int ComboWidth = 150;

void AddWaveforms(TqvCustomComboBoxProperties& properties) {
    for (const char* const name : {"Sine", "Square", "Ramp", "Pulse", "Noise", "DC", "Sinc", "Exponential rise",
                                   "Exponential fall", "Cardiac", "Gauss", "Haversine", "Lorentz", "正弦波"})
        properties.Items().Add(QString::fromUtf8(name));
}

TqvComboBox& AddComboBox(GalleryPage& page, const char* heading, ComboStyle style, const Look& look) {
    auto& combo = page.Add<TqvComboBox>(heading, ComboWidth, 21);
    SetLook(combo.Style().LookAndFeel(), look);
    AddWaveforms(combo.Properties());
    combo.Properties().SetDropDownListStyle(style);
    combo.SetItemIndex(1);
    return combo;
}

void UseColors(TqvComboBoxProperties& properties) {
    static constexpr std::pair<const char*, TColor> Colors[] = {
        {"Red", clRed}, {"Green", clGreen}, {"Navy", clNavy}, {"Teal", clTeal}};
    properties.Items().Clear();
    for (const auto& [name, color] : Colors)
        properties.Items().Add(QString::fromLatin1(name));
    properties.SetDropDownListStyle(ComboStyle::FixedList);
    properties.SetItemHeight(20);
    properties.OnDrawItem = [](TqvCustomComboBox*, TCanvas& canvas, int index, TRect rect, ComboItemState) {
        canvas.FillRect(rect);
        canvas.FillRect({rect.Left + 2, rect.Top + 2, rect.Left + 20, rect.Bottom - 2}, Colors[index].second);
        rect.Left += 24;
        DrawText(canvas, QString::fromLatin1(Colors[index].first), rect, TextFormat::SingleLine | TextFormat::VCenter);
    };
}

// Its popup is a panel with a list, whose buttons close it.
TqvPopupEdit& AddPopupEdit(GalleryPage& page, const char* heading, const Look& look) {
    auto& edit = page.Add<TqvPopupEdit>(heading, ComboWidth, 21);
    SetLook(edit.Style().LookAndFeel(), look);
    auto* const panel = Create<TPanel>(&edit);
    panel->SetBevelOuter(PanelBevel::None);
    panel->SetBounds(0, 0, 190, 140);
    edit.Properties().SetPopupControl(panel);
    edit.Properties().SetPopupSysPanelStyle(true);

    auto* const list = Create<TqvListBox>(panel);
    list->SetParent(panel);
    list->SetBounds(6, 6, 178, 96);
    list->SetAnchors(Anchor::Left | Anchor::Top | Anchor::Right | Anchor::Bottom);
    list->Style().LookAndFeel().SetMaster(&edit.PopupLookAndFeel());
    for (const char* const unit : {"Hz", "kHz", "MHz", "mV", "V"})
        list->Items().Add(QString::fromLatin1(unit));
    for (const int result : {mrOk, mrCancel}) {
        auto* const button = Create<TqvButton>(panel);
        button->SetParent(panel);
        button->SetBounds(result == mrOk ? 30 : 109, 108, 75, 25);
        button->SetAnchors(Anchor::Right | Anchor::Bottom);
        button->SetCaption(result == mrOk ? u"OK"_s : u"Cancel"_s);
        button->SetDefault(result == mrOk);
        button->Cancel = result == mrCancel;
        button->ModalResult = result;
        button->LookAndFeel().SetMaster(&edit.PopupLookAndFeel());
    }
    edit.Properties().OnPopupClosed = [&edit, list](TPersistent&, TqvEditCloseUpReason reason) {
        if (reason == TqvEditCloseUpReason::Accept && list->ItemIndex() >= 0)
            edit.SetText(list->Items().Get(list->ItemIndex()));
    };
    return edit;
}

// A popup's frame without its window.
class TFrameSample : public TCustomControl {
public:
    using TCustomControl::TCustomControl;

    TqvCustomEditPopupWindowViewInfo Frame;

protected:
    void Paint(TCanvas& canvas) override {
        Frame.Calculate({Width(), Height()});
        Frame.Paint(canvas);
        canvas.FillRect(Frame.ClientRect, clWindow);
    }
};

void AddFrames(GalleryPage& page, const Look& look) {
    constexpr struct {
        const char* Name;
        PopupBorder Style;
        GripCorner Corner;
        bool Panel, InnerEdge, Shadow;
    } Samples[] = {
        {"single", PopupBorder::Single, GripCorner::BottomRight, true, false, false},
        {"with shadow", PopupBorder::Single, GripCorner::TopRight, true, true, true},
        {"3D frame", PopupBorder::Frame3D, GripCorner::BottomLeft, true, true, false},
        {"flat", PopupBorder::Flat, GripCorner::TopLeft, true, true, false},
        {"no panel", PopupBorder::Frame3D, GripCorner::BottomRight, false, false, true},
    };
    page.BeginColumn();
    for (const auto& sample : Samples) {
        const std::string heading = &sample == Samples ? look.Name : sample.Name;
        TqvCustomEditPopupWindowViewInfo& frame = page.Add<TFrameSample>(heading.c_str(), 76, 70).Frame;
        frame.LookAndFeelKind = look.Kind;
        frame.NativeStyle = look.IsNative;
        frame.PopupBorderStyle = sample.Style;
        frame.GripCorner = sample.Corner;
        frame.SysPanelStyle = frame.Sizeable = frame.CloseButton = sample.Panel;
        frame.InnerEdge = sample.InnerEdge;
        frame.Shadow = sample.Shadow && !look.IsNative;
    }
}

}  // namespace

void ShowDropDownEditors(GalleryPage& page) {
    for (const Look& look : Looks)
        AddComboBox(page, look.Name, ComboStyle::EditList, look).Properties().SetDropDownSizeable(true);
    for (const Look& look : Looks)
        AddComboBox(page, (look.Name + std::string(", fixed")).c_str(), ComboStyle::FixedList, look);

    page.BeginColumn();
    for (const Look& look : Looks)
        AddPopupEdit(page, (look.Name + std::string(", popup")).c_str(), look);
    const Look& plain = Looks[2];
    AddComboBox(page, "Only items", ComboStyle::EditFixedList, plain);
    AddComboBox(page, "With a shadow", ComboStyle::EditList, plain).Style().SetShadow(true);
    TqvComboBox& drawn = AddComboBox(page, "Drawn items", ComboStyle::FixedList, plain);
    UseColors(drawn.Properties());
    drawn.SetItemIndex(2);
    TqvComboBoxProperties& upwards = AddComboBox(page, "Up and to the left", ComboStyle::EditList, plain).Properties();
    upwards.SetDropDownSizeable(true);
    upwards.SetPopupAlignment(Alignment::Right);
    upwards.PopupAlignVert = TqvPopupPlacement::Start;
    auto& cells = page.Add<TCellRow>("In cells", ComboWidth + 30, 20);
    UseColors(cells.Use<TqvComboBoxProperties>());
    cells.SetValues({u"Teal"_s, u"Red"_s});

    for (const Look& look : Looks)
        AddFrames(page, look);
}

}  // namespace kwv

// Push buttons of each kind and a list box, in each look.
#include "library/editors/list_box/styled_list_box.h"
#include "library/editors/push_button/push_button.h"
#include "tools/gallery/looks.h"
#include "tools/gallery/pages.h"

namespace kwv {

namespace {

constexpr int ColumnWidth = 150, RowHeight = 25, Gap = 5;

TBitmap FolderGlyph() {
    TBitmap glyph(16, 16);
    TCanvas& canvas = glyph.Canvas();
    canvas.FillRect({0, 0, 16, 16}, clFuchsia);
    canvas.Pen.Color = Rgb(150, 110, 20);
    canvas.Brush.Color = Rgb(250, 215, 110);
    canvas.Rectangle({1, 2, 8, 6});
    canvas.Rectangle({1, 4, 15, 14});
    return glyph;
}

// Puts the buttons of one look below each other.
class ButtonColumn {
public:
    ButtonColumn(TWinControl& on, const Look& look) : on_(on), look_(look) {}

    // A row of buttons that share the width.
    std::vector<TqvButton*> Row(std::initializer_list<const char*> captions, int height = RowHeight, int gap = Gap) {
        const int step = (ColumnWidth + gap) / int(captions.size());
        std::vector<TqvButton*> row;
        for (const char* const caption : captions) {
            auto* const button = Create<TqvButton>(&on_);
            button->SetParent(&on_);
            button->SetBounds(step * int(row.size()), top_, step - gap, height);
            button->SetCaption(QString::fromUtf8(caption));
            SetLook(button->LookAndFeel(), look_);
            row.push_back(button);
        }
        top_ += height + Gap;
        return row;
    }

private:
    TWinControl& on_;
    const Look& look_;
    int top_ = 0;
};

void AddButtons(TWinControl& on, const Look& look) {
    ButtonColumn column(on, look);
    const auto plain = column.Row({"&OK", "Cancel"});
    plain[0]->SetDefault(true);
    plain[1]->SetEnabled(false);

    const auto glyphs = column.Row({"Open", "Open"});
    glyphs[1]->SetEnabled(false);
    const auto tall = column.Row({"Archive", "Delete all files"}, 48);
    tall[0]->SetLayout(TButtonLayout::GlyphTop);
    tall[1]->SetWordWrap(true);
    tall[1]->Colors().SetNormal(Rgb(255, 220, 215));
    tall[1]->Colors().SetNormalText(clMaroon);
    for (TqvButton* const button : {glyphs[0], glyphs[1], tall[0]})
        button->SetGlyph(FolderGlyph());

    auto* const menu = Create<TPopupMenu>(&on);
    for (const QString& caption : {u"Save &as …"_s, u"Save a &copy …"_s, u"&Export …"_s})
        menu->Items().Add(caption);
    const auto with_menu = column.Row({"Save", "Menu"});
    with_menu[0]->SetKind(TqvButtonKind::DropDownButton);
    with_menu[1]->SetKind(TqvButtonKind::DropDown);
    for (TqvButton* const button : with_menu)
        button->SetDropDownMenu(menu);

    for (const bool is_flat : {false, true}) {
        const auto group = column.Row({"Left", "Middle", "Right"}, RowHeight, 0);
        for (TqvButton* const button : group)
            button->SetGroupIndex(is_flat ? 2 : 1);
        group[0]->SetCanBeFocused(false);
        group[0]->SpeedButtonOptions().SetFlat(is_flat);
        group[0]->SpeedButtonOptions().SetTransparent(is_flat);
        group[0]->SetDown(true);
    }
}

TqvListBox& AddList(GalleryPage& page, const char* heading, const Look& look, int height) {
    auto& list = page.Add<TqvListBox>(heading, ColumnWidth, height);
    SetLook(list.Style().LookAndFeel(), look);
    for (const QString& planet : u"Mercury Venus Earth Mars Jupiter Saturn Uranus Neptune"_s.split(u' '))
        list.Items().Add(planet);
    list.SetIntegralHeight(true);
    list.SetItemIndex(2);
    return list;
}

}  // namespace

void ShowPushButtonsAndListBoxes(GalleryPage& page) {
    for (const Look& look : Looks) {
        AddButtons(page.Add<TCustomControl>(look.Name, ColumnWidth, 200), look);
        AddList(page, "Whole rows", look, 100);
        TqvListBox& read_only = AddList(page, "Read-only, in columns", look, 90);
        read_only.SetColumns(2);
        read_only.SetReadOnly(true);
        page.BeginColumn();
    }
}

}  // namespace kwv

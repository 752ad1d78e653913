#include "platform/controls/bevel.h"
#include "platform/controls/check_buttons.h"
#include "platform/controls/label.h"
#include "platform/controls/list_box.h"
#include "platform/controls/panel.h"
#include "tools/gallery/pages.h"

namespace kwv {

namespace {

constexpr TColor Colors[] = {clRed, clYellow, clLime, clAqua, clBlue, clFuchsia};

void Fill(TListBox& list, int count) {
    for (int i = 1; i <= count; ++i)
        list.Items().Add(u"Item %1"_s.arg(i));
    list.SetItemIndex(1);
}

void ShowLists(GalleryPage& page) {
    Fill(page.Add<TListBox>("List box", 130, 84), 4);
    Fill(page.Add<TListBox>("With room for a scroll bar", 130, 84), 20);
    auto& several = page.Add<TListBox>("Several selected", 130, 84);
    several.SetMultiSelect(true);
    Fill(several, 5);
    several.SelectRange(1, 2);
    several.SelectRange(4, 4);
    page.BeginColumn();
    auto& columns = page.Add<TListBox>("Columns", 180, 84);
    columns.SetColumns(3);
    Fill(columns, 11);
    auto& drawn = page.Add<TListBox>("Drawn by its owner", 180, 124);
    drawn.SetListStyle(ListStyle::OwnerDrawVariable);
    drawn.OnMeasureItem = [](TListBox&, int index, int& height) { height = 14 + 3 * index; };
    drawn.OnDrawItem = [](TListBox& list, TCanvas& canvas, int index, const TRect& rect, ItemState) {
        canvas.FillRect(rect);
        canvas.FillRect({rect.Left + 3, rect.Top + 3, rect.Left + 23, rect.Bottom - 3}, Colors[index]);
        canvas.TextOut(rect.Left + 30, rect.Top + (rect.Height() - canvas.TextHeight({})) / 2, list.ItemText(index));
    };
    Fill(drawn, 6);
}

void ShowButtons(GalleryPage& page) {
    const auto button = [&](const char* heading, const QString& caption, int height) -> TButton& {
        auto& made = page.Add<TButton>(heading, 110, height);
        made.SetCaption(caption);
        return made;
    };
    button("Buttons", u"&OK"_s, 25).SetDefault(true);
    button("", u"&Cancel"_s, 25).Cancel = true;
    button("", u"Disabled"_s, 25).SetEnabled(false);
    button("", u"A caption in two rows"_s, 40).SetWordWrap(true);

    const auto mark = [&]<class T>(T&& made, const QString& caption, bool checked) {
        made.SetCaption(caption);
        made.SetChecked(checked);
        made.SetEnabled(!caption.startsWith(u'D'));
    };
    mark(page.Add<TRadioButton>("Radio buttons", 110, 17), u"&And"_s, true);
    mark(page.Add<TRadioButton>("", 110, 17), u"O&r"_s, false);
    mark(page.Add<TRadioButton>("", 110, 17), u"Disabled"_s, false);
    page.BeginColumn();
    mark(page.Add<TCheckBox>("Check boxes", 110, 17), u"&Bold"_s, true);
    mark(page.Add<TCheckBox>("", 110, 17), u"&Italic"_s, false);
    mark(page.Add<TCheckBox>("", 110, 17), u"Disabled"_s, true);
    auto& third = page.Add<TCheckBox>("", 110, 17);
    third.SetCaption(u"Neither"_s);
    third.SetMark(CheckBoxState::Grayed);
}

}  // namespace

void ShowListsAndButtons(GalleryPage& page) {
    ShowLists(page);
    page.BeginColumn();
    ShowButtons(page);

    auto& label = page.Add<TLabel>("Labels", 150, 30);
    label.SetWordWrap(true);
    label.SetCaption(u"A label that is as high as its wrapped text"_s);
    auto& disabled = page.Add<TLabel>("", 150, 17);
    disabled.SetCaption(u"Disabled"_s);
    disabled.SetEnabled(false);
    page.Add<TBevel>("Line", 150, 4);
    page.Add<TPanel>("Panels", 150, 30).SetCaption(u"Raised"_s);
    auto& lowered = page.Add<TPanel>("", 150, 30);
    lowered.SetBevelOuter(PanelBevel::Lowered);
    lowered.SetCaption(u"Lowered"_s);
}

}  // namespace kwv

// Rows of cells that one properties object paints, and one editor edits in place.
#include "library/editors/text/text_edit_properties.h"
#include "tools/gallery/cell_row.h"
#include "tools/gallery/looks.h"
#include "tools/gallery/pages.h"

namespace kwv {

void ShowEditorsInCells(GalleryPage& page) {
    constexpr int Width = 700, RowHeight = 22;
    const Variant long_text = u"A text that is too long for one line of its cell";

    for (const Look& look : Looks) {
        auto& fruit = page.Add<TCellRow>(look.Name, Width, RowHeight);
        SetLook(fruit.LookAndFeel(), look);
        auto& choice = fruit.Use<TqvTextEditProperties>();
        choice.Buttons().Add();
        choice.LookupItems().SetText(u"Apple\nApricot\nBanana\nCherry\n"_s);
        fruit.SetValues({u"Apple", u"Cherry", u"香蕉", Variant::Null(), long_text});

        auto& amounts = page.Add<TCellRow>("", Width, RowHeight);
        SetLook(amounts.LookAndFeel(), look);
        auto& amount = amounts.Use<TqvTextEditProperties>();
        amount.Buttons().Add().SetKind(TqvEditButtonKind::Ellipsis);
        amount.Alignment().SetHorz(Alignment::Right);
        amounts.SetValues({1, 22.5, -333, 4444, 55555});
    }

    auto& wrapped = page.Add<TCellRow>("Wrapped and centred; passwords", Width, 2 * RowHeight);
    wrapped.PaintOptions |= TqvEditPaintOption::MultiLine;
    TqvEditAlignment& alignment = wrapped.Use<TqvTextEditProperties>().Alignment();
    alignment.SetHorz(Alignment::Center);
    alignment.SetVert(TqvEditVertAlignment::Center);
    wrapped.SetValues(
        {u"Short", u"Two lines are enough for this", u"中文不需要空格也可以在任何地方换行", long_text, u""});

    auto& passwords = page.Add<TCellRow>("", Width, RowHeight);
    passwords.Use<TqvTextEditProperties>().SetEchoMode(TqvEditEchoMode::Password);
    passwords.SetValues({u"one", u"three", u"seventeen", u"", u"two"});
}

}  // namespace kwv

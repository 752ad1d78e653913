#include "platform/controls/memo.h"
#include "tools/gallery/pages.h"

namespace kwv {

void ShowEdits(GalleryPage& page) {
    const auto edit = [&](const char* heading, const QString& text) -> TCustomEdit& {
        auto& made = page.Add<TCustomEdit>(heading, 180, 21);
        made.SetText(text);
        return made;
    };
    edit("Edit", u"One line of text, 一行文字"_s);
    auto& selected = edit("Selection shown without the focus", u"some selected text"_s);
    selected.AutoSelect = false;
    selected.SetHideSelection(false);
    selected.Select(5, 13);
    edit("Password", u"secret"_s).SetPasswordChar(u'•');
    edit("Upper case", u"letters"_s).SetCharCase(CharCase::Upper);
    edit("Centred", u"12.5"_s).SetAlignment(Alignment::Center);
    edit("Read-only", u"can be copied"_s).SetReadOnly(true);
    edit("Disabled", u"can't be used"_s).SetEnabled(false);
    edit("Without a frame", u"as inside an editor"_s).SetHasFrame(false);

    const QString text =
        u"A memo wraps its lines where a word ends.\r\n文字可以在任何地方换行，但标点不能出现在行首。\r\n\r\nIt scrolls by rows."_s;
    page.BeginColumn();
    page.Add<TMemo>("Memo", 220, 110).SetText(text);
    auto& scrolled = page.Add<TMemo>("Memo with room for scroll bars", 220, 110);
    scrolled.SetScrollBars(ScrollStyle::Both);
    scrolled.SetText(text);
    auto& centred = page.Add<TMemo>("Centred", 220, 70);
    centred.SetAlignment(Alignment::Center);
    centred.SetText(u"one\r\ntwo\r\nthree"_s);
}

}  // namespace kwv

// Memos, links, editors with buttons, recently used texts and image combo boxes: in each look, disabled, and in cells.
#include "library/editors/set/texts/button_edit.h"
#include "library/editors/set/texts/hyperlink_edit.h"
#include "library/editors/set/texts/image_combo_box.h"
#include "library/editors/set/texts/memo.h"
#include "library/editors/set/texts/mru_edit.h"
#include "tools/gallery/editor_column.h"
#include "tools/gallery/pages.h"
#include "tools/gallery/sample_values.h"

namespace kwv {

namespace {

constexpr TSize Narrow{135, 21}, Wide{180, 21};

void UseLamps(TqvImageComboBoxProperties& properties, int) { AddLamps(properties); }

void UseScrollBar(TqvMemoProperties& properties, int) { properties.SetScrollBars(ScrollStyle::Vertical); }

void UseBrowseButton(TqvButtonEditProperties& properties, int) {
    properties.OnButtonClick = [](TPersistent& edit, int) {
        static_cast<TqvButtonEdit&>(edit).SetEditText(u"chosen.wave"_s);
    };
}

void UseFrequencies(TqvMRUEditProperties& properties, int) {
    properties.SetMaxItemCount(5);
    for (const char* const text : {"50 Hz", "440 Hz", "1 kHz"})
        properties.AddItem(QString::fromLatin1(text));
}

}  // namespace

void ShowMemosAndLinks(GalleryPage& page) {
    const Variant notes = u"Calibrated at 1 kHz into 50 ohms, after half an hour.\r\n正弦波\r\nSquare\r\nRamp";
    AddEditorColumn<TqvMemo>(page, "Memo", Wide.Width, notes, UseScrollBar, {Wide.Width, 46});
    page.BeginColumn();
    AddEditorColumn<TqvHyperLinkEdit>(page, "Link", Narrow.Width, u"example.org", [](auto&, int) {}, Narrow);
    page.BeginColumn();
    AddEditorColumn<TqvButtonEdit>(page, "Buttons", Narrow.Width, u"sweep.wave", UseBrowseButton, Narrow);
    page.BeginColumn();
    AddEditorColumn<TqvMRUEdit>(page, "Recent", Narrow.Width, u"1 kHz", UseFrequencies, Narrow);
    page.BeginColumn();
    AddEditorColumn<TqvImageComboBox>(page, "Images", Wide.Width, 0, UseLamps, Wide);

    auto& unwrapped = page.Add<TqvMemo>("A memo with both bars", Wide.Width, 100);
    unwrapped.Properties().SetScrollBars(ScrollStyle::Both);
    unwrapped.Properties().SetWantTabs(true);
    unwrapped.SetEditValue(notes);
}

}  // namespace kwv

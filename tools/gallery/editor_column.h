// A column of a page that shows one kind of editor: in every look, disabled, and as cells.
#pragma once

#include "tools/gallery/cell_row.h"
#include "tools/gallery/looks.h"
#include "tools/gallery/page.h"

namespace kwv {

constexpr TSize UsualEditorSize{190, 21};

template <class Edit>
Edit& AddEditor(GalleryPage& page, const std::string& heading, const Look& look, const Variant& value,
                TSize size = UsualEditorSize) {
    auto& edit = page.Add<Edit>(heading.c_str(), size.Width, size.Height);
    SetLook(edit.Style().LookAndFeel(), look);
    edit.SetEditValue(value);
    return edit;
}

// `prepare` gets the properties and the number of the sample. The cells hold the value and Null.
template <class Edit, class Prepare>
void AddEditorColumn(GalleryPage& page, const std::string& title, int row_width, const Variant& value, Prepare prepare,
                     TSize size = UsualEditorSize) {
    const auto add = [&](const std::string& heading, const Look& look, int sample) -> Edit& {
        auto& edit = AddEditor<Edit>(page, heading, look, Variant::Null(), size);
        prepare(edit.Properties(), sample);
        edit.SetEditValue(value);
        return edit;
    };
    int sample = 0;
    for (const Look& look : Looks)
        add(title + ", " + look.Name, look, sample++);
    auto& disabled = add("Disabled", Looks[2], 0);
    disabled.SetEnabled(false);

    TCellRow& row = page.Add<TCellRow>("In cells", row_width, disabled.Height());
    prepare(row.Use<std::remove_reference_t<decltype(disabled.Properties())>>(), 0);
    row.SetValues({value, Variant::Null()});
}

}  // namespace kwv

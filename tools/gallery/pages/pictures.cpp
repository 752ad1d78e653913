// Image editors with their menu, and BLOB editors to open.
#include "library/editors/set/pictures/blob_edit.h"
#include "library/editors/set/pictures/image_edit.h"
#include "tools/gallery/editor_column.h"
#include "tools/gallery/pages.h"
#include "tools/gallery/sample_values.h"

namespace kwv {

namespace {

constexpr int PictureWidth = 150;

void AddWaysToFit(GalleryPage& page) {
    const auto add = [&](const char* heading, const Variant& value) -> TqvImageProperties& {
        auto& image = page.Add<TqvImage>(heading, PictureWidth, 90);
        image.SetEditValue(value);
        return image.Properties();
    };
    add("Small", Trace(60, 40, 1));
    add("Stretched", Trace(60, 40, 1)).SetStretch(true);
    TqvImageProperties& scrolled = add("Scrolled", Trace(320, 200, 4));
    scrolled.SetCenter(false);
    scrolled.SetProportional(false);
    add("Empty", Variant::Null()).SetCaption(u"Paste a picture"_s);
    page.BeginColumn();
}

void AddBlobCells(GalleryPage& page, const char* heading, TqvBlobEditKind kind, TqvBlobPaintStyle style,
                  const Variant& value) {
    auto& cells = page.Add<TCellRow>(heading, PictureWidth, 22);
    auto& properties = cells.Use<TqvBlobEditProperties>();
    properties.SetBlobEditKind(kind);
    properties.SetBlobPaintStyle(style);
    cells.SetValues({value, Variant::Null()});
}

}  // namespace

void ShowPictures(GalleryPage& page) {
    using Kind = TqvBlobEditKind;
    using Style = TqvBlobPaintStyle;
    const Variant trace = Trace(240, 120, 3), notes = u"Calibrated at 1 kHz\r\ninto 50 ohms";

    AddEditorColumn<TqvImage>(page, "Image", PictureWidth, trace, [](auto&, int) {}, {PictureWidth, 46});
    page.BeginColumn();
    AddWaysToFit(page);

    const auto add_blobs = [&](const char* title, Kind kind, Style style, const Variant& value) {
        const auto prepare = [&](TqvBlobEditProperties& properties, int) {
            properties.SetBlobEditKind(kind);
            properties.SetBlobPaintStyle(style);
        };
        AddEditorColumn<TqvBlobEdit>(page, title, PictureWidth, value, prepare, {PictureWidth, 21});
        page.BeginColumn();
    };
    add_blobs("Memo", Kind::Memo, Style::Text, notes);
    add_blobs("Picture", Kind::Pict, Style::Icon, trace);

    AddBlobCells(page, "Memos as words", Kind::Memo, Style::Default, notes);
    AddBlobCells(page, "Pictures as words", Kind::Pict, Style::Default, trace);
    AddBlobCells(page, "Memos as icons", Kind::Memo, Style::Icon, notes);
    AddBlobCells(page, "Embedded objects", Kind::Ole, Style::Icon, trace);
    AddBlobCells(page, "Other data", Kind::Blob, Style::Icon, trace);
}

}  // namespace kwv

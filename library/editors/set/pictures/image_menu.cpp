#include "library/editors/set/pictures/image_menu.h"

#include "library/editors/description/edit_strings.h"
#include "library/editors/set/pictures/small_pictures.h"
#include "platform/drawing/image_list.h"
#include "platform/objects/class_info.h"

namespace kwv {

const ClassInfo& TqvPopupMenuLayout::Info() {
    using Own = TqvPopupMenuLayout;
    static const ClassInfo info = Describe<Own>("TqvPopupMenuLayout", TPersistent::Info())
                                      .Field("MenuItems", &Own::MenuItems, ClipboardMenuItems | FileMenuItems)
                                      .Field("CustomMenuItemCaption", &Own::CustomMenuItemCaption)
                                      .Object("CustomMenuItemGlyph", &Own::CustomMenuItemGlyph);
    return info;
}

void TqvPopupMenuLayout::Assign(const TPersistent& source) {
    const auto* const other = dynamic_cast<const TqvPopupMenuLayout*>(&source);
    if (!other)
        return TPersistent::Assign(source);
    MenuItems = other->MenuItems;
    CustomMenuItemCaption = other->CustomMenuItemCaption;
    glyph_ = other->glyph_;
}

// The number of an item is that of its image too.
void TImageEditMenu::Prepare(const TqvPopupMenuLayout& layout, TqvPopupMenuItems enabled) {
    const QString captions[] = {
        EditString("qvSMenuItemCaptionCut"),   EditString("qvSMenuItemCaptionCopy"),
        EditString("qvSMenuItemCaptionPaste"), EditString("qvSMenuItemCaptionDelete"),
        EditString("qvSMenuItemCaptionLoad"),  EditString("qvSMenuItemCaptionSave"),
        layout.CustomMenuItemCaption,
    };
    PrepareImages(layout.CustomMenuItemGlyph());
    Items().Clear();
    for (int number = 0; number < std::ssize(captions); ++number) {
        const auto command = TqvPopupMenuItem(1 << number);
        if (command == TqvPopupMenuItem::Load)
            Items().Add(u"-"_s)->Visible = layout.MenuItems.testAnyFlags(FileMenuItems);
        if (command == TqvPopupMenuItem::Custom)
            Items().Add(u"-"_s)->Visible = layout.MenuItems.testFlag(command);

        TMenuItem& item = *Items().Add(captions[number], [this, command](TPersistent&) { OnCommand(*this, command); });
        item.ImageIndex = number;
        item.SetTag(number);
        item.Visible = layout.MenuItems.testFlag(command);
        item.Enabled = enabled.testFlag(command);
    }
}

void TImageEditMenu::PrepareImages(const TBitmap& custom_glyph) {
    if (!Images)
        Images = Create<TCustomImageList>(this);
    Images->Clear();
    const auto add = [this](const auto& draw) {
        TBitmap image(Images->Width(), Images->Height());
        image.Canvas().FillRect({0, 0, image.Width(), image.Height()}, clFuchsia);
        draw(image.Canvas());
        Images->AddMasked(image, clFuchsia);
    };
    for (int number = 0; number < MenuPictureCount; ++number)
        add([number](TCanvas& canvas) { DrawMenuPicture(canvas, {}, number); });
    if (custom_glyph.IsEmpty())
        return;
    add([&](TCanvas& canvas) {
        canvas.DrawTransparent({0, 0, Images->Width(), Images->Height()}, custom_glyph.ToImage(),
                               custom_glyph.TransparentColor());
    });
}

}  // namespace kwv

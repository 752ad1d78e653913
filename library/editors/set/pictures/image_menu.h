// The context menu of an image editor, and the settings that say which of its items show.
#pragma once

#include "platform/drawing/bitmap.h"
#include "platform/windows/menu.h"

namespace kwv {

enum class TqvPopupMenuItem { Cut = 1, Copy = 2, Paste = 4, Delete = 8, Load = 16, Save = 32, Custom = 64 };
Q_DECLARE_FLAGS(TqvPopupMenuItems, TqvPopupMenuItem)
Q_DECLARE_OPERATORS_FOR_FLAGS(TqvPopupMenuItems)
template <>
struct NamesOf<TqvPopupMenuItem> {
    static constexpr const char* Names[] = {"pmiCut",  "pmiCopy", "pmiPaste", "pmiDelete",
                                            "pmiLoad", "pmiSave", "pmiCustom"};
};

constexpr TqvPopupMenuItems ClipboardMenuItems =
    TqvPopupMenuItem::Cut | TqvPopupMenuItem::Copy | TqvPopupMenuItem::Paste | TqvPopupMenuItem::Delete;
constexpr TqvPopupMenuItems FileMenuItems = TqvPopupMenuItem::Load | TqvPopupMenuItem::Save;

class TqvPopupMenuLayout : public TPersistent {
public:
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
    void Assign(const TPersistent& source) override;

    TqvPopupMenuItems MenuItems = ClipboardMenuItems | FileMenuItems;

    QString CustomMenuItemCaption;
    // Empty while the item has no picture.
    TBitmap& CustomMenuItemGlyph() const { return glyph_; }
    // Copies the picture. Null takes it away.
    void SetCustomMenuItemGlyph(const TBitmap* value) { glyph_ = value ? *value : TBitmap(); }

private:
    mutable TBitmap glyph_;
};

class TImageEditMenu : public TPopupMenu {
public:
    using TPopupMenu::TPopupMenu;

    // Makes the items for the next popup.
    void Prepare(const TqvPopupMenuLayout& layout, TqvPopupMenuItems enabled);

    Event<TImageEditMenu&, TqvPopupMenuItem> OnCommand;

private:
    void PrepareImages(const TBitmap& custom_glyph);
};

}  // namespace kwv

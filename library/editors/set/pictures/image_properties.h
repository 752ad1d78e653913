// The settings of an image editor: which class reads its values, how a picture is fitted in, and what its menu offers.
// A column of pictures has the value type TqvVariantValueType, and each value is the content of a file.
#pragma once

#include "library/editors/description/edit_properties.h"
#include "library/editors/set/pictures/image_menu.h"
#include "library/editors/set/pictures/picture_value.h"

namespace kwv {

class TqvCustomImageProperties : public TqvCustomEditProperties {
public:
    using TqvCustomEditProperties::TqvCustomEditProperties;
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
    void DefineProperties(ExtraEntries& entries) override;

    // --- the class of the picture. With null, OnGetGraphicClass is asked for each value.
    const ClassInfo* PictureClass() const { return picture_class_.value_or(GetDefaultGraphicClass()); }
    void SetPictureClass(const ClassInfo* value) { Change(picture_class_, value); }
    QString GraphicClassName() const { return PictureClass() ? PictureClass()->Name() : QString(); }
    // A name that GraphicClasses doesn't have changes nothing.
    void SetGraphicClassName(const QString& value) { SetPictureClass(GraphicClassForName(value, PictureClass())); }
    virtual const ClassInfo* GetDefaultGraphicClass() const { return &TBitmap::Info(); }
    // What a picture from a file becomes. Null: it stays as it is, unless another class than the default was chosen.
    const ClassInfo* LoadedClass() const {
        return PictureClass() == GetDefaultGraphicClass() ? nullptr : PictureClass();
    }
    // The class for the value of a cell.
    virtual const ClassInfo* GetGraphicClass(const TqvInplaceEditPosition& cell, GraphicUse use) const;
    TqvImageGraphicClassEvent OnGetGraphicClass;

    // --- how it is shown
    bool Center() const { return center_; }
    void SetCenter(bool value) { Change(center_, value); }
    // Whether a picture that is too large is made smaller, and one that is stretched keeps its proportions.
    bool Proportional() const { return proportional_; }
    void SetProportional(bool value) { Change(proportional_, value); }
    bool Stretch() const { return stretch_; }
    void SetStretch(bool value) { Change(stretch_, value); }
    TqvImageTransparency GraphicTransparency() const { return transparency_; }
    void SetGraphicTransparency(TqvImageTransparency value) { Change(transparency_, value); }
    bool ShowFocusRect() const { return show_focus_rect_; }
    void SetShowFocusRect(bool value) { Change(show_focus_rect_, value); }

    // --- while there is no picture
    const QString& Caption() const { return caption_; }
    void SetCaption(const QString& value) { Change(caption_, value); }
    int EmptyCellHeight() const { return empty_cell_height_; }
    void SetEmptyCellHeight(int value) { Change(empty_cell_height_, value); }

    // --- the menu
    TqvPopupMenuLayout& PopupMenuLayout() const { return menu_layout_; }
    void SetPopupMenuLayout(const TqvPopupMenuLayout& value);
    // For the file dialogs, in place of the filter of the class: "Photos (*.jpg)|*.jpg".
    const QString& CustomFilter() const { return custom_filter_; }
    void SetCustomFilter(const QString& value) { Change(custom_filter_, value); }
    TNotifyEvent OnCustomClick;

    // A picture that a person has chosen is being validated.
    TqvImageAssignPictureEvent OnAssignPicture;

    // --- what this kind of editor is
    TqvCustomEditClass GetEditorClass() const override;
    TqvCustomEditViewDataClass GetViewDataClass() const override;
    TqvCustomEditViewInfoClass GetViewInfoClass() const override;
    TqvEditTraits GetEditorTraits() const override { return TqvEditTrait::PictureContent; }
    TqvEditSupportedOperations GetSupportedOperations() const override;
    bool IsEditValueRestorable() const override { return true; }
    QString ComposeDisplayText(const Variant& edit_value, TextLength = TextLength::Short,
                               EditPlacement = EditPlacement::Inplace) const override {
        return edit_value.IsNull() ? QString() : caption_;
    }
    bool CanValidate() const override { return true; }
    void ValidateDisplayValue(TqvEditValidation& validation, TqvCustomEdit& edit) const override;

protected:
    void AssignSettings(const TqvCustomEditProperties& source) override;

private:
    bool IsGraphicClassNameStored() const { return PictureClass() != GetDefaultGraphicClass(); }

    std::optional<const ClassInfo*> picture_class_;  // Until it is set, the default.
    mutable TqvPopupMenuLayout menu_layout_;
    QString caption_, custom_filter_;
    int empty_cell_height_ = 15;
    TqvImageTransparency transparency_ = TqvImageTransparency::Default;
    bool center_ = true;
    bool proportional_ = true;
    bool stretch_ = false;
    bool show_focus_rect_ = true;
};

class TqvImageProperties : public TqvCustomImageProperties {
public:
    using TqvCustomImageProperties::TqvCustomImageProperties;
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
};

// Runs `fire`, which calls the handlers of OnAssignPicture. They may write the picture into the data themselves, so the
// editor takes no value from them, and afterwards begins editing anew.
void AnnounceAssignedPicture(TqvCustomEdit& edit, const std::function<void()>& fire);

}  // namespace kwv

#include "library/editors/set/pictures/image_properties.h"

#include "library/editors/description/published_settings.h"
#include "library/editors/set/pictures/image_edit.h"
#include "library/editors/set/pictures/image_view.h"

namespace kwv {

namespace {

using ImageProperties = TqvCustomImageProperties;

}  // namespace

const ClassInfo& TqvCustomImageProperties::Info() {
    static const ClassInfo info = Unpublished(
        Describe<ImageProperties>("TqvCustomImageProperties", TqvCustomEditProperties::Info())
            .Property("Caption", &ImageProperties::Caption, &ImageProperties::SetCaption)
            .Property("Center", &ImageProperties::Center, &ImageProperties::SetCenter, true)
            .Property("CustomFilter", &ImageProperties::CustomFilter, &ImageProperties::SetCustomFilter)
            .Property("EmptyCellHeight", &ImageProperties::EmptyCellHeight, &ImageProperties::SetEmptyCellHeight, 15)
            .Property("GraphicClassName", &ImageProperties::GraphicClassName, &ImageProperties::SetGraphicClassName)
            .Stored(&ImageProperties::IsGraphicClassNameStored)
            .Property("GraphicTransparency", &ImageProperties::GraphicTransparency,
                      &ImageProperties::SetGraphicTransparency, TqvImageTransparency::Default)
            .Object("PopupMenuLayout", &ImageProperties::PopupMenuLayout)
            .Property("Proportional", &ImageProperties::Proportional, &ImageProperties::SetProportional, true)
            .Property("ShowFocusRect", &ImageProperties::ShowFocusRect, &ImageProperties::SetShowFocusRect, true)
            .Property("Stretch", &ImageProperties::Stretch, &ImageProperties::SetStretch, false)
            .Event("OnAssignPicture", &ImageProperties::OnAssignPicture)
            .Event("OnCustomClick", &ImageProperties::OnCustomClick)
            .Event("OnGetGraphicClass", &ImageProperties::OnGetGraphicClass));
    return info;
}

const ClassInfo& TqvImageProperties::Info() {
    // clang-format off
    static const ClassInfo info = Publishing<TqvImageProperties>("TqvImageProperties", ImageProperties::Info(), {
        "AssignedValues", "Caption", "Center", "ClearKey", "CustomFilter", "EmptyCellHeight", "GraphicClassName", "GraphicTransparency",
        "ImmediatePost", "PopupMenuLayout", "Proportional", "ReadOnly", "ShowFocusRect", "Stretch",
        "OnAssignPicture", "OnChange", "OnCustomClick", "OnEditValueChanged", "OnGetGraphicClass"});
    // clang-format on
    return info;
}

void TqvCustomImageProperties::DefineProperties(ExtraEntries& entries) {
    TqvCustomEditProperties::DefineProperties(entries);
    DefineEmptyGraphicClass(entries, u"IsGraphicClassNameEmpty"_s, !PictureClass(),
                            [this] { SetPictureClass(nullptr); });
}

void TqvCustomImageProperties::AssignSettings(const TqvCustomEditProperties& source) {
    TqvCustomEditProperties::AssignSettings(source);
    const auto* const other = dynamic_cast<const ImageProperties*>(&source);
    if (!other)
        return;
    picture_class_ = other->PictureClass();
    menu_layout_.Assign(other->menu_layout_);
    caption_ = other->caption_;
    custom_filter_ = other->custom_filter_;
    empty_cell_height_ = other->empty_cell_height_;
    transparency_ = other->transparency_;
    center_ = other->center_;
    proportional_ = other->proportional_;
    stretch_ = other->stretch_;
    show_focus_rect_ = other->show_focus_rect_;
}

void TqvCustomImageProperties::SetPopupMenuLayout(const TqvPopupMenuLayout& value) {
    menu_layout_.Assign(value);
    Changed();
}

const ClassInfo* TqvCustomImageProperties::GetGraphicClass(const TqvInplaceEditPosition& cell, GraphicUse use) const {
    return ChooseGraphicClass(PictureClass(), use, [&](bool is_pasting, const ClassInfo*& proposal) {
        OnGetGraphicClass(cell.Item, cell.RecordIndex, is_pasting, proposal);
    });
}

// --- what this kind of editor is

TqvCustomEditClass TqvCustomImageProperties::GetEditorClass() const { return EditOf<TqvImage>::Create; }
TqvCustomEditViewDataClass TqvCustomImageProperties::GetViewDataClass() const { return ViewDataOf<TqvImageViewData>; }
TqvCustomEditViewInfoClass TqvCustomImageProperties::GetViewInfoClass() const { return ViewInfoOf<TqvImageViewInfo>; }

TqvEditSupportedOperations TqvCustomImageProperties::GetSupportedOperations() const {
    using enum TqvEditSupportedOperation;
    return TqvCustomEditProperties::GetSupportedOperations() | AutoHeight | Editing;
}

void TqvCustomImageProperties::ValidateDisplayValue(TqvEditValidation&, TqvCustomEdit& edit) const {
    const TPicture& picture = static_cast<TqvCustomImage&>(edit).Picture();
    AnnounceAssignedPicture(edit, [&] { edit.Fire(&ImageProperties::OnAssignPicture, picture); });
}

void AnnounceAssignedPicture(TqvCustomEdit& edit, const std::function<void()>& fire) {
    const auto no_values = edit.LockEditValueSetting();
    fire();
    const auto modified = edit.PushModifiedState();
    edit.SetModifiedAfterEnter(false);
    edit.DoEditing();
}

}  // namespace kwv

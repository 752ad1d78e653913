#include "library/editors/set/pictures/blob_properties.h"

#include "library/editors/description/edit_strings.h"
#include "library/editors/description/published_settings.h"
#include "library/editors/set/pictures/blob_edit.h"
#include "library/editors/set/pictures/blob_popup.h"
#include "library/editors/set/pictures/blob_view.h"
#include "platform/drawing/line_breaks.h"

namespace kwv {

namespace {

using BlobProperties = TqvCustomBlobEditProperties;
using Kind = TqvBlobEditKind;

}  // namespace

QString MemoTextOf(const Variant& value) {
    return PlainText(value.IsArray() ? Variant::Bytes(BytesOfValue(value)) : value);
}

// --- stored forms

const ClassInfo& TqvCustomBlobEditProperties::Info() {
    static const ClassInfo info = Unpublished(
        Describe<BlobProperties>("TqvCustomBlobEditProperties", TqvCustomPopupEditProperties::Info())
            .Field("AlwaysSaveData", &BlobProperties::AlwaysSaveData, true)
            .Property("BlobEditKind", &BlobProperties::BlobEditKind, &BlobProperties::SetBlobEditKind, Kind::Auto)
            .Property("BlobPaintStyle", &BlobProperties::BlobPaintStyle, &BlobProperties::SetBlobPaintStyle,
                      TqvBlobPaintStyle::Icon)
            .Field("MemoAutoReplace", &BlobProperties::MemoAutoReplace, false)
            .Field("MemoCharCase", &BlobProperties::MemoCharCase, kwv::CharCase::Normal)
            .Field("MemoMaxLength", &BlobProperties::MemoMaxLength, 0)
            .Field("MemoOEMConvert", &BlobProperties::MemoOEMConvert, false)
            .Field("MemoScrollBars", &BlobProperties::MemoScrollBars, ScrollStyle::None)
            .Field("MemoWantReturns", &BlobProperties::MemoWantReturns, true)
            .Field("MemoWantTabs", &BlobProperties::MemoWantTabs, true)
            .Field("MemoWordWrap", &BlobProperties::MemoWordWrap, true)
            .Field("PictureAutoSize", &BlobProperties::PictureAutoSize, true)
            .Field("PictureFilter", &BlobProperties::PictureFilter)
            .Property("PictureGraphicClassName", &BlobProperties::PictureGraphicClassName,
                      &BlobProperties::SetPictureGraphicClassName)
            .Stored(&BlobProperties::IsPictureGraphicClassNameStored)
            .Field("PictureTransparency", &BlobProperties::PictureTransparency, TqvImageTransparency::Default)
            .Field("ShowExPopupItems", &BlobProperties::ShowExPopupItems, true)
            .Field("ShowPicturePopup", &BlobProperties::ShowPicturePopup, true)
            .Event("OnAssignPicture", &BlobProperties::OnAssignPicture)
            .Event("OnGetGraphicClass", &BlobProperties::OnGetGraphicClass));
    return info;
}

const ClassInfo& TqvBlobEditProperties::Info() {
    // clang-format off
    static const ClassInfo info = Publishing<TqvBlobEditProperties>("TqvBlobEditProperties", BlobProperties::Info(), {
        "AlwaysSaveData", "AssignedValues", "BlobEditKind", "BlobPaintStyle", "ClearKey", "ImmediatePopup",
        "ImmediatePost", "MemoAutoReplace", "MemoCharCase", "MemoMaxLength", "MemoOEMConvert", "MemoScrollBars",
        "MemoWantReturns", "MemoWantTabs", "MemoWordWrap", "PictureAutoSize", "PictureFilter",
        "PictureGraphicClassName", "PictureTransparency", "PopupHeight", "PopupWidth", "ReadOnly", "ShowExPopupItems",
        "ShowPicturePopup",
        "OnAssignPicture", "OnButtonClick", "OnChange", "OnCloseQuery", "OnCloseUp", "OnEditValueChanged",
        "OnGetGraphicClass", "OnInitPopup", "OnPopup", "OnValidate"});
    // clang-format on
    return info;
}

void TqvCustomBlobEditProperties::DefineProperties(ExtraEntries& entries) {
    TqvCustomPopupEditProperties::DefineProperties(entries);
    DefineEmptyGraphicClass(entries, u"IsPictureGraphicClassNameEmpty"_s, !PictureGraphicClass(),
                            [this] { SetPictureGraphicClass(nullptr); });
}

// --- settings

TqvCustomBlobEditProperties::TqvCustomBlobEditProperties(TPersistent* owner) : TqvCustomPopupEditProperties(owner) {
    ImmediatePopup = true;
    SetPopupMinWidth(160);
    SetPopupMinHeight(140);
}

void TqvCustomBlobEditProperties::AssignSettings(const TqvCustomEditProperties& source) {
    TqvCustomPopupEditProperties::AssignSettings(source);
    const auto* const other = dynamic_cast<const BlobProperties*>(&source);
    if (!other)
        return;
    kind_ = other->kind_;  // Its button has come with the others.
    paint_style_ = other->paint_style_;
    AlwaysSaveData = other->AlwaysSaveData;
    PopupFontSizeFromEditor = other->PopupFontSizeFromEditor;

    MemoAutoReplace = other->MemoAutoReplace;
    MemoCharCase = other->MemoCharCase;
    MemoMaxLength = other->MemoMaxLength;
    MemoOEMConvert = other->MemoOEMConvert;
    MemoScrollBars = other->MemoScrollBars;
    MemoWantReturns = other->MemoWantReturns;
    MemoWantTabs = other->MemoWantTabs;
    MemoWordWrap = other->MemoWordWrap;

    PictureAutoSize = other->PictureAutoSize;
    PictureFilter = other->PictureFilter;
    PictureTransparency = other->PictureTransparency;
    ShowPicturePopup = other->ShowPicturePopup;
    ShowExPopupItems = other->ShowExPopupItems;
    picture_class_ = other->PictureGraphicClass();
}

// An arrow promises a popup. For the other kinds it is the application that answers the click.
void TqvCustomBlobEditProperties::SetBlobEditKind(TqvBlobEditKind value) {
    if (value == kind_)
        return;
    const Updating update(*this);
    Change(kind_, value);
    const bool has_popup = value == Kind::Memo || value == Kind::Pict;
    if (Buttons().Count() > 0)
        Buttons()[0].SetKind(has_popup ? TqvEditButtonKind::Down : TqvEditButtonKind::Ellipsis);
}

TqvBlobEditKind TqvCustomBlobEditProperties::ResolveAutoKind() const {
    constexpr Kind ByKindOfData[] = {Kind::Blob, Kind::Blob, Kind::Pict, Kind::Memo, Kind::Ole};
    if (kind_ == Kind::Auto && Defaults().IsDataAvailable()) {
        auto& self = const_cast<BlobProperties&>(*this);
        const auto silence = self.Silently();
        self.SetBlobEditKind(DefaultValuesProvider() ? ByKindOfData[int(Defaults().DefaultBlobKind())] : Kind::Blob);
    }
    return kind_;
}

void TqvCustomBlobEditProperties::SetPictureGraphicClassName(const QString& value) {
    SetPictureGraphicClass(GraphicClassForName(value, PictureGraphicClass()));
}

// --- from a value to what is shown

QString TqvCustomBlobEditProperties::GetMemoDisplayText(const Variant& value, TextLength length) const {
    const Kind kind = ResolveAutoKind();
    if (kind == Kind::Memo && length == TextLength::Full && CanHoldBytes(value))
        return MemoTextOf(value);
    if (paint_style_ == TqvBlobPaintStyle::Text)
        return kind == Kind::Memo && CanHoldBytes(value) ? FirstLineOf(MemoTextOf(value)) : QString();
    if (paint_style_ == TqvBlobPaintStyle::Default && kind == Kind::Memo)
        return value.IsNull() ? EditString("qvSBlobMemoEmpty") : EditString("qvSBlobMemo");
    if (paint_style_ == TqvBlobPaintStyle::Default && kind == Kind::Pict)
        return value.IsNull() ? EditString("qvSBlobPictureEmpty") : EditString("qvSBlobPicture");
    return {};
}

QString TqvCustomBlobEditProperties::ComposeDisplayText(const Variant& edit_value, TextLength length,
                                                        EditPlacement) const {
    if (edit_value.IsNull())
        return {};
    switch (ResolveAutoKind()) {
        case Kind::Memo: return GetMemoDisplayText(edit_value, length);
        case Kind::Pict: return EditString("qvSBlobPicture");
        case Kind::Ole: return u"OLE"_tr;
        case Kind::Blob: return u"BLOB"_tr;
        case Kind::Auto: break;
    }
    return {};
}

bool TqvCustomBlobEditProperties::CompareDisplayValues(const Variant& a, const Variant& b) const {
    return ResolveAutoKind() == Kind::Memo && paint_style_ == TqvBlobPaintStyle::Text && a.IsText() && b.IsText() &&
           a.ToString() == b.ToString();
}

// --- what this kind of editor is

TqvEditTraits TqvCustomBlobEditProperties::GetEditorTraits() const {
    return TqvCustomPopupEditProperties::GetEditorTraits().setFlag(TqvEditTrait::PictureContent, kind_ == Kind::Pict);
}

TqvEditSupportedOperations TqvCustomBlobEditProperties::GetSupportedOperations() const {
    return TqvCustomEditProperties::GetSupportedOperations() | TqvEditSupportedOperation::Editing;
}

TqvCustomEditClass TqvCustomBlobEditProperties::GetEditorClass() const { return EditOf<TqvBlobEdit>::Create; }
TqvCustomEditViewDataClass TqvCustomBlobEditProperties::GetViewDataClass() const {
    return ViewDataOf<TqvBlobEditViewData>;
}
TqvCustomEditViewInfoClass TqvCustomBlobEditProperties::GetViewInfoClass() const {
    return ViewInfoOf<TqvBlobEditViewInfo>;
}
TqvCustomEditPopupWindowClass TqvCustomBlobEditProperties::GetPopupWindowClass() const {
    return PopupWindowOf<TqvBlobEditPopupWindow>;
}

}  // namespace kwv

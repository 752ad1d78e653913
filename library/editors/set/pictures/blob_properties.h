// The settings of a BLOB editor: what kind of data it holds, how that is shown in short, and the settings of the memo
// or the image editor in its popup.
#pragma once

#include "library/editors/dropdown/popup_edit.h"
#include "library/editors/set/pictures/picture_value.h"
#include "platform/controls/inner_control.h"

namespace kwv {

// Only a memo and a picture can be edited.
enum class TqvBlobEditKind : std::uint8_t { Auto, Memo, Pict, Ole, Blob };
template <>
struct NamesOf<TqvBlobEditKind> {
    static constexpr const char* Names[] = {"bekAuto", "bekMemo", "bekPict", "bekOle", "bekBlob"};
};

enum class TqvBlobPaintStyle : std::uint8_t {
    Default,  // A word such as "(MEMO)", in small letters for Null.
    Icon,
    Text,  // The first line of a memo.
};
template <>
struct NamesOf<TqvBlobPaintStyle> {
    static constexpr const char* Names[] = {"bpsDefault", "bpsIcon", "bpsText"};
};

class TqvCustomBlobEditProperties : public TqvCustomPopupEditProperties {
public:
    explicit TqvCustomBlobEditProperties(TPersistent* owner = nullptr);
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
    void DefineProperties(ExtraEntries& entries) override;

    // --- the value, and how it is shown
    TqvBlobEditKind BlobEditKind() const { return kind_; }
    void SetBlobEditKind(TqvBlobEditKind value);
    // Replaces Auto by what the data says, once there is data, and answers the kind. That is reported as no change.
    TqvBlobEditKind ResolveAutoKind() const;
    TqvBlobPaintStyle BlobPaintStyle() const { return paint_style_; }
    void SetBlobPaintStyle(TqvBlobPaintStyle value) { Change(paint_style_, value); }
    // What the closed editor and a cell write for a value. The full text of a memo is all of it.
    QString GetMemoDisplayText(const Variant& value, TextLength length) const;

    // --- the popup. These and the following take effect at its next opening.
    // Whether the changes are kept when it closes otherwise than by OK or Cancel.
    bool AlwaysSaveData = true;
    bool PopupFontSizeFromEditor = true;

    // --- its memo
    // Whether a character that is typed into the closed editor replaces the whole text.
    bool MemoAutoReplace = false;
    kwv::CharCase MemoCharCase = kwv::CharCase::Normal;
    int MemoMaxLength = 0;
    bool MemoOEMConvert = false;
    ScrollStyle MemoScrollBars = ScrollStyle::None;
    bool MemoWantReturns = true;
    bool MemoWantTabs = true;
    bool MemoWordWrap = true;

    // --- its image editor
    // Whether the popup takes the size of the picture.
    bool PictureAutoSize = true;
    QString PictureFilter;
    TqvImageTransparency PictureTransparency = TqvImageTransparency::Default;
    // Whether it has a menu, and whether that has Load and Save As.
    bool ShowPicturePopup = true;
    bool ShowExPopupItems = true;
    // With null, OnGetGraphicClass is asked.
    const ClassInfo* PictureGraphicClass() const { return picture_class_.value_or(GetDefaultPictureGraphicClass()); }
    void SetPictureGraphicClass(const ClassInfo* value) { Change(picture_class_, value); }
    QString PictureGraphicClassName() const {
        return PictureGraphicClass() ? PictureGraphicClass()->Name() : QString();
    }
    void SetPictureGraphicClassName(const QString& value);
    virtual const ClassInfo* GetDefaultPictureGraphicClass() const { return GraphicClasses().front(); }
    TqvImageGraphicClassEvent OnGetGraphicClass;
    // The picture of the popup has become the value.
    TqvImageAssignPictureEvent OnAssignPicture;

    // --- what this kind of editor is
    TqvCustomEditClass GetEditorClass() const override;
    TqvCustomEditViewDataClass GetViewDataClass() const override;
    TqvCustomEditViewInfoClass GetViewInfoClass() const override;
    TqvCustomEditPopupWindowClass GetPopupWindowClass() const override;
    TqvEditTraits GetEditorTraits() const override;
    TqvEditSupportedOperations GetSupportedOperations() const override;
    TqvEditDisplayFormatOptions GetDisplayFormatOptions() const override { return {}; }
    bool DropDownOnClick() const override { return true; }
    bool IsChangeReportedByInnerEdit() const override { return false; }
    bool CanValidate() const override { return kind_ == TqvBlobEditKind::Memo; }
    bool IsEditValueValid(Variant&, EditFocus) const override { return true; }
    bool UsesDataDisplayText(EditFocus) const override { return CanValidate() && !Defaults().IsBlobData(); }
    QString ComposeDisplayText(const Variant& edit_value, TextLength length = TextLength::Short,
                               EditPlacement placement = EditPlacement::Inplace) const override;
    // Only texts that are shown can be alike.
    bool CompareDisplayValues(const Variant& a, const Variant& b) const override;

protected:
    void AssignSettings(const TqvCustomEditProperties& source) override;

private:
    bool IsPictureGraphicClassNameStored() const { return PictureGraphicClass() != GetDefaultPictureGraphicClass(); }

    TqvBlobEditKind kind_ = TqvBlobEditKind::Auto;
    TqvBlobPaintStyle paint_style_ = TqvBlobPaintStyle::Icon;
    std::optional<const ClassInfo*> picture_class_;  // Until it is set, the default.
};

class TqvBlobEditProperties : public TqvCustomBlobEditProperties {
public:
    using TqvCustomBlobEditProperties::TqvCustomBlobEditProperties;
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
};

// The text of a memo, which the data may keep as bytes in the code page.
QString MemoTextOf(const Variant& value);

}  // namespace kwv

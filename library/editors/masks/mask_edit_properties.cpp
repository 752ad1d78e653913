#include "library/editors/masks/mask_edit_properties.h"

#include "library/editors/description/edit_strings.h"
#include "library/editors/description/published_settings.h"
#include "library/editors/masks/characters.h"
#include "library/editors/masks/mask_edit.h"
#include "library/editors/masks/reg_expr_ex_mode.h"
#include "library/editors/masks/standard_mode.h"
#include "platform/values/formats.h"

#include <QLocale>

namespace kwv {

namespace {

// Few masks take an exponent. Without its letter, 2.5E-5 would read 2.55. A cell gives its editor the text of the
// number.
QString TextForMask(TqvMaskEditCustomMode& mode, const Variant& value) {
    const QString text = PlainText(value);
    if (!text.contains(u'E') || mode.IsFullValidText(text))
        return text;
    const NumberSigns signs = FormatSettings().Signs();
    const std::optional<double> number = TryStrToFloat(text, signs);
    if (!number || FloatToStr(*number, signs) != text)
        return text;
    return QString::number(*number, 'f', QLocale::FloatingPointShortest).replace(u'.', signs.decimal);
}

// Whether a mask has only added signs, or changed their case.
bool ShowsAllOf(const QString& text, const QString& shown) {
    qsizetype from = 0;
    for (const QChar sign : text) {
        if (sign.isSpace())
            continue;
        const qsizetype found = shown.indexOf(sign, from, Qt::CaseInsensitive);
        if (found < 0)
            return false;
        from = found + 1;
    }
    return true;
}

}  // namespace

const ClassInfo& TqvCustomMaskEditProperties::Info() {
    using Own = TqvCustomMaskEditProperties;
    static const ClassInfo info =
        Unpublished(Describe<Own>("TqvCustomMaskEditProperties", TqvCustomTextEditProperties::Info())
                        .Property("AlwaysShowBlanksAndLiterals", &Own::AlwaysShowBlanksAndLiterals,
                                  &Own::SetAlwaysShowBlanksAndLiterals, false)
                        .Property("CaseInsensitive", &Own::CaseInsensitive, &Own::SetCaseInsensitive, true)
                        .Field("IgnoreMaskBlank", &Own::IgnoreMaskBlank, false)
                        .Property("MaskKind", &Own::MaskKind, &Own::SetMaskKind, TqvEditMaskKind::Standard)
                        .Property("EditMask", &Own::EditMask, &Own::SetEditMask));
    return info;
}

const ClassInfo& TqvMaskEditProperties::Info() {
    // clang-format off
    static const ClassInfo info = Publishing<TqvMaskEditProperties>(
        "TqvMaskEditProperties", TqvCustomMaskEditProperties::Info(),
        {"Alignment", "AlwaysShowBlanksAndLiterals", "AssignedValues", "AutoSelect", "BeepOnError", "CaseInsensitive",
         "CharCase", "ClearKey", "EchoMode", "HideSelection", "IgnoreMaskBlank", "ImeMode", "ImeName",
         "IncrementalSearch", "LookupItems", "LookupItemsSorted", "MaskKind", "EditMask", "MaxLength", "OEMConvert",
         "PasswordChar", "ReadOnly", "UseLeftAlignmentOnEditing", "ValidateOnEnter",
         "OnChange", "OnEditValueChanged", "OnNewLookupDisplayText", "OnValidate"});
    // clang-format on
    return info;
}

TqvCustomMaskEditProperties::TqvCustomMaskEditProperties(TPersistent* owner) : TqvCustomTextEditProperties(owner) {
    ValidateOnEnter = true;
}

// The mask comes first: the old one would keep the source's MaxLength out.
void TqvCustomMaskEditProperties::AssignSettings(const TqvCustomEditProperties& source) {
    const auto* const other = dynamic_cast<const TqvCustomMaskEditProperties*>(&source);
    if (!other)
        return TqvCustomTextEditProperties::AssignSettings(source);
    SetMaskKind(other->mask_kind_);
    SetEditMask(other->EditMask());
    TqvCustomTextEditProperties::AssignSettings(source);
    SetCaseInsensitive(other->case_insensitive_);
    IgnoreMaskBlank = other->IgnoreMaskBlank;
    SetAlwaysShowBlanksAndLiterals(other->always_show_blanks_and_literals_);
}

// --- settings

QString TqvCustomMaskEditProperties::EditMask() const {
    const bool asks_the_data = mask_kind_ == TqvEditMaskKind::Standard && IsMaskEmpty(edit_mask_);
    return asks_the_data ? Defaults().DefaultEditMask() : edit_mask_;
}

void TqvCustomMaskEditProperties::SetEditMask(const QString& value) {
    const bool is_new = value != EditMask();
    if (is_new && !IsMaskEmpty(value))
        Compile(value);
    edit_mask_ = value;
    is_mask_picture_ = mask_kind_ == TqvEditMaskKind::Standard;
    if (is_new)
        Changed();
}

bool TqvCustomMaskEditProperties::IsMaskEmpty(const QString& mask) { return HasOnlyMaskSpaces(mask); }

void TqvCustomMaskEditProperties::SetCaseInsensitive(bool value) {
    case_insensitive_ = value || CharCase() != kwv::CharCase::Normal;
    Changed();
}

void TqvCustomMaskEditProperties::SetCharCase(kwv::CharCase value) {
    case_insensitive_ |= value != kwv::CharCase::Normal;
    TqvCustomTextEditProperties::SetCharCase(value);
}

// The mask alone says how long a text may be.
void TqvCustomMaskEditProperties::MaxLengthChanged() {
    if (IsMasked() && MaxLength() != 0)
        SetMaxLength(0);
    else
        TqvCustomTextEditProperties::MaxLengthChanged();
}

// --- the mode

TqvMaskEditCustomModeClass TqvCustomMaskEditProperties::GetModeClass(TqvEditMaskKind kind) const {
    switch (kind) {
        case TqvEditMaskKind::RegExpr: return MaskModeOf<TqvMaskEditRegExprMode>::Create;
        case TqvEditMaskKind::RegExprEx: return MaskModeOf<TqvMaskEditRegExprExMode>::Create;
        case TqvEditMaskKind::Standard: break;
    }
    return MaskModeOf<TqvMaskEditStandardMode>::Create;
}

std::shared_ptr<TqvMaskEditCustomMode> TqvCustomMaskEditProperties::Mode() const {
    if (!IsMaskUsed())
        return nullptr;
    Compile(EditMask()).Options = {case_insensitive_, IgnoreMaskBlank,
                                   CharCase() == kwv::CharCase::Normal ? MaskCaseUse::Convert : MaskCaseUse::Keep};
    return compiled_.Mode;
}

TqvMaskEditCustomMode& TqvCustomMaskEditProperties::Compile(const QString& mask) const {
    const TqvMaskEditCustomModeClass mode_class = GetModeClass(mask_kind_);
    if (mode_class != compiled_.Class || mask != compiled_.Mask) {
        std::unique_ptr<TqvMaskEditCustomMode> mode = mode_class(*this);
        mode->Compile(mask);
        compiled_ = {mode_class, mask, std::move(mode)};
    }
    return *compiled_.Mode;
}

// A compiled mask holds the separators of the old formats.
void TqvCustomMaskEditProperties::FormatSettingsChanged() {
    compiled_ = {};
    TqvCustomTextEditProperties::FormatSettingsChanged();
}

QString TqvCustomMaskEditProperties::EmptyString() const {
    const auto mode = Mode();
    return mode ? mode->GetEmptyString() : QString();
}

QString TqvCustomMaskEditProperties::ShowThroughMask(TqvMaskEditCustomMode& mode, const QString& text,
                                                     MaskedTextKind kind, EditFocus focus) const {
    const bool shows_value = mode.ModeMaskKind() == TqvEditMaskKind::Standard && focus == EditFocus::Unfocused &&
                             !always_show_blanks_and_literals_;
    return shows_value ? mode.GetValueText(text, kind) : mode.FormatText(text, kind);
}

// --- what a mask changes about a text editor

TqvCustomEditClass TqvCustomMaskEditProperties::GetEditorClass() const { return EditOf<TqvMaskEdit>::Create; }

TqvEditSupportedOperations TqvCustomMaskEditProperties::GetSupportedOperations() const {
    TqvEditSupportedOperations operations = TqvCustomTextEditProperties::GetSupportedOperations();
    if (!EditMask().isEmpty())
        operations.setFlag(TqvEditSupportedOperation::EditingAutoHeight, false);
    return operations;
}

TqvEditDisplayFormatOptions TqvCustomMaskEditProperties::GetDisplayFormatOptions() const {
    return IsMasked() ? TqvEditDisplayFormatOptions() : TqvCustomTextEditProperties::GetDisplayFormatOptions();
}

bool TqvCustomMaskEditProperties::HasLookupData() const {
    return !IsMasked() && TqvCustomTextEditProperties::HasLookupData();
}

bool TqvCustomMaskEditProperties::IsEditValueValid(Variant& edit_value, EditFocus focus) const {
    return IsMaskUsed() || TqvCustomTextEditProperties::IsEditValueValid(edit_value, focus);
}

Variant TqvCustomMaskEditProperties::ConvertEditValueToDisplayValue(const Variant& edit_value, EditFocus focus) const {
    const bool data_formats_it =
        focus == EditFocus::Unfocused && Defaults().IsDisplayFormatDefined(DisplayFormatUse::AsItIs);
    const auto mode = data_formats_it ? nullptr : Mode();
    if (!mode)
        return TqvCustomTextEditProperties::ConvertEditValueToDisplayValue(edit_value, focus);
    // A value may be older than its mask. What that refuses has to be typed anew, but until then a cell shows all of
    // it.
    const QString text = TextForMask(*mode, edit_value);
    const QString shown = ShowThroughMask(*mode, text, MaskedTextKind::Value, focus);
    return focus == EditFocus::Focused || ShowsAllOf(text, shown) ? shown : text;
}

void TqvCustomMaskEditProperties::ValidateDisplayValue(TqvEditValidation& validation, TqvCustomEdit& edit) const {
    const auto mode = Mode();
    if (mode && !validation.Error && !mode->IsFullValidText(PlainText(validation.DisplayValue))) {
        validation.Error = true;
        validation.ErrorText = EditString("sqvMaskEditInvalidEditValue");
    }
    TqvCustomTextEditProperties::ValidateDisplayValue(validation, edit);
}

}  // namespace kwv

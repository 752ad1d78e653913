// A masked editor's settings, and the way between its text and its value.
#include "library/editors/masks/mask_edit.h"

#include "library/editors/masks/characters.h"
#include "library/editors/masks/standard_mode.h"
#include "library/foundation/containers/container_published.h"
#include "platform/windows/form_focus.h"

namespace kwv {
namespace {

// Null for an expression, and without a mode.
const TqvStandardMask* PictureOf(const TqvMaskEditCustomMode* mode) {
    const auto* const standard = dynamic_cast<const TqvMaskEditStandardMode*>(mode);
    return standard ? &standard->Mask() : nullptr;
}

}  // namespace

const ClassInfo& TqvCustomMaskEdit::Info() {
    static const ClassInfo info = Describe<TqvCustomMaskEdit>("TqvCustomMaskEdit", TqvCustomTextEdit::Info());
    return info;
}

const ClassInfo& TqvMaskEdit::Info() {
    static const ClassInfo info = DescribeContainer<TqvMaskEdit>("TqvMaskEdit", TqvCustomMaskEdit::Info())
                                      .Field("BeepOnEnter", &TqvMaskEdit::BeepOnEnter, true)
                                      .Property("Text", &TqvMaskEdit::Text, &TqvMaskEdit::SetText)
                                      .Hide("EditValue");
    return info;
}

// --- settings

// The properties of a descendant may be made with a mask.
void TqvCustomMaskEdit::Initialize() {
    TqvCustomTextEdit::Initialize();
    applied_ = TakeSettings();
}

void TqvCustomMaskEdit::Loaded() {
    TqvCustomTextEdit::Loaded();
    if (!Mode())
        return;
    const auto lock = LockChangeEvents(Pending::Drop);
    RefreshMaskedText();
}

// The stored text is shown through the mask by now. An editor without a value stays without one.
void TqvCustomMaskEdit::RefreshMaskedText() {
    if (!EditValue().IsNull())
        SyncEditValueFromText();
}

void TqvCustomMaskEdit::ApplyPropertiesChange() {
    const AppliedSettings before = std::exchange(applied_, TakeSettings());
    const bool had_overwrite_caret = before.Mode && before.IsPicture && SelLength() == 1;
    if (had_overwrite_caret && !Mode())
        SetSelLength(0);

    TqvCustomTextEdit::ApplyPropertiesChange();

    const bool case_is_free_again = applied_.CharCase != before.CharCase && applied_.CharCase == CharCase::Normal;
    if (const auto mode = Mode(); mode && (mode != before.Mode || case_is_free_again))
        ReformatEditText(*mode);
}

// Clears a mask that was written for the other kind, and the MaxLength that would fight with a new one.
TqvCustomMaskEdit::AppliedSettings TqvCustomMaskEdit::TakeSettings() {
    TqvCustomMaskEditProperties& properties = ActiveProperties();
    const auto silently = properties.Silently();
    const bool is_picture = properties.MaskKind() == TqvEditMaskKind::Standard;
    if (applied_.Properties.Get() == &properties && applied_.IsPicture != is_picture &&
        applied_.Mask == properties.EditMask() && !properties.IsMaskOfThisKind())
        properties.SetEditMask({});

    auto mode = properties.Mode();
    if (mode && mode != applied_.Mode)
        properties.SetMaxLength(0);
    return {&properties, is_picture, properties.EditMask(), properties.CharCase(), std::move(mode)};
}

// What the person has typed stays, as far as it fits. If all of it does, so does the selection.
void TqvCustomMaskEdit::ReformatEditText(TqvMaskEditCustomMode& mode) {
    const QString before = ComposeDisplayText();
    const FieldSelection selection = field_.Selection();
    const QString text = EditModified() ? mode.FormatText(ComposeDisplayText(), MaskedTextKind::WithLiterals)
                                        : PlainText(ConvertToDisplayValue(EditValue(), FocusedIf(Focused())));
    const auto modified_state = PushModifiedState();
    mode.ReformatEditText(field_, text);
    if (ComposeDisplayText() == before)
        field_.Select(selection);
}

bool TqvCustomMaskEdit::IsFreeTextInput() const {
    return ActiveProperties().EditMask().isEmpty() && TqvCustomTextEdit::IsFreeTextInput();
}

// --- text and value

QString TqvCustomMaskEdit::GetTextForMessage() const {
    const auto mode = Mode();
    if (!mode)
        return TqvCustomTextEdit::GetTextForMessage();
    // A space in a value without literals must not be taken for one of them.
    const QString shown = ComposeDisplayText();
    const TqvStandardMask* const picture = PictureOf(mode.get());
    const bool shows_value = picture && int(CharactersOf(shown).size()) < picture->Count();
    return mode->GetValueText(shown, shows_value ? MaskedTextKind::Value : MaskedTextKind::WithLiterals);
}

// The value keeps as much of the text as the mask takes.
bool TqvCustomMaskEdit::SetTextFromMessage(const QString& text) {
    if (!Mode())
        return TqvCustomTextEdit::SetTextFromMessage(text);
    ChangeEditValue(text);
    KeepEditValue(TqvCustomMaskEdit::GetTextForMessage());
    return true;
}

void TqvCustomMaskEdit::InternalSetDisplayValue(const Variant& display_value) {
    const auto mode = Mode();
    if (!mode || Is(ComponentState::Loading))
        return TqvCustomTextEdit::InternalSetDisplayValue(display_value);
    TqvCustomTextEdit::InternalSetDisplayValue(ActiveProperties().ShowThroughMask(
        *mode, PlainText(display_value), MaskedTextKind::WithLiterals, FocusedIf(Focused())));
    UpdateModeText();
}

// Without the focus a picture mostly shows the value itself.
Variant TqvCustomMaskEdit::ConvertDisplayValueToEditValue(const Variant& display_value, EditFocus focus) {
    const auto mode = Mode();
    const TqvStandardMask* const picture = PictureOf(mode.get());
    const bool shows_more_than_value =
        picture && ActiveProperties().AlwaysShowBlanksAndLiterals() && !picture->SavesLiterals();
    if (!mode || (picture && focus == EditFocus::Unfocused && !shows_more_than_value))
        return TqvCustomTextEdit::ConvertDisplayValueToEditValue(display_value, focus);
    return mode->GetValueText(PlainText(display_value), MaskedTextKind::WithLiterals);
}

void TqvCustomMaskEdit::SynchronizeDisplayValue() {
    TqvCustomTextEdit::SynchronizeDisplayValue();
    UpdateModeText();
}

void TqvCustomMaskEdit::AfterUndo() {
    TqvCustomTextEdit::AfterUndo();
    UpdateModeText();
}

void TqvCustomMaskEdit::DoExit() {
    TqvCustomTextEdit::DoExit();
    if (!IsTakenAway(*this))  // or typing goes on behind this
        field_.ForgetLastKey();
}

void TqvCustomMaskEdit::UpdateModeText() {
    if (CanUpdateModeText())
        CorrectCursor();
}

}  // namespace kwv

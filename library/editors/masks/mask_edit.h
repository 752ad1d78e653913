// A text editor with a mask, and the base of the drop-down, button, spin, time and date editors. It offers each key,
// paste, cut and click to the mode of its properties first, which keeps the text inside the mask. Without a mask it is
// a text editor.
//
// With a mask there are two texts. The inner edit shows "(12_)", which ComposeDisplayText answers; Text is "(12 )".
#pragma once

#include "library/editors/masks/mask_edit_properties.h"
#include "library/editors/text/text_edit.h"

namespace kwv {

class TqvCustomMaskEdit : public EditorWith<TqvCustomTextEdit, TqvCustomMaskEditProperties> {
public:
    using EditorWith::EditorWith;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    // --- settings
    bool IsFreeTextInput() const override;

    // --- text and value
    Variant ConvertDisplayValueToEditValue(const Variant& display_value, EditFocus focus) override;
    // In a picture the text overwrites as many positions as it has characters.
    void SetSelText(const QString& text) override;
    void CutToClipboard() override;
    void PasteFromClipboard() override;

protected:
    // The mode of the settings that were applied last. Null without a mask.
    std::shared_ptr<TqvMaskEditCustomMode> Mode() const { return applied_.Mode; }
    // Whether the mode is told when the text was replaced, so that it can correct the caret.
    virtual bool CanUpdateModeText() const { return true; }
    // A further test of a character that the picture has taken at a position, counted from 1. It may change the
    // character, the text and the caret. A character that it turns into 0 isn't written.
    virtual bool IsCharValidForPosition(char32_t& /*character*/, int /*position*/) { return true; }
    // Called when text and mask were read from a stored form: the value becomes what the mask shows of it.
    virtual void RefreshMaskedText();

    // --- settings, text and value (mask_edit.cpp)
    void Initialize() override;
    void Loaded() override;
    void ApplyPropertiesChange() override;
    QString GetTextForMessage() const override;
    bool SetTextFromMessage(const QString& text) override;
    void InternalSetDisplayValue(const Variant& display_value) override;
    void SynchronizeDisplayValue() override;
    void AfterUndo() override;
    void DoExit() override;

    // --- keys, mouse and selection (mask_edit_input.cpp)
    void DoEditKeyDown(int& key, ShiftState shift) override;
    void DoEditKeyPress(QChar& key) override;
    bool DoInnerControlDefaultHandler(TMessage& message) override;
    void MouseDown(MouseButton button, ShiftState shift, int x, int y) override;
    void MouseMove(ShiftState shift, int x, int y) override;
    void InnerEditSelectionSet() override;

private:
    // The inner edit, as the mode sees it.
    class Field final : public MaskedField {
    public:
        explicit Field(TqvCustomMaskEdit& edit) : edit_(edit) {}

        QString Text() const override { return edit_.ComposeDisplayText(); }
        void SetText(const QString& text) override { edit_.SetInnerEditDisplayValue(text); }
        void Replace(int from, int to, const QString& text) override;
        FieldSelection Selection() const override;
        void Select(FieldSelection selection) override;
        void Beep() override;
        bool IsCharValidForPosition(char32_t& character, int position) override {
            return edit_.IsCharValidForPosition(character, position);
        }
        // Whether it is the mode that is setting the selection, which then needs no correction.
        bool IsSelecting() const { return is_selecting_; }

    private:
        TqvCustomMaskEdit& edit_;
        bool is_selecting_ = false;
    };

    // What the editor knows of its settings, to tell what a change has changed.
    struct AppliedSettings {
        WeakLink<TqvCustomMaskEditProperties> Properties;
        bool IsPicture = true;
        QString Mask;
        kwv::CharCase CharCase = kwv::CharCase::Normal;
        std::shared_ptr<TqvMaskEditCustomMode> Mode;
    };

    AppliedSettings TakeSettings();
    void ReformatEditText(TqvMaskEditCustomMode& mode);
    void UpdateModeText();
    void CorrectCursor();

    bool OfferKey(TqvMaskEditCustomMode& mode, int key, ShiftState shift);
    bool OfferArrow(TqvMaskEditCustomMode& mode, int key, ShiftState shift);
    bool OfferCharacter(TqvMaskEditCustomMode& mode, QChar& key);
    void ReplaceSelection(const QString& text);

    Field field_{*this};
    AppliedSettings applied_;
    QChar typed_first_half_;  // Of a surrogate pair, whose other half comes as the next character.
};

class TqvMaskEdit : public EditorWith<TqvCustomMaskEdit, TqvMaskEditProperties> {
public:
    using EditorWith::EditorWith;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
};

}  // namespace kwv

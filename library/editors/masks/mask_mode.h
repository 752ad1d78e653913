// What keeps a text inside its mask. There is one mode for each kind of mask: it lays values into the mask, judges
// texts, and decides what each key does.
//
// A mode knows no window and remembers nothing of a text: the keys work on a MaskedField, and read it anew each time.
// So one compiled mode serves all cells and all editors of a properties object.
#pragma once

#include "library/editors/masks/standard_mask.h"
#include "platform/base/names_of.h"
#include "platform/windows/messages.h"

#include <algorithm>
#include <memory>
#include <optional>

namespace kwv {

class TqvCustomMaskEditProperties;

enum class TqvEditMaskKind : std::uint8_t {
    Standard,   // a picture: see standard_mask.h
    RegExpr,    // a regular expression: see reg_expr.h
    RegExprEx,  // the same, and the editor itself types what must come next
};

template <>
struct NamesOf<TqvEditMaskKind> {
    static constexpr const char* Names[] = {"emkStandard", "emkRegExpr", "emkRegExprEx"};
};

// From where it was begun to the caret, in UTF-16 units.
struct FieldSelection {
    int Anchor = 0;
    int Caret = 0;

    int Start() const { return std::min(Anchor, Caret); }
    int End() const { return std::max(Anchor, Caret); }
    bool IsEmpty() const { return Anchor == Caret; }
    bool operator==(const FieldSelection&) const = default;
};

// The line of text in which a person types, as a mode sees it.
class MaskedField {
public:
    virtual QString Text() const = 0;
    // Shows another text. The selection is lost, and the change can't be undone.
    virtual void SetText(const QString& text) = 0;
    // One change that can be undone. The caret stands behind the new text afterwards.
    virtual void Replace(int from, int to, const QString& text) = 0;
    virtual FieldSelection Selection() const = 0;
    virtual void Select(FieldSelection selection) = 0;
    // Tells the person that a key was refused, if the settings ask for that.
    virtual void Beep() = 0;
    // A further test of a character that a picture has taken. See TqvCustomMaskEdit::IsCharValidForPosition.
    virtual bool IsCharValidForPosition(char32_t& character, int position) = 0;

    // The line at one moment, with what the last key had left.
    struct Moment {
        QString Text;
        FieldSelection Selection;
        QString Left;
    };
    Moment Present() const { return {Text(), Selection(), LeftByLastKey().value_or(QString())}; }

    // What a key leaves for the next one: what was cut off, or the signs that were typed one behind the other. A digit
    // also leaves the moment before it, to which Backspace returns. All is gone as soon as the text or the selection is
    // another.
    void LeaveForNextKey(const QString& text, const std::optional<Moment>& before = {}) {
        left_ = {Text(), Selection(), text};
        before_digit_ = before;
    }
    void ForgetLastKey() { left_.reset(); }
    std::optional<QString> LeftByLastKey() const {
        const bool is_unchanged = left_ && left_->Text == Text() && left_->Selection == Selection();
        return is_unchanged ? std::optional(left_->Left) : std::nullopt;
    }
    std::optional<Moment> BeforeDigit() const { return LeftByLastKey() ? before_digit_ : std::nullopt; }

protected:
    ~MaskedField() = default;

private:
    std::optional<Moment> left_, before_digit_;
};

// The settings of the properties that bear on a mode.
struct MaskOptions {
    bool CaseInsensitive = true;
    bool IgnoreMaskBlank = false;
    MaskCaseUse CaseOfValues = MaskCaseUse::Convert;  // Keep while CharCase overrules the picture
};

class TqvMaskEditCustomMode {
public:
    virtual ~TqvMaskEditCustomMode() = default;

    virtual TqvEditMaskKind ModeMaskKind() const = 0;
    // Takes a mask that isn't empty. Raises EqvMaskEditError.
    virtual void Compile(const QString& mask) = 0;
    MaskOptions Options;

    // --- texts
    // The value text of an editor in which nothing is entered.
    virtual QString GetEmptyString() = 0;
    // Lays a text into the mask, for display. What doesn't fit is left out.
    virtual QString FormatText(const QString& text, MaskedTextKind kind) = 0;
    // What code outside of the editor sees of a text.
    virtual QString GetValueText(const QString& text, MaskedTextKind kind) = 0;
    // Whether a displayed text may become the value.
    virtual bool IsFullValidText(const QString& text) = 0;

    // --- keys. True leaves the key to the inner edit; false says that the mode has dealt with it.
    virtual bool PressSymbol(MaskedField& field, char32_t& character) = 0;
    virtual bool PressBackspace(MaskedField& field) = 0;
    virtual bool PressDelete(MaskedField& field) = 0;
    virtual bool PressLeft(MaskedField&, ShiftState) { return true; }
    virtual bool PressRight(MaskedField&, ShiftState) { return true; }
    virtual bool PressHome(MaskedField&, ShiftState) { return true; }
    virtual bool PressEnd(MaskedField&, ShiftState) { return true; }

    // --- the caret
    // Whether Left, or Right, has nowhere to go.
    virtual bool IsCursorBegin(const MaskedField& field) const { return field.Selection().Start() == 0; }
    virtual bool IsCursorEnd(const MaskedField& field) const {
        return field.Selection().Start() == field.Text().size();
    }
    // Called when the mouse or code has set the selection, or has replaced the text.
    virtual void CursorCorrection(MaskedField&) {}
    // Shows a text that was formatted anew, because the mask or the case has changed.
    virtual void ReformatEditText(MaskedField& field, const QString& text) = 0;

    // --- pasting
    // Selects what the pasted text is to replace, and answers that text as the mask reads it. Nothing is pasted when
    // that is empty.
    virtual QString BeforePasteFromClipboard(MaskedField&, const QString& pasted) { return pasted; }
    // Places the caret. That text was pasted at `start`, and all of the field has been formatted since.
    virtual void FinishPaste(MaskedField&, int /*start*/, const QString& /*pasted*/) {}
};

// Makes modes of one class: MaskModeOf<TqvMaskEditStandardMode>::Create. A mode whose constructor takes the properties
// is handed them, and may keep the reference.
using TqvMaskEditCustomModeClass = std::unique_ptr<TqvMaskEditCustomMode> (*)(const TqvCustomMaskEditProperties&);
template <class T>
struct MaskModeOf {
    static std::unique_ptr<TqvMaskEditCustomMode> Create(const TqvCustomMaskEditProperties& properties) {
        if constexpr (std::is_default_constructible_v<T>)
            return std::make_unique<T>();
        else
            return std::make_unique<T>(properties);
    }
};

}  // namespace kwv

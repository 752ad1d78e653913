// The mode of regular expressions. A key splits the text into the head before it and the tail behind it. A character is
// taken if the expression allows it after the head; a tail that doesn't fit any more after a change is cut off.
#pragma once

#include "library/editors/masks/mask_mode.h"
#include "library/editors/masks/reg_expr.h"

namespace kwv {

class TqvMaskEditRegExprMode : public TqvMaskEditCustomMode {
public:
    TqvEditMaskKind ModeMaskKind() const override { return TqvEditMaskKind::RegExpr; }
    void Compile(const QString& mask) override;

    QString GetEmptyString() override { return {}; }
    QString FormatText(const QString& text, MaskedTextKind kind) override;
    QString GetValueText(const QString& text, MaskedTextKind) override { return text; }
    bool IsFullValidText(const QString& text) override;

    bool PressSymbol(MaskedField& field, char32_t& character) override;
    bool PressBackspace(MaskedField& field) override;
    bool PressDelete(MaskedField& field) override;

    void ReformatEditText(MaskedField& field, const QString& text) override;
    QString BeforePasteFromClipboard(MaskedField& field, const QString& pasted) override;

protected:
    TqvRegExpr& Matcher() { return matcher_; }
    // Lets the matcher begin anew and read this text. Returns what it has taken, in the case of its literals.
    std::u32string StartWith(QStringView head);
    // Lets the matcher read on, and answers whether it has taken everything.
    bool ContinueWith(QStringView tail);
    // Whether it could read on so, and perhaps be complete then. It stays where it is.
    enum class Input { Any, Complete };
    bool CanContinueWith(QStringView tail, Input input);

private:
    bool Erase(MaskedField& field, int from, int to);
    bool KeepOrCutTail(MaskedField& field, int from, int to, const QString& typed);

    TqvRegExpr matcher_;
};

}  // namespace kwv

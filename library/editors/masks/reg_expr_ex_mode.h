// The mode of regular expressions that types forced characters itself: under \d\d-\d\d the keys 1 and 2 give "12-".
//
// A typed character and the forced ones behind it are one unit, and so are those with which the expression begins. The
// caret stops only between units, Backspace and Delete remove whole ones, and the forced beginning always stays.
//
// What follows a change stays as far as it can: 2 typed over the 18 of 12/18/2024 gives 12/2/2024. What doesn't fit yet
// waits until it does, as the rest of 2024-12-18 while another year is typed.
#pragma once

#include "library/editors/masks/reg_expr_mode.h"

namespace kwv {

class TqvMaskEditRegExprExMode : public TqvMaskEditRegExprMode {
public:
    TqvEditMaskKind ModeMaskKind() const override { return TqvEditMaskKind::RegExprEx; }

    QString GetEmptyString() override { return FormatText({}, MaskedTextKind::Value); }
    QString FormatText(const QString& text, MaskedTextKind kind) override;

    bool PressSymbol(MaskedField& field, char32_t& character) override;
    bool PressBackspace(MaskedField& field) override;
    bool PressDelete(MaskedField& field) override;
    bool PressLeft(MaskedField& field, ShiftState shift) override;
    bool PressRight(MaskedField& field, ShiftState shift) override;

    QString BeforePasteFromClipboard(MaskedField& field, const QString& pasted) override;
    void FinishPaste(MaskedField& field, int start, const QString& pasted) override;

protected:
    // Lets the matcher read a typed character, which may stand for another one.
    virtual bool TakeTyped(char32_t& character) { return Matcher().AcceptChar(character); }

private:
    class Units;

    // Lets the matcher pass the forced characters that are due, and returns them.
    QString TakeForcedChars();
    Units UnitsIn(const QString& text);
    // Widens the selection to whole units, and takes a caret inside of one to its beginning.
    Units SnapSelection(MaskedField& field);
    void Erase(MaskedField& field, const Units& units, int from, int to);
    void ReplaceAndRefit(MaskedField& field, int from, int to, int forced, const QString& typed);
    std::optional<QString> FittingPart(const QString& tail, int forced, const QString& typed);
};

}  // namespace kwv

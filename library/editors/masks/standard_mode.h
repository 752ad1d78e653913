// The mode of picture masks. The text never changes its length: typing overwrites one position, deleting writes blanks,
// and the caret is a selection of one character that skips the literals. A separator that is typed early ends its
// group: under 00:00 the keys 2 : 3 0 give "02:30".
#pragma once

#include "library/editors/masks/mask_mode.h"

namespace kwv {

class TqvMaskEditStandardMode : public TqvMaskEditCustomMode {
public:
    TqvEditMaskKind ModeMaskKind() const override { return TqvEditMaskKind::Standard; }
    void Compile(const QString& mask) override { mask_.AssignMask(mask); }
    const TqvStandardMask& Mask() const { return mask_; }

    QString GetEmptyString() override { return mask_.GetEmptyValueText(); }
    QString FormatText(const QString& text, MaskedTextKind kind) override;
    QString GetValueText(const QString& text, MaskedTextKind kind) override;
    bool IsFullValidText(const QString& text) override;

    bool PressSymbol(MaskedField& field, char32_t& character) override;
    bool PressBackspace(MaskedField& field) override;
    bool PressDelete(MaskedField& field) override;
    bool PressLeft(MaskedField& field, ShiftState shift) override;
    bool PressRight(MaskedField& field, ShiftState shift) override;
    bool PressHome(MaskedField& field, ShiftState shift) override;
    bool PressEnd(MaskedField& field, ShiftState shift) override;

    bool IsCursorBegin(const MaskedField& field) const override;
    void CursorCorrection(MaskedField& field) override;
    void ReformatEditText(MaskedField& field, const QString& text) override;
    QString BeforePasteFromClipboard(MaskedField& field, const QString& pasted) override;
    void FinishPaste(MaskedField& field, int start, const QString& pasted) override;

protected:
    // What deleting writes into a position, counted from 1. With 0 the position keeps its character.
    virtual char32_t GetBlank(int /*position*/) const { return mask_.Blank(); }
    // The same where all of the text goes, and nothing of it should stay.
    virtual char32_t GetBlankOfAll(int position) const { return GetBlank(position); }
    // Whether somebody who types this character means the literal.
    virtual bool StandsFor(char32_t typed, char32_t literal) const { return typed == literal; }

private:
    class Line;

    bool IsLiteral(int position) const {
        return position >= 0 && position < mask_.Count() && mask_.Items()[std::size_t(position)].IsLiteral();
    }
    int SkipLiterals(int from, int end) const;
    int BeginOfGroup(int position) const;
    int EndOfGroup(int position) const;  // the next literal
    std::optional<int> InputBefore(int position) const;
    void BlankSelection(Line& line) const;
    void EndGroup(MaskedField& field, char32_t separator, const QString& typed_before) const;
    void PassGroup(MaskedField& field, const Line& line, char32_t separator) const;
    void CompleteGroup(MaskedField& field, Line& line, int begin, char32_t separator) const;
    // The group of a short number whose digits are its last ones, as the 09 of 9:30. None where they are the first.
    std::optional<std::u32string> FilledFromRight(int begin, int end, const std::u32string& digits) const;
    QString ReadPasted(int position, const QString& pasted) const;

    TqvStandardMask mask_;
};

}  // namespace kwv

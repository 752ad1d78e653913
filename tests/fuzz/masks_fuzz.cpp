// Takes whatever the fuzzer makes up as a mask of each kind, and types into it. The input is UTF-8: the mask, a zero
// byte, and the keys. Either the mask is refused, or the text fits it after every key.
#include "library/editors/masks/characters.h"
#include "library/editors/masks/reg_expr_ex_mode.h"
#include "library/editors/masks/standard_mode.h"
#include "platform/drawing/line_breaks.h"

#include <cstdlib>

namespace kwv {
namespace {

// Each key reads the text anew, and a mask can force 100,000 characters.
constexpr std::size_t MaxKeys = 40;

// The characters below the space stand for these. With 16 added, Shift is held.
enum class Key { Left, Right, Home, End, Backspace, Delete, SelectAll, Click, Paste };
constexpr char32_t WithShift = 16;

void Require(bool holds) {
    if (!holds)
        std::abort();
}

// An inner edit without a window: it does with the keys that the mode leaves to it what the real one does.
class Field final : public MaskedField {
public:
    explicit Field(TqvMaskEditCustomMode& mode) : mode_(mode), text_(mode.FormatText({}, MaskedTextKind::Value)) {}

    QString Text() const override { return text_; }
    void SetText(const QString& text) override { Replace(0, Size(), text); }
    void Replace(int from, int to, const QString& text) override {
        Require(from >= 0 && from <= to && to <= Size());
        text_.replace(from, to - from, text);
        PutCaret(from + int(text.size()), {});
    }
    FieldSelection Selection() const override { return selection_; }
    void Select(FieldSelection selection) override { selection_ = {Whole(selection.Anchor), Whole(selection.Caret)}; }
    void Beep() override {}
    bool IsCharValidForPosition(char32_t&, int) override { return true; }

    void Type(char32_t character) {
        if (mode_.PressSymbol(*this, character))
            Replace(selection_.Start(), selection_.End(), TextOf(character));
    }

    void Press(Key key, ShiftState shift, std::u32string_view following) {
        switch (key) {
            case Key::Left: return MoveIf(mode_.PressLeft(*this, shift), &Field::Previous, shift);
            case Key::Right: return MoveIf(mode_.PressRight(*this, shift), &Field::Next, shift);
            case Key::Home: return MoveIf(mode_.PressHome(*this, shift), &Field::Begin, shift);
            case Key::End: return MoveIf(mode_.PressEnd(*this, shift), &Field::Size, shift);
            case Key::Backspace: return EraseIf(mode_.PressBackspace(*this), &Field::Previous);
            case Key::Delete: return EraseIf(mode_.PressDelete(*this), &Field::Next);
            case Key::SelectAll: return Select({0, Size()});
            case Key::Click:
                PutCaret(int(following.empty() ? 0 : following.front() % (Size() + 1)), shift);
                return mode_.CursorCorrection(*this);
            case Key::Paste: return Paste(TextOf(following.substr(0, 8)));
        }
    }

private:
    using Place = int (Field::*)() const;
    int Begin() const { return 0; }
    int Size() const { return int(text_.size()); }
    int Previous() const { return PreviousCharacter(text_, selection_.Caret); }
    int Next() const { return NextCharacter(text_, selection_.Caret); }
    int Whole(int place) const {
        place = std::clamp(place, 0, Size());
        return place < Size() && text_[place].isLowSurrogate() ? place - 1 : place;
    }

    void PutCaret(int place, ShiftState shift) { Select({shift ? selection_.Anchor : place, place}); }
    void MoveIf(bool is_left_to_it, Place target, ShiftState shift) {
        if (is_left_to_it)
            PutCaret((this->*target)(), shift);
    }
    void EraseIf(bool is_left_to_it, Place target) {
        if (!is_left_to_it)
            return;
        if (selection_.IsEmpty())
            PutCaret((this->*target)(), Shift::Shift);
        Replace(selection_.Start(), selection_.End(), {});
    }
    void Paste(const QString& pasted) {
        const QString read = mode_.BeforePasteFromClipboard(*this, pasted);
        const int start = selection_.Start();
        Replace(start, selection_.End(), read);
        SetText(mode_.FormatText(text_, MaskedTextKind::WithLiterals));
        PutCaret(start + int(read.size()), {});
        mode_.FinishPaste(*this, start, pasted);
    }

    TqvMaskEditCustomMode& mode_;
    QString text_;
    FieldSelection selection_;
};

bool Fits(TqvMaskEditStandardMode& mode, const QString& text) {
    const TqvStandardMask& mask = mode.Mask();
    return std::ranges::equal(mask.Items(), CharactersOf(text), [&](const MaskPosition& position, char32_t character) {
        return (character == mask.Blank() && !position.IsLiteral()) || position.Accepts(character);
    });
}

// With IgnoreMaskBlank every beginning of a match is valid.
bool Fits(TqvMaskEditRegExprMode& mode, const QString& text) { return mode.IsFullValidText(text); }

template <class Mode>
void TypeInto(const QString& mask, std::u32string_view keys) {
    Mode mode;
    mode.Options = {.CaseInsensitive = keys.size() % 2 == 0, .IgnoreMaskBlank = true};
    try {
        mode.Compile(mask);
    } catch (const EqvMaskEditError&) {
        return;
    }
    Field field(mode);
    for (std::size_t i = 0; i < std::min(keys.size(), MaxKeys); ++i) {
        if (keys[i] >= ' ')
            field.Type(keys[i]);
        else
            field.Press(Key(keys[i] % WithShift), keys[i] < WithShift ? ShiftState() : Shift::Shift,
                        keys.substr(i + 1));
        Require(field.Text().isValidUtf16() && Fits(mode, field.Text()));
    }
    mode.GetValueText(field.Text(), MaskedTextKind::WithLiterals);
}

}  // namespace
}  // namespace kwv

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* bytes, std::size_t size) {
    using namespace kwv;
    const QString input = QString::fromUtf8(reinterpret_cast<const char*>(bytes), qsizetype(size));
    const QString mask = input.section(QChar(), 0, 0);
    const std::u32string keys = CharactersOf(input.section(QChar(), 1));
    TypeInto<TqvMaskEditStandardMode>(mask, keys);
    TypeInto<TqvMaskEditRegExprMode>(mask, keys);
    TypeInto<TqvMaskEditRegExprExMode>(mask, keys);
    return 0;
}

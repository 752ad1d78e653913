#include "library/editors/masks/reg_expr_mode.h"

#include "library/editors/masks/characters.h"
#include "platform/controls/backspace.h"

namespace kwv {

void TqvMaskEditRegExprMode::Compile(const QString& mask) {
    try {
        matcher_.Compile(mask);
    } catch (const EqvRegExprError& error) {
        throw EqvMaskEditError(error.Errors());
    }
}

// --- texts

QString TqvMaskEditRegExprMode::FormatText(const QString& text, MaskedTextKind) { return TextOf(StartWith(text)); }

bool TqvMaskEditRegExprMode::IsFullValidText(const QString& text) {
    if (text == GetEmptyString())
        return true;
    StartWith({});
    return ContinueWith(text) && (Options.IgnoreMaskBlank || matcher_.IsInputComplete());
}

void TqvMaskEditRegExprMode::ReformatEditText(MaskedField& field, const QString& text) {
    field.SetText(text);
    field.Select({int(text.size()), int(text.size())});
}

QString TqvMaskEditRegExprMode::BeforePasteFromClipboard(MaskedField& field, const QString& pasted) {
    StartWith(field.Text().first(field.Selection().Start()));
    QString read;
    for (char32_t character : CharactersOf(pasted))
        if (matcher_.AcceptChar(character))
            read += TextOf(character);
    return read;
}

std::u32string TqvMaskEditRegExprMode::StartWith(QStringView head) {
    matcher_.CaseInsensitive = Options.CaseInsensitive;
    matcher_.Restart();
    std::u32string characters = CharactersOf(head);
    std::size_t taken = 0;
    for (char32_t character : characters)
        if (matcher_.AcceptChar(character))
            characters[taken++] = character;
    characters.resize(taken);
    return characters;
}

bool TqvMaskEditRegExprMode::ContinueWith(QStringView tail) {
    return std::ranges::all_of(CharactersOf(tail), [this](char32_t each) { return matcher_.AcceptChar(each); });
}

bool TqvMaskEditRegExprMode::CanContinueWith(QStringView tail, Input input) {
    const std::u32string characters = CharactersOf(tail);
    std::size_t taken = 0;
    for (char32_t character : characters) {
        if (!matcher_.AcceptChar(character))
            break;
        ++taken;
    }
    const bool can = taken == characters.size() && (input == Input::Any || matcher_.IsInputComplete());
    while (taken-- > 0)
        matcher_.StepBack();
    return can;
}

// --- keys

bool TqvMaskEditRegExprMode::PressSymbol(MaskedField& field, char32_t& character) {
    const FieldSelection selection = field.Selection();
    StartWith(field.Text().first(selection.Start()));
    if (matcher_.AcceptChar(character) || matcher_.AcceptChar(character = PlainCharacter(character)))
        return KeepOrCutTail(field, selection.Start(), selection.End(), TextOf(character));
    field.Beep();
    return false;
}

bool TqvMaskEditRegExprMode::PressBackspace(MaskedField& field) {
    const FieldSelection selection = field.Selection();
    const int from = selection.IsEmpty() ? StartOfLastTyped(field.Text(), selection.Caret) : selection.Start();
    return Erase(field, from, selection.End());
}

bool TqvMaskEditRegExprMode::PressDelete(MaskedField& field) {
    const FieldSelection selection = field.Selection();
    const int to = selection.IsEmpty() ? NextCharacter(field.Text(), selection.Caret) : selection.End();
    return Erase(field, selection.Start(), to);
}

bool TqvMaskEditRegExprMode::Erase(MaskedField& field, int from, int to) {
    if (from == to)
        return true;
    StartWith(field.Text().first(from));
    return KeepOrCutTail(field, from, to, {});
}

// The matcher has read the head and what is typed. While the tail fits behind that, the inner edit makes the change.
bool TqvMaskEditRegExprMode::KeepOrCutTail(MaskedField& field, int from, int to, const QString& typed) {
    const QString text = field.Text();
    if (ContinueWith(QStringView(text).sliced(to)))
        return true;
    if (!field.Selection().IsEmpty())
        field.Beep();
    field.Replace(from, int(text.size()), typed);
    return false;
}

}  // namespace kwv

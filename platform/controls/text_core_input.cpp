// What a person does to the text: keys, characters, mouse.
#include "platform/controls/backspace.h"
#include "platform/controls/entered_line.h"
#include "platform/controls/text_core.h"
#include "platform/windows/keys.h"

#include <QTextBoundaryFinder>

namespace kwv {

namespace {

// As many of the first characters as have room, none of them cut.
QString FirstOf(const QString& text, int room) {
    int end = 0;
    while (end < text.size()) {
        const int next = NextCharacter(text, end);
        if (next > room)
            break;
        end = next;
    }
    return text.first(end);
}

// Asks for a place among the words beside this one. Of a long text only what is near is looked at, and more where the
// answer lies at its edge.
template <class Find>
int FindAmongWords(const QString& text, int place, Find find) {
    constexpr int Context = 16;  // so many characters may decide whether a word ends
    const int size = int(text.size());
    for (int reach = 500;; reach *= 4) {
        const int from = std::max(place - reach, 0), to = std::min(place + reach, size);
        QTextBoundaryFinder words(QTextBoundaryFinder::Word, text.sliced(from, to - from));
        words.setPosition(place - from);
        const int found = from + find(words);
        if ((from == 0 || found > from + Context) && (to == size || found < to - Context))
            return found;
    }
}

// Between two words, or behind a blank: Chinese and Thai are written without any between their words.
bool BeginsWord(const QTextBoundaryFinder& words) {
    const QString text = words.string();
    const qsizetype place = words.position();
    return words.boundaryReasons() & QTextBoundaryFinder::StartOfItem ||
           (place > 0 && place < text.size() && text[place - 1].isSpace() && !text[place].isSpace());
}

// The side from which the line at that place is read, which is also that of its rows.
Reading ReadingAt(QStringView text, int place) {
    const auto end = std::find_if(text.begin() + place, text.end(), IsLineBreak);
    const auto start = std::find_if(std::reverse_iterator(text.begin() + place), text.rend(), IsLineBreak).base();
    return ReadingOf({start, end});
}

}  // namespace

bool TextCore::Key(int key, ShiftState shift) {
    if ((key < VK_PRIOR || key > VK_DOWN) && key != VK_DELETE)
        return false;
    const bool extend = shift.testFlag(Shift::Shift), ctrl = shift.testFlag(Shift::Ctrl);
    const bool leaves_selection = HasSelection() && !extend && !ctrl;
    const bool to_the_ends = ctrl || !style_.MultiLine;
    Compose({}, 0);
    const int row = rows_.RowOf(caret_);
    const bool leads_on = (key == VK_RIGHT) == (ReadingAt(rows_.Text(), caret_) == Reading::FromLeft);
    switch (key) {
        case VK_LEFT:
        case VK_RIGHT:
            if (leaves_selection)
                PutCaret(leads_on ? SelectionEnd() : SelectionStart(), false);
            else if (ctrl)
                PutCaret(leads_on ? NextWord() : PreviousWord(), extend);
            else
                PutCaret(leads_on ? NextCharacter(text_, caret_) : PreviousCharacter(text_, caret_), extend);
            return true;
        case VK_HOME: PutCaret(to_the_ends ? 0 : rows_.Start(row), extend); return true;
        case VK_END: PutCaret(to_the_ends ? int(text_.size()) : rows_.End(row), extend); return true;
        case VK_UP: MoveByRows(-1, extend); return style_.MultiLine;
        case VK_DOWN: MoveByRows(1, extend); return style_.MultiLine;
        case VK_PRIOR: MoveByRows(-RowsInView(), extend); return style_.MultiLine;
        case VK_NEXT: MoveByRows(RowsInView(), extend); return style_.MultiLine;
        case VK_DELETE: EraseTo(ctrl ? NextWord() : NextCharacter(text_, caret_)); return true;
        default: return false;
    }
}

void TextCore::MoveByRows(int rows, bool extend) {
    const int row = rows_.RowOf(caret_);
    const int target = std::clamp(row + rows, 0, rows_.Count() - 1);
    if (target == row)
        return;
    const int column = column_.value_or(rows_.XOf(caret_));
    if (std::abs(rows) > 1)
        ScrollTo(top_row_ + rows, left_);
    PutCaret(rows_.PositionAt(target, column), extend);
    column_ = column;
}

// A password shows nothing of its words.
int TextCore::NextWord() const {
    if (!style_.PasswordChar.isNull())
        return int(text_.size());
    return FindAmongWords(text_, caret_, [](QTextBoundaryFinder& words) {
        while (words.toNextBoundary() >= 0)
            if (BeginsWord(words))
                return int(words.position());
        return int(words.string().size());
    });
}

int TextCore::PreviousWord() const {
    if (!style_.PasswordChar.isNull())
        return 0;
    return FindAmongWords(text_, caret_, [](QTextBoundaryFinder& words) {
        while (words.toPreviousBoundary() >= 0)
            if (BeginsWord(words))
                return int(words.position());
        return 0;
    });
}

void TextCore::EraseTo(int position) {
    if (ReadOnly)
        return;
    if (HasSelection())
        Replace(SelectionStart(), SelectionEnd(), {}, true);
    else
        Replace(std::min(caret_, position), std::max(caret_, position), {}, true);
}

bool TextCore::Type(QChar character) {
    constexpr char16_t select_all = 1, backspace = 8, tab = 9, line_feed = 10, enter = 13, rubout = 127;
    const QChar first_half = std::exchange(first_half_, {});
    switch (character.unicode()) {
        case select_all: Select(0, -1); return true;
        case backspace: EraseTo(StartOfLastTyped(text_, caret_)); return true;
        case enter:
        case line_feed:
            if (style_.MultiLine)
                Insert(QStringLiteral("\r\n"), true);
            return style_.MultiLine;
        case rubout: EraseTo(PreviousWord()); return true;
        default: break;
    }
    if (character < u' ' && character != QChar(tab))
        return false;
    if (character.isHighSurrogate())
        first_half_ = character;
    else if (!character.isLowSurrogate())
        Insert(character, true);
    else if (!first_half.isNull())
        Insert(QString(first_half) + character, true);
    return true;
}

void TextCore::Enter(const QString& text) { Insert(style_.MultiLine ? text : LineToEnter(text), false); }

void TextCore::Insert(const QString& text, bool typed) {
    QString entered = Cased(text);
    if (MaxLength > 0)
        entered = FirstOf(entered, MaxLength - int(text_.size()) + SelectionEnd() - SelectionStart());
    if (!ReadOnly && !entered.isEmpty())
        Replace(SelectionStart(), SelectionEnd(), entered, typed);
}

// --- mouse

void TextCore::Press(TPoint at, bool extend) { PutCaret(PositionAt(at), extend); }
void TextCore::DragTo(TPoint at) { PutCaret(PositionAt(at), true); }

void TextCore::SelectWordAt(TPoint at) {
    if (!style_.PasswordChar.isNull())
        return Select(0, -1);
    const auto ends_line = [&](int position) { return position == text_.size() || IsLineBreak(text_[position]); };
    int inside = PositionAt(at);
    if (inside > 0 && (at.X < PlaceOf(inside).X || ends_line(inside)) && !IsLineBreak(text_[inside - 1]))
        inside = PreviousCharacter(text_, inside);
    if (ends_line(inside))
        return PutCaret(inside, false);
    const int start = FindAmongWords(text_, inside, [](QTextBoundaryFinder& words) {
        return int(words.isAtBoundary() ? words.position() : words.toPreviousBoundary());
    });
    Select(start,
           FindAmongWords(text_, inside, [](QTextBoundaryFinder& words) { return int(words.toNextBoundary()); }));
}

}  // namespace kwv

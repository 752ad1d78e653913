// What an edit does with its text, apart from any window: caret, selection, undo, keys, mouse, scrolling, composition.
// Serves the single-line edit and the memo.
//
// Nobody is called back. After each call the owner asks what has changed; by then everything is final.
#pragma once

#include "platform/controls/text_rows.h"
#include "platform/windows/messages.h"

#include <optional>

namespace kwv {

enum class CharCase : std::uint8_t { Normal, Upper, Lower };

template <>
struct NamesOf<CharCase> {
    static constexpr const char* Names[] = {"ecNormal", "ecUpperCase", "ecLowerCase"};
};

struct TextStyle {
    TFont Font;
    TSize Size;  // of the area where the text shows
    int LeftMargin = 0;
    int RightMargin = 1;  // room for the caret behind the last letter
    int TopMargin = 0;
    bool MultiLine = false;
    bool WordWrap = false;
    kwv::Alignment Alignment = kwv::Alignment::Left;
    CharCase Case = CharCase::Normal;
    QChar PasswordChar{};  // shown for each character; none: the text itself

    bool operator==(const TextStyle&) const = default;
};

struct TextChanges {
    bool Text = false;
    bool Selection = false;  // or the caret, or what is being composed
    bool ScrolledHorizontally = false;
    bool ScrolledVertically = false;
};

class TextCore {
public:
    const TextStyle& Style() const { return style_; }
    void SetStyle(const TextStyle& style);
    bool ReadOnly = false;  // for the person, not for the program
    int MaxLength = 0;      // of what a person types or pastes; 0: no limit
    TextChanges TakeChanges() { return std::exchange(changes_, {}); }

    // --- the text, with CR LF between its lines
    const QString& Text() const { return text_; }
    void SetText(const QString& text);           // the caret is at 0 then, and nothing can be undone
    void ReplaceSelection(const QString& text);  // by the program: no limit
    bool CanUndo() const { return last_change_.has_value(); }
    void Undo();  // once more: back again
    void ForgetUndo() { last_change_.reset(); }

    // --- the selection, from the anchor to the caret
    int SelectionStart() const { return std::min(anchor_, caret_); }
    int SelectionEnd() const { return std::max(anchor_, caret_); }
    bool HasSelection() const { return anchor_ != caret_; }
    QString SelectedText() const { return text_.sliced(SelectionStart(), SelectionEnd() - SelectionStart()); }
    int Caret() const { return caret_; }
    void Select(int anchor, int caret);  // the caret comes into view; (0, −1) is everything, (−1, …) nothing

    // --- the person. A key answers whether it is one for edits, a character whether it was taken.
    bool Key(int key, ShiftState shift);
    bool Type(QChar character);
    void Enter(const QString& text);  // all at once, from the clipboard
    void Press(TPoint at, bool extend);
    void DragTo(TPoint at);
    void SelectWordAt(TPoint at);
    void Compose(const QString& text, int caret);  // shown in place of the selection until it is committed or given up
    bool IsComposing() const { return !composing_.isEmpty(); }

    // --- places in the area
    TPoint PlaceOf(int position) const;  // upper left corner of the character
    int PositionAt(TPoint at) const;
    TRect CaretRect() const;
    const TextRows& Rows() const { return rows_; }  // a text that is being composed stands in them too

    // --- scrolling: by rows vertically, by pixels horizontally
    int TopRow() const { return top_row_; }
    int ScrolledBy() const { return left_; }
    int RowsInView() const;
    void ScrollTo(int top_row, int left);
    void ShowCaret();

    void Paint(TCanvas& canvas, TColor letters, bool with_selection) const;

private:
    struct Change {
        int At = 0;
        QString Removed;
        int Added = 0;
    };

    int RowTop(int row) const { return style_.TopMargin + (row - top_row_) * rows_.RowHeight(); }
    int TextWidth() const { return style_.Size.Width - style_.LeftMargin - style_.RightMargin; }
    QString Cased(const QString& text) const;
    QString Shown(const QString& text) const;
    int ToShown(int position) const;  // in the rows, where the composition stands too
    int WholeCharacter(int position) const;

    void Replace(int from, int to, const QString& text, bool typed);
    void Remember(int from, int to, int added, bool typed);
    void PutText(int from, int to, const QString& text);
    void PutCaret(int position, bool extend);

    void MoveByRows(int rows, bool extend);
    int NextWord() const;
    int PreviousWord() const;
    void EraseTo(int position);
    void Insert(const QString& text, bool typed);

    void PaintSelection(TCanvas& canvas, int row, TPoint at) const;
    void PaintComposition(TCanvas& canvas, int row, TPoint at) const;

    TextStyle style_;
    TextRows rows_;
    QString text_;
    int anchor_ = 0, caret_ = 0;
    int top_row_ = 0, left_ = 0;
    TextChanges changes_;
    std::optional<Change> last_change_;
    bool goes_on_ = false;       // what is typed next may belong to the same change
    std::optional<int> column_;  // where Up and Down want to go
    QChar first_half_;           // of a surrogate pair: the other one comes as the next character
    QString composing_;
    int composing_caret_ = 0;
};

}  // namespace kwv

// What a person does in an edit: keys, mouse, clipboard, menu, input method.
#include "platform/controls/edit.h"

#include "platform/base/library_texts.h"
#include "platform/controls/press_focus.h"
#include "platform/drawing/line_breaks.h"
#include "platform/windows/desk.h"
#include "platform/windows/dialogs.h"
#include "platform/windows/menu.h"

namespace kwv {

namespace {

constexpr TShortCut ShiftKey = 0x2000, CtrlKey = 0x4000;

// Keys that come as messages, so that whoever stands around the edit can take part.
constexpr struct {
    TShortCut Key;
    int Msg;
} ClipboardKeys[] = {
    {ShiftKey + VK_DELETE, WM_CUT},
    {CtrlKey + VK_INSERT, WM_COPY},
    {ShiftKey + VK_INSERT, WM_PASTE},
};

// The same as characters, which Ctrl with a letter gives.
constexpr struct {
    char16_t Character;
    int Msg;
} ClipboardCharacters[] = {
    {3, WM_COPY},
    {22, WM_PASTE},
    {24, WM_CUT},
    {26, WM_UNDO},
};

constexpr char16_t Backspace = 8, Rubout = 127;

// While the mouse selects and rests beyond an edge, the text goes on scrolling there. There is one mouse, so one timer
// will do.
void RepeatMoveBeyondEdge(TCustomEdit& edit) {
    constexpr int Interval = 100;
    static WeakLink<TTimer> repeating;
    if (repeating)
        return;
    repeating = Create<TTimer>(&edit);
    repeating->SetInterval(Interval);
    repeating->SetOnTimer([&edit](TPersistent&) {
        const Desk& desk = Desk::Get();
        const TPoint at = edit.ScreenToClient(desk.Pointer());
        if (desk.Shift().testFlag(Shift::Left) && !edit.ClientRect().Contains(at))
            edit.Perform({.Msg = WM_MOUSEMOVE, .At = at, .Shift = desk.Shift()});
        else
            Release(repeating.Get());
    });
}

constexpr int ThirdPress = 3;  // the one after a double click

void SelectLineAt(TextCore& core, TPoint at) {
    const auto is_break = [](QChar character) { return IsLineBreak(character); };
    const QString& text = core.Text();
    const auto inside = text.begin() + core.PositionAt(at);
    const auto begin = std::find_if(std::make_reverse_iterator(inside), text.rend(), is_break).base();
    core.Select(int(begin - text.begin()), int(std::find_if(inside, text.end(), is_break) - text.begin()));
}

PressedText PressWhole(TextCore& core, TPoint at, void (*select_at)(TextCore&, TPoint)) {
    select_at(core, at);
    return {select_at, core.SelectionStart(), core.SelectionEnd()};
}

void DragWhole(TextCore& core, TPoint at, const PressedText& pressed) {
    pressed.SelectAt(core, at);
    if (core.SelectionStart() < pressed.Start)
        core.Select(pressed.End, core.SelectionStart());
    else
        core.Select(pressed.Start, std::max(pressed.End, core.SelectionEnd()));
}

}  // namespace

// --- keys

bool TCustomEdit::NeedsKey(int key, ShiftState shift) {
    const bool turns_pages = (key == VK_PRIOR || key == VK_NEXT) && !core_.Style().MultiLine;
    return !turns_pages && TInnerControl::NeedsKey(key, shift);
}

// Keys may be sent by code, so what is held down meanwhile is what the desk knows.
void TCustomEdit::HandleKeyDown(TMessage& message) {
    const ShiftState held = Desk::Get().Shift();
    const TShortCut key = MakeShortCut(int(message.WParam), held);
    const auto row = std::ranges::find_if(ClipboardKeys, [&](const auto& known) { return known.Key == key; });
    if (row != std::end(ClipboardKeys)) {
        message.Result = 1;
        Perform(row->Msg);
        return;
    }
    message.Result = core_.Key(int(message.WParam), held);
    Report();
}

void TCustomEdit::HandleCharacter(TMessage& message) {
    const auto character = char16_t(message.WParam);
    const auto row =
        std::ranges::find_if(ClipboardCharacters, [&](const auto& known) { return known.Character == character; });
    if (row != std::end(ClipboardCharacters)) {
        message.Result = 1;
        Perform(row->Msg);
        return;
    }
    const bool takes_word = character == Backspace && Desk::Get().Shift() == Shift::Ctrl;
    message.Result = core_.Type(takes_word ? Rubout : character);
    if (message.LParam == 0)  // else more letters of the same word follow
        Report();
}

// --- clipboard. Nobody gets a password out of it.

void TCustomEdit::HandleClipboard(int msg) {
    const bool can_copy = core_.HasSelection() && PasswordChar().isNull();
    if (can_copy && (msg == WM_COPY || (msg == WM_CUT && !ReadOnly())))
        SetClipboardText(SelText());
    if (ReadOnly())
        return;
    if (msg == WM_UNDO)
        core_.Undo();
    if (msg == WM_CLEAR || (msg == WM_CUT && can_copy))
        core_.ReplaceSelection({});
    if (msg != WM_PASTE)
        return Report();

    QString text = ClipboardText();
    if (!text.isEmpty())
        Perform({.Msg = EM_REPLACESEL, .WParam = 1, .Text = &text});
}

// --- mouse

void TCustomEdit::HandleMouse(const TMessage& message) {
    switch (message.Msg) {
        case WM_RBUTTONDOWN: return FocusToAct(*this);
        case WM_LBUTTONDOWN:
            FocusToAct(*this);
            if (!Focused())
                return;
            selecting_ = true;
            if (message.WParam == ThirdPress) {
                pressed_ = PressWhole(core_, message.At, SelectLineAt);
            } else {
                pressed_ = {};
                core_.Press(message.At, message.Shift.testFlag(Shift::Shift));
            }
            return Report();
        case WM_LBUTTONDBLCLK:
            selecting_ = true;
            pressed_ = PressWhole(core_, message.At, [](TextCore& core, TPoint at) { core.SelectWordAt(at); });
            return Report();
        case WM_MOUSEMOVE:
            if (!selecting_)
                return;
            if (pressed_.SelectAt)
                DragWhole(core_, message.At, pressed_);
            else
                core_.DragTo(message.At);
            if (!ClientRect().Contains(message.At))
                RepeatMoveBeyondEdge(*this);
            return Report();
        default: selecting_ = false; return;
    }
}

// --- menu

void TCustomEdit::DoContextPopup(TPoint at, bool& handled) {
    TInnerControl::DoContextPopup(at, handled);
    if (handled || PopupMenu() || IsReleased())
        return;
    const bool by_key = at == TPoint{-1, -1};
    handled = ShowMenu(ClientToScreen(by_key ? TPoint{core_.CaretRect().Left, core_.CaretRect().Bottom} : at));
}

bool TCustomEdit::ShowMenu(TPoint screen) {
    const bool is_open = !ReadOnly(), has_selection = core_.HasSelection(), shows_text = PasswordChar().isNull();
    const struct {
        const char* Caption;
        int Msg;
        bool Enabled;
    } rows[] = {
        {"&Undo", WM_UNDO, is_open && CanUndo()},
        {"-", WM_NULL, true},
        {"Cu&t", WM_CUT, is_open && has_selection && shows_text},
        {"&Copy", WM_COPY, has_selection && shows_text},
        {"&Paste", WM_PASTE, is_open && !ClipboardText().isEmpty()},
        {"&Delete", WM_CLEAR, is_open && has_selection},
        {"-", WM_NULL, true},
        {"Select &All", EM_SETSEL, SelLength() < GetText().size()},
    };
    if (!menu_) {
        menu_ = Create<TPopupMenu>(this);
        menu_->Transient = true;
    }
    menu_->Items().Clear();
    for (const auto& [caption, msg, enabled] : rows)
        menu_->Items()
            .Add(msg == WM_NULL ? QString::fromLatin1(caption) : TranslateLibraryText(QString::fromLatin1(caption)),
                 [this, sent = msg](TPersistent&) { Perform(sent, 0, sent == EM_SETSEL ? -1 : 0); })
            ->Enabled = enabled;
    return ShowPopupMenu(*this, menu_, screen);
}

// --- input method

void TCustomEdit::Compose(const QString& text, int caret) {
    if (ReadOnly() && !text.isEmpty())  // one that has begun before can still be given up
        return;
    core_.Compose(text, caret);
    Report();
}

// It looks at some text on both sides of the caret, and counts from where that begins. All of a long text would have to
// be handed over at each key.
QVariant TCustomEdit::InputMethodQuery(Qt::InputMethodQuery query) const {
    constexpr int reach = 1000;
    const bool shows_text = PasswordChar().isNull();
    const int start = std::max(0, Caret() - reach), anchor = SelStart() + (Caret() == SelStart() ? SelLength() : 0);
    switch (query) {
        case Qt::ImCursorRectangle: return core_.CaretRect().ToQt();
        case Qt::ImAnchorRectangle: return QRect(PlaceOf(SelStart()).ToQt(), QSize(1, core_.Rows().RowHeight()));
        case Qt::ImFont: return ToQt(Font());
        case Qt::ImHints: return int(shows_text ? Qt::ImhNone : Qt::ImhHiddenText | Qt::ImhSensitiveData);
        case Qt::ImSurroundingText: return shows_text ? GetText().mid(start, 2 * reach) : QString();
        case Qt::ImCurrentSelection: return shows_text ? SelText() : QString();
        case Qt::ImCursorPosition: return Caret() - start;
        case Qt::ImAnchorPosition: return std::clamp(anchor - start, 0, 2 * reach);
        case Qt::ImMaximumTextLength: return MaxLength() > 0 ? QVariant(MaxLength()) : QVariant();
        default: return {};
    }
}

}  // namespace kwv

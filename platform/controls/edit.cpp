// An edit as a window: text messages, focus, caret, painting.
#include "platform/controls/edit.h"

#include "platform/controls/notices.h"
#include "platform/objects/class_info.h"
#include "platform/windows/desk.h"
#include "platform/windows/tells_of_typing.h"

#include <QGuiApplication>
#include <QStyleHints>

namespace kwv {

const ClassInfo& TCustomEdit::Info() {
    static const ClassInfo info = Describe<TCustomEdit>("TCustomEdit", TInnerControl::Info());
    return info;
}

TCustomEdit::TCustomEdit(TComponent* owner) : TInnerControl(owner) {
    SetColor(clWindow);
    SetTabStop(true);
    SetBounds(0, 0, 121, 21);
    blinking_.SetEnabled(false);
    blinking_.SetInterval(Desk::Get().Metrics.CaretBlinkTime);
    blinking_.SetOnTimer([this](TPersistent&) {
        const bool is_steady = QGuiApplication::styleHints()->cursorFlashTime() <= 0;  // as the person wants it
        const bool on = is_steady || !caret_on_;
        if (std::exchange(caret_on_, on) != on)
            InvalidateRect(core_.CaretRect());
    });
}

void TCustomEdit::SetText(const QString& value) {
    if (value == GetText())
        return;
    QString text = value;
    Perform({.Msg = WM_SETTEXT, .Text = &text});
}

void TCustomEdit::SetSelText(const QString& value) {
    QString text = value;
    Perform({.Msg = EM_REPLACESEL, .Text = &text});
}

void TCustomEdit::SetReadOnly(bool value) {
    core_.ReadOnly = value;
    CaretMoved();  // the input method asks again whether it is wanted
}

void TCustomEdit::SetHideSelection(bool value) {
    if (std::exchange(hide_selection_, value) != value)
        Invalidate();
}

void TCustomEdit::SetAlignment(kwv::Alignment value) {
    alignment_ = value;
    AlignText();
}

void TCustomEdit::SetLeftAlignedEditing(bool value) {
    left_aligned_editing_ = value;
    AlignText();
}

void TCustomEdit::AlignText() {
    Change(&TextStyle::Alignment, left_aligned_editing_ && Focused() ? kwv::Alignment::Left : alignment_);
}

// --- messages

void TCustomEdit::Dispatch(TMessage& message) {
    switch (message.Msg) {
        case CN_COMMAND:
            if (message.WParam == EN_CHANGE)
                DoChange();
            return;
        case WM_CONTEXTMENU:
            if (Focused() || !CanFocus())
                break;
            message.Result = 1;  // the press was refused the focus, and ends with that
            return;
        case WM_SETCURSOR:
            if (Cursor() != crDefault)
                break;
            Desk::Get().ShowCursor(crIBeam);
            message.Result = 1;
            return;
        default: break;
    }
    TInnerControl::Dispatch(message);
    if (message.Msg == WM_SIZE || message.Msg == WM_NCCALCSIZE || message.Msg == CM_FONTCHANGED)
        FollowClientArea();
}

void TCustomEdit::DefaultHandler(TMessage& message) {
    switch (message.Msg) {
        case WM_SETTEXT:
        case WM_GETTEXT:
        case WM_GETTEXTLENGTH:
        case EM_GETSEL:
        case EM_SETSEL:
        case EM_REPLACESEL:
        case EM_LINEINDEX:
        case EM_LINESCROLL: return HandleText(message);
        case WM_CUT:
        case WM_COPY:
        case WM_PASTE:
        case WM_CLEAR:
        case WM_UNDO: return HandleClipboard(message.Msg);
        case WM_KEYDOWN: return HandleKeyDown(message);
        case WM_CHAR: return HandleCharacter(message);
        case WM_MOUSEMOVE:
        case WM_LBUTTONDOWN:
        case WM_LBUTTONDBLCLK:
        case WM_LBUTTONUP:
        case WM_RBUTTONDOWN:
        case WM_CANCELMODE: return HandleMouse(message);
        case WM_SETFOCUS: return FollowFocus(true);
        case WM_KILLFOCUS: return FollowFocus(false);
        default: return TInnerControl::DefaultHandler(message);
    }
}

void TCustomEdit::HandleText(TMessage& message) {
    const QString& text = core_.Text();
    switch (message.Msg) {
        case WM_GETTEXTLENGTH: message.Result = text.size(); return;
        case WM_GETTEXT:
            *message.Text = text.first(std::clamp<std::int64_t>(message.WParam - 1, 0, text.size()));
            message.Result = message.Text->size();
            return;
        case EM_GETSEL:
            message.Result = core_.SelectionStart();
            message.LParam = core_.SelectionEnd();
            return;
        case EM_LINEINDEX: {
            const int row = message.WParam < 0 ? core_.Rows().RowOf(core_.Caret()) : int(message.WParam);
            message.Result = row < core_.Rows().Count() ? core_.Rows().Start(row) : -1;
            return;
        }
        case EM_LINESCROLL:
            core_.ScrollTo(core_.TopRow() + int(message.LParam), core_.ScrolledBy() + int(message.WParam));
            return Report();
        case WM_SETTEXT:
            core_.SetText(*message.Text);
            message.Result = 1;
            return Report();
        case EM_REPLACESEL:
            if (message.WParam != 0)
                core_.Enter(*message.Text);
            else
                core_.ReplaceSelection(*message.Text);
            return Report();
        case EM_SETSEL: {
            core_.Select(int(message.WParam), int(message.LParam));
            Report();
            OnSelectionSet(*this);
            return;
        }
        default: return;
    }
}

// By now everything is final; handlers find the new text and the new caret. A text that was just set can't be undone.
void TCustomEdit::Report() {
    const TextChanges changes = core_.TakeChanges();
    if (changes.Text || changes.Selection || changes.ScrolledHorizontally || changes.ScrolledVertically)
        Invalidate();
    if (changes.Selection)
        ShowCaretFirst();
    CheckStrips();
    if (changes.Text) {
        const bool is_entered = Modified = core_.CanUndo();
        const int caret = core_.Caret(), behind = int(core_.Text().size()) - caret;
        {
            const TellsOfTyping telling(is_entered ? this : nullptr);
            NotifyParent(*this, EN_CHANGE);
        }
        // A handler may have put another text in place of what was entered, such as the same in capitals. Typing goes
        // on where it was then, unless the handler has moved the caret as well.
        const bool is_replaced = is_entered && !core_.CanUndo() && core_.Caret() == 0 && SelLength() == 0;
        if (is_replaced && caret > 0 && !IsReleased())
            SetSelStart(std::max(0, int(core_.Text().size()) - behind));
    }
    if (changes.ScrolledHorizontally)
        NotifyParent(*this, EN_HSCROLL);
    if (changes.ScrolledVertically)
        NotifyParent(*this, EN_VSCROLL);
}

// One line stands in the middle, and a little away from a frame.
void TCustomEdit::FollowClientArea() {
    const TRect client = ClientRect();
    TextStyle style = core_.Style();
    style.Font = Font();
    style.Size = {client.Width(), client.Height()};
    if (!style.MultiLine) {
        style.LeftMargin = HasFrame() ? 2 : 0;
        style.TopMargin = std::max(0, (client.Height() - FontHeight(Font())) / 2);
    }
    core_.SetStyle(style);
    Report();
}

// --- focus, caret, painting

void TCustomEdit::FollowFocus(bool focused) {
    blinking_.SetEnabled(focused);
    ShowCaretFirst();
    AlignText();
}

// The focus also comes back with the window, and then the person types on where the caret was. A press may bring it
// from elsewhere: one on a tab shows a page, whose first edit is entered.
void TCustomEdit::DoEnter() {
    const Desk& desk = Desk::Get();
    const TWinControl* const below = desk.Shift() & AnyButton ? desk.WindowAt(desk.Pointer()) : nullptr;
    const bool is_pressed = below && (below == this || below == Parent());  // which may be an editor around it
    if (AutoSelect && !is_pressed)
        SelectAll();
    TInnerControl::DoEnter();
}

// After each move it is to be seen for a full turn.
void TCustomEdit::ShowCaretFirst() {
    caret_on_ = true;
    if (blinking_.Enabled())
        blinking_.SetInterval(Desk::Get().Metrics.CaretBlinkTime);
    CaretMoved();
}

void TCustomEdit::Paint(TCanvas& canvas) {
    core_.Paint(canvas, Enabled() ? Font().Color : clGrayText, Focused() || !hide_selection_);
    if (caret_on_ && Focused() && !IsPaintingCopy())
        canvas.InvertRect(core_.CaretRect());
}

}  // namespace kwv

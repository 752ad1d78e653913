#include "library/editors/set/texts/inner_memo.h"

#include "library/editors/set/texts/memo.h"
#include "library/foundation/containers/inner_scroll_bars.h"
#include "library/foundation/look/painter.h"
#include "platform/drawing/line_breaks.h"
#include "platform/windows/desk.h"

namespace kwv {

// Pairs are read from the left, or the middle of CR LF CR LF would be taken for one.
QString RepairLineBreaks(const QString& text) {
    QString repaired;
    repaired.reserve(text.size());
    for (QStringView rest = text; !rest.isEmpty();) {
        const bool is_reversed = rest.startsWith(u"\n\r");
        const int length = is_reversed || rest.startsWith(u"\r\n") ? 2 : 1;
        repaired += is_reversed ? QStringView(u"\r\n\r\n") : rest.first(length);
        rest = rest.sliced(length);
    }
    return repaired;
}

const ClassInfo& TqvCustomInnerMemo::Info() {
    static const ClassInfo info = Describe<TqvCustomInnerMemo>("TqvCustomInnerMemo", TMemo::Info());
    return info;
}

TqvCustomMemo* TqvCustomInnerMemo::Memo() const { return static_cast<TqvCustomMemo*>(Edit()); }

// --- the text

void TqvCustomInnerMemo::EnterText(QString text) {
    Perform({.Msg = EM_REPLACESEL, .WParam = !text.isEmpty(), .Text = &text});
}

// The editor's OnChange waits until its value has followed the text.
void TqvCustomInnerMemo::Dispatch(TMessage& message) {
    TqvCustomMemo* const memo = Memo();
    if (memo && message.Msg == EM_REPLACESEL)
        return ReplaceSelection(*memo, message);
    if (memo && message.Msg == WM_SETTEXT && !memo->is_showing_value_) {
        const auto events = memo->LockChangeEvents();
        TqvInnerTextControl::Dispatch(message);
        return memo->ChangeEditValue(GetText());
    }
    TqvInnerTextControl::Dispatch(message);
    if (memo && message.Msg == CM_WANTSPECIALKEY && message.WParam == VK_RETURN && memo->IsInplace())
        message.Result = 1;  // What doesn't break the line is for the owner of the cells, not for a default button.
}

void TqvCustomInnerMemo::ReplaceSelection(TqvCustomMemo& memo, TMessage message) {
    const auto events = memo.LockChangeEvents();
    const QString before = GetText();
    QString text = RepairLineBreaks(*message.Text);
    message.Text = &text;
    TqvInnerTextControl::Dispatch(message);
    if (!memo.IsInsertingText() && GetText() != before)
        memo.SyncEditValueFromText();
}

// --- keys

// Enter and Tab change the text only when their character follows.
bool TqvCustomInnerMemo::HandsBackUnusedKey(int key) const {
    const ShiftState shift = Desk::Get().Shift();
    const bool is_typed = key == VK_TAB ? WantTabs && !shift.testFlag(Shift::Ctrl) : Memo()->BreaksLine(key, shift);
    return !is_typed && key != VK_UP && key != VK_DOWN;
}

// --- A typed letter repaints only its line. The first invalidation is the letter's; any other is a handler's.

void TqvCustomInnerMemo::DefaultHandler(TMessage& message) {
    if (message.Msg == WM_CHAR && message.LParam > 0)  // more letters follow, and only the last one reports the word
        TqvInnerTextControl::Invalidate();
    if (message.Msg != WM_CHAR || message.WParam < u' ' || Core().HasSelection() || Core().IsComposing())
        return TqvInnerTextControl::DefaultHandler(message);
    const InScope typing(before_typing_, {PresentViewport()});
    TqvInnerTextControl::DefaultHandler(message);
}

void TqvCustomInnerMemo::Invalidate() {
    if (const auto before = std::exchange(before_typing_, std::nullopt); before && before == PresentViewport())
        InvalidateRect(CaretLineBounds());
    else
        TqvInnerTextControl::Invalidate();
}

TqvCustomInnerMemo::Viewport TqvCustomInnerMemo::PresentViewport() const {
    return {Core().Rows().Count(), Core().TopRow(), Core().ScrolledBy()};
}

// All the rows into which the line is wrapped, and what their letters reach beyond them.
TRect TqvCustomInnerMemo::CaretLineBounds() const {
    const QString& text = Core().Text();
    const auto caret = text.begin() + Caret();
    const auto start = std::find_if(std::reverse_iterator(caret), text.rend(), IsLineBreak).base();
    const auto end = std::find_if(caret, text.end(), IsLineBreak);
    const int top = PlaceOf(int(start - text.begin())).Y, last_top = PlaceOf(int(end - text.begin())).Y;
    return TRect{0, top, ClientRect().Right, last_top + Core().Rows().RowHeight()}.Inflated(0, 2);
}

// --- look

void TqvCustomInnerMemo::SetTextMargins(const TRect& margins) {
    TextStyle style = Core().Style();
    style.LeftMargin = margins.Left;
    style.TopMargin = margins.Top;
    style.RightMargin = margins.Right;
    if (style == Core().Style())
        return;
    Core().SetStyle(style);
    Invalidate();
    Report();
}

void TqvCustomInnerMemo::PaintFrame(TCanvas& canvas) {
    TqvInnerTextControl::PaintFrame(canvas);
    const TqvCustomMemo* const memo = Memo();
    if (!memo || !memo->ScrollBar(ScrollBarKind::Vertical))
        return;
    const TRect corner =
        SquareBetween(*memo->ScrollBar(ScrollBarKind::Horizontal), *memo->ScrollBar(ScrollBarKind::Vertical));
    canvas.FillRect(corner.MovedBy(-Left(), -Top()), memo->Painter().Color(PainterColor::SizeGripArea));
}

}  // namespace kwv

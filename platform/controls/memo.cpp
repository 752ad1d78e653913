#include "platform/controls/memo.h"

#include "platform/controls/published.h"
#include "platform/drawing/text.h"

namespace kwv {

const ClassInfo& TMemo::Info() {
    static const ClassInfo info =
        DescribeControl<TMemo>("TMemo", TCustomEdit::Info())
            .Hide("Caption")
            .Property("Alignment", &TMemo::Alignment, &TMemo::SetAlignment, Alignment::Left)
            .Object("Lines", &TMemo::Lines)
            .Property("MaxLength", &TMemo::MaxLength, &TMemo::SetMaxLength, 0)
            .Property("ReadOnly", &TMemo::ReadOnly, &TMemo::SetReadOnly, false)
            .Property("ScrollBars", &TMemo::ScrollBars, &TMemo::SetScrollBars, ScrollStyle::None)
            .Property("TabStop", &TMemo::TabStop, &TMemo::SetTabStop, true)
            .Field("WantReturns", &TMemo::WantReturns, true)
            .Field("WantTabs", &TMemo::WantTabs, false)
            .Property("WordWrap", &TMemo::WordWrap, &TMemo::SetWordWrap, true)
            .Event("OnChange", &TMemo::OnChange);
    return info;
}

TMemo::TMemo(TComponent* owner) : TCustomEdit(owner) {
    TextStyle style = Core().Style();
    style.MultiLine = style.WordWrap = true;
    style.LeftMargin = style.RightMargin = style.TopMargin = 0;
    Core().SetStyle(style);
    AutoSelect = false;
    SetBounds(0, 0, 185, 89);
}

// --- rows

TPoint TMemo::CaretPos() const {
    const TextRows& rows = Core().Rows();
    const int row = rows.RowOf(Caret());
    return {Caret() - rows.Start(row), row};
}

void TMemo::SetCaretPos(TPoint value) {
    const auto row_start = int(Perform(EM_LINEINDEX, value.Y));
    if (row_start >= 0)
        SetSelStart(row_start + value.X);
}

void TMemo::SetWordWrap(bool value) {
    word_wrap_ = value;
    UpdateWrapping();
}

void TMemo::SetScrollBars(kwv::ScrollStyle value) {
    scroll_bars_ = value;
    UpdateStrips();
    UpdateWrapping();
}

bool TMemo::NeedsStrip(ScrollBarKind kind) const {
    const auto its_own = kind == ScrollBarKind::Vertical ? kwv::ScrollStyle::Vertical : kwv::ScrollStyle::Horizontal;
    return scroll_bars_ == its_own || scroll_bars_ == kwv::ScrollStyle::Both;
}

ScrollValues TMemo::Scrolled(ScrollBarKind kind) const {
    const TextCore& core = Core();
    if (kind == ScrollBarKind::Vertical)
        return {0, core.Rows().Count() - 1, core.RowsInView(), core.TopRow()};
    return {0, std::max(core.Rows().Width() - 1, 0), ClientRect().Width(), core.ScrolledBy()};
}

void TMemo::ScrollTo(ScrollBarKind kind, int position) {
    TextCore& core = Core();
    if (kind == ScrollBarKind::Vertical)
        core.ScrollTo(position, core.ScrolledBy());
    else
        core.ScrollTo(core.TopRow(), position);
    Report();
}

int TMemo::ScrollStep(ScrollBarKind kind) const {
    return kind == ScrollBarKind::Vertical ? 1 : AverageCharWidth(Font());
}

// --- keys

int TMemo::WantedKeys(ShiftState shift) const {
    const bool wants_tab = WantTabs && !shift.testFlag(Shift::Ctrl);
    return TCustomEdit::WantedKeys(shift) | (wants_tab ? DLGC_WANTTAB : 0);
}

// Enter is for the memo, but Esc stays with the form; so it doesn't ask for all keys.
void TMemo::Dispatch(TMessage& message) {
    if (message.Msg == CM_WANTSPECIALKEY && message.WParam == VK_RETURN) {
        message.Result = WantReturns || message.Shift.testFlag(Shift::Ctrl);
        return;
    }
    TCustomEdit::Dispatch(message);
}

void TMemo::DefaultHandler(TMessage& message) {
    constexpr int enter = 13, tab = 9;
    const bool is_unwanted = (message.WParam == enter && !WantReturns) || (message.WParam == tab && !WantTabs);
    if (message.Msg == WM_CHAR && is_unwanted)
        return;
    TCustomEdit::DefaultHandler(message);
}

}  // namespace kwv

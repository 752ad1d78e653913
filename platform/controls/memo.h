// An edit for several lines. Its text has CR LF between them, and never the breaks of wrapped rows. Everything that
// counts or scrolls rows counts what one sees.
#pragma once

#include "platform/controls/edit.h"
#include "platform/controls/memo_lines.h"

namespace kwv {

class TMemo : public TCustomEdit {
public:
    explicit TMemo(TComponent* owner = nullptr);

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    TStrings& Lines() { return lines_; }
    TPoint CaretPos() const;  // X: the character in its row, Y: the row
    void SetCaretPos(TPoint value);

    bool WantReturns = true;  // Enter breaks the line; Ctrl+Enter always does
    bool WantTabs = false;
    bool WordWrap() const { return word_wrap_; }
    void SetWordWrap(bool value);
    kwv::ScrollStyle ScrollBars() const { return scroll_bars_; }
    void SetScrollBars(kwv::ScrollStyle value);  // a horizontal one switches wrapping off

protected:
    void Dispatch(TMessage& message) override;
    void DefaultHandler(TMessage& message) override;
    int WantedKeys(ShiftState shift) const override;
    bool NeedsStrip(ScrollBarKind kind) const override;
    ScrollValues Scrolled(ScrollBarKind kind) const override;
    void ScrollTo(ScrollBarKind kind, int position) override;
    int ScrollStep(ScrollBarKind kind) const override;

private:
    void UpdateWrapping() { Change(&TextStyle::WordWrap, word_wrap_ && !NeedsStrip(ScrollBarKind::Horizontal)); }

    MemoLines lines_{*this};
    bool word_wrap_ = true;
    kwv::ScrollStyle scroll_bars_ = kwv::ScrollStyle::None;
};

}  // namespace kwv

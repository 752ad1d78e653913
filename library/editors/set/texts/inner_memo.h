// The edit inside a memo. It keeps Enter and Tab where they are typed, and tells its editor when code changes its text.
#pragma once

#include "library/editors/text/inner_text_edit.h"
#include "platform/controls/memo.h"

namespace kwv {

class TqvCustomMemo;

extern template class TqvInnerTextControl<TMemo>;

class TqvCustomInnerMemo : public TqvInnerTextControl<TMemo> {
public:
    using TqvInnerTextControl::TqvInnerTextControl;
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    // Null until it stands in an editor, and once that is gone.
    TqvCustomMemo* Memo() const;

    // Keeps the text away from the left, upper and right edge. The scroll bars still reach them.
    void SetTextMargins(const TRect& margins);

    // Replaces the selection by as much of the text as MaxLength has room for.
    void EnterText(QString text);

    void Invalidate() override;

protected:
    void Dispatch(TMessage& message) override;
    void DefaultHandler(TMessage& message) override;
    void PaintFrame(TCanvas& canvas) override;
    bool HandsBackUnusedKey(int key) const override;
    bool TypesTabs() const override { return WantTabs; }

private:
    // While these stay the same, a typed letter moves nothing outside its line.
    struct Viewport {
        int RowCount, TopRow, ScrolledBy;
        bool operator==(const Viewport&) const = default;
    };
    Viewport PresentViewport() const;
    TRect CaretLineBounds() const;
    void ReplaceSelection(TqvCustomMemo& memo, TMessage message);

    std::optional<Viewport> before_typing_;  // Until the letter that is being typed has been invalidated.
};

// A pair LF CR becomes two whole line breaks. CR LF, and a CR or an LF by itself, stay.
QString RepairLineBreaks(const QString& text);

}  // namespace kwv

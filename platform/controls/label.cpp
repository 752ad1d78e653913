#include "platform/controls/label.h"

#include "platform/controls/published.h"

namespace kwv {

const ClassInfo& TLabel::Info() {
    static const ClassInfo info =
        DescribeControl<TLabel>("TLabel", TControl::Info())
            .Property("Alignment", &TLabel::Alignment, &TLabel::SetAlignment, kwv::Alignment::Left)
            .Property("AutoSize", &TLabel::AutoSize, &TLabel::SetAutoSize, true)
            .Property("Transparent", &TLabel::Transparent, &TLabel::SetTransparent, true)
            .Property("WordWrap", &TLabel::WordWrap, &TLabel::SetWordWrap, false);
    return info;
}

TLabel::TLabel(TComponent* owner) : TControl(owner) { SetBounds(0, 0, 65, 17); }

void TLabel::SetAutoSize(bool value) {
    auto_size_ = value;
    Fit();
}

void TLabel::SetWordWrap(bool value) {
    word_wrap_ = value;
    Fit();
    Invalidate();
}

void TLabel::SetAlignment(kwv::Alignment value) {
    alignment_ = value;
    Invalidate();
}

void TLabel::SetTransparent(bool value) {
    transparent_ = value;
    Invalidate();
}

void TLabel::Dispatch(TMessage& message) {
    TControl::Dispatch(message);
    if (message.Msg == CM_TEXTCHANGED || message.Msg == CM_FONTCHANGED)
        Fit();
}

void TLabel::Loaded() {
    TControl::Loaded();
    Fit();
}

// Its text has its new size already.
void TLabel::ChangeScale(int multiplier, int divisor) {
    TControl::ChangeScale(multiplier, divisor);
    Fit();
}

TextFormats TLabel::Format() const {
    const TextFormats side = alignment_ == kwv::Alignment::Left    ? TextFormat::Left
                             : alignment_ == kwv::Alignment::Right ? TextFormat::Right
                                                                   : TextFormat::Center;
    return side | TextFormat::ExpandTabs | (word_wrap_ ? TextFormat::WordBreak : TextFormat::Left);
}

// Without a text it is as high as with one. The side on which the text stands stays in place.
void TLabel::Fit() {
    if (!auto_size_ || Is(ComponentState::Loading))
        return;
    const TSize size = TextSize(Font(), Caption().isEmpty() ? QStringLiteral(" ") : Caption(), Format(), Width());
    const int wanted = word_wrap_ ? Width() : Caption().isEmpty() ? 0 : size.Width;
    const TSizeConstraints limits = Constraints();
    const int width = std::max(limits.MaxWidth > 0 ? std::min(wanted, limits.MaxWidth) : wanted, limits.MinWidth);
    const int moved = alignment_ == kwv::Alignment::Right ? Width() - width : 0;
    SetBounds(Left() + moved, Top(), width, size.Height);
}

void TLabel::PaintIn(TCanvas& canvas) {
    const TRect area = ClientRect();
    if (!transparent_)
        canvas.FillRect(area, Color());
    if (Enabled())
        DrawText(canvas, Caption(), area, Format());
    else
        DrawDisabledText(canvas, Caption(), area, Format());
}

}  // namespace kwv

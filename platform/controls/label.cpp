#include "platform/controls/label.h"

#include "platform/controls/published.h"
#include "platform/windows/alignment.h"
#include "platform/windows/enabled_in_effect.h"

namespace kwv {

namespace {

int Within(int wanted, int least, int most) { return std::max(most > 0 ? std::min(wanted, most) : wanted, least); }

}  // namespace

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

// Without a text it is as high as with one.
TSize TLabel::SizeOfText(int width) const {
    return TextSize(Font(), Caption().isEmpty() ? QStringLiteral(" ") : Caption(), Format(), width);
}

// A wrapped text has other rows in another width.
bool TLabel::CanResize(int& width, int& height) {
    if (auto_size_ && word_wrap_ && !ParentDecidesHeight(Align()) && !Is(ComponentState::Loading))
        height = Within(SizeOfText(width).Height, Constraints().MinHeight, Constraints().MaxHeight);
    return TControl::CanResize(width, height);
}

// The side on which the text stands stays in place.
void TLabel::Fit() {
    if (!auto_size_ || Is(ComponentState::Loading))
        return;
    const TSize size = SizeOfText(Width());
    const int wanted = word_wrap_ ? Width() : Caption().isEmpty() ? 0 : size.Width;
    const int width = Within(wanted, Constraints().MinWidth, Constraints().MaxWidth);
    const int moved = alignment_ == kwv::Alignment::Right ? Width() - width : 0;
    SetBounds(Left() + moved, Top(), width, size.Height);
}

void TLabel::PaintIn(TCanvas& canvas) {
    const TRect area = ClientRect();
    if (!transparent_)
        canvas.FillRect(area, Color());
    if (IsEnabledInEffect(*this))
        DrawText(canvas, Caption(), area, Format());
    else
        DrawDisabledText(canvas, Caption(), area, Format());
}

}  // namespace kwv

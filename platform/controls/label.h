// Text on a form. It has no window: its parent paints it and gives it the mouse.
#pragma once

#include "platform/drawing/alignment.h"
#include "platform/drawing/text.h"
#include "platform/windows/control.h"

namespace kwv {

class TLabel : public TControl {
public:
    explicit TLabel(TComponent* owner = nullptr);

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    bool AutoSize() const { return auto_size_; }
    void SetAutoSize(bool value);  // its size is that of its text; wrapped, only its height
    bool WordWrap() const { return word_wrap_; }
    void SetWordWrap(bool value);
    kwv::Alignment Alignment() const { return alignment_; }
    void SetAlignment(kwv::Alignment value);
    bool Transparent() const { return transparent_; }
    void SetTransparent(bool value);

protected:
    void Dispatch(TMessage& message) override;
    void PaintIn(TCanvas& canvas) override;
    bool CanResize(int& width, int& height) override;
    void Loaded() override;
    void ChangeScale(int multiplier, int divisor) override;

private:
    TextFormats Format() const;
    TSize SizeOfText(int width) const;
    void Fit();

    bool auto_size_ = true;
    bool word_wrap_ = false;
    bool transparent_ = true;
    kwv::Alignment alignment_ = kwv::Alignment::Left;
};

}  // namespace kwv

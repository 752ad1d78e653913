// What edits, memos and lists have in common: a frame, and strips along the right and lower edge. These are kept free
// for scroll bars; whoever has some lays them exactly over them.
#pragma once

#include "platform/windows/win_control.h"

namespace kwv {

enum class ScrollBarKind : std::uint8_t { Horizontal, Vertical };

enum class ScrollStyle : std::uint8_t { None, Horizontal, Vertical, Both };
template <>
struct NamesOf<ScrollStyle> {
    static constexpr const char* Names[] = {"ssNone", "ssHorizontal", "ssVertical", "ssBoth"};
};

struct ScrollValues {
    int Minimum = 0;
    int Maximum = 0;
    int Page = 0;
    int Position = 0;

    bool operator==(const ScrollValues&) const = default;
    bool CanChange() const { return Maximum > Minimum && Maximum - Page >= Minimum; }
};

struct ScrollStrip {
    bool Visible = false;
    bool Enabled = false;  // there is something to scroll
    TRect Bounds;          // on the screen
    ScrollValues Values;

    bool operator==(const ScrollStrip&) const = default;
};

class TInnerControl : public TCustomControl {
public:
    using TCustomControl::TCustomControl;

    bool HasFrame() const { return has_frame_; }
    void SetHasFrame(bool value);  // sunken, two pixels wide
    ScrollStrip Strip(ScrollBarKind kind) const;

protected:
    // A strip comes and goes with the answer. The control then hears WM_NCCALCSIZE.
    virtual bool NeedsStrip(ScrollBarKind) const { return false; }
    void UpdateStrips();
    // Strip() answers something else now: whoever draws scroll bars follows.
    virtual void StripsChanged() {}
    void CheckStrips();
    // What WM_HSCROLL, WM_VSCROLL and the wheel ask and do.
    virtual ScrollValues Scrolled(ScrollBarKind) const { return {}; }
    virtual void ScrollTo(ScrollBarKind, int) {}
    virtual int ScrollStep(ScrollBarKind) const { return 1; }

    void Dispatch(TMessage& message) override;
    void DefaultHandler(TMessage& message) override;
    TRect FrameInset() const override;
    void PaintFrame(TCanvas& canvas) override;

private:
    void Scroll(ScrollBarKind kind, int code, int position);

    bool has_frame_ = true;
    bool has_horizontal_strip_ = false, has_vertical_strip_ = false;
    std::array<ScrollStrip, 2> known_strips_;
};

}  // namespace kwv

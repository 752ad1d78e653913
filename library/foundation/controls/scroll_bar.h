// A scroll bar in the look of the library. It stands alone, or belongs to a control (control_scroll_bar.h).
#pragma once

#include "library/foundation/controls/scroll_bar_layout.h"
#include "library/foundation/look/look_and_feel.h"
#include "platform/base/event.h"
#include "platform/windows/timer.h"

namespace kwv {

template <>
struct NamesOf<ScrollBarKind> {
    static constexpr const char* Names[] = {"sbHorizontal", "sbVertical"};
};

// What a scroll bar asks for, by the numbers of SB_….
enum class ScrollCode : std::uint8_t { LineUp, LineDown, PageUp, PageDown, Position, Track, Top, Bottom, EndScroll };

class TqvScrollBar : public TCustomControl {
public:
    explicit TqvScrollBar(TComponent* owner = nullptr);

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    ScrollBarKind Kind() const { return kind_; }
    void SetKind(ScrollBarKind value);  // turns it: width and height change places
    TqvLookAndFeel& LookAndFeel() { return look_and_feel_; }

    // EInvalidOperation when the page is larger than the range. The position is moved into it.
    void SetScrollValues(const ScrollBarValues& values);
    const ScrollBarValues& Values() const { return values_; }
    int Min() const { return values_.Min; }
    void SetMin(int value);
    int Max() const { return values_.Max; }
    void SetMax(int value);
    int Position() const { return values_.Position; }
    void SetPosition(int value);
    int PageSize() const { return values_.PageSize; }  // what is seen at once; 0: the thumb has a fixed length
    void SetPageSize(int value);
    int SmallChange = 1, LargeChange = 1;
    bool UnlimitedTracking = false;  // the thumb never returns when the mouse is far away

    void ScrollBy(ScrollCode code);
    ScrollBarLayout Layout() const;

    TNotifyEvent OnChange;
    Event<TqvScrollBar&, ScrollCode, int& /*position*/> OnScroll;  // may want another position

protected:
    virtual void Scroll(ScrollCode code, int& position);
    virtual void Change() { OnChange(*this); }

    // A descendant that looks otherwise overrides these; they ask the painter.
    virtual void DrawScrollBarBackground(TCanvas& canvas, const TRect& rect);
    virtual void DoDrawScrollBarPart(TCanvas& canvas, const TRect& rect, ScrollBarPart part, TqvButtonState state);
    virtual bool HasHotTrack() const { return Painter().ButtonsHotTrack(); }
    virtual int GetMinThumbnailSize() const { return Painter().ScrollBarMinThumbSize(kind_); }
    const TqvCustomLookAndFeelPainter& Painter() const { return look_and_feel_.PainterFor({StyleClass::ScrollBar}); }

    void Dispatch(TMessage& message) override;
    void MouseDown(MouseButton button, ShiftState shift, int x, int y) override;
    void MouseMove(ShiftState shift, int x, int y) override;
    void MouseUp(MouseButton button, ShiftState shift, int x, int y) override;
    void Paint(TCanvas& canvas) override;
    void EraseBackground(TCanvas&) override {}
    void Loaded() override;

private:
    bool IsThumbTracked() const { return pressed_ == ScrollBarPart::Thumb; }
    void ChangeValue(int ScrollBarValues::* value, int to);
    void EndScrolling();
    void TrackThumb(TPoint mouse);
    int ThumbPosition() const;
    void RepeatStep();
    void SetHot(std::optional<ScrollBarPart> part);
    TPoint Mouse() const;
    TqvButtonState StateOf(ScrollBarPart part) const;

    ScrollBarKind kind_ = ScrollBarKind::Horizontal;
    ScrollBarValues values_;
    TqvLookAndFeel look_and_feel_{this};
    std::optional<ScrollBarPart> pressed_, hot_;
    TTimer repeat_{this};

    struct Tracking {
        TPoint Mouse;      // where, …
        int Position = 0;  // … and at which value the thumb was taken
        int ThumbStart = 0;
        std::optional<int> ThumbAt;  // it has moved and stands there, whatever the value
    } tracking_;
};

}  // namespace kwv

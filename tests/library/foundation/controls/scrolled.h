// A control with rows to scroll, which writes down what it is told.
#pragma once

#include "library/foundation/controls/control.h"
#include "platform/base/event.h"
#include "tests/platform/windows/witness.h"

namespace kwv {

class TScrolled : public TqvControl {
public:
    using TqvControl::TqvControl;
    using TqvControl::IsInternalControl;

    ScrollBarInfo Rows{.Max = 99, .Page = 10}, Columns{.Max = 9, .Page = 10};
    bool CountsPixels = false;
    bool MayDrag = true;
    Event<> OnLayout;                      // before it says what it needs
    Event<const char* /*what*/> OnMoment;  // may end it

    Log Heard;
    std::unique_ptr<TqvDragAndDropObject> NextDrag;

protected:
    void Tell(const char* what) {
        Heard.push_back(what);
        OnMoment(what);
    }
    void InitScrollBarsParameters() override {
        OnLayout();
        SetScrollBarInfo(ScrollBarKind::Vertical, Rows);
        SetScrollBarInfo(ScrollBarKind::Horizontal, Columns);
    }
    bool IsPixelScrollBar(ScrollBarKind) const override { return CountsPixels; }
    void Scroll(ScrollBarKind kind, ScrollCode code, int& position) override {
        ScrollBarInfo& info = kind == ScrollBarKind::Vertical ? Rows : Columns;
        if (code == ScrollCode::LineUp || code == ScrollCode::LineDown)
            position = info.Position + (code == ScrollCode::LineDown ? 1 : -1);
        if (code == ScrollCode::PageUp || code == ScrollCode::PageDown)
            position = info.Position + (code == ScrollCode::PageDown ? info.Page : -info.Page);
        info.Position = position = std::clamp(position, info.Min, std::max(info.Max - info.Page + 1, info.Min));
        const WeakLink<TScrolled> self(this);
        Tell("scroll");
        if (self)
            UpdateScrollBars();
    }
    std::unique_ptr<TqvDragAndDropObject> StartDragAndDrop(TPoint) override { return std::move(NextDrag); }
    bool CanStartDrag(TDragObject&) const override { return MayDrag; }
    TSize GetDragImagesSize() const override { return {30, 10}; }
    void DrawDragImage(TCanvas& canvas, const TRect&) override { canvas.FillRect({10, 0, 30, 10}, clHighlight); }
    void FocusChanged() override { Tell("focus"); }
    void BeforeMouseDown(MouseButton, ShiftState, int, int) override { Tell("before"); }
    void MouseEnter(TControl*) override { Tell("enter"); }
    void MouseLeave(TControl*) override { Tell("leave"); }
    void DoClick() override { Tell("click"); }
    void CancelMouseOperations() override {
        const WeakLink<TScrolled> self(this);
        Tell("cancel");
        if (self)
            TqvControl::CancelMouseOperations();
    }
};

}  // namespace kwv

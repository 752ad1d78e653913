// A list box inside a container, or on its own. It has scroll bars in the look of the library, which stand on its
// parent, and finds the items that begin with what is typed.
#pragma once

#include "library/foundation/containers/inner_control.h"
#include "library/foundation/containers/type_ahead.h"
#include "platform/controls/list_box.h"

namespace kwv {

class TqvCustomInnerListBox : public TqvInnerControl<TListBox> {
public:
    explicit TqvCustomInnerListBox(TComponent* owner = nullptr);

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    int AutoCompleteDelay = 500;  // milliseconds; after that long a typed text begins anew

    TqvLookAndFeel& LookAndFeel() { return look_and_feel_; }
    const TqvScrollBar& ScrollBar(ScrollBarKind kind) const { return *scroll_bars_[std::size_t(kind)]; }
    TRect GetSizeGripRect() const;  // between both bars, in its window; empty without them

    void SetParent(TWinControl* parent) override;

protected:
    virtual void SyncOwnScrollBars();
    virtual void HandleLookAndFeelChange() { Invalidate(); }
    virtual void TypeAheadSearch(QChar& key);  // takes the character, unless it is of no use to it

    void Dispatch(TMessage& message) override;
    void DefaultHandler(TMessage& message) override;
    void StripsChanged() override { SyncOwnScrollBars(); }
    void PaintFrame(TCanvas& canvas) override;
    int WantedKeys(ShiftState shift) const override;
    void KeyPress(QChar& key) override;
    bool IsForContainerOnly(QChar key) const override { return key == u'\r'; }
    void PressToDrag(TMessage& press) override;

private:
    void ScrollByBar(ScrollBarKind kind, ScrollCode code, int& position);
    bool MayDragSelection(const TMessage& press) const;

    TypeAhead type_ahead_;
    TqvLookAndFeel look_and_feel_{this};
    std::array<Owned<TqvScrollBar>, 2> scroll_bars_;
    bool is_redraw_locked_ = false;
    std::optional<TMessage> waiting_press_;  // chooses at the release, unless it becomes a drag
};

}  // namespace kwv

#include "library/foundation/containers/inner_list_box.h"

#include "library/foundation/containers/inner_scroll_bars.h"
#include "platform/objects/class_info.h"

namespace kwv {

namespace {

// The wheel above it scrolls the list.
class TListScrollBar : public TqvScrollBar {
public:
    TListScrollBar(TComponent* owner, TListBox& list) : TqvScrollBar(owner), list_(list) { SetVisible(false); }

protected:
    bool DoMouseWheel(ShiftState, int delta, TPoint) override { return list_.Perform(WM_MOUSEWHEEL, delta) != 0; }

private:
    TListBox& list_;
};

}  // namespace

const ClassInfo& TqvCustomInnerListBox::Info() {
    static const ClassInfo info = Describe<TqvCustomInnerListBox>("TqvCustomInnerListBox", TListBox::Info())
                                      .Field("AutoCompleteDelay", &TqvCustomInnerListBox::AutoCompleteDelay, 500);
    return info;
}

TqvCustomInnerListBox::TqvCustomInnerListBox(TComponent* owner) : TqvInnerControl(owner) {
    look_and_feel_.OnChanged = [this](TqvLookAndFeel&, TqvLookAndFeelValues) { HandleLookAndFeelChange(); };
    for (const ScrollBarKind kind : {ScrollBarKind::Horizontal, ScrollBarKind::Vertical}) {
        auto bar = MakeOwned<TListScrollBar>(*this);
        bar->SetKind(kind);
        bar->LookAndFeel().SetMaster(&look_and_feel_);
        bar->OnScroll = [this, kind](TqvScrollBar&, ScrollCode code, int& position) {
            ScrollByBar(kind, code, position);
        };
        scroll_bars_[int(kind)] = std::move(bar);
    }
    SetHasFrame(false);
}

// --- scroll bars

void TqvCustomInnerListBox::SetParent(TWinControl* parent) {
    TqvInnerControl::SetParent(parent);
    SyncOwnScrollBars();
}

void TqvCustomInnerListBox::SyncOwnScrollBars() {
    if (is_redraw_locked_ || Is(ComponentState::Destroying))
        return;
    for (const ScrollBarKind kind : {ScrollBarKind::Horizontal, ScrollBarKind::Vertical}) {
        TqvScrollBar& bar = *scroll_bars_[int(kind)];
        bar.SetParent(Parent());
        ScrollStrip strip = Strip(kind);
        strip.Visible &= Visible();
        PlaceOverStrip(bar, strip);
        if (bar.Visible())
            FollowStripValues(bar, strip);
    }
}

void TqvCustomInnerListBox::ScrollByBar(ScrollBarKind kind, ScrollCode code, int& position) {
    Perform(kind == ScrollBarKind::Vertical ? WM_VSCROLL : WM_HSCROLL, int(code), position);
    position = Strip(kind).Values.Position;
}

TRect TqvCustomInnerListBox::GetSizeGripRect() const {
    const auto& [horizontal, vertical] = scroll_bars_;
    return SquareBetween(*horizontal, *vertical).MovedBy(-Left(), -Top());
}

void TqvCustomInnerListBox::PaintFrame(TCanvas& canvas) {
    TqvInnerControl::PaintFrame(canvas);
    canvas.FillRect(GetSizeGripRect(), look_and_feel_.Painter().Color(PainterColor::SizeGripArea));
}

// --- messages

void TqvCustomInnerListBox::Dispatch(TMessage& message) {
    const int msg = message.Msg;
    if (msg == WM_SETREDRAW)
        is_redraw_locked_ = message.WParam == 0;
    else if (msg == WM_DESTROY)
        is_redraw_locked_ = false;
    TqvInnerControl::Dispatch(message);
    switch (msg) {
        case WM_SETREDRAW:
        case WM_WINDOWPOSCHANGED:
        case CM_VISIBLECHANGED:
        case CM_ENABLEDCHANGED: return SyncOwnScrollBars();
        default: return;
    }
}

void TqvCustomInnerListBox::DefaultHandler(TMessage& message) {
    const bool is_press = message.Msg == WM_LBUTTONDOWN || message.Msg == WM_LBUTTONDBLCLK;
    if (is_press && waiting_press_)
        return SetFocus();
    if (message.Msg == WM_MOUSEMOVE && Container() && Container()->IsDragging())
        return;  // the selection is what is dragged
    if (message.Msg == WM_CANCELMODE)
        waiting_press_.reset();
    if (message.Msg == WM_LBUTTONUP)
        if (std::optional<TMessage> press = std::exchange(waiting_press_, {}))
            TqvInnerControl::DefaultHandler(*press);
    TqvInnerControl::DefaultHandler(message);
}

// --- dragging that begins by itself

// Several items are dragged by one of them. Until it is clear that nobody drags, they stay selected.
bool TqvCustomInnerListBox::MayDragSelection(const TMessage& press) const {
    const int item = ItemAtPos(press.At, true);
    return MultiSelect() && item >= 0 && Selected(item) && (press.Shift & ~AnyButton) != Shift::Shift;
}

void TqvCustomInnerListBox::PressToDrag(TMessage& press) {
    const bool is_choosing = MultiSelect() && press.Shift & (Shift::Shift | Shift::Ctrl);
    const bool drags_selection = MayDragSelection(press);
    waiting_press_ = drags_selection ? std::optional(press) : std::nullopt;
    Dispatch(press);
    if (Container() && (drags_selection || !is_choosing))
        Container()->BeginDrag(false);
}

// --- keys

int TqvCustomInnerListBox::WantedKeys(ShiftState shift) const {
    const bool wants_tab = Container() && !shift.testFlag(Shift::Ctrl);
    return TqvInnerControl::WantedKeys(shift) | (wants_tab ? DLGC_WANTTAB : 0);
}

void TqvCustomInnerListBox::KeyPress(QChar& key) {
    TqvInnerControl::KeyPress(key);
    if (!key.isNull())
        TypeAheadSearch(key);
}

void TqvCustomInnerListBox::TypeAheadSearch(QChar& key) {
    if (!AutoComplete || Count() == 0 || !type_ahead_.Type(key, AutoCompleteDelay))
        return;
    if (key != u'\b')
        key = {};
    const QString text = type_ahead_.Text();
    if (!text.isEmpty() && text.back().isHighSurrogate())  // the other half comes next
        return;
    const int found = text.isEmpty() ? 0 : FindItem(text);
    if (found < 0)
        return;
    if (MultiSelect() && !text.isEmpty()) {
        ClearSelection();
        SelectRange(found, found);
    }
    SetItemIndex(found);
    Click();
}

}  // namespace kwv

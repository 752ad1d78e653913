// Popups that leave the keys where they are or take them, one inside another, on every side; and what a drag shows.
#include "library/foundation/popups/custom_popup_window.h"
#include "library/foundation/popups/drag_images.h"
#include "platform/controls/button.h"
#include "platform/controls/edit.h"
#include "platform/controls/list_box.h"
#include "platform/windows/desk.h"
#include "tools/gallery/pages.h"

namespace kwv {

namespace {

TqvCustomPopupWindow& AddPopup(TWinControl& owner, TqvPopupFrameStyle frame = TqvPopupFrameStyle::Line) {
    auto& popup = *Create<TqvCustomPopupWindow>(&owner, owner);
    popup.AnchorControl = owner.Parent();
    popup.FrameStyle = frame;
    return popup;
}

template <class T>
T& AddTo(TWinControl& parent, const TRect& place, const QString& text = {}) {
    T* const control = Create<T>(&parent);
    control->SetParent(&parent);
    control->SetBounds(place);
    control->SetText(text);
    return *control;
}

// A press on the owner opens the popup, and the next one closes it, or Esc.
void OpenByPress(TWinControl& owner, TqvCustomPopupWindow& popup, TWinControl* focused = nullptr) {
    const auto closed_by_press = std::make_shared<bool>(false);
    popup.OnPopupClosed = [&owner, closed_by_press](TPersistent&) {
        const Desk& desk = Desk::Get();
        *closed_by_press = desk.Shift().testFlag(Shift::Left) && desk.ControlAt(desk.Pointer()) == &owner;
    };
    owner.OnMouseDown = [&owner, &popup, focused, closed_by_press](auto&&...) {
        if (std::exchange(*closed_by_press, false))
            return;
        popup.AnchorBounds = owner.BoundsRect();
        popup.Popup(focused);
    };
    owner.OnKeyDown = [&popup](TWinControl&, int& key, ShiftState) {
        if (key == VK_ESCAPE && popup.IsOpen())
            popup.CloseUp();
    };
}

void AddList(TCustomEdit& edit) {
    auto& popup = AddPopup(edit);
    popup.SetTakesFocus(false);
    auto& list = AddTo<TListBox>(popup, {0, 0, 178, 113});
    list.SetHasFrame(false);
    for (const char* const fruit : {"Apple", "Banana", "Cherry", "Fig", "Grape", "Lemon", "Peach", "Plum"})
        list.Items().Add(QString::fromLatin1(fruit));
    list.OnClick = [&](TPersistent&) {
        edit.SetText(list.ItemText(list.ItemIndex()));
        popup.PostCloseUp();
    };
    OpenByPress(edit, popup);
}

void AddForm(TButton& button) {
    auto& popup = AddPopup(button, TqvPopupFrameStyle::DoubleRaised);
    popup.FrameGap = 6;
    auto& name = AddTo<TCustomEdit>(popup, {0, 0, 150, 21}, u"Type a name"_s);
    AddTo<TButton>(popup, {0, 29, 70, 54}, u"OK"_s).ModalResult = mrOk;
    auto& cancel = AddTo<TButton>(popup, {80, 29, 150, 54}, u"Cancel"_s);
    cancel.ModalResult = mrCancel;
    cancel.Cancel = true;
    popup.OnPopupClosing = [&](TPersistent&) {
        if (popup.Result == mrOk)
            button.SetCaption(name.Text());
    };
    OpenByPress(button, popup, &name);
}

void AddNested(TButton& button) {
    TButton* opener = &button;
    for (int level = 1; level <= 3; ++level) {
        auto& popup = AddPopup(*opener, TqvPopupFrameStyle::Raised);
        popup.SetTakesFocus(false);
        popup.FrameGap = 8;
        popup.OpenDirection = level == 1 ? Qt::Vertical : Qt::Horizontal;
        popup.HorzPlacement = level == 1 ? TqvPopupPlacement::Start : TqvPopupPlacement::End;
        popup.VertPlacement = level == 1 ? TqvPopupPlacement::End : TqvPopupPlacement::Start;
        OpenByPress(*opener, popup);
        opener = &AddTo<TButton>(popup, {0, 0, 90, 25}, level < 3 ? u"And another"_s : u"The last one"_s);
        AddTo<TListBox>(popup, {0, 33, 90, 70}).Items().Add(u"Level %1"_s.arg(level));
    }
}

void AddCounter(TButton& button) {
    button.OnClick = [&button, clicks = 0](TPersistent&) mutable { button.SetCaption(u"Clicked: %1"_s.arg(++clicks)); };
}

// Cells that can be dragged to other places. The whole is sized at its lower right corner.
class TBoard : public TCustomControl {
public:
    explicit TBoard(TComponent* owner) : TCustomControl(owner) { SetColor(clWindow); }

protected:
    void MouseDown(MouseButton, ShiftState, int x, int y) override {
        const TPoint at{x, y};
        if (Grip().Contains(at)) {
            frame_ = MakeOwned<TqvSizeFrame>(3);
            frame_->SetFrameBounds(OnScreen(ClientRect()));
            frame_->Show();
        } else if (const int cell = x / CellWidth; y < CellHeight && cell < int(colors_.size())) {
            dragged_ = cell;
            picture_ = MakeOwned<TqvDragImage>();
            picture_->Init(Cell(cell), at);
            PaintCell(picture_->BitmapCanvas(), {0, 0, CellWidth, CellHeight}, cell);
            for (auto& arrow : arrows_)
                arrow = MakeOwned<TqvDragAndDropArrow>();
            MouseMove({}, x, y);
        }
    }

    void MouseMove(ShiftState, int x, int y) override {
        if (frame_)
            frame_->SetFrameBounds(OnScreen({0, 0, std::clamp(x, 60, 235), std::clamp(y, 60, 200)}));
        if (!picture_)
            return;
        picture_->MoveTo(ClientToScreen({x, y}));
        target_ = std::clamp((x + CellWidth / 2) / CellWidth, 0, int(colors_.size()));
        const int edge = target_ * CellWidth;
        arrows_[0]->Init(this, {edge, 0, edge, CellHeight}, ClientRect(), TqvArrowPlace::Above);
        arrows_[1]->Init(this, {edge, 0, edge, CellHeight}, ClientRect(), TqvArrowPlace::Below);
        picture_->Show();
        for (const auto& arrow : arrows_)
            arrow->Show();
    }

    void MouseUp(MouseButton, ShiftState, int, int) override {
        if (const auto frame = std::move(frame_))
            SetBounds(Left(), Top(), frame->Width(), frame->Height());
        if (!picture_)
            return;
        picture_.reset();
        arrows_ = {};
        const TColor color = colors_[std::size_t(dragged_)];
        colors_.insert(colors_.begin() + target_, color);
        colors_.erase(colors_.begin() + dragged_ + (target_ <= dragged_ ? 1 : 0));
        Invalidate();
    }

    void Paint(TCanvas& canvas) override {
        for (int cell = 0; cell < int(colors_.size()); ++cell)
            PaintCell(canvas, Cell(cell), cell);
        canvas.Brush.Color = clBtnShadow;
        canvas.FrameRect(ClientRect());
        canvas.DrawFrameControl(Grip(), FrameControl::SizeGrip, {});
    }

private:
    static constexpr int CellWidth = 40, CellHeight = 24;

    static TRect Cell(int index) { return {index * CellWidth, 0, (index + 1) * CellWidth, CellHeight}; }
    TRect Grip() const { return {Width() - 17, Height() - 17, Width() - 1, Height() - 1}; }
    TRect OnScreen(const TRect& rect) const {
        const TPoint corner = ClientToScreen({0, 0});
        return rect.MovedBy(corner.X, corner.Y);
    }
    void PaintCell(TCanvas& canvas, const TRect& rect, int cell) const {
        canvas.FillRect(rect, colors_[std::size_t(cell)]);
        canvas.Brush.Color = clBtnText;
        canvas.FrameRect(rect);
    }

    std::vector<TColor> colors_{clRed, clYellow, clAqua, clSilver, clBlue};
    int dragged_ = 0, target_ = 0;
    Owned<TqvDragImage> picture_;
    std::array<Owned<TqvDragAndDropArrow>, 2> arrows_;
    Owned<TqvSizeFrame> frame_;
};

}  // namespace

void ShowPopups(GalleryPage& page) {
    const auto button = [&](const char* heading, const QString& caption) -> TButton& {
        auto& made = page.Add<TButton>(heading, 180, 25);
        made.SetCaption(caption);
        return made;
    };
    auto& edit = page.Add<TCustomEdit>("Press, and go on typing", 180, 21);
    AddList(edit);
    AddForm(button("Takes the keys until it is closed", u"Name"_s));
    AddNested(button("Popups in popups", u"Open"_s));
    AddCounter(button("Closes them all, and counts", u"Clicked: 0"_s));
    page.BeginColumn();
    page.Add<TBoard>("Drag the colours, or the corner", 235, 120);
}

}  // namespace kwv

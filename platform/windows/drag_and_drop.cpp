#include "platform/windows/drag_and_drop.h"

#include "platform/objects/class_info.h"
#include "platform/windows/desk.h"
#include "platform/windows/surface.h"

namespace kwv {

namespace {

constexpr int PictureOpacity = 180;  // of 255

// The picture at the pointer. Clicks and moves go through it, and where it is transparent it isn't there.
class DragPictureWindow : public TCustomForm {
public:
    DragPictureWindow(TComponent* owner, const QImage& picture) : TCustomForm(owner), picture_(picture) {
        SetKind(WindowKind::Hint);
        SetAlphaBlendValue(PictureOpacity);
        TransparentColor = clFuchsia;
        const QSize size = picture.deviceIndependentSize().toSize();
        SetBounds(0, 0, size.width(), size.height());
    }

protected:
    void PaintWindow(TCanvas& canvas) override {
        canvas.FillRect(ClientRect(), TransparentColor);
        canvas.AlphaBlend(ClientRect(), picture_, ClientRect(), 255, true);
    }

private:
    QImage picture_;
};

}  // namespace

QImage NewDragPicture(TSize size) {
    const int scale = std::max(1, int(std::ceil(qGuiApp->devicePixelRatio() - 0.01)));
    QImage picture(size.Width * scale, size.Height * scale, QImage::Format_RGB32);
    picture.setDevicePixelRatio(scale);
    picture.fill(Qt::white);
    return picture;
}

const ClassInfo& TDragObject::Info() {
    static const ClassInfo info("TDragObject", &TPersistent::Info());
    return info;
}

TCursor TDragObject::GetDragCursor(bool accepted, TPoint) {
    return !accepted ? crNoDrop : control_ ? control_->DragCursor : crDrag;
}

DragOperation::DragOperation(TControl& source, int threshold)
    : source_(source), begin_(Desk::Get().Pointer()), buttons_(Desk::Get().Shift() & AnyButton), threshold_(threshold) {
}
DragOperation::~DragOperation() = default;

void DragOperation::Start() {
    Desk& desk = Desk::Get();
    started_ = true;
    cursor_before_ = desk.ScreenCursor();
    desk.CancelCapture();
    TDragObject* supplied = nullptr;
    try {
        if (source_)
            source_->DoStartDrag(supplied);
    } catch (...) {
        delete supplied;
        End(false);
        throw;
    }
    std::unique_ptr<TDragObject> object(supplied);
    if (!source_ || over_)  // the source refuses by ending the drag
        return End(false);
    is_supplied_ = supplied;
    object_ = object ? std::move(object) : std::make_unique<TDragObject>(*source_);
    ShowPicture();
    Move();
}

void DragOperation::Move() {
    Desk& desk = Desk::Get();
    const TPoint pointer = desk.Pointer();
    if (!started_) {
        if (std::abs(pointer.X - begin_.X) >= threshold_ || std::abs(pointer.Y - begin_.Y) >= threshold_)
            Start();
        return;
    }
    if (!object_)
        return;
    TControl* const below = Below();
    target_ == below ? Tell(DragMessage::Move) : ChangeTarget(below);
    if (over_)
        return;
    const TCursor cursor = object_->GetDragCursor(accepted_, pointer);
    if (over_)
        return;
    desk.SetScreenCursor(cursor);
    if (!picture_)
        return;
    const TPoint corner = pointer - hot_spot_;
    picture_->SetBounds(corner.X, corner.Y, picture_->Width(), picture_->Height());
    picture_->SetVisible(target_ && target_->Style.DisplayDragImage);
}

TControl* DragOperation::Below() const {
    TControl* const below = Desk::Get().ControlAt(Desk::Get().Pointer());
    return below && below->Enabled() ? below : nullptr;
}

void DragOperation::ChangeTarget(TControl* below) {
    const WeakLink<TControl> next(below);
    Tell(DragMessage::Leave);
    target_ = over_ ? nullptr : next;
    Tell(DragMessage::Enter);
}

void DragOperation::ShowPicture() {
    const QImage picture = object_->DragPicture(hot_spot_);
    if (!Surface::FollowPointerAcrossWindows(picture, hot_spot_) && !picture.isNull())
        picture_ = Owned<TCustomForm>(Create<DragPictureWindow>(nullptr, picture));
}

void DragOperation::Tell(DragMessage what) {
    accepted_ = false;
    if (!target_)
        return;
    TMessage message{.Msg = CM_DRAG,
                     .WParam = int(what),
                     .At = target_->ScreenToClient(Desk::Get().Pointer()),
                     .Dragged = is_supplied_ ? static_cast<TPersistent*>(object_.get()) : source_.Get()};
    if (message.Dragged)
        accepted_ = target_->Perform(message) != 0;
}

// Esc ends it without a drop. Other keys may change what a drop would mean, and so the cursor.
bool DragOperation::Key(int key, bool down) {
    if (!object_)
        return false;
    if (key != VK_ESCAPE)
        Move();
    else if (down)
        End(false);
    return true;
}

// The target first hears that the drag has left it, and may stop what it does while something hovers above it. A drop
// that fails has not happened: the source must not give away what nobody took. Things may have moved since the pointer
// has: a drag that rests at an edge scrolls.
void DragOperation::End(bool drop) {
    Desk& desk = Desk::Get();
    if (drop && object_ && !over_)
        if (TControl* const below = Below(); target_ != below)
            Guarded([&] { ChangeTarget(below); });
    if (std::exchange(over_, true))
        return;
    desk.drag_.reset();
    picture_.reset();
    if (started_)
        desk.SetScreenCursor(cursor_before_);
    if (!object_)
        return;

    const TPoint pointer = desk.Pointer();
    const bool accepted = drop && accepted_;
    const WeakLink<TControl> taker(accepted && target_ ? target_->DropTarget() : nullptr);
    bool dropped = false;
    Guarded([&] {
        Tell(DragMessage::Leave);
        if (accepted)
            Tell(DragMessage::Drop);
        dropped = accepted;
    });
    const WeakLink<TControl> target(dropped ? taker.Get() : nullptr);
    const TPoint at = target ? target->ScreenToClient(pointer) : TPoint{};
    object_->Finished(target.Get(), at, dropped);
    if (source_ && !dropped)
        source_->DragCanceled();
    if (source_)
        source_->DoEndDrag(target.Get(), at);
}

void DragOperation::MissRelease(ShiftState button) {
    if (IsRunning() && buttons_ & button)
        End(false);
}

// --- the control's side

TDragObject* Desk::Dragged() const { return drag_ ? drag_->Object() : nullptr; }

void TControl::BeginDrag(bool immediate, int threshold) {
    Desk& desk = Desk::Get();
    if (desk.drag_ || IsReleased())
        return;
    const auto drag = std::make_shared<DragOperation>(*this, threshold < 0 ? desk.Metrics.DragThreshold : threshold);
    desk.drag_ = drag;
    if (immediate)
        drag->Start();
}

void TControl::EndDrag(bool drop) {
    if (const auto drag = Desk::Get().drag_; drag && drag->IsSource(*this))
        drag->End(drop);
}

bool TControl::IsDragging() const {
    const auto& drag = Desk::Get().drag_;
    return drag && drag->IsSource(*this);
}

void TControl::HandleDrag(TMessage& message) {
    if (!message.Dragged)
        return;
    if (message.WParam == int(DragMessage::Drop))
        return DragDrop(*message.Dragged, message.At);
    bool accept = false;
    DragOver(*message.Dragged, message.At, kwv::DragState(message.WParam), accept);
    message.Result = accept;
}

void TControl::DoStartDrag(TDragObject*& object) { OnStartDrag(*this, object); }

void TControl::DragOver(TPersistent& source, TPoint at, kwv::DragState state, bool& accept) {
    accept = bool(OnDragOver);
    OnDragOver(*this, source, at, state, accept);
}

void TControl::DragDrop(TPersistent& source, TPoint at) { OnDragDrop(*this, source, at); }

void TControl::DoEndDrag(TControl* target, TPoint at) { OnEndDrag(*this, target, at); }

}  // namespace kwv

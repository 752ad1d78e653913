// Painting. Each window keeps an image of its last painting and the region that is out of date. Asking for paint only
// posts one job for the thread; the job paints in rounds until nothing is out of date, and only then is the screen
// told.
#include "platform/drawing/pixels.h"
#include "platform/windows/desk.h"
#include "platform/windows/form.h"
#include "platform/windows/surface.h"
#include "platform/windows/told_errors.h"
#include "platform/windows/window.h"

namespace kwv {

namespace {

constexpr int MostRounds = 4;   // painting may make more work; a control that always does must not hang the program
constexpr int MostPieces = 16;  // a clip of more pieces costs more than painting a little too much

// Where windows replace each other, as the details of a scrolling grid do, fresh memory would cost more than the
// painting.
std::vector<std::shared_ptr<QImage>> spare_images;

std::shared_ptr<QImage> ProvideImage(QSize size) {
    const auto spare = std::ranges::find(spare_images, size, [](const auto& image) { return image->size(); });
    if (spare == spare_images.end())
        return std::make_shared<QImage>(size, QImage::Format_RGB32);
    std::shared_ptr<QImage> image = std::move(*spare);
    spare_images.erase(spare);
    return image;
}

}  // namespace

void Desk::PaintForms() {
    ForEachForm([](TCustomForm& form) {
        if (form.IsWindowVisible())
            form.PaintAll();
    });
    spare_images.clear();
}

void TCustomForm::PaintAll() {
    int rounds = 0;
    while (rounds < MostRounds && PaintDirty({0, 0, Width(), Height()})) {
        ++rounds;
        if (IsReleased())
            return;
    }
    if (rounds > 0 && TransparentColor != clNone)
        UpdateOutline();
    if (surface_)
        surface_->CopyChanges();
}

// --- what is out of date

void TWinControl::Invalidate() {
    if (!window_)
        return;
    const QRect whole(0, 0, Width(), Height());
    if (window_->Dirty.rectCount() != 1 || window_->Dirty.boundingRect() != whole)
        window_->Dirty = whole;
    window_->Erase = true;
    if (showing_)
        Desk::Get().RequestPaint();
}
void TWinControl::InvalidateRect(const TRect& rect, bool erase) { InvalidateRegion(rect.ToQt(), erase); }

void TWinControl::InvalidateRegion(const QRegion& region, bool erase) {
    if (!window_)
        return;
    window_->Dirty += region.translated(ClientOffset().ToQt()) & QRect(0, 0, Width(), Height());
    window_->Erase |= erase;
    if (showing_)
        Desk::Get().RequestPaint();
}

void TWinControl::SetParentBackground(bool value) {
    if (std::exchange(Style.ParentBackground, value) == value)
        return;
    Invalidate();
    ParentBackgroundChanged();
}

void TWinControl::InvalidateWithChildren() {
    Invalidate();
    for (const auto& child : WindowedChildren())
        if (child)
            child->InvalidateWithChildren();
}

// A hidden control keeps no picture.
void TWinControl::ForgetPicture() {
    if (!window_)
        return;
    window_->Image.reset();
    Invalidate();
}

void TWinControl::Placed(const TRect& before) {
    if (Parent()) {
        const TPoint offset = Parent()->ClientOffset();
        Parent()->Expose(QRegion(before.ToQt()).united(BoundsRect().ToQt()).translated(offset.ToQt()));
    }
    const bool sized = before.Width() != Width() || before.Height() != Height();
    if (sized || Style.ParentBackground)
        Invalidate();
}

// Something else is to be seen in a region of this window. Outside its parents there is no screen.
void TWinControl::Expose(QRegion region) {
    TWinControl* window = this;
    for (;; window = window->Parent()) {
        region &= window->Area();
        if (!window->showing_ || region.isEmpty())
            return;
        if (!window->Parent())
            break;
        region.translate((TPoint{window->Left(), window->Top()} + window->Parent()->ClientOffset()).ToQt());
    }
    window->ShowChange(region);
    Desk::Get().RequestPaint();
}

// --- the paint job

bool TWinControl::PaintDirty(const TRect& seen) {
    if (!showing_ || !window_ || seen.IsEmpty())
        return false;
    bool painted = PaintNow();
    if (IsReleased() || !window_)
        return true;
    for (const auto& child : WindowedChildren()) {
        if (!child || child->Parent() != this)
            continue;
        const TRect place = child->BoundsRect().MovedBy(ClientOffset());
        painted |= child->PaintDirty(seen.Intersected(place).MovedBy(-place.TopLeft()));
        if (IsReleased())
            return true;
    }
    return painted;
}

// A child through which its parent is seen learns of changes from the parent's painting, which must then go on.
bool TWinControl::Window::IsCovered(const TWinControl& control) {
    const TRect whole = TRect{0, 0, control.Width(), control.Height()}.MovedBy(-control.ClientOffset());
    bool is_covered = false;
    for (const TControl* const each : control.controls_) {
        const auto* const child = dynamic_cast<const TWinControl*>(each);
        if (!child || !child->showing_ || !child->window_)
            continue;
        if (child->Style.ParentBackground)
            return false;
        const bool has_picture = child->window_->Image || !child->window_->Held;
        is_covered |= has_picture && !child->has_shape_ && child->BoundsRect().Intersected(whole) == whole;
    }
    return is_covered;
}

void TWinControl::Window::PassOnImage(const TWinControl& control) {
    const TCustomForm* const form = GetParentForm(&control);
    const bool form_goes_on = form && form != &control && !form->IsReleased();
    if (!form_goes_on || !control.window_ || !control.window_->Image || control.window_->Painting)
        return;
    spare_images.push_back(std::move(control.window_->Image));
    Desk::Get().RequestPaint();
}

bool TWinControl::PaintNow() {
    constexpr std::int64_t MostPixels = 1 << 28;  // more is a mistake in a stored form
    const std::int64_t pixels = std::int64_t(Width()) * Height();
    if (!window_ || window_->Dirty.isEmpty() || window_->Painting || window_->Held || pixels == 0 ||
        pixels > MostPixels)
        return false;
    // It stays out of date, and so is painted as soon as any of it shows.
    if (Window::IsCovered(*this)) {
        window_->Image.reset();
        window_->Dirty = QRect(0, 0, Width(), Height());
        return false;
    }
    const int scale = PictureScale();
    const QSize size(Width() * scale, Height() * scale);
    // On a screen of another scale another part of the window may take just as many pixels.
    if (!window_->Image || window_->Image->size() != size || window_->Image->devicePixelRatio() != scale) {
        window_->Image = ProvideImage(size);
        window_->Image->setDevicePixelRatio(scale);
        window_->Dirty = QRect(0, 0, Width(), Height());
        window_->Erase = true;
    }
    QRegion region = std::exchange(window_->Dirty, {});
    if (region.rectCount() > MostPieces)
        region = region.boundingRect();

    const std::shared_ptr<QImage> image = window_->Image;
    window_->Painting = true;
    bool is_well = false;
    try {
        TCanvas canvas(*image, region);
        PaintOn(canvas, std::exchange(window_->Erase, false));
        is_well = true;
    } catch (const EAbort&) {
    } catch (...) {
        if (window_)
            TellAtRestOnce(window_->FailureIsTold);
    }
    if (IsReleased() || !window_)
        return true;
    window_->Painting = false;
    if (image->hasAlphaChannel())  // copied there by the handler; nothing shows through a window
        *image = AsOpaque(std::move(*image));
    if (is_well && region == QRegion(0, 0, Width(), Height()))
        window_->FailureIsTold = false;
    PictureChanged(region);
    return true;
}

// The screen shows it, and children through which it is seen are out of date.
void TWinControl::PictureChanged(const QRegion& region) {
    Expose(region);
    const QRegion changed = region.translated(-ClientOffset().ToQt());
    for (const auto& child : WindowedChildren()) {
        if (!child || !child->Style.ParentBackground || !changed.intersects(child->BoundsRect().ToQt()))
            continue;
        const TPoint corner = TPoint{child->Left(), child->Top()} + child->ClientOffset();
        child->InvalidateRegion(changed.translated(-corner.ToQt()));
    }
}

// Frame, background and content, in this order; then the children that have no window.
void TWinControl::PaintOn(TCanvas& canvas, bool erase) {
    canvas.Font = Font();
    canvas.Brush.Color = Color();
    const auto tell = [&](int msg) {
        if (IsReleased())
            return;
        Perform({.Msg = msg, .Canvas = &canvas});
    };
    if (FrameInset() != TRect{}) {
        const SavedState whole(canvas);
        tell(WM_NCPAINT);
    }
    if (IsReleased())
        return;
    const SavedState client(canvas);
    canvas.SetViewportOrigin(canvas.ViewportOrigin() + ClientOffset());
    canvas.IntersectClip(ClientRect());
    if (erase)
        tell(WM_ERASEBKGND);
    tell(WM_PAINT);
}

void TWinControl::HandlePaint(TMessage& message) {
    if (!message.Canvas)
        return;
    PaintWindow(*message.Canvas);
    if (!IsReleased())
        PaintControls(*message.Canvas);
}

void TWinControl::EraseBackground(TCanvas& canvas) {
    TWinControl* const behind = Style.ParentBackground ? Parent() : nullptr;
    if (!behind || behind->IsPainting())  // who paints is not entered again
        return canvas.FillRect(ClientRect(), Color());
    const TPoint place = TPoint{Left(), Top()} + behind->ClientOffset() + ClientOffset();
    behind->PaintTo(canvas, -place, ClientRect().MovedBy(place), false);
}

bool TWinControl::IsPainting() const { return window_ && window_->Painting; }

void TWinControl::PaintControls(TCanvas& canvas) {
    const std::vector<WeakLink<TControl>> children(controls_.cbegin(), FirstWithWindow(controls_));
    for (const auto& child : children) {
        if (!child || !child->Visible() || !canvas.IsVisible(child->BoundsRect()))
            continue;
        const SavedState saved(canvas);
        canvas.SetViewportOrigin(canvas.ViewportOrigin() + TPoint{child->Left(), child->Top()});
        canvas.IntersectClip({0, 0, child->Width(), child->Height()});
        canvas.Font = child->Font();
        canvas.Brush.Color = child->Color();
        child->PaintIn(canvas);
    }
}

// --- at once

void TWinControl::Update() {
    if (showing_)
        PaintNow();
    if (!IsReleased())
        CopyNow();
}

void TWinControl::UpdateWithChildren() {
    PaintDirty({0, 0, Width(), Height()});
    if (!IsReleased())
        CopyNow();
}

void TWinControl::CopyNow() {
    TCustomForm* const form = GetParentForm(this);
    if (!showing_ || !form)
        return;
    const TPoint place = form->ScreenToClient(ScreenOrigin()) + form->ClientOffset();
    form->CopyNow(Area().translated(place.ToQt()));
}

}  // namespace kwv

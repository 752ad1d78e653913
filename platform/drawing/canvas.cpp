// The state of a canvas: clips, origins, saved states, and the painter that it keeps open.
#include "platform/drawing/canvas_state.h"

namespace kwv {

TCanvas::TCanvas(QImage& target) : target_(target), state_(std::make_unique<State>(target, std::nullopt)) {}
TCanvas::TCanvas(QImage& target, const QRegion& boundary)
    : target_(target), state_(std::make_unique<State>(target, boundary)) {}
TCanvas::~TCanvas() = default;

int TCanvas::Scale() const { return state_->Scale(); }

TSize TCanvas::Size() const {
    const QRect whole = state_->Whole();
    return {whole.width(), whole.height()};
}

int TCanvas::SaveState() {
    state_->SavedStates.push_back({state_->Now, Pen, Brush, Font, TextBackground});
    return int(state_->SavedStates.size());
}

void TCanvas::RestoreState(int state) {
    auto& saved = state_->SavedStates;
    const int number = state < 0 ? int(saved.size()) : state;
    if (number < 1 || number > int(saved.size()))
        return;
    State::Saved before = std::move(saved[std::size_t(number - 1)]);
    saved.resize(std::size_t(number - 1));
    state_->SetPlace(std::move(before.Where));
    Pen = before.Pen;
    Brush = std::move(before.Brush);
    Font = std::move(before.Font);
    TextBackground = before.TextBackground;
}

TPoint TCanvas::WindowOrigin() const { return state_->Now.WindowOrigin; }
void TCanvas::SetWindowOrigin(TPoint origin) { state_->Now.WindowOrigin = origin; }
TPoint TCanvas::ViewportOrigin() const { return state_->Now.ViewportOrigin; }
void TCanvas::SetViewportOrigin(TPoint origin) { state_->Now.ViewportOrigin = origin; }
TPoint TCanvas::ToDevice(TPoint point) const { return point + state_->Offset(); }

bool TCanvas::HasClip() const { return state_->Now.Clip.has_value(); }
QRegion TCanvas::ClipRegion() const { return state_->Now.Clip.value_or(QRect(0, 0, 30000, 30000) | state_->Whole()); }
void TCanvas::ClearClip() { state_->SetClip({}); }

void TCanvas::SetClipRegion(const QRegion& region, CombineRegion how) {
    switch (how) {
        case CombineRegion::Set: return state_->SetClip(region);
        case CombineRegion::Add: return state_->SetClip(ClipRegion() + region);
        case CombineRegion::Subtract: return state_->SetClip(ClipRegion() - region);
        case CombineRegion::Intersect: return state_->SetClip(ClipRegion() & region);
    }
}

void TCanvas::IntersectClip(const TRect& rect) { SetClipRegion(state_->ToDevice(rect), CombineRegion::Intersect); }
void TCanvas::ExcludeClip(const TRect& rect) { SetClipRegion(state_->ToDevice(rect), CombineRegion::Subtract); }

bool TCanvas::IsVisible(const TRect& rect) const {
    return !rect.IsEmpty() && state_->Visible().intersects(state_->ToDevice(rect));
}

QPainter& TCanvas::Painter() {
    QPainter& painter = state_->PainterWith(state_->Visible());
    state_->PainterIsLent = true;
    painter.translate(state_->Offset().X, state_->Offset().Y);
    painter.setFont(ToQt(Font));
    painter.setPen(ToQt(Pen.Color));
    painter.setBrush(Qt::NoBrush);
    return painter;
}

TCanvas::State::State(QImage& target, std::optional<QRegion> boundary) : Target(target), Boundary(std::move(boundary)) {
    if (Target.format() != QImage::Format_ARGB32)
        Target = ToCanvasPixels(Target);
}

QPolygon TCanvas::State::ToDevice(std::span<const TPoint> points) const {
    QPolygon polygon;
    for (const TPoint point : points)
        polygon.push_back((point + Offset()).ToQt());
    return polygon;
}

const QRegion& TCanvas::State::Visible() {
    const QRect whole = Whole();
    if (visible_ && visible_whole_ == whole)
        return *visible_;
    visible_ = whole;
    visible_whole_ = whole;
    if (Boundary)
        *visible_ &= *Boundary;
    if (Now.Clip)
        *visible_ &= *Now.Clip;
    return *visible_;
}

void TCanvas::State::SetPlace(Place place) {
    if (place.Clip != Now.Clip)
        visible_.reset();
    Now = std::move(place);
}

void TCanvas::State::SetClip(std::optional<QRegion> clip) {
    Now.Clip = std::move(clip);
    visible_.reset();
}

void TCanvas::State::Fill(const QRect& area, const Ink& ink, RasterOp rop) {
    if (area.isEmpty())
        return;
    const int scale = Scale();
    ForEachPiece(Visible(), area,
                 [&](const QRect& piece) { FillPixels(Target, scale, Scaled(piece, scale), ink, rop); });
}

void TCanvas::State::Fill(const QRegion& area, const Ink& ink, RasterOp rop) {
    for (const QRect& piece : area)
        Fill(piece, ink, rop);
}

QPainter& TCanvas::State::PainterWith(const QRegion& clip) {
    // The painter works on a second image over the same pixels, so the target stays free to be copied, replaced and
    // written to in between. When its pixels have moved, or somebody else had the painter, it begins anew.
    uchar* const pixels = Target.bits();
    if (PainterIsLent || painted_.constBits() != pixels || painted_.size() != Target.size() ||
        painted_.format() != Target.format()) {
        if (painter_.isActive())
            painter_.end();
        painted_ = QImage(pixels, Target.width(), Target.height(), Target.bytesPerLine(), Target.format());
        painter_.begin(&painted_);
        painter_clip_.reset();
        PainterFont = nullptr;
        PainterIsLent = false;
    }
    if (painter_clip_ == clip)
        return painter_;

    // Regions of many pieces stay exact and fast as long as the painter needn't scale them itself.
    const int scale = Scale();
    if (scale == 1) {
        painter_.setClipRegion(clip);
    } else {
        QRegion scaled;
        for (const QRect& piece : clip)
            scaled += Scaled(piece, scale);
        painter_.resetTransform();
        painter_.setClipRegion(scaled);
        painter_.scale(scale, scale);
    }
    painter_clip_ = clip;
    return painter_;
}

}  // namespace kwv

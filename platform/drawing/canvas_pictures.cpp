// Pictures brought onto the canvas: copied, combined, stretched, mirrored, blended.
#include "platform/drawing/canvas_state.h"

namespace kwv {

namespace {

// One side of a rectangle, in logical pixels. With its ends exchanged it runs backwards, which mirrors.
struct Side {
    int From, To;
    int Scale;  // image pixels for each logical one

    bool IsForward() const { return From < To; }
    int Length() const { return std::abs(To - From); }
    int At(int index) const { return IsForward() ? From + index : From - 1 - index; }
    int IndexOf(int position) const { return IsForward() ? position - From : From - 1 - position; }
};

// Which pixel of the picture goes where, along one side: what stands at Begin + i comes from Sources[i].
struct Choice {
    int Begin = 0;
    std::vector<int> Sources;

    int Length() const { return int(Sources.size()); }
    int SourceOf(int pixel) const { return Sources[std::size_t(pixel - Begin)]; }
    // Neighbours stay neighbours, as in every plain copy.
    bool IsStraight() const { return Sources.empty() || Sources.back() - Sources.front() == Length() - 1; }
};

// Takes the nearest pixels for what lies between two logical positions; what the picture doesn't have is left out.
Choice Choose(Side target, Side part, int picture_size, int begin, int end) {
    Choice choice;
    const bool mirrored = target.IsForward() != part.IsForward();
    const int first = std::max(begin, std::min(target.From, target.To)) * target.Scale;
    const int last = std::min(end, std::max(target.From, target.To)) * target.Scale;
    for (int pixel = first; pixel < last; ++pixel) {
        const std::int64_t index = target.IndexOf(pixel / target.Scale);
        const int in_block = mirrored ? target.Scale - 1 - pixel % target.Scale : pixel % target.Scale;
        const int source =
            part.At(int(index * part.Length() / target.Length())) * part.Scale + in_block * part.Scale / target.Scale;
        if (source < 0 || source >= picture_size)
            continue;
        if (choice.Sources.empty())
            choice.Begin = pixel;
        choice.Sources.push_back(source);
    }
    return choice;
}

constexpr QRgb By255(QRgb value) { return (value + 128 + ((value + 128) >> 8)) >> 8; }  // rounded

// Colours are premultiplied by the alpha, here and there. That of the picture counts only where asked.
QRgb Blended(QRgb from, QRgb there, QRgb alpha, bool per_pixel) {
    if (!per_pixel)
        from |= NoAlpha;
    const QRgb uncovered = 255 - By255((from >> 24) * alpha);
    const auto channel = [&](int shift) {
        const QRgb mixed = By255((from >> shift & 0xFF) * alpha + (there >> shift & 0xFF) * uncovered);
        return std::min<QRgb>(255, mixed) << shift;
    };
    return channel(24) | channel(16) | channel(8) | channel(0);
}

// A picture that covers nothing where the test says so, and all else fully.
template <class Test>
QImage LeavingOut(QImage picture, Test is_left_out) {
    for (int y = 0; y < picture.height(); ++y)
        for (int x = 0; x < picture.width(); ++x) {
            QRgb& pixel = PixelRow(picture, y)[x];
            pixel = is_left_out(x, y, pixel & ~NoAlpha) ? 0 : pixel | NoAlpha;
        }
    picture.reinterpretAsFormat(QImage::Format_ARGB32_Premultiplied);
    return picture;
}

}  // namespace

template <class Write>
void TCanvas::State::Transfer(const TRect& target, const QImage& picture, const TRect& part, Write write) {
    const QRegion& visible = Visible();
    const QRect bounds = visible.boundingRect();
    const TRect area = target.MovedBy(Offset());
    const int scale = Scale(), picture_scale = std::max(1, qRound(picture.devicePixelRatio()));
    const Choice columns = Choose({area.Left, area.Right, scale}, {part.Left, part.Right, picture_scale},
                                  picture.width(), bounds.left(), bounds.right() + 1);
    const Choice rows = Choose({area.Top, area.Bottom, scale}, {part.Top, part.Bottom, picture_scale}, picture.height(),
                               bounds.top(), bounds.bottom() + 1);
    const QRect reached(columns.Begin, rows.Begin, columns.Length(), rows.Length());
    const bool straight = columns.IsStraight();
    std::vector<QRgb> picked(straight ? 0 : columns.Sources.size());
    for (const QRect& piece : visible) {
        const QRect run = Scaled(piece, scale) & reached;
        for (int y = run.top(); y < run.top() + run.height(); ++y) {
            const QRgb* source = PixelRow(picture, rows.SourceOf(y));
            const std::span there(PixelRow(Target, y) + run.left(), std::size_t(run.width()));
            if (straight) {
                write(there, source + columns.SourceOf(run.left()), run.left(), y);
                continue;
            }
            for (int x = 0; x < run.width(); ++x)
                picked[std::size_t(x)] = source[columns.SourceOf(run.left() + x)];
            write(there, picked.data(), run.left(), y);
        }
    }
}

void TCanvas::DrawImage(const TRect& target, const QImage& source, const TRect& part, RasterOp rop) {
    if (SameTable(rop, ropCopy)) {
        // Pixels with alpha bring it along. All that is there already stays opaque.
        if (source.hasAlphaChannel() && !target_.hasAlphaChannel())
            target_.reinterpretAsFormat(QImage::Format_ARGB32_Premultiplied);
        const QImage picture = source.convertToFormat(target_.format());
        state_->Transfer(target, picture, part, [](std::span<QRgb> row, const QRgb* from, int, int) {
            std::copy_n(from, row.size(), row.data());
        });
        return;
    }
    const QImage picture = ToCanvasPixels(source);
    const Ink ink = BrushInk(*this).value_or(Ink{});
    const TruthTable table(rop);
    std::vector<QRgb> brush(std::size_t(target_.width()));
    state_->Transfer(target, picture, part, [&](std::span<QRgb> row, const QRgb* from, int x, int y) {
        ink.WriteTo(std::span(brush).first(row.size()), x, y, Scale());
        for (std::size_t i = 0; i < row.size(); ++i)
            row[i] = table(brush[i], from[i], row[i]) | NoAlpha;
    });
}

void TCanvas::CopyRect(const TRect& target, const TCanvas& source, const TRect& part, RasterOp rop) {
    const TRect from = part.MovedBy(source.state_->Offset());
    if (&source.target_ != &target_)
        return DrawImage(target, source.target_, from, rop);
    // A copy within one image would overwrite what it still has to read.
    const QRect needed = from.ToQt().normalized() & source.state_->Whole();
    DrawImage(target, target_.copy(Scaled(needed, Scale())), from.MovedBy(-needed.left(), -needed.top()), rop);
}

void TCanvas::DrawTransparent(const TRect& target, const QImage& source, TColor transparent) {
    const TRect whole{0, 0, source.width(), source.height()};
    if (transparent == clNone || source.isNull())
        return DrawImage(target, source, whole);
    const QImage picture = ToCanvasPixels(source);
    const QRgb key = transparent == clDefault ? picture.pixel(0, picture.height() - 1) : ToPixel(transparent);
    const auto is_key = [&](int, int, QRgb color) { return color == (key & ~NoAlpha); };
    state_->Blend(target, LeavingOut(picture, is_key), whole, 255, true);
}

void TCanvas::AlphaBlend(const TRect& target, const QImage& source, const TRect& part, int alpha, bool per_pixel) {
    state_->Blend(target, ToCanvasPixels(source), part, std::clamp(alpha, 0, 255),
                  per_pixel && source.hasAlphaChannel());
}

void TCanvas::State::Blend(const TRect& target, const QImage& picture, const TRect& part, int alpha, bool per_pixel) {
    const bool is_plain = Target.format() == QImage::Format_ARGB32;
    Transfer(target, picture, part, [&](std::span<QRgb> row, const QRgb* from, int, int) {
        for (QRgb& there : row) {
            const QRgb blended = Blended(*from++, is_plain ? qPremultiply(there) : there, QRgb(alpha), per_pixel);
            there = is_plain ? qUnpremultiply(blended) : blended;
        }
    });
}

QImage TCanvas::MakeBuffer(TSize size) const {
    QImage buffer(size.Width * Scale(), size.Height * Scale(), QImage::Format_RGB32);
    buffer.setDevicePixelRatio(Scale());
    buffer.fill(Qt::white);
    return buffer;
}

}  // namespace kwv

#include "library/editors/push_button/button_glyph.h"

#include "library/foundation/drawing/glyphs.h"

namespace kwv {

namespace {

constexpr int NormalImage = 0, DisabledImage = 1, PressedImage = 2, MostImages = 4;

}  // namespace

TqvButtonGlyph::TqvButtonGlyph(std::function<void()> on_change) : changed_(std::move(on_change)) {
    bitmap_.OnChange = [this](TPersistent&) { changed_(); };
}

void TqvButtonGlyph::SetBitmap(const TBitmap& value) {
    bitmap_.Assign(value);
    if (value.IsEmpty() || value.Width() % value.Height() != 0)
        return;
    const int squares = value.Width() / value.Height();
    SetNumGlyphs(squares > MostImages ? 1 : squares);
}

void TqvButtonGlyph::SetNumGlyphs(int value) {
    count_ = std::clamp(value, 1, MostImages);
    changed_();
}

void TqvButtonGlyph::SetImage(TCustomImageList* images, int index) {
    images_.Set(images);
    if (std::exchange(image_index_, index) != index)
        changed_();
}

TSize TqvButtonGlyph::Size() const {
    if (!bitmap_.IsEmpty())
        return {bitmap_.Width() / count_, bitmap_.Height()};
    return HasImage(images_.Get(), image_index_) ? TSize{images_.Get()->Width(), images_.Get()->Height()} : TSize{};
}

void TqvButtonGlyph::Draw(TCanvas& canvas, const TRect& rect, TqvButtonState state) const {
    const bool is_disabled = state == TqvButtonState::Disabled;
    const GlyphDrawMode made_up = is_disabled ? GlyphDrawMode::Disabled : GlyphDrawMode::Normal;
    if (bitmap_.IsEmpty()) {
        if (HasImage(images_.Get(), image_index_))
            DrawGlyphOrImage(canvas, rect, *images_.Get(), image_index_, made_up);
        return;
    }
    if (count_ == 1)
        return DrawGlyphOrImage(canvas, rect, bitmap_, made_up);

    const bool shows_pressed = state == TqvButtonState::Pressed && count_ > PressedImage;
    const int index = is_disabled ? DisabledImage : shows_pressed ? PressedImage : NormalImage;
    const TSize size = Size();
    TBitmap image(bitmap_.ToImage().copy(index * size.Width, 0, size.Width, size.Height));
    image.SetTransparentColor(bitmap_.TransparentColor());
    DrawGlyphOrImage(canvas, rect, image);
}

}  // namespace kwv

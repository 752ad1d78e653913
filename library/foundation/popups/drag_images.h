// What the person sees at the mouse while something is dragged: a picture of it, the outline of its new size, or arrows
// at the place where it would go. The mouse acts through these windows.
#pragma once

#include "library/foundation/popups/popup_window.h"
#include "platform/drawing/bitmap.h"

namespace kwv {

class TqvCustomDragImage : public TqvPopupWindow {
public:
    explicit TqvCustomDragImage(TComponent* owner = nullptr);

    void Init(const TRect& source_bounds, TPoint origin);  // what is dragged, and where the mouse holds it
    void MoveTo(TPoint screen);
    TPoint HotSpot() const { return hot_spot_; }
    bool UsesAlphaBlending() const { return AlphaBlendValue() < 255; }

private:
    TPoint hot_spot_;
};

class TqvDragImage : public TqvCustomDragImage {
public:
    using TqvCustomDragImage::TqvCustomDragImage;

    TBitmap ImageBitmap() const { return TBitmap(picture_); }  // with the pixels of the screen
    TCanvas& BitmapCanvas() { return *canvas_; }               // draw on it before the window shows

protected:
    void Resize() override;
    void PaintWindow(TCanvas& canvas) override { canvas.DrawImage(ClientRect(), picture_, ClientRect()); }

private:
    QImage picture_;
    std::unique_ptr<TCanvas> canvas_ = std::make_unique<TCanvas>(picture_);
};

class TqvSizeFrame : public TqvCustomDragImage {
public:
    TqvSizeFrame(TComponent* owner, int thickness);

    bool Filled = false;
    void SetFrameBounds(const TRect& rect);

protected:
    void PaintWindow(TCanvas& canvas) override;

private:
    const int thickness_;
};

// Where the arrow stands. It points at the area.
enum class TqvArrowPlace : std::uint8_t { Left, Above, Right, Below };

TRect CalculateDragAndDropArrowBounds(TRect area, const TRect& clip, TqvArrowPlace place);  // an empty clip: none
void DrawDragAndDropArrow(TCanvas& canvas, const TRect& rect, TqvArrowPlace place);

class TqvDragAndDropArrow : public TqvDragImage {
public:
    explicit TqvDragAndDropArrow(TComponent* owner = nullptr);

    // The area lies in the client area of the control, without one on the screen.
    void Init(const TControl* control, const TRect& area, const TRect& clip, TqvArrowPlace place);
};

}  // namespace kwv

// The surface that everything is drawn on: an image, in whole logical pixels, without smoothing.
//
// Lines leave out their end point, rectangles their right and bottom edge. The image may have a whole scale (1, 2, 3);
// nobody who draws needs to know. Reading a pixel gives the upper left one of its block.
#pragma once

#include "platform/drawing/font.h"
#include "platform/drawing/geometry.h"

#include <QImage>
#include <QPainter>
#include <QRegion>
#include <memory>
#include <span>
#include <vector>

namespace kwv {

class TGraphic;

enum class PenStyle { Solid, Clear };
// The 16 ways in which a pen's colour meets what is there.
enum class PenMode {
    Black,
    White,
    Nop,
    Not,
    Copy,
    NotCopy,
    MergePenNot,
    MaskPenNot,
    MergeNotPen,
    MaskNotPen,
    Merge,
    NotMerge,
    Mask,
    NotMask,
    Xor,
    NotXor
};
struct TPen {
    TColor Color = clBlack;
    int Width = 1;
    PenStyle Style = PenStyle::Solid;
    PenMode Mode = PenMode::Copy;
    bool operator==(const TPen&) const = default;
};

// 8 × 8 pixels, one byte a row, the highest bit on the left. A cleared bit takes the font's colour, a set one the
// brush's. It is anchored at the device, not at the shape that it fills.
using BrushPattern = std::array<std::uint8_t, 8>;
enum class BrushStyle { Solid, Clear, Pattern, Bitmap };
struct TBrush {
    TColor Color = clWhite;
    BrushStyle Style = BrushStyle::Solid;
    BrushPattern Pattern{};
    QImage Picture;  // for BrushStyle::Bitmap: tiles anchored at the device
    bool operator==(const TBrush&) const = default;
};

// How source, brush and what is there make the new pixel: bits 16 to 23 are a truth table, looked up with
// 4 × brush bit + 2 × source bit + destination bit.
using RasterOp = std::uint32_t;
constexpr RasterOp ropCopy = 0x00CC0020;
constexpr RasterOp ropAnd = 0x008800C6;
constexpr RasterOp ropOr = 0x00EE0086;
constexpr RasterOp ropXor = 0x00660046;
constexpr RasterOp ropNotSource = 0x00330008;
constexpr RasterOp ropInvert = 0x00550009;
constexpr RasterOp ropPattern = 0x00F00021;
constexpr RasterOp ropPatternInvert = 0x005A0049;
constexpr RasterOp ropBlackness = 0x00000042;
constexpr RasterOp ropWhiteness = 0x00FF0062;
constexpr RasterOp ropBrushWhereBlack = 0x00B8074A;  // stamps the brush where a mask is black

enum class CombineRegion { Set, Add, Subtract, Intersect };

// The frames that the system draws around things, by side and depth.
enum class Sides { None = 0, Left = 1, Top = 2, Right = 4, Bottom = 8, All = 15 };
Q_DECLARE_FLAGS(SideSet, Sides)
Q_DECLARE_OPERATORS_FOR_FLAGS(SideSet)
enum class EdgeStyle { Raised, Sunken, Etched, Bump, RaisedOuter, SunkenOuter, RaisedInner, SunkenInner };

enum class FrameControl { CheckBox, RadioButton, PushButton, ScrollUp, ScrollDown, ScrollLeft, ScrollRight, SizeGrip };
struct FrameControlState {
    bool Checked = false;
    bool Grayed = false;  // a check box that is neither
    bool Pressed = false;
    bool Disabled = false;
    bool Flat = false;
};

class TCanvas {
public:
    // The image lives longer than the canvas and gets one of the formats explained in pixels.h. What the canvas may
    // touch at all is the boundary, "everything" unless given.
    explicit TCanvas(QImage& target);
    TCanvas(QImage& target, const QRegion& boundary);
    virtual ~TCanvas();
    TCanvas(const TCanvas&) = delete;
    TCanvas& operator=(const TCanvas&) = delete;

    TPen Pen;
    TBrush Brush;
    TFont Font;
    TColor TextBackground = clNone;  // behind letters; clNone: what is there stays

    int Scale() const;   // device pixels for each logical one
    TSize Size() const;  // in logical pixels

    // Saved states nest: clip, origins, font, pen, brush, text background. Restoring an outer one drops the inner ones.
    int SaveState();                    // answers its number, from 1
    void RestoreState(int state = -1);  // −1: the last one; nothing when there is none

    // A point P is drawn at P − window origin + viewport origin.
    TPoint WindowOrigin() const;
    void SetWindowOrigin(TPoint origin);
    TPoint ViewportOrigin() const;
    void SetViewportOrigin(TPoint origin);
    TPoint ToDevice(TPoint point) const;

    // The caller's own clip region, in device coordinates as regions always are.
    bool HasClip() const;
    QRegion ClipRegion() const;  // without one: (0, 0, 30000, 30000)
    void SetClipRegion(const QRegion& region, CombineRegion how = CombineRegion::Set);
    void ClearClip();
    void IntersectClip(const TRect& rect);  // these two in logical coordinates
    void ExcludeClip(const TRect& rect);
    bool IsVisible(const TRect& rect) const;  // some of it may show

    // Lines with the pen.
    void MoveTo(int x, int y);
    void LineTo(int x, int y);
    void Line(int x1, int y1, int x2, int y2);
    void Polyline(std::span<const TPoint> points);
    void Lines(std::span<const std::pair<TPoint, TPoint>> lines);

    // Shapes: outline with the pen, inside with the brush.
    void Rectangle(const TRect& rect);
    void RoundRect(const TRect& rect, int width, int height);
    void Ellipse(const TRect& rect);
    void Polygon(std::span<const TPoint> points);

    // Areas. The first uses the brush; the second a colour: clNone draws nothing, clDefault means the brush.
    void FillRect(const TRect& rect);
    void FillRect(const TRect& rect, TColor color);
    void FillRegion(const QRegion& region);
    void FrameRect(const TRect& rect);  // one pixel, with the brush
    void FrameRegion(const QRegion& region, int width, int height);
    void InvertRect(const TRect& rect);
    void DrawFocusRect(const TRect& rect);  // every second pixel inverted: twice gives the old picture
    void Gradient(const TRect& rect, TColor from, TColor to, bool horizontal);  // one band for each colour

    // Frames and the small pictures of the system's controls.
    TRect DrawEdge(const TRect& rect, EdgeStyle style, SideSet sides = Sides::All);  // answers what is inside
    void DrawFrameControl(const TRect& rect, FrameControl control, FrameControlState state);

    // Paths: what is drawn between Begin and End leaves no picture, but a shape.
    void BeginPath();
    void EndPath();
    QRegion PathToRegion();

    TColor Pixel(int x, int y) const;
    void SetPixel(int x, int y, TColor color);

    // Pictures. Stretching takes the nearest pixel: source index = floor(i × source ÷ destination); a negative width
    // or height mirrors.
    void Draw(int x, int y, const TGraphic& graphic);
    void StretchDraw(const TRect& rect, const TGraphic& graphic);
    void DrawImage(const TRect& target, const QImage& source, const TRect& part, RasterOp rop = ropCopy);
    void CopyRect(const TRect& target, const TCanvas& source, const TRect& part, RasterOp rop = ropCopy);
    void DrawTransparent(const TRect& target, const QImage& source, TColor transparent);
    void AlphaBlend(const TRect& target, const QImage& source, const TRect& part, int alpha, bool per_pixel);

    // A picture that can be drawn on and copied back without loss: it has this canvas's scale.
    QImage MakeBuffer(TSize size) const;
    QImage& Image() { return target_; }
    const QImage& Image() const { return target_; }

    // Text in the canvas's font and its colour. More in text.h.
    void TextOut(int x, int y, const QString& text);
    void TextRect(const TRect& rect, int x, int y, const QString& text);  // clipped to the rectangle
    TSize TextExtent(const QString& text) const;
    int TextWidth(const QString& text) const { return TextExtent(text).Width; }
    int TextHeight(const QString& text) const { return TextExtent(text).Height; }

    // Direct drawing with Qt, in the canvas's coordinates and clip, for what the calls above don't offer. Ask for it
    // each time, and add to its transform instead of setting a new one: the scale is in it.
    QPainter& Painter();

private:
    struct State;
    QImage& target_;
    std::unique_ptr<State> state_;
};

// Draws on a canvas and puts its state back.
class SavedState {
public:
    explicit SavedState(TCanvas& canvas) : canvas_(canvas), state_(canvas.SaveState()) {}
    ~SavedState() { canvas_.RestoreState(state_); }
    SavedState(const SavedState&) = delete;
    SavedState& operator=(const SavedState&) = delete;

private:
    TCanvas& canvas_;
    int state_;
};

}  // namespace kwv

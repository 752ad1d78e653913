// Small pictures of one size, each with a mask, drawn by number.
#pragma once

#include "platform/base/listeners.h"
#include "platform/drawing/bitmap.h"
#include "platform/objects/component.h"

class TCustomImageList : public TComponent {
public:
    explicit TCustomImageList(TComponent* owner = nullptr) : TComponent(owner) {}

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    int Width() const { return width_; }
    int Height() const { return height_; }
    virtual void SetSize(int width, int height);           // clears the list
    virtual int Count() const { return int(cells_.size()); }

    // A picture of several cells is cut up. They answer the first new index, −1 when nothing was added.
    virtual int Add(const TBitmap& image, const TBitmap* mask);
    virtual int AddMasked(const TBitmap& image, TColor mask_color);
    virtual void Replace(int index, const TBitmap& image, const TBitmap* mask);
    virtual void Move(int from, int to);
    virtual void Delete(int index);
    virtual void Clear();
    virtual void Draw(TCanvas& canvas, int x, int y, int index, bool enabled = true) const;
    virtual QImage Picture(int index) const;               // with alpha

    Listeners<TCustomImageList&> Changes;

protected:
    void Changed();

private:
    int width_ = 16, height_ = 16;
    std::vector<QImage> cells_;                            // with alpha
};

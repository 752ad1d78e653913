// Small pictures of one size, each with a mask, drawn by number.
#pragma once

#include "platform/base/change_lock.h"
#include "platform/base/listeners.h"
#include "platform/drawing/bitmap.h"
#include "platform/objects/component.h"

namespace kwv {

class TCustomImageList : public TComponent {
public:
    explicit TCustomImageList(TComponent* owner = nullptr) : TComponent(owner) {}
    ~TCustomImageList() override;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    int Width() const { return size_.Width; }
    int Height() const { return size_.Height; }
    virtual void SetSize(int width, int height);      // clears the list
    void Assign(const TPersistent& source) override;  // another image list: its size and pictures
    virtual int Count() const { return int(cells_.size()); }

    // A picture of several cells is cut up, row by row. They answer the first new index, −1 when nothing was added.
    // What is white in the mask, or has the mask's colour, doesn't show; clDefault is the colour at the bottom left.
    virtual int Add(const TBitmap& image, const TBitmap* mask);
    virtual int AddMasked(const TBitmap& image, TColor mask_color);
    virtual void Replace(int index, const TBitmap& image, const TBitmap* mask);
    virtual void Move(int from, int to);
    virtual void Delete(int index);
    virtual void Clear();
    virtual void Draw(TCanvas& canvas, int x, int y, int index, bool enabled = true) const;
    virtual QImage Picture(int index) const;  // with alpha; null for an index that isn't there

    // Also told of the end of the list. Links to it are empty by then.
    Listeners<TCustomImageList&> Changes;
    // What happens in between is told once.
    void BeginUpdate() { lock_.BeginUpdate(); }
    void EndUpdate() { lock_.EndUpdate(); }

protected:
    void BeforeDestruction() override;
    void Changed() { lock_.Changed(); }

private:
    int AddCells(const QImage& picture);

    TSize size_{16, 16};
    std::vector<QImage> cells_;  // with alpha
    ChangeLock lock_{[this] { Changes.Tell(*this); }};
};

// Somebody else's image list, as whoever shows pictures of it keeps it.
class ImagesInUse {
public:
    // Calls `changed` for another list, for changes of its pictures, and when it ends.
    explicit ImagesInUse(std::function<void()> changed) : changed_(std::move(changed)) {}
    ImagesInUse(const ImagesInUse&) = delete;
    ImagesInUse& operator=(const ImagesInUse&) = delete;

    TCustomImageList* Get() const { return list_.Get(); }
    void Set(TCustomImageList* value);

private:
    std::function<void()> changed_;
    WeakLink<TCustomImageList> list_;
    Listening changes_;
};

}  // namespace kwv

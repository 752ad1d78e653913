// An image list that draws its pictures enlarged and greyed, and is stored with them. Indexes that aren't there are
// ignored.
#pragma once

#include "library/foundation/drawing/stored_images.h"
#include "platform/drawing/image_list.h"

namespace kwv {

class TqvImageList : public TCustomImageList {
public:
    explicit TqvImageList(TComponent* owner = nullptr);

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    void SetWidth(int value) { SetSize(value, Height()); }
    void SetHeight(int value) { SetSize(Width(), value); }
    bool AlphaBlending = true;  // false: disabled pictures are engraved
    bool CompressData = false;  // when they are stored
    TNotifyEvent OnChange;

    // A picture of several cells puts all of them there.
    void Insert(int index, const TBitmap& image, const TBitmap* mask);
    void Replace(int index, const TBitmap& image, const TBitmap* mask) override;
    void Move(int from, int to) override;
    void Delete(int index) override;  // −1: all

    void Draw(TCanvas& canvas, int x, int y, int index, bool enabled = true) const override;
    // In the middle of the rectangle, or as large as it.
    void DrawImage(TCanvas& canvas, const TRect& rect, int index, bool enabled = true, bool stretch = false,
                   bool smooth = true) const;

    void DefineProperties(ExtraEntries& entries) override;

private:
    TqvImageInfoCollection& StoredImages();
    void TakeStoredImages();

    // What a form reads and writes. The pictures themselves are in the list.
    TqvImageInfoCollection stored_images_{this};
    bool is_filling_ = false;
    Listening changes_;
};

}  // namespace kwv

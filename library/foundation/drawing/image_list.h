// An image list that draws enlarged and disabled, and is stored with its pictures. Indexes that aren't there are ignored.
#pragma once

#include "library/foundation/drawing/stored_images.h"
#include "platform/drawing/image_list.h"

class TqvImageList : public TCustomImageList {
public:
    explicit TqvImageList(TComponent* owner = nullptr);

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    bool AlphaBlending = true;                             // false: disabled pictures are engraved, not greyed
    bool CompressData = false;
    TNotifyEvent OnChange;

    void SetWidth(int value) { SetSize(value, Height()); }
    void SetHeight(int value) { SetSize(Width(), value); }

    void Insert(int index, const TBitmap& image, const TBitmap* mask);
    void Replace(int index, const TBitmap& image, const TBitmap* mask) override;
    void Move(int from, int to) override;
    void Delete(int index) override;                       // −1: all

    // The picture and a mask that is white where nothing shows.
    void GetImage(int index, TBitmap& image, TBitmap& mask) const;

    void Draw(TCanvas& canvas, int x, int y, int index, bool enabled = true) const override;
    // In the middle of the rectangle, or as large as it.
    void DrawImage(TCanvas& canvas, const TRect& rect, int index, bool enabled = true, bool stretch = false,
                   bool smooth = true) const;

    void DefineProperties(ExtraEntries& entries) override;

private:
    TqvImageInfoCollection& StoredImages();
    void TakeStoredImages();

    TqvImageInfoCollection stored_images_;                 // only while it is read or written
    Listening own_changes_;
};

bool ImageListsMatch(const TCustomImageList& one, const TCustomImageList& other);

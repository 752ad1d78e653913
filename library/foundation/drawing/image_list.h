// An image list that draws its pictures enlarged and greyed, and is stored with them. Indexes that aren't there are
// ignored.
#pragma once

#include "library/foundation/drawing/stored_images.h"
#include "platform/base/names_of.h"
#include "platform/drawing/image_list.h"

namespace kwv {

// How the pictures of a list are drawn. Focus and Selected tint them with the blend colour, by a quarter and by half.
enum class DrawingStyle : std::uint8_t { Focus, Selected, Normal, Transparent };
template <>
struct NamesOf<DrawingStyle> {
    static constexpr const char* Names[] = {"dsFocus", "dsSelected", "dsNormal", "dsTransparent"};
};

enum class ImageType : std::uint8_t { Image, Mask };
template <>
struct NamesOf<ImageType> {
    static constexpr const char* Names[] = {"itImage", "itMask"};
};

class TqvImageList : public TCustomImageList {
public:
    explicit TqvImageList(TComponent* owner = nullptr);

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
    void Assign(const TPersistent& source) override;

    void SetWidth(int value) { SetSize(value, Height()); }
    void SetHeight(int value) { SetSize(Width(), value); }
    bool AlphaBlending = true;  // false: disabled pictures are engraved
    bool CompressData = false;  // when they are stored
    // These four count only without AlphaBlending. The background colour fills what the mask leaves out.
    TColor BkColor = clNone, BlendColor = clNone;
    kwv::DrawingStyle DrawingStyle = kwv::DrawingStyle::Normal;
    kwv::ImageType ImageType = kwv::ImageType::Image;
    // Only kept for stored forms: the list always owns its pictures.
    bool ShareImages = false;
    TNotifyEvent OnChange;

    // A picture of several cells puts all of them there.
    void Insert(int index, const TBitmap& image, const TBitmap* mask);
    void Replace(int index, const TBitmap& image, const TBitmap* mask) override;
    void Move(int from, int to) override;
    void Delete(int index) override;  // −1: all

    // A picture with its mask. Both become empty for an index that isn't there.
    void GetImage(int index, TBitmap& image, TBitmap& mask) const;
    TqvImageInfo GetImageInfoAt(int index) const;

    void Draw(TCanvas& canvas, int x, int y, int index, bool enabled = true) const override;
    // In the middle of the rectangle, or as large as it.
    void DrawImage(TCanvas& canvas, const TRect& rect, int index, bool enabled = true, bool stretch = false,
                   bool smooth = true) const;

    void DefineProperties(ExtraEntries& entries) override;

private:
    void DrawInStyle(TCanvas& canvas, const TRect& place, int index, bool enabled) const;
    TqvImageInfoCollection& StoredImages();
    void TakeStoredImages();
    void TakeStrips(const StoredStrips& strips);

    std::vector<qint64> PictureKeys() const;

    // What a form reads and writes, and a designer changes. It stands for the list's pictures while they have the keys
    // below; then it is made anew.
    TqvImageInfoCollection stored_images_{this};
    std::vector<qint64> stored_keys_;
    bool is_filling_ = false;
    Listening changes_;
};

}  // namespace kwv

// Where the image and the caption lie in a tab. They are placed as if the tab lay upright, and then turned.
#pragma once

#include "library/pagecontrol/tab_types.h"
#include "platform/drawing/alignment.h"
#include "platform/drawing/font.h"

namespace kwv {

// The free room on two opposite sides of something.
struct MarginPair {
    int Before = 0;
    int After = 0;

    int Sum() const { return Before + After; }
    MarginPair Swapped() const { return {After, Before}; }
    // The same room in all, with what stands in it moved forwards.
    MarginPair Shifted(int by) const { return {Before + by, After - by}; }
};

// What a style keeps free around the content of a tab.
struct TabMargins {
    MarginPair Image;        // above and below the image
    MarginPair Text;         // above and below the caption
    MarginPair Content;      // before the image and after the caption
    MarginPair MinContent;   // the same, when the caption doesn't fit
    MarginPair ImageOnly{};  // before and after an image without a caption
    int ImageTextGap = 6;
};

struct TabContentSettings {
    TRect Bounds;
    Rotation Direction = Rotation::None;
    TabMargins Margins;
    QString Caption;
    TFont Font;

    bool HasImage = false;
    TSize ImageSize;
    int ImageBorder = 0;
    // Rotated tabs keep their images in a column, also where one has none; only the caption is aligned.
    bool HasImageColumn = false;

    // Captions are aligned within a block of this width, which stands in the middle.
    Alignment CaptionAlignment = Alignment::Center;
    int WidestCaption = 0;
};

// A rectangle is empty where the tab has no image, or no room for more of its caption than an ellipsis.
TabContentData LayOutTabContent(const TabContentSettings& settings);

}  // namespace kwv

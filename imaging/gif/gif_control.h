// How a picture of a GIF is shown: its graphic control extensions.
#pragma once

#include "imaging/gif/gif_file.h"

namespace kwv {

struct GifControl {
    int TransparentIndex = -1;  // −1: none
    int Delay = 0;              // milliseconds
    int DisposalMethod = 0;

    bool operator==(const GifControl&) const = default;
};

GifControl ControlOf(const GifPicture& picture);
void SetControl(const GifControl& control, GifPicture& picture);

// The last one of a kind counts.
template <class Extensions>
auto* FindExtension(Extensions& extensions, GifExtension::Kind kind) {
    const auto found = std::find_if(extensions.rbegin(), extensions.rend(),
                                    [kind](const GifExtension& extension) { return extension.Is == kind; });
    return found == extensions.rend() ? nullptr : &*found;
}

// Some writers give transparent pixels an index past the colour table. Widens the table, if pixels can have that index.
void MakeRoomForTransparent(GifPicture& picture);

}  // namespace kwv

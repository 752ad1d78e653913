#include "imaging/gif/gif_control.h"

#include <bit>

namespace kwv {

namespace {

using Kind = GifExtension::Kind;

// Where its bytes stand, and the bits of the first one.
constexpr int FlagsAt = 1, DelayAt = 2, TransparentAt = 4;
constexpr int HasTransparent = 1, DisposalShift = 2, DisposalBits = 7;

constexpr int DelayUnit = 10;  // a hundredth of a second

}  // namespace

GifControl ControlOf(const GifPicture& picture) {
    GifControl control;
    for (const GifExtension& extension : picture.Extensions) {
        if (extension.Is != Kind::GraphicControl)
            continue;
        const auto byte = [&](int at) { return int(std::uint8_t(extension.Fixed[at])); };
        const bool is_transparent = byte(FlagsAt) & HasTransparent && byte(TransparentAt) < int(picture.Colors.size());
        control.TransparentIndex = is_transparent ? byte(TransparentAt) : -1;
        control.Delay = std::max(control.Delay, (byte(DelayAt) | byte(DelayAt + 1) << 8) * DelayUnit);
        control.DisposalMethod = byte(FlagsAt) >> DisposalShift & DisposalBits;
    }
    return control;
}

void MakeRoomForTransparent(GifPicture& picture) {
    const GifExtension* const extension = FindExtension(picture.Extensions, Kind::GraphicControl);
    if (!extension || !(extension->Fixed[FlagsAt] & HasTransparent) || picture.Colors.empty() || picture.Data.isEmpty())
        return;
    const unsigned index = std::uint8_t(extension->Fixed[TransparentAt]);
    const unsigned code_size = std::uint8_t(picture.Data[0]);
    if (index >= picture.Colors.size() && unsigned(std::bit_width(index)) <= code_size)
        picture.Colors.resize(std::bit_ceil(index + 1), clBlack);
}

void SetControl(const GifControl& control, GifPicture& picture) {
    GifExtension* extension = FindExtension(picture.Extensions, Kind::GraphicControl);
    if (!extension) {
        if (control == GifControl())
            return;
        picture.Extensions.push_back({Kind::GraphicControl, QByteArray("\4\0\0\0\0\0", 6), {}});
        extension = &picture.Extensions.back();
    }
    const int delay = std::clamp(control.Delay / DelayUnit, 0, 0xFFFF);
    const int flags = (control.TransparentIndex >= 0 ? HasTransparent : 0) | (control.DisposalMethod & DisposalBits)
                                                                                 << DisposalShift;
    const int kept = extension->Fixed[FlagsAt] & ~(HasTransparent | DisposalBits << DisposalShift);
    extension->Fixed[FlagsAt] = char(kept | flags);
    extension->Fixed[DelayAt] = char(delay);
    extension->Fixed[DelayAt + 1] = char(delay >> 8);
    if (control.TransparentIndex >= 0)
        extension->Fixed[TransparentAt] = char(control.TransparentIndex);
}

}  // namespace kwv

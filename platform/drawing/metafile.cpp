#include "platform/drawing/metafile.h"

#include "platform/base/stream.h"
#include "platform/objects/class_info.h"
#include "platform/values/rounding.h"

namespace kwv {

namespace {

constexpr std::uint32_t WindowsSignature = 0x9AC6CDD7, EnhancedSignature = 0x464D4520;  // " EMF"

bool HasWindowsForm(const QByteArray& bytes) {
    TMemoryStream file(bytes);
    return file.Left() >= 4 && file.ReadNumber<std::uint32_t>() == WindowsSignature;
}

int ToPixels(std::int64_t length, int units_in_an_inch) {
    constexpr int DotsPerInch = 96;
    return std::in_range<int>(length) ? MulDiv(int(length), DotsPerInch, units_in_an_inch) : -1;
}

// Four numbers of the given type, and then how many of their units make an inch.
template <class Number>
TSize ReadSize(TStream& file, std::int64_t at) {
    file.SetPosition(at);
    const std::int64_t left = file.ReadNumber<Number>(), top = file.ReadNumber<Number>();
    const std::int64_t right = file.ReadNumber<Number>(), bottom = file.ReadNumber<Number>();
    constexpr int HundredthsOfMillimetres = 2540;
    const int inch = std::is_same_v<Number, std::int16_t> ? file.ReadNumber<std::uint16_t>() : HundredthsOfMillimetres;
    return {ToPixels(right - left, inch), ToPixels(bottom - top, inch)};
}

TSize SizeOf(const QByteArray& bytes) {
    TMemoryStream file(bytes);
    if (HasWindowsForm(bytes))
        return ReadSize<std::int16_t>(file, 6);
    file.SetPosition(40);
    return file.ReadNumber<std::uint32_t>() == EnhancedSignature ? ReadSize<std::int32_t>(file, 24) : TSize{};
}

}  // namespace

const ClassInfo& TMetafile::Info() {
    static const ClassInfo info = Describe<TMetafile>("TMetafile", TGraphic::Info());
    return info;
}

void TMetafile::Assign(const TPersistent& source) {
    const auto* const metafile = dynamic_cast<const TMetafile*>(&source);
    if (!metafile)
        return TGraphic::Assign(source);
    bytes_ = metafile->bytes_;
    size_ = metafile->size_;
    Changed();
}

void TMetafile::Draw(TCanvas& canvas, const TRect& rect) const {
    const SavedState state(canvas);
    canvas.Brush = {clWindowFrame, BrushStyle::Solid, {}, {}};
    canvas.FrameRect(rect);
}

void TMetafile::LoadFromStream(TStream& stream) {
    const QByteArray bytes = stream.ReadBytes(std::max<std::int64_t>(stream.Left(), 0));
    const TSize size = bytes.isEmpty() ? TSize{} : SizeOf(bytes);
    if (!bytes.isEmpty() && (size.Width <= 0 || size.Height <= 0))
        throw EInvalidGraphic(u"This is no metafile with a size"_tr);
    bytes_ = bytes;
    size_ = size;
    Changed();
}

void TMetafile::SaveToStream(TStream& stream) const { stream.WriteBytes(bytes_); }

void TMetafile::SaveToClipboard(QMimeData& data) const {
    if (!IsEmpty())
        data.setData(HasWindowsForm(bytes_) ? QStringLiteral("image/x-wmf") : QStringLiteral("image/x-emf"), bytes_);
}

}  // namespace kwv

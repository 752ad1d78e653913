#include "library/editors/set/pictures/picture_value.h"

#include "library/foundation/pictures/png.h"
#include "platform/base/scope.h"
#include "platform/base/stream.h"
#include "platform/drawing/bitmap.h"
#include "platform/drawing/metafile.h"
#include "platform/drawing/qt_graphics.h"
#include "platform/objects/object_text.h"

namespace kwv {

namespace {

QByteArray WithoutDatabaseHeader(const QByteArray& bytes) {
    constexpr int HeaderSize = 8;
    TMemoryStream stream(bytes);
    const bool has_header = bytes.size() >= HeaderSize && stream.ReadNumber<std::uint16_t>() == 1 &&
                            stream.ReadNumber<std::uint16_t>() == 0x0100 &&
                            stream.ReadNumber<std::uint32_t>() == bytes.size() - HeaderSize;
    return has_header ? bytes.sliced(HeaderSize) : bytes;
}

// Null for bytes that the class can't read.
std::unique_ptr<TGraphic> ReadAs(const ClassInfo& graphic_class, const QByteArray& bytes) {
    try {
        std::unique_ptr<TGraphic> graphic = NewGraphic(graphic_class);
        TMemoryStream stream(bytes);
        graphic->LoadFromStream(stream);
        return graphic;
    } catch (const std::exception&) {
        return nullptr;
    }
}

}  // namespace

// --- Values

bool CanHoldBytes(const Variant& value) {
    return value.Type() == Variant::Kind::Bytes || value.IsText() || value.IsArray();
}

QByteArray BytesOfValue(const Variant& value) {
    if (!value.IsArray())
        return CanHoldBytes(value) ? value.ToBytes() : QByteArray();
    QByteArray bytes;
    for (const Variant& element : value.ToArray())
        bytes += char(element.IsInteger() ? element.ToInt64() : 0);
    return bytes;
}

Variant PictureToValue(const TPicture& picture) {
    if (picture.IsEmpty())
        return Variant::Null();
    TMemoryStream stream;
    picture.Graphic()->SaveToStream(stream);
    return Variant::Bytes(stream.Bytes());
}

bool LoadPictureFromValue(TPicture& picture, const ClassInfo* graphic_class, const Variant& value) {
    const QByteArray bytes = WithoutDatabaseHeader(BytesOfValue(value));
    std::unique_ptr<TGraphic> graphic;
    if (!bytes.isEmpty() && graphic_class)
        graphic = ReadAs(*graphic_class, bytes);
    if (!bytes.isEmpty() && !graphic)
        graphic = ReadAs(ClassOfPictureFile(bytes), bytes);
    const bool is_read = bytes.isEmpty() || graphic;
    picture.SetGraphic(std::move(graphic));
    return is_read;
}

std::unique_ptr<TGraphic> ConvertPicture(const TGraphic& picture, const ClassInfo& graphic_class) {
    std::unique_ptr<TGraphic> converted = NewGraphic(graphic_class);
    const QImage pixels = picture.ToImage();
    const bool shows_through = picture.IsTransparent() || pixels.hasAlphaChannel();
    if (!shows_through || (&graphic_class != &TBitmap::Info() && &graphic_class != &TJPEGImage::Info())) {
        converted->Assign(picture);
        return converted;
    }
    const TRect whole{0, 0, pixels.width(), pixels.height()};
    TBitmap opaque(whole.Width(), whole.Height(), PixelFormat::Bit24);
    opaque.Canvas().AlphaBlend(whole, pixels, whole, 255, true);
    converted->Assign(opaque);
    return converted;
}

void ApplyTransparency(TPicture& picture, TqvImageTransparency transparency) {
    if (transparency == TqvImageTransparency::Default || picture.IsEmpty())
        return;
    const InScope silence(picture.OnChange, TNotifyEvent());
    picture.Graphic()->SetTransparent(transparency == TqvImageTransparency::Transparent);
}

// --- Classes

std::vector<const ClassInfo*> GraphicClasses() {
    std::vector classes{&TBitmap::Info(), &TIcon::Info(), &TMetafile::Info()};
    if (const ClassInfo* const png = FindClass(TqkPNGImage::Info().Name()))
        classes.push_back(png);
    classes.push_back(&TJPEGImage::Info());
    for (const PictureFormat& format : PictureFormats::All())
        if (std::ranges::count(classes, format.Class) == 0)
            classes.push_back(format.Class);
    return classes;
}

const ClassInfo* FindGraphicClass(const QString& name) {
    for (const ClassInfo* const known : GraphicClasses())
        if (name.compare(known->Name(), Qt::CaseInsensitive) == 0)
            return known;
    return nullptr;
}

const ClassInfo* ChooseGraphicClass(const ClassInfo* set, GraphicUse use,
                                    const std::function<void(bool, const ClassInfo*&)>& ask) {
    if (set)
        return set;
    const bool is_pasting = use == GraphicUse::Pasting;
    const ClassInfo* proposal = is_pasting ? &TBitmap::Info() : nullptr;
    ask(is_pasting, proposal);
    return proposal;
}

const ClassInfo* GraphicClassForName(const QString& name, const ClassInfo* present) {
    const ClassInfo* const found = FindGraphicClass(name);
    return found || name.isEmpty() ? found : present;
}

void DefineEmptyGraphicClass(ExtraEntries& entries, const QString& name, bool is_empty, std::function<void()> clear) {
    const auto read = [on_true = std::move(clear)](const Variant& value) {
        if (value.ToBool())
            on_true();
    };
    entries.Value(name, read, [] { return Variant(true); }, is_empty);
}

}  // namespace kwv

#include "platform/drawing/qt_graphics.h"

#include "platform/base/stream.h"
#include "platform/drawing/metafile.h"
#include "platform/objects/class_info.h"

#include <QBuffer>
#include <QImageReader>
#include <QImageWriter>

namespace kwv {

namespace {

QImage Read(const QByteArray& bytes, const QByteArray& type, int index = 0) {
    QBuffer buffer;
    buffer.setData(bytes);
    buffer.open(QIODevice::ReadOnly);
    QImageReader reader(&buffer, type);
    if (index > 0)
        reader.jumpToImage(index);
    const QImage image = reader.read();
    if (image.isNull())
        throw EInvalidGraphic(u"The picture can't be read: %1"_tr.arg(reader.errorString()));
    return image;
}

QByteArray Write(const QImage& image, const QByteArray& type, int quality = -1) {
    QBuffer buffer;
    QImageWriter writer(&buffer, type);
    writer.setQuality(quality);
    if (!writer.write(image))
        throw EInvalidGraphic(u"The picture can't be written: %1"_tr.arg(writer.errorString()));
    return buffer.data();
}

// Which picture of an icon file to show, by the list at its beginning.
int BestPicture(const QByteArray& bytes) {
    constexpr int RowSize = 16, IconSize = 32;
    TMemoryStream file(bytes);
    file.SetPosition(4);
    const int count = file.Left() < 2 ? 0 : file.ReadNumber<std::uint16_t>();
    std::vector<std::pair<int, int>> faults;  // how far from the wanted size, how few colours
    for (int i = 0; i < count && file.Left() >= RowSize; ++i) {
        const QByteArray row = file.ReadBytes(RowSize);
        const int width = std::uint8_t(row[0]), bits = std::uint8_t(row[6]);
        faults.emplace_back(std::abs((width == 0 ? 256 : width) - IconSize), -bits);
    }
    return int(std::min_element(faults.begin(), faults.end()) - faults.begin());
}

}  // namespace

const ClassInfo& TEncodedGraphic::Info() {
    static const ClassInfo info = Describe<TEncodedGraphic>("TEncodedGraphic", TGraphic::Info());
    return info;
}
const ClassInfo& TJPEGImage::Info() {
    static const ClassInfo info = Describe<TJPEGImage>("TJPEGImage", TEncodedGraphic::Info());
    return info;
}
const ClassInfo& TIcon::Info() {
    static const ClassInfo info = Describe<TIcon>("TIcon", TEncodedGraphic::Info());
    return info;
}

void TEncodedGraphic::Assign(const TPersistent& source) {
    const auto* const graphic = dynamic_cast<const TGraphic*>(&source);
    if (!graphic)
        return TGraphic::Assign(source);
    const auto* const encoded = dynamic_cast<const TEncodedGraphic*>(graphic);
    const bool is_same_type = encoded && encoded->FileType() == FileType();
    image_ = graphic->IsEmpty() ? QImage() : graphic->ToImage();
    bytes_ = is_same_type ? encoded->bytes_ : QByteArray();
    Changed();
}

void TEncodedGraphic::Draw(TCanvas& canvas, const TRect& rect) const {
    const TRect whole{0, 0, Width(), Height()};
    if (image_.hasAlphaChannel())
        canvas.AlphaBlend(rect, image_, whole, 255, true);
    else
        canvas.DrawImage(rect, image_, whole);
}

void TEncodedGraphic::LoadFromStream(TStream& stream) {
    const QByteArray bytes = stream.ReadBytes(std::max<std::int64_t>(stream.Left(), 0));
    image_ = bytes.isEmpty() ? QImage() : Decode(bytes);
    bytes_ = bytes;
    Changed();
}

void TEncodedGraphic::SaveToStream(TStream& stream) const {
    if (!IsEmpty())
        stream.WriteBytes(bytes_.isEmpty() ? Encode() : bytes_);
}

QImage TEncodedGraphic::Decode(const QByteArray& bytes) const { return Read(bytes, FileType()); }
QByteArray TEncodedGraphic::Encode() const { return Write(image_, FileType()); }

QByteArray TJPEGImage::Encode() const {
    constexpr int Quality = 90;
    return Write(TGraphic::ToImage(), FileType(), Quality);
}

const ClassInfo& ClassOfPictureFile(const QByteArray& bytes) {
    QBuffer buffer;
    buffer.setData(bytes);
    buffer.open(QIODevice::ReadOnly);
    const QString type = QString::fromLatin1(QImageReader::imageFormat(&buffer));
    const PictureFormat* const format = PictureFormats::ByExtension(type);
    return format ? *format->Class : TMetafile::Info();
}

QImage TIcon::Decode(const QByteArray& bytes) const { return Read(bytes, FileType(), BestPicture(bytes)); }

}  // namespace kwv

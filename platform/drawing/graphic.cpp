#include "platform/drawing/graphic.h"

#include "platform/base/replace_file.h"
#include "platform/base/stream.h"
#include "platform/drawing/bitmap.h"
#include "platform/objects/class_info.h"
#include "platform/objects/object_text.h"

namespace kwv {

const ClassInfo& TGraphic::Info() {
    static const ClassInfo info = Describe<TGraphic>("TGraphic", TPersistent::Info());
    return info;
}

void TGraphic::SetTransparent(bool value) {
    if (transparent_ == value)
        return;
    transparent_ = value;
    Changed();
}

bool TGraphic::Equals(const TGraphic& other) const {
    if (!(Class() == other.Class()))
        return false;
    TMemoryStream own, others;
    SaveToStream(own);
    other.SaveToStream(others);
    return own.Bytes() == others.Bytes();
}

// --- Files

void TGraphic::LoadFromFile(const QString& file_name) {
    TFileStream file(file_name, TFileStream::Mode::Read);
    LoadFromStream(file);
}

void TGraphic::SaveToFile(const QString& file_name) const {
    TMemoryStream stream;
    SaveToStream(stream);
    if (const auto failure = ReplaceFile(file_name, stream.Bytes()))
        throw EWriteError(u"The picture can't be saved in %1: %2"_tr.arg(file_name, *failure));
}

// --- As a property

void TGraphic::ReadData(TStream& stream) {
    TMemoryStream data(stream.ReadBytes(stream.ReadNumber<std::int32_t>()));
    LoadFromStream(data);
}

void TGraphic::WriteData(TStream& stream) const {
    TMemoryStream data;
    SaveToStream(data);
    stream.WriteNumber(std::int32_t(data.Size()));
    stream.WriteBytes(data.Bytes());
}

void TGraphic::DefineProperties(ExtraEntries& entries) {
    const auto* const ancestor = dynamic_cast<const TGraphic*>(entries.Ancestor());
    entries.Binary(
        QStringLiteral("Data"), [this](TStream& stream) { ReadData(stream); },
        [this](TStream& stream) { WriteData(stream); }, ancestor ? !Equals(*ancestor) : !IsEmpty());
}

// --- Clipboard

void TGraphic::LoadFromClipboard(const QMimeData& data, const QString& format) {
    if (format != ClipboardPicture) {
        TMemoryStream stream(data.data(format));
        return LoadFromStream(stream);
    }
    const auto image = qvariant_cast<QImage>(data.imageData());
    if (image.isNull())
        throw EInvalidGraphic(u"There is no picture on the clipboard"_tr);
    Assign(TBitmap(image));
}

void TGraphic::SaveToClipboard(QMimeData& data) const {
    if (IsEmpty())
        return;
    data.setImageData(ToImage());
    const PictureFormat* const own = PictureFormats::ByClass(Class());
    if (!own || own->ClipboardFormat.isEmpty() || own->ClipboardFormat == ClipboardPicture)
        return;
    TMemoryStream stream;
    SaveToStream(stream);
    data.setData(own->ClipboardFormat, stream.Bytes());
}

// --- As pixels

QImage TGraphic::ToImage() const {
    QImage image(Width(), Height(), QImage::Format_RGB32);
    image.fill(Qt::white);
    TCanvas canvas(image);
    Draw(canvas, {0, 0, Width(), Height()});
    return image;
}

void TGraphic::AssignTo(TPersistent& target) const {
    if (auto* const bitmap = dynamic_cast<TBitmap*>(&target))
        bitmap->Assign(TBitmap(ToImage()));
    else
        TPersistent::AssignTo(target);
}

}  // namespace kwv

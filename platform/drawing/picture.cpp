// The registered kinds of pictures, and what holds one of them.
#include "platform/base/stream.h"
#include "platform/drawing/bitmap.h"
#include "platform/drawing/metafile.h"
#include "platform/drawing/qt_graphics.h"
#include "platform/objects/class_info.h"
#include "platform/objects/object_text.h"

#include <QFileInfo>

namespace kwv {

namespace {

std::vector<PictureFormat>& Formats() {
    static std::vector<PictureFormat> formats = {
        {u"bmp"_s, u"Bitmaps"_s, &TBitmap::Info(), ClipboardPicture},
        {u"ico"_s, u"Icons"_s, &TIcon::Info(), {}},
        {u"emf"_s, u"Enhanced Metafiles"_s, &TMetafile::Info(), u"image/x-emf"_s},
        {u"wmf"_s, u"Metafiles"_s, &TMetafile::Info(), u"image/x-wmf"_s},
        {u"jpg"_s, u"JPEG Image Files"_s, &TJPEGImage::Info(), u"image/jpeg"_s},
        {u"jpeg"_s, u"JPEG Image Files"_s, &TJPEGImage::Info(), u"image/jpeg"_s},
    };
    return formats;
}

template <class Test>
const PictureFormat* LastOf(Test test) {
    const auto& formats = Formats();
    const auto found = std::find_if(formats.rbegin(), formats.rend(), test);
    return found == formats.rend() ? nullptr : &*found;
}

// Null when the file begins like none of the registered kinds.
const ClassInfo* ClassByContent(const QString& file_name) {
    constexpr int Beginning = 1024;
    QFile file(file_name);
    const bool is_open = file.open(QIODevice::ReadOnly);
    const ClassInfo& found = ClassOfPictureFile(is_open ? file.read(Beginning) : QByteArray());
    return &found == &TMetafile::Info() ? nullptr : &found;
}

}  // namespace

std::unique_ptr<TGraphic> NewGraphic(const ClassInfo& graphic_class) {
    std::unique_ptr<TPersistent> made(graphic_class.Create() ? graphic_class.Create()(nullptr) : nullptr);
    auto* const graphic = dynamic_cast<TGraphic*>(made.get());
    if (!graphic)
        throw EInvalidGraphic(u"%1 is no class of pictures"_tr.arg(graphic_class.Name()));
    made.release();
    return std::unique_ptr<TGraphic>(graphic);
}

// --- The registry

void PictureFormats::Register(const PictureFormat& format) { Formats().push_back(format); }

void PictureFormats::Unregister(const ClassInfo& graphic_class) {
    std::erase_if(Formats(), [&](const PictureFormat& format) { return format.Class == &graphic_class; });
}

const std::vector<PictureFormat>& PictureFormats::All() { return Formats(); }

const PictureFormat* PictureFormats::ByExtension(const QString& extension) {
    return LastOf([&](const PictureFormat& format) {
        return !extension.isEmpty() && format.Extension.compare(extension, Qt::CaseInsensitive) == 0;
    });
}

const PictureFormat* PictureFormats::ByClass(const ClassInfo& graphic_class) {
    const auto& formats = Formats();
    const auto found = std::find_if(formats.begin(), formats.end(), [&](const PictureFormat& format) {
        return graphic_class.InheritsFrom(*format.Class);
    });
    return found == formats.end() ? nullptr : &*found;
}

const PictureFormat* PictureFormats::OnClipboard(const QMimeData& data) {
    return LastOf([&](const PictureFormat& format) {
        return !format.ClipboardFormat.isEmpty() && data.hasFormat(format.ClipboardFormat);
    });
}

QString PictureFormats::FileFilter(const ClassInfo* graphic_class) {
    QStringList patterns, filters;
    for (const PictureFormat& format : Formats()) {
        if (format.Extension.isEmpty() || (graphic_class && !format.Class->InheritsFrom(*graphic_class)))
            continue;
        const QString pattern = QStringLiteral("*.") + format.Extension;
        patterns.append(pattern);
        filters.append(QStringLiteral("%1 (%2)|%2").arg(TranslateLibraryText(format.Description), pattern));
    }
    if (patterns.size() > 1)
        filters.prepend(QStringLiteral("%1 (%2)|%2").arg(u"All"_tr, patterns.join(u';')));
    return filters.join(u'|');
}

// --- One picture

const ClassInfo& TPicture::Info() {
    static const ClassInfo info = Describe<TPicture>("TPicture", TPersistent::Info());
    return info;
}

void TPicture::SetGraphic(std::unique_ptr<TGraphic> graphic) {
    graphic_ = std::move(graphic);
    if (graphic_)
        graphic_->OnChange = [this](TPersistent&) { OnChange(*this); };
    OnChange(*this);
}

void TPicture::Assign(const TPersistent& source) {
    const auto* const picture = dynamic_cast<const TPicture*>(&source);
    const auto* const graphic = picture ? picture->Graphic() : dynamic_cast<const TGraphic*>(&source);
    if (!picture && !graphic)
        return TPersistent::Assign(source);
    std::unique_ptr<TGraphic> copy = graphic ? NewGraphic(graphic->Class()) : nullptr;
    if (copy)
        copy->Assign(*graphic);
    SetGraphic(std::move(copy));
}

void TPicture::LoadFromFile(const QString& file_name) {
    const QString extension = QFileInfo(file_name).suffix();
    const PictureFormat* const format = PictureFormats::ByExtension(extension);
    const ClassInfo* const by_content = ClassByContent(file_name);
    if (!format && !by_content)
        throw EInvalidGraphic(u"Unknown picture file extension (.%1)"_tr.arg(extension));
    std::unique_ptr<TGraphic> graphic = NewGraphic(format ? *format->Class : *by_content);
    try {
        graphic->LoadFromFile(file_name);
    } catch (const std::exception&) {
        if (!by_content || by_content == &graphic->Class())
            throw;
        graphic = NewGraphic(*by_content);
        graphic->LoadFromFile(file_name);
    }
    SetGraphic(std::move(graphic));
}

void TPicture::SaveToFile(const QString& file_name) const {
    if (graphic_)
        graphic_->SaveToFile(file_name);
}

void TPicture::LoadFromClipboard(const QMimeData& data) {
    const PictureFormat* const format = PictureFormats::OnClipboard(data);
    if (!format)
        throw EInvalidGraphic(u"There is no picture on the clipboard"_tr);
    auto graphic = NewGraphic(*format->Class);
    graphic->LoadFromClipboard(data, format->ClipboardFormat);
    SetGraphic(std::move(graphic));
}

void TPicture::SaveToClipboard(QMimeData& data) const {
    if (graphic_)
        graphic_->SaveToClipboard(data);
}

// The name of the class, with its length in front, and then what the graphic itself stores.
void TPicture::ReadData(TStream& stream) {
    const QString name = QString::fromLatin1(stream.ReadBytes(stream.ReadNumber<std::uint8_t>()));
    if (name.isEmpty())
        return SetGraphic(nullptr);
    const PictureFormat* const format = LastOf([&](const PictureFormat& one) { return one.Class->Name() == name; });
    if (!format)
        throw EInvalidGraphic(u"There is no class of pictures named %1"_tr.arg(name));
    auto graphic = NewGraphic(*format->Class);
    graphic->ReadData(stream);
    SetGraphic(std::move(graphic));
}

void TPicture::WriteData(TStream& stream) const {
    const QByteArray name = graphic_ ? graphic_->Class().Name().toLatin1() : QByteArray();
    stream.WriteNumber(std::uint8_t(name.size()));
    stream.WriteBytes(name);
    if (graphic_)
        graphic_->WriteData(stream);
}

void TPicture::DefineProperties(ExtraEntries& entries) {
    const auto* const ancestor = dynamic_cast<const TPicture*>(entries.Ancestor());
    const TGraphic* const inherited = ancestor ? ancestor->Graphic() : nullptr;
    const bool is_inherited = graphic_ && inherited ? graphic_->Equals(*inherited) : !graphic_ && !inherited;
    entries.Binary(
        QStringLiteral("Data"), [this](TStream& stream) { ReadData(stream); },
        [this](TStream& stream) { WriteData(stream); }, !is_inherited);
}

}  // namespace kwv

// Pictures of any kind: loaded, saved, drawn, copied through the clipboard.
#pragma once

#include "platform/drawing/canvas.h"
#include "platform/objects/persistent.h"

#include <QMimeData>

namespace kwv {

class TStream;

class TGraphic : public TPersistent {
public:
    TGraphic() = default;
    TGraphic(const TGraphic&) = delete;
    TGraphic& operator=(const TGraphic&) = delete;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    virtual bool IsEmpty() const = 0;
    virtual int Width() const = 0;
    virtual int Height() const = 0;
    virtual void Draw(TCanvas& canvas, const TRect& rect) const = 0;
    virtual bool IsTransparent() const { return transparent_; }
    void SetTransparent(bool value);
    virtual bool Equals(const TGraphic& other) const;  // of the same class, and stored by the same bytes

    // What can't be decoded raises, and the old picture stays. An empty stream is an empty picture.
    virtual void LoadFromStream(TStream& stream) = 0;
    virtual void SaveToStream(TStream& stream) const = 0;
    void LoadFromFile(const QString& file_name);
    void SaveToFile(const QString& file_name) const;  // a file that is there is replaced by a whole one or stays

    // As a property of something else: the length, then what SaveToStream writes.
    virtual void ReadData(TStream& stream);
    virtual void WriteData(TStream& stream) const;
    void DefineProperties(ExtraEntries& entries) override;

    // The format is one that this class was registered with. What is copied is the picture and, if there is such a
    // format, its bytes.
    virtual void LoadFromClipboard(const QMimeData& data, const QString& format);
    virtual void SaveToClipboard(QMimeData& data) const;

    virtual QImage ToImage() const;  // drawn on white when it has no pixels of its own
    TNotifyEvent OnChange;

protected:
    virtual void Changed() { OnChange(*this); }
    void AssignTo(TPersistent& target) const override;  // into any bitmap

    bool transparent_ = false;
};

// An empty one of a class that can be made.
std::unique_ptr<TGraphic> NewGraphic(const ClassInfo& graphic_class);

// Which class reads which files and which clipboard format.
struct PictureFormat {
    QString Extension;    // "png"; "" for none
    QString Description;  // "Portable Network Graphics"
    const ClassInfo* Class = nullptr;
    QString ClipboardFormat;  // a MIME type; "" for none
};

// The clipboard's own pictures, whatever program they come from.
constexpr QLatin1String ClipboardPicture("application/x-qt-image");

// Bitmaps, icons, metafiles and JPEG are always there. Of several that fit, the one registered last counts.
class PictureFormats {
public:
    static void Register(const PictureFormat& format);
    static void Unregister(const ClassInfo& graphic_class);
    static const std::vector<PictureFormat>& All();
    static const PictureFormat* ByExtension(const QString& extension);    // ignoring case
    static const PictureFormat* ByClass(const ClassInfo& graphic_class);  // the one registered first
    static const PictureFormat* OnClipboard(const QMimeData& data);
    // For file dialogs: "All (*.png;*.bmp)|*.png;*.bmp|…", of one class or of all.
    static QString FileFilter(const ClassInfo* graphic_class = nullptr);
};

// Holds one picture of any registered kind.
class TPicture : public TPersistent {
public:
    TPicture() = default;
    TPicture(const TPicture&) = delete;
    TPicture& operator=(const TPicture&) = delete;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    TGraphic* Graphic() const { return graphic_.get(); }
    void SetGraphic(std::unique_ptr<TGraphic> graphic);
    void Assign(const TPersistent& source) override;  // another picture, or a graphic, which is copied
    bool IsEmpty() const { return !graphic_ || graphic_->IsEmpty(); }
    int Width() const { return graphic_ ? graphic_->Width() : 0; }
    int Height() const { return graphic_ ? graphic_->Height() : 0; }
    void LoadFromFile(const QString& file_name);  // the class goes by the extension
    void SaveToFile(const QString& file_name) const;
    void LoadFromClipboard(const QMimeData& data);
    void SaveToClipboard(QMimeData& data) const;
    void DefineProperties(ExtraEntries& entries) override;
    TNotifyEvent OnChange;

private:
    void ReadData(TStream& stream);
    void WriteData(TStream& stream) const;

    std::unique_ptr<TGraphic> graphic_;
};

}  // namespace kwv

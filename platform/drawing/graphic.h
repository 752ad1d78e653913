// Pictures of any kind: loaded, saved, drawn, copied through the clipboard.
#pragma once

#include "platform/drawing/canvas.h"
#include "platform/objects/persistent.h"

#include <QMimeData>

class TStream;

class TGraphic : public TPersistent {
public:
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    virtual bool IsEmpty() const = 0;
    virtual int Width() const = 0;
    virtual int Height() const = 0;
    virtual void Draw(TCanvas& canvas, const TRect& rect) const = 0;
    virtual bool IsTransparent() const { return false; }

    // What can't be decoded raises, and the old picture stays.
    virtual void LoadFromStream(TStream& stream) = 0;
    virtual void SaveToStream(TStream& stream) const = 0;
    void LoadFromFile(const QString& file_name);
    void SaveToFile(const QString& file_name) const;

    virtual void LoadFromClipboard(const QMimeData& data, const QString& format);
    virtual void SaveToClipboard(QMimeData& data) const;

    virtual QImage ToImage() const;      // drawn on white when it has no pixels of its own
    TNotifyEvent OnChange;

protected:
    void Changed() { Notify(OnChange, *this); }
};

// Which class reads which files and which clipboard format.
struct PictureFormat {
    QString Extension;                   // "png"
    QString Description;                 // "Portable Network Graphics"
    const ClassInfo* Class = nullptr;
    QString ClipboardFormat;             // a MIME type; "" for none
};

class PictureFormats {
public:
    static void Register(const PictureFormat& format);
    static void Unregister(const ClassInfo& graphic_class);
    static const std::vector<PictureFormat>& All();
    static const PictureFormat* ByExtension(const QString& extension);
    static QString FileFilter();         // for file dialogs: "All (*.png;*.bmp)|*.png;*.bmp|…"
};

// Holds one picture of any registered kind.
class TPicture : public TPersistent {
public:
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    TGraphic* Graphic() const { return graphic_.get(); }
    void SetGraphic(std::unique_ptr<TGraphic> graphic);
    void Assign(const TPersistent& source) override;
    bool IsEmpty() const { return !graphic_ || graphic_->IsEmpty(); }
    int Width() const { return graphic_ ? graphic_->Width() : 0; }
    int Height() const { return graphic_ ? graphic_->Height() : 0; }
    void LoadFromFile(const QString& file_name);
    void SaveToFile(const QString& file_name) const;
    void DefineProperties(ExtraEntries& entries) override;
    TNotifyEvent OnChange;

private:
    std::unique_ptr<TGraphic> graphic_;
};

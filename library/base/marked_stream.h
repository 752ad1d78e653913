// Stored blocks begin with a marker of six bytes that tells how texts stand in them: "QKAFMT" in the 8-bit code page,
// "QKUFMT" in UTF-16. Blocks from before there were markers have none and hold 8-bit texts.
#pragma once

#include "platform/base/stream.h"

#include <functional>

namespace kwv {

bool ReadStreamFormatMarker(TStream& stream);  // true: UTF-16. What is no marker stays unread
void WriteStreamFormatMarker(TStream& stream, bool is_unicode = false);

// A length of 32 bits, in bytes or in UTF-16 units, and the text.
QByteArray ReadStreamAnsiText(TStream& stream);
void WriteStreamAnsiText(TStream& stream, const QByteArray& text);
QString ReadStreamWideText(TStream& stream);
void WriteStreamWideText(TStream& stream, const QString& text);

// A block in another stream, read and written at that stream's position.
class TqkStream : public TStream {
public:
    explicit TqkStream(TStream& stream) : TqkStream(stream, ReadStreamFormatMarker(stream)) {}
    TqkStream(TStream& stream, bool is_unicode) : stream_(stream), is_unicode_(is_unicode) {}

    bool IsUnicode() const { return is_unicode_; }

    QString ReadText();
    void WriteText(const QString& text);  // ETextDoesNotFit, only among 8-bit texts

    std::int64_t Read(void* buffer, std::int64_t count) override { return stream_.Read(buffer, count); }
    std::int64_t Write(const void* buffer, std::int64_t count) override { return stream_.Write(buffer, count); }
    std::int64_t Position() const override { return stream_.Position(); }
    void SetPosition(std::int64_t position) override { stream_.SetPosition(position); }
    std::int64_t Size() const override { return stream_.Size(); }
    void SetSize(std::int64_t size) override { stream_.SetSize(size); }

private:
    TStream& stream_;
    bool is_unicode_;
};

class ETextDoesNotFit : public EWriteError {
public:
    using EWriteError::EWriteError;
};

// Writes a block with its marker: 8-bit texts, or UTF-16 as soon as one of them has a character outside the code page.
// Then write is called a second time.
void WriteMarkedBlock(TStream& stream, const std::function<void(TqkStream& block)>& write);

}  // namespace kwv

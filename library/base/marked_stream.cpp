#include "library/base/marked_stream.h"

#include "platform/values/code_page.h"

namespace kwv {

namespace {

constexpr const char* WideMarker = "QKUFMT";
constexpr const char* AnsiMarker = "QKAFMT";
constexpr int MarkerSize = 6;

QByteArray MarkedBlock(const std::function<void(TqkStream& block)>& write, bool is_unicode) {
    TMemoryStream bytes;
    WriteStreamFormatMarker(bytes, is_unicode);
    TqkStream block(bytes, is_unicode);
    write(block);
    return bytes.Bytes();
}

}  // namespace

bool ReadStreamFormatMarker(TStream& stream) {
    if (stream.Left() < MarkerSize)
        return false;
    const std::int64_t start = stream.Position();
    const QByteArray marker = stream.ReadBytes(MarkerSize);
    if (marker != WideMarker && marker != AnsiMarker)
        stream.SetPosition(start);
    return marker == WideMarker;
}

void WriteStreamFormatMarker(TStream& stream, bool is_unicode) {
    stream.WriteBytes(is_unicode ? WideMarker : AnsiMarker);
}

QByteArray ReadStreamAnsiText(TStream& stream) { return stream.ReadBytes(stream.ReadNumber<std::int32_t>()); }

void WriteStreamAnsiText(TStream& stream, const QByteArray& text) {
    stream.WriteNumber(std::int32_t(text.size()));
    stream.WriteBytes(text);
}

QString ReadStreamWideText(TStream& stream) {
    const std::int64_t length = stream.ReadNumber<std::int32_t>();
    const std::int64_t bytes = length * std::int64_t(sizeof(QChar));
    if (length < 0 || bytes > stream.Left())
        throw EReadError();
    QString text(length, Qt::Uninitialized);
    stream.ReadBuffer(text.data(), bytes);
    return text;
}

void WriteStreamWideText(TStream& stream, const QString& text) {
    stream.WriteNumber(std::int32_t(text.size()));
    stream.WriteBuffer(text.constData(), text.size() * std::int64_t(sizeof(QChar)));
}

QString TqkStream::ReadText() {
    return is_unicode_ ? ReadStreamWideText(*this) : FromCodePage(ReadStreamAnsiText(*this));
}

void TqkStream::WriteText(const QString& text) {
    if (is_unicode_)
        return WriteStreamWideText(*this, text);
    const auto bytes = ToCodePage(text);
    if (!bytes)
        throw ETextDoesNotFit(u"The code page lacks characters of \"%1\""_tr.arg(text));
    WriteStreamAnsiText(*this, *bytes);
}

void WriteMarkedBlock(TStream& stream, const std::function<void(TqkStream& block)>& write) {
    QByteArray block;
    try {
        block = MarkedBlock(write, false);
    } catch (const ETextDoesNotFit&) {
        block = MarkedBlock(write, true);
    }
    stream.WriteBytes(block);
}

}  // namespace kwv

// Reads and writes the head of a stream, texts and counts. It passes over a format marker that stands before them.
#pragma once

#include "library/base/marked_stream.h"

namespace kwv {

class TqvFiler {
public:
    explicit TqvFiler(TStream& stream) : Stream(stream), IsUnicode(ReadStreamFormatMarker(stream)) {}

    TStream& Stream;
    const bool IsUnicode;
};

class TqvReader : public TqvFiler {
public:
    using TqvFiler::TqvFiler;
    QByteArray ReadText() { return ReadStreamAnsiText(Stream); }
    std::int32_t ReadInt32() { return Stream.ReadNumber<std::int32_t>(); }
};

class TqvWriter : public TqvFiler {
public:
    using TqvFiler::TqvFiler;
    void WriteText(const QByteArray& text) { WriteStreamAnsiText(Stream, text); }
    void WriteInt32(std::int32_t number) { Stream.WriteNumber(number); }
};

}  // namespace kwv

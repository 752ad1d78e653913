#include "library/data/values/variant_stream.h"

#include "library/base/marked_stream.h"
#include "library/data/data_strings.h"
#include "library/data/values/extended_float.h"
#include "platform/values/code_page.h"

namespace kwv {

namespace {

using Kind = Variant::Kind;

enum Tag : std::uint8_t {
    TagNull = 0,
    TagArray = 1,
    TagInt8 = 2,
    TagInt16 = 3,
    TagInt32 = 4,
    TagDouble = 5,
    TagShortString = 6,
    TagFalse = 8,
    TagTrue = 9,
    TagLongString = 12,
    TagEmpty = 13,
    TagSingle = 15,
    TagCurrency = 16,
    TagDate = 17,
    TagWideString = 18,
    TagInt64 = 19,
};

constexpr int DeepestArray = 200;

[[noreturn]] void FailToRead() { throw EReadError(DataString("qvSDataReadError")); }
[[noreturn]] void FailToWrite() { throw EWriteError(DataString("qvSDataWriteError")); }

template <class Number>
void Write(TStream& stream, Tag tag, Number value) {
    stream.WriteNumber(std::uint8_t(tag));
    stream.WriteNumber(value);
}

void WriteInteger(TStream& stream, std::int64_t value) {
    if (std::in_range<std::int8_t>(value))
        Write(stream, TagInt8, std::int8_t(value));
    else if (std::in_range<std::int16_t>(value))
        Write(stream, TagInt16, std::int16_t(value));
    else if (std::in_range<std::int32_t>(value))
        Write(stream, TagInt32, std::int32_t(value));
    else
        Write(stream, TagInt64, value);
}

void WriteString(TStream& stream, const QByteArray& bytes) {
    if (std::in_range<std::uint8_t>(bytes.size()))
        Write(stream, TagShortString, std::uint8_t(bytes.size()));
    else
        Write(stream, TagLongString, std::int32_t(bytes.size()));
    stream.WriteBytes(bytes);
}

void WriteWideString(TStream& stream, const QString& text) {
    stream.WriteNumber(std::uint8_t(TagWideString));
    WriteStreamWideText(stream, text);
}

void WriteText(TStream& stream, const QString& text) {
    const auto bytes = ToCodePage(text);
    bytes ? WriteString(stream, *bytes) : WriteWideString(stream, text);
}

void WriteVariant(TStream& stream, const Variant& value, int depth) {
    switch (value.Type()) {
        case Kind::Empty: return stream.WriteNumber(std::uint8_t(TagEmpty));
        case Kind::Null: return stream.WriteNumber(std::uint8_t(TagNull));
        case Kind::Boolean: return stream.WriteNumber(std::uint8_t(value.ToBool() ? TagTrue : TagFalse));
        case Kind::Single: return Write(stream, TagSingle, float(value.ToDouble()));
        case Kind::Double:
            stream.WriteNumber(std::uint8_t(TagDouble));
            return WriteStreamExtended(stream, value.ToDouble());
        case Kind::Currency: return Write(stream, TagCurrency, value.ToCurrency().TenThousandths);
        case Kind::Date:
        case Kind::TimeStamp: return Write(stream, TagDate, value.ToDate());
        case Kind::WideText: return WriteWideString(stream, value.ToString());
        case Kind::Bytes: return WriteString(stream, value.ToBytes());
        case Kind::Array:
            if (depth == DeepestArray)
                FailToWrite();
            stream.WriteNumber(std::uint8_t(TagArray));
            WriteInteger(stream, std::int64_t(value.ToArray().size()));
            for (const Variant& item : value.ToArray())
                WriteVariant(stream, item, depth + 1);
            return;
        default: return value.IsInteger() ? WriteInteger(stream, value.ToInt64()) : WriteText(stream, value.ToString());
    }
}

std::int64_t ReadCount(TStream& stream) {
    std::int64_t count = -1;
    switch (stream.ReadNumber<std::uint8_t>()) {
        case TagInt8: count = stream.ReadNumber<std::int8_t>(); break;
        case TagInt16: count = stream.ReadNumber<std::int16_t>(); break;
        case TagInt32: count = stream.ReadNumber<std::int32_t>(); break;
        case TagInt64: count = stream.ReadNumber<std::int64_t>(); break;
        default: break;
    }
    if (count < 0 || count > stream.Left())  // each item takes a byte at least
        FailToRead();
    return count;
}

Variant ReadVariant(TStream& stream, int depth) {
    switch (stream.ReadNumber<std::uint8_t>()) {
        case TagNull: return Variant::Null();
        case TagEmpty: return {};
        case TagFalse: return false;
        case TagTrue: return true;
        case TagInt8: return stream.ReadNumber<std::int8_t>();
        case TagInt16: return stream.ReadNumber<std::int16_t>();
        case TagInt32: return stream.ReadNumber<std::int32_t>();
        case TagInt64: return stream.ReadNumber<std::int64_t>();
        case TagSingle: return stream.ReadNumber<float>();
        case TagDouble: return ReadStreamExtended(stream);
        case TagCurrency: return Currency{stream.ReadNumber<std::int64_t>()};
        case TagDate: return DateValue{stream.ReadNumber<double>()};
        case TagShortString: return TextOrBytes(stream.ReadBytes(stream.ReadNumber<std::uint8_t>()));
        case TagLongString: return TextOrBytes(ReadStreamAnsiText(stream));
        case TagWideString: return ReadStreamWideText(stream);
        case TagArray: {
            if (depth == DeepestArray)
                FailToRead();
            Variant::Array items;
            for (std::int64_t left = ReadCount(stream); left > 0; --left)
                items.push_back(ReadVariant(stream, depth + 1));
            return items;
        }
        default: FailToRead();
    }
}

}  // namespace

void SaveVariantToStream(TStream& stream, const Variant& value) {
    try {
        WriteVariant(stream, value, 0);
    } catch (const EVariantError&) {  // an object, or a date that is none
        FailToWrite();
    }
}

Variant LoadVariantFromStream(TStream& stream) { return ReadVariant(stream, 0); }

// The first bytes of a photograph tell already that it is no text, and to convert all of them takes long.
Variant TextOrBytes(const QByteArray& stored) {
    constexpr int Beginning = 1024;
    if (stored.size() > Beginning) {
        const auto beginning = ToCodePage(FromCodePage(stored.first(Beginning)));
        if (!beginning || !stored.startsWith(*beginning))
            return Variant::Bytes(stored);
    }
    const QString text = FromCodePage(stored);
    return ToCodePage(text) == stored ? Variant::Text(text) : Variant::Bytes(stored);
}

}  // namespace kwv

#include "platform/values/code_page.h"

#include <QStringDecoder>
#include <QStringEncoder>
#include <algorithm>

namespace kwv {

namespace {

QByteArray NameOf(int code_page) {
    return "windows-" + QByteArray::number(code_page == 0 ? SystemCodePage : code_page);
}

// ASCII is the same in every code page, and opening a converter takes longer than such a text.
bool IsAscii(const auto& text) {
    return std::all_of(text.begin(), text.end(), [](auto unit) { return QChar(unit).unicode() < 0x80; });
}

struct CharsetRow {
    int Charset;
    int CodePage;
};

// clang-format off
constexpr CharsetRow Charsets[] = {
    {128, 932},  {129, 949},  {130, 949},  {134, 936},  {136, 950}, {161, 1253}, {162, 1254},
    {177, 1255}, {178, 1256}, {186, 1257}, {204, 1251}, {222, 874}, {238, 1250},
};
// clang-format on

}  // namespace

QString FromCodePage(const QByteArray& bytes, int code_page) {
    if (IsAscii(bytes))
        return QString::fromLatin1(bytes);
    QStringDecoder decoder(NameOf(code_page).constData());
    return decoder(bytes);
}

std::optional<QByteArray> ToCodePage(const QString& text, int code_page) {
    if (IsAscii(text))
        return text.toLatin1();
    QStringEncoder encoder(NameOf(code_page).constData());
    const QByteArray bytes = encoder(text);
    return encoder.hasError() ? std::nullopt : std::optional(bytes);
}

int CodePageOfCharset(int charset) {
    for (const CharsetRow& row : Charsets)
        if (row.Charset == charset)
            return row.CodePage;
    return 0;
}

}  // namespace kwv

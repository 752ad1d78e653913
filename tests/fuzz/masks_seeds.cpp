// Writes masks of both kinds, each with keys for it, into a folder, for the fuzzer to begin with.
#include "platform/base/stream.h"

#include <QDir>

using namespace kwv;

int main(int count, char** arguments) {
    const QDir folder(QString::fromLocal8Bit(count > 1 ? arguments[1] : "seeds"));
    if (!folder.mkpath(QStringLiteral(".")))
        return 1;
    // clang-format off
    constexpr struct {
        const char *Mask, *Keys;
    } seeds[] = {
        {"!(999) 000-0000;0;*",             "\2" "5551234\4\x10\x10\5\10" "987"},
        {">LL<l<>\\Ac#/:C",                 "abC𠮷+中\6\5"},
        {R"(\+7\d+)",                       "\3\4" "123\6" "4\7" "1\5"},
        {R"((\d\d-){1,3}'a b'\1?)",         "123456a\x10\x10" "7\2\1\5\10" "12-34"},
        {R"([一-龥]+|[^a-c\s]*\x41\p.{2,})", "中文\6" "dA.𠮷x\4\4"},
        {"(a?){9}a{9}(b|c{0})/:",           "aab\2\x11\4"},
    };
    // clang-format on
    int number = 0;
    for (const auto& [mask, keys] : seeds)
        TFileStream(folder.filePath(QString::number(++number)), TFileStream::Mode::Create)
            .WriteBytes(QByteArray(mask) + '\0' + keys);
    return 0;
}

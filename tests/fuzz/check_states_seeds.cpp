// Writes values of a check list in each format into a folder, for the fuzzer to begin with.
#include "platform/base/stream.h"

#include <QDir>

using namespace kwv;

int main(int count, char** arguments) {
    const QDir folder(QString::fromLocal8Bit(count > 1 ? arguments[1] : "seeds"));
    if (!folder.mkpath(QStringLiteral(".")))
        return 1;
    int number = 0;
    for (const char* const value : {"5:Green;3:Red", "4:绿色0:;5:a;1:b1:𠮷", "1,4;0,5", "-21", "120012"})
        TFileStream(folder.filePath(QString::number(++number)), TFileStream::Mode::Create).WriteBytes(value);
    return 0;
}

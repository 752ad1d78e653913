// Writes good filters of each version into a folder, for the fuzzer to begin with.
#include "tests/library/data/filter/filter_samples.h"

#include <QDir>

using namespace kwv;

int main(int count, char** arguments) {
    const QDir folder(QString::fromLocal8Bit(count > 1 ? arguments[1] : "seeds"));
    if (!folder.mkpath(QStringLiteral(".")))
        return 1;
    int number = 0;
    for (const QByteArray& filter : GoodFilters())
        TFileStream(folder.filePath(u"%1.flt"_s.arg(++number)), TFileStream::Mode::Create).WriteBytes(filter);
    return 0;
}

// Writes a good bitmap file of each kind into a folder, for the fuzzer to begin with.
#include "tests/platform/drawing/bitmap_samples.h"

#include <QDir>

using namespace kwv;

int main(int count, char** arguments) {
    const QDir folder(QString::fromLocal8Bit(count > 1 ? arguments[1] : "seeds"));
    if (!folder.mkpath(QStringLiteral(".")))
        return 1;
    for (const BitmapSample& sample : GoodBitmaps())
        TFileStream(folder.filePath(QLatin1String(sample.Name)), TFileStream::Mode::Create).WriteBytes(sample.File);
    return 0;
}

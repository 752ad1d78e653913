// Writes a few good GIFs into a folder, for the fuzzer to begin with.
#include "platform/base/stream.h"
#include "tests/imaging/gif/gif_samples.h"

#include <QDir>

using namespace kwv;

int main(int count, char** arguments) {
    const QDir folder(QString::fromLocal8Bit(count > 1 ? arguments[1] : "seeds"));
    if (!folder.mkpath(QStringLiteral(".")))
        return 1;
    for (const GifSample& sample : GoodGifs())
        TFileStream(folder.filePath(QLatin1String(sample.Name)), TFileStream::Mode::Create).WriteBytes(sample.File);
    return 0;
}

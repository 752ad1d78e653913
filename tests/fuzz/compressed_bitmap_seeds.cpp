// Writes good compressed bitmaps into a folder, for the fuzzer to begin with.
#include "library/foundation/drawing/compressed_data.h"
#include "tests/platform/drawing/bitmap_samples.h"

#include <QDir>

using namespace kwv;

int main(int count, char** arguments) {
    const QDir folder(QString::fromLocal8Bit(count > 1 ? arguments[1] : "seeds"));
    if (!folder.mkpath(QStringLiteral(".")))
        return 1;
    for (const BitmapSample& sample : GoodBitmaps()) {
        TFileStream strips(folder.filePath(u"%1 in strips"_s.arg(QLatin1String(sample.Name))),
                           TFileStream::Mode::Create);
        strips.WriteBytes(QByteArray::fromHex("494C010103000400040010001000") + QByteArray(14, '\xFF') + sample.File +
                          sample.File);
        TMemoryStream data;
        data.WriteNumber(std::int32_t(sample.File.size()));
        data.WriteBytes(sample.File);
        for (const int block_length : {1, 3, 4}) {
            TFileStream file(folder.filePath(u"%1 in blocks of %2"_s.arg(QLatin1String(sample.Name)).arg(block_length)),
                             TFileStream::Mode::Create);
            WriteCompressedData(file, data.Bytes(), block_length);
        }
    }
    return 0;
}

// Writes good records and values into a folder, for the fuzzer to begin with.
#include "library/data/values/variant_stream.h"
#include "tests/library/data/storage/sample_records.h"

#include <QDir>

using namespace kwv;

int main(int count, char** arguments) {
    const QDir folder(QString::fromLocal8Bit(count > 1 ? arguments[1] : "seeds"));
    if (!folder.mkpath(QStringLiteral(".")))
        return 1;
    const Variant values[] = {
        Variant::Null(),
        1,
        0.5,
        DateValue{45000.5},
        u"12",
        u"张三",
        u"😀",
        Variant::Bytes("\xFF\xD8"),
        Variant::Array{1, u"x", Variant::Array{true}},
    };
    int number = 0;
    for (const Variant& value : values) {
        SampleRecords records(2);
        records.Fill(0, value);
        records.Fill(1, 300);
        const QString name = folder.filePath(QString::number(++number));
        TFileStream(name + u".records"_s, TFileStream::Mode::Create).WriteBytes(records.Saved());
        TFileStream single(name + u".value"_s, TFileStream::Mode::Create);
        SaveVariantToStream(single, value);
    }
    return 0;
}

// Writes the records of small data controllers into a folder, for the fuzzer to begin with.
#include "tests/library/data/controller/stored_controller.h"

#include <QDir>

using namespace kwv;

int main(int count, char** arguments) {
    const QDir folder(QString::fromLocal8Bit(count > 1 ? arguments[1] : "seeds"));
    if (!folder.mkpath(QStringLiteral(".")))
        return 1;
    StoredController table{&TqvIntegerValueType, &TqvStringValueType, &TqvVariantValueType};
    for (const int records : {0, 1, 3}) {
        table.Fill(std::vector<std::vector<Variant>>(std::size_t(records), {7, u"张三 😀", Variant::Array{1, u"x"}}));
        TFileStream(folder.filePath(QString::number(records)), TFileStream::Mode::Create).WriteBytes(table.Stored());
    }
    return 0;
}

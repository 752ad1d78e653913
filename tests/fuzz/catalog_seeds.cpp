// Writes good message catalogs, and a list of appended files, into a folder for the fuzzer to begin with.
#include "platform/base/stream.h"
#include "tests/i18n/catalogs.h"

using namespace kwv;

int main(int count, char** arguments) {
    const QString folder = QString::fromLocal8Bit(count > 1 ? arguments[1] : "seeds");
    const Translations texts = {
        {"", "Content-Type: text/plain; charset=UTF-8\n"}, {"Close", "Schließen"}, {"Open", "Öffnen"}};
    WriteFile(folder + u"/little_endian"_s, CatalogFile(texts));
    WriteFile(folder + u"/big_endian"_s, CatalogFile(texts, true));
    WriteFile(folder + u"/no_text"_s, CatalogFile({}));
    TMemoryStream program(QByteArray(1, ' '));
    program.SetPosition(1);
    for (const std::int64_t number : {26, 3, 4})
        program.WriteNumber(number);
    program.WriteBytes("a");
    program.WriteNumber<std::int64_t>(0);
    WriteFile(folder + u"/appended"_s, program.Bytes());
}

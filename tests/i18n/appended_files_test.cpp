#include "i18n/appended_files.h"
#include "tests/i18n/catalogs.h"

#include <QTemporaryDir>
#include <gtest/gtest.h>

namespace kwv {

namespace {

struct Record {
    QByteArray Name;
    std::int64_t Offset;
    std::int64_t Size;
};

QByteArray ProgramWith(const std::vector<Record>& records) {
    TMemoryStream program(QByteArray("the program's code, and a catalog"));
    program.SetPosition(program.Size());
    for (const Record& record : records) {
        program.WriteNumber<std::int64_t>(program.Position() + 24 + record.Name.size());
        program.WriteNumber(record.Offset);
        program.WriteNumber(record.Size);
        program.WriteBytes(record.Name);
    }
    program.WriteNumber<std::int64_t>(0);
    return program.Bytes();
}
constexpr std::int64_t FirstRecord = 33;

TEST(AppendedFiles, StandForThoseOnDisk) {
    const QTemporaryDir folder;
    const QString program = folder.filePath(u"program"_s);
    WriteFile(program, ProgramWith({{"locale\\de\\LC_MESSAGES\\Default.mo ", 26, 7}, {"beyond", 26, 1000}}));
    const QString catalog = CatalogPath(folder.path(), u"de"_s), other = CatalogPath(folder.path(), u"fr"_s);
    WriteFile(catalog, "on disk");
    WriteFile(other, "other");

    const AppendedFiles files(folder.path(), program, FirstRecord);
    EXPECT_TRUE(files.Contains(catalog));
    EXPECT_EQ(files.Read(catalog), "catalog");
    EXPECT_FALSE(files.Contains(other));
    EXPECT_EQ(files.Read(other), "other");
    EXPECT_FALSE(files.Read(folder.filePath(u"beyond"_s)));

    const AppendedFiles none(folder.path(), program);
    EXPECT_EQ(none.Read(catalog), "on disk") << "the running program carries no files";
}

TEST(AppendedFiles, AreThoseBeforeTheFirstFault) {
    const auto names = [](const QByteArray& bytes) {
        TMemoryStream program(bytes);
        std::string all;
        for (const auto& [name, file] : ReadAppendedFiles(program, FirstRecord))
            all += name.toStdString() + ' ';
        return all;
    };
    const QByteArray whole = ProgramWith({{"a", 0, 1}, {"b", 0, 1}});
    EXPECT_EQ(names(whole), "a b ");
    EXPECT_EQ(names(ProgramWith({{"a", 0, 1}, {"A", 0, 1}, {"b", 0, 1}})), "a ");
    for (qsizetype size = 0; size < whole.size() - 8; ++size)
        EXPECT_EQ(names(whole.first(size)), size < FirstRecord + 25 ? "" : "a ") << size;
    for (const char* next : {"\x01\0\0\0\0\0\0\0", "\0\0\0\0\0\0\0\x80"}) {  // back, and below 0
        QByteArray damaged = whole;
        damaged.replace(FirstRecord + 25, 8, next, 8);
        EXPECT_EQ(names(damaged), "a ");
    }
}

}  // namespace

}  // namespace kwv

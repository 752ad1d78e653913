#include "platform/system/ini_file.h"

#include "platform/base/errors.h"

#include <QStringEncoder>
#include <QTemporaryDir>
#include <fcntl.h>
#include <gtest/gtest.h>
#include <sys/file.h>
#include <sys/wait.h>
#include <unistd.h>

namespace kwv {

namespace {

class IniFile : public ::testing::Test {
protected:
    void Write(const QByteArray& bytes) {
        QFile file(Path);
        file.open(QIODevice::WriteOnly);
        file.write(bytes);
    }
    QByteArray Bytes() {
        QFile file(Path);
        file.open(QIODevice::ReadOnly);
        return file.readAll();
    }

    QTemporaryDir Folder;
    QString Path = Folder.filePath(u"config.ini"_s);
};

TEST_F(IniFile, WhatOthersWroteStays) {
    Write(
        "; made by hand\r\n\r\n[Port Info]\r\n; the adapter\r\nby the window\r\ncom = com3\r\nlinks=ports\r\nempty=\r\n"
        "\r\n[Other]\r\nkey=1\r\nkey=2\r\n[slip\r\n=7\r\n; the last word\r\nno. 4711");
    TIniFile(Path).WriteString(u"port info"_s, u"COM"_s, u"COM4"_s);
    const QByteArray once = Bytes();
    EXPECT_EQ(once.simplified(), "; made by hand [Port Info] ; the adapter by the window COM=COM4 links=ports empty= "
                                 "[Other] key=1 key=2 [slip =7 ; the last word no. 4711");

    TIniFile(Path).WriteString(u"Port Info"_s, u"COM"_s, u"COM4"_s);
    EXPECT_EQ(Bytes(), once) << "blank lines don't grow";
}

TEST_F(IniFile, OnePairOfQuotesIsDropped) {
    Write("[S]\ndouble=\"ENG\"\nsingle = 'a b'\nodd=\"x'\n");
    const TIniFile file(Path);
    EXPECT_EQ(file.ReadString(u"S"_s, u"double"_s, {}), u"ENG"_s);
    EXPECT_EQ(file.ReadString(u"S"_s, u"single"_s, {}), u"a b"_s);
    EXPECT_EQ(file.ReadString(u"S"_s, u"odd"_s, {}), u"\"x'"_s);
}

TEST_F(IniFile, ValuesComeBackAsTheyWere) {
    const QString values[] = {u"中文"_s, u" blanks "_s, u"two\nlines"_s, u"\"quoted\""_s, u"a;b=[c]"_s, u""_s};
    for (const QString& value : values) {
        TIniFile(Path).WriteString(u"Section"_s, u"key"_s, value);
        EXPECT_EQ(TIniFile(Path).ReadString(u"SECTION"_s, u"KEY"_s, u"none"_s), value);
    }
    EXPECT_EQ(TIniFile(Path).ReadString(u"Section"_s, u"other"_s, u"none"_s), u"none");
}

TEST_F(IniFile, AFileInTheOldCodePageKeepsIt) {
    Write("[Port Info]\nname=\xD6\xD0\n");  // 中
    TIniFile file(Path);
    EXPECT_EQ(file.ReadString(u"Port Info"_s, u"name"_s, {}), u"中");
    file.WriteString(u"Port Info"_s, u"com"_s, u"com4"_s);
    EXPECT_EQ(Bytes().simplified(), "[Port Info] name=\xD6\xD0 com=com4");
    file.WriteString(u"Port Info"_s, u"sign"_s, u"😀"_s);
    EXPECT_EQ(TIniFile(Path).ReadString(u"Port Info"_s, u"name"_s, {}), u"中") << "now in UTF-8";
}

TEST_F(IniFile, AWideFileStaysWide) {
    Write(QStringEncoder(QStringConverter::Utf16LE, QStringConverter::Flag::WriteBom)(u"[a]\nb=中\n"_s));
    TIniFile file(Path);
    EXPECT_EQ(file.ReadString(u"a"_s, u"b"_s, {}), u"中");
    file.WriteString(u"a"_s, u"c"_s, u"1"_s);
    EXPECT_TRUE(Bytes().startsWith("\xFF\xFE"));
    EXPECT_EQ(TIniFile(Path).ReadString(u"a"_s, u"b"_s, {}), u"中");
}

TEST_F(IniFile, WhatStandsBehindAZeroIsntLost) {
    Write(QByteArray("[a]\nb=1\n") + QByteArray(2, '\0') + "\n[c]\nd=2\n");
    TIniFile(Path).WriteString(u"a"_s, u"b"_s, u"3"_s);
    EXPECT_EQ(TIniFile(Path).ReadString(u"c"_s, u"d"_s, {}), u"2");
}

TEST_F(IniFile, AValueThatWasCutOffEndsWithTheFile) {
    TIniFile(Path).WriteString(u"a"_s, u"b"_s, u"two\nlines"_s);
    Write(Bytes().first(Bytes().indexOf("es")));
    EXPECT_EQ(TIniFile(Path).ReadString(u"a"_s, u"b"_s, {}).trimmed(), u"two\nlin");
}

// Two are open at once, as in two windows or two copies of a program. Each saves; the last one wins only where both
// have changed the same value.
TEST_F(IniFile, SavingMakesOnlyTheOwnChanges) {
    const struct {
        const char *Case, *Before;
        std::function<void(TIniFile&)> First, Second;
        const char* After;
    } cases[] = {
        {"keys of one section", "[a]\nx=1\ny=1\n", [](TIniFile& file) { file.SetString(u"a"_s, u"x"_s, u"2"_s); },
         [](TIniFile& file) { file.SetString(u"a"_s, u"y"_s, u"3"_s); }, "[a] x=2 y=3"},
        {"the same key", "[a]\nx=1\n", [](TIniFile& file) { file.SetString(u"a"_s, u"x"_s, u"2"_s); },
         [](TIniFile& file) { file.SetString(u"a"_s, u"x"_s, u"3"_s); }, "[a] x=3"},
        {"a section that was written anew, as it was", "[a]\nx=1\n; of y\ny=1\n",
         [](TIniFile& file) { file.SetString(u"a"_s, u"x"_s, u"2"_s); },
         [](TIniFile& file) {
             file.DeleteSection(u"a"_s);
             file.SetString(u"a"_s, u"x"_s, u"1"_s);
             file.SetString(u"a"_s, u"y"_s, u"1"_s);
         },
         "[a] x=2 ; of y y=1"},
        {"a key between others", "[a]\nx=1\ny=1\n[b]\nz=1\n",
         [](TIniFile& file) { file.SetString(u"a"_s, u"new"_s, u"2"_s); },
         [](TIniFile& file) {
             file.DeleteSection(u"a"_s);
             for (const QString& key : {u"x"_s, u"between"_s, u"y"_s})
                 file.SetString(u"a"_s, key, u"1"_s);
         },
         "[a] new=2 x=1 between=1 y=1 [b] z=1"},
        {"deleted sections", "[a]\nx=1\n[b]\nx=1\n[c]\nx=1\n", [](TIniFile& file) { file.DeleteSection(u"a"_s); },
         [](TIniFile& file) { file.DeleteSection(u"b"_s); }, "[c] x=1"},
        {"a first file", "", [](TIniFile& file) { file.SetString(u"a"_s, u"x"_s, u""_s); },
         [](TIniFile& file) { file.SetString(u"b"_s, u"x"_s, u"1"_s); }, "[a] x= [b] x=1"},
        {"a file that has gone", "[a]\nx=1\n", [&](TIniFile&) { QFile::remove(Path); },
         [](TIniFile& file) { file.SetString(u"b"_s, u"x"_s, u"1"_s); }, "[a] x=1 [b] x=1"},
    };
    for (const auto& test : cases) {
        Write(test.Before);
        TIniFile first(Path), second(Path);
        test.First(first);
        if (QFile::exists(Path))
            first.Save();
        test.Second(second);
        second.Save();
        EXPECT_EQ(Bytes().simplified(), test.After) << test.Case;
        EXPECT_EQ(second.Sections(), TIniFile(Path).Sections()) << test.Case;
    }
}

TEST_F(IniFile, ThreeProgramsThatSaveAtOnceLoseNothing) {
    constexpr int Saves = 30;
    std::vector<pid_t> programs;
    for (const QString& section : {u"a"_s, u"b"_s, u"c"_s}) {
        programs.push_back(fork());
        if (programs.back() != 0)
            continue;
        TIniFile file(Path);
        for (int save = 0; save < Saves; ++save)
            file.WriteString(section, QString::number(save), section);
        _exit(0);
    }
    for (const pid_t program : programs)
        waitpid(program, nullptr, 0);
    const TIniFile file(Path);
    for (const QString& section : {u"a"_s, u"b"_s, u"c"_s})
        EXPECT_EQ(file.Keys(section).size(), Saves) << section.toStdString();
}

TEST_F(IniFile, IsSavedWhileSomebodyLocksTheFolder) {
    const int folder = open(Folder.path().toLocal8Bit().constData(), O_RDONLY);
    ASSERT_EQ(flock(folder, LOCK_EX), 0);
    TIniFile(Path).WriteString(u"a"_s, u"b"_s, u"c"_s);
    close(folder);
    EXPECT_EQ(TIniFile(Path).ReadString(u"a"_s, u"b"_s, {}), "c");
}

TEST_F(IniFile, AFailedReadIsReported) {
    TIniFile folder(Folder.path());
    EXPECT_THROW(folder.Sections(), Exception);
    EXPECT_THROW(folder.Save(), Exception);
    EXPECT_THROW(TIniFile(u"/proc/self/mem"_s).Sections(), Exception) << "it can be opened";
    const QString closed = Folder.filePath(u"closed"_s);
    QFile::link(closed, closed);
    EXPECT_THROW(TIniFile(closed + u"/config.ini"_s).Sections(), Exception) << "nobody knows whether it is there";
}

TEST_F(IniFile, AFailedWriteIsReported) {
    TIniFile file(Folder.filePath(u"missing/config.ini"_s));
    EXPECT_THROW(file.WriteString(u"a"_s, u"b"_s, u"c"_s), Exception);
    for (const QString& value : {u"value"_s, u""_s})
        EXPECT_THROW(TIniFile(Path).WriteString(u"two\nlines"_s, u"key"_s, value), Exception);
}

}  // namespace

}  // namespace kwv

#include "platform/system/ini_file.h"

#include "platform/base/errors.h"

#include <QTemporaryDir>
#include <gtest/gtest.h>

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
    QString Path = Folder.filePath(u"config.ini"_qs);
};

TEST_F(IniFile, WhatOthersWroteStays) {
    Write("; made by hand\r\n\r\n[Port Info]\r\n; the adapter\r\ncom = com3\r\nlinks=ports\r\nempty=\r\n\r\n"
          "[Other]\r\nkey=1\r\nkey=2\r\n; the last word\r\n");
    TIniFile(Path).WriteString(u"port info"_qs, u"COM"_qs, u"COM4"_qs);
    const QByteArray once = Bytes();
    EXPECT_EQ(once.simplified(), "; made by hand [Port Info] ; the adapter COM=COM4 links=ports empty= "
                                 "[Other] key=1 key=2 ; the last word");

    TIniFile(Path).WriteString(u"Port Info"_qs, u"COM"_qs, u"COM4"_qs);
    EXPECT_EQ(Bytes(), once) << "blank lines don't grow";
}

TEST_F(IniFile, OnePairOfQuotesIsDropped) {
    Write("[S]\ndouble=\"ENG\"\nsingle = 'a b'\nodd=\"x'\n");
    const TIniFile file(Path);
    EXPECT_EQ(file.ReadString(u"S"_qs, u"double"_qs, {}), u"ENG"_qs);
    EXPECT_EQ(file.ReadString(u"S"_qs, u"single"_qs, {}), u"a b"_qs);
    EXPECT_EQ(file.ReadString(u"S"_qs, u"odd"_qs, {}), u"\"x'"_qs);
}

TEST_F(IniFile, ValuesComeBackAsTheyWere) {
    const QString values[] = {u"中文"_qs, u" blanks "_qs, u"two\nlines"_qs, u"\"quoted\""_qs, u"a;b=[c]"_qs, u""_qs};
    for (const QString& value : values) {
        TIniFile(Path).WriteString(u"Section"_qs, u"key"_qs, value);
        EXPECT_EQ(TIniFile(Path).ReadString(u"SECTION"_qs, u"KEY"_qs, u"none"_qs), value);
    }
    EXPECT_EQ(TIniFile(Path).ReadString(u"Section"_qs, u"other"_qs, u"none"_qs), u"none");
}

TEST_F(IniFile, AFileInTheOldCodePageKeepsIt) {
    Write("[Port Info]\nname=\xD6\xD0\n");  // 中
    TIniFile file(Path);
    EXPECT_EQ(file.ReadString(u"Port Info"_qs, u"name"_qs, {}), u"中");
    file.WriteString(u"Port Info"_qs, u"com"_qs, u"com4"_qs);
    EXPECT_EQ(Bytes().simplified(), "[Port Info] name=\xD6\xD0 com=com4");
    file.WriteString(u"Port Info"_qs, u"sign"_qs, u"😀"_qs);
    EXPECT_EQ(TIniFile(Path).ReadString(u"Port Info"_qs, u"name"_qs, {}), u"中") << "now in UTF-8";
}

TEST_F(IniFile, AWideFileStaysWide) {
    Write(QStringEncoder(QStringConverter::Utf16LE, QStringConverter::Flag::WriteBom)(u"[a]\nb=中\n"_qs));
    TIniFile file(Path);
    EXPECT_EQ(file.ReadString(u"a"_qs, u"b"_qs, {}), u"中");
    file.WriteString(u"a"_qs, u"c"_qs, u"1"_qs);
    EXPECT_TRUE(Bytes().startsWith("\xFF\xFE"));
    EXPECT_EQ(TIniFile(Path).ReadString(u"a"_qs, u"b"_qs, {}), u"中");
}

TEST_F(IniFile, WhatStandsBehindAZeroIsntLost) {
    Write(QByteArray("[a]\nb=1\n") + QByteArray(2, '\0') + "\n[c]\nd=2\n");
    TIniFile(Path).WriteString(u"a"_qs, u"b"_qs, u"3"_qs);
    EXPECT_EQ(TIniFile(Path).ReadString(u"c"_qs, u"d"_qs, {}), u"2");
}

TEST_F(IniFile, AFailedReadIsReported) {
    EXPECT_THROW(TIniFile(Folder.path()), Exception);
    EXPECT_THROW(TIniFile(u"/proc/self/mem"_qs), Exception) << "it can be opened";
}

TEST_F(IniFile, AFailedWriteIsReported) {
    TIniFile file(Folder.filePath(u"missing/config.ini"_qs));
    EXPECT_THROW(file.WriteString(u"a"_qs, u"b"_qs, u"c"_qs), Exception);
    for (const QString& value : {u"value"_qs, u""_qs})
        EXPECT_THROW(TIniFile(Path).WriteString(u"two\nlines"_qs, u"key"_qs, value), Exception);
}

}  // namespace

}  // namespace kwv

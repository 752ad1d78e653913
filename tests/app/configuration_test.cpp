#include "app/configuration.h"

#include "app/globals.h"

#include <QFile>
#include <QTemporaryDir>
#include <gtest/gtest.h>

namespace kwv {

namespace {

TEST(Configuration, DefaultsWithoutAFile) {
    const QTemporaryDir folder;
    AppPath = folder.path() + u'/';
    LoadConfig(u"config.ini"_s);
    EXPECT_EQ(LanguageCode, u"CHN");
    EXPECT_EQ(PortStr, u"com3");
    EXPECT_EQ(UserInfo.PortNumber, 3);
    EXPECT_FALSE(QFile::exists(AppPath + u"config.ini"_s));
    EXPECT_TRUE(PortLinks.endsWith(u"/kwv/ports"));
}

TEST(Configuration, WhatTheDialogStoresHoldsAtTheNextStart) {
    const QTemporaryDir folder;
    AppPath = folder.path() + u'/';
    IniWriteString(u"config.ini"_s, u"Port Info"_s, u"com"_s, u"COM12"_s);
    IniWriteString(u"config.ini"_s, u"Port Info"_s, u"links"_s, u"names/of ports"_s);
    IniWriteString(u"config.ini"_s, u"Language Info"_s, u"language"_s, u"ENG"_s);
    LoadConfig(u"config.ini"_s);
    EXPECT_EQ(PortStr, u"COM12");
    EXPECT_EQ(UserInfo.PortNumber, 12);
    EXPECT_TRUE(IsEnglish());
    EXPECT_EQ(PortLinks, folder.filePath(u"names/of ports"_s));
    LanguageCode = u"CHN"_s;
}

TEST(Configuration, PortNumberStandsInCharactersFourToSix) {
    const std::pair<QString, int> cases[] = {
        {u"com7"_s, 7}, {u"COM15"_s, 15}, {u"com1234"_s, 123}, {u"COMX"_s, 0}, {u""_s, 0},
    };
    for (const auto& [name, number] : cases)
        EXPECT_EQ(PortNumberOf(name), number) << name.toStdString();
}

}  // namespace

}  // namespace kwv

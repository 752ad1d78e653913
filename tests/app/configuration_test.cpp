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
    LoadConfig(u"config.ini"_qs);
    EXPECT_EQ(LanguageCode, u"CHN");
    EXPECT_EQ(PortStr, u"com3");
    EXPECT_EQ(UserInfo.PortNumber, 3);
    EXPECT_FALSE(QFile::exists(AppPath + u"config.ini"_qs));
    EXPECT_TRUE(PortLinks.endsWith(u"/kwv/ports"));
}

TEST(Configuration, WhatTheDialogStoresHoldsAtTheNextStart) {
    const QTemporaryDir folder;
    AppPath = folder.path() + u'/';
    IniWriteString(u"config.ini"_qs, u"Port Info"_qs, u"com"_qs, u"COM12"_qs);
    IniWriteString(u"config.ini"_qs, u"Port Info"_qs, u"links"_qs, u"names/of ports"_qs);
    IniWriteString(u"config.ini"_qs, u"Language Info"_qs, u"language"_qs, u"ENG"_qs);
    LoadConfig(u"config.ini"_qs);
    EXPECT_EQ(PortStr, u"COM12");
    EXPECT_EQ(UserInfo.PortNumber, 12);
    EXPECT_TRUE(IsEnglish());
    EXPECT_EQ(PortLinks, folder.filePath(u"names/of ports"_qs));
    LanguageCode = u"CHN"_qs;
}

TEST(Configuration, PortNumberStandsInCharactersFourToSix) {
    const std::pair<QString, int> cases[] = {
        {u"com7"_qs, 7}, {u"COM15"_qs, 15}, {u"com1234"_qs, 123}, {u"COMX"_qs, 0}, {u""_qs, 0},
    };
    for (const auto& [name, number] : cases)
        EXPECT_EQ(PortNumberOf(name), number) << name.toStdString();
}

}  // namespace

}  // namespace kwv

#include "platform/base/errors.h"
#include "platform/system/settings_store.h"
#include "platform/values/formats.h"
#include "tests/support/own_registry.h"

#include <gtest/gtest.h>

namespace kwv {

namespace {

class SettingsStore : public ::testing::Test {
protected:
    ~SettingsStore() override { SetLocaleForTests({}); }

    const OwnRegistry Registry;
    QTemporaryDir Folder;
    QString Path = Folder.filePath(u"view.ini"_s);
};

template <class Store>
void KeepsTypesAndOrder(const std::function<Store()>& open) {
    const std::pair<QString, Variant> values[] = {
        {u"FilterMRUItem2"_s, u"Hex:"_s + QString(20'000, u'A')},
        {u"FilterMRUItem10"_s, u"two\nlines, 中文 "_s},
        {u"Note"_s, u"as in a memo\r\nas in a label\n\rand alone"_s},
        {u"FilterMRUItem0"_s, u""_s},
        {u"Parity.Check"_s, u"Yes"_s},
        {u"Width"_s, 64},
        {u"Large"_s, std::int64_t(-5'000'000'000)},
        {u"Visible"_s, true},
        {u"Code"_s, u"007"_s},
        {u"Zoom"_s, 1.25},
        {u"Third"_s, 1 / 3.0},
        {u"Price"_s, Decimal{"1234567890123456789.5"}},
        {u"Since"_s, DateValue{45356.75}},
        {u"Version"_s, u"1.5"_s},
        {u"Released"_s, u"2024-03-05T14:30:15.000"_s},
    };
    SetLocaleForTests(u"de_DE"_s);
    const QString key = u"Software\\KWV\\View"_s;
    Store written = open();
    written.OpenKey(key);
    EXPECT_TRUE(written.Names().isEmpty());
    QStringList names;
    for (const auto& [name, value] : values) {
        written.Write(name, value);
        names += name;
    }
    EXPECT_TRUE(open().Read(names.front()).IsEmpty()) << "nothing is kept before Save";
    written.Save();

    SetLocaleForTests(u"en_US"_s);
    Store read = open();
    EXPECT_TRUE(read.Names().isEmpty()) << "no key is open";
    read.OpenKey(key.toLower());
    EXPECT_EQ(read.Names(), names);
    for (const auto& [name, value] : values)
        EXPECT_TRUE(read.Read(name.toUpper()).IsSameAs(value)) << name.toStdString();
    EXPECT_EQ(read.Read(u"Missing"_s, 9600), Variant(9600));
    EXPECT_THROW(read.Read(u"Missing"_s).ToInt(), EVariantError);

    read.Clear();
    read.Write(u"Visible"_s, false);
    read.Write(u"Width"_s, 65);
    EXPECT_EQ(read.Names(), QStringList({u"Visible"_s, u"Width"_s}));
}

TEST_F(SettingsStore, ListsAndDeletesTheKeysBelowOne) {
    TIniStore store(Path);
    for (const char* const path : {"View", "View\\Qty", "Views\\Other", "view\\City\\Editor", "View\\qty\\Editor"}) {
        store.OpenKey(QString::fromLatin1(path));
        store.Write(u"Width"_s, 1);
    }
    store.OpenKey(u"View"_s);
    EXPECT_EQ(store.SubKeys(), QStringList({u"Qty"_s, u"City"_s}));

    store.DeleteKey();
    store.Save();
    EXPECT_EQ(TIniStore(Path).SubKeys(), QStringList(u"Views"_s));
}

TEST_F(SettingsStore, KeepsTypesAndOrder) {
    KeepsTypesAndOrder<TIniStore>([&] { return TIniStore(Path); });
    KeepsTypesAndOrder<TRegistryStore>([] { return TRegistryStore(); });
}

TEST_F(SettingsStore, ReadsWhatOlderFilesHold) {
    SetLocaleForTests(u"de_DE"_s);
    QFile file(Path);
    ASSERT_TRUE(file.open(QIODevice::WriteOnly));
    file.write("[Own]\nZoom=1.25\nSince=05.03.2024 18:00:00\nVersion=1.5\nUntil=\n");
    file.close();
    TIniStore store(Path);
    store.OpenKey(u"Own"_s);
    EXPECT_EQ(store.Read(u"Zoom"_s).ToDouble(), 1.25);
    EXPECT_EQ(store.Read(u"Since"_s).ToDate(), 45356.75);
    EXPECT_EQ(store.Read(u"Version"_s, u"").ToString(), "1.5");
    EXPECT_TRUE(store.Read(u"Until"_s, DateValue{46000}).IsNull()) << "a date that was emptied";
}

TEST_F(SettingsStore, LeavesWhatOthersWrote) {
    QFile file(Path);
    ASSERT_TRUE(file.open(QIODevice::WriteOnly));
    file.write("; by hand\n[Other]\nz=1\na=2\n\n[Port]\n; the adapter\nPort=COM1\nNote=keep\n");
    file.close();
    TIniStore store(Path);
    store.OpenKey(u"port"_s);
    store.Write(u"BaudRate"_s, u"9600"_s);
    store.Write(u"Port"_s, u"COM4"_s);
    store.Save();
    ASSERT_TRUE(file.open(QIODevice::ReadOnly));
    EXPECT_EQ(file.readAll().simplified(),
              "; by hand [Other] z=1 a=2 [Port] ; the adapter Port=COM4 Note=keep BaudRate=9600");
}

// Such texts would end the entry or the section, and spoil what stands behind them.
TEST_F(SettingsStore, RefusesWhatTheFileCannotHold) {
    TIniStore store(Path);
    store.OpenKey(u"View"_s);
    store.Write(u"Last"_s, 1);
    for (const QString& name : {u"a=b"_s, u";a"_s, u"[a]"_s, u"a\nb"_s})
        EXPECT_THROW(store.Write(name, 1), Exception) << name.toStdString();
    for (const QString& text : {u"<<<A"_s, u"a\nEND_OF_TEXT\nb"_s})
        EXPECT_THROW(store.Write(u"Text"_s, text), Exception) << text.toStdString();
    store.OpenKey(u"a]b"_s);
    EXPECT_THROW(store.Write(u"Text"_s, 1), Exception);
    store.Save();
    QFile file(Path);
    ASSERT_TRUE(file.open(QIODevice::ReadOnly));
    EXPECT_EQ(file.readAll().simplified(), "[View] Last=1");
}

}  // namespace

}  // namespace kwv

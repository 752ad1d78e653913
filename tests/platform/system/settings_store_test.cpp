#include "platform/base/errors.h"
#include "platform/system/settings_store.h"
#include "tests/support/own_registry.h"

#include <gtest/gtest.h>

namespace kwv {

namespace {

class SettingsStore : public ::testing::Test {
protected:
    const OwnRegistry Registry;
    QTemporaryDir Folder;
    QString Path = Folder.filePath(u"view.ini"_qs);
};

template <class Store>
void KeepsTypesAndOrder(const std::function<Store()>& open) {
    const std::pair<QString, Variant> values[] = {
        {u"FilterMRUItem2"_qs, u"Hex:"_qs + QString(20'000, u'A')},
        {u"FilterMRUItem10"_qs, u"two\nlines, 中文 "_qs},
        {u"FilterMRUItem0"_qs, u""_qs},
        {u"Parity.Check"_qs, u"Yes"_qs},
        {u"Width"_qs, 64},
        {u"Large"_qs, std::int64_t(-5'000'000'000)},
        {u"Visible"_qs, true},
        {u"Code"_qs, u"007"_qs},
    };
    const QString key = u"Software\\KWV\\View"_qs;
    Store written = open();
    written.OpenKey(key);
    EXPECT_TRUE(written.Names().isEmpty());
    QStringList names;
    for (const auto& [name, value] : values) {
        written.Write(name, value);
        names += name;
    }
    written.Write(u"Scale"_qs, 0.5);
    EXPECT_TRUE(open().Read(names.front()).IsEmpty()) << "nothing is kept before Save";
    written.Save();

    Store read = open();
    EXPECT_TRUE(read.Names().isEmpty()) << "no key is open";
    read.OpenKey(key.toLower());
    EXPECT_EQ(read.Names(), names + QStringList(u"Scale"_qs));
    for (const auto& [name, value] : values)
        EXPECT_TRUE(read.Read(name.toUpper()).IsSameAs(value)) << name.toStdString();
    EXPECT_EQ(read.Read(u"Scale"_qs), Variant(u"0.5"));
    EXPECT_EQ(read.Read(u"Missing"_qs, 9600), Variant(9600));
    EXPECT_THROW(read.Read(u"Missing"_qs).ToInt(), EVariantError);

    read.Clear();
    read.Write(u"Visible"_qs, false);
    read.Write(u"Width"_qs, 65);
    EXPECT_EQ(read.Names(), QStringList({u"Visible"_qs, u"Width"_qs}));
}

TEST_F(SettingsStore, ListsAndDeletesTheKeysBelowOne) {
    TIniStore store(Path);
    for (const char* const path : {"View", "View\\Qty", "Views\\Other", "view\\City\\Editor", "View\\qty\\Editor"}) {
        store.OpenKey(QString::fromLatin1(path));
        store.Write(u"Width"_qs, 1);
    }
    store.OpenKey(u"View"_qs);
    EXPECT_EQ(store.SubKeys(), QStringList({u"Qty"_qs, u"City"_qs}));

    store.DeleteKey();
    store.Save();
    EXPECT_EQ(TIniStore(Path).SubKeys(), QStringList(u"Views"_qs));
}

TEST_F(SettingsStore, KeepsTypesAndOrder) {
    KeepsTypesAndOrder<TIniStore>([&] { return TIniStore(Path); });
    KeepsTypesAndOrder<TRegistryStore>([] { return TRegistryStore(); });
}

TEST_F(SettingsStore, LeavesWhatOthersWrote) {
    QFile file(Path);
    ASSERT_TRUE(file.open(QIODevice::WriteOnly));
    file.write("; by hand\n[Other]\nz=1\na=2\n\n[Port]\n; the adapter\nPort=COM1\nNote=keep\n");
    file.close();
    TIniStore store(Path);
    store.OpenKey(u"port"_qs);
    store.Write(u"BaudRate"_qs, u"9600"_qs);
    store.Write(u"Port"_qs, u"COM4"_qs);
    store.Save();
    ASSERT_TRUE(file.open(QIODevice::ReadOnly));
    EXPECT_EQ(file.readAll().simplified(),
              "; by hand [Other] z=1 a=2 [Port] ; the adapter Port=COM4 Note=keep BaudRate=9600");
}

// Such texts would end the entry or the section, and spoil what stands behind them.
TEST_F(SettingsStore, RefusesWhatTheFileCannotHold) {
    TIniStore store(Path);
    store.OpenKey(u"View"_qs);
    store.Write(u"Last"_qs, 1);
    for (const QString& name : {u"a=b"_qs, u";a"_qs, u"[a]"_qs, u"a\nb"_qs})
        EXPECT_THROW(store.Write(name, 1), Exception) << name.toStdString();
    for (const QString& text : {u"<<<A"_qs, u"a\nEND_OF_TEXT\nb"_qs})
        EXPECT_THROW(store.Write(u"Text"_qs, text), Exception) << text.toStdString();
    store.OpenKey(u"a]b"_qs);
    EXPECT_THROW(store.Write(u"Text"_qs, 1), Exception);
    store.Save();
    QFile file(Path);
    ASSERT_TRUE(file.open(QIODevice::ReadOnly));
    EXPECT_EQ(file.readAll().simplified(), "[View] Last=1");
}

}  // namespace

}  // namespace kwv

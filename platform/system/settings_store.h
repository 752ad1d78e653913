// Settings that keep their type and their order: in the sections of an INI file or in the keys of the registry.
#pragma once

#include "platform/system/ini_file.h"
#include "platform/values/variant.h"

namespace kwv {

class TSettingsStore {
public:
    virtual ~TSettingsStore() = default;

    // All that follows happens in this section or key; the registry's have paths: Software\KWV\Port.
    virtual void OpenKey(const QString& path) = 0;
    virtual QString OpenedKey() const { return {}; }

    virtual QStringList Names() const = 0;  // in the order in which they were written first
    // The keys directly below this one, without its path, in the same order. "Port" is one below "Software\KWV".
    virtual QStringList SubKeys() const = 0;
    // Numbers, dates, Booleans and texts come back as such, also in another country; a missing value as fallback. With
    // a text as fallback every value is a text.
    virtual Variant Read(const QString& name, const Variant& fallback = {}) const = 0;
    // Where somebody finds that value, for a message: "/home/ann/orders.ini: [Orders\\Qty] Width".
    virtual QString PlaceOf(const QString& name) const { return name; }

    // Changes wait for Save, which keeps all of them or throws and keeps none. What others have saved meanwhile stays,
    // unless it was changed here as well.
    virtual void Write(const QString& name, const Variant& value) = 0;
    virtual void Clear() = 0;      // removes the key's values: those written next have their own order
    virtual void DeleteKey() = 0;  // with all keys below it
    virtual void Save() = 0;
};

class TIniStore : public TSettingsStore {
public:
    explicit TIniStore(const QString& file_name) : file_(file_name) {}  // which needn't exist

    void OpenKey(const QString& path) override { section_ = path; }
    QString OpenedKey() const override { return section_; }
    QStringList Names() const override { return file_.Keys(section_); }
    QStringList SubKeys() const override;
    Variant Read(const QString& name, const Variant& fallback = {}) const override;
    QString PlaceOf(const QString& name) const override;
    void Write(const QString& name, const Variant& value) override;
    void Clear() override { file_.DeleteSection(section_); }
    void DeleteKey() override;
    void Save() override { file_.Save(); }

private:
    QString PathBelow() const { return section_.isEmpty() ? section_ : section_ + u'\\'; }

    TIniFile file_;
    QString section_;
};

// The user's registry: a file with the same paths, since this system has none.
class TRegistryStore : public TIniStore {
public:
    TRegistryStore() : TIniStore(FileName()) {}

    void OpenKey(const QString& path) override;
    void Save() override;

private:
    static QString FileName();
};

// For what stores itself below keys of its own: the caller goes on in the one that he has opened.
class KeepOpenedKey {
public:
    explicit KeepOpenedKey(TSettingsStore& store) : store_(store), key_(store.OpenedKey()) {}
    ~KeepOpenedKey() { store_.OpenKey(key_); }
    KeepOpenedKey(const KeepOpenedKey&) = delete;
    KeepOpenedKey& operator=(const KeepOpenedKey&) = delete;

private:
    TSettingsStore& store_;
    const QString key_;
};

}  // namespace kwv

// A list of texts that can carry an object each, stay sorted in the locale's order, and report changes.
#pragma once

#include "platform/objects/persistent.h"

#include <QStringList>
#include <vector>

namespace kwv {

enum class Duplicates { Ignore, Error, Accept };  // what a sorted list does with a text that it has already

class TStrings : public TPersistent {
public:
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    virtual int Count() const = 0;
    virtual QString Get(int index) const = 0;
    virtual TPersistent* GetObject(int) const { return nullptr; }
    virtual void Put(int index, const QString& text) = 0;
    virtual void PutObject(int, TPersistent*) {}
    virtual void Insert(int index, const QString& text, TPersistent* object = nullptr) = 0;
    virtual void Delete(int index) = 0;
    virtual void Clear() = 0;
    virtual int Add(const QString& text, TPersistent* object = nullptr);
    virtual int IndexOf(const QString& text) const;  // ignoring case
    virtual void BeginUpdate() = 0;
    virtual void EndUpdate() = 0;

    void Assign(const TPersistent& source) override;
    void AddStrings(const TStrings& source);
    virtual void Move(int from, int to);
    int IndexOfObject(const TPersistent* object) const;
    virtual QString Text() const;               // lines, each ended by CR LF
    virtual void SetText(const QString& text);  // any line break
    QStringList Lines() const;
    void SetLines(const QStringList& lines);

    // Entries of the form name=value.
    QString Value(const QString& name) const;
    void SetValue(const QString& name, const QString& value);

    void DefineProperties(ExtraEntries& entries) override;

private:
    int IndexOfName(const QString& name) const;
};

class TStringList : public TStrings {
public:
    TNotifyEvent OnChange;
    TNotifyEvent OnChanging;  // before the first change of an update bracket

    bool Sorted() const { return sorted_; }
    void SetSorted(bool value);  // then texts go to their place by Add alone
    virtual void Sort();
    virtual void SortBy(const std::function<int(int first, int second)>& compare);
    Duplicates WhenDuplicate = Duplicates::Ignore;
    bool CaseSensitive = false;
    bool Find(const QString& text, int& index) const;  // in a sorted list; else where it would stand

    int Count() const override { return int(items_.size()); }
    QString Get(int index) const override;
    TPersistent* GetObject(int index) const override;
    void Put(int index, const QString& text) override;
    void PutObject(int index, TPersistent* object) override;
    void Insert(int index, const QString& text, TPersistent* object = nullptr) override;
    void Delete(int index) override;
    void Clear() override;
    int Add(const QString& text, TPersistent* object = nullptr) override;
    int IndexOf(const QString& text) const override;
    void BeginUpdate() override { ++update_count_; }
    void EndUpdate() override;

private:
    struct Entry {
        QString text;
        TPersistent* object = nullptr;
    };
    int Compare(const QString& a, const QString& b) const;
    void CheckNotSorted() const;  // EListError
    void InsertEntry(int index, const QString& text, TPersistent* object);
    void Changing();
    void Changed();

    std::vector<Entry> items_;
    bool sorted_ = false;
    int update_count_ = 0;
    bool changed_ = false;
};

}  // namespace kwv

#include "platform/objects/string_list.h"

#include "platform/base/change_lock.h"
#include "platform/objects/class_info.h"
#include "platform/objects/object_text.h"
#include "platform/values/formats.h"

#include <QRegularExpression>
#include <numeric>

namespace kwv {

// --- What every list of texts can do

const ClassInfo& TStrings::Info() {
    static const ClassInfo info("TStrings", &TPersistent::Info());
    return info;
}

int TStrings::Add(const QString& text, TPersistent* object) {
    Insert(Count(), text, object);
    return Count() - 1;
}

int TStrings::IndexOf(const QString& text) const {
    for (int i = 0; i < Count(); ++i)
        if (SameText(Get(i), text))
            return i;
    return -1;
}

int TStrings::IndexOfObject(const TPersistent* object) const {
    for (int i = 0; i < Count(); ++i)
        if (GetObject(i) == object)
            return i;
    return -1;
}

void TStrings::Assign(const TPersistent& source) {
    const auto* const other = dynamic_cast<const TStrings*>(&source);
    if (!other)
        return TPersistent::Assign(source);
    if (other == this)
        return;
    const Updating update(*this);
    Clear();
    AddStrings(*other);
}

void TStrings::AddStrings(const TStrings& source) {
    const Updating update(*this);
    const int count = source.Count();  // it may be this very list
    for (int i = 0; i < count; ++i)
        Add(source.Get(i), source.GetObject(i));
}

void TStrings::Move(int from, int to) {
    if (from == to)
        return;
    const Updating update(*this);
    const QString text = Get(from);
    TPersistent* const object = GetObject(from);
    Delete(from);
    Insert(to, text, object);
}

QStringList TStrings::Lines() const {
    QStringList lines;
    for (int i = 0; i < Count(); ++i)
        lines.append(Get(i));
    return lines;
}

void TStrings::SetLines(const QStringList& lines) {
    const Updating update(*this);
    Clear();
    for (const QString& line : lines)
        Add(line);
}

QString TStrings::Text() const {
    QString text;
    for (const QString& line : Lines())
        text += line + QStringLiteral("\r\n");
    return text;
}

void TStrings::SetText(const QString& text) {
    static const QRegularExpression line_break(QStringLiteral("\r\n|\r|\n"));
    QStringList lines = text.split(line_break);
    if (lines.back().isEmpty())  // a break ends a line, it doesn't begin one
        lines.removeLast();
    SetLines(lines);
}

int TStrings::IndexOfName(const QString& name) const {
    for (int i = 0; i < Count(); ++i)
        if (Get(i).startsWith(name + u'=', Qt::CaseInsensitive))
            return i;
    return -1;
}

QString TStrings::Value(const QString& name) const {
    const int index = IndexOfName(name);
    return index < 0 ? QString() : Get(index).mid(name.size() + 1);
}

void TStrings::SetValue(const QString& name, const QString& value) {
    const int index = IndexOfName(name);
    if (index < 0)
        Add(name + u'=' + value);
    else
        Put(index, name + u'=' + value);
}

void TStrings::DefineProperties(ExtraEntries& entries) {
    const auto* const ancestor = dynamic_cast<const TStrings*>(entries.Ancestor());
    entries.Value(
        QStringLiteral("Strings"),
        [this](const Variant& value) {
            QStringList lines;
            for (const Variant& line : value.ToArray())
                lines.append(line.ToString());
            SetLines(lines);
        },
        [this] {
            const QStringList lines = Lines();
            return Variant(Variant::Array(lines.begin(), lines.end()));
        },
        ancestor ? Lines() != ancestor->Lines() : Count() > 0);
}

// --- The list that keeps them itself

int TStringList::Compare(const QString& a, const QString& b) const { return CompareTexts(a, b, !CaseSensitive); }

void TStringList::CheckNotSorted() const {
    if (sorted_)
        throw EListError(u"A sorted list places its texts itself"_tr);
}

QString TStringList::Get(int index) const {
    CheckListIndex(index, Count());
    return items_[index].text;
}

TPersistent* TStringList::GetObject(int index) const {
    CheckListIndex(index, Count());
    return items_[index].object;
}

void TStringList::Put(int index, const QString& text) {
    CheckNotSorted();
    Changing();
    CheckListIndex(index, Count());
    items_[index].text = text;
    Changed();
}

void TStringList::PutObject(int index, TPersistent* object) {
    Changing();
    CheckListIndex(index, Count());
    items_[index].object = object;
    Changed();
}

void TStringList::Insert(int index, const QString& text, TPersistent* object) {
    CheckNotSorted();
    InsertEntry(index, text, object);
}

void TStringList::InsertEntry(int index, const QString& text, TPersistent* object) {
    Changing();
    CheckListIndex(index, Count() + 1);
    items_.insert(items_.begin() + index, {text, object});
    Changed();
}

int TStringList::Add(const QString& text, TPersistent* object) {
    int index = Count();
    if (sorted_ && Find(text, index)) {
        if (WhenDuplicate == Duplicates::Ignore)
            return index;
        if (WhenDuplicate == Duplicates::Error)
            throw EListError(u"The list has \"%1\" already"_tr.arg(text));
    }
    InsertEntry(index, text, object);
    return index;
}

void TStringList::Delete(int index) {
    Changing();
    CheckListIndex(index, Count());
    items_.erase(items_.begin() + index);
    Changed();
}

void TStringList::Clear() {
    if (items_.empty())
        return;
    Changing();
    items_.clear();
    Changed();
}

bool TStringList::Find(const QString& text, int& index) const {
    const auto found =
        std::ranges::partition_point(items_, [&](const Entry& entry) { return Compare(entry.text, text) < 0; });
    index = int(found - items_.begin());
    return found != items_.end() && Compare(found->text, text) == 0;
}

int TStringList::IndexOf(const QString& text) const {
    int index = -1;
    if (sorted_)
        return Find(text, index) ? index : -1;
    const auto sensitivity = CaseSensitive ? Qt::CaseSensitive : Qt::CaseInsensitive;
    const auto found =
        std::ranges::find_if(items_, [&](const Entry& entry) { return entry.text.compare(text, sensitivity) == 0; });
    return found == items_.end() ? -1 : int(found - items_.begin());
}

void TStringList::SetSorted(bool value) {
    if (value && !sorted_)
        Sort();
    sorted_ = value;
}

void TStringList::Sort() {
    SortBy([this](int first, int second) { return Compare(items_[first].text, items_[second].text); });
}

// The items stay in place until the order is known: the comparison asks for them by their index.
void TStringList::SortBy(const std::function<int(int first, int second)>& compare) {
    std::vector<int> order(items_.size());
    std::iota(order.begin(), order.end(), 0);
    std::stable_sort(order.begin(), order.end(), [&](int first, int second) { return compare(first, second) < 0; });
    std::vector<Entry> sorted;
    for (const int index : order)
        sorted.push_back(items_.at(index));
    Changing();
    items_ = std::move(sorted);
    Changed();
}

// Comes before an index is checked: a handler may change the list itself.
void TStringList::Changing() {
    if (!changed_)
        OnChanging(*this);
}

void TStringList::Changed() {
    changed_ = update_count_ > 0;
    if (!changed_)
        OnChange(*this);
}

void TStringList::EndUpdate() {
    if (update_count_ > 0 && --update_count_ == 0 && changed_)
        Changed();
}

}  // namespace kwv

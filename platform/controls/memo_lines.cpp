#include "platform/controls/memo_lines.h"

#include "platform/controls/edit.h"

namespace {

constexpr QStringView LineBreak = u"\r\n";

}  // namespace

QStringList MemoLines::Now() const {
    if (waiting_)
        return *waiting_;
    const QString text = memo_.GetText();
    return text.isEmpty() ? QStringList() : text.split(LineBreak.toString());
}

void MemoLines::Store(const QStringList& lines) {
    if (updating_ > 0)
        waiting_ = lines;
    else
        memo_.SetText(lines.join(LineBreak));
}

void MemoLines::EndUpdate() {
    if (updating_ > 0 && --updating_ == 0 && waiting_)
        Store(*std::exchange(waiting_, {}));
}

QString MemoLines::Get(int index) const {
    const QStringList lines = Now();
    CheckListIndex(index, int(lines.size()));
    return lines[index];
}

void MemoLines::Put(int index, const QString& text) {
    QStringList lines = Now();
    CheckListIndex(index, int(lines.size()));
    lines[index] = text;
    Store(lines);
}

void MemoLines::Insert(int index, const QString& text, TPersistent*) {
    QStringList lines = Now();
    CheckListIndex(index, int(lines.size()) + 1);
    lines.insert(index, text);
    Store(lines);
}

void MemoLines::Delete(int index) {
    QStringList lines = Now();
    CheckListIndex(index, int(lines.size()));
    lines.removeAt(index);
    Store(lines);
}

QString MemoLines::Text() const { return Now().join(LineBreak); }

// Any line break counts.
void MemoLines::SetText(const QString& text) {
    QString lines = text;
    lines.replace(LineBreak.toString(), QStringLiteral("\n")).replace(u'\r', u'\n');
    Store(lines.isEmpty() ? QStringList() : lines.split(u'\n'));
}

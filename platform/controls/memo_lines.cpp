#include "platform/controls/memo_lines.h"

#include "platform/base/change_lock.h"
#include "platform/controls/edit.h"
#include "platform/drawing/line_breaks.h"

namespace kwv {

namespace {

constexpr QStringView LineBreak = u"\r\n";

// Any line break counts.
QStringList LinesOf(QString text) {
    text.replace(LineBreak.toString(), QStringLiteral("\n")).replace(u'\r', u'\n');
    return text.isEmpty() ? QStringList() : text.split(u'\n');
}

}  // namespace

const QStringList& MemoLines::Now() const {
    if (waiting_)
        return *waiting_;
    const QString text = memo_.GetText();
    if (text.constData() != text_.constData()) {  // while it is kept here, no other text can stand at its place
        text_ = text;
        lines_ = LinesOf(text);
    }
    return lines_;
}

QStringList& MemoLines::Changed() {
    if (!waiting_)
        waiting_ = Now();
    return *waiting_;
}

void MemoLines::EndUpdate() {
    if (updating_ > 0 && --updating_ == 0 && waiting_)
        memo_.SetText(std::exchange(waiting_, {})->join(LineBreak));
}

QString MemoLines::Get(int index) const {
    CheckListIndex(index, Count());
    return Now()[index];
}

void MemoLines::Put(int index, const QString& text) {
    CheckListIndex(index, Count());
    const Updating update(*this);
    Changed()[index] = text;
}

// A log grows by one line after the other, for which the others needn't be cut up and joined.
void MemoLines::Insert(int index, const QString& text, TPersistent*) {
    CheckListIndex(index, Count() + 1);
    if (!waiting_ && updating_ == 0 && index > 0 && index == Count() && std::ranges::none_of(text, IsLineBreak)) {
        text_ += LineBreak.toString() + text;
        lines_.append(text);
        return memo_.SetText(text_);
    }
    const Updating update(*this);
    Changed().insert(index, text);
}

void MemoLines::Delete(int index) {
    CheckListIndex(index, Count());
    const Updating update(*this);
    Changed().removeAt(index);
}

void MemoLines::Clear() {
    const Updating update(*this);
    Changed().clear();
}

QString MemoLines::Text() const { return Now().join(LineBreak); }

void MemoLines::SetText(const QString& text) {
    const Updating update(*this);
    Changed() = LinesOf(text);
}

}  // namespace kwv

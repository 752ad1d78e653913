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
    if (ReplaceInText(index, 1, text))
        return;
    const Updating update(*this);
    Changed()[index] = text;
}

void MemoLines::Insert(int index, const QString& text, TPersistent*) {
    CheckListIndex(index, Count() + 1);
    if (ReplaceInText(index, 0, text))
        return;
    const Updating update(*this);
    Changed().insert(index, text);
}

void MemoLines::Delete(int index) {
    CheckListIndex(index, Count());
    if (ReplaceInText(index, 1, {}))
        return;
    const Updating update(*this);
    Changed().removeAt(index);
}

// Outside an update a line is exchanged in the text as it stands: to cut up and join all lines takes longer. Answers
// false where that isn't possible: a break isn't CR LF, or none is left.
bool MemoLines::ReplaceInText(int index, int removed, const std::optional<QString>& added) {
    if (waiting_ || updating_ > 0 || (added && std::ranges::any_of(*added, IsLineBreak)))
        return false;
    const QStringList& lines = Now();
    qsizetype start = 0, length = 0;  // each line with the break behind it
    for (int line = 0; const QString& each : lines) {
        if (line++ == index)
            start = length;
        length += each.size() + LineBreak.size();
    }
    const bool has_usual_breaks = length == text_.size() + LineBreak.size();
    if (!has_usual_breaks || lines.size() - removed + added.has_value() < 2)
        return false;

    if (index == lines.size())
        start = length;
    text_ += LineBreak;  // so that the last line ends with one too
    text_.replace(start, removed ? lines[index].size() + LineBreak.size() : 0,
                  added ? *added + LineBreak.toString() : QString());
    text_.chop(LineBreak.size());
    lines_.remove(index, removed);
    if (added)
        lines_.insert(index, *added);
    memo_.SetText(text_);
    return true;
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

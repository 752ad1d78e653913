#include "platform/controls/memo_lines.h"

#include "platform/base/change_lock.h"
#include "platform/base/scope.h"
#include "platform/controls/edit.h"
#include "platform/drawing/line_breaks.h"
#include "platform/drawing/text.h"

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
    if (updating_ == 0 || --updating_ > 0 || !waiting_)
        return;
    const QString text = std::exchange(waiting_, {})->join(LineBreak);
    if (!std::exchange(is_new_text_, false))
        return ChangeText(text);
    changes_.clear();
    memo_.SetText(text);
}

// What is selected and what is in view stay. Whoever sees the end goes on to see it, as in a log.
void MemoLines::ChangeText(const QString& text) {
    if (is_changing_)  // A handler changes more lines. The call that it serves sees to the place in the end.
        return memo_.SetText(text);
    const AtScopeEnd done([this] { changes_.clear(); });
    const int caret = memo_.Caret(), anchor = 2 * memo_.SelStart() + memo_.SelLength() - caret;
    const Place caret_before = PlaceOf(caret), anchor_before = PlaceOf(anchor);
    const int caret_top = memo_.PlaceOf(caret).Y, left = memo_.PlaceOf(0).X;
    const bool sees_end = caret_before.IsEnd && caret_top >= 0 && caret_top < memo_.ClientRect().Height();
    const int first = sees_end ? caret : memo_.FirstVisibleCharacter(), top = memo_.PlaceOf(first).Y;
    const Place first_before = PlaceOf(first);
    {
        const InScope changing(is_changing_, true);
        memo_.SetText(text);
    }
    if (memo_.IsReleased())
        return;

    const QString now = memo_.GetText();
    const auto position_now = [&](const Place& before) {
        if (before.IsEnd)
            return int(now.size());
        auto [line, column, is_end] = before;
        for (const auto& [index, added] : changes_) {
            if (line == index && added < 0)
                column = 0;  // it is gone
            if (line >= index)
                line = std::max(line + added, index);
        }
        qsizetype start = 0;
        for (; line > 0; --line)
            start = now.indexOf(u'\n', start) + 1;
        return int(std::min(start + column, now.size()));
    };
    memo_.Select(position_now(anchor_before), position_now(caret_before));
    const int moved = memo_.PlaceOf(0).X - left;
    if (sees_end)
        return void(memo_.Perform(EM_LINESCROLL, std::min(moved, 0)));  // a long line isn't followed to the right
    const int lower = memo_.PlaceOf(position_now(first_before)).Y - top;
    memo_.Perform(EM_LINESCROLL, moved, lower / FontHeight(memo_.Font()));
}

MemoLines::Place MemoLines::PlaceOf(int position) const {
    const QString text = memo_.GetText();
    if (position == text.size())
        return {.IsEnd = true};
    const QStringView above = QStringView(text).first(position);
    return {.Line = int(above.count(u'\n')), .Column = position - int(above.lastIndexOf(u'\n')) - 1};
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
    changes_.push_back({index, std::max(int(LinesOf(text).size()), 1)});
    if (ReplaceInText(index, 0, text))
        return;
    const Updating update(*this);
    Changed().insert(index, text);
}

void MemoLines::Delete(int index) {
    CheckListIndex(index, Count());
    changes_.push_back({index, -1});
    if (ReplaceInText(index, 1, {}))
        return;
    const Updating update(*this);
    Changed().removeAt(index);
}

// Outside an update lines are exchanged in the text as it stands: to cut up and join all of them takes longer. Answers
// false where that isn't possible: a break isn't CR LF, or none is left.
bool MemoLines::ReplaceInText(int index, int removed, const std::optional<QString>& added) {
    const QStringList lines_added = added ? added->split(LineBreak.toString()) : QStringList();
    const auto has_other_break = [](const QString& line) { return std::ranges::any_of(line, IsLineBreak); };
    if (waiting_ || updating_ > 0 || std::ranges::any_of(lines_added, has_other_break))
        return false;
    const QStringList& lines = Now();
    qsizetype start = 0, length = 0;  // each line with the break behind it
    for (int line = 0; const QString& each : lines) {
        if (line++ == index)
            start = length;
        length += each.size() + LineBreak.size();
    }
    const bool has_usual_breaks = length == text_.size() + LineBreak.size();
    if (!has_usual_breaks || lines.size() - removed + lines_added.size() < 2)
        return false;

    if (index == lines.size())
        start = length;
    text_ += LineBreak;  // so that the last line ends with one too
    text_.replace(start, removed ? lines[index].size() + LineBreak.size() : 0,
                  added ? *added + LineBreak.toString() : QString());
    text_.chop(LineBreak.size());
    lines_.remove(index, removed);
    for (int line = index; const QString& each : lines_added)
        lines_.insert(line++, each);
    ChangeText(text_);
    return true;
}

void MemoLines::Clear() {
    const Updating update(*this);
    Changed().clear();
    is_new_text_ = true;
}

QString MemoLines::Text() const { return Now().join(LineBreak); }

void MemoLines::SetText(const QString& text) {
    const Updating update(*this);
    Changed() = LinesOf(text);
    is_new_text_ = true;
}

}  // namespace kwv

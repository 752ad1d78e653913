// The text of a memo as a list of its lines.
#pragma once

#include "platform/objects/string_list.h"

#include <optional>
#include <vector>

namespace kwv {

class TCustomEdit;

class MemoLines : public TStrings {
public:
    explicit MemoLines(TCustomEdit& memo) : memo_(memo) {}

    int Count() const override { return int(Now().size()); }
    QString Get(int index) const override;
    void Put(int index, const QString& text) override;
    void Insert(int index, const QString& text, TPersistent* object = nullptr) override;
    void Delete(int index) override;
    void Clear() override;          // what comes next in the same update is a new text, shown from its start
    QString Text() const override;  // as it stands in the memo: nothing behind the last line
    void SetText(const QString& text) override;
    void BeginUpdate() override { ++updating_; }
    void EndUpdate() override;  // the memo changes once

private:
    // Lines that came or went, and a character's place, which moves with its line.
    struct LineChange {
        int Index = 0;
        int Added = 0;  // −1: it was removed
    };
    struct Place {
        int Line = 0;
        int Column = 0;
        bool IsEnd = false;  // of the text
    };

    bool ReplaceInText(int index, int removed, const std::optional<QString>& added);
    void ChangeText(const QString& text);
    Place PlaceOf(int position) const;
    const QStringList& Now() const;
    QStringList& Changed();  // during an update: the lines as the memo will have them

    TCustomEdit& memo_;
    int updating_ = 0;
    std::optional<QStringList> waiting_;  // until the end of the update
    bool is_new_text_ = false;
    bool is_changing_ = false;
    std::vector<LineChange> changes_;  // that the memo doesn't have yet
    // Lists are read line by line, and to cut up a long text takes a while.
    mutable QString text_;
    mutable QStringList lines_;
};

}  // namespace kwv

// What a person types over the whole text of a date, letter for letter. A mask refuses what it has no place for, and
// makes another date of the rest: 3/20/26 of "3 Apr 2026", and Monday of "morgen". It knows no window.
#pragma once

#include <QString>
#include <vector>

namespace kwv {

class TypedDate {
public:
    struct Field {
        QString Text;
        int SelStart = 0, SelLength = 0;

        bool operator==(const Field&) const = default;
    };

    // Called for each key, with the field from before it and as it is now. The first one replaces the whole text, and
    // the others follow at once: who goes elsewhere with the caret corrects what he sees.
    void Add(QChar key, const Field& before, const Field& now, bool replaces_all);
    bool HasOnlyDigits() const;
    // The text that is meant, where another one shows.
    QString MeantBy(const QString& shown) const;

private:
    struct Key {
        Field Before;
        bool IsRefused = false;
    };
    bool ShowsLastWord() const;
    QString WithShownDigit() const;

    QString typed_;
    std::vector<Key> keys_;  // one for each letter of that
    Field field_;            // as the last key has left it
};

}  // namespace kwv

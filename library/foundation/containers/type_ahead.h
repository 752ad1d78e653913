// What a person types to find an item of a list. Characters that follow each other soon belong together; after a pause
// the text begins anew.
#pragma once

#include <QString>
#include <cstdint>

namespace kwv {

class TypeAhead {
public:
    // Takes a character to look for, or backspace. False: it has nothing to do with a search.
    bool Type(QChar character, int pause);  // in milliseconds
    const QString& Text() const { return text_; }

private:
    QString text_;
    std::int64_t last_key_ = 0;
};

}  // namespace kwv

// Texts with wildcards, as SQL's LIKE has them: "a%" begins with an a, "a_" has one more character.
#pragma once

#include <QString>
#include <string>
#include <string_view>
#include <vector>

namespace kwv {

struct LikeWildcards {
    QChar Series = u'%';  // any characters, or none
    QChar Single = u'_';  // exactly one
    QChar Escape;         // the sign after it stands for itself
};

// Letters must have the same case. Where a pattern ends in two or more series wildcards, they need one character.
bool IsLike(QStringView text, QStringView pattern, const LikeWildcards& wildcards = {});

// A pattern made ready for many texts in UTF-8, as columns keep them.
class LikePattern {
public:
    LikePattern(const QString& pattern, const LikeWildcards& wildcards);
    bool Fits(std::string_view text) const;  // as IsLike answers

private:
    // What stands between two series wildcards: texts, with one character between each two of them.
    struct Piece {
        std::vector<std::string> Texts;
        int Length = 0;  // in characters

        // Both take what fits, and all before it, off the text.
        bool TakeFromStart(std::string_view& text) const;
        bool TakeFirst(std::string_view& text) const;
        bool Ends(std::string_view text) const;
    };

    QString pattern_;
    LikeWildcards wildcards_;
    std::vector<Piece> pieces_;  // none: the pattern isn't that simple
};

// What a pattern says in words.
enum class LikeShape : std::uint8_t { Other, BeginsWith, EndsWith, Contains };
struct LikePhrase {
    LikeShape Shape = LikeShape::Other;
    QString Text;  // without the wildcards that the words stand for
};
LikePhrase PhraseOf(QString pattern, QChar series);

}  // namespace kwv

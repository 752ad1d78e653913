#include "library/data/filter/like.h"

#include <gtest/gtest.h>

namespace kwv {

namespace {

constexpr LikeWildcards Wildcards = {u'%', u'_', u'E'};

// The rule as it is told, by trying out everything.
bool FitsByTrial(QStringView text, QStringView pattern) {
    if (pattern.isEmpty())
        return text.isEmpty();
    const QStringView rest = pattern.mid(1);
    if (pattern[0] != u'%')
        return !text.isEmpty() && (pattern[0] == u'_' || pattern[0] == text[0]) && FitsByTrial(text.mid(1), rest);
    for (; !rest.isEmpty() && !text.isEmpty(); text = text.mid(1))
        if (FitsByTrial(text, rest))
            return true;
    return rest.isEmpty();
}

// All texts of these signs with up to so many of them.
QStringList AllTexts(const QString& signs, int longest) {
    QStringList texts = {QString()};
    for (qsizetype i = 0; texts[i].size() < longest; ++i)
        for (const QChar sign : signs)
            texts += texts[i] + sign;
    return texts;
}

}  // namespace

TEST(Like, FitsWhatTrialFits) {
    const QStringList texts = AllTexts(u"ab"_s, 4);
    for (const QString& pattern : AllTexts(u"ab_%"_s, 5)) {
        const LikePattern ready(pattern, {});
        for (const QString& text : texts) {
            const bool fits = FitsByTrial(text, pattern);
            ASSERT_EQ(IsLike(text, pattern), fits) << text.toStdString() << ' ' << pattern.toStdString();
            ASSERT_EQ(ready.Fits(text.toStdString()), fits) << text.toStdString() << ' ' << pattern.toStdString();
        }
    }
}

TEST(Like, SeesCharacters) {
    const struct {
        const char16_t *Text, *Pattern;
        bool Fits;
        // clang-format off
    } rows[] = {
        {u"中", u"_", true},   {u"𠀀a", u"_a", true}, {u"𠀀a", u"__a", false}, {u"a𠀀b", u"%_b", true},
        {u"abc", u"ABC", false},
        {u"%", u"E%", true},   {u"a", u"E%", false},  {u"aE", u"%EE", true},   {u"a_b", u"%E_%", true},
    };
    // clang-format on
    for (const auto& [text, pattern, fits] : rows) {
        const LikePattern ready(QString::fromUtf16(pattern), Wildcards);
        const std::string utf8 = QString::fromUtf16(text).toStdString();
        EXPECT_EQ(IsLike(text, pattern, Wildcards), fits) << utf8;
        EXPECT_EQ(ready.Fits(utf8), fits) << utf8;
    }
}

// Were each series tried on its own, this would outlast the universe.
TEST(Like, TakesNoLongerForManySeries) { EXPECT_FALSE(IsLike(QString(1000, u'a'), u"%a"_s.repeated(100) + u'b')); }

TEST(LikePhrase, HasNoWildcardsThatItsWordsSay) {
    const struct {
        QString Pattern;
        LikeShape Shape;
        QString Text;
        // clang-format off
    } rows[] = {
        {u"abc%"_s, LikeShape::BeginsWith, u"abc"_s}, {u"%abc"_s, LikeShape::EndsWith, u"abc"_s},
        {u"%%%abc%"_s, LikeShape::Contains, u"abc"_s}, {u"a%%c"_s, LikeShape::Other, u"a%c"_s},
        {u"%%"_s, LikeShape::Other, u"%"_s},          {u""_s, LikeShape::Other, u""_s},
    };
    // clang-format on
    for (const auto& row : rows) {
        const LikePhrase phrase = PhraseOf(row.Pattern, u'%');
        EXPECT_EQ(phrase.Shape, row.Shape) << row.Pattern.toStdString();
        EXPECT_EQ(phrase.Text, row.Text);
    }
}

}  // namespace kwv

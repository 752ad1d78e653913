#include "platform/drawing/line_breaks.h"

#include <gtest/gtest.h>

namespace kwv {

namespace {

// The pieces of a text, with a bar between them.
QString Pieces(const QString& text, BreakRule rule) {
    QStringList pieces;
    for (int at = 0; at < text.size();) {
        const int end = PieceEnd(text, at, rule);
        const int next = end > at ? end : BehindLineBreak(text, at);
        pieces += end > at ? text.sliced(at, end - at) : u"/"_s;
        at = next;
    }
    return pieces.join(u'|');
}

}  // namespace

TEST(LineBreaks, Pieces) {
    const struct {
        QString Text, Western, FarEastern;
    } cases[] = {
        {u"one (two),  3"_s, u"one| |(two),| | |3"_s, u"one| |(two),| | |3"_s},
        {u"中文。ab字）cd"_s, u"中文。ab字）cd"_s, u"中|文。|ab|字）|cd"_s},
        {u"かな한글\U00020000x"_s, u"かな한글\U00020000x"_s, u"か|な|한|글|\U00020000|x"_s},
        {u"a\r\nb\n\rc\r\rd\n"_s, u"a|/|b|/|c|/|/|d|/"_s, u"a|/|b|/|c|/|/|d|/"_s},
    };
    for (const auto& [text, western, far_eastern] : cases) {
        EXPECT_EQ(Pieces(text, BreakRule::Western), western);
        EXPECT_EQ(Pieces(text, BreakRule::FarEastern), far_eastern);
    }
}

TEST(LineBreaks, StepsOverWholeCharacters) {
    const QString text = u"ae\u0301中\U0001F600\r\nb"_s;
    std::vector<int> forwards{0}, backwards{int(text.size())};
    while (forwards.back() < text.size())
        forwards.push_back(NextCharacter(text, forwards.back()));
    while (backwards.back() > 0)
        backwards.push_back(PreviousCharacter(text, backwards.back()));
    std::ranges::reverse(backwards);
    EXPECT_EQ(forwards, (std::vector{0, 1, 3, 4, 6, 8, 9}));
    EXPECT_EQ(backwards, forwards);
}

}  // namespace kwv

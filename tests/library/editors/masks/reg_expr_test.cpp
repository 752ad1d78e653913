#include "library/editors/masks/reg_expr.h"

#include "library/editors/masks/characters.h"
#include "platform/base/scope.h"
#include "platform/base/stream.h"
#include "platform/values/formats.h"
#include "tests/support/longer_runs.h"

#include <QRegularExpression>
#include <gtest/gtest.h>
#include <random>

namespace kwv {
namespace {

TqvRegExpr Compiled(const QString& source) {
    TqvRegExpr expression;
    expression.Compile(source);
    return expression;
}

// The faults of an expression, with " | " between them.
std::string FaultsOf(const QString& source) {
    QStringList faults;
    try {
        Compiled(source);
    } catch (const EqvRegExprError& error) {
        for (const TqvRegExprError& fault : error.Errors())
            faults << fault.FullMessage();
    }
    return faults.join(u" | ").toStdString();
}

TEST(RegExpr, TakesWhatContinuesTheInput) {
    PinFormats([](TFormatSettings& formats) {
        formats.DateSeparator = u'.';
        formats.TimeSeparator = u'h';
        formats.DecimalSeparator = u',';
    });
    const AtScopeEnd unpin([] { UnpinFormats(); });
    constexpr bool Complete = true, Incomplete = false;
    // clang-format off
    constexpr struct {
        const char *Source, *Offered, *Taken;
        bool IsComplete;
    } cases[] = {
        {R"(\d\d)",           "1a2",      "12",     Complete},
        {R"(\d/\d:\d\p\d)",   "1/.2:h3.,4", "1.2h3,4", Complete},
        {R"(\w+\W\s\S\D)",    "a_9 \tx5y", "a_9 \txy", Complete},
        {"'a b''c' d",        "a b'c d",  "a b'cd", Complete},
        {R"(\x41\t\0\.\)",    "A\t0x.",   "A\t0.",  Complete},
        {"[a-]+[-x][.]",      "ab-x,.",   "a-x.",   Complete},
        {R"([^a-c\d]+)",      "ad1^",     "d^",     Complete},
        {"[一-龥]+.",         "a中文𠮷b", "中文𠮷", Complete},
        {R"(\w+)",            "中é",      "",       Incomplete},
        {"ab|ac",             "acb",      "ac",     Complete},
        {"x{2,4}",            "xxxxx",    "xxxx",   Complete},
        {"x{2,4}",            "x",        "x",      Incomplete},
        {"a+{2,}",            "aaaaa",    "aaaaa",  Complete},
        {"a+?b",              "b",        "b",      Complete},
        {"a+*",               "",         "",       Complete},
        {R"((ab){2}\1)",      "abababab", "ababab", Complete},
        {R"((ab)+\1)",        "ababab",   "ababab", Complete},
        {R"((ab)+\1)",        "ab",       "ab",     Incomplete},
        {R"((a\1)\12)",       "aaaaa2",   "aaaa2",  Complete},
        {"a(b)?",             "a",        "a",      Complete},
        {"a(b?)",             "a",        "a",      Incomplete},
        {"a(b?)c",            "ac",       "ac",     Complete},
        {"ax{0}",             "ax",       "a",      Complete},
    };
    // clang-format on
    for (const auto& [source, offered, taken, is_complete] : cases) {
        SCOPED_TRACE(source);
        TqvRegExpr expression = Compiled(QString::fromUtf8(source));
        EXPECT_EQ(expression.AcceptString(QString::fromUtf8(offered)).toStdString(), taken);
        EXPECT_EQ(expression.IsInputComplete(), is_complete);
    }
}

TEST(RegExpr, NamesEachFaultWithItsPlace) {
    // clang-format off
    constexpr struct {
        const char *Source, *Faults;
    } cases[] = {
        {" \t",         "The source stream is empty"},
        {"a**",         "Line1, Char3: The '*' quantifier cannot be applied here"},
        {"(a|b?)+",     "Line1, Char7: The '+' quantifier cannot be applied here"},
        {"*a+[]",       "Line1, Char1: Illegal quantifier '*' | Line1, Char5: Can't create empty enumeration"},
        {"ab)",         "Unnecessary ')'"},
        {"(a[b",        "Line1, Char5: Missing ']' | Missing ')'"},
        {"'ab",         "Line1, Char4: Missing ' ' '"},
        {"a{2x",        "Line1, Char4: Illegal 'x' | Line1, Char5: Missing '}'"},
        {")(",          "Line1, Char1: Illegal ')' | The alternative should not be empty"},
        {"a||b",        "Line1, Char3: The alternative should not be empty"},
        {"(a|)",        "Line1, Char4: The block should not be empty"},
        {"a\\ b",       "Line1, Char3: The space character is not allowed after '\\'"},
        {"\\xg\\x4",    "Line1, Char3: Hexadecimal number expected but 'g' found | "
                        "Line1, Char7: Hexadecimal number expected"},
        {"(a)\\2",      "Line1, Char4: Too big reference number"},
        {"[a-a]",       "Line1, Char4: The starting character of the subrange must be less than the finishing one"},
        {"[a-c-e]",     "Line1, Char5: Illegal '-'"},
        {"a{2,1}",      "Line1, Char5: Incorrect parameter quantifier"},
        {"{2}",         "Line1, Char1: Incorrect parameter quantifier | Line1, Char2: Illegal integer value | "
                        "Line1, Char3: Illegal '}'"},
        {"a?{2}",       "Line1, Char3: The parameter quantifier cannot be applied here"},
        {"(a?){2,}",    "Line1, Char5: The parameter quantifier cannot be applied here"},
        {"a|\r\n𠮷|?",  "Line2, Char3: Illegal quantifier '?'"},
    };
    // clang-format on
    for (const auto& [source, faults] : cases)
        EXPECT_EQ(FaultsOf(QString::fromUtf8(source)), faults) << source;
}

TEST(RegExpr, RefusesWhatIsTooLarge) {
    const auto nested = [](int depth) { return u"("_s.repeated(depth) + u'a' + u")"_s.repeated(depth); };
    EXPECT_EQ(FaultsOf(u"a{99999999999}"_s), "Line1, Char2: Incorrect parameter quantifier");
    EXPECT_TRUE(FaultsOf(u"((a{999}){999}){999}"_s).starts_with("Line1, Char10: Incorrect parameter quantifier"));
    EXPECT_EQ(FaultsOf(uR"((a{60000})\1)"_s), "Line1, Char11: Illegal '1'");
    EXPECT_EQ(FaultsOf(nested(100'000)), "Line1, Char201: Illegal '('");
    EXPECT_EQ(FaultsOf(nested(200)), "");
    EXPECT_EQ(FaultsOf(u'a' + u"?"_s.repeated(40'000)), "") << "blocks without brackets nest deeper than the stack";

    EXPECT_EQ(Compiled(u".{0,4000}"_s).AcceptString(QString(4001, u'x')).size(), 4000);
    EXPECT_EQ(Compiled(uR"((\d+,?)+)"_s).AcceptString(QString(5000, u'1')).size(), 5000) << "each state once";
}

TEST(RegExpr, IsUselessUntilItHasCompiled) {
    TqvRegExpr expression;
    TMemoryStream stream("a+");
    expression.Compile(&stream);
    EXPECT_EQ(expression.GetCompiledSource(), u"a+"_s);

    EXPECT_THROW(expression.Compile(static_cast<TStream*>(nullptr)), EqvRegExprError);
    EXPECT_FALSE(expression.IsCompiled());
    EXPECT_THROW(expression.StepBack(), EqvEditError);
}

TEST(RegExpr, IgnoresTheCaseOfLiteralsOnly) {
    const auto typed = [](const QString& source, std::u32string keys) {
        TqvRegExpr expression = Compiled(source);
        expression.CaseInsensitive = true;
        std::u32string taken;
        for (char32_t key : keys)
            if (expression.AcceptChar(key))
                taken += key;
        return TextOf(taken).toStdString();
    };
    EXPECT_EQ(typed(u"[A-Z]x"_s, U"qQX"), "Qx");
    EXPECT_EQ(typed(u"[äb]+[^c]"_s, U"ÄBCD"), "äbD");
    EXPECT_EQ(typed(u"[A-Z]1|x2"_s, U"X12"), "x2") << "\"x1\" fits neither alternative";
}

TEST(RegExpr, InsertsForcedCharactersAndTakesThemBack) {
    TqvRegExpr expression;
    std::string log;
    expression.OnForcedCharInserted = [&](char32_t character) { log += char(character); };
    expression.OnForcedCharRemoved = [&] { log += '<'; };
    expression.SetAutoInsert(true);
    const auto forced_by = [&](const char* source, std::u32string keys) {
        log.clear();
        expression.Compile(QString::fromUtf8(source));
        for (char32_t key : keys)
            expression.AcceptChar(key);
        return log;
    };
    EXPECT_EQ(forced_by(R"(-\d)", U""), "-");
    EXPECT_EQ(forced_by("ab|ac", U""), "a");
    EXPECT_EQ(forced_by("(a|b)cd?", U"a"), "c");
    EXPECT_EQ(forced_by("a*b", U"a"), "");
    EXPECT_EQ(forced_by("[a]", U""), "");
    EXPECT_EQ(forced_by("a+x{0}", U""), "a");
    EXPECT_LT(forced_by("(a?){9999}a{9999}", U"").size(), 200u);

    EXPECT_EQ(forced_by(R"(\d\d--\d\d)", U"12"), "--");
    EXPECT_TRUE(expression.StepBack());
    EXPECT_EQ(log, "--<<");
    EXPECT_TRUE(expression.StepBack());
    EXPECT_TRUE(expression.IsAtStart());
    EXPECT_FALSE(expression.StepBack());
}

// In the part of the dialect that both know, Qt's expressions say which beginnings can be continued.
TEST(RegExpr, TakesTheSameBeginningsAsQtOnRandomWalks) {
    std::mt19937 random(WalkSeed(1));
    const auto one_of = [&](const auto& choices) { return choices[random() % std::size(choices)]; };
    const std::function<QString(int)> pattern = [&](int depth) {
        constexpr const char* Atoms[] = {"a", "b", "c", "[ab]", "[^a]", "."};
        constexpr const char* Quantifiers[] = {"", "", "", "?", "*", "+", "{2}", "{1,3}", "{0,2}", "{2,}"};
        QString text;
        for (int parts = 1 + random() % 3; parts > 0; --parts) {
            text +=
                depth > 0 && random() % 3 == 0 ? u'(' + pattern(depth - 1) + u')' : QString::fromLatin1(one_of(Atoms));
            text += QString::fromLatin1(one_of(Quantifiers)) + (parts > 1 && random() % 4 == 0 ? u"|"_s : QString());
        }
        return text;
    };

    int walks = 0;
    for (int round = 0; round < 300; ++round) {
        const QString source = pattern(2);
        if (!FaultsOf(source).empty())
            continue;
        ++walks;
        TqvRegExpr ours = Compiled(source);
        const QRegularExpression theirs(QRegularExpression::anchoredPattern(source));
        // With a repeated group that may be empty, Qt misses some beginnings.
        const std::function<bool(const QString&, int)> can_end_within = [&](const QString& begun, int letters) {
            return theirs.match(begun).hasMatch() || (letters > 0 && std::ranges::any_of(u"abc"_s, [&](QChar letter) {
                                                          return can_end_within(begun + letter, letters - 1);
                                                      }));
        };
        QString text;
        for (int step = 0; step < 12; ++step) {
            if (random() % 5 == 0 && ours.StepBack())
                text.chop(1);
            char32_t key = 'a' + random() % 3;
            const auto match = theirs.match(text + TextOf(key), 0, QRegularExpression::PartialPreferCompleteMatch);
            if (!match.isValid())
                break;  // Qt has given up
            const bool is_taken = ours.AcceptChar(key);
            ASSERT_EQ(is_taken, match.hasMatch() || match.hasPartialMatch() || can_end_within(text + TextOf(key), 4))
                << source.toStdString() << " on " << text.toStdString() << char(key);
            if (!is_taken)
                continue;
            text += TextOf(key);
            ASSERT_TRUE(match.hasMatch() || !ours.IsInputComplete()) << source.toStdString();
        }
    }
    EXPECT_GT(walks, 150);
}

}  // namespace
}  // namespace kwv

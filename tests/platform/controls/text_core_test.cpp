// The text of an edit without a window. In the box font letters are 5 wide and ideographs 10; a row is 10 high.
#include "platform/controls/text_core.h"

#include "platform/windows/keys.h"
#include "tests/platform/drawing/sheet.h"
#include "tests/support/longer_runs.h"

#include <QTextBoundaryFinder>
#include <gtest/gtest.h>
#include <random>

namespace kwv {

namespace {

// The text with its caret "|" and, where something is selected, its anchor "^".
std::string Show(const TextCore& core) {
    QString shown = core.Text();
    const int anchor = core.Caret() == core.SelectionStart() ? core.SelectionEnd() : core.SelectionStart();
    shown.insert(std::max(core.Caret(), anchor), core.Caret() >= anchor ? u'|' : u'^');
    if (core.HasSelection())
        shown.insert(std::min(core.Caret(), anchor), core.Caret() < anchor ? u'|' : u'^');
    return shown.replace(u"\r\n"_s, u"/"_s).toStdString();
}

struct Edit : TextCore {
    explicit Edit(const QString& text, int width = 200) {
        SetStyle({.Font = BoxFont(), .Size = {width, 10}});
        SetText(text);
    }
};

struct Memo : TextCore {
    Memo(const QString& text, TSize size) {
        SetStyle({.Font = BoxFont(), .Size = size, .RightMargin = 0, .MultiLine = true, .WordWrap = true});
        SetText(text);
    }
};

void Type(TextCore& core, const QString& text) {
    for (const QChar character : text)
        core.Type(character);
}

constexpr ShiftState None, WithShift = Shift::Shift, WithCtrl = Shift::Ctrl;

}  // namespace

TEST(TextCore, KeysMoveTheCaretAndTheSelection) {
    const struct {
        int Anchor, Caret, Key;
        ShiftState Keys;
        std::string After;
    } cases[] = {
        {1, 3, VK_LEFT, None, "a|b\U0001F600 cd, ef"},  // a selection is left at its start or end
        {1, 4, VK_RIGHT, None, "ab\U0001F600| cd, ef"},
        {4, 4, VK_LEFT, None, "ab|\U0001F600 cd, ef"},  // over a whole character
        {2, 2, VK_RIGHT, WithShift, "ab^\U0001F600| cd, ef"},
        {1, 4, VK_RIGHT, WithShift, "a^b\U0001F600 |cd, ef"},
        {6, 1, VK_END, WithShift, "ab\U0001F600 c^d, ef|"},
        {6, 1, VK_HOME, None, "|ab\U0001F600 cd, ef"},
        {5, 5, VK_RIGHT, WithCtrl, "ab\U0001F600 cd, |ef"},
        {6, 6, VK_LEFT, WithCtrl | WithShift, "ab\U0001F600 |c^d, ef"},
        {0, 0, VK_LEFT, None, "|ab\U0001F600 cd, ef"},
        {1, 3, VK_UP, None, "a^b|\U0001F600 cd, ef"},  // nothing in a single line; 3 is inside a character
        {1, 3, VK_DOWN, None, "a^b|\U0001F600 cd, ef"},
        {2, 2, VK_DELETE, None, "ab| cd, ef"},
        {5, 2, VK_DELETE, None, "ab|cd, ef"},
        {5, 5, VK_DELETE, WithCtrl, "ab\U0001F600 |ef"},
    };
    for (const auto& [anchor, caret, key, keys, after] : cases) {
        Edit core(u"ab\U0001F600 cd, ef"_s);
        core.Select(anchor, caret);
        core.Key(key, keys);
        EXPECT_EQ(Show(core), after) << anchor << " " << caret << " " << key;
    }
}

TEST(TextCore, ArrowsLeadWhereTheyPoint) {
    const struct {
        QString Text;
        int Anchor, Caret, Key;
        ShiftState Keys;
        int After;
    } cases[] = {
        {u"שלום עולם"_s, 2, 2, VK_LEFT, None, 3},     {u"שלום עולם"_s, 2, 2, VK_RIGHT, None, 1},
        {u"שלום עולם"_s, 1, 3, VK_LEFT, None, 3},     {u"שלום עולם"_s, 3, 1, VK_RIGHT, None, 1},
        {u"שלום עולם"_s, 1, 1, VK_LEFT, WithCtrl, 5}, {u"שלום עולם"_s, 7, 7, VK_RIGHT, WithShift, 6},
        {u"ab שלום"_s, 4, 4, VK_LEFT, None, 3},       {u"שלום\r\nab"_s, 7, 7, VK_LEFT, None, 6},
        {u"ab\r\nשלום"_s, 5, 5, VK_LEFT, None, 6},
    };
    for (const auto& [text, anchor, caret, key, keys, after] : cases) {
        Memo core(text, {200, 50});
        core.Select(anchor, caret);
        core.Key(key, keys);
        EXPECT_EQ(core.Caret(), after) << text.toStdString() << " " << caret << " " << key;
    }
    Edit password(u"שלום"_s);
    TextStyle style = password.Style();
    style.PasswordChar = u'*';
    password.SetStyle(style);
    password.Select(2, 2);
    password.Key(VK_LEFT, None);
    EXPECT_EQ(password.Caret(), 1);
}

// An accent or a vowel sign that was mistyped needn't cost the letter.
TEST(TextCore, BackspaceTakesWhatWasTypedLast) {
    const std::pair<QString, std::string> cases[] = {
        {u"ae\u0301"_s, "ae|"},
        {u"น้ำ"_s, "น้|"},
        {u"नि"_s, "न|"},
        {u"a\U0001F44D\U0001F3FD"_s, "a|"},
        {u"a\u2764\uFE0F"_s, "a|"},
        {u"a\r\n"_s, "a|"},
        {u"a\U0001F1E9\U0001F1EA"_s, "a|"},
        {u"a"_s, "|"},
    };
    for (const auto& [text, after] : cases) {
        Memo core(text, {200, 50});
        core.Select(int(text.size()), int(text.size()));
        core.Type(u'\b');
        EXPECT_EQ(Show(core), after);
    }
}

TEST(TextCore, WordsOfALongTextAreFoundFromWhereTheCaretIs) {
    QString text = QString(u"one two, \"three\" 中文 it's 1,5\r\n"_s).repeated(100);
    text.insert(text.size() / 2, QString(5000, u'x'));
    Memo core(text, {200, 50});
    for (int caret = 1; caret < text.size(); caret += caret % 7 == 0 ? 311 : 97) {
        core.Select(caret, caret);
        const int from = core.Caret();
        for (const int key : {VK_LEFT, VK_RIGHT}) {
            QTextBoundaryFinder words(QTextBoundaryFinder::Word, text);
            words.setPosition(from);
            const auto step = [&] { return key == VK_LEFT ? words.toPreviousBoundary() : words.toNextBoundary(); };
            const auto begins_word = [&] {
                const qsizetype place = words.position();
                return words.boundaryReasons() & QTextBoundaryFinder::StartOfItem ||
                       (place > 0 && place < text.size() && text[place - 1].isSpace() && !text[place].isSpace());
            };
            while (step() >= 0 && !begins_word())
                continue;
            core.Select(from, from);
            core.Key(key, WithCtrl);
            ASSERT_EQ(core.Caret(), words.position() >= 0 ? words.position()
                                    : key == VK_LEFT      ? 0
                                                          : text.size())
                << from;
        }
    }
}

TEST(TextCore, SettingTheTextPutsTheCaretFirst) {
    Edit core(u"abc"_s);
    core.Select(0, -1);
    core.TakeChanges();
    core.SetText(u"defg"_s);
    EXPECT_EQ(Show(core), "|defg");
    const TextChanges changes = core.TakeChanges();
    EXPECT_TRUE(changes.Text && changes.Selection);
    EXPECT_FALSE(core.TakeChanges().Text);
    EXPECT_FALSE(core.CanUndo());
}

TEST(TextCore, OnlyThePersonIsLimited) {
    Edit core(u"abcde"_s);
    core.MaxLength = 4;
    core.Select(5, 5);
    Type(core, u"f"_s);
    EXPECT_EQ(Show(core), "abcde|");
    core.ReplaceSelection(u"fg"_s);
    EXPECT_EQ(Show(core), "abcdefg|");
    core.Select(1, -1);
    core.Enter(u"x\U0001F600\U0001F600"_s);
    EXPECT_EQ(Show(core), "ax\U0001F600|");
    core.Select(1, 2);
    Type(core, u"\U0001F600"_s);  // has room for one half only
    EXPECT_EQ(Show(core), "a^x|\U0001F600");

    core.ReadOnly = true;
    Type(core, u"b\b"_s);
    core.Key(VK_DELETE, {});
    core.Enter(u"b"_s);
    EXPECT_EQ(Show(core), "a^x|\U0001F600");
}

TEST(TextCore, UndoGoesBackAndForth) {
    Edit core(u"one two"_s);
    core.Select(3, 7);
    Type(core, u", 2\b\b\b\be"_s);  // also erases what was there before
    EXPECT_EQ(Show(core), "one|");
    for (int round = 0; round < 2; ++round) {
        core.Undo();
        EXPECT_EQ(Show(core), "on^e two|");
        core.Undo();
        EXPECT_EQ(Show(core), "on^e|");
    }
    core.Select(0, 0);
    Type(core, u"x"_s);  // elsewhere: a change of its own
    core.Undo();
    EXPECT_EQ(Show(core), "|one");
    core.ReplaceSelection(u"by code "_s);
    core.Undo();
    EXPECT_EQ(Show(core), "|one");
}

TEST(TextCore, CaseAndPassword) {
    Edit core(u"Secret Word"_s);
    TextStyle style = core.Style();
    style.Case = CharCase::Upper;
    style.PasswordChar = u'*';
    core.SetStyle(style);
    core.Select(3, 3);
    Type(core, u"x中"_s);
    EXPECT_EQ(Show(core), "SECX中|RET WORD");
    EXPECT_EQ(core.PlaceOf(5), (TPoint{25, 0}));  // an ideograph is as wide as any star
    EXPECT_EQ(core.Rows().Text(), QString(13, u'*'));
    core.Key(VK_RIGHT, WithCtrl);  // tells nothing of the words
    EXPECT_EQ(core.Caret(), 13);
    core.SelectWordAt({2, 2});
    EXPECT_EQ(core.SelectedText(), core.Text());
}

TEST(TextCore, ALineScrollsWithItsCaret) {
    Edit core(u"abcdefghijklmnopqrst"_s, 31);
    core.TakeChanges();
    core.Select(6, 6);
    EXPECT_EQ(core.CaretRect(), (TRect{30, 0, 31, 10}));
    EXPECT_FALSE(core.TakeChanges().ScrolledHorizontally);
    core.Key(VK_RIGHT, {});
    EXPECT_TRUE(core.TakeChanges().ScrolledHorizontally);
    EXPECT_EQ(core.PositionAt({0, 0}), 3);
    core.Select(0, -1);
    EXPECT_EQ(core.CaretRect().Left, 30);
    core.Select(-1, 0);  // nothing selected, the caret stays
    EXPECT_EQ(core.Caret(), 20);
    core.TakeChanges();
    core.Select(0, 19);  // the anchor needn't be seen
    EXPECT_FALSE(core.TakeChanges().ScrolledHorizontally);
    core.Key(VK_HOME, {});
    EXPECT_EQ(core.ScrolledBy(), 0);

    TextStyle style = core.Style();
    style.Alignment = Alignment::Right;
    style.Size.Width = 151;
    core.SetStyle(style);
    EXPECT_EQ(core.PlaceOf(0), (TPoint{50, 0}));
    EXPECT_EQ(core.PositionAt({63, 3}), 3);
}

TEST(TextCore, MemoRowsAreWhatOneSees) {
    // "one two", "three", "", "数据 4", the second row wrapped.
    Memo core(u"one two three\r\n\r\n数据 4"_s, {40, 20});
    EXPECT_EQ(core.Rows().Count(), 4);
    EXPECT_EQ(core.Rows().Start(1), 8);
    EXPECT_EQ(core.Rows().Start(2), 15);
    EXPECT_EQ(core.Rows().Start(3), 17);

    const auto at = [&](int key, ShiftState shift = {}) {
        core.Key(key, shift);
        return core.Caret();
    };
    EXPECT_EQ(at(VK_END), 7);  // stays in its row
    EXPECT_EQ(at(VK_DOWN), 13);
    EXPECT_EQ(at(VK_DOWN), 15);  // the empty row
    EXPECT_EQ(at(VK_DOWN), 21);  // back in the column of the first one
    EXPECT_EQ(at(VK_DOWN), 21);
    EXPECT_EQ(core.TopRow(), 2);
    EXPECT_EQ(at(VK_UP), 15);
    EXPECT_EQ(at(VK_LEFT), 13);  // a line break is one step
    EXPECT_EQ(at(VK_HOME), 8);
    EXPECT_EQ(at(VK_NEXT), 17);
    EXPECT_EQ(at(VK_HOME, WithCtrl | WithShift), 0);
    EXPECT_EQ(core.SelectionEnd(), 17);
    EXPECT_EQ(core.TopRow(), 0);

    core.Select(3, 3);
    Type(core, u"\r"_s);
    EXPECT_EQ(Show(core), "one/| two three//数据 4");
    Type(core, u"\b"_s);
    EXPECT_EQ(Show(core), "one| two three//数据 4");
    core.Enter(u"\r\n"_s);
    EXPECT_EQ(core.Rows().Count(), 5);
}

TEST(TextCore, TheMouseSelects) {
    Memo core(u"one, two\r\nthree"_s, {100, 20});
    core.Press({9, 5}, false);
    EXPECT_EQ(Show(core), "on|e, two/three");
    core.DragTo({12, 15});
    EXPECT_EQ(Show(core), "on^e, two/th|ree");
    core.Press({500, -5}, true);
    EXPECT_EQ(Show(core), "on^e, two|/three");
    for (const int x : {1, 7, 14}) {
        core.SelectWordAt({x, 0});
        EXPECT_EQ(Show(core), "^one|, two/three");
    }
    core.SelectWordAt({90, 0});
    EXPECT_EQ(Show(core), "one, ^two|/three");
    core.SetText(u"a\r\n\r\nb"_s);
    core.SelectWordAt({90, 10});
    EXPECT_EQ(Show(core), "a/|/b");
}

TEST(TextCore, ShowsWhatIsBeingComposed) {
    Edit core(u"ab"_s);
    core.Select(1, 1);
    core.Compose(u"ni hao"_s, 2);
    EXPECT_EQ(core.Text(), u"ab"_s);
    EXPECT_EQ(core.Rows().Text(), u"ani haob"_s);
    EXPECT_EQ(core.CaretRect().Left, 15);
    EXPECT_EQ(core.PlaceOf(2).X, 40);
    EXPECT_EQ(core.PositionAt({20, 0}), 1);
    EXPECT_EQ(core.PositionAt({40, 0}), 2);
    core.Key(VK_SHIFT, WithShift);  // is of no concern
    EXPECT_TRUE(core.IsComposing());

    Type(core, u"你"_s);
    core.Compose(u"h"_s, 1);
    EXPECT_EQ(core.Rows().Text(), u"a你hb"_s);
    core.Compose({}, 0);
    EXPECT_EQ(Show(core), "a你|b");
    EXPECT_EQ(core.Rows().Text(), core.Text());
    core.Undo();
    EXPECT_EQ(Show(core), "a|b");

    Edit selected(u"abcd"_s);
    selected.Select(1, 3);
    selected.Compose(u"ni"_s, 2);
    EXPECT_EQ(selected.Rows().Text(), u"anid"_s) << "in place of what it will replace";
    EXPECT_EQ(selected.CaretRect().Left, 15);
    EXPECT_EQ(selected.PlaceOf(4).X, 20);
    EXPECT_EQ(selected.PositionAt({20, 0}), 4);
    selected.Compose(u"h"_s, 1);
    EXPECT_EQ(selected.Rows().Text(), u"ahd"_s);
    selected.Compose({}, 0);
    EXPECT_EQ(selected.Rows().Text(), u"abcd"_s);
    EXPECT_EQ(selected.SelectedText(), u"bc"_s);
}

TEST(TextCore, PaintsLikeTextOnACanvas) {
    QImage sheet = Sheet(300, 60), expected = Sheet(300, 60);
    TCanvas canvas(sheet), plain(expected);
    TFont font;
    font.Name = u"DejaVu Sans"_s;
    TextCore core;
    core.SetStyle(
        {.Font = font, .Size = {300, 60}, .LeftMargin = 2, .MultiLine = true, .Alignment = Alignment::Center});
    core.SetText(u"AVAT 数据, fi\r\nsecond"_s);
    core.Paint(canvas, clBlack, true);
    plain.Font = font;
    plain.Font.Color = clBlack;
    for (int y = 0; const QString& line : {u"AVAT 数据, fi"_s, u"second"_s}) {
        plain.TextOut(2 + (297 - plain.TextWidth(line)) / 2, y, line);
        y += FontHeight(font);
    }
    EXPECT_EQ(sheet, expected);

    Memo selected(u"ab\r\nc"_s, {11, 20});
    selected.Select(1, 5);
    QImage small = Sheet(11, 20);
    TCanvas on_small(small);
    selected.Paint(on_small, clBlack, true);
    EXPECT_EQ(Letters(small, {{clWhite, '.'}, {clBlack, 'K'}, {ColorToRGB(clHighlight), 'H'}}), R"(
.....HHHHH.
KKKK.....H.
KKKK.....H.
KKKK.....H.
KKKK.....H.
KKKK.....H.
KKKK.....H.
KKKK.....H.
.....HHHHH.
.....HHHHH.
HHHHH......
....H......
....H......
....H......
....H......
....H......
....H......
....H......
HHHHH......
HHHHH......
)");
}

// What is read from the right stands there: the caret, the selection and the blank where a row was wrapped.
TEST(TextCore, ARowIsReadAsItsLine) {
    TextCore core;
    TFont font;
    font.Name = u"DejaVu Sans"_s;
    const QString first = u"שלום עולם "_s, second = u"ab שלום"_s;
    const int room = RunWidth(font, first.trimmed()) + 1;
    core.SetStyle({.Font = font,
                   .Size = {room, 60},
                   .RightMargin = 0,
                   .MultiLine = true,
                   .WordWrap = true,
                   .Alignment = Alignment::Right});
    core.SetText(first + second);
    ASSERT_EQ(core.Rows().Start(1), first.size());
    EXPECT_EQ(core.PlaceOf(0).X, room);
    EXPECT_EQ(core.PlaceOf(int(first.size())).X, room) << "the Latin word comes first, on the right";

    core.Select(int(first.size()), int(first.size()) + 2);
    QImage sheet = Sheet(room, 60);
    TCanvas canvas(sheet);
    core.Paint(canvas, clBlack, true);
    const int y = 2 * core.Rows().RowHeight() - 1, word = RunWidth(font, u"ab");
    EXPECT_EQ(canvas.Pixel(room - 1, y), ColorToRGB(clHighlight));
    EXPECT_EQ(canvas.Pixel(room - word, y), ColorToRGB(clHighlight));
    EXPECT_EQ(canvas.Pixel(room - word - 1, y), clWhite);
}

TEST(TextCore, TextsFromElsewhereHaveOtherLineBreaks) {
    const auto rows = [](const TextCore& core) {
        std::vector<int> starts;
        for (int row = 0; row < core.Rows().Count(); ++row)
            starts.push_back(core.Rows().Start(row));
        return starts;
    };
    Memo memo(u"a\nb\rc\r\nd\n"_s, {200, 100});
    EXPECT_EQ(rows(memo), (std::vector{0, 2, 4, 7, 9}));
    memo.Select(3, 5);
    memo.Type(u'\b');  // what is left of two breaks can be one
    EXPECT_EQ(Show(memo), "a\nb|/d\n");
    memo.SetText(u"a\rx\nb"_s);
    memo.Select(2, 3);
    memo.Type(u'\b');
    EXPECT_EQ(rows(memo), (std::vector{0, 3}));

    const Edit single(u"ab\u2028cd"_s);
    EXPECT_EQ(single.PlaceOf(5).X, 20) << "the caret follows the letters";
}

// A model of plain strings does the same; and the rows are always those of a text that was laid out at once.
TEST(TextCore, TenThousandRandomEdits) {
    struct Model {
        QString Text;
        int Anchor = 0, Caret = 0;

        int Step(int from, int by) const {
            const int to = std::clamp(from + by, 0, int(Text.size()));
            const bool inside = to > 0 && to < Text.size() &&
                                ((Text[to - 1] == u'\r' && Text[to] == u'\n') || Text[to].isLowSurrogate());
            return inside ? to + by : to;
        }
        void Put(const QString& text) {
            const int start = std::min(Anchor, Caret);
            Text.replace(start, std::abs(Caret - Anchor), text);
            Anchor = Caret = start + int(text.size());
        }
        void Erase(int by) {
            if (Anchor == Caret)
                Anchor = Step(Caret, by);
            Put({});
        }
        void Move(int to, bool extend) {
            Caret = to;
            if (!extend)
                Anchor = to;
        }
    };

    std::mt19937 random(WalkSeed(20));
    const auto any = [&](int count) { return int(random() % unsigned(count)); };
    // clang-format off
    const QString texts[] = {u"a"_s,     u" "_s,          u"word"_s, u"\t"_s,
                             u"中文。"_s, u"\U0001F600"_s, u"\r\n"_s, u"b\r\nc"_s,
                             u"\n"_s};
    // clang-format on
    Memo core({}, {60, 50});
    Model model;
    for (int step = 0; step < 10000; ++step) {
        const QString& text = texts[any(9)];
        const bool extend = any(2) == 0, leaves_selection = !extend && model.Anchor != model.Caret;
        const ShiftState shift = extend ? WithShift : None;
        switch (any(9)) {
            case 0:
            case 1:
                core.ReplaceSelection(text);
                model.Put(text);
                break;
            case 2:
                core.Enter(text);
                model.Put(text);
                break;
            case 3:
                core.Type(u'\b');
                model.Erase(-1);
                break;
            case 4:
                core.Key(VK_DELETE, {});
                model.Erase(1);
                break;
            case 5:
                core.Key(VK_LEFT, shift);
                model.Move(leaves_selection ? std::min(model.Anchor, model.Caret) : model.Step(model.Caret, -1),
                           extend);
                break;
            case 6:
                core.Key(VK_RIGHT, shift);
                model.Move(leaves_selection ? std::max(model.Anchor, model.Caret) : model.Step(model.Caret, 1), extend);
                break;
            case 7: {
                const int anchor = model.Step(model.Step(any(int(model.Text.size()) + 1), 1), -1);
                const int caret = model.Step(model.Step(any(int(model.Text.size()) + 1), 1), -1);
                core.Select(anchor, caret);
                model.Anchor = anchor;
                model.Caret = caret;
                break;
            }
            case 8: {
                const QString before = core.Text();
                core.Undo();
                core.Undo();
                ASSERT_EQ(core.Text(), before) << step;
                core.Select(model.Anchor, model.Caret);
                break;
            }
        }
        if (model.Text.size() > 400) {
            core.SetText(u"anew"_s);
            model = {u"anew"_s};
        }
        ASSERT_EQ(core.Text(), model.Text) << step;
        ASSERT_EQ(core.Caret(), model.Caret) << step;
        ASSERT_EQ(core.SelectionStart(), std::min(model.Anchor, model.Caret)) << step;

        TextRows at_once;
        at_once.SetStyle(core.Rows().Style());
        at_once.SetText(core.Text());
        ASSERT_EQ(core.Rows().Count(), at_once.Count()) << step;
        for (int row = 0; row < at_once.Count(); ++row)
            ASSERT_EQ(core.Rows().Start(row), at_once.Start(row)) << step;
        const TRect caret = core.CaretRect();
        ASSERT_TRUE(caret.Left >= 0 && caret.Right <= 60 && caret.Top >= 0 && caret.Bottom <= 50) << step;
    }
}

}  // namespace kwv

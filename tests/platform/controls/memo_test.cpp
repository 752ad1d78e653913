#include "platform/controls/memo.h"

#include "platform/base/change_lock.h"
#include "platform/base/clock.h"
#include "tests/platform/controls/control_test.h"
#include "tests/support/longer_runs.h"

#include <random>

namespace kwv {

using ::testing::ElementsAre;
using ::testing::IsEmpty;

namespace {

class MemoTest : public ControlTest {
protected:
    // Inside its frame it is 50 wide and 30 high: three rows of ten letters.
    TMemo* const memo = Put<TMemo>(10, 10, 54, 34);
};

}  // namespace

TEST_F(MemoTest, EnterAndTabCountWhereTheyAreWanted) {
    auto* const other = Put<TMemo>(10, 60, 54, 34);
    Show();
    hand.Type(u"a"_s);
    hand.Key(u"Return"_s);
    hand.Type(u"b"_s);
    EXPECT_EQ(memo->Text(), u"a\r\nb"_s);
    memo->WantReturns = false;
    hand.Key(u"Return"_s);
    hand.Key(u"Ctrl+Return"_s);
    EXPECT_EQ(memo->Text(), u"a\r\nb\r\n"_s);
    memo->WantTabs = true;
    hand.Key(u"Tab"_s);
    EXPECT_EQ(memo->Text(), u"a\r\nb\r\n\t"_s);
    memo->WantTabs = false;
    hand.Key(u"Tab"_s);
    EXPECT_TRUE(other->Focused());
}

TEST_F(MemoTest, WrappedRowsCount) {
    memo->SetText(u"one two three\r\nfour"_s);  // "one two", "three", "four"
    EXPECT_EQ(memo->Perform(EM_LINEINDEX, 1), 8);
    EXPECT_EQ(memo->Perform(EM_LINEINDEX, 2), 15);
    EXPECT_EQ(memo->Perform(EM_LINEINDEX, 3), -1);
    memo->SetCaretPos({2, 2});
    EXPECT_EQ(memo->Caret(), 17);
    EXPECT_EQ(memo->CaretPos(), (TPoint{2, 2}));
    EXPECT_EQ(memo->PlaceOf(17), (TPoint{10, 20}));

    memo->SetScrollBars(ScrollStyle::Both);  // nothing is wrapped any more
    EXPECT_EQ(memo->Perform(EM_LINEINDEX, 1), 15);
    memo->SetScrollBars(ScrollStyle::Vertical);
    EXPECT_GT(memo->Perform(EM_LINEINDEX, -1), 8);
}

TEST_F(MemoTest, ScrollsOnWhileTheMouseSelectsAndRestsBeyondAnEdge) {
    Clock::Hold(QDateTime::currentDateTime());
    Show();
    memo->SetText(u"a\r\n"_s.repeated(20));
    hand.Move(*memo, 3, 15);
    hand.Press();
    const auto selected_after_a_second = [&] {
        for (int tenth = 0; tenth < 10; ++tenth) {
            Clock::Advance(100);
            Settle();
        }
        return memo->SelLength();
    };
    hand.Move(*memo, 3, 36);
    const int at_once = memo->SelLength();
    EXPECT_GE(selected_after_a_second(), at_once + 30);
    hand.Move(*memo, 3, 25);
    const int inside = memo->SelLength();
    EXPECT_EQ(selected_after_a_second(), inside);
    hand.Move(*memo, 3, -6);
    selected_after_a_second();
    EXPECT_EQ(memo->CaretPos().Y, 0);
    hand.Release();
    Clock::Release();
}

TEST_F(MemoTest, ThreeClicksSelectTheLine) {
    memo->SetText(u"0\r\none two three\r\nfour"_s);  // in rows of ten letters
    Show();
    SetMouseManner({{}, 50});
    for (const char* const selected : {"", "three", "one two three", "three"}) {
        ClickMouse(*form->Widget(), {10 + 2 + 7, 10 + 2 + 25});
        EXPECT_EQ(memo->SelText().toStdString(), selected);
    }
    SetMouseManner({});
}

TEST_F(MemoTest, DragsOnByWholeWordsAndLines) {
    memo->SetText(u"one two\r\nsix four\r\nfive"_s);
    Show();
    const auto place = [](int column, int row) { return QPoint(14 + 5 * column, 17 + 10 * row); };
    const auto selected_at = [&](int column, int row) {
        MoveMouse(*form->Widget(), place(column, row));
        return memo->SelText().toStdString();
    };
    SetMouseManner({{}, 50});
    ClickMouse(*form->Widget(), place(5, 0));
    PressMouse(*form->Widget(), place(5, 0));
    EXPECT_EQ(selected_at(1, 1), "two\r\nsix");
    EXPECT_EQ(selected_at(1, 0), "one two");
    ReleaseMouse(*form->Widget(), place(1, 0));
    EXPECT_EQ(selected_at(5, 1), "one two") << "the button is up";

    for (int click = 0; click < 2; ++click)
        ClickMouse(*form->Widget(), place(5, 1));
    PressMouse(*form->Widget(), place(5, 1));
    EXPECT_EQ(selected_at(1, 2), "six four\r\nfive");
    EXPECT_EQ(selected_at(5, 0), "one two\r\nsix four");
    ReleaseMouse(*form->Widget(), place(5, 0));
    SetMouseManner({});

    memo->OnDblClick = [](auto&) {
        const auto dialog = MakeOwned<TForm>();
        InNextLoop([&] {
            LiftButton(Qt::LeftButton);
            dialog->Result = mrOk;
        });
        dialog->ShowModal();
    };
    MoveMouse(*form->Widget(), place(5, 0));
    SetMouseManner({{}, 50});
    ClickMouse(*form->Widget(), place(5, 0));
    PressMouse(*form->Widget(), place(5, 0));
    EXPECT_EQ(selected_at(1, 1), "two") << "the button went up over the dialog";
    SetMouseManner({});
}

TEST_F(MemoTest, ScrollsAndKeepsStripsFree) {
    Show();
    const Listening parent = Desk::Get().AddProcedure(*form, [&](TMessage& message, const auto& next) {
        if (message.Msg == WM_COMMAND)
            log.push_back(message.WParam == EN_VSCROLL ? "v" : message.WParam == EN_HSCROLL ? "h" : "change");
        next(message);
    });
    memo->SetBounds(10, 10, 54 + 17, 34 + 17);
    memo->SetScrollBars(ScrollStyle::Both);
    memo->Lines().SetText(u"1\n2\n3\n4\na longer line\n"_s);
    EXPECT_THAT(TakeLog(), ElementsAre("change")) << "once";
    EXPECT_EQ(memo->ClientRect(), (TRect{0, 0, 50, 30}));

    const ScrollStrip vertical = memo->Strip(ScrollBarKind::Vertical);
    EXPECT_TRUE(vertical.Visible && vertical.Enabled);
    const TPoint corner = form->ClientToScreen({10 + 2, 10 + 2});
    EXPECT_EQ(vertical.Bounds, (TRect{corner.X + 50, corner.Y, corner.X + 67, corner.Y + 30}));
    EXPECT_EQ(vertical.Values, (ScrollValues{0, 5, 3, 0}));
    EXPECT_EQ(memo->Strip(ScrollBarKind::Horizontal).Values, (ScrollValues{0, 64, 50, 0}));

    const auto top = [&] { return memo->Strip(ScrollBarKind::Vertical).Values.Position; };
    memo->Perform(WM_VSCROLL, SB_LINEDOWN);
    EXPECT_EQ(top(), 1);
    memo->Perform(WM_VSCROLL, SB_THUMBTRACK, 2);
    EXPECT_EQ(top(), 2);
    memo->Perform(WM_HSCROLL, SB_PAGEDOWN);
    EXPECT_EQ(memo->PlaceOf(0), (TPoint{-15, -20}));
    EXPECT_THAT(TakeLog(), ElementsAre("v", "v", "h"));
    memo->Perform(EM_LINESCROLL, 0, -1);
    EXPECT_EQ(top(), 1);
    hand.Move(*memo, 5, 5);
    hand.Wheel(-1);
    EXPECT_EQ(top(), 3);
    hand.Wheel(1);
    EXPECT_EQ(top(), 0);
    EXPECT_EQ(memo->Caret(), 0);
}

TEST_F(MemoTest, ItsLinesChangeOneByOneAsInAPlainList) {
    std::mt19937 random(WalkSeed(3));
    const auto below = [&](int count) { return int(random() % unsigned(count)); };
    const QString texts[] = {u"a"_s, u"bcd"_s, QString(), u"e\nf"_s};
    QStringList plain;
    for (int step = 0; step < 500; ++step) {
        if (below(50) == 0) {
            plain = below(2) ? QStringList{u"x"_s, QString(), u"y"_s} : QStringList();
            memo->SetText(plain.join(below(2) ? u"\r\n"_s : u"\n"_s));
        }
        const QString& text = texts[below(4)];
        const int count = int(plain.size()), index = below(count + 1), what = below(3);
        if (what == 0 || index == count) {
            plain.insert(index, text);
            memo->Lines().Insert(index, text);
        } else if (what == 1 || count > 9) {
            plain.removeAt(index);
            memo->Lines().Delete(index);
        } else {
            plain[index] = text;
            memo->Lines().Put(index, text);
        }
        const QString joined = plain.join(u"\r\n"_s).replace(u"e\nf"_s, u"e\r\nf"_s);
        plain = joined.isEmpty() ? QStringList() : joined.split(u"\r\n"_s);
        ASSERT_EQ(memo->Lines().Lines(), plain) << "step " << step;
    }
}

TEST_F(MemoTest, ALogIsFollowedOrReadInPeace) {
    memo->SetScrollBars(ScrollStyle::Horizontal);  // it shows two rows
    Show();
    const auto top = [&] { return memo->FirstVisibleCharacter() / 3; };
    const auto row_at_top = [&] { return memo->Lines().Get(top()); };
    for (char letter = 'a'; letter <= 'j'; ++letter)
        memo->Lines().Add(QChar(letter));
    const int end = memo->Caret();
    EXPECT_EQ(end, 28);
    EXPECT_GE(memo->PlaceOf(end).Y, 0);
    EXPECT_LT(memo->PlaceOf(end).Y, memo->ClientRect().Height());

    memo->Select(7, 6);  // "c"
    memo->Perform(EM_LINESCROLL, 0, 2);
    const QString seen = row_at_top();
    const auto expect_the_same = [&](const char* after) {
        EXPECT_EQ(row_at_top(), seen) << after;
        EXPECT_EQ(memo->SelText(), u"c"_s) << after;
        EXPECT_EQ(memo->Caret(), memo->SelStart()) << after;
    };
    memo->Lines().Add(u"k"_s);
    expect_the_same("a line at the end");
    memo->Lines().Delete(0);
    expect_the_same("the first line is gone");
    {
        const Updating update(memo->Lines());
        memo->Lines().Add(u"l"_s);
        memo->Lines().Delete(0);
    }
    expect_the_same("both in one update");

    memo->Lines().SetText(u"x\ny\nz"_s);
    EXPECT_EQ(memo->Caret(), 0) << "a new text is read from its start";

    memo->SetSelStart(memo->Text().size());
    memo->OnChange = [&](TPersistent&) {
        if (memo->Lines().Count() > 3)
            memo->Lines().Delete(0);
    };
    memo->Lines().Add(u"the end"_s);
    EXPECT_EQ(memo->Text(), u"y\r\nz\r\nthe end"_s);
    EXPECT_EQ(memo->Caret(), memo->Text().size());
}

TEST_F(MemoTest, ItsLinesAreAList) {
    TStrings& lines = memo->Lines();
    EXPECT_EQ(lines.Count(), 0);
    for (const QString& line : {u"a"_s, QString(), u"b"_s})
        lines.Add(line);
    EXPECT_EQ(memo->Text(), u"a\r\n\r\nb"_s);
    EXPECT_EQ(lines.Text(), memo->Text());
    lines.Delete(1);
    lines.Put(0, u"c"_s);
    EXPECT_EQ(lines.Lines(), (QStringList{u"c"_s, u"b"_s}));
    EXPECT_THROW(lines.Get(2), EListError);
    TStringList other;
    other.SetText(u"x\ny"_s);
    int changes = 0;
    memo->OnChange = [&](TPersistent&) { ++changes; };
    lines.Assign(other);
    EXPECT_EQ(memo->Text(), u"x\r\ny"_s);
    EXPECT_EQ(changes, 1);
}

TEST_F(MemoTest, AVeryLongWordTakesNoLongerThanItsRows) {
    memo->SetText(QString(300'000, u'x'));
    EXPECT_EQ(memo->Perform(EM_LINEINDEX, 29'999), 299'990);
}

}  // namespace kwv

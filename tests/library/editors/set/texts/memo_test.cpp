#include "library/editors/set/texts/memo.h"

#include "library/editors/set/texts/inner_memo.h"
#include "platform/base/clock.h"
#include "platform/windows/dialogs.h"
#include "tests/library/editors/dropdown/drop_down_test.h"
#include "tests/library/editors/set/painted_cell.h"

#include <QInputMethodEvent>

namespace kwv {
namespace {

using ::testing::ElementsAre;
using Memo = DropDownTest;

TEST_F(Memo, PassesTheStepsOfEveryEditor) {
    CheckEditor<TqvMemo>(
        {.Value = u"one\r\ntwo", .Change = [](Hand& person, TqvCustomEdit&) { person.Key(u"Return"_s); }});
}

TEST_F(Memo, InsertsNoMoreThanMaxLengthHasRoomFor) {
    auto& memo = AddEditor<TqvMemo>(Variant::Null());
    memo.Properties().SetMaxLength(5);
    Enter(memo);
    const struct {
        int Start, Length;
        QString Text;
    } cases[] = {{3, 0, u"abcde"_s}, {0, 0, u"deabc"_s}, {1, 1, u"adefc"_s}};
    for (const auto& [start, length, text] : cases) {
        memo.SetEditValue(u"abc");
        memo.SetSelection(start, length);
        memo.SetSelText(u"defg"_s);
        EXPECT_EQ(memo.Text(), text);
        EXPECT_TRUE(memo.EditModified());
    }
}

TEST_F(Memo, KeepsEmptyLinesAndRepairsReversedBreaks) {
    auto& memo = AddEditor<TqvMemo>(Variant::Null());
    for (const QString& text : {u"x\r\n\r\ny"_s, u"x\n\ry"_s}) {
        memo.Clear();
        memo.SetSelText(text);
        EXPECT_EQ(memo.EditValue().ToString(), u"x\r\n\r\ny");
    }
    Enter(memo);
    memo.SelectAll();
    SetClipboardText(u"a\n\rb"_s);
    Keys({"Ctrl+V"});
    EXPECT_EQ(memo.Text(), u"a\r\n\r\nb");
    Keys({"Ctrl+A", "Ctrl+X"});
    EXPECT_EQ(memo.Text(), u"");
    EXPECT_EQ(ClipboardText(), u"a\r\n\r\nb");
    Keys({"Esc"});
    EXPECT_EQ(memo.Text(), u"x\r\n\r\ny");
}

TEST_F(Memo, ItsLinesSetTheValueBeforeOnChange) {
    auto& memo = AddEditor<TqvMemo>(u"one");
    memo.Properties().OnChange = [&](TPersistent&) { log.push_back(memo.EditValue().ToString().toStdString()); };
    memo.Lines().Add(u"two"_s);
    EXPECT_THAT(log, ElementsAre("one\r\ntwo"));
    memo.Clear();
    EXPECT_TRUE(memo.EditValue().IsNull());
    EXPECT_EQ(memo.Lines().Count(), 0);
}

TEST_F(Memo, TypesATabOnlyIfItWantsTabs) {
    auto& memo = AddEditor<TqvMemo>(Variant::Null());
    auto& next = AddEditor<TqvMemo>(Variant::Null());
    next.Properties().SetWantTabs(true);
    Enter(memo);
    Keys({"Tab", "Tab"});
    EXPECT_EQ(memo.Text(), u"");
    EXPECT_EQ(next.Text(), u"\t");
    EXPECT_TRUE(next.Focused());
}

TEST_F(Memo, InPlaceOneEnterBreaksTheLineAndTheOtherReachesTheOwner) {
    auto& memo = AddEditor<TqvMemo>(Variant::Null(), EditPlacement::Inplace);
    const auto note = [&](const char* event) {
        return [this, event](TWinControl&, int& key, ShiftState) {
            if (key == VK_RETURN)
                log.push_back(event);
        };
    };
    memo.OnKeyDown = note("key");
    memo.OnAfterKeyDown = note("after");
    Show();
    TqvEditDataSlot data;
    memo.ActivateByKey(u'\r', data);
    Settle();
    log.clear();
    EXPECT_EQ(memo.Text(), u"");

    Keys({"Return"});
    memo.Properties().SetWantReturns(false);
    Keys({"Ctrl+Return"});
    EXPECT_EQ(memo.Text(), u"\r\n\r\n");
    EXPECT_THAT(log, ElementsAre());

    Keys({"Return"});
    EXPECT_EQ(memo.Text(), u"\r\n\r\n");
    EXPECT_THAT(log, ElementsAre("key", "after"));
}

TEST_F(Memo, WithBothBarsItDoesNotWrapAndTheyFollowTheCaret) {
    const QString line = u"word "_s.repeated(30);
    auto& memo = AddEditor<TqvMemo>(QString(line + u"\r\n"_s).repeated(19) + line);
    EXPECT_EQ(memo.ScrollBar(ScrollBarKind::Vertical), nullptr);
    memo.Properties().SetScrollBars(ScrollStyle::Both);
    Enter(memo);
    TqvScrollBar &across = *memo.ScrollBar(ScrollBarKind::Horizontal), &down = *memo.ScrollBar(ScrollBarKind::Vertical);
    ASSERT_TRUE(across.Visible() && down.Visible());
    EXPECT_EQ(down.BoundsRect().Right, memo.ViewInfo().ClientRect.Right);
    EXPECT_EQ(across.BoundsRect().Bottom, memo.ViewInfo().ClientRect.Bottom);

    Keys({"Ctrl+End"});
    EXPECT_EQ(memo.CaretPos(), (TPoint{150, 19}));
    EXPECT_GT(across.Position(), 500);
    const int last_top = down.Position();
    EXPECT_GT(last_top, 10);
    hand.Click(down, 5, 5);
    EXPECT_EQ(down.Position(), last_top - 1);
    Keys({"Ctrl+Home"});
    EXPECT_EQ(across.Position() + down.Position(), 0);
}

TEST_F(Memo, AfterAWordOfSeveralLinesItLooksAsIfAllWerePaintedAnew) {
    Clock::Hold(Clock::Now());  // or the caret would blink between two pictures
    const AtScopeEnd release(Clock::Release);
    auto& memo = AddEditor<TqvMemo>(u"one\r\ntwo\r\nthree"_s);
    Enter(memo);
    memo.SetSelStart(3);
    QInputMethodEvent word;
    word.setCommitString(u"a\nb"_s);
    QCoreApplication::sendEvent(form->Widget(), &word);
    Settle();
    EXPECT_EQ(memo.Text(), u"onea\r\nb\r\ntwo\r\nthree"_s);
    const QImage typed = form->Picture();
    form->InvalidateWithChildren();
    Settle();
    EXPECT_TRUE(typed == form->Picture());
}

TEST_F(Memo, AfterEachLetterItLooksAsIfAllWerePaintedAnew) {
    Clock::Hold(Clock::Now());  // or the caret would blink between two pictures
    const AtScopeEnd release(Clock::Release);
    auto& memo = AddEditor<TqvMemo>(u"first\r\n"_s + u"some words to wrap "_s.repeated(3) + u"\r\nlast"_s);
    Enter(memo);
    memo.SetSelStart(46);
    for (const QChar letter : u"a b cdefghijklmnopqrstuvwxyz abcdefghijklmnopqrstuvwxyz"_s) {
        hand.Type(letter);
        const QImage typed = form->Picture();
        memo.Invalidate();
        Settle();
        ASSERT_TRUE(typed == form->Picture()) << memo.SelStart();
    }
}

TEST_F(Memo, IsAsHighAsItsVisibleLinesOrItsText) {
    auto& memo = AddEditor<TqvMemo>(u"a");
    EXPECT_EQ(memo.Height(), 89);
    memo.Properties().SetVisibleLineCount(3);
    EXPECT_EQ(memo.Height(), 4 + 4 + 3 * 10);

    TqvMemoProperties properties;
    const Variant text = u"aaaa bbbb\r\nc";
    PaintedCell<TqvCustomMemoViewInfo> cell(properties, text, {32, 40});
    EXPECT_EQ(cell->TextRows().Count(), 3);
    EXPECT_EQ(cell.SizeFor(text, {.Width = 32}).Height, 2 + 3 * 10);
    EXPECT_EQ(properties.ComposeDisplayText(text), u"aaaa bbbb");
    EXPECT_EQ(properties.ComposeDisplayText(QString(300, u'a')).size(), 250);
    EXPECT_EQ(properties.ComposeDisplayText(QString(QString(249, u'a') + u"𠀀"_s)).size(), 249);
}

}  // namespace
}  // namespace kwv

#include "platform/base/clock.h"
#include "platform/windows/hints.h"
#include "tests/platform/windows/witness.h"

namespace kwv {

namespace {

class Hints : public WindowTest {
protected:
    Hints() { Clock::Hold(QDateTime::currentDateTime()); }
    ~Hints() override { Clock::Release(); }

    static QString Shown() {
        for (const TCustomForm* const window : Desk::Get().Forms())
            if (window->Kind() == WindowKind::Hint && window->Visible())
                return window->Caption();
        return {};
    }
};

}  // namespace

TEST_F(Hints, ComeAfterAPauseAndGoWithThePointer) {
    TWitness* const a = Add("a", 10, 10);
    a->Hint = QStringLiteral("short|and long");
    a->SetShowHint(true);
    Show();
    const SystemMetrics& metrics = Desk::Get().Metrics;
    hand.Move(*a, 5, 5);
    Clock::Advance(metrics.HintPause - 1);
    EXPECT_EQ(Shown(), QString());
    Clock::Advance(1);
    EXPECT_EQ(Shown(), QStringLiteral("short"));
    EXPECT_TRUE(a->Focused());
    hand.Move(*a, 20, 5);
    EXPECT_EQ(Shown(), QStringLiteral("short"));
    hand.Move(*form, 5, 100);
    EXPECT_EQ(Shown(), QString());

    hand.Move(*a, 5, 5);
    Clock::Advance(metrics.HintPause + metrics.HintHidePause);
    EXPECT_EQ(Shown(), QString()) << "it has been there long enough";

    Desk::Get().OnShowHint = [](QString& text, bool&, THintInfo& info) {
        text = QString::number(info.CursorPos.X / 10);
        info.CursorRect = TRect{0, 0, 10, 10}.MovedBy(info.CursorPos.X / 10 * 10, 0);
    };
    hand.Move(*form, 5, 100);
    hand.Move(*a, 5, 5);
    Clock::Advance(metrics.HintPause);
    EXPECT_EQ(Shown(), QStringLiteral("0"));
    hand.Move(*a, 15, 5);
    EXPECT_EQ(Shown(), QStringLiteral("1")) << "the pointer has left the rectangle that was given";
    hand.Move(*form, 5, 100);
    hand.Click(*a, 15, 5);
    hand.Move(*a, 18, 5);
    Clock::Advance(metrics.HintPause);
    EXPECT_EQ(Shown(), QString()) << "a press keeps the hint of its part away";
    hand.Move(*a, 25, 5);
    Clock::Advance(metrics.HintPause);
    EXPECT_EQ(Shown(), QStringLiteral("2")) << "and not those of the others";
    Desk::Get().OnShowHint = {};

    Release(a);
    Settle();
    EXPECT_EQ(Shown(), QString());
}

TEST_F(Hints, OfARightToLeftControlEndWhereOthersBegin) {
    TWitness* const a = Add("a", 10, 10);
    Show();
    THintInfo info;
    info.HintControl = a;
    info.HintPos = {300, 200};
    info.HintMaxWidth = 100;
    Owned<THintWindow> window;
    for (const QString& text : {u"ab\r\nabcde"_s, u"abcde "_s.repeated(20)}) {
        info.HintStr = text;
        a->SetBiDiMode(BiDiMode::RightToLeftNoAlign);
        const TRect usual = FitHintWindow(window, info);
        EXPECT_EQ(usual.Left, 300);
        a->SetBiDiMode(BiDiMode::RightToLeft);
        EXPECT_EQ(FitHintWindow(window, info), usual.MovedBy(1 - usual.Width(), 0));
    }
}

}  // namespace kwv

// A form for the editors of numbers and dates: in en_US, at noon on 15 May 2024.
#pragma once

#include "library/editors/text/text_edit.h"
#include "library/foundation/start_up.h"
#include "platform/base/clock.h"
#include "platform/values/dates.h"
#include "platform/windows/dialogs.h"
#include "tests/library/editors/editor_checks.h"
#include "tests/support/longer_runs.h"

#include <random>

namespace kwv {

struct HeldWorld {
    HeldWorld() {
        SetLocaleForTests(u"en_US"_s);
        Clock::Hold(QDateTime({2024, 5, 15}, {12, 0}));
    }
    ~HeldWorld() {
        Clock::Release();
        UnpinFormats();
        SetLocaleForTests({});
    }
    const StartUp Foundation{LibraryFoundationStartUp()};
};

class ValueEditorTest : private HeldWorld, public EditorTest {
protected:
    static constexpr const char16_t* Locales[] = {u"en_US", u"de_DE", u"zh_CN", u"fi_FI"};

    static TDateTime At(int year, int month, int day, int hour = 0, int minute = 0) {
        return DayWithTime(EncodeDate(year, month, day), EncodeTime(hour, minute, 0, 0));
    }
    static std::string Written(TDateTime date) {
        return FormatDateTime(u"yyyy-mm-dd hh':'nn':'ss"_s, date).toStdString();
    }
    static std::string TextOf(const TqvCustomEdit& edit) { return edit.ComposeDisplayText().toStdString(); }

    void Enter(TqvCustomEdit& edit) {
        if (!elsewhere) {
            elsewhere = Add("Elsewhere", 300, 370);
            elsewhere->SetTabStop(true);
            Show();
        }
        edit.SetFocus();
        Settle();
    }
    void Leave() { hand.Key(u"Tab"_s); }
    void Retype(TqvCustomTextEdit& edit, const QString& text) {
        Enter(edit);
        edit.SelectAll();
        text.isEmpty() ? hand.Key(u"Del"_s) : hand.Type(text);
    }
    // Of which < is Backspace.
    void TypeWithSlips(const QString& typed) {
        for (const QChar sign : typed)
            sign == u'<' ? hand.Key(u"Backspace"_s) : hand.Type(sign);
    }
    void Wait(int milliseconds) {
        Clock::Advance(milliseconds);
        Settle();
    }
    Log TakeErrors() { return std::exchange(errors, {}); }

    // Whatever is typed and pasted, a person is told nothing but these messages.
    void HammerOn(TqvCustomTextEdit& edit, const Log& allowed) {
        const QStringList keys =
            u"Up Down PgUp Left Right Home End Del Backspace Ctrl+A Ctrl+X Ctrl+V Ctrl+Z Return Esc "
            "Tab F4"_s.split(u' ');
        const QStringList texts =
            u"9 0 12 - + . / : e P today 1e999 99:99 5/1/2024 下午 99999999999999999999"_s.split(u' ');
        std::mt19937 random(WalkSeed(19));
        for (int step = 0; step < 120; ++step) {
            if (!edit.Focused())
                Enter(edit);
            SetClipboardText(texts[random() % texts.size()]);
            random() % 2 ? hand.Key(keys[random() % keys.size()]) : hand.Type(texts[random() % 11]);
        }
        EXPECT_THAT(TakeErrors(), ::testing::Each(::testing::AnyOfArray(allowed)));
    }

    TWitness* elsewhere = nullptr;
};

}  // namespace kwv

// Somebody types on while a handler waits for a database or an instrument, in an event loop of its own.
#include "library/editors/text/text_edit.h"
#include "platform/controls/button.h"
#include "platform/windows/dialogs.h"
#include "tests/library/data/controller/list_source.h"
#include "tests/library/grid/editing/edited_grid.h"
#include "tests/support/input.h"
#include "tests/support/outside.h"

#include <QCoreApplication>

namespace kwv {
namespace {

void WaitInLoop() {
    for (int turn = 0; turn < 3; ++turn) {
        QCoreApplication::processEvents();
        QCoreApplication::sendPostedEvents();  // the keys, which a loop in a loop may leave to the outer one
    }
}

class SlowSource : public ListSource {
public:
    using ListSource::ListSource;
    void SetValue(int record, int item, const Variant& value) override {
        WaitInLoop();
        ListSource::SetValue(record, item, value);
    }
};

class TypingAhead : public EditedGrid {
protected:
    // All of them wait before the first one is handled.
    void PressAll(std::initializer_list<const char*> keys) {
        for (const QString key : keys)
            QMetaObject::invokeMethod(
                qApp,
                [this, key] {
                    const bool is_letter = key.size() == 1;
                    const int code = is_letter ? key[0].toUpper().unicode() : QKeySequence(key)[0].key();
                    TypeKey(*form->Widget(), code, {}, is_letter ? key : QString());
                },
                Qt::QueuedConnection);
        for (std::size_t key = 0; key < keys.size(); ++key)  // each press and each release has a turn
            Settle();
    }
};

}  // namespace

TEST_F(TypingAhead, ReachesTheRecordsThatItIsMeantFor) {
    const auto wait = [](auto&&...) { WaitInLoop(); };
    SlowSource source(3);
    source.All = {{100, {u"Li"_s, u"Wuhan"_s, 5}}, {101, {u"An"_s, u"Xian"_s, 30}}, {102, {u"Bo"_s, u"Wuhan"_s, 20}}};
    const std::pair<const char*, std::function<void()>> cases[] = {
        {"OnValidate", [&] { name->UseProperties<TqvTextEditProperties>().OnValidate = wait; }},
        {"OnEditValueChanged", [&] { name->UseProperties<TqvTextEditProperties>().OnEditValueChanged = wait; }},
        {"OnEditing", [&] { view->OnEditing = wait; }},
        {"OnEditKeyPress", [&] { view->OnEditKeyPress = wait; }},
        {"OnEditChanged", [&] { view->OnEditChanged = wait; }},
        {"OnBeforePost", [&] { Data().OnBeforePost = wait; }},
        {"OnAfterPost", [&] { Data().OnAfterPost = wait; }},
        {"OnDataChanged", [&] { Data().OnDataChanged = wait; }},
        {"SetValue", [&] { Data().SetCustomDataSource(&source); }},
    };
    for (const auto& [what, prepare] : cases) {
        prepare();
        FocusCell(0, *name);
        PressAll({"a", "b", "Down", "c", "d", "Return", "Down", "e", "f", "Return"});
        EXPECT_EQ(Rows().substr(0, 8), "ab cd ef") << what;
        Data().SetCustomDataSource(nullptr);
        Release(grid);
        MakeSample();
    }
}

TEST_F(TypingAhead, GoesWithAValueThatIsRefused) {
    int beeps = 0;
    const InScope<std::function<void()>> beep(SystemDialogs().Beep, [&] { ++beeps; });
    auto& properties = name->UseProperties<TqvTextEditProperties>();
    properties.OnValidate = [](auto&, auto&, QString& text, bool& is_refused) {
        WaitInLoop();
        text = u"No"_s;
        is_refused = true;
    };
    PressAll({"a", "b", "Down", "c", "d"});
    EXPECT_EQ(TakeErrors(), (Log{"No"}));
    EXPECT_EQ(beeps, 1);
    EXPECT_EQ(EditorText(), "ab");
    EXPECT_EQ(Rows(), "Li An Bo Cy Di");
    properties.OnValidate = nullptr;
}

// Who clicks elsewhere meanwhile goes on there, and the value is stored all the same.
TEST_F(TypingAhead, FollowsAClick) {
    int clicks = 0;
    name->UseProperties<TqvTextEditProperties>().OnValidate = [&](auto&&...) {
        if (clicks++ == 0)
            Click(10, 120);
    };
    for (const char* const key : {"Down", "Return"}) {
        clicks = 0;
        FocusCell(0, *name);
        Keys({"a", key, "b", "Return"});
        EXPECT_EQ(Rows(), "a An Bo b Di") << key;
    }
}

// A click into the table whose record is being saved comes when that is done, in its turn among the keys.
TEST_F(TypingAhead, WaitsWithTheClicksBetweenIt) {
    bool is_saving = false;
    Data().OnBeforePost = [&](auto&&...) {
        if (std::exchange(is_saving, true))
            return;
        const auto letter = [&](const char* key) {
            TypeKey(*form->Widget(), QString(key)[0].toUpper().unicode(), {}, QString(key));
        };
        letter("b");
        Click(10, 120);
        letter("c");
        WaitInLoop();
        EXPECT_EQ(Data().GetFocusedRecordIndex(), 0);
    };
    FocusCell(0, *name);
    Keys({"a", "Down"});
    for (int turn = 0; turn < 9; ++turn)
        Settle();
    Keys({"Return"});
    EXPECT_EQ(Rows(), "a b Bo c Di");
    Data().OnBeforePost = nullptr;
}

// Somebody leaves the table while a record is being saved. What was typed before that is meant for the table. The
// handler may wait for the click, though, and then it comes all the same.
TEST_F(TypingAhead, ComesBeforeAClickElsewhere) {
    if (IsRealDisplay())
        GTEST_SKIP() << "a click that the test waits for takes too long there";
    const InScope<std::function<void()>> quiet(SystemDialogs().Beep, [] {});
    auto& edit = *Create<TqvTextEdit>(form.get());
    edit.SetBounds(0, 310, 50, 20);
    edit.SetParent(form.get());
    auto& stop = *Create<TButton>(form.get());
    stop.SetBounds(60, 310, 50, 20);
    stop.SetParent(form.get());
    bool is_stopped = false;
    stop.OnClick = [&](auto&&...) { is_stopped = true; };
    for (const bool waits_for_click : {false, true}) {
        Site().SetFocus();
        FocusCell(0, *name);
        int saved = 0;
        Data().OnAfterPost = [&](auto&&...) {
            if (saved++ > 0)
                return;
            TypeKey(*form->Widget(), Qt::Key_B, {}, u"b"_s);
            hand.Click(waits_for_click ? static_cast<TControl&>(stop) : edit, 5, 5);
            WaitInLoop();
            if (waits_for_click)
                EXPECT_TRUE(Await([&] { return is_stopped; }));
        };
        Keys({waits_for_click ? "c" : "a", "Down"});
        EXPECT_TRUE(Await([&] { return waits_for_click ? stop.Focused() : edit.InnerEdit()->Focused(); }));
        EXPECT_EQ(Rows(), waits_for_click ? "c b Bo Cy Di" : "a b Bo Cy Di");
        Data().OnAfterPost = nullptr;
    }
}

// The loop of a button isn't about a value, so its keys come at once.
TEST_F(TypingAhead, ReachesTheEditorsOfAForm) {
    const auto wait = [](auto&&...) { WaitInLoop(); };
    TqvTextEdit* edits[2];
    for (TqvTextEdit*& edit : edits) {
        edit = Create<TqvTextEdit>(form.get());
        edit->SetBounds(0, 310, 50, 20);
        edit->SetParent(form.get());
        edit->Properties().OnValidate = wait;
        edit->OnEnter = edit->OnExit = wait;
    }
    auto& button = *Create<TButton>(form.get());
    button.SetParent(form.get());
    button.SetDefault(true);
    QString typed_during_click;
    button.OnClick = [&](auto&&...) {
        WaitInLoop();
        typed_during_click = edits[1]->Text();
    };
    edits[0]->SetFocus();
    PressAll({"a", "b", "Tab", "c", "d", "Return", "e"});
    EXPECT_EQ(edits[0]->Text(), u"ab");
    EXPECT_EQ(typed_during_click, u"cde");
}

}  // namespace kwv

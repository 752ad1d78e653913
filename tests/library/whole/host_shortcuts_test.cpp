// Shortcuts of a Qt program around controls of ours: an action runs, unless the focused control uses its key.
#include "examples/sample_table.h"
#include "library/editors/dropdown/combo_box.h"
#include "library/editors/push_button/push_button.h"
#include "library/editors/set/numbers/spin_edit.h"
#include "library/editors/set/texts/memo.h"
#include "library/grid/options/options_data.h"
#include "library/grid/view/site.h"
#include "library/start_up.h"
#include "platform/controls/button.h"
#include "platform/controls/edit.h"
#include "platform/controls/list_box.h"
#include "platform/controls/memo.h"
#include "tests/platform/windows/witness.h"

#include <QAction>
#include <QVBoxLayout>

namespace kwv {

namespace {

class HostShortcuts : public WindowTest {
protected:
    HostShortcuts() {
        auto* const layout = new QVBoxLayout(&host);
        layout->addWidget(form->Widget());
        host.setGeometry(100, 100, 320, 260);
        for (const char* const keys :
             {"F5", "Shift+F5", "Esc", "Ctrl+S", "Ctrl+C", "Ctrl+Z", "Del", "PgDown", "Return", "A", "Alt+P"}) {
            auto* const action = new QAction(&host);
            action->setShortcut(QKeySequence(QString::fromLatin1(keys)));
            QObject::connect(action, &QAction::triggered, [this, keys] { run += std::string(keys) + " "; });
            host.addAction(action);
            all.push_back(QString::fromLatin1(keys));
        }
        host.show();
        host.activateWindow();
        SettleActive();
    }

    template <class Control>
    Control& Put() {
        auto& control = *Create<Control>(form.get());
        control.SetParent(form.get());
        control.SetBounds(10, 10, 200, 60);
        control.SetFocus();
        Settle();
        return control;
    }
    // Presses all of them, and answers with those whose actions have run.
    std::string RunIn(TWinControl& control) {
        run.clear();
        for (const QString& keys : all) {
            control.SetFocus();
            hand.Key(keys);
        }
        control.SetVisible(false);
        return run;
    }

    const StartUp library = StartLibrary();
    QWidget host;
    std::vector<QString> all;
    std::string run;
};

}  // namespace

TEST_F(HostShortcuts, RunUnlessTheControlUsesTheKey) {
    EXPECT_EQ(RunIn(Put<TCustomEdit>()), "F5 Shift+F5 Esc Ctrl+S PgDown Return Alt+P ");
    EXPECT_EQ(RunIn(Put<TMemo>()), "F5 Shift+F5 Esc Ctrl+S Alt+P ");
    EXPECT_EQ(RunIn(Put<TListBox>()), "F5 Shift+F5 Esc Ctrl+S Ctrl+C Ctrl+Z Del Return A Alt+P ");
    EXPECT_EQ(RunIn(Put<TButton>()), "F5 Shift+F5 Esc Ctrl+S Ctrl+C Ctrl+Z Del PgDown A Alt+P ");
    EXPECT_EQ(RunIn(Put<TqvTextEdit>()), "F5 Shift+F5 Esc Ctrl+S PgDown Return Alt+P ");
    EXPECT_EQ(RunIn(Put<TqvMemo>()), "F5 Shift+F5 Esc Ctrl+S Alt+P ");
    auto& combo = Put<TqvComboBox>();
    combo.Properties().Items().Add(u"one"_s);
    EXPECT_EQ(RunIn(combo), "F5 Shift+F5 Esc Ctrl+S Return Alt+P ");
    EXPECT_EQ(RunIn(Put<TqvSpinEdit>()), "F5 Shift+F5 Esc Ctrl+S Return Alt+P ");
    EXPECT_EQ(RunIn(Put<TqvButton>()), "F5 Shift+F5 Esc Ctrl+S Ctrl+C Ctrl+Z Del PgDown A Alt+P ");
    TqvGridTableView& table = AddSampleTable(*form);
    table.OptionsData().SetDeletingConfirmation(false);
    table.DataController().GotoFirst();
    EXPECT_EQ(RunIn(table.Site()), "F5 Shift+F5 Esc Ctrl+S Ctrl+Z Alt+P ");
    TqvGridTableView& read_only = AddSampleTable(*form);
    read_only.OptionsData().SetEditing(false);
    read_only.OptionsData().SetDeleting(false);
    read_only.DataController().GotoFirst();
    EXPECT_EQ(RunIn(read_only.Site()), "F5 Shift+F5 Esc Ctrl+S Ctrl+Z Del A Alt+P ");
}

// Delete means a letter while one types, and what the menu says otherwise.
TEST_F(HostShortcuts, OfPopupMenusLeaveAnEditorItsKeys) {
    auto* const menu = Create<TPopupMenu>(form.get());
    const auto add = [&](TPopupMenu& to, const char* keys, const char* does) {
        TMenuItem* const item = to.Items().Add(QString::fromLatin1(does), [this, does](auto&) { run += does; });
        item->ShortCut = TextToShortCut(QString::fromLatin1(keys));
    };
    for (const char* const keys : {"BkSp", "B", "Home", "F5", "F6"})
        add(*menu, keys, "menu ");
    form->SetPopupMenu(menu);
    auto& edit = Put<TqvTextEdit>();
    edit.SetEditValue(u"abc"_s);
    for (const char* const keys : {"End", "Backspace", "Home", "B", "F6", "F5"})
        hand.Key(QString::fromLatin1(keys));
    EXPECT_EQ(edit.Text(), u"bab"_s);
    EXPECT_EQ(run, "menu menu ") << "F5 is the window's, too, but the menu is nearer";

    run.clear();
    TqvGridTableView& table = AddSampleTable(*form);
    auto* const of_grid = Create<TPopupMenu>(form.get());
    add(*of_grid, "BkSp", "grid ");
    table.Control()->SetPopupMenu(of_grid);
    table.Control()->SetFocus();
    table.DataController().GotoFirst();
    hand.Key(u"Backspace"_s);
    EXPECT_EQ(run, "grid ");
    for (const char* const keys : {"F2", "End", "Backspace", "Return"})
        hand.Key(QString::fromLatin1(keys));
    EXPECT_EQ(run, "grid ");
    EXPECT_EQ(table.DataController().GetValue(0, 0).ToString(), u"Function generato"_s);
}

// The same key, in another state of the control.
TEST_F(HostShortcuts, AreOfTheControlOnlyWhileItNeedsThem) {
    auto& edit = Put<TqvTextEdit>();
    hand.Type(u"x"_s);
    hand.Key(u"Esc"_s);
    EXPECT_EQ(edit.Text(), QString());
    EXPECT_EQ(run, "");
    hand.Key(u"Esc"_s);
    EXPECT_EQ(run, "Esc ");

    auto& button = Put<TButton>();
    button.SetCaption(u"&Press"_s);
    int clicks = 0;
    button.OnClick = [&](TPersistent&) { ++clicks; };
    edit.SetFocus();
    run.clear();
    hand.Key(u"Alt+P"_s);
    EXPECT_EQ(clicks, 1);
    EXPECT_EQ(run, "");
}

}  // namespace kwv

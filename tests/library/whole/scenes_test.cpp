// What a Qt program does to its widgets while somebody types into one of them. Each scene is played with Qt's own
// widgets and with ours, and comes out the same, unless a rule of ours has it otherwise.
//
// KWV_SCENE plays only those whose name contains it, and prints how they come out.
#include "tests/library/whole/stage.h"
#include "tests/support/outside.h"

#include <QAction>
#include <QApplication>
#include <QCloseEvent>
#include <QDialog>
#include <QDialogButtonBox>
#include <QDockWidget>
#include <QGroupBox>
#include <QKeyEvent>
#include <QLabel>
#include <QLineEdit>
#include <QMainWindow>
#include <QMdiArea>
#include <QMdiSubWindow>
#include <QMenuBar>
#include <QMessageBox>
#include <QScrollArea>
#include <QScrollBar>
#include <QSplitter>
#include <QStackedWidget>
#include <QTabBar>
#include <QTabWidget>
#include <QTimer>
#include <QToolBar>
#include <QVBoxLayout>
#include <QWizard>
#include <gtest/gtest.h>
#include <iostream>

namespace kwv {

namespace {

using enum FieldKind;

constexpr std::pair<FieldKind, const char*> Kinds[] = {{Line, "a text"}, {Number, "a number"}, {Cell, "a cell"}};

struct Scene {
    const char* Name;
    std::function<void(Stage& stage)> Play;
    // Where a rule of ours has it otherwise: with which fields, how, and why.
    struct {
        std::vector<FieldKind> With;
        const char *Outcome, *Why;
    } Ours = {};
    // Offscreen, Qt doesn't activate a window that shows again.
    enum : std::uint8_t { Anywhere, OnADisplay } Where = Anywhere;
};

std::string Play(const Scene& scene, MadeOf what, FieldKind kind) {
    Stage stage(what, kind);
    scene.Play(stage);
    return stage.Outcome();
}

void PlayTwice(const std::vector<Scene>& scenes) {
    const QString wanted = qEnvironmentVariable("KWV_SCENE");
    std::size_t turn = 0;
    for (const Scene& scene : scenes) {
        // On a display each key takes its time, so the fields take turns.
        const FieldKind only = Kinds[turn++ % std::size(Kinds)].first;
        for (const auto& [kind, name] : Kinds) {
            if (!QString::fromLatin1(scene.Name).contains(wanted) ||
                (IsRealDisplay() ? kind != only : scene.Where == Scene::OnADisplay))
                continue;
            SCOPED_TRACE(std::string(scene.Name) + ", with " + name);
            const std::string with_qts = Play(scene, MadeOf::Qts, kind), with_ours = Play(scene, MadeOf::Ours, kind);
            if (!wanted.isEmpty())
                std::cout << scene.Name << ", with " << name << "\n    Qt's: " << with_qts
                          << "\n    ours: " << with_ours << std::endl;
            const bool differs = std::ranges::count(scene.Ours.With, kind) > 0;
            EXPECT_EQ(with_ours, differs ? scene.Ours.Outcome : with_qts) << (differs ? scene.Ours.Why : "");
        }
    }
}

// Somebody presses 7, and the program makes it an 8.
class KeyChanger : public QObject {
    bool eventFilter(QObject* target, QEvent* event) override {
        if (event->type() != QEvent::KeyPress || !target->isWidgetType() ||
            static_cast<QKeyEvent*>(event)->text() != u"7")
            return false;
        QKeyEvent changed(QEvent::KeyPress, Qt::Key_8, {}, u"8"_s);
        QApplication::sendEvent(target, &changed);
        return true;
    }
};

// A busy display takes its time, and until then keys go to the window before.
void Activate(QWidget& window) {
    window.activateWindow();
    SettleActive();
    Await([&] { return QApplication::activeWindow() == &window; });  // a tool window always counts with its parent
}

// --- windows that several scenes use

void AddAction(Stage& stage, QWidget& window, const QString& keys) {
    auto* const action = new QAction(keys, &window);
    action->setShortcut(QKeySequence(keys));
    QObject::connect(action, &QAction::triggered, [&stage, keys] { stage.Say(keys + u" runs"_s); });
    window.addAction(action);
}

Stage& OpenDialog(Stage& stage) {
    auto& dialog = stage.Make<QDialog>();
    auto* const buttons = new QDialogButtonBox(QDialogButtonBox::Ok | QDialogButtonBox::Cancel);
    buttons->button(QDialogButtonBox::Ok)->setObjectName(u"ok"_s);
    buttons->button(QDialogButtonBox::Ok)->setText(u"&OK"_s);
    buttons->button(QDialogButtonBox::Cancel)->setObjectName(u"cancel"_s);
    QObject::connect(buttons, &QDialogButtonBox::accepted, &dialog, &QDialog::accept);
    QObject::connect(buttons, &QDialogButtonBox::rejected, &dialog, &QDialog::reject);
    QObject::connect(&dialog, &QDialog::accepted, [&stage] { stage.SayValue(u"accepted"_s); });
    QObject::connect(&dialog, &QDialog::rejected, [&stage] { stage.Say(u"cancelled"_s); });
    stage.Fill(dialog);
    dialog.layout()->addWidget(buttons);
    return stage.Enter();
}

QLineEdit* NamedLine(const QString& name) {
    auto* const line = new QLineEdit;
    line->setObjectName(name);
    return line;
}

// "other" is the second page.
QTabWidget& OpenTabs(Stage& stage, const char* typed) {
    auto* const tabs = new QTabWidget;
    tabs->addTab(stage.Page(), u"One"_s);
    tabs->addTab(NamedLine(u"other"_s), u"Two"_s);
    stage.Open(tabs).Do(typed);
    QObject::connect(tabs, &QTabWidget::currentChanged, [&stage] { stage.SayValue(u"turned"_s); });
    return *tabs;
}

void ClickTab(Stage& stage, const QTabWidget& tabs, int page) {
    stage.Click(tabs.tabBar()->mapToGlobal(tabs.tabBar()->tabRect(page).center()));
}

QGroupBox& OpenBox(Stage& stage) {
    auto* const box = new QGroupBox;
    (new QVBoxLayout(box))->addWidget(stage.Page());
    stage.Open(box);
    return *box;
}

QMainWindow& OpenMain(Stage& stage) {
    auto& window = stage.Make<QMainWindow>();
    QMenu* const menu = window.menuBar()->addMenu(u"&File"_s);
    QObject::connect(menu->addAction(u"&Do"_s), &QAction::triggered, [&stage] { stage.Say(u"done"_s); });
    window.setCentralWidget(new QWidget);
    stage.Fill(*window.centralWidget());
    stage.Enter();
    return window;
}

// The page stands on a dock of its own.
QDockWidget& OpenDock(Stage& stage) {
    auto& window = stage.Make<QMainWindow>();
    window.setCentralWidget(NamedLine(u"centre"_s));
    auto* const dock = new QDockWidget(u"Dock"_s);
    dock->setWidget(new QWidget);
    stage.Fill(*dock->widget());
    window.addDockWidget(Qt::LeftDockWidgetArea, dock);
    stage.Enter();
    return *dock;
}

QMdiSubWindow& OpenMdi(Stage& stage) {
    auto* const area = new QMdiArea;
    area->setMinimumSize(640, 260);
    auto& window = stage.Make();
    (new QVBoxLayout(&window))->addWidget(area);
    auto* const inside = new QWidget;
    stage.Fill(*inside);
    QMdiSubWindow* const other = area->addSubWindow(NamedLine(u"other"_s));
    other->setGeometry(400, 10, 200, 80);
    QMdiSubWindow* const with_page = area->addSubWindow(inside);
    with_page->setAttribute(Qt::WA_DeleteOnClose, false);
    with_page->setGeometry(10, 10, 340, 230);
    stage.Enter();
    return *with_page;
}

QWidget* Beside(QWidget* left, QWidget* right) {
    auto* const row = new QWidget;
    auto* const layout = new QHBoxLayout(row);
    layout->addWidget(left);
    layout->addWidget(right);
    return row;
}

QScrollArea& OpenScrollArea(Stage& stage) {
    auto* const tall = new QWidget;
    tall->setFixedSize(320, 900);
    stage.Page()->setParent(tall);
    stage.Page()->show();
    auto* const area = new QScrollArea;
    area->setWidget(tall);
    area->setFixedSize(300, 130);
    stage.Open(area);
    return *area;
}

}  // namespace

TEST(Scenes, OfTyping) {
    PlayTwice({
        {"Tab",
         [](Stage& s) { s.Open().Do("12 Tab"); },
         {{Cell}, "stored 12; keys in second", "Tab leaves a table, unless FocusCellOnTab says otherwise"}},
        {"Shift+Tab",
         [](Stage& s) { s.Open().Do("12 Shift+Tab"); },
         {{Cell}, "stored 12; keys in before", "Tab leaves a table, unless FocusCellOnTab says otherwise"}},
        {"Tab through the page",
         [](Stage& s) { s.Open().Do("12 Tab Tab"); },
         {{Cell}, "stored 12; keys in after", "Tab leaves a table, unless FocusCellOnTab says otherwise"}},
        {"Shift+Tab into the page", [](Stage& s) { s.Open().Do("12 @after Shift+Tab Shift+Tab 3"); }},
        {"click beside", [](Stage& s) { s.Open().Do("12 @after"); }},
        {"click on the page", [](Stage& s) { s.Open().Do("12 @second"); }},
        {"click on an empty place", [](Stage& s) { s.Open().Do("12 @empty 3"); }},
        {"click on another form", [](Stage& s) { s.Open(Beside(s.Page(), s.MakeNeighbour())).Do("12 @neighbour"); }},
        {"refused text",
         [](Stage& s) {
             s.Open().Do("12");
             s.Refuse();
             s.Do("@after");
         },
         {{Cell}, "message; typing 12; keys in field", "the editor of a cell can refuse a text"}},
        {"refused text and another form",
         [](Stage& s) {
             s.Open(Beside(s.Page(), s.MakeNeighbour())).Do("12");
             s.Refuse();
             s.Do("@neighbour");
         },
         {{Cell}, "message; typing 12; keys in field", "the editor of a cell can refuse a text"}},
        {"page without a field that takes the keys",
         [](Stage& s) {
             s.Open().Do("@before");
             s.Page()->setEnabled(false);
             s.Do("Tab");
         }},
        {"order of Tab",
         [](Stage& s) {
             s.Open();
             QWidget::setTabOrder(s.Find(u"after"_s), s.Face());
             s.Do("@after Tab 12");
         }},
        {"focus set by the program",
         [](Stage& s) {
             s.Open().Do("12 @after");
             s.Face()->setFocus();
             s.Do("3");
         },
         {{Line, Number}, "typing 3; keys in field", "AutoSelect: who comes to an editor replaces its text"}},
        {"focus proxy of a box",
         [](Stage& s) {
             auto* const box = new QGroupBox;
             (new QVBoxLayout(box))->addWidget(s.Page());
             box->setFocusProxy(s.Face());
             s.Open(box).Do("@after");
             box->setFocus();
             s.Do("12");
         },
         {{Line, Number}, "typing 12; keys in field", "AutoSelect: who comes to an editor replaces its text"}},
        {"label with a letter",
         [](Stage& s) {
             auto* const label = new QLabel(u"&Label"_s);
             label->setBuddy(s.Face());
             s.Open();
             s.Window().layout()->addWidget(label);
             s.Do("@after Alt+L 12");
         }},
        {"keys that an event filter changes",
         [](Stage& s) {
             KeyChanger filter;
             qApp->installEventFilter(&filter);
             s.Open().Do("172 @second");
         }},
        {"right click",
         [](Stage& s) {
             s.Open().Do("12");
             s.Window().setContextMenuPolicy(Qt::ActionsContextMenu);
             s.Window().addAction(u"Of the program"_s);
             for (const char* const place : {"field", "empty"})
                 s.ReadMenuAt(place);
             s.Do("@second");
         }},
    });
}

TEST(Scenes, OfDialogs) {
    PlayTwice({
        {"Return", [](Stage& s) { OpenDialog(s).Do("12 Return"); }},
        {"Return before typing",
         [](Stage& s) { OpenDialog(s).Do("Return"); },
         {{Cell}, "typing 5; keys in field", "Return opens the editor of a cell"}},
        {"Escape",
         [](Stage& s) { OpenDialog(s).Do("12 Esc"); },
         {{Line, Number}, "typing 5; keys in field", "the first Escape takes back what was typed"}},
        {"Escape before typing", [](Stage& s) { OpenDialog(s).Do("Esc"); }},
        {"Return, then Escape",
         [](Stage& s) { OpenDialog(s).Do("12 Return Esc"); },
         {{Cell},
          "typing 5; keys in field",
          "Escape takes back what was typed into the record, until another one has the focus"}},
        {"click on OK", [](Stage& s) { OpenDialog(s).Do("12 @ok"); }},
        {"letter of OK", [](Stage& s) { OpenDialog(s).Do("12 Alt+O"); }},
        {"click on Cancel", [](Stage& s) { OpenDialog(s).Do("12 @cancel"); }},
        {"Tab to OK and Return", [](Stage& s) { OpenDialog(s).Do("12 @after Tab Return"); }},
        {"dialog over the page",
         [](Stage& s) {
             s.Open().Do("12");
             s.RunDialog([&] { s.Do("34 @after @field 5"); });
             s.Do("3");
         },
         {{Cell}, "typing 123; keys in field", "a dialog leaves the editor of a cell open"}},
        {"message box",
         [](Stage& s) {
             s.Open().Do("12");
             QTimer::singleShot(0, [&s] { s.Do("Return"); });
             QMessageBox::information(&s.Window(), {}, u"Hello"_s);
             Activate(s.Window());
             s.Do("3");
         },
         {{Cell}, "typing 123; keys in field", "a dialog leaves the editor of a cell open"}},
        {"message box over a dialog",
         [](Stage& s) {
             s.Open().Do("12");
             s.RunDialog([&] {
                 QTimer::singleShot(0, [&s] { s.Do("Return"); });
                 QMessageBox::information(QApplication::activeWindow(), {}, u"Hello"_s);
                 s.Do("34");
             });
             s.Do("3");
         },
         {{Cell}, "typing 123; keys in field", "a dialog leaves the editor of a cell open"}},
        {"dialog that a line beside the page opens",
         [](Stage& s) {
             s.Open().Do("12 @before 34");
             s.RunDialog([&] { s.Do("56"); });
             s.Do("7");
         }},
        {"dialog that a press of the program's opens",
         [](Stage& s) {
             auto& button = *new QPushButton(u"Open"_s);
             button.setObjectName(u"open"_s);
             s.Open();
             s.Window().layout()->addWidget(&button);
             QObject::connect(&button, &QPushButton::clicked, [&s] {
                 s.SayValue(u"opened"_s);
                 s.RunDialog([&] { s.Do("34"); });
             });
             s.Do("12 @open");
         }},
        {"dialog of the program's over a dialog",
         [](Stage& s) {
             OpenDialog(s).Do("12");
             s.RunDialog([&] { s.Do("34 Esc"); });
             s.Do("3 Return");
         },
         {{Cell}, "typing 123; keys in field", "a dialog leaves the editor of a cell open"}},
        {"wizard",
         [](Stage& s) {
             auto& wizard = s.Make<QWizard>();
             auto* const first = new QWizardPage;
             s.Fill(*first);
             wizard.addPage(first);
             wizard.addPage(new QWizardPage);
             wizard.button(QWizard::NextButton)->setObjectName(u"next"_s);
             wizard.button(QWizard::BackButton)->setObjectName(u"back"_s);
             QObject::connect(&wizard, &QWizard::currentIdChanged, [&s] { s.SayValue(u"turned"_s); });
             s.Enter().Do("12 Return @back @field End 3 @next");
         }},
    });
}

TEST(Scenes, OfKeysForTheProgram) {
    PlayTwice({
        {"shortcuts that no field needs",
         [](Stage& s) {
             s.Open();
             for (const char* const keys : {"F5", "Ctrl+S", "Ctrl+H", "Ctrl+I", "Ctrl+Space", "Ctrl+Tab", "Alt+P"})
                 AddAction(s, s.Window(), QString::fromLatin1(keys));
             s.Do("12 F5 Ctrl+S Ctrl+H Ctrl+I Ctrl+Space Ctrl+Tab Alt+P 3");
         }},
        {"shortcuts of an editor",
         [](Stage& s) {
             s.Open();
             for (const char* const keys : {"Ctrl+A", "Ctrl+C", "Ctrl+V", "Backspace", "Home"})
                 AddAction(s, s.Window(), QString::fromLatin1(keys));
             s.Do("12 Ctrl+A Ctrl+C End Ctrl+V Backspace Home 3");
         }},
        {"menu bar by the keyboard",
         [](Stage& s) {
             OpenMain(s);
             s.Do("12 Alt+F D 3");
         },
         {{Cell}, "done; typing 123; keys in field", "a menu leaves the editor of a cell open"}},
        {"menu bar left by Escape",
         [](Stage& s) {
             OpenMain(s);
             s.Do("12 Alt+F Esc Esc 3");
         },
         {{Cell}, "typing 123; keys in field", "a menu leaves the editor of a cell open"}},
        {"menu bar by the mouse",
         [](Stage& s) {
             QMenuBar& bar = *OpenMain(s).menuBar();
             s.Do("12");
             s.Click(bar.mapToGlobal(bar.actionGeometry(bar.actions()[0]).center()));
             s.Do("D 3");
         },
         {{Cell}, "done; typing 123; keys in field", "a menu leaves the editor of a cell open"}},
        {"button of a toolbar",
         [](Stage& s) {
             QMainWindow& window = OpenMain(s);
             QToolBar& bar = *window.addToolBar(u"Tools"_s);
             QAction* const action = bar.addAction(u"Do"_s);
             QObject::connect(action, &QAction::triggered, [&s] { s.Say(u"done"_s); });
             Settle();
             s.Do("12").Click(bar.widgetForAction(action)->mapToGlobal(QPoint(5, 5)));
             s.Do("3");
         }},
        {"letter of a button on the page",
         [](Stage& s) {
             s.AddButton(u"&Press"_s);
             s.Open().Do("12 Alt+P @after Alt+P");
         },
         {{Cell}, "pressed with 12; pressed with 12; stored 12; keys in after", "a button finds the typed value"}},
        {"letter of a button after Alt alone, which gives the keys to the menu bar",
         [](Stage& s) {
             s.AddButton(u"&Press"_s);
             QMenuBar& bar = *OpenMain(s).menuBar();
             s.Do("12");
             bar.setFocus(Qt::MenuBarFocusReason);
             s.Do("Alt+P");
         }},
        {"letter of a button beside the page",
         [](Stage& s) {
             s.Open().Do("12");
             auto* const button = new QPushButton(u"&Press"_s);
             QObject::connect(button, &QPushButton::clicked, [&s] { s.Say(u"pressed"_s); });
             s.Window().layout()->addWidget(button);
             s.Do("Alt+P 3");
         }},
    });
}

TEST(Scenes, OfChangesAroundAField) {
    PlayTwice({
        {"button in a disabled box",
         [](Stage& s) {
             s.AddButton(u"Press"_s);
             QGroupBox& box = OpenBox(s);
             box.setEnabled(false);
             s.Do("@button");
             box.setEnabled(true);
             s.Do("@button");
             s.Do("@second");
         }},
        {"box disabled while typing",
         [](Stage& s) {
             QGroupBox& box = OpenBox(s);
             s.Do("12");
             box.setEnabled(false);
             s.Do("3 @field 4");
             box.setEnabled(true);
             s.Do("@second @field End 5");
         }},
        {"page disabled while typing",
         [](Stage& s) {
             s.Open().Do("12");
             s.Page()->setEnabled(false);
             s.Do("3 @field 4");
             s.Page()->setEnabled(true);
             s.Do("@second");
         }},
        {"field disabled while typing",
         [](Stage& s) {
             s.Open().Do("12");
             s.DisableField();
             s.Do("3 @field 4");
         },
         {{Line, Number}, "stored 12; keys in nobody", "a control that is disabled leaves the keys to its form"}},
        {"box hidden while typing",
         [](Stage& s) {
             QGroupBox& box = OpenBox(s);
             s.Do("12");
             box.hide();
             s.SayKeys(u"hidden"_s);
             s.Do("3");
             box.show();
             s.SayKeys(u"shown"_s);
             s.Do("@second");
         }},
        {"page hidden while typing",
         [](Stage& s) {
             s.Open().Do("12");
             s.Page()->hide();
             s.SayKeys(u"hidden"_s);
             s.Page()->show();
             s.SayKeys(u"shown"_s);
             s.Do("@second");
         }},
        {.Name = "window hidden while typing",
         .Play =
             [](Stage& s) {
                 s.Open().Do("12");
                 s.Window().hide();
                 Settle();
                 s.Window().show();
                 SettleActive();
                 s.Do("3");
             },
         .Where = Scene::OnADisplay},
        {"another box",
         [](Stage& s) {
             QGroupBox& box = OpenBox(s);
             s.Do("12");
             auto* const other = new QGroupBox;
             box.parentWidget()->layout()->addWidget(other);
             (new QVBoxLayout(other))->addWidget(s.Page());
             s.Page()->show();
             Settle();
             s.SayKeys(u"moved"_s);
             s.Do("@second @field End 3 @second");
         }},
        {"another window",
         [](Stage& s) {
             s.Open().Do("12");
             auto& other = s.Make();
             (new QVBoxLayout(&other))->addWidget(s.Page());
             other.setGeometry(500, 100, 340, 160);
             other.show();
             Activate(other);
             s.Do("@second @field End 3 @second");
         }},
        {"splitter that covers it",
         [](Stage& s) {
             auto* const split = new QSplitter;
             split->addWidget(s.Page());
             split->addWidget(NamedLine(u"other"_s));
             s.Open(split).Do("12");
             split->setSizes({0, 1});
             Settle();
             s.SayKeys(u"covered"_s);
             split->setSizes({300, 100});
             s.Do("@second");
         }},
        {"cursor",
         [](Stage& s) {
             s.Open();
             s.Window().setCursor(Qt::PointingHandCursor);
             s.PointAt("field");
             s.PointAt("empty");
             s.Say(u"cursor %1"_s.arg(s.Page()->cursor().shape()));
         }},
        {"width after a narrow time",
         [](Stage& s) {
             auto* const row = new QWidget;
             auto* const layout = new QHBoxLayout(row);
             layout->addWidget(s.Page());
             layout->addWidget(NamedLine(u"other"_s), 1);
             s.Open(row);
             for (const int width : {900, 200, 900}) {
                 if (width == 900)
                     s.Window().setStyleSheet(u"QLineEdit { color: red }"_s);
                 s.Window().resize(width, 300);
                 Settle();
             }
             s.Say(u"width %1"_s.arg(s.Page()->width()));
         }},
    });
}

TEST(Scenes, OfPages) {
    PlayTwice({
        {"click on another tab", [](Stage& s) { ClickTab(s, OpenTabs(s, "12"), 1); }},
        {"another tab and back",
         [](Stage& s) {
             QTabWidget& tabs = OpenTabs(s, "12");
             ClickTab(s, tabs, 1);
             ClickTab(s, tabs, 0);
             s.Do("@field End 3 @second");
         }},
        {"Ctrl+Tab",
         [](Stage& s) {
             OpenTabs(s, "12");
             s.Do("Ctrl+Tab");
         },
         {{Cell}, "turned with 12; stored 12; keys in other", "Ctrl+Tab is the tabs' from a cell too"}},
        {"page turned by the program",
         [](Stage& s) {
             QTabWidget& tabs = OpenTabs(s, "12");
             tabs.setCurrentIndex(1);
             s.SayKeys(u"turned"_s);
             tabs.setCurrentIndex(0);
             s.Do("3");
         },
         {{Cell},
          "turned with 12; turned the keys are in other; turned with 12; typing 123; keys in field",
          "the editor of a cell hands the keys to its table"}},
        {"page of a stack",
         [](Stage& s) {
             auto* const stack = new QStackedWidget;
             stack->addWidget(s.Page());
             stack->addWidget(NamedLine(u"other"_s));
             s.Open(stack).Do("12");
             stack->setCurrentIndex(1);
             s.SayKeys(u"turned"_s);
             stack->setCurrentIndex(0);
             s.SayKeys(u"turned back"_s);
             s.Do("3 @second");
         },
         {{Cell},
          "turned the keys are in other; turned back the keys are in field; stored 123; keys in second",
          "the editor of a cell hands the keys to its table"}},
        {"tab that closes",
         [](Stage& s) {
             QTabWidget& tabs = OpenTabs(s, "12");
             tabs.removeTab(0);
         },
         {{Cell}, "turned with 12; stored 12; keys in other", "a slot finds the typed value"}},
        {"dock that floats",
         [](Stage& s) {
             QDockWidget& dock = OpenDock(s);
             s.Do("12");
             dock.setFloating(true);
             dock.move(200, 150);  // on a busy display Qt may else map its points as if the window stood at 0, 0
             Activate(dock);
             s.Do("@field End 3");
             dock.setFloating(false);
             Activate(s.Window());
             s.Do("@field End 4 @second");
         }},
        {"dock that closes",
         [](Stage& s) {
             QDockWidget& dock = OpenDock(s);
             s.Do("12");
             dock.close();
             Settle();
             s.SayKeys(u"closed"_s);
             dock.show();
             Settle();
             s.Do("@field End 3 @second");
         }},
        {"MDI window beside",
         [](Stage& s) {
             OpenMdi(s);
             s.Do("12 @other 34 @field End 3 @second");
         }},
        {"MDI window that comes back",
         [](Stage& s) {
             QMdiSubWindow& window = OpenMdi(s);
             s.Do("12");
             window.close();
             Settle();
             s.SayValue(u"closed"_s);
             window.show();
             window.widget()->show();
             Settle();
             s.Do("@field End 3 @second");
         }},
        {"MDI window at its largest",
         [](Stage& s) {
             QMdiSubWindow& window = OpenMdi(s);
             s.Do("12");
             window.showMaximized();
             s.Do("3");
         },
         {{Cell}, "typing 123; keys in field", "another window leaves the editor of a cell open"}},
    });
}

TEST(Scenes, OfScrolling) {
    PlayTwice({
        {"wheel over an empty place",
         [](Stage& s) {
             const QScrollArea& area = OpenScrollArea(s);
             s.Do("12");
             s.Wheel("empty", -1);
             s.Say(u"scrolled by %1"_s.arg(area.verticalScrollBar()->value()));
         }},
        {"wheel over the second field",
         [](Stage& s) {
             const QScrollArea& area = OpenScrollArea(s);
             s.Wheel("second", -1);
             s.Say(u"scrolled by %1"_s.arg(area.verticalScrollBar()->value()));
         }},
        {"touchpad",
         [](Stage& s) {
             const QScrollArea& area = OpenScrollArea(s);
             s.Touchpad("empty", std::vector<QPoint>(8, {0, -15}));
             s.Say(u"scrolled by %1"_s.arg(area.verticalScrollBar()->value()));
         }},
        {"touchpad that changes its way",
         [](Stage& s) {
             const QScrollArea& area = OpenScrollArea(s);
             s.Touchpad("empty", {{0, -15}, {-120, 0}});
             s.Say(u"scrolled sideways by %1"_s.arg(area.horizontalScrollBar()->value()));
         }},
        {"Tab to a field out of view",
         [](Stage& s) {
             QScrollArea& area = OpenScrollArea(s);
             area.setFixedHeight(60);
             s.Do("Tab");
             s.Say(area.verticalScrollBar()->value() > 0 ? u"in view"_s : u"out of view"_s);
         }},
    });
}

TEST(Scenes, OfWindows) {
    PlayTwice({
        {"another window and back",
         [](Stage& s) {
             QWidget& window = s.Open().Do("12").Window();
             auto& other = s.Make();
             (new QVBoxLayout(&other))->addWidget(NamedLine(u"other"_s));
             other.setGeometry(500, 100, 200, 80);
             other.show();
             Activate(other);
             s.Do("34");
             s.SayKeys(u"beside"_s);
             Activate(window);
             s.Do("3");
         },
         {{Cell},
          "beside the keys are in other; typing 123; keys in field",
          "another window leaves the editor of a cell open"}},
        {"window that stays on top",
         [](Stage& s) {
             s.Open().Do("12");
             s.Window().setWindowFlag(Qt::WindowStaysOnTopHint);
             s.Window().show();
             SettleActive();
             s.Do("3");
         },
         {{Cell}, "typing 123; keys in field", "another window leaves the editor of a cell open"}},
        {"full screen",
         [](Stage& s) {
             s.Open().Do("12");
             s.Window().showFullScreen();
             SettleActive();
             s.Do("3");
             s.Window().showNormal();
             SettleActive();
             s.Do("4");
         }},
        {"panel that closes at a click beside",
         [](Stage& s) {
             s.Open().Do("@after");
             auto& panel = s.Make<QWidget>(nullptr, Qt::Popup);
             auto* const page = new QWidget(&panel);
             (new QVBoxLayout(&panel))->addWidget(page);
             (new QVBoxLayout(page))->addWidget(s.Page());
             panel.move(500, 100);
             panel.show();
             SettleActive();
             s.Do("@second @field End 3 @second @field End 4");
             s.Click({20, 700});
             s.SayValue(u"closed"_s);
         }},
        {"icon",
         [](Stage& s) {
             s.Open().Do("12");
             s.Window().showMinimized();
             Settle();
             s.Window().showNormal();
             Activate(s.Window());
             s.Do("3");
         }},
    });
}

TEST(Scenes, OfEnding) {
    PlayTwice({
        {"window closes",
         [](Stage& s) {
             s.Open().Do("12");
             s.Window().close();
             Settle();
         }},
        {"window that asks as it closes",
         [](Stage& s) {
             struct Asking : QWidget {
                 void closeEvent(QCloseEvent*) override { OnClose(); }
                 std::function<void()> OnClose;
             };
             auto& window = s.Make<Asking>();
             window.OnClose = [&s] { s.SayValue(u"closing"_s); };
             s.Fill(window);
             s.Enter().Do("12");
             window.close();
             window.OnClose = [] {};
         },
         {{Cell}, "closing with 12; stored 12; keys in nobody", "the program may save what it finds"}},
        {"window closes and opens",
         [](Stage& s) {
             s.Open().Do("12");
             s.Window().close();
             Settle();
             s.Window().show();
             SettleActive();
             s.Do("3");
         },
         {{Cell}, "typing 123; keys in field", "another window leaves the editor of a cell open"}},
        {"window ends",
         [](Stage& s) {
             s.Open().Do("12");
             s.EndWindow();
         }},
        {"field ends",
         [](Stage& s) {
             s.Open().Do("12");
             s.RemoveField();
             s.Do("3");
         }},
        {"page ends",
         [](Stage& s) {
             s.Open().Do("12");
             s.EndPage();
             s.Do("3");
         },
         {{Line, Number, Cell},
          "keys in after",
          "a form is hidden before it ends, and a hidden widget hands on the keys"}},
        {"page ends while a dialog is open",
         [](Stage& s) {
             s.Open().Do("12");
             s.RunDialog([&] { s.EndPage(); });
             s.Do("@after 3");
         }},
        {"page ends before its window opens again",
         [](Stage& s) {
             s.Open().Do("12");
             s.Window().hide();
             s.EndPage();
             s.Window().show();
             SettleActive();
             s.Do("@after 3");
         }},
        {"program quits",
         [](Stage& s) {
             s.Open().Do("12");
             const QObject context;
             QObject::connect(qApp, &QApplication::aboutToQuit, &context, [&s] { s.SayValue(u"quitting"_s); });
             QTimer::singleShot(0, &QApplication::quit);
             s.Say(u"ended with %1"_s.arg(QApplication::exec()));
         }},
        {"program quits from a dialog",
         [](Stage& s) {
             s.Open().Do("12");
             QTimer::singleShot(0, [&s] { s.RunDialog([] { QApplication::quit(); }); });
             QTimer runs_on;
             QObject::connect(&runs_on, &QTimer::timeout, [] { QApplication::exit(1); });
             runs_on.start(2000);
             s.Say(u"ended with %1"_s.arg(QApplication::exec()));
         }},
    });
}

}  // namespace kwv

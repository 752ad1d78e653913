// Somebody works in four windows by turns: clicks, types, chooses windows by the window manager, makes icons of them,
// turns pages, opens dialogs and popups, closes windows and opens them again. After each step the window that the
// person chose is the active one, what had the keys there has them again, and all letters stand where the caret was.
//
// The same steps with Qt's own widgets in place of ours show that no more is asked than Qt gives.
// KWV_WALK_STEPS and KWV_WALK_SEED make it another sitting. When it fails, it prints its last steps.
#include "library/foundation/popups/custom_popup_window.h"
#include "library/foundation/popups/open_popups.h"
#include "platform/windows/desk.h"
#include "tests/library/whole/desktop.h"
#include "tests/library/whole/walk.h"
#include "tests/support/outside.h"

#include <QApplication>
#include <QTabBar>
#include <gtest/gtest.h>
#include <iostream>

namespace kwv {

void PrintTo(const TypedText& typed, std::ostream* out) {
    *out << '"' << typed.Text.toStdString() << "\" " << typed.Start << " to " << typed.End;
}

namespace {

// A window manager shows how a window becomes an icon, or a window again, and may lose clicks meanwhile.
constexpr int FilmTime = 700;  // milliseconds

class Sitting {
public:
    Sitting(MadeOf what, unsigned seed);
    void Run(int steps);

private:
    int Below(int limit) { return int(random_() % unsigned(limit)); }
    bool OneIn(int chances) { return Below(chances) == 0; }
    void Note(const QString& words) { steps_.back() += " " + words.toStdString(); }

    void TakeStep();
    void Type();
    void MoveCaret();
    void PressTab();
    void ClickField();
    void ClickPage();
    void ChooseWindow();
    void SwitchByKeys();
    enum class Becomes : std::uint8_t { AnIcon, Closed };
    void LeaveWindow(Becomes what);
    void OpenWindow();
    void UsePopup();
    void UseDialog();
    void WorkInDialog(DesktopWindow& dialog, const Field& button);

    void Click(const QRect& place);
    DesktopWindow* Active() const { return order_.empty() ? nullptr : order_.front(); }
    const Field*& Keys() { return keys_[Active()]; }
    void Activate(DesktopWindow& window);
    const Field* AnySeen(const std::function<bool(const Field&)>& suits = {});
    DesktopWindow& WindowOf(const Field& field);
    bool IsOpen(const DesktopWindow& window) const { return std::ranges::count(order_, &window) > 0; }
    void LookWhoHasKeys();
    void Observe();
    std::string WhatIsWrong();
    void Check();

    Desktop desktop_;
    std::mt19937 random_;
    std::vector<DesktopWindow*> order_;  // the windows that can be seen, the one used last first
    std::vector<DesktopWindow*> icons_;
    std::map<const DesktopWindow*, const Field*> keys_;
    std::map<const Field*, TypedText> typed_;
    std::vector<std::string> steps_;
};

Sitting::Sitting(MadeOf what, unsigned seed) : desktop_(what), random_(seed) {
    for (DesktopWindow& window : desktop_.Windows)
        order_.insert(order_.begin(), &window);
    steps_.emplace_back("begin");
    desktop_.InDialog = [this](DesktopWindow& dialog, const Field& button) { WorkInDialog(dialog, button); };
    Wait(1000);
    for (DesktopWindow& window : desktop_.Windows)
        for (const Field& field : window.Fields)
            if (field.Typed)
                typed_[&field] = field.Typed();
    Click(desktop_.Windows[0].Fields[0].Seen());
    Activate(desktop_.Windows[0]);
    Keys() = &desktop_.Windows[0].Fields[0];
    Check();
}

void Sitting::Run(int steps) {
    for (int step = 1; step <= steps && !::testing::Test::HasFailure(); ++step) {
        steps_.push_back(std::to_string(step));
        TakeStep();
        Check();
    }
    if (::testing::Test::HasFailure())
        for (std::size_t i = steps_.size() - std::min<std::size_t>(steps_.size(), 12); i < steps_.size(); ++i)
            std::cout << steps_[i] << std::endl;
}

void Sitting::TakeStep() {
    const int choice = Below(100);
    if (!Active())
        return OpenWindow();
    // How many steps of a hundred are of each kind.
    const std::pair<int, std::function<void()>> kinds[] = {
        {30, [this] { Type(); }},
        {6, [this] { MoveCaret(); }},
        {6, [this] { PressTab(); }},
        {18, [this] { ClickField(); }},
        {6, [this] { ClickPage(); }},
        {8, [this] { ChooseWindow(); }},
        {5, [this] { SwitchByKeys(); }},
        {5, [this] { LeaveWindow(Becomes::AnIcon); }},
        {3, [this] { LeaveWindow(Becomes::Closed); }},
        {3, [this] { OpenWindow(); }},
        {5, [this] { UsePopup(); }},
        {5, [this] { UseDialog(); }},
    };
    int so_far = 0;
    for (const auto& [share, take] : kinds)
        if (choice < (so_far += share))
            return take();
}

// --- keys

void Sitting::Type() {
    if (!Keys() || !Keys()->Typed)
        return ClickField();
    TypedText& typed = typed_[Keys()];
    const QString letter(QChar(u'a' + Below(26)));
    Note(u"types %1 in %2"_s.arg(letter, Keys()->Name));
    typed.Text.replace(typed.Start, typed.End - typed.Start, letter);
    typed.Start = typed.End = typed.Start + 1;
    Outside(u"type --delay 0 "_s + letter);  // or it repeats itself on a busy machine
}

void Sitting::MoveCaret() {
    if (!Keys() || !Keys()->Typed)
        return ClickField();
    constexpr const char* keys[] = {"Home", "End", "Left", "shift+Left", "ctrl+a"};
    const auto key = QString::fromLatin1(keys[Below(5)]);
    Note(u"presses "_s + key);
    Outside(u"key "_s + key);
    Observe();
}

void Sitting::PressTab() {
    const bool forward = !OneIn(3);
    Note(forward ? u"presses Tab"_s : u"presses Shift+Tab"_s);
    Outside(forward ? u"key Tab"_s : u"key shift+Tab"_s);
    const Field* const before = Keys();
    LookWhoHasKeys();
    EXPECT_NE(Keys(), before);
}

// --- fields and pages

void Sitting::Click(const QRect& place) {
    Outside(ToolPointer({place.left() + 4 + Below(30), place.center().y()}) + u"click 1"_s);
}

void Sitting::ClickField() {
    const Field* const field = AnySeen();
    Note(u"clicks "_s + field->Name);
    Click(field->Seen());
    Activate(WindowOf(*field));
    Keys() = field;
    Observe();
}

void Sitting::ClickPage() {
    if (!IsOpen(desktop_.Host()))
        return OpenWindow();
    QTabBar& bar = *desktop_.Tabs().tabBar();
    const int page = Below(3);
    Note(u"turns to page %1"_s.arg(page + 1));
    const QPoint at = bar.mapToGlobal(bar.tabRect(page).center());
    Outside(ToolPointer({at.x(), at.y()}) + u"click 1"_s);
    Activate(desktop_.Host());
    if (Keys() && Keys()->Seen().isEmpty())
        LookWhoHasKeys();
}

// --- windows

void Sitting::Activate(DesktopWindow& window) {
    std::erase(order_, &window);
    std::erase(icons_, &window);
    order_.insert(order_.begin(), &window);
}

void Sitting::ChooseWindow() {
    std::vector<DesktopWindow*> all = order_;
    all.insert(all.end(), icons_.begin(), icons_.end());
    if (all.size() > 1)
        std::erase(all, Active());
    DesktopWindow& window = *all[std::size_t(Below(int(all.size())))];
    Note(u"chooses "_s + window.Name);
    const bool was_icon = std::ranges::count(icons_, &window) > 0;
    Outside(u"windowactivate %1"_s.arg(window.Widget->winId()));
    Activate(window);
    if (was_icon)
        Wait(FilmTime);
}

void Sitting::SwitchByKeys() {
    if (order_.size() < 2)
        return OpenWindow();
    Note(u"presses Alt+Tab"_s);
    Outside(u"keydown alt key Tab sleep 0.2 keyup alt"_s);
    Activate(*order_[1]);
    // A busy window manager may have missed that Alt is up again.
    if (!Await([this] { return QApplication::activeWindow() == Active()->Widget; }, 2000))
        Outside(u"key alt"_s);
}

void Sitting::LeaveWindow(Becomes what) {
    DesktopWindow& window = *Active();
    std::erase(order_, &window);
    if (what == Becomes::Closed) {
        Note(u"closes "_s + window.Name);
        return Outside(u"key alt+F4"_s);
    }
    Note(u"makes an icon of "_s + window.Name);
    Outside(u"windowminimize %1"_s.arg(window.Widget->winId()));
    icons_.push_back(&window);
    Wait(FilmTime);
}

void Sitting::OpenWindow() {
    DesktopWindow& window = desktop_.Windows[std::size_t(Below(int(desktop_.Windows.size())))];
    if (IsOpen(window) || std::ranges::count(icons_, &window))
        return ChooseWindow();
    Note(u"opens "_s + window.Name);
    window.Open();
    Activate(window);
    Wait(300);
    LookWhoHasKeys();
}

// --- popups and dialogs

void Sitting::UsePopup() {
    const Field* const choice = AnySeen([](const Field& field) { return !field.Typed; });
    if (!choice)
        return ClickField();
    Note(u"opens the popup of "_s + choice->Name);
    const QRect place = choice->Seen();
    const QString press = ToolPointer({place.right() - 8, place.center().y()}) + u"click 1"_s;
    Outside(press);
    Activate(WindowOf(*choice));
    Keys() = choice;
    const auto popup_place = [] {
        const QWidget* const popup = QApplication::activePopupWidget();
        return popup                        ? popup->geometry()
               : OpenPopupWindows().empty() ? QRect()
                                            : OpenPopupWindows().back()->BoundsRect().ToQt();
    };
    EXPECT_TRUE(Await([&] { return !popup_place().isEmpty(); })) << "no popup";
    const bool is_ours = !OpenPopupWindows().empty();
    if (OneIn(2))
        Wait(Below(700));

    const int end = is_ours ? Below(7) : 0;
    if (end == 0) {
        Note(u"and leaves it by Escape"_s);
        return Outside(u"key Escape"_s);
    }
    if (end == 1) {
        Note(u"and presses there again"_s);
        return Outside(press);
    }
    if (end == 2)
        return LeaveWindow(Becomes::AnIcon);
    if (end == 3)
        return LeaveWindow(Becomes::Closed);
    if (end == 4 && order_.size() + icons_.size() > 1)  // its own window is active already, and it would stay open
        return ChooseWindow();
    const QRect covered = popup_place().adjusted(-5, -5, 5, 5);
    const Field* const next = AnySeen([&](const Field& field) { return !field.Seen().intersects(covered); });
    Note(u"and clicks "_s + next->Name);
    Click(next->Seen());
    Activate(WindowOf(*next));
    Keys() = next;
    Observe();
}

void Sitting::UseDialog() {
    if (!Keys() || !Keys()->Typed)
        return ClickField();
    Note(u"opens a dialog from "_s + Keys()->Name);
    Outside(u"key F2"_s);
}

void Sitting::WorkInDialog(DesktopWindow& dialog, const Field& button) {
    DesktopWindow& opener = *Active();
    Activate(dialog);
    const Field& line = dialog.Fields[0];
    Keys() = &line;
    typed_[&line] = {};
    Check();
    for (int step = Below(4); step > 0 && !::testing::Test::HasFailure(); --step) {
        if (OneIn(3)) {
            const Field* const blocked = AnySeen([&](const Field& field) { return &field != &line; });
            Note(u"clicks the blocked "_s + blocked->Name);
            Click(blocked->Seen());
            Activate(WindowOf(*blocked));
            Activate(dialog);
        } else {
            Type();
        }
        Check();
    }
    Note(u"and closes it"_s);
    Click(button.Seen());
    Activate(opener);
    std::erase(order_, &dialog);
    keys_.erase(&dialog);
    typed_.erase(&line);
}

// --- what is to be seen

const Field* Sitting::AnySeen(const std::function<bool(const Field&)>& suits) {
    std::vector<const Field*> seen;
    for (const DesktopWindow* const window : order_)
        for (const Field& field : window->Fields)
            if (!field.Seen().isEmpty() && (!suits || suits(field)))
                seen.push_back(&field);
    return seen.empty() ? nullptr : seen[std::size_t(Below(int(seen.size())))];
}

DesktopWindow& Sitting::WindowOf(const Field& field) {
    return **std::ranges::find_if(order_, [&](const DesktopWindow* window) {
        return std::ranges::any_of(window->Fields, [&](const Field& own) { return &own == &field; });
    });
}

// Somebody who can be seen, after a step that leaves the choice to the window.
void Sitting::LookWhoHasKeys() {
    const auto look = [this] {
        const auto found = std::ranges::find_if(Active()->Fields, [](const Field& field) { return field.HasKeys(); });
        Keys() = found == Active()->Fields.end() ? nullptr : &*found;
        return Keys() != nullptr;
    };
    Await(look, 500);
    Note(Keys() ? Keys()->Name + u" has the keys"_s : u"no field has the keys"_s);
    EXPECT_FALSE(Keys() && Keys()->Seen().isEmpty());
    Observe();
}

// Where the caret stands now, after a step that puts it somewhere.
void Sitting::Observe() {
    Await([this] { return !Keys() || Keys()->HasKeys(); });
    if (!Keys() || !Keys()->Typed)
        return;
    const TypedText now = Keys()->Typed();
    TypedText& typed = typed_[Keys()];
    EXPECT_EQ(now.Text, typed.Text);
    typed = now;
}

std::string Sitting::WhatIsWrong() {
    const QWidget* const active = QApplication::activeWindow();
    const DesktopWindow* const wanted = Active();
    if (active != (wanted ? wanted->Widget : nullptr))
        return (active ? active->windowTitle().toStdString() : "nothing") + " is active, not " +
               (wanted ? wanted->Name.toStdString() : "nothing");
    if (const Field* const keys = wanted ? Keys() : nullptr; keys && !keys->HasKeys())
        return keys->Name.toStdString() + " hasn't the keys";
    for (const auto& [field, typed] : typed_)
        if (const TypedText now = field->Typed();
            now.Text != typed.Text || (wanted && field == Keys() && !(now == typed)))
            return field->Name.toStdString() + " has " + ::testing::PrintToString(now) + ", not " +
                   ::testing::PrintToString(typed);
    return !wanted || OpenPopupWindows().empty() ? "" : "a popup is still open";
}

// The display takes its time. What is right then stays right, also when the next step comes later.
void Sitting::Check() {
    Await([this] { return WhatIsWrong().empty(); });
    EXPECT_EQ(WhatIsWrong(), "");
    if (OneIn(4))
        Wait(Below(700));
    EXPECT_EQ(WhatIsWrong(), "") << "later";
}

class Sittings : public ::testing::TestWithParam<MadeOf> {};

}  // namespace

TEST_P(Sittings, KeepTheKeysWhereThePersonIs) {
    if (!IsRealDisplay())
        GTEST_SKIP() << "only a window manager has windows to choose from";
    Sitting(GetParam(), unsigned(NumberFromOutside("KWV_WALK_SEED", 1))).Run(NumberFromOutside("KWV_WALK_STEPS", 40));
}

INSTANTIATE_TEST_SUITE_P(, Sittings, ::testing::Values(MadeOf::Qts, MadeOf::Ours),
                         [](const auto& made_of) { return made_of.param == MadeOf::Ours ? "Ours" : "Qts"; });

}  // namespace kwv

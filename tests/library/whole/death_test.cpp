// Ends that once crashed or lost input, each in its shortest form.
#include "examples/sample_table.h"
#include "library/editors/set/calculator/calculator.h"
#include "library/editors/set/dates/custom_calendar.h"
#include "library/foundation/containers/inner_list_box.h"
#include "library/foundation/look/extended_style_painters.h"
#include "library/foundation/look/look_and_feel.h"
#include "library/foundation/look/ultra_flat_painter.h"
#include "library/foundation/popups/custom_popup_window.h"
#include "library/foundation/popups/open_popups.h"
#include "library/grid/view/site.h"
#include "library/start_up.h"
#include "platform/controls/button.h"
#include "platform/controls/panel.h"
#include "platform/objects/class_info.h"
#include "platform/objects/class_registry.h"
#include "tests/platform/windows/witness.h"
#include "tests/support/longer_runs.h"

#include <QLabel>
#include <QLineEdit>
#include <QTabWidget>
#include <QVBoxLayout>
#include <cstdlib>
#include <sanitizer/allocator_interface.h>

namespace kwv {

namespace {

using ::testing::IsEmpty;

class Endings : public WindowTest {
protected:
    ~Endings() override { form.reset(); }

    TPanel* AddPanel() {
        auto* const panel = Create<TPanel>(form.get());
        panel->SetParent(form.get());
        panel->SetBounds(0, 0, 150, 100);
        return panel;
    }
    TqvCustomPopupWindow* PopupOf(TWinControl& owner, bool takes_focus) {
        auto* const popup = Create<TqvCustomPopupWindow>(form.get(), owner);
        popup->SetTakesFocus(takes_focus);
        popup->RunsMessageLoop = false;
        popup->AnchorControl = &owner;
        popup->AnchorBounds = owner.ClientRect();
        popup->SizeToChildren = false;
        popup->SetBounds(0, 0, 60, 40);
        return popup;
    }

    // Creates and shows a control with a look that fails when it is asked that many times. Whether it came to that.
    bool FailsWhenAsked(int times, const ClassInfo::Factory& create);

    const StartUp library = StartLibrary();
    TWitness *a = Add("a", 10, 10), *b = Add("b", 200, 150);
};

// An application's look, whose measures fail once.
class FailingPainter : public TqvUltraFlatLookAndFeelPainter {
public:
    explicit FailingPainter(int times) : left_(times) {}
    bool HasFailed() const { return left_ <= 0; }

    int ControlBorderWidth() const override { return Ask(), TqvUltraFlatLookAndFeelPainter::ControlBorderWidth(); }
    TColor Color(PainterColor which) const override { return Ask(), TqvUltraFlatLookAndFeelPainter::Color(which); }
    TColor ContainerBorderColor(bool hot) const override {
        return Ask(), TqvUltraFlatLookAndFeelPainter::ContainerBorderColor(hot);
    }
    int ButtonBorderWidth(TqvButtonState state) const override {
        return Ask(), TqvUltraFlatLookAndFeelPainter::ButtonBorderWidth(state);
    }
    TSize EditButtonExtent() const override { return Ask(), TqvUltraFlatLookAndFeelPainter::EditButtonExtent(); }
    TSize CheckBoxExtent() const override { return Ask(), TqvUltraFlatLookAndFeelPainter::CheckBoxExtent(); }
    int HeaderBorderWidth() const override { return Ask(), TqvUltraFlatLookAndFeelPainter::HeaderBorderWidth(); }

private:
    void Ask() const {
        if (--left_ == 0)
            throw Exception(u"A painter fails"_s);
    }
    mutable int left_;
};

bool Endings::FailsWhenAsked(int times, const ClassInfo::Factory& create) {
    const FailingPainter painter(times);
    ExtendedStylePainterList().Register(u"Failing"_s, painter);
    RootLookAndFeel()->SetSkinName(u"Failing"_s);
    Guarded([&] {
        const Owned<TControl> control(static_cast<TControl*>(create(form.get())));
        control->SetParent(form.get());
        Settle();
    });
    RootLookAndFeel()->SetSkinName({});
    ExtendedStylePainterList().Unregister(u"Failing"_s);
    Settle();
    return painter.HasFailed();
}

bool leaves_forms = false;

}  // namespace

// What exit() leaves standing is no leak.
extern "C" int __lsan_is_turned_off() { return leaves_forms; }

TEST_F(Endings, AControlGoesWhoseLookFailedWhileItWasMade) {
    const ExceptionHandler handler = SetExceptionHandler([](const QString&) {});
    RootLookAndFeel()->SetNativeStyle(false);
    Show();
    std::vector<ClassInfo::Factory> factories = {
        [](TComponent* owner) { return Create<TqvCustomCalendar>(owner); },
        [](TComponent* owner) { return Create<TqvCustomCalculator>(owner); },
    };
    for (const ClassInfo* const info : AllRegisteredClasses())
        if (info->Create() && info->InheritsFrom(TControl::Info()) && !info->InheritsFrom(TCustomForm::Info()))
            factories.push_back(info->Create());
    int failures = 0;
    for (const ClassInfo::Factory& create : factories)
        for (int times = 1; FailsWhenAsked(times, create); ++times)
            ++failures;
    EXPECT_GT(failures, 100);
    RootLookAndFeel()->SetNativeStyle(true);
    SetExceptionHandler(handler);
}

TEST_F(Endings, APanelGoesWhileAPopupOfItsChildHasTheFocus) {
    TPanel* const panel = AddPanel();
    a->SetParent(panel);
    Show();
    a->SetFocus();
    PopupOf(*a, true)->Popup(nullptr);
    Release(panel);
    Settle();
    EXPECT_EQ(form->ActiveControl(), b);  // the next that can have the keys
    hand.Click(*b, 5, 5);
    EXPECT_TRUE(b->Focused());
}

TEST_F(Endings, AChildGoesThoughItsPanelRefusesToBeLeft) {
    TPanel* const panel = AddPanel();
    a->SetParent(panel);
    Show();
    a->SetFocus();
    panel->OnExit = [](TPersistent&) { throw EAbort(); };
    Release(a);
    Settle();
    panel->OnExit = {};
    hand.Click(*b, 5, 5);
    EXPECT_TRUE(b->Focused());
}

TEST_F(Endings, NothingOpensOnAFormThatIsGoing) {
    Show();
    TqvCustomPopupWindow *const first = PopupOf(*a, false), *const second = PopupOf(*b, false);
    int openings = 0;
    first->OnPopupClosing = [second](TPersistent&) { second->Popup(nullptr); };
    second->OnPopupShowing = [&](TPersistent&) { ++openings; };
    first->Popup(a);
    form.reset();
    EXPECT_EQ(openings, 0);
    EXPECT_THAT(OpenPopupWindows(), IsEmpty());
}

TEST_F(Endings, APopupGoesInItsFirstPainting) {
    Show();
    TqvCustomPopupWindow* const popup = PopupOf(*a, false);
    auto* const list = Create<TqvCustomInnerListBox>(popup);
    list->SetParent(popup);
    list->Items().Add(u"item"_s);
    list->SetListStyle(ListStyle::OwnerDrawFixed);
    list->OnDrawItem = [popup](auto&&...) { Release(popup); };
    popup->Popup(a);
    Settle();
    EXPECT_THAT(OpenPopupWindows(), IsEmpty());
}

TEST_F(Endings, AClickThatFailsEndsCaptureAndDrag) {
    auto* const button = Create<TButton>(form.get());
    button->SetParent(form.get());
    button->SetBounds(100, 10, 60, 20);
    button->OnClick = [](TPersistent&) { throw EAbort(); };
    button->OnMouseDown = [button](auto&&...) { button->BeginDrag(false); };
    Show();
    hand.Click(*button, 5, 5);
    hand.Move(*b, 5, 5);
    EXPECT_EQ(Desk::Get().Capture(), nullptr);
    EXPECT_FALSE(button->IsDragging());
    hand.Click(*b, 5, 5);
    EXPECT_TRUE(b->Focused());
}

TEST_F(Endings, APopupClosesWithWhatHappensToTheHost) {
    QTabWidget host;
    auto* const page = new QWidget;
    auto* const layout = new QVBoxLayout(page);
    QWidget* const neighbours[] = {new QLabel(u"label"_s), new QLineEdit};
    for (QWidget* const widget : {neighbours[0], neighbours[1], form->Widget()})
        layout->addWidget(widget);
    host.addTab(page, u"ours"_s);
    host.addTab(new QWidget, u"other"_s);
    host.show();
    host.activateWindow();
    SettleActive();

    TqvCustomPopupWindow* const popup = PopupOf(*a, false);
    for (const QWidget* const widget : neighbours) {
        popup->Popup(a);
        ASSERT_TRUE(popup->IsOpen());
        const QPoint at = widget->mapToGlobal(QPoint(5, 5));
        hand.Click(TPoint{at.x(), at.y()});
        EXPECT_FALSE(popup->IsOpen());
    }
    popup->Popup(a);
    host.setCurrentIndex(1);
    EXPECT_FALSE(popup->IsOpen());

    host.setEnabled(false);
    EXPECT_FALSE(form->Enabled());
    host.setEnabled(true);
    EXPECT_TRUE(form->Enabled());
    form.reset();
}

TEST_F(Endings, MemoryIsFreedAfterTheHandlerAndNotInIt) {
    auto* const button = Create<TButton>(form.get());
    button->SetParent(form.get());
    button->SetBounds(100, 10, 60, 20);
    auto captured = std::make_shared<int>();
    const std::weak_ptr<int> watched = captured;
    button->OnMouseUp = [&, held = std::move(captured)](auto&&...) { log.push_back("told after its end"); };
    button->OnClick = [&](TPersistent&) {
        Release(button);
        Settle();
        log.push_back(watched.expired() ? "freed" : "kept");
    };
    Show();
    hand.Click(*button, 5, 5);
    EXPECT_THAT(log, ::testing::Contains("kept"));
    EXPECT_THAT(log, ::testing::Not(::testing::Contains("told after its end")));
    EXPECT_TRUE(watched.expired());
}

// When the connection to the display breaks, Qt calls exit() with all forms still standing.
TEST_F(Endings, TheDisplayGoesAndNothingHalfTypedIsStored) {
    if (IsRealDisplay())
        GTEST_SKIP() << "two processes can't share a connection to the display";
    TqvGridTableView& view = AddSampleTable(*form);
    Show();
    view.Site().SetFocus();
    view.DataController().GotoFirst();
    hand.Type(u"Fun"_s);
    view.DataController().OnDataChanged = [](auto&) { std::_Exit(1); };
    const auto leave = [] {
        leaves_forms = true;
        std::exit(7);
    };
    EXPECT_EXIT(leave(), ::testing::ExitedWithCode(7), "");
    view.DataController().OnDataChanged = nullptr;
}

// Each round is one turn of a running program's loop. The first ones fill caches.
TEST_F(Endings, TheMemoryOfFormsComesBack) {
    const auto heap_after = [](int rounds) {
        for (int round = 0; round < rounds; ++round) {
            auto dialog = MakeOwned<TForm>();
            auto* const button = Create<TButton>(dialog.get());
            button->SetParent(dialog.get());
            button->OnClick = [&](TPersistent&) { dialog.reset(); };
            dialog->Show();
            Settle();
            button->Click();
            Settle();
        }
        return std::int64_t(__sanitizer_get_current_allocated_bytes());
    };
    const std::int64_t before = heap_after(20);
    const int rounds = NumberFromOutside("KWV_FORMS", 200);
    const std::int64_t growth = heap_after(rounds) - before;
    EXPECT_LT(growth, 10'000);
}

}  // namespace kwv

// Turning pages and filling a tab control, beside Qt's own tabs. Of our nine styles the slowest counts.
#include "benchmarks/support/figures.h"
#include "benchmarks/support/screen.h"
#include "library/foundation/start_up.h"
#include "library/pagecontrol/page_control.h"
#include "library/pagecontrol/painters/painter_factory.h"
#include "library/pagecontrol/start_up.h"
#include "platform/base/change_lock.h"
#include "platform/objects/released.h"
#include "platform/windows/form.h"

#include <QApplication>
#include <QTabBar>
#include <QTabWidget>

using namespace kwv;

namespace {

constexpr int Width = 800;
constexpr int Height = 600;

QString CaptionOf(int index) { return u"Page %1"_s.arg(index + 1); }

template <class Control>
struct Window {
    Window() {
        Form->SetClientSize(Width, Height);
        Tabs->SetParent(Form.get());
        Tabs->SetAlign(Align::Client);
        Form->Show();
    }
    Owned<TForm> Form = MakeOwned<TForm>();
    Control* Tabs = Create<Control>(Form.get());
};

// The worst ratio of all styles, and of the first one also in the native look.
double WorstRatio(TqvCustomTabControl& control, const std::function<double()>& measure) {
    control.LookAndFeel().SetNativeStyle(true);
    control.SetStyle(1);
    double worst = measure();
    control.LookAndFeel().SetNativeStyle(false);
    for (const TqvPCPainterClass* const style : GetPCPaintersFactory()->PainterClasses()) {
        control.SetStyle(style->StyleID);
        const double ratio = measure();
        if (qEnvironmentVariableIsSet("EACH"))
            qWarning("%d %.3f (first %.3f)", style->StyleID, ratio, worst);
        worst = std::max(worst, ratio);
    }
    return worst;
}

double NextPage(int count) {
    const Window<TqvPageControl> ours;
    QTabWidget theirs;
    for (int index = 0; index < count; ++index) {
        auto* const page = Create<TqvTabSheet>(ours.Form.get());
        page->SetCaption(CaptionOf(index));
        page->SetPageControl(ours.Tabs);
        theirs.addTab(new QWidget, CaptionOf(index));
    }
    theirs.resize(Width, Height);
    theirs.show();
    Screen our_screen(*ours.Form->Widget());
    Screen their_screen(theirs);
    our_screen.Show([] {});

    const Work next = [&] { our_screen.Show([&] { ours.Tabs->SelectNextPage(PageDirection::Forward); }); };
    const Work yardstick = [&] {
        their_screen.Show([&] { theirs.setCurrentIndex((theirs.currentIndex() + 1) % count); });
    };
    return WorstRatio(*ours.Tabs, [&] { return Ratio(next, yardstick, 41); });
}

double ManyTabs(int count) {
    const Window<TqvTabControl> ours;
    const auto fill_ours = [&] {
        ours.Form->Hide();
        {
            const Updating update(ours.Tabs->Tabs());
            ours.Tabs->Tabs().Clear();
            for (int index = 0; index < count; ++index)
                ours.Tabs->Tabs().Add(CaptionOf(index));
        }
        ours.Form->Show();
        Check(std::ssize(ours.Tabs->Layout().Tabs) == count, "not all tabs were laid out");
    };
    const Work fill = [&] { Screen(*ours.Form->Widget()).Show(fill_ours); };

    std::vector<std::unique_ptr<QWidget>> windows;  // their end isn't measured
    const Work yardstick = [&] {
        QWidget& window = *windows.emplace_back(std::make_unique<QWidget>());
        window.resize(Width, Height);
        auto* const bar = new QTabBar(&window);
        bar->resize(Width, 30);
        Screen(*bar).Show([&] {
            for (int index = 0; index < count; ++index)
                bar->addTab(CaptionOf(index));
            window.show();
        });
    };
    return WorstRatio(*ours.Tabs, [&] { return Ratio(fill, yardstick, 3); });
}

}  // namespace

int main(int argc, char** argv) {
    QApplication application(argc, argv);
    const StartUp foundation(LibraryFoundationStartUp());
    const StartUp page_control(LibraryPageControlStartUp());
    Figure("next of 10 pages, painted, to QTabWidget", NextPage(10), AtMost(0.6));
    Figure("next of 1,000 pages, painted, to QTabWidget", NextPage(1000), AtMost(0.5));
    Figure("1,000 tabs added in one update, then shown, to QTabBar", ManyTabs(1000), AtMost(0.05));
    FreeReleased();
    return ExitCode();
}

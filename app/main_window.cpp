#include "app/main_window.h"

#include "app/panel_texts.h"
#include "app/serial_link.h"
#include "app/version.h"
#include "platform/base/guard.h"
#include "platform/base/scope.h"

#include <QMenuBar>
#include <QScreen>
#include <QToolBar>
#include <QToolButton>
#include <QWindow>

namespace kwv {

TFrmMain::TFrmMain() {
    setObjectName(u"FrmMain");
    setWindowTitle(u"KWV [%1]"_s.arg(ProgramVersion()));
    setWindowFlags(Qt::CustomizeWindowHint | Qt::WindowTitleHint | Qt::WindowSystemMenuHint |
                   Qt::WindowMinimizeButtonHint | Qt::WindowCloseButtonHint);
    BuildMenu();
    BuildTabs();
    BuildInformation();

    auto* panel = new QWidget;
    auto* rows = new QVBoxLayout(panel);
    rows->setContentsMargins(2, 0, 3, 0);
    rows->setSpacing(3);
    rows->addWidget(NewToolbar());
    rows->addWidget(tabs_);
    rows->addWidget(information_, 0, Qt::AlignHCenter);
    scrolled_ = new QScrollArea;
    scrolled_->setFrameShape(QFrame::NoFrame);
    scrolled_->setFocusPolicy(Qt::NoFocus);
    scrolled_->setWidget(panel);

    auto* client = new QWidget;
    auto* whole = new QVBoxLayout(client);
    whole->setContentsMargins(0, 0, 0, 3);
    whole->setSpacing(0);
    whole->addWidget(scrolled_);
    whole->addWidget(information_->StatusBar());
    setCentralWidget(client);
    layout()->setSizeConstraint(QLayout::SetFixedSize);
    FitToScreen();
    const QRect desktop = screen()->availableGeometry();
    const QPoint centered = desktop.center() - rect().center() - QPoint(0, TitleHeight() / 2);
    move(std::max(desktop.left(), centered.x()), std::max(desktop.top(), centered.y()));

    // Until the instrument is connected there is nothing to set or to read.
    tabs_->setEnabled(false);
    information_->setEnabled(false);
}

// How high the title bar is shows only later; desktops have up to 40.
int TFrmMain::TitleHeight() const { return std::max(40, style()->pixelMetric(QStyle::PM_TitleBarHeight)); }

// On a low screen, as that of a laptop at 150 %, the list of what was read is shorter. At 200 % the panel is scrolled.
// The status bar tells when sending fails, and always stays in sight.
void TFrmMain::FitToScreen() {
    const QSize desktop = screen()->availableGeometry().size();
    constexpr int StatusBar = 27;
    const int room_without_title = desktop.height() - menuBar()->sizeHint().height() - StatusBar;
    const int room = room_without_title - TitleHeight();
    const int missing = std::clamp(630 - room, 0, 248 - InformationPanel::LeastHeight);
    QSize size(811, 630 - missing);
    scrolled_->widget()->setFixedSize(size);
    information_->SetHeight(248 - missing);
    if (size.width() > desktop.width() || size.height() > room_without_title) {
        const int bar = style()->pixelMetric(QStyle::PM_ScrollBarExtent);
        size = (size + QSize(bar, bar)).boundedTo({desktop.width(), room});
    }
    scrolled_->setFixedSize(size);
    centralWidget()->setFixedSize(size + QSize(0, StatusBar));
    adjustSize();
}

// The screen may become another one while the panel runs, as when a projector is plugged in.
void TFrmMain::showEvent(QShowEvent* event) {
    QMainWindow::showEvent(event);
    connect(windowHandle(), &QWindow::screenChanged, this, &TFrmMain::FollowScreen, Qt::UniqueConnection);
    FollowScreen();
}

void TFrmMain::FollowScreen() {
    disconnect(screen_changes_);
    screen_changes_ = connect(screen(), &QScreen::availableGeometryChanged, this, &TFrmMain::FitToScreen);
    FitToScreen();
}

void TFrmMain::BuildMenu() {
    menuBar()->setObjectName(u"mm1");
    QMenu* system = menuBar()->addMenu(PanelText(u"N00"));
    system->setObjectName(u"N00");
    QAction* port = system->addAction(PanelText(u"N01"), Qt::Key_F1, this, Handler([this] { ChoosePort(); }));
    port->setObjectName(u"N01");
    menuBar()->addAction(PanelText(u"N10"))->setObjectName(u"N10");
}

QWidget* TFrmMain::NewToolbar() {
    auto* bar = new QToolBar;
    bar->setObjectName(u"tlb1");
    bar->setFixedHeight(40);
    bar->setIconSize({32, 32});
    bar->layout()->setSpacing(10);
    bar->layout()->setContentsMargins(1, 1, 1, 1);
    const auto add = [&](QStringView name, QStringView picture, void (TFrmMain::*request)()) {
        auto* button = new QToolButton;
        button->setObjectName(name);
        button->setText(PanelText(name));
        button->setToolTip(PanelHint(name));
        button->setIcon(QIcon(u":/panel/%1.png"_s.arg(picture)));
        button->setToolButtonStyle(Qt::ToolButtonTextBesideIcon);
        const int needed = bar->iconSize().width() + 6 + button->fontMetrics().horizontalAdvance(button->text());
        button->setFixedSize(needed <= 91 ? 91 : needed + 6, 38);
        connect(button, &QToolButton::clicked, this, Handler([this, request] { (this->*request)(); }));
        bar->addWidget(button);
    };
    add(u"btn1", u"inspect", &TFrmMain::CheckPresence);
    add(u"btn2", u"connect", &TFrmMain::Connect);
    add(u"btn3", u"disconnect", &TFrmMain::Disconnect);
    return bar;
}

void TFrmMain::BuildTabs() {
    tabs_ = new QTabWidget;
    tabs_->setObjectName(u"pgc1");
    tabs_->setFixedSize(806, 336);

    auto* burst = new BurstPage;
    burst->TriggerButton().OnClick = Handler([this, burst] { Trigger(burst->TriggerButton()); });
    for (SignalPage* page : std::initializer_list<SignalPage*>{new DcPage, new AcPage, new PulsePage, burst}) {
        page->SetButton().OnClick = Handler([this, page] { Apply(*page); });
        tabs_->addTab(page, PanelText(page->objectName()));
    }
    // A pulse train is always the first channel's.
    connect(tabs_, &QTabWidget::currentChanged, this,
            [this, burst] { information_->ShowChannels(tabs_->currentWidget() != burst); });
}

void TFrmMain::BuildInformation() {
    information_ = new InformationPanel;
    information_->ShowStatus(InformationPanel::Port, PortStr);
    information_->ReadButton().OnClick = Handler([this] { ReadBack(); });
    information_->ClearButton().OnClick = Handler([this] { information_->Clear(); });

    const auto show_time = [this] {
        information_->ShowStatus(InformationPanel::Time, QDateTime::currentDateTime().toString(u"yyyy-MM-dd hh:mm:ss"));
    };
    show_time();
    auto* second = new QTimer(this);
    connect(second, &QTimer::timeout, this, show_time);
    second->setTimerType(Qt::PreciseTimer);  // a coarse one can come early and show the same second again
    second->start(1000);
}

std::function<void()> TFrmMain::Handler(std::function<void()> request) {
    return [this, request = std::move(request)] {
        if (state_ != Open)
            return;
        {
            const CountInScope running(running_requests_);
            Guarded(request);
        }
        LeaveWhenIdle();
    };
}

void TFrmMain::Leave() {
    // A request that still runs may open another box.
    auto* again = new QTimer(this);
    connect(again, &QTimer::timeout, this, [this] {
        if (QWidget* above = QApplication::activeModalWidget())
            above->close();
        close();
    });
    again->start(50);
}

void TFrmMain::closeEvent(QCloseEvent* event) {
    event->setAccepted(state_ == Closed);
    if (state_ != Open)
        return;
    state_ = Closing;
    QMetaObject::invokeMethod(this, [this] { LeaveWhenIdle(); }, Qt::QueuedConnection);
}

// Gives the instrument back to whoever stands before it, and closes.
void TFrmMain::LeaveWhenIdle() {
    if (state_ != Closing || running_requests_ > 0)
        return;
    const CountInScope running(running_requests_);
    SendLoggedCommand(u"SYSTem:LOCal"_s);
    Delay(1000);
    state_ = Closed;
    close();
}

}  // namespace kwv

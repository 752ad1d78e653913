// The panel: a toolbar, one tab for each kind of signal, and below them what was read from the instrument.
#pragma once

#include "app/information_panel.h"
#include "app/signal_pages.h"

#include <QMainWindow>
#include <QScrollArea>

namespace kwv {

class TFrmMain : public QMainWindow {
public:
    TFrmMain();

    // Closes the window when nobody is there to answer what stands above it.
    void Leave();

protected:
    void showEvent(QShowEvent* event) override;
    void closeEvent(QCloseEvent* event) override;

private:
    int TitleHeight() const;
    void FitToScreen();
    void FollowScreen();

    void BuildMenu();
    QWidget* NewToolbar();
    void BuildTabs();
    void BuildInformation();

    // What the operator can ask for (operator_requests.cpp).
    void CheckPresence();
    void Connect();
    void Disconnect();
    void Apply(SignalPage& page);
    void Trigger(TWqButton& button);
    void ReadBack();
    void ChoosePort();
    void ShowConnection(const BilingualText& text);

    // The status bar tells whether the last Set or Trigger on the chosen port got through. One that ends after a later
    // one has failed leaves that failure, and what still runs on a port that was chosen before isn't told.
    struct Sending {
        int Port, FailuresBefore;
    };
    Sending BeginSending() const { return {UserInfo.PortNumber, send_failures_}; }
    void ShowOutcome(const Sending& sending, bool delivered);

    // Makes such a request the handler of a control. Requests wait for the instrument while events go on, so others
    // may begin meanwhile; closing the window waits until all have ended.
    std::function<void()> Handler(std::function<void()> request);
    void LeaveWhenIdle();

    QMetaObject::Connection screen_changes_;
    QScrollArea* scrolled_;  // all but the menu and the status bar
    QTabWidget* tabs_;
    InformationPanel* information_;
    int running_requests_ = 0;
    int send_failures_ = 0;
    enum { Open, Closing, Closed } state_ = Open;
};

}  // namespace kwv

// What the operator can ask for in the main window.
#include "app/communication_log.h"
#include "app/main_window.h"
#include "app/port_dialog.h"
#include "app/read_back.h"
#include "app/serial_link.h"
#include "app/warning_box.h"

namespace kwv {

namespace {

// Answers whether the instrument got them all. Once one is lost, the rest fails too: the last one would otherwise
// switch the output on with settings that nobody asked for.
bool Send(const std::vector<Command>& commands, int port) {
    constexpr int NoPort = 0;
    for (const Command& command : commands) {
        if (command.Logged)
            WriteLog(u"send:"_s + command.Text, u"comm"_s);
        if (!SendCommand(port, command.Text, false).Delivered)
            port = NoPort;
    }
    return port != NoPort;
}

// Keeps a button disabled while its own request runs. It has the focus back afterwards, unless someone took it: Tab
// leads on from here, though nothing has the focus meanwhile.
class DisabledMeanwhile : public QObject {
public:
    explicit DisabledMeanwhile(TWqButton& button) : button_(button), had_focus_(button.hasFocus()) {
        button.clearFocus();  // else it would go to the next control
        button.setEnabled(false);
        if (had_focus_)
            button.window()->installEventFilter(this);
    }
    ~DisabledMeanwhile() override {
        button_.setEnabled(true);
        if (had_focus_ && !button_.window()->focusWidget())
            button_.setFocus();
    }

    bool eventFilter(QObject*, QEvent* event) override {
        if (event->type() != QEvent::KeyPress || button_.window()->focusWidget())
            return false;
        const int key = static_cast<const QKeyEvent*>(event)->key();
        if (key != Qt::Key_Tab && key != Qt::Key_Backtab)
            return false;
        button_.setEnabled(true);
        button_.setFocus();
        QCoreApplication::sendEvent(&button_, event);
        button_.setEnabled(false);
        return true;
    }

private:
    TWqButton& button_;
    bool had_focus_;
};

}  // namespace

void TFrmMain::CheckPresence() {
    const int port = UserInfo.PortNumber;
    const QString reply = SendLoggedCommand(u"*IDN?"_s, true, port).Reply;
    if (port != UserInfo.PortNumber)
        return;  // the instrument on the port that was chosen meanwhile hasn't been asked
    ShowConnection(reply.isEmpty() ? BilingualText{u"巡检失败,未找到设备"_s, u"Patrol failure"_s}
                                   : BilingualText{u"巡检成功,设备在线"_s, u"Patrol successful"_s});
}

void TFrmMain::Connect() {
    ShowConnection(SendLoggedCommand(u"SYSTem:REMote"_s).Delivered
                       ? BilingualText{u"连接设备成功"_s, u"Successfully connected device"_s}
                       : BilingualText{u"连接设备失败"_s, u"Failed to connect device"_s});
    tabs_->setEnabled(true);
    information_->setEnabled(true);
}

void TFrmMain::Disconnect() {
    ShowConnection(SendLoggedCommand(u"SYSTem:LOCal"_s).Delivered
                       ? BilingualText{u"disconnected断开设备成功"_s, u"disconnected"_s}
                       : BilingualText{u"断开设备失败"_s, u"Failed to disconnect device"_s});
}

void TFrmMain::Apply(SignalPage& page) {
    const DisabledMeanwhile disabled(page.SetButton());
    const Sending sending = BeginSending();
    const Settings settings = page.Read([&](const QString& query) {
        const auto answer = SendLoggedCommand(query, true, sending.Port);
        if (!answer.Delivered)
            ShowOutcome(sending, false);
        return answer.Reply;
    });
    if (const Refusal* refusal = std::get_if<Refusal>(&settings)) {
        ShowWarning(refusal->Text);
        tabs_->setCurrentWidget(&page);  // another one can be chosen while the instrument answers
        auto* const field = page.findChild<QLineEdit*>(refusal->Field);
        field->setFocus();
        field->selectAll();  // what is typed now takes the place of what is wrong
        scrolled_->ensureWidgetVisible(field);
        return;
    }
    ShowOutcome(sending, Send(std::get<std::vector<Command>>(settings), sending.Port));
}

void TFrmMain::Trigger(TWqButton& button) {
    const DisabledMeanwhile disabled(button);
    const Sending sending = BeginSending();
    bool delivered = true;
    for (const QString& key : {u"KEY KEY_OK"_s, u"KEY K_TRIG"_s})
        delivered &= SendLoggedCommand(key, true, sending.Port).Delivered;
    ShowOutcome(sending, delivered);
}

void TFrmMain::ReadBack() {
    const int port = UserInfo.PortNumber;
    const int channel = information_->Channel();
    for (const ReadBackLine& line : ReadBackLines(SignalTab(tabs_->currentIndex()))) {
        const QString reply = SendLoggedCommand(QueryOf(line, channel), true, port).Reply;
        if (reply.trimmed().isEmpty()) {
            information_->AddLine(BilingualText{u"读取失败"_s, u"Read failed"_s}.Chosen());
            return;
        }
        WriteLog(u"rece:"_s + reply, u"comm"_s);
        information_->AddLine(MemoLine(line, reply));
    }
}

void TFrmMain::ChoosePort() {
    const int port_before = UserInfo.PortNumber;
    TFrmSysPara dialog(this);
    if (dialog.exec() == QDialog::Accepted)
        information_->ShowStatus(InformationPanel::Port, PortStr);
    if (UserInfo.PortNumber == port_before)
        return;
    for (const auto about_the_other_instrument : {InformationPanel::Connection, InformationPanel::Sending})
        information_->ShowStatus(about_the_other_instrument, {});
}

void TFrmMain::ShowConnection(const BilingualText& text) {
    information_->ShowStatus(InformationPanel::Connection, text.Chosen());
}

void TFrmMain::ShowOutcome(const Sending& sending, bool delivered) {
    if (sending.Port != UserInfo.PortNumber)
        return;
    if (!delivered) {
        ++send_failures_;
        information_->ShowStatus(InformationPanel::Sending, BilingualText{u"发送失败"_s, u"Failed to send"_s}.Chosen());
    } else if (send_failures_ == sending.FailuresBefore) {
        information_->ShowStatus(InformationPanel::Sending, {});
    }
}

}  // namespace kwv

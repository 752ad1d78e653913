#include "app/port_dialog.h"

#include "app/configuration.h"
#include "app/globals.h"
#include "app/panel_texts.h"
#include "app/warning_box.h"
#include "platform/base/guard.h"
#include "platform/system/serial_ports.h"

#include <QAbstractItemView>
#include <QGridLayout>
#include <QVBoxLayout>

namespace kwv {

TFrmSysPara::TFrmSysPara(QWidget* parent) : QDialog(parent) {
    setObjectName(u"FrmSysPara");
    setWindowTitle(PanelText(u"FrmSysPara"));
    setFixedSize(332, 136);

    ports_ = NewList(u"cb1", EnumSerialPorts(PortLinks));
    ports_->setFixedWidth(129);
    ports_->setCurrentIndex(ports_->findText(PortStr, Qt::MatchFixedString));  // ignores case
    ports_->view()->installEventFilter(this);

    ok_ = NewButton(u"btnok");
    ok_->SetDefault(true);
    ok_->OnClick = [this] { Guarded([this] { UseChosenPort(); }); };
    TWqButton* cancel = NewButton(u"btncancel");
    cancel->OnClick = [this] { reject(); };

    QLabel* label = NewLabel(u"show1");
    label->setFixedWidth(89);
    label->setAlignment(Qt::AlignCenter);

    auto* grid = new QGridLayout;
    grid->setVerticalSpacing(24);
    grid->addWidget(label, 0, 0);
    grid->addWidget(ports_, 0, 1);
    grid->addWidget(ok_, 1, 0);
    grid->addWidget(cancel, 1, 1, Qt::AlignRight);
    auto* whole = new QVBoxLayout(this);
    whole->addLayout(grid);
    whole->setAlignment(grid, Qt::AlignCenter);

    move(parent->screen()->availableGeometry().center() - rect().center());  // or it would follow the window
}

// Enter in the list that has dropped down chooses the port and is OK at once.
bool TFrmSysPara::eventFilter(QObject* watched, QEvent* event) {
    if (watched == ports_->view() && event->type() == QEvent::KeyPress) {
        const int key = static_cast<QKeyEvent*>(event)->key();
        if (key == Qt::Key_Return || key == Qt::Key_Enter)
            QMetaObject::invokeMethod(this, [this] { ok_->Click(); }, Qt::QueuedConnection);
    }
    return QDialog::eventFilter(watched, event);
}

void TFrmSysPara::UseChosenPort() {
    const QString port = ports_->currentText();
    const int number = PortNumberOf(port);
    if (number == 0)
        return;  // nothing is chosen
    try {
        IniWriteString(u"config.ini"_s, u"Port Info"_s, u"com"_s, port);
    } catch (const Exception&) {
        ShowWarning(
            {u"现在使用 %1。程序文件夹中的 config.ini 无法写入，下次启动后需要重新选择串口。"_s.arg(port),
             u"%1 is used now. Choose it again after the next start: config.ini in the program's folder can't be "
             u"written."_s.arg(port)});
    }
    PortStr = port;
    UserInfo.PortNumber = number;
    accept();
}

}  // namespace kwv

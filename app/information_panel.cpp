#include "app/information_panel.h"

#include "app/appearance.h"
#include "app/panel_texts.h"
#include "platform/values/colors.h"

#include <QScrollBar>
#include <QStatusBar>

namespace kwv {

InformationPanel::InformationPanel() : QGroupBox(PanelText(u"grp12")) {
    setObjectName(u"grp12");
    memo_ = new QPlainTextEdit;
    memo_->setObjectName(u"mmo1");
    memo_->setReadOnly(true);
    memo_->setVerticalScrollBarPolicy(Qt::ScrollBarAlwaysOn);

    first_channel_ = NewChannelButton(u"rb7", 1);
    second_channel_ = NewChannelButton(u"rb8", 2);
    read_button_ = NewButton(u"btnRead");
    clear_button_ = NewButton(u"btnclear");

    buttons_ = new QVBoxLayout;
    buttons_->addWidget(read_button_, 0, Qt::AlignRight);
    buttons_->addWidget(clear_button_, 0, Qt::AlignRight);

    auto* side = new QVBoxLayout;
    side->addWidget(InOneRow({first_channel_, second_channel_}), 0, Qt::AlignRight);
    side->addStretch();
    side->addLayout(buttons_);

    auto* halves = new QHBoxLayout;
    halves->setContentsMargins(GroupIndent, 0, GroupIndent, 0);
    halves->addWidget(memo_);
    halves->addLayout(side);

    auto* whole = new QVBoxLayout(this);
    whole->addLayout(halves);
    status_bar_ = NewStatusBar();
}

void InformationPanel::SetHeight(int height) {
    constexpr int Width = 802;  // in line with what the tabs hold
    const bool is_low = height < 148;
    buttons_->setDirection(is_low ? QBoxLayout::LeftToRight : QBoxLayout::TopToBottom);
    memo_->setFixedWidth(is_low ? 546 : 639);
    layout()->setContentsMargins(0, is_low ? 0 : 8, 0, is_low ? 0 : 3);
    layout()->setSpacing(is_low ? 0 : -1);  // −1: as the style has it
    setFixedSize(Width, height);
}

QWidget* InformationPanel::NewStatusBar() {
    auto* bar = new QStatusBar;
    bar->setObjectName(u"stat1");
    bar->setSizeGripEnabled(false);
    bar->setContentsMargins(GroupIndent + 5, 0, 0, 0);

    constexpr int Widths[] = {80, 200, 200, 200};
    for (std::size_t i = 0; i < status_.size(); ++i) {
        status_[i] = new QLabel;
        status_[i]->setTextFormat(Qt::PlainText);
        status_[i]->setFixedWidth(Widths[i]);
        bar->addWidget(status_[i]);
    }
    QPalette palette = bar->palette();
    palette.setColor(QPalette::WindowText, ToQt(clRed));
    status_[Sending]->setPalette(palette);  // speaks up only when something went wrong
    return bar;
}

// Whoever reads from the instrument looks for the new values, also where older ones had been scrolled to.
void InformationPanel::AddLine(const QString& line) {
    memo_->appendPlainText(line);
    memo_->verticalScrollBar()->setValue(memo_->verticalScrollBar()->maximum());
}

void InformationPanel::ShowChannels(bool shown) {
    first_channel_->setVisible(shown);
    second_channel_->setVisible(shown);
}

}  // namespace kwv

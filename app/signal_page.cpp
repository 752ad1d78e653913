#include "app/signal_page.h"

#include "app/appearance.h"
#include "app/panel_texts.h"

#include <QGroupBox>

namespace kwv {

namespace {

constexpr QSize PictureSize(282, 141);
constexpr int LabelWidth = 98, UnitWidth = 78, RangeHeight = 16;

QLabel* NewPicture(QStringView name) {
    auto* picture = new QLabel;
    picture->setPixmap(QIcon(u":/panel/%1.jpg"_s.arg(name)).pixmap(PictureSize));
    picture->setFixedSize(PictureSize);
    return picture;
}

QLabel* NewRange(QStringView name) {
    QLabel* range = NewLabel(name);
    range->setForegroundRole(QPalette::PlaceholderText);
    QFont font = range->font();
    font.setPixelSize(11);
    range->setFont(font);
    return range;
}

}  // namespace

SignalPage::SignalPage(QStringView name, QStringView group) {
    setObjectName(name);
    auto* box = new QGroupBox(PanelText(group));
    box->setObjectName(group);

    entries_ = new QGridLayout;
    entries_->setSpacing(0);
    entries_->setColumnMinimumWidth(0, LabelWidth);

    halves_ = new QHBoxLayout(box);
    halves_->setContentsMargins(GroupIndent, 8, GroupIndent, 6);
    halves_->addLayout(entries_);
    halves_->setAlignment(entries_, Qt::AlignTop);
    halves_->addStretch();

    auto* whole = new QVBoxLayout(this);
    whole->setContentsMargins(0, 6, 0, 6);
    whole->addWidget(box);
}

void SignalPage::AddRow(QStringView label, const std::vector<QWidget*>& controls, QLabel* range) {
    const int row = entries_->rowCount();
    entries_->addWidget(NewLabel(label), row, 0);
    entries_->addWidget(InOneRow(controls), row, 1, Qt::AlignLeft);
    entries_->setRowMinimumHeight(row + 1, RangeHeight);  // also where there is none, so that all rows are alike
    if (range)
        entries_->addWidget(range, row + 1, 1, Qt::AlignTop);
}

SignalPage::NumberField SignalPage::AddNumber(const NumberRow& row) {
    NumberField field{NewNumberEdit(row.Edit, row.Characters)};
    field.Edit->setFixedWidth(EditWidth);
    std::vector<QWidget*> controls = {field.Edit};
    if (!row.Units.isEmpty()) {
        field.Unit = NewList(row.Unit, row.Units.toString().split(u' '));
        field.Unit->setCurrentText(u"Hz"_s);  // only frequencies have it, and it isn't their first
        field.Unit->setFixedWidth(UnitWidth);
        controls.push_back(field.Unit);
    } else if (!row.Unit.isEmpty()) {
        controls.push_back(NewLabel(row.Unit));
    }
    AddRow(row.Label, controls, row.Range.isEmpty() ? nullptr : NewRange(row.Range));
    return field;
}

void SignalPage::AddSide(const Side& side) {
    auto* column = new QVBoxLayout;
    halves_->addLayout(column);
    column->addWidget(NewPicture(side.Picture));
    column->addWidget(NewLabel(side.Caption), 0, Qt::AlignHCenter);
    column->addStretch();

    auto* row = new QHBoxLayout;
    column->addLayout(row);
    if (!side.SecondChannel.isEmpty()) {
        second_channel_ = NewChannelButton(side.SecondChannel, 2);
        row->addWidget(NewChannelButton(side.FirstChannel, 1));
        row->addWidget(second_channel_);
    }
    output_ = NewList(side.Output, {u"ON"_s, u"OFF"_s});
    row->addWidget(output_);
    row->addStretch();
    if (side.MoreButton)
        row->addWidget(side.MoreButton);
    set_button_ = NewButton(side.SetButton);
    row->addWidget(set_button_);
}

}  // namespace kwv

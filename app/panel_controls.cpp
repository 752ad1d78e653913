#include "app/panel_controls.h"

#include "app/panel_texts.h"

#include <QAbstractItemView>
#include <QApplication>
#include <QHBoxLayout>
#include <QScrollBar>

namespace kwv {

namespace {

constexpr int FieldHeight = 25;

template <class Control>
Control* Named(QStringView name) {
    auto* control = new Control;
    control->setObjectName(name);
    control->setToolTip(PanelHint(name));
    return control;
}

}  // namespace

QLabel* NewLabel(QStringView name) {
    auto* label = Named<QLabel>(name);
    label->setText(PanelText(name));
    return label;
}

QLineEdit* NewNumberEdit(QStringView name, TypedCharacters characters) {
    auto* edit = Named<QLineEdit>(name);
    edit->setText(u"0"_s);
    edit->setFixedHeight(FieldHeight);
    LetThrough(characters, *edit);
    // Whoever has typed a long number must not be left with the sight of its last digits.
    QObject::connect(qApp, &QApplication::focusChanged, edit, [edit](QWidget* before, QWidget* now) {
        if (before == edit && now)
            edit->home(false);
    });
    return edit;
}

QComboBox* NewList(QStringView name, const QStringList& items) {
    auto* list = Named<QComboBox>(name);
    list->addItems(items);
    list->setFixedHeight(FieldHeight);
    return list;
}

QRadioButton* NewChannelButton(QStringView name, int channel) {
    auto* button = Named<QRadioButton>(name);
    button->setText(u"CH%1"_s.arg(channel));
    button->setChecked(channel == 1);
    return button;
}

TWqButton* NewButton(QStringView name) {
    auto* button = Named<TWqButton>(name);
    button->SetCaption(PanelText(name));
    button->SetHotTrack(true);
    button->setFixedSize(87, 35);
    return button;
}

QWidget* InOneRow(const std::vector<QWidget*>& controls) {
    auto* whole = new QWidget;
    auto* row = new QHBoxLayout(whole);
    row->setContentsMargins({});
    row->setSpacing(6);
    for (QWidget* control : controls)
        row->addWidget(control);
    return whole;
}

void WidenList(QComboBox& box) {
    constexpr int Widest = 400;
    QAbstractItemView& view = *box.view();
    const int needed = view.sizeHintForColumn(0) + view.verticalScrollBar()->sizeHint().width();
    view.setMinimumWidth(std::min(needed, Widest));
}

}  // namespace kwv

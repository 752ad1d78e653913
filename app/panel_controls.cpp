#include "app/panel_controls.h"

#include "app/panel_texts.h"

#include <QAbstractItemView>
#include <QApplication>
#include <QHBoxLayout>
#include <QScrollBar>
#include <QStandardItemModel>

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

class NumberEdit : public QLineEdit {
protected:
    // Whoever has typed a long number must not be left with the sight of its last digits. A menu, a dialog or another
    // window only borrows the focus: typing goes on where it was.
    void focusOutEvent(QFocusEvent* event) override {
        QLineEdit::focusOutEvent(event);
        const Qt::FocusReason reason = event->reason();
        const bool is_borrowed =
            reason == Qt::ActiveWindowFocusReason || reason == Qt::PopupFocusReason || reason == Qt::MenuBarFocusReason;
        if (!is_borrowed) {
            left_at_ = cursorPosition();
            home(false);
        }
    }

    // So it does when its tab is shown again. The mouse and the Tab key find a place of their own.
    void focusInEvent(QFocusEvent* event) override {
        QLineEdit::focusInEvent(event);
        if (event->reason() == Qt::OtherFocusReason)
            setCursorPosition(left_at_);
    }

private:
    int left_at_ = 1;  // behind the 0 that stands there at first
};

// A letter finds the item that is written with it: M is for MHz, not for mHz.
class ListItems : public QStandardItemModel {
public:
    using QStandardItemModel::QStandardItemModel;

    QModelIndexList match(const QModelIndex& start, int role, const QVariant& text, int hits,
                          Qt::MatchFlags flags) const override {
        const QModelIndexList same_case =
            QStandardItemModel::match(start, role, text, hits, flags | Qt::MatchCaseSensitive);
        return same_case.isEmpty() ? QStandardItemModel::match(start, role, text, hits, flags) : same_case;
    }
};

}  // namespace

QLabel* NewLabel(QStringView name) {
    auto* label = Named<QLabel>(name);
    label->setText(PanelText(name));
    return label;
}

QLineEdit* NewNumberEdit(QStringView name, TypedCharacters characters) {
    auto* edit = Named<NumberEdit>(name);
    edit->setText(u"0"_s);
    edit->setFixedHeight(FieldHeight);
    LetThrough(characters, *edit);
    return edit;
}

QComboBox* NewList(QStringView name, const QStringList& items) {
    auto* list = Named<QComboBox>(name);
    list->setModel(new ListItems(list));
    list->addItems(items);
    // The wheel doesn't turn it, so it doesn't take the focus from the field that is being typed in either.
    list->setFocusPolicy(Qt::StrongFocus);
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

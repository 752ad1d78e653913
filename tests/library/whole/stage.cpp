#include "tests/library/whole/stage.h"

#include "library/editors/set/numbers/spin_edit.h"
#include "library/editors/text/text_edit.h"
#include "library/grid/columns/column.h"
#include "library/grid/control/grid_control.h"
#include "library/grid/data/item_data_binding.h"
#include "library/grid/editing/editing_controller.h"
#include "library/grid/options/options_behavior.h"
#include "library/grid/options/options_view.h"
#include "library/grid/table/table_controller.h"
#include "library/grid/table/table_view.h"
#include "platform/base/guard.h"
#include "platform/controls/button.h"
#include "platform/windows/desk.h"
#include "tests/support/outside.h"

#include <QApplication>
#include <QDialog>
#include <QHeaderView>
#include <QLineEdit>
#include <QMenu>
#include <QSpinBox>
#include <QStandardItemModel>
#include <QTableView>
#include <QTimer>
#include <QVBoxLayout>
#include <QWindow>
#include <QtTest/qtestspontaneevent.h>
#include <gtest/gtest.h>

namespace kwv {

namespace {

constexpr QSize PageSize(300, 110);
constexpr QRect FieldPlace(0, 0, 200, 24), TablePlace(0, 0, 200, 70), SecondPlace(0, 80, 200, 24);
constexpr QRect EmptyPlace(220, 20, 60, 60), ButtonPlace(220, 82, 70, 24);
constexpr int RowHeight = 24;

QRect OnScreen(const QWidget& widget, const QRect& part) { return {widget.mapToGlobal(part.topLeft()), part.size()}; }

template <class Control>
Control& Put(TCustomForm& form, const QRect& place) {
    auto& control = *Create<Control>(&form);
    control.SetParent(&form);
    control.SetBounds(TRect::FromQt(place));
    return control;
}

TqvGridTableView& PutTable(TCustomForm& form) {
    auto& grid = Put<TqvGridControl>(form, TablePlace);
    auto& view = grid.CreateView<TqvGridTableView>();
    grid.Levels().Add().SetGridView(&view);
    view.OptionsView().SetGroupByBox(false);
    view.OptionsView().SetHeader(false);
    view.OptionsView().SetDataRowHeight(RowHeight);
    view.OptionsBehavior().SetImmediateEditor(false);
    for (int column = 0; column < 2; ++column)
        view.CreateColumn().DataBinding().SetValueTypeClass(&TqvWideStringValueType);
    view.DataController().SetRecordCount(2);
    view.DataController().SetValue(0, 0, u"5"_s);
    view.DataController().GotoFirst();
    return view;
}

// As a table of ours: Tab leaves it.
QTableView& PutTable(QWidget& page) {
    auto& table = *new QTableView(&page);
    auto* const model = new QStandardItemModel(2, 2, &table);
    model->setItem(0, 0, new QStandardItem(u"5"_s));
    table.setModel(model);
    table.setTabKeyNavigation(false);
    table.horizontalHeader()->hide();
    table.verticalHeader()->hide();
    table.verticalHeader()->setDefaultSectionSize(RowHeight);
    table.setCurrentIndex(model->index(0, 0));
    table.setGeometry(TablePlace);
    return table;
}

// As the display sees it: Qt forgets the active window when that is made anew.
const QWidget* FocusWidget() {
    const auto* const focus = qobject_cast<const QWidget*>(QGuiApplication::focusObject());
    return focus ? focus : QApplication::focusWidget();
}

// A button of Qt's that is pressed by its letter shows that for a moment, and acts then.
bool IsAnyButtonDown() {
    return std::ranges::any_of(QApplication::allWidgets(), [](const QWidget* widget) {
        const auto* const button = qobject_cast<const QAbstractButton*>(widget);
        return button && button->isDown();
    });
}

// The window below a dialog or a menu that has closed. Offscreen there is no window manager to do it.
void ComeBackTo(QWidget* window) {
    if (window && window->isVisible() && !IsRealDisplay())
        window->activateWindow();
    SettleActive();
}

}  // namespace

Stage::Stage(MadeOf what, FieldKind kind) : made_of_(what), kind_(kind) {
    exceptions_before_ = SetExceptionHandler([this](const QString&) { Say(u"message"_s); });
    made_of_ == MadeOf::Ours ? MakeOurs() : MakeQts();
}

Stage::~Stage() {
    while (!windows_.empty())
        windows_.pop_back();
    made_of_ == MadeOf::Ours ? form_.reset() : delete page_;
    neighbour_.reset();
    Settle();
    SetExceptionHandler(exceptions_before_);
}

QWidget* Stage::Page() {
    if (form_)
        page_ = form_->Widget();
    return page_;
}

// --- the page

void Stage::MakeOurs() {
    form_ = MakeOwned<TCustomForm>();
    form_->SetClientSize(PageSize.width(), PageSize.height());
    Page()->setMinimumHeight(PageSize.height());
    const auto part = [this](TWinControl& control) {
        const WeakLink<TWinControl> link(control);
        return Part{
            .Place = [=, this] { return OnScreen(*Page(), link->BoundsRect().ToQt()); },
            .HasKeys = [=,
                        this] { return link && link->ContainsControl(Desk::Get().Focus()) && FocusWidget() == Page(); },
            .Remove = [=] { Release(link.Get()); },
            .Disable = [=] { link->SetEnabled(false); }};
    };
    if (kind_ == FieldKind::Cell) {
        TqvGridTableView& view = PutTable(*form_);
        field_ = part(*view.Control());
        field_.Value = [&view] { return view.DataController().GetValue(0, 0).ToString(); };
        field_.Shown = [&view] {
            const TqvCustomEdit* const editor = view.Controller().EditingController().Editor();
            return editor ? editor->ComposeDisplayText() : view.DataController().GetDisplayText(0, 0);
        };
        field_.Refuse = [&view] {
            view.Controller().EditingController().Editor()->Properties().OnValidate =
                [](TPersistent&, Variant&, QString&, bool& error) { error = true; };
        };
    } else {
        TqvCustomTextEdit& edit = kind_ == FieldKind::Number
                                      ? static_cast<TqvCustomTextEdit&>(Put<TqvSpinEdit>(*form_, FieldPlace))
                                      : Put<TqvTextEdit>(*form_, FieldPlace);
        edit.SetEditValue(kind_ == FieldKind::Number ? Variant(5) : Variant(u"5"_s));
        field_ = part(edit);
        field_.Value = [&edit] { return edit.EditValue().ToString(); };
        field_.Shown = [&edit] { return edit.GetText(); };
        field_.Refuse = [&edit] {
            edit.Properties().OnValidate = [](TPersistent&, Variant&, QString&, bool& error) { error = true; };
        };
    }
    second_ = part(Put<TqvTextEdit>(*form_, SecondPlace));
}

void Stage::MakeQts() {
    page_ = new QWidget;
    page_->setFixedSize(PageSize);
    const auto part = [](QWidget& widget) {
        const QPointer<QWidget> link(&widget);
        return Part{.Place = [=] { return OnScreen(*link, link->rect()); },
                    .HasKeys =
                        [=] {
                            const QWidget* const focus = FocusWidget();
                            return link && (focus == link || link->isAncestorOf(focus));
                        },
                    .Remove = [=] { delete link; },
                    .Disable = [=] { link->setEnabled(false); }};
    };
    if (kind_ == FieldKind::Cell) {
        QTableView& table = PutTable(*page_);
        field_ = part(table);
        field_.Value = [&table] { return table.model()->index(0, 0).data().toString(); };
        field_.Shown = [this, &table] {
            const auto* const editor = table.findChild<QLineEdit*>();
            return editor && editor->isVisible() ? editor->text() : Value();
        };
    } else if (kind_ == FieldKind::Number) {
        auto* const box = new QSpinBox(page_);
        box->setMaximum(1000'000);
        box->setValue(5);
        field_ = part(*box);
        field_.Value = [box] { return QString::number(box->value()); };
        field_.Shown = [box] { return box->text(); };
    } else {
        auto* const line = new QLineEdit(u"5"_s, page_);
        field_ = part(*line);
        field_.Shown = field_.Value = [line] { return line->text(); };
    }
    if (kind_ != FieldKind::Cell)
        Face()->setGeometry(FieldPlace);
    // As a program does it: its slot shows a message, and gives the keys back.
    field_.Refuse = [this] {
        const auto refuse = [this] {
            Say(u"message"_s);
            QMetaObject::invokeMethod(Face(), qOverload<>(&QWidget::setFocus), Qt::QueuedConnection);
        };
        if (auto* const line = qobject_cast<QLineEdit*>(Face()))
            QObject::connect(line, &QLineEdit::editingFinished, refuse);
        else if (auto* const box = qobject_cast<QSpinBox*>(Face()))
            QObject::connect(box, &QSpinBox::editingFinished, refuse);
    };
    auto* const second = new QLineEdit(page_);
    second->setGeometry(SecondPlace);
    second_ = part(*second);
}

// --- the program's window

void Stage::Fill(QWidget& place, QWidget* middle) {
    auto* const layout = new QVBoxLayout(&place);
    before_ = new QLineEdit;
    before_->setObjectName(u"before"_s);
    layout->addWidget(before_);
    layout->addWidget(middle ? middle : Page());
    auto* const after = new QLineEdit;
    after->setObjectName(u"after"_s);
    layout->addWidget(after);
}

Stage& Stage::Enter() {
    Window().move(100, 100);
    Window().show();
    Window().activateWindow();
    SettleActive();
    before_->setFocus();
    Settle();
    for (int stop = 0; stop < 3 && !field_.HasKeys(); ++stop)  // a tab bar may come first
        Do("Tab");
    EXPECT_TRUE(field_.HasKeys()) << "the keys are in " << WhoHasKeys().toStdString();
    return *this;
}

Stage& Stage::Open(QWidget* middle) {
    Fill(Make(), middle);
    return Enter();
}

// --- the person

QPoint Stage::MiddleOf(const QString& place) const {
    if (place == u"empty")
        return page_->mapToGlobal(EmptyPlace.center());
    if (place == u"button")
        return page_->mapToGlobal(ButtonPlace.center());
    if (place == u"second")
        return second_.Place().center();
    if (place == u"field")
        return field_.Place().topLeft() + QPoint(FieldPlace.width() / 2, RowHeight / 2);
    const QWidget* const widget = Find(place);
    return widget ? widget->mapToGlobal(widget->rect().center()) : QPoint();
}

QWidget* Stage::Face() { return made_of_ == MadeOf::Ours ? Page() : page_->findChild<QWidget*>(); }

QWidget* Stage::Find(const QString& name) const {
    for (QWidget* const widget : QApplication::allWidgets())
        if (widget->objectName() == name && widget->isVisible())
            return widget;
    ADD_FAILURE() << "nobody sees " << name.toStdString();
    return nullptr;
}

Stage& Stage::Do(const char* steps) {
    Settle();
    for (const QString& step : QString::fromLatin1(steps).split(u' ')) {
        if (step.startsWith(u'@'))
            Click(MiddleOf(step.mid(1)));
        else if (step[0].isDigit())
            hand_.Type(step);
        else
            hand_.Key(step);
        EXPECT_TRUE(Await([] { return !IsAnyButtonDown(); }));
    }
    return *this;
}

void Stage::PointAt(const char* place) {
    const QPoint at = MiddleOf(QString::fromLatin1(place));
    hand_.Move({at.x(), at.y()});
}

void Stage::Wheel(const char* place, int steps) {
    PointAt(place);
    IsRealDisplay() ? hand_.Wheel(steps) : Touchpad(place, {{0, 120 * steps}});
}

// Only an event from the display goes on to the widgets around when nobody uses it.
void Stage::Touchpad(const char* place, const std::vector<QPoint>& steps) {
    const QPoint at = MiddleOf(QString::fromLatin1(place));
    const auto now = quint64(QDateTime::currentMSecsSinceEpoch());
    for (const QPoint step : steps) {
        QWheelEvent turn(Window().mapFromGlobal(at), at, {}, step, {}, {}, Qt::NoScrollPhase, false);
        turn.setTimestamp(now);
        QSpontaneKeyEvent::setSpontaneous(&turn);
        qApp->notify(Window().windowHandle(), &turn);
    }
    Settle();
}

void Stage::ReadMenuAt(const char* place) {
    QString whose = u"no menu"_s;
    QTimer reader;
    QObject::connect(&reader, &QTimer::timeout, [&] {
        auto* const menu = qobject_cast<QMenu*>(QApplication::activePopupWidget());
        if (!menu)
            return;
        whose = menu->actions().size() > 1 ? u"the editor's menu"_s : u"the program's menu"_s;
        menu->close();
    });
    reader.start(20);
    Click(MiddleOf(QString::fromLatin1(place)), MouseButton::Right);
    Await([&] { return whose != u"no menu"; }, 1000);
    ComeBackTo(&Window());
    Say(whose);
}

void Stage::RunDialog(const std::function<void()>& inside) {
    const QPointer<QWidget> opener = QApplication::activeWindow();
    if (made_of_ == MadeOf::Ours) {
        const auto dialog = MakeOwned<TForm>();
        dialog->SetBounds(500, 100, 300, 100);
        Put<TqvTextEdit>(*dialog, FieldPlace);
        InNextLoop([&] {
            SettleActive();
            inside();
            dialog->Close();
        });
        dialog->ShowModal();
    } else {
        QDialog dialog(QApplication::activeWindow());
        dialog.setGeometry(500, 100, 300, 100);
        auto* const line = new QLineEdit(&dialog);
        line->setGeometry(FieldPlace);
        QTimer::singleShot(0, &dialog, [&] {
            SettleActive();
            inside();
            dialog.close();
        });
        dialog.exec();
    }
    ComeBackTo(opener);
}

// --- the outcome

void Stage::AddButton(const QString& caption) {
    if (made_of_ == MadeOf::Ours) {
        auto& button = Put<TButton>(*form_, ButtonPlace);
        button.SetCaption(caption);
        button.OnClick = [this](TPersistent&) { SayValue(u"pressed"_s); };
    } else {
        auto* const button = new QPushButton(caption, page_);
        button->setGeometry(ButtonPlace);
        QObject::connect(button, &QPushButton::clicked, [this] { SayValue(u"pressed"_s); });
    }
}

QWidget* Stage::MakeNeighbour() {
    QWidget* neighbour = nullptr;
    if (made_of_ == MadeOf::Ours) {
        neighbour_ = MakeOwned<TCustomForm>();
        neighbour_->SetClientSize(FieldPlace.width(), FieldPlace.height());
        Put<TqvTextEdit>(*neighbour_, FieldPlace);
        neighbour = neighbour_->Widget();
    } else {
        neighbour = new QLineEdit;
    }
    neighbour->setObjectName(u"neighbour"_s);
    return neighbour;
}

void Stage::RemoveField() {
    field_.Remove();
    field_.Shown = nullptr;
    Settle();
}

void Stage::EndPage() {
    made_of_ == MadeOf::Ours ? form_.reset() : delete page_;
    field_.Shown = nullptr;
    Settle();
}

void Stage::EndWindow() {
    windows_.pop_back();
    field_.Shown = nullptr;
    Settle();
}

QString Stage::WhoHasKeys() const {
    const QWidget* const focus = FocusWidget();
    const bool takes_none = !focus || focus == page_ || focus->focusPolicy() == Qt::NoFocus;
    return field_.HasKeys()                ? u"field"_s
           : second_.HasKeys()             ? u"second"_s
           : takes_none                    ? u"nobody"_s
           : focus->objectName().isEmpty() ? QString::fromLatin1(focus->metaObject()->className())
                                           : focus->objectName();
}

// What is being typed needn't be stored yet.
std::string Stage::Outcome() {
    Settle();
    const QString keys = WhoHasKeys();
    if (field_.Shown)
        Say(keys == u"field" ? u"typing "_s + field_.Shown() : u"stored "_s + Value());
    Say(u"keys in "_s + keys);
    return said_.join(u"; "_s).toStdString();
}

}  // namespace kwv

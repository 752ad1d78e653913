#include "tests/library/whole/desktop.h"

#include "library/editors/dropdown/combo_box.h"
#include "library/editors/set/dates/date_edit.h"
#include "platform/controls/button.h"
#include "platform/windows/desk.h"

#include <QApplication>
#include <QComboBox>
#include <QDockWidget>
#include <QLineEdit>
#include <QMainWindow>
#include <QMdiArea>
#include <QMdiSubWindow>
#include <QPushButton>
#include <QScrollArea>
#include <QShortcut>
#include <QSplitter>
#include <QTimer>

namespace kwv {

namespace {

QRect SeenOf(const QWidget& widget, const QRect& part) {
    const bool is_seen =
        widget.isVisible() && !widget.window()->isMinimized() && (widget.visibleRegion() & part) == QRegion(part);
    return is_seen ? QRect(widget.mapToGlobal(part.topLeft()), part.size()) : QRect();
}

Field FieldFor(TWinControl& control, const QString& name) {
    const auto seen = [&control] {
        TCustomForm& form = *GetParentForm(&control);
        const TPoint at = form.ScreenToClient(control.ClientToScreen({0, 0}));
        return SeenOf(*form.Widget(), QRect(at.X, at.Y, control.Width(), control.Height()));
    };
    const auto has_keys = [&control] {
        return control.ContainsControl(Desk::Get().Focus()) &&
               QApplication::focusWidget() == GetParentForm(&control)->Widget();
    };
    return {name, seen, has_keys, {}};
}

Field FieldFor(QWidget& widget, const QString& name) {
    const auto has_keys = [&widget] {
        const QWidget* const focus = QApplication::focusWidget();
        return !Desk::Get().Focus() && (focus == &widget || widget.isAncestorOf(focus));
    };
    return {name, [&widget] { return SeenOf(widget, widget.rect()); }, has_keys, {}};
}

// A QLineEdit without the focus drops its selection a moment after its window has become active. Alt+Tab may make a
// window active in passing, and the selection is gone when the person comes back. This one keeps it.
class LineEdit : public QLineEdit {
public:
    using QLineEdit::QLineEdit;

protected:
    bool event(QEvent* event) override {
        return event->type() == QEvent::WindowActivate ? QWidget::event(event) : QLineEdit::event(event);
    }
};

std::function<void()> OpenerOf(QWidget& window) {
    return [&window] {
        window.show();
        window.activateWindow();
    };
}

}  // namespace

Desktop::Desktop(MadeOf what) : made_of_(what) {
    AddWindow(what, "A", {20, 40, 300, 240}, {{"a1", 0}, {"a2", 1}, {"a3", 2, Kind::Choice}, {"a4", 3, Kind::Date}});
    AddWindow(what, "B", {340, 40, 620, 240}, {{"b1", 0}, {"b2", 1}, {"b3", 2, Kind::Choice}});
    AddWindow(MadeOf::Qts, "Q", {660, 40, 940, 240}, {{"q1", 0}, {"q2", 1}, {"q3", 2, Kind::Choice}});
    AddHost();
}

Desktop::~Desktop() {
    widgets_.clear();
    forms_.clear();
}

TForm& Desktop::MakeForm(DesktopWindow& window, const std::vector<Row>& rows) {
    TForm& form = *forms_.emplace_back(MakeOwned<TForm>());
    for (const Row& row : rows)
        AddOurs(form, window, row);
    return form;
}

QWidget* Desktop::MakePage(MadeOf what, DesktopWindow& window, const std::vector<Row>& rows) {
    if (what == MadeOf::Ours)
        return MakeForm(window, rows).Widget();
    auto* const page = new QWidget;
    for (const Row& row : rows)
        AddQts(*page, window, row);
    return page;
}

void Desktop::AddOurs(TForm& form, DesktopWindow& window, const Row& row) {
    TqvTextEdit* edit = nullptr;
    if (row.What == Kind::Line) {
        edit = Create<TqvTextEdit>(&form);
        edit->OnKeyDown = [this, edit](TPersistent&, int& key, ShiftState) {
            if (key != VK_F2)
                return;
            key = 0;
            OpenDialog(*GetParentForm(edit)->Widget());
        };
    }
    TWinControl* control = edit;
    if (row.What == Kind::Choice) {
        auto* const choice = Create<TqvComboBox>(&form);
        for (const char* const item : {"Alpha", "Beta", "Gamma"})
            choice->Properties().Items().Add(QString::fromLatin1(item));
        control = choice;
    } else if (row.What == Kind::Date) {
        control = Create<TqvDateEdit>(&form);
    }
    control->SetParent(&form);
    control->SetName(row.Name);
    control->SetBounds(row.Place);
    Field& field = window.Fields.emplace_back(FieldFor(*control, row.Name));
    if (edit)
        field.Typed = [edit] {
            return TypedText{edit->GetText(), edit->SelStart(), edit->SelStart() + edit->SelLength()};
        };
}

void Desktop::AddQts(QWidget& page, DesktopWindow& window, const Row& row) {
    QWidget* widget = nullptr;
    std::function<TypedText()> typed;
    if (row.What == Kind::Line) {
        auto* const line = new LineEdit(&page);
        auto* const opener = new QShortcut(QKeySequence(Qt::Key_F2), line);
        opener->setContext(Qt::WidgetShortcut);
        QObject::connect(opener, &QShortcut::activated, [this, line] { OpenDialog(*line); });
        typed = [line] {
            const int start = line->hasSelectedText() ? line->selectionStart() : line->cursorPosition();
            return TypedText{line->text(), start, start + int(line->selectedText().size())};
        };
        widget = line;
    } else {
        auto* const choice = new QComboBox(&page);
        choice->setEditable(true);  // so that only its button opens it
        choice->addItems({u"Alpha"_s, u"Beta"_s, u"Gamma"_s});
        widget = choice;
    }
    widget->setGeometry(row.Place.ToQt());
    window.Fields.emplace_back(FieldFor(*widget, row.Name)).Typed = typed;
}

void Desktop::AddWindow(MadeOf what, const char* name, const TRect& place, const std::vector<Row>& rows) {
    DesktopWindow& window = Windows.emplace_back();
    window.Name = QString::fromLatin1(name);
    if (what == MadeOf::Ours) {
        TForm& form = MakeForm(window, rows);
        form.SetBounds(place);
        window.Open = [&form] { form.Show(); };
        form.Show();
        window.Widget = form.Widget();
    } else {
        window.Widget = widgets_.emplace_back(MakePage(what, window, rows)).get();
        window.Widget->setGeometry(place.ToQt());
        window.Open = OpenerOf(*window.Widget);
        window.Open();
    }
    window.Widget->setWindowTitle(window.Name);
}

void Desktop::AddHost() {
    DesktopWindow& window = Windows.emplace_back();
    window.Name = u"H"_s;
    const auto page = [&](MadeOf what, const std::vector<Row>& rows) {
        QWidget* const widget = MakePage(what, window, rows);
        widget->setMinimumSize(180, rows.back().Place.Bottom + 10);
        return widget;
    };
    auto host = std::make_unique<QMainWindow>();
    auto* const split = new QSplitter;
    host->setCentralWidget(split);
    split->addWidget(tabs_ = new QTabWidget);
    tabs_->addTab(page(made_of_, {{"t1", 0}, {"t2", 1}, {"t3", 2, Kind::Choice}}), u"One"_s);
    tabs_->addTab(page(made_of_, {{"u1", 0}, {"u2", 1}}), u"Two"_s);
    tabs_->addTab(page(MadeOf::Qts, {{"v1", 0}}), u"Three"_s);
    split->addWidget(page(made_of_, {{"w1", 0}, {"w2", 1}}));

    auto* const area = new QMdiArea;
    split->addWidget(area);
    for (const bool is_second : {false, true}) {
        const std::vector<Row> first{{"x1", 0}, {"x2", 1, Kind::Choice}}, second{{"y1", 0}, {"y2", 1}};
        QMdiSubWindow* const inner = area->addSubWindow(page(made_of_, is_second ? second : first));
        inner->setGeometry(is_second ? 220 : 5, 5, 205, 130);
    }
    split->setSizes({220, 220, 450});

    auto* const dock = new QDockWidget(u"Dock"_s);
    auto* const scrolled = new QScrollArea;
    scrolled->setWidget(page(made_of_, {{"s1", 0}, {"s2", 1}, {"s3", 9}}));
    dock->setWidget(scrolled);
    host->addDockWidget(Qt::BottomDockWidgetArea, dock);
    host->resizeDocks({dock}, {150}, Qt::Vertical);
    host->setGeometry(20, 400, 920, 440);
    host->setWindowTitle(window.Name);
    window.Widget = host.get();
    window.Open = OpenerOf(*host);
    window.Open();
    widgets_.push_back(std::move(host));
}

// The next steps are taken from inside its loop, and end with a press of the button.
void Desktop::OpenDialog(QWidget& owner) {
    constexpr QRect place(980, 40, 260, 160);
    constexpr QRect ok(10, 50, 80, 24);
    DesktopWindow window;
    window.Name = u"Dialog"_s;
    Field button;
    QObject inside;
    QTimer::singleShot(0, &inside, [&] { InDialog(window, button); });

    if (made_of_ == MadeOf::Qts) {
        QDialog dialog(owner.window());
        window.Widget = &dialog;
        AddQts(dialog, window, {"m1", 0});
        QPushButton closer(u"OK"_s, &dialog);
        closer.setGeometry(ok);
        QObject::connect(&closer, &QPushButton::clicked, &dialog, &QDialog::accept);
        button = FieldFor(closer, u"ok"_s);
        dialog.setGeometry(place);
        dialog.exec();
        return;
    }
    const auto dialog = MakeOwned<TForm>();
    dialog->OnShow = [&](TPersistent&) { window.Widget = dialog->Widget(); };
    AddOurs(*dialog, window, {"m1", 0});
    auto* const closer = Create<TButton>(dialog.get());
    closer->SetParent(dialog.get());
    closer->SetBounds(TRect::FromQt(ok));
    closer->OnClick = [&](TPersistent&) { dialog->Result = mrOk; };
    button = FieldFor(*closer, u"ok"_s);
    dialog->SetBounds(TRect::FromQt(place));
    dialog->ShowModal();
}

}  // namespace kwv

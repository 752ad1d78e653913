// A control of the library in a Qt layout: the button is the library's, the window and the label are Qt's.
// With --once it presses the button itself, prints the label and ends.
#include "library/start_up.h"
#include "platform/controls/button.h"

#include <QApplication>
#include <QLabel>
#include <QTimer>
#include <QVBoxLayout>

#warning "A warning of this project stays a warning: the library doesn't pass its own strictness on."

class Counter : public QObject {
    Q_OBJECT

public slots:
    void Step() { emit Changed(++count_); }

signals:
    void Changed(int count);

private:
    int count_ = 0;
};

int main(int argc, char** argv) {
    QApplication application(argc, argv);
    const kwv::StartUp library = kwv::StartLibrary();

    Counter counter;
    QWidget window;
    auto* const label = new QLabel("Not pressed yet");
    QObject::connect(&counter, &Counter::Changed, label,
                     [label](int count) { label->setText(QString("Presses: %1").arg(count)); });

    // Controls stand on a form, and a form is a widget.
    const auto form = kwv::MakeOwned<kwv::TCustomForm>();
    form->SetClientSize(220, 50);
    auto* const button = kwv::Create<kwv::TButton>(form.get());
    button->SetParent(form.get());
    button->SetBounds(10, 10, 200, 30);
    button->SetCaption("&Press me");
    button->OnClick = [&](auto&) { counter.Step(); };

    auto* const layout = new QVBoxLayout(&window);
    layout->addWidget(form->Widget());
    layout->addWidget(label);
    window.show();

    if (application.arguments().contains("--once"))
        QTimer::singleShot(0, [&] {
            button->Click();
            std::puts(qPrintable(label->text()));
            application.quit();
        });
    return application.exec();
}

#include "main.moc"

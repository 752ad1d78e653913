// The form ends behind main(), when nobody can be asked any more who has the keyboard.
#include "platform/windows/form.h"

#include <QApplication>
#include <QTimer>

namespace {

kwv::Owned<kwv::TForm> form;

}  // namespace

int main(int argc, char** argv) {
    QApplication application(argc, argv);
    form = kwv::MakeOwned<kwv::TForm>();
    form->Show();
    QTimer::singleShot(0, &QCoreApplication::quit);
    return QApplication::exec();
}

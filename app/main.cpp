#include "app/start.h"

#include <QApplication>

using namespace kwv;

int main(int argc, char** argv) {
    QApplication application(argc, argv);
    return RunPanel(QCoreApplication::applicationDirPath());
}

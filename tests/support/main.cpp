// The entry of every test program: a Qt application without a display, the box font, and the errors that
// handlers report turned into failures.
#include "platform/base/guard.h"
#include "platform/objects/released.h"
#include "platform/windows/desk.h"
#include "platform/windows/form.h"

#include <QApplication>
#include <QFontDatabase>
#include <gtest/gtest.h>

using namespace kwv;

namespace {

// No test leaves anything for the next: neither the pointer where it was, nor what it has released.
class Sweeper : public ::testing::EmptyTestEventListener {
    void OnTestEnd(const ::testing::TestInfo&) override {
        if (Desk::Get().Pointer().X > -32000) {
            QEvent leave(QEvent::Leave);
            QCoreApplication::sendEvent(MakeOwned<TCustomForm>()->Widget(), &leave);
            QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
        }
        FreeReleased();
    }
};

}  // namespace

int main(int argc, char** argv) {
    ::testing::InitGoogleTest(&argc, argv);
    if (qEnvironmentVariableIsEmpty("QT_QPA_PLATFORM"))
        qputenv("QT_QPA_PLATFORM", "offscreen");
    QApplication application(argc, argv);
    QFontDatabase::addApplicationFont(QStringLiteral(FONT_FOLDER "/boxes.ttf"));
    SetExceptionHandler([](const QString& message) { ADD_FAILURE() << "reported: " << message.toStdString(); });
    ::testing::UnitTest::GetInstance()->listeners().Append(new Sweeper);
    return RUN_ALL_TESTS();
}

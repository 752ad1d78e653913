// The entry of every test program: a Qt application without a display, the box font, and the errors that
// handlers report turned into failures.
#include "platform/base/guard.h"
#include "platform/objects/released.h"
#include "platform/windows/desk.h"
#include "platform/windows/form.h"

#include <QApplication>
#include <QDir>
#include <QFontDatabase>
#include <gtest/gtest.h>
#include <thread>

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

int RunTests(int argc, char** argv) {
    if (qEnvironmentVariableIsEmpty("QT_QPA_PLATFORM"))
        qputenv("QT_QPA_PLATFORM", "offscreen");
    QApplication application(argc, argv);
    QFontDatabase::addApplicationFont(QStringLiteral(FONT_FOLDER "/boxes.ttf"));
    SetExceptionHandler([](const QString& message) { ADD_FAILURE() << "reported: " << message.toStdString(); });
    ::testing::UnitTest::GetInstance()->listeners().Append(new Sweeper);
    return RUN_ALL_TESTS();
}

// Threads that have painted for Qt free the last of their memory after Qt has stopped waiting for them. If the search
// for leaks came before, it would find that.
void AwaitOtherThreads() {
    using namespace std::chrono_literals;
    const QDir threads(QStringLiteral("/proc/self/task"));
    for (int tries = 0; tries < 100 && threads.entryList(QDir::Dirs | QDir::NoDotAndDotDot).size() > 1; ++tries)
        std::this_thread::sleep_for(10ms);
}

}  // namespace

int main(int argc, char** argv) {
    ::testing::InitGoogleTest(&argc, argv);
    const int result = RunTests(argc, argv);
    AwaitOtherThreads();
    return result;
}

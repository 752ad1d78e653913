#include "platform/base/guard.h"

#include <QApplication>
#include <QMessageBox>

namespace {

void ShowErrorBox(const QString& message) {
    QMessageBox box(QMessageBox::Critical, QApplication::applicationDisplayName(), message, QMessageBox::Ok,
                    QApplication::activeWindow());
    box.exec();
}

ExceptionHandler& Handler() {
    static ExceptionHandler handler = ShowErrorBox;
    return handler;
}

}  // namespace

ExceptionHandler SetExceptionHandler(ExceptionHandler handler) {
    return std::exchange(Handler(), std::move(handler));
}

void ReportCurrentException() noexcept {
    try {
        try {
            throw;
        } catch (const EAbort&) {
        } catch (const Exception& error) {
            Handler()(error.Message());
        } catch (const std::exception& error) {
            Handler()(QString::fromUtf8(error.what()));
        }
    } catch (...) {
        // Whatever the handler itself throws has nobody left to hear it.
    }
}

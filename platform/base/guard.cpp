#include "platform/base/guard.h"

#include "platform/base/error_box.h"
#include "platform/base/library_texts.h"

#include <QCoreApplication>
#include <QThread>

namespace kwv {

namespace {

ExceptionHandler& Handler() {
    static ExceptionHandler handler = ShowErrorBox;
    return handler;
}

// Message boxes belong to the window thread.
void Report(const QString& message) {
    if (!qApp || QThread::currentThread() == qApp->thread())
        Handler()(message);
    else
        QMetaObject::invokeMethod(
            qApp, [message] { Guarded([&] { throw Exception(message); }); }, Qt::QueuedConnection);
}

}  // namespace

ExceptionHandler SetExceptionHandler(ExceptionHandler handler) { return std::exchange(Handler(), std::move(handler)); }

void ReportCurrentException() noexcept {
    try {
        try {
            throw;
        } catch (const EAbort&) {
        } catch (const Exception& error) {
            Report(error.Message());
        } catch (const std::bad_alloc&) {
            Report(u"There isn't enough memory"_tr);
        } catch (const std::exception& error) {
            Report(QString::fromUtf8(error.what()));
        } catch (const char* const text) {
            Report(QString::fromUtf8(text));
        } catch (const QString& text) {
            Report(text);
        } catch (...) {
            Report(u"Something has failed, and doesn't say why"_tr);
        }
    } catch (...) {
        // Whatever the handler itself throws has nobody left to hear it.
    }
}

}  // namespace kwv

#include "app/communication_log.h"

#include "app/globals.h"

#include <QDateTime>
#include <QDir>
#include <QMutex>
#include <QMutexLocker>

namespace kwv {

void WriteLog(const QString& text, const QString& log_name) {
    static QMutex log_lock;
    const QMutexLocker lock(&log_lock);

    const QString folder = AppPath + u"Log"_s;
    QDir().mkpath(folder);
    const QDateTime now = QDateTime::currentDateTime();
    QFile file(folder + now.toString(u"/yyyy-MM-dd"_s) + u"__"_s + log_name + u".log"_s);
    if (file.open(QIODevice::Append))
        file.write((now.toString(u"[yyyy-MM-dd hh:mm:ss:zzz] "_s) + text + u"\r\n"_s).toUtf8());
}

}  // namespace kwv

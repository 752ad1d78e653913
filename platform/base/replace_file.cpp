#include "platform/base/replace_file.h"

#include <QSaveFile>
#include <cerrno>
#include <fcntl.h>
#include <unistd.h>

namespace kwv {

namespace {

// Takes the room for all bytes. Who begins to write without it is told of a part that was written, but not why no more
// was. Answers the system's reason when there isn't enough.
std::optional<QString> TakeRoom(const QFileDevice& file, const QByteArray& bytes) {
    const int error = bytes.isEmpty() ? 0 : posix_fallocate(file.handle(), 0, bytes.size());
    return error != 0 ? std::optional(qt_error_string(error)) : std::nullopt;
}

// The system may notice only now that there is no room.
bool IsOnDisk(QFileDevice& file) { return file.flush() && fsync(file.handle()) == 0; }

QString ReasonOf(const QFileDevice& file) {
    return file.error() != QFileDevice::NoError ? file.errorString() : qt_error_string(errno);
}

std::optional<QString> Overwrite(const QString& file_name, const QByteArray& bytes) {
    QFile file(file_name);
    if (!file.open(QIODevice::ReadWrite | QIODevice::ExistingOnly | QIODevice::Unbuffered))
        return file.errorString();
    const qint64 old_size = file.size();
    if (const auto failure = TakeRoom(file, bytes)) {
        file.resize(old_size);  // it may have got a part of the room
        return failure;
    }
    if (file.write(bytes) == bytes.size() && file.resize(bytes.size()) && IsOnDisk(file))
        return std::nullopt;
    return ReasonOf(file);
}

}  // namespace

std::optional<QString> ReplaceFile(const QString& file_name, const QByteArray& bytes) {
    QSaveFile file(file_name);
    if (file.open(QIODevice::WriteOnly)) {
        if (const auto failure = TakeRoom(file, bytes))
            return failure;
        if (file.write(bytes) != bytes.size() || !IsOnDisk(file))
            return ReasonOf(file);
        if (file.commit())
            return std::nullopt;
    }
    return QFile::exists(file_name) ? Overwrite(file_name, bytes) : ReasonOf(file);
}

}  // namespace kwv

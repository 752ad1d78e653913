#include "platform/base/stream.h"

#include <algorithm>

namespace kwv {

void TStream::ReadBuffer(void* buffer, std::int64_t count) {
    if (count < 0 || Read(buffer, count) != count)
        throw EReadError();
}

void TStream::WriteBuffer(const void* buffer, std::int64_t count) {
    if (count < 0 || Write(buffer, count) != count)
        throw EWriteError();
}

QByteArray TStream::ReadBytes(std::int64_t count) {
    if (count < 0 || count > Left())
        throw EReadError();
    QByteArray bytes(count, Qt::Uninitialized);
    ReadBuffer(bytes.data(), count);
    return bytes;
}

std::int64_t TMemoryStream::Read(void* buffer, std::int64_t count) {
    const std::int64_t present = std::clamp<std::int64_t>(Size() - position_, 0, std::max<std::int64_t>(count, 0));
    if (present > 0)
        std::memcpy(buffer, bytes_.constData() + position_, present);
    position_ += present;
    return present;
}

std::int64_t TMemoryStream::Write(const void* buffer, std::int64_t count) {
    if (count <= 0)
        return 0;
    if (position_ + count > Size())
        bytes_.resize(position_ + count, '\0');
    std::memcpy(bytes_.data() + position_, buffer, count);
    position_ += count;
    return count;
}

TFileStream::TFileStream(const QString& file_name, Mode mode) : file_(file_name) {
    const QIODevice::OpenMode how = mode == Mode::Create ? QIODevice::ReadWrite | QIODevice::Truncate
                                    : mode == Mode::Read ? QIODevice::OpenMode(QIODevice::ReadOnly)
                                                         : QIODevice::ReadWrite | QIODevice::ExistingOnly;
    if (!file_.open(how | QIODevice::Unbuffered))
        throw EStreamError(u"Cannot open \"%1\". %2"_tr.arg(file_name, file_.errorString()));
}

std::int64_t TFileStream::Read(void* buffer, std::int64_t count) {
    return std::max<std::int64_t>(file_.read(static_cast<char*>(buffer), count), 0);
}

std::int64_t TFileStream::Write(const void* buffer, std::int64_t count) {
    return std::max<std::int64_t>(file_.write(static_cast<const char*>(buffer), count), 0);
}

}  // namespace kwv

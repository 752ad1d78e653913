// Byte streams: memory and files, read and written at a position.
#pragma once

#include "platform/base/errors.h"

#include <QByteArray>
#include <QFile>
#include <cstring>
#include <type_traits>

namespace kwv {

class TStream {
public:
    virtual ~TStream() = default;

    virtual std::int64_t Read(void* buffer, std::int64_t count) = 0;  // what is there, perhaps less
    virtual std::int64_t Write(const void* buffer, std::int64_t count) = 0;
    virtual std::int64_t Position() const = 0;
    virtual void SetPosition(std::int64_t position) = 0;
    virtual std::int64_t Size() const = 0;
    virtual void SetSize(std::int64_t size) = 0;

    std::int64_t Left() const { return Size() - Position(); }  // bytes from here to the end
    void ReadBuffer(void* buffer, std::int64_t count);         // all of it, or EReadError
    void WriteBuffer(const void* buffer, std::int64_t count);  // all of it, or EWriteError
    QByteArray ReadBytes(std::int64_t count);                  // checks Left() before it allocates
    void WriteBytes(const QByteArray& bytes) { WriteBuffer(bytes.constData(), bytes.size()); }

    // Numbers stand in the stream with their lowest byte first.
    template <class T>
        requires std::is_arithmetic_v<T>
    T ReadNumber() {
        T value;
        ReadBuffer(&value, sizeof value);
        return value;
    }
    template <class T>
        requires std::is_arithmetic_v<T>
    void WriteNumber(T value) {
        WriteBuffer(&value, sizeof value);
    }
};

class TMemoryStream : public TStream {
public:
    TMemoryStream() = default;
    explicit TMemoryStream(QByteArray bytes) : bytes_(std::move(bytes)) {}

    const QByteArray& Bytes() const { return bytes_; }

    std::int64_t Read(void* buffer, std::int64_t count) override;
    std::int64_t Write(const void* buffer, std::int64_t count) override;
    std::int64_t Position() const override { return position_; }
    void SetPosition(std::int64_t position) override { position_ = position; }
    std::int64_t Size() const override { return bytes_.size(); }
    void SetSize(std::int64_t size) override { bytes_.resize(size, '\0'); }

private:
    QByteArray bytes_;
    std::int64_t position_ = 0;
};

class TFileStream : public TStream {
public:
    enum class Mode { Create, Read, ReadWrite };
    TFileStream(const QString& file_name, Mode mode);  // EStreamError with the system's reason

    std::int64_t Read(void* buffer, std::int64_t count) override;
    std::int64_t Write(const void* buffer, std::int64_t count) override;
    std::int64_t Position() const override { return file_.pos(); }
    void SetPosition(std::int64_t position) override { file_.seek(position); }
    std::int64_t Size() const override { return file_.size(); }
    void SetSize(std::int64_t size) override { file_.resize(size); }

private:
    QFile file_;
};

}  // namespace kwv

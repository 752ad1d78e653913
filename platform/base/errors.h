// The exceptions that callers tell apart. Each carries a text that a person can act on.
#pragma once

#include <QString>
#include <exception>

class Exception : public std::exception {
public:
    explicit Exception(const QString& message) : message_(message), bytes_(message.toUtf8()) {}

    const QString& Message() const { return message_; }
    const char* what() const noexcept override { return bytes_.constData(); }

private:
    QString message_;
    QByteArray bytes_;
};

// Ends the present work without a word to the user.
class EAbort : public Exception {
public:
    EAbort() : Exception(QStringLiteral("Operation aborted")) {}
};

// A text that is not the number, date or value it should be.
class EConvertError : public Exception {
public:
    using Exception::Exception;
};

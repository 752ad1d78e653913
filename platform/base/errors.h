// The exceptions that callers tell apart. Each carries a text that a person can act on.
#pragma once

#include "platform/base/library_texts.h"

#include <QString>
#include <exception>

namespace kwv {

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
    EAbort() : Exception(u"Operation aborted"_tr) {}
};

// A text that is not the number, date or value it should be.
class EConvertError : public Exception {
public:
    using Exception::Exception;
};

class EStreamError : public Exception {
public:
    using Exception::Exception;
};
class EReadError : public EStreamError {
public:
    using EStreamError::EStreamError;
    EReadError() : EStreamError(u"Stream read error"_tr) {}
};
class EWriteError : public EStreamError {
public:
    using EStreamError::EStreamError;
    EWriteError() : EStreamError(u"Stream write error"_tr) {}
};

// An index outside a list.
class EListError : public Exception {
public:
    using Exception::Exception;
};
inline void CheckListIndex(int index, int count) {
    if (index < 0 || index >= count)
        throw EListError(u"List index out of bounds (%1)"_tr.arg(index));
}

class EInvalidOperation : public Exception {
public:
    using Exception::Exception;
};

// A component name that is no identifier or is taken.
class EComponentError : public Exception {
public:
    using Exception::Exception;
};

// A stored or given value that a property can't take.
class EPropertyConvertError : public Exception {
public:
    using Exception::Exception;
};

// A Variant that can't be turned into the type asked for.
class EVariantError : public Exception {
public:
    using Exception::Exception;
};

class EInvalidGraphic : public Exception {
public:
    using Exception::Exception;
};

}  // namespace kwv

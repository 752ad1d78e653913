// The errors that editors raise.
#pragma once

#include "library/base/errors.h"

namespace kwv {

// An editor is used in a way that it can't serve.
class EqvEditError : public EqkException {
public:
    using EqkException::EqkException;
};

// What a person has entered is refused. The text says why.
class EqvEditValidationError : public EqvEditError {
public:
    using EqvEditError::EqvEditError;
};

}  // namespace kwv

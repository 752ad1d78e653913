// The root of the errors that the library itself raises.
#pragma once

#include "platform/base/errors.h"

class EqkException : public Exception {
public:
    using Exception::Exception;
};

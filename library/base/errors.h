// The root of the errors that the library itself raises.
#pragma once

#include "platform/base/errors.h"

namespace kwv {

class EqkException : public Exception {
public:
    using Exception::Exception;
};

}  // namespace kwv

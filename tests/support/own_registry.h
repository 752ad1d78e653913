// While it lives, the user's registry is an empty one in a folder of its own, because tests run side by side.
#pragma once

#include <QTemporaryDir>

namespace kwv {

class OwnRegistry {
public:
    OwnRegistry() { qputenv("XDG_CONFIG_HOME", folder_.path().toUtf8()); }
    ~OwnRegistry() { qputenv("XDG_CONFIG_HOME", before_); }

private:
    const QTemporaryDir folder_;
    const QByteArray before_ = qgetenv("XDG_CONFIG_HOME");
};

}  // namespace kwv

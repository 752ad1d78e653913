// How an editor came by its value. One that was typed is Null when nothing stands there.
#pragma once

namespace kwv {

enum class TqvEditValueSource { Value, Text };

}  // namespace kwv

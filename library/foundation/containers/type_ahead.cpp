#include "library/foundation/containers/type_ahead.h"

#include "library/foundation/controls/input.h"
#include "platform/base/clock.h"
#include "platform/drawing/line_breaks.h"

namespace kwv {

bool TypeAhead::Type(QChar character, int pause) {
    if (!IsPrintableOrBackspace(character))
        return false;
    const std::int64_t now = Clock::Ticks();
    if (now - last_key_ >= pause)
        text_.clear();
    if (character == u' ' && text_.isEmpty())  // by itself it marks an item
        return false;
    last_key_ = now;
    if (character == u'\b')
        text_.truncate(PreviousCharacter(text_, int(text_.size())));
    else
        text_ += character;
    return true;
}

}  // namespace kwv

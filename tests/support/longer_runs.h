// Some tests can run for longer than usual, or once more as they ran when they failed. The environment says so:
//     KWV_WALK_STEPS=5000    steps of a random walk over the whole library, or of a sitting
//     KWV_WALKS=120          random walks over a table, each of few steps; once more with QT_SCALE_FACTOR=2
//     KWV_WALK_SEED=303      its dice, or those of the first walk; also of all other tests that throw some
//     KWV_WALK_PICTURES=/tmp where two pictures are saved that should be the same
//     KWV_DRAGS=100          drags by the mouse, which are real ones on a display (on_display.sh)
//     KWV_FILTERS=1000       filters compared with SQLite
//     KWV_FORMS=5000         forms that open and end, after which their memory is back
#pragma once

#include <QtGlobal>

namespace kwv {

inline int NumberFromOutside(const char* name, int usual) {
    return qEnvironmentVariableIsSet(name) ? qEnvironmentVariableIntValue(name) : usual;
}

inline unsigned WalkSeed(int usual) { return unsigned(NumberFromOutside("KWV_WALK_SEED", usual)); }

}  // namespace kwv

// What nearly every source of a control needs, compiled once.
#pragma once

#include "cmake/precompiled/qt.h"
#include "library/base/interfaced_persistent.h"
#include "library/foundation/look/look_and_feel.h"
#include "library/foundation/look/painter.h"
#include "platform/base/assignable.h"
#include "platform/base/guard.h"
#include "platform/drawing/text.h"
#include "platform/windows/desk.h"
#include "platform/windows/form.h"

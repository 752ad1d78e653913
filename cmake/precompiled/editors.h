// What nearly every source of an editor needs, compiled once.
#pragma once

#include "cmake/precompiled/controls.h"
#include "library/editors/text/text_edit.h"
#include "library/editors/text/text_view.h"
#include "platform/values/formats.h"

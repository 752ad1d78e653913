// What this folder does when the program starts.
#pragma once

#include "platform/base/start_up.h"

std::span<const StartStep> LibraryFoundationStartUp();

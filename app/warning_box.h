// The box that tells the operator what is wrong with an entry.
#pragma once

#include "app/globals.h"

#include <functional>

namespace kwv {

// Answers when the operator has closed it.
void ShowWarning(const BilingualText& text);

// What stands behind ShowWarning. Tests put something here that answers by itself.
using WarningBox = std::function<void(const QString& text, const QString& caption)>;
WarningBox SetWarningBox(WarningBox box);  // answers the one before

}  // namespace kwv

// The same keys into one of our editors and into Qt's line edit.
#pragma once

#include "library/editors/text/text_edit.h"

#include <QLineEdit>

namespace kwv {

// Shows both, and types 100 keys into each, going round these characters. Each key is painted.
double TypingRatio(TqvCustomTextEdit& edit, QLineEdit& line, const QString& characters);

}  // namespace kwv

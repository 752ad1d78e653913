// The communication log: one file for each day and log name, in the folder Log beside the program.
#pragma once

#include <QString>

namespace kwv {

// Appends one line with a time stamp. An entry that can't be written is lost; the caller goes on.
void WriteLog(const QString& text, const QString& log_name);

}  // namespace kwv

// The road to the instrument: each command opens the port, writes one line, perhaps awaits one line, and closes.
#pragma once

#include <QString>

namespace kwv {

struct CommandResult {
    bool Delivered = false;  // the whole line was written to the port
    QString Reply;           // without its line feed; empty when none was wanted or none came in time
};

// Waits up to a second for a reply and dispatches events meanwhile. A command sent during such a wait finds the
// port held: it fails at once. Never throws.
CommandResult SendCommand(int port_number, const QString& command, bool reply_wanted);

// The same on the chosen port, with the line "send:" + command in the log before it.
CommandResult SendLoggedCommand(const QString& command, bool reply_wanted = false);

// Waits while events are dispatched.
void Delay(int milliseconds);

}  // namespace kwv

// The road to the instrument: each command opens the port, writes one line, perhaps awaits one line, and closes.
#pragma once

#include "app/globals.h"

namespace kwv {

struct CommandResult {
    bool Delivered = false;  // the port took all that was written to it
    QString Reply;           // without its line feed; empty when none was wanted or none came in time
};

// Waits up to a second for a reply and dispatches events meanwhile. A command sent during such a wait finds the port
// held: it fails at once. After a command without a reply, the next question may go out several times, so that a late
// reply isn't taken for its own. Never throws.
CommandResult SendCommand(int port_number, const QString& command, bool reply_wanted);

// The same on the chosen port, with the line "send:" + command in the log before it. Whoever sends several commands
// names the port itself, since another one can be chosen while the instrument answers.
CommandResult SendLoggedCommand(const QString& command, bool reply_wanted = false,
                                int port_number = UserInfo.PortNumber);

// Waits while events are dispatched.
void Delay(int milliseconds);

}  // namespace kwv

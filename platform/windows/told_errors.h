// Errors of what is done again and again, as for each picture, or after each event. A message for each would never end,
// since the message box itself brings up the next picture and the next event.
#pragma once

namespace kwv {

// Shows the exception that is being handled, when the program has come to rest.
void TellAtRest();

// The same for the first of a row of failures. The flag is the caller's, who clears it when all is well again.
void TellAtRestOnce(bool& is_told);

}  // namespace kwv

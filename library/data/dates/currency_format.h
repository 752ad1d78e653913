// Patterns for FormatFloat that write money as the process formats have it.
#pragma once

#include <QString>

namespace kwv {

QString BuildCurrencyDisplayFormat();  // ",0.00 €"
QString GetCurrencyFormat();           // ",0.00 €;-,0.00 €"

}  // namespace kwv

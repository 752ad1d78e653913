// Where sign, currency and amount stand: "$" is the currency, "1" the amount. The place in the list is the number that
// TFormatSettings keeps.
#pragma once

namespace kwv {

constexpr const char* PositiveCurrencyForms[] = {"$1", "1$", "$ 1", "1 $"};

constexpr const char* NegativeCurrencyForms[] = {
    "($1)", "-$1",  "$-1",  "$1-",  "(1$)", "-1$",  "1-$",   "1$-",
    "-1 $", "-$ 1", "1 $-", "$ 1-", "$ -1", "1- $", "($ 1)", "(1 $)",
};

}  // namespace kwv

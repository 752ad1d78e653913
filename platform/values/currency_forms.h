// Where sign, currency and amount stand: "$" is the currency, "1" the amount. The place in the list is the number that
// TFormatSettings keeps.
#pragma once

#include <span>

namespace kwv {

constexpr const char* PositiveCurrencyForms[] = {"$1", "1$", "$ 1", "1 $"};

constexpr const char* NegativeCurrencyForms[] = {
    "($1)", "-$1",  "$-1",  "$1-",  "(1$)", "-1$",  "1-$",   "1$-",
    "-1 $", "-$ 1", "1 $-", "$ 1-", "$ -1", "1- $", "($ 1)", "(1 $)",
};

// Empty for a number that no form has.
constexpr const char* CurrencyFormAt(std::span<const char* const> forms, int number) {
    return number >= 0 && number < int(forms.size()) ? forms[std::size_t(number)] : "";
}

}  // namespace kwv

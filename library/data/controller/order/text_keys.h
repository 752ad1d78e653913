// Bytes by which texts are sorted, for each way of sorting them.
#pragma once

#include <string>
#include <string_view>

namespace kwv {

struct TextRules {
    bool ByLocale = false;  // as the user's language has it; otherwise by the codes of their characters
    bool IgnoreCase = false;
};

void AppendTextKey(std::string& key, std::string_view utf8, TextRules rules);

}  // namespace kwv

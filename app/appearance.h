// How the panel looks, whatever the desktop's theme: its colours, font, pictures and style.
#pragma once

namespace kwv {

void SetAppearance();

constexpr int GroupIndent = 14;  // of what a group box holds, and of its heading

}  // namespace kwv

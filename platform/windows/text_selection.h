// What is selected in an edit, for those who know only that some control has the focus.
#pragma once

#include "platform/windows/win_control.h"

#include <optional>

namespace kwv {

struct TextSelection {
    std::int64_t Start, End;
};

// Only edits answer.
inline std::optional<TextSelection> SelectionIn(TWinControl* control) {
    TMessage question{.Msg = EM_GETSEL, .LParam = -1};
    if (control)
        control->Perform(question);
    return question.LParam < 0 ? std::nullopt : std::optional(TextSelection{question.Result, question.LParam});
}

}  // namespace kwv

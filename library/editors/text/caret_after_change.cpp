#include "library/editors/text/caret_after_change.h"

namespace kwv {

std::optional<int> CaretAfterChange(const QString& before, const QString& now, int caret) {
    const auto is_same = [](QChar a, QChar b) { return a.toCaseFolded() == b.toCaseFolded(); };
    const auto changed = std::ranges::mismatch(before, now, is_same);
    const auto end = std::mismatch(before.rbegin(), std::reverse_iterator(changed.in1), now.rbegin(),
                                   std::reverse_iterator(changed.in2), is_same);
    const int first = int(changed.in1 - before.begin()), behind = int(end.first - before.rbegin());
    const int length = int(before.size());
    if (length == 0 || 2 * (first + behind) < length)
        return {};
    if (caret < length && caret <= first)
        return caret;
    return int(now.size()) - std::min(length - caret, behind);
}

}  // namespace kwv

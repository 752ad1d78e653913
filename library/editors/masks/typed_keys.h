// The keys that are typed one behind the other over all of a masked text. Backspace takes back one of them, whatever it
// has changed: a mask sets separators of its own, needs none behind them, and fills up the group that one ends. Whoever
// corrects 10: to 17: presses it twice, and must not get 07:.
#pragma once

#include "library/editors/masks/mask_mode.h"

#include <vector>

namespace kwv {

class TypedKeys {
public:
    // These two stand around each key. The first one replaces the text, and any other change ends the row.
    void Begin(const MaskedField& field, bool replaces_all) {
        const std::optional<QString> left = field.LeftByLastKey();
        if (replaces_all || !left)
            fields_.clear();
        is_row_ = replaces_all || (is_row_ && left);
        if (is_row_ && !replaces_all)
            fields_.push_back({field.Text(), field.Selection(), *left});
    }
    void End(MaskedField& field) const {
        if (!field.LeftByLastKey())
            field.LeaveForNextKey({});
    }
    // Answers false where there is none, or only the first one.
    bool TakeBackLast(MaskedField& field) {
        if (fields_.empty() || !field.LeftByLastKey())
            return false;
        const Field former = std::move(fields_.back());
        fields_.pop_back();
        if (field.Text() != former.Text)
            field.Replace(0, int(field.Text().size()), former.Text);
        field.Select(former.Selection);
        field.LeaveForNextKey(former.Left);
        return true;
    }

private:
    struct Field {
        QString Text;
        FieldSelection Selection;
        QString Left;  // for the next key
    };
    std::vector<Field> fields_;  // before each key but the first
    bool is_row_ = false;
};

}  // namespace kwv

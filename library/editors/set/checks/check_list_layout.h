// Where check, image and text stand in a row of a check list box.
#pragma once

#include "platform/base/names_of.h"
#include "platform/drawing/geometry.h"

#include <cstdint>
#include <optional>

namespace kwv {

enum class TqvCheckListBoxImageLayout : std::uint8_t { BeforeChecks, AfterChecks };
template <>
struct NamesOf<TqvCheckListBoxImageLayout> {
    static constexpr const char* Names[] = {"ilBeforeChecks", "ilAfterChecks"};
};

struct TqvCheckListBoxMetrics {
    int LeftMargin = 0;
    int CheckPadding = 1;  // On each side of the check.
    int ImagePadding = 1;  // On each side of the image.
    int TextGap = 1;       // Between these two and the part of the row that is highlighted.
    int TextIndent = 2;
    int TextRightMargin = 3;
};

// What is missing is empty.
struct CheckListRow {
    TRect Check;
    TRect Image;
    TRect Text;  // What is highlighted.
};

struct CheckListLayout {
    TqvCheckListBoxMetrics Metrics;
    std::optional<TSize> Check;  // Without its inset.
    std::optional<TSize> Image;
    TqvCheckListBoxImageLayout ImageLayout = TqvCheckListBoxImageLayout::BeforeChecks;
    bool RightToLeft = false;

    int TextOffset() const;
    int RowHeight(int text_height) const;
    CheckListRow PartsOf(const TRect& row) const;
};

}  // namespace kwv

#include "library/editors/set/checks/check_list_layout.h"

#include "library/base/geometry.h"

namespace kwv {

namespace {

TSize Padded(const std::optional<TSize>& size, int padding) {
    return size ? TSize{size->Width + 2 * padding, size->Height + 2 * padding} : TSize();
}

TRect Placed(const std::optional<TSize>& size, int left, const TRect& row) {
    if (!size)
        return {};
    return RectFromBounds(left, row.Top + (row.Height() - size->Height) / 2, size->Width, size->Height);
}

}  // namespace

int CheckListLayout::TextOffset() const {
    return Metrics.LeftMargin + Padded(Check, Metrics.CheckPadding).Width + Padded(Image, Metrics.ImagePadding).Width +
           (Check || Image ? Metrics.TextGap : 0);
}

int CheckListLayout::RowHeight(int text_height) const {
    return std::max(
        {text_height, Padded(Check, Metrics.CheckPadding).Height, Padded(Image, Metrics.ImagePadding).Height});
}

CheckListRow CheckListLayout::PartsOf(const TRect& row) const {
    int check_left = row.Left + Metrics.LeftMargin + Metrics.CheckPadding;
    int image_left = row.Left + Metrics.LeftMargin + Metrics.ImagePadding;
    if (ImageLayout == TqvCheckListBoxImageLayout::BeforeChecks)
        check_left += Padded(Image, Metrics.ImagePadding).Width;
    else
        image_left += Padded(Check, Metrics.CheckPadding).Width;

    CheckListRow parts{Placed(Check, check_left, row), Placed(Image, image_left, row),
                       RectInsideMargins(row, {TextOffset(), 0, 0, 0})};
    if (RightToLeft)
        for (TRect* const part : {&parts.Check, &parts.Image, &parts.Text})
            *part = part->MovedBy(row.Left + row.Right - part->Left - part->Right, 0);
    return parts;
}

}  // namespace kwv

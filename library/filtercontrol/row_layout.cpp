// Where the parts of a row stand. x counts from the left edge of the unscrolled content, y from the top of the row.
//
//     [Filter]  AND  <root>
//        ├─[...]  Country  in  (Spain, Italy) [+]
//        └─[...]  Price  between  5 and 10
#include "library/filtercontrol/filter_control.h"
#include "library/filtercontrol/filter_control_strings.h"
#include "library/filtercontrol/filter_view_info.h"
#include "platform/drawing/text.h"

namespace kwv {

namespace {

using Part = TqvFilterControlPart;

constexpr int PartGap = 8;

// A text with a margin of one pixel, a gap behind the part before it.
FilterLabel LabelAfter(const TRect& before, const QString& text, const TFont& font,
                       const TqvFilterControlViewInfo& view) {
    return {text, view.CenterInRow(before.Right + PartGap, {RunWidth(font, text) + 2, FontHeight(font) + 2})};
}

}  // namespace

// --- Any row

void TqvCustomRowViewInfo::Calculate(TqvFilterControlViewInfo& view) {
    const TFont& font = view.Control().Font();
    Button.Text = parent_ ? u"..."_qs : FilterControlString("qvSFilterRootButtonCaption");
    const int width = parent_ ? 3 * RunWidth(font, u"0") : RunWidth(font, Button.Text + u"00"_qs);
    Button.Rect = view.ButtonInRow(view.ButtonLeft(Level()), width);
    IsOutdated = false;
}

TRect TqvCustomRowViewInfo::PartRect(FilterRowPart part) const {
    return part.Part == Part::Button ? Button.Rect : TRect();
}

FilterRowPart TqvCustomRowViewInfo::GetHitTestInfo(TPoint at) const {
    for (const FilterRowPart part : Parts())
        if (PartRect(part).Contains(at))
            return part;
    return {};
}

// --- A group

void TqvGroupViewInfo::Calculate(TqvFilterControlViewInfo& view) {
    TqvCustomRowViewInfo::Calculate(view);
    const TqvCustomFilterControl& control = view.Control();
    OperatorLabel = LabelAfter(Button.Rect, GroupOperatorCaption(operator_), control.FontBoolOperator(), view);
    const QString caption =
        Parent() ? FilterControlString("qvSFilterGroupCaption") : FilterControlString("qvSFilterRootGroupCaption");
    Caption = LabelAfter(OperatorLabel.Rect, caption, control.Font(), view);
}

TRect TqvGroupViewInfo::PartRect(FilterRowPart part) const {
    return part.Part == Part::GroupOperator ? OperatorLabel.Rect : TqvCustomRowViewInfo::PartRect(part);
}

// --- A condition

void TqvConditionViewInfo::Calculate(TqvFilterControlViewInfo& view) {
    TqvCustomRowViewInfo::Calculate(view);
    const TqvCustomFilterControl& control = view.Control();
    ItemLabel = LabelAfter(Button.Rect, item_->Caption, control.FontItem(), view);
    OperatorLabel =
        LabelAfter(ItemLabel.Rect, GetFilterControlOperatorCaption(operator_), control.FontCondition(), view);
    right_ = OperatorLabel.Rect.Right;
    AddValueRect = {};
    if (HasValues())
        CalculateValues(view);
}

void TqvConditionViewInfo::CalculateValues(TqvFilterControlViewInfo& view) {
    const TFont& font = view.Control().FontValue();
    const bool is_list = Operand() == FilterOperand::List;
    Separator = is_list ? u", "_qs : Operand() == FilterOperand::Pair ? FilterString("qvSFilterAndCaption") : QString();

    int left = right_ + PartGap + (is_list ? RunWidth(font, u"(") : 0);
    right_ = left;
    for (int index = 0; TqvValueInfo & value : values_) {
        view.CalculateValue(value, *item_, left, view.IsHighlighted(*this, index++));
        right_ = value.Rect.Right;
        left = right_ + RunWidth(font, Separator) + PartGap;
    }
    if (is_list) {
        AddValueRect = view.ButtonInRow(right_ + RunWidth(font, u")0"), RunWidth(font, u"000"));
        right_ = AddValueRect.Right;
    }
}

TRect TqvConditionViewInfo::PartRect(FilterRowPart part) const {
    switch (part.Part) {
        case Part::Item: return ItemLabel.Rect;
        case Part::Operator: return OperatorLabel.Rect;
        case Part::AddValue: return AddValueRect;
        case Part::Value:
            if (!HasValues() || part.ValueIndex < 0 || part.ValueIndex >= ValueCount())
                return {};
            return values_[std::size_t(part.ValueIndex)].Rect;
        default: return TqvCustomRowViewInfo::PartRect(part);
    }
}

}  // namespace kwv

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

// A text with a margin of one pixel.
FilterLabel LabelAt(int left, const QString& text, const TFont& font, const TqvFilterControlViewInfo& view) {
    return {text, view.CenterInRow(left, {RunWidth(font, text) + 2, FontHeight(font) + 2}), font};
}

}  // namespace

// --- Any row

void TqvCustomRowViewInfo::Calculate(TqvFilterControlViewInfo& view) {
    const TFont& font = view.Control().Font();
    const QString caption = parent_ ? u"..."_s : FilterControlString("qvSFilterRootButtonCaption");
    const int width = parent_ ? 3 * RunWidth(font, u"0") : RunWidth(font, caption + u"00"_s);
    Button = {caption, view.ButtonInRow(view.ButtonLeft(Level()), width), font};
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
    OperatorLabel =
        LabelAt(Button.Rect.Right + PartGap, GroupOperatorCaption(operator_), control.FontBoolOperator(), view);
    const QString caption =
        Parent() ? FilterControlString("qvSFilterGroupCaption") : FilterControlString("qvSFilterRootGroupCaption");
    Caption = LabelAt(OperatorLabel.Rect.Right + PartGap, caption, control.Font(), view);
}

TRect TqvGroupViewInfo::PartRect(FilterRowPart part) const {
    return part.Part == Part::GroupOperator ? OperatorLabel.Rect : TqvCustomRowViewInfo::PartRect(part);
}

// --- A condition

void TqvConditionViewInfo::Calculate(TqvFilterControlViewInfo& view) {
    TqvCustomRowViewInfo::Calculate(view);
    const TqvCustomFilterControl& control = view.Control();
    ItemLabel = LabelAt(Button.Rect.Right + PartGap, item_->Caption, control.FontItem(), view);
    OperatorLabel = LabelAt(ItemLabel.Rect.Right + PartGap, GetFilterControlOperatorCaption(operator_),
                            control.FontCondition(), view);
    right_ = OperatorLabel.Rect.Right;
    AddValueButton = {};
    Signs.clear();
    if (HasValues())
        CalculateValues(view);
}

void TqvConditionViewInfo::CalculateValues(TqvFilterControlViewInfo& view) {
    const TqvCustomFilterControl& control = view.Control();
    const bool is_list = Operand() == FilterOperand::List;
    const TFont& font = is_list ? control.FontValue() : control.FontCondition();
    const QString separator = is_list ? u", "_s : FilterString("qvSFilterAndCaption");
    const int gap = is_list ? 1 : 3;  // Between a sign and a value, which has a margin of its own.

    int left = right_ + PartGap;
    const auto add_sign = [&](const QString& text) {
        Signs.push_back(LabelAt(left, text, font, view));
        left = Signs.back().Rect.Right + gap;
    };
    if (is_list)
        add_sign(u"("_s);
    for (int index = 0; TqvValueInfo & value : values_) {
        if (index > 0)
            add_sign(separator);
        view.CalculateValue(value, *item_, left, view.IsHighlighted(*this, index++));
        right_ = value.Rect.Right;
        left = right_ + gap;
    }
    if (is_list) {
        add_sign(u")"_s);
        const int button_left = Signs.back().Rect.Right + PartGap;
        AddValueButton = {u"+"_s, view.ButtonInRow(button_left, RunWidth(font, u"000")), control.Font()};
        right_ = AddValueButton.Rect.Right;
    }
}

TRect TqvConditionViewInfo::PartRect(FilterRowPart part) const {
    switch (part.Part) {
        case Part::Item: return ItemLabel.Rect;
        case Part::Operator: return OperatorLabel.Rect;
        case Part::AddValue: return AddValueButton.Rect;
        case Part::Value:
            if (!HasValues() || part.ValueIndex < 0 || part.ValueIndex >= ValueCount())
                return {};
            return values_[std::size_t(part.ValueIndex)].Rect;
        default: return TqvCustomRowViewInfo::PartRect(part);
    }
}

}  // namespace kwv

#include "library/filtercontrol/filter_view_info.h"

#include "library/editors/view/edit_view_data.h"
#include "library/filtercontrol/filter_control.h"
#include "library/filtercontrol/filter_control_strings.h"
#include "library/filtercontrol/filter_painter.h"
#include "library/filtercontrol/value_entry.h"
#include "platform/drawing/text.h"
#include "platform/values/rounding.h"
#include "platform/windows/enabled_in_effect.h"

namespace kwv {

namespace {

using Part = TqvFilterControlPart;

// What stays free at the right when the builder scrolls to something.
constexpr int RightMargin = 2;

}  // namespace

TqvFilterControlViewInfo::TqvFilterControlViewInfo(TqvCustomFilterControl& control)
    : control_(control), value_style_(CreateCellStyle(StyleOf<TqvEditStyle>::Create)) {
    value_style_->LookAndFeel().SetMaster(&control.LookAndFeel());
}

TqvFilterControlViewInfo::~TqvFilterControlViewInfo() = default;

std::unique_ptr<TqvFilterControlPainter> TqvFilterControlViewInfo::CreatePainter() {
    return std::make_unique<TqvFilterControlPainter>(control_);
}

TqvFilterControlPainter& TqvFilterControlViewInfo::Painter() {
    if (!painter_)
        painter_ = CreatePainter();
    return *painter_;
}

// --- The layout

void TqvFilterControlViewInfo::Calculate() {
    const bool was_enabled = std::exchange(is_enabled_, IsEnabledInEffect(control_) && control_.HasItems());
    const bool measures_all = std::exchange(is_outdated_, false) || is_enabled_ != was_enabled;
    if (measures_all)
        CalculateMetrics();
    UpdateHighlights();

    const int button_left = ButtonLeft(control_.Rows().back()->Level());
    add_condition_.Rect = ButtonInRow(button_left, add_condition_.Rect.Width());
    widest_row_ = add_condition_.Rect.Right;
    for (TqvCustomRowViewInfo* const row : control_.Rows()) {
        if (measures_all || row->IsOutdated)
            row->Calculate(*this);
        widest_row_ = std::max(widest_row_, row->GetWidth());
    }
}

void TqvFilterControlViewInfo::CalculateMetrics() {
    value_style_->SetFont(control_.FontValue());
    value_style_->SetTextStyle(control_.FontValue().Style);
    value_style_->SetTextColor(is_enabled_ ? Painter().Readable(control_.FontValue()).Color : clBtnShadow);
    const TSize editor = control_.GetNullValueProperties().GetEditSize(canvas_, *value_style_, EditPlacement::Inplace,
                                                                       u"Yy", {.MaxLineCount = 1});
    const TFont& font = control_.Font();
    const int highest = std::max({editor.Height, FontHeight(font), FontHeight(control_.FontBoolOperator()),
                                  FontHeight(control_.FontItem()), FontHeight(control_.FontCondition())});
    row_height_ = MulDiv(highest, 3, 2);
    min_value_width_ = 12 * RunWidth(font, u"0");

    const QString caption = FilterControlString("qvSFilterFooterAddCondition");
    add_condition_ = {caption, ButtonInRow(0, RunWidth(font, caption + u"00"_s)), font};
}

TRect TqvFilterControlViewInfo::CenterInRow(int left, TSize size) const {
    const int top = (row_height_ - size.Height) / 2;
    return RectFromBounds(left, top, size.Width, size.Height);
}

// --- Values

// A highlighted value is wider, so the rows that gain or lose one are measured again.
void TqvFilterControlViewInfo::UpdateHighlights() {
    const auto value_if = [this](bool is_wanted, const TqvFilterControlHitTest& element) {
        return is_wanted && element.Part == Part::Value && control_.IsHotTrackActive() ? element
                                                                                       : TqvFilterControlHitTest();
    };
    const std::array now = {value_if(control_.ChooserMode() == TqvFilterChooserMode::None, control_.Hot()),
                            value_if(control_.IsFocused(), control_.Focus())};
    for (std::size_t index = 0; index < now.size(); ++index) {
        if (highlights_[index].IsOn(now[index].Row.Get(), now[index]))
            continue;
        for (const auto& row : {highlights_[index].Row, now[index].Row})
            if (row)
                row->IsOutdated = true;
    }
    highlights_ = now;
}

bool TqvFilterControlViewInfo::IsHighlighted(const TqvConditionViewInfo& row, int value_index) const {
    return std::ranges::any_of(highlights_, [&](const TqvFilterControlHitTest& element) {
        return element.IsOn(&row, {Part::Value, value_index});
    });
}

void TqvFilterControlViewInfo::CalculateValue(TqvValueInfo& value, const FilterItem& item, int left,
                                              bool is_highlighted) {
    value_style_->SetColor(is_highlighted ? clWindow : Painter().GetBackgroundColor());
    if (value.Value.IsNull())
        return LayOutCell(value, control_.GetNullValueProperties(), control_.NullString(), left, is_highlighted);
    try {
        const Variant shown = item.Helper.ShowsDisplayText() ? Variant(value.Text) : value.Value;
        LayOutCell(value, *item.EditProperties, shown, left, is_highlighted);
    } catch (const Exception&) {  // A stored filter may hold a value that the item's editor can't show.
        LayOutCell(value, control_.GetNullValueProperties(), value.Text, left, is_highlighted);
    }
}

void TqvFilterControlViewInfo::LayOutCell(TqvValueInfo& value, TqvCustomEditProperties& properties,
                                          const Variant& shown, int left, bool is_highlighted) {
    const auto view_data = properties.CreateViewData(*value_style_, EditPlacement::Inplace);
    view_data->Enabled = is_enabled_;
    if (!is_highlighted || !FilterHelperOf(properties).KeepsEditButtons())
        view_data->VisibleButtonCount = 0;
    TSize size = view_data->GetEditSize(canvas_, shown, {.MaxLineCount = 1});
    if (is_highlighted)
        size.Width = std::max(size.Width, min_value_width_);
    // Editors differ a little in height. Their texts stand at the top, and so in line with the rest of the row.
    const int text_top = CenterInRow(left, {0, FontHeight(control_.FontValue()) + 2}).Top;
    const int top = std::min(text_top, std::max(row_height_ - size.Height, 0));
    value.Rect = RectFromBounds(left, top, size.Width, size.Height);
    value.ViewInfo = properties.CreateViewInfo();
    view_data->EditValueToDrawValue(canvas_, shown, *value.ViewInfo);
    view_data->ComputeLayout(canvas_, value.Rect, {}, *value.ViewInfo);
}

// --- What lies where

TqvButtonState TqvFilterControlViewInfo::ButtonState(const TqvCustomRowViewInfo* row, Part part) const {
    if (!is_enabled_)
        return TqvButtonState::Disabled;
    if (control_.Focus().IsOn(row, {part}))
        return TqvButtonState::Default;
    const bool is_hot = control_.Hot().IsOn(row, {part}) && control_.IsHotTrackActive();
    return is_hot ? TqvButtonState::Hot : TqvButtonState::Normal;
}

TRect TqvFilterControlViewInfo::LineRect(int line) const {
    const TRect client = control_.GetClientBounds();
    const int top = client.Top + (line - TopRow) * row_height_;
    return {client.Left - LeftPos, top, client.Right, top + row_height_};
}

TRect TqvFilterControlViewInfo::RectOf(const TqvFilterControlHitTest& element) const {
    const bool is_add_button = element.Part == Part::AddCondition;
    if (!is_add_button && !element.Row)
        return {};
    const TRect line = LineRect(LineOf(control_.Rows(), element));
    return (is_add_button ? add_condition_.Rect : element.Row->PartRect(element)).MovedBy(line.TopLeft());
}

TRect TqvFilterControlViewInfo::CalculateFocusRect() const {
    if (!control_.HasItems())
        return control_.GetClientBounds().Inflated(-2, -2);
    switch (control_.Focus().Part) {
        case Part::GroupOperator:
        case Part::Item:
        case Part::Operator:
        case Part::Value: return RectOf(control_.Focus()).Inflated(1, 1);
        default: return {};
    }
}

TqvFilterControlHitTest TqvFilterControlViewInfo::GetHitTestInfo(TPoint at) const {
    TqvFilterControlHitTest hit{{}, control_.Focus().Row};
    const TRect client = control_.GetClientBounds();
    if (!client.Contains(at) || row_height_ == 0)
        return hit;
    const std::vector<TqvCustomRowViewInfo*>& rows = control_.Rows();
    const int line = TopRow + (at.Y - client.Top) / row_height_;
    const TPoint in_line = at - LineRect(line).TopLeft();
    if (line < std::ssize(rows))
        return {rows[std::size_t(line)]->GetHitTestInfo(in_line), rows[std::size_t(line)]};
    if (line == std::ssize(rows) && add_condition_.Rect.Contains(in_line))
        hit.Part = Part::AddCondition;
    return hit;
}

// --- Scrolling

int TqvFilterControlViewInfo::VisibleRowCount() const {
    return row_height_ > 0 ? std::max(control_.GetClientBounds().Height() / row_height_, 1) : 1;
}

int TqvFilterControlViewInfo::LastTopRow() const {
    return std::max(int(control_.Rows().size()) + 1 - VisibleRowCount(), 0);
}

int TqvFilterControlViewInfo::LastLeftPos() const {
    return std::max(widest_row_ + RightMargin - control_.GetClientBounds().Width(), 0);
}

void TqvFilterControlViewInfo::ScrollIntoView(const TqvFilterControlHitTest& element) {
    const int line = LineOf(control_.Rows(), element);
    TopRow = std::clamp(TopRow, line + 1 - VisibleRowCount(), line);

    TRect rect = RectOf(element);
    if (element.Part == Part::Button && !element.Row->Parent())
        rect.Left -= ButtonMargin;
    const TRect client = control_.GetClientBounds();
    const int to_right_end = rect.Right >= client.Right ? rect.Right + RightMargin - client.Right : 0;
    LeftPos += std::min(to_right_end, rect.Left - client.Left);
}

// --- Painting

void TqvFilterControlViewInfo::Paint(TCanvas& canvas) {
    Calculate();
    TqvFilterControlPainter& painter = Painter();
    painter.DrawBorder(canvas);

    const SavedState saved(canvas);
    const TRect client = control_.GetClientBounds();
    canvas.IntersectClip(client);
    canvas.FillRect(client, painter.GetBackgroundColor());

    const std::vector<TqvCustomRowViewInfo*>& rows = control_.Rows();
    const TPoint origin = canvas.WindowOrigin();
    for (int line = TopRow; line <= std::min(TopRow + VisibleRowCount(), int(rows.size())); ++line) {
        const TRect rect = LineRect(line);
        if (!canvas.IsVisible(rect))
            continue;
        canvas.SetWindowOrigin(origin - rect.TopLeft());
        if (line < std::ssize(rows))
            painter.DrawRow(canvas, *rows[std::size_t(line)]);
        else
            painter.DrawButton(canvas, add_condition_, ButtonState(nullptr, Part::AddCondition));
        canvas.SetWindowOrigin(origin);
    }
    if (const TRect focus = CalculateFocusRect(); !focus.IsEmpty() && control_.IsFocused())
        canvas.DrawFocusRect(focus);
}

}  // namespace kwv

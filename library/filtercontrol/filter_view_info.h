// The layout of the whole filter builder: how high its rows are, how far it is scrolled, and what lies where.
//
// Rows keep their own layout (row_layout.cpp). Calculate measures those that are outdated, and nothing else.
#pragma once

#include "library/filtercontrol/filter_rows.h"
#include "library/foundation/drawing/measuring_canvas.h"

namespace kwv {

class TqvCustomFilterControl;
class TqvFilterControlPainter;

class TqvFilterControlViewInfo {
public:
    explicit TqvFilterControlViewInfo(TqvCustomFilterControl& control);
    virtual ~TqvFilterControlViewInfo();

    TqvCustomFilterControl& Control() const { return control_; }
    TqvFilterControlPainter& Painter();

    // Has everything measured anew: a font, a text or the look has changed.
    void Outdate() { is_outdated_ = true; }
    void Calculate();
    void Paint(TCanvas& canvas);

    // --- of the last layout
    // False while the control is disabled or has no items.
    bool Enabled() const { return is_enabled_; }
    int RowHeight() const { return row_height_; }
    int WidestRow() const { return widest_row_; }
    // Whole rows that fit into the client bounds.
    int VisibleRowCount() const;
    const FilterLabel& AddConditionButton() const { return add_condition_; }
    TqvButtonState ButtonState(const TqvCustomRowViewInfo* row, TqvFilterControlPart part) const;

    // --- places in the control. A line is the index of a row; the one behind the last has the add-condition button.
    TRect LineRect(int line) const;
    TRect RectOf(const TqvFilterControlHitTest& element) const;
    // Empty while a button has the focus, which shows it by itself.
    virtual TRect CalculateFocusRect() const;
    // Where there is no row, the answer has the focused one.
    virtual TqvFilterControlHitTest GetHitTestInfo(TPoint at) const;

    // --- scrolling
    int TopRow = 0;
    int LeftPos = 0;
    // The highest values that leave no room unused behind the content.
    int LastTopRow() const;
    int LastLeftPos() const;
    // Scrolls as little as is needed. Of what is too wide, the left end shows.
    void ScrollIntoView(const TqvFilterControlHitTest& element);

    // --- what rows ask while they are laid out
    int ButtonLeft(int level) const { return level * row_height_ + ButtonMargin; }
    TRect CenterInRow(int left, TSize size) const;
    TRect ButtonInRow(int left, int width) const { return CenterInRow(left, {width, row_height_ - ButtonMargin}); }
    // Whether a value looks like an editor, because the mouse or the focus is on it.
    bool IsHighlighted(const TqvConditionViewInfo& row, int value_index) const;
    void CalculateValue(TqvValueInfo& value, const FilterItem& item, int left, bool is_highlighted);

protected:
    virtual std::unique_ptr<TqvFilterControlPainter> CreatePainter();

private:
    static constexpr int ButtonMargin = 4;

    void CalculateMetrics();
    void UpdateHighlights();
    void LayOutCell(TqvValueInfo& value, TqvCustomEditProperties& properties, const Variant& shown, int left,
                    bool is_highlighted);

    TqvCustomFilterControl& control_;
    std::unique_ptr<TqvFilterControlPainter> painter_;
    MeasuringCanvas canvas_;
    std::unique_ptr<TqvCustomEditStyle> value_style_;

    bool is_outdated_ = true;
    bool is_enabled_ = false;
    int row_height_ = 0;
    int min_value_width_ = 0;
    int widest_row_ = 0;
    FilterLabel add_condition_;
    std::array<TqvFilterControlHitTest, 2> highlights_;  // By the mouse and by the focus.
};

}  // namespace kwv

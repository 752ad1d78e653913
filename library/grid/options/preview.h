// One column can be shown across the whole width of each row, below or above the other cells: the preview.
#pragma once

#include "library/grid/view/grid_options.h"
#include "platform/base/names_of.h"

namespace kwv {

class TqvGridColumn;

enum class TqvGridPreviewPlace : std::uint8_t { Bottom, Top };
template <>
struct NamesOf<TqvGridPreviewPlace> {
    static constexpr const char* Names[] = {"ppBottom", "ppTop"};
};

class TqvGridPreview : public TqvCustomGridOptions {
public:
    using TqvCustomGridOptions::TqvCustomGridOptions;
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
    // Column becomes the column of this view that has the same ID.
    void Assign(const TPersistent& source) override;

    // It is no ordinary column meanwhile, even while the preview is hidden. One of another view counts as none.
    TqvGridColumn* Column() const { return column_; }
    void SetColumn(TqvGridColumn* value);
    bool Visible() const { return visible_; }
    void SetVisible(bool value) { Change(visible_, value, TqvViewChangeKind::Size); }
    // Whether the rows show a preview.
    bool Active() const { return visible_ && column_; }

    // Whether it is as high as its text needs. Otherwise it is always MaxLineCount lines high.
    bool AutoHeight() const { return auto_height_; }
    void SetAutoHeight(bool value) { Change(auto_height_, value, KindOfChange()); }
    // 0: no limit.
    int MaxLineCount() const { return max_line_count_; }
    void SetMaxLineCount(int value) { ChangeExtent(max_line_count_, value, KindOfChange()); }
    int LeftIndent() const { return left_indent_; }
    void SetLeftIndent(int value) { ChangeExtent(left_indent_, value, KindOfChange()); }
    int RightIndent() const { return right_indent_; }
    void SetRightIndent(int value) { ChangeExtent(right_indent_, value, KindOfChange()); }
    TqvGridPreviewPlace Place() const { return place_; }
    void SetPlace(TqvGridPreviewPlace value) { Change(place_, value, KindOfChange()); }

private:
    TqvViewChangeKind KindOfChange() const {
        return visible_ ? TqvViewChangeKind::Size : TqvViewChangeKind::Properties;
    }

    TqvGridColumn* column_ = nullptr;  // a column that leaves the view takes itself out
    bool visible_ = false;
    bool auto_height_ = true;
    int max_line_count_ = 3;
    int left_indent_ = 20;
    int right_indent_ = 5;
    TqvGridPreviewPlace place_ = TqvGridPreviewPlace::Bottom;
};

}  // namespace kwv

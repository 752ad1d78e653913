#include "library/grid/options/preview.h"

#include "library/grid/columns/column.h"
#include "library/grid/editing/editing_controller.h"
#include "library/grid/table/table_view.h"
#include "platform/objects/class_info.h"

namespace kwv {

const ClassInfo& TqvGridPreview::Info() {
    using T = TqvGridPreview;
    static const ClassInfo info = Describe<T>("TqvGridPreview", TqvCustomGridOptions::Info())
                                      .Property("AutoHeight", &T::AutoHeight, &T::SetAutoHeight, true)
                                      .Reference("Column", &T::Column, &T::SetColumn)
                                      .Property("LeftIndent", &T::LeftIndent, &T::SetLeftIndent, 20)
                                      .Property("MaxLineCount", &T::MaxLineCount, &T::SetMaxLineCount, 3)
                                      .Property("Place", &T::Place, &T::SetPlace, TqvGridPreviewPlace::Bottom)
                                      .Property("RightIndent", &T::RightIndent, &T::SetRightIndent, 5)
                                      .Property("Visible", &T::Visible, &T::SetVisible, false);
    return info;
}

void TqvGridPreview::Assign(const TPersistent& source) {
    const auto* const other = dynamic_cast<const TqvGridPreview*>(&source);
    if (!other)
        return TqvCustomGridOptions::Assign(source);
    auto& view = static_cast<TqvGridTableView&>(GridView());
    const Updating updating(view);
    SetAutoHeight(other->auto_height_);
    SetColumn(other->column_ ? static_cast<TqvGridColumn*>(view.FindItemByID(other->column_->ID())) : nullptr);
    SetLeftIndent(other->left_indent_);
    SetMaxLineCount(other->max_line_count_);
    SetPlace(other->place_);
    SetRightIndent(other->right_indent_);
    SetVisible(other->visible_);
}

void TqvGridPreview::SetColumn(TqvGridColumn* value) {
    auto& view = static_cast<TqvGridTableView&>(GridView());
    if (value && view.IndexOfItem(value) < 0)
        value = nullptr;
    if (column_ == value)
        return;
    if (value)
        TqvGridEditingController::InterruptTypingIn(*value);
    const Updating updating(view);
    view.ChangeVisibility({column_, value}, [&] { column_ = value; });
    Changed(TqvViewChangeKind::Size);
}

}  // namespace kwv

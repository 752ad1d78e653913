// The 700 text cells of a window, shown in two ways: by one description of a text editor, and by Qt's item delegate.
#pragma once

#include "library/editors/text/text_edit_properties.h"
#include "library/editors/view/edit_view_data.h"

#include <QStandardItemModel>
#include <QStyledItemDelegate>

namespace kwv {

// Times two ways to paint the cells, and checks that both have left a text in each.
using Painting = std::function<void(QImage&)>;
double PaintingRatio(const Painting& ours, const Painting& yardstick);

enum class CellButton { None, UltraFlat, Native };

class EditorCells {
public:
    // Without values, the cells have their sample texts.
    explicit EditorCells(
        CellButton button,
        std::unique_ptr<TqvCustomEditProperties> properties = std::make_unique<TqvTextEditProperties>(),
        std::vector<Variant> values = {});

    void LayOutAndPaint(QImage& picture);
    void PaintAgain(QImage& picture) const;
    // The sum of the widths that the values need.
    int Measure();

private:
    std::unique_ptr<TqvCustomEditProperties> properties_;
    std::map<TColor, std::unique_ptr<TqvCustomEditStyle>> styles_;  // one for each colour of a row
    std::unique_ptr<TqvCustomEditViewData> view_data_;
    std::vector<Variant> values_;
    std::vector<std::unique_ptr<TqvCustomEditViewInfo>> cells_;
};

class DelegateCells {
public:
    explicit DelegateCells(const QVariantList& values = {});

    void Paint(QImage& picture, bool with_button) const;
    int Measure() const;

private:
    QStandardItemModel model_;
    QStyledItemDelegate delegate_;
    QStyleOptionViewItem option_;
};

}  // namespace kwv

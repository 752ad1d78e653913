#include "benchmarks/editors/cells.h"

#include "benchmarks/support/figures.h"
#include "benchmarks/support/text_cells.h"

#include <QApplication>
#include <QStyle>

namespace kwv {

namespace {

constexpr int ButtonWidth = 17;

// The lines of the grid run along the right and the lower edge of a cell.
TRect InsideLines(const TRect& cell) { return {cell.Left, cell.Top, cell.Right - 1, cell.Bottom - 1}; }

void PaintCell(TCanvas& canvas, const TqvCustomEditViewInfo& cell) {
    const TRect& inside = cell.Bounds;
    cell.Paint(canvas);
    canvas.FillRect({inside.Left, inside.Bottom, inside.Right + 1, inside.Bottom + 1}, clSilver);
    canvas.FillRect({inside.Right, inside.Top, inside.Right + 1, inside.Bottom + 1}, clSilver);
}

bool HasTextInEachCell(const QImage& picture) {
    return std::ranges::all_of(TextCells(), [&](const SampleCell& cell) {
        for (int y = cell.Bounds.Top; y < cell.Bounds.Bottom; ++y)
            for (int x = cell.Bounds.Left; x < cell.Bounds.Left + cell.Bounds.Width() / 2; ++x)
                if (qGray(picture.pixel(x, y)) < 100)
                    return true;
        return false;
    });
}

}  // namespace

double PaintingRatio(const Painting& ours, const Painting& yardstick) {
    constexpr int Runs = 101;
    QImage our_picture(CellsWindow.Width, CellsWindow.Height, QImage::Format_RGB32);
    our_picture.fill(Qt::white);
    QImage their_picture = our_picture.copy();
    const double ratio = Ratio([&] { ours(our_picture); }, [&] { yardstick(their_picture); }, Runs);
    Check(HasTextInEachCell(our_picture) && HasTextInEachCell(their_picture), "a cell has no text");
    return ratio;
}

EditorCells::EditorCells(CellButton button, std::unique_ptr<TqvCustomEditProperties> properties,
                         std::vector<Variant> values)
    : properties_(std::move(properties)), values_(std::move(values)) {
    if (button != CellButton::None)
        properties_->Buttons().Add();
    for (const SampleCell& cell : TextCells()) {
        if (values_.size() == cells_.size())
            values_.emplace_back(cell.Text);
        cells_.push_back(properties_->CreateViewInfo());
        auto& style = styles_[cell.Color];
        if (style)
            continue;
        style = CreateCellStyle(properties_->GetStyleClass());
        style->SetFont(TextCellFont());
        style->SetColor(cell.Color);
        style->LookAndFeel().SetKind(TqvLookAndFeelKind::UltraFlat);
        style->LookAndFeel().SetNativeStyle(button == CellButton::Native);
    }
    view_data_ = properties_->CreateViewData(*styles_.begin()->second, EditPlacement::Inplace);
}

void EditorCells::LayOutAndPaint(QImage& picture) {
    TCanvas canvas(picture);
    for (std::size_t index = 0; index < cells_.size(); ++index) {
        const SampleCell& sample = TextCells()[index];
        TqvCustomEditViewInfo& cell = *cells_[index];
        view_data_->SetStyle(*styles_[sample.Color]);
        view_data_->EditValueToDrawValue(canvas, values_[index], cell);
        view_data_->ComputeLayout(canvas, InsideLines(sample.Bounds), {}, cell);
        PaintCell(canvas, cell);
    }
    // As after scrolling, each cell gets another text and place the next time, so that nothing laid out can be kept.
    std::ranges::rotate(cells_, cells_.begin() + 1);
}

void EditorCells::PaintAgain(QImage& picture) const {
    TCanvas canvas(picture);
    for (const auto& cell : cells_)
        PaintCell(canvas, *cell);
}

int EditorCells::Measure() {
    QImage nothing(1, 1, QImage::Format_RGB32);
    TCanvas canvas(nothing);
    int sum = 0;
    for (const Variant& value : values_)
        sum += view_data_->CalculateContentSize(canvas, value, {}).Width;
    return sum;
}

DelegateCells::DelegateCells(const QVariantList& values) {
    for (const SampleCell& cell : TextCells()) {
        auto* const item = new QStandardItem(cell.Text);
        if (!values.isEmpty())
            item->setData(values[model_.rowCount()], Qt::DisplayRole);
        item->setBackground(ToQt(cell.Color));
        model_.appendRow(item);
    }
    option_.font = TextCellFontOfQt();
    option_.fontMetrics = QFontMetrics(TextCellFontOfQt());
    option_.state = QStyle::State_Enabled;
    option_.palette = QApplication::palette();
}

void DelegateCells::Paint(QImage& picture, bool with_button) const {
    QPainter painter(&picture);
    QStyleOptionViewItem option = option_;
    QStyleOptionButton button;
    button.state = QStyle::State_Enabled | QStyle::State_Raised;
    for (int row = 0; row < model_.rowCount(); ++row) {
        const TRect& bounds = TextCells()[std::size_t(row)].Bounds;
        const QRect rect = bounds.ToQt(), inside = InsideLines(bounds).ToQt();
        option.rect = with_button ? inside.adjusted(0, 0, -ButtonWidth, 0) : inside;
        delegate_.paint(&painter, option, model_.index(row, 0));
        if (with_button) {
            button.rect = inside.adjusted(inside.width() - ButtonWidth, 0, 0, 0);
            QApplication::style()->drawPrimitive(QStyle::PE_PanelButtonCommand, &button, &painter);
            QApplication::style()->drawPrimitive(QStyle::PE_IndicatorArrowDown, &button, &painter);
        }
        painter.fillRect(rect.left(), rect.bottom(), rect.width(), 1, Qt::lightGray);
        painter.fillRect(rect.right(), rect.top(), 1, rect.height(), Qt::lightGray);
    }
}

int DelegateCells::Measure() const {
    int sum = 0;
    for (int row = 0; row < model_.rowCount(); ++row)
        sum += delegate_.sizeHint(option_, model_.index(row, 0)).width();
    return sum;
}

}  // namespace kwv

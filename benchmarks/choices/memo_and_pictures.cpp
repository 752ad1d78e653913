#include "benchmarks/choices/memo_and_pictures.h"

#include "benchmarks/support/figures.h"
#include "benchmarks/support/text_cells.h"
#include "library/base/geometry.h"
#include "library/editors/set/pictures/image_properties.h"
#include "library/editors/set/pictures/image_view.h"
#include "library/editors/set/texts/memo.h"
#include "platform/windows/form.h"

#include <QApplication>
#include <QBuffer>
#include <QKeyEvent>
#include <QPainter>
#include <QPlainTextEdit>

namespace kwv {

namespace {

// The time from the key to the end of the painting, for one of many.
double SecondsForALetter(QWidget& window, QWidget& receiver) {
    window.activateWindow();
    while (!window.isActiveWindow())
        QApplication::processEvents();
    QApplication::processEvents();  // the focus follows
    std::vector<double> times;
    for (int letter = 0; letter < 10; ++letter) {
        times.push_back(SecondsOf([&] {
            for (const QEvent::Type type : {QEvent::KeyPress, QEvent::KeyRelease}) {
                QKeyEvent event(type, Qt::Key_X, {}, u"x"_s);
                QApplication::sendEvent(&receiver, &event);
            }
            QApplication::processEvents();  // paints
        }));
    }
    return Median(times);
}

void MeasureMemo() {
    constexpr int LineCount = 10'000, Rounds = 9;
    constexpr TSize Size{600, 400};
    QStringList lines;
    for (int line = 0; line < LineCount; ++line)
        lines += u"Line %1 of a long report on amplitude and phase"_s.arg(line);

    const auto form = MakeOwned<TForm>();
    TqvMemo& memo = *Create<TqvMemo>(form.get());
    form->SetClientSize(Size.Width, Size.Height);
    memo.Style().SetFont(TextCellFont());
    memo.Properties().SetScrollBars(ScrollStyle::Vertical);
    memo.SetBounds(form->ClientRect());
    memo.SetParent(form.get());
    memo.SetEditValue(lines.join(u"\r\n"));
    form->Show();
    memo.SetFocus();
    memo.SetCaretPos({0, LineCount / 2});

    QPlainTextEdit plain;
    plain.setFont(TextCellFontOfQt());
    plain.resize(Size.Width, Size.Height);
    plain.setPlainText(lines.join(u'\n'));
    plain.show();
    QTextCursor middle = plain.textCursor();
    middle.movePosition(QTextCursor::NextBlock, QTextCursor::MoveAnchor, LineCount / 2);
    plain.setTextCursor(middle);

    std::vector<double> ratios;
    for (int round = 0; round < Rounds; ++round)
        ratios.push_back(SecondsForALetter(*form->Widget(), *form->Widget()) / SecondsForALetter(plain, plain));
    const QString typed = QString(10 * Rounds, u'x') + lines[LineCount / 2];
    Check(memo.Text().contains(typed) && plain.toPlainText().contains(typed), "the letters didn't arrive");
    Figure("a letter typed in a memo of 10,000 lines, to QPlainTextEdit", Median(ratios), AtMost(3));
}

QByteArray Photograph(int number) {
    QImage image(640, 480, QImage::Format_RGB32);
    for (int y = 0; y < image.height(); ++y)
        for (int x = 0; x < image.width(); ++x)
            image.setPixel(x, y, qRgb(x * 200 / 640, y * 200 / 480, (x * y / 64 + 8 * number) % 200));
    QBuffer file;
    image.save(&file, "jpeg");
    return file.data();
}

void MeasurePictureCells() {
    constexpr int Columns = 6, Rows = 5;
    constexpr TSize Cell{160, 120};
    std::vector<std::pair<TRect, QByteArray>> cells;
    for (int index = 0; index < Columns * Rows; ++index)
        cells.emplace_back(
            RectFromBounds(index % Columns * Cell.Width, index / Columns * Cell.Height, Cell.Width, Cell.Height),
            Photograph(index));
    QImage ours(Columns * Cell.Width, Rows * Cell.Height, QImage::Format_RGB32);
    ours.fill(Qt::white);
    QImage theirs = ours.copy();

    TqvImageProperties properties;
    properties.SetGraphicClassName(u"TJPEGImage"_s);
    const auto style = CreateCellStyle(properties.GetStyleClass());
    const auto view_data = properties.CreateViewData(*style, EditPlacement::Inplace);
    TqvImageViewInfo info;
    const auto paint = [&] {
        TCanvas canvas(ours);
        for (const auto& [bounds, bytes] : cells) {
            view_data->EditValueToDrawValue(canvas, Variant::Bytes(bytes), info);
            view_data->ComputeLayout(canvas, bounds, {}, info);
            info.Paint(canvas);
        }
    };
    const auto paint_with_qt = [&] {
        QPainter painter(&theirs);
        for (const auto& [bounds, bytes] : cells)
            painter.drawImage(bounds.ToQt(), QImage::fromData(bytes, "jpeg"));
    };
    const double ratio = Ratio(paint, paint_with_qt, 15);
    const QPoint last = ours.rect().bottomRight();
    Check(qGray(ours.pixel(last)) < 230 && qGray(theirs.pixel(last)) < 230, "the last cell has no picture");
    Figure("30 cells with JPEG values of 640 × 480, to QImage::fromData and drawImage", ratio, AtMost(1.2));
}

}  // namespace

void MeasureMemoAndPictures() {
    MeasureMemo();
    MeasurePictureCells();
}

}  // namespace kwv

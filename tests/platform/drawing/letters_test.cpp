// The kept letters are a shortcut. The long way is Qt's own drawText.
#include "platform/drawing/letters.h"

#include "platform/drawing/pixels.h"
#include "platform/drawing/text.h"
#include "tests/platform/drawing/sheet.h"
#include "tests/support/longer_runs.h"

#include <QFontDatabase>
#include <gtest/gtest.h>
#include <random>

namespace kwv {

TEST(FontLetters, SetTheSamePixelsAndHaveTheSameWidthsAsQt) {
    const QStringList families = QFontDatabase::families() << TFont::DefaultName();
    // Pairs that fonts kern or join, a soft hyphen, a mark, and letters that aren't kept.
    const QStringList pieces = {"AV", "To",     "ffi",    "fl",      "->", " ", "1,5",
                                "j",  "\u00A0", "\u00AD", "e\u0301", "中", "Я", "\u05D0"};
    std::mt19937 random(WalkSeed(3));
    const auto up_to = [&](qsizetype limit) { return int(random() % unsigned(limit)); };
    int kept = 0, stamped = 0;
    for (int step = 0; step < 400; ++step) {
        TFont font{
            .Name = families[up_to(families.size())], .Height = up_to(20) == 0 ? -70 : -9 - up_to(9), .Style = {}};
        font.Style = {.Bold = up_to(3) == 0, .Italic = up_to(3) == 0, .Underline = up_to(9) == 0};
        font.Color = TColor(up_to(0x1000000));
        QString text;
        for (int count = 1 + up_to(8); count > 0; --count)
            text += up_to(2) ? pieces[up_to(pieces.size())] : QString(QChar(u' ' + up_to(up_to(2) ? 95 : 352)));
        if (up_to(4) == 0)
            text = text.repeated(60);  // then only the beginning is drawn, unless the rest may change it
        SCOPED_TRACE(u"%1 %2 \"%3\""_s.arg(font.Name).arg(font.Height).arg(text).toStdString());
        kept += FontLetters::Of(font).Width(text).has_value();

        const int scale = 1 + up_to(2);
        QImage ours = Sheet(200, 90, scale);
        stamped += FontLetters::Of(font).Stamp(ours, scale, {}, {}, text, 0);
        if (up_to(2))
            ours.reinterpretAsFormat(QImage::Format_ARGB32_Premultiplied);
        ours.fill(ours.hasAlphaChannel() ? qPremultiply(QRgb(random())) : QRgb(random()));
        QImage theirs = ours.copy();
        const TRect clip{up_to(8), 0, 200 - up_to(150), 90}, hole{up_to(20), up_to(10), up_to(40), 11};
        for (QImage* const sheet : {&ours, &theirs}) {
            TCanvas canvas(*sheet);
            canvas.Font = font;
            canvas.Pen.Color = font.Color;
            canvas.IntersectClip(clip);
            canvas.ExcludeClip(hole);
            if (sheet == &ours) {
                canvas.TextOut(3, 2, text);
                continue;
            }
            QPainter& painter = canvas.Painter();
            painter.setFont(ToQt(font, text));
            painter.drawText(3, 2 + MetricsOf(font).ascent(), text);
        }
        EXPECT_TRUE(ours == theirs);
        EXPECT_EQ(RunWidth(font, text), MetricsOf(font, text).horizontalAdvance(text));
    }
    EXPECT_GT(kept, 40);
    EXPECT_GT(stamped, 10);
}

// The beginning alone would be set in another order.
TEST(FontLetters, ALongTextThatRunsFromTheRightIsDrawnAsAWhole) {
    for (const QString& piece : {u"\u05D0\u05D1 a"_s, u"12 \u05D0"_s, u"\u0660\u0661-"_s, u"\u202Eab\u202C "_s}) {
        const QString text = piece + piece + u"."_s + piece.repeated(100);
        QImage ours = Sheet(100, 20), theirs = Sheet(100, 20);
        TCanvas(ours).TextOut(0, 0, text);
        TCanvas canvas(theirs);
        canvas.Painter().setFont(ToQt(canvas.Font));
        canvas.Painter().drawText(0, MetricsOf(canvas.Font).ascent(), text);
        EXPECT_TRUE(ours == theirs) << piece.toStdString();
    }
}

}  // namespace kwv

#include "platform/controls/text_rows.h"

#include "platform/drawing/text.h"
#include "tests/platform/drawing/sheet.h"
#include "tests/support/longer_runs.h"

#include <QTextLayout>
#include <gtest/gtest.h>
#include <random>

namespace kwv {

namespace {

// A line laid out by Qt at once, however long it is.
class WholeLine {
public:
    WholeLine(const TFont& font, const QString& text) : layout_(text, ToQt(font, text)) {
        QTextOption option(Qt::AlignLeft | Qt::AlignAbsolute);
        option.setTextDirection(Qt::LayoutDirectionAuto);
        option.setWrapMode(QTextOption::NoWrap);
        option.setTabStopDistance(8 * AverageCharWidth(font));
        layout_.setTextOption(option);
        layout_.beginLayout();
        layout_.createLine();
        layout_.endLayout();
    }
    int XOf(int place) const { return qRound(layout_.lineAt(0).cursorToX(place)); }
    int PlaceAt(int x) const { return layout_.lineAt(0).xToCursor(x); }

private:
    QTextLayout layout_;
};

template <class Draw>
QImage Picture(const TFont& font, Draw draw) {
    QImage image = Sheet(300, 40);
    TCanvas canvas(image);
    canvas.Font = font;
    draw(canvas);
    return image;
}

}  // namespace

TEST(TextRows, OfVeryLongLinesStandAsIfEachWereLaidOutAtOnce) {
    const QStringList texts = {"word", " ", "1,5", "\t", "中文。", "\U0001F600", "e\u0301", "Ж", "“a”"};
    const QString hebrew = u"\u05D0\u05D1 1"_s, line_break = u"\r\n"_s;
    std::mt19937 random(WalkSeed(11));
    const auto any = [&](qsizetype count) { return int(random() % unsigned(count)); };
    const auto some = [&](int count) {
        QString text;
        while (count-- > 0)
            text += any(3) ? texts[any(2)] : texts[any(texts.size())];
        return any(40) == 0 ? text + hebrew : any(15) == 0 ? text + line_break : text;
    };
    for (const TFont& font : {BoxFont(), TFont()}) {
        TextRows rows;
        rows.SetStyle({.Font = font, .Width = 300, .MultiLine = true, .Alignment = Alignment::Center});
        QString model = some(1500);
        rows.SetText(model);
        for (int step = 0; step < 60; ++step) {
            const int at = any(model.size() + 1);
            const int removed = std::min(any(10) ? any(8) : any(3000), int(model.size()) - at);
            const QString added = some(any(10) || model.size() > 8'000 ? any(4) : any(800));
            model.replace(at, removed, added);
            rows.Replace(at, removed, added);
            ASSERT_EQ(rows.Text(), model);

            // A break may have lost its other half.
            TextRows at_once;
            at_once.SetStyle(rows.Style());
            at_once.SetText(model);
            ASSERT_EQ(rows.Count(), at_once.Count()) << step;
            ASSERT_EQ(rows.Width(), at_once.Width()) << step;
            const int row = rows.RowOf(any(model.size() + 1)), start = rows.Start(row), length = rows.End(row) - start;
            ASSERT_EQ(start, at_once.Start(row)) << step;
            const QString text = model.sliced(start, length);
            // Qt would go on from the right behind a tab, too.
            const bool has_own_order = text.contains(u'\t') && text.contains(hebrew[0]);
            const WholeLine line(font, has_own_order ? QString() : text);
            const int width = TabbedRunWidth(font, text), left = std::max(0, (300 - width) / 2);
            ASSERT_LE(width, rows.Width());
            for (int question = 0; question < 20; ++question) {
                const int place = any(length + 1), x = any(width + 50) - 20;
                if (has_own_order) {
                    ASSERT_EQ(rows.XIn(row, start + place), at_once.XIn(row, start + place)) << step << " " << place;
                    continue;
                }
                ASSERT_EQ(rows.XIn(row, start + place), left + line.XOf(place)) << step << " " << place;
                // Of two places at the same distance either will do. Beside a combining mark Qt's isn't the nearest.
                const int found = line.XOf(rows.PositionAt(row, left + x) - start), nearest = line.XOf(line.PlaceAt(x));
                ASSERT_LE(std::abs(found - x), std::abs(nearest - x)) << step << " " << x;
            }
            if (step % 10 == 0) {
                const int x = 100 - any(width + 100) - left;
                const QImage drawn = Picture(font, [&](TCanvas& canvas) { rows.Draw(canvas, row, x, 10); });
                ASSERT_EQ(drawn,
                          Picture(font, [&](TCanvas& canvas) { DrawTabbedRun(canvas, x + left, 10, text, x + left); }))
                    << step;
            }
        }
    }
}

TEST(TextRows, ATabAtTheEndOfAVeryLongLineLeadsToItsStop) {
    TextRows rows;
    rows.SetStyle({.Font = BoxFont()});
    rows.SetText(QString(1996, u'x') + u'\t');
    EXPECT_EQ(rows.Width(), 9984);
    EXPECT_EQ(rows.XOf(1997), 9984);
    EXPECT_EQ(rows.PositionAt(0, 9983), 1997);
}

TEST(TextRows, ThePlaceBesideACombiningMarkIsTheNearest) {
    for (const QString& text : {u"e\u0301abcd"_s, u" e\u0301a.b cde"_s, u"a e\u0301"_s}) {
        TextRows rows;
        rows.SetStyle({.Font = BoxFont()});
        rows.SetText(text);
        for (int x = 0; x <= rows.Width(); ++x)
            EXPECT_LE(std::abs(rows.XOf(rows.PositionAt(0, x)) - x), 3) << text.toStdString() << " " << x;
    }
}

}  // namespace kwv

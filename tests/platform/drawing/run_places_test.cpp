// Texts whose letters join, or that are read from the right. Qt's own painting of them is the model.
#include "platform/drawing/run_places.h"

#include "tests/platform/drawing/sheet.h"
#include "tests/support/longer_runs.h"

#include <QPainter>
#include <QTextLayout>
#include <gtest/gtest.h>
#include <random>

namespace kwv {

namespace {

TFont SansFont() {
    TFont font;
    font.Name = u"DejaVu Sans"_s;
    font.Height = -16;
    return font;
}

// As a label has it, apart from the space between some letters.
QFont LabelFont() {
    QFont font(u"DejaVu Sans"_s);
    font.setPixelSize(16);
    font.setHintingPreference(QFont::PreferFullHinting);
    font.setStyleStrategy(QFont::NoSubpixelAntialias);
    font.setKerning(false);
    return font;
}

// The columns that Qt colours for a selection.
std::string SelectedByQt(const QString& text, int from, int length) {
    QTextLayout layout(text, LabelFont());
    layout.beginLayout();
    layout.createLine();
    layout.endLayout();
    QImage sheet = Sheet(300, 30);
    QPainter painter(&sheet);
    painter.setPen(Qt::white);
    QTextCharFormat selected;
    selected.setBackground(Qt::black);
    selected.setForeground(Qt::black);
    layout.draw(&painter, {}, {{from, length, selected}});
    painter.end();
    std::string columns;
    for (int x = 0; x < 300; ++x)
        columns += sheet.pixel(x, 3) == qRgb(0, 0, 0) ? '#' : '.';
    return columns;
}

}  // namespace

TEST(Runs, JoinLettersAndTurnBracketsAsALabelDoes) {
    const QString texts[] = {u"مرحبا (بالعالم) AVATAR"_s, u"abc (אבג) [1] לאב"_s, u"لا إله"_s, u"e\u0301 q\u0323"_s};
    for (const QString& text : texts) {
        QImage ours = Sheet(300, 30), theirs = Sheet(300, 30);
        TCanvas canvas(ours);
        canvas.Font = SansFont();
        DrawRun(canvas, 5, 0, text);
        QPainter painter(&theirs);
        painter.setFont(LabelFont());
        painter.drawText(5, MetricsOf(canvas.Font).ascent(), text);
        painter.end();
        EXPECT_EQ(ours, theirs) << text.toStdString();
        EXPECT_EQ(RunWidth(canvas.Font, text), QFontMetrics(LabelFont()).horizontalAdvance(text));
        EXPECT_LE(RunWidth(canvas.Font, text.first(CharactersThatFit(canvas.Font, text, 60))), 60);
    }
}

TEST(Runs, TellWhatCharactersTakeUpInBothDirections) {
    const QStringList pieces = {u"ab"_s, u"אבג"_s, u"مرحبا"_s, u" "_s, u"12"_s, u"(x)"_s, u"("_s, u", "_s};
    std::mt19937 random(WalkSeed(5));
    const auto below = [&](qsizetype count) { return int(random() % unsigned(count)); };
    int split = 0;
    const auto check = [&](const QString& text, int from, int length) {
        const RunPlaces places(SansFont(), text);
        std::string columns(300, '.');
        const auto stretches = places.StretchesOf(from, from + length);
        for (const auto [left, right] : stretches)
            std::fill(columns.begin() + left, columns.begin() + right, '#');
        EXPECT_EQ(columns, SelectedByQt(text, from, length)) << text.toStdString() << " " << from << " " << length;
        split += stretches.size() > 1;
        for (int place = 0; place <= text.size(); ++place)
            EXPECT_EQ(places.XOf(places.PositionAt(places.XOf(place))), places.XOf(place)) << text.toStdString();
    };
    check(u"abאבג12, "_s, 6, 3);  // the number stands before the word, and the rest behind it
    check(u"אבג12abab, , "_s, 0, 1);
    for (int step = 0; step < 300; ++step) {
        QString text;
        for (int count = 1 + below(6); count > 0; --count)
            text += pieces[below(pieces.size())];
        const int from = below(text.size());
        check(text, from, 1 + below(text.size() - from));
    }
    EXPECT_GT(split, 20);
}

// A row that begins with a word of the other direction is still read as its line.
TEST(Runs, AreReadAsTheirLine) {
    const auto drawn = [](const QString& text, Reading reading) {
        QImage sheet = Sheet(200, 30);
        TCanvas canvas(sheet);
        canvas.Font = SansFont();
        DrawRun(canvas, 5, 0, text, reading);
        return sheet;
    };
    const QString mixed = u"ab אב"_s;
    EXPECT_EQ(drawn(mixed, Reading::FromLeft), drawn(mixed, Reading::OfItself));
    EXPECT_EQ(drawn(mixed, Reading::FromRight), drawn(u"אב ab"_s, Reading::FromLeft));
    EXPECT_EQ(RunPlaces(SansFont(), mixed, {.Reading = Reading::FromRight}).XOf(0), RunWidth(SansFont(), mixed));

    // In a row that is spread the first word stands on the side from which it is read.
    const QString hebrew = u"אב גד הו"_s;
    const int width = RunWidth(SansFont(), hebrew) + 21;
    const RunPlaces places(SansFont(), hebrew, {.Extra = 21});
    EXPECT_EQ(places.StretchesOf(0, 2).front().Right, width);
    EXPECT_EQ(places.StretchesOf(6, 8).front().Left, 0);
    QImage sheet = Sheet(200, 30);
    TCanvas canvas(sheet);
    canvas.Font = SansFont();
    DrawSpacedRun(canvas, 0, 0, hebrew, 21);
    EXPECT_NEAR(DrawnPart(sheet).Right, width, 2);
}

}  // namespace kwv

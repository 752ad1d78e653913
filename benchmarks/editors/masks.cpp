#include "benchmarks/editors/masks.h"

#include "benchmarks/editors/cells.h"
#include "benchmarks/editors/keys.h"
#include "benchmarks/support/figures.h"
#include "benchmarks/support/text_cells.h"
#include "library/editors/masks/mask_edit.h"
#include "library/editors/masks/reg_expr.h"

#include <QRegularExpressionValidator>

namespace kwv {

namespace {

using enum TqvEditMaskKind;

// Each digit can be reached in twice as many ways as the one before it.
constexpr QStringView Ambiguous = uR"((\d+,?)+)";

void SetMask(TqvMaskEditProperties& properties, TqvEditMaskKind kind, const QString& mask) {
    properties.SetMaskKind(kind);
    properties.SetEditMask(mask);
}

double KeysRatio(TqvEditMaskKind kind, const QString& mask) {
    const auto edit = MakeOwned<TqvMaskEdit>();
    SetMask(edit->Properties(), kind, mask);
    QLineEdit line;
    if (kind == Standard)
        line.setInputMask(QString(mask.size(), u'9') + u";_"_s);
    else
        line.setValidator(new QRegularExpressionValidator(QRegularExpression(mask), &line));
    return TypingRatio(*edit, line, u"0123456789"_s);
}

double MatcherRatio() {
    TqvRegExpr expression;
    expression.Compile(Ambiguous.toString());
    const auto reading = [&](int length) {
        return [&expression, digits = QString(length, u'7')] {
            expression.Restart();
            Check(expression.AcceptString(digits) == digits && expression.IsInputComplete(), "digits were refused");
        };
    };
    return Ratio(reading(100'000), reading(10'000), 21);
}

double CellsRatio(TqvEditMaskKind kind, const QString& mask) {
    std::vector<Variant> numbers;
    for (std::size_t cell = 0; cell < TextCells().size(); ++cell)
        numbers.emplace_back(u"(555)%1-%2"_s.arg(100 + cell).arg(9999 - 7 * cell));
    auto properties = std::make_unique<TqvMaskEditProperties>();
    SetMask(*properties, kind, mask);
    Check(properties->ComposeDisplayText(u"(555"_s) != u"(555", "the mask isn't applied");

    EditorCells masked(CellButton::None, std::move(properties), numbers);
    EditorCells plain(CellButton::None, std::make_unique<TqvTextEditProperties>(), numbers);
    QImage ours(CellsWindow.Width, CellsWindow.Height, QImage::Format_RGB32);
    ours.fill(Qt::white);
    QImage theirs = ours.copy();
    const double ratio = Ratio([&] { masked.LayOutAndPaint(ours); }, [&] { plain.LayOutAndPaint(theirs); }, 101);
    Check(ours == theirs, "the cells differ");
    return ratio;
}

}  // namespace

void MeasureMasks() {
    Figure("100 keys into a picture of 100 digits, to an input mask", KeysRatio(Standard, QString(100, u'0')),
           AtMost(1.0));
    Figure(R"(100 keys under (\d+,?)+, to a validator)", KeysRatio(RegExpr, Ambiguous.toString()), AtMost(1.0));
    Figure("  with forced characters", KeysRatio(RegExprEx, Ambiguous.toString()), AtMost(1.0));
    Figure("the matcher on 100,000 digits, to 10,000", MatcherRatio(), AtMost(15));
    Figure("700 cells with a picture, to no mask", CellsRatio(Standard, u"(999)000-0000"_s), AtMost(2));
    Figure("  with an expression", CellsRatio(RegExprEx, uR"(\(\d{3}\)\d{3}-\d{4})"_s), AtMost(2));
}

}  // namespace kwv

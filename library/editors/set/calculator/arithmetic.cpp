#include "library/editors/set/calculator/arithmetic.h"

#include "library/editors/description/edit_strings.h"
#include "library/editors/set/numbers/number_text.h"
#include "library/editors/text/thousand_separators.h"
#include "platform/values/formats.h"

#include <cmath>

namespace kwv {

namespace {

using enum TqvCalcButtonKind;

bool IsAdditive(TqvCalcButtonKind key) { return key == Add || key == Sub; }
bool IsMultiplicative(TqvCalcButtonKind key) { return key == Mul || key == Div; }

}  // namespace

CalcAnswer CalcArithmetic::Execute(TqvCalcButtonKind key, const QString& display) {
    if (key == Cancel || key == Clear) {
        state_ = State::ResultShown;
        last_operator_ = Equal;
        return Show(0);
    }
    if (state_ == State::Error)
        return ShowError();
    if (key >= Num0 && key <= Num9)
        return AppendDigit(int(key) - int(Num0), display);

    const QChar point = FormatSettings().DecimalSeparator;
    switch (key) {
        case Back: return Erase(display);
        case Sign: return Show(-ValueOf(display));
        case TqvCalcButtonKind::Decimal: {
            const QString entry = StartEntry(display);
            return {entry.contains(point) ? entry : entry + point};
        }
        case MC: memory_ = 0; return {display};
        case MR: state_ = State::Entering; return Show(memory_);
        case MS:
        case MP:
            state_ = State::ResultShown;
            memory_ = (key == MP ? memory_ : 0) + ValueOf(display);
            return {display};
        case Sqrt:
        case Rev: return ApplyFunction(key, ValueOf(display));
        case None: return {display};
        default: return ApplyOperator(key, display);
    }
}

// --- the display

long double CalcArithmetic::ValueOf(const QString& display) const {
    return state_ == State::Error ? 0 : ReadEnteredNumber(display).value_or(0);
}

QString CalcArithmetic::TextOf(long double value) const {
    return FormatGeneral(value == 0 ? 0.0L : value, std::max(2, Precision), FormatSettings().Signs());
}

// What the calculator shows has to become a double in the end.
CalcAnswer CalcArithmetic::Show(long double value) {
    if (std::fabs(value) > LargestEnteredNumber)
        return ShowError();
    return {TextOf(std::fabs(value) < SmallestEnteredNumber ? 0 : value)};
}

CalcAnswer CalcArithmetic::ShowError() {
    state_ = State::Error;
    return {.Display = EditString("sqvSCalcError"), .IsRefused = true};
}

std::optional<QString> CalcArithmetic::Paste(const QString& text) {
    const std::optional<long double> number = ReadEnteredNumber(NumberInAmount(text).value_or(QString()));
    if (!number)
        return std::nullopt;
    state_ = State::Entering;
    return Show(*number).Display;
}

// --- entering a number

// Behind an exponent a further digit would make quite another number, so there a new one begins.
QString CalcArithmetic::StartEntry(const QString& display) {
    const bool goes_on = state_ == State::Entering && !display.contains(u'E', Qt::CaseInsensitive);
    state_ = State::Entering;
    return goes_on ? RemoveThousandSeparators(display) : u"0"_s;
}

CalcAnswer CalcArithmetic::Erase(const QString& display) {
    const QString entry = StartEntry(display);
    const bool is_last_digit = entry.size() <= (entry.startsWith(u'-') ? 2 : 1);
    return {is_last_digit ? u"0"_s : entry.chopped(1)};
}

CalcAnswer CalcArithmetic::AppendDigit(int digit, const QString& display) {
    QString entry = StartEntry(display);
    if (entry == u"0")
        entry.clear();
    if (entry.size() >= std::max(2, Precision) + (entry.contains(u'-') ? 1 : 0))
        return {.Display = display, .IsRefused = true};
    return {entry + QString::number(digit)};
}

// --- calculating

bool CalcArithmetic::HasOperationLeft() const {
    return state_ == State::Entering && (IsAdditive(last_operator_) || IsMultiplicative(last_operator_));
}

// While an operation waits, the result is its second operand.
CalcAnswer CalcArithmetic::ApplyFunction(TqvCalcButtonKind key, long double value) {
    state_ = IsAdditive(last_operator_) || IsMultiplicative(last_operator_) ? State::Entering : State::ResultShown;
    if (key == Sqrt)
        return value >= 0 ? Show(std::sqrt(value)) : ShowError();
    return value != 0 ? Show(1 / value) : ShowError();
}

CalcAnswer CalcArithmetic::ApplyOperator(TqvCalcButtonKind key, const QString& display) {
    CalcAnswer answer{display};
    const bool has_operation_left = HasOperationLeft();
    state_ = State::ResultShown;
    if (has_operation_left) {
        long double operand = ValueOf(display);
        if (key == Percent)
            operand = (IsAdditive(last_operator_) ? accumulator_ * operand : operand) / 100;
        answer = Combine(operand);
    }
    last_operator_ = key;
    accumulator_ = ValueOf(answer.Display);
    answer.IsResult = key == Percent || key == Equal;
    return answer;
}

CalcAnswer CalcArithmetic::Combine(long double operand) {
    switch (last_operator_) {
        case Div: return operand != 0 ? Show(accumulator_ / operand) : ShowError();
        case Mul: return Show(accumulator_ * operand);
        case Sub: return Show(accumulator_ - operand);
        default: return Show(accumulator_ + operand);
    }
}

}  // namespace kwv

// What a pocket calculator makes of its keys: a key goes in, the display comes out. Operators act at once, from left to
// right. The display belongs to the caller, who may also have let a person type into it.
#pragma once

#include <QString>
#include <cstdint>
#include <optional>

namespace kwv {

// Handlers and painters know the keys by these numbers.
// clang-format off
enum class TqvCalcButtonKind : std::uint8_t {
    Back, Cancel, Clear, MC, MR, MS, MP,
    Num0, Num1, Num2, Num3, Num4, Num5, Num6, Num7, Num8, Num9, Sign, Decimal,
    Div, Mul, Sub, Add, Sqrt, Percent, Rev, Equal,
    None,
};
// clang-format on
constexpr int CalcButtonCount = int(TqvCalcButtonKind::None);

struct CalcAnswer {
    QString Display;
    bool IsRefused = false;  // an error, or a digit too many
    bool IsResult = false;   // "=" or "%" has ended a calculation
};

class CalcArithmetic {
public:
    enum class State : std::uint8_t { ResultShown, Entering, Error };

    // How many characters a number may have, and how many digits a result shows. At least 2 count.
    int Precision = 15;

    State CalcState() const { return state_; }
    // Whether an operation has both of its operands, and "=" would give another number.
    bool HasOperationLeft() const;
    long double Memory() const { return memory_; }

    CalcAnswer Execute(TqvCalcButtonKind key, const QString& display);
    // What the display shows of a pasted number, which goes on as the one that is being entered. None for another text.
    std::optional<QString> Paste(const QString& text);
    // 0 in the error state, and for a text that is no number.
    long double ValueOf(const QString& display) const;
    QString TextOf(long double value) const;
    // Forgets the operation that waits, an error, and the memory.
    void Reset() { *this = CalcArithmetic(Precision); }

    explicit CalcArithmetic(int precision = 15) : Precision(precision) {}

private:
    CalcAnswer Show(long double value);
    CalcAnswer ShowError();
    QString StartEntry(const QString& display);
    CalcAnswer Erase(const QString& display);
    CalcAnswer AppendDigit(int digit, const QString& display);
    CalcAnswer ApplyFunction(TqvCalcButtonKind key, long double value);
    CalcAnswer ApplyOperator(TqvCalcButtonKind key, const QString& display);
    CalcAnswer Combine(long double operand);

    State state_ = State::ResultShown;
    TqvCalcButtonKind last_operator_ = TqvCalcButtonKind::Equal;
    long double accumulator_ = 0, memory_ = 0;
};

}  // namespace kwv

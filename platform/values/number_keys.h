// What the keys of a number give while Chinese, Arabic or the like is typed.
#pragma once

#include <QChar>

namespace kwv {

// Each of them separates decimals, and nothing else.
constexpr bool IsForeignDecimalPoint(QChar typed) { return typed == u'。' || typed == u'\u066B'; }

// The character that the key would give otherwise: "." for "。", "1" for "１" or "١". If only digits were let through,
// 1。5 would become 15. Any other character is answered as it is.
inline QChar PlainNumberCharacter(QChar typed) {
    constexpr int FullWidth = u'０' - u'0';
    if (IsForeignDecimalPoint(typed))
        return u'.';
    if (typed == u'−')  // as Swedes and others have it before their numbers
        return u'-';
    if (typed.isDigit())
        return QChar(char16_t(u'0' + typed.digitValue()));
    return typed >= u'！' && typed <= u'～' ? QChar(char16_t(typed.unicode() - FullWidth)) : typed;
}

}  // namespace kwv

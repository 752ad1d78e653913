// What the keys of a number give while Chinese is typed.
#pragma once

#include <QChar>

namespace kwv {

// The character that the key would give otherwise: "." for "。", "1" for "１". If only digits were let through, 1。5
// would become 15. Any other character is answered as it is.
constexpr QChar PlainNumberCharacter(QChar typed) {
    constexpr int FullWidth = u'０' - u'0';
    if (typed == u'。')
        return u'.';
    return typed >= u'！' && typed <= u'～' ? QChar(char16_t(typed.unicode() - FullWidth)) : typed;
}

}  // namespace kwv

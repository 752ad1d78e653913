#include "serial/port_texts.h"

namespace kwv {

template <>
QString PortText(char value) {
    const auto code = std::uint8_t(value);
    return code > 32 && code < 128 ? QString(QLatin1Char(value)) : u'#' + QString::number(code);
}

template <>
char FromPortText(const QString& text) {
    if (text.isEmpty())
        return 0;
    if (text.size() > 1 && text.startsWith(u'#'))
        return char(text.mid(1).toInt());
    return text[0].toLatin1();
}

}  // namespace kwv

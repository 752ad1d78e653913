// Puts values into a text of the library, which marks their places with "%s" or "%d".
//
//     FillIn(u"Index (%d) must be between 0 and %d"_s, 7, 2)
#pragma once

#include "platform/base/literals.h"

#include <QStringList>

namespace kwv {

// The marks take the values in order. A translation may have fewer marks than there are values, or more: those stay.
// What is put in isn't searched for marks.
inline QString FillInTexts(QString text, const QStringList& values) {
    qsizetype at = 0;
    for (auto value = values.begin(); value != values.end() && (at = text.indexOf(u'%', at)) >= 0;) {
        if (const QStringView mark = QStringView(text).mid(at, 2); mark == u"%s" || mark == u"%d") {
            text.replace(at, 2, *value);
            at += (value++)->size();
        } else {
            ++at;
        }
    }
    return text;
}

// Values are texts or whole numbers.
template <class... Values>
QString FillIn(const QString& text, const Values&... values) {
    return FillInTexts(text, {QStringLiteral("%1").arg(values)...});
}

}  // namespace kwv

#include "platform/values/formats.h"

#include <QCollator>

namespace kwv {

namespace {

struct Collators {
    explicit Collators(const QString& locale)
        : LocaleName(locale), Exact(QLocale(locale)), IgnoringCase(QLocale(locale)) {
        IgnoringCase.setCaseSensitivity(Qt::CaseInsensitive);
    }

    QString LocaleName;
    QCollator Exact;
    QCollator IgnoringCase;
};

}  // namespace

int CompareTexts(const QString& a, const QString& b, bool ignore_case) {
    static Collators collators(Locale().Name);
    if (collators.LocaleName != Locale().Name)
        collators = Collators(Locale().Name);
    return (ignore_case ? collators.IgnoringCase : collators.Exact).compare(a, b);
}

bool SameText(const QString& a, const QString& b) { return a.compare(b, Qt::CaseInsensitive) == 0; }

}  // namespace kwv

// Where a run is parted: at its tabs, or at blanks that take more room. What draws a run and what tells the places of
// its characters walk the same way. For the sources of runs only.
#pragma once

#include "platform/drawing/text.h"

namespace kwv {

// The text as Qt is given it. A mark without a width stands first where the text wouldn't be read as it shall.
QString AsRead(QStringView text, Reading reading);

// Where blanks grow in a text that can't be set in parts, its font does that.
QFont WithWiderBlanks(const TFont& font, QStringView text, int extra);

// Calls visit with each part between tabs, and how far behind the origin of the tabs it begins. Answers where the run
// ends.
template <class Visit>
int VisitTabbed(const TFont& font, QStringView text, int from, int tab_width, Visit visit) {
    const int stop = tab_width > 0 ? tab_width : std::max(1, 8 * AverageCharWidth(font));
    for (int at = from;; at = (at / stop + 1) * stop) {
        const qsizetype tab = text.indexOf(u'\t');
        const QStringView part = tab < 0 ? text : text.first(tab);
        visit(at, part);
        at += RunWidth(font, part);
        if (tab < 0)
            return at;
        text = text.sliced(tab + 1);
    }
}

// Calls visit with each part up to a blank and with it, and how far behind the run's beginning it stands. The first
// blanks take the pixels that don't divide evenly.
template <class Visit>
void VisitSpaced(const TFont& font, QStringView text, int extra, Visit visit) {
    int at = 0;
    for (int blanks = int(std::ranges::count_if(text, IsBlank)); blanks > 0; --blanks) {
        const auto blank = std::ranges::find_if(text, IsBlank);
        const QStringView part = text.first(blank - text.begin() + 1);
        const int share = (extra + blanks - 1) / blanks;
        visit(at, part);
        at += RunWidth(font, part) + share;
        extra -= share;
        text = text.sliced(part.size());
    }
    visit(at, text);
}

}  // namespace kwv

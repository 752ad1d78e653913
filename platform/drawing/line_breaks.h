// Where a text may be broken into rows. Serves text on a canvas, inner edits and multi-line text rows alike.
#pragma once

#include <QString>
#include <vector>

enum class BreakRule {
    Western,      // only between words
    FarEastern,   // also beside ideographs, except before what may not begin a row
};

// One piece that stays whole. The blanks behind a word belong to it.
struct Segment {
    int Start = 0;
    int Length = 0;
    bool EndsLine = false;   // a line break stands behind it
};

std::vector<Segment> Segments(QStringView text, BreakRule rule);
bool IsIdeographic(char32_t character);            // Han, kana, Hangul, Bopomofo, and their full-width signs
bool MayNotBeginRow(QChar character);              // closing brackets, full stops and the like
int NextGrapheme(QStringView text, int from);      // where the character that begins there ends

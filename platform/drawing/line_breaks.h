// Where a text may be broken into rows. Serves text on a canvas and multi-line text rows alike.
#pragma once

#include <QString>

namespace kwv {

enum class BreakRule {
    Western,     // only between words
    FarEastern,  // also around ideographs, except before what may not begin a row
};

// A text consists of pieces that stay whole: a blank, an ideograph with the sign that belongs to it, a word. This
// answers where the piece ends that begins there; at a line break that is the same place.
int PieceEnd(QStringView text, int from, BreakRule rule);

constexpr bool IsBlank(QChar character) { return character == u' ' || character == u'\t'; }
constexpr bool IsLineBreak(QChar character) { return character == u'\r' || character == u'\n'; }
int BehindLineBreak(QStringView text, int at);  // CR LF and LF CR are one break
QString FirstLineOf(const QString& text);
bool IsIdeographic(char32_t character);  // Han, kana, Hangul, Bopomofo, and their full-width signs
bool MayNotBeginRow(QChar character);    // closing brackets, full stops and the like

// Hebrew, Arabic and the like, and what sets a direction. Where a line has some, any place in it can depend on all of
// it.
bool MayReadFromRight(QChar character);
// Whether letters may join, combine or be turned round: they can't be set one by one.
bool NeedsShaping(QStringView text);

// Where the character begins or ends that a reader sees as one: surrogate pairs, accents and CR LF stay together.
int NextCharacter(QStringView text, int from);
int PreviousCharacter(QStringView text, int from);

}  // namespace kwv

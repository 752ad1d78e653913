#include "library/data/filter/like.h"

namespace {

// Rare characters take two places in a text.
qsizetype CharacterLength(QStringView text, qsizetype at) {
    return text[at].isHighSurrogate() && at + 1 < text.size() && text[at + 1].isLowSurrogate() ? 2 : 1;
}

}  // namespace

// When the text doesn't fit any more, the last series wildcard takes one character more and matching begins again
// behind it. Earlier ones need no second try: what the last one can't reach, they can't either.
bool IsLike(QStringView text, QStringView pattern, const LikeWildcards& wildcards) {
    constexpr qsizetype None = -1;
    qsizetype at = 0, next = 0;
    qsizetype behind_series = None, series_end = 0;   // in the pattern and in the text
    const auto next_is = [&](QChar sign) { return next < pattern.size() && pattern[next] == sign; };

    while (at < text.size()) {
        const bool is_escaped = !wildcards.Escape.isNull() && next_is(wildcards.Escape);
        if (is_escaped)
            ++next;
        if (!is_escaped && next_is(wildcards.Series)) {
            if (++next == pattern.size())
                return true;
            behind_series = next;
            series_end = at;
        } else if (!is_escaped && next_is(wildcards.Single)) {
            ++next;
            at += CharacterLength(text, at);
        } else if (next_is(text[at])) {
            ++next;
            ++at;
        } else if (behind_series != None) {
            next = behind_series;
            series_end += CharacterLength(text, series_end);
            at = series_end;
        } else {
            return false;
        }
    }
    return next == pattern.size() || (next + 1 == pattern.size() && next_is(wildcards.Series));
}

LikePhrase PhraseOf(QString pattern, QChar series) {
    while (pattern.contains(QString(2, series)))
        pattern.replace(QString(2, series), series);
    if (pattern.size() < 2)
        return {LikeShape::Other, pattern};

    const bool is_open_before = pattern.startsWith(series), is_open_behind = pattern.endsWith(series);
    const LikeShape shape = is_open_before && is_open_behind ? LikeShape::Contains
                            : is_open_before                 ? LikeShape::EndsWith
                            : is_open_behind                 ? LikeShape::BeginsWith
                                                             : LikeShape::Other;
    return {shape, pattern.mid(is_open_before, pattern.size() - is_open_before - is_open_behind)};
}

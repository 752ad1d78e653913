#include "library/data/filter/like.h"

namespace kwv {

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
    qsizetype behind_series = None, series_end = 0;  // in the pattern and in the text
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

LikePattern::LikePattern(const QString& pattern, const LikeWildcards& wildcards)
    : pattern_(pattern), wildcards_(wildcards) {
    const bool is_simple = wildcards.Escape.isNull() && !pattern.contains(wildcards.Single) &&
                           !pattern.contains(QString(2, wildcards.Series));
    if (is_simple)
        for (const QString& piece : pattern.split(wildcards.Series))
            pieces_.push_back(piece.toStdString());
}

// Each piece is taken where it first occurs, so that the most is left for those behind it.
bool LikePattern::Fits(std::string_view text) const {
    if (pieces_.empty())
        return IsLike(QString::fromUtf8(text.data(), qsizetype(text.size())), pattern_, wildcards_);
    if (pieces_.size() == 1)
        return text == pieces_.front();
    if (!text.starts_with(pieces_.front()))
        return false;
    text.remove_prefix(pieces_.front().size());
    for (std::size_t i = 1; i + 1 < pieces_.size(); ++i) {
        const std::size_t found = text.find(pieces_[i]);
        if (found == text.npos)
            return false;
        text.remove_prefix(found + pieces_[i].size());
    }
    return text.ends_with(pieces_.back());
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

}  // namespace kwv

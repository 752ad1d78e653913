#include "library/data/filter/like.h"
#include "library/data/values/utf8.h"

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
    if (!wildcards.Escape.isNull() || pattern.endsWith(QString(2, wildcards.Series)))
        return;
    for (const QString& between : pattern.split(wildcards.Series)) {
        Piece& piece = pieces_.emplace_back();
        piece.Length = int(between.toUcs4().size());
        for (const QString& text : between.split(wildcards.Single))
            piece.Texts.push_back(text.toStdString());
    }
}

// Each piece is taken where it first occurs, so that the most is left for those behind it.
bool LikePattern::Fits(std::string_view text) const {
    if (pieces_.empty())
        return IsLike(FromUtf8(text), pattern_, wildcards_);
    if (pieces_.front().Length > 0 && !pieces_.front().TakeFromStart(text))
        return false;
    if (pieces_.size() == 1)
        return text.empty();
    for (std::size_t i = 1; i + 1 < pieces_.size(); ++i)
        if (!pieces_[i].TakeFirst(text))
            return false;
    return pieces_.back().Length == 0 || pieces_.back().Ends(text);
}

bool LikePattern::Piece::TakeFromStart(std::string_view& text) const {
    std::string_view rest = text;
    for (const std::string& wanted : Texts) {
        if (&wanted != &Texts.front()) {
            if (rest.empty())
                return false;
            TakeCharacter(rest);
        }
        if (!rest.starts_with(wanted))
            return false;
        rest.remove_prefix(wanted.size());
    }
    text = rest;
    return true;
}

bool LikePattern::Piece::TakeFirst(std::string_view& text) const {
    for (std::size_t found = 0; (found = FindBytes(text, Texts.front())) != text.npos; TakeCharacter(text)) {
        text.remove_prefix(found);
        if (TakeFromStart(text))
            return true;
        if (text.empty())
            break;
    }
    return false;
}

bool LikePattern::Piece::Ends(std::string_view text) const {
    std::size_t start = text.size();
    for (int left = Length; left > 0 && start > 0;)
        left -= !IsWithinCharacter(text[--start]);
    text.remove_prefix(start);
    return TakeFromStart(text) && text.empty();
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

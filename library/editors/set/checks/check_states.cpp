#include "library/editors/set/checks/check_states.h"

#include "library/editors/view/edit_utilities.h"
#include "platform/base/errors.h"
#include "platform/values/code_page.h"

#include <QHash>
#include <QStringList>
#include <ranges>

namespace kwv {

namespace {

using enum TqvCheckBoxState;
using Format = TqvCheckStatesValueFormat;

// --- The length of a caption

// Takes the first character off a text that has one, and answers what it counts.
int TakeCharacter(QStringView& text) {
    const bool is_pair = text.size() > 1 && text[0].isHighSurrogate() && text[1].isLowSurrogate();
    const QStringView character = text.first(is_pair ? 2 : 1);
    text = text.sliced(character.size());
    if (character[0].unicode() < 0x80)
        return 1;
    return std::max(1, int(ToCodePage(character.toString()).value_or(QByteArray()).size()));
}

int StoredLength(QStringView caption) {
    int length = 0;
    while (!caption.isEmpty())
        length += TakeCharacter(caption);
    return length;
}

// --- Writing

template <class Entry>
QString WriteParts(const TqvCheckStates& states, QStringView separator, Entry entry) {
    QStringList grayed, checked;
    for (std::size_t index = 0; index < states.size(); ++index)
        if (states[index] != Unchecked)
            (states[index] == Grayed ? grayed : checked).append(entry(int(index)));
    return checked.isEmpty() ? grayed.join(separator) : grayed.join(separator) + u';' + checked.join(separator);
}

QString WriteCaptions(const TqvCheckStates& states, const IqvCaptionSource& items) {
    return WriteParts(states, u"", [&items](int index) -> QString {
        const QString caption = items.FetchCaption(index);
        return QString::number(StoredLength(caption)) + u':' + caption;
    });
}

std::int64_t WriteBits(const TqvCheckStates& states) {
    std::uint64_t bits = 0;
    for (std::size_t index = 0; index < std::min(states.size(), std::size_t(MaxChecksInInteger)); ++index)
        bits |= std::uint64_t(states[index] == Checked) << index;
    return std::int64_t(bits);
}

QString WriteDigits(const TqvCheckStates& states) {
    QString digits;
    for (const TqvCheckBoxState state : states)
        digits += QChar(u'0' + int(state));
    return digits;
}

// --- Reading. Each reader finds all states unchecked, and answers whether the value is well formed.

class Reader {
public:
    explicit Reader(QStringView text) : rest_(text) {}

    bool AtEnd() const { return rest_.isEmpty(); }

    bool Skip(QChar character) {
        if (!rest_.startsWith(character))
            return false;
        rest_ = rest_.sliced(1);
        return true;
    }

    // The state of the entry that comes next. Only the first semicolon is special.
    TqvCheckBoxState BeginEntry() {
        if (part_ == Grayed && Skip(u';'))
            part_ = Checked;
        return part_;
    }

    std::optional<int> Number() {
        const auto length = std::ranges::find_if_not(rest_, IsDecimalDigitChar) - rest_.begin();
        bool is_number = false;
        const int number = rest_.first(length).toInt(&is_number);
        rest_ = rest_.sliced(length);
        return is_number ? std::optional(number) : std::nullopt;
    }

    // None when the length ends beyond the text or inside a character.
    std::optional<QString> Caption() {
        const std::optional<int> length = Number();
        if (!length || !Skip(u':'))
            return {};
        const QStringView start = rest_;
        int missing = *length;
        while (missing > 0 && !AtEnd())
            missing -= TakeCharacter(rest_);
        if (missing != 0)
            return {};
        return start.chopped(rest_.size()).toString();
    }

private:
    QStringView rest_;
    TqvCheckBoxState part_ = Grayed;
};

struct Mention {
    QString Caption;
    TqvCheckBoxState State;  // Unchecked: it has served an item.
};

// Of items with the same caption the first ones get the grayed mentions.
void ServeItems(std::vector<Mention>& mentions, const IqvCaptionSource& items, TqvCheckStates& states,
                Qt::CaseSensitivity sensitivity) {
    const auto key = [&](const QString& caption) {
        return sensitivity == Qt::CaseSensitive ? caption : caption.toCaseFolded();
    };
    QHash<QString, std::vector<Mention*>> waiting;
    for (Mention& mention : std::views::reverse(mentions))
        if (mention.State != Unchecked)
            waiting[key(mention.Caption)].push_back(&mention);

    for (std::size_t index = 0; index < states.size() && !waiting.isEmpty(); ++index) {
        if (states[index] != Unchecked)
            continue;
        const auto found = waiting.find(key(items.FetchCaption(int(index))));
        if (found == waiting.end())
            continue;
        states[index] = std::exchange(found->back()->State, Unchecked);
        found->pop_back();
        if (found->empty())
            waiting.erase(found);
    }
}

// Each mention serves one item: that with its very caption, or else one whose caption differs only in case.
bool ReadCaptions(QStringView text, const IqvCaptionSource& items, TqvCheckStates& states) {
    std::vector<Mention> mentions;
    for (Reader reader(text); !reader.AtEnd();) {
        const TqvCheckBoxState state = reader.BeginEntry();
        std::optional<QString> caption = reader.Caption();
        if (!caption)
            return false;
        mentions.push_back({std::move(*caption), state});
    }
    ServeItems(mentions, items, states, Qt::CaseSensitive);
    ServeItems(mentions, items, states, Qt::CaseInsensitive);
    return std::ranges::all_of(mentions, [](const Mention& mention) { return mention.State == Unchecked; });
}

bool ReadIndices(QStringView text, TqvCheckStates& states) {
    for (Reader reader(text); !reader.AtEnd(); reader.Skip(u',')) {
        const TqvCheckBoxState state = reader.BeginEntry();
        const std::optional<int> index = reader.Number();
        if (!index || *index >= std::ssize(states))
            return false;
        states[std::size_t(*index)] = state;
    }
    return true;
}

std::optional<std::int64_t> IntegerOf(const Variant& value) {
    if (value.IsNull())
        return 0;
    if (value.IsText()) {
        bool is_number = false;
        const std::int64_t number = value.ToString().toLongLong(&is_number);
        return is_number ? std::optional(number) : std::nullopt;
    }
    if (!value.IsNumeric() && !value.IsDate())
        return {};
    try {
        return value.ToInt64();
    } catch (const EVariantError&) {
        return {};
    }
}

bool ReadBits(const Variant& value, TqvCheckStates& states) {
    const std::optional<std::int64_t> number = IntegerOf(value);
    auto bits = std::uint64_t(number.value_or(0));
    for (std::size_t index = 0; index < states.size(); ++index, bits >>= 1)
        states[index] = bits & 1 ? Checked : Unchecked;
    return number.has_value();
}

bool ReadDigits(QStringView text, TqvCheckStates& states) {
    for (qsizetype index = 0; index < std::min<qsizetype>(text.size(), std::ssize(states)); ++index) {
        const int digit = text[index].unicode() - u'0';
        if (digit < int(Unchecked) || digit > int(Grayed))
            return false;
        states[std::size_t(index)] = TqvCheckBoxState(digit);
    }
    return true;
}

bool Read(const Variant& value, const IqvCaptionSource& items, Format format, TqvCheckStates& states) {
    const bool is_text = value.IsText() || value.IsNull();
    switch (format) {
        case Format::Captions: return is_text && ReadCaptions(value.ToString(), items, states);
        case Format::Indices: return is_text && ReadIndices(value.ToString(), states);
        case Format::Integer: return ReadBits(value, states);
        case Format::StatesString: return is_text && ReadDigits(value.ToString(), states);
        case Format::Custom: break;
    }
    return false;
}

}  // namespace

Variant CheckStatesToEditValue(const TqvCheckStates& states, const IqvCaptionSource& items, Format format) {
    switch (format) {
        case Format::Captions: return WriteCaptions(states, items);
        case Format::Indices: return WriteParts(states, u",", [](int index) { return QString::number(index); });
        case Format::Integer: return WriteBits(states);
        case Format::StatesString: return WriteDigits(states);
        case Format::Custom: break;
    }
    return Variant::Null();
}

bool EditValueToCheckStates(const Variant& value, const IqvCaptionSource& items, Format format,
                            TqvCheckStates& states) {
    states.assign(std::size_t(items.GetCount()), Unchecked);
    const bool is_well_formed = Read(value, items, format, states);
    if (!is_well_formed)
        std::ranges::fill(states, Unchecked);
    return is_well_formed;
}

}  // namespace kwv

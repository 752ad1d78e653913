#include "library/data/dates/date_layout.h"

#include <numeric>

namespace kwv {

using Item = DatePatternItem;

bool TqvDateTimeFormatInfo::Has(Item::Kinds kind) const { return std::ranges::count(Items, kind, &Item::Kind) > 0; }

namespace {

// A sign that the process formats don't have there has to stand for itself.
Item WithOwnSeparator(const Item& item, const TFormatSettings& formats) {
    const auto separator = item.Kind == Item::DateSeparator   ? &TFormatSettings::DateSeparator
                           : item.Kind == Item::TimeSeparator ? &TFormatSettings::TimeSeparator
                                                              : nullptr;
    if (!separator || formats.*separator == FormatSettings().*separator)
        return item;
    return {.Kind = Item::Literal, .Text = QString(formats.*separator)};
}

}  // namespace

TqvDateTimeFormatInfo ParseDateTimeFormat(const QString& format, const TFormatSettings& formats) {
    TqvDateTimeFormatInfo layout;
    std::vector<Item>& items = layout.Items;
    for (const Item& scanned : ScanDatePattern(format, formats)) {
        const Item item = WithOwnSeparator(scanned, formats);
        if (item.Kind == Item::Era)  // nobody can type the names of eras
            return {};
        const bool is_separator = item.Kind == Item::DateSeparator || item.Kind == Item::TimeSeparator;
        if (item.Kind == Item::Literal && !items.empty() && items.back().Kind == Item::Literal)
            items.back().Text += item.Text;
        else if (item.Kind == Item::Literal || is_separator || !layout.Has(item.Kind))
            items.push_back(item);
    }
    if (layout.Has(Item::Hour))
        layout.TwelveHours = layout.Has(Item::AmPm);
    else
        std::erase_if(items, [](const Item& item) { return item.Kind == Item::AmPm; });
    return layout;
}

AmPmStyle AmPmStyleOf(const Item& item) {
    const QString text = item.Text.toUpper();
    return text == u"A/P" ? AmPmStyle::Letters : text == u"AM/PM" ? AmPmStyle::Pairs : AmPmStyle::OfLocale;
}

int FormatItemDisplayLength(const Item& item) {
    switch (item.Kind) {
        case Item::Literal:
        case Item::Year: return item.Length();
        case Item::Month:
        case Item::Day: return item.Length() > 2 ? 3 : 2;
        case Item::Hour:
        case Item::Minute:
        case Item::Second: return 2;
        case Item::DateSeparator:
        case Item::TimeSeparator: return 1;
        case Item::AmPm: {
            const TFormatSettings& formats = FormatSettings();
            const auto words = std::max(formats.TimeAMString.size(), formats.TimePMString.size());
            const int lengths[] = {1, 2, int(words)};
            return lengths[int(AmPmStyleOf(item))];
        }
        case Item::Millisecond:
        case Item::Era: return 0;
    }
    return 0;
}

int GetFormatDisplayLength(const TqvDateTimeFormatInfo& layout) {
    const auto add = [](int length, const Item& item) { return length + FormatItemDisplayLength(item); };
    return std::accumulate(layout.Items.begin(), layout.Items.end(), 0, add);
}

std::optional<DateLayoutPlace> FindFormatItemAt(const TqvDateTimeFormatInfo& layout, int position) {
    int start = 1;
    for (const Item& item : layout.Items) {
        const int length = FormatItemDisplayLength(item);
        if (position > 0 && position < start + length)
            return DateLayoutPlace{item, start, length};
        start += length;
    }
    return std::nullopt;
}

}  // namespace kwv

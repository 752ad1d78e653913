#include "library/foundation/look/extended_style_painters.h"

#include "platform/base/errors.h"
#include "platform/drawing/visual_style.h"

namespace kwv {

void TqvExtendedStylePainters::Register(const QString& name, const TqvCustomLookAndFeelPainter& painter) {
    entries_.push_back({name, &painter});
    VisualStyleChanged().Tell();  // every look-and-feel hears of this, and has its controls ask for their painter
}

void TqvExtendedStylePainters::Unregister(const QString& name) {
    const int index = IndexOfName(name);
    if (index < 0)
        return;
    entries_.erase(entries_.begin() + index);
    VisualStyleChanged().Tell();
}

const TqvExtendedStylePainters::Entry& TqvExtendedStylePainters::GetItem(int index) const {
    CheckListIndex(index, Count());
    return entries_[std::size_t(index)];
}

int TqvExtendedStylePainters::IndexOfName(const QString& name) const {
    const auto has_name = [&](const Entry& entry) { return entry.Name.compare(name, Qt::CaseInsensitive) == 0; };
    const auto found = std::ranges::find_if(entries_, has_name);
    return found == entries_.end() ? -1 : int(found - entries_.begin());
}

const TqvCustomLookAndFeelPainter* TqvExtendedStylePainters::FindPainter(const QString& name) const {
    const int index = name.isEmpty() ? -1 : IndexOfName(name);
    return index < 0 ? nullptr : GetItem(index).Painter;
}

TqvExtendedStylePainters& ExtendedStylePainterList() {
    static TqvExtendedStylePainters painters;
    return painters;
}

}  // namespace kwv

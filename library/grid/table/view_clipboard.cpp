// Copying the records of a table view as text: a line for each row, tabs between the cells. Nothing is quoted, so
// breaks and tabs within a text are copied as blanks.
#include "library/grid/columns/column.h"
#include "library/grid/data/record.h"
#include "library/grid/data/view_data.h"
#include "library/grid/options/options_behavior.h"
#include "library/grid/options/options_selection.h"
#include "library/grid/options/preview.h"
#include "library/grid/table/table_view.h"
#include "platform/windows/dialogs.h"

#include <span>

namespace kwv {

namespace {

// What the clipboard would make of CR LF, in a second copy of a text that may be very long. Readers get CR LF.
constexpr QStringView LineBreak = u"\n";

using ItemLinks = std::span<const WeakLink<TqvCustomGridTableItem>>;

void AppendCell(QString& text, QString cell) {
    const qsizetype start = text.size();
    text += cell.replace(u"\r\n"_s, u" "_s);
    std::replace_if(
        text.begin() + start, text.end(),
        [](QChar letter) { return letter == u'\n' || letter == u'\r' || letter == u'\t'; }, QChar(u' '));
}

// The handlers that make the texts may take items away, whose cells then stay empty.
template <class TextOf>
void AppendLine(QString& text, ItemLinks items, const TextOf& text_of) {
    for (const auto& item : items) {
        if (&item != items.data())
            text += u'\t';
        if (item && item->Index() >= 0)
            AppendCell(text, text_of(*item));
    }
    text += LineBreak;
}

// They may also delete records, whose rows then show none. A group of dates has a text of its own, such as the year.
void AppendRow(QString& text, ItemLinks items, const TqvCustomGridTableView& view, int row) {
    const TqvCustomDataController& data = view.DataController();
    AppendLine(text, items, [&](const TqvCustomGridTableItem& item) {
        const TqvRowInfo info = data.GetRowInfo(row);
        if (info.RecordIndex < 0)
            return QString();
        const bool is_group = info.Level < data.GetGroupedItemCount() && view.ViewData().IsRowIndexInRange(row);
        return is_group ? view.ViewData().GetRecord(row).DisplayText(item.Index())
                        : data.GetRowDisplayText(info, item.Index());
    });
}

}  // namespace

// While no row is selected the focused one is meant, as it is when records are deleted. Without one the clipboard keeps
// what it has.
void TqvCustomGridTableView::CopyRecordsToClipboard(CopiedRows rows) {
    using Rows = TqvCustomDataController::Rows;
    TqvCustomDataController& data = DataController();
    const bool means_focused = rows == CopiedRows::Selected && data.GetSelectedCount() == 0;
    if (means_focused && data.GetFocusedRowIndex() < 0)
        return;
    const auto links = GridItemList::LinksTo(CollectCopyItems(means_focused ? CopiedRows::All : rows));
    const ItemLinks items = links, one_item = items.first(items.empty() ? 0 : 1);

    QString text;
    if (OptionsBehavior().CopyCaptionsToClipboard())
        AppendLine(text, items, [](const TqvCustomGridTableItem& item) { return item.GetFilterCaption(); });
    const auto append = [&](int row, const TqvRowInfo& info) {
        if (info.RecordIndex >= 0)
            AppendRow(text, info.Level < data.GetGroupedItemCount() ? one_item : items, *this, row);
    };
    if (means_focused) {
        const Updating update(data);
        append(data.GetFocusedRowIndex(), data.GetRowInfo(data.GetFocusedRowIndex()));
    } else {
        data.ForEachRow(rows == CopiedRows::All ? Rows::All : Rows::Selected, append);
    }
    text.chop(LineBreak.size());
    if (!IsReleased())
        SetClipboardText(text);
}

GridItemList::Items TqvGridTableView::CollectCopyItems(CopiedRows rows) const {
    GridItemList::Items items = TqvCustomGridTableView::CollectCopyItems(rows);
    if (rows == CopiedRows::Selected && OptionsSelection().CellMultiSelect())
        std::erase_if(items,
                      [](TqvCustomGridTableItem* item) { return !static_cast<TqvGridColumn*>(item)->Selected(); });
    if (OptionsBehavior().CopyPreviewToClipboard() && Preview().Active())
        items.push_back(Preview().Column());
    return items;
}

}  // namespace kwv

// The incremental search of a table view: typing moves the focus to the next record whose text begins so.
#include "library/data/controller/incremental_search.h"
#include "library/foundation/controls/input.h"
#include "library/grid/data/record.h"
#include "library/grid/options/options_behavior.h"
#include "library/grid/options/options_selection.h"
#include "library/grid/table/custom_table_controller.h"
#include "library/grid/table/custom_table_view.h"
#include "platform/windows/keys.h"

namespace kwv {

namespace {

QString WithoutLastCharacter(const QString& text) {
    return text.chopped(text.size() > 1 && text.back().isLowSurrogate() ? 2 : 1);
}

}  // namespace

bool TqvCustomGridTableController::IsIncSearching() const { return DataController().Search().IsSearching(); }

QString TqvCustomGridTableController::IncSearchText() const { return DataController().Search().GetSearchText(); }

TqvCustomGridTableItem* TqvCustomGridTableController::IncSearchingItem() const {
    const int index = DataController().Search().GetItemIndex();
    return index >= 0 && index < GridView().ItemCount() ? &GridView().Item(index) : nullptr;
}

TqvCustomGridTableItem* TqvCustomGridTableController::GetIncSearchItem() const {
    const TqvCustomGridTableView& view = GridView();
    if (view.OptionsSelection().CellSelect())
        return FocusedItem();
    if (TqvCustomGridTableItem* const chosen = view.OptionsBehavior().IncSearchItem())
        return chosen;
    return view.VisibleItemCount() > 0 ? &view.VisibleItem(0) : nullptr;
}

void TqvCustomGridTableController::SetIncSearchText(const QString& text) {
    const TqvCustomGridTableItem* const item = IsIncSearching() ? IncSearchingItem() : GetIncSearchItem();
    if (text.isEmpty())
        CancelIncSearch();
    else if (item && text != IncSearchText())
        DataController().Search().Locate(item->Index(), text);
}

void TqvCustomGridTableController::CancelIncSearch() { DataController().Search().StopSearch(); }

void TqvCustomGridTableController::ProcessIncSearchKey(int& key, ShiftState shift) {
    if (key == VK_BACK)
        SetIncSearchText(WithoutLastCharacter(IncSearchText()));
    else if (key == VK_ESCAPE)
        CancelIncSearch();
    else if ((key == VK_UP || key == VK_DOWN) && shift == Shift::Ctrl)
        DataController().Search().LocateNext(key == VK_DOWN);
    else
        return;
    key = 0;
}

// Backspace has done its work as a key.
bool TqvCustomGridTableController::TypeIntoSearch(QChar character) {
    const TqvCustomGridTableItem* const item = GetIncSearchItem();
    const TqvCustomGridRecord* const record = FocusedRecord();
    if (!IsPrintableOrBackspace(character) || !item || !item->CanIncSearch() || DataController().IsEditing() ||
        (record && record->IsSpecial()))
        return false;
    if (IsPrintableChar(character))
        SetIncSearchText(IncSearchText() + character);
    return true;
}

}  // namespace kwv

// A copy of a view on which a person tries an arrangement out, and what the view takes over from it afterwards. Each
// item of the copy knows its original as the Data of its binding.
#include "library/grid/data/item_data_binding.h"
#include "library/grid/options/options_data.h"
#include "library/grid/options/options_selection.h"
#include "library/grid/options/options_view.h"
#include "library/grid/table/table_view.h"
#include "library/grid/view/grid_controller.h"

namespace kwv {

namespace {

// What the application has attached to the item stays.
void TakeOver(TqvCustomGridTableItem& item, const TqvCustomGridTableItem& copy) {
    const std::intptr_t tag = item.Tag();
    const WeakLink<TPersistent> data = item.DataBinding().Data();
    item.Assign(copy);
    item.SetTag(tag);
    if (item.GridView())
        item.DataBinding().SetData(data.Get());
    item.SetIndex(copy.Index());
}

}  // namespace

void TqvCustomGridView::ShowLayoutCustomization() { Controller().SetCustomization(true); }

void TqvCustomGridTableView::PrepareLayoutCopy(TqvCustomGridView& copy) {
    auto& table = dynamic_cast<TqvCustomGridTableView&>(copy);
    const Updating update(table);
    table.OptionsData().SetAppending(true);
    table.OptionsData().SetDeleting(true);
    table.OptionsData().SetEditing(true);
    table.OptionsData().SetInserting(true);
    table.OptionsSelection().SetMultiSelect(true);
    table.OptionsView().SetNavigator(true);
    for (int index = 0; index < std::min(ItemCount(), table.ItemCount()); ++index)
        table.Item(index).DataBinding().SetData(&Item(index));
}

void TqvCustomGridTableView::CopyLayoutFrom(const TqvCustomGridView& copy) {
    const auto& table = dynamic_cast<const TqvCustomGridTableView&>(copy);
    const Updating update(*this);
    AssigningItems([&] {
        for (const auto& copied : GridItemList::LinksTo(table.Items())) {
            auto* const item = copied ? dynamic_cast<TqvCustomGridTableItem*>(copied->DataBinding().Data()) : nullptr;
            if (IndexOfItem(item) >= 0)
                TakeOver(*item, *copied);
        }
    });
}

void TqvGridTableView::PrepareLayoutCopy(TqvCustomGridView& copy) {
    dynamic_cast<TqvGridTableView&>(copy).is_layout_copy_ = true;
    TqvCustomGridTableView::PrepareLayoutCopy(copy);
    copy.Changed(TqvViewChangeKind::Layout);
}

void TqvGridTableView::CopyLayoutFrom(const TqvCustomGridView& copy) {
    const TqvGridTableOptionsView& options = dynamic_cast<const TqvGridTableView&>(copy).OptionsView();
    const Updating update(*this);
    TqvCustomGridTableView::CopyLayoutFrom(copy);
    OptionsView().SetDataRowHeight(options.DataRowHeight());
    OptionsView().SetFooter(options.Footer());
    OptionsView().SetGroupByBox(options.GroupByBox());
    OptionsView().SetGroupFooters(options.GroupFooters());
    OptionsView().SetGroupRowHeight(options.GroupRowHeight());
}

QString TqvGridTableView::GetLayoutCustomizationCaption() const { return u"Columns customization"_tr; }

}  // namespace kwv

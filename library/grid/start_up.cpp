#include "library/grid/start_up.h"

#include "library/grid/columns/column.h"
#include "library/grid/control/grid_control.h"
#include "library/grid/data/item_data_binding.h"
#include "library/grid/details/view_repository.h"
#include "library/grid/styles/table_view_styles.h"
#include "library/grid/table/table_view.h"
#include "library/grid/view/grid_cursors.h"
#include "library/grid/view/grid_strings.h"
#include "library/grid/view/registered_views.h"
#include "platform/objects/class_info.h"

namespace kwv {
namespace {

QString Product() { return u"MorvantTarsilGrid"_s; }

constexpr const ClassInfo& (*InForms[])() = {TqvGridControl::Info,         TqvGridLevel::Info,
                                             TqvGridViewRepository::Info,  TqvGridColumn::Info,
                                             TqvGridItemDataBinding::Info, TqvGridTableViewStyleSheet::Info};

}  // namespace

std::span<const StartStep> LibraryGridStartUp() {
    static constexpr StartStep Steps[] = {
        {"cursors of the grid", RegisterGridCursors},
        {"texts of the grid", [] { GetResourceStringsRepository().RegisterProduct(Product(), GridStrings); },
         [] { GetResourceStringsRepository().UnregisterProduct(Product()); }},
        {"the table view",
         [] { GetGridRegisteredViews().Register(TqvGridTableView::Info(), [] { return u"Table"_tr; }); },
         [] { GetGridRegisteredViews().Unregister(TqvGridTableView::Info()); }},
        {"grids in forms",
         [] {
             for (const auto info : InForms)
                 RegisterClass(info());
         },
         [] {
             for (const auto info : InForms)
                 UnregisterClass(info());
         }},
    };
    return Steps;
}

}  // namespace kwv

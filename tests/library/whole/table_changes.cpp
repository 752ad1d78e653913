#include "tests/library/whole/table_changes.h"

#include "library/data/controller/filtering/data_filter.h"
#include "library/grid/columns/column.h"
#include "library/grid/data/grid_data_controller.h"
#include "library/grid/data/item_data_binding.h"
#include "library/grid/data/view_data.h"
#include "library/grid/options/item_options.h"
#include "library/grid/options/options_behavior.h"
#include "library/grid/options/options_customize.h"
#include "library/grid/options/options_selection.h"
#include "library/grid/options/options_view.h"
#include "library/grid/options/preview.h"
#include "library/grid/table/table_controller.h"
#include "platform/objects/class_info.h"

namespace kwv {

namespace {

void ChangeOption(Walk& walk, TPersistent& options) {
    const std::vector<const PropertyInfo*> all = options.Class().Properties();
    const PropertyInfo& option = *all[std::size_t(walk.Below(int(all.size())))];
    if (option.Kind == PropertyKind::Boolean)
        option.Set(options, !option.Get(options).ToBool());
    else if (option.Kind == PropertyKind::Enumeration)
        option.Set(options, walk.Below(int(option.Names.size())));
    else if (option.Kind == PropertyKind::Integer)
        option.Set(options, walk.Below(3) * 15);
}

void ChangeColumn(Walk& walk, TqvGridTableView& view, TqvGridColumn& column) {
    switch (walk.Below(8)) {
        case 0: return column.SetVisible(!column.Visible());
        case 1: return column.SetWidth(walk.Below(150));
        case 2: return column.SetIndex(walk.Below(view.ColumnCount()));
        case 3: return column.SetSortOrder(TqvDataSortOrder(walk.Below(3)));
        case 4: return column.SetCaption(u"long "_s.repeated(walk.Below(6)));
        case 5: return column.ApplyBestFit();
        case 6: return Release(view.ColumnCount() > 2 ? &column : nullptr);
        default: return ChangeOption(walk, column.Options());
    }
}

void Scroll(Walk& walk, TqvGridTableView& view) {
    TqvGridTableController& controller = view.Controller();
    switch (walk.Below(4)) {
        case 0: return controller.SetLeftPos(walk.Below(200));
        case 1: return controller.SetTopRowIndex(walk.Below(std::max(view.ViewData().RecordCount(), 1)));
        case 2: return controller.ScrollRecords(walk.Below(2) ? Way::Forward : Way::Backward, 1);
        default: return controller.SetFocusedRowIndex(walk.Below(view.ViewData().RecordCount() + 1) - 1);
    }
}

void ChangeData(Walk& walk, TqvGridTableView& view, TqvGridColumn& column) {
    TqvGridDataController& data = view.DataController();
    if (walk.Below(2) == 0)
        return data.SetRecordCount(std::max(data.RecordCount() + walk.Below(3) - 1, 0));
    data.Filter().ClearConditions();
    data.Filter().AddCondition(nullptr, &column, TqvFilterOperatorKind::Less, 2 + walk.Below(4), u"few"_s);
    data.Filter().SetActive(walk.Below(2) == 0);
}

}  // namespace

void ChangeTable(Walk& walk, TqvGridTableView& view) {
    ++walk.Changes;
    if (view.ColumnCount() < 4) {
        view.CreateColumn().DataBinding().SetValueTypeClass(&TqvIntegerValueType);
        return;
    }
    TqvGridColumn& column = view.Column(walk.Below(view.ColumnCount()));
    switch (walk.Below(12)) {
        case 0:
        case 1: return ChangeColumn(walk, view, column);
        case 2: return column.SetGroupIndex(walk.Below(3) - 1);
        case 3: return view.Controller().UngroupAllColumns();
        case 4: return view.ViewData().ExpandAll(Recurse(walk.Below(2)));
        case 5: return view.ViewData().CollapseAll(Recurse(walk.Below(2)));
        case 6:
        case 7: return Scroll(walk, view);
        case 8: return ChangeData(walk, view, column);
        case 9: return ChangeOption(walk, view.OptionsBehavior());
        case 10: return ChangeOption(walk, view.OptionsSelection());
        default: return ChangeOption(walk, view.OptionsView());
    }
}

}  // namespace kwv

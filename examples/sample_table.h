// A small table for the examples that are about something else.
#pragma once

#include "library/grid/columns/column.h"
#include "library/grid/control/grid_control.h"
#include "library/grid/data/item_data_binding.h"
#include "library/grid/options/options_view.h"
#include "library/grid/table/table_view.h"

inline kwv::TqvGridTableView& AddSampleTable(kwv::TWinControl& parent) {
    auto* const grid = kwv::Create<kwv::TqvGridControl>(&parent);
    grid->SetParent(&parent);
    grid->SetAlign(kwv::Align::Client);
    auto& view = grid->CreateView<kwv::TqvGridTableView>();
    grid->Levels().Add().SetGridView(&view);

    view.OptionsView().SetColumnAutoWidth(true);
    view.CreateColumn().SetCaption("Instrument");
    view.CreateColumn().SetCaption("Rating");
    view.Column(0).DataBinding().SetValueTypeClass(&kwv::TqvWideStringValueType);
    view.Column(1).DataBinding().SetValueTypeClass(&kwv::TqvIntegerValueType);

    for (const auto& [name, rating] : {std::pair{"Function generator", 5},
                                       {"Frequency counter", 3},
                                       {"Power amplifier", 4},
                                       {"Serial adapter", 1}}) {
        const int record = view.DataController().AppendNewRecord();
        view.DataController().SetValue(record, 0, QString(name));
        view.DataController().SetValue(record, 1, rating);
    }
    return view;
}

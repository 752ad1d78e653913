// The handlers of filtering and of date ranges, most of which run while a popup opens or is open.
#include "library/grid/options/date_time_handling.h"
#include "platform/windows/desk.h"
#include "tests/library/grid/filter/filtered_grid.h"
#include "tests/library/grid/misbehaving_handlers.h"

namespace kwv {
namespace {

class GridFilterHandlers : public MisbehavingHandlers<FilteredGrid> {
protected:
    // The last column holds days, and its popup has an entry of the application's.
    void Prepare() {
        qty->DataBinding().SetValueTypeClass(&TqvDateTimeValueType);
        for (int record = 0; record < 5; ++record)
            Data().SetValue(record, qty->Index(), DateValue{46000.0 + record % 3});
        view->DateTimeHandling().SetFilters(TqvGridDateTimeFilter::Years);
        Filter().OnGetValueList = [](auto&, int, TqvFilterValueList& list) {
            list.AddEntry(FilterValueKind::User, 0, u"Own"_s);
        };
    }

    void OpenLast() { Open(*qty); }
    void ChooseIfOpen(const char* text) {
        if (Popup().IsOpen() && Popup().EntryTexts().contains(text))
            Choose(text);
    }
    void OpenBuilder() {
        TTimer closer;
        closer.SetInterval(1);
        closer.SetOnTimer([&](TPersistent&) {
            if (TCustomForm* const dialog = Desk::Get().ActiveForm(); dialog && dialog != form.get())
                dialog->Result = mrCancel;
        });
        view->Filtering().ShowFilterDialog();
    }
};

#define VISIT(event) visit(#event, event)

TEST_P(GridFilterHandlers, MayDoSoInEveryEvent) {
    const auto for_each_event = [this](const auto& visit) {
        VISIT(Filter().OnGetValueList);
        VISIT(qty->OnGetDataText);
        VISIT(qty->OnGetFilterValues);
        VISIT(qty->OnGetFilterDisplayText);
        VISIT(qty->OnUserFiltering);
        VISIT(qty->OnInitFilteringDateRanges);
        VISIT(qty->OnInitGroupingDateRanges);
        VISIT(view->OnInitFilteringDateRanges);
        VISIT(view->OnInitGroupingDateRanges);
        VISIT(view->OnFilterDialogShow);
        VISIT(view->OnFilterCustomization);
        VISIT(view->OnFilterControlDialogShow);
    };
    TryEachEvent([this] { Prepare(); }, for_each_event,
                 {
                     [&] { OpenLast(); },
                     [&] { ChooseIfOpen("Own"); },
                     [&] { view->DateTimeHandling().SetGrouping(TqvGridDateTimeGrouping::ByYear); },
                     [&] { view->Column(view->ColumnCount() - 1).SetGroupIndex(0); },
                     [&] { OpenBuilder(); },
                 });
}

TEST_P(GridFilterHandlers, MayDoSoWhileATickIsApplied) {
    const auto for_each_event = [this](const auto& visit) {
        VISIT(qty->OnGetFilterDisplayText);
        VISIT(Filter().OnChanged);
        VISIT(Data().OnDataChanged);
        VISIT(grid->OnLayoutChanged);
        VISIT(view->OnCustomDrawPartBackground);
    };
    const auto prepare = [this] {
        Prepare();
        OpenLast();
    };
    TryEachEvent(prepare, for_each_event, {[&] { ChooseIfOpen("2025"); }, [&] { ChooseIfOpen("(All)"); }});
}

INSTANTIATE_TEST_SUITE_P(, GridFilterHandlers, AllMisdeeds(), NameOfMisdeed);

}  // namespace
}  // namespace kwv

// Writes the states of a small table into a folder, for the fuzzer to begin with.
#include "library/data/controller/summaries/data_summary.h"
#include "library/grid/columns/column_summary.h"
#include "library/grid/filter/filtering_options.h"
#include "library/grid/filter/recent_filters.h"
#include "library/grid/options/options_view.h"
#include "platform/system/settings_store.h"
#include "tests/fuzz/grid_state_sample.h"

#include <QDir>

using namespace kwv;

int main(int count, char** arguments) {
    const QDir folder(QString::fromLocal8Bit(count > 1 ? arguments[1] : "seeds"));
    if (!folder.mkpath(QStringLiteral(".")))
        return 1;
    StartForGridState();
    const GridStateSample sample;
    TqvGridTableView& view = sample.View;
    const auto store_as = [&](const QString& name) {
        TIniStore store(folder.filePath(name));
        view.StoreTo(store);
    };
    store_as(u"plain"_s);

    TqvGridColumn &city = view.Column(0), &qty = view.Column(1);
    view.CreateColumn().SetName(u"Extra"_s);
    view.OptionsView().SetFooter(true);
    view.OptionsView().SetGroupFooters(TqvGridGroupFootersMode::AlwaysVisible);
    city.ChangeGroupIndex(0);
    qty.SetSortOrder(TqvDataSortOrder::Descending);
    qty.Summary().SetFooterKind(TqvSummaryKind::Sum);
    qty.Summary().SetGroupKind(TqvSummaryKind::Average);
    qty.Summary().SetGroupFormat(u"#,##0.0"_s);
    TqvDataSummaryGroups& groups = view.DataController().Summary().SummaryGroups();
    groups.Add();
    groups[0].SummaryItems().AddItemFor(&qty, TqvSummaryPosition::Footer, TqvSummaryKind::Max);
    groups[0].Links().Add();
    groups[0].Links()[0].SetLinkedItem(&city);
    TqvDataFilterCriteria& filter = view.DataController().Filter();
    filter.AddCondition(nullptr, &qty, TqvFilterOperatorKind::Greater, 6, u"6"_s);
    filter.SetActive(true);
    view.Filtering().MRUItems().AddItem(filter);
    store_as(u"by_names"_s);

    view.StoringName = u"Table"_s;
    store_as(u"by_ids"_s);
    return 0;
}

#include "benchmarks/grid/restoring.h"

#include "benchmarks/grid/tables.h"
#include "benchmarks/support/figures.h"
#include "library/data/controller/filtering/data_filter.h"
#include "library/grid/columns/column.h"
#include "platform/base/scope.h"
#include "platform/system/settings_store.h"

#include <QTemporaryDir>

namespace kwv {

// The yardstick is the same controller while it reports to nobody, and then a page in another window.
void MeasureRestoring(TqvGridTableView& many, TqvGridTableView& few) {
    OurWindow ours(many), plain(few);
    TqvGridDataController& data = many.DataController();
    const InScope named(many.StoringName, u"Table"_s);
    const QTemporaryDir folder;
    TIniStore store(folder.filePath(u"state.ini"_s));

    many.StoreTo(store, u"Plain"_s);
    {
        const Updating update(many);
        many.Column(NumberItem).SetSortOrder(TqvDataSortOrder::Descending);
        many.Column(GroupItem).SetGroupIndex(0);
        data.Filter().AddCondition(nullptr, &many.Column(GroupItem), TqvFilterOperatorKind::Less, GroupCount / 2, {});
        data.Filter().SetActive(true);
    }
    many.StoreTo(store, u"Arranged"_s);
    const int rows = data.RowCount();
    const auto restore = [&](const QString& path) {
        many.RestoreFrom(store, path);
        Settle();
    };

    std::vector<double> ratios;
    for (int run = 0; run < 7; ++run) {
        const auto report = std::exchange(data.OnUpdateControl, nullptr);
        const double alone = SecondsOf([&] { data.Refresh(); }) + SecondsOf([&] { plain.PageDown(); });
        data.OnUpdateControl = report;
        restore(u"Plain"_s);
        Check(data.RowCount() == ManyRecords, "the plain state didn't come back");
        ratios.push_back(SecondsOf([&] { restore(u"Arranged"_s); }) / alone);
        Check(data.RowCount() == rows && rows > 0 && rows < GroupCount, "the arranged state didn't come back");
    }
    Figure("restoring a state, to one Refresh and one page", Median(ratios), AtMost(1.3));
    restore(u"Plain"_s);
}

}  // namespace kwv

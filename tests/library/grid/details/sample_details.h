// The sample as a master. Below it stands the level "&Orders", whose view has two columns, no group-by box and rows of
// 20. Li has three orders.
#pragma once

#include "library/grid/details/level_options.h"
#include "library/grid/details/level_tab_control.h"
#include "library/grid/details/master/grid_details.h"
#include "library/grid/details/master/master_row.h"
#include "library/grid/details/master/master_row_view_info.h"
#include "library/grid/layout/table_view_info.h"
#include "platform/base/clock.h"
#include "tests/library/grid/sample_grid.h"

namespace kwv {

class SampleDetails : public SampleGrid {
protected:
    enum Person { Li, An, Bo, Cy, Di };

    SampleDetails() {
        Clock::Hold(Clock::Now());
        AddOrders();
    }
    ~SampleDetails() override { Clock::Release(); }

    void AddOrders() {
        orders = &AddLevel(*view->Level(), u"&Orders"_s);
        Fill(Detail(Li), 3);
    }

    TqvGridTableView& AddLevel(TqvGridLevel& parent, const QString& caption) {
        auto& added = grid->CreateView<TqvGridTableView>();
        TqvGridLevel& level = parent.Add();
        level.SetCaption(caption);
        level.SetGridView(&added);
        SetUpDetail(added);
        return added;
    }

    static void SetUpDetail(TqvGridTableView& detail) {
        const Updating update(detail);
        detail.OptionsView().SetGroupByBox(false);
        detail.OptionsView().SetDataRowHeight(20);
        for (const QString& caption : {u"Item"_s, u"Count"_s}) {
            TqvGridColumn& column = detail.CreateColumn();
            column.SetCaption(caption);
            column.SetWidth(80);
        }
        detail.Column(1).DataBinding().SetValueTypeClass(&TqvIntegerValueType);
    }

    // The records are "a" 9, "b" 8, "c" 7 and so on.
    static void Fill(TqvGridTableView& detail, int count) {
        const Updating update(detail);
        detail.DataController().SetRecordCount(count);
        for (int record = 0; record < count; ++record) {
            detail.DataController().SetValue(record, detail.FindItemByID(0)->Index(),
                                             QString(QChar(u'a' + record % 26)));
            detail.DataController().SetValue(record, detail.FindItemByID(1)->Index(), 9 - record);
        }
    }

    static TqvGridTableView& DetailOf(TqvGridTableView& master, int record, int index = 0) {
        return dynamic_cast<TqvGridTableView&>(*master.Details().View(record, index));
    }
    TqvGridTableView& Detail(int record, int index = 0) const { return DetailOf(*view, record, index); }
    void Expand(int record) {
        view->Details().Expand(record, Recurse::No);
        Settle();
    }

    TqvGridMasterDataRowViewInfo& RowLayout(int row) const {
        return dynamic_cast<TqvGridMasterDataRowViewInfo&>(*view->ViewData().GetRecord(row).ViewInfo());
    }
    TqvGridDetailsSiteViewInfo& DetailsSite(int row) const { return *RowLayout(row).DetailsSiteViewInfo(); }

    // The first item of each row: "abc".
    static std::string RowsOf(TqvGridTableView& detail) {
        QString texts;
        for (int row = 0; row < detail.ViewData().RecordCount(); ++row)
            texts += detail.ViewData().GetRecord(row).DisplayText(detail.FindItemByID(0)->Index());
        return texts.toStdString();
    }

    // The focused rows from the top view down to the one that has the keys: "Li b".
    std::string Focus() const {
        QStringList path;
        for (auto* each = dynamic_cast<TqvGridTableView*>(grid->FocusedView()); each;
             each = dynamic_cast<TqvGridTableView*>(each->MasterGridView())) {
            const TqvCustomGridRecord* const record = each->Controller().FocusedRecord();
            path.prepend(!record ? u"-"_s : record->IsSpecial() ? u"*"_s : record->DisplayText(0));
        }
        const bool has_keys = grid->FocusedView() && grid->FocusedView()->Site().HoldsFocus();
        return path.join(u' ').toStdString() + (has_keys ? "" : " without the keys");
    }
    Log FocusAfterEach(const char* key, int count) {
        Log stops;
        for (; count > 0; --count) {
            hand.Key(QString::fromLatin1(key));
            stops.push_back(Focus());
        }
        return stops;
    }

    static TPoint MiddleOfTab(TqvGridLevelTabControl& tabs, int index) {
        const TRect tab = tabs.Tabs()[index].GetShownRect();
        return tabs.ClientToScreen({(tab.Left + tab.Right) / 2, (tab.Top + tab.Bottom) / 2});
    }

    TqvGridTableView* orders = nullptr;
};

}  // namespace kwv

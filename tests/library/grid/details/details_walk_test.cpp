// A random walk through three levels. Details keep their measures, their windows and their pictures from one layout to
// the next, and catch up late; whatever has happened, the grid must look as if all had been done anew.
#include "library/data/controller/filtering/data_filter.h"
#include "library/grid/details/synchronization.h"
#include "library/grid/navigator/navigator_interfaces.h"
#include "library/grid/options/special_row_options.h"
#include "platform/system/settings_store.h"
#include "tests/library/grid/details/sample_details.h"
#include "tests/library/grid/grid_walk.h"

#include <QPainter>
#include <QTemporaryDir>

namespace kwv {
namespace {

class DetailsWalk : public GridWalk<SampleDetails> {
protected:
    void Begin(int seed) {
        BeginWalk(seed);
        QFile::remove(StateFile());
        AddOrders();
        const Updating lock(*grid);
        FillTo(14);
        patterns_ = {view, orders, &AddLevel(*orders->Level(), u"&Parts"_s), &AddLevel(*view->Level(), u"&Notes"_s)};
        grid->LookAndFeel().SetKind(TqvLookAndFeelKind(Noted("look", Below(4))));
        for (TqvGridTableView* const pattern : patterns_) {
            pattern->StoringName = u"View"_s + pattern->Level()->GetDisplayCaption();
            pattern->DataController().OnDetailExpanded = [this](TqvCustomDataController& data, int record) {
                auto& master = static_cast<TqvGridTableView&>(*data.GetOwner());
                for (int index = 0; index < master.Details().Count(); ++index)
                    if (auto* const detail = static_cast<TqvGridTableView*>(master.Details().View(record, index));
                        detail && detail->DataController().RecordCount() == 0)
                        Fill(*detail, OneIn(6) ? 15 : Below(4));
            };
            TqvGridLevelOptions& options = pattern->Level()->Options();
            options.SetDetailTabsPosition(TqvGridDetailTabsPosition(Noted("tabs", Below(3))));
            options.SetDetailFrameWidth(Noted("frame", Below(3)));
            pattern->Level()->SetMaxDetailHeight(Noted("most", OneIn(5) ? 90 : 0));
            pattern->OptionsView().SetIndicator(Noted("indicator", OneIn(3)));
            pattern->OptionsView().SetNavigator(Noted("navigator", OneIn(4)));
            pattern->OptionsView().SetFooter(Noted("footer", OneIn(4)));
            pattern->OptionsView().SetGridLines(TqvGridLines(Noted("lines", Below(4))));
            pattern->OptionsView().SetColumnAutoWidth(Noted("auto width", OneIn(5)));
            pattern->NewItemRow().SetVisible(Noted("new-item row", OneIn(8)));
        }
    }

    static void Collect(TqvGridTableView& shown, std::vector<TqvGridTableView*>& views) {
        views.push_back(&shown);
        for (TControl* const child : shown.Site().Controls())
            if (const auto* const site = dynamic_cast<TqvGridSite*>(child); site && !site->IsParked())
                Collect(static_cast<TqvGridTableView&>(site->GridView()), views);
    }
    std::vector<TqvGridTableView*> ShownViews() const {
        std::vector<TqvGridTableView*> views;
        Collect(*view, views);
        return views;
    }

    static void Customize(TqvGridTableView& shown, TqvGridColumn& column) {
        shown.Controller().SetCustomization(true);
        SettleActive();  // else Qt may activate the form when it has long been closed
        column.SetVisible(!column.Visible());
        shown.Controller().SetCustomization(false);
        SettleActive();
    }

    static void ToggleFilter(TqvGridTableView& shown, const QString& least) {
        TqvDataFilterCriteria& filter = shown.DataController().Filter();
        if (!filter.IsBlank())
            return filter.ClearConditions();
        filter.AddCondition(nullptr, shown.FindItemByID(0), TqvFilterOperatorKind::Greater, least, least);
        filter.SetActive(true);
    }

    void ChangeLevel(TqvGridLevel& level, int how) {
        TqvGridLevelOptions& options = level.Parent()->Options();
        switch (how % 6) {
            case 0: return level.SetVisible(!level.Visible());
            case 1: return level.SetIndex(level.Index() == 0 ? 1 : 0);
            case 2: return options.SetTabsForEmptyDetails(!options.TabsForEmptyDetails());
            case 3: return options.SetDetailTabsPosition(TqvGridDetailTabsPosition(Below(3)));
            case 4: return level.SetMaxDetailHeight(level.MaxDetailHeight() == 0 ? 70 : 0);
            default: return grid->LookAndFeel().SetKind(TqvLookAndFeelKind(Below(4)));
        }
    }

    void TakeStep() {
        const std::vector<TqvGridTableView*> views = ShownViews();
        TqvGridTableView& chosen = *views[std::size_t(Noted("| view", OneIn(2) ? 0 : Below(int(views.size()))))];
        TqvGridTableController& controller = chosen.Controller();
        TqvGridColumn& column = chosen.Column(Noted("column", Below(chosen.ColumnCount())));
        const int row = Noted("row", std::max(controller.TopRowIndex(), 0) + Below(3)), any = Noted("with", Below(300));
        TqvCustomGridRecord* const record = chosen.ViewData().RecordAt(row);
        const int index = record && record->IsData() ? record->RecordIndex() : -1;
        const auto key = [&](std::initializer_list<const char*> keys) {
            hand.Key(QString::fromLatin1(keys.begin()[std::size_t(any) % keys.size()]));
        };
        TIniStore store(StateFile());
        switch (Noted("step", Below(26))) {
            case 0:
            case 1:
            case 2: return record ? record->ToggleExpanded() : void();
            case 3: return record ? record->ExpandRecord(Recurse::Yes) : void();
            case 4: return chosen.Details().SetActiveIndex(index, any % 2);
            case 5:
            case 6: return controller.ScrollRecords(any % 3 ? Way::Forward : Way::Backward, 1 + any % 4);
            case 7: return controller.SetLeftPos(any - 100);
            case 8:
            case 9:
            case 10: return key({"Down", "Down", "Up", "PgDown", "PgUp", "Alt+N", "Alt+O"});
            case 11: return controller.SetFocusedRowIndex(record ? row : -1);
            case 12: return column.SetWidth(20 + any);
            case 13: return column.SetSortOrder(TqvDataSortOrder(any % 3));
            case 14: return column.SetVisible(any % 3 != 0);
            case 15: return column.SetGroupIndex(any % 4 == 0 ? 0 : -1);
            case 16:
                return index >= 0 && any % 2 ? chosen.DataController().DeleteRecordAt(index)
                                             : void(chosen.DataController().AppendNewRecord());
            case 17: return grid->SetBounds(0, 0, 120 + any, 100 + Below(240));
            case 18: return patterns_[std::size_t(1 + any % 3)]->OptionsView().SetDataRowHeight(15 + any % 11);
            case 19: return chosen.NavigatorDataSource()->PerformAction(TqvNavigatorAction(any % 6));
            case 20: return Customize(chosen, column);
            case 21: return chosen.PatternGridView().StoreTo(store);
            case 22: return ToggleFilter(chosen, any % 2 ? u"a"_s : u"C"_s);
            case 23: return ChangeLevel(*patterns_[std::size_t(1 + Below(3))]->Level(), any);
            case 24: return key({"Ins"}), hand.Type(u"7"_s), key({"Return"}), key({"Down", "Up", "Esc"});
            default: return chosen.PatternGridView().RestoreFrom(store);
        }
    }

    // Measured, laid out and painted anew, each window on a colour that shows what it leaves out.
    static QImage PaintAnew(TWinControl& window, qreal scale) {
        QImage picture(QSize(window.Width(), window.Height()) * scale, QImage::Format_RGB32);
        if (picture.isNull())
            return picture;
        picture.setDevicePixelRatio(scale);
        picture.fill(Qt::magenta);
        {
            TCanvas canvas(picture);
            window.PaintTo(canvas, {}, {0, 0, window.Width(), window.Height()}, false);
        }
        QPainter painter(&picture);
        for (TControl* const child : window.Controls())
            if (auto* const inner = dynamic_cast<TWinControl*>(child); inner && inner->IsWindowVisible())
                painter.drawImage(inner->Left(), inner->Top(), PaintAnew(*inner, scale));
        painter.end();
        return picture;
    }

    // A scroll bar that has come and would go again in one layout stays, disabled, until the next.
    static bool HasKeptBar(const TqvGridTableView* shown) {
        const auto is_idle = [&](ScrollBarKind kind) {
            return shown->Site().IsScrollBarVisible(kind) && !shown->Site().ScrollBar(kind)->Enabled();
        };
        return is_idle(ScrollBarKind::Vertical) ||
               (is_idle(ScrollBarKind::Horizontal) && !shown->OptionsView().Navigator());
    }

    testing::AssertionResult AllWindowsAreFresh() {
        if (std::ranges::any_of(ShownViews(), HasKeptBar)) {
            view->PostSizeChange();
            Settle();
        }
        const QImage shown = grid->Picture().convertToFormat(QImage::Format_RGB32);
        for (TqvGridTableView* const each : ShownViews())
            if (!each->IsVisible() || each->Synchronizer().IsStale() ||
                each->Column(0).Width() != static_cast<TqvGridTableView&>(each->PatternGridView()).Column(0).Width())
                return testing::AssertionFailure() << "a detail is behind: " << trace;
        view->PostSizeChange();
        const QImage fresh = PaintAnew(*grid, shown.devicePixelRatio());
        if (shown == fresh)
            return testing::AssertionSuccess();
        SavePictures(shown, fresh);
        return testing::AssertionFailure() << trace;
    }

private:
    QString StateFile() const { return folder_.filePath(u"state.ini"_s); }

    std::vector<TqvGridTableView*> patterns_;
    QTemporaryDir folder_;
};

TEST_F(DetailsWalk, ThePictureIsAlwaysAFreshOne) {
    // 135 moves the focus twice in one update; 159 takes it from a detail whose master is out of view too.
    std::vector<int> seeds = {0, 1, 2, 3, 4, 135, 159};
    if (const auto chosen = Seeds(0); !chosen.empty())
        seeds.assign(chosen.begin(), chosen.end());
    for (const int seed : seeds) {
        Begin(seed);
        const std::string options = trace;
        for (int step = 0; step < 25; ++step) {
            trace = options;
            const bool is_locked = Noted("| locked", OneIn(8));
            if (is_locked)
                grid->BeginUpdate();
            for (int count = 1 + Below(3); count > 0; --count)
                TakeStep();
            if (is_locked)
                grid->EndUpdate();
            Settle();
            ASSERT_TRUE(AllWindowsAreFresh()) << "seed " << seed << ", step " << step;
            ASSERT_TRUE(grid->FocusedView()->Site().HoldsFocus()) << "seed " << seed << ", step " << step << trace;
        }
    }
}

}  // namespace
}  // namespace kwv

// The same records of 50 values, integers and texts in turn, in our table view and in Qt's, each in a window of
// 1400 × 900 with cells of 100 × 18.
#pragma once

#include "library/foundation/controls/scroll_bar.h"
#include "library/grid/table/table_view.h"
#include "platform/windows/form.h"

#include <QAbstractTableModel>
#include <QTableView>

namespace kwv {

constexpr int ManyRecords = 1'000'000, FewRecords = 1'000, ItemsOfRecord = 50;
// Hardly two records have the same number, or the same name. There are 100,000 groups.
constexpr int NumberItem = 0, NameItem = 1, GroupItem = 2, GroupCount = 100'000;

const QString& TextOf(int record, int item);

// Lets everything happen that waits, painting included.
void Settle();

// A view with its records, on no grid.
Owned<TqvGridTableView> MakeView(int record_count);

// Shows a view for as long as it lives.
class OurWindow {
public:
    explicit OurWindow(TqvGridTableView& view);
    ~OurWindow();
    OurWindow(const OurWindow&) = delete;
    OurWindow& operator=(const OurWindow&) = delete;

    // Each returns when the picture is on the surface.
    void Repaint();
    void Key(int key, ShiftState shift = {});
    void PageDown();  // from the last page it goes on with the first
    void ScrollBy(ScrollBarKind kind, ScrollCode code, int position = 0);
    void ClickHeader(int item);

private:
    TqvGridTableView& view_;
    Owned<TForm> form_ = MakeOwned<TForm>();
};

class TheirModel : public QAbstractTableModel {
public:
    int rowCount(const QModelIndex&) const override { return ManyRecords; }
    int columnCount(const QModelIndex&) const override { return ItemsOfRecord; }
    QVariant data(const QModelIndex& index, int role) const override;

    mutable std::int64_t ValuesAsked = 0;
};

class TheirWindow : public QTableView {
public:
    explicit TheirWindow(QAbstractItemModel& model);

    void Repaint();
    void Key(Qt::Key key);
};

}  // namespace kwv

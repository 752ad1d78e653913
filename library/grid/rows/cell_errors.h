// What a cell throws while it is laid out or painted: its record can't be read, or an editor of the application's
// fails. That must not take the cells behind it along, nor bring up a message each time: the cell stays empty, and the
// application hears of the error when the program has come to rest, once for all cells that have the same one. It hears
// of it anew when one of these has been well in between.
#pragma once

#include "platform/base/weak_link.h"

#include <functional>
#include <string>
#include <vector>

namespace kwv {

class TqvCustomGridTableView;
class TqvGridTableDataCellViewInfo;

class CellErrors {
public:
    // Answers whether the work has come to its end.
    bool Try(const TqvGridTableDataCellViewInfo& cell, const std::function<void()>& work);

private:
    struct Failed {
        WeakLink<TqvCustomGridTableView> View;
        const void* Item;
        int Record;
        std::string Error = {};

        bool IsSameCell(const Failed& other) const {
            return View == other.View.Get() && Item == other.Item && Record == other.Record;
        }
    };

    void Forget(const Failed& cell);
    void Report(Failed cell);

    std::vector<Failed> failed_;
};

}  // namespace kwv

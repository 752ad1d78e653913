// What a cell throws while it is laid out or painted: its record can't be read, or an editor of the application's
// fails. That must not take the cells behind it along, nor bring up a message each time: the cell stays empty, and the
// application hears of the error when the program has come to rest, once for all cells of the view that have the same
// one. It hears of it anew when one of these has been well in between.
#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

namespace kwv {

class TqvCustomGridTableItem;
class TqvGridTableDataCellViewInfo;

class CellErrors {
public:
    enum class Work : std::uint8_t { Layout, Painting };
    // Answers whether the work has come to its end.
    bool Try(Work kind, const TqvGridTableDataCellViewInfo& cell, const std::function<void()>& work);

private:
    struct Place {
        const TqvCustomGridTableItem* Item;
        int Record;
        Work Kind;
        bool operator==(const Place&) const = default;
    };
    struct Failed {
        Place Where;
        std::string Error;
    };

    void Forget(const Place& place);
    void Report(const Place& place);

    std::vector<Failed> failed_;
};

}  // namespace kwv

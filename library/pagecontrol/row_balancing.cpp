// Rows are first filled greedily. Then single tabs move to a neighbouring row for as long as that lowers the total
// deviation, to which each row adds 2 to the power of its free pixels: so the emptiest row counts most.
#include "library/pagecontrol/row_balancing.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace kwv {
namespace {

using Rows = std::vector<TabRange>;

class RowBalancer {
public:
    RowBalancer(std::span<const int> extents, int row_length, int spacing);

    void Balance(Rows& rows) const {
        while (FillFromTheEnd(rows) || ShiftOneTab(rows, Neighbour::Next) || ShiftOneTab(rows, Neighbour::Previous)) {
        }
    }

private:
    enum class Neighbour { Previous = -1, Next = 1 };

    int FreeRoom(TabRange row) const { return int(row_length_ + spacing_ - (ends_[row.Last + 1] - ends_[row.First])); }
    bool IsBetter(const Rows& rows, const Rows& than) const;
    bool TakeTab(Rows& rows, int row, Neighbour from) const;
    bool FillFromTheEnd(Rows& rows) const;
    bool ShiftOneTab(Rows& rows, Neighbour from) const;

    int row_length_;
    int spacing_;
    std::vector<std::int64_t> ends_{0};  // prefix sums: the room that the first n tabs take, each with its spacing
};

RowBalancer::RowBalancer(std::span<const int> extents, int row_length, int spacing)
    : row_length_(row_length), spacing_(spacing) {
    for (const int extent : extents)
        ends_.push_back(ends_.back() + extent + spacing);
}

// The greatest exponent is taken out of both totals, which would overflow from 1,024 free pixels on.
bool RowBalancer::IsBetter(const Rows& rows, const Rows& than) const {
    int most = std::numeric_limits<int>::min();
    for (std::size_t row = 0; row < rows.size(); ++row)
        most = std::max({most, FreeRoom(rows[row]), FreeRoom(than[row])});
    const auto deviation = [&](const Rows& of) {
        double total = 0;
        for (const TabRange row : of)
            total += std::ldexp(1.0, FreeRoom(row) - most);
        return total;
    };
    return deviation(rows) < deviation(than);
}

// Gives a row the nearest tab of its neighbour, if that makes it fuller, doesn't overfill it and leaves no row empty.
bool RowBalancer::TakeTab(Rows& rows, int row, Neighbour from) const {
    const int neighbour = row + int(from);
    if (neighbour < 0 || neighbour >= std::ssize(rows))
        return false;
    TabRange taker = rows[row];
    TabRange giver = rows[neighbour];
    if (from == Neighbour::Previous)
        taker.First = giver.Last--;
    else
        taker.Last = giver.First++;
    if (giver.IsEmpty() || FreeRoom(taker) < 0 || FreeRoom(taker) >= FreeRoom(rows[row]))
        return false;
    rows[row] = taker;
    rows[neighbour] = giver;
    return true;
}

// From the last row upwards, each takes from the one before it as many tabs as do no harm, until something is gained.
bool RowBalancer::FillFromTheEnd(Rows& rows) const {
    Rows filled = rows;
    for (int row = int(rows.size()) - 1; row > 0; --row) {
        for (Rows tried = filled; TakeTab(tried, row, Neighbour::Previous) && !IsBetter(filled, tried);)
            filled = tried;
        if (IsBetter(filled, rows)) {
            rows = filled;
            return true;
        }
    }
    return false;
}

bool RowBalancer::ShiftOneTab(Rows& rows, Neighbour from) const {
    for (int row = 0; row < std::ssize(rows); ++row) {
        if (Rows tried = rows; TakeTab(tried, row, from) && IsBetter(tried, rows)) {
            rows = tried;
            return true;
        }
    }
    return false;
}

}  // namespace

std::vector<TabRange> DistributeTabsToRows(std::span<const int> extents, int row_length, int spacing,
                                           RowFilling filling) {
    const RowBalancer balancer(extents, row_length, spacing);
    Rows rows;
    Rows run;  // the rows since the last wide tab
    const auto end_run = [&] {
        if (filling == RowFilling::Balanced)
            balancer.Balance(run);
        rows.insert(rows.end(), run.begin(), run.end());
        run.clear();
    };

    int filled = 0;
    for (int tab = 0; tab < std::ssize(extents); ++tab) {
        if (extents[tab] >= row_length) {
            end_run();
            rows.push_back({tab, tab});
            continue;
        }
        if (run.empty() || filled + extents[tab] > row_length) {
            run.push_back({tab, tab});
            filled = 0;
        }
        run.back().Last = tab;
        filled += extents[tab] + spacing;
    }
    end_run();
    return rows;
}

}  // namespace kwv

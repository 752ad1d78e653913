#include "library/grid/rows/cell_errors.h"

#include "library/grid/data/record.h"
#include "library/grid/rows/data_cell_view_info.h"
#include "library/grid/view/view_info.h"
#include "platform/windows/told_errors.h"

namespace kwv {

namespace {

std::string TextOfCurrentException() {
    try {
        throw;
    } catch (const std::exception& error) {
        return error.what();
    } catch (...) {
        return {};
    }
}

}  // namespace

bool CellErrors::Try(Work kind, const TqvGridTableDataCellViewInfo& cell, const std::function<void()>& work) {
    const Place place{&cell.Item(), cell.GridRecord().Index(), kind};  // taken beforehand: a handler may release them
    try {
        work();
    } catch (const ELayoutOutdated&) {
        throw;
    } catch (...) {
        if (cell.IsDestroying())  // by whoever was asked for its value: that it has none now is no error
            throw ELayoutOutdated();
        Report(place);
        return false;
    }
    if (!failed_.empty())
        Forget(place);
    return true;
}

// Its error is over, so that of the others is likely to be.
void CellErrors::Forget(const Place& place) {
    const auto old = std::ranges::find(failed_, place, &Failed::Where);
    if (old == failed_.end())
        return;
    const std::string error = old->Error;
    std::erase_if(failed_, [&](const Failed& other) { return other.Where.Kind == place.Kind && other.Error == error; });
}

void CellErrors::Report(const Place& place) {
    const std::string error = TextOfCurrentException();
    const bool is_known = std::ranges::count(failed_, error, &Failed::Error) > 0;
    std::erase_if(failed_, [&](const Failed& other) { return other.Where == place; });
    failed_.push_back({place, error});
    if (!is_known)
        TellAtRest();
}

}  // namespace kwv

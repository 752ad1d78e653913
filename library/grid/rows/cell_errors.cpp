#include "library/grid/rows/cell_errors.h"

#include "library/grid/data/record.h"
#include "library/grid/rows/data_cell_view_info.h"
#include "library/grid/table/custom_table_view.h"
#include "library/grid/view/view_info.h"
#include "platform/base/guard.h"
#include "platform/windows/desk.h"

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

bool CellErrors::Try(const TqvGridTableDataCellViewInfo& cell, const std::function<void()>& work) {
    // Taken beforehand: a handler may release the view.
    const auto place = [&] { return Failed{cell.GridView(), &cell.Item(), cell.GridRecord().Index()}; };
    const std::optional<Failed> known = failed_.empty() ? std::nullopt : std::optional(place());
    try {
        work();
    } catch (const ELayoutOutdated&) {
        throw;
    } catch (...) {
        Report(known ? *known : place());
        return false;
    }
    if (known)
        Forget(*known);
    return true;
}

// Its error is over, so that of the others is likely to be.
void CellErrors::Forget(const Failed& cell) {
    const auto old = std::ranges::find_if(failed_, [&](const Failed& failed) { return failed.IsSameCell(cell); });
    if (old == failed_.end())
        return;
    const std::string error = old->Error;
    std::erase_if(failed_, [&](const Failed& failed) {
        return !failed.View || (failed.View == cell.View.Get() && failed.Error == error);
    });
}

void CellErrors::Report(Failed cell) {
    cell.Error = TextOfCurrentException();
    const bool is_known = std::ranges::any_of(
        failed_, [&](const Failed& failed) { return failed.View == cell.View.Get() && failed.Error == cell.Error; });
    std::erase_if(failed_, [&](const Failed& failed) { return !failed.View || failed.IsSameCell(cell); });
    failed_.push_back(std::move(cell));
    if (!is_known)
        Desk::Get().PostWork([error = std::current_exception()] { Guarded([&] { std::rethrow_exception(error); }); });
}

}  // namespace kwv

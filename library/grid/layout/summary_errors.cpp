#include "library/grid/layout/summary_errors.h"

#include "library/data/controller/summaries/summary_items.h"
#include "library/grid/view/view_info.h"
#include "platform/windows/told_errors.h"

#include <QHashFunctions>

namespace kwv {

QString SummaryErrors::Format(TqvDataSummaryItem& item, const std::function<QString()>& format) {
    // Taken beforehand: the item's handler may delete it.
    const Reported now{item, qHashMulti(0, item.Format(), int(item.Kind()), int(item.Position()), item.Field())};
    try {
        return format();
    } catch (const ELayoutOutdated&) {
        throw;
    } catch (...) {
        const auto is_of_item = [&](const Reported& old) { return old.Item == now.Item.Get(); };
        const auto old = std::ranges::find_if(reported_, is_of_item);
        if (now.Item && old != reported_.end() && old->SettingsHash == now.SettingsHash)
            return {};
        std::erase_if(reported_, [&](const Reported& other) { return !other.Item || is_of_item(other); });
        reported_.push_back(now);
        TellAtRest();
        return {};
    }
}

}  // namespace kwv

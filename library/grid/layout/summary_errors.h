// A summary whose text can't be made must neither stop a layout nor bring up a message at each scroll step. Its cell
// stays empty, and the application hears of the error after the layout, once, until the summary item is changed.
#pragma once

#include "platform/base/weak_link.h"

#include <QString>

#include <functional>
#include <vector>

namespace kwv {

class TqvDataSummaryItem;

class SummaryErrors {
public:
    // Answers what `format` does, or an empty text when that throws.
    QString Format(TqvDataSummaryItem& item, const std::function<QString()>& format);

private:
    struct Reported {
        WeakLink<TqvDataSummaryItem> Item;
        std::size_t SettingsHash = 0;
    };

    std::vector<Reported> reported_;
};

}  // namespace kwv

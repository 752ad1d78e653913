#include "library/data/start_up.h"

#include "library/data/data_strings.h"
#include "library/data/filter/filter_strings.h"

namespace kwv {

namespace {

QString Product() { return u"MorvantDataController"_s; }
QString FilterProduct() { return u"MorvantDataFilter"_s; }

}  // namespace

std::span<const StartStep> LibraryDataStartUp() {
    static constexpr StartStep Steps[] = {
        {"texts of the data layer", [] { GetResourceStringsRepository().RegisterProduct(Product(), DataStrings); },
         [] { GetResourceStringsRepository().UnregisterProduct(Product()); }},
        {"texts of filters", [] { GetResourceStringsRepository().RegisterProduct(FilterProduct(), FilterStrings); },
         [] { GetResourceStringsRepository().UnregisterProduct(FilterProduct()); }},
    };
    return Steps;
}

}  // namespace kwv

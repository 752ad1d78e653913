#include "library/base/start_up.h"

#include "library/base/library_strings.h"

namespace kwv {

namespace {

QString Product() { return u"MorvantLibrary"_s; }

}  // namespace

std::span<const StartStep> LibraryBaseStartUp() {
    static constexpr StartStep Steps[] = {
        {"library texts", [] { GetResourceStringsRepository().RegisterProduct(Product(), LibraryStrings); },
         [] { GetResourceStringsRepository().UnregisterProduct(Product()); }},
    };
    return Steps;
}

}  // namespace kwv

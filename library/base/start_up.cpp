#include "library/base/start_up.h"

#include "library/base/library_strings.h"

namespace kwv {

namespace {

QString LibraryProduct() { return u"MorvantLibrary"_s; }

}  // namespace

std::span<const StartStep> LibraryBaseStartUp() {
    static constexpr StartStep Steps[] = {
        {"library texts", [] { GetResourceStringsRepository().RegisterProduct(LibraryProduct(), LibraryStrings); },
         [] { GetResourceStringsRepository().UnregisterProduct(LibraryProduct()); }},
    };
    return Steps;
}

}  // namespace kwv

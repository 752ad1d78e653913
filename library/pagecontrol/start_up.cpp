#include "library/pagecontrol/start_up.h"

#include "library/pagecontrol/page_control.h"
#include "library/pagecontrol/page_control_strings.h"
#include "library/pagecontrol/painters/painter_factory.h"
#include "platform/objects/class_info.h"

namespace kwv {
namespace {

QString Product() { return u"MorvantPageControl"_s; }

constexpr const ClassInfo& (*InForms[])() = {TqvTabControl::Info, TqvPageControl::Info, TqvTabSheet::Info};

}  // namespace

std::span<const StartStep> LibraryPageControlStartUp() {
    static constexpr StartStep Steps[] = {
        {"texts of tabs and pages",
         [] { GetResourceStringsRepository().RegisterProduct(Product(), PageControlStrings); },
         [] { GetResourceStringsRepository().UnregisterProduct(Product()); }},
        {"styles of tabs", RegisterBuiltInTabStyles, UnregisterBuiltInTabStyles},
        {"tabs and pages in forms",
         [] {
             for (const auto info : InForms)
                 RegisterClass(info());
         },
         [] {
             for (const auto info : InForms)
                 UnregisterClass(info());
         }},
    };
    return Steps;
}

}  // namespace kwv

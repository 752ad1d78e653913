#include "library/filtercontrol/start_up.h"

#include "library/filtercontrol/builder_dialog.h"
#include "library/filtercontrol/filter_control.h"
#include "library/filtercontrol/filter_control_strings.h"
#include "platform/objects/class_info.h"

namespace kwv {

namespace {

QString Product() { return u"MorvantFilterControl"_s; }

}  // namespace

std::span<const StartStep> LibraryFilterControlStartUp() {
    static constexpr StartStep Steps[] = {
        {"texts of the filter builder",
         [] { GetResourceStringsRepository().RegisterProduct(Product(), FilterControlStrings); },
         [] { GetResourceStringsRepository().UnregisterProduct(Product()); }},
        {"the filter builder in forms", [] { RegisterClass(TqvFilterControl::Info()); },
         [] { UnregisterClass(TqvFilterControl::Info()); }},
        {"the place of its dialog", [] {}, TfmFilterControlDialog::ForgetPlacement},
    };
    return Steps;
}

}  // namespace kwv

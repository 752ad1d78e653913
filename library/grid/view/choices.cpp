#include "library/grid/view/choices.h"

#include "platform/objects/persistent.h"
#include "platform/windows/told_errors.h"

namespace kwv {

void TellOfFailedChoice(const void* event, TPersistent& sender) {
    struct Told {
        const void* Event;
        WeakLink<TPersistent> Sender;
    };
    static std::vector<Told> told;
    std::erase_if(told, [](const Told& old) { return !old.Sender; });
    if (std::ranges::count(told, event, &Told::Event) > 0)
        return;
    told.push_back({event, sender});
    TellAtRest();
}

}  // namespace kwv

#include "library/grid/view/late_object.h"

#include "platform/base/guard.h"

#include <vector>

namespace kwv {

namespace {

int keepers = 0, silencers = 0;

// It is never destroyed: whatever ends late in the program still finds it.
std::vector<LateObject*>& Waiting() {
    static auto* const waiting = new std::vector<LateObject*>;
    return *waiting;
}

}  // namespace

void LateObject::Leave() {
    if (!std::exchange(is_destroying_, true))
        Guarded([this] { BeforeDestruction(); });
}

void LateDeleter::operator()(LateObject* object) const {
    if (silencers == 0)
        object->Leave();
    if (silencers == 0 && keepers > 0)
        Waiting().push_back(object);
    else
        delete object;
}

KeepLateObjects::KeepLateObjects() { ++keepers; }

KeepLateObjects::~KeepLateObjects() {
    if (--keepers > 0)
        return;
    for (std::vector<LateObject*>& waiting = Waiting(); !waiting.empty();) {
        const std::unique_ptr<LateObject> last(waiting.back());
        waiting.pop_back();
    }
}

FreeLateObjectsSilently::FreeLateObjectsSilently() { ++silencers; }
FreeLateObjectsSilently::~FreeLateObjectsSilently() { --silencers; }

}  // namespace kwv

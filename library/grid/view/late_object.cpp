#include "library/grid/view/late_object.h"

#include "platform/base/guard.h"
#include "platform/objects/component.h"

#include <vector>

namespace kwv {

namespace {

using Objects = std::vector<LateObject*>;

int keepers = 0, silencers = 0;

// It is never destroyed: whatever ends late in the program still finds it.
Objects& Waiting() {
    static auto* const waiting = new Objects;
    return *waiting;
}

// Destructors may release more.
void Free(Objects& objects) {
    while (!objects.empty()) {
        const std::unique_ptr<LateObject> last(objects.back());
        objects.pop_back();
    }
}

// Released at once, and so freed when not even a control could be in use.
class LeftObjects : public TComponent {
public:
    LeftObjects(TComponent* owner, Objects objects) : TComponent(owner), objects_(std::move(objects)) {}
    ~LeftObjects() override { Free(objects_); }

protected:
    bool IsFreedLate() const override { return true; }

private:
    Objects objects_;
};

}  // namespace

void LateObject::Leave() {
    if (!std::exchange(is_destroying_, true) && silencers == 0)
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
    if (--keepers == 0)
        Free(Waiting());
}

KeepForCaller::KeepForCaller() { ++keepers; }

KeepForCaller::~KeepForCaller() {
    if (--keepers == 0 && !Waiting().empty())
        MakeOwned<LeftObjects>(std::exchange(Waiting(), {}));
}

FreeLateObjectsSilently::FreeLateObjectsSilently() { ++silencers; }
FreeLateObjectsSilently::~FreeLateObjectsSilently() { --silencers; }

}  // namespace kwv

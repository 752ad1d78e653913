#include "library/grid/view/late_object.h"

#include "platform/base/guard.h"
#include "platform/objects/component.h"

#include <vector>

namespace kwv {

namespace {

using Objects = std::vector<LateObject*>;

int silencers = 0;

// It is never destroyed: whatever ends late in the program still finds it.
Objects& Waiting() {
    static auto* const waiting = new Objects;
    return *waiting;
}

CallsOnStack& Keepers() {
    static auto* const keepers = new CallsOnStack;
    return *keepers;
}

// Those of the waiting objects that no call knows any more. Another one in the same loop knows them all.
Objects TakeUnknown() {
    if (!Keepers().HasNoneInPresentLoop())
        return {};
    Objects& waiting = Waiting();
    const auto unknown = std::ranges::stable_partition(
        waiting, [](const LateObject* object) { return Keepers().MayKnow(object->LoopsBegunBefore()); });
    Objects taken(unknown.begin(), unknown.end());
    waiting.erase(unknown.begin(), unknown.end());
    return taken;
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

void LateObject::Begin() {
    Initialize();
    if (!is_initialized_)
        RefuseForgottenCall(typeid(*this), "Initialize");
}

void LateObject::Leave() {
    if (!std::exchange(is_destroying_, true) && silencers == 0)
        Guarded([this] { BeforeDestruction(); });
}

void LateDeleter::operator()(LateObject* object) const {
    if (silencers == 0)
        object->Leave();
    if (silencers == 0 && Keepers().MayKnow(object->LoopsBegunBefore()))
        Waiting().push_back(object);
    else
        delete object;
}

KeepLateObjects::KeepLateObjects() { Keepers().Enter(); }

KeepLateObjects::~KeepLateObjects() {
    Keepers().Leave();
    if (Objects unknown = TakeUnknown(); !unknown.empty())
        Free(unknown);
}

KeepForCaller::KeepForCaller() { Keepers().Enter(); }

KeepForCaller::~KeepForCaller() {
    Keepers().Leave();
    if (Objects unknown = TakeUnknown(); !unknown.empty())
        MakeOwned<LeftObjects>(std::move(unknown));
}

FreeLateObjectsSilently::FreeLateObjectsSilently() { ++silencers; }
FreeLateObjectsSilently::~FreeLateObjectsSilently() { --silencers; }

}  // namespace kwv

#include "platform/objects/released.h"

#include "platform/objects/component.h"
#include "platform/objects/released_memory.h"

#include <QCoreApplication>
#include <deque>

namespace kwv {

namespace {

struct Released {
    std::deque<TComponent*> Waiting;
    int Keepers = 0;
    bool IsScheduled = false;
};

// It is never destroyed: whatever ends late in the program still finds it.
Released& TheReleased() {
    static Released* const released = [] {
        qAddPostRoutine(FreeReleased);
        return new Released;
    }();
    return *released;
}

// Qt deletes the messenger once it is back in the present event loop, so a slot of the host is safe too.
void Schedule() {
    Released& released = TheReleased();
    if (released.Keepers > 0 || released.Waiting.empty() || !qApp || std::exchange(released.IsScheduled, true))
        return;
    auto* const messenger = new QObject(qApp);
    QObject::connect(messenger, &QObject::destroyed, [] {
        TheReleased().IsScheduled = false;
        FreeReleased();
    });
    messenger->deleteLater();
}

}  // namespace

KeepReleased::KeepReleased() { ++TheReleased().Keepers; }

KeepReleased::~KeepReleased() {
    --TheReleased().Keepers;
    Schedule();
}

void FreeLater(TComponent& component) {
    TheReleased().Waiting.push_back(&component);
    Schedule();
}

std::unique_ptr<TComponent> TakeReleased(TComponent& component) {
    return std::unique_ptr<TComponent>(std::erase(TheReleased().Waiting, &component) > 0 ? &component : nullptr);
}

// In the order of leaving, so that what was owned goes before its owner. Destructors may release more.
void FreeReleased() {
    Released& released = TheReleased();
    if (released.Keepers > 0)
        return;
    const KeepReleased not_nested;
    while (!released.Waiting.empty()) {
        TComponent* const first = released.Waiting.front();
        released.Waiting.pop_front();
        delete first;
    }
}

}  // namespace kwv

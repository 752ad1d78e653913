#include "platform/objects/released.h"

#include "platform/objects/component.h"
#include "platform/objects/inner_loop.h"
#include "platform/objects/released_memory.h"

#include <QCoreApplication>
#include <deque>
#include <unordered_set>

namespace kwv {

namespace {

struct Loop {
    int Number = 0;  // the loops that had begun by then, with this one
    int Keepers = 0;
    bool IsScheduled = false;
    std::unordered_set<const TComponent*> Made{};  // since it began, as far as they are there. Not in the outermost one
    std::deque<TComponent*> Waiting{};
};

// In other threads none of them runs, and components are freed at once.
thread_local int inner_loops = 0;
int loops_begun = 0;

// The outermost one is the application's. They are never destroyed: whatever ends late in the program still finds them.
std::deque<Loop>& Running() {
    static auto* const running = [] {
        qAddPostRoutine(FreeReleased);
        return new std::deque<Loop>(1);
    }();
    return *running;
}

Loop& Present() { return Running().back(); }

// Qt deletes the messenger once it is back in the present event loop, so a slot of the host is safe too. That may be a
// loop inside this one, which then frees only its own.
void Schedule() {
    Loop& loop = Present();
    if (loop.Keepers > 0 || loop.Waiting.empty() || !qApp || std::exchange(loop.IsScheduled, true))
        return;
    auto* const messenger = new QObject(qApp);
    QObject::connect(messenger, &QObject::destroyed, [depth = Running().size()] {
        if (depth <= Running().size())
            Running()[depth - 1].IsScheduled = false;
        FreeReleased();
    });
    messenger->deleteLater();
}

}  // namespace

KeepReleased::KeepReleased() { ++Present().Keepers; }

KeepReleased::~KeepReleased() {
    --Present().Keepers;
    Schedule();
}

void BeginInnerLoop() {
    ++inner_loops;
    Running().push_back({.Number = ++loops_begun});
}

void EndInnerLoop() {
    --inner_loops;
    Loop ended = std::move(Present());
    Running().pop_back();
    Loop& outer = Present();
    if (inner_loops > 0)
        outer.Made.merge(ended.Made);
    outer.Waiting.insert(outer.Waiting.end(), ended.Waiting.begin(), ended.Waiting.end());
    Schedule();
}

void NoteMade(const TComponent& component) {
    if (inner_loops > 0)
        Present().Made.insert(&component);
}

void NoteFreed(const TComponent& component) {
    if (inner_loops > 0)
        for (Loop& loop : Running())
            loop.Made.erase(&component);
}

int LoopsBegun() { return loops_begun; }

void CallsOnStack::Enter() {
    const int loop = Present().Number;
    if (calls_.empty() || calls_.back().Loop != loop)
        calls_.push_back({loop});
    ++calls_.back().Count;
}

void CallsOnStack::Leave() {
    if (--calls_.back().Count == 0)
        calls_.pop_back();
}

bool CallsOnStack::HasNoneInPresentLoop() const { return calls_.empty() || calls_.back().Loop != Present().Number; }

// The calls around a loop have stood still since it began.
bool CallsOnStack::MayKnow(int loops_before) const {
    const auto its_loop = std::find_if(Running().rbegin(), Running().rend(),
                                       [&](const Loop& loop) { return loop.Number <= loops_before; });
    return !calls_.empty() && calls_.back().Loop >= its_loop->Number;
}

void FreeLater(TComponent& component) {
    const auto its_loop = std::find_if(Running().rbegin(), Running().rend() - 1,
                                       [&](const Loop& loop) { return loop.Made.contains(&component); });
    its_loop->Waiting.push_back(&component);
    Schedule();
}

std::unique_ptr<TComponent> TakeReleased(TComponent& component) {
    for (Loop& loop : Running())
        if (std::erase(loop.Waiting, &component) > 0)
            return std::unique_ptr<TComponent>(&component);
    return nullptr;
}

// In the order of leaving, so that what was owned goes before its owner. Destructors may release more.
void FreeReleased() {
    if (Present().Keepers > 0)
        return;
    const KeepReleased not_nested;
    std::deque<TComponent*>& waiting = Present().Waiting;
    while (!waiting.empty()) {
        TComponent* const first = waiting.front();
        waiting.pop_front();
        delete first;
    }
}

}  // namespace kwv

#include "library/grid/view/choices.h"

#include "platform/objects/persistent.h"
#include "platform/windows/told_errors.h"

namespace kwv {

namespace {

struct Told {
    const void* Event;
    WeakLink<TPersistent> Sender;
    std::size_t Place;  // that has failed last
};

std::vector<Told>& AllTold() {
    static std::vector<Told> told;
    return told;
}

}  // namespace

void TellOfFailedChoice(const void* event, TPersistent& sender, std::size_t place) {
    std::vector<Told>& told = AllTold();
    std::erase_if(told, [](const Told& old) { return !old.Sender; });
    if (const auto old = std::ranges::find(told, event, &Told::Event); old != told.end()) {
        old->Place = place;
        return;
    }
    told.push_back({event, sender, place});
    TellAtRest();
}

void NoteChoice(const void* event, std::size_t place) {
    if (std::vector<Told>& told = AllTold(); !told.empty() && place != 0)
        std::erase_if(told, [&](const Told& old) { return old.Event == event && old.Place == place; });
}

}  // namespace kwv

#include "library/base/registered_classes.h"

#include "platform/base/library_texts.h"
#include "platform/values/formats.h"

namespace kwv {

void TqvRegisteredClasses::Register(const ClassInfo& info, Describe description) {
    if (std::ranges::find(entries_, &info, &Entry::Class) != entries_.end())
        return;
    entries_.push_back({&info, std::move(description)});
    if (in_forms_ == InForms::Yes)
        RegisterClass(info);
    if (is_sorted_)
        Sort();
}

void TqvRegisteredClasses::Unregister(const ClassInfo& info) {
    std::erase_if(entries_, [&](const Entry& entry) { return entry.Class == &info; });
}

void TqvRegisteredClasses::SetSorted(bool value) {
    is_sorted_ = value;
    texts_ = value ? LibraryTextsChanged().Add([this] { Sort(); }) : Listening();
    if (is_sorted_)
        Sort();
}

const ClassInfo& TqvRegisteredClasses::Item(int index) const {
    CheckListIndex(index, Count());
    return *entries_[index].Class;
}

QString TqvRegisteredClasses::DisplayText(int index) const {
    CheckListIndex(index, Count());
    return entries_[index].DisplayText();
}

const ClassInfo* TqvRegisteredClasses::FindByClassName(const QString& name) const {
    const auto found = std::ranges::find(entries_, name, [](const Entry& entry) { return entry.Class->Name(); });
    return found != entries_.end() ? found->Class : nullptr;
}

int TqvRegisteredClasses::Compare(const Entry& a, const Entry& b) const {
    return CompareTexts(a.DisplayText(), b.DisplayText(), true);
}

void TqvRegisteredClasses::Sort() {
    std::ranges::stable_sort(entries_, [this](const Entry& a, const Entry& b) { return Compare(a, b) < 0; });
}

}  // namespace kwv

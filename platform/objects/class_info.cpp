#include "platform/objects/class_info.h"
#include "platform/objects/class_registry.h"

#include <ranges>

namespace kwv {

namespace {

// Hiding "Font" hides "Font.Height" as well.
bool IsAbout(const PropertyInfo& row, const QString& name) {
    return name.compare(row.Name, Qt::CaseInsensitive) == 0 ||
           (!row.IsPublished && name.startsWith(row.Name + u'.', Qt::CaseInsensitive));
}

std::map<QString, const ClassInfo*>& RegisteredClasses() {
    static std::map<QString, const ClassInfo*> classes;
    return classes;
}

}  // namespace

bool ClassInfo::InheritsFrom(const ClassInfo& other) const {
    return *this == other || (parent_ && parent_->InheritsFrom(other));
}

std::vector<const PropertyInfo*> ClassInfo::Properties() const {
    std::vector<const PropertyInfo*> all;
    if (parent_)
        all = parent_->Properties();
    for (const PropertyInfo& own : properties_) {
        const auto is_replaced = [&own](const PropertyInfo* earlier) { return IsAbout(own, earlier->Name); };
        if (!own.IsPublished)
            std::erase_if(all, is_replaced);
        else if (const auto earlier = std::ranges::find_if(all, is_replaced); earlier != all.end())
            *earlier = &own;
        else
            all.push_back(&own);
    }
    return all;
}

const PropertyInfo* ClassInfo::FindProperty(const QString& name) const {
    for (const PropertyInfo& own : properties_ | std::views::reverse)
        if (IsAbout(own, name))
            return own.IsPublished ? &own : nullptr;
    return parent_ ? parent_->FindProperty(name) : nullptr;
}

const std::vector<const PropertyInfo*>& ClassInfo::Events() const {
    if (!events_) {
        events_ = parent_ ? parent_->Events() : std::vector<const PropertyInfo*>();
        for (const PropertyInfo& own : properties_)
            if (own.Event)
                events_->push_back(&own);
    }
    return *events_;
}

void CopyProperties(const TPersistent& source, TPersistent& target) {
    for (const PropertyInfo* property : target.Class().Properties()) {
        const PropertyInfo* const original = source.Class().FindProperty(property->Name);
        if (!original || original->Kind != property->Kind || property->Kind == PropertyKind::Event)
            continue;
        const Variant value = original->Get(source);
        if (property->Set)
            property->Set(target, value);
        else if (TPersistent* const part = property->Get(target).ToObject(); part && value.ToObject())
            part->Assign(*value.ToObject());
    }
}

void CopyHandlers(const TPersistent& source, TPersistent& target) {
    const ClassInfo* common = &target.Class();
    while (!source.Class().InheritsFrom(*common))
        common = common->Parent();
    for (const PropertyInfo* event : common->Events())
        event->Event(target).TakeHandler(event->Event(const_cast<TPersistent&>(source)));
}

void WatchHandlers(TPersistent& object, EventOwner& owner) {
    for (const PropertyInfo* event : object.Class().Events())
        event->Event(object).SetOwner(owner);
}

void RegisterClass(const ClassInfo& info) { RegisteredClasses()[info.Name()] = &info; }

void UnregisterClass(const ClassInfo& info) {
    const auto found = RegisteredClasses().find(info.Name());
    if (found != RegisteredClasses().end() && found->second == &info)
        RegisteredClasses().erase(found);
}

std::vector<const ClassInfo*> AllRegisteredClasses() {
    std::vector<const ClassInfo*> all;
    for (const auto& [name, info] : RegisteredClasses())
        all.push_back(info);
    return all;
}

const ClassInfo* FindClass(const QString& name, Qt::CaseSensitivity sensitivity) {
    for (const auto& [registered, info] : RegisteredClasses())
        if (registered.compare(name, sensitivity) == 0)
            return info;
    return nullptr;
}

std::int64_t published::NumberIn(std::int64_t first, std::int64_t last, const Variant& variant) {
    const std::int64_t number = variant.ToInt64();
    if (number < first || number > last)
        throw EPropertyConvertError(u"%1 is out of range"_tr.arg(number));
    return number;
}

void published::RefuseHandler(const QString& name) {
    throw EPropertyConvertError(u"The handler %1 takes other arguments"_tr.arg(name));
}

}  // namespace kwv

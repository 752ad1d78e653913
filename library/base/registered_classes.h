// Two registries of classes: what serves the objects of a class and of all that derive from it, and which classes there
// are to choose from.
#pragma once

#include "platform/base/listeners.h"
#include "platform/objects/class_info.h"

namespace kwv {

// Finds what was registered for a class or, failing that, for its nearest ancestor.
template <class Registered>
class TqvRegisteredClassList {
public:
    void Register(const ClassInfo& item_class, const Registered& registered) {
        pairs_.push_back({&item_class, &registered});
    }
    void Unregister(const ClassInfo& item_class, const Registered& registered) {
        std::erase(pairs_, Pair{&item_class, &registered});
    }
    int Count() const { return int(pairs_.size()); }

    // Null when there is none. Of two for the same class, the later one.
    const Registered* GetRegisteredClass(const ClassInfo& item_class) const {
        Pair nearest;
        for (const Pair& pair : pairs_)
            if (item_class.InheritsFrom(*pair.ItemClass) &&
                (!nearest.ItemClass || pair.ItemClass->InheritsFrom(*nearest.ItemClass)))
                nearest = pair;
        return nearest.Is;
    }

private:
    struct Pair {
        const ClassInfo* ItemClass = nullptr;
        const Registered* Is = nullptr;
        bool operator==(const Pair&) const = default;
    };
    std::vector<Pair> pairs_;
};

// Classes with a description: a short text to show, and behind a bar what it means: "TextEdit|A line of text".
class TqvRegisteredClasses {
public:
    enum class InForms { No, Yes };             // whether stored forms may name these classes
    using Describe = std::function<QString()>;  // asked whenever the text is shown, so that it follows the language

    explicit TqvRegisteredClasses(InForms in_forms = InForms::No) : in_forms_(in_forms) {}
    TqvRegisteredClasses(const TqvRegisteredClasses&) = delete;
    virtual ~TqvRegisteredClasses() = default;

    void Register(const ClassInfo& info, Describe description);  // nothing new for one that is there already
    void Register(const ClassInfo& info, const QString& description) {
        Register(info, [description] { return description; });
    }
    void Unregister(const ClassInfo& info);
    void SetSorted(bool value);  // by the texts shown, now and from now on

    int Count() const { return int(entries_.size()); }
    const ClassInfo& Item(int index) const;  // EListError
    QString DisplayText(int index) const;
    const ClassInfo* FindByClassName(const QString& name) const;

protected:
    struct Entry {
        const ClassInfo* Class;
        Describe Description;
        QString DisplayText() const { return Description().section(u'|', 0, 0); }
    };
    virtual int Compare(const Entry& a, const Entry& b) const;

private:
    void Sort();

    InForms in_forms_;
    bool is_sorted_ = false;
    Listening texts_;
    std::vector<Entry> entries_;
};

}  // namespace kwv

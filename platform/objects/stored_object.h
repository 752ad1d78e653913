// What the text of a component tree says, before any component exists. A text that isn't whole fails here, and nothing
// has been touched yet.
#pragma once

#include "platform/base/errors.h"
#include "platform/values/variant.h"

#include <QStringList>

namespace kwv {

struct StoredEntry;
using StoredItem = std::vector<StoredEntry>;

// What a name means depends on the property: a member, a colour, a component, a handler.
struct StoredName {
    QString Name;
};

using StoredValue = std::variant<Variant,                   // 8   -1.5   'text'   True   ('one' 'two')   {00FF}
                                 StoredName,                // alClient
                                 QStringList,               // [akLeft, akTop]
                                 std::vector<StoredItem>>;  // < item … end >

struct StoredEntry {
    QString Path;  // Font.Height
    StoredValue Value;
    int Line = 0;
};

struct StoredObject {
    bool IsInherited = false;  // changes one that the ancestor has made
    QString Name, Class;
    int Order = -1;  // among its siblings, where it is given
    int Line = 0;
    std::vector<StoredEntry> Entries;
    std::vector<StoredObject> Children;
};

// One tree, or several for the same root: the ancestor's first. EReadError names the line.
std::vector<StoredObject> ParseObjects(const QString& text);

EReadError ReadErrorAt(int line, const QString& message);

}  // namespace kwv

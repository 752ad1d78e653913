// The kinds of editors that the program knows. Each folder has a table of its own, and registers it at start-up.
//
// So does an application whose stored forms name an editor of its own. For columns alone this is enough:
//     GetRegisteredEditProperties().Register(StarsProperties::Info(), u"Stars"_s);
#pragma once

#include "library/base/registered_classes.h"
#include "library/base/resource_strings.h"
#include "platform/base/literals.h"

namespace kwv {

class TqvCustomFilterEditHelper;

struct EditorKind {
    const ClassInfo& (*Editor)();                             // for stored forms
    const ClassInfo& (*Properties)();                         // the published class
    const ResourceString& Description;                        // "TextEdit|Represents a single line text editor"
    const TqvCustomFilterEditHelper* FilterHelper = nullptr;  // null: that of an ancestor serves, if any
};

void RegisterEditorKinds(std::span<const EditorKind> kinds);
void UnregisterEditorKinds(std::span<const EditorKind> kinds);

// The classes of properties that a column can choose from, sorted by the names that they show.
TqvRegisteredClasses& GetRegisteredEditProperties();

}  // namespace kwv

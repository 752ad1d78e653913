#include "library/editors/description/editor_registry.h"

#include "library/editors/description/filter_helper.h"

namespace kwv {

void RegisterEditorKinds(std::span<const EditorKind> kinds) {
    for (const EditorKind& kind : kinds) {
        RegisterClass(kind.Editor());
        GetRegisteredEditProperties().Register(kind.Properties(), GetLibraryResourceString(kind.Description));
        if (kind.FilterHelper)
            GetFilterEditsController().Register(kind.Properties(), *kind.FilterHelper);
    }
}

void UnregisterEditorKinds(std::span<const EditorKind> kinds) {
    for (const EditorKind& kind : kinds) {
        if (kind.FilterHelper)
            GetFilterEditsController().Unregister(kind.Properties(), *kind.FilterHelper);
        GetRegisteredEditProperties().Unregister(kind.Properties());
        UnregisterClass(kind.Editor());
    }
}

TqvRegisteredClasses& GetRegisteredEditProperties() {
    static TqvRegisteredClasses classes = [] {
        TqvRegisteredClasses sorted;
        sorted.SetSorted(true);
        return sorted;
    }();
    return classes;
}

}  // namespace kwv

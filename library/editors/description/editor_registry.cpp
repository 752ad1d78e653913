#include "library/editors/description/editor_registry.h"

#include "library/editors/description/filter_helper.h"

namespace kwv {

void RegisterEditorKinds(std::span<const EditorKind> kinds) {
    for (const EditorKind& kind : kinds) {
        RegisterClass(kind.Editor());
        GetRegisteredEditProperties().Register(kind.Properties(),
                                               [&text = kind.Description] { return GetLibraryResourceString(text); });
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
    static const std::unique_ptr<TqvRegisteredClasses> classes = [] {
        auto sorted = std::make_unique<TqvRegisteredClasses>();
        sorted->SetSorted(true);
        return sorted;
    }();
    return *classes;
}

}  // namespace kwv

#include "library/base/sub_components.h"

namespace kwv {

void RenameSubComponents(const TComponent& container, std::span<TComponent* const> parts, const QString& old_name) {
    if (old_name.isEmpty() || container.Is(ComponentState::Inherited))
        return;
    for (TComponent* const part : parts) {
        const QString name = part->Name();
        if (part->Owner() != container.Owner() || name.size() <= old_name.size() ||
            !name.startsWith(old_name, Qt::CaseInsensitive))
            continue;
        try {
            part->SetName(container.Name() + name.mid(old_name.size()));
        } catch (const EComponentError&) {
            // Taken: the part keeps its old name.
        }
    }
}

}  // namespace kwv

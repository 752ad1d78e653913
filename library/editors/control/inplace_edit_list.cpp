#include "library/editors/control/inplace_edit_list.h"

#include "library/editors/control/custom_edit.h"

namespace kwv {

TqvCustomEdit& TqvInplaceEditList::AcquireEdit(const TqvCustomEditProperties& properties) {
    TqvCustomEdit* edit = LookupEdit(properties);
    if (edit && edit->AwaitsAnswer()) {
        Release(edit);
        edit = nullptr;
    }
    if (!edit) {
        Entry& entry = Append(properties.GetEditorClass());
        entry.Properties = &properties;
        edit = entry.Edit.Get();
    }
    const auto no_events = edit->LockChangeEvents(TqvCustomEdit::Pending::Drop);
    edit->AssignOwnProperties(properties);
    return *edit;
}

// An editor that changes hands doesn't go on using the repository item of its last user.
TqvCustomEdit* TqvInplaceEditList::LookupEdit(const TqvCustomEditProperties& properties) {
    if (const Entry* const bound = FindBound(properties))
        return bound->Edit.Get();
    Entry* const free = FindFree(properties.GetEditorClass());
    if (!free)
        return nullptr;
    free->Properties = &properties;
    TqvCustomEdit* const edit = free->Edit.Get();
    const auto no_events = edit->LockChangeEvents(TqvCustomEdit::Pending::Drop);
    edit->SetRepositoryItem(nullptr);
    return edit;
}

TqvCustomEdit& TqvInplaceEditList::GetEditByClass(TqvCustomEditClass edit_class) {
    const Entry* const free = FindFree(edit_class);
    return *(free ? *free : Append(edit_class)).Edit;
}

TqvCustomEdit& TqvInplaceEditList::GetEditByPropertiesClass(const ClassInfo& properties_class) {
    return GetEditByClass(CreateEditProperties(properties_class)->GetEditorClass());
}

TqvCustomEdit* TqvInplaceEditList::FindEditByPropertiesClass(const ClassInfo& properties_class) {
    const Entry* const free = FindFree(CreateEditProperties(properties_class)->GetEditorClass());
    return free ? free->Edit.Get() : nullptr;
}

void TqvInplaceEditList::DetachProperties(const TqvCustomEditProperties& properties) {
    if (Entry* const bound = FindBound(properties))
        bound->Properties = nullptr;
}

void TqvInplaceEditList::RemoveEdit(const TqvCustomEditProperties& properties) {
    if (const Entry* const bound = FindBound(properties))
        Release(bound->Edit.Get());
}

void TqvInplaceEditList::Clear() {
    for (const Entry& entry : std::exchange(entries_, {}))
        Release(entry.Edit.Get());
}

std::vector<TqvCustomEdit*> TqvInplaceEditList::Edits() const {
    std::vector<TqvCustomEdit*> edits;
    for (const Entry& entry : entries_)
        if (entry.Edit)
            edits.push_back(entry.Edit.Get());
    return edits;
}

// --- Entries. One whose editor has ended counts for nothing, and goes when the next one comes.

TqvInplaceEditList::Entry* TqvInplaceEditList::FindBound(const TqvCustomEditProperties& properties) {
    const auto found = std::ranges::find_if(
        entries_, [&](const Entry& entry) { return entry.Edit && entry.Properties == &properties; });
    return found == entries_.end() ? nullptr : &*found;
}

TqvInplaceEditList::Entry* TqvInplaceEditList::FindFree(TqvCustomEditClass edit_class) {
    const auto found = std::ranges::find_if(entries_, [&](const Entry& entry) {
        return entry.Edit && !entry.Properties && entry.Class == edit_class && !entry.Edit->AwaitsAnswer();
    });
    return found == entries_.end() ? nullptr : &*found;
}

TqvInplaceEditList::Entry& TqvInplaceEditList::Append(TqvCustomEditClass edit_class) {
    std::erase_if(entries_, [](const Entry& entry) { return !entry.Edit; });
    TqvCustomEdit* const edit = edit_class(editors_owner_, EditPlacement::Inplace);
    edit->SetVisible(false);
    return entries_.emplace_back(Entry{edit, edit_class, nullptr});
}

}  // namespace kwv

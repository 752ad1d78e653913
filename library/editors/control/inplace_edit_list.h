// The hidden in-place editors of a grid or a filter builder: one for each properties object that has been edited with.
#pragma once

#include "library/editors/description/edit_properties.h"

namespace kwv {

// An editor is bound to the properties that it was asked for with. When they end, it is free for the next ones that
// need an editor of exactly its class. One that still awaits the answer of a dialog or a handler goes to nobody else.
class TqvInplaceEditList {
public:
    // The component owns the editors, but they end with the list at the latest.
    explicit TqvInplaceEditList(TComponent* editors_owner) : editors_owner_(editors_owner) {}
    ~TqvInplaceEditList() { Clear(); }
    TqvInplaceEditList(const TqvInplaceEditList&) = delete;
    TqvInplaceEditList& operator=(const TqvInplaceEditList&) = delete;

    // The editor for these properties: the one bound to them, a free one, or a new one. Its own are a fresh copy.
    TqvCustomEdit& AcquireEdit(const TqvCustomEditProperties& properties);
    // The same without a new editor and without the copy. Null when there is none.
    TqvCustomEdit* LookupEdit(const TqvCustomEditProperties& properties);

    // A free editor, or a new one. It stays free, and the caller sets its properties.
    TqvCustomEdit& GetEditByClass(TqvCustomEditClass edit_class);
    TqvCustomEdit& GetEditByPropertiesClass(const ClassInfo& properties_class);
    TqvCustomEdit* FindEditByPropertiesClass(const ClassInfo& properties_class);

    // Frees the editor of these properties for others.
    void DetachProperties(const TqvCustomEditProperties& properties);
    // Releases it.
    void RemoveEdit(const TqvCustomEditProperties& properties);
    void Clear();

    std::vector<TqvCustomEdit*> Edits() const;
    int Count() const { return int(Edits().size()); }

private:
    struct Entry {
        WeakLink<TqvCustomEdit> Edit;
        TqvCustomEditClass Class;
        WeakLink<const TqvCustomEditProperties> Properties;
    };
    Entry* FindBound(const TqvCustomEditProperties& properties);
    Entry* FindFree(TqvCustomEditClass edit_class);
    Entry& Append(TqvCustomEditClass edit_class);

    TComponent* editors_owner_;
    std::vector<Entry> entries_;
};

}  // namespace kwv

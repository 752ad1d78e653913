// How an editor reaches its data.
#pragma once

#include "library/editors/description/default_values.h"
#include "platform/values/variant.h"

namespace kwv {

class TAction;
class TqvCustomEdit;

// This class binds to nothing: the value lives in the editor. A descendant reads it from a field and writes it back.
class TqvEditDataBinding : public TPersistent {
public:
    explicit TqvEditDataBinding(TqvCustomEdit& edit, std::unique_ptr<TqvCustomEditDefaultValuesProvider> provider =
                                                         std::make_unique<TqvCustomEditDefaultValuesProvider>());

    TPersistent* GetOwner() const override;
    TqvCustomEdit& Edit() const { return edit_; }
    TqvCustomEditDefaultValuesProvider& DefaultValuesProvider() const { return *provider_; }
    // The provider answers differently now. Of the editors that share a repository item only this one follows.
    virtual void DefaultValuesChanged();

    // --- the link
    bool IsDataAvailable() const { return provider_->IsDataAvailable(); }
    virtual bool IsLinkedToData() const { return false; }
    virtual bool CanEditData() const { return IsDataAvailable(); }
    virtual bool ReadOnly() const { return !IsDataAvailable(); }
    // Called when the editor is loaded, gets its first parent, or is renamed.
    virtual void UpdateLink() {}
    virtual bool ExecuteAction(TAction&) { return false; }
    virtual bool UpdateAction(TAction&) { return false; }

    // --- editing
    // A person is about to make the first change. False refuses it.
    virtual bool StartEditing();
    // Whether editing has begun, so that further changes need no permission.
    virtual bool GetEditing() const;
    // Whether there is anything to post.
    virtual bool GetEditingDefault() const { return GetEditing(); }
    virtual bool GetModified() const;
    virtual bool IsValueUnmodified() const;
    virtual void DisplayTextChanged();
    // Abandons the changes.
    virtual void RevertState();

    // --- the value
    virtual Variant GetStoredValue() const;
    // Takes the value that the editor posts.
    virtual void StoreValue(const Variant&) {}
    virtual Variant GetStoredDisplayValue() const;
    virtual void StoreDisplayValue(const Variant& display_value);
    // Has the editor show the value anew.
    virtual void RefreshDisplayValue();

private:
    TqvCustomEdit& edit_;
    std::unique_ptr<TqvCustomEditDefaultValuesProvider> provider_;
};

}  // namespace kwv

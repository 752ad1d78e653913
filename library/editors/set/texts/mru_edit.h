// A combo box that remembers what was entered: each text that is confirmed goes to the top of its list of the most
// recently used ones. Beside the arrow it has an ellipsis with an event of its own.
#pragma once

#include "library/editors/dropdown/combo_box.h"

namespace kwv {

class TqvCustomMRUEditProperties;

using TqvMRUEditDeleteLookupItemEvent = Event<TqvCustomMRUEditProperties&, int /*item_index*/>;

class TqvCustomMRUEditProperties : public TqvCustomComboBoxProperties {
public:
    static constexpr int EllipsisButton = 1;

    explicit TqvCustomMRUEditProperties(TPersistent* owner = nullptr);
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    // --- the list
    // Puts the text first, or moves it there. An empty one is ignored. A sorted list keeps its order, but knows which
    // of its items was used last.
    enum class NotifyNew : bool { No, Yes };
    virtual void AddItem(const QString& text, NotifyNew notify = NotifyNew::No);

    // The oldest items beyond it are deleted. 0: no limit.
    int MaxItemCount() const { return max_item_count_; }
    void SetMaxItemCount(int value);
    // Fires while the item is still there.
    TqvMRUEditDeleteLookupItemEvent OnDeleteLookupItem;

    // --- the ellipsis. While it shows, it is the button that carries ButtonGlyph.
    bool ShowEllipsis() const { return show_ellipsis_; }
    void SetShowEllipsis(bool value);
    // For the ellipsis alone. It takes the place of the event that other editors have for all their buttons.
    TNotifyEvent OnButtonClick;

    TqvCustomEditClass GetEditorClass() const override;
    void TransferRuntimeData(TqvCustomEditProperties& target) const override;

protected:
    virtual void NotifyNewLookupDisplayText(const QString& text) { OnNewLookupDisplayText(*this, text); }

    void AssignSettings(const TqvCustomEditProperties& source) override;
    void DoChanged() override;

private:
    TqvEditButton* Ellipsis() const;
    void TrimItems();
    int OldestItem() const;
    void MarkAsUsed(const QString& item);

    QStringList used_;  // The items that were used, the last one first.
    int max_item_count_ = 0;
    bool show_ellipsis_ = true;
};

class TqvMRUEditProperties : public TqvCustomMRUEditProperties {
public:
    using TqvCustomMRUEditProperties::TqvCustomMRUEditProperties;
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
};

class TqvCustomMRUEdit : public EditorWith<TqvCustomComboBox, TqvCustomMRUEditProperties> {
public:
    using EditorWith::EditorWith;
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    // Puts the text first in the list. One that is new there fires OnNewLookupDisplayText before.
    virtual void AddItem(const QString& text);

    bool AcceptsFreeText() const override { return IsFreeTextInput(); }
    void CloseUp(TqvEditCloseUpReason reason) override;

protected:
    void DoButtonClick(int visible_index) override;
    void DoEditKeyDown(int& key, ShiftState shift) override;
    void LookupItemSelected() override;
    void StoreDisplayValue(const Variant& display_value) override;
};

class TqvMRUEdit : public EditorWith<TqvCustomMRUEdit, TqvMRUEditProperties> {
public:
    using EditorWith::EditorWith;
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
};

}  // namespace kwv

// The editor for one line of text, and the base of every editor that shows its value as a text.
//
// An inner edit holds the text. While the editor has the focus the person changes that text, and the value follows
// when it is validated; at any other time the text follows the value. With lookup items, a typed beginning is completed
// to an item, whose rest stays selected: the find selection. It lasts until the caret moves or nothing is found.
#pragma once

#include "library/editors/control/custom_edit.h"
#include "library/editors/text/lookup_steps.h"
#include "library/editors/text/text_edit_properties.h"

namespace kwv {

class TqvCustomTextEditViewInfo;
struct TFormatSettings;

// The whole text after something was put in place of the selection.
struct TextInsertion {
    QString Text;
    int Caret = 0;
};

class TqvCustomTextEdit : public EditorWith<TqvCustomEdit, TqvCustomTextEditProperties> {
public:
    explicit TqvCustomTextEdit(TComponent* owner = nullptr, EditPlacement placement = EditPlacement::Standalone);
    ~TqvCustomTextEdit() override;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    // --- settings
    TqvEditEditingStyle EditingStyle() const { return ActiveProperties().GetEditingStyle(); }
    // Whether an Enter that nobody has a use for beeps.
    bool BeepOnEnter = true;
    // Whether any text can be typed and read: there is no password, mask or fixed list, and it isn't read-only.
    virtual bool IsFreeTextInput() const;

    // --- text and value (text_edit_text.cpp)
    QString GetText() const override { return GetTextForMessage(); }
    // Sets the value that the text stands for, unless the properties refuse the text.
    void SetText(const QString& value) override;
    // Sets the text for the person: DoEditing has to agree, and the editor is modified afterwards.
    virtual void SetEditText(const QString& text);
    // The text in the inner edit.
    QString ComposeDisplayText() const override;
    Variant ConvertDisplayValueToEditValue(const Variant& display_value, EditFocus) override { return display_value; }
    // Whether a person is in the middle of a text. The program may have stored it meanwhile.
    bool IsHalfTyped() const { return EditModified() || is_stored_half_typed_; }

    // --- selection and clipboard (text_edit_selection.cpp). An editor without a caret reads as having no selection.
    int SelStart() const;
    void SetSelStart(int value);
    int SelLength() const;
    void SetSelLength(int value);
    void SetSelection(int start, int length);
    QString SelText() const;
    // While the editor has the focus, this and ClearSelection act for the person.
    virtual void SetSelText(const QString& text);
    virtual void ClearSelection();
    // The end of the selection at which the caret stands.
    int GetCaretCharIndex() const;
    void SelectAll() override;
    void SetInternalText(const QString& text, Post post) override;
    void CopyToClipboard() override;
    void CutToClipboard() override;
    void PasteFromClipboard() override;

    // --- lookup items (text_edit_lookup.cpp)
    // Null when the properties name no class for them.
    TqvCustomTextEditLookupData* LookupData() const { return lookup_data_.get(); }
    // −1: the text is no item.
    virtual int ItemIndex() const;
    virtual void SetItemIndex(int index);
    virtual TPersistent* ItemObject() const;
    bool IsFindSelectionShown() const { return is_find_selection_shown_; }

    void Activate(TqvEditDataSlot& edit_data) override;
    bool OwnsWindow(const TWinControl* window) const override;

    // --- what its view asks
    TqvCustomTextEditViewInfo& ViewInfo() const;
    bool InnerEditDisplaysValue() const override;

protected:
    friend class TqvCustomInnerTextEdit;
    friend class TqvCustomTextEditLookupData;
    template <class>
    friend class TqvInnerTextControl;

    // --- its inner edit (text_edit.cpp)
    void Initialize() override;
    void BeforeDestruction() override;
    TCustomEdit* CreateInnerEdit() override;
    void InitializeInnerEdit() override;
    void ApplyPropertiesChange() override;
    void ApplyReadOnly() override;
    void StyleChanged(TqvContainerStyle& style) override;
    void AdjustInnerEditPosition() override;
    virtual int GetInnerEditHeight() const;
    // Shows of the inner edit only what lies in the client rectangle, and nothing while the editor paints the text.
    void UpdateInnerEditRegion();
    std::optional<TRect> CalculateInnerControlRegion(const TRect& client, const TControl& control) const override;
    // The regional formats have changed.
    virtual void FormatSettingsChanged();
    // Called before that while a person is typing. The text was typed in the former formats, and has to mean the same
    // in those that are in force now.
    virtual void RewriteTypedText(const TFormatSettings& former);
    // Called after the selection of the inner edit was set by code.
    virtual void InnerEditSelectionSet() {}
    // Called after the inner edit was told to undo.
    virtual void AfterUndo() {}

    // --- text and value (text_edit_text.cpp)
    void Dispatch(TMessage& message) override;
    // What Text reads and sets, and so do WM_GETTEXT and WM_SETTEXT. The second answers whether the text was taken.
    virtual QString GetTextForMessage() const { return ComposeDisplayText(); }
    virtual bool SetTextFromMessage(const QString& text) { return InternalSetDisplayText(text); }
    void SynchronizeDisplayValue() override;
    bool IsSynchronizing() const { return is_synchronizing_; }
    void SyncEditValueFromText() override;
    void InternalSetDisplayValue(const Variant& display_value) override;
    bool InternalSetDisplayText(const QString& text) override;
    void SetInnerEditDisplayValue(const Variant& display_value) override;
    void RefreshDisplayText() override;
    void InnerEditChanged() override;
    Variant GetEditingValue() const override { return ComposeDisplayText(); }
    bool IsEditingAllowed() const override { return EditingStyle() != TqvEditEditingStyle::NoEdit; }
    // Called when the settings have changed. The second one brings an ordered value inside its bounds.
    virtual void ApplyValueBoundsIfNeeded();
    virtual void ApplyValueBounds() {}

    // --- insertions (text_edit_selection.cpp)
    // What it would give to put the text in place of the selection. Nothing when that is refused.
    virtual std::optional<TextInsertion> PrepareTextInsertion(const QString& text);
    // The text of the clipboard. An editor for one line takes only the first.
    QString TextToPaste() const;
    void StoreOwnTyping() override;
    // Whether SetInternalText is at work, which acts for the person although the editor may not have the focus.
    bool IsInsertingText() const { return is_inserting_text_; }
    bool DoInnerControlDefaultHandler(TMessage& message) override;

    // --- keys and the wheel (text_edit_keys.cpp)
    void KeyPress(QChar& key) override;
    void DoEditKeyDown(int& key, ShiftState shift) override;
    void DoEditKeyPress(QChar& key) override;
    bool DoMouseWheel(ShiftState shift, int delta, TPoint screen) override;
    void MouseDown(MouseButton button, ShiftState shift, int x, int y) override;
    bool IsValueChangingKey(int key, ShiftState shift) const override;
    bool IsValueChangingChar(QChar key) const override;
    bool IsValidChar(QChar key) const override;
    bool WantsNavigationKeys() const override { return true; }
    // Whether Up, Down, PgUp and PgDn move the caret. Otherwise they go to OnAfterKeyDown.
    virtual bool InnerEditWantsVerticalKeys() const { return false; }
    // Enter or Escape has closed a popup: the character that follows the key is to do nothing.
    void SwallowCloseKey() { swallows_close_key_ = true; }

    // --- lookup items (text_edit_lookup.cpp)
    // Whether keys and the wheel step through the items. Otherwise they are for whatever is around the editor.
    virtual bool CanNavigateLookupItems() const { return false; }
    // One step for the person, with the events and the posting that follow a new item.
    void NavigateLookupItems(LookupDirection direction, LookupWrap wrap = LookupWrap::No);
    bool IsNavigatingLookupItems() const { return is_navigating_; }
    // Shows the item that the lookup data has chosen.
    virtual void LookupItemSelected();
    virtual Variant ItemIndexToLookupKey(int index) const { return index; }
    virtual int LookupKeyToItemIndex(const Variant& key) const { return key.ToInt(); }
    virtual Variant LookupKeyToEditValue(const Variant& key);
    // The key of the chosen item, or −1.
    Variant LookupKey() const;
    // In this scope it is the lookup that changes the text, so it needn't follow the text.
    [[nodiscard]] InScope<bool> LookupTextChange() { return {is_lookup_changing_text_, true}; }
    bool IsLookupChangingText() const { return is_lookup_changing_text_; }

    void SetFindSelection(bool value);
    virtual void ResetFindSelection();
    // Shows the first item that begins with the text, with its rest selected. Answers whether there is one.
    bool IncrementalLocate(QString beginning);
    bool CanTypeForLookup() const;

    // After a change of the settings: shows the value anew, unless something has been typed.
    virtual void ValidateLookupText();
    virtual void DoNewLookupDisplayText(const QString& text);
    void ValidateDisplayValue(TqvEditValidation& validation) override;
    void StoreDisplayValue(const Variant& display_value) override;
    void DoExit() override;

private:
    void ApplyInnerEditSettings();
    QChar InnerPasswordChar() const;

    Variant DisplayValueOfEditValue() const;
    bool SetTextOnce(const QString& text);
    void RegroupThousands();
    enum class Deletion : bool { Before, Behind };
    void PassThousandSeparator(Deletion direction);

    bool HasReadableSelection() const;
    bool ActsForPerson() const { return Focused() || is_inserting_text_; }

    bool SearchesWhileTyping() const;
    bool CanStepThroughItems() const;
    bool LookUpCharacter(QChar key);
    bool LookUpBackspace();
    bool LookUpTypedText(const QString& typed);
    void ShowFindSelection();

    std::unique_ptr<TqvCustomTextEditLookupData> lookup_data_;
    Listening formats_, former_formats_;
    QChar first_half_;  // Of a surrogate pair that is being typed.
    bool is_stored_half_typed_ = false;
    bool is_synchronizing_ = false;
    bool is_setting_text_ = false;
    bool is_inserting_text_ = false;
    bool is_adjusting_inner_edit_ = false;
    bool is_find_selection_shown_ = false;
    bool is_lookup_changing_text_ = false;
    bool is_navigating_ = false;
    bool is_choosing_by_code_ = false;
    bool swallows_close_key_ = false;
};

class TqvTextEdit : public EditorWith<TqvCustomTextEdit, TqvTextEditProperties> {
public:
    using EditorWith::EditorWith;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    bool AcceptsFreeText() const override { return IsFreeTextInput(); }
};

}  // namespace kwv

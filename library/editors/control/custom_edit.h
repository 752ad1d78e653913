// The base of all editors. It stands on a form by itself, or in place: hidden until its owner activates it over a cell.
//
// The way of a value:
//   1. EditValue is what code reads and sets. The editor shows it as a display value, mostly a text.
//   2. Before a person changes the display, DoEditing must agree. The editor is then modified.
//   3. ValidateEdit checks the display and turns it into EditValue. Leaving the editor validates; what is refused
//      raises EqvEditValidationError, and the focus stays.
//   4. PostEditValue hands the value on: to the data binding, or in place to OnPostEditValue.
//
// All settings are read from ActiveProperties. This class has a value but no display: descendants bring that.
#pragma once

#include "library/editors/control/edit_container.h"
#include "library/editors/control/edit_state.h"
#include "library/editors/description/edit_data_binding.h"
#include "library/editors/description/edit_repository.h"
#include "platform/windows/timer.h"

namespace kwv {

class TCustomEdit;

using TqvEditEditingEvent = Event<TPersistent& /*sender*/, bool& /*can_edit*/>;
// The owner of an in-place editor keeps this between activations. The editor makes it when it needs one.
using TqvEditDataSlot = std::unique_ptr<TqvCustomEditData>;

class TqvCustomEdit : public TqvCustomEditContainer, private IqvEditRepositoryItemListener {
public:
    using Pending = TqvEditChangeEventsCatcher::Pending;
    enum class IfInvalid : std::uint8_t { Raise, AnswerFalse };
    enum class Validate : std::uint8_t { No, Yes };

    // Descendants inherit this constructor, and do their own work in Initialize.
    explicit TqvCustomEdit(TComponent* owner = nullptr, EditPlacement placement = EditPlacement::Standalone);
    ~TqvCustomEdit() override;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    // --- settings
    virtual const ClassInfo& GetPropertiesClass() const { return TqvCustomEditProperties::Info(); }
    TqvCustomEditProperties& Properties() const { return *properties_; }
    // Those of the repository item while there is one, otherwise its own.
    TqvCustomEditProperties& ActiveProperties() const;
    void AssignOwnProperties(const TqvCustomEditProperties& source) { properties_->Assign(source); }
    TqvEditRepositoryItem* RepositoryItem() const { return repository_item_; }
    // EqvEditError when the item isn't acceptable; the old one then stays.
    void SetRepositoryItem(TqvEditRepositoryItem* item);
    virtual bool IsRepositoryItemAcceptable(const TqvEditRepositoryItem* item) const;
    // Stored forms have this entry. It never fires.
    TNotifyEvent PropertiesEvents;

    // Fires an event of the properties, with the editor as sender: first of its own, then of the repository item's.
    template <class Holder, class... Parameters, class... Arguments>
    void Fire(Event<Parameters...> Holder::* event, Arguments&&... arguments) {
        const auto answer = AwaitAnswer();
        (static_cast<Holder&>(Properties()).*event)(*this, arguments...);
        if (repository_item_)
            (static_cast<Holder&>(ActiveProperties()).*event)(*this, arguments...);
    }
    template <class Holder, class... Parameters>
    bool HasHandler(Event<Parameters...> Holder::* event) const {
        return static_cast<Holder&>(Properties()).*event || static_cast<Holder&>(ActiveProperties()).*event;
    }

    // --- the value (edit_value.cpp)
    virtual Variant EditValue() const { return edit_value_; }
    // Ignored while LockEditValueSetting holds. The editor isn't modified afterwards.
    virtual void SetEditValue(const Variant& value);
    // Sets it whatever locks there are, and unchecked.
    virtual void SetEditValueSilently(const Variant& value) { InternalSetEditValue(value, Validate::No); }
    virtual void Clear() { SetEditValue(GetNullEditValue()); }
    // What is being typed while that isn't validated yet, otherwise EditValue.
    virtual Variant GetCurrentValue() const;
    virtual QString ComposeDisplayText() const { return {}; }
    virtual Variant ConvertDisplayValueToEditValue(const Variant& /*display_value*/, EditFocus) { return {}; }
    // Whether values are now converted as for editing, and the same answer as the conversions take it.
    bool IsFocusedForValueConversion() const;
    EditFocus FocusForValueConversion() const { return FocusedIf(IsFocusedForValueConversion()); }
    // Replaces the selection by a text, as if it had been typed.
    enum class Post : std::uint8_t { No, Yes };
    virtual void SetInternalText(const QString&, Post) {}
    virtual void SelectAll() {}
    virtual void CopyToClipboard() {}
    virtual void CutToClipboard() {}
    virtual void PasteFromClipboard() {}

    // --- changes by a person (edit_value.cpp)
    // Whether the person may change the value now. Asks OnEditing before the first change.
    bool DoEditing();
    TqvEditEditingEvent OnEditing;
    virtual bool CanModify() const;
    virtual bool IsValueReadOnly() const;
    // Whether any text may be typed, and not only what a mask or a list allows.
    virtual bool AcceptsFreeText() const { return false; }
    // Whether the display has changed since the value was set or the editor was entered.
    bool EditModified() const { return modified_.EditModified; }
    // Unlike EditModified this outlasts Escape.
    bool ModifiedAfterEnter() const { return modified_.ModifiedAfterEnter; }
    // True sets both flags and makes validation due.
    void SetModified(bool value);
    // False clears both flags.
    void SetModifiedAfterEnter(bool value);
    void SetEditModifiedFlag(bool value) { modified_.EditModified = value; }
    // Whether a change by the person, or its taking back, hasn't reached the data yet.
    bool IsPostDue() const { return modified_.IsPostDue; }
    void DoModifiedByUser();
    // The same for a typed letter that has found another item: OnClick comes behind OnChange.
    void DoItemTyped();
    // Abandons the changes, as Escape does.
    void RevertState() { binding_->RevertState(); }
    bool CanResetOnEscape() const { return IsDataBound() || ActiveProperties().IsEditValueRestorable(); }

    // --- locks. Each holds for the scope of what it answers: `const auto lock = LockClick();`
    [[nodiscard]] TqvEditChangeEventsCatcher::Lock LockChangeEvents(Pending pending = Pending::Fire) {
        return {change_events_, pending};
    }
    bool IsChangeEventsLocked() const { return change_events_.IsLocked(); }
    [[nodiscard]] CountInScope LockClick() { return CountInScope(click_locks_); }
    [[nodiscard]] CountInScope LockEditValueSetting() { return CountInScope(value_locks_); }
    // Both modified flags are put back when the scope ends.
    [[nodiscard]] InScope<TqvEditModifiedState> PushModifiedState() { return {modified_, modified_}; }
    // What changes the value in this scope does so for the person: it needs DoEditing and leaves the editor modified.
    [[nodiscard]] InScope<bool> AsUserAction(bool is_user_action = true) { return {is_user_action_, is_user_action}; }
    bool IsUserAction() const { return is_user_action_; }

    // --- validation and posting (edit_validation.cpp)
    bool ValidateEdit(IfInvalid if_invalid = IfInvalid::Raise);
    bool IsValidating() const { return is_validating_; }
    // Whether the person may go on typing behind a check: the program has closed the editor to him, or it saves and he
    // has pressed nothing since his last letter. By Enter, a button or an arrow key he says that he has finished.
    bool MayTypingGoOn() const;
    void DoOnValidate(TqvEditValidation& validation);
    bool CanPostEditValue() const;
    void PostEditValue(Validate validate = Validate::Yes);
    // Posts when the properties ask for ImmediatePost and there is something to post.
    void PostIfImmediate(Validate validate = Validate::Yes);
    bool IsPosting() const { return is_posting_; }
    // Validates and posts, as leaving the editor does.
    enum class FireExit : std::uint8_t { No, Yes };
    void ValidateOnExit(FireExit fire_exit);
    TqvEditDataBinding& DataBinding() const { return *binding_; }
    bool IsDataBound() const { return binding_->DefaultValuesProvider().IsDataBound(); }
    void DoOnClosePopup(TqvEditCloseUpReason reason) { Fire(&TqvCustomEditProperties::OnPopupClosed, reason); }

    // --- in place (edit_activation.cpp)
    EditPlacement Placement() const { return placement_; }
    bool IsInplace() const final { return placement_ == EditPlacement::Inplace; }
    // Shows the editor and gives it the focus. It has its parent, its bounds and its value by then.
    virtual void Activate(TqvEditDataSlot& edit_data);
    // Activates it and types the character.
    virtual void ActivateByKey(QChar key, TqvEditDataSlot& edit_data);
    // Activates it and repeats in it the press or release that happened at this point of the parent.
    virtual void ActivateByMouse(ShiftState shift, TPoint at, TqvEditDataSlot& edit_data);
    // Validates, and raises when that fails. The owner then takes EditValue and hides the editor.
    virtual bool Deactivate();
    // Whether the window is the editor's, lies inside it, or belongs to one of its popups.
    virtual bool OwnsWindow(const TWinControl* window) const;
    // The keys that the editor has no use for, and those that move between cells. The handler may set the key to 0.
    Event<TWinControl& /*sender*/, int& /*key*/, ShiftState> OnAfterKeyDown;
    void DoAfterKeyDown(int& key, ShiftState shift) { OnAfterKeyDown(*this, key, shift); }
    // The owner writes EditValue into its cell.
    TNotifyEvent OnPostEditValue;
    // The cell that it edits, for the events that ask about one.
    TqvInplaceEditPosition InplacePosition;
    // Whether a dialog, a menu or a handler is open, which may still write into the editor. What it writes is meant for
    // the present cell, so the owner takes another editor for the next one.
    virtual bool AwaitsAnswer() const { return answers_awaited_ > 0 || is_asking_to_edit_; }
    [[nodiscard]] CountInScope AwaitAnswer() { return CountInScope(answers_awaited_); }
    // Where the text stands inside the editor. The owner may change it to match its cells.
    TqvEditContentParams ContentParams;

    // --- look (edit_view.cpp)
    TqvCustomEditStyle& Style(ContainerState state = ContainerState::Normal) const {
        return static_cast<TqvCustomEditStyle&>(TqvContainer::Style(state));
    }
    TqvCustomEditStyle& StyleFocused() const { return Style(ContainerState::Focused); }
    TqvCustomEditStyle& StyleDisabled() const { return Style(ContainerState::Disabled); }
    TqvCustomEditStyle& StyleHot() const { return Style(ContainerState::Hot); }
    TqvCustomEditStyle& ActiveStyle() const { return static_cast<TqvCustomEditStyle&>(GetActiveStyle()); }
    TqvCustomEditViewInfo& ViewInfo() const;
    bool Transparent() const { return transparent_; }
    void SetTransparent(bool value);
    bool IsNativeStyle() const override;
    TColor GetBackgroundColor() const override;

    // --- what its view asks
    using TqvContainer::GetHotTrackBounds;
    virtual bool IsTransparent() const { return transparent_ && !IsInplace(); }
    virtual bool HasParentBackground() const { return false; }
    // Whether it is painted for another record than the one that it edits.
    virtual bool IsPaintCopy() const { return IsDataBound() && IsPaintingCopy(); }
    // Whether the buttons are windows that paint themselves.
    virtual bool IsButtonsPaintedByEdit(const TCanvas&) const { return false; }
    // The button on which the mouse was pressed, among the visible ones. −1: none.
    int PressedButtonIndex() const { return pressed_button_; }
    // Null in an editor that holds no text.
    TCustomEdit* InnerEdit() const { return inner_edit_; }
    bool HasInnerEdit() const { return inner_edit_ != nullptr; }
    // Whether the inner edit can be seen. Otherwise the editor paints the value.
    virtual bool InnerEditDisplaysValue() const { return false; }
    // Among the visible buttons. −1: none.
    virtual int GetButtonIndexAt(TPoint at) const;

    // --- size (edit_size.cpp)
    // Whether the height follows the font, and the width the buttons where the properties ask for that.
    bool AutoSize() const { return auto_size_; }
    virtual void SetAutoSize(bool value);

    // --- as a control
    bool IsReadOnly() const override { return IsValueReadOnly(); }
    // Whether it has the focus, or gets it when its form becomes the active one.
    virtual bool IsFocusedOrActive() const;
    virtual bool WantsTabKey() const { return IsInplace(); }
    void SetParent(TWinControl* parent) override;
    void SetName(const QString& name) override;
    bool ExecuteAction(TAction& action) override;
    bool UpdateAction(TAction& action) override;
    void DefineProperties(ExtraEntries& entries) override;

protected:
    friend class TqvCustomEditData;
    friend class TqvEditChangeEventsCatcher;
    friend class TqvEditDataBinding;

    // --- its parts (custom_edit.cpp)
    void Initialize() override;
    void BeforeDestruction() override;
    void Loaded() override;
    // Answers CreateInnerControl of the class that it wants. The editor then listens to it.
    virtual TCustomEdit* CreateInnerEdit() { return nullptr; }
    virtual void InitializeInnerEdit();
    virtual std::unique_ptr<TqvEditDataBinding> CreateDataBinding();
    // Called after each change of the active properties, and when others become the active ones.
    virtual void ApplyPropertiesChange();
    virtual void BeforeRepositoryItemChange() {}
    virtual void AfterRepositoryItemChange() {}
    // Tells the inner edit whether it is read-only.
    virtual void ApplyReadOnly();

    // --- the display, which descendants bring
    // Shows EditValue.
    virtual void SynchronizeDisplayValue() {}
    // Takes EditValue from the display.
    virtual void SyncEditValueFromText() {}
    // Shows a display value and, unless that is a user action, takes EditValue from it.
    virtual void InternalSetDisplayValue(const Variant&) {}
    // The same for a text that is checked first. Answers whether it was taken.
    virtual bool InternalSetDisplayText(const QString&) { return false; }
    // Only shows a display value.
    virtual void SetInnerEditDisplayValue(const Variant&) {}
    // Brings up to date the text that the editor paints itself.
    virtual void RefreshDisplayText() {}
    // Whether the value is shown anew when the editor is entered and left.
    virtual bool NeedsDisplayRefresh() const { return true; }
    // The value that the display stands for, before it is validated.
    virtual Variant GetEditingValue() const { return EditValue(); }
    virtual Variant ConvertToDisplayValue(const Variant& edit_value, EditFocus focus) const;

    // --- the value (edit_value.cpp)
    virtual Variant GetNullEditValue() const { return Variant::Null(); }
    virtual bool EditValueIsStored() const { return !EditValue().IsNull(); }
    // As SetEditValue, but OnClick may fire: for values that the person has chosen.
    virtual void ChangeEditValue(const Variant& value);
    // Where every new value arrives. An editor that checks the values of code leaves that out for Validate::No.
    virtual void InternalSetEditValue(const Variant& value, Validate validate);
    // Takes the value that the display shows already: marks the editor and fires the events, as for any new value.
    void AdoptEditValue(const Variant& value);
    // Only keeps it.
    void KeepEditValue(const Variant& value) { edit_value_ = value; }
    virtual void RestoreEditValue();
    // False for an editor that is never changed by typing.
    virtual bool IsEditingAllowed() const { return true; }
    // Whether DoEditing is waiting for OnEditing or for the data binding.
    bool IsAskingToEdit() const { return is_asking_to_edit_; }
    virtual void InnerEditChanged();
    // These two mind the lock on the events; the two below them fire at once.
    virtual void DoChange();
    virtual void DoEditValueChanged();
    virtual void FireOnChange();
    virtual void FireOnEditValueChanged();

    // --- validation (edit_validation.cpp)
    virtual void ValidateDisplayValue(TqvEditValidation& validation);
    // Takes a display value that has passed.
    virtual void StoreDisplayValue(const Variant& display_value);
    // Brings the focus back, selects all, and raises: the text, or EAbort when it is empty.
    [[noreturn]] void HandleValidationError(const QString& error_text);
    bool IsValidated() const { return is_validated_; }
    void SetValidated(bool value) { is_validated_ = value; }

    // --- focus (edit_focus.cpp)
    void DoEnter() override;
    void DoExit() override;
    void StoreOwnTyping() override;
    void DropOwnTyping() override { DropRefused(); }
    void FocusChanged() override;
    // Called when the editor is entered, but not when the focus comes back to it after an error.
    virtual void EnterEdit();
    // Called when it has gained or lost the focus.
    virtual void EditFocusChanged();
    bool IsRefocusingAfterError() const { return is_refocusing_; }

    // --- keys and the clipboard (edit_keys.cpp)
    bool NeedsKey(int key, ShiftState shift) override;
    void KeyDown(int& key, ShiftState shift) override;
    void KeyPress(QChar& key) override;
    void KeyUp(int& key, ShiftState shift) override;
    bool MovesFocusOnTab() const override { return false; }
    void Dispatch(TMessage& message) override;
    bool DoInnerControlDefaultHandler(TMessage& message) override;
    // What the editor makes of a key after OnKeyDown, OnKeyPress and OnKeyUp. A key that is used up becomes 0.
    virtual void DoEditKeyDown(int& key, ShiftState shift);
    virtual void DoEditKeyPress(QChar& key) { CanKeyPressModifyEdit(key); }
    virtual void DoEditKeyUp(int& /*key*/, ShiftState) {}
    virtual void TabPressed(ShiftState) {}
    // Whether the key is kept from OnKeyDown.
    virtual bool IsOwnKey(int key, ShiftState shift) const { return IsClickKey(key, shift); }
    bool IsClearOrClickKey(int key, ShiftState shift) const;
    // Whether the key or character would change the value, so that DoEditing has to agree.
    virtual bool IsValueChangingKey(int /*key*/, ShiftState) const { return false; }
    virtual bool IsValueChangingChar(QChar) const { return false; }
    virtual bool CanKeyDownModifyEdit(int key, ShiftState shift);
    // Clears a character that is refused.
    virtual bool CanKeyPressModifyEdit(QChar& key);
    virtual bool IsValidChar(QChar key) const;
    // Whether the arrows, Home, End and the page keys stay in the editor. Otherwise they go to OnAfterKeyDown.
    virtual bool WantsNavigationKeys() const { return false; }
    // Whether a key that is left over after DoEditKeyDown goes to OnAfterKeyDown.
    virtual bool NeedsAfterKeyDown(int /*key*/, ShiftState) const { return false; }
    // Whether the last key was an Escape that abandoned the changes. Its character is then swallowed.
    bool IsEscapeHandled() const { return is_escape_handled_; }
    // Does what may put typed letters into the inner edit.
    void TakeTyping(const std::function<void()>& take);
    // Lets the inner edit cut, paste or undo by itself, without asking the editor again.
    void PassToInnerEdit(int msg);
    bool IsPassingToInnerEdit() const { return is_passing_to_inner_edit_; }

    // --- mouse and buttons (edit_mouse.cpp). Buttons are counted among the visible ones.
    void MouseDown(MouseButton button, ShiftState shift, int x, int y) override;
    void DoClick() override;
    void DblClick() override;
    void HandleMouseStateUpdate() override;
    virtual void DoButtonDown(int /*visible_index*/) {}
    virtual void DoButtonUp(int /*visible_index*/) {}
    virtual void DoButtonClick(int visible_index);
    virtual void ClickDefaultButton();
    int GetDefaultButtonIndex() const;
    virtual bool CanClickWhileLoading() const { return false; }
    bool IsClickLocked() const { return click_locks_ > 0; }
    bool IsMouseWheelAllowed(ShiftState shift) const;
    void DragOver(TPersistent& source, TPoint at, DragState state, bool& accept) override;
    void DragDrop(TPersistent& source, TPoint at) override;
    TControl* DropTarget() override;
    QString GetHintText(int part) const;

    // --- in place (edit_activation.cpp)
    // Null for an editor that has nothing to remember.
    virtual std::unique_ptr<TqvCustomEditData> CreateEditData() { return nullptr; }
    // That of the present activation.
    TqvCustomEditData* ActivationData() const { return activation_data_.Get(); }
    // ActivationData is new or was cleared: it is to be filled from the properties.
    virtual void HandleClearedEditData() {}
    // Whether the character that activates the editor is typed into it.
    virtual bool CanForwardActivationKey(QChar) const { return true; }
    // Repeats in a window the press or the release that has activated the editor. The point is the window's.
    static void ReplayMouse(TWinControl& window, ShiftState shift, TPoint at);
    void GetTabOrderList(std::vector<TWinControl*>& list) const override;

    // --- layout and painting (edit_view.cpp)
    TqvContainerStyleClass GetStyleClass() const override { return properties_->GetStyleClass(); }
    TqvContainerStyleValues UnpublishedStyleValues() const override { return EditStyleValues; }
    std::unique_ptr<TqvContainerViewInfo> CreateViewInfo() const override;
    // For this editor in its present state.
    virtual std::unique_ptr<TqvCustomEditViewData> CreateViewData();
    virtual void InitializeViewData(TqvCustomEditViewData& view_data);
    void InitializeContentParams();
    void CalculateViewInfoAt(const EditMouse& mouse);
    void CalculateViewInfoAtCursor();
    void DoUpdateState(TPoint at, MouseButton button, ShiftState shift, bool is_mouse_event) override;
    void SyncInnerControlAppearance() override;
    void StyleChanged(TqvContainerStyle& style) override;
    TRect GetBorderExtent() const override;
    bool HasTransparentBackground() const override { return HasParentBackground() || IsTransparent(); }
    void Paint(TCanvas& canvas) override;
    virtual void PaintCopy(TCanvas& canvas);

    // --- size (edit_size.cpp)
    bool CanResize(int& width, int& height) override;
    void RequestAlign() override;
    // Takes the size that the content needs, and then places the inner edit.
    void AlignInnerControl() override;
    virtual void AdjustInnerEditPosition();
    virtual bool CanAutoSize() const { return auto_size_ && !IsInplace(); }
    virtual void AutoSizeChanged() {}
    virtual bool IsButtonsAutoWidth() const;
    virtual bool IsWidthFixedOnAutoSize() const { return false; }
    bool CanAutoWidth() const;
    bool IsPlacedByProgram() const { return Align() == Align::Custom; }
    bool IsWidthFixed() const { return CanAutoSize() && IsWidthFixedOnAutoSize(); }
    virtual TqvEditSizeProperties GetEditSizeParameters() const;
    TSize CalculateAutoSize(TSize size);
    // An editor whose width follows its content may keep its right or lower edge, or its middle, where it is.
    virtual bool UsesAnchorX() const { return false; }
    virtual bool UsesAnchorY() const { return false; }
    virtual bool UsesAnchors() const { return UsesAnchorX() || UsesAnchorY(); }
    virtual void CalculateAnchors();

private:
    void ItemDestroying(TqvEditRepositoryItem&) override { SetRepositoryItem(nullptr); }
    void ItemPropertiesChanged(TqvEditRepositoryItem&) override;
    // Whether it is neither being read nor ending. Only then does it follow changes and fire events.
    bool IsLive() const { return !Is(ComponentState::Loading) && !Is(ComponentState::Destroying); }

    bool IsRefusedToUser();
    bool AskOnEditing();
    void ReportNewValue(bool is_different);
    void FireAsModified(void (TqvCustomEdit::*fire)());
    void ShowRefused(const Variant& display_value);
    void DropRefused();
    void ReturnToError();
    void TakeFocusBack();
    void StoreInBinding();
    // Whatever was changed has been dealt with.
    void FinishChanges();
    bool ValidateAndPost(Post post);
    void RememberValueOnEntry();

    bool IsClickKey(int key, ShiftState shift) const;
    void ClearByKey();
    void ClickByKey();
    void MoveOnByTab(ShiftState shift);
    void StoreByEnter();
    void RevertByKey();
    void HandleClipboard(int msg);

    bool ProcessButtonAccelerator(QChar key);
    bool PrepareHint(THintInfo& hint) const;
    void CheckClearedEditData();

    void KeepInnerEditOutOfCopies();
    void RefreshLayout();
    void TakeAutoSize();
    TPoint AnchoredPlace(TSize size);
    TSize AnchorOffset(TSize size) const;
    bool IsWidthStored() const;
    bool IsHeightStored() const { return !CanAutoSize(); }

    const EditPlacement placement_;
    std::unique_ptr<TqvCustomEditProperties> properties_;
    TqvEditRepositoryItem* repository_item_ = nullptr;
    std::unique_ptr<TqvEditDataBinding> binding_;
    TCustomEdit* inner_edit_ = nullptr;
    Listening inner_edit_filter_;
    bool has_had_parent_ = false;

    Variant edit_value_ = Variant::Null();
    Variant value_on_entry_ = Variant::Null();
    TqvEditModifiedState modified_;
    int last_typed_ = 0;  // the desk's InputNumber when the text changed last
    TqvEditChangeEventsCatcher change_events_{*this};
    int click_locks_ = 0, value_locks_ = 0, answers_awaited_ = 0;
    bool is_user_action_ = false, is_asking_to_edit_ = false;
    bool is_validated_ = false, is_refused_ = false, is_validating_ = false, is_posting_ = false;
    bool is_saved_meanwhile_ = false;
    bool has_posted_ = false;  // since the editor was entered

    bool had_focus_ = false, is_refocusing_ = false;
    bool is_escape_handled_ = false, is_passing_to_inner_edit_ = false;
    int pressed_button_ = -1;

    WeakLink<TqvCustomEditData> activation_data_;
    TTimer double_click_timer_{this};  // runs while a press would be the second of the click that activated it

    bool transparent_ = false;
    bool auto_size_ = placement_ == EditPlacement::Standalone;
    std::optional<int> anchor_x_, anchor_y_;
    bool are_anchors_from_stream_ = false;
};

// An editor that is described by these settings: `class TqvMemo : public EditorWith<TqvCustomMemo, TqvMemoProperties>`.
template <class Base, class Settings>
class EditorWith : public Base {
public:
    using Base::Base;
    const ClassInfo& GetPropertiesClass() const override { return Settings::Info(); }
    Settings& Properties() const { return static_cast<Settings&>(TqvCustomEdit::Properties()); }
    Settings& ActiveProperties() const { return static_cast<Settings&>(TqvCustomEdit::ActiveProperties()); }
};

}  // namespace kwv

// The description of an editor: what it shows for a value, what it accepts, and which classes lay it out, paint it and
// edit with it. It needs no control. One object serves an editor on a form, a repository item, or all cells of a
// column:
//
//     TqvTextEditProperties properties;
//     const auto view_data = properties.CreateViewData(style, EditPlacement::Inplace);  // lays out any number of cells
//     TqvCustomEdit& edit = editors.AcquireEdit(properties);                            // edits one of them
//
// Each kind of editor derives a "custom" class with its settings, and from that a twin that says which are published.
#pragma once

#include "library/editors/description/default_values.h"
#include "library/editors/description/edit_alignment.h"
#include "library/editors/description/edit_buttons.h"
#include "library/editors/description/edit_style.h"
#include "platform/base/assignable.h"
#include "platform/base/change_lock.h"
#include "platform/base/scope.h"
#include "platform/values/variant.h"
#include "platform/windows/keys.h"

namespace kwv {

class TqvCustomEdit;
class TqvCustomEditProperties;

// A value may read differently while it is edited: 1234.5 there, $1,234.50 otherwise.
enum class EditFocus : std::uint8_t { Unfocused, Focused };
constexpr EditFocus FocusedIf(bool is_focused) { return is_focused ? EditFocus::Focused : EditFocus::Unfocused; }
// How much of a long value its text holds.
enum class TextLength : std::uint8_t { Short, Full };
// A preview shows what kind of editor it is, not a value.
enum class EditViewMode : std::uint8_t { Normal, Preview };
enum class EditErrorKind : std::uint8_t { InvalidValue, OutOfBounds };

enum class TqvEditTrait { PictureContent = 1, ButtonGroup = 2, CheckBox = 4 };
Q_DECLARE_FLAGS(TqvEditTraits, TqvEditTrait)
Q_DECLARE_OPERATORS_FOR_FLAGS(TqvEditTraits)

enum class TqvEditDisplayFormatOption {
    Supported = 1,  // the data's display format may be used
    NoNumbers = 2,  // the values are no plain numbers, but dates or money
};
Q_DECLARE_FLAGS(TqvEditDisplayFormatOptions, TqvEditDisplayFormatOption)
Q_DECLARE_OPERATORS_FOR_FLAGS(TqvEditDisplayFormatOptions)

// What a person has entered, on its way through the checks. Each may correct it, or refuse it with a reason.
struct TqvEditValidation {
    Variant DisplayValue;
    QString ErrorText;
    bool Error = false;
};

using TqvEditButtonClickEvent = Event<TPersistent& /*sender*/, int /*button_index*/>;
using TqvEditValidateEvent =
    Event<TPersistent& /*sender*/, Variant& /*display_value*/, QString& /*error_text*/, bool& /*error*/>;

// Why a drop-down window has closed.
enum class TqvEditCloseUpReason : std::uint8_t { None, Tab, Toggle, Cancel, Accept };

// Makes editors of one class: EditOf<TqvTextEdit>::Create.
using TqvCustomEditClass = TqvCustomEdit* (*)(TComponent* owner, EditPlacement placement);
template <class T>
struct EditOf {
    static TqvCustomEdit* Create(TComponent* owner, EditPlacement placement) {
        return kwv::Create<T>(owner, placement);
    }
};

// The settings that the data decides until they are assigned, one bit each. Descendants go on with the next bits.
using TqvEditSetting = std::uint32_t;
constexpr TqvEditSetting esMaxValue = 1, esMinValue = 2, esReadOnly = 4;

// Says which settings are assigned, and lets them be unassigned again. It keeps nothing itself: the flags stand beside
// the values, in the properties. A descendant only publishes more flags; Assign and RevertToDefaults take all of them.
class TqvCustomEditPropertiesValues : public TPersistent {
public:
    explicit TqvCustomEditPropertiesValues(TqvCustomEditProperties& owner) : owner_(owner) {}

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
    TPersistent* GetOwner() const override;
    void Assign(const TPersistent& source) override;
    void RevertToDefaults();

    bool MaxValue() const { return Has(esMaxValue); }
    void SetMaxValue(bool assigned) { SetFlag(esMaxValue, assigned); }
    bool MinValue() const { return Has(esMinValue); }
    void SetMinValue(bool assigned) { SetFlag(esMinValue, assigned); }
    bool ReadOnly() const { return Has(esReadOnly); }
    void SetReadOnly(bool assigned) { SetFlag(esReadOnly, assigned); }

protected:
    template <class Properties = TqvCustomEditProperties>
    Properties& Owner() const {
        return static_cast<Properties&>(owner_);
    }
    bool Has(TqvEditSetting setting) const;
    // Sets the flag and reports the change.
    void SetFlag(TqvEditSetting setting, bool assigned);

    // A stored form leaves out zeros and empty texts. Where such a value is assigned, its flag is stored for it. The
    // name is that under which the owner may publish the setting.
    bool StandsForEmptyValue(TqvEditSetting setting, const char* name) const;
    // For a flag whose setting is stored whatever its value.
    bool IsNeverStored() const { return false; }

private:
    bool IsMaxValueStored() const { return StandsForEmptyValue(esMaxValue, "MaxValue"); }
    bool IsMinValueStored() const { return StandsForEmptyValue(esMinValue, "MinValue"); }

    TqvCustomEditProperties& owner_;
};

class TqvCustomEditProperties : public TPersistent {
public:
    // A descendant takes the same argument, with the same default.
    explicit TqvCustomEditProperties(TPersistent* owner = nullptr);
    ~TqvCustomEditProperties() override;
    TqvCustomEditProperties(const TqvCustomEditProperties&) = delete;
    TqvCustomEditProperties& operator=(const TqvCustomEditProperties&) = delete;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
    TPersistent* GetOwner() const override { return owner_; }
    // Copies from other properties what both have, as one change. Descendants override AssignSettings.
    void Assign(const TPersistent& source) final;

    // --- look
    TqvEditAlignment& Alignment() { return alignment_; }
    const TqvEditAlignment& Alignment() const { return alignment_; }
    TqvEditButtons& Buttons() { return buttons_; }
    const TqvEditButtons& Buttons() const { return buttons_; }
    TqvEditButtonsLayout ButtonsLayoutKind() const { return buttons_layout_; }
    void SetButtonsLayoutKind(TqvEditButtonsLayout value) { Change(buttons_layout_, value); }
    bool Transparent() const { return transparent_; }
    void SetTransparent(bool value) { Change(transparent_, value); }
    bool UseLeftAlignmentOnEditing() const;
    void SetUseLeftAlignmentOnEditing(bool value);

    // --- behaviour
    bool AutoSelect() const { return auto_select_; }
    void SetAutoSelect(bool value) { Change(auto_select_, value); }
    bool BeepOnError = false;
    TShortCut ClearKey = 0;
    static constexpr TShortCut DefaultClickKey = 0x4000 + VK_RETURN;  // Ctrl+Enter
    TShortCut ClickKey = DefaultClickKey;
    bool ImmediatePost = false;
    bool ValidateOnEnter = false;
    // Whether the wheel changes the value of an in-place editor without Ctrl.
    bool WheelChangesValue = true;

    // --- settings that the data decides until they are assigned
    bool ReadOnly() const;
    void SetReadOnly(bool value) { Change(esReadOnly, read_only_, value); }
    virtual double MaxValue() const;
    void SetMaxValue(double value) { Change(esMaxValue, max_value_, value); }
    virtual double MinValue() const;
    void SetMinValue(double value) { Change(esMinValue, min_value_, value); }
    bool IsAssigned(TqvEditSetting setting) const { return assigned_.Has(setting); }
    TqvCustomEditPropertiesValues& AssignedValues() const;
    virtual void RevertToDefaults();
    TqvCustomEditDefaultValuesProvider* DefaultValuesProvider() const { return provider_.Get(); }
    void SetDefaultValuesProvider(TqvCustomEditDefaultValuesProvider* provider);
    // The provider, or one with neutral answers while there is none.
    const TqvCustomEditDefaultValuesProvider& Defaults() const;
    bool CanModify() const;

    // --- events. Their sender is the editor.
    TqvEditButtonClickEvent OnButtonClick;
    // What the editor shows has changed.
    TNotifyEvent OnChange;
    // The editor, which is the sender, has another value. The cell below it still has the former one, unless
    // ImmediatePost is set.
    TNotifyEvent OnEditValueChanged;
    Event<TPersistent& /*sender*/, TqvEditCloseUpReason> OnPopupClosed;
    TqvEditValidateEvent OnValidate;

    // --- changes of the settings
    // For the owner alone: the editor, the repository item or the column.
    TNotifyEvent OnPropertiesChanged;
    void Changed() { changes_.Changed(); }
    // The changes between these two are reported as one.
    void BeginUpdate() { changes_.BeginUpdate(); }
    enum class Report : std::uint8_t { No, Yes };
    void EndUpdate(Report report = Report::Yes);
    // What changes while this is set is never reported. Silently does the same for a scope.
    void SetChangedLocked(bool value) { is_changed_locked_ = value; }
    [[nodiscard]] InScope<bool> Silently() { return {is_changed_locked_, true}; }
    bool IsLocked() const { return is_changed_locked_ || changes_.IsLocked(); }
    // Whether OnPropertiesChanged is running.
    bool IsChangingInEvent() const { return reports_running_ > 0; }

    // --- the classes that serve this kind of editor
    virtual TqvCustomEditClass GetEditorClass() const;
    virtual TqvContainerStyleClass GetStyleClass() const { return StyleOf<TqvEditStyle>::Create; }
    virtual TqvCustomEditViewDataClass GetViewDataClass() const;
    virtual TqvCustomEditViewInfoClass GetViewInfoClass() const;
    virtual std::unique_ptr<TqvCustomEditViewData> CreateViewData(TqvCustomEditStyle& style, EditPlacement placement,
                                                                  EditViewMode mode = EditViewMode::Normal);
    std::unique_ptr<TqvCustomEditViewInfo> CreateViewInfo() const;
    // Properties of the same class that make a telling sample of it.
    virtual std::unique_ptr<TqvCustomEditProperties> CreatePreviewProperties() const;
    TSize GetEditSize(TCanvas& canvas, TqvCustomEditStyle& style, EditPlacement placement, const Variant& edit_value,
                      const TqvEditSizeProperties& limits = {});

    // --- what this kind of editor can do
    virtual TqvEditTraits GetEditorTraits() const { return {}; }
    virtual TqvEditSupportedOperations GetSupportedOperations() const;
    // Whether this character, typed on a cell, begins to edit it.
    virtual bool IsActivationKey(QChar) const { return false; }
    virtual bool AcceptsTabKey() const { return false; }
    // Whether Escape brings back the value that the editor had when it was entered.
    virtual bool IsEditValueRestorable() const { return false; }
    // Whether the editor itself fires OnChange when its display changes. Otherwise each new value fires it.
    virtual bool IsChangeReportedByInnerEdit() const { return false; }
    // Whether equal values can be told. Otherwise every change counts as a change of the value.
    virtual bool CanCompareEditValues() const { return false; }
    // Hands on what the properties of an in-place editor have learnt while it edited: a list of recent entries.
    virtual void TransferRuntimeData(TqvCustomEditProperties& /*target*/) const {}

    // --- from a value to what is shown
    // May bring the value into the form in which it is accepted.
    virtual bool IsEditValueValid(Variant& /*edit_value*/, EditFocus) const { return true; }
    virtual Variant ConvertEditValueToDisplayValue(const Variant& edit_value, EditFocus) const { return edit_value; }
    virtual QString ComposeDisplayText(const Variant& /*edit_value*/, TextLength = TextLength::Short,
                                       EditPlacement = EditPlacement::Inplace) const {
        return {};
    }
    // Whether two edit values are shown alike.
    virtual bool CompareDisplayValues(const Variant& a, const Variant& b) const;
    virtual bool DependsOnFocusForConversion() const { return true; }
    // Whether the editor shows the text that the data gives it, in place of formatting the value itself.
    // A text editor's do, unless they write values in a way of their own (12.5 as 12°30').
    virtual bool UsesDataDisplayText(EditFocus) const { return false; }
    virtual TqvEditDisplayFormatOptions GetDisplayFormatOptions() const { return {}; }
    virtual bool HasProviderDisplayFormat(EditFocus focus) const;
    bool IsProviderDisplayFormatUsedUnfocused() const;

    // --- from what was entered to a value
    virtual bool CanValidate() const { return false; }
    // Descendants make their own checks and then call this one, which gives OnValidate the last word.
    virtual void ValidateDisplayValue(TqvEditValidation& validation, TqvCustomEdit& edit) const;
    virtual QString ValidationErrorText(EditErrorKind kind) const;

protected:
    // Runs inside one update. The source may be of any class of properties.
    virtual void AssignSettings(const TqvCustomEditProperties& source);
    // Reports a change. Descendants first bring up to date what follows from their settings.
    virtual void DoChanged();
    virtual std::unique_ptr<TqvCustomEditPropertiesValues> CreateAssignedValues();
    virtual bool GetDefaultUseLeftAlignmentOnEditing() const { return true; }

    // The body of a setter: stores the value and reports it, unless nothing changes.
    template <class Value>
    void Change(Value& setting, const std::type_identity_t<Value>& value) {
        if (std::exchange(setting, value) != value)
            Changed();
    }
    // The same for a setting that is assigned by it.
    template <class Value>
    void Change(TqvEditSetting setting, Value& field, const std::type_identity_t<Value>& value) {
        if (assigned_.Assign(setting, field, value))
            Changed();
    }
    // For AssignSettings: these settings become assigned, or not, as they are in the source.
    void CopyFlags(TqvEditSetting settings, const TqvCustomEditProperties& source);
    // For the table of a class: `.Stored(&Own::IsStored<esReadOnly>)`.
    template <TqvEditSetting setting>
    bool IsStored() const {
        return IsAssigned(setting);
    }
    Assignable<TqvEditSetting>& Flags() { return assigned_; }

private:
    friend class TqvCustomEditPropertiesValues;
    friend std::unique_ptr<TqvCustomEditProperties> CreateEditProperties(const ClassInfo&, TPersistent*);

    void ReportChange();
    bool IsUseLeftAlignmentOnEditingStored() const;

    TPersistent* owner_;
    ChangeLock changes_{[this] { ReportChange(); }};
    bool is_changed_locked_ = false;
    int reports_running_ = 0;

    TqvEditAlignment alignment_{*this};
    TqvEditButtons buttons_{*this};
    TqvEditButtonsLayout buttons_layout_ = TqvEditButtonsLayout::Normal;
    bool transparent_ = false, auto_select_ = true;
    std::optional<bool> use_left_alignment_on_editing_;
    Assignable<TqvEditSetting> assigned_;
    bool read_only_ = false;
    double max_value_ = 0, min_value_ = 0;
    WeakLink<TqvCustomEditDefaultValuesProvider> provider_;
    mutable std::unique_ptr<TqvCustomEditPropertiesValues> assigned_values_;  // made when first asked for
};

// Properties of a class that is known only when the program runs. EqvEditError: it is no class of properties.
std::unique_ptr<TqvCustomEditProperties> CreateEditProperties(const ClassInfo& properties_class,
                                                              TPersistent* owner = nullptr);

}  // namespace kwv

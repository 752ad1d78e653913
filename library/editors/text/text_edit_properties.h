// The settings of the text editor, and the base of the settings of every editor that shows its value as a text: masked,
// drop-down, spin, date, currency, memo. They turn a value into its text and decide which texts are accepted.
#pragma once

#include "library/editors/description/edit_properties.h"
#include "platform/base/listeners.h"
#include "platform/controls/edit.h"
#include "platform/objects/string_list.h"

namespace kwv {

class TqvCustomTextEdit;
class TqvCustomTextEditLookupData;

enum class TqvEditEchoMode : std::uint8_t { Normal, Password };
template <>
struct NamesOf<TqvEditEchoMode> {
    static constexpr const char* Names[] = {"eemNormal", "eemPassword"};
};

enum class TqvTextEditViewStyle : std::uint8_t { Normal, HideCursor, ButtonsOnly, ButtonsAutoWidth };
template <>
struct NamesOf<TqvTextEditViewStyle> {
    static constexpr const char* Names[] = {"vsNormal", "vsHideCursor", "vsButtonsOnly", "vsButtonsAutoWidth"};
};

enum class EditValueBound : std::uint8_t { Min, Max };
// Whether an editor is just setting its text from its value. Otherwise the text is typed, or made for a cell.
enum class Synchronizing : bool { No, Yes };

// How a number is written while it is edited.
struct TqvEditFormatInfo {
    QString Format;  // Empty: the plain number.
    bool IsCurrency = false;
    bool IsDisplayTextProvided = false;
};

// Knows whether it has only grown at its end, or else which item has changed last, so that a text needn't be searched
// for in all of it again.
class LookupItemList : public TStringList {
public:
    // Another number after any other change, and not that of another list.
    int Revision() const { return revision_; }
    // Only the item at this index has come, gone or got another text since the revision.
    struct ItemChange {
        int Since = -1;
        int Index = 0;
        int Grown = 0;  // 1 when it has come, −1 when it has gone
    };
    const ItemChange& LastChange() const { return last_change_; }

    void Put(int index, const QString& text) override {
        ReviseItem(index, 0);
        TStringList::Put(index, text);
    }
    void Insert(int index, const QString& text, TPersistent* object = nullptr) override {
        if (index < Count())
            ReviseItem(index, 1);
        TStringList::Insert(index, text, object);
    }
    int Add(const QString& text, TPersistent* object = nullptr) override {
        if (Sorted())
            Revise();
        return TStringList::Add(text, object);
    }
    void Delete(int index) override {
        ReviseItem(index, -1);
        TStringList::Delete(index);
    }
    void Clear() override {
        Revise();
        TStringList::Clear();
    }
    void SortBy(const std::function<int(int first, int second)>& compare) override {
        Revise();
        TStringList::SortBy(compare);
    }

private:
    void Revise() {
        revision_ = ++last_revision_;
        last_change_ = {};
    }
    void ReviseItem(int index, int grown) {
        const int before = revision_;
        Revise();
        last_change_ = {before, index, grown};
    }

    inline static int last_revision_ = 0;
    int revision_ = ++last_revision_;
    ItemChange last_change_;
};

using TqvNewLookupDisplayTextEvent = Event<TPersistent& /*sender*/, const QString& /*text*/>;

// Lookup data that has no items of its own, but only the lookup items of the properties.
template <class LookupData>
concept HasOnlyLookupItems = requires {
    requires std::is_same_v<decltype(&LookupData::GetItem), QString (TqvCustomTextEditLookupData::*)(int) const>;
    requires std::is_same_v<decltype(&LookupData::GetItemCount), int (TqvCustomTextEditLookupData::*)() const>;
};

// Makes the lookup data of an editor: `return LookupDataOf<TqvComboBoxLookupData>;`
using TqvTextEditLookupDataClass = std::unique_ptr<TqvCustomTextEditLookupData> (*)(TqvCustomTextEdit& edit);
template <class LookupData>
std::unique_ptr<TqvCustomTextEditLookupData> LookupDataOf(TqvCustomTextEdit& edit) {
    auto data = std::make_unique<LookupData>(edit);
    data->RemembersMisses = HasOnlyLookupItems<LookupData>;
    return data;
}

// Whether there is a caret to type at. In the other styles the editor paints the text itself.
constexpr bool HasCaret(TqvEditEditingStyle style) {
    return style == TqvEditEditingStyle::Edit || style == TqvEditEditingStyle::EditList;
}
// Whether the text has to be one of the lookup items.
constexpr bool AllowsOnlyItems(TqvEditEditingStyle style) {
    return style == TqvEditEditingStyle::EditList || style == TqvEditEditingStyle::FixedList;
}

// A value as a text, in the process formats. What has none, an array or an object, gives the empty one.
QString PlainText(const Variant& value);

// Descendants go on with 64.
constexpr TqvEditSetting esDisplayFormat = 8, esEditFormat = 16, esMaxLength = 32;

class TqvTextEditPropertiesValues : public TqvCustomEditPropertiesValues {
public:
    using TqvCustomEditPropertiesValues::TqvCustomEditPropertiesValues;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    bool DisplayFormat() const { return Has(esDisplayFormat); }
    void SetDisplayFormat(bool assigned) { SetFlag(esDisplayFormat, assigned); }
    bool EditFormat() const { return Has(esEditFormat); }
    void SetEditFormat(bool assigned) { SetFlag(esEditFormat, assigned); }
    bool MaxLength() const { return Has(esMaxLength); }
    void SetMaxLength(bool assigned);

private:
    bool IsDisplayFormatStored() const { return StandsForEmptyValue(esDisplayFormat, "DisplayFormat"); }
    bool IsEditFormatStored() const { return StandsForEmptyValue(esEditFormat, "EditFormat"); }
};

class TqvCustomTextEditProperties : public TqvCustomEditProperties {
public:
    explicit TqvCustomTextEditProperties(TPersistent* owner = nullptr);

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
    void DefineProperties(ExtraEntries& entries) override;
    TqvTextEditPropertiesValues& AssignedValues() const {
        return static_cast<TqvTextEditPropertiesValues&>(TqvCustomEditProperties::AssignedValues());
    }

    // --- the text
    kwv::CharCase CharCase() const { return char_case_; }
    virtual void SetCharCase(kwv::CharCase value) { Change(char_case_, value); }
    TqvEditEchoMode EchoMode() const { return echo_mode_; }
    void SetEchoMode(TqvEditEchoMode value) { Change(echo_mode_, value); }
    // What a password shows for each character. Null: an asterisk.
    QChar PasswordChar() const { return password_char_; }
    void SetPasswordChar(QChar value) { Change(password_char_, value); }
    // Limits what a person enters. 0: no limit. Until it is assigned, the size of the data's field.
    int MaxLength() const;
    void SetMaxLength(int value);
    // Accepted even where the data refuses them.
    QString ExtraValidChars;

    // --- the inner edit
    // No caret: the text can't be typed.
    bool HideCursor() const { return hide_cursor_; }
    void SetHideCursor(bool value) { Change(hide_cursor_, value); }
    // HideCursor and the layout of the buttons in one.
    TqvTextEditViewStyle ViewStyle() const;
    void SetViewStyle(TqvTextEditViewStyle value);
    bool HideSelection() const { return hide_selection_; }
    void SetHideSelection(bool value) { Change(hide_selection_, value); }
    kwv::ImeMode ImeMode() const { return ime_mode_; }
    void SetImeMode(kwv::ImeMode value) { Change(ime_mode_, value); }
    const QString& ImeName() const { return ime_name_; }
    void SetImeName(const QString& value) { Change(ime_name_, value); }
    bool OEMConvert() const { return oem_convert_; }
    void SetOEMConvert(bool value) { Change(oem_convert_, value); }

    // --- numbers. The formats are patterns of FormatFloat; until they are assigned, the data decides.
    QString DisplayFormat() const;
    void SetDisplayFormat(const QString& value) { Change(esDisplayFormat, display_format_, value); }
    QString EditFormat() const { return DetermineEditFormat().Format; }
    void SetEditFormat(const QString& value) { Change(esEditFormat, edit_format_, value); }
    bool UseDisplayFormatWhenEditing() const { return use_display_format_when_editing_; }
    void SetUseDisplayFormatWhenEditing(bool value) { Change(use_display_format_when_editing_, value); }

    // --- lookup items
    TStringList& LookupItems() const { return lookup_items_; }
    const LookupItemList& LookupItemsWithChanges() const { return lookup_items_; }
    void SetLookupItems(const TStrings& value) { lookup_items_.Assign(value); }
    bool LookupItemsSorted() const { return lookup_items_.Sorted(); }
    void SetLookupItemsSorted(bool value);
    // Whether free typing completes the text from the items.
    bool IncrementalSearch() const { return incremental_search_; }
    void SetIncrementalSearch(bool value) { Change(incremental_search_, value); }
    // Whether the characters typed into a fixed list add up to the beginning of an item, which is highlighted.
    bool FixedListTyping() const { return fixed_list_typing_; }
    void SetFixedListTyping(bool value);
    // Whether stepping through the open list changes the text at once.
    bool ImmediateUpdateText() const { return immediate_update_text_; }
    void SetImmediateUpdateText(bool value) { Change(immediate_update_text_, value); }
    // Whether the list follows the text only to an item that equals it, and not to one that begins with it.
    bool LookupWholeItems() const { return lookup_whole_items_; }
    void SetLookupWholeItems(bool value) { Change(lookup_whole_items_, value); }
    // A free text that is no item has been accepted.
    TqvNewLookupDisplayTextEvent OnNewLookupDisplayText;

    // --- what this kind of text editor is
    virtual TqvEditEditingStyle GetEditingStyle() const;
    virtual bool IsMultiLine() const { return false; }
    // Whether the value is a number or a date, which MinValue and MaxValue bound.
    virtual bool IsOrderedValue() const { return false; }
    // Null: its editors look nothing up.
    virtual TqvTextEditLookupDataClass GetLookupDataClass() const;
    virtual bool HasLookupData() const { return GetLookupDataClass() != nullptr; }
    // Whether typed characters search the lookup items.
    bool UsesIncrementalLookup() const;
    // How many items PgUp and PgDn take for a page.
    virtual int GetDropDownRowCount() const { return 8; }
    // Whether the drop-down window shows the lookup items.
    virtual bool IsLookupListPopup() const { return false; }
    // Whether the key belongs to the list while the drop-down window is open.
    virtual bool IsPopupKey(int /*key*/, ShiftState) const { return false; }

    TqvCustomEditClass GetEditorClass() const override;
    TqvCustomEditViewDataClass GetViewDataClass() const override;
    TqvCustomEditViewInfoClass GetViewInfoClass() const override;
    TqvEditSupportedOperations GetSupportedOperations() const override;
    bool IsEditValueRestorable() const override { return GetEditingStyle() != TqvEditEditingStyle::NoEdit; }
    bool IsChangeReportedByInnerEdit() const override { return true; }
    bool CanCompareEditValues() const override { return true; }

    // --- from a value to its text (text_edit_values.cpp)
    bool IsEditValueValid(Variant& edit_value, EditFocus focus) const override;
    // EConvertError when the value is ordered, and neither a number nor a text.
    Variant ConvertEditValueToDisplayValue(const Variant& edit_value, EditFocus focus) const override;
    QString ComposeDisplayText(const Variant& edit_value, TextLength length = TextLength::Short,
                               EditPlacement placement = EditPlacement::Inplace) const override;
    bool CompareDisplayValues(const Variant& a, const Variant& b) const override;
    bool UsesDataDisplayText(EditFocus) const override { return true; }
    TqvEditDisplayFormatOptions GetDisplayFormatOptions() const override {
        return TqvEditDisplayFormatOption::Supported;
    }
    // The display value of a valid value, and the plain text of any other.
    QString FormatEditValue(const Variant& edit_value, EditFocus focus) const;
    // The last step before a text is painted: a password is hidden, any other text gets its case.
    virtual QString PrepareDisplayText(const QString& text) const;
    virtual TqvEditFormatInfo DetermineEditFormat(const TqvCustomEdit* edit = nullptr) const;
    virtual bool UsesThousandSeparator(Synchronizing) const { return false; }

    // --- from a text to a value (text_edit_values.cpp)
    // Whether an editor may show this. What is accepted becomes a text in the right case.
    virtual bool CheckDisplayValue(Variant& display_value, EditFocus focus) const;
    virtual bool IsLookupItem(const QString& text) const;
    // What an editor shows in place of a text that is refused.
    virtual Variant GetEmptyEditValue() const { return QString(); }
    bool CanValidate() const override { return true; }
    void ValidateDisplayValue(TqvEditValidation& validation, TqvCustomEdit& edit) const override;
    QString ValidationErrorText(EditErrorKind kind) const override;
    // A bound holds when it alone is assigned, or else when MaxValue is greater than MinValue.
    virtual bool IsValueBoundDefined(EditValueBound bound) const;
    virtual bool IsValueBoundsDefined() const;
    // Refuses a number or a date that lies outside the bounds.
    virtual void CheckValueBounds(TqvEditValidation& validation, TqvCustomEdit& edit) const;

protected:
    void AssignSettings(const TqvCustomEditProperties& source) override;
    std::unique_ptr<TqvCustomEditPropertiesValues> CreateAssignedValues() override;

    virtual void FormatSettingsChanged();
    // Called in place of Changed when MaxLength is set, or no longer assigned.
    virtual void MaxLengthChanged() { Changed(); }
    virtual int GetDefaultMaxLength() const { return Defaults().DefaultMaxLength(); }
    // For numbers, when neither these settings nor the data have one.
    virtual QString GetDefaultDisplayFormat() const { return {}; }
    QString FormatNumericDisplayValue(const Variant& value, EditFocus focus) const;
    QString ApplyCharCase(const QString& text) const;

private:
    friend class TqvTextEditPropertiesValues;
    bool IsHideCursorStored() const { return false; }  // ViewStyle says it.

    mutable LookupItemList lookup_items_;
    QString display_format_, edit_format_;
    int max_length_ = 0;
    QString ime_name_;
    QChar password_char_;
    kwv::CharCase char_case_ = kwv::CharCase::Normal;
    TqvEditEchoMode echo_mode_ = TqvEditEchoMode::Normal;
    kwv::ImeMode ime_mode_ = kwv::ImeMode::DontCare;
    bool hide_cursor_ = false;
    bool hide_selection_ = true;
    bool oem_convert_ = false;
    bool use_display_format_when_editing_ = false;
    bool incremental_search_ = true;
    bool fixed_list_typing_ = true;
    bool immediate_update_text_ = false;
    bool lookup_whole_items_ = false;
    Listening formats_;
};

class TqvTextEditProperties : public TqvCustomTextEditProperties {
public:
    using TqvCustomTextEditProperties::TqvCustomTextEditProperties;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
};

}  // namespace kwv

// "Custom Filter": one or two conditions on one item, joined by AND or OR. ExecuteFilterDialog (filter_dialogs.h) shows
// it; this header is for those who derive from it.
#pragma once

#include "library/editors/description/filter_helper.h"
#include "library/filtercontrol/dialog_form.h"

namespace kwv {

class TBevel;
class TLabel;
class TqvButton;
class TqvComboBox;
class TqvFilterCriteria;
class TqvFilterCriteriaItem;
class TqvFilterCriteriaItemList;
class TqvRadioButton;

class TqvFilterDialog : public TqvFilterDialogForm {
public:
    // Properties without a filter helper are edited as texts.
    TqvFilterDialog(TComponent* owner, TqvFilterCriteria& criteria, TPersistent* item_link,
                    const TqvCustomEditProperties& properties, const QString& item_caption,
                    const TqvValueType* value_type, TqvLookAndFeel* look_and_feel = nullptr,
                    const TFont* font = nullptr);

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    // Replaces the item's conditions by those that were there when the dialog closed with OK, as one change.
    virtual void ApplyChanges();
    // Whether the filter, the item or its properties have ended while the dialog was open. Nothing can be applied then.
    bool HasLostItem() const { return !criteria_ || !properties_ || item_.HasEnded(); }

    // --- its controls
    TLabel *lblTitle = nullptr, *lblColumnCaption = nullptr, *lblSingle = nullptr, *lblSeries = nullptr;
    TBevel* bvlLine = nullptr;
    TqvComboBox *cbOperator1 = nullptr, *cbOperator2 = nullptr;
    TqvCustomEdit *ValueEdit1 = nullptr, *ValueEdit2 = nullptr;
    TqvRadioButton *rbAnd = nullptr, *rbOr = nullptr;
    TqvButton *btnOK = nullptr, *btnCancel = nullptr;

protected:
    void Initialize() override;
    void UpdateTexts() override;
    // Gives the controls their texts and makes the two value editors.
    virtual void Initialize(const QString& item_caption);
    virtual void InitializeFromCriteria();
    virtual void SetLookAndFeel(TqvLookAndFeel& look_and_feel);
    virtual TqvFilterControlOperators GetAllowedOperators() const;
    virtual TqvComboBox& GetOperatorComboBox(const TqvCustomEdit& value_edit) const;

private:
    void ReadControls();
    void WidenOperators(const QStringList& captions);
    void FitIntoScreen();
    TqvCustomEdit* CreateValueEdit(const TControl& place, const TWinControl& after);
    TqvFilterControlOperator SelectedOperator(const TqvCustomEdit& value_edit) const;
    void SelectOperator(const TqvCustomEdit& value_edit, TqvFilterControlOperator value);
    void ShowCondition(TqvCustomEdit& value_edit, const TqvFilterCriteriaItem& condition);
    void UpdateWildcards();
    void FormCloseQuery();
    TqvFilterEditValue ReadValue(TqvCustomEdit& value_edit) const;
    void AddCondition(TqvFilterCriteriaItemList& group, const TqvCustomEdit& value_edit,
                      TqvFilterEditValue entered) const;

    WeakLink<TqvFilterCriteria> criteria_;
    TPersistent* const item_link_;
    const LifeWatch item_;
    WeakLink<const TqvCustomEditProperties> properties_;
    const QString item_caption_;
    const TqvValueType* const value_type_;
    WeakLink<TqvLookAndFeel> look_and_feel_;
    const std::optional<TFont> font_;
    const TqvCustomFilterEditHelper& helper_;

    struct ShownCondition {
        const TqvCustomEdit* Edit;
        TqvFilterEditValue Stored;
        Variant InEditor;  // which may have no item for it, or other limits
    };
    std::vector<ShownCondition> shown_;
    std::vector<TqvFilterControlOperator> offered_;  // The second box has an empty line before them.
    TqvFilterEditValue value1_, value2_;
};

}  // namespace kwv

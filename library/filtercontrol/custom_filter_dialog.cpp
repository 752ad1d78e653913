#include "library/filtercontrol/custom_filter_dialog.h"

#include "library/data/filter/filter_criteria.h"
#include "library/data/storage/value_type.h"
#include "library/data/values/order.h"
#include "library/editors/dropdown/combo_box.h"
#include "library/editors/push_button/push_button.h"
#include "library/editors/set/groups/radio_button.h"
#include "library/filtercontrol/filter_control_strings.h"
#include "library/filtercontrol/filter_dialogs.h"
#include "library/filtercontrol/offered_operators.h"
#include "library/filtercontrol/value_entry.h"
#include "library/foundation/controls/form_font.h"
#include "platform/controls/bevel.h"
#include "platform/controls/label.h"
#include "platform/drawing/text.h"
#include "platform/objects/class_info.h"
#include "platform/values/rounding.h"
#include "platform/windows/desk.h"

#include <set>

namespace kwv {

namespace {

using Operator = TqvFilterControlOperator;

// The link of a condition that the dialog can show. Null for anything else.
const TPersistent* LinkOfSimpleCondition(TqvCustomFilterCriteriaItem& node) {
    const TqvFilterCriteriaItem* const condition = node.AsCondition();
    return condition && condition->OperatorKind() <= TqvFilterOperatorKind::NotLike ? condition->GetLink() : nullptr;
}

// The same for a child of the root, which may also be a pair of such conditions on one item.
const TPersistent* LinkOfSimpleNode(TqvCustomFilterCriteriaItem& node) {
    const TqvFilterCriteriaItemList* const group = node.AsGroup();
    if (!group)
        return LinkOfSimpleCondition(node);
    if (group->Children().size() != 2 || IsNegated(group->GroupOperator()))
        return nullptr;
    const TPersistent* const link = LinkOfSimpleCondition(*group->Children()[0]);
    return link == LinkOfSimpleCondition(*group->Children()[1]) ? link : nullptr;
}

// The other condition of a pair on one item, or null.
const TqvFilterCriteriaItem* PartnerOf(const TqvFilterCriteriaItem& condition) {
    const TqvFilterCriteriaItemList& group = *condition.Parent();
    if (!group.Parent() || group.Children().size() < 2)
        return nullptr;
    const TqvFilterCriteriaItem* const second = group.Children()[1]->AsCondition();
    return second && second != &condition && second->GetLink() == condition.GetLink() ? second : nullptr;
}

}  // namespace

bool ExecuteFilterDialog(TqvFilterCriteria& criteria, TPersistent* item_link, const TqvCustomEditProperties& properties,
                         const QString& item_caption, const TqvValueType* value_type, TqvLookAndFeel* look_and_feel,
                         const TFont* font) {
    if (!GetFilterEditsController().GetHelperClass(properties.Class()))
        return false;
    const Owned<TqvFilterDialog> dialog =
        MakeOwned<TqvFilterDialog>(criteria, item_link, properties, item_caption, value_type, look_and_feel, font);
    if (dialog->ShowModal() != mrOk || dialog->HasLostItem())
        return false;
    dialog->ApplyChanges();
    return true;
}

bool IsCriteriaUnsupportedByFilterDialog(const TqvFilterCriteria& criteria) {
    if (criteria.Root().GroupOperator() != TqvFilterGroupOperator::And)
        return true;
    std::set<const TPersistent*> met;
    return std::ranges::any_of(criteria.Root().Children(), [&](const auto& child) {
        const TPersistent* const link = LinkOfSimpleNode(*child);
        return !link || !met.insert(link).second;
    });
}

// --- Setting it up

const ClassInfo& TqvFilterDialog::Info() {
    static const ClassInfo info("TqvFilterDialog", &TForm::Info());
    return info;
}

TqvFilterDialog::TqvFilterDialog(TComponent* owner, TqvFilterCriteria& criteria, TPersistent* item_link,
                                 const TqvCustomEditProperties& properties, const QString& item_caption,
                                 const TqvValueType* value_type, TqvLookAndFeel* look_and_feel, const TFont* font)
    : TqvFilterDialogForm(owner), criteria_(criteria), item_link_(item_link),
      item_(item_link ? LifeWatch(*item_link) : LifeWatch()), properties_(properties), item_caption_(item_caption),
      value_type_(value_type), look_and_feel_(look_and_feel), font_(font ? std::optional(*font) : std::nullopt),
      helper_(FilterHelperOf(properties)) {}

// The font comes before the texts, because the line is placed by the width of one of them.
void TqvFilterDialog::Initialize() {
    TqvFilterDialogForm::Initialize();
    ReadControls();
    if (font_)
        SetFormFontScaled(*this, *font_);
    Initialize(item_caption_);
    if (look_and_feel_)
        SetLookAndFeel(*look_and_feel_);
    InitializeFromCriteria();
    FitIntoScreen();
}

void TqvFilterDialog::ReadControls() {
    const TNotifyEvent operator_changed = [this](TPersistent&) { UpdateWildcards(); };
    ReadForm(u"custom_filter_dialog.form"_s,
             {{u"FormCloseQuery"_s, decltype(OnCloseQuery)([this](TCustomForm&, bool&) { FormCloseQuery(); })},
              {u"cbOperator1Click"_s, operator_changed},
              {u"cbOperator2PropertiesChange"_s, operator_changed}});
    lblTitle = Find<TLabel>("lblTitle");
    lblColumnCaption = Find<TLabel>("lblColumnCaption");
    lblSingle = Find<TLabel>("lblSingle");
    lblSeries = Find<TLabel>("lblSeries");
    bvlLine = Find<TBevel>("bvlLine");
    cbOperator1 = Find<TqvComboBox>("cbOperator1");
    cbOperator2 = Find<TqvComboBox>("cbOperator2");
    rbAnd = Find<TqvRadioButton>("rbAnd");
    rbOr = Find<TqvRadioButton>("rbOr");
    btnOK = Find<TqvButton>("btnOK");
    btnCancel = Find<TqvButton>("btnCancel");
}

void TqvFilterDialog::Initialize(const QString& item_caption) {
    lblColumnCaption->SetCaption(QString(item_caption).replace(u'&', u"&&"_s) + u' ');
    TRect line = bvlLine->BoundsRect();
    line.Left = std::min(lblColumnCaption->BoundsRect().Right, line.Right);
    bvlLine->SetBounds(line);
    offered_ = ListOf(GetAllowedOperators());
    ShowTexts();

    ValueEdit1 = CreateValueEdit(*Find<TLabel>("lblEdit1PlaceHolder"), *cbOperator1);
    ValueEdit2 = CreateValueEdit(*Find<TLabel>("lblEdit2PlaceHolder"), *cbOperator2);
}

void TqvFilterDialog::UpdateTexts() {
    SetCaption(FilterControlString("qvSFilterDialogCaption"));
    lblTitle->SetCaption(FilterControlString("qvSFilterDialogRows"));
    rbAnd->SetCaption(FilterControlString("qvSFilterDialogOperationAnd"));
    rbOr->SetCaption(FilterControlString("qvSFilterDialogOperationOr"));
    const auto hint = [](QChar wildcard, StringOf<FilterControlStrings> meaning) {
        return u"%1 %2 %3"_s.arg(FilterControlString("qvSFilterDialogUse"), wildcard, FilterControlString(meaning));
    };
    if (criteria_) {
        lblSingle->SetCaption(hint(criteria_->UnderscoreWildcard(), "qvSFilterDialogSingleCharacter"));
        lblSeries->SetCaption(hint(criteria_->PercentWildcard(), "qvSFilterDialogCharactersSeries"));
    }
    btnOK->SetCaption(FilterControlString("qvSFilterControlDialogActionOkCaption"));
    btnCancel->SetCaption(FilterControlString("qvSFilterControlDialogActionCancelCaption"));
    const int growth = FitButtons({btnOK, btnCancel});
    for (TqvButton* const button : {btnOK, btnCancel})
        button->SetLeft(button->Left() - growth);

    QStringList captions;
    for (const Operator offered : offered_)
        captions += GetFilterControlOperatorCaption(offered);
    for (TqvComboBox* const box : {cbOperator1, cbOperator2}) {
        const int chosen = box->ItemIndex();
        box->Properties().Items().SetLines(box == cbOperator1 ? captions : QStringList(QString()) + captions);
        box->Properties().SetDropDownRows(box->Properties().Items().Count());
        if (chosen >= 0)
            box->SetItemIndex(chosen);
    }
    WidenOperators(captions);
    if (ValueEdit1)
        FitIntoScreen();
}

// Makes room for the longest caption. What stands at their right moves aside.
void TqvFilterDialog::WidenOperators(const QStringList& captions) {
    int widest = 0;
    for (const QString& caption : captions)
        widest = std::max(widest, RunWidth(cbOperator1->Font(), caption));
    const int button_and_margins = Desk::Get().Metrics.ScrollBarWidth + 10;
    const int missing = widest + button_and_margins - cbOperator1->Width();
    if (missing <= 0)
        return;
    SetWidth(Width() + missing);
    for (TControl* const control : std::array<TControl*, 3>{cbOperator1, cbOperator2, bvlLine})
        control->SetWidth(control->Width() + missing);
    for (TControl* const control :
         std::array<TControl*, 6>{Find<TLabel>("lblEdit1PlaceHolder"), Find<TLabel>("lblEdit2PlaceHolder"), ValueEdit1,
                                  ValueEdit2, btnOK, btnCancel})
        if (control)
            control->SetLeft(control->Left() + missing);
}

// The operators and values share the width that there is.
void TqvFilterDialog::FitIntoScreen() {
    const int room = RoomOnScreen(), before = ClientWidth();
    if (Width() <= room)
        return;
    SetWidth(room);
    const auto scaled = [&](int x) { return MulDiv(x, ClientWidth(), before); };
    for (TControl* const control : std::array<TControl*, 4>{cbOperator1, cbOperator2, ValueEdit1, ValueEdit2})
        control->SetBounds(scaled(control->Left()), control->Top(), scaled(control->Width()), control->Height());
    bvlLine->SetWidth(ValueEdit1->BoundsRect().Right - bvlLine->Left());
    const int left_over = ClientWidth() - PackButtons({btnOK, btnCancel}, 0);
    for (TqvButton* const button : {btnOK, btnCancel})
        button->SetLeft(button->Left() + left_over);
}

TqvCustomEdit* TqvFilterDialog::CreateValueEdit(const TControl& place, const TWinControl& after) {
    TqvCustomEdit& edit = *FilterValueEditClass(helper_, *properties_)(this, EditPlacement::Standalone);
    helper_.PrepareEdit(edit, *properties_);
    edit.SetParent(this);
    edit.SetBounds(place.BoundsRect());
    edit.SetTabOrder(after.TabOrder() + 1);
    return &edit;
}

void TqvFilterDialog::SetLookAndFeel(TqvLookAndFeel& look_and_feel) {
    for (TqvCustomEdit* const edit : std::array<TqvCustomEdit*, 4>{cbOperator1, cbOperator2, ValueEdit1, ValueEdit2})
        edit->Style().LookAndFeel().SetMaster(&look_and_feel);
    for (TqvLookAndFeel* const look :
         {&rbAnd->LookAndFeel(), &rbOr->LookAndFeel(), &btnOK->LookAndFeel(), &btnCancel->LookAndFeel()})
        look->SetMaster(&look_and_feel);
}

TqvFilterControlOperators TqvFilterDialog::GetAllowedOperators() const {
    const TqvFilterControlOperators all =
        helper_.GetAllowedOperators(*properties_, value_type_, FilterOperatorSet::Simple);
    return criteria_->LikeSupported ? all : all - LikeOperators;
}

// --- The two operators

TqvComboBox& TqvFilterDialog::GetOperatorComboBox(const TqvCustomEdit& value_edit) const {
    return &value_edit == ValueEdit1 ? *cbOperator1 : *cbOperator2;
}

Operator TqvFilterDialog::SelectedOperator(const TqvCustomEdit& value_edit) const {
    const TqvComboBox& box = GetOperatorComboBox(value_edit);
    const int index = box.ItemIndex() - (&box == cbOperator2 ? 1 : 0);
    return index >= 0 && index < std::ssize(offered_) ? offered_[std::size_t(index)] : Operator::None;
}

// One that isn't offered leaves the box empty.
void TqvFilterDialog::SelectOperator(const TqvCustomEdit& value_edit, Operator value) {
    TqvComboBox& box = GetOperatorComboBox(value_edit);
    const auto found = std::ranges::find(offered_, value);
    box.SetItemIndex(found == offered_.end() ? -1 : int(found - offered_.begin()) + (&box == cbOperator2 ? 1 : 0));
}

void TqvFilterDialog::UpdateWildcards() {
    if (!ValueEdit2 || !criteria_)
        return;
    bool has_pattern = false;
    for (TqvCustomEdit* const edit : {ValueEdit1, ValueEdit2}) {
        AdmitWildcards(*edit, *criteria_, SelectedOperator(*edit));
        has_pattern |= LikeOperators.Contains(SelectedOperator(*edit));
    }
    lblSingle->SetVisible(has_pattern);
    lblSeries->SetVisible(has_pattern);
}

// --- From the filter to the controls

void TqvFilterDialog::InitializeFromCriteria() {
    const TqvFilterControlOperators allowed = GetAllowedOperators();
    if (allowed.Contains(Operator::Like) && value_type_ && value_type_->IsTextType())
        SelectOperator(*ValueEdit1, Operator::Like);
    else if (allowed.Contains(Operator::Equal))
        SelectOperator(*ValueEdit1, Operator::Equal);
    else
        cbOperator1->SetItemIndex(0);
    cbOperator2->SetItemIndex(0);

    if (const TqvFilterCriteriaItem* const first = criteria_->FindConditionByLink(item_link_)) {
        ShowCondition(*ValueEdit1, *first);
        if (const TqvFilterCriteriaItem* const second = PartnerOf(*first)) {
            (first->Parent()->GroupOperator() == TqvFilterGroupOperator::And ? rbAnd : rbOr)->SetChecked(true);
            ShowCondition(*ValueEdit2, *second);
        }
    }
    UpdateWildcards();
}

// No editor can show the several values of a range or a list.
void TqvFilterDialog::ShowCondition(TqvCustomEdit& value_edit, const TqvFilterCriteriaItem& condition) {
    SelectOperator(value_edit, OperatorOfCondition(condition));
    if (condition.Value().IsArray())
        return;
    helper_.WriteEditValue(value_edit, *properties_, condition.Value());
    if (condition.Value().HasValue())
        shown_.push_back({&value_edit, {condition.Value(), condition.DisplayValue()}, value_edit.EditValue()});
}

// --- From the controls to the filter

// Whatever is refused here raises, and so keeps the dialog open.
void TqvFilterDialog::FormCloseQuery() {
    if (Result != mrOk || HasLostItem())
        return;
    ValueEdit1->ValidateEdit();
    ValueEdit2->ValidateEdit();
    btnOK->SetFocus();
    value1_ = ReadValue(*ValueEdit1);
    value2_ = ReadValue(*ValueEdit2);
}

TqvFilterEditValue TqvFilterDialog::ReadValue(TqvCustomEdit& value_edit) const {
    if (GetOperatorComboBox(value_edit).ItemIndex() < 0)
        return {Variant::Null(), {}};
    for (const ShownCondition& shown : shown_)  // what nobody has changed stays as it is
        if (shown.Edit == &value_edit && shown.InEditor.IsSameAs(value_edit.EditValue()))
            return shown.Stored;
    return ReadFilterValue(value_edit, *properties_, SelectedOperator(value_edit), value_type_, helper_);
}

void TqvFilterDialog::ApplyChanges() {
    if (HasLostItem())
        return;
    TqvFilterCriteriaItemList& root = criteria_->Root();
    const Updating change(*criteria_);
    root.SetGroupOperator(TqvFilterGroupOperator::And);
    criteria_->RemoveConditionsOfLink(item_link_);
    if (cbOperator2->ItemIndex() == 0)
        return AddCondition(root, *ValueEdit1, value1_);

    TqvFilterCriteriaItemList& pair =
        root.AddGroup(rbOr->Checked() ? TqvFilterGroupOperator::Or : TqvFilterGroupOperator::And);
    AddCondition(pair, *ValueEdit1, value1_);
    AddCondition(pair, *ValueEdit2, value2_);
    if (pair.IsEmptyNode())
        root.RemoveChild(pair);
}

void TqvFilterDialog::AddCondition(TqvFilterCriteriaItemList& group, const TqvCustomEdit& value_edit,
                                   TqvFilterEditValue entered) const {
    const Operator selected = SelectedOperator(value_edit);
    if (selected == Operator::None)
        return;
    if (OperandOf(selected) == FilterOperand::None)
        entered.Value = Variant::Null();
    if (IsSoftNullVariant(entered.Value))
        entered.DisplayText = FilterString("qvSFilterBlankCaption");
    group.AddCondition(item_link_, FilterControlOperatorToKind(selected), entered.Value, entered.DisplayText);
}

}  // namespace kwv

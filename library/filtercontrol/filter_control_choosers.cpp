// The menu of a row, and the lists from which an item or an operator is chosen. All lists are one combo box without a
// button, which is laid exactly over the text that it changes.
#include "library/editors/dropdown/combo_box.h"
#include "library/editors/text/lookup_data.h"
#include "library/editors/text/lookup_list.h"
#include "library/filtercontrol/filter_control.h"
#include "library/filtercontrol/filter_control_strings.h"
#include "library/filtercontrol/filter_painter.h"
#include "library/filtercontrol/filter_view_info.h"
#include "platform/values/formats.h"
#include "platform/windows/menu.h"

namespace kwv {

namespace {

using Mode = TqvFilterChooserMode;
using Part = TqvFilterControlPart;

constexpr int MostListRows = 12;

enum RowMenuLine { AddConditionLine, AddGroupLine, SeparatorLine, RemoveLine };

}  // namespace

// --- The menu

void TqvCustomFilterControl::CreateRowMenu() {
    row_menu_ = Create<TPopupMenu>(this);
    row_menu_->Transient = true;
    TMenuItem& lines = row_menu_->Items();
    lines.Add({}, [this](TPersistent&) { AddConditionRow(focus_.Row.Get()); });
    lines.Add({}, [this](TPersistent&) { AddGroupRow(); });
    lines.Add(u"-"_s);
    lines.Add({}, [this](TPersistent&) { focus_.Row->Parent() ? RemoveRow() : ClearAll(); });
    for (const RowMenuLine line : {AddConditionLine, AddGroupLine, SeparatorLine, RemoveLine}) {
        lines.Item(line).SetTag(line);
        lines.Item(line).ImageIndex = line == SeparatorLine ? -1 : int(line);
    }
}

void TqvCustomFilterControl::ShowRowMenu() {
    if (!HasItems())
        return;
    const bool is_root = !focus_.Row->Parent();
    const TMenuItem& lines = row_menu_->Items();
    lines.Item(AddConditionLine).Caption = FilterControlString("qvSFilterAddCondition");
    lines.Item(AddGroupLine).Caption = FilterControlString("qvSFilterAddGroup");
    lines.Item(RemoveLine).Caption =
        is_root ? FilterControlString("qvSFilterClearAll") : FilterControlString("qvSFilterRemoveRow");
    lines.Item(SeparatorLine).Visible = lines.Item(RemoveLine).Visible = rows_.size() > 1;

    const TRect button = view_info_->RectOf({{Part::Button}, focus_.Row});
    const TPoint at = ClientToScreen({button.Left, button.Bottom});
    const InScope showing(mode_, Mode::RowMenu);
    row_menu_->Popup(at.X, at.Y);
}

// --- What the lists hold

void TqvCustomFilterControl::FillItemList(std::vector<FilterChoice>& choices) const {
    const IqvFilterControl* const link = GetFilterControlIntf();
    for (int index = 0; link && index < link->FilterItemCount(); ++index) {
        const TqvCustomEditProperties* const properties = link->FilterItemProperties(index);
        if (properties && properties->GetSupportedOperations().testFlag(TqvEditSupportedOperation::Filtering))
            choices.push_back({link->FilterItemCaption(index), index});
    }
}

void TqvCustomFilterControl::FillOperatorList(std::vector<FilterChoice>& choices) const {
    if (!FocusedCondition())
        return;
    TqvFilterControlOperators allowed = FocusedCondition()->Item().AllowedOperators;
    AdjustAllowedOperators(allowed);
    for (const TqvFilterControlOperator offered : ListOf(allowed))
        choices.push_back({GetFilterControlOperatorCaption(offered), int(offered)});
}

void TqvCustomFilterControl::ShowItemList() {
    if (focus_.Part != Part::Item)
        return;
    std::vector<FilterChoice> choices;
    FillItemList(choices);
    if (SortItems)
        std::ranges::stable_sort(choices, [](const FilterChoice& a, const FilterChoice& b) {
            return CompareTexts(a.Caption, b.Caption, true) < 0;
        });
    ShowChooser(Mode::Item, std::move(choices), IndexOfItem(FocusedCondition()->Item().Link), FontItem());
}

void TqvCustomFilterControl::ShowOperatorList() {
    if (focus_.Part != Part::Operator)
        return;
    std::vector<FilterChoice> choices;
    FillOperatorList(choices);
    ShowChooser(Mode::Operator, std::move(choices), int(FocusedCondition()->Operator()), FontCondition());
}

void TqvCustomFilterControl::ShowGroupOperatorList() {
    using enum TqvFilterGroupOperator;
    if (focus_.Part != Part::GroupOperator)
        return;
    std::vector<FilterChoice> choices;
    for (const TqvFilterGroupOperator joins : {And, Or, NotAnd, NotOr})
        choices.push_back({GroupOperatorCaption(joins), int(joins)});
    ShowChooser(Mode::GroupOperator, std::move(choices), int(focus_.Row->AsGroup()->GroupOperator()),
                FontBoolOperator());
}

// --- The combo box

void TqvCustomFilterControl::CreateChooser() {
    chooser_ = Create<TqvComboBox>(this, EditPlacement::Inplace);
    chooser_->Transient = true;
    chooser_->SetVisible(false);
    chooser_->Style().LookAndFeel().SetMaster(&LookAndFeel());
    chooser_->SetParent(this);

    TqvComboBoxProperties& properties = chooser_->Properties();
    properties.Buttons()[0].SetVisible(false);
    properties.SetDropDownListStyle(TqvEditDropDownListStyle::FixedList);
    properties.OnPopupClosed = [this](TPersistent&, TqvEditCloseUpReason reason) { ChooserClosed(reason); };
    properties.OnPopup = [this](TPersistent&) {  // The text in the row is underlined, but those in the list aren't.
        if (TControl* const list = chooser_->LookupData()->GetListControl()) {
            TFont font = list->Font();
            font.Style = {};
            list->SetFont(font);
        }
    };

    chooser_->OnExit = [this](TPersistent&) { HideChooser(); };
    chooser_->OnKeyDown = [](TWinControl&, int& key, ShiftState) { key = key == VK_SPACE ? VK_RETURN : key; };
    chooser_->OnKeyPress = [](TWinControl&, QChar& key) { key = key == u' ' ? QChar() : key; };
}

void TqvCustomFilterControl::UpdateChooserColor() {
    chooser_->Style().SetColor(view_info_->Painter().GetBackgroundColor());
}

bool TqvCustomFilterControl::IsChoosing() const {
    return mode_ == Mode::Item || mode_ == Mode::Operator || mode_ == Mode::GroupOperator;
}

void TqvCustomFilterControl::ShowChooser(Mode mode, std::vector<FilterChoice> choices, int current, const TFont& font) {
    if (!HasItems() || choices.empty() || mode_ != Mode::None)
        return;
    MakeFocusVisible();
    choices_ = std::move(choices);
    const auto found = std::ranges::find(choices_, current, &FilterChoice::Number);
    choice_before_ = found == choices_.end() ? -1 : int(found - choices_.begin());

    QStringList captions;
    for (const FilterChoice& choice : choices_)
        captions += choice.Caption;
    chooser_->Properties().Items().SetLines(captions);
    chooser_->Properties().SetDropDownRows(std::min(int(captions.size()), MostListRows));
    chooser_->SetItemIndex(choice_before_);
    chooser_->Style().SetFont(view_info_->Painter().Readable(font));
    UpdateChooserColor();
    chooser_->SetBounds(view_info_->RectOf(focus_));

    mode_ = mode;
    chooser_->SetVisible(true);
    chooser_->SetFocus();
    chooser_->SetDroppedDown(true);
    if (!chooser_->IsPopupPending() && !chooser_->DroppedDown())
        HideChooser();
}

void TqvCustomFilterControl::ChooserClosed(TqvEditCloseUpReason reason) {
    if (!IsChoosing())
        return;
    const int chosen = chooser_->ItemIndex();
    if (reason != TqvEditCloseUpReason::Cancel && chosen >= 0 && chosen != choice_before_)
        TakeChoice(choices_[std::size_t(chosen)].Number);
    HideChooser();
}

// The focus goes on to what a person wants to set next.
void TqvCustomFilterControl::TakeChoice(int number) {
    TqvConditionViewInfo* const condition = FocusedCondition();
    if (mode_ == Mode::GroupOperator) {
        focus_.Row->AsGroup()->SetGroupOperator(TqvFilterGroupOperator(number));
    } else if (mode_ == Mode::Operator) {
        condition->SetOperator(TqvFilterControlOperator(number));
        if (condition->HasValues())
            focus_ = {{Part::Value, 0}, condition};
    } else if (std::shared_ptr<FilterItem> item = DescribeItem(number)) {
        condition->SetItem(std::move(item));
        focus_ = {{Part::Operator}, condition};
    }
}

void TqvCustomFilterControl::HideChooser() {
    if (!IsChoosing())
        return;
    mode_ = Mode::None;
    chooser_->SetDroppedDown(false);
    TakeFocusFrom(*chooser_);
    chooser_->SetVisible(false);
    MakeFocusVisible();
}

}  // namespace kwv

// Typing at random, among all that may come between two keys. The records are compared with a plain model.
#include "library/data/controller/filtering/data_filter.h"
#include "library/editors/text/text_edit.h"
#include "library/grid/filter/filter_popup.h"
#include "library/grid/layout/header_view_info.h"
#include "library/grid/options/options_selection.h"
#include "library/grid/table/cell_selection.h"
#include "platform/windows/dialogs.h"
#include "tests/library/grid/editing/edited_grid.h"
#include "tests/library/grid/grid_walk.h"

namespace kwv {
namespace {

class GridTyping : public GridWalk<EditedGrid> {
protected:
    void ChooseOptions(int seed) {
        BeginWalk(seed);
        qty->DataBinding().SetValueTypeClass(&TqvFloatValueType);
        FillTo(16);
        NumberRecords();
        grid->SetBounds(0, 0, Noted("width", OneIn(3) ? 230 : 320), 240);
        view->OptionsView().SetIndicator(Noted("indicator", OneIn(2)));
        view->OptionsSelection().SetMultiSelect(Noted("multi-select", OneIn(4)));
        view->NewItemRow().SetVisible(Noted("new-item row", OneIn(2)));
        view->FilterRow().SetVisible(Noted("filter row", OneIn(2)));
        view->FilterRow().SetApplyChanges(TqvGridFilterRowApplyChangesMode(Noted("apply", Below(2))));
        view->OptionsData().SetAppending(Noted("appending", OneIn(2)));
        view->OptionsData().SetDeletingConfirmation(false);
        view->OptionsData().SetCancelOnExit(Noted("cancel on exit", OneIn(2)));
        TqvGridTableOptionsBehavior& behavior = view->OptionsBehavior();
        behavior.SetAlwaysShowEditor(Noted("always", OneIn(3)));
        behavior.SetFocusCellOnTab(Noted("tab", OneIn(2)));
        behavior.SetFocusCellOnCycle(Noted("cycle", OneIn(2)));
        behavior.SetGoToNextCellOnEnter(Noted("enter", OneIn(2)));
        other_ = other_ ? other_ : Add("other", 0, 310);
        Settle();
    }

    void TakeStep() {
        if (!view->IsControlFocused())
            Site().SetFocus();
        Settle();
        const bool is_typing = Editor() && Data().IsEditing() && !Controller().IsFilterRowFocused();
        const int edited = is_typing ? NumberOf(Data().GetEditingRecordIndex()) : 0;
        const AtScopeEnd note_saved_record([this, edited] {
            if (edited != 0 && !Data().IsEditing())
                saved_while_typing_ = edited;
            if (Data().GetFocusedRecordIndex() < 0 || NumberOf(Data().GetFocusedRecordIndex()) != saved_while_typing_)
                saved_while_typing_ = 0;
        });
        switch (Noted("| step", Below(19))) {
            case 0: return TakeBack();
            case 1: return TryToLeaveRefusedValue();
            case 2: return ChangeByProgram();
            case 3:
            case 4:
            case 5:
            case 6:
            case 7:
            case 8: return TypeCharacter();
            case 9: return DeleteRecord();
            case 10: return DragHeader();
            case 11: return TickInPopup();
            default: return GoElsewhere();
        }
    }

    // A record into which nothing was typed may be there or not. It may have the city of its group.
    testing::AssertionResult RecordsEqualModel() const {
        Records found;
        for (int record = 0; record < Data().RecordCount(); ++record)
            found[NumberOf(record)] = TextsShown(record);
        if (Data().IsEditing() && Data().GetEditingRecordIndex() < 0)
            found[NumberOf(Data().GetEditingRecordIndex())] = TextsShown(Data().GetEditingRecordIndex());
        std::erase_if(found, [&](const auto& each) {
            const auto& [number, texts] = each;
            return !typed_.contains(number) && texts[0].empty() && texts[2].empty();
        });
        if (Records typed = typed_; WholeNumbers(found) != WholeNumbers(typed))
            return testing::AssertionFailure() << testing::PrintToString(found) << "\nwhere this was typed:\n"
                                               << testing::PrintToString(typed);
        if (!Data().IsEditing() && typed_ != posted_)
            return testing::AssertionFailure() << "the edit has ended without a post";
        return testing::AssertionSuccess();
    }

    // The record in edit is listed whatever it holds. So is one that was saved while somebody types there, until she
    // leaves it.
    testing::AssertionResult RowsFollowFilter() const {
        TqvDataFilterCriteria& filter = Data().Filter();
        for (int record = 0; record < Data().RecordCount(); ++record) {
            const bool is_wanted = !filter.IsFiltering() || filter.MatchRecord(record) ||
                                   (Data().IsEditing() && record == Data().GetEditingRecordIndex()) ||
                                   NumberOf(record) == saved_while_typing_;
            if (is_wanted != (Data().GetFilteredIndex(record) >= 0))
                return testing::AssertionFailure() << "record " << record << (is_wanted ? " is missing" : " is listed");
        }
        if (!filter.IsBlank() && view->ViewInfo().FilterViewInfo().Text != filter.GetFilterCaption())
            return testing::AssertionFailure() << "the box shows another filter";
        return testing::AssertionSuccess();
    }

    bool IsEditorInPlace() const {
        const TqvGridTableDataCellViewInfo* const cell = Controller().EditingItem()->GetFocusedCellViewInfo();
        return cell && !cell->IsScrolledOut() ? Editor()->BoundsRect() == cell->GetEditBounds()
                                              : Editor()->Left() == TqvGridEditingController::ParkingLeft;
    }

private:
    using Texts = std::array<std::string, 3>;
    using Records = std::map<int /*number*/, Texts>;

    // --- the model. A hidden column tells the records apart.

    void NumberRecords() {
        number_ = &AddColumn("Number", 40, TqvIntegerValueType);
        number_->SetVisible(false);
        typed_.clear();
        for (int record = 0; record < Data().RecordCount(); ++record) {
            Data().SetValue(record, number_->Index(), ++last_number_);
            typed_[last_number_] = TextsShown(record);
        }
        posted_ = typed_;
        Data().OnNewRecord = [this](auto&, int record) { Data().SetValue(record, number_->Index(), ++last_number_); };
        Data().OnAfterPost = [this](auto&&...) { posted_ = typed_; };
    }

    // Of "1." the value is 1.
    static Records& WholeNumbers(Records& records) {
        for (auto& [number, texts] : records)
            if (texts[2].ends_with('.'))
                texts[2].pop_back();
        return records;
    }

    int NumberOf(int record) const { return Data().GetValue(record, number_->Index()).ToInt(); }

    Texts TextsShown(int record) const {
        Texts texts{Text(record, *name), Text(record, *city), Text(record, *qty)};
        if (Editor() && !Controller().IsFilterRowFocused() && record == Controller().FocusedRecord()->RecordIndex())
            texts.at(std::size_t(Controller().EditingItem()->ID())) = EditorText();
        return texts;
    }

    // --- the steps

    // Behind the text of an open editor, while that is short. Otherwise it replaces what the cell holds.
    void TypeCharacter() {
        const TqvCustomGridTableItem* const item = Controller().FocusedItem();
        if (!item || !Controller().FocusedRecordHasCells())
            return;
        const std::string before = Editor() ? EditorText() : "";
        std::string text = before.size() < 5 ? before : "";
        if (Editor())
            text.empty() ? Editor()->SelectAll() : PutCaretAtEnd();
        const bool is_fraction = item == qty && !text.empty() && text.find('.') == text.npos && OneIn(4);
        const char key[] = {is_fraction ? '.' : char(item == qty ? '1' + Below(9) : "CNWX"[Below(4)]), 0};
        text += key;
        if (Noted("pasted", Editor() && OneIn(5))) {
            SetClipboardText(QString::fromLatin1(key));
            Keys({"Ctrl+V"});
            if (Noted("undone", OneIn(3))) {
                Keys({"Ctrl+Z"});
                text = before;
            }
        } else {
            Type(key);
        }
        if (Controller().IsFilterRowFocused())
            return;
        const int record = Data().GetEditingRecordIndex();
        Texts& texts = typed_.try_emplace(NumberOf(record), Texts{"", Text(record, *city), ""}).first->second;
        texts.at(std::size_t(item->ID())) = text;
    }

    void PutCaretAtEnd() { static_cast<TqvCustomTextEdit*>(Editor())->SetSelStart(int(EditorText().size())); }

    void TakeBack() {
        Keys({"Esc", "Esc"});
        typed_ = posted_;
    }

    // One record, which is the focused one.
    void DeleteRecord() {
        const TqvCustomGridRecord* const record = Controller().FocusedRecord();
        if (!record || record->IsSpecial() || !record->IsData() || Data().RecordCount() < 8)
            return;
        Controller().Selection().SelectFocusedIfMultiSelect();
        typed_.erase(NumberOf(record->RecordIndex()));
        posted_.erase(NumberOf(record->RecordIndex()));
        Keys({"Ctrl+Del"});
    }

    // Along the header, or into the group-by box.
    void DragHeader() {
        const TPoint from{Noted("from", 15 + Below(190)), view->ViewInfo().HeaderViewInfo().Bounds().Top + 8};
        const bool groups = HitAt(from.X, from.Y).Item == city && OneIn(2);
        hand.Move(Site(), from.X, from.Y);
        if (!OpensPopup(from))
            hand.Drag(Site(), from, {Noted("to", 15 + Below(190)), groups ? 10 : from.Y});
    }

    void TickInPopup() {
        const auto& header = view->ViewInfo().HeaderViewInfo().Item(0);
        const TPoint at{header.Bounds().Right - 10, header.Bounds().Top + 8};
        if (HitAt(at.X, at.Y).Code != TqvGridHitCode::ColumnHeader && !OpensPopup(at))
            return;
        hand.Move(Site(), at.X, at.Y);
        Click(at.X, at.Y);
        const TqvGridFilterPopup& popup = Controller().GetFilterPopup();
        for (int ticks = 0; ticks < 3 && popup.IsOpen() && popup.ListBox().Count() > 2; ++ticks) {
            popup.ListBox().SetItemIndex(Noted("tick", 2 + Below(popup.ListBox().Count() - 2)));
            Keys({"Space"});
        }
        if (popup.IsOpen())
            Keys({"Esc"});
    }

    void GoElsewhere() {
        constexpr const char* Keys[] = {"Up",   "Up",     "Down",   "Down", "Left",      "Right",    "Tab", "Shift+Tab",
                                        "PgUp", "PgDown", "Return", "F2",   "Ctrl+Home", "Ctrl+End", "Ins"};
        const TPoint at{Noted("at", 15 + Below(190)), Noted("and", 34 + Below(160))};
        switch (Noted("way", Below(10))) {
            case 0: return hand.Click(*other_, 5, 5);
            case 1: hand.Move(Site(), at.X, at.Y); return hand.Wheel(OneIn(2) ? 2 : -2);
            case 2:
            case 3:
            case 4:
                hand.Move(Site(), at.X, at.Y);  // a header shows its filter button only under the mouse
                return OpensPopup(at) ? void() : Click(at.X, at.Y);
            default: return hand.Key(QString::fromLatin1(Keys[Noted("key", Below(int(std::size(Keys))))]));
        }
    }

    bool OpensPopup(TPoint at) const {
        using enum TqvGridHitCode;
        const TqvGridHitCode code = HitAt(at.X, at.Y).Code;
        return code == ColumnHeaderFilterButton || (code >= Filter && code <= FilterCustomizeButton);
    }

    void TryToLeaveRefusedValue() {
        if (!qty->Editing() || !Data().IsEditing())
            return;
        const std::string text = EditorText() + 'x';
        PutCaretAtEnd();
        Type("x");
        GoElsewhere();
        TakeErrors();
        ASSERT_EQ(EditorText(), text) << trace;
        ASSERT_TRUE(Editor()->Focused()) << trace;
        PutCaretAtEnd();
        Keys({"Backspace"});
    }

    // Also while the person looks something up in another window.
    void ChangeByProgram() {
        if (!Noted("elsewhere", OneIn(4)))
            return ChangeAnything();
        const auto window = MakeOwned<TForm>();
        window->Show();
        SettleActive();
        ChangeAnything();
        window->Hide();
        SettleActive();
    }

    void ChangeAnything() {
        const int record = Noted("record", Below(Data().RecordCount()));
        const int edited = Data().GetEditingRecordIndex();
        // What is typed into the new-item row may have been saved, and goes into that record when it is done.
        const bool is_joined = Data().IsEditing() && edited < 0 && NumberOf(record) == NumberOf(edited);
        const bool is_posted = posted_.contains(NumberOf(record)) && !is_joined;
        switch (Noted("change", Below(8))) {
            case 0: return view->FindItemByID(Below(3))->SetSortOrder(TqvDataSortOrder(Below(3)));
            case 1: city->ChangeGroupIndex(city->GroupIndex() < 0 ? 0 : -1); [[fallthrough]];
            case 2: return ExpandOrCollapse();
            case 3: return Data().Filter().Root().Clear();
            case 4: return name->SetWidth(60 + Below(80));
            case 6: return view->StoreTyping();
            case 5:
                if (!is_posted || Data().RecordCount() < 8)
                    return;
                typed_.erase(NumberOf(record));
                posted_.erase(NumberOf(record));
                return Data().DeleteRecordAt(record);
            default:
                if (!is_posted || record == edited)
                    return;
                typed_[NumberOf(record)][2] = posted_[NumberOf(record)][2] = "99";
                return Data().SetValue(record, qty->Index(), 99);
        }
    }

    void ExpandOrCollapse() {
        OneIn(4) ? view->ViewData().CollapseAll(Recurse::Yes) : view->ViewData().ExpandAll(Recurse::Yes);
    }

    TWitness* other_ = nullptr;
    TqvGridColumn* number_ = nullptr;
    int last_number_ = 0, saved_while_typing_ = 0;
    // What the person has typed, and what of it has been posted.
    Records typed_, posted_;
};

TEST_F(GridTyping, NothingThatWasTypedIsLost) {
    for (const int seed : Seeds()) {
        ChooseOptions(seed);
        for (int step = 0; step < 40; ++step) {
            ASSERT_NO_FATAL_FAILURE(TakeStep());
            Settle();
            SCOPED_TRACE("seed " + std::to_string(seed) + ": " + trace);
            ASSERT_EQ(TakeErrors(), Log{});
            ASSERT_TRUE(RecordsEqualModel());
            ASSERT_TRUE(RowsFollowFilter());
            TakeMouseAway();
            ASSERT_TRUE(Editor() ? IsEditorInPlace() : bool(ShowsFreshPicture()));
        }
    }
}

}  // namespace
}  // namespace kwv

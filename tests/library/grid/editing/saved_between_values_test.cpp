// Something is saved, sorted or filtered between two values of one record. What is typed next still belongs to it.
#include "library/data/controller/filtering/data_filter.h"
#include "library/editors/set/dates/date_edit.h"
#include "library/editors/text/text_edit.h"
#include "library/grid/layout/header_view_info.h"
#include "library/grid/layout/table_view_info.h"
#include "platform/controls/button.h"
#include "tests/library/grid/editing/edited_grid.h"

namespace kwv {
namespace {

class SavedBetweenValues : public EditedGrid {
protected:
    SavedBetweenValues() { AddFields(); }

    void StartAnew() {
        Release(grid);
        MakeSample();
        grid->SetBounds(0, 0, 400, 200);
        for (TqvGridColumn* const column : {name, qty})
            Edit(*column).SetEditValue(Variant::Null());
    }
    // Fields for the name and the count of the focused record, on the form beside the table.
    void AddFields() {
        for (const int top : {220, 250}) {
            auto* const edit = Create<TqvTextEdit>(form.get());
            edit->SetParent(form.get());
            edit->SetBounds(10, top, 120, 22);
            edit->OnEditing = [this](auto&, bool&) { Data().Edit(); };
            edit->Properties().OnEditValueChanged = [this, edit](auto&) {
                (edit == fields[0] ? name : qty)->SetEditValue(edit->EditValue());
            };
            fields.push_back(edit);
        }
    }
    TqvTextEdit& Edit(const TqvGridColumn& column) const { return *fields[&column == name ? 0 : 1]; }
    void TypeBeside(const TqvGridColumn& column, const char* text) {
        Edit(column).SetFocus();
        hand.Key(u"Ctrl+A"_s);
        Type(text);
    }
    void ShowOnlyBelow(int limit) {
        Data().Filter().AddCondition(nullptr, qty, TqvFilterOperatorKind::Less, limit, QString::number(limit));
        Data().Filter().SetActive(true);
    }
    // How often a record of this name is there with this count.
    int Count(const char* its_name, const char* its_qty) const {
        int found = 0;
        for (int record = 0; record < Data().RecordCount(); ++record)
            found += Text(record, *name) == its_name && Text(record, *qty) == its_qty;
        return found;
    }

    std::vector<TqvTextEdit*> fields;
};

TEST_F(SavedBetweenValues, TheNextFieldBesideTheTableIsMeantForTheSameRecord) {
    const std::function<void()> ways[] = {
        [&] { view->StoreTyping(); },
        [&] { form->StoreTyping(); },
        [&] { name->SetSortOrder(TqvDataSortOrder::Ascending); },
        [&] { Data().SetOptions(Data().Options() | TqvDataControllerOption::ImmediatePost); },
        [&] { Data().Post(); },  // behind which the new-item row is for another record
    };
    for (const auto& save : ways)
        for (const bool is_new : {false, true}) {
            if (is_new && &save == std::end(ways) - 1)
                continue;
            SCOPED_TRACE(testing::Message() << &save - ways << is_new);
            StartAnew();
            ShowOnlyBelow(100);  // which the record doesn't pass any more
            view->NewItemRow().SetVisible(is_new);
            is_new ? Controller().SetNewItemRowFocused(true) : Controller().SetFocusedRowIndex(1);
            if (&save == ways + 3)
                save();
            TypeBeside(*qty, "500");
            fields[0]->SetFocus();
            save();
            TypeBeside(*name, "Ed");
            Controller().SetFocusedRowIndex(0);
            Data().Post();
            EXPECT_EQ(Count("Ed", "500"), 1);
            EXPECT_EQ(Data().RecordCount(), is_new ? 6 : 5);
            EXPECT_EQ(Data().GetFilteredRecordCount(), is_new ? 5 : 4) << "it goes when it is left";
        }
}

TEST_F(SavedBetweenValues, TheFormGoesOnWithWhatWasSavedInACell) {
    auto* const remove = Create<TButton>(form.get());
    remove->SetParent(form.get());
    remove->SetBounds(200, 220, 80, 22);
    remove->OnClick = [&](auto&) { Data().DeleteFocused(); };
    for (const bool is_at_once : {false, true}) {
        SCOPED_TRACE(is_at_once);
        StartAnew();
        Data().SetOptions(Data().Options().setFlag(TqvDataControllerOption::ImmediatePost, is_at_once));
        ShowOnlyBelow(100);
        FocusCell(1, *qty);
        Type("500");
        if (!is_at_once)
            view->StoreTyping();
        TypeBeside(*name, "Ed");
        Controller().SetFocusedRowIndex(0);
        EXPECT_EQ(Count("Ed", "500"), 1);

        Type("700");
        hand.Click(*remove, 5, 5);
        EXPECT_EQ(Rows(), "Bo Cy Di") << "that record went, and not its neighbour";
    }
}

TEST_F(SavedBetweenValues, AFieldThatFiltersIsMeantForOtherRecords) {
    StartAnew();
    auto* const find = Create<TqvTextEdit>(form.get());
    find->SetParent(form.get());
    find->Properties().OnChange = [&](auto&) { ShowOnlyBelow(10); };
    Controller().SetFocusedRowIndex(1);
    TypeBeside(*name, "Ed");
    find->SetFocus();
    Type("x");
    EXPECT_EQ(Rows(), "Li Cy Di");
}

// Half a text in a field that has nothing to do with the table is no reason to keep the record, nor to read that text.
TEST_F(SavedBetweenValues, WhatTheProgramEntersByItselfIsFilteredAtOnce) {
    auto* const note = Create<TqvDateEdit>(form.get());
    auto* const done = Create<TButton>(form.get());
    for (TWinControl* const beside : std::initializer_list<TWinControl*>{note, done}) {
        SCOPED_TRACE(beside == done);
        StartAnew();
        ShowOnlyBelow(100);
        Controller().SetFocusedRowIndex(0);
        beside->SetParent(form.get());
        beside->SetFocus();
        Type("1");
        for (int press = 0; press < 2; ++press) {
            Data().Edit();
            qty->SetEditValue(500);
            Data().Post();
        }
        EXPECT_EQ(Rows(), "Bo Cy Di");
        EXPECT_EQ(Data().GetFocusedRowIndex(), 0);
        hand.Key(u"Esc"_s);
    }
}

// Its first letters would replace a value of another record.
TEST_F(SavedBetweenValues, ANewRecordStaysAlsoBeforeItsFirstLetter) {
    const std::function<void()> ways[] = {
        [&] { qty->SetSortOrder(TqvDataSortOrder::Descending); },
        [&] { Click(230, view->ViewInfo().HeaderViewInfo().Bounds().Top + 5); },
        [&] { ShowOnlyBelow(10); },
        [&] { city->SetGroupIndex(0); },
    };
    for (const auto& way : ways) {
        SCOPED_TRACE(&way - ways);
        StartAnew();
        Data().Append();
        name->SetFocused(true);
        way();
        Type("Ed");
        view->StoreTyping();
        EXPECT_EQ(Data().RecordCount(), 6);
        EXPECT_EQ(Count("Ed", ""), 1);
    }

    StartAnew();
    view->FilterRow().SetVisible(true);
    hand.Key(u"Up"_s);
    Type("L");
    Data().Append();  // by a shortcut of the program
    Type("Ed");
    view->StoreTyping();
    EXPECT_EQ(Data().RecordCount(), 6);
    EXPECT_EQ(Count("Ed", ""), 1);
}

}  // namespace
}  // namespace kwv

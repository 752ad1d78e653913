// Something takes away what is being typed into: another level, a setting, the data. It asks first, and a text that is
// refused then keeps all as it is; or it can't be refused, and what can't be stored goes with one message.
#include "library/data/controller/details/data_details.h"
#include "library/data/controller/filtering/data_filter.h"
#include "library/editors/control/custom_edit.h"
#include "library/editors/set/numbers/currency_edit.h"
#include "library/editors/set/repository/repository_items.h"
#include "library/editors/text/text_edit.h"
#include "library/grid/details/view_repository.h"
#include "library/grid/editing/editing_controller.h"
#include "library/grid/layout/header_view_info.h"
#include "library/grid/layout/table_view_info.h"
#include "library/grid/options/item_options.h"
#include "library/grid/options/options_behavior.h"
#include "library/grid/options/options_data.h"
#include "library/grid/options/options_selection.h"
#include "library/grid/options/preview.h"
#include "library/grid/options/special_row_options.h"
#include "library/pagecontrol/page_control.h"
#include "platform/windows/dialogs.h"
#include "tests/library/data/controller/list_source.h"
#include "tests/library/grid/details/sample_details.h"

#include <QLineEdit>
#include <QVBoxLayout>

namespace kwv {
namespace {

class LeavingWhatIsTypedInto : public SampleDetails {
protected:
    LeavingWhatIsTypedInto() { AddStock(); }

    // A second top level, with tabs.
    void AddStock() {
        stock = &AddLevel(grid->Levels(), u"&Stock"_s);
        stock->DataController().AppendNewRecord();
        grid->Levels().Options().SetDetailTabsPosition(TqvGridDetailTabsPosition::Top);
        Settle();
    }
    void StartAnew() {
        Release(grid);
        MakeSample();
        AddOrders();
        AddStock();
    }

    void TypeIntoMaster(const QString& text) {
        qty->SetFocused(true);
        hand.Type(text);
    }
    // Into the count of Li's second order.
    void TypeIntoDetail(const QString& text) {
        Expand(Li);
        Detail(Li).Controller().SetFocusedRowIndex(1);
        Detail(Li).Column(1).SetFocused(true);
        hand.Type(text);
    }

    static std::string EditorOf(const TqvGridTableView& typed_into) {
        const TqvCustomEdit* const editor = typed_into.Controller().EditingController().Editor();
        return editor ? editor->ComposeDisplayText().toStdString() : "closed";
    }
    bool IsFocusSeen() const {
        const TqvCustomGridView* const focused = grid->FocusedView();
        return focused && focused->CanFocus() && focused->Site().IsWindowVisible() && focused->Site().HoldsFocus();
    }
    // For the name of the focused record, which its first key puts in edit.
    TqvTextEdit& AddNameField() {
        auto& beside = *Create<TqvTextEdit>(form.get());
        beside.SetParent(form.get());
        beside.OnEditing = [&](auto&, bool&) { Data().Edit(); };
        beside.Properties().OnEditValueChanged = [&](auto&) { name->SetEditValue(beside.EditValue()); };
        return beside;
    }
    // Somebody looks something up there, and comes back.
    static void BehindAnotherWindow(const std::function<void()>& change) {
        const auto other = MakeOwned<TForm>();
        other->Show();
        SettleActive();
        change();
        other->Hide();
        SettleActive();
    }
    TPoint StockTab() const { return MiddleOfTab(*grid->DetailsSiteViewInfo()->TabControl(), 1); }
    std::size_t TakeMessages() { return std::exchange(errors, {}).size(); }

    TqvGridTableView* stock = nullptr;
};

TEST_F(LeavingWhatIsTypedInto, ARefusedTextKeepsItsLevel) {
    TqvGridViewRepository& repository = *Create<TqvGridViewRepository>(form.get());
    const std::function<void()> ways[] = {
        [&] { stock->Level()->SetActive(true); },
        [&] { view->Level()->SetVisible(false); },
        [&] { view->Level()->SetGridView(nullptr); },
        [&] { view->Level()->SetGridView(&grid->CreateView<TqvGridTableView>()); },
        [&] { repository.AddView(*view); },
        [&] { grid->Levels().RemoveItem(*view->Level()); },
        [&] { stock->Level()->AddItem(*view->Level()); },
        [&] { stock->SetFocused(true); },
    };
    for (const bool in_detail : {false, true}) {
        in_detail ? TypeIntoDetail(u"x"_s) : TypeIntoMaster(u"x"_s);
        const TqvGridTableView& typed_into = in_detail ? Detail(Li) : *view;
        for (const auto& way : ways) {
            SCOPED_TRACE(&way - ways);
            EXPECT_ANY_THROW(way());
            Settle();
            ASSERT_EQ(grid->ActiveView(), view);
            EXPECT_EQ(EditorOf(typed_into), "x");
            EXPECT_EQ(grid->FocusedView(), &typed_into);
        }
        hand.Key(u"Alt+S"_s);
        EXPECT_EQ(TakeMessages(), 1u);
        hand.Click(StockTab());
        EXPECT_EQ(TakeMessages(), 1u);
        EXPECT_EQ(grid->ActiveView(), view);
        hand.Key(u"Esc"_s);
        EXPECT_EQ(EditorOf(typed_into), "closed");
        EXPECT_TRUE(IsFocusSeen());
    }
    hand.Click(StockTab());
    EXPECT_EQ(grid->ActiveView(), stock);
    EXPECT_TRUE(IsFocusSeen());
}

TEST_F(LeavingWhatIsTypedInto, ASettingStoresTheTextOrIsRefused) {
    auto& shared = *Create<TqvEditRepositorySpinItem>(form.get());
    const std::function<void()> settings[] = {
        [&] { qty->SetVisible(false); },
        [&] { qty->ChangeGroupIndex(0); },
        [&] { view->Preview().SetColumn(qty); },
        [&] { view->OptionsSelection().SetCellSelect(false); },
        [&] { qty->Options().SetFocusing(false); },
        [&] { qty->SetPropertiesClass(&TqvSpinEditProperties::Info()); },
        [&] { qty->SetRepositoryItem(&shared); },
        [&] { name->SetEditing(true); },
    };
    for (const auto& set : settings) {
        SCOPED_TRACE(&set - settings);
        TypeIntoMaster(u"x"_s);
        EXPECT_ANY_THROW(set());
        Settle();
        EXPECT_EQ(EditorOf(*view), "x");
        EXPECT_TRUE(qty->Focused() && qty->VisibleIndex() >= 0 && view->OptionsSelection().CellSelect());
        EXPECT_TRUE(qty->Options().Focusing());
        EXPECT_FALSE(qty->Properties() || qty->RepositoryItem() || view->Preview().Column());
        hand.Key(u"Esc"_s);

        TypeIntoMaster(u"42"_s);
        set();
        Settle();
        EXPECT_EQ(Data().GetValue(Li, qty->Index()).ToInt(), 42);
        EXPECT_TRUE(IsFocusSeen());
        EXPECT_FALSE(Controller().FocusedItem() && Controller().FocusedItem()->VisibleIndex() < 0);
        if (!qty->CanFocus(Controller().FocusedRecord())) {
            hand.Type(u"7"_s);
            hand.Key(u"Return"_s);
            EXPECT_EQ(Data().GetValue(Li, name->Index()).ToString(), u"Li"_s) << "the rest went to a neighbour";
        }
        StartAnew();
    }
}

TEST_F(LeavingWhatIsTypedInto, SwitchingEditingOffDropsTheText) {
    const std::function<void(bool)> settings[] = {
        [&](bool value) { view->OptionsData().SetEditing(value); },
        [&](bool value) { qty->Options().SetEditing(value); },
    };
    for (const auto& set : settings)
        for (const QString& typed : {u"42"_s, u"x"_s}) {
            const int before = Data().GetValue(Li, qty->Index()).ToInt();
            TypeIntoMaster(typed);
            set(false);
            EXPECT_EQ(EditorOf(*view), "closed");
            set(true);
            Settle();
            Data().Post();
            EXPECT_EQ(Data().GetValue(Li, qty->Index()).ToInt(), before);
            EXPECT_TRUE(IsFocusSeen());
        }
}

// An update can't stop halfway, and data doesn't ask.
TEST_F(LeavingWhatIsTypedInto, WhatGoesAnywayDropsARefusedTextWithOneMessage) {
    const std::function<void()> changes[] = {
        [&] {
            const Updating update(*view);
            qty->SetVisible(false);
        },
        [&] {
            const Updating update(Detail(Li));
            stock->SetFocused(true);
        },
        [&] { orders->Column(1).SetVisible(false); },  // the detail's pattern
        [&] { Release(view->Level()); },
        [&] { Release(orders->Level()); },
        [&] { Release(orders); },
    };
    for (const auto& change : changes) {
        SCOPED_TRACE(&change - changes);
        &change == changes ? TypeIntoMaster(u"x"_s) : TypeIntoDetail(u"x"_s);
        EXPECT_NO_THROW(change());
        Settle();
        EXPECT_EQ(TakeMessages(), 1u);
        EXPECT_TRUE(IsFocusSeen());
        StartAnew();
    }
    TypeIntoDetail(u"x"_s);
    Data().Filter().AddCondition(nullptr, qty, TqvFilterOperatorKind::Greater, 5, u"5"_s);
    Data().Filter().SetActive(true);
    Settle();
    EXPECT_EQ(EditorOf(Detail(Li)), "x") << "a filter leaves its master there";
    hand.Key(u"Esc"_s);
    StartAnew();
    const std::function<void()> changes_of_grid[] = {
        [] {},
        [&] { grid->SetParent(nullptr); },
        [&] { grid->SetVisible(false); },
        [&] { grid->SetEnabled(false); },
    };
    for (const auto& change : changes_of_grid) {
        SCOPED_TRACE(&change - changes_of_grid);
        TypeIntoDetail(u"x"_s);
        change();
        StartAnew();  // which releases the grid
        EXPECT_EQ(TakeMessages(), 1u);
    }
}

// The person has been told, and can't get back to it.
TEST_F(LeavingWhatIsTypedInto, ARefusedTextOutOfReachIsNotRefusedAgain) {
    TypeIntoMaster(u"x"_s);
    Desk::Get().Enter([&] { grid->SetVisible(false); });
    EXPECT_EQ(TakeMessages(), 1u);
    EXPECT_NO_THROW(form->StoreTyping());
    EXPECT_NO_THROW(qty->ChangeGroupIndex(0));
    grid->SetVisible(true);
    Settle();
    EXPECT_EQ(EditorOf(*view), "closed");
    EXPECT_EQ(qty->GroupIndex(), 0);
}

TEST_F(LeavingWhatIsTypedInto, RecordsOfTheApplicationOutlastWhatShowsThem) {
    ListSource source(3);
    const std::function<void()> ways[] = {
        [&] { Release(qty); },
        [&] { Release(view); },
        [&] { Release(grid); },
    };
    for (const auto& way : ways) {
        SCOPED_TRACE(&way - ways);
        source.All = {{1, {u"Li"_s, u"Wuhan"_s, 5}}};
        Data().SetCustomDataSource(&source);
        Controller().SetFocusedRowIndex(0);
        TypeIntoMaster(u"42"_s);
        way();
        EXPECT_EQ(source.All[0].Values[2].ToInt(), 42);
        if (&way != std::end(ways) - 1)
            StartAnew();
    }
}

TEST_F(LeavingWhatIsTypedInto, AMemoInAPopupIsStoredWhateverTakesItAway) {
    ListSource source(3);
    const std::function<void()> ways[] = {
        [&] { Controller().SetFocusedRowIndex(An); },
        [&] { grid->SetVisible(false); },
        [&] { grid->SetEnabled(false); },
        [&] { Data().SetValue(Li, qty->Index(), 500); },  // which the filter leaves out
        [&] {                                             // and so does this one, but not before the record is left
            Data().Filter().AddCondition(nullptr, city, TqvFilterOperatorKind::Equal, u"Xian", u"Xian"_s);
            Controller().SetFocusedRowIndex(An);
        },
        [&] { Release(name); },
        [&] { Release(view); },
        [&] { Release(grid); },
    };
    for (const auto& way : ways) {
        SCOPED_TRACE(&way - ways);
        source.All = {{1, {u"Li"_s, u"Wuhan"_s, 5}}, {2, {u"An"_s, u"Xian"_s, 30}}};
        Data().SetCustomDataSource(&source);
        Data().Filter().AddCondition(nullptr, qty, TqvFilterOperatorKind::Less, 100, u"100"_s);
        Data().Filter().SetActive(true);
        Controller().SetFocusedRowIndex(Li);
        name->SetRepositoryItem(Create<TqvEditRepositoryBlobItem>(form.get()));
        name->SetFocused(true);
        InNextLoop([&] {
            hand.Type(u"Ed"_s);
            way();
            if (&way == ways + 3)  // the record stays as long as it is edited
                Data().Post();
        });
        hand.Key(u"F2"_s);
        EXPECT_EQ(source.All[0].Values[0].ToString(), u"EdLi");
        if (&way != std::end(ways) - 1)
            StartAnew();
    }
}

TEST_F(LeavingWhatIsTypedInto, AQuestionHasTheReleaseOfTheClick) {
    qty->UseProperties<TqvTextEditProperties>().OnValidate = [&](auto&&...) {
        const auto question = MakeOwned<TForm>();
        InNextLoop([&] {
            hand.Release();
            question->Close();
        });
        question->ShowModal();
    };
    TypeIntoMaster(u"42"_s);
    const TRect header = view->ViewInfo().HeaderViewInfo().FindItem(*name)->Bounds();
    hand.Move(Site(), header.Left + 20, header.Top + 5);
    hand.Press();
    hand.Move(Site(), header.Left + 50, header.Top + 5);
    EXPECT_EQ(Site().DragDropPhase(), TqvControl::DragPhase::None) << "no button is held";
    hand.Click(Site(), header.Left + 50, header.Bottom + 5);
    EXPECT_EQ(name->SortOrder(), TqvDataSortOrder::None);
    EXPECT_EQ(Data().GetValue(Li, qty->Index()).ToInt(), 42);
}

TEST_F(LeavingWhatIsTypedInto, AConfirmedDialogStoresIt) {
    const auto dialog = MakeOwned<TForm>();
    grid->SetParent(dialog.get());
    InNextLoop([&] {
        Site().SetFocus();
        TypeIntoMaster(u"42"_s);
        dialog->Result = mrOk;
    });
    EXPECT_EQ(dialog->ShowModal(), mrOk);
    EXPECT_EQ(Data().GetValue(Li, qty->Index()).ToInt(), 42);
    EXPECT_FALSE(Data().IsEditing());
    grid->SetParent(form.get());
}

TEST_F(LeavingWhatIsTypedInto, AWindowClosesAtOnce) {
    for (const bool in_detail : {false, true}) {
        in_detail ? TypeIntoDetail(u"42"_s) : TypeIntoMaster(u"42"_s);
        form->Close();
        EXPECT_FALSE(form->Visible());
        Settle();
        form->Show();
        SettleActive();
        EXPECT_TRUE(IsFocusSeen());
    }
    EXPECT_EQ(Data().GetValue(Li, qty->Index()).ToInt(), 42);
    EXPECT_EQ(Detail(Li).DataController().GetValue(1, 1).ToInt(), 42);

    view->OptionsBehavior().SetAlwaysShowEditor(true);
    view->SetFocused(true);
    Site().SetFocus();
    Controller().InsertOrAppend(NewRecordPlace::AtEnd);
    Settle();
    EXPECT_TRUE(Data().IsEditing());
    form->Close();
    EXPECT_FALSE(form->Visible()) << "the new record goes, and another one has the focus";
}

TEST_F(LeavingWhatIsTypedInto, ATableThatIsClosedHandsTheKeysToTheNext) {
    TypeIntoMaster(u"42"_s);
    Release(view->Level());
    Settle();
    EXPECT_TRUE(stock->Focused() && IsFocusSeen());
    EXPECT_EQ(Data().GetValue(Li, qty->Index()).ToInt(), 42);
}

TEST_F(LeavingWhatIsTypedInto, AnotherLevelHasTheKeysWhenTheFormIsActiveAgain) {
    const std::function<void()> changes[] = {
        [&] { view->Details().Collapse(Li, Recurse::No); },
        [&] { view->SetFocused(true); },
        [&] { stock->Level()->SetActive(true); },
    };
    for (const auto& change : changes) {
        SCOPED_TRACE(&change - changes);
        TypeIntoDetail(u"7"_s);
        hand.Key(u"Return"_s);
        const auto dialog = MakeOwned<TForm>();
        InNextLoop([&] {
            SettleActive();
            change();
            dialog->Close();
        });
        dialog->ShowModal();
        SettleActive();
        EXPECT_NE(grid->FocusedView(), &Detail(Li));
        EXPECT_TRUE(IsFocusSeen());
    }
}

TEST_F(LeavingWhatIsTypedInto, TheFormStoresItWhileTypingGoesOn) {
    TypeIntoDetail(u"4"_s);
    form->StoreTyping();
    EXPECT_EQ(Detail(Li).DataController().GetValue(1, 1).ToInt(), 4);
    EXPECT_FALSE(Detail(Li).DataController().IsEditing());
    hand.Type(u"2"_s);
    EXPECT_EQ(EditorOf(Detail(Li)), "42");
    hand.Type(u"x"_s);
    EXPECT_ANY_THROW(form->StoreTyping());
    hand.Type(u"y"_s);
    EXPECT_EQ(EditorOf(Detail(Li)), "42xy");
    hand.Key(u"Esc"_s);
    EXPECT_EQ(Detail(Li).DataController().GetValue(1, 1).ToInt(), 4);

    view->NewItemRow().SetVisible(true);
    Controller().SetNewItemRowFocused(true);
    name->SetFocused(true);
    view->SetFocused(true);
    for (const char* const text : {"Ed", "ward"}) {
        hand.Type(QString::fromLatin1(text));
        form->StoreTyping();
    }
    EXPECT_EQ(Rows(), "Li An Bo Cy Di Edward") << "one record, though it was stored in between";
    EXPECT_EQ(EditorOf(*view), "Edward");

    // What comes next is another record, as when nothing was stored.
    hand.Key(u"Return"_s);
    Data().Post();
    EXPECT_TRUE(Controller().NewItemRowFocused());
    hand.Type(u"Flo"_s);
    form->StoreTyping();
    hand.Key(u"Esc"_s);
    hand.Key(u"Esc"_s);
    hand.Type(u"Gus"_s);
    Data().Post();
    EXPECT_EQ(Rows(), "Li An Bo Cy Di Edward Flo Gus") << "what was stored stays";
}

TEST_F(LeavingWhatIsTypedInto, TheNewItemRowIsFreeAgainWhenItsRecordWasSaved) {
    auto* const beside = Create<TqvTextEdit>(form.get());
    beside->SetParent(form.get());
    view->NewItemRow().SetVisible(true);
    const auto type = [&](const QString& text) {
        Settle();
        Click(20, view->ViewInfo().RecordsViewInfo().NewItemRowViewInfo()->Bounds().Top + 5);
        hand.Type(text);
    };
    type(u"Ed"_s);
    form->StoreTyping();
    beside->SetFocus();
    type(u"Flo"_s);
    beside->SetFocus();
    form->StoreTyping();
    type(u"Gus"_s);
    beside->SetFocus();
    type(u"tav"_s);
    Data().Post();
    EXPECT_EQ(Rows(), "Li An Bo Cy Di Ed Flo tav") << "the last one wasn't saved, and stayed in the row";
}

// In a window of Qt's the focus comes before the press. The table then goes on from the saved record, far below.
TEST_F(LeavingWhatIsTypedInto, AClickReachesItsRowAlsoWhenTheFocusComesFromTheHost) {
    QWidget host;
    QLineEdit beside;
    auto* const layout = new QVBoxLayout(&host);
    layout->addWidget(&beside);
    layout->addWidget(form->Widget());
    host.setGeometry(100, 100, 460, 420);
    host.show();
    host.activateWindow();
    SettleActive();
    view->NewItemRow().SetVisible(true);
    FillTo(60);
    Settle();
    Click(20, view->ViewInfo().RecordsViewInfo().NewItemRowViewInfo()->Bounds().Top + 5);
    hand.Type(u"Ed"_s);
    const QPoint at = beside.mapToGlobal(QPoint(5, 5));
    hand.Click(TPoint{at.x(), at.y()});
    form->StoreTyping();
    Settle();
    Click(20, view->ViewInfo().RecordsViewInfo().Item(2).Bounds().Top + 5);
    EXPECT_EQ(Controller().FocusedRecord()->DisplayText(name->Index()), u"Bo"_s);
    beside.setParent(nullptr);
}

// It is the moment at which an application saves it.
TEST_F(LeavingWhatIsTypedInto, ClosingPostsWhatWasLeftForAnotherField) {
    auto* const pages = Create<TqvPageControl>(form.get());
    pages->SetParent(form.get());
    pages->SetBounds(0, 0, 430, 330);
    pages->SetOptions(TqvPCOption::CloseButton);
    auto* const page = Create<TqvTabSheet>(form.get());
    page->SetPageControl(pages);
    grid->SetParent(page);
    auto* const beside = Create<TqvTextEdit>(form.get());
    beside->SetParent(form.get());
    view->NewItemRow().SetVisible(true);
    QStringList saved;
    const auto save = [&](TqvCustomDataController& data) {
        const QString value = data.GetValue(data.GetEditingRecordIndex(), 1).ToString();
        if (value == u"13")
            throw Exception("Not that one");
        saved << value;
    };
    const auto type_and_leave = [&](const QString& text, bool is_new) {
        view->SetFocused(true);
        is_new ? Controller().SetNewItemRowFocused(true) : Controller().SetFocusedRowIndex(1);
        view->Column(1).SetFocused(true);
        view->Site().SetFocus();
        hand.Type(text);
        beside->SetFocus();
        EXPECT_EQ(saved, QStringList());
    };
    Data().OnBeforePost = save;
    pages->OnCanClose = [&](TPersistent&, bool& can_close) {
        EXPECT_EQ(saved, QStringList(u"42"_s)) << "the program saves the records here, say";
        can_close = false;
    };
    const std::function<void()> ways[] = {
        [&] {
            form->Close();
            form->Show();
            SettleActive();
        },
        [&] { hand.Click(*pages, pages->Width() - 10, 10); },
        [&] { page->StoreTyping(); },
        [&] { grid->StoreTyping(); },
    };
    for (const auto& way : ways)
        for (const bool is_new : {false, true}) {
            SCOPED_TRACE(&way - ways);
            type_and_leave(u"42"_s, is_new);
            form->StoreFocusedTyping();
            EXPECT_EQ(saved, QStringList()) << "a button is pressed by its key, say";
            way();
            EXPECT_EQ(std::exchange(saved, {}), QStringList(u"42"_s));
        }
    type_and_leave(u"13"_s, false);
    EXPECT_ANY_THROW(form->Close());
    EXPECT_TRUE(form->Visible()) << "nothing is lost unseen";
    Data().Cancel();
}

// What is typed next was meant for it, wherever its sorting has put it.
TEST_F(LeavingWhatIsTypedInto, ASortedRecordIsStoredWhileTypingGoesOn) {
    qty->SetSortOrder(TqvDataSortOrder::Ascending);
    Controller().SetFocusedRowIndex(1);
    const int record = Data().GetFocusedRecordIndex(), neighbour = Data().FilteredRecords()[2];
    const Variant others = Data().GetValue(neighbour, qty->Index());
    TypeIntoMaster(u"4"_s);
    form->StoreTyping();
    hand.Type(u"2"_s);
    EXPECT_EQ(EditorOf(*view), "42");
    view->StoreTyping();
    EXPECT_EQ(Data().GetFocusedRecordIndex(), record);
    EXPECT_EQ(Data().GetValue(record, qty->Index()).ToInt(), 42);
    EXPECT_EQ(Data().GetValue(neighbour, qty->Index()), others);
}

// While it is in edit it wouldn't take the place that the program gives it next.
TEST_F(LeavingWhatIsTypedInto, ARecordIsStoredAlsoWhenItsFormerValueIsChosenAgain) {
    city->UseProperties<TqvComboBoxProperties>().Items().Add(u"Wuhan"_s);
    Controller().SetFocusedRowIndex(0);
    city->SetFocused(true);
    hand.Type(u"Wu"_s);
    EXPECT_EQ(EditorOf(*view), "Wuhan");
    EXPECT_TRUE(Data().IsEditing());
    view->StoreTyping();
    EXPECT_FALSE(Data().IsEditing());
    EXPECT_EQ(EditorOf(*view), "Wuhan") << "which stays open";
}

TEST_F(LeavingWhatIsTypedInto, AWordGoesOnWhenTheProgramArrangesTheRecords) {
    const struct {
        std::function<void()> Arrange;
        std::string Rows, RowsWithNew;
    } cases[] = {
        {[&] { name->SetSortOrder(TqvDataSortOrder::Descending); }, "Li Edgar Di Cy Bo", "Li Edgar Di Cy Bo An"},
        {[&] { city->SetGroupIndex(0); }, "[Wuhan] [Xian] Edgar Cy [Yulin]", "[] [Wuhan] [Xian] [Yulin]"},
        {[&] {
             Data().Filter().AddCondition(nullptr, city, TqvFilterOperatorKind::Equal, u"Wuhan"_s, u"Wuhan"_s);
             Data().Filter().SetActive(true);
         },
         "Li Edgar Bo", "Li Bo"},
    };
    for (const auto& each : cases)
        for (const bool is_new : {false, true})
            for (const int typed_before : is_new || &each == std::end(cases) - 1 ? std::vector{2} : std::vector{2, 0})
                for (const bool looks_elsewhere : {false, true}) {
                    SCOPED_TRACE(testing::Message() << &each - cases << is_new << typed_before << looks_elsewhere);
                    StartAnew();
                    view->NewItemRow().SetVisible(true);
                    is_new ? Controller().SetNewItemRowFocused(true) : Controller().SetFocusedRowIndex(1);
                    hand.Key(u"F2"_s);
                    hand.Key(u"Ctrl+A"_s);
                    const QString word = u"Edgar"_s;
                    hand.Type(word.first(typed_before));
                    if (looks_elsewhere)
                        BehindAnotherWindow(each.Arrange);
                    else
                        each.Arrange();
                    hand.Type(word.sliced(typed_before));
                    EXPECT_EQ(EditorOf(*view), "Edgar");
                    view->StoreTyping();
                    EXPECT_EQ(Rows(), is_new ? each.RowsWithNew : each.Rows);
                }
}

// The rest would be a record of its own. When the program or the person sorts or filters the others, the row is empty.
TEST_F(LeavingWhatIsTypedInto, ANewRecordGoesOnWhenTheProgramSavesItBetweenItsCells) {
    const std::function<void()> ways[] = {
        [&] { view->StoreTyping(); },
        [&] { Expand(Li); },
        [&] { name->SetSortOrder(TqvDataSortOrder::Descending); },
        [&] { Click(20, view->ViewInfo().HeaderViewInfo().Bounds().Top + 5); },
        [&] {
            Data().Filter().AddCondition(nullptr, city, TqvFilterOperatorKind::Equal, u"Wuhan"_s, u"Wuhan"_s);
            Data().Filter().SetActive(true);
        },
    };
    for (const bool always : {false, true})
        for (const auto& way : ways) {
            SCOPED_TRACE(testing::Message() << &way - ways << always);
            StartAnew();
            view->OptionsBehavior().SetAlwaysShowEditor(always);
            view->OptionsBehavior().SetFocusCellOnTab(true);
            view->NewItemRow().SetVisible(true);
            Controller().SetNewItemRowFocused(true);
            hand.Type(u"Ed"_s);
            hand.Key(u"Tab"_s);
            way();
            hand.Type(u"Rome"_s);
            view->StoreTyping();
            const bool goes_on = &way <= &ways[1];
            ASSERT_EQ(Data().RecordCount(), goes_on ? 6 : 7);
            EXPECT_EQ(Data().GetDisplayText(5, name->Index()) + Data().GetDisplayText(5, city->Index()),
                      goes_on ? u"EdRome"_s : u"Ed"_s);
        }

    StartAnew();
    orders->NewItemRow().SetVisible(true);
    Expand(Li);
    Detail(Li).SetFocused(true);
    Detail(Li).Controller().SetNewItemRowFocused(true);
    Detail(Li).Column(0).SetFocused(true);
    hand.Type(u"d"_s);
    Detail(Li).Column(1).SetFocused(true);
    Data().Filter().AddCondition(nullptr, qty, TqvFilterOperatorKind::Greater, 5, u"5"_s);
    Data().Filter().SetActive(true);
    hand.Type(u"7"_s);
    view->StoreTyping();
    EXPECT_EQ(Detail(Li).DataController().GetValue(3, 1).ToInt(), 7);
    EXPECT_EQ(Rows(), "Li An Bo Di") << "its master stays, too";
}

// The rest of 1.05 would take the place of the 1 that has come of "1.0".
TEST_F(LeavingWhatIsTypedInto, HalfANumberGoesOnWhenItWasSavedBehindAnotherWindow) {
    qty->DataBinding().SetValueTypeClass(&TqvFloatValueType);
    qty->UseProperties<TqvCurrencyEditProperties>();
    TypeIntoMaster(u"1.0"_s);
    BehindAnotherWindow([&] { view->StoreTyping(); });
    hand.Type(u"5"_s);
    EXPECT_EQ(EditorOf(*view), "1.05");
}

TEST_F(LeavingWhatIsTypedInto, ANewRecordWaitsForItsFirstLetterWhileTheProgramSaves) {
    Controller().SetFocusedRowIndex(1);
    hand.Key(u"Ins"_s);
    hand.Key(u"F2"_s);
    view->StoreTyping();
    name->SetSortOrder(TqvDataSortOrder::Ascending);
    hand.Type(u"Ed"_s);
    view->StoreTyping();
    EXPECT_EQ(Rows(), "An Bo Cy Di Ed Li");
}

TEST_F(LeavingWhatIsTypedInto, ANewRecordThatIsGivenUpLeavesTheFocusInSight) {
    hand.Key(u"Ins"_s);
    Data().Filter().AddCondition(nullptr, name, TqvFilterOperatorKind::NotEqual, u"Li"_s, u"Li"_s);
    Data().Filter().SetActive(true);
    hand.Key(u"Esc"_s);
    EXPECT_EQ(Rows(), "An Bo Cy Di");
    EXPECT_EQ(Focus(), "An");
}

// Otherwise the next letters would go to its neighbour.
TEST_F(LeavingWhatIsTypedInto, AFilterLeavesWhatIsStoredWhileTypingGoesOn) {
    Data().Filter().AddCondition(nullptr, name, TqvFilterOperatorKind::NotEqual, u"Ed"_s, u"Ed"_s);
    Data().Filter().SetActive(true);
    view->NewItemRow().SetVisible(true);
    name->SetFocused(true);
    for (const bool is_new : {true, false}) {
        is_new ? Controller().SetNewItemRowFocused(true) : Controller().SetFocusedRowIndex(2);
        for (const char* const text : {"Ed", "gar"}) {
            hand.Type(QString::fromLatin1(text));
            form->StoreTyping();
        }
        EXPECT_EQ(EditorOf(*view), "Edgar");
    }
    EXPECT_EQ(Rows(), "Li An Edgar Cy Di Edgar");

    hand.Key(u"Ctrl+A"_s);
    hand.Type(u"Ed"_s);
    form->StoreTyping();
    EXPECT_EQ(Rows(), "Li An Ed Cy Di Edgar");
    hand.Key(u"Up"_s);
    EXPECT_EQ(Rows(), "Li An Cy Di Edgar") << "it goes when it is left";

    Data().SetOptions(Data().Options() | TqvDataControllerOption::ImmediatePost);
    view->OnEditChanged = [&](auto&&...) { view->PostEditorValue(); };
    hand.Type(u"Edwin"_s);
    EXPECT_EQ(Rows(), "Li Edwin Cy Di Edgar") << "also when each letter is saved";
}

// Who has only clicked there, or has left the table, isn't typing.
TEST_F(LeavingWhatIsTypedInto, AFilterHidesARecordIntoWhichNobodyTypes) {
    auto* const beside = Create<TqvTextEdit>(form.get());
    beside->SetParent(form.get());
    name->SetFocused(true);
    for (const char* const typed : {"", "Edgar"}) {
        Data().Filter().SetActive(false);
        Data().Filter().ClearConditions();
        Controller().SetFocusedRowIndex(2);
        hand.Key(u"F2"_s);
        hand.Type(QString::fromLatin1(typed));
        Data().Filter().AddCondition(nullptr, city, TqvFilterOperatorKind::Equal, u"Xian"_s, u"Xian"_s);
        Data().Filter().SetActive(true);
        EXPECT_EQ(Rows(), *typed ? "An Edgar Cy" : "An Cy");
        beside->SetFocus();
        EXPECT_EQ(Rows(), "An Cy");
        view->SetFocused(true);
        view->Site().SetFocus();
    }
}

// Also when the focus goes on from a detail of it to one of the next record.
TEST_F(LeavingWhatIsTypedInto, WhatIsTypedBesideTheTableReachesItsRecord) {
    TqvTextEdit& beside = AddNameField();
    Fill(Detail(An), 1);
    Expand(Li);
    Expand(An);
    for (const bool is_in_detail : {false, true}) {
        is_in_detail ? Detail(Li).SetFocused(true) : Controller().SetFocusedRowIndex(Li);
        beside.SetFocus();
        hand.Key(u"Ctrl+A"_s);
        hand.Type(is_in_detail ? u"Lu"_s : u"Lo"_s);
        Detail(An).Site().SetFocus();
        EXPECT_EQ(Data().GetDisplayText(Li, 0), is_in_detail ? u"Lu"_s : u"Lo"_s);
        EXPECT_EQ(Data().GetDisplayText(An, 0), u"An"_s);
    }
    Detail(Li).SetFocused(true);
    Data().OnBeforePost = [](auto&) { throw Exception(u"refused"_s); };
    beside.SetFocus();
    hand.Type(u"x"_s);
    Guarded([&] { Detail(An).Site().SetFocus(); });
    EXPECT_EQ(TakeMessages(), 1U);
    EXPECT_TRUE(beside.IsFocusedOrActive());
    EXPECT_EQ(Controller().FocusedRowIndex(), Li);
    Data().OnBeforePost = nullptr;
}

TEST_F(LeavingWhatIsTypedInto, AnExcludedRecordStaysUntilItsDetailIsLeft) {
    TqvTextEdit& beside = AddNameField();
    Fill(Detail(An), 1);
    Expand(An);
    auto& data = Detail(Li).DataController();
    data.SetOptions(data.Options() | TqvDataControllerOption::ImmediatePost);
    data.Filter().AddCondition(nullptr, &Detail(Li).Column(1), TqvFilterOperatorKind::Less, 10, u"10"_s);
    data.Filter().SetActive(true);
    TypeIntoDetail(u"42"_s);
    beside.SetFocus();
    EXPECT_EQ(RowsOf(Detail(Li)), "abc");
    Detail(An).Site().SetFocus();
    EXPECT_EQ(RowsOf(Detail(Li)), "ac");
}

// The same for an editor beside the table.
TEST_F(LeavingWhatIsTypedInto, AFilterLeavesTheRecordThatIsTypedIntoBesideTheTable) {
    TqvTextEdit* const beside = &AddNameField();
    const auto filter = [&](int least) {
        Data().Filter().ClearConditions();
        Data().Filter().AddCondition(nullptr, qty, TqvFilterOperatorKind::GreaterEqual, least, QString::number(least));
        Data().Filter().SetActive(true);
    };
    beside->SetFocus();
    hand.Type(u"E"_s);
    filter(7);
    hand.Type(u"d"_s);
    filter(20);
    hand.Type(u"gar"_s);
    view->StoreTyping();
    EXPECT_EQ(Rows(), "Edgar An Bo");
    Controller().SetFocusedRowIndex(1);
    EXPECT_EQ(Rows(), "An Bo") << "it goes when it is left";
}

TEST_F(LeavingWhatIsTypedInto, AViewStoresWhatStandsInItsDetails) {
    auto* const beside = Create<TqvTextEdit>(form.get());
    beside->SetParent(form.get());
    TypeIntoDetail(u"42"_s);
    beside->SetFocus();
    EXPECT_TRUE(Detail(Li).DataController().IsEditing());
    view->StoreTyping();
    EXPECT_FALSE(Detail(Li).DataController().IsEditing());

    orders->NewItemRow().SetVisible(true);
    Detail(Li).SetFocused(true);
    Detail(Li).Controller().SetNewItemRowFocused(true);
    Detail(Li).Column(1).SetFocused(true);
    const int count = Detail(Li).DataController().RecordCount();
    Detail(Li).Site().SetFocus();
    hand.Type(u"7"_s);
    beside->SetFocus();
    EXPECT_EQ(Detail(Li).DataController().RecordCount(), count);
    view->StoreTyping();
    ASSERT_EQ(Detail(Li).DataController().RecordCount(), count + 1);
    EXPECT_EQ(Detail(Li).DataController().GetValue(count, 1).ToInt(), 7);
}

TEST_F(LeavingWhatIsTypedInto, TheRestOfAWordInAClosedDetailReachesNoOtherRecord) {
    const std::function<void()> ways[] = {
        [&] { Data().Details().ChangeDetailExpanding(Li, false); },
        [&] { view->Details().Collapse(Li, Recurse::No); },
        [&] { view->ViewData().CollapseAll(Recurse::No); },
        [&] { orders->Level()->SetVisible(false); },
    };
    for (const auto& close : ways) {
        SCOPED_TRACE(&close - ways);
        StartAnew();
        TypeIntoDetail(u"4"_s);
        close();
        hand.Type(u"2"_s);
        view->StoreTyping();
        EXPECT_EQ(Rows(), "Li An Bo Cy Di");
        if (orders->Level()->Visible())  // else its records have gone, too
            EXPECT_EQ(Detail(Li).DataController().GetValue(1, 1).ToInt(), 4);
    }
}

TEST_F(LeavingWhatIsTypedInto, TheRestOfAWordReachesNoOtherRecordWhenTheProgramDeletesItsOwn) {
    auto* const beside = Create<TqvTextEdit>(form.get());
    beside->SetParent(form.get());
    beside->OnEditing = [&](auto&, bool&) { Data().Edit(); };
    beside->Properties().OnEditValueChanged = [&](auto&) { qty->SetEditValue(beside->EditValue()); };
    const std::function<void()> places[] = {
        [&] { TypeIntoMaster(u"4"_s); },
        [&] { TypeIntoDetail(u"4"_s); },
        [&] { beside->SetFocus(), hand.Type(u"4"_s); },
    };
    for (const auto& type : places) {
        SCOPED_TRACE(&type - places);
        Controller().SetFocusedRowIndex(0);
        const Variant next = Data().GetValue(1, qty->Index());
        type();
        Data().DeleteFocused();
        hand.Type(u"2"_s);
        form->StoreTyping();
        Data().Post();
        EXPECT_EQ(Data().GetValue(0, qty->Index()), next);
        view->Site().SetFocus();
    }
    EXPECT_EQ(Rows(), "Cy Di");
}

TEST_F(LeavingWhatIsTypedInto, TheRestOfAWordStaysWithARecordThatAFilterExcludesByThen) {
    const std::function<void()> saves[] = {
        [&] { Data().Post(); },
        [&] { grid->SetEnabled(false), Data().Post(), grid->SetEnabled(true); },
        [&] { grid->SetEnabled(false), name->SetSortOrder(TqvDataSortOrder::Descending), grid->SetEnabled(true); },
        [&] { Data().Filter().MarkChanged(), grid->SetEnabled(false), grid->SetEnabled(true); },
    };
    for (int each = 0; each < 2 * int(std::size(saves)); ++each) {
        SCOPED_TRACE(each);
        const auto& save = saves[each / 2];
        StartAnew();
        Data().SetOptions(Data().Options().setFlag(TqvDataControllerOption::ImmediatePost, each % 2 == 1));
        Data().Filter().AddCondition(nullptr, qty, TqvFilterOperatorKind::Less, 100, u"100"_s);
        Data().Filter().SetActive(true);
        Controller().SetFocusedRowIndex(0);
        const int record = Data().GetFocusedRecordIndex(), next = Data().GetRowInfo(1).RecordIndex;
        const Variant of_next = Data().GetValue(next, qty->Index());
        TypeIntoMaster(u"400"_s);
        save();
        hand.Type(u"2"_s);
        view->StoreTyping();
        EXPECT_EQ(Data().GetValue(record, qty->Index()), 4002);
        EXPECT_EQ(Data().GetValue(next, qty->Index()), of_next);
    }
}

TEST_F(LeavingWhatIsTypedInto, TypingGoesOnWhenTheGridWasLocked) {
    const std::function<void(bool)> locks[] = {
        [&](bool is_locked) { grid->SetVisible(!is_locked); },
        [&](bool is_locked) { grid->SetEnabled(!is_locked); },
    };
    for (const bool in_detail : {false, true})
        for (const auto& lock : locks)
            for (const auto& [first, whole, messages] : {std::tuple{u"4"_s, "42", 0u}, {u"x"_s, "x2", 1u}}) {
                SCOPED_TRACE(&lock - locks);
                in_detail ? TypeIntoDetail(first) : TypeIntoMaster(first);
                lock(true);
                Settle();
                lock(false);
                Settle();
                hand.Type(u"2"_s);
                EXPECT_EQ(EditorOf(in_detail ? Detail(Li) : *view), whole);
                EXPECT_EQ(TakeMessages(), messages);
                hand.Key(u"Esc"_s);
            }
}

TEST_F(LeavingWhatIsTypedInto, TypingGoesOnInADetailWhoseMasterIsExcludedMeanwhile) {
    const std::function<void()> ways[] = {
        [&] { grid->SetEnabled(false), grid->SetEnabled(true); },
        [&] {
            Data().Edit();
            name->SetEditValue(u"Ed"_s);
            Data().Post();
        },
    };
    for (const auto& way : ways) {
        SCOPED_TRACE(&way - ways);
        StartAnew();
        TypeIntoDetail(u"4"_s);
        Data().Filter().AddCondition(nullptr, name, TqvFilterOperatorKind::Equal, u"Bo"_s, u"Bo"_s);
        Data().Filter().SetActive(true);
        way();
        Settle();
        hand.Type(u"2"_s);
        EXPECT_EQ(EditorOf(Detail(Li)), "42");
    }
}

TEST_F(LeavingWhatIsTypedInto, ATextThatWasRefusedWhenTheGridWasLockedIsCheckedAnew) {
    name->UseProperties<TqvTextEditProperties>().OnValidate = [](TPersistent&, Variant&, QString&, bool& error) {
        error = true;
    };
    name->SetFocused(true);
    hand.Type(u"x"_s);
    grid->SetEnabled(false);
    grid->SetEnabled(true);
    Settle();
    EXPECT_EQ(TakeMessages(), 1u);
    hand.Key(u"Return"_s);
    EXPECT_EQ(EditorOf(*view), "x") << "it isn't dropped in silence";
    EXPECT_EQ(TakeMessages(), 1u);
}

// A change that the column outlasts is no reason to begin anew: the next letter would replace what was typed.
TEST_F(LeavingWhatIsTypedInto, TypingGoesOnInACellThatIsStillThere) {
    auto& shared = *Create<TqvEditRepositorySpinItem>(form.get());
    const std::function<void()> changes[] = {
        [&] { qty->SetPropertiesClass(&TqvSpinEditProperties::Info()); },
        [&] { qty->SetRepositoryItem(&shared); },
        [&] { Release(&shared); },
        [&] { view->NewItemRow().SetVisible(true); },
        [&] { view->NewItemRow().SetVisible(false); },
        [&] { view->FilterRow().SetVisible(true); },
        [&] {
            const Updating update(*view);
            qty->SetPropertiesClass(nullptr);
        },
        [&] { qty->DataBinding().SetValueTypeClass(&TqvFloatValueType); },
        [&] { city->SetVisible(false); },
        [&] {
            qty->SetVisible(false);
            qty->SetVisible(true);
        },
        [&] {
            const auto dialog = MakeOwned<TForm>();
            InNextLoop([&] {
                qty->SetVisible(false);
                qty->SetVisible(true);
                Settle();
                dialog->Result = mrOk;
            });
            dialog->ShowModal();
            SettleActive();
            EXPECT_EQ(EditorOf(*view), "13") << "or a number that replaces it would join it";
        },
    };
    for (const auto& change : changes) {
        SCOPED_TRACE(&change - changes);
        TypeIntoMaster(u"13"_s);
        hand.Key(u"Left"_s);
        change();
        Settle();
        hand.Type(u"2"_s);
        EXPECT_EQ(EditorOf(*view), "123");
        hand.Key(u"Return"_s);
        EXPECT_EQ(Data().GetValue(Li, qty->Index()).ToInt(), 123);
    }
}

// It was meant for the cell where it was typed, and that has been stored without it.
TEST_F(LeavingWhatIsTypedInto, ALetterWhoseOwnKeyMovesOnIsRefusedAloud) {
    int beeps = 0;
    const InScope<std::function<void()>> beep(SystemDialogs().Beep, [&] { ++beeps; });
    const std::function<void()> ways[] = {
        [&] { name->SetFocused(true); },
        [&] { name->SetEditing(true); },
        [&] { Controller().SetFocusedRowIndex(An); },
        [&] { stock->SetFocused(true); },
    };
    for (const bool always : {false, true})
        for (const auto& way : ways) {
            SCOPED_TRACE(&way - ways);
            view->OptionsBehavior().SetAlwaysShowEditor(always);
            view->OnEditKeyPress = [&](auto&, auto&, auto&, const QChar& key) {
                if (key == u'3')
                    way();
            };
            TypeIntoMaster(u"123"_s);
            EXPECT_EQ(std::exchange(beeps, 0), 1);
            EXPECT_EQ(Data().GetValue(Li, qty->Index()).ToInt(), 12);
            EXPECT_EQ(Data().GetValue(An, qty->Index()).ToInt(), 30);
            EXPECT_NE(EditorOf(*view), "3");
            StartAnew();
        }
}

}  // namespace
}  // namespace kwv

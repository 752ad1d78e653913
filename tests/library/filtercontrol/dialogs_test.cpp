// The custom filter dialog and the builder dialog, worked while they are modal.
#include "library/editors/push_button/push_button.h"
#include "library/editors/set/groups/radio_button.h"
#include "library/filtercontrol/builder_dialog.h"
#include "library/filtercontrol/custom_filter_dialog.h"
#include "library/filtercontrol/filter_dialogs.h"
#include "platform/base/library_texts.h"
#include "platform/controls/label.h"
#include "platform/controls/panel.h"
#include "platform/drawing/text.h"
#include "tests/library/filtercontrol/builder_test.h"

#include <QTemporaryDir>
#include <QTimer>

namespace kwv {
namespace {

using ::testing::ElementsAre;
using Joins = TqvFilterGroupOperator;

// A catalog whose texts stand in brackets, and are longer than ours.
struct LongTexts {
    LongTexts() {
        SetLibraryTextTranslator([](const QString& text) { return u"[%1 and much more]"_s.arg(text); });
    }
    ~LongTexts() { SetLibraryTextTranslator({}); }
};

void ExpectFromCatalog(std::initializer_list<const TControl*> controls) {
    for (const TControl* const control : controls)
        EXPECT_TRUE(control->Caption().startsWith(u'[')) << control->Name().toStdString();
}

// Side by side, each with room for its text.
void ExpectWholeButtons(const TWinControl& parent, std::initializer_list<const TqvButton*> row) {
    int free_from = 0;
    for (const TqvButton* const button : row) {
        ExpectFromCatalog({button});
        EXPECT_GE(button->Width(), button->GetOptimalSize().Width) << button->Name().toStdString();
        EXPECT_GE(button->Left(), free_from) << button->Name().toStdString();
        free_from = button->BoundsRect().Right;
    }
    EXPECT_LE(free_from, parent.ClientRect().Right);
}

// Letters by which a dialog would become wider than the screen.
TFont LargeLetters() { return BoxFont(Desk::Get().WorkArea({}).Width() / 32); }

void ExpectOnScreen(std::initializer_list<const TControl*> controls) {
    const TRect screen = Desk::Get().WorkArea({});
    for (const TControl* const control : controls) {
        const TPoint end = control->ClientToScreen({control->Width(), control->Height()});
        EXPECT_LE(end.X, screen.Right) << control->Name().toStdString();
        EXPECT_LE(end.Y, screen.Bottom) << control->Name().toStdString();
    }
}

template <class Dialog>
class DialogTest : public BuilderTest {
protected:
    // The work is done in the dialog that opens next. If it leaves that open, it is cancelled.
    void InNextDialog(const std::function<void(Dialog&)>& work) {
        InNextLoop([work] {
            SettleActive();
            auto& dialog = dynamic_cast<Dialog&>(*Desk::Get().ActiveForm());
            work(dialog);
            if (dialog.Result == mrNone)
                dialog.Close();
        });
    }
    void Press(const TControl* button) { hand.Click(*button, 5, 5); }
};

// --- Custom filter

class CustomDialog : public DialogTest<TqvFilterDialog> {
protected:
    bool Execute(int item, const std::function<void(TqvFilterDialog&)>& work) {
        InNextDialog(work);
        return ExecuteFilterDialog(table->Filter(), table->FilterItemLink(item), *table->FilterItemProperties(item),
                                   table->FilterItemCaption(item), table->FilterItemValueType(item));
    }
    static void Select(TqvComboBox* box, const QString& caption) {
        box->SetItemIndex(box->Properties().Items().IndexOf(caption));
    }
    static std::string Shown(const TqvFilterDialog& dialog) {
        const QStringList texts = {dialog.cbOperator1->Text(), dialog.ValueEdit1->Text(),
                                   dialog.rbOr->Checked() ? u"OR"_s : u"AND"_s, dialog.cbOperator2->Text(),
                                   dialog.ValueEdit2->Text()};
        return texts.join(u'|').toStdString();
    }
};

TEST_F(CustomDialog, OpensWithTheOperatorThatSuitsTheItem) {
    Execute(Country, [](TqvFilterDialog& dialog) {
        EXPECT_EQ(dialog.Caption(), u"Custom Filter");
        EXPECT_EQ(Shown(dialog), "like||AND||");
        EXPECT_EQ(dialog.lblSeries->Caption(), u"Use % to represent any series of characters");
        EXPECT_TRUE(dialog.lblSeries->Visible());
        Select(dialog.cbOperator1, u"equals"_s);
        EXPECT_FALSE(dialog.lblSeries->Visible());
        Select(dialog.cbOperator2, u"not like"_s);
        EXPECT_TRUE(dialog.lblSingle->Visible());
    });
    Execute(Price, [](TqvFilterDialog& dialog) {
        EXPECT_EQ(Shown(dialog), "equals||AND||");
        EXPECT_FALSE(dialog.lblSeries->Visible());
    });
}

TEST_F(CustomDialog, HasRoomForTheTextsOfACatalog) {
    for (const bool changes_while_open : {false, true}) {
        std::optional<LongTexts> catalog(std::in_place);
        if (changes_while_open)
            catalog.reset();
        Execute(Country, [&](TqvFilterDialog& dialog) {
            if (changes_while_open)
                catalog.emplace();
            EXPECT_EQ(dialog.cbOperator1->Text(), u"[like and much more]");
            EXPECT_TRUE(dialog.Caption().startsWith(u'['));
            ExpectFromCatalog({dialog.lblTitle, dialog.lblSingle, dialog.lblSeries, dialog.rbAnd, dialog.rbOr});
            ExpectWholeButtons(dialog, {dialog.btnOK, dialog.btnCancel});

            const QString longest = u"[is greater than or equal to and much more]"_s;
            Select(dialog.cbOperator1, longest);
            EXPECT_EQ(dialog.cbOperator1->Text(), longest);
            EXPECT_GT(dialog.cbOperator1->Width(), RunWidth(dialog.cbOperator1->Font(), longest));
            EXPECT_GT(dialog.ValueEdit1->Left(), dialog.cbOperator1->BoundsRect().Right);
            EXPECT_LT(dialog.ValueEdit2->BoundsRect().Right, dialog.ClientRect().Right);
        });
    }
}

TEST_F(CustomDialog, StaysOnTheScreenInLargeLetters) {
    const TFont font = LargeLetters();
    InNextDialog([](TqvFilterDialog& dialog) {
        ExpectOnScreen({dialog.ValueEdit1, dialog.ValueEdit2, dialog.btnOK, dialog.btnCancel});
        EXPECT_GT(dialog.ValueEdit1->Left(), dialog.cbOperator1->BoundsRect().Right);
    });
    ExecuteFilterDialog(table->Filter(), table->FilterItemLink(Price), *table->FilterItemProperties(Price),
                        table->FilterItemCaption(Price), table->FilterItemValueType(Price), nullptr, &font);
}

TEST_F(CustomDialog, ReplacesTheConditionsOfItsItem) {
    int changes = 0;
    table->Filter().OnChanged = [&](TPersistent&) { ++changes; };
    EXPECT_TRUE(Execute(Price, [&](TqvFilterDialog& dialog) {
        Keys("Down Down Tab");
        hand.Type(u"6"_s);
        Press(dialog.rbOr);
        Keys("Tab Down Down Down Down Down Tab");
        hand.Type(u"15"_s);
        Keys("Return");
    }));
    EXPECT_EQ(FilterText(), "((Price < 6) OR (Price > 15))");
    EXPECT_EQ(table->Data().FilteredRecords(), Records({0, 3, 5}));
    EXPECT_EQ(changes, 1);

    table->AddCondition(Country, Kind::Like, u"S%", u"S%"_s);
    EXPECT_TRUE(Execute(Price, [&](TqvFilterDialog& dialog) {
        EXPECT_EQ(Shown(dialog), "is less than|6|OR|is greater than|15");
        Select(dialog.cbOperator1, u"is blank"_s);
        dialog.cbOperator2->SetItemIndex(0);
        Press(dialog.btnOK);
    }));
    EXPECT_EQ(table->Filter().GetFilterCaption(), u"(Country LIKE S%) and (Price = blank)");
    EXPECT_TRUE(Condition(1).Value().IsNull());
}

TEST_F(CustomDialog, StaysOpenForAnInvalidValueAndCancelChangesNothing) {
    table->AddCondition(Price, Kind::Equal, 5, u"5"_s);
    const QObject waiting;
    const auto cancel = [this] {  // once the error has been shown, in a dialog that is still there
        auto& dialog = dynamic_cast<TqvFilterDialog&>(*Desk::Get().ActiveForm());
        EXPECT_THAT(TakeErrors(), ElementsAre("Invalid value"));
        EXPECT_EQ(dialog.ValueEdit1->Text(), u"abc");
        Press(dialog.btnCancel);
    };
    EXPECT_FALSE(Execute(Price, [&](TqvFilterDialog& dialog) {
        Keys("Tab a b c");
        Press(dialog.btnOK);
        QTimer::singleShot(0, &waiting, cancel);
    }));
    EXPECT_EQ(FilterText(), "(Price = 5)");
}

TEST_F(CustomDialog, ShowsOnlyWhatItCanOfAnotherFilter) {
    TqvFilterCriteriaItemList& group = table->Filter().Root().AddGroup(Joins::Or);
    table->AddCondition(Price, Kind::Between, Variant::Array{1, 2}, u"1;2"_s, &group);
    table->AddCondition(Country, Kind::Equal, u"Spain", u"Spain"_s, &group);
    Execute(Country, [](TqvFilterDialog& dialog) { EXPECT_EQ(Shown(dialog), "equals|Spain|AND||"); });
    Execute(Price, [&](TqvFilterDialog& dialog) {
        EXPECT_EQ(Shown(dialog), "||AND||");
        Press(dialog.btnOK);
    });
    EXPECT_EQ(FilterText(), "(Country = 'Spain')");
}

TEST_F(CustomDialog, AppliesNothingToATableThatHasEnded) {
    EXPECT_FALSE(Execute(Price, [&](TqvFilterDialog& dialog) {
        table.reset();
        Keys("Down");
        Press(dialog.btnOK);
    }));
}

TEST_F(CustomDialog, TellsWhichFiltersAreBeyondIt) {
    const auto is_unsupported = [&](Joins root, std::optional<Joins> group, const std::vector<int>& items,
                                    Kind kind = Kind::NotLike) {
        TqvFilterCriteria& filter = table->Filter();
        filter.ClearConditions();
        filter.Root().SetGroupOperator(root);
        TqvFilterCriteriaItemList* const holder = group ? &filter.Root().AddGroup(*group) : nullptr;
        for (const int item : items)
            table->AddCondition(item, kind, u"1", {}, holder);
        return IsCriteriaUnsupportedByFilterDialog(filter);
    };
    table->Filter().SetActive(false);
    EXPECT_FALSE(is_unsupported(Joins::And, {}, {Country, Price}));
    EXPECT_FALSE(is_unsupported(Joins::And, Joins::Or, {Price, Price}));
    EXPECT_TRUE(is_unsupported(Joins::Or, {}, {Price}));
    EXPECT_TRUE(is_unsupported(Joins::And, {}, {Price, Price}));
    EXPECT_TRUE(is_unsupported(Joins::And, {}, {Price}, Kind::Between));
    EXPECT_TRUE(is_unsupported(Joins::And, Joins::Or, {Price, Price, Price}));
    EXPECT_TRUE(is_unsupported(Joins::And, Joins::Or, {Price, Country}));
    EXPECT_TRUE(is_unsupported(Joins::And, Joins::NotOr, {Price, Price}));
}

// --- Filter builder

class BuilderDialog : public DialogTest<TfmFilterControlDialog> {
protected:
    BuilderDialog() { table->AddCondition(Price, Kind::Equal, 5, u"5"_s); }

    bool Execute(const std::function<void(TfmFilterControlDialog&)>& work) {
        InNextDialog([this, work](TfmFilterControlDialog& dialog) {
            const InScope in_dialog(builder, dynamic_cast<TqvFilterControl*>(dialog.FilterControl()));
            work(dialog);
        });
        return ExecuteFilterControlDialog(table.get());
    }
};

TEST_F(BuilderDialog, ApplyStaysAndCancelDoesNotUndoIt) {
    EXPECT_FALSE(Execute([&](TfmFilterControlDialog& dialog) {
        EXPECT_EQ(dialog.Caption(), u"Filter builder - [untitled.flt]");
        Keys("Down Right Right");
        hand.Type(u"8"_s);
        Keys("Alt+A");
        EXPECT_EQ(dialog.Result, mrNone);
        builder->ClearAll();
        Press(dialog.btCancel);
    }));
    EXPECT_EQ(FilterText(), "(Price = 8)");
}

TEST_F(BuilderDialog, HasRoomForTheTextsOfACatalog) {
    for (const bool changes_while_open : {false, true}) {
        TfmFilterControlDialog::ForgetPlacement();
        std::optional<LongTexts> catalog(std::in_place);
        if (changes_while_open)
            catalog.reset();
        Execute([&](TfmFilterControlDialog& dialog) {
            if (changes_while_open)
                catalog.emplace();
            EXPECT_TRUE(dialog.Caption().startsWith(u'['));
            ExpectWholeButtons(*dialog.pnlBottom, {dialog.btOpen, dialog.btSave});
            ExpectWholeButtons(*dialog.pnlBottomRight, {dialog.btOk, dialog.btCancel, dialog.btApply});
            dialog.SetWidth(1);
            EXPECT_GT(dialog.pnlBottomRight->Left(), dialog.btSave->BoundsRect().Right);
        });
    }
    TfmFilterControlDialog::ForgetPlacement();
}

TEST_F(BuilderDialog, OkHoldsOnlyWhenTheFilterWasApplied) {
    EXPECT_TRUE(Execute([&](TfmFilterControlDialog& dialog) {
        Keys("Down Right Right a b c");
        Press(dialog.btOk);
        Guarded([&] { dialog.btOk->Click(); });
        EXPECT_THAT(TakeErrors(), ElementsAre("Invalid value", "Invalid value"));
        Keys("Esc");
        EXPECT_EQ(dialog.Result, mrNone);
        hand.Type(u"20"_s);
        Press(dialog.btOk);
    }));
    EXPECT_EQ(table->Data().FilteredRecords(), Records({3}));

    // Closing the window doesn't ask about the value.
    EXPECT_FALSE(Execute([&](TfmFilterControlDialog&) { Keys("Down Right Right a b c"); }));
}

TEST_F(BuilderDialog, EscapeClosesAListFirstAndTheNextOneOpensInTheSamePlace) {
    TRect place;
    Execute([&](TfmFilterControlDialog& dialog) {
        dialog.SetBounds(70, 90, 640, 300);
        Keys("Return");
        EXPECT_TRUE(builder->Chooser().DroppedDown());
        Keys("Esc");
        EXPECT_EQ(dialog.Result, mrNone);
        place = dialog.BoundsRect();
        Keys("Esc");
        EXPECT_EQ(dialog.Result, mrCancel);
    });
    Execute([&](TfmFilterControlDialog& dialog) { EXPECT_EQ(dialog.BoundsRect(), place); });
}

TEST_F(BuilderDialog, SavesAndOpensFiles) {
    const QTemporaryDir folder;
    QString answer = folder.filePath(u"filter1.flt"_s);
    FileDialog asked;
    const InScope<decltype(Dialogs::ChooseFile)> files(SystemDialogs().ChooseFile, [&](const FileDialog& question) {
        asked = question;
        return answer;
    });
    Execute([&](TfmFilterControlDialog& dialog) {
        Press(dialog.btSave);
        EXPECT_TRUE(asked.Save && asked.AskBeforeOverwrite);
        EXPECT_EQ(asked.FileName, u"untitled.flt");
        EXPECT_EQ(asked.Filter, u"Filters (*.flt)|*.flt");
        builder->ClearAll();
        Press(dialog.btOpen);
        EXPECT_FALSE(asked.Save);

        answer = folder.filePath(u"missing.flt"_s);
        Press(dialog.btOpen);
        EXPECT_EQ(TakeErrors().size(), 1u);
        EXPECT_EQ(Rows(), "AND[Price equals 5]");
        EXPECT_EQ(dialog.Caption(), u"Filter builder - [filter1.flt]");
    });
}

TEST_F(BuilderDialog, HandsItsArgumentsToTheBuilder) {
    TqvLookAndFeel look;
    look.SetKind(TqvLookAndFeelKind::Office11);
    const TFont font = BoxFont(16);
    InNextDialog([&](TfmFilterControlDialog& dialog) {
        EXPECT_EQ(dialog.FilterControl()->LookAndFeel().Kind(), TqvLookAndFeelKind::Office11);
        EXPECT_EQ(dialog.FilterControl()->FontItem().Height, font.Height);
        EXPECT_EQ(dialog.FilterControl()->Color(), clYellow);
        EXPECT_EQ(dialog.OpenDialog.Folder, u"/filters");
        EXPECT_NEAR(dialog.btOk->Width(), 123, 1);
        Press(dialog.btOk);
    });
    const auto note = [this](const char* what) { return [this, what](TPersistent&) { log.push_back(what); }; };
    EXPECT_TRUE(
        ExecuteFilterControlDialog(table.get(), &look, note("apply"), note("show"), clYellow, u"/filters"_s, &font));
    EXPECT_THAT(log, ElementsAre("show", "apply"));
    EXPECT_THROW(ExecuteFilterControlDialogOfClass(TForm::Info(), table.get()), EqvFilterControlError);
}

TEST_F(BuilderDialog, StaysOnTheScreenInLargeLetters) {
    TfmFilterControlDialog::ForgetPlacement();
    const TFont font = LargeLetters();
    InNextDialog([](TfmFilterControlDialog& dialog) {
        ExpectOnScreen({dialog.btOpen, dialog.btSave, dialog.btOk, dialog.btCancel, dialog.btApply});
        EXPECT_LT(dialog.btSave->BoundsRect().Right, dialog.btOk->Parent()->Left());
    });
    ExecuteFilterControlDialog(table.get(), nullptr, {}, {}, clDefault, {}, &font);
}

}  // namespace
}  // namespace kwv

// Columns of the other editors, each worked by keys and by the mouse.
#include "library/editors/dropdown/combo_box.h"
#include "library/editors/dropdown/popup_edit.h"
#include "library/editors/set/checks/check_box_properties.h"
#include "library/editors/set/dates/date_edit.h"
#include "library/editors/set/dates/time_edit.h"
#include "library/editors/set/numbers/currency_edit.h"
#include "library/editors/set/numbers/spin_edit_properties.h"
#include "library/editors/set/pictures/blob_edit.h"
#include "library/editors/set/pictures/image_edit.h"
#include "library/editors/set/texts/button_edit.h"
#include "library/editors/set/texts/memo_properties.h"
#include "platform/base/scope.h"
#include "platform/controls/button.h"
#include "platform/values/dates.h"
#include "platform/values/formats.h"
#include "platform/windows/dialogs.h"
#include "tests/library/grid/editing/edited_grid.h"

#include <QTemporaryDir>

namespace kwv {
namespace {

// The column stands at x 264..384, and An's cell at y 68..88.
class EditorColumns : public EditedGrid {
protected:
    template <class Properties>
    Properties& Use(const TqvValueType& type, const Variant& value) {
        view->OptionsView().SetShowEditButtons(TqvGridShowEditButtons::Always);
        column = &AddColumn("More", 120, type);
        for (int record = 0; record < Data().RecordCount(); ++record)
            Data().SetValue(record, column->Index(), value);
        Properties& properties = column->UseProperties<Properties>();
        Settle();
        return properties;
    }

    // Leaves An's row, answers what it holds then, and gives its cell the focus again.
    Variant Posted() {
        Click(50, 135);
        Keys({"Esc"});
        EXPECT_FALSE(Data().IsEditing());
        FocusCell(1, *column);
        return Data().GetValue(1, column->Index());
    }

    TWinControl& Popup() const { return static_cast<TqvCustomDropDownEdit*>(Editor())->PopupWindow(); }
    void ClickButton() { Click(376, 78); }

    TqvGridColumn* column = nullptr;
};

TEST_F(EditorColumns, CheckBox) {
    Use<TqvCheckBoxProperties>(TqvBooleanValueType, false);
    Click(323, 77);
    EXPECT_TRUE(Posted().ToBool());
    Type(" ");
    EXPECT_FALSE(Posted().ToBool());
    Keys({"F2", "Space", "Down"});
    EXPECT_EQ(Controller().FocusedRowIndex(), 2);
    EXPECT_TRUE(Posted().ToBool());
    hand.Hold(u"Space"_s);
    EXPECT_FALSE(Posted().ToBool()) << "the key that opens the cell and is still held toggles once";
    hand.Hold(u"Space"_s);
    hand.Hold(u"Space"_s);
    EXPECT_FALSE(Posted().ToBool()) << "each new press toggles again";
}

// The 4/3/2 of 4/3/28 is a date already, and the 2 of 25 is below the bounds.
TEST_F(EditorColumns, HalfAValueOutlastsWhatTheProgramDoes) {
    const AtScopeEnd own_locale([] { SetLocaleForTests({}); });
    const auto sort = [&] {
        qty->SetSortOrder(TqvDataSortOrder::Descending);
        qty->SetSortOrder(TqvDataSortOrder::None);
    };
    const auto lock = [&] {
        grid->SetEnabled(false);
        Settle();
        grid->SetEnabled(true);
        Settle();
    };
    for (const std::function<void()>& interrupt : std::vector<std::function<void()>>{sort, lock}) {
        const auto type = [&](const char* first, const char* rest) {
            FocusCell(1, *column);
            Type(first);
            interrupt();
            Type(rest);
            return Posted();
        };
        SetLocaleForTests(u"en_US"_s);
        auto& dates = Use<TqvDateEditProperties>(TqvDateTimeValueType, DateValue{EncodeDate(2025, 12, 24)});
        for (const TqvInputKind kind : {TqvInputKind::Standard, TqvInputKind::Mask, TqvInputKind::RegExpr}) {
            dates.SetInputKind(kind);
            EXPECT_EQ(type("4/3/2", "8").ToDate(), EncodeDate(2028, 4, 3)) << int(kind);
        }
        Use<TqvSpinEditProperties>(TqvIntegerValueType, 30).SetMinValue(10);
        EXPECT_EQ(type("2", "5").ToInt(), 25);
        Use<TqvCurrencyEditProperties>(TqvCurrencyValueType, 7);
        EXPECT_EQ(type("1,25", "0.50").ToDouble(), 1250.5);
        EXPECT_EQ(type("12.", "50").ToDouble(), 12.5);
        Use<TqvTimeEditProperties>(TqvDateTimeValueType, DateValue{0.5}).SetUse24HourFormat(false);
        EXPECT_EQ(DateTimeToIso(type("1", "4:30").ToDate()).mid(11, 5), u"14:30"_s);
        SetLocaleForTests(u"de_DE"_s);
        Use<TqvDateEditProperties>(TqvDateTimeValueType, DateValue{1}).SetKind(TqvCalendarKind::DateTime);
        EXPECT_EQ(DateTimeToIso(type("03.04.2028 14:3", "0").ToDate()).left(16), u"2028-04-03T14:30"_s)
            << "the mask shows that 0 already";
    }
}

TEST_F(EditorColumns, Spin) {
    Use<TqvSpinEditProperties>(TqvIntegerValueType, 7);
    Click(376, 72);
    EXPECT_EQ(Posted().ToInt(), 8);
    Type("41");
    Keys({"Up", "Return"});
    EXPECT_EQ(Posted().ToInt(), 42);
}

TEST_F(EditorColumns, Money) {
    Use<TqvCurrencyEditProperties>(TqvCurrencyValueType, 1234.5);
    Click(300, 78);
    EXPECT_FALSE(Data().IsEditing());
    EXPECT_EQ(Posted().ToDouble(), 1234.5);
    Click(300, 78);
    Type("99.25");
    EXPECT_EQ(Posted().ToDouble(), 99.25);
    Type("3");
    Keys({"Down"});
    EXPECT_EQ(Posted().ToDouble(), 3);
}

// A column of numbers in which any text can be typed, as it is without an editor of its own.
TEST_F(EditorColumns, NumbersAsText) {
    const auto in_english = [] { SetLocaleForTests(u"en_US"_s); };
    const AtScopeEnd own_locale([] { SetLocaleForTests({}); });
    in_english();
    Use<TqvTextEditProperties>(TqvFloatValueType, 7.0);
    const auto paste = [this](const char* text) {
        SetClipboardText(QString::fromUtf8(text));
        Keys({"Ctrl+V"});
    };
    const auto type_by_number_pad = [this](const char* whole, const char* fraction) {
        SetLocaleForTests(u"it_IT"_s);  // whose keyboards have a point there
        Type(whole);
        TypeKey(*form->Widget(), Qt::Key_Period, Qt::KeypadModifier, u"."_s);
        Type(fraction);
    };
    const struct {
        const char* What;
        std::function<void()> Do;
        double Number;
    } rows[] = {
        {"the number pad", [&] { type_by_number_pad("8", "125"); }, 8.125},
        {"its first key opens the cell", [&] { Keys({"Esc"}), type_by_number_pad("", "5"); }, 0.5},
        {"an input method", [&] { Type("１。５"); }, 1.5},
        {"the language changes", [&] { Type("2.5"), SetLocaleForTests(u"de_DE"_s), Type("1"); }, 2.51},
        {"an amount is pasted", [&] { paste("($1,234.50)"); }, -1234.5},
        {"wide digits are pasted", [&] { paste("１５"); }, 15},
    };
    for (const auto& [what, work, number] : rows) {
        FocusCell(1, *column);
        Keys({"F2", "Ctrl+A"});
        work();
        EXPECT_EQ(Posted().ToDouble(), number) << what;
        in_english();
    }
    constexpr double MoreThanShown = 12345678901234.56;
    Use<TqvTextEditProperties>(TqvFloatValueType, MoreThanShown);
    FocusCell(1, *column);
    Keys({"F2", "End", "7", "Backspace"});
    EXPECT_EQ(Posted().ToDouble(), MoreThanShown) << "its text is the former one";

    Use<TqvTextEditProperties>(TqvStringValueType, Variant::Text(u"7"_s));
    FocusCell(1, *column);
    Keys({"F2", "Ctrl+A"});
    Type("１。５");
    EXPECT_EQ(Posted().ToString(), u"１。５"_s) << "a text is no number";
}

TEST_F(EditorColumns, Date) {
    Use<TqvDateEditProperties>(TqvDateTimeValueType, EncodeDate(2026, 6, 10));
    FocusCell(1, *column);
    Keys({"F2", "Alt+Down", "Right", "Return"});
    EXPECT_EQ(Posted().ToDate(), EncodeDate(2026, 6, 11));
    hand.Type(DateToStr(EncodeDate(2025, 2, 3)));
    EXPECT_EQ(Posted().ToDate(), EncodeDate(2025, 2, 3));

    ClickButton();
    ASSERT_TRUE(Editor() && Editor()->HasShownPopupWindow());
    hand.Click(Popup(), Popup().Width() / 2, Popup().Height() / 2);
    const QString picked = Editor()->ComposeDisplayText();
    EXPECT_NE(picked, DateToStr(EncodeDate(2025, 2, 3)));
    EXPECT_EQ(DateToStr(Posted().ToDate()), picked);
}

TEST_F(EditorColumns, Combo) {
    auto& properties = Use<TqvComboBoxProperties>(TqvStringValueType, Variant::Text(u"Red"_s));
    properties.Items().SetText(u"Red\nGreen\nBlue"_s);
    ClickButton();
    ASSERT_TRUE(Editor() && Editor()->HasShownPopupWindow());
    hand.Click(Popup(), 10, Popup().Height() - 4);
    EXPECT_EQ(Posted().ToString(), u"Blue"_s);
    Keys({"F2", "Alt+Down", "Up", "Return"});
    EXPECT_EQ(Posted().ToString(), u"Green"_s);
    Type("R");
    Keys({"Return"});
    EXPECT_EQ(Posted().ToString(), u"Red"_s);
    Keys({"F2", "Alt+Down", "Down", "Esc"});
    EXPECT_TRUE(Editor() && !Editor()->HasShownPopupWindow()) << "the first Escape is the list's";
    Posted();
    properties.OnCloseUp = [](TPersistent& edit) { static_cast<TqvCustomEdit&>(edit).SetEditValue(u"Gold"_s); };
    ClickButton();
    hand.Click(Popup(), 10, 10);
    EXPECT_EQ(Posted().ToString(), u"Gold"_s) << "what the handler has chosen";

    Keys({"F2", "Alt+Down"});
    form->SetFont(BoxFont(20));
    Settle();
    ASSERT_TRUE(Editor() && Editor()->HasShownPopupWindow());
    EXPECT_GE(Popup().Top(), Editor()->ClientToScreen({0, Editor()->Height()}).Y - 1)
        << "it makes room for the letters";
}

TEST_F(EditorColumns, WhatIsChosenInAnOpenListOutlastsLiveData) {
    TStrings& items = Use<TqvComboBoxProperties>(TqvStringValueType, Variant::Text(u"Red"_s)).Items();
    const std::function<void()> changes[] = {
        [&] { Data().SetValue(3, column->Index(), u"Blue"_s); },
        [&] { column->SetSortOrder(TqvDataSortOrder::Descending); },
        [&] { items.Insert(0, u"Amber"_s); },
    };
    items.SetText(u"Red\nGreen\nBlue"_s);
    for (const auto& change : changes) {
        SCOPED_TRACE(&change - changes);
        FocusCell(1, *column);
        const int record = Data().GetFocusedRecordIndex();
        Keys({"F2", "Alt+Down", "Home", "Down"});
        const TRect place = Popup().BoundsRect();
        change();
        Settle();
        EXPECT_EQ(Popup().BoundsRect().TopLeft(), place.TopLeft());
        Keys({"Return", "Return"});
        EXPECT_EQ(Text(record, *column), "Green");
        Data().SetValue(record, column->Index(), u"Red"_s);
    }
}

TEST_F(EditorColumns, AnOpenListStandsBelowItsCell) {
    Use<TqvComboBoxProperties>(TqvStringValueType, Variant::Text(u"Red"_s)).Items().SetText(u"Red\nGreen"_s);
    FillTo(100);
    qty->SetSortOrder(TqvDataSortOrder::Ascending);
    FocusCell(1, *column);
    Keys({"F2", "Alt+Down"});
    const auto distance = [&] { return Popup().Top() - Editor()->ClientToScreen({0, 0}).Y; };
    const int before = distance(), top = Popup().Top();
    AddRecord("First", "Xian", -1);
    Settle();
    EXPECT_GT(Popup().Top(), top);
    EXPECT_EQ(distance(), before);

    {
        const Updating update(*view);
        for (int count = 0; count < 50; ++count)
            AddRecord("First", "Xian", -1);
    }
    Settle();
    ASSERT_TRUE(Editor()->HasShownPopupWindow()) << "the table has followed its record";
    EXPECT_EQ(distance(), before);

    const int row = Controller().TopRowIndex();
    hand.Move(Site(), 20, 200);
    hand.Wheel(-1);
    EXPECT_EQ(Controller().TopRowIndex(), row);
    EXPECT_TRUE(Editor()->HasShownPopupWindow());
    Controller().SetTopRowIndex(0);
    Settle();
    EXPECT_TRUE(Editor() && !Editor()->HasShownPopupWindow()) << "the cell is out of sight";
}

// The program adds a customer while somebody types into the cell.
TEST_F(EditorColumns, AnOpenEditorOffersWhatItsColumnHasByThen) {
    auto& combo = Use<TqvComboBoxProperties>(TqvStringValueType, Variant::Text(u"Adler"_s));
    combo.SetDropDownListStyle(TqvEditDropDownListStyle::EditFixedList);
    combo.Items().SetText(u"Adler\nBakery"_s);
    int told = 0;
    combo.OnChange = [&](TPersistent&) { ++told; };
    FocusCell(1, *column);
    Keys({"F2", "Ctrl+A"});
    Type("Ba");
    combo.Items().Add(u"Hotel"_s);
    Settle();
    EXPECT_EQ(EditorText(), "Bakery");
    Type("k");
    EXPECT_EQ(EditorText(), "Bakery");
    Keys({"Ctrl+A"});
    told = 0;
    Type("H");
    EXPECT_EQ(told, 1) << "its events go on";
    EXPECT_EQ(Posted().ToString(), u"Hotel"_s);
}

TEST_F(EditorColumns, AnOpenListDoesntMoveAlongToAnotherRecord) {
    Use<TqvComboBoxProperties>(TqvStringValueType, Variant::Text(u"Red"_s)).Items().SetText(u"Red\nGreen"_s);
    view->OptionsBehavior().SetAlwaysShowEditor(true);
    FocusCell(1, *column);
    Type("G");
    ASSERT_TRUE(Editor()->HasShownPopupWindow());
    FocusCell(3, *column);
    EXPECT_EQ(Text(1, *column), "Green");
    ASSERT_EQ(EditorText(), "Red");
    EXPECT_FALSE(Editor()->HasShownPopupWindow());
}

TEST_F(EditorColumns, Memo) {
    view->OptionsView().SetDataRowHeight(0);
    view->OptionsView().SetCellAutoHeight(true);
    Use<TqvMemoProperties>(TqvStringValueType, Variant::Text(u"one"_s));
    FocusCell(1, *column);
    const int height = FocusedBounds(*column).Height();
    Keys({"Return"});
    EXPECT_EQ(EditorText(), "one") << "the key that opens it isn't typed";
    Keys({"End", "Return"});
    Type("two");
    Keys({"Ctrl+Return"});
    EXPECT_EQ(EditorText(), "closed");
    EXPECT_EQ(Text(1, *column), "one\r\ntwo");
    EXPECT_GT(FocusedBounds(*column).Height(), height);

    view->OptionsBehavior().SetGoToNextCellOnEnter(true);
    Type("three");
    Keys({"Ctrl+Return", "Ctrl+Return"});
    EXPECT_EQ(EditorText(), "threeone\r\ntwo") << "the key that closes it isn't typed into the next one";
    column->SetIndex(0);
    FocusCell(1, *column);
    Keys({"F2", "Ctrl+Return"});
    EXPECT_FALSE(column->Focused()) << "it goes on, as Enter does elsewhere";
}

TEST_F(EditorColumns, Button) {
    auto& properties = Use<TqvButtonEditProperties>(TqvIntegerValueType, 1);
    properties.OnButtonClick = [](TPersistent& edit, int) { static_cast<TqvCustomEdit&>(edit).SetEditValue(24); };
    for (const bool can_type : {true, false}) {
        properties.SetHideCursor(!can_type);
        Data().SetValue(1, column->Index(), 1);
        ClickButton();
        EXPECT_EQ(Posted().ToInt(), 24) << "what its handler has chosen";
    }
    properties.SetHideCursor(false);
    Type("3");
    Keys({"Ctrl+Return", "Tab"});
    EXPECT_EQ(Posted().ToInt(), 24) << "in place of what was typed";

    Data().SetValue(1, column->Index(), 1);
    ClickButton();
    Keys({"Esc"});
    EXPECT_EQ(Posted().ToInt(), 1);

    view->OnEditKeyDown = [](auto&, auto&, TqvCustomEdit& edit, int& key, ShiftState) {
        if (key == VK_F9)
            edit.SetEditValue(30);
    };
    Keys({"F2", "F9", "Return"});
    EXPECT_EQ(Posted().ToInt(), 30) << "what the handler of a key has chosen";
    view->OnEditKeyDown = [](auto&, auto&, TqvCustomEdit& edit, int& key, ShiftState) {
        if (key != VK_F9)
            return;
        static_cast<TqvCustomTextEdit&>(edit).SetText(u"31"_s);
        EXPECT_EQ(PlainText(edit.EditValue()), u"31"_s);
    };
    Keys({"F2", "F9", "Return"});
    EXPECT_EQ(Posted().ToInt(), 31);

    int writings = 0;
    Data().OnRecordChanged = [&](auto&&...) { ++writings; };
    properties.OnButtonClick = [](TPersistent& sender, int) {
        auto& edit = static_cast<TqvCustomEdit&>(sender);
        edit.SetEditValue(7);
        edit.SetModified(true);
        edit.PostEditValue();
    };
    ClickButton();
    EXPECT_EQ(writings, 1);
    EXPECT_FALSE(Editor()->ModifiedAfterEnter()) << "the handler has stored it";
    EXPECT_EQ(Posted().ToInt(), 7);

    view->OnEditing = [](auto&, auto&, bool& allow) { allow = false; };
    properties.OnButtonClick = [](TPersistent& edit, int) { static_cast<TqvCustomEdit&>(edit).SetEditValue(8); };
    ClickButton();
    EXPECT_THAT(EditorText(), testing::AnyOf("7", "closed")) << "what the cell doesn't take isn't shown either";
    EXPECT_EQ(Posted().ToInt(), 7);
}

TEST_F(EditorColumns, PopupOfTheProgram) {
    auto& properties = Use<TqvPopupEditProperties>(TqvStringValueType, Variant::Text(u"old"_s));
    auto* const choice = Create<TButton>(form.get());
    choice->SetParent(form.get());
    properties.SetPopupControl(choice);
    const auto editor = [&]() -> TqvPopupEdit& { return static_cast<TqvPopupEdit&>(*Editor()); };
    choice->OnClick = [&](auto&) {
        editor().SetEditValue(u"by a click"_s);
        editor().ClosePopupWithReason(TqvEditCloseUpReason::Accept);
    };
    for (const bool can_type : {true, false}) {
        properties.SetHideCursor(!can_type);
        Data().SetValue(1, column->Index(), u"old"_s);
        InNextLoop([&] { choice->Click(); });
        ClickButton();
        EXPECT_EQ(Posted().ToString(), u"by a click"_s) << "what somebody has chosen there";
    }
    properties.SetHideCursor(false);

    choice->OnClick = [&](auto&) { editor().ClosePopupWithReason(TqvEditCloseUpReason::Accept); };
    InNextLoop([&] { choice->Click(); });
    ClickButton();
    EXPECT_FALSE(Data().IsEditing()) << "nothing was chosen";

    properties.SetPopupControl(nullptr);
    FocusCell(1, *column);
    Type("typed");
    EXPECT_EQ(Posted().ToString(), u"typed"_s) << "there is no popup to take the first letter";
}

TEST_F(EditorColumns, Picture) {
    TPicture picture;
    TBitmap red(8, 8);
    red.Canvas().FillRect({0, 0, 8, 8}, clRed);
    picture.Assign(red);
    Use<TqvImageProperties>(TqvVariantValueType, Variant::Null());
    Data().SetValue(0, column->Index(), PictureToValue(picture));
    FocusCell(0, *column);
    EXPECT_EQ(ColorAt(323, 57), clRed);
    Keys({"F2", "Ctrl+C", "Down", "F2", "Ctrl+V"});
    EXPECT_FALSE(Posted().IsNull());
    EXPECT_EQ(ColorAt(323, 77), clRed);
    Click(323, 77);
    Keys({"Ctrl+X"});
    EXPECT_TRUE(Posted().IsNull());
}

TEST_F(EditorColumns, Blob) {
    Use<TqvBlobEditProperties>(TqvStringValueType, Variant::Text(u"old"_s)).SetBlobEditKind(TqvBlobEditKind::Memo);
    InNextLoop([&] {
        EXPECT_TRUE(view->IsControlFocused());
        Keys({"Ctrl+End", "e", "r", "Ctrl+Return"});
    });
    ClickButton();
    ASSERT_TRUE(Editor() && !Editor()->HasShownPopupWindow());
    EXPECT_EQ(Posted().ToString(), u"older"_s);
}

// While a dialog or a handler is open, its record may go, and another one may get the editor.
TEST_F(EditorColumns, TakeNoAnswerThatWasAskedForAnotherRecord) {
    const QTemporaryDir folder;
    const QString file = folder.filePath(u"red.png"_s);
    QImage red(8, 8, QImage::Format_RGB32);
    red.fill(Qt::red);
    ASSERT_TRUE(red.save(file));
    bool has_moved = false;
    const auto move_on = [&] {
        if (std::exchange(has_moved, true))
            return;
        Data().DeleteRecordAt(1);
        FocusCell(2, *column);
        Controller().EditingController().ShowEditor(column);
    };
    const InScope<decltype(Dialogs::ChooseFile)> dialog(SystemDialogs().ChooseFile, [&](const FileDialog&) {
        move_on();
        return file;
    });
    const std::function<void()> ways[] = {
        [&] {
            Use<TqvImageProperties>(TqvVariantValueType, Variant::Null());
            Click(323, 77);
            static_cast<TqvImage*>(Editor())->LoadFromFile();
        },
        [&] {
            Use<TqvButtonEditProperties>(TqvVariantValueType, Variant::Null()).OnButtonClick = [&](TPersistent& edit,
                                                                                                   int) {
                move_on();
                static_cast<TqvButtonEdit&>(edit).SetEditText(u"chosen"_s);
            };
            ClickButton();
        },
        [&] {
            Use<TqvTextEditProperties>(TqvVariantValueType, Variant::Null()).OnValidate = [&](auto&&...) { move_on(); };
            Click(323, 77);
            Type("typed");
            Data().Post();
        },
    };
    for (const auto& answer_late : ways) {
        has_moved = false;
        answer_late();
        EXPECT_TRUE(has_moved);
        EXPECT_THAT(EditorText(), testing::AnyOf("", "closed"));
        view->StoreTyping();
        for (int record = 0; record < Data().RecordCount(); ++record)
            EXPECT_FALSE(Data().GetValue(record, column->Index()).HasValue()) << record;
        Release(grid);
        MakeSample();
    }
}

}  // namespace
}  // namespace kwv

// The combo box under keys and mouse: its list, its cycle, its sizes.
#include "library/editors/control/inplace_edit_list.h"
#include "library/editors/description/editor_registry.h"
#include "library/editors/dropdown/combo_list_sizes.h"
#include "library/editors/dropdown/drop_down_filter_helpers.h"
#include "library/editors/view/edit_view_data.h"
#include "platform/drawing/bitmap.h"
#include "platform/windows/dialogs.h"
#include "tests/library/editors/dropdown/drop_down_test.h"

namespace kwv {

using ::testing::ElementsAre;
using ::testing::IsEmpty;
using ComboStyle = TqvEditDropDownListStyle;

namespace {

void AddFruit(TqvCustomEditProperties& properties) {
    for (const char* const fruit : {"Apple", "Apricot", "Banana"})
        dynamic_cast<TqvCustomComboBoxProperties&>(properties).Items().Add(QString::fromLatin1(fruit));
}

void Fill(TqvCustomComboBoxProperties& properties, int count, int letters) {
    const Updating update(properties);
    properties.Items().Clear();
    for (int i = 0; i < count; ++i)
        properties.Items().Add(QString::number(i).leftJustified(letters, u'x'));
}

class ComboBox : public DropDownTest {
protected:
    ComboBox() {
        AddFruit(settings);
        Watch(combo);
        Enter(combo);
    }

    TqvCustomEditListBox& List() const { return *combo.LookupData()->GetListControl(); }
    void ClickArrow() { hand.Click(combo, 110, 9); }
    std::string Value() const { return PlainText(combo.EditValue()).toStdString(); }
    // The text with its selection in brackets.
    std::string Shown() const {
        const int start = combo.SelStart();
        return combo.Text().insert(start + combo.SelLength(), u']').insert(start, u'[').toStdString();
    }

    TqvComboBox& combo = AddEditor<TqvComboBox>(Variant::Null());
    TqvComboBoxProperties& settings = combo.Properties();
    TWitness* const next = Add("next", 250, 10);
};

class ComboBoxes : public DropDownTest {};

}  // namespace

TEST_F(ComboBoxes, PassTheStepsOfEveryEditor) {
    const auto choose = [](Hand& user, TqvCustomEdit&) {
        for (const QString& key : {u"F4"_s, u"Down"_s, u"Return"_s})
            user.Key(key);
    };
    CheckEditor<TqvComboBox>(
        {.Value = u"Apple"_s, .Change = choose, .Prepare = AddFruit, .LeaveAlone = {u"MaskKind"_s, u"ItemIndex"_s}});
}

// --- keys

TEST_F(ComboBox, ClosesForAReasonThatDecidesWhatIsTaken) {
    const struct {
        const char* Key;
        bool PostsOnTab;
        int Reason;
        bool Takes;
    } rows[] = {{"Return", false, 4, true}, {"F4", false, 2, true},   {"Alt+Up", false, 2, true},
                {"Esc", false, 3, false},   {"Tab", false, 0, false}, {"Tab", true, 1, true}};
    for (const auto& row : rows) {
        SCOPED_TRACE(row.Reason);
        combo.Clear();
        settings.PostPopupValueOnTab = row.PostsOnTab;
        Enter(combo);
        Keys({"F4", "Down", "Down"});
        EXPECT_TRUE(combo.DroppedDown() && combo.InnerEdit()->Focused());
        Keys({row.Key});
        Log expected{"init",    "popup", "change", "value", "finished", "closed " + std::to_string(row.Reason),
                     "close up"};
        if (!row.Takes)
            expected.erase(expected.begin() + 2, expected.begin() + 4);
        std::erase_if(log, [](const std::string& entry) { return entry.starts_with("next"); });
        EXPECT_EQ(log, expected);
        EXPECT_EQ(Value(), row.Takes ? "Apricot" : "");
        EXPECT_EQ(combo.ItemIndex(), row.Takes ? 1 : -1);
        EXPECT_EQ(next->Focused(), row.Reason < 2);
    }
}

TEST_F(ComboBox, TakesOnlyWhatBeginsAnItemIntoAnEditableFixedList) {
    settings.SetDropDownListStyle(ComboStyle::EditFixedList);
    for (const auto& [key, shown] :
         {std::pair{u'a', "A[pple]"}, {u'p', "Ap[ple]"}, {u'r', "Apr[icot]"}, {u'x', "Apr[icot]"}}) {
        hand.Type(QChar(key));
        EXPECT_EQ(Shown(), shown);
    }
    EXPECT_TRUE(combo.DroppedDown());
    EXPECT_EQ(List().ItemIndex(), 1);
    Keys({"Return"});
    EXPECT_EQ(Value(), "Apricot");
}

TEST_F(ComboBox, AMaskLetsNothingIntoAFixedListButItsItems) {
    settings.ImmediateDropDown = false;
    settings.SetEditMask(u"CCCCCC"_s);
    for (const ComboStyle style : {ComboStyle::FixedList, ComboStyle::EditFixedList}) {
        settings.SetDropDownListStyle(style);
        Enter(combo);
        hand.Type(u"xbx"_s);
        EXPECT_EQ(combo.ComposeDisplayText(), u"Banana"_s);
        Keys({"Up", "Tab"});
        EXPECT_EQ(Value(), "Apricot");
        combo.Clear();
    }
}

TEST_F(ComboBox, KeepsAFreeTextAndOpensForAPastedOne) {
    hand.Type(u"Apx"_s);
    Keys({"Return", "Tab"});
    EXPECT_EQ(Value(), "Apx");
    EXPECT_EQ(combo.ItemIndex(), -1);

    Enter(combo);
    hand.Type(u"Ap"_s);
    Keys({"Del"});  // which takes the rest of "Apple" away
    EXPECT_TRUE(combo.DroppedDown());
    Keys({"Return", "Tab"});
    EXPECT_EQ(Value(), "Ap");

    Enter(combo);
    SetClipboardText(u"Banana"_s);
    Keys({"Ctrl+V"});
    EXPECT_TRUE(combo.DroppedDown());
    EXPECT_EQ(List().ItemIndex(), 2);
}

TEST_F(ComboBox, ClicksOnlyForAnotherItem) {
    int clicks = 0;
    combo.OnClick = [&](TPersistent&) { ++clicks; };
    hand.Click(*combo.InnerEdit(), 20, 5);
    hand.DoubleClick(combo, 110, 9);
    EXPECT_EQ(clicks, 0);
    Keys({"Down"});
    EXPECT_EQ(clicks, 1);
    Keys({"F4", "Down", "Down", "Return"});
    EXPECT_EQ(clicks, 2);
    hand.Type(u"a"_s);
    EXPECT_EQ(clicks, 3);

    next->SetFocus();
    combo.SetEditValue(u"Banana"_s);
    EXPECT_EQ(combo.ItemIndex(), 2) << "the item follows a value that code sets";
    EXPECT_FALSE(combo.EditModified());
    EXPECT_EQ(clicks, 3);
}

TEST_F(ComboBox, KeepsItsValueWhileReadOnly) {
    combo.SetItemIndex(2);
    settings.Revertable = true;
    hand.Move(combo, 20, 9);
    for (const bool is_read_only : {true, false}) {
        settings.SetReadOnly(is_read_only);
        std::string initials;
        const auto note = [&] { initials += Value().substr(0, 3) + " "; };
        Keys({"Up"});
        note();
        hand.Wheel(1);
        note();
        ClickArrow();
        hand.Click(List(), 10, 25);
        note();
        hand.DoubleClick(*combo.InnerEdit(), 20, 5);
        note();
        EXPECT_EQ(initials, is_read_only ? "Ban Ban Ban Ban " : "Apr App Ban App ");
    }
}

// --- mouse

TEST_F(ComboBox, ChoosesNotEvenItsOwnItemWhileReadOnlyAndStaysShutWhileDisabled) {
    combo.SetEditValue(u"apple"_s);
    settings.SetReadOnly(true);
    Keys({"F4", "F4"});
    EXPECT_EQ(Value(), "apple");
    EXPECT_FALSE(combo.EditModified());

    combo.SetEnabled(false);
    Open(combo);
    EXPECT_FALSE(combo.DroppedDown());
}

TEST_F(ComboBox, TellsItemsApartThatDifferOnlyInCase) {
    for (const QString& unit : {u"mHz"_s, u"MHz"_s})
        settings.Items().Add(unit);
    combo.SetItemIndex(3);
    combo.SetEditValue(u"MHz"_s);
    EXPECT_EQ(combo.ItemIndex(), 4);
    Keys({"F4", "Return"});
    EXPECT_EQ(Value(), "MHz");

    for (const auto& [typed, value] : {std::pair{u"m"_s, "mHz"}, {u"M"_s, "MHz"}, {u"MHZ"_s, "mHz"}}) {
        combo.SelectAll();
        hand.Type(typed);
        Keys({"Return"});
        EXPECT_EQ(Value(), value);
    }
}

TEST_F(ComboBox, GoesOnWithASearchBehindACopyOrALock) {
    settings.SetDropDownListStyle(ComboStyle::FixedList);
    const std::function<void()> interruptions[] = {[&] { hand.Key(u"Ctrl+C"_s); },
                                                   [&] {
                                                       combo.SetEnabled(false);
                                                       combo.SetEnabled(true);
                                                       Settle();
                                                   }};
    for (const auto& interrupt : interruptions) {
        combo.SetEditValue(u"Banana"_s);
        Enter(combo);
        hand.Type(u"ap"_s);
        interrupt();
        hand.Type(u"r"_s);
        EXPECT_EQ(combo.ComposeDisplayText(), u"Apricot"_s) << "interruption " << &interrupt - interruptions;
        next->SetFocus();
    }
    EXPECT_EQ(ClipboardText(), u"Apple"_s) << "all of it is copied";
}

// A program that brings a list up to date often clears it first.
TEST_F(ComboBox, KeepsWhatIsChosenWhileItsListIsFilledAnew) {
    for (const ComboStyle style : {ComboStyle::EditList, ComboStyle::EditFixedList, ComboStyle::FixedList})
        for (const auto& [key, chosen] : {std::pair{"Tab", "Apricot"}, {"F4", "Apricot"}, {"Down", "Banana"}}) {
            SCOPED_TRACE(std::to_string(int(style)) + key);
            settings.SetDropDownListStyle(style);
            combo.SetEditValue(u"Apricot"_s);
            Enter(combo);
            Keys({key});
            settings.Items().Clear();
            AddFruit(settings);
            EXPECT_EQ(combo.ComposeDisplayText(), QString::fromLatin1(chosen));
            next->SetFocus();
            Settle();
            EXPECT_EQ(Value(), chosen);
        }

    Enter(combo);
    Keys({"Up"});
    settings.Items().Delete(1);  // for good
    next->SetFocus();
    EXPECT_EQ(Value(), "");
}

// Somebody is about to choose the highlighted item.
TEST_F(ComboBox, AnOpenListStaysWhereThePersonLeftIt) {
    const auto fill = [&] {
        for (int i = 10; i < 40; ++i)
            settings.Items().Add(u"Item %1"_s.arg(i));
    };
    TFont other = combo.Font();
    other.Style.Bold = true;
    const std::function<void()> changes[] = {
        [&] { combo.Style().SetFont(other); },
        [&] { settings.Items().Insert(0, u"New"_s); },
        [&] { settings.Items().Delete(1); },
        [&] {
            settings.Items().Clear();
            fill();
        },
    };
    for (const ComboStyle style : {ComboStyle::EditList, ComboStyle::EditFixedList, ComboStyle::FixedList})
        for (const auto& change : changes) {
            SCOPED_TRACE(testing::Message() << int(style) << ", change " << &change - changes);
            settings.SetDropDownListStyle(style);
            settings.Items().Clear();
            fill();
            combo.SetEditValue(u"Item 10"_s);
            Enter(combo);
            Keys({"F4", "PgDown", "PgDown", "PgDown"});
            const int row = List().ItemIndex() - List().TopIndex();
            change();
            Settle();
            EXPECT_EQ(List().ItemIndex() - List().TopIndex(), row);
            Keys({"Return"});
            EXPECT_EQ(Value(), "Item 31");
        }
}

TEST_F(ComboBox, ShowsTheItemThatCodeChoosesInPlaceOfATypedText) {
    combo.SetItemIndex(0);
    hand.Type(u"xyz"_s);
    combo.SetItemIndex(0);
    EXPECT_EQ(Shown(), "[Apple]");
}

TEST_F(ComboBox, OpensAtItsSideAndHandsOnTheReadingOrder) {
    settings.DropDirection = Qt::Horizontal;
    settings.PopupAlignHorz = TqvPopupPlacement::End;
    settings.PopupAlignVert = TqvPopupPlacement::Start;
    combo.SetBiDiMode(BiDiMode::RightToLeft);
    Open(combo);
    EXPECT_EQ(combo.ScreenToClient(combo.PopupWindow().BoundsRect().TopLeft()), (TPoint{120, 1}));
    EXPECT_TRUE(List().UseRightToLeftReading());
}

TEST_F(ComboBoxes, LeaveTheWheelToTheOwnerOfTheCellsUnlessCtrlIsHeld) {
    auto& combo = AddEditor<TqvComboBox>(u"Apple"_s, EditPlacement::Inplace);
    AddFruit(combo.Properties());
    combo.Properties().WheelChangesValue = false;
    Show();
    TqvEditDataSlot data;
    combo.Activate(data);
    hand.Move(combo, 10, 5);
    hand.Wheel(-1);
    EXPECT_EQ(combo.ItemIndex(), 0);
    hand.Keys = Shift::Ctrl;
    hand.Wheel(-1);
    EXPECT_EQ(combo.ItemIndex(), 1);
}

TEST_F(ComboBoxes, LeaveTheWheelToWhatIsAroundThem) {
    auto& on_form = AddEditor<TqvComboBox>(u"Apple"_s);
    auto& in_cell = AddEditor<TqvComboBox>(u"Apple"_s, EditPlacement::Inplace);
    AddFruit(on_form.Properties());
    AddFruit(in_cell.Properties());
    in_cell.OnAfterKeyDown = [](TWinControl&, int&, ShiftState) {};  // as in a table: Down leads to the next row
    int scrolled = 0;
    form->OnMouseWheel = [&](TControl&, ShiftState, int, TPoint, bool& handled) {
        ++scrolled;
        handled = true;
    };
    Show();
    form->SetActiveControl(nullptr);
    hand.Move(on_form, 10, 5);
    hand.Wheel(-1);
    EXPECT_EQ(on_form.ItemIndex(), 0) << "it hasn't got the focus";

    TqvEditDataSlot data;
    in_cell.Activate(data);
    hand.Move(in_cell, 10, 5);
    hand.Wheel(-1);
    EXPECT_EQ(in_cell.ItemIndex(), 0);
    EXPECT_EQ(scrolled, 2);
}

TEST_F(ComboBox, AnOpenListFollowsTheFont) {
    Open(combo);
    const int height = PopupSize(combo).Height;
    TFont large = combo.Font();
    large.Height = -40;
    combo.Style().SetFont(large);
    EXPECT_EQ(List().Font().Height, -40);
    EXPECT_GT(PopupSize(combo).Height, height);
    EXPECT_TRUE(combo.DroppedDown());
}

TEST_F(ComboBox, ClosesWhenItIsDisabled) {
    Open(combo);
    Keys({"Down"});
    const Variant before = combo.EditValue();
    combo.SetEnabled(false);
    EXPECT_FALSE(combo.DroppedDown());
    EXPECT_TRUE(combo.EditValue().IsSameAs(before));
}

TEST_F(ComboBox, OpensAndClosesByTurns) {
    for (const bool is_native : {false, true}) {
        combo.Style().LookAndFeel().SetNativeStyle(is_native);
        for (const auto& [style, x] : {std::pair{ComboStyle::EditList, 110}, {ComboStyle::FixedList, 30}}) {
            settings.SetDropDownListStyle(style);
            for (const bool is_open : {true, false, true, false}) {
                hand.Click(combo, x, 9);
                EXPECT_EQ(combo.DroppedDown(), is_open);
            }
            hand.DoubleClick(combo, x, 9);
            EXPECT_FALSE(combo.DroppedDown());
            Keys({"F4"});
            hand.Click(combo, x, 9);
            EXPECT_FALSE(combo.DroppedDown()) << "the mouse hasn't moved since the list opened";
        }
    }
}

TEST_F(ComboBox, FollowsAPressFromItsArrowIntoTheList) {
    hand.Move(combo, 110, 9);
    hand.Press();
    hand.Move(List(), 60, 5);
    hand.Move(List(), 60, 25);
    hand.Release();
    EXPECT_EQ(Value(), "Banana");
    EXPECT_FALSE(combo.DroppedDown() || Desk::Get().Capture());
    EXPECT_THAT(log, ::testing::Contains("closed 4"));
}

TEST_F(ComboBox, HighlightsUnderAMovingMouseAndScrollsByTheWheel) {
    Fill(settings, 20, 7);
    combo.SetItemIndex(15);
    Open(combo);
    EXPECT_EQ(List().TopIndex(), 8);
    hand.Move(List(), 20, 15);
    EXPECT_EQ(List().ItemIndex(), 9);
    hand.Wheel(1);
    EXPECT_EQ(List().TopIndex(), 5);
    hand.Move(combo, 20, 9);
    hand.Wheel(-1);
    EXPECT_EQ(List().TopIndex(), 8) << "the editor hands it on";
    hand.Click(*next, 5, 5);
    EXPECT_EQ(combo.ItemIndex(), 15);
    EXPECT_FALSE(combo.DroppedDown());
}

TEST_F(ComboBox, DeliversEachOfManyChoicesOnce) {
    int clicks = 0;
    combo.OnClick = [&](TPersistent&) { ++clicks; };
    for (int choice = 0; choice < 100; ++choice) {
        ClickArrow();
        hand.Click(List(), 20, 5 + 10 * (choice % 3));
        ASSERT_EQ(combo.ItemIndex(), choice % 3);
    }
    EXPECT_EQ(clicks, 100);
    EXPECT_EQ(std::ranges::count(log, "value"), 100);
    EXPECT_EQ(std::ranges::count(log, "close up"), 100);
}

// --- the cycle

TEST_F(ComboBox, EndsEveryCycleOnce) {
    combo.SetDroppedDown(true);
    Open(combo);
    combo.SetDroppedDown(false);
    EXPECT_THAT(TakeLog(), ElementsAre("init", "popup", "finished", "closed 0", "close up"));

    combo.SetDroppedDown(true);
    combo.SetDroppedDown(false);
    Settle();
    EXPECT_THAT(TakeLog(), ElementsAre("init", "finished", "closed 0", "close up"));

    settings.Items().Clear();
    Keys({"F4"});
    EXPECT_THAT(TakeLog(), ElementsAre("init", "finished"));
    EXPECT_FALSE(combo.PopupWindow().Visible());

    settings.OnInitPopup = [&](TPersistent&) { AddFruit(settings); };
    Keys({"F4"});
    EXPECT_EQ(PopupSize(combo), (TSize{119, 32})) << "it was filled just in time";
}

TEST_F(ComboBoxes, SurviveAHandlerThatThrowsOrReleases) {
    using Settings = TqvComboBoxProperties;
    using Do = const std::function<void()>&;
    const auto plain = [](TNotifyEvent Settings::* event) {
        return [event](Settings& settings, Do act) { settings.*event = [act](auto&&...) { act(); }; };
    };
    const std::function<void(Settings&, Do)> events[] = {
        plain(&Settings::OnInitPopup),
        plain(&Settings::OnPopup),
        plain(&Settings::OnChange),
        plain(&Settings::OnEditValueChanged),
        plain(&Settings::OnPopupFinished),
        plain(&Settings::OnCloseUp),
        [](Settings& settings, Do act) { settings.OnPopupClosed = [act](auto&&...) { act(); }; },
        [](Settings& settings, Do act) { settings.OnDrawItem = [act](auto&&...) { act(); }; },
        [](Settings& settings, Do act) { settings.OnMeasureItem = [act](auto&&...) { act(); }; },
    };
    for (const auto& install : events)
        for (const bool releases : {false, true}) {
            SCOPED_TRACE(std::to_string(&install - events) + (releases ? " releases" : " throws"));
            const WeakLink<TqvComboBox> combo = AddEditor<TqvComboBox>(Variant::Null());
            AddFruit(combo->Properties());
            Enter(*combo);
            bool is_armed = true;
            install(combo->Properties(), [&] {
                if (std::exchange(is_armed, false))
                    releases ? Release(combo.Get()) : throw Exception(u"no"_s);
            });
            Keys({"F4", "Down", "Return"});
            EXPECT_FALSE(is_armed);
            EXPECT_EQ(std::exchange(errors, {}).size(), releases ? 0u : 1u);
            EXPECT_THAT(OpenPopupWindows(), IsEmpty());
            ASSERT_EQ(!combo, releases);
            if (releases)
                continue;
            Watch(*combo);
            Keys({"F4", "Down", "Return"});
            EXPECT_THAT(TakeLog(), ElementsAre("init", "popup", "change", "value", "finished", "closed 4", "close up"));
            Release(combo.Get());
        }
}

// --- sizes

TEST_F(ComboBox, OpensAsLargeAsItsItemsNeed) {
    const struct {
        int Items, Letters;
        bool AutoWidth, Sizeable;
        TSize Popup;
        bool ScrollsDown, ScrollsAcross;
    } rows[] = {{20, 7, true, false, {119, 82}, true, false},  {5, 40, true, false, {206, 52}, false, false},
                {5, 40, false, false, {119, 69}, false, true}, {20, 40, true, false, {223, 82}, true, false},
                {8, 23, false, false, {119, 99}, false, true}, {8, 22, false, false, {119, 82}, false, false},
                {20, 7, true, true, {119, 101}, true, false}};
    for (const auto& row : rows) {
        SCOPED_TRACE(&row - rows);
        Fill(settings, row.Items, row.Letters);
        settings.SetDropDownAutoWidth(row.AutoWidth);
        settings.SetDropDownSizeable(row.Sizeable);
        Open(combo);
        EXPECT_EQ(PopupSize(combo), row.Popup);
        EXPECT_EQ(combo.PopupWindow().ClientToScreen({0, 0}), combo.ClientToScreen({1, 17}));
        EXPECT_EQ(List().ScrollBar(ScrollBarKind::Vertical).Visible(), row.ScrollsDown);
        EXPECT_EQ(List().ScrollBar(ScrollBarKind::Horizontal).Visible(), row.ScrollsAcross);
        combo.SetDroppedDown(false);
    }
}

TEST_F(ComboBox, IsResizedByWholeRows) {
    Fill(settings, 20, 7);
    settings.SetDropDownSizeable(true);
    Open(combo);
    DragGrip(combo, {0, 25});
    Keys({"Esc"});
    hand.Release();
    EXPECT_EQ(PopupSize(combo), (TSize{119, 101}));

    DragGrip(combo, {30, 25});
    hand.Move(Desk::Get().Pointer() - TPoint{30, 25});
    hand.Release();
    EXPECT_EQ(settings.PopupHeight(), 0) << "out and back";

    DragGrip(combo, {20, 25});
    EXPECT_EQ(PopupSize(combo), (TSize{119, 101})) << "only the outline follows";
    hand.Release();
    EXPECT_EQ(settings.PopupHeight(), 121);
    EXPECT_EQ(List().Height(), 100);

    Keys({"Down"});
    const TPoint close = combo.PopupWindow().ViewInfo().CloseButtonBounds.TopLeft();
    hand.Click(combo.PopupWindow(), close.X + 5, close.Y + 5);
    EXPECT_THAT(log, ::testing::Contains("closed 2"));
    EXPECT_EQ(combo.ItemIndex(), 0);
    Open(combo);
    EXPECT_EQ(PopupSize(combo), (TSize{139, 121}));
}

TEST(ComboListSizes, SnapTowardsThePresentHeight) {
    const ComboListMetrics list{10, [](int) { return 10; }, 60, {17, 17}, {500, 95}};
    const std::pair<TSize, TSize> rows[] = {
        {{100, 59}, {100, 50}}, {{100, 60}, {100, 60}},  {{100, 41}, {100, 50}}, {{100, 39}, {100, 40}},
        {{100, -5}, {100, 10}}, {{100, 300}, {100, 90}}, {{70, 50}, {70, 47}},   {{5, 50}, {34, 47}},
    };
    for (const auto& [wanted, fitting] : rows)
        EXPECT_EQ(FitToWholeRows(list, wanted, 50), fitting) << wanted.Width << " × " << wanted.Height;
}

// --- items that the application draws

TEST_F(ComboBox, LetsTheApplicationMeasureAndDrawItems) {
    settings.SetDropDownListStyle(ComboStyle::FixedList);
    settings.OnMeasureItem = [](TqvCustomComboBox&, int index, TCanvas&, int& height) { height += 5 * index; };
    settings.OnDrawItem = [&](TqvCustomComboBox* control, TCanvas& canvas, int index, const TRect& rect,
                              ComboItemState state) {
        const TColor by_index[] = {clRed, clLime, clBlue};
        canvas.FillRect(rect, state.ComboBoxEdit && control ? clYellow : by_index[index]);
    };
    combo.SetItemIndex(1);
    Open(combo);
    EXPECT_EQ(PopupSize(combo).Height, 2 + 10 + 15 + 20);
    EXPECT_EQ(List().ItemIndex(), 1);
    EXPECT_EQ(List().PixelAt(20, 26), clBlue);
    EXPECT_EQ(combo.PixelAt(20, 9), clYellow);

    QImage picture(100, 18, QImage::Format_RGB32);
    TCanvas canvas(picture);
    const auto view_data = settings.CreateViewData(combo.Style(), EditPlacement::Inplace);
    const auto cell = settings.CreateViewInfo();
    for (const auto& [value, color] : {std::pair{u"Banana"_s, clBlue}, {u"Plum"_s, clWhite}}) {
        view_data->EditValueToDrawValue(canvas, value, *cell);
        view_data->ComputeLayout(canvas, {0, 0, 100, 18}, {}, *cell);
        cell->Paint(canvas);
        EXPECT_EQ(PixelOf(picture, 60, 9), color);
    }
}

// --- in place

TEST_F(ComboBoxes, KeepTheSizeOfTheirListForAColumn) {
    TqvComboBoxProperties column;
    Fill(column, 20, 7);
    column.SetDropDownSizeable(true);
    column.ImmediatePopup = true;
    TqvInplaceEditList editors(form.get());
    TqvEditDataSlot data;
    Show();
    const auto activate = [&]() -> TqvComboBox& {
        auto& combo = dynamic_cast<TqvComboBox&>(editors.AcquireEdit(column));
        Place(combo);
        combo.OnAfterKeyDown = [&](TWinControl&, int& key, ShiftState) { log.push_back(std::to_string(key)); };
        combo.Activate(data);
        Settle();
        return combo;
    };
    TqvComboBox& combo = activate();
    const TSize first = PopupSize(combo);
    DragGrip(combo, {20, 20});
    hand.Release();
    Keys({"Down", "Return", "Down"});
    EXPECT_EQ(combo.ItemIndex(), 0);
    EXPECT_THAT(log, ElementsAre(std::to_string(VK_DOWN))) << "once the list is closed, the arrows are the owner's";
    combo.Deactivate();
    combo.SetVisible(false);

    EXPECT_EQ(PopupSize(activate()), (TSize{first.Width + 20, first.Height + 20}));
    EXPECT_EQ(column.PopupHeight(), 0);
    combo.Deactivate();
    data->Clear();
    EXPECT_EQ(PopupSize(activate()), first);
}

// --- settings

TEST_F(ComboBox, ReadsBackFilledAndMasked) {
    combo.SetName(u"Fruit"_s);
    Release(next);
    settings.SetMaskKind(TqvEditMaskKind::RegExpr);
    settings.SetEditMask(uR"(\w+)"_s);
    TBitmap glyph(4, 4, PixelFormat::Bit24);
    settings.SetButtonGlyph(&glyph);
    combo.SetItemIndex(1);
    const QString text = WriteComponent(*form);

    const auto read = MakeOwned<TForm>();
    ReadComponent(text, *read);
    const auto& loaded = dynamic_cast<TqvComboBox&>(*read->FindComponent(u"Fruit"_s));
    EXPECT_EQ(WriteComponent(*read).toStdString(), text.toStdString());
    EXPECT_EQ(loaded.ItemIndex(), 1);
    EXPECT_EQ(PlainText(loaded.EditValue()), u"Apricot");
    EXPECT_EQ(loaded.Properties().Buttons()[0].Kind(), TqvEditButtonKind::Glyph);

    settings.Buttons().Add();
    settings.SetGlyphButtonIndex(1);
    EXPECT_EQ(settings.Buttons()[0].Kind(), TqvEditButtonKind::Down);
    EXPECT_EQ(settings.Buttons()[1].Glyph().Width(), 4);
}

TEST_F(ComboBox, IsFilteredByAComboBoxThatTakesAnyText) {
    settings.SetDropDownListStyle(ComboStyle::FixedList);
    settings.SetDropDownRows(3);
    const TqvCustomFilterEditHelper* const helper = GetFilterEditsController().GetHelperClass(settings.Class());
    ASSERT_EQ(helper, &FilterComboBoxHelper);
    const Owned<TqvCustomEdit> edit(helper->GetValueEditClass()(nullptr, EditPlacement::Inplace));
    helper->PrepareEdit(*edit, settings);
    const auto& copy = dynamic_cast<TqvComboBoxProperties&>(edit->Properties());
    EXPECT_TRUE(edit->AcceptsFreeText());
    EXPECT_EQ(copy.Items().Count(), 3);
    EXPECT_EQ(copy.Buttons().Count(), 1);
    EXPECT_EQ(copy.DropDownRows(), 8);
}

TEST_F(ComboBox, KeepsItsPopupHandlerWhenSettingsWithoutAPopupAreAssigned) {
    settings.OnPopupClosed = [](TPersistent&, TqvEditCloseUpReason) {};
    settings.Assign(TqvTextEditProperties());
    EXPECT_TRUE(settings.OnPopupClosed);
    settings.Assign(TqvComboBoxProperties());
    EXPECT_FALSE(settings.OnPopupClosed);
}

}  // namespace kwv

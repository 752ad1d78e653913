#include "library/editors/set/texts/image_combo_box.h"

#include "library/editors/set/texts/image_combo_box_list.h"
#include "library/editors/set/texts/image_combo_box_view.h"
#include "platform/drawing/bitmap.h"
#include "platform/windows/dialogs.h"
#include "tests/library/editors/dropdown/drop_down_test.h"
#include "tests/library/editors/set/painted_cell.h"

namespace kwv {
namespace {

using ::testing::ElementsAre;
using Cell = PaintedCell<TqvImageComboBoxViewInfo>;

void AddItems(TqvCustomEditProperties& properties) {
    const std::pair<int, const char*> items[] = {{0, "Red"}, {7, "Green"}, {7, "Lime"}};
    for (const auto& [value, description] : items) {
        TqvImageComboBoxItem& item = static_cast<TqvImageComboBoxProperties&>(properties).Items().Add();
        item.SetValue(value);
        item.SetDescription(QString::fromLatin1(description));
    }
}

class ImageComboBox : public DropDownTest {
protected:
    ImageComboBox() {
        for (const TColor color : {clRed, clGreen, clLime, clBlue}) {
            TBitmap image(16, 16);
            image.Canvas().FillRect({0, 0, 16, 16}, color);
            images->Add(image, nullptr);
        }
    }

    TqvImageComboBox& AddCombo(const Variant& value) {
        auto& combo = AddEditor<TqvImageComboBox>(value);
        combo.Properties().SetImages(images.get());
        AddItems(combo.Properties());
        return combo;
    }

    static std::string Shown(const TqvImageComboBox& combo) {
        const auto& info = static_cast<const TqvImageComboBoxViewInfo&>(combo.ViewInfo());
        return info.Text.toStdString() + " " + std::to_string(info.ImageIndex);
    }

    Owned<TCustomImageList> images = MakeOwned<TCustomImageList>();
};

TEST_F(ImageComboBox, PassesTheStepsOfEveryEditor) {
    const auto step = [](Hand& person, TqvCustomEdit&) { person.Key(u"Down"_s); };
    CheckEditor<TqvImageComboBox>({.Value = 0, .Change = step, .Prepare = AddItems});
}

TEST_F(ImageComboBox, AChoiceSetsTheValueOfItsItem) {
    TqvImageComboBox& combo = AddCombo(0);
    Enter(combo);
    EXPECT_EQ(Shown(combo), "Red 0");
    combo.Properties().OnChange = [&](TPersistent&) { log.push_back("change"); };
    combo.OnClick = [&](TPersistent&) { log.push_back("click"); };

    hand.Click(combo, 8, 8);
    ASSERT_TRUE(combo.DroppedDown()) << "a click on the image opens the list";
    TqvCustomEditListBox& list = *combo.LookupData()->GetListControl();
    EXPECT_EQ(list.Height(), 3 * 18);
    hand.Click(list, 30, 2 * 18 + 5);
    EXPECT_EQ(combo.EditValue(), Variant(7));
    EXPECT_EQ(Shown(combo), "Green 1") << "of two equal values the first shows";
    EXPECT_THAT(log, ElementsAre("click", "change"));

    hand.Type(u"r"_s);
    Keys({"Return"});
    EXPECT_EQ(combo.EditValue(), Variant(0));

    SetClipboardText(u"green"_s);
    Keys({"Ctrl+V", "Return"});
    EXPECT_EQ(combo.EditValue(), Variant(7)) << "pasting the text of an item chooses it";
}

TEST_F(ImageComboBox, ATypedDescriptionIsChosenInAnyStyleOfItsList) {
    using enum TqvEditDropDownListStyle;
    for (const auto style : {EditFixedList, EditList, FixedList}) {
        SCOPED_TRACE(int(style));
        TqvImageComboBox& combo = AddCombo(0);
        combo.Properties().SetDropDownListStyle(style);
        Enter(combo);
        hand.Type(u"g"_s);
        LookAtAnotherWindow();
        hand.Type(u"reen"_s);
        EXPECT_EQ(Shown(combo), "Green 1");
        Keys({"Return"});
        EXPECT_EQ(combo.EditValue(), Variant(7));
    }
}

TEST_F(ImageComboBox, AnUnknownValueShowsTheDefaultsAndStays) {
    TqvImageComboBox& combo = AddCombo(99);
    AddCombo(0);
    combo.Properties().SetDefaultDescription(u"Other"_s);
    combo.Properties().SetDefaultImageIndex(3);
    Enter(combo);
    EXPECT_EQ(Shown(combo), "Other 3");
    hand.Type(u"z"_s);
    Keys({"Return", "Tab"});
    EXPECT_EQ(combo.EditValue(), Variant(99));

    const Cell cell(combo.Properties(), 99, {80, 20});
    EXPECT_EQ(cell->Text, u"Other");
    EXPECT_EQ(PixelOf(cell.Picture, 5, 5), clBlue);
}

TEST_F(ImageComboBox, KeepsTheTypedItemWhenItsListIsMadeAnew) {
    TqvImageComboBox& combo = AddCombo(0);
    AddCombo(0);
    const auto make_anew = [&](bool has_former) {
        TqvImageComboBoxItems& items = combo.Properties().Items();
        items.Clear();
        items.Add().SetDescription(u"Blue"_s);
        items[0].SetValue(3);
        if (has_former)
            AddItems(combo.Properties());
    };
    Enter(combo);
    hand.Type(u"gr"_s);
    make_anew(true);
    EXPECT_EQ(Shown(combo), "Green 2");
    Keys({"Tab"});
    EXPECT_EQ(combo.EditValue(), Variant(7));

    Enter(combo);
    hand.Type(u"re"_s);
    make_anew(false);
    Keys({"Tab"});
    EXPECT_EQ(combo.EditValue(), Variant(7)) << "what was typed is no longer offered";
}

TEST_F(ImageComboBox, FindsItsItemsWhileTheyChange) {
    TqvImageComboBoxProperties properties;
    AddItems(properties);
    TqvImageComboBoxItems& items = properties.Items();
    const auto found = [&](const Variant& value) {
        const TqvImageComboBoxItem* const item = properties.FindItemByValue(value);
        return item ? item->Description() : u"none"_s;
    };
    EXPECT_EQ(found(7) + found(0) + found(8), u"GreenRednone");
    const Updating update(items);
    items[1].SetValue(8);
    EXPECT_EQ(found(7) + found(8), u"LimeGreen");
    items[0].Assign(items[2]);
    items.Delete(2);
    EXPECT_EQ(found(7) + found(0), u"Limenone");
    items.Add().SetValue(u"9"_s);
    items[2].SetDescription(u"Blue"_s);
    EXPECT_EQ(found(9) + found(8), u"BlueGreen");
}

TEST_F(ImageComboBox, PlacesItsImageInACell) {
    TqvImageComboBoxProperties& properties = AddCombo(0).Properties();
    const auto places = [&] {
        const Cell cell(properties, 7, {80, 20});
        return std::tuple(cell->ImageBounds, cell->TextRect.Left, cell->TextRect.Right, cell->Text);
    };
    EXPECT_EQ(places(), std::tuple(TRect{2, 2, 18, 18}, 22, 79, u"Green"_s));
    properties.SetImageAlign(TqvImageAlign::Right);
    EXPECT_EQ(places(), std::tuple(TRect{62, 2, 78, 18}, 1, 58, u"Green"_s));
    properties.SetShowDescriptions(false);
    EXPECT_EQ(places(), std::tuple(TRect{32, 2, 48, 18}, 1, 79, QString()));

    int changes = 0;
    TqvImageComboBoxProperties copy;
    copy.Assign(properties);
    copy.OnPropertiesChanged = [&](TPersistent&) { ++changes; };
    images.reset();
    EXPECT_EQ(copy.Images(), nullptr);
    EXPECT_EQ(changes, 1);
    EXPECT_EQ(std::get<TRect>(places()), TRect());
}

TEST_F(ImageComboBox, WrapsLongDescriptionsInAListAsWideAsTheEditor) {
    TqvImageComboBox& combo = AddCombo(0);
    combo.Properties().Items()[1].SetDescription(u"wavelength "_s.repeated(3).trimmed());
    Enter(combo);
    Open(combo);
    EXPECT_GT(PopupSize(combo).Width, 32 * 5 + 16 + 8);
    combo.SetDroppedDown(false);

    combo.Properties().SetMultiLineText(true);
    Open(combo);
    EXPECT_EQ(PopupSize(combo).Width, combo.GetPopupWindowRect().Width());
    TqvCustomEditListBox& list = *combo.LookupData()->GetListControl();
    EXPECT_EQ(list.ItemRect(1).Height(), 3 * 10 + 2);
    EXPECT_EQ(list.Height(), 18 + 32 + 18);
}

}  // namespace
}  // namespace kwv

#include "library/editors/set/pictures/blob_edit.h"

#include "library/editors/set/pictures/blob_popup.h"
#include "library/editors/set/pictures/blob_view.h"
#include "platform/controls/panel.h"
#include "tests/library/editors/dropdown/drop_down_test.h"
#include "tests/library/editors/set/painted_cell.h"
#include "tests/library/editors/set/pictures/sample_pictures.h"

#include <QTemporaryDir>

namespace kwv {
namespace {

using ::testing::ElementsAre;
using Kind = TqvBlobEditKind;

class BlobEdit : public DropDownTest {
protected:
    TqvBlobEdit& AddBlob(Kind kind, const Variant& value) {
        auto& edit = AddEditor<TqvBlobEdit>(value);
        edit.Properties().SetBlobEditKind(kind);
        Enter(edit);
        return edit;
    }

    // The popup runs a loop of its own, in which the work has to close it.
    static void InPopup(TqvBlobEdit& edit, std::function<void()> work) {
        InNextLoop(std::move(work));
        Open(edit);
        EXPECT_FALSE(edit.DroppedDown());
    }
};

TEST_F(BlobEdit, PassesTheStepsOfEveryEditor) {
    const auto type_and_confirm = [](Hand& person, TqvCustomEdit&) {
        InNextLoop([&person] {
            person.Type(u"x"_s);
            person.Key(u"Ctrl+Return"_s);
        });
        person.Key(u"F4"_s);
    };
    CheckEditor<TqvBlobEdit>({.Value = u"a", .Change = type_and_confirm});
}

TEST_F(BlobEdit, TheKeyThatClosesAMemoDecidesWhetherItIsKept) {
    const struct {
        const char* Key;
        bool AlwaysSaveData;
        const char* Value;
    } cases[] = {
        {"Esc", true, "a"},     {"F4", true, "xa"},           {"F4", false, "a"},
        {"Alt+Up", true, "xa"}, {"Ctrl+Return", false, "xa"},
    };
    TqvBlobEdit& edit = AddBlob(Kind::Memo, Variant::Null());
    for (const auto& one : cases) {
        edit.SetEditValue(u"a");
        edit.Properties().AlwaysSaveData = one.AlwaysSaveData;
        InPopup(edit, [&] {
            EXPECT_FALSE(edit.PopupWindow().OKButton()->Enabled());
            hand.Type(u"x"_s);
            EXPECT_TRUE(edit.PopupWindow().OKButton()->Enabled());
            Keys({one.Key});
        });
        EXPECT_EQ(edit.EditValue().ToString().toStdString(), one.Value) << one.Key;
    }
}

TEST_F(BlobEdit, AProgramStoresWhatStandsInTheOpenMemo) {
    TqvBlobEdit& edit = AddBlob(Kind::Memo, u"a");
    for (const bool always : {true, false}) {
        edit.SetEditValue(u"a");
        edit.Properties().AlwaysSaveData = always;
        InPopup(edit, [&] {
            hand.Type(u"x"_s);
            form->StoreTyping();
            EXPECT_EQ(edit.EditValue().ToString(), always ? u"xa" : u"a");
            hand.Type(u"y"_s);
            EXPECT_EQ(edit.PopupContentControl()->ComposeDisplayText(), u"xya");
            Keys({"Ctrl+Return"});
        });
        EXPECT_EQ(edit.EditValue().ToString(), u"xya");
    }
}

// An editor that is taken away is left at once, and its data must have the text then.
TEST_F(BlobEdit, WhatIsTypedIsStoredWhateverTakesTheEditorAway) {
    struct TStoredBlob : TqvBlobEdit {
        using TqvBlobEdit::TqvBlobEdit;
        struct Binding : TqvEditDataBinding {
            using TqvEditDataBinding::TqvEditDataBinding;
            void StoreValue(const Variant& value) override { static_cast<TStoredBlob&>(Edit()).Stored = value; }
        };
        std::unique_ptr<TqvEditDataBinding> CreateDataBinding() override { return std::make_unique<Binding>(*this); }
        Variant Stored;
    };
    TPanel* const panels[] = {Create<TPanel>(form.get()), Create<TPanel>(form.get())};
    for (TPanel* const panel : panels)
        panel->SetParent(form.get());
    auto& edit = AddEditor<TStoredBlob>(Variant::Null());
    edit.Properties().SetBlobEditKind(Kind::Memo);
    const std::function<void()> ways[] = {
        [&] { edit.SetVisible(false); },          [&] { panels[0]->SetVisible(false); },
        [&] { panels[0]->SetEnabled(false); },    [&] { edit.SetParent(panels[1]); },
        [&] { panels[0]->SetParent(panels[1]); },
    };
    for (const auto& way : ways) {
        edit.SetParent(panels[0]);
        panels[0]->SetVisible(true);
        panels[0]->SetEnabled(true);
        edit.SetVisible(true);
        edit.SetEditValue(u"a");
        edit.Stored = {};
        Enter(edit);
        InPopup(edit, [&] {
            hand.Type(u"x"_s);
            way();
        });
        EXPECT_EQ(edit.Stored.ToString(), u"xa") << &way - ways;
    }
}

TEST_F(BlobEdit, ARefusedTextIsNeverStored) {
    TqvBlobEdit& edit = AddBlob(Kind::Memo, u"a");
    edit.Properties().OnValidate = [](TPersistent&, Variant& text, QString&, bool& error) {
        error = text.ToString().contains(u'x');
    };
    InPopup(edit, [&] {
        hand.Type(u"x"_s);
        edit.SetVisible(false);
    });
    EXPECT_EQ(edit.EditValue().ToString(), u"a");
    EXPECT_EQ(edit.ComposeDisplayText(), u"a");
    errors.clear();
}

TEST_F(BlobEdit, WhatWasDiscardedDoesNotComeBackWhenTheEditorIsLeft) {
    TqvBlobEdit& edit = AddBlob(Kind::Memo, u"a");
    AddEditor<TqvBlobEdit>(Variant::Null());
    InPopup(edit, [&] {
        Keys({"Return"});
        hand.Click(*edit.PopupWindow().OKButton(), 5, 5);
    });
    InPopup(edit, [&] {
        hand.Type(u"x"_s);
        hand.Click(*edit.PopupWindow().CancelButton(), 5, 5);
    });
    Keys({"Tab"});
    EXPECT_EQ(edit.EditValue().ToString(), u"\r\na");
}

TEST_F(BlobEdit, ALetterOpensTheMemoAndMayReplaceItsText) {
    TqvBlobEdit& edit = AddBlob(Kind::Memo, u"old");
    edit.Properties().MemoAutoReplace = true;
    edit.PopupWindow().RunsMessageLoop = false;
    hand.Type(u"ne"_s);
    EXPECT_EQ(edit.GetCurrentValue().ToString(), u"ne");
    hand.Click(*form, 390, 390);
    EXPECT_EQ(edit.EditValue().ToString(), u"ne");

    edit.SetFocus();
    QInputMethodEvent word;
    word.setCommitString(u"中国"_s);
    QCoreApplication::sendEvent(QGuiApplication::focusObject(), &word);
    Settle();
    EXPECT_EQ(edit.GetCurrentValue().ToString(), u"中国");
}

TEST_F(BlobEdit, ReadOnlyItOffersOnlyCloseAndOtherDataHasNoPopup) {
    TqvBlobEdit& edit = AddBlob(Kind::Memo, u"a");
    edit.Properties().SetReadOnly(true);
    InPopup(edit, [&] {
        EXPECT_EQ(edit.PopupWindow().OKButton(), nullptr);
        EXPECT_EQ(edit.PopupWindow().CancelButton()->Caption(), u"&Close");
        Keys({"Esc"});
    });

    edit.Properties().SetBlobEditKind(Kind::Blob);
    Watch(edit);
    Open(edit);
    EXPECT_THAT(log, ElementsAre("init", "finished"));
}

TEST_F(BlobEdit, ItsPictureGoesIntoThePopupAndComesBack) {
    TqvBlobEdit& edit = AddBlob(Kind::Pict, BitmapValue(220, 160));
    edit.Properties().OnAssignPicture = [&](TPersistent&, const TPicture& picture) {
        log.push_back(std::to_string(picture.Width()));
    };
    PutOnClipboard(PlainImage(5, 3));
    InPopup(edit, [&] {
        EXPECT_EQ(edit.PopupContentControl()->Width(), 224);
        Keys({"Ctrl+V", "Return"});
    });
    EXPECT_EQ(QImage::fromData(edit.EditValue().ToBytes()).size(), QSize(5, 3));
    EXPECT_EQ(edit.LastGraphicClass(), &TBitmap::Info());

    const QTemporaryDir folder;
    const QString file_name = folder.filePath(u"a.bmp"_s);
    ASSERT_TRUE(PlainImage(7, 7).save(file_name));
    const auto close_and_choose = [&](const FileDialog&) {
        edit.SetDroppedDown(false);
        return file_name;
    };
    const InScope<decltype(Dialogs::ChooseFile)> dialog(SystemDialogs().ChooseFile, close_and_choose);
    InPopup(edit, [&] { static_cast<TqvPopupImage*>(edit.PopupContentControl())->LoadFromFile(); });
    EXPECT_THAT(log, ElementsAre("5", "7"));
}

TEST_F(BlobEdit, ACellShowsAnIconAWordOrTheFirstLine) {
    using enum TqvBlobPaintStyle;
    const struct {
        Kind Of;
        TqvBlobPaintStyle Style;
        Variant Value;
        const char* Text;
        int Icon;
    } cases[] = {
        {Kind::Memo, Default, Variant::Null(), "(memo)", -1},
        {Kind::Memo, Default, u"a", "(MEMO)", -1},
        {Kind::Pict, Default, Variant::Null(), "(picture)", -1},
        {Kind::Memo, Text, u"one\r\ntwo", "one", -1},
        {Kind::Memo, Text, Variant::Bytes("one\ntwo"), "one", -1},
        {Kind::Memo, Icon, u"", "", 2},
        {Kind::Pict, Icon, Variant::Bytes({}), "", 4},
        {Kind::Ole, Icon, Variant::Bytes("a"), "", 7},
        {Kind::Auto, Icon, Variant::Bytes("a"), "", 1},
    };
    for (const auto& one : cases) {
        TqvBlobEditProperties properties;
        properties.SetBlobEditKind(one.Of);
        properties.SetBlobPaintStyle(one.Style);
        const PaintedCell<TqvBlobEditViewInfo> cell(properties, one.Value, {60, 20});
        EXPECT_EQ(cell->Text.toStdString(), one.Text);
        EXPECT_EQ(cell->ImageIndex, one.Icon);
        EXPECT_FALSE(DrawnPart(cell.Picture).IsEmpty());
    }
}

}  // namespace
}  // namespace kwv

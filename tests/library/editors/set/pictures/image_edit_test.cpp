#include "library/editors/set/pictures/image_edit.h"

#include "library/editors/set/pictures/image_view.h"
#include "library/foundation/pictures/png.h"
#include "platform/drawing/metafile.h"
#include "platform/drawing/qt_graphics.h"
#include "platform/drawing/text.h"
#include "tests/library/editors/dropdown/drop_down_test.h"
#include "tests/library/editors/set/painted_cell.h"
#include "tests/library/editors/set/pictures/sample_pictures.h"

#include <QFile>
#include <QTemporaryDir>

namespace kwv {
namespace {

using ::testing::ElementsAre;
using Cell = PaintedCell<TqvImageViewInfo>;

class ImageEdit : public DropDownTest {
protected:
    ~ImageEdit() override { SetMenuRunner(runner_); }

    // Opens the menu and clicks the item. Answers the items that were enabled.
    std::string Choose(TqvImage& image, const QString& caption) {
        QStringList enabled;
        SetMenuRunner([&](TPopupMenu& menu, TPoint) {
            TMenuItem* chosen = nullptr;
            for (int index = 0; index < menu.Items().Count(); ++index) {
                TMenuItem& item = menu.Items().Item(index);
                if (!item.Visible || !item.Enabled || item.Caption == u"-")
                    continue;
                enabled += ParseAccelerator(item.Caption).Text;
                if (enabled.last() == caption)
                    chosen = &item;
            }
            return chosen;
        });
        hand.Click(image, 5, 5, MouseButton::Right);
        return enabled.join(u'|').toStdString();
    }

    QTemporaryDir folder;
    QString file_name;

private:
    const MenuRunner runner_ = SetMenuRunner({});
    InScope<std::function<QString(const FileDialog&)>> dialog_{SystemDialogs().ChooseFile,
                                                               [this](const FileDialog&) { return file_name; }};
};

TEST_F(ImageEdit, PassesTheStepsOfEveryEditor) {
    const auto paste = [](Hand& person, TqvCustomEdit&) {
        PutOnClipboard(PlainImage(3, 3));
        person.Key(u"Ctrl+V"_s);
    };
    CheckEditor<TqvImage>({.Value = BitmapValue(2, 2), .Change = paste});
}

TEST_F(ImageEdit, FitsItsPictureIntoACell) {
    TqvImageProperties properties;
    EXPECT_EQ(DrawnPart(Cell(properties, BitmapValue(200, 100), {100, 100}).Picture), (TRect{0, 25, 100, 75}));
    Cell small(properties, BitmapValue(20, 10), {100, 100});
    EXPECT_EQ(DrawnPart(small.Picture), (TRect{40, 45, 60, 55}));

    EXPECT_EQ(small.SizeFor(BitmapValue(200, 100), {.Width = 50}), (TSize{50, 25}));
    EXPECT_EQ(small.SizeFor(BitmapValue(200, 100), {.Height = 10}), (TSize{20, 10}));
    EXPECT_EQ(small.SizeFor(Variant::Null(), {}), (TSize{0, 15}));

    properties.SetStretch(true);
    EXPECT_EQ(DrawnPart(Cell(properties, BitmapValue(20, 10), {100, 100}).Picture), (TRect{0, 25, 100, 75}));
    properties.SetCaption(u"none"_s);
    EXPECT_EQ(DrawnPart(Cell(properties, Variant::Null(), {100, 100}).Picture).Left, 40);
}

TEST_F(ImageEdit, SkipsADatabaseHeaderOnlyIfItsLengthIsRight) {
    const QByteArray file = FileOf(PlainImage(4, 2));
    for (const int surplus : {0, 1}) {
        const auto length = std::uint32_t(file.size() + surplus);
        const QByteArray header = QByteArray::fromHex("01000001").append(reinterpret_cast<const char*>(&length), 4);
        TPicture picture;
        EXPECT_EQ(LoadPictureFromValue(picture, nullptr, Variant::Bytes(header + file)), surplus == 0);
        EXPECT_EQ(picture.Width(), surplus == 0 ? 4 : 0);
    }
}

TEST_F(ImageEdit, KeepsAJpegByteForByteAndMakesOneOfWhatIsPasted) {
    auto& image = AddEditor<TqvImage>(Variant::Null());
    image.Properties().SetGraphicClassName(u"tjpegimage"_s);
    image.Properties().SetGraphicClassName(u"TNothing"_s);
    const QByteArray jpeg = FileOf(PlainImage(8, 8), "jpeg");
    image.SetEditValue(Variant::Bytes(jpeg));
    EXPECT_EQ(image.EditValue().ToBytes(), jpeg);

    Enter(image);
    PutOnClipboard(PlainImage(5, 3));
    Keys({"Shift+Insert"});
    EXPECT_EQ(QImage::fromData(image.EditValue().ToBytes(), "jpeg").size(), QSize(5, 3));
    Keys({"Esc"});
    EXPECT_EQ(image.EditValue().ToBytes(), jpeg);
}

TEST_F(ImageEdit, GivesBackWhatItCannotReadUntilThePictureChanges) {
    const Variant junk = Variant::Bytes("no picture at all");
    auto& image = AddEditor<TqvImage>(junk, EditPlacement::Inplace);
    std::vector<Variant> posted;
    image.OnPostEditValue = [&](TPersistent&) { posted.push_back(image.EditValue()); };
    image.Properties().ImmediatePost = true;
    image.Properties().ClearKey = VK_DELETE;
    Enter(image);
    image.SetModified(true);
    image.Properties().SetCenter(false);
    EXPECT_TRUE(image.Picture().IsEmpty());
    Keys({"Delete"});
    EXPECT_THAT(posted, ElementsAre(junk, Variant::Null()));
}

TEST_F(ImageEdit, CutsCopiesAndPastesFromKeysAndMenu) {
    auto& image = AddEditor<TqvImage>(BitmapValue(4, 2));
    Enter(image);
    SetClipboardText(u"text"_s);
    EXPECT_EQ(Choose(image, u"Cut"_s), "Cut|Copy|Delete|Load...|Save As...");
    EXPECT_TRUE(image.EditValue().IsNull());
    EXPECT_EQ(Choose(image, u"Paste"_s), "Paste|Load...");
    EXPECT_EQ(image.Picture().Width(), 4);

    SetClipboardText(u"text"_s);
    Choose(image, u"Copy"_s);
    Choose(image, u"Delete"_s);
    EXPECT_TRUE(image.Picture().IsEmpty());
    Keys({"Ctrl+V"});
    for (const auto& [take, stays] :
         {std::pair("Ctrl+C", true), {"Ctrl+Insert", true}, {"Ctrl+X", false}, {"Shift+Delete", false}}) {
        SetClipboardText(u"text"_s);
        Keys({take});
        EXPECT_EQ(image.Picture().IsEmpty(), !stays) << take;
        image.Clear();
        Keys({"Ctrl+V"});
        EXPECT_EQ(image.Picture().Width(), 4) << take;
    }

    image.Properties().SetReadOnly(true);
    image.Properties().PopupMenuLayout().MenuItems |= TqvPopupMenuItem::Custom;
    image.Properties().PopupMenuLayout().CustomMenuItemCaption = u"Scan"_s;
    image.Properties().OnCustomClick = [&](TPersistent&) { log.push_back("scan"); };
    EXPECT_EQ(Choose(image, u"Scan"_s), "Copy|Save As...|Scan");
    EXPECT_THAT(log, ElementsAre("scan"));
}

TEST_F(ImageEdit, PastesAMetafileOnlyWhereItCanBeReadAgain) {
    auto data = std::make_unique<QMimeData>();
    data->setData(u"image/x-wmf"_s, QByteArray::fromHex("D7CDC69A 0000 0000 0000 C800 6400 6400 00000000 0000"));
    SetClipboardData(std::move(data));
    auto& image = AddEditor<TqvImage>(Variant::Null());
    for (const ClassInfo* const wanted :
         {&TJPEGImage::Info(), &TIcon::Info(), &TqkPNGImage::Info(), &TMetafile::Info()}) {
        image.Properties().SetPictureClass(wanted);
        image.PasteFromClipboard();
        EXPECT_EQ(image.Picture().Width(), wanted == &TMetafile::Info() ? 192 : 0) << wanted->Name().toStdString();
    }
}

TEST_F(ImageEdit, SavesAndLoadsFilesAndKeepsItsPictureIfOneIsDamaged) {
    auto& image = AddEditor<TqvImage>(BitmapValue(4, 2));
    Enter(image);
    file_name = folder.filePath(u"a.bmp"_s);
    Choose(image, u"Save As..."_s);
    image.Clear();
    Choose(image, u"Load..."_s);
    EXPECT_EQ(image.Picture().Width(), 4);
    EXPECT_TRUE(image.EditModified());

    for (const int size_left : {20, 0}) {
        ASSERT_TRUE(QFile::resize(file_name, size_left));
        Choose(image, u"Load..."_s);
        EXPECT_EQ(std::exchange(errors, {}).size(), 1u);
        EXPECT_EQ(image.Picture().Width(), 4);
    }
}

TEST_F(ImageEdit, ALoadedFileBecomesAPictureThatItsValueCanHold) {
    auto& image = AddEditor<TqvImage>(Variant::Null());
    Enter(image);
    for (const char* const name : {"a.jpg", "a.png", "a.bmp"})
        for (const ClassInfo* const wanted : {&TBitmap::Info(), &TJPEGImage::Info(), &TIcon::Info()}) {
            file_name = folder.filePath(QLatin1String(name));
            ASSERT_TRUE(PlainImage(40, 16, Qt::red).save(file_name));
            image.Properties().SetPictureClass(wanted);
            image.Clear();
            Choose(image, u"Load..."_s);
            const bool is_refused = wanted == &TIcon::Info();
            EXPECT_EQ(std::exchange(errors, {}),
                      is_refused ? Log{"Only these pictures can be loaded here: Icons (*.ico)"} : Log());
            image.SetEditValue(Variant(image.EditValue()));
            EXPECT_EQ(image.Picture().Width(), is_refused ? 0 : 40) << name << " as " << wanted->Name().toStdString();
            if (wanted == image.Properties().GetDefaultGraphicClass() && !file_name.endsWith(u"bmp")) {
                QFile file(file_name);
                ASSERT_TRUE(file.open(QIODevice::ReadOnly));
                EXPECT_EQ(image.EditValue().ToBytes(), file.readAll())
                    << "until a class is chosen, a file stays itself";
            }
        }
}

TEST_F(ImageEdit, ATransparentPictureStandsOnWhiteWhereItsClassKnowsNoTransparency) {
    QImage logo(40, 16, QImage::Format_ARGB32);
    logo.fill(Qt::transparent);
    logo.setPixelColor(0, 0, Qt::red);
    file_name = folder.filePath(u"logo.png"_s);
    ASSERT_TRUE(logo.save(file_name));
    auto& image = AddEditor<TqvImage>(Variant::Null());
    Enter(image);
    for (const auto& [wanted, color] : {std::pair(&TBitmap::Info(), Qt::white),
                                        {&TJPEGImage::Info(), Qt::white},
                                        {&TqkPNGImage::Info(), Qt::transparent}}) {
        image.Properties().SetPictureClass(wanted);
        PutOnClipboard(logo);
        for (const bool is_pasted : {false, true}) {
            image.Clear();
            is_pasted ? Keys({"Ctrl+V"}) : void(Choose(image, u"Load..."_s));
            image.SetEditValue(Variant(image.EditValue()));
            const bool stays_itself = !is_pasted && wanted == image.Properties().GetDefaultGraphicClass();
            EXPECT_EQ(&image.Picture().Graphic()->Class(), stays_itself ? &TqkPNGImage::Info() : wanted);
            EXPECT_EQ(image.Picture().Graphic()->ToImage().pixelColor(30, 12),
                      stays_itself ? QColor(Qt::transparent) : QColor(color));
        }
    }
}

// Without a class each value tells its own, whatever a handler thinks who hasn't seen it yet.
TEST_F(ImageEdit, KeepsAFileAsItIsWhereAnyPictureMayBe) {
    auto& image = AddEditor<TqvImage>(Variant::Null());
    Enter(image);
    image.Properties().SetPictureClass(nullptr);
    image.OnGetGraphicClass = [&](TPersistent&, bool, const ClassInfo*& chosen) {
        if (image.EditValue().ToBytes().startsWith("BM"))
            chosen = &TBitmap::Info();
    };
    for (const char* const type : {"bmp", "jpg", "png", "ico"}) {
        file_name = folder.filePath(u"a."_s + QLatin1String(type));
        ASSERT_TRUE(PlainImage(16, 16).save(file_name));
        Choose(image, u"Load..."_s);
        image.SetEditValue(Variant(image.EditValue()));
        ASSERT_FALSE(image.Picture().IsEmpty()) << type;
        EXPECT_EQ(&image.Picture().Graphic()->Class(), PictureFormats::ByExtension(QLatin1String(type))->Class);
    }
}

TEST_F(ImageEdit, ScrollsALargePictureOrTakesItsSize) {
    auto& image = AddEditor<TqvImage>(BitmapValue(300, 50));
    Show();
    TqvScrollBar& bar = *image.ScrollBar(ScrollBarKind::Horizontal);
    EXPECT_FALSE(bar.Visible());
    image.Properties().SetCenter(false);
    image.Properties().SetProportional(false);
    ASSERT_TRUE(bar.Visible());
    EXPECT_FALSE(image.IsScrollBarVisible(ScrollBarKind::Vertical));
    EXPECT_EQ(bar.Top(), image.ViewInfo().ClientRect.Bottom);
    hand.Click(bar, bar.Width() - 5, 5);
    EXPECT_EQ(static_cast<TqvImageViewInfo&>(image.ViewInfo()).Fit.Scrolled, (TPoint{8, 0}));

    image.SetAutoSize(true);
    EXPECT_EQ((TSize{image.Width(), image.Height()}), (TSize{304, 54}));
    EXPECT_FALSE(bar.Visible());
}

TEST_F(ImageEdit, AnEmptyClassSurvivesStoringAndIsAskedFor) {
    RegisterClass(TqvImage::Info());
    const auto written = MakeOwned<TForm>(), read = MakeOwned<TForm>();
    TqvImage& source = *Create<TqvImage>(written.get());
    source.SetName(u"Photo"_s);
    source.SetParent(written.get());
    source.SetEditValue(BitmapValue(4, 2));
    source.Properties().SetGraphicClassName({});
    ReadComponent(WriteComponent(*written), *read);

    auto& image = dynamic_cast<TqvImage&>(*read->FindComponent(u"Photo"_s));
    EXPECT_EQ(image.Properties().PictureClass(), nullptr);
    EXPECT_EQ(image.Picture().Width(), 4);
    image.OnGetGraphicClass = [](TPersistent&, bool, const ClassInfo*& chosen) { chosen = &TJPEGImage::Info(); };
    image.SetEditValue(Variant::Bytes(FileOf(PlainImage(8, 8), "jpeg")));
    EXPECT_EQ(image.Picture().Width(), 8);
}

}  // namespace
}  // namespace kwv

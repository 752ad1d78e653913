// What controls have in common in a stored form, and the properties that they take from their parent.
#include "library/foundation/containers/container_published.h"
#include "library/foundation/controls/scroll_bar.h"
#include "library/foundation/drawing/image_list.h"
#include "library/foundation/start_up.h"
#include "platform/objects/object_text.h"
#include "tests/platform/windows/witness.h"

namespace kwv {

using ::testing::ElementsAre;

namespace {

class UsualProperties : public WindowTest {
    const StartUp library_{LibraryFoundationStartUp()};
};

}  // namespace

TEST_F(UsualProperties, SurviveAStoredForm) {
    const HandlerTable handlers{{u"Entered"_qs, TNotifyEvent([this](TPersistent&) { log.push_back("entered"); })}};
    ReadComponent(uR"(
        object Form1: TForm
          object Panel: TPanel
            Width = 200
            Height = 100
            BiDiMode = bdRightToLeft
            Ctl3D = False
            ShowHint = True
            object Bar: TqvScrollBar
              Constraints.MaxWidth = 50
              Cursor = crHandPoint
              DragKind = dkDock
              DragMode = dmAutomatic
              PopupMenu = Menu
              ShowHint = False
              OnEnter = Entered
            end
            object Label: TLabel
            end
            object List: TListBox
              Items.Strings = ('a' 'b')
              TabWidth = 12
            end
          end
          object Menu: TPopupMenu
          end
          object Looks: TqvStyleController
          end
          object Images: TqvImageList
            BkColor = clRed
            BlendColor = clBlue
            DrawingStyle = dsSelected
            ImageType = itMask
            ShareImages = True
          end
        end)"_qs,
                  *form, handlers);
    const QString text = WriteComponent(*form);
    form = MakeOwned<TForm>();
    ReadComponent(text, *form, handlers);
    EXPECT_EQ(WriteComponent(*form), text);

    auto& bar = dynamic_cast<TqvScrollBar&>(*form->FindComponent(u"Bar"_qs));
    EXPECT_EQ(bar.Width(), 50);
    EXPECT_EQ(bar.Cursor(), crHandPoint);
    EXPECT_EQ(bar.DragMode(), DragMode::Automatic);
    EXPECT_TRUE(bar.PopupMenu());
    EXPECT_TRUE(bar.UseRightToLeftReading() && !bar.Ctl3D()) << "the parent's";
    EXPECT_FALSE(bar.ShowHint()) << "its own, though that is what a new control has";
    EXPECT_EQ(dynamic_cast<TqvImageList&>(*form->FindComponent(u"Images"_qs)).DrawingStyle, DrawingStyle::Selected);
    Show();
    form->SetActiveControl(nullptr);
    bar.SetFocus();
    EXPECT_THAT(log, ElementsAre("entered"));

    bar.Parent()->SetBiDiMode(BiDiMode::LeftToRight);
    EXPECT_FALSE(bar.UseRightToLeftReading());
}

TEST_F(UsualProperties, CanBeHiddenAndReplacedByTheClassThatTakesThem) {
    const ClassInfo info = DescribeContainer<TqvContainer>("TFramed", TqvContainer::Info());
    EXPECT_FALSE(info.FindProperty(u"Font.Height"_qs));
    EXPECT_EQ(info.FindProperty(u"ParentColor"_qs)->Default, Variant(false));
    const auto container = MakeOwned<TqvContainer>();
    EXPECT_EQ(info.FindProperty(u"StyleHot"_qs)->Get(*container).ToObject(), &container->Style(ContainerState::Hot));
}

}  // namespace kwv

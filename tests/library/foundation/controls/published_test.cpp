// What controls have in common in a stored form, and the properties that they take from their parent.
#include "library/foundation/containers/container_published.h"
#include "library/foundation/controls/scroll_bar.h"
#include "library/foundation/drawing/image_list.h"
#include "library/foundation/start_up.h"
#include "platform/objects/class_info.h"
#include "platform/objects/class_registry.h"
#include "platform/objects/object_text.h"
#include "tests/platform/windows/witness.h"

namespace kwv {

using ::testing::ElementsAre;

namespace {

class UsualProperties : public WindowTest {
    const StartUp library_{LibraryFoundationStartUp()};
};

// Each published value of an object and of its parts.
using VisitValue = std::function<void(const QString& path, const PropertyInfo&, TPersistent&)>;
void ForEachValue(TPersistent& object, const VisitValue& visit, const QString& path = {}) {
    for (const PropertyInfo* const property : object.Class().Properties()) {
        if (property->Kind == PropertyKind::Object)
            ForEachValue(*property->Get(object).ToObject(), visit, path + property->Name + u'.');
        else if (property->Kind < PropertyKind::Value)
            visit(path + property->Name, *property, object);
    }
}

std::vector<std::string> ValuesOf(TPersistent& object) {
    std::vector<std::string> values;
    ForEachValue(object, [&](const QString& path, const PropertyInfo& property, TPersistent& part) {
        values.push_back((path + u'=' + property.Get(part).ToString()).toStdString());
    });
    return values;
}

Variant AnotherValue(const PropertyInfo& property, const Variant& value) {
    switch (property.Kind) {
        case PropertyKind::Boolean: return !value.ToBool();
        case PropertyKind::Enumeration: return int((value.ToInt() + 1) % std::ssize(property.Names));
        case PropertyKind::Set: return value.ToInt() ^ 1;
        case PropertyKind::Text: return u"中 text"_s;
        case PropertyKind::Color: return std::int64_t(clTeal);
        case PropertyKind::Cursor: return crHandPoint;
        default: return value.ToInt() + 3;
    }
}

}  // namespace

// All together, and every second one, since one may change another.
TEST_F(UsualProperties, ComeBackWithWhateverValueTheyHad) {
    for (const ClassInfo* const info : AllRegisteredClasses()) {
        if (!info->InheritsFrom(TComponent::Info()) || info->Name() == u"TLabel")  // which goes by its text
            continue;
        const QString text = u"object F: TForm\nobject X: %1\nend\nend\n"_s.arg(info->Name());
        const auto read = [](TCustomForm& into, const QString& from) -> TPersistent& {
            ReadComponent(from, into);
            return *into.FindComponent(u"X"_s);
        };
        for (const int left_out : {-1, 0, 1}) {
            const auto changed = MakeOwned<TForm>(), again = MakeOwned<TForm>();
            TPersistent& object = read(*changed, text);
            int number = 0;
            ForEachValue(object, [&](const QString&, const PropertyInfo& property, TPersistent& part) {
                if (number++ % 2 != left_out)
                    property.Set(part, AnotherValue(property, property.Get(part)));
            });
            EXPECT_EQ(ValuesOf(read(*again, WriteComponent(*changed))), ValuesOf(object))
                << qPrintable(WriteComponent(*changed));
        }
    }
}

TEST_F(UsualProperties, SurviveAStoredForm) {
    const HandlerTable handlers{{u"Entered"_s, TNotifyEvent([this](TPersistent&) { log.push_back("entered"); })}};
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
        end)"_s,
                  *form, handlers);
    const QString text = WriteComponent(*form);
    form = MakeOwned<TForm>();
    ReadComponent(text, *form, handlers);
    EXPECT_EQ(WriteComponent(*form), text);

    auto& bar = dynamic_cast<TqvScrollBar&>(*form->FindComponent(u"Bar"_s));
    EXPECT_EQ(bar.Width(), 50);
    EXPECT_EQ(bar.Cursor(), crHandPoint);
    EXPECT_EQ(bar.DragMode(), DragMode::Automatic);
    EXPECT_TRUE(bar.PopupMenu());
    EXPECT_TRUE(bar.UseRightToLeftReading() && !bar.Ctl3D()) << "the parent's";
    EXPECT_FALSE(bar.ShowHint()) << "its own, though that is what a new control has";
    EXPECT_EQ(dynamic_cast<TqvImageList&>(*form->FindComponent(u"Images"_s)).DrawingStyle, DrawingStyle::Selected);
    Show();
    form->SetActiveControl(nullptr);
    bar.SetFocus();
    EXPECT_THAT(log, ElementsAre("entered"));

    bar.Parent()->SetBiDiMode(BiDiMode::LeftToRight);
    EXPECT_FALSE(bar.UseRightToLeftReading());
}

TEST_F(UsualProperties, CanBeHiddenAndReplacedByTheClassThatTakesThem) {
    const ClassInfo info = DescribeContainer<TqvContainer>("TFramed", TqvContainer::Info());
    EXPECT_FALSE(info.FindProperty(u"Font.Height"_s));
    EXPECT_EQ(info.FindProperty(u"ParentColor"_s)->Default, Variant(false));
    const auto container = MakeOwned<TqvContainer>();
    EXPECT_EQ(info.FindProperty(u"StyleHot"_s)->Get(*container).ToObject(), &container->Style(ContainerState::Hot));
}

}  // namespace kwv

// Who takes which values from whom, and who hears of changes.
#include "library/foundation/look/look_and_feel.h"

#include "library/foundation/look/extended_style_painters.h"
#include "library/foundation/look/painters.h"
#include "platform/base/scope.h"
#include "platform/objects/class_info.h"
#include "platform/objects/object_text.h"
#include "platform/objects/released.h"
#include "platform/windows/form.h"

#include <gtest/gtest.h>

namespace kwv {

namespace {

using Kind = TqvLookAndFeelKind;
using Value = TqvLookAndFeelValue;

class LookAndFeel : public testing::Test {
protected:
    void SetUp() override { StartLookAndFeel(); }
    void TearDown() override { StopLookAndFeel(); }
};

struct Listener {
    explicit Listener(TqvLookAndFeel& look) {
        look.OnChanged = [this](TqvLookAndFeel&, TqvLookAndFeelValues values) { Changes.push_back(values); };
    }
    std::vector<TqvLookAndFeelValues> Changes;
};

class TFramed : public TComponent {
public:
    using TComponent::TComponent;
    static const ClassInfo& Info() {
        static const ClassInfo info =
            Describe<TFramed>("TFramed", TComponent::Info())
                .Object("LookAndFeel", [](TFramed& framed) -> TqvLookAndFeel& { return framed.Look; });
        return info;
    }
    const ClassInfo& Class() const override { return Info(); }
    TqvLookAndFeel Look{this};
};

}  // namespace

TEST_F(LookAndFeel, TakesWhatItHasNotAssignedFromTheRoot) {
    TqvLookAndFeel fresh, own;
    own.SetKind(Kind::UltraFlat);
    const Listener of_fresh(fresh), of_own(own);
    EXPECT_EQ(fresh.Kind(), Kind::UltraFlat);
    EXPECT_TRUE(fresh.NativeStyle());

    RootLookAndFeel()->SetKind(Kind::Standard);
    EXPECT_EQ(fresh.Kind(), Kind::Standard);
    EXPECT_EQ(own.Kind(), Kind::UltraFlat);
    EXPECT_EQ(of_fresh.Changes, std::vector<TqvLookAndFeelValues>{Value::Kind});
    EXPECT_TRUE(of_own.Changes.empty());

    own.ResetAssignedValues();
    EXPECT_EQ(own.Kind(), Kind::Standard);
    EXPECT_EQ(of_own.Changes.size(), 1u);
}

TEST_F(LookAndFeel, FollowsItsMasterUntilThatDies) {
    TqvLookAndFeel child;
    const Listener listener(child);
    {
        TqvLookAndFeel master;
        master.SetKind(Kind::Office11);
        child.SetMaster(&master);
        EXPECT_EQ(child.Kind(), Kind::Office11);
    }
    EXPECT_EQ(child.Kind(), Kind::UltraFlat);
    EXPECT_EQ(child.Master(), RootLookAndFeel());
    EXPECT_EQ(listener.Changes.size(), 2u);
}

TEST_F(LookAndFeel, PaintsWithTheAddedLookOfItsName) {
    const TqvCustomLookAndFeelPainter added;
    TqvLookAndFeel look;
    RootLookAndFeel()->SetSkinName(u"harbour"_s);
    RootLookAndFeel()->SetNativeStyle(false);
    const Listener listener(look);

    ExtendedStylePainterList().Register(u"Harbour"_s, added);
    EXPECT_EQ(&look.Painter(), &added);
    EXPECT_EQ(listener.Changes.size(), 1u);
    look.SetNativeStyle(true);
    EXPECT_NE(&look.Painter(), &added);
    look.SetNativeStyle(false);
    ExtendedStylePainterList().Unregister(u"Harbour"_s);
    EXPECT_EQ(&look.Painter(), &UltraFlatPainter());
}

TEST_F(LookAndFeel, RefusesAMasterThatFollowsIt) {
    TqvLookAndFeel first, second, third;
    second.SetMaster(&first);
    third.SetMaster(&second);
    first.SetMaster(&third);
    first.SetMaster(&first);
    RootLookAndFeel()->SetMaster(&first);
    EXPECT_EQ(first.Master(), RootLookAndFeel());
    EXPECT_EQ(RootLookAndFeel()->Master(), nullptr);
}

TEST_F(LookAndFeel, PaintsNativelyWhereThereIsAnEngineForIt) {
    TqvLookAndFeel look;
    look.SetKind(Kind::Flat);
    const Listener listener(look);
    EXPECT_EQ(&look.Painter(), &FlatPainter());

    auto engine = std::make_unique<RecordingStyle>();
    engine->Unknown = {StyleClass::Tab};
    SetVisualStyle(std::move(engine));
    EXPECT_EQ(&look.Painter(), &NativePainter());
    EXPECT_EQ(&look.PainterFor({StyleClass::Button, StyleClass::Tab}), &FlatPainter());
    EXPECT_EQ(listener.Changes, std::vector<TqvLookAndFeelValues>{Value::NativeStyle})
        << "the system's look is another one";
    look.SetNativeStyle(false);
    EXPECT_EQ(&look.Painter(), &FlatPainter());
    SetVisualStyle(nullptr);
    EXPECT_EQ(listener.Changes.size(), 3u) << "whatever was assigned, colours may be others now";
}

TEST_F(LookAndFeel, TheLastControllerTakesItsValuesAlong) {
    auto first = MakeOwned<TqvLookAndFeelController>(), second = MakeOwned<TqvLookAndFeelController>();
    first->SetKind(Kind::Standard);
    first.reset();
    EXPECT_EQ(second->Kind(), Kind::Standard);
    second.reset();
    EXPECT_EQ(RootLookAndFeel()->Kind(), Kind::UltraFlat);

    const KeepReleased inside_a_handler;
    auto form = MakeOwned<TForm>();
    Create<TqvLookAndFeelController>(form.get())->SetKind(Kind::Standard);
    form.reset();
    const auto next = MakeOwned<TqvLookAndFeelController>();
    EXPECT_EQ(next->Kind(), Kind::UltraFlat) << "the former form's memory is still there";
}

TEST_F(LookAndFeel, StoresOnlyWhatWasAssignedAndAlsoAnEmptyName) {
    const auto plain = MakeOwned<TFramed>(), named = MakeOwned<TFramed>(), read = MakeOwned<TFramed>();
    EXPECT_FALSE(WriteComponent(*plain).contains(u"LookAndFeel"));

    named->Look.SetKind(Kind::UltraFlat);
    named->Look.SetSkinName(QString());
    const QString text = WriteComponent(*named);
    EXPECT_TRUE(text.contains(u"LookAndFeel.Kind = lfUltraFlat")) << text.toStdString();
    ReadComponent(text, *read);
    EXPECT_EQ(read->Look.AssignedValues(), Value::Kind | Value::SkinName);
}

}  // namespace kwv

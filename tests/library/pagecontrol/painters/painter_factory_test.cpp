#include "library/foundation/look/extended_style_painters.h"
#include "library/foundation/look/painters.h"
#include "library/pagecontrol/painters/standard_tab_painter.h"
#include "tests/library/pagecontrol/tab_stage.h"

namespace kwv {
namespace {

class PlainPainter : public TqvPCStandardPainter {
public:
    using TqvPCStandardPainter::TqvPCStandardPainter;

protected:
    void DrawTabBody(TCanvas& canvas, const TqvTab& tab) const override {
        canvas.FillRect(tab.GetAdjustedRect(), tab.IsMain() ? clLime : clYellow);
    }
};

constexpr TqvPCPainterClass Plain = {
    .StyleID = 20,
    .StyleName = "Plain",
    .Create = MakePainter<PlainPainter>,
    .IsDefaultStyleFor = [](const TqvLookAndFeel& look) { return look.Kind() == TqvLookAndFeelKind::Flat; }};

using PainterFactory = TabControlStage;

TEST_F(PainterFactory, GivesEachLookItsStyleAndALaterOneWins) {
    using enum TqvLookAndFeelKind;
    const auto style_for = [&](TqvLookAndFeelKind kind) {
        control->LookAndFeel().SetKind(kind);
        return control->TabPainter().PainterClass().StyleID;
    };
    control->SetStyle(0);
    EXPECT_EQ(style_for(Flat), 7);
    EXPECT_EQ(style_for(Standard), 1);
    EXPECT_EQ(style_for(UltraFlat), 6);
    EXPECT_EQ(style_for(TqvLookAndFeelKind::Office11), 8);
    ExtendedStylePainterList().Register(u"Added"_s, Office11Painter());
    control->LookAndFeel().SetSkinName(u"Added"_s);
    EXPECT_EQ(control->TabPainter().PainterClass().StyleID, 1) << "nobody claims a look of the application";
    ExtendedStylePainterList().Unregister(u"Added"_s);

    RegisterPCPainterClass(Plain);
    RegisterPCPainterClass(Plain);
    EXPECT_EQ(GetPCPaintersFactory()->PainterClasses().size(), 10u);
    EXPECT_EQ(style_for(Flat), 20);
    Fill(2);
    Show();
    EXPECT_EQ(PixelOf(control->Picture(), 51, 1), clLime);
    EXPECT_EQ(PixelOf(control->Picture(), 52, 1), clYellow);
    UnregisterPCPainterClass(Plain);
}

TEST_F(PainterFactory, LivesAsLongAsItHasStyles) {
    UnregisterBuiltInTabStyles();
    EXPECT_EQ(GetPCPaintersFactory(), nullptr);
    RegisterPCPainterClass(Plain);
    EXPECT_EQ(GetPCPaintersFactory()->FindStyleIDForLookAndFeel(control->LookAndFeel()), -1);
    EXPECT_EQ(GetPCPaintersFactory()->GetDefaultStyleID(control->LookAndFeel()), 20);
    UnregisterPCPainterClass(Plain);

    const TqvPCPaintersFactory empty;
    EXPECT_EQ(ErrorOf([&] { empty.GetDefaultStyleID(control->LookAndFeel()); }),
              "TqvPCPaintersFactory.GetDefaultStyleID: There are no styles registered");
    EXPECT_EQ(ErrorOf([&] { empty.GetPainterInstance(nullptr, *control); }),
              "TqvPCPaintersFactory.GetPainterInstance: PCPainterClass is nil");
}

}  // namespace
}  // namespace kwv

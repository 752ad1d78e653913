// What stands on a form without doing anything: labels, lines, panels.
#include "platform/controls/bevel.h"
#include "platform/controls/label.h"
#include "platform/controls/panel.h"
#include "tests/platform/controls/control_test.h"
#include "tests/support/picture.h"

namespace kwv {

using ::testing::ElementsAre;

namespace {

class StandingTest : public ControlTest {};

}  // namespace

TEST_F(StandingTest, LabelsFitTheirText) {
    auto* const label = Put<TLabel>(10, 10, 1, 1);
    const auto size = [&] { return TSize{label->Width(), label->Height()}; };
    label->SetCaption(u"&Rows\r\nand more"_s);
    EXPECT_EQ(size(), (TSize{40, 20}));
    label->SetAlignment(Alignment::Right);
    label->SetCaption(u"Rows"_s);
    EXPECT_EQ(label->BoundsRect(), (TRect{30, 10, 50, 20})) << "its right edge stays";
    label->SetConstraints({.MinWidth = 30});
    EXPECT_EQ(label->BoundsRect(), (TRect{30, 10, 60, 20}));
    label->SetCaption(u"Row"_s);
    EXPECT_EQ(label->Left(), 30) << "it can't become narrower";
    label->SetConstraints({});

    auto* const next = Create<TLabel>(form.get());
    next->SetParent(form.get());
    for (TLabel* const one : {label, next}) {
        one->SetLeft(200);
        one->SetAlign(Align::Left);
    }
    label->SetCaption(u"R"_s);
    EXPECT_LT(label->Left(), next->Left()) << "they keep their order";
    label->SetAlign(Align::None);
    label->SetCaption({});
    EXPECT_EQ(size(), (TSize{0, 10}));
    label->SetAlignment(Alignment::Left);
    label->SetWidth(30);
    label->SetWordWrap(true);
    label->SetCaption(u"one two three"_s);
    EXPECT_EQ(size(), (TSize{30, 30}));
    label->SetWidth(45);
    EXPECT_EQ(size(), (TSize{45, 20})) << "as high as it is wrapped now";
    for (const Align edge : {Align::Top, Align::Bottom}) {
        label->SetAlign(edge);
        form->SetClientSize(30, 100);
        EXPECT_EQ(label->BoundsRect(), (edge == Align::Top ? TRect{0, 0, 30, 30} : TRect{0, 70, 30, 100}));
        form->SetClientSize(45, 100);
        EXPECT_EQ(size(), (TSize{45, 20}));
    }
    label->SetAlign(Align::None);
    label->SetAnchors(Anchor::Left | Anchor::Top | Anchor::Right);
    for (const TSize client : {TSize{30, 100}, TSize{30, 90}}) {
        form->SetClientSize(client.Width, client.Height);
        EXPECT_EQ(size(), (TSize{30, 30})) << client.Height;
    }
    label->SetAutoSize(false);
    label->SetBounds(0, 0, 7, 7);
    label->SetCaption(u"other"_s);
    EXPECT_EQ(size(), (TSize{7, 7}));
}

TEST_F(StandingTest, Looks) {
    auto* const panel = Put<TPanel>(1, 1, 26, 19);
    Put<TLabel>(2, 2, 0, 0, panel)->SetCaption(u"ab"_s);
    auto* const disabled = Put<TLabel>(14, 2, 0, 0, panel);
    disabled->SetCaption(u"c"_s);
    disabled->SetEnabled(false);
    Put<TBevel>(2, 13, 21, 4, panel);
    form->SetBounds(60, 80, 28, 21);
    form->Show();
    EXPECT_EQ(Letters(form->Picture()), R"(
FFFFFFFFFFFFFFFFFFFFFFFFFFFF
FHHHHHHHHHHHHHHHHHHHHHHHHHSF
FHFFFFFFFFFFFFFFFFFFFFFFFFSF
FHFFFFFFFFFFFFFFFFFFFFFFFFSF
FHFKKKKFKKKKFFFSSSSFFFFFFFSF
FHFKKKKFKKKKFFFSSSSHFFFFFFSF
FHFKKKKFKKKKFFFSSSSHFFFFFFSF
FHFKKKKFKKKKFFFSSSSHFFFFFFSF
FHFKKKKFKKKKFFFSSSSHFFFFFFSF
FHFKKKKFKKKKFFFSSSSHFFFFFFSF
FHFKKKKFKKKKFFFSSSSHFFFFFFSF
FHFFFFFFFFFFFFFFHHHHFFFFFFSF
FHFFFFFFFFFFFFFFFFFFFFFFFFSF
FHFFFFFFFFFFFFFFFFFFFFFFFFSF
FHFSSSSSSSSSSSSSSSSSSSSSFFSF
FHFHHHHHHHHHHHHHHHHHHHHHFFSF
FHFFFFFFFFFFFFFFFFFFFFFFFFSF
FHFFFFFFFFFFFFFFFFFFFFFFFFSF
FHFFFFFFFFFFFFFFFFFFFFFFFFSF
FSSSSSSSSSSSSSSSSSSSSSSSSSSF
FFFFFFFFFFFFFFFFFFFFFFFFFFFF
)");
}

TEST_F(StandingTest, AlignedInsideTheBevel) {
    auto* const panel = Put<TPanel>(0, 0, 100, 40);
    auto* const inner = Create<TPanel>(form.get());
    inner->SetParent(panel);
    inner->SetWidth(30);
    inner->SetAlign(Align::Right);
    EXPECT_EQ(inner->BoundsRect(), (TRect{69, 1, 99, 39}));
    panel->SetBevelOuter(PanelBevel::None);
    EXPECT_EQ(inner->BoundsRect(), (TRect{70, 0, 100, 40}));
}

TEST_F(StandingTest, TheParentPassesTheMouseOn) {
    auto* const label = Put<TLabel>(10, 10, 0, 0);
    label->SetCaption(u"label"_s);
    label->OnClick = [&](TPersistent&) { log.push_back("click"); };
    Show();
    hand.Click(*label, 5, 5);
    EXPECT_THAT(TakeLog(), ElementsAre("click"));
}

}  // namespace kwv

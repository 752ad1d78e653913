// Where the parts of the filter builder stand, and what is painted there.
#include "library/foundation/drawing/color_mixing.h"
#include "library/foundation/look/extended_style_painters.h"
#include "tests/library/filtercontrol/builder_test.h"

namespace kwv {
namespace {

class BuilderLook : public BuilderTest {
protected:
    // From the left edge of the client bounds.
    std::pair<int, int> Span(const TRect& rect) const {
        const int left = builder->GetClientBounds().Left;
        return {rect.Left - left, rect.Right - left};
    }
    // How many pixels of the rectangle have the colour.
    int Count(const TRect& rect, TColor color) const {
        const QImage picture = builder->Picture();
        int count = 0;
        for (int y = rect.Top; y < rect.Bottom; ++y)
            for (int x = rect.Left; x < rect.Right; ++x)
                count += PixelOf(picture, x, y) == ColorToRGB(color);
        return count;
    }
    // For each row a letter: whether a dotted line runs at x through all of it, its upper half or none of it.
    std::string LineAt(int x) const {
        std::string letters;
        for (int row = 1; row < std::ssize(builder->Rows()); ++row) {
            const TRect line = builder->ViewInfo().LineRect(row);
            const int left = line.Left + x, middle = line.Top + line.Height() / 2;
            const bool above = Count({left, line.Top, left + 1, line.Top + 2}, cl3DDkShadow) == 1;
            const bool below = Count({left, middle + 2, left + 1, middle + 4}, cl3DDkShadow) == 1;
            letters += above && below ? '|' : above ? '\'' : ' ';
        }
        return letters;
    }
};

TEST_F(BuilderLook, PartsFollowEachOther) {
    Keys("Ins");
    const int h = builder->ViewInfo().RowHeight();
    EXPECT_EQ(h, 18);
    EXPECT_EQ(Span(RectOf(0, Part::Button)), std::pair(4, 44));
    EXPECT_EQ(Span(RectOf(0, Part::GroupOperator)), std::pair(52, 69));
    EXPECT_EQ(builder->Root().Caption.Rect.Left, 77);
    EXPECT_EQ(Span(RectOf(1, Part::Button)), std::pair(h + 4, h + 19));
    EXPECT_EQ(Span(RectOf(1, Part::Item)), std::pair(h + 27, h + 64));
    EXPECT_EQ(Span(RectOf(1, Part::Operator)), std::pair(h + 72, h + 94));
    EXPECT_EQ(Span(RectOf(1, Part::Value, 0)).first, h + 102);
    EXPECT_EQ(Span(RectOf(1, Part::AddCondition)).first, h + 4);
    EXPECT_EQ(LineAt(11), "'");
}

TEST_F(BuilderLook, TheWordBetweenTwoValuesHasTheRoomThatItsFontNeeds) {
    table->AddCondition(Price, Kind::Between, Variant::Array{1, 2}, u"1;2"_s);
    Relink();
    TFont large = BoxFont(20);
    large.Color = clMaroon;
    builder->SetFontCondition(large);
    Settle();
    const TRect line = builder->ViewInfo().LineRect(1);
    const int left = RectOf(1, Part::Value, 0).Right, right = RectOf(1, Part::Value, 1).Left;
    EXPECT_EQ(Count({left, line.Top, right, line.Bottom}, clMaroon), 3 * 8 * 14) << "and";
}

TEST_F(BuilderLook, LinesLeadFromEachGroupToItsRows) {
    TqvFilterCriteriaItemList& group = table->Filter().Root().AddGroup(TqvFilterGroupOperator::Or);
    for (TqvFilterCriteriaItemList* const holder : {&group, &group, &table->Filter().Root()})
        table->AddCondition(Price, Kind::Less, 1, u"1"_s, holder);
    Relink();
    EXPECT_EQ(LineAt(11), "|||'");
    EXPECT_EQ(LineAt(11 + 18).substr(1, 2), "|'");
    builder->SetShowLevelLines(false);
    EXPECT_EQ(LineAt(11), "    ");
}

TEST_F(BuilderLook, AnAddedPainterChoosesTheBackground) {
    struct SeaPainter : TqvCustomLookAndFeelPainter {
        TColor Color(PainterColor which) const override {
            return which == PainterColor::Content ? clAqua : TqvCustomLookAndFeelPainter::Color(which);
        }
    };
    const SeaPainter sea;
    ExtendedStylePainterList().Register(u"Sea"_s, sea);
    builder->LookAndFeel().SetSkinName(u"Sea"_s);
    Settle();
    EXPECT_EQ(PixelOf(builder->Picture(), 400, 200), clAqua);
    ExtendedStylePainterList().Unregister(u"Sea"_s);
    Settle();
    EXPECT_EQ(PixelOf(builder->Picture(), 400, 200), ColorToRGB(builder->Color()));
}

TEST_F(BuilderLook, EachPartHasItsColourUnlessItIsDisabled) {
    Keys("Ins");
    const std::pair<TRect, TColor> parts[] = {{RectOf(0, Part::GroupOperator), clRed},
                                              {RectOf(1, Part::Item), clGreen},
                                              {RectOf(1, Part::Operator), clMaroon},
                                              {RectOf(1, Part::Value, 0), clBlue}};
    for (const auto& [rect, color] : parts)
        EXPECT_GT(Count(rect, color), 0) << color;
    builder->SetColor(Rgb(45, 45, 45));
    for (const auto& [rect, color] : parts)
        EXPECT_GT(Count(rect, BlendColorsPercent(color, clWhite, 50)), 0) << "on a dark ground " << color;
    builder->SetColor(clBtnFace);
    builder->SetEnabled(false);
    for (const auto& [rect, color] : parts) {
        EXPECT_EQ(Count(rect, color), 0) << color;
        EXPECT_GT(Count(rect, clBtnShadow), 0) << color;
    }
}

TEST_F(BuilderLook, AValueLooksLikeAnEditorBelowThePointerAndDoesNotJumpWhenItBecomesOne) {
    table->AddCondition(Country, Kind::Equal, u"ab", u"ab"_s);
    Relink();
    const TRect plain = RectOf(1, Part::Value, 0);
    hand.Move(*builder, plain.Left + 2, plain.Top + 2);
    const TRect wide = RectOf(1, Part::Value, 0);
    EXPECT_EQ(wide.Width(), 60);
    const QImage before = PartOf(builder->Picture(), wide);
    hand.Move(*builder, 400, 200);
    EXPECT_EQ(RectOf(1, Part::Value, 0), plain);

    Keys("Down Right Right Return End");
    ASSERT_TRUE(builder->ValueEdit());
    const TRect letters{0, 0, 10, wide.Height()};  // without the caret
    const ColorLetters colors = {{clBlue, 'B'}, {ColorToRGB(clWindow), '.'}};
    EXPECT_EQ(Letters(PartOf(PartOf(builder->Picture(), wide), letters), colors),
              Letters(PartOf(before, letters), colors));
    EXPECT_GT(Count(wide, clBlue), 0);
}

}  // namespace
}  // namespace kwv

// Where the look of a container comes from: its own styles, a chain of controllers, defaults.
#include "library/foundation/containers/container_style.h"

#include "library/foundation/containers/style_controller.h"
#include "platform/base/scope.h"
#include "platform/objects/class_info.h"
#include "platform/objects/object_text.h"
#include "platform/windows/desk.h"

#include <gtest/gtest.h>

namespace kwv {

namespace {

using Border = TqvContainerBorderStyle;
using enum ContainerState;

// A control that is dressed, as far as its styles see it.
class TDressed : public TComponent, public IqvStyledControl {
public:
    using TComponent::TComponent;
    static const ClassInfo& Info() {
        static const ClassInfo info =
            Describe<TDressed>("TDressed", TComponent::Info())
                .Object("Style", [](TDressed& one) -> auto& { return one.Style(); })
                .Object("StyleFocused", [](TDressed& one) -> auto& { return one.Style(Focused); })
                .Object("StyleDisabled", [](TDressed& one) -> auto& { return one.Style(Disabled); })
                .Object("StyleHot", [](TDressed& one) -> auto& { return one.Style(Hot); });
        return info;
    }
    const ClassInfo& Class() const override { return Info(); }
    TqvContainerStyle& Style(ContainerState state = Normal) const { return (*styles_)[state]; }

    bool IsTransparent = false, ParentColor = false, ParentFont = false, Inplace = false;
    int Changes = 0;

    bool DefaultParentColor() const override { return IsTransparent; }
    std::optional<TColor> ColorFromParent() const override {
        return ParentColor ? std::optional(clYellow) : std::nullopt;
    }
    bool HasFontFromParent() const override { return ParentFont; }
    bool IsInplace() const override { return Inplace; }
    void FollowParent(bool color, bool font) override {
        ParentColor = color;
        ParentFont = font;
    }
    bool IsStylePropertyPublished(const QString& name, bool of_state_style) const override {
        return !of_state_style || Style().IsStateStylePropertyPublished(name);
    }

protected:
    void Initialize() override {
        TComponent::Initialize();
        styles_ = std::make_unique<TqvContainerStyles>(this, StyleOf<TqvContainerStyle>::Create);
        styles_->SetOnChanged([this](TPersistent&) { ++Changes; });
    }

private:
    std::unique_ptr<TqvContainerStyles> styles_;
};

class ContainerStyles : public testing::Test {
protected:
    Owned<TDressed> dressed = MakeOwned<TDressed>();
    TqvContainerStyle& normal = dressed->Style();
};

TFont FontOfHeight(int height) {
    TFont font;
    font.Height = height;
    return font;
}

}  // namespace

// --- Defaults

TEST_F(ContainerStyles, BordersStandOutWhereTheMouseOrTheFocusIs) {
    const struct {
        Border OfNormal;
        bool HotTrack;
        ContainerState State;
        Border Expected;
        // clang-format off
    } Cases[] = {
        {Border::Single, true, Focused, Border::Thick},      {Border::Single, false, Focused, Border::Single},
        {Border::Single, true, Hot, Border::Thick},          {Border::Single, true, Disabled, Border::Single},
        {Border::None, true, Hot, Border::Flat},             {Border::Flat, true, Focused, Border::ThreeD},
        {Border::UltraFlat, true, Focused, Border::UltraFlat},
    };
    // clang-format on
    for (const auto& one : Cases) {
        normal.SetBorderStyle(one.OfNormal);
        normal.SetHotTrack(one.HotTrack);
        EXPECT_EQ(dressed->Style(one.State).BorderStyle(), one.Expected) << int(one.OfNormal) << int(one.State);
    }
    normal.SetAssignedValues(0);
    normal.LookAndFeel().SetKind(TqvLookAndFeelKind::Standard);
    EXPECT_EQ(normal.BorderStyle(), Border::ThreeD);
}

TEST_F(ContainerStyles, WhatIsDisabledIsGreyUnlessToldOtherwise) {
    const TqvContainerStyle& disabled = dressed->Style(Disabled);
    normal.SetColor(clAqua);
    normal.SetBorderColor(clRed);
    normal.SetTextColor(clRed);
    EXPECT_EQ(disabled.BorderColor(), clBtnShadow);
    EXPECT_EQ(disabled.TextColor(), clBtnShadow);
    EXPECT_EQ(disabled.Color(), clBtnFace);
    EXPECT_EQ(dressed->Style(Hot).BorderColor(), clRed);
    EXPECT_EQ(dressed->Style(Hot).Color(), clAqua);

    dressed->IsTransparent = true;
    EXPECT_EQ(disabled.Color(), clAqua);
    dressed->Style(Disabled).SetTextColor(clBlue);
    EXPECT_EQ(disabled.DisplayFont().Color, clBlue);
}

TEST_F(ContainerStyles, ADescendantHasDefaultsOfItsOwn) {
    class TPale : public TqvContainerStyle {
    public:
        using TqvContainerStyle::TqvContainerStyle;
        int Resets = 0;

    protected:
        TColor GetDefaultColor() const override { return State() == Focused ? clWhite : clSilver; }
        TqvBorders GetDefaultEdges() const override { return Sides::Left; }
        void ResetToDefaults() override {
            ++Resets;
            TqvContainerStyle::ResetToDefaults();
        }
    };
    const TqvContainerStyles styles(nullptr, StyleOf<TPale>::Create);
    EXPECT_EQ(styles[Normal].Color(), clSilver);
    EXPECT_EQ(styles[Focused].Color(), clWhite);
    EXPECT_EQ(styles[Hot].Edges(), TqvBorders(Sides::Left));
    styles[Focused].SetColor(clRed);
    EXPECT_EQ(styles[Focused].Color(), clRed);
    styles[Focused].RestoreDefaults();
    EXPECT_EQ(styles[Focused].Color(), clWhite);
    EXPECT_EQ(static_cast<TPale&>(styles[Focused]).Resets, 1);
}

TEST_F(ContainerStyles, TheParentsColorIsShownUntilOneIsAssigned) {
    dressed->IsTransparent = dressed->ParentColor = true;
    EXPECT_EQ(normal.Color(), clYellow);
    EXPECT_EQ(dressed->Style(Hot).Color(), clYellow);
    EXPECT_EQ(normal.GetEffectiveColor(), clYellow);
    dressed->Inplace = true;
    EXPECT_EQ(normal.GetEffectiveColor(), clBtnFace);
    normal.SetColor(clRed);
    EXPECT_EQ(normal.GetEffectiveColor(), clRed);

    const TqvContainerStyle of_popup(nullptr, false, nullptr, Normal);
    EXPECT_EQ(of_popup.Color(), clBtnFace);
}

// --- Assigned values

TEST_F(ContainerStyles, WhatIsTheSameInAllStatesBelongsToTheNormalStyle) {
    TqvContainerStyle& hot = dressed->Style(Hot);
    hot.SetEdges(Sides::Top);
    hot.SetFont(FontOfHeight(-20));
    EXPECT_EQ(normal.Edges(), Sides::Top);
    EXPECT_EQ(dressed->Style(Disabled).Font().Height, -20);
    EXPECT_EQ(normal.AssignedValues(), ValueBit(csvEdges) | ValueBit(csvFont));
    hot.SetAssignedValues(~0u);
    EXPECT_EQ(hot.AssignedValues(), ValueBit(csvBorderColor) | ValueBit(csvBorderStyle) | ValueBit(csvColor) |
                                        ValueBit(csvTextColor) | ValueBit(csvTextStyle));
}

TEST_F(ContainerStyles, TellOfEachChangeOnce) {
    normal.SetBorderColor(normal.BorderColor());
    EXPECT_EQ(dressed->Changes, 1) << "now it is assigned";
    normal.SetBorderColor(normal.BorderColor());
    EXPECT_EQ(dressed->Changes, 1);
    {
        const Updating update(normal);
        normal.SetShadow(true);
        normal.SetFont(FontOfHeight(-20));
    }
    EXPECT_EQ(dressed->Changes, 2);
    normal.LookAndFeel().SetKind(TqvLookAndFeelKind::Flat);
    EXPECT_EQ(dressed->Changes, 3);

    normal.RestoreDefaults();
    EXPECT_EQ(dressed->Changes, 4);
    EXPECT_EQ(normal.AssignedValues(), 0u);
    EXPECT_EQ(normal.Font(), TFont());
    EXPECT_TRUE(dressed->ParentFont);
}

TEST_F(ContainerStyles, EachValueCanBeAskedForByNumberAndName) {
    for (int value = 0; value < normal.StyleValueCount(); ++value) {
        EXPECT_FALSE(normal.IsStyleValueAssigned(value));
        normal.SetAssignedValues(ValueBit(value));
        EXPECT_TRUE(normal.IsStyleValueAssigned(value));
        EXPECT_EQ(normal.FindStyleValue(normal.StyleValueName(value).toUpper()), value);
    }
    EXPECT_EQ(normal.StyleValueCount(), 10);
    EXPECT_EQ(normal.StyleValueName(10), QString());
    EXPECT_EQ(normal.FindStyleValue(u"Caption"_s), std::nullopt);
}

TEST_F(ContainerStyles, CopiesLookLikeTheirOriginal) {
    const auto original = MakeOwned<TDressed>();
    original->Style().SetBorderStyle(Border::Single);
    original->Style().SetTextColor(clRed);
    original->Style().TakeFontFromControl(FontOfHeight(-20));
    normal.SetShadow(true);
    dressed->Changes = 0;
    normal.Assign(original->Style());
    EXPECT_EQ(dressed->Changes, 1);
    EXPECT_EQ(normal.AssignedValues(), ValueBit(csvBorderStyle) | ValueBit(csvTextColor));
    EXPECT_EQ(normal.BorderStyle(), Border::Single);
    EXPECT_EQ(normal.DisplayFont().Color, clRed);
    EXPECT_EQ(normal.Font().Height, -20);
    EXPECT_FALSE(normal.Shadow());
}

TEST_F(ContainerStyles, ThoseOfCellsHoldWhatTheyAreGivenAndAreSilent) {
    TqvContainerStyle cell(dressed.get(), true, nullptr, Normal);
    cell.OnChanged = [](TPersistent&) { ADD_FAILURE(); };
    normal.SetBorderStyle(Border::Single);
    normal.SetEdges(Sides::Top);
    dressed->ParentColor = true;
    cell.Assign(normal);
    EXPECT_EQ(cell.Color(), clYellow);
    cell.SetColor(clRed);
    cell.SetTextColor(clBlue);
    TFont bold;
    bold.Style.Bold = true;
    cell.SetFont(bold);
    EXPECT_EQ(cell.Color(), clRed);
    EXPECT_EQ(cell.DisplayFont().Color, clBlue);
    EXPECT_TRUE(cell.DisplayFont().Style.Bold);
    EXPECT_EQ(cell.BorderStyle(), Border::Single);
    EXPECT_EQ(cell.BorderColor(), clDefault);
    EXPECT_EQ(cell.Edges(), TqvBorders());
    EXPECT_EQ(cell.AssignedValues(), 0x3FFu);
}

// --- Controllers

TEST_F(ContainerStyles, AControllerLendsWhatItTakesFromAnother) {
    const auto first = MakeOwned<TqvStyleController>();
    auto second = MakeOwned<TqvStyleController>();
    first->Style(Normal).SetStyleController(second.get());
    dressed->Style(Focused).SetStyleController(first.get());
    EXPECT_EQ(normal.StyleController(), first.get());

    dressed->Changes = 0;
    second->Style(Focused).SetColor(clRed);
    EXPECT_EQ(dressed->Changes, 1);
    EXPECT_EQ(dressed->Style(Focused).Color(), clRed);
    EXPECT_EQ(normal.Color(), clWindow);
    second->Style(Normal).SetFont(FontOfHeight(-20));
    second->Style(Normal).LookAndFeel().SetKind(TqvLookAndFeelKind::Flat);
    EXPECT_EQ(normal.Font().Height, -20);
    EXPECT_EQ(normal.BorderStyle(), Border::Flat);
    first->Style(Focused).SetColor(clBlue);
    EXPECT_EQ(dressed->Style(Focused).Color(), clBlue) << "the nearer one goes first";

    second->Style(Normal).SetStyleController(first.get());
    second->Style(Normal).SetStyleController(second.get());
    EXPECT_EQ(second->Style(Normal).StyleController(), nullptr) << "a circle";

    dressed->Changes = 0;
    second.reset();
    EXPECT_GE(dressed->Changes, 1);
    EXPECT_EQ(first->Style(Normal).StyleController(), nullptr);
    EXPECT_EQ(normal.Font(), TFont());
    EXPECT_EQ(normal.BorderStyle(), Border::UltraFlat);
    EXPECT_EQ(dressed->Style(Focused).Color(), clBlue);
}

TEST_F(ContainerStyles, WithoutAControllerOfTheirOwnTheyFollowTheDefaultOne) {
    auto fallback = MakeOwned<TqvStyleController>(), own = MakeOwned<TqvStyleController>();
    fallback->Style(Normal).SetStyleController(own.get());
    SetDefaultStyleController(fallback.get());
    fallback->Style(Normal).SetColor(clRed);
    EXPECT_EQ(fallback->Style(Normal).StyleController(), nullptr) << "it ends each chain";

    const auto later = MakeOwned<TDressed>();
    EXPECT_EQ(later->Style().Color(), clRed);
    EXPECT_EQ(later->Style().StyleController(), nullptr);
    own->Style(Normal).SetColor(clBlue);
    later->Style().SetStyleController(own.get());
    EXPECT_EQ(later->Style().Color(), clBlue);
    own.reset();
    EXPECT_EQ(later->Style().Color(), clRed);

    later->Changes = 0;
    fallback.reset();
    EXPECT_EQ(later->Changes, 1);
    EXPECT_EQ(later->Style().Color(), clWindow);
    EXPECT_EQ(DefaultStyleController(), nullptr);
}

TEST_F(ContainerStyles, AnyHandlerMayEndItsSender) {
    auto shared = MakeOwned<TqvStyleController>();
    normal.SetStyleController(shared.get());
    normal.OnChanged = [this](TPersistent&) { dressed.reset(); };
    shared->Style(Normal).SetShadow(true);
    EXPECT_FALSE(dressed);

    shared->OnStyleChanged = [&](TPersistent&) { shared.reset(); };
    shared->Style(Normal).SetShadow(false);
    EXPECT_FALSE(shared);
}

// --- Descendants with more values

namespace {

constexpr TqvContainerStyleValue csvRadius = 10, csvGlow = 11;

class TRoundStyle : public TqvContainerStyle {
public:
    using TqvContainerStyle::TqvContainerStyle;

    int Radius() const { return Get(csvRadius, &TRoundStyle::radius_, 4); }
    void SetRadius(int value) { Set(csvRadius, &TRoundStyle::radius_, value); }
    TColor Glow() const { return Get(csvGlow, &TRoundStyle::glow_, clNone); }
    void SetGlow(TColor value) { Set(csvGlow, &TRoundStyle::glow_, value); }

    int StyleValueCount() const override { return 12; }
    TqvContainerStyleValues StateStyleUnpublishedValues() const override {
        return TqvContainerStyle::StateStyleUnpublishedValues() | ValueBit(csvRadius);
    }

private:
    int radius_ = 0;
    TColor glow_ = clNone;
};

class TRoundController : public TqvStyleController {
public:
    using TqvStyleController::TqvStyleController;
    TRoundStyle& Style(ContainerState state) const {
        return static_cast<TRoundStyle&>(TqvStyleController::Style(state));
    }

protected:
    TqvContainerStyleClass GetStyleClass() const override { return StyleOf<TRoundStyle>::Create; }
};

}  // namespace

TEST(ContainerStyleDescendants, FindTheirValuesAsTheOthersAreFound) {
    const auto one = MakeOwned<TRoundController>(), lender = MakeOwned<TRoundController>();
    const auto plain = MakeOwned<TqvStyleController>();
    one->Style(Hot).SetRadius(7);
    EXPECT_EQ(one->Style(Normal).AssignedValues(), ValueBit(csvRadius));
    EXPECT_EQ(one->Style(Focused).Radius(), 7);

    one->Style(Normal).SetGlow(clRed);
    EXPECT_EQ(one->Style(Hot).Glow(), clRed);
    lender->Style(Hot).SetGlow(clBlue);
    one->Style(Normal).SetStyleController(lender.get());
    EXPECT_EQ(one->Style(Hot).Glow(), clBlue);

    plain->Style(Hot).SetAssignedValues(~0u);
    one->Style(Normal).SetStyleController(plain.get());
    EXPECT_EQ(one->Style(Hot).Glow(), clRed) << "a plain style has none to lend";
}

// --- Stored forms

namespace {

class TDressedForm : public TComponent {
public:
    using TComponent::TComponent;
    static const ClassInfo& Info() {
        static const ClassInfo info = Describe<TDressedForm>("TDressedForm", TComponent::Info());
        return info;
    }
    const ClassInfo& Class() const override { return Info(); }
    template <class T>
    T& The(const char* name) const {
        return dynamic_cast<T&>(*FindComponent(QLatin1String(name)));
    }
};

class StoredContainerStyles : public testing::Test {
protected:
    void SetUp() override {
        RegisterClass(TDressed::Info());
        RegisterClass(TqvStyleController::Info());
    }
    void TearDown() override {
        UnregisterClass(TqvStyleController::Info());
        UnregisterClass(TDressed::Info());
    }
    Owned<TDressedForm> form = MakeOwned<TDressedForm>(), read = MakeOwned<TDressedForm>();
};

}  // namespace

TEST_F(StoredContainerStyles, ComeBackAsTheyWere) {
    auto* const shared = Create<TqvStyleController>(form.get());
    shared->SetName(u"Shared"_s);
    shared->Style(Hot).SetBorderStyle(Border::ThreeD);
    auto* const edit = Create<TDressed>(form.get());
    edit->SetName(u"Edit"_s);
    edit->Style().SetStyleController(shared);
    edit->Style().SetEdges(Sides::Left | Sides::Bottom);
    edit->Style().SetShadow(false);
    edit->Style().SetTextStyle({});
    edit->Style().SetFont(TFont());
    edit->Style().LookAndFeel().SetKind(TqvLookAndFeelKind::Flat);
    edit->Style(Focused).SetColor(clYellow);
    edit->Style(Disabled).SetTextStyle({.Italic = true});

    const QString text = WriteComponent(*form);
    ReadComponent(text, *read);
    EXPECT_EQ(WriteComponent(*read), text);
    for (const char* const entry : {"Style.Edges = [bLeft, bBottom]", "StyleHot.BorderStyle = cbs3D",
                                    "Style.StyleController = Shared", "Style.IsFontAssigned = True"})
        EXPECT_TRUE(text.contains(QLatin1String(entry))) << entry << " isn't in " << text.toStdString();

    const TDressed& copy = read->The<TDressed>("Edit");
    for (const ContainerState state : {Normal, Focused, Disabled, Hot})
        EXPECT_EQ(copy.Style(state).AssignedValues(), edit->Style(state).AssignedValues());
    EXPECT_EQ(copy.Style().StyleController(), &read->The<TqvStyleController>("Shared"));
    EXPECT_EQ(copy.Style(Focused).Color(), clYellow);
    EXPECT_TRUE(copy.Style(Disabled).TextStyle().Italic);
}

TEST_F(StoredContainerStyles, SayWhetherTheFontIsAssigned) {
    ReadComponent(uR"(
object Form: TDressedForm
  object Edit: TDressed
    Style.Font.Height = -20
    Style.IsFontAssigned = False
  end
  object List: TDressed
    Style.IsFontAssigned = True
  end
end
)"_s,
                  *form);
    EXPECT_EQ(form->The<TDressed>("Edit").Style().Font(), TFont());
    EXPECT_FALSE(form->The<TDressed>("Edit").Style().IsAssignedHere(csvFont));
    EXPECT_TRUE(form->The<TDressed>("List").Style().IsAssignedHere(csvFont));

    // An inherited form says it, and stores the font, also when that equals the one which its ancestor only follows.
    ReadComponent(WriteComponent(*form), *read);
    read->The<TDressed>("Edit").Style().SetFont(TFont());
    const QString differences = WriteComponent(*read, form.get());
    EXPECT_TRUE(differences.contains(u"Style.Font.Height = ")) << differences.toStdString();
    EXPECT_TRUE(differences.contains(u"Style.IsFontAssigned = True"));
}

TEST_F(StoredContainerStyles, FontsOfControllersKeepTheirSizeOnTheScreen) {
    const InScope screen(Desk::Get().Metrics.PixelsPerInch, 120);
    const QString text = uR"(
object Form: TDressedForm
  object Shared: TqvStyleController
    Style.Font.Height = -12
    StyleFocused.Font.Height = -12
    PixelsPerInch = 96
  end
  object Edit: TDressed
    Style.StyleController = Shared
  end
end
)"_s;
    ReadComponent(text, *form);
    EXPECT_EQ(form->The<TDressed>("Edit").Style().Font().Height, -15);
    EXPECT_EQ(form->The<TqvStyleController>("Shared").ScaleToScreen(96), 120);
    ReadComponent(WriteComponent(*form), *read);
    EXPECT_EQ(read->The<TDressed>("Edit").Style().Font().Height, -15) << "it was stored as it is here";

    const auto inherited = MakeOwned<TDressedForm>();
    ReadComponent(text + uR"(
inherited Form: TDressedForm
  inherited Shared: TqvStyleController
    Style.Color = clRed
  end
end
)"_s,
                  *inherited);
    EXPECT_EQ(inherited->The<TDressed>("Edit").Style().Font().Height, -15);
}

}  // namespace kwv

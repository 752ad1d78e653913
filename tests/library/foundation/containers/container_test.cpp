// The frame around an inner control: its shape, its states, and that the two act as one.
#include "library/foundation/containers/inner_list_box.h"
#include "library/foundation/containers/style_controller.h"
#include "platform/controls/memo.h"
#include "platform/objects/class_info.h"
#include "platform/objects/object_text.h"
#include "platform/windows/menu.h"
#include "tests/platform/windows/witness.h"

namespace kwv {

using ::testing::ElementsAre;
using Border = TqvContainerBorderStyle;

namespace {

using TInnerEdit = TqvInnerControl<TCustomEdit>;
using TInnerMemo = TqvInnerControl<TMemo>;

class TFramed : public TqvContainer {
public:
    using TqvContainer::TqvContainer;
    using TqvContainer::ClipInnerControl;

    template <class Inner>
    Inner& PutInside() {
        return CreateInnerControl<Inner>();
    }
    void ShowBars() {
        has_bars_ = true;
        UpdateScrollBarControls();
        UpdateScrollBars();
    }
    bool CanShowMenu = true;
    int Cycles = 0;
    std::string Painted;  // f: the frame, m: the middle

protected:
    void DoUpdateState(TPoint at, MouseButton button, ShiftState shift, bool is_mouse_event) override {
        ++Cycles;
        TqvContainer::DoUpdateState(at, button, shift, is_mouse_event);
    }
    void Paint(TCanvas& canvas) override {
        Painted += canvas.IsVisible({1, 1, 2, 2}) ? "f" : "";
        Painted += canvas.IsVisible({50, 8, 52, 10}) ? "m" : "";
        TqvContainer::Paint(canvas);
    }
    bool HasScrollBars() const override { return has_bars_; }
    bool CanShowContextPopupAt(TPoint) const override { return CanShowMenu; }
    TqvContainerStyleValues UnpublishedStyleValues() const override { return ValueBit(csvHotTrack); }

private:
    bool has_bars_ = false;
};

class Containers : public WindowTest {
protected:
    Containers() {
        form->SetClientSize(400, 300);
        Show();
    }
    TFramed& Add(int top = 30) {
        auto& container = *Create<TFramed>(form.get());
        container.Style().LookAndFeel().SetKind(TqvLookAndFeelKind::UltraFlat);
        container.Style().LookAndFeel().SetNativeStyle(false);
        container.SetBounds(20, top, 121, 21);
        container.SetParent(form.get());
        return container;
    }
};

QRegion Region(std::initializer_list<TRect> rects) {
    QRegion region;
    for (const TRect& rect : rects)
        region += rect.ToQt();
    return region;
}

}  // namespace

// --- shape and painting

TEST_F(Containers, OneThatFailsBeforeItHasStylesGoesQuietly) {
    class TFailing : public TqvContainer {
    public:
        using TqvContainer::TqvContainer;

    protected:
        void Initialize() override { throw Exception(u"fault"_s); }
    };
    EXPECT_THROW(Create<TFailing>(form.get()), Exception);
    EXPECT_TRUE(form->Components().empty());
}

TEST_F(Containers, HaveTheShapeOfTheirFrame) {
    struct Row {
        const char* What;
        std::function<void(TqvContainerStyle&)> Change;
        bool IsFocused;
        TRect BorderRect;
        QRegion Shape;
    };
    const auto without_margin = [](Border border) {
        return [border](TqvContainerStyle& style) {
            style.SetBorderStyle(border);
            style.SetTransparentBorder(false);
        };
    };
    const Row rows[] = {
        {"default", [](auto&) {}, false, {2, 2, 119, 19}, Region({{1, 1, 120, 20}})},
        {"shadow",
         [](auto& style) { style.SetShadow(true); },
         false,
         {2, 2, 116, 16},
         Region({{1, 1, 117, 17}, {4, 4, 120, 20}})},
        {"single",
         [](auto& style) { style.SetBorderStyle(Border::Single); },
         true,
         {2, 2, 119, 19},
         Region({{0, 0, 121, 21}})},
        {"two sides",
         [](auto& style) { style.SetEdges(Sides::Left | Sides::Top); },
         false,
         {2, 2, 119, 19},
         Region({{1, 1, 119, 19}})},
        {"single without margin", without_margin(Border::Single), false, {1, 1, 120, 20}, Region({{0, 0, 121, 21}})},
        {"none without margin", without_margin(Border::None), false, {0, 0, 121, 21}, Region({{0, 0, 121, 21}})},
    };
    for (const Row& row : rows) {
        SCOPED_TRACE(row.What);
        TFramed& box = Add();
        row.Change(box.Style());
        box.Cycles = 0;
        if (row.IsFocused)
            box.SetFocus();
        EXPECT_EQ(box.Cycles, row.IsFocused);
        EXPECT_EQ(box.ViewInfo().BorderRect, row.BorderRect);
        EXPECT_EQ(box.Shape(), row.Shape);
        Release(&box);
    }
}

TEST_F(Containers, LeaveTheirFrameToTheNativeLook) {
    auto engine = std::make_unique<RecordingStyle>();
    engine->Colors[StyleColor::Fill] = clTeal;
    SetVisualStyle(std::move(engine));
    TFramed& box = Add();
    box.Style().LookAndFeel().SetNativeStyle(true);
    box.Style().SetShadow(true);
    EXPECT_FALSE(box.HasShape());
    EXPECT_EQ(box.ViewInfo().BorderRect, (TRect{2, 2, 119, 19}));
    EXPECT_EQ(box.ViewInfo().NativePart, (StylePart{StyleClass::Edit, 1, 1}));
    box.SetFocus();
    EXPECT_EQ(box.ViewInfo().NativePart->State, 5);
    box.SetEnabled(false);
    EXPECT_EQ(box.ViewInfo().NativePart->State, 4);
    EXPECT_EQ(box.ViewInfo().BackgroundColor, clTeal);
    box.Style(ContainerState::Disabled).SetColor(clSilver);
    EXPECT_EQ(box.ViewInfo().BackgroundColor, clSilver);
    SetVisualStyle(nullptr);
    EXPECT_EQ(box.ViewInfo().NativePart, std::nullopt);
    EXPECT_TRUE(box.HasShape());
}

TEST_F(Containers, PaintOnlyTheFrameAroundAnInnerControl) {
    TFramed& box = Add();
    Settle();
    box.Painted.clear();
    box.RefreshState();
    Settle();
    EXPECT_EQ(box.Painted, "fm");
    box.PutInside<TInnerEdit>();
    Settle();
    box.Painted.clear();
    box.RefreshState();
    Settle();
    EXPECT_EQ(box.Painted, "f");
}

// --- states

TEST_F(Containers, TakeUpAStateThatChangedMeanwhileBeforeTheyPaint) {
    TFramed& box = Add();
    TInnerEdit& edit = box.PutInside<TInnerEdit>();
    edit.OnResize = [&](TPersistent&) {
        box.SetEnabled(false);
        EXPECT_FALSE(box.ViewInfo().State & TqvContainerStateItem::Disabled) << "not in the middle of the cycle";
    };
    box.SetWidth(150);
    Settle();
    EXPECT_TRUE(box.ViewInfo().State & TqvContainerStateItem::Disabled);
    EXPECT_EQ(edit.BoundsRect(), (TRect{2, 2, 148, 19}));
    EXPECT_EQ(edit.Color(), clBtnFace);
}

TEST_F(Containers, LightUpBelowTheMouse) {
    TFramed& box = Add();
    box.PutInside<TInnerEdit>();
    const auto frame = [&] { return box.PixelAt(50, 1); };
    int entered = 0, left = 0;
    box.OnMouseEnter = [&](TPersistent&) { ++entered; };
    box.OnMouseLeave = [&](TPersistent&) { ++left; };
    hand.Move(*form, 300, 200);
    EXPECT_EQ(frame(), ColorToRGB(clBtnShadow));
    hand.Move(box, 50, 10);  // on the edit
    EXPECT_EQ(frame(), ColorToRGB(clHighlight));
    EXPECT_EQ(entered, 1);
    hand.Move(*form, 300, 200);
    EXPECT_EQ(left, 1);
    EXPECT_EQ(frame(), ColorToRGB(clBtnShadow));
    hand.Move(box, 50, 1);  // on the frame
    EXPECT_EQ(frame(), ColorToRGB(clHighlight));
    EXPECT_EQ(Desk::Get().ShownCursor(), crArrow);
    box.SetEnabled(false);
    EXPECT_EQ(frame(), ColorToRGB(clBtnShadow));
    box.SetEnabled(true);
    box.Style().SetHotTrack(false);
    EXPECT_EQ(frame(), ColorToRGB(clBtnShadow));
    box.SetFocus();
    EXPECT_EQ(frame(), ColorToRGB(clHighlight));
}

// --- focus and keys

TEST_F(Containers, ShareTheFocusWithTheirInnerControl) {
    TFramed& first = Add();
    TFramed& second = Add(100);
    TInnerEdit& edit = first.PutInside<TInnerEdit>();
    TInnerMemo& memo = second.PutInside<TInnerMemo>();
    memo.WantTabs = true;  // Tab comes as a key
    TWitness* const last = WindowTest::Add("last", 20, 200);

    first.SetFocus();
    EXPECT_TRUE(edit.Focused() && first.Focused());
    edit.SetText(u"text"_s);
    edit.Select(1, 2);
    first.SetFocus();
    EXPECT_EQ(edit.SelText(), u"e"_s) << "it has the focus already";
    form->SetActiveControl(&first);
    EXPECT_TRUE(edit.Focused());
    for (const auto& [keys, focused] : {std::pair<const char*, TWinControl*>{"Tab", &memo},
                                        {"Tab", last},
                                        {"Shift+Tab", &memo},
                                        {"Ctrl+Tab", &memo},
                                        {"Shift+Tab", &edit},
                                        {"Shift+Tab", last},
                                        {"Tab", &edit}}) {
        hand.Key(QString::fromLatin1(keys));
        EXPECT_TRUE(focused->Focused()) << keys;
    }
    EXPECT_EQ(memo.GetText(), QString());
    EXPECT_FALSE(second.Focused());
    EXPECT_TRUE(second.ViewInfo().State & TqvContainerStateItem::Normal);

    hand.Click(second, 50, 1);
    EXPECT_TRUE(memo.Focused()) << "by a press on the frame";
}

TEST_F(Containers, HandKeysToTheirInnerControlOnce) {
    TFramed& box = Add();
    TInnerEdit& edit = box.PutInside<TInnerEdit>();
    std::string heard;
    box.OnKeyDown = [&](TWinControl&, int&, ShiftState) { heard += 'k'; };
    box.OnKeyPress = [&](TWinControl&, QChar& key) {
        heard += 'c';
        if (key == u'x')
            key = {};
    };
    box.Perform(WM_KEYDOWN, 'A');
    box.Perform(WM_CHAR, 'a');
    EXPECT_EQ(edit.GetText(), u"a"_s);
    EXPECT_EQ(heard, "kc");
    box.SetFocus();
    edit.SetSelStart(1);
    hand.Type(u"xb"_s);
    EXPECT_EQ(edit.GetText(), u"ab"_s) << "the container comes first";
    EXPECT_EQ(heard, "kckckc");
}

// --- colours and fonts

TEST_F(Containers, ShareColourAndFontWithTheirStyle) {
    TFramed& box = Add();
    TInnerEdit& edit = box.PutInside<TInnerEdit>();
    TFont font;
    font.Height = -20;
    box.SetColor(clLime);
    box.SetFont(font);
    EXPECT_EQ(box.Style().Color(), clLime);
    EXPECT_EQ(box.Style().Font(), font);
    EXPECT_EQ(edit.Color(), clLime);
    EXPECT_EQ(edit.Font(), font);

    font.Height = -16;
    box.Style().SetColor(clYellow);
    box.Style().SetFont(font);
    EXPECT_EQ(box.Color(), clYellow);
    EXPECT_EQ(box.Font(), font);
    box.Style(ContainerState::Focused).SetColor(clAqua);
    EXPECT_EQ(edit.Color(), clYellow);
    box.SetFocus();
    EXPECT_EQ(edit.Color(), clAqua);
}

TEST_F(Containers, FollowTheirParentUntilOneIsAssigned) {
    TFramed& box = Add();
    TInnerEdit& edit = box.PutInside<TInnerEdit>();
    const auto font_of = [](int height) {
        TFont font;
        font.Height = height;
        return font;
    };
    box.SetParentColor(true);
    form->SetColor(clSilver);
    form->SetFont(font_of(-20));
    box.Style().SetShadow(true);
    EXPECT_EQ(edit.Color(), clSilver);
    EXPECT_EQ(edit.Font(), font_of(-20));
    EXPECT_TRUE(box.ParentColor() && box.ParentFont());

    box.Style().SetColor(clLime);
    box.Style().SetFont(font_of(-16));
    form->SetColor(clBtnFace);
    form->SetFont(font_of(-12));
    EXPECT_EQ(edit.Color(), clLime);
    EXPECT_EQ(edit.Font(), font_of(-16));

    box.SetParentColor(true);
    box.SetParentFont(true);
    box.Style().SetShadow(false);
    EXPECT_EQ(edit.Color(), clBtnFace);
    EXPECT_EQ(edit.Font(), font_of(-12));
    EXPECT_TRUE(box.ParentColor() && box.ParentFont());

    box.Style().SetColor(clLime);
    box.Style().RestoreDefaults();
    EXPECT_EQ(edit.Color(), clWindow);
    EXPECT_TRUE(box.ParentFont());
}

// As a form that is stored now shows it when it is read again.
TEST_F(Containers, HaveTheirOwnLookAsSoonAsTheyLeaveTheirParents) {
    TFramed& box = Add();
    TInnerEdit& edit = box.PutInside<TInnerEdit>();
    TFont large;
    large.Height = -20;
    form->SetFont(large);
    form->SetColor(clSilver);
    box.SetParentColor(true);
    EXPECT_EQ(edit.Color(), clSilver);
    EXPECT_EQ(edit.Font(), large);
    box.SetParentColor(false);
    box.SetParentFont(false);
    EXPECT_EQ(edit.Color(), clWindow);
    EXPECT_EQ(edit.Font(), TFont());
    box.Style().SetShadow(true);
    large.Height = -24;
    form->SetFont(large);
    form->SetColor(clRed);
    EXPECT_FALSE(box.ParentColor() || box.ParentFont() || box.Style().IsAssignedHere(csvColor) ||
                 box.Style().IsAssignedHere(csvFont));
    EXPECT_EQ(edit.Color(), clWindow);
    EXPECT_EQ(edit.Font(), TFont());

    large.Height = -30;
    box.Style().SetFont(large);
    box.SetParentFont(false);
    EXPECT_EQ(edit.Font(), large);
}

TEST_F(Containers, AreTheTargetOfWhatIsDroppedOnTheirInnerControls) {
    TFramed& box = Add();
    TInnerEdit& edit = box.PutInside<TInnerEdit>();
    TWitness* const source = WindowTest::Add("source", 20, 100);
    source->SetDragMode(DragMode::Automatic);
    box.OnDragOver = [](auto&, auto&, auto, auto, bool& accept) { accept = true; };
    TControl* named = nullptr;
    TPoint place;
    source->OnEndDrag = [&](TControl&, TControl* target, TPoint at) {
        named = target;
        place = at;
    };
    hand.Move(*source, 5, 5);
    hand.Press();
    hand.Move(edit, 10, 5);
    hand.Release();
    EXPECT_EQ(named, &box);
    EXPECT_EQ(place, box.ScreenToClient(edit.ClientToScreen({10, 5})));
}

TEST_F(Containers, KeepRoomForScrollBarsOfAnotherWidthAtOnce) {
    TFramed& box = Add();
    box.SetHeight(100);
    TInnerMemo& memo = box.PutInside<TInnerMemo>();
    memo.SetScrollBars(ScrollStyle::Vertical);
    const int width = memo.ClientRect().Width();
    SystemMetrics& metrics = Desk::Get().Metrics;
    const InScope wide(metrics.ScrollBarWidth, metrics.ScrollBarWidth + 8);
    Desk::Get().TellSettings(WM_SETTINGCHANGE, SETTING_METRICS);
    EXPECT_EQ(memo.ClientRect().Width(), width - 8);
    EXPECT_EQ(memo.Strip(ScrollBarKind::Vertical).Bounds.Width(), metrics.ScrollBarWidth);
}

TEST_F(Containers, HaveTheirParentsFontAgainWhenNoneIsLentAnyMore) {
    const auto font_of = [](int height) {
        TFont font;
        font.Height = height;
        return font;
    };
    TFramed& box = Add();
    TInnerEdit& edit = box.PutInside<TInnerEdit>();
    auto& controller = *Create<TqvStyleController>(form.get());
    controller.Style(ContainerState::Normal).SetFont(font_of(-30));
    box.Style().SetStyleController(&controller);
    form->SetFont(font_of(-16));
    EXPECT_EQ(edit.Font(), font_of(-30));
    Release(&controller);
    EXPECT_EQ(edit.Font(), font_of(-16));
    form->SetFont(font_of(-20));
    EXPECT_EQ(edit.Font(), font_of(-20));
    EXPECT_TRUE(box.ParentFont());
}

TEST_F(Containers, ScaleTheirOwnFontButNoneThatIsLent) {
    TFramed& own = Add();
    TFramed& lent = Add(100);
    auto& controller = *Create<TqvStyleController>(form.get());
    TFont font;
    font.Height = -20;
    controller.Style(ContainerState::Normal).SetFont(font);
    lent.Style().SetStyleController(&controller);
    own.SetFont(font);
    form->ScaleBy(3, 2);
    EXPECT_EQ(own.Width(), 182);
    EXPECT_EQ(own.Style().Font().Height, -30);
    EXPECT_EQ(own.Font().Height, -30);
    EXPECT_EQ(lent.Font().Height, -20);
    font.Height = -10;
    controller.Style(ContainerState::Normal).SetFont(font);
    EXPECT_EQ(lent.Font().Height, -10);
}

// --- scroll bars, menus

TEST_F(Containers, LayTheirScrollBarsOverThoseOfTheMemo) {
    using enum ScrollBarKind;
    TFramed& box = Add();
    TInnerMemo& memo = box.PutInside<TInnerMemo>();
    memo.SetScrollBars(ScrollStyle::Vertical);
    memo.SetText(QString(u"line\r\n"_s).repeated(50));
    box.SetHeight(100);
    box.ShowBars();
    EXPECT_FALSE(box.IsScrollBarVisible(Horizontal));
    ASSERT_TRUE(box.IsScrollBarVisible(Vertical));
    EXPECT_EQ(box.ScrollBar(Vertical)->BoundsRect(), (TRect{102, 2, 119, 98}));
    hand.Click(*box.ScrollBar(Vertical), 8, 90);
    EXPECT_EQ(memo.Strip(Vertical).Values.Position, 1);
    EXPECT_EQ(box.ScrollBar(Vertical)->Position(), 1);
    hand.Move(memo, 10, 10);
    hand.Wheel(-1);
    EXPECT_EQ(memo.Strip(Vertical).Values.Position, 4);
    EXPECT_EQ(box.ScrollBar(Vertical)->Position(), memo.Strip(Vertical).Values.Position);

    box.SetEnabled(false);
    EXPECT_FALSE(box.ScrollBar(Vertical)->Enabled());
    box.SetEnabled(true);
    memo.Clear();
    Settle();
    EXPECT_TRUE(box.IsScrollBarVisible(Vertical));
    EXPECT_FALSE(box.ScrollBar(Vertical)->Enabled());
}

TEST_F(Containers, DisableTheScrollBarsOfTheirList) {
    TFramed& box = Add();
    box.SetHeight(100);
    auto& list = box.PutInside<TqvCustomInnerListBox>();
    for (int item = 0; item < 50; ++item)
        list.Items().Add(u"item"_s);
    const TqvScrollBar& bar = list.ScrollBar(ScrollBarKind::Vertical);
    EXPECT_TRUE(bar.Visible() && bar.Enabled());
    box.SetEnabled(false);
    EXPECT_FALSE(bar.Enabled());
    box.SetEnabled(true);
    EXPECT_TRUE(bar.Enabled());
}

TEST_F(Containers, MayRefuseTheirMenuAtAPoint) {
    TFramed& box = Add();
    auto* const menu = Create<TPopupMenu>(form.get());
    menu->Items().Add(u"One"_s);
    box.SetPopupMenu(menu);
    box.SetFocus();
    int shown = 0;
    const MenuRunner before = SetMenuRunner([&](TPopupMenu&, TPoint) -> TMenuItem* { return ++shown, nullptr; });
    box.CanShowMenu = false;
    hand.Click(box, 50, 10, MouseButton::Right);
    EXPECT_EQ(shown, 0);
    hand.Key(u"Menu"_s);
    EXPECT_EQ(shown, 1);
    SetMenuRunner(before);
}

TEST_F(Containers, AreDraggedByTheirInnerControlToo) {
    TFramed& box = Add();
    box.PutInside<TInnerEdit>();
    box.SetDragMode(DragMode::Automatic);
    int drags = 0;
    box.OnStartDrag = [&](TControl&, TDragObject*&) { ++drags; };
    hand.Drag(box, {50, 1}, {50, 40});
    EXPECT_EQ(drags, 1);
    hand.Drag(box, {50, 10}, {50, 40});
    EXPECT_EQ(drags, 2);
    EXPECT_FALSE(box.Focused());
}

// --- stored forms

TEST_F(Containers, SayWhichValuesOfAStyleTheyPublish) {
    TFramed& box = Add();
    struct Row {
        const char* Name;
        bool InNormalStyle, InOthers;
    };
    for (const Row& row : {Row{"BorderColor", true, true},
                           {"edges", true, false},
                           {"HotTrack", false, false},
                           {"LookAndFeel", true, false},
                           {"AssignedValues", true, true}}) {
        EXPECT_EQ(box.IsStylePropertyPublished(QString::fromLatin1(row.Name), false), row.InNormalStyle) << row.Name;
        EXPECT_EQ(box.IsStylePropertyPublished(QString::fromLatin1(row.Name), true), row.InOthers) << row.Name;
    }
}

TEST_F(Containers, CutAnInnerControlThatIsTooLarge) {
    TFramed& box = Add();
    auto& edit = box.PutInside<TInnerEdit>();
    edit.SetBounds(0, 2, 100, 30);
    box.LockAlignControls(true);
    box.ClipInnerControl({2, 2, 119, 19});
    EXPECT_FALSE(edit.HasShape());
    box.LockAlignControls(false);
    box.ClipInnerControl({2, 2, 119, 19});
    EXPECT_EQ(edit.Shape(), Region({{2, 0, 100, 17}}));
    box.RefreshState();
    EXPECT_FALSE(edit.HasShape()) << "it fits again";
}

TEST_F(Containers, LeaveTabToAMemoThatTypesIt) {
    struct TTabMemo : TInnerMemo {
        using TInnerMemo::TInnerMemo;
        bool TypesTabs() const override { return WantTabs; }
    };
    struct TKeepsTab : TFramed {
        using TFramed::TFramed;
        bool MovesFocusOnTab() const override { return false; }
    };
    auto& box = *Create<TKeepsTab>(form.get());
    box.SetBounds(0, 0, 100, 50);
    box.SetParent(form.get());
    auto& memo = box.PutInside<TTabMemo>();
    memo.WantTabs = true;
    box.SetFocus();
    hand.Key(u"Tab"_s);
    EXPECT_EQ(memo.Text(), u"\t"_s);
}

TEST_F(Containers, ReadAControllerThatIsNamedTwice) {
    RegisterClass(TqvContainer::Info());
    RegisterClass(TqvStyleController::Info());
    ReadComponent(uR"(
        object Form1: TForm
          object Box: TqvContainer
            FakeStyleController = Looks
            TabStop = False
          end
          object Looks: TqvStyleController
            FakeStyleController = Looks
          end
        end)"_s,
                  *form);
    auto* const box = dynamic_cast<TqvContainer*>(form->FindComponent(u"Box"_s));
    ASSERT_TRUE(box);
    EXPECT_FALSE(box->TabStop());
    EXPECT_FALSE(WriteComponent(*form).contains(u"FakeStyleController"_s));
    UnregisterClass(TqvContainer::Info());
    UnregisterClass(TqvStyleController::Info());
}

// --- the end

TEST_F(Containers, MayEndInAnyHandler) {
    using Arm = std::function<void(TFramed & box, TInnerEdit & edit, const TNotifyEvent& end)>;
    const Arm moments[] = {
        [](TFramed& box, auto&, auto& end) { box.OnFocusChanged = end; },
        [](TFramed& box, auto&, auto& end) { box.OnMouseEnter = end; },
        [](TFramed& box, auto&, auto& end) { box.OnMouseDown = [end](auto& sender, auto...) { end(sender); }; },
        [](TFramed& box, auto&, auto& end) { box.OnMouseMove = [end](auto& sender, auto...) { end(sender); }; },
        [](TFramed& box, auto&, auto& end) { box.OnMouseUp = [end](auto& sender, auto...) { end(sender); }; },
        [](TFramed& box, auto&, auto& end) { box.OnClick = end; },
        [](TFramed& box, auto&, auto& end) { box.OnKeyDown = [end](auto& sender, auto&&...) { end(sender); }; },
        [](TFramed& box, auto&, auto& end) { box.OnKeyPress = [end](auto& sender, auto&&...) { end(sender); }; },
        [](TFramed& box, auto&, auto& end) { box.OnResize = end; },
        [](TFramed& box, auto&, auto& end) { box.OnEnter = end; },
        [](TFramed& box, auto&, auto& end) { box.OnExit = end; },
        [](auto&, TInnerEdit& edit, auto& end) { edit.OnResize = end; },
        [](auto&, TInnerEdit& edit, auto& end) { edit.OnClick = end; },
        [](auto&, TInnerEdit& edit, auto& end) { edit.OnChange = end; },
        [](auto&, TInnerEdit& edit, auto& end) { edit.OnEnter = end; },
    };
    TFramed& other = Add(100);
    for (std::size_t moment = 0; moment < std::size(moments); ++moment) {
        SCOPED_TRACE(moment);
        hand.Move(*form, 300, 200);
        other.SetFocus();
        const WeakLink<TFramed> box(Add());
        moments[moment](*box, box->PutInside<TInnerEdit>(), [box](TPersistent&) { Release(box.Get()); });
        const TPoint corner = box->ClientToScreen({0, 0});
        hand.Move(corner + TPoint{50, 1});
        hand.Click(corner + TPoint{50, 10});
        hand.Type(u"a"_s);
        if (box)
            box->SetWidth(150);
        if (box)
            hand.Key(u"Tab"_s);
        EXPECT_FALSE(box);
    }
}

TEST_F(Containers, MayEndWhileTheirStyleChanges) {
    using Change = void (*)(TqvContainerStyle& style);
    constexpr Change changes[] = {
        [](TqvContainerStyle& style) { style.SetShadow(false); },
        [](TqvContainerStyle& style) { style.SetTransparentBorder(false); },
        [](TqvContainerStyle& style) { style.SetAssignedValues(0); },
        [](TqvContainerStyle& style) { style.RestoreDefaults(); },
    };
    for (const Change change : changes) {
        const WeakLink<TFramed> box(Add());
        TInnerEdit& edit = box->PutInside<TInnerEdit>();
        box->Style().SetShadow(true);
        edit.OnResize = [box](TPersistent&) { Release(box.Get()); };
        change(box->Style());
        EXPECT_FALSE(box);
    }
}

}  // namespace kwv

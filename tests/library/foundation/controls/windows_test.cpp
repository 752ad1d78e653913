// Small services around windows: hints that a control shows itself, the font of a dialog, procedures before
// a window's own.
#include "library/foundation/controls/control_hint.h"
#include "library/foundation/controls/form_font.h"
#include "platform/objects/class_info.h"
#include "tests/platform/windows/witness.h"
#include "tests/support/picture.h"

namespace kwv {

using ::testing::ElementsAre;

namespace {

class WindowServices : public WindowTest {
protected:
    ~WindowServices() override { Desk::Get().OnShowHint = {}; }
};

class TLargeHint : public THintWindow {
public:
    using THintWindow::THintWindow;
    static const ClassInfo& Info() {
        static const ClassInfo info = Describe<TLargeHint>("TLargeHint", THintWindow::Info());
        return info;
    }
    const ClassInfo& Class() const override { return Info(); }
    TRect CalcHintRect(int, const QString&) override { return {0, 0, 200, 100}; }
};

}  // namespace

TEST_F(WindowServices, TheProgramHasTheLastWordOnAHint) {
    TWitness* const control = Add("control", 20, 30);
    Owned<THintWindow> window = CreateHintWindow(THintWindow::Info());
    TRect rect{100, 100, 150, 120};
    QString text = u"cut text"_s;
    EXPECT_TRUE(PrepareControlHint(*control, window, rect, text));
    EXPECT_EQ(rect, (TRect{100, 100, 150, 120})) << "nobody has a say";

    Desk::Get().OnShowHint = [&](QString& said, bool&, THintInfo& info) {
        EXPECT_EQ(info.HintControl, control);
        said += u", whole"_s;
        info.HintPos.X += 7;
        info.HintWindowClass = &TLargeHint::Info();
    };
    EXPECT_TRUE(PrepareControlHint(*control, window, rect, text));
    EXPECT_EQ(text, u"cut text, whole"_s);
    EXPECT_EQ(rect, (TRect{107, 100, 307, 200}));
    EXPECT_TRUE(dynamic_cast<TLargeHint*>(window.get()));

    const std::function<void(QString&, bool&, THintInfo&)> refusals[] = {
        [](QString&, bool& can_show, THintInfo&) { can_show = false; },
        [](QString& said, bool&, THintInfo&) { said.clear(); },
        [](QString&, bool&, THintInfo& info) { Release(info.HintControl); },
    };
    for (const auto& refusal : refusals) {
        Desk::Get().OnShowHint = refusal;
        EXPECT_FALSE(PrepareControlHint(*control, window, rect, text));
    }
}

TEST_F(WindowServices, ADialogGrowsWithItsFont) {
    form->SetFont(BoxFont(10));
    form->SetClientSize(200, 100);
    TWitness* const control = Add("control", 20, 30, 50, 10);
    SetFormFontScaled(*form, BoxFont(20));
    EXPECT_EQ(control->BoundsRect(), (TRect{40, 60, 140, 80}));
    EXPECT_EQ(control->Font(), BoxFont(20));
    EXPECT_EQ(form->ClientRect(), (TRect{0, 0, 400, 200}));
}

TEST_F(WindowServices, ProceduresStandBeforeAWindowsOwn) {
    TWitness* const control = Add("control", 20, 30);
    const auto counting = [](int own) {
        return [own](TMessage& message, const std::function<void(TMessage&)>& next) {
            next(message);
            message.Result = message.Result * 10 + own;
        };
    };
    Desk& desk = Desk::Get();
    Listening first = desk.AddProcedure(*control, counting(1));
    Listening second = desk.AddProcedure(*control, counting(2));
    EXPECT_EQ(control->Perform(WM_GETDLGCODE), 12812) << "the second one sees it first, and its result last";
    first.Stop();
    EXPECT_EQ(control->Perform(WM_GETDLGCODE), 1282);
    Listening swallowing = desk.AddProcedure(*control, [&](TMessage& message, const auto&) {
        message.Result = 9;
        second.Stop();
        swallowing.Stop();
    });
    EXPECT_EQ(control->Perform(WM_GETDLGCODE), 9);
    EXPECT_EQ(control->Perform(WM_GETDLGCODE), 128);
}

}  // namespace kwv

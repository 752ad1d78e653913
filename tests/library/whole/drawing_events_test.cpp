// A control that is already shown follows a new handler that draws a part of it.
#include "library/editors/dropdown/combo_box.h"
#include "library/editors/list_box/styled_list_box.h"
#include "library/editors/push_button/push_button.h"
#include "library/editors/set/checks/check_list_box.h"
#include "library/editors/set/groups/group_box.h"
#include "library/pagecontrol/tab_control.h"
#include "library/start_up.h"
#include "tests/platform/windows/witness.h"

namespace kwv {
namespace {

class DrawingEvents : public WindowTest {
protected:
    ~DrawingEvents() override { form.reset(); }

    template <class Control>
    Control& AddControl(int top) {
        auto& control = *Create<Control>(form.get());
        control.SetBounds(10, top, 120, 40);
        control.SetParent(form.get());
        return control;
    }

    const StartUp library = StartLibrary();
};

TEST_F(DrawingEvents, AreFollowedAtOnce) {
    auto& plain_list = AddControl<TListBox>(10);
    plain_list.SetListStyle(ListStyle::OwnerDrawFixed);
    plain_list.Items().Add(u"a"_s);
    auto& list = AddControl<TqvListBox>(60);
    list.SetListStyle(ListStyle::OwnerDrawFixed);
    list.Items().Add(u"a"_s);
    auto& checks = AddControl<TqvCheckListBox>(110);
    checks.Items().Add(u"a"_s);
    auto& button = AddControl<TqvButton>(160);
    button.LookAndFeel().SetNativeStyle(false);
    auto& box = AddControl<TqvGroupBox>(210);
    auto& combo = AddControl<TqvComboBox>(260);
    combo.Properties().SetDropDownListStyle(TqvEditDropDownListStyle::FixedList);
    combo.Properties().Items().Add(u"a"_s);
    combo.SetItemIndex(0);
    auto& tabs = AddControl<TqvTabControl>(310);
    tabs.SetOwnerDraw(true);
    tabs.Tabs().Add(u"a"_s);
    form->SetClientSize(300, 400);
    Show();

    constexpr TColor Drawn = 0x123456;
    const auto fill = [](TCanvas& canvas) { canvas.FillRect({0, 0, 200, 200}, Drawn); };
    const auto fill_item = [&](auto&&, TCanvas& canvas, auto&&...) { fill(canvas); };
    const struct {
        const char* What;
        TWinControl& Control;
        std::function<void()> Set, Clear;
    } rows[] = {
        {"list", plain_list, [&] { plain_list.OnDrawItem = fill_item; }, [&] { plain_list.OnDrawItem = nullptr; }},
        {"styled list", list.InnerListBox(), [&] { list.OnDrawItem = fill_item; }, [&] { list.OnDrawItem = nullptr; }},
        {"checks", checks.InnerCheckListBox(), [&] { checks.OnDrawItem = fill_item; },
         [&] { checks.OnDrawItem = nullptr; }},
        {"button", button,
         [&] { button.OnGetDrawParams = [&](auto&&, auto&&, TColor& color, auto&&) { color = Drawn; }; },
         [&] { button.OnGetDrawParams = nullptr; }},
        {"box", box,
         [&] {
             box.OnCustomDraw = [&](auto&&, TCanvas& canvas, bool& done) {
                 fill(canvas);
                 done = true;
             };
         },
         [&] { box.OnCustomDraw = nullptr; }},
        {"combo box", combo, [&] { combo.Properties().OnDrawItem = fill_item; },
         [&] { combo.Properties().OnDrawItem = nullptr; }},
        {"tab", tabs,
         [&] {
             tabs.OnDrawTab = [&](auto&&, TCanvas& canvas, auto&&, bool& default_draw) {
                 fill(canvas);
                 default_draw = false;
             };
         },
         [&] { tabs.OnDrawTab = nullptr; }},
    };
    for (const auto& row : rows) {
        const auto is_drawn = [&] {
            Settle();
            return row.Control.PixelAt(12, 10) == Drawn;
        };
        EXPECT_FALSE(is_drawn()) << row.What;
        row.Set();
        EXPECT_TRUE(is_drawn()) << row.What;
        row.Clear();
        EXPECT_FALSE(is_drawn()) << row.What;
    }
}

}  // namespace
}  // namespace kwv

// A press on a control that can't get the focus does nothing more, whatever the control is.
#include "library/editors/dropdown/combo_box.h"
#include "library/editors/list_box/styled_list_box.h"
#include "library/editors/push_button/push_button.h"
#include "library/editors/set/checks/check_box.h"
#include "library/editors/set/numbers/spin_edit.h"
#include "library/editors/set/texts/hyperlink_edit.h"
#include "platform/controls/check_buttons.h"
#include "tests/library/editors/editor_checks.h"

namespace kwv {
namespace {

class RefusedPress : public EditorTest {
protected:
    // What would happen if the press went on counts here.
    TNotifyEvent Counting() {
        return [this](TPersistent&) { ++effects; };
    }
    template <class Edit>
    Edit& AddCounting(const Variant& value) {
        Edit& edit = AddEditor<Edit>(value);
        edit.Properties().OnEditValueChanged = edit.OnClick = Counting();
        edit.Properties().OnButtonClick = [this](TPersistent&, int) { ++effects; };
        return edit;
    }
    template <class Control>
    Control& Put() {
        Control& control = *Create<Control>(form.get());
        control.SetBounds(250, 10 + 30 * form->ControlCount(), 100, 25);
        control.SetParent(form.get());
        control.OnClick = Counting();
        return control;
    }

    int effects = 0;
};

TEST_F(RefusedPress, DoesNothing) {
    TqvTextEdit& holder = AddEditor<TqvTextEdit>(u"a"_s);
    TWitness* const elsewhere = Add("Elsewhere", 300, 10);
    auto& text = AddCounting<TqvTextEdit>(u"b"_s);
    text.Properties().Buttons().Add();
    auto& combo = AddCounting<TqvComboBox>(u"b"_s);
    combo.Properties().Items().SetLines({u"b"_s, u"c"_s});
    combo.Properties().SetDropDownListStyle(TqvEditDropDownListStyle::FixedList);
    auto& link = AddCounting<TqvHyperLinkEdit>(u"http://b"_s);
    link.Properties().SetSingleClick(true);
    link.Properties().OnStartClick = [this](TPersistent&) { ++effects; };
    auto& list = Put<TqvListBox>();
    list.Items().SetLines({u"b"_s, u"c"_s});
    const struct {
        TWinControl& Control;
        TPoint At;
    } targets[] = {
        {text, {112, 9}},
        {combo, {30, 9}},
        {AddCounting<TqvSpinEdit>(3), {112, 5}},
        {AddCounting<TqvCheckBox>(false), {9, 9}},
        {link, {12, 9}},
        {Put<TqvButton>(), {20, 10}},
        {Put<TCheckBox>(), {6, 12}},
        {list, {20, 8}},
    };
    const std::function<void()> ways[] = {
        [&] { holder.Properties().OnValidate = [](TPersistent&, Variant&, QString&, bool& error) { error = true; }; },
        [&] { holder.OnExit = [&](TPersistent&) { elsewhere->SetFocus(); }; },
    };
    Show();
    for (const auto& refuse : ways) {
        for (const auto& [control, at] : targets) {
            SCOPED_TRACE(control.Class().Name().toStdString());
            holder.Properties().OnValidate = {};
            holder.OnExit = {};
            holder.SetFocus();
            hand.Type(u"x"_s);
            refuse();
            effects = 0;
            hand.Click(control, at.X, at.Y);
            EXPECT_EQ(effects, 0);
            EXPECT_FALSE(combo.DroppedDown());
            EXPECT_EQ(list.ItemIndex(), -1);
            EXPECT_LE(std::exchange(errors, {}).size(), 1u);
            EXPECT_EQ(Desk::Get().Capture(), nullptr);
        }
    }
    holder.Properties().OnValidate = {};
    holder.OnExit = {};
    for (const auto& [control, at] : targets) {
        effects = 0;
        hand.Click(control, at.X, at.Y);
        EXPECT_TRUE(effects > 0 || combo.DroppedDown()) << control.Class().Name().toStdString();
        combo.SetDroppedDown(false);
    }
}

}  // namespace
}  // namespace kwv

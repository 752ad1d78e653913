// Editors in place, as the owner of some cells uses them.
#include "library/editors/control/inplace_edit_list.h"
#include "library/editors/text/text_edit.h"
#include "platform/controls/label.h"
#include "tests/library/editors/editor_checks.h"

namespace kwv {

using ::testing::ElementsAre;

namespace {

struct TRememberingEdit : TqvCustomEdit {
    using TqvCustomEdit::TqvCustomEdit;
    std::unique_ptr<TqvCustomEditData> CreateEditData() override { return std::make_unique<TqvCustomEditData>(*this); }
    void HandleClearedEditData() override { ++Fillings; }
    int Fillings = 0;
};

class InplaceEdit : public EditorTest {
protected:
    InplaceEdit() { Show(); }

    TqvTextEdit& Prepare(const QString& value) {
        auto& edit = dynamic_cast<TqvTextEdit&>(editors.AcquireEdit(*properties));
        edit.Style().SetFont(BoxFont());
        edit.SetParent(form.get());
        edit.SetBounds(10, 10, 100, 18);
        edit.SetEditValue(value);
        return edit;
    }

    std::unique_ptr<TqvTextEditProperties> properties = std::make_unique<TqvTextEditProperties>();
    TqvInplaceEditList editors{form.get()};
    TqvEditDataSlot data;
};

}  // namespace

TEST_F(InplaceEdit, AKeyBeginsTheEditingAndDeactivateEndsIt) {
    TqvTextEdit& edit = Prepare(u"old"_s);
    EXPECT_FALSE(edit.Visible());
    std::vector<int> left_over;
    edit.OnAfterKeyDown = [&](TWinControl&, int& key, ShiftState) { left_over.push_back(std::exchange(key, 0)); };

    edit.ActivateByKey(u'x', data);
    EXPECT_EQ(edit.Text(), u"x");
    EXPECT_TRUE(edit.ModifiedAfterEnter());
    hand.Key(u"Up"_s);
    hand.Key(u"Tab"_s);
    EXPECT_THAT(left_over, ElementsAre(VK_UP, VK_TAB));
    EXPECT_TRUE(edit.Deactivate());
    EXPECT_EQ(edit.EditValue().ToString(), u"x");
    EXPECT_TRUE(edit.ModifiedAfterEnter());
}

TEST_F(InplaceEdit, EscapeBringsBackTheValueOfThisCellNotOfTheOneBefore) {
    Prepare(u"first"_s).Activate(data);
    TqvTextEdit& edit = Prepare(u"second"_s);
    edit.ActivateByKey(u'x', data);
    hand.Key(u"Esc"_s);
    EXPECT_EQ(edit.EditValue().ToString(), u"second");
}

TEST_F(InplaceEdit, EscapeTakesNothingBackThatReturnHasPosted) {
    properties->ValidateOnEnter = true;
    TqvTextEdit& edit = Prepare(u"old"_s);
    edit.OnPostEditValue = [&](TPersistent&) { log.push_back(edit.EditValue().ToString().toStdString()); };
    edit.ActivateByKey(u'x', data);
    hand.Key(u"Return"_s);
    hand.Key(u"Esc"_s);
    EXPECT_THAT(log, ElementsAre("x"));
    EXPECT_EQ(edit.EditValue().ToString(), u"x");
}

TEST_F(InplaceEdit, AValueSetWhileOnEditingIsAskedIsIgnored) {
    TqvTextEdit& edit = Prepare(u"old"_s);
    edit.OnEditing = [&](TPersistent&, bool&) { edit.SetEditValue(u"sent again"); };
    edit.ActivateByKey(u'x', data);
    EXPECT_EQ(edit.Text(), u"x");
    EXPECT_EQ(edit.EditValue().ToString(), u"old");
}

// Its record may have been cancelled since the last key.
TEST_F(InplaceEdit, TheOwnerIsAskedUntilSomethingHasChanged) {
    TqvTextEdit& edit = Prepare(u"old"_s);
    int asked = 0;
    edit.OnEditing = [&](TPersistent&, bool&) { ++asked; };
    edit.Activate(data);
    for (const char* const key : {"Home", "Backspace", "Backspace"})
        hand.Key(QString::fromLatin1(key));
    hand.Type(u"12"_s);
    EXPECT_EQ(edit.Text(), u"12old");
    EXPECT_EQ(asked, 3);
}

TEST_F(InplaceEdit, AFailedPostReachesTheCallerAndCanBeRepeated) {
    TqvTextEdit& edit = Prepare(u"old"_s);
    edit.ActivateByKey(u'x', data);
    edit.OnPostEditValue = [](TPersistent&) { throw Exception(u"The record is locked"_s); };
    EXPECT_THROW(edit.PostEditValue(), Exception);
    EXPECT_TRUE(edit.ModifiedAfterEnter());
    EXPECT_FALSE(edit.IsPosting());

    edit.OnPostEditValue = [&](TPersistent&) { log.push_back(edit.EditValue().ToString().toStdString()); };
    edit.PostEditValue();
    EXPECT_THAT(log, ElementsAre("x"));
    EXPECT_FALSE(edit.ModifiedAfterEnter());

    hand.Type(u"y"_s);
    edit.OnPostEditValue = [&](TPersistent&) { editors.RemoveEdit(*properties); };
    edit.PostEditValue();
    EXPECT_EQ(editors.Count(), 0);
}

TEST_F(InplaceEdit, ThePressThatActivatesItGoesOnInIt) {
    properties->Buttons().Add();
    properties->OnButtonClick = [this](TPersistent&, int) { log.emplace_back("button"); };
    TqvTextEdit& edit = Prepare(u"abcdef"_s);
    edit.OnDblClick = [this](TPersistent&) { log.emplace_back("double"); };
    form->OnMouseDown = [&](TControl&, MouseButton, ShiftState shift, int x, int y) {
        edit.ActivateByMouse(shift, {x, y}, data);
    };

    hand.Click(*form, 21, 15);
    EXPECT_EQ(std::pair(edit.SelStart(), edit.SelLength()), std::pair(2, 0));
    hand.Click(*form, 21, 15);
    EXPECT_THAT(TakeLog(), ElementsAre("double"));

    const auto close = [&] {
        edit.Deactivate();
        edit.SetVisible(false);
    };
    close();
    hand.DoubleClick(*form, 21, 15);
    EXPECT_THAT(TakeLog(), ElementsAre("double"));
    EXPECT_EQ(edit.SelText(), u"abcdef") << "as on a form";

    close();
    hand.Click(*form, 102, 18);
    EXPECT_THAT(TakeLog(), ElementsAre("button"));
}

// It is still open when the drag begins in another window, or on a label.
TEST_F(InplaceEdit, WhatIsDroppedOnItIsForTheOwnerOfTheCell) {
    TqvTextEdit& edit = Prepare(u"old"_s);
    edit.Activate(data);
    auto* const label = Create<TLabel>(form.get());
    label->SetParent(form.get());
    label->SetBounds(10, 60, 50, 20);
    label->SetDragMode(DragMode::Automatic);
    const TControl* end = nullptr;
    label->OnEndDrag = [&](TControl&, TControl* target, TPoint) { end = target; };
    const auto take_drops = [this](TControl& control) {
        control.OnDragOver = [](TControl&, TPersistent&, TPoint, DragState, bool& accept) { accept = true; };
        control.OnDragDrop = [this](TControl&, TPersistent&, TPoint at) { log.push_back(std::to_string(at.X)); };
    };

    take_drops(*form);
    hand.Drag(*label, {5, 5}, {20, -40});
    EXPECT_THAT(std::exchange(log, {}), ElementsAre("30"));
    EXPECT_EQ(end, form.get());
    take_drops(edit);
    hand.Drag(*label, {5, 5}, {20, -40});
    EXPECT_THAT(std::exchange(log, {}), ElementsAre("20"));
    EXPECT_EQ(end, &edit);
}

TEST_F(InplaceEdit, WhatAnEditorRemembersIsFilledWhenNewOrCleared) {
    auto& edit = AddEditor<TRememberingEdit>(1, EditPlacement::Inplace);
    TqvEditDataSlot of_other_column;
    edit.Activate(data);
    edit.Activate(data);
    data->Clear();
    EXPECT_EQ(edit.Fillings, 2);

    edit.Activate(of_other_column);
    data->Clear();
    EXPECT_EQ(edit.Fillings, 3) << "it isn't in use";
    edit.Activate(data);
    EXPECT_EQ(edit.Fillings, 4);
}

TEST_F(InplaceEdit, AnEditorWhosePropertiesAreGoneServesTheNextOfItsClass) {
    TqvCustomEdit& edit = editors.AcquireEdit(*properties);
    properties->SetMaxLength(4);
    EXPECT_EQ(&editors.AcquireEdit(*properties), &edit);
    EXPECT_EQ(edit.InnerEdit()->MaxLength(), 4);
    TqvTextEditProperties second, third;
    EXPECT_NE(&editors.AcquireEdit(second), &edit);

    properties.reset();
    TqvCustomEditProperties of_another_class;
    EXPECT_NE(&editors.AcquireEdit(of_another_class), &edit);
    EXPECT_EQ(&editors.GetEditByPropertiesClass(TqvTextEditProperties::Info()), &edit);
    EXPECT_EQ(&editors.AcquireEdit(third), &edit);
    EXPECT_EQ(edit.InnerEdit()->MaxLength(), 0);
    EXPECT_EQ(editors.Count(), 3);
}

}  // namespace kwv

// A form for editors, and the steps that every kind of editor has to pass:
//
//     TEST_F(Dial, PassesTheStepsOfEveryEditor) {
//         CheckEditor<TqvDial>({.Value = 3, .Change = [](Hand& hand, TqvCustomEdit&) { hand.Key(u"Up"_s); }});
//     }
#pragma once

#include "library/editors/control/custom_edit.h"
#include "library/editors/start_up.h"
#include "platform/controls/edit.h"
#include "platform/objects/class_info.h"
#include "platform/objects/object_text.h"
#include "tests/platform/windows/witness.h"
#include "tests/support/picture.h"

#include <set>

namespace kwv {

// Calls the visitor for each published value of an object and of its parts, with its path: "Style.Font.Height".
template <class Visitor>
void ForEachPublished(TPersistent& object, const Visitor& visit, const QString& path = {}) {
    for (const PropertyInfo* const property : object.Class().Properties()) {
        const QString name = path + property->Name;
        if (property->Kind == PropertyKind::Event || property->Kind == PropertyKind::Reference)
            continue;
        if (!visit(object, *property, name) || property->Set)
            continue;
        TPersistent* const part = property->Get(object).ToObject();
        if (auto* const items = dynamic_cast<TCollection*>(part))
            for (int index = 0; index < items->Count(); ++index)
                ForEachPublished(items->Item(index), visit, name + u"[%1]."_s.arg(index));
        else if (part)
            ForEachPublished(*part, visit, name + u'.');
    }
}

// All published values, one on a line.
inline std::string PublishedValues(TPersistent& object) {
    QString lines;
    ForEachPublished(object, [&](TPersistent& holder, const PropertyInfo& property, const QString& name) {
        if (property.Set)
            lines += name + u" = "_s + property.Get(holder).ToString() + u'\n';
        return true;
    });
    return lines.toStdString();
}

inline Variant AnotherValue(const PropertyInfo& property, const Variant& value) {
    switch (property.Kind) {
        case PropertyKind::Boolean: return !value.ToBool();
        case PropertyKind::Integer: return value.ToInt64() + 1;
        case PropertyKind::Float: return value.ToDouble() + 1.5;
        case PropertyKind::Color: return TColor(0x123456);
        case PropertyKind::Cursor: return crCross;
        case PropertyKind::Enumeration: return (value.ToInt() + 1) % int(property.Names.size());
        case PropertyKind::Set: return value.ToInt() ^ 1;
        case PropertyKind::Text: return u"7"_s;
        default: return value;
    }
}

// Gives each published setting another value than it has, and each collection one more item. The flags of
// AssignedValues follow from the settings.
inline void ChangeAllPublished(TPersistent& object, const QStringList& except = {}) {
    ForEachPublished(object, [&](TPersistent& holder, const PropertyInfo& property, const QString&) {
        if (property.Name == u"AssignedValues" || except.contains(property.Name))
            return false;
        if (property.Set)
            property.Set(holder, AnotherValue(property, property.Get(holder)));
        else if (auto* const items = dynamic_cast<TCollection*>(property.Get(holder).ToObject()))
            items->Add();
        return true;
    });
}

struct EditorCase {
    // What the editor shows at first.
    Variant Value;
    // Something that a person does to the focused editor, and that changes its value.
    std::function<void(Hand& hand, TqvCustomEdit& edit)> Change;
    // What its properties need for that, such as items to choose from.
    std::function<void(TqvCustomEditProperties& properties)> Prepare = {};
    // Names of published settings that can't be given just any value.
    QStringList LeaveAlone = {};
};

class EditorTest : public WindowTest {
protected:
    EditorTest() { form->SetClientSize(400, 400); }
    ~EditorTest() override { form.reset(); }

    // In the box font and without the native look, below what is on the form already.
    template <class Edit>
    Edit& AddEditor(const Variant& value, EditPlacement placement = EditPlacement::Standalone) {
        Edit& edit = *Create<Edit>(form.get(), placement);
        Place(edit);
        edit.SetEditValue(value);
        return edit;
    }
    void Place(TqvCustomEdit& edit) {
        int top = 10;
        for (const TControl* const above : form->Controls())
            top = std::max(top, above->BoundsRect().Bottom + 10);
        edit.Style().LookAndFeel().SetNativeStyle(false);
        edit.Style().SetFont(BoxFont());
        edit.SetBounds(10, top, edit.Width() > 0 ? edit.Width() : 121, edit.Height() > 0 ? edit.Height() : 21);
        edit.SetParent(form.get());
    }

    // The program stores meanwhile what is typed here.
    void LookAtAnotherWindow() {
        form->OnDeactivate = [this](TPersistent&) { form->StoreTyping(); };
        const auto other = MakeOwned<TForm>();
        other->Show();
        Settle();
        other->Hide();
        Settle();
        form->OnDeactivate = {};
    }

    template <class Edit>
    void CheckEditor(const EditorCase& editor) {
        CheckAssign<Edit>(editor);
        CheckStoredForm<Edit>(editor);
        CheckMissingValue<Edit>(editor);
        CheckRepositoryItem<Edit>(editor);
        CheckPermission<Edit>(editor);
        CheckStoreTyping<Edit>(editor);
        CheckEscape<Edit>(editor);
        CheckReleaseInOnChange<Edit>(editor);
    }

private:
    template <class Edit>
    using PropertiesOf = std::remove_reference_t<decltype(std::declval<Edit>().Properties())>;

    template <class Edit>
    Edit& AddPrepared(const EditorCase& editor) {
        Edit& edit = *Create<Edit>(form.get());
        if (editor.Prepare)
            editor.Prepare(edit.Properties());
        Place(edit);
        edit.SetEditValue(editor.Value);
        return edit;
    }

    // The person enters the editor, tries the change, and leaves. Answers whether the value is another one then.
    bool TryToChange(TqvCustomEdit& edit, const EditorCase& editor) {
        const Owned<TWitness> elsewhere(Add("Elsewhere", 300, 10));
        const Variant before = edit.EditValue();
        Show();
        edit.SetFocus();
        Settle();
        editor.Change(hand, edit);
        elsewhere->SetFocus();
        Settle();
        return !edit.EditValue().IsSameAs(before);
    }

    template <class Edit>
    void CheckAssign(const EditorCase& editor) {
        SCOPED_TRACE("Assign copies the settings, as one change");
        PropertiesOf<Edit> source, copy;
        ChangeAllPublished(source, editor.LeaveAlone);
        int changes = 0;
        copy.OnPropertiesChanged = [&](TPersistent&) { ++changes; };
        copy.Assign(source);
        EXPECT_EQ(PublishedValues(copy), PublishedValues(source));
        EXPECT_EQ(changes, 1);
    }

    template <class Edit>
    void CheckStoredForm(const EditorCase& editor) {
        SCOPED_TRACE("a stored form gives the settings back, and fires no change event");
        RegisterClass(Edit::Info());
        const auto written = MakeOwned<TForm>(), read = MakeOwned<TForm>();
        Edit& edit = *Create<Edit>(written.get());
        edit.SetName(u"Editor"_s);
        edit.SetParent(written.get());
        edit.SetEditValue(editor.Value);
        // A control that follows its parent has no colour or font of its own to store.
        ChangeAllPublished(edit, editor.LeaveAlone + QStringList{u"ParentColor"_s, u"ParentFont"_s});
        int events = 0;
        const TNotifyEvent count = [&](TPersistent&) { ++events; };
        edit.Properties().OnChange = edit.Properties().OnEditValueChanged = count.Named(u"Count"_s);

        const QString text = WriteComponent(*written);
        ReadComponent(text, *read, {{u"Count"_s, count}});
        EXPECT_EQ(WriteComponent(*read).toStdString(), text.toStdString());
        Edit& loaded = dynamic_cast<Edit&>(*read->FindComponent(u"Editor"_s));
        EXPECT_EQ(PublishedValues(loaded.Properties()), PublishedValues(edit.Properties()));
        EXPECT_EQ(events, 0);

        if (!Edit::Info().FindProperty(u"EditValue"_s))
            return;
        edit.SetEditValue(Variant::Null());
        const auto emptied = MakeOwned<TForm>();
        ReadComponent(WriteComponent(*written), *emptied, {{u"Count"_s, count}});
        EXPECT_TRUE(dynamic_cast<Edit&>(*emptied->FindComponent(u"Editor"_s)).EditValue().IsNull());
    }

    template <class Edit>
    void CheckMissingValue(const EditorCase& editor) {
        SCOPED_TRACE("what a column answers while no record has the focus looks like Null");
        const Owned<Edit> edit(&AddPrepared<Edit>(editor));
        Show();
        edit->SetEditValue(Variant::Null());
        const QImage none = edit->TWinControl::Picture();
        edit->SetEditValue(Variant());
        EXPECT_EQ(edit->TWinControl::Picture(), none);
    }

    template <class Edit>
    void CheckRepositoryItem(const EditorCase& editor) {
        SCOPED_TRACE("a repository item drives two editors");
        auto item = MakeOwned<TqvEditRepositoryItemOf<PropertiesOf<Edit>>>();
        if (editor.Prepare)
            editor.Prepare(item->Properties());
        std::set<TPersistent*> senders;
        const Owned<Edit> first(&AddPrepared<Edit>(editor)), second(&AddPrepared<Edit>(editor));
        first->SetRepositoryItem(item.get());
        second->SetRepositoryItem(item.get());
        item->Properties().OnChange = [&](TPersistent& sender) { senders.insert(&sender); };

        item->Properties().SetReadOnly(true);
        EXPECT_FALSE(TryToChange(*first, editor));
        item->Properties().SetReadOnly(false);
        EXPECT_TRUE(TryToChange(*first, editor));
        EXPECT_TRUE(TryToChange(*second, editor));
        EXPECT_THAT(senders, ::testing::UnorderedElementsAre(first.get(), second.get()));

        item.reset();
        EXPECT_EQ(&first->ActiveProperties(), &first->Properties());
    }

    template <class Edit>
    void CheckPermission(const EditorCase& editor) {
        SCOPED_TRACE("the value changes only when it may");
        const Owned<Edit> edit(&AddPrepared<Edit>(editor));
        edit->Properties().SetReadOnly(true);
        EXPECT_FALSE(TryToChange(*edit, editor)) << "read-only";
        edit->Properties().SetReadOnly(false);
        edit->OnEditing = [](TPersistent&, bool& can_edit) { can_edit = false; };
        EXPECT_FALSE(TryToChange(*edit, editor)) << "refused by OnEditing";
        edit->OnEditing = nullptr;
        EXPECT_TRUE(TryToChange(*edit, editor));
    }

    template <class Edit>
    void CheckStoreTyping(const EditorCase& editor) {
        SCOPED_TRACE("a program has it stored while the person goes on");
        const Owned<Edit> left(&AddPrepared<Edit>(editor)), edit(&AddPrepared<Edit>(editor));
        EXPECT_TRUE(TryToChange(*left, editor));
        int exits = 0;
        edit->OnExit = [&](TPersistent&) { ++exits; };
        edit->SetFocus();
        Settle();
        editor.Change(hand, *edit);
        const auto caret_and_selection = [inner = edit->InnerEdit()] {
            return inner ? std::pair(inner->Caret(), inner->SelText()) : std::pair(0, QString());
        };
        const auto before = caret_and_selection();
        form->StoreTyping();
        EXPECT_TRUE(edit->EditValue().IsSameAs(left->EditValue()));
        EXPECT_EQ(caret_and_selection(), before);
        LookAtAnotherWindow();
        EXPECT_EQ(caret_and_selection(), before);
        EXPECT_TRUE(edit->Focused());
        EXPECT_EQ(exits, 0);
    }

    template <class Edit>
    void CheckEscape(const EditorCase& editor) {
        SCOPED_TRACE("Escape brings back the value that the program has set since the editor was entered");
        const Owned<Edit> other(&AddPrepared<Edit>(editor)), edit(&AddPrepared<Edit>(editor));
        if (!edit->CanResetOnEscape())
            return;
        EXPECT_TRUE(TryToChange(*other, editor));
        const Variant value = edit->EditValue();
        edit->SetEditValue(other->EditValue());
        edit->SetFocus();
        Settle();
        edit->SetEditValue(value);
        editor.Change(hand, *edit);
        hand.Key(u"Esc"_s);
        EXPECT_TRUE(edit->EditValue().IsSameAs(value));
    }

    template <class Edit>
    void CheckReleaseInOnChange(const EditorCase& editor) {
        SCOPED_TRACE("it is released inside its own OnChange");
        const WeakLink<Edit> edit = AddPrepared<Edit>(editor);
        Show();
        edit->SetFocus();
        Settle();
        edit->Properties().OnChange = [&](TPersistent&) { Release(edit.Get()); };
        editor.Change(hand, *edit);
        EXPECT_FALSE(edit);
    }

    StartUp editors_{LibraryEditorsStartUp()};
};

}  // namespace kwv

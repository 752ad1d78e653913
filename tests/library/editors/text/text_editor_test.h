// Text editors on a form, and two kinds that bring out what the text editor leaves to its descendants.
#pragma once

#include "library/editors/text/lookup_data.h"
#include "library/editors/text/lookup_list.h"
#include "library/editors/text/text_edit.h"
#include "platform/objects/class_info.h"
#include "platform/values/formats.h"
#include "platform/windows/dialogs.h"
#include "tests/platform/windows/witness.h"
#include "tests/support/picture.h"

#include <QCoreApplication>
#include <QInputMethodEvent>

namespace kwv {

struct NumberProperties : TqvCustomTextEditProperties {
    using TqvCustomTextEditProperties::TqvCustomTextEditProperties;
    static const ClassInfo& Info() {
        static const ClassInfo info =
            Describe<NumberProperties>("NumberProperties", TqvCustomTextEditProperties::Info());
        return info;
    }
    const ClassInfo& Class() const override { return Info(); }
    bool IsOrderedValue() const override { return true; }
    bool UsesThousandSeparator(Synchronizing synchronizing) const override {
        return Grouped && synchronizing == Synchronizing::No;
    }
    bool Grouped = false;
};

struct TNumberEdit : EditorWith<TqvCustomTextEdit, NumberProperties> {
    using EditorWith::EditorWith;
    Variant ConvertDisplayValueToEditValue(const Variant& text, EditFocus) override {
        const std::optional<double> number = TryStrToFloat(text.ToString().remove(u','));
        return number ? Variant(*number) : Variant::Null();
    }
};

struct ListedItems : TqvCustomTextEditLookupData {
    using TqvCustomTextEditLookupData::TqvCustomTextEditLookupData;
    TqvCustomEditListBox* CreateListBox(TWinControl& owner) override { return Create<TqvCustomEditListBox>(&owner); }
    QString GetItem(int index) const override {
        ++AskedItems;
        return Prefix + TqvCustomTextEditLookupData::GetItem(index);
    }
    QString Prefix;
    mutable int AskedItems = 0;
};

struct ChoiceProperties : TqvCustomTextEditProperties {
    using TqvCustomTextEditProperties::TqvCustomTextEditProperties;
    static const ClassInfo& Info() {
        static const ClassInfo info =
            Describe<ChoiceProperties>("ChoiceProperties", TqvCustomTextEditProperties::Info());
        return info;
    }
    const ClassInfo& Class() const override { return Info(); }
    TqvEditEditingStyle GetEditingStyle() const override { return Style; }
    TqvTextEditLookupDataClass GetLookupDataClass() const override { return LookupDataOf<ListedItems>; }
    TqvEditEditingStyle Style = TqvEditEditingStyle::Edit;
};

struct TChoiceEdit : EditorWith<TqvCustomTextEdit, ChoiceProperties> {
    using EditorWith::EditorWith;
    bool CanNavigateLookupItems() const override { return true; }
};

// Numbers are written as 1,234.5.
struct EnglishFormats {
    EnglishFormats() { SetLocaleForTests(u"en_US"_s); }
    ~EnglishFormats() {
        UnpinFormats();
        SetLocaleForTests({});
    }
};

class TextEditorTest : public WindowTest {
protected:
    template <class Edit = TqvTextEdit>
    Edit& AddEdit(const Variant& value = Variant::Null(), EditPlacement placement = EditPlacement::Standalone) {
        Edit& edit = *Create<Edit>(form.get(), placement);
        edit.Style().LookAndFeel().SetNativeStyle(false);
        edit.Style().SetFont(BoxFont());
        edit.SetBounds(10, 10 + 30 * form->ControlCount(), 121, 21);
        edit.SetParent(form.get());
        edit.SetEditValue(value);
        return edit;
    }
    void Enter(TqvCustomTextEdit& edit) {
        Show();
        edit.SetFocus();
        Settle();
        log.clear();
    }
    TNotifyEvent Logging(const char* what) {
        return [this, what](TPersistent&) { log.emplace_back(what); };
    }
    void Compose(const QString& composing, const QString& committed = {}) {
        QInputMethodEvent event(composing, {});
        event.setCommitString(committed);
        QCoreApplication::sendEvent(form->Widget(), &event);
        Settle();
    }
    // The text with its selection in brackets: "ab[cd]", or "ab[]cd" for a caret.
    static std::string Shown(const TqvCustomTextEdit& edit) {
        const int start = edit.SelStart();
        return edit.Text().insert(start + edit.SelLength(), u']').insert(start, u'[').toStdString();
    }

private:
    EnglishFormats formats_;
};

}  // namespace kwv

#include "tests/library/whole/typed_texts.h"

#include "platform/windows/desk.h"
#include "platform/windows/form.h"

#include <gtest/gtest.h>

namespace kwv {

std::optional<TypingPlace> TypingPlace::OfFocus() {
    TControl* control = Desk::Get().Focus();
    while (control && !dynamic_cast<TqvGridSite*>(control)) {
        auto* const editor = dynamic_cast<TqvCustomTextEdit*>(control);
        if (editor && !editor->IsInplace())
            return TypingPlace{editor};
        control = control->Parent();
    }
    auto* const view =
        control ? dynamic_cast<TqvGridTableView*>(&static_cast<TqvGridSite*>(control)->GridView()) : nullptr;
    const TqvCustomGridRecord* const record = view ? view->Controller().FocusedRecord() : nullptr;
    const TqvCustomGridTableItem* const item = view ? view->Controller().FocusedItem() : nullptr;
    if (!record || !record->IsData() || record->IsSpecial() || !item)
        return {};
    return TypingPlace{view, record->RecordIndex(), item->ID()};
}

// The view of a hidden level has no records of the application.
bool TypingPlace::Exists() const { return Editor() || (Column() && Record < View()->DataController().RecordCount()); }

QString TypingPlace::Value() const {
    return Editor() ? Editor()->EditValue().ToString()
                    : View()->DataController().GetDisplayText(Record, Column()->Index());
}

QString TypingPlace::ShownText() const {
    const TqvCustomTextEdit* const editor = Editor() ? Editor() : OpenEditor();
    return editor ? editor->ComposeDisplayText() : Value();
}

TqvCustomTextEdit* TypingPlace::OpenEditor() const {
    if (Editor())
        return Editor()->IsFocusedOrActive() ? Editor() : nullptr;
    const TqvGridTableController& controller = View()->Controller();
    const TqvCustomGridRecord* const record = controller.FocusedRecord();
    const bool is_open = controller.EditingItem() == Column() && record && record->RecordIndex() == Record;
    return is_open ? dynamic_cast<TqvCustomTextEdit*>(controller.EditingController().Editor()) : nullptr;
}

bool TypingPlace::IsInEdit() const {
    if (OpenEditor())
        return true;
    const TqvGridTableView* const view = View();
    return view && view->DataController().IsEditing() && view->DataController().GetEditingRecordIndex() == Record;
}

void TypedTexts::Validate(TPersistent&, Variant& text, QString& error_text, bool& error) {
    error = IsRefused(text.ToString());
    error_text = u"There is an x in it"_s;
}

void TypedTexts::Note(const TypingPlace& place, const QString& text) {
    std::erase_if(texts_, [&](const Typed& typed) { return typed.Place == place; });
    texts_.push_back({place, IsRefused(text) ? place.Value() : text});
    if (IsRefused(text))
        stored_.insert(place.Value());
}

void TypedTexts::NotePosted(const TqvGridTableView& view) {
    for (int record = 0; record < view.DataController().RecordCount(); ++record)
        for (int item = 0; item < view.ItemCount(); ++item)
            stored_.insert(view.DataController().GetDisplayText(record, item));
}

void TypedTexts::NoteMove(const TqvGridTableView& view, int record, int by) {
    if (by < 0)
        std::erase_if(texts_, [&](const Typed& typed) {
            const TqvGridTableView* const holder = typed.Place.View();
            const bool is_below = holder && holder->MasterGridView() == &view && holder->MasterRecordIndex() == record;
            return is_below || (holder == &view && typed.Place.Record == record);
        });
    for (Typed& typed : texts_)
        if (typed.Place.View() == &view && typed.Place.Record >= record)
            typed.Place.Record += by;
}

void TypedTexts::Forget(const TqvGridTableView& view) {
    std::erase_if(texts_, [&](const Typed& typed) {
        TqvGridTableView* const holder = typed.Place.View();
        if (holder == &view)
            return !view.DataController().IsProviderMode();
        return holder && (holder->IsDetailOf(view) || &holder->PatternGridView() == &view);
    });
}

std::vector<TypingPlace> TypedTexts::InEdit() const {
    std::vector<TypingPlace> places;
    for (const Typed& typed : texts_)
        if (typed.Place.Exists() && typed.Place.IsInEdit())
            places.push_back(typed.Place);
    return places;
}

void TypedTexts::TakeBack(const std::vector<TypingPlace>& places) {
    for (Typed& typed : texts_)
        if (typed.Place.Exists() && std::ranges::find(places, typed.Place) != places.end())
            stored_.insert(typed.Text =
                               IsRefused(typed.Place.ShownText()) ? typed.Place.Value() : typed.Place.ShownText());
}

int TypedTexts::RefusedCount() const {
    return int(std::ranges::count_if(
        texts_, [](const Typed& typed) { return typed.Place.Exists() && IsRefused(typed.Place.ShownText()); }));
}

void TypedTexts::Check() {
    std::erase_if(texts_, [this](const Typed& typed) {
        if (!typed.Place.Holder && typed.Place.Record >= 0)
            EXPECT_TRUE(stored_.contains(typed.Text)) << typed.Text.toStdString() << " has never been stored";
        return !typed.Place.Exists();
    });
    for (Typed& typed : texts_)
        Check(typed);
}

void TypedTexts::Check(Typed& typed) {
    const TypingPlace& place = typed.Place;
    const QString shown = place.ShownText();
    if (place.Editor() && place.OpenEditor() && shown.startsWith(u"item"_s))
        typed.Text = shown;  // chosen from its list
    // An editor is left when another control of its form gets the focus.
    const bool is_open = place.OpenEditor() || (place.Editor() && !GetParentForm(place.Editor())->Active());
    if (is_open && !IsRefused(shown)) {
        EXPECT_EQ(shown.toStdString(), typed.Text.toStdString()) << "it has gone from its editor";
        return;
    }
    EXPECT_EQ(place.Value().toStdString(), typed.Text.toStdString()) << "it isn't in the data";
    if (!is_open && (!place.Editor() || place.Editor()->IsWindowVisible()))
        EXPECT_EQ(shown.toStdString(), place.Value().toStdString()) << "what is shown isn't what is stored";
}

}  // namespace kwv

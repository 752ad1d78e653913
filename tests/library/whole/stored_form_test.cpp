// One form with a component of every class that the library's start registers.
#include "library/editors/description/editor_registry.h"
#include "library/start_up.h"
#include "platform/objects/class_info.h"
#include "platform/objects/class_registry.h"
#include "platform/objects/object_text.h"
#include "platform/windows/form.h"

#include <gtest/gtest.h>

namespace kwv {

namespace {

// What can't stand on a form by itself, and what it stands in. The first ancestor that is listed counts.
// clang-format off
constexpr struct {
    QStringView Class, Holder;
} Holders[] = {
    {u"TMenuItem",             u"TPopupMenu"},
    {u"TqvRepositoryItem",     u"TqvStyleRepository"},
    {u"TqvEditRepositoryItem", u"TqvEditRepository"},
    {u"TqvTabSheet",           u"TqvPageControl"},
    {u"TqvGridLevel",          u"TqvGridControl"},
    {u"TqvGridTableView",      u"TqvGridControl"},
    {u"TqvGridColumn",         u"TqvGridTableView"},
};
// clang-format on

QString HolderOf(const ClassInfo& info) {
    for (const ClassInfo* kind = &info; kind; kind = kind->Parent())
        for (const auto& [name, holder] : Holders)
            if (kind->Name() == name)
                return holder.toString();
    return {};
}

std::vector<const ClassInfo*> RegisteredBelow(const ClassInfo& ancestor) {
    std::vector<const ClassInfo*> classes = AllRegisteredClasses();
    std::erase_if(classes, [&](const ClassInfo* info) { return !info->InheritsFrom(ancestor); });
    return classes;
}

std::vector<QString> EditorKinds() {
    const TqvRegisteredClasses& registered = GetRegisteredEditProperties();
    std::vector<QString> names;
    for (int index = 0; index < registered.Count(); ++index)
        names.push_back(registered.Item(index).Name());
    return names;
}

// Controls stand side by side, and the table has a column for each kind of editor.
QString ObjectsIn(const QString& holder) {
    QString text;
    for (int place = 0; const ClassInfo* const info : RegisteredBelow(TComponent::Info())) {
        if (HolderOf(*info) != holder)
            continue;
        text += u"object A%1: %1\n"_s.arg(info->Name());
        if (holder.isEmpty() && info->InheritsFrom(TControl::Info())) {
            text += u"Left = %1\nTop = %2\n"_s.arg(place % 6 * 200).arg(place / 6 * 120);
            ++place;
        }
        if (info->Name() == u"TqvGridLevel")
            text += u"GridView = ATqvGridTableView\n"_s;
        text += ObjectsIn(info->Name()) + u"end\n"_s;
    }
    if (holder == u"TqvGridTableView")
        for (const QString& kind : EditorKinds())
            text += u"object A%1: TqvGridColumn\nPropertiesClassName = '%1'\nend\n"_s.arg(kind);
    return text;
}

QString ReadPaintedAndWritten(const QString& text) {
    const auto form = MakeOwned<TForm>();
    ReadComponent(text, *form);
    form->Show();
    EXPECT_FALSE(form->Picture().isNull());
    return WriteComponent(*form);
}

QString FormOfEverything() {
    return u"object Form: TForm\nWidth = 1200\nHeight = 900\n"_s + ObjectsIn({}) + u"end\n"_s;
}

using Pictures = std::map<QString, QImage>;

Pictures PicturesOf(TForm& form) {
    Pictures pictures;
    for (TComponent* const component : form.Components())
        if (auto* const control = dynamic_cast<TWinControl*>(component))
            pictures[control->Name()] = control->Picture();
    return pictures;
}

}  // namespace

TEST(StoredForm, HoldsEveryRegisteredClass) {
    const StartUp library = StartLibrary();
    const QString written = ReadPaintedAndWritten(FormOfEverything());
    EXPECT_EQ(ReadPaintedAndWritten(written).toStdString(), written.toStdString());

    for (const ClassInfo* const info : RegisteredBelow(TComponent::Info()))
        EXPECT_TRUE(written.contains(u": %1\n"_s.arg(info->Name()))) << qPrintable(info->Name());
    EXPECT_GT(EditorKinds().size(), 15u);
    for (const QString& kind : EditorKinds())
        EXPECT_TRUE(written.contains(u"'%1'"_s.arg(kind))) << qPrintable(kind);
    for (const auto name : {u"TComPort", u"TqvDateEdit", u"TqvFilterControl", u"TqvPageControl", u"TqvGridControl"})
        EXPECT_TRUE(FindClass(QString::fromUtf16(name))) << qPrintable(QString::fromUtf16(name));
}

// A designer copies a component by its own text. What each one makes for itself doesn't belong there.
TEST(StoredForm, HasComponentsThatCanBeCopied) {
    const StartUp library = StartLibrary();
    const auto form = MakeOwned<TForm>();
    ReadComponent(FormOfEverything(), *form);
    for (TComponent* const component : std::vector(form->Components())) {
        const auto other = MakeOwned<TForm>();
        auto* const copy = dynamic_cast<TControl*>(component->Class().Create()(other.get()));
        if (!copy || component->GetParentComponent() != form.get())
            continue;
        copy->SetParent(other.get());
        const QString text = WriteComponent(*component);
        EXPECT_NO_THROW(ReadComponent(text, *copy)) << qPrintable(text);
        EXPECT_EQ(copy->Components().size(), component->Components().size()) << qPrintable(text);
    }
}

// Whatever a control shows in the new language when it is opened, one that is open already must show as well.
TEST(StoredForm, FollowsTheLanguage) {
    const StartUp library = StartLibrary();
    const auto open = [] {
        Owned<TForm> form = MakeOwned<TForm>();
        ReadComponent(FormOfEverything(), *form);
        form->Show();
        return form;
    };
    Pictures before, followed, opened;
    {
        const auto form = open();
        before = PicturesOf(*form);
        SetLibraryTextTranslator([](const QString& text) { return u'[' + text + u']'; });
        followed = PicturesOf(*form);
    }
    opened = PicturesOf(*open());
    SetLibraryTextTranslator({});
    int changed = 0;
    for (const auto& [name, picture] : opened) {
        EXPECT_EQ(followed[name], picture) << qPrintable(name);
        changed += before[name] != picture;
    }
    EXPECT_GT(changed, 0);
}

}  // namespace kwv

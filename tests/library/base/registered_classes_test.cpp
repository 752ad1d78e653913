// Both registries of classes.
#include "library/base/registered_classes.h"
#include "platform/base/library_texts.h"

#include <gtest/gtest.h>

namespace kwv {

namespace {

const ClassInfo Root("TRoot", nullptr);
const ClassInfo Edit("TEdit", &Root);
const ClassInfo TextEdit("TTextEdit", &Edit);
const ClassInfo MaskEdit("TMaskEdit", &TextEdit);
const ClassInfo Image("TImage", &Root);

struct Helper {
    QString Name;
};

TEST(RegisteredClassList, AnswersWithTheNearestAncestorWhateverTheOrder) {
    const Helper for_edit, for_text, for_image;
    std::vector<std::pair<const ClassInfo*, const Helper*>> pairs = {
        {&Edit, &for_edit}, {&TextEdit, &for_text}, {&Image, &for_image}};
    std::ranges::sort(pairs);
    do {
        TqvRegisteredClassList<Helper> list;
        for (const auto& [item_class, helper] : pairs)
            list.Register(*item_class, *helper);
        EXPECT_EQ(list.GetRegisteredClass(MaskEdit), &for_text);
        EXPECT_EQ(list.GetRegisteredClass(TextEdit), &for_text);
        EXPECT_EQ(list.GetRegisteredClass(Edit), &for_edit);
        EXPECT_EQ(list.GetRegisteredClass(Root), nullptr);
    } while (std::ranges::next_permutation(pairs).found);
}

TEST(RegisteredClassList, PrefersTheLaterOfTwoAndForgetsExactPairs) {
    const Helper first, second;
    TqvRegisteredClassList<Helper> list;
    list.Register(Edit, first);
    list.Register(Edit, second);
    EXPECT_EQ(list.GetRegisteredClass(Edit), &second);
    list.Unregister(TextEdit, second);
    EXPECT_EQ(list.Count(), 2);
    list.Unregister(Edit, second);
    EXPECT_EQ(list.GetRegisteredClass(Edit), &first);
}

TEST(RegisteredClasses, AreShownByTheTextBeforeTheBarAndSorted) {
    TqvRegisteredClasses classes;
    const auto texts = [&] {
        QStringList shown;
        for (int i = 0; i < classes.Count(); ++i)
            shown += classes.DisplayText(i);
        return shown.join(u' ');
    };
    classes.Register(TextEdit, u"text|A line of text"_s);
    classes.Register(Image, u"Table"_s);
    classes.Register(TextEdit, u"again"_s);
    EXPECT_EQ(texts(), u"text Table"_s);
    classes.SetSorted(true);
    classes.Register(Edit, u"Edit|Anything"_s);
    EXPECT_EQ(texts(), u"Edit Table text"_s);

    classes.Register(MaskEdit, [] { return u"Mask|A masked text"_tr; });
    SetLibraryTextTranslator([](const QString& text) { return u"A "_s + text; });
    EXPECT_EQ(texts(), u"A Mask Edit Table text"_s) << "a description is asked for in each language";
    SetLibraryTextTranslator({});
    classes.Unregister(MaskEdit);

    EXPECT_EQ(classes.FindByClassName(u"TTextEdit"_s), &TextEdit);
    EXPECT_EQ(classes.FindByClassName(u"ttextedit"_s), nullptr);
    classes.Unregister(Image);
    EXPECT_EQ(&classes.Item(1), &TextEdit);
    EXPECT_EQ(FindClass(u"TTextEdit"_s), nullptr) << "only a registry for forms tells them";
}

}  // namespace

}  // namespace kwv

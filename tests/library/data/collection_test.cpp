// What editors and summaries share of the data layer.
#include "library/data/collection.h"
#include "library/data/data_binding.h"
#include "library/data/values/text_match.h"

#include <gtest/gtest.h>

namespace kwv {

namespace {

class Numbered : public TCollectionItem {
public:
    using TCollectionItem::TCollectionItem;
    void Assign(const TPersistent& source) override { Number = dynamic_cast<const Numbered&>(source).Number; }
    int Number = 0;
};

class Items : public TqvCollection {
public:
    Items(int count, int number)
        : TqvCollection(nullptr, TCollectionItem::Info(),
                        [](TCollection* collection) { return std::make_unique<Numbered>(collection); }) {
        for (int i = 0; i < count; ++i)
            dynamic_cast<Numbered&>(Add()).Number = number;
    }
};

}  // namespace

TEST(KeptCollection, KeepsItsItemsWhenItTakesOverOthers) {
    for (const int count : {5, 3, 1, 0}) {
        Items items(count, 1);
        const TCollectionItem* first = count > 0 ? &items.Item(0) : nullptr;
        items.Assign(Items(3, 2));
        ASSERT_EQ(items.Count(), 3);
        EXPECT_TRUE(!first || first == &items.Item(0));
        for (int i = 0; i < 3; ++i)
            EXPECT_EQ(dynamic_cast<Numbered&>(items.Item(i)).Number, 2);
    }
}

TEST(TextMatchesPattern, BeginsWithoutRegardToCase) {
    EXPECT_TRUE(TextMatchesPattern(u"Äpfel"_s, u"äp"_s, true));
    EXPECT_FALSE(TextMatchesPattern(u"Äpfel"_s, u"äp"_s, false));
    EXPECT_FALSE(TextMatchesPattern(u"Äp"_s, u"äpfel"_s, true));
    EXPECT_FALSE(TextMatchesPattern(u"Äp"_s, QString(), true));
}

TEST(DataBinding, TellsOfAChangeOfStateOnce) {
    TqvCustomDataBinding binding(nullptr, nullptr);
    int told = 0;
    binding.OnStateChange = [&] { ++told; };
    binding.SetReadOnly(true);
    binding.SetReadOnly(true);
    EXPECT_EQ(told, 1);
    EXPECT_FALSE(binding.TryModify());
}

}  // namespace kwv

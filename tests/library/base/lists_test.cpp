// Widths that share a space, items used last, collections that stay sorted.
#include "library/base/auto_widths.h"
#include "library/base/interfaced_collection.h"
#include "library/base/recent_items.h"
#include "platform/base/change_lock.h"

#include <QStringList>
#include <gmock/gmock.h>
#include <gtest/gtest.h>

namespace kwv {

namespace {

TEST(AutoWidths, ShareTheSpaceButNoneFallsBelowItsMinimum) {
    constexpr bool Fixed = true;
    const struct {
        const char* Name;
        std::vector<TqvAutoWidthItem> Items;
        int Space;
        std::vector<int> Results;
    } cases[] = {
        {"equal", {{100}, {100}, {100}}, 150, {50, 50, 50}},
        {"a minimum", {{100, 60}, {100}, {100}}, 150, {60, 45, 45}},
        {"one minimum brings about the next", {{100, 80}, {100, 45}, {100, 20}}, 150, {80, 45, 25}},
        {"nothing is left over", {{1}, {1}, {1}}, 100, {33, 34, 33}},
        {"fixed", {{100, 0, Fixed}, {100}, {300}}, 500, {100, 100, 300}},
        {"all fixed", {{100, 0, Fixed}, {50, 0, Fixed}}, 30, {100, 50}},
        {"no space", {{100, 0, Fixed}, {100, 10}, {100, -1}}, 50, {100, 10, 0}},
        {"no widths", {{0, 7}, {0}}, 50, {7, 0}},
        {"nothing", {}, 50, {}},
    };
    for (const auto& row : cases) {
        auto items = row.Items;
        std::vector<int> results;
        for (int pass = 0; pass < 2; ++pass)  // a second time they start anew
            CalculateAutoWidths(items, row.Space);
        for (const TqvAutoWidthItem& item : items)
            results.push_back(item.ResultWidth);
        EXPECT_EQ(results, row.Results) << row.Name;
    }
}

TEST(RecentItems, KeepAnEqualOneAndDropTheOldest) {
    struct Filter {
        int Condition;
        QString Caption;
        bool operator==(const Filter& other) const { return Condition == other.Condition; }
    };
    TqvMRUItems<Filter> items;
    const auto captions = [&] {
        QString all;
        for (const Filter& filter : items.Items())
            all += filter.Caption;
        return all;
    };
    for (int condition = 1; condition <= 4; ++condition)
        items.Add({condition, QString::number(condition)});
    items.Add({2, u"new"_s});
    EXPECT_EQ(captions(), u"2431"_s);
    items.Add(items.Get(0));
    items.SetMaxCount(3);
    EXPECT_EQ(captions(), u"243"_s);
    items.Add({5, u"5"_s});
    EXPECT_EQ(captions(), u"524"_s);
    items.Delete(1);
    items.SetMaxCount(-1);
    EXPECT_EQ(captions(), u"54"_s);
    EXPECT_THROW(items.Delete(2), EListError);
}

class TCaption : public TCollectionItem {
public:
    using TCollectionItem::TCollectionItem;
    void SetText(const QString& text) {
        Text = text;
        Changed(true);
    }
    QString Text;
};

class TCaptions : public TqvOwnedInterfacedCollection {
public:
    TCaptions()
        : TqvOwnedInterfacedCollection(nullptr, TCaption::Info(),
                                       [](TCollection* all) { return std::make_unique<TCaption>(all); }) {
        OnItemsChanged = [this](TqvOwnedInterfacedCollection&, TCollectionItem* item) {
            told += item ? u"1"_s : u"*"_s;
        };
    }
    static const QString& TextOf(const TCollectionItem& item) { return static_cast<const TCaption&>(item).Text; }
    void AddText(const QString& text) {
        const Updating update(*this);
        static_cast<TCaption&>(Add()).Text = text;
    }
    QString Texts() const {
        QString all;
        for (int i = 0; i < Count(); ++i)
            all += TextOf(Item(i));
        return all;
    }
    QString told;

protected:
    int CompareItemOrder(const TCollectionItem& a, const TCollectionItem& b) const override {
        return TextOf(a).compare(TextOf(b));
    }
};

TEST(OwnedCollection, StaysSortedAndReportsOnce) {
    TCaptions captions;
    for (const QString& text : {u"c"_s, u"a"_s, u"b"_s})
        captions.AddText(text);
    EXPECT_EQ(captions.Texts(), u"cab"_s);
    captions.told.clear();
    captions.SetSorted(true);
    EXPECT_EQ(captions.Texts(), u"abc"_s);
    EXPECT_EQ(captions.told, u"*"_s);
    captions.AddText(u"A"_s);
    EXPECT_EQ(captions.Texts(), u"Aabc"_s);
    EXPECT_EQ(captions.told, u"**"_s);

    captions.OnCompareItems = [](const TCollectionItem& a, const TCollectionItem& b) {
        return TCaptions::TextOf(b).compare(TCaptions::TextOf(a), Qt::CaseInsensitive);
    };
    captions.Sort();
    EXPECT_EQ(captions.Texts(), u"cbAa"_s) << "equal ones stay as they stand";
    captions.told.clear();
    captions.Sort();
    EXPECT_EQ(captions.told, u"*"_s) << "whoever sorts after a change of caption counts on the report";
}

TEST(OwnedCollection, ComparesAllAfterAChangeThatMayConcernAll) {
    TCaptions captions;
    captions.SetSorted(true);
    for (const QString& text : {u"c"_s, u"a"_s, u"b"_s})
        captions.AddText(text);
    static_cast<TCaption&>(captions.Item(0)).SetText(u"d"_s);
    EXPECT_EQ(captions.Texts(), u"bcd"_s);
}

TEST(OwnedCollection, MayEndInItsOwnReport) {
    auto captions = std::make_unique<TCaptions>();
    TCaptions& alive = *captions;
    alive.OnItemsChanged = [&](TqvOwnedInterfacedCollection&, TCollectionItem*) { captions.reset(); };
    alive.Add();
    EXPECT_EQ(captions, nullptr);
}

}  // namespace

}  // namespace kwv

// Collections and lists of texts: their order, and what they report.
#include "platform/objects/class_info.h"
#include "platform/objects/collection.h"
#include "platform/objects/string_list.h"

#include <gtest/gtest.h>

namespace kwv {

namespace {

struct TStop : TCollectionItem {
    using TCollectionItem::TCollectionItem;
    void SetPlace(int value) {
        place_ = value;
        Changed(false);
    }
    void Assign(const TPersistent& source) override { SetPlace(dynamic_cast<const TStop&>(source).place_); }
    int place_ = 0;
};

struct TStops : TCollection {
    TStops() : TCollection(nullptr, TStop::Info(), [](TCollection* stops) { return std::make_unique<TStop>(stops); }) {}
    TStop& AddStop(int place) {
        auto& stop = static_cast<TStop&>(Add());
        stop.SetPlace(place);
        return stop;
    }
    QString Places() const {
        QString places;
        for (int i = 0; i < Count(); ++i)
            places += QString::number(static_cast<TStop&>(Item(i)).place_);
        return places;
    }
    void Update(TCollectionItem* item) override { told += item ? QString::number(item->Index()) : u"*"_s; }
    QString told;
};

TEST(Collections, ReportTheItemOrEverythingAndOnceForABracket) {
    TStops stops;
    stops.AddStop(1);
    stops.AddStop(2).SetIndex(0);
    EXPECT_EQ(stops.Places(), u"21"_s);
    EXPECT_EQ(stops.told, u"*0*1*"_s);

    stops.told.clear();
    stops.BeginUpdate();
    stops.AddStop(3);
    stops.Delete(0);
    stops.EndUpdate();
    EXPECT_EQ(stops.told, u"*"_s);
    stops.BeginUpdate();
    stops.EndUpdate();
    EXPECT_EQ(stops.told, u"*"_s);

    TStops copy;
    copy.AddStop(9);
    copy.told.clear();
    copy.Assign(stops);
    EXPECT_EQ(copy.Places(), u"13"_s);
    EXPECT_EQ(copy.told, u"*"_s);
    EXPECT_THROW(copy.Item(2), EListError);
    EXPECT_THROW(copy.Item(0).SetIndex(2), EListError);
    EXPECT_THROW(copy.Assign(TStringList()), EConvertError);
}

TEST(TextLists, MayBeChangedByWhoHearsOfAChange) {
    TStringList list;
    list.SetLines({u"a"_s, u"b"_s});
    list.OnChanging = [&](TPersistent&) {
        list.OnChanging = {};
        list.Clear();
    };
    EXPECT_THROW(list.Delete(1), EListError);
    EXPECT_EQ(list.Count(), 0);
}

TEST(TextLists, KeepObjectsWithTheirTextsInAnyOrder) {
    TStringList list;
    TPersistent pear, apple;
    list.Add(u"pear"_s, &pear);
    list.Add(u"Apple"_s, &apple);
    list.Add(u"fig"_s);
    EXPECT_EQ(list.IndexOf(u"APPLE"_s), 1);
    list.SetSorted(true);
    EXPECT_EQ(list.Lines().join(u' '), u"Apple fig pear"_s);
    EXPECT_EQ(list.GetObject(2), &pear);
    EXPECT_EQ(list.IndexOfObject(&apple), 0);

    EXPECT_EQ(list.Add(u"date"_s), 1);
    EXPECT_EQ(list.Add(u"DATE"_s), 1);
    EXPECT_EQ(list.Count(), 4);
    list.WhenDuplicate = Duplicates::Error;
    EXPECT_THROW(list.Add(u"date"_s), EListError);
    EXPECT_THROW(list.Insert(0, u"zebra"_s), EListError);

    list.SetSorted(false);
    list.SortBy([&](int a, int b) { return int(list.Get(a).size() - list.Get(b).size()); });
    EXPECT_EQ(list.Lines().join(u' '), u"fig date pear Apple"_s);
    list.Move(3, 0);
    EXPECT_EQ(list.GetObject(0), &apple);
}

TEST(TextLists, TakeAnyLineBreakAndGiveOne) {
    TStringList list;
    list.SetText(u"a\nb\r\n\rc=1\r\n"_s);
    EXPECT_EQ(list.Text(), u"a\r\nb\r\n\r\nc=1\r\n"_s);
    list.SetValue(u"C"_s, u"2=3"_s);
    list.SetValue(u"d"_s, u""_s);
    EXPECT_EQ(list.Value(u"c"_s), u"2=3"_s);
    EXPECT_EQ(list.Count(), 5);
    list.SetText({});
    EXPECT_EQ(list.Count(), 0);
}

TEST(TextLists, ReportOnceForABracketAndNothingForAnEmptyOne) {
    TStringList list;
    QString told;
    list.OnChanging = [&](TPersistent&) { told += u'<' + QString::number(list.Count()); };
    list.OnChange = [&](TPersistent&) { told += u'>' + QString::number(list.Count()); };
    list.Add(u"a"_s);
    list.SetText(u"b\nc\nd"_s);
    list.BeginUpdate();
    list.EndUpdate();
    EXPECT_EQ(told, u"<0>1<1>3"_s);
}

}  // namespace

}  // namespace kwv

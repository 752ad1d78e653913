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
    void Update(TCollectionItem* item) override { told += item ? QString::number(item->Index()) : u"*"_qs; }
    QString told;
};

TEST(Collections, ReportTheItemOrEverythingAndOnceForABracket) {
    TStops stops;
    stops.AddStop(1);
    stops.AddStop(2).SetIndex(0);
    EXPECT_EQ(stops.Places(), u"21"_qs);
    EXPECT_EQ(stops.told, u"*0*1*"_qs);

    stops.told.clear();
    stops.BeginUpdate();
    stops.AddStop(3);
    stops.Delete(0);
    stops.EndUpdate();
    EXPECT_EQ(stops.told, u"*"_qs);
    stops.BeginUpdate();
    stops.EndUpdate();
    EXPECT_EQ(stops.told, u"*"_qs);

    TStops copy;
    copy.AddStop(9);
    copy.told.clear();
    copy.Assign(stops);
    EXPECT_EQ(copy.Places(), u"13"_qs);
    EXPECT_EQ(copy.told, u"*"_qs);
    EXPECT_THROW(copy.Item(2), EListError);
    EXPECT_THROW(copy.Item(0).SetIndex(2), EListError);
    EXPECT_THROW(copy.Assign(TStringList()), EConvertError);
}

TEST(TextLists, MayBeChangedByWhoHearsOfAChange) {
    TStringList list;
    list.SetLines({u"a"_qs, u"b"_qs});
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
    list.Add(u"pear"_qs, &pear);
    list.Add(u"Apple"_qs, &apple);
    list.Add(u"fig"_qs);
    EXPECT_EQ(list.IndexOf(u"APPLE"_qs), 1);
    list.SetSorted(true);
    EXPECT_EQ(list.Lines().join(u' '), u"Apple fig pear"_qs);
    EXPECT_EQ(list.GetObject(2), &pear);
    EXPECT_EQ(list.IndexOfObject(&apple), 0);

    EXPECT_EQ(list.Add(u"date"_qs), 1);
    EXPECT_EQ(list.Add(u"DATE"_qs), 1);
    EXPECT_EQ(list.Count(), 4);
    list.WhenDuplicate = Duplicates::Error;
    EXPECT_THROW(list.Add(u"date"_qs), EListError);
    EXPECT_THROW(list.Insert(0, u"zebra"_qs), EListError);

    list.SetSorted(false);
    list.SortBy([&](int a, int b) { return int(list.Get(a).size() - list.Get(b).size()); });
    EXPECT_EQ(list.Lines().join(u' '), u"fig date pear Apple"_qs);
    list.Move(3, 0);
    EXPECT_EQ(list.GetObject(0), &apple);
}

TEST(TextLists, TakeAnyLineBreakAndGiveOne) {
    TStringList list;
    list.SetText(u"a\nb\r\n\rc=1\r\n"_qs);
    EXPECT_EQ(list.Text(), u"a\r\nb\r\n\r\nc=1\r\n"_qs);
    list.SetValue(u"C"_qs, u"2=3"_qs);
    list.SetValue(u"d"_qs, u""_qs);
    EXPECT_EQ(list.Value(u"c"_qs), u"2=3"_qs);
    EXPECT_EQ(list.Count(), 5);
    list.SetText({});
    EXPECT_EQ(list.Count(), 0);
}

TEST(TextLists, ReportOnceForABracketAndNothingForAnEmptyOne) {
    TStringList list;
    QString told;
    list.OnChanging = [&](TPersistent&) { told += u'<' + QString::number(list.Count()); };
    list.OnChange = [&](TPersistent&) { told += u'>' + QString::number(list.Count()); };
    list.Add(u"a"_qs);
    list.SetText(u"b\nc\nd"_qs);
    list.BeginUpdate();
    list.EndUpdate();
    EXPECT_EQ(told, u"<0>1<1>3"_qs);
}

}  // namespace

}  // namespace kwv

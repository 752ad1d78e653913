// A grid as form text.
#include "library/data/controller/filtering/data_filter.h"
#include "library/filtercontrol/control_criteria.h"
#include "library/filtercontrol/filter_control.h"
#include "library/foundation/styles/style.h"
#include "platform/objects/object_text.h"
#include "tests/library/grid/sample_grid.h"
#include "tests/library/grid/table_events.h"

#include <QRegularExpression>

namespace kwv {

class StoredGrid : public SampleGrid {
protected:
    StoredGrid() {
        form->SetName(u"Form"_s);
        grid->SetName(u"Grid"_s);
        view->SetName(u"People"_s);
        view->Level()->SetName(u"PeopleLevel"_s);
        for (TqvGridColumn* const column : {name, city, qty})
            column->SetName(column->Caption());
    }

    TqvGridTableView& AddLevel(TqvGridLevel& parent, const QString& its_name) {
        auto& added = grid->CreateView<TqvGridTableView>();
        added.SetName(its_name);
        added.CreateColumn().SetName(its_name + u"Text"_s);
        TqvGridLevel& level = parent.Add();
        level.SetName(its_name + u"Level"_s);
        level.SetCaption(u'&' + its_name);
        level.SetGridView(&added);
        return added;
    }

    TqvStyle* AddStyle(const QString& its_name, TColor color) {
        auto* const style = Create<TqvStyle>(form.get());
        style->SetName(its_name);
        style->SetColor(color);
        return style;
    }

    const Owned<TForm> copy = MakeOwned<TForm>();
};

TEST_F(StoredGrid, IsReadBackToTheSameTextAndPicture) {
    AddLevel(*AddLevel(grid->Levels(), u"Orders"_s).Level(), u"Notes"_s).Level()->SetMaxDetailHeight(50);
    ShowAllParts(*view, *qty);
    view->Styles().SetContentOdd(AddStyle(u"Stripe"_s, clYellow));
    name->Styles().SetHeader(AddStyle(u"Key"_s, clAqua));
    qty->SetIndex(0);
    qty->SetSortOrder(TqvDataSortOrder::Descending);
    city->SetGroupIndex(0);
    const QString text = WriteComponent(*form);
    const auto picture_of = [](TForm& shown, TqvGridTableView& table) {
        shown.Show();
        table.Site().SetFocus();
        SettleActive();
        table.ViewData().ExpandAll(Recurse::Yes);
        table.Controller().SetFocusedRowIndex(1);
        table.Column(1).SetFocused(true);
        return table.Control()->Picture();
    };
    const QImage picture = picture_of(*form, *view);

    ReadComponent(text, *copy);
    EXPECT_EQ(WriteComponent(*copy).toStdString(), text.toStdString());
    auto& people = dynamic_cast<TqvGridTableView&>(*copy->FindComponent(u"People"_s));
    EXPECT_EQ(people.DataController().RecordCount(), 5);
    EXPECT_EQ(people.Control()->ActiveView(), &people);
    EXPECT_TRUE(people.Control()->Levels().Item(1).Item(0).GridView()->IsPattern());
    EXPECT_EQ(picture_of(*copy, people), picture);
}

TEST_F(StoredGrid, HasColumnsOfAValueTypeThatTheApplicationBrings) {
    static constexpr TqvValueType PartNumber{"PartNumberValueType", Variant::Kind::Text, CellKind::Text};
    GetValueTypeClassList().Register(PartNumber);
    AddColumn("Part", 64, PartNumber).SetName(u"Part"_s);
    Data().SetValue(2, 3, u"K-17"_s);
    ReadComponent(WriteComponent(*form), *copy);
    const auto& people = dynamic_cast<TqvGridTableView&>(*copy->FindComponent(u"People"_s));
    EXPECT_EQ(people.Column(3).DataBinding().ValueTypeClass(), &PartNumber);
    EXPECT_EQ(people.DataController().GetValue(2, 3), Variant(u"K-17"_s));
    GetValueTypeClassList().Unregister(PartNumber);
}

// The stored records have no values for it.
TEST_F(StoredGrid, HasAColumnWithoutAValueType) {
    city->DataBinding().SetValueType(u"No such type"_s);
    ReadComponent(WriteComponent(*form), *copy);
    const auto& people = dynamic_cast<TqvGridTableView&>(*copy->FindComponent(u"People"_s));
    EXPECT_EQ(people.Column(city->Index()).DataBinding().ValueTypeClass(), nullptr);
    EXPECT_EQ(people.DataController().GetValue(2, qty->Index()), Data().GetValue(2, qty->Index()));
    EXPECT_EQ(WriteComponent(*copy).toStdString(), WriteComponent(*form).toStdString());
}

TEST_F(StoredGrid, IsFilteredAsBefore) {
    Data().Filter().AddCondition(nullptr, city, TqvFilterOperatorKind::Equal, u"Wuhan"_s, u"Wuhan"_s);
    Data().Filter().SetActive(true);
    ReadComponent(WriteComponent(*form), *copy);
    const auto& people = dynamic_cast<TqvGridTableView&>(*copy->FindComponent(u"People"_s));
    EXPECT_EQ(people.DataController().Filter().GetFilterText(), Data().Filter().GetFilterText());
    EXPECT_THAT(people.DataController().FilteredRecords(), ::testing::ElementsAre(0, 2));
    EXPECT_EQ(WriteComponent(*copy).toStdString(), WriteComponent(*form).toStdString());
}

// Otherwise the first "apply" there would take the filter away.
TEST_F(StoredGrid, BuildersOnItsFormShowTheFilter) {
    Data().Filter().AddCondition(nullptr, city, TqvFilterOperatorKind::Equal, u"Wuhan"_s, u"Wuhan"_s);
    for (const QString& place : {u"Before"_s, u"Behind"_s}) {
        auto* const builder = Create<TqvFilterControl>(form.get());
        builder->SetName(place);
        builder->SetParent(form.get());
        builder->SetLinkComponent(view);
        if (place == u"Before")
            builder->SendToBack();
    }
    ReadComponent(WriteComponent(*form), *copy);
    for (const QString& place : {u"Before"_s, u"Behind"_s})
        EXPECT_EQ(dynamic_cast<TqvFilterControl&>(*copy->FindComponent(place)).GetFilterCaption(),
                  Data().Filter().GetFilterCaption())
            << qPrintable(place);
}

TEST_F(StoredGrid, DataWithAnImpossibleLengthIsAnError) {
    const QString text = WriteComponent(*form);
    const QRegularExpression length(u"(DataController\\.Data = \\{\\s*)[0-9A-F]{8}"_s);
    ASSERT_TRUE(text.contains(length));
    for (const QString& bytes : {u"FFFFFFFF"_s, u"00943577"_s}) {  // −1 and 2,000,000,000
        EXPECT_THROW(ReadComponent(QString(text).replace(length, u"\\1\n"_s + bytes), *copy), EReadError);
        EXPECT_THAT(copy->Components(), ::testing::IsEmpty());
    }
}

TEST_F(StoredGrid, AnInheritedFormHoldsOnlyWhatDiffers) {
    Data().Filter().AddCondition(nullptr, name, TqvFilterOperatorKind::NotEqual, u"An"_s, u"An"_s);
    const QString text = WriteComponent(*form);
    ReadComponent(text, *copy);
    city->SetWidth(70);
    const QString difference = WriteComponent(*form, copy.get());
    EXPECT_FALSE(difference.contains(u"Data"));
    Data().Filter().ClearConditions();
    const QString unfiltered = WriteComponent(*form, copy.get());

    for (const QString& changes : {difference, unfiltered})
        ReadComponent(changes, *copy);
    EXPECT_EQ(WriteComponent(*copy).toStdString(), WriteComponent(*form).toStdString());
}

}  // namespace kwv

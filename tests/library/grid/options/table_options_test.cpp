// The options of a table view: their defaults, copying them, and those that act on one another.
#include "library/grid/options/background_bitmaps.h"
#include "library/grid/options/date_time_handling.h"
#include "library/grid/options/item_options.h"
#include "library/grid/options/options_behavior.h"
#include "library/grid/options/options_customize.h"
#include "library/grid/options/options_data.h"
#include "library/grid/options/options_selection.h"
#include "library/grid/options/preview.h"
#include "library/grid/options/special_row_options.h"
#include "library/grid/view/grid_cursors.h"
#include "platform/objects/class_info.h"
#include "platform/objects/object_text.h"
#include "tests/library/grid/sample_grid.h"
#include "tests/library/grid/table_events.h"

namespace kwv {
namespace {

class TableOptions : public SampleGrid {
protected:
    TqvGridTableView& NewView() {
        auto& made = grid->CreateView<TqvGridTableView>();
        made.CreateColumn();
        return made;
    }

    static std::vector<TPersistent*> OptionsOf(TqvGridTableView& of) {
        return {&of.DateTimeHandling(), &of.FilterRow(),        &of.NewItemRow(),       &of.OptionsBehavior(),
                &of.OptionsCustomize(), &of.OptionsData(),      &of.OptionsSelection(), &of.OptionsView(),
                &of.Preview(),          &of.Column(0).Options()};
    }

    // None for what is no plain value.
    static std::optional<Variant> AnotherValue(const PropertyInfo& property, const Variant& value) {
        switch (property.Kind) {
            case PropertyKind::Boolean: return !value.ToBool();
            case PropertyKind::Integer: return value.ToInt() + 40;
            case PropertyKind::Color: return Variant(TColor(clRed));
            case PropertyKind::Text: return u"other"_s;
            case PropertyKind::Enumeration: return (value.ToInt() + 1) % int(property.Names.size());
            case PropertyKind::Set: return 1 << (property.Names.size() - 1);
            default: return {};
        }
    }
};

// A getter or a setter on the wrong field, or a default that the constructor doesn't give, shows here.
TEST_F(TableOptions, EachBeginsAtItsDefaultAndCanBeChangedAndAssignedAlone) {
    const std::vector<TPersistent*> fresh = OptionsOf(NewView()), changed = OptionsOf(*view),
                                    copies = OptionsOf(NewView());
    int count = 0;
    for (std::size_t group = 0; group < fresh.size(); ++group) {
        for (const PropertyInfo* const property : fresh[group]->Class().Properties()) {
            SCOPED_TRACE((fresh[group]->Class().Name() + u'.' + property->Name).toStdString());
            const Variant first = property->Get(*fresh[group]);
            const std::optional<Variant> other = AnotherValue(*property, first);
            if (!other)
                continue;
            ++count;
            EXPECT_TRUE(property->Default.HasValue() ? first == property->Default : !property->IsStored(*fresh[group]));
            property->Set(*changed[group], *other);
            Settle();
            copies[group]->Assign(*changed[group]);
            EXPECT_TRUE(property->Get(*copies[group]) == *other);

            changed[group]->Assign(*fresh[group]);
            EXPECT_TRUE(property->Get(*changed[group]) == first);
        }
    }
    EXPECT_GT(count, 110);
    EXPECT_THROW(view->OptionsView().Assign(*name), EConvertError);
}

TEST_F(TableOptions, ValuesAreBroughtIntoRange) {
    TqvGridTableOptionsView& options = view->OptionsView();
    options.SetDataRowHeight(-5);
    Settle();
    const int automatic = [&] {
        int y = 48;
        while (HitAt(50, y).RowIndex == 0)
            ++y;
        return y - 48;
    }();
    options.SetDataRowHeight(1);
    EXPECT_EQ(options.DataRowHeight(), automatic);
    options.SetGroupRowHeight(1);
    EXPECT_EQ(options.GroupRowHeight(), 16);
    options.SetIndicatorWidth(-1);
    EXPECT_EQ(options.IndicatorWidth(), 0);
    view->FilterRow().SetSeparatorWidth(1);
    EXPECT_EQ(view->FilterRow().SeparatorWidth(), 2);
    view->DateTimeHandling().SetGrouping(TqvGridDateTimeGrouping::Default);
    EXPECT_EQ(view->DateTimeHandling().Grouping(), TqvGridDateTimeGrouping::ByDateAndTime);
    view->Preview().SetColumn(&NewView().Column(0));
    EXPECT_EQ(view->Preview().Column(), nullptr);
}

TEST_F(TableOptions, ManyHeightsAndValuesCostOneLayout) {
    view->OptionsView().SetNavigator(true);
    grid->SetHeight(400);
    Settle();
    int layouts = 0;
    grid->OnLayoutChanged = [&](auto&&...) { ++layouts; };
    for (int height = 30; height < 50; ++height) {
        view->OptionsView().SetDataRowHeight(height);
        view->OptionsView().SetGroupRowHeight(height);
        view->DataController().SetValue(0, qty->Index(), height);
    }
    EXPECT_EQ(layouts, 0);
    Settle();
    EXPECT_EQ(layouts, 1);
}

// The sanitizers stop a layout whose sums leave their type.
TEST_F(TableOptions, TheHugestSizesCanBeLaidOut) {
    ShowAllParts(*view, *qty);
    view->FilterRow().SetVisible(true);
    view->NewItemRow().SetVisible(true);
    view->OptionsView().SetNavigator(true);
    view->Preview().SetVisible(true);
    for (const bool is_grouped : {false, true}) {
        city->SetGroupIndex(is_grouped ? 0 : -1);
        view->ViewData().ExpandAll(Recurse::Yes);
        view->Preview().SetColumn(is_grouped ? nullptr : name);
        view->Preview().SetAutoHeight(is_grouped);
        for (TPersistent* const options : OptionsOf(*view))
            for (const PropertyInfo* const property : options->Class().Properties()) {
                if (property->Kind != PropertyKind::Integer)
                    continue;
                SCOPED_TRACE(property->Name.toStdString());
                const Variant before = property->Get(*options);
                for (const int huge : {std::numeric_limits<int>::max(), std::numeric_limits<int>::min()}) {
                    property->Set(*options, huge);
                    Settle();
                }
                property->Set(*options, before);
            }
    }
}

TEST_F(TableOptions, SelectingCellsBindsThreeOtherOptions) {
    TqvGridTableOptionsSelection& options = view->OptionsSelection();
    const auto three = [&] { return std::tuple(options.CellSelect(), options.InvertSelect(), options.MultiSelect()); };
    options.SetCellSelect(false);
    EXPECT_EQ(Controller().FocusedItem(), nullptr);
    options.SetCellMultiSelect(true);
    EXPECT_TRUE(name->Focused());
    options.SetCellSelect(false);
    options.SetInvertSelect(true);
    options.SetMultiSelect(false);
    EXPECT_EQ(three(), std::tuple(true, false, true));

    TqvGridTableOptionsSelection& other = NewView().OptionsSelection();
    other.SetCellSelect(false);
    other.SetMultiSelect(true);
    options.Assign(other);
    EXPECT_EQ(three(), std::tuple(false, true, true));
}

TEST_F(TableOptions, GroupBySortingBeginsAfreshButNotWhenItIsAssignedWithAView) {
    city->ChangeGroupIndex(0);
    qty->SetSortOrder(TqvDataSortOrder::Ascending);
    view->OptionsCustomize().SetGroupBySorting(true);
    EXPECT_EQ(Rows(), "Li An Bo Cy Di");
    EXPECT_TRUE(city->Visible());

    city->SetGroupIndex(0);
    qty->SetSortOrder(TqvDataSortOrder::Descending);
    TqvGridTableView& copy = NewView();
    copy.Assign(*view);
    EXPECT_EQ(std::pair(copy.Column(1).GroupIndex(), copy.Column(2).SortIndex()), std::pair(0, 0));
}

TEST_F(TableOptions, AnInfoTextIsStoredOnlyWhileItIsNotTheDefault) {
    TqvGridTableView &written = grid->CreateView<TqvGridTableView>(), &read = grid->CreateView<TqvGridTableView>();
    const QString by_default = written.FilterRow().InfoText();
    EXPECT_EQ(by_default, u"Click here to define a filter"_s);
    for (const QString& text : {u"Type here"_s, QString()}) {
        written.FilterRow().SetInfoText(text);
        ReadComponent(WriteComponent(written), read);
        EXPECT_EQ(read.FilterRow().InfoText(), text);
    }
    written.FilterRow().SetInfoText(by_default);
    EXPECT_FALSE(WriteComponent(written).contains(u"InfoText"));
}

TEST_F(TableOptions, TheIndicatorOffersToSelectRowsOnlyWithMultiSelect) {
    view->OptionsView().SetIndicator(true);
    hand.Move(Site(), 5, 78);
    EXPECT_NE(Desk::Get().ShownCursor(), GridSelectRowCursor);
    view->OptionsSelection().SetMultiSelect(true);
    hand.Move(Site(), 5, 79);
    EXPECT_EQ(Desk::Get().ShownCursor(), 4007);
}

}  // namespace
}  // namespace kwv

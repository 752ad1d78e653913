// A column's editor, its part in sorting and grouping, and what is copied and stored of it.
#include "library/editors/description/edit_repository.h"
#include "library/editors/masks/mask_edit_properties.h"
#include "library/editors/set/numbers/currency_edit.h"
#include "library/foundation/styles/style.h"
#include "library/grid/columns/column_summary.h"
#include "library/grid/options/item_options.h"
#include "library/grid/options/options_behavior.h"
#include "library/grid/options/options_customize.h"
#include "library/grid/options/preview.h"
#include "library/grid/styles/item_styles.h"
#include "platform/objects/class_info.h"
#include "platform/objects/object_text.h"
#include "tests/library/grid/sample_grid.h"

namespace kwv {
namespace {

using Order = TqvDataSortOrder;
using TextItem = TqvEditRepositoryItemOf<TqvTextEditProperties>;

class GridColumn : public SampleGrid {
protected:
    // Whether the first letter's place in Name of the second row is empty.
    bool IsNameMovedRight() {
        Settle();
        return ColorAt(3, 75) == clWhite;
    }

    // The entries of a column in a stored form, without the lines around them.
    static std::string Stored(TqvGridColumn& column) {
        QStringList lines = WriteComponent(column).trimmed().split(u'\n');
        lines = lines.mid(1, lines.size() - 2);
        for (QString& line : lines)
            line = line.trimmed();
        return lines.join(u"; ").toStdString();
    }
};

TEST_F(GridColumn, OutsideAViewItKeepsItsSettingsAndHasNoData) {
    const auto column = MakeOwned<TqvGridColumn>();
    column->SetWidth(80);
    column->SetSortOrder(Order::Ascending);
    column->Summary().SetFooterKind(TqvSummaryKind::Sum);
    column->ApplyBestFit();
    EXPECT_EQ(std::tuple(column->Index(), column->Visible(), column->SortOrder()), std::tuple(-1, false, Order::None));
    EXPECT_EQ(column->GetPropertiesForDisplay(), nullptr);
    EXPECT_FALSE(column->CanSort());
    EXPECT_THROW(column->DataBinding(), EInvalidOperation);

    column->SetParentComponent(view);
    EXPECT_EQ(std::tuple(column->VisibleIndex(), column->Width()), std::tuple(3, 80));
    EXPECT_EQ(column->DataBinding().ValueTypeClass(), &TqvStringValueType);
}

TEST_F(GridColumn, TheRepositoryItemGoesBeforeItsOwnEditorAndThatBeforeTheDefault) {
    TqvCustomEditProperties* const by_default = name->GetPropertiesForDisplay();
    ASSERT_NE(by_default, nullptr);
    EXPECT_FALSE(IsNameMovedRight());

    name->UseProperties<TqvTextEditProperties>().Alignment().SetHorz(Alignment::Right);
    EXPECT_TRUE(IsNameMovedRight());

    auto* const shared = Create<TextItem>(form.get());
    name->SetRepositoryItem(shared);
    EXPECT_FALSE(IsNameMovedRight());
    shared->Properties().Alignment().SetHorz(Alignment::Center);
    EXPECT_TRUE(IsNameMovedRight());

    Release(shared);
    EXPECT_EQ(name->RepositoryItem(), nullptr);
    EXPECT_EQ(name->GetPropertiesForDisplay(), name->Properties());
    name->SetPropertiesClassName(u"NoSuchProperties"_s);
    EXPECT_EQ(name->GetPropertiesForDisplay(), by_default);
    EXPECT_FALSE(IsNameMovedRight());
}

TEST_F(GridColumn, ItOutlivesItsDefaultEditor) {
    Release(name->DataBinding().GetDefaultRepositoryItem());
    Settle();
    TqvEditRepositoryItem* const next = name->DataBinding().GetDefaultRepositoryItem();
    EXPECT_EQ(name->GetPropertiesForDisplay(), next ? &next->Properties() : nullptr);
}

TEST_F(GridColumn, SharedPropertiesAnswerForTheColumnThatAsks) {
    city->OnGetDataText = [](auto&, int, QString& text) { text = text.toUpper(); };
    ASSERT_EQ(name->GetPropertiesForDisplay(), city->GetPropertiesForDisplay());
    for (TqvGridColumn* const column : {name, city, name}) {
        const TqvCustomEditProperties& properties = *column->GetPropertiesForRecord(&view->ViewData().GetRecord(1));
        EXPECT_EQ(properties.Defaults().IsDisplayFormatDefined(DisplayFormatUse::AsItIs), column == city);
    }
}

TEST_F(GridColumn, AHandlerChoosesTheEditorOfOneCell) {
    TqvTextEditProperties right;
    right.Alignment().SetHorz(Alignment::Right);
    name->OnGetProperties = [&](auto&, TqvCustomGridRecord* record, TqvCustomEditProperties*& properties) {
        if (record && record->RecordIndex() == 1)
            properties = &right;
    };
    name->Changed(TqvViewChangeKind::Layout);
    EXPECT_TRUE(IsNameMovedRight());
    EXPECT_EQ(ColorAt(3, 95), clBlack);
    EXPECT_EQ(name->GetPropertiesForRecordIndex(1), &right);
    EXPECT_NE(name->GetPropertiesForRecordIndex(2), &right);
    Release(grid);
}

TEST_F(GridColumn, SortingByTextsFollowsWhatMakesThem) {
    qty->SetSortOrder(Order::Ascending);
    EXPECT_EQ(Rows(), "Cy Li Di Bo An");
    qty->Options().SetSortByDisplayText(TqvGridItemSortByDisplayText::On);
    EXPECT_EQ(Rows(), "Cy Bo An Li Di");

    auto& amounts = qty->UseProperties<TqvCurrencyEditProperties>();
    amounts.SetDisplayFormat(u"00"_s);
    EXPECT_EQ(Rows(), "Cy Li Di Bo An");
    amounts.SetDisplayFormat(u"0"_s);
    EXPECT_EQ(Rows(), "Cy Bo An Li Di");
}

TEST_F(GridColumn, WhatAPersonMayDoNeedsTheEditorTheViewAndTheColumn) {
    EXPECT_TRUE(name->CanSort() && name->CanGroup() && name->CanHide());
    name->Options().SetSorting(false);
    EXPECT_EQ(std::pair(name->CanSort(), name->CanGroup()), std::pair(false, true));
    view->OptionsCustomize().SetColumnGrouping(false);
    EXPECT_FALSE(name->ChangeGroupIndex(0));
    city->SetPropertiesClass(&TqvCustomEditProperties::Info());
    EXPECT_EQ(std::pair(city->CanSort(), qty->CanSort()), std::pair(false, true));

    city->SetVisible(false);
    qty->SetVisible(false);
    EXPECT_FALSE(name->CanHide());
}

TEST_F(GridColumn, GroupingByHandHidesItAndUngroupingShowsWhatWasShown) {
    qty->SetVisible(false);
    for (TqvGridColumn* const column : {city, qty}) {
        ASSERT_TRUE(column->ChangeGroupIndex(0));
        EXPECT_FALSE(column->Visible());
    }
    city->ChangeGroupIndex(0);
    EXPECT_EQ(Rows(), "[Wuhan] [Xian] [Yulin]");
    city->ChangeGroupIndex(-1);
    qty->ChangeGroupIndex(-1);
    EXPECT_EQ(std::pair(city->Visible(), qty->Visible()), std::pair(true, false));
}

TEST_F(GridColumn, TheFocusLeavesAColumnThatCantHaveIt) {
    qty->Focus();
    qty->Options().SetFocusing(false);
    EXPECT_TRUE(name->Focused());
    city->Options().SetFocusing(false);
    name->Options().SetFocusing(false);
    EXPECT_EQ(Controller().FocusedItem(), nullptr);
}

TEST_F(GridColumn, AsThePreviewItIsNoOrdinaryColumn) {
    city->SetIsPreview(true);
    EXPECT_EQ(std::tuple(city->Visible(), city->VisibleForCustomization(), qty->VisibleIndex()),
              std::tuple(false, false, 1));
    EXPECT_EQ(Stored(*city), "Caption = 'City'; Width = 100");

    view->Preview().SetColumn(qty);
    EXPECT_EQ(std::pair(city->VisibleIndex(), qty->VisibleIndex()), std::pair(1, -1));
    view->Preview().SetVisible(true);
    Release(qty);
    EXPECT_EQ(view->Preview().Column(), nullptr);
    Settle();
    EXPECT_EQ(HitAt(150, 75).Item.Get(), city);
}

TEST_F(GridColumn, OnlyWhatDiffersFromItsDefaultsIsStored) {
    TqvGridColumn& column = view->CreateColumn();
    column.SetCaption({});
    column.SetWidth(64);
    column.SetFooterAlignmentHorz(Alignment::Left);
    column.Summary().SetFooterKind(TqvSummaryKind::Count);  // that is stored with the data
    EXPECT_EQ(Stored(column), "");

    column.SetGroupIndex(0);
    column.Options().SetHorzSizing(false);
    EXPECT_EQ(Stored(column), "GroupIndex = 0; Options.HorzSizing = False");

    name->SetCaption({});
    name->SetHeaderAlignmentVert(VerticalAlignment::Center);
    name->SetSortOrder(Order::Descending);
    EXPECT_EQ(Stored(*name), "HeaderAlignmentVert = vaCenter; SortIndex = 0; SortOrder = soDescending; Width = 100; "
                             "IsCaptionAssigned = True");
    name->SetSortOrder(Order::None);
    name->RestoreDefaults();
    EXPECT_EQ(Stored(*name), "");

    ReadComponent(u"object TqvGridColumn\n IsCaptionAssigned = True\n Hidden = True\nend"_s, *name);
    EXPECT_TRUE(name->IsCaptionAssigned());
    EXPECT_FALSE(name->VisibleForCustomization());
}

TEST_F(GridColumn, AnAssignedViewHasColumnsThatAreStoredAlike) {
    name->SetAlternateCaption(u"Who"_s);
    name->SetMinWidth(120);
    name->SetBestFitMaxWidth(200);
    name->SetHeaderAlignmentHorz(Alignment::Center);
    name->HeaderGlyph().SetSize(2, 2);
    name->SetHeaderGlyphAlignmentHorz(Alignment::Right);
    name->UseProperties<TqvMaskEditProperties>().SetEditMask(u"LL"_s);
    name->Options().SetCellMerging(true);
    name->Styles().SetHeader(Create<TqvStyle>(form.get()));
    name->SetTag(7);
    name->SetIsPreview(true);
    city->ChangeGroupIndex(0);
    qty->SetSortOrder(Order::Descending);
    qty->SetFooterAlignmentHorz(Alignment::Right);
    qty->Summary().SetGroupKind(TqvSummaryKind::Sum);
    qty->Summary().SetGroupFormat(u"0"_s);
    qty->Summary().SetSortByGroupSummary(true);
    int clicks = 0;
    qty->OnHeaderClick = [&](TPersistent&) { ++clicks; };
    view->OptionsBehavior().SetIncSearchItem(qty);

    auto& copy = grid->CreateView<TqvGridTableView>();
    for (int round = 0; round < 2; ++round) {
        copy.Assign(*view);
        ASSERT_EQ(copy.ColumnCount(), 3);
        for (int index = 0; index < 3; ++index)
            EXPECT_EQ(Stored(copy.Column(index)), Stored(view->Column(index)));
    }
    EXPECT_EQ(copy.Preview().Column(), &copy.Column(0));
    EXPECT_EQ(copy.OptionsBehavior().IncSearchItem(), &copy.Column(2));
    EXPECT_EQ(copy.Column(2).Summary().GroupFormat(), u"0"_s);
    EXPECT_TRUE(copy.Column(2).Summary().SortByGroupSummary());
    copy.Column(2).DoHeaderClick();
    EXPECT_EQ(clicks, 1);
    copy.Column(0).SetIsPreview(false);
    copy.Column(1).ChangeGroupIndex(-1);
    EXPECT_EQ(copy.VisibleColumnCount(), 3);
    EXPECT_THROW(copy.Column(0).Assign(*view), EConvertError);
}

}  // namespace
}  // namespace kwv

#include "library/grid/options/item_options.h"
#include "library/grid/options/options_data.h"
#include "library/grid/options/special_row_options.h"
#include "platform/objects/object_text.h"
#include "tests/library/grid/sample_grid.h"

namespace kwv {
namespace {

using LayoutCopy = SampleGrid;

TEST_F(LayoutCopy, GivesItsArrangementBackAndNothingElse) {
    city->Options().SetCellMerging(true);
    name->SetTag(7);
    auto& copy = grid->CreateView<TqvGridTableView>();
    copy.Assign(*view);
    view->PrepareLayoutCopy(copy);
    EXPECT_TRUE(copy.OptionsView().Navigator() && copy.OptionsData().Appending());
    EXPECT_TRUE(view->HasCellMergingColumns());
    EXPECT_FALSE(copy.HasCellMergingColumns());

    copy.Column(0).SetTag(8);
    copy.Column(0).SetWidth(50);
    copy.Column(2).SetGroupIndex(0);
    copy.Column(1).SetGroupIndex(1);
    copy.Column(2).SetIndex(0);
    copy.CreateColumn();
    copy.OptionsView().SetFooter(true);
    view->CopyLayoutFrom(copy);

    EXPECT_EQ(view->Items(), (GridItemList::Items{qty, name, city}));
    EXPECT_EQ(std::pair(qty->GroupIndex(), city->GroupIndex()), std::pair(0, 1));
    EXPECT_EQ(name->Width(), 50);
    EXPECT_EQ(name->Tag(), 7);
    EXPECT_EQ(name->DataBinding().Data(), nullptr);
    EXPECT_EQ(Data().GetValue(0, name->Index()), Variant(u"Li"));
    EXPECT_TRUE(view->OptionsView().Footer());
    EXPECT_FALSE(view->OptionsView().Navigator());
}

using OldForm = SampleGrid;

TEST_F(OldForm, HasTheNewItemRowAmongTheViewOptions) {
    const auto old = MakeOwned<TqvGridTableView>();
    ReadComponent(uR"(object People: TqvGridTableView
  OptionsView.NewItemRow = True
  OptionsView.NewItemRowInfoText = 'Add one'
  OptionsView.NewItemRowSeparatorColor = clRed
  OptionsView.NewItemRowSeparatorWidth = 3
end)"_s,
                  *old);
    const TqvGridNewItemRowOptions& row = old->NewItemRow();
    EXPECT_TRUE(row.Visible());
    EXPECT_EQ(row.InfoText(), "Add one");
    EXPECT_EQ(row.SeparatorColor(), clRed);
    EXPECT_EQ(row.SeparatorWidth(), 3);
    EXPECT_FALSE(WriteComponent(*old).contains(u"OptionsView"));
}

}  // namespace
}  // namespace kwv

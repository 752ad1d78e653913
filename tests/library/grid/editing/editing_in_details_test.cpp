// Typing in a detail, whose master may scroll it away, move it or close it at any time.
#include "library/data/controller/filtering/data_filter.h"
#include "library/grid/editing/editing_controller.h"
#include "tests/library/grid/details/sample_details.h"

namespace kwv {
namespace {

using EditingInDetails = SampleDetails;

TEST_F(EditingInDetails, TheEditorStaysOrItsRecordIsPostedWhateverTheMasterDoes) {
    const auto filter_away = [&] {
        Data().Filter().AddCondition(nullptr, city, TqvFilterOperatorKind::Equal, u"Xian"_s, u"Xian"_s);
        Data().Filter().SetActive(true);
    };
    const struct {
        std::function<void()> Do;
        bool KeepsEditor;
    } cases[] = {
        {[&] { Controller().SetTopRowIndex(20); }, true},
        {[&] { name->SetSortOrder(TqvDataSortOrder::Ascending); }, true},
        {[&] { Data().DeleteRecordAt(Di); }, true},
        {[&] { orders->CreateColumn(); }, true},
        {[&] { Click(50, 58); }, false},
        {[&] { hand.Click(Detail(An).Site(), 30, 25); }, false},
        {[&] { view->Details().Collapse(Li, Recurse::No); }, false},
        {[&] { city->ChangeGroupIndex(0); }, false},
        {filter_away, false},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(&each - cases);
        FillTo(40);
        Fill(Detail(An), 2);
        Expand(Li);
        Expand(An);
        hand.Click(Detail(Li).Site(), 30, 45);
        hand.Type(u"Ze"_s);
        each.Do();
        Settle();
        ASSERT_EQ(Detail(Li).Controller().EditingController().IsEditing(), each.KeepsEditor);
        if (each.KeepsEditor) {
            hand.Type(u"d"_s);
            hand.Key(u"Down"_s);
        }
        EXPECT_FALSE(Detail(Li).DataController().IsEditing());
        EXPECT_EQ(RowsOf(Detail(Li)), each.KeepsEditor ? "aZedc" : "aZec");
        EXPECT_EQ(RowsOf(Detail(An)), "ab");
        Release(grid);
        MakeSample();
        AddOrders();
    }
}

}  // namespace
}  // namespace kwv

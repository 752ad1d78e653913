// Typing in a detail, whose master may scroll it away, move it or close it at any time.
#include "library/data/controller/filtering/data_filter.h"
#include "library/grid/editing/editing_controller.h"
#include "library/grid/options/special_row_options.h"
#include "tests/library/data/controller/list_source.h"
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
        {[&] { city->ChangeGroupIndex(0); }, true},
        {filter_away, true},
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

// Each payment changes what its master owes.
struct Payments : ListSource {
    explicit Payments(std::function<void()> pay) : ListSource(2), Pay(std::move(pay)) {}
    void SetValue(int record, int item, const Variant& value) override {
        ListSource::SetValue(record, item, value);
        Pay();
    }
    std::function<void()> Pay;
};

TEST_F(EditingInDetails, TypingGoesOnWhenItTakesTheMasterOutOfTheList) {
    const auto is_paid = [&] { Data().SetValue(An, qty->Index(), 0); };
    const auto is_closed = [&] { view->Details().Collapse(An, Recurse::No); };
    const struct {
        std::function<void()> Pay;
        bool IsNew;
        std::string RowsAfterwards;
    } cases[] = {
        {is_paid, false, "Li Bo Cy Di"},
        {is_paid, true, "Li Bo Cy Di"},
        {is_closed, true, "Li An Bo Cy Di"},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(&each - cases);
        Payments payments(each.Pay);
        payments.All = {{1, {u"a"_s, 1}}, {2, {u"b"_s, 2}}};
        orders->DataController().SetCustomDataSource(&payments);
        orders->NewItemRow().SetVisible(true);
        Data().Filter().AddCondition(nullptr, qty, TqvFilterOperatorKind::NotEqual, 0, u"0"_s);
        Data().Filter().SetActive(true);
        Expand(An);
        Detail(An).SetFocused(true);
        each.IsNew ? Detail(An).Controller().SetNewItemRowFocused(true) : Detail(An).Controller().SetFocusedRowIndex(0);
        Detail(An).Column(0).SetFocused(true);
        hand.Type(u"x"_s);
        hand.Key(u"Return"_s);
        hand.Key(u"Right"_s);
        hand.Type(u"7"_s);
        hand.Key(u"Down"_s);
        ASSERT_EQ(payments.All.size(), each.IsNew ? 3u : 2u);
        const std::vector<Variant>& paid = payments.All[each.IsNew ? 2 : 0].Values;
        EXPECT_EQ(paid[0].ToString(), u"x"_s);
        EXPECT_EQ(paid[1].ToInt(), 7);
        EXPECT_EQ(Rows(), "Li An Bo Cy Di");

        Controller().SetFocusedRowIndex(3);
        EXPECT_EQ(Rows(), each.RowsAfterwards);
        EXPECT_EQ(Focus(), "Cy");
        orders->DataController().SetCustomDataSource(nullptr);
        Release(grid);
        MakeSample();
        AddOrders();
    }
}

}  // namespace
}  // namespace kwv

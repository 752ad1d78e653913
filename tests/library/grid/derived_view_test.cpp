// A view outside the library that has its own columns, headers and rows.
#include "library/editors/text/text_edit.h"
#include "library/grid/customize/customization_form.h"
#include "library/grid/data/rows.h"
#include "library/grid/layout/header_view_info.h"
#include "library/grid/layout/table_view_info.h"
#include "library/grid/options/options_behavior.h"
#include "library/grid/options/special_row_options.h"
#include "library/grid/rows/data_row_view_info.h"
#include "platform/base/clock.h"
#include "platform/base/guard.h"
#include "platform/objects/class_info.h"
#include "tests/library/grid/sample_grid.h"

namespace kwv {

namespace {

class TMarkedColumn : public TqvGridColumn {
public:
    using TqvGridColumn::TqvGridColumn;
    TColor Mark = clRed;
};

// It is twice as high as the usual one, and shows its column's mark.
class MarkedHeader : public TqvGridColumnHeaderViewInfo {
    using TqvGridColumnHeaderViewInfo::TqvGridColumnHeaderViewInfo;
    int CalculateHeight() override { return 2 * TqvGridColumnHeaderViewInfo::CalculateHeight(); }
    void DrawContent(TCanvas& canvas) override {
        canvas.FillRect(GetAreaBounds(), static_cast<TMarkedColumn&>(Column()).Mark);
    }
};

class MarkedHeaders : public TqvGridHeaderViewInfo {
    using TqvGridHeaderViewInfo::TqvGridHeaderViewInfo;
    LatePtr<TqvGridColumnHeaderViewInfo> CreateItem(TqvGridColumn& column) override {
        return MakeLate<MarkedHeader>(*this, column);
    }
};

class MarkedLayout : public TqvGridTableViewInfo {
    using TqvGridTableViewInfo::TqvGridTableViewInfo;
    LatePtr<TqvGridHeaderViewInfo> CreateHeaderViewInfo() override { return MakeLate<MarkedHeaders>(*this); }
};

class StruckOutRowViewInfo : public TqvGridDataRowViewInfo {
    using TqvGridDataRowViewInfo::TqvGridDataRowViewInfo;
    void DrawCells(TCanvas& canvas) override {
        TqvGridDataRowViewInfo::DrawCells(canvas);
        canvas.FillRect({Bounds().Left, Bounds().Top + 10, Bounds().Right, Bounds().Top + 11}, clGreen);
    }
};

class StruckOutRow : public TqvGridDataRow {
    using TqvGridDataRow::TqvGridDataRow;
    bool CanFocus() override { return false; }
    LatePtr<TqvCustomGridRecordViewInfo> CreateViewInfo(TqvCustomGridRecordsViewInfo& records) override {
        return MakeLate<StruckOutRowViewInfo>(records, *this);
    }
};

// The second record is struck out.
class MarkedRows : public TqvGridViewData {
    using TqvGridViewData::TqvGridViewData;
    LatePtr<TqvCustomGridRecord> CreateRecord(int row, const TqvRowInfo& info) override {
        if (info.RecordIndex == 1)
            return MakeLate<StruckOutRow>(*this, row, info);
        return TqvGridViewData::CreateRecord(row, info);
    }
};

class TCountingForm : public TqvGridTableCustomizationForm {
public:
    using TqvGridTableCustomizationForm::TqvGridTableCustomizationForm;
    int Refreshed = 0;
    void RefreshItemLists() override { ++Refreshed; }
};

// The focus of the keys stays in the first column, and that of the mouse changes the row at the left and right edge.
class MarkedController : public TqvGridTableController {
    using TqvGridTableController::TqvGridTableController;
    bool CanFocusNextItem(int from, int, Way, AtRowEnd) const override { return from != 0; }
    bool IsHorizontalNavigation() const override { return true; }
    TqvCustomGridCustomizationForm* CreateCustomizationForm() override { return Create<TCountingForm>(&Site(), *this); }
};

class TMarkedView : public TqvGridTableView {
public:
    using TqvGridTableView::TqvGridTableView;
    // The site has been released before the view, and its memory must still be there.
    ~TMarkedView() override { EXPECT_TRUE(Site().IsReleased()); }

protected:
    TqvCustomGridTableItem* CreateItem(TComponent* owner) override { return Create<TMarkedColumn>(owner); }
    std::unique_ptr<TqvCustomGridController> CreateController() override {
        return std::make_unique<MarkedController>(*this);
    }
    std::unique_ptr<TqvCustomGridViewData> CreateViewData() override { return std::make_unique<MarkedRows>(*this); }
    std::unique_ptr<TqvCustomGridViewInfo> CreateViewInfo() override { return std::make_unique<MarkedLayout>(*this); }
};

// An application's editor, which does something when it is asked what it can do and shows.
class AskedProperties : public TqvTextEditProperties {
public:
    using TqvTextEditProperties::TqvTextEditProperties;
    static const ClassInfo& Info() {
        static const ClassInfo info = Describe<AskedProperties>("AskedProperties", TqvTextEditProperties::Info());
        return info;
    }
    const ClassInfo& Class() const override { return Info(); }
    static inline std::function<void()> OnAsked;

    TqvEditSupportedOperations GetSupportedOperations() const override {
        OnAsked();
        return TqvTextEditProperties::GetSupportedOperations();
    }
    bool UsesDataDisplayText(EditFocus focus) const override {
        OnAsked();
        return TqvTextEditProperties::UsesDataDisplayText(focus);
    }
};

}  // namespace

using DerivedView = SampleGrid;

TEST_F(DerivedView, ReplacesColumnsHeadersAndRows) {
    Release(grid);
    MakeSample<TMarkedView>();
    dynamic_cast<TMarkedColumn&>(*city).Mark = clBlue;
    view->PostRepaint();

    EXPECT_EQ(ColorAt(50, 60), clRed);
    EXPECT_EQ(ColorAt(150, 60), clBlue);
    EXPECT_EQ(HitAt(50, 64).RowIndex, 0);
    EXPECT_EQ(ColorAt(150, 94), clGreen);
    EXPECT_NE(ColorAt(150, 114), clGreen);

    hand.Key(u"Down"_s);
    EXPECT_EQ(Controller().FocusedRowIndex(), 2);
    Click(50, 60);
    EXPECT_EQ(Rows(), "An Bo Cy Di Li");
    EXPECT_EQ(ColorAt(150, 74), clGreen);
}

TEST_F(DerivedView, DecidesWhereTheFocusGoes) {
    Release(grid);
    MakeSample<TMarkedView>();
    EXPECT_EQ(city->GetCellCount(), 5);
    EXPECT_EQ(city->GetCell(4).Text, u"Yulin"_s);
    name->SetFocused(true);
    hand.Key(u"Right"_s);
    EXPECT_TRUE(name->Focused());

    view->OptionsBehavior().SetPullFocusing(true);
    hand.Move(Site(), 20, 125);
    hand.Press();
    const int row = Controller().FocusedRowIndex();
    Clock::Hold(Clock::Now());
    hand.Move(Site(), 405, 125);
    Clock::Advance(50);
    Settle();
    hand.Release();
    Clock::Release();
    EXPECT_EQ(Controller().FocusedRowIndex(), row + 1);
}

TEST_F(DerivedView, TellsItsCustomizationFormOfRecords) {
    Release(grid);
    MakeSample<TMarkedView>();
    Controller().SetCustomization(true);
    const auto& shown = dynamic_cast<TCountingForm&>(*Controller().CustomizationForm());
    const int before = shown.Refreshed;
    name->SetCaption(u"Who"_s);
    EXPECT_EQ(shown.Refreshed, before);
    AddRecord(u"Ed"_s, u"Xian"_s, 2);
    EXPECT_EQ(shown.Refreshed, before + 1);
}

TEST_F(DerivedView, GoesQuietlyWhenItsStartFails) {
    struct NeverStarts : TqvGridTableView {
        using TqvGridTableView::TqvGridTableView;
        void Initialize() override { throw Exception(u"not today"_s); }
    };
    struct HasNoRecords : TqvGridTableView {
        using TqvGridTableView::TqvGridTableView;
        std::unique_ptr<TqvCustomDataController> CreateDataController() override { throw Exception(u"not today"_s); }
    };
    struct HasNoSite : TqvGridTableView {
        using TqvGridTableView::TqvGridTableView;
        Owned<TqvGridSite> CreateSite() override { throw Exception(u"not today"_s); }
    };
    const std::size_t before = form->Components().size();
    EXPECT_THROW(Create<NeverStarts>(form.get()), Exception);
    EXPECT_THROW(Create<HasNoRecords>(form.get()), Exception);
    EXPECT_THROW(Create<HasNoSite>(form.get()), Exception);
    EXPECT_EQ(form->Components().size(), before);
}

// As when a source can't read one record, or an editor of the application's can't draw one value.
TEST_F(DerivedView, ACellThatFailsTakesNoOtherAlong) {
    const auto others = [&] { return Site().Picture().copy(0, 88, 264, 212); };
    const auto fail_at_an = [](const TqvCustomGridRecord& record) {
        if (record.IsData() && record.Index() == 1)
            throw Exception(u"unreadable"_s);
    };
    Site().Invalidate();
    Settle();
    const QImage before = others();
    const auto expect_others = [&](const char* when, const Log& told) {
        Settle();
        EXPECT_EQ(std::exchange(errors, {}), told) << when;
        EXPECT_EQ(others(), before) << when;
        EXPECT_EQ(ColorAt(260, 78), ColorAt(260, 98)) << when << ": its background";
    };
    qty->OnGetDisplayText = [&](auto&, TqvCustomGridRecord* record, QString&) {
        if (record)
            fail_at_an(*record);
    };
    expect_others("its text", {"unreadable"});
    view->OptionsView().SetCellAutoHeight(true);
    expect_others("its height", {});
    view->OptionsView().SetCellAutoHeight(false);
    qty->OnGetDisplayText = nullptr;
    qty->OnCustomDrawCell = [&](auto&, auto&, const TqvGridTableDataCellViewInfo& cell, bool&) {
        fail_at_an(cell.GridRecord());
    };
    expect_others("its picture", {"unreadable"});
}

// The data, the layout, the keys and the program all ask it.
TEST_F(DerivedView, AColumnMayEndWhileItsEditorIsAsked) {
    int questions_left = 0;
    AskedProperties::OnAsked = [&] {
        if (questions_left-- == 0)
            Release(name);
    };
    for (int question = 0; questions_left < 0 || question == 0; question += 1 + question / 3) {
        questions_left = std::numeric_limits<int>::max();
        Release(grid);
        MakeSample();
        view->FilterRow().SetVisible(true);
        name->UseProperties<AskedProperties>();
        Settle();
        const WeakLink<TqvGridColumn> column(name);
        const std::function<void()> steps[] = {
            [&] { name->SetSortOrder(TqvDataSortOrder::Descending); },
            [&] { name->ApplyBestFit(); },
            [&] { name->SetEditing(true); },
            [&] { name->SetGroupIndex(0); },
            [&] { name->SetGroupIndex(-1); },
            [&] { view->OptionsView().SetCellAutoHeight(true); },
        };
        questions_left = question;
        for (const auto& step : steps) {
            if (column)
                Guarded(step);
            for (const char* const key : {"Return", "1", "Up", "2", "Tab"})
                hand.Key(QString::fromLatin1(key));
        }
    }
    AskedProperties::OnAsked = nullptr;
}

// Whatever a column is asked while its cells are made may end the grid.
TEST_F(DerivedView, MayEndWhileItsPartsAreMade) {
    struct EndingColumn : TqvGridColumn {
        using TqvGridColumn::TqvGridColumn;
        int GetDefaultWidth() const override {
            if (const std::function<void()> end = std::exchange(End, nullptr))
                end();
            return 50;
        }
        mutable std::function<void()> End;
    };
    struct ItsView : TqvGridTableView {
        using TqvGridTableView::TqvGridTableView;
        TqvCustomGridTableItem* CreateItem(TComponent* owner) override { return Create<EndingColumn>(owner); }
    };
    auto& ending = grid->CreateView<ItsView>();
    auto& column = static_cast<EndingColumn&>(ending.CreateColumn());
    column.End = [&] { Release(grid); };
    view->Level()->SetGridView(&ending);
    Settle();
    EXPECT_TRUE(form->Components().empty());
}

}  // namespace kwv

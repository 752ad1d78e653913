// The view with rows and columns: records under a header, with a group-by box above, a footer below, an indicator at
// the left and a preview in each row, as far as its options ask for them.
//
//     auto& view = grid.CreateView<TqvGridTableView>();
//     grid.Levels().Add().SetGridView(&view);
//     view.CreateColumn().SetCaption("Name");
//     view.DataController().SetValue(view.DataController().AppendNewRecord(), 0, u"Li");
#pragma once

#include "library/grid/table/custom_table_view.h"

namespace kwv {

class TqvGridFilterRowOptions;
class TqvGridNewItemRowOptions;
class TqvGridPreview;
class TqvGridTableBackgroundBitmaps;
class TqvGridTableController;
class TqvGridTableDateTimeHandling;
class TqvGridTableFiltering;
class TqvGridTableOptionsBehavior;
class TqvGridTableOptionsCustomize;
class TqvGridTableOptionsData;
class TqvGridTableOptionsSelection;
class TqvGridTableOptionsView;
class TqvGridTablePainter;
class TqvGridTableViewInfo;
class TqvGridTableViewStyles;
class TqvGridViewData;

class TqvGridTableView : public TqvCustomGridTableView, public TableViewEvents {
public:
    explicit TqvGridTableView(TComponent* owner = nullptr);
    ~TqvGridTableView() override;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    // --- its parts
    TqvGridTableController& Controller() const;
    TqvGridTablePainter& Painter() const;
    TqvGridViewData& ViewData() const;
    TqvGridTableViewInfo& ViewInfo() const;

    TqvGridTableBackgroundBitmaps& BackgroundBitmaps() const;
    TqvGridTableDateTimeHandling& DateTimeHandling() const;
    TqvGridTableFiltering& Filtering() const;
    TqvGridFilterRowOptions& FilterRow() const { return *filter_row_; }
    TqvGridNewItemRowOptions& NewItemRow() const { return *new_item_row_; }
    TqvGridTableOptionsBehavior& OptionsBehavior() const;
    TqvGridTableOptionsCustomize& OptionsCustomize() const;
    TqvGridTableOptionsData& OptionsData() const;
    TqvGridTableOptionsSelection& OptionsSelection() const;
    TqvGridTableOptionsView& OptionsView() const;
    TqvGridPreview& Preview() const { return *preview_; }
    TqvGridTableViewStyles& Styles() const;

    // --- its items, which are columns
    TqvGridColumn& CreateColumn();
    int ColumnCount() const { return ItemCount(); }
    TqvGridColumn& Column(int index) const;
    int VisibleColumnCount() const { return VisibleItemCount(); }
    TqvGridColumn& VisibleColumn(int index) const;
    int GroupedColumnCount() const { return GroupedItemCount(); }
    TqvGridColumn& GroupedColumn(int level) const;

    // With CellMultiSelect both keep to the selected columns.
    GridItemList::Items CollectCopyItems(CopiedRows rows) const override;
    bool DrawsCellSelected(const TqvCustomGridRecord& record, const TqvCustomGridTableItem* item) const override;

    // Cells aren't merged across a preview or a row separator, nor in a layout copy.
    virtual bool AllowsCellMerging() const;
    bool HasCellMergingColumns() const;
    // Whether a master row has an expand button only when its details have records.
    virtual bool HideExpandButtonsForEmptyDetails() const;
    // Whether what is laid out can be moved sideways.
    virtual bool CanOffsetHorz() const;
    bool CanScrollByRecords(int delta) const override;
    bool HasFixedRecordHeight() const override;
    bool RecordHeightFollowsData() const override;

    // --- these fire the events of their names
    virtual void DoColumnHeaderClick(TqvGridColumn& column) { CallHandler(OnColumnHeaderClick, *this, column); }
    virtual void DoColumnPosChanged(TqvGridColumn& column) { CallHandler(OnColumnPosChanged, *this, column); }
    virtual void DoColumnSizeChanged(TqvGridColumn& column) { CallHandler(OnColumnSizeChanged, *this, column); }
    virtual void DoLeftPosChanged() { CallHandler(OnLeftPosChanged, *this); }
    virtual void DoCustomDrawColumnHeader(TCanvas& canvas, TqvGridColumnHeaderViewInfo& header, bool& done);
    virtual void DoCustomDrawFooterCell(TCanvas& canvas, TqvGridColumnHeaderViewInfo& cell, bool& done);
    virtual void DoCustomDrawGroupCell(TCanvas& canvas, TqvGridTableCellViewInfo& cell, bool& done);
    virtual void DoCustomDrawGroupSummaryCell(TCanvas& canvas, TqvGridGroupRow& row, TqvGridColumn* column,
                                              TqvDataSummaryItem& summary, TqvCustomGridViewCellViewInfo& cell,
                                              bool& done);
    virtual void DoCustomDrawIndicatorCell(TCanvas& canvas, TqvCustomGridIndicatorItemViewInfo& cell, bool& done);

    bool GetStoredProperties(TStrings& names) override;
    Variant GetStoredPropertyValue(const QString& name) override;
    void SetStoredPropertyValue(const QString& name, const Variant& value) override;
    void PrepareLayoutCopy(TqvCustomGridView& copy) override;
    void CopyLayoutFrom(const TqvCustomGridView& copy) override;
    QString GetLayoutCustomizationCaption() const override;

    std::optional<SummaryItemClass> GetSummaryItemClass() const override;
    std::optional<SummaryItemClass> GetSummaryGroupItemLinkClass() const override;

protected:
    void AssignViewProperties(const TqvCustomGridView& source) override;
    void DetailDataChanged(TqvCustomGridView& detail) override;
    bool ChangesSizeOnLayout() const override;

    // --- creation. A descendant answers descendants of the classes that these make.
    TqvCustomGridTableItem* CreateItem(TComponent* owner) override;
    void CreateOptions() override;
    virtual std::unique_ptr<TqvGridFilterRowOptions> CreateFilterRowOptions();
    virtual std::unique_ptr<TqvGridNewItemRowOptions> CreateNewItemRowOptions();
    virtual std::unique_ptr<TqvGridPreview> CreatePreview();
    std::unique_ptr<TqvCustomGridBackgroundBitmaps> CreateBackgroundBitmaps() override;
    std::unique_ptr<TqvCustomGridTableDateTimeHandling> CreateDateTimeHandling() override;
    std::unique_ptr<TqvCustomGridTableFiltering> CreateFiltering() override;
    std::unique_ptr<TqvCustomGridOptionsBehavior> CreateOptionsBehavior() override;
    std::unique_ptr<TqvCustomGridTableOptionsCustomize> CreateOptionsCustomize() override;
    std::unique_ptr<TqvCustomGridOptionsData> CreateOptionsData() override;
    std::unique_ptr<TqvCustomGridOptionsSelection> CreateOptionsSelection() override;
    std::unique_ptr<TqvCustomGridOptionsView> CreateOptionsView() override;
    std::unique_ptr<TqvCustomGridViewStyles> CreateStyles() override;
    std::unique_ptr<TqvCustomGridController> CreateController() override;
    std::unique_ptr<TqvCustomGridPainter> CreatePainter() override;
    std::unique_ptr<TqvCustomGridViewData> CreateViewData() override;
    std::unique_ptr<TqvCustomGridViewInfo> CreateViewInfo() override;

private:
    std::unique_ptr<TqvGridFilterRowOptions> filter_row_;
    std::unique_ptr<TqvGridNewItemRowOptions> new_item_row_;
    std::unique_ptr<TqvGridPreview> preview_;
    bool is_layout_copy_ = false;
};

}  // namespace kwv

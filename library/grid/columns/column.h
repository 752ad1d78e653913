// A column of a table view: an item with a header, a footer cell and summaries, whose equal cells can be merged.
//
//     TqvGridColumn& price = view.CreateColumn();
//     price.SetCaption(u"Price"_s);
//     price.DataBinding().SetValueTypeClass(&TqvCurrencyValueType);
//     price.Summary().SetFooterKind(TqvSummaryKind::Sum);
#pragma once

#include "library/grid/columns/table_item.h"
#include "platform/base/literals.h"

namespace kwv {

class TqvGridColumnOptions;
class TqvGridColumnStyles;
class TqvGridColumnSummary;

// A cell as merging sees it.
struct TqvGridMergedValue {
    TqvGridDataRow& Row;
    TqvCustomEditProperties* Properties;
    Variant Value;
};

class TqvGridColumn : public TqvCustomGridTableItem, public ColumnEvents {
public:
    explicit TqvGridColumn(TComponent* owner = nullptr);
    ~TqvGridColumn() override;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
    // Only a table view takes a column.
    void SetParentComponent(TComponent* parent) override;
    void SetGridView(TqvCustomGridTableView* view) override;
    bool GetStoredProperties(TStrings& names) override;
    Variant GetStoredPropertyValue(const QString& name) override;
    void SetStoredPropertyValue(const QString& name, const Variant& value) override;

    TqvGridTableView* GridView() const;
    TqvGridColumnOptions& Options() const;
    TqvGridColumnStyles& Styles() const;
    TqvGridColumnSummary& Summary() const { return *summary_; }

    // --- header and summaries

    // To load or to assign.
    TBitmap& HeaderGlyph() { return header_glyph_; }
    const TBitmap& HeaderGlyph() const { return header_glyph_; }
    Alignment HeaderGlyphAlignmentHorz() const { return glyph_alignment_horz_; }
    void SetHeaderGlyphAlignmentHorz(Alignment value) {
        Change(glyph_alignment_horz_, value, TqvViewChangeKind::Layout);
    }
    VerticalAlignment HeaderGlyphAlignmentVert() const { return glyph_alignment_vert_; }
    void SetHeaderGlyphAlignmentVert(VerticalAlignment value) {
        Change(glyph_alignment_vert_, value, TqvViewChangeKind::Layout);
    }

    // Until they are assigned, these two are the alignment that the data suggests.
    Alignment FooterAlignmentHorz() const { return footer_alignment_.value_or(DefaultAlignment()); }
    void SetFooterAlignmentHorz(Alignment value) { AssignAlignment(footer_alignment_, value); }
    Alignment GroupSummaryAlignment() const { return group_summary_alignment_.value_or(DefaultAlignment()); }
    void SetGroupSummaryAlignment(Alignment value) { AssignAlignment(group_summary_alignment_, value); }
    virtual bool CanShowGroupFooters() const;

    // --- as the preview. While it is that, it isn't visible as a column.

    bool IsPreview() const;
    void SetIsPreview(bool value);
    bool Visible() const override { return TqvCustomGridTableItem::Visible() && !IsPreview(); }
    bool VisibleForCustomization() const override;

    // --- where it stands. The two kinds differ only in a view whose columns stand in several rows or bands.

    virtual bool IsLeft() const { return IsFirst(); }
    virtual bool IsRight() const { return IsLast(); }
    virtual bool IsTop() const { return true; }
    virtual bool IsBottom() const { return true; }
    virtual bool IsMostLeft() const { return IsLeft(); }
    virtual bool IsMostRight() const { return IsRight(); }
    virtual bool IsMostBottom() const { return IsBottom(); }

    // --- width

    bool CanHorzSize() const override;
    bool HasFixedWidth() const override;
    bool IsWidthFixedNow() const override;
    void ForceWidth(int value) override;

    // --- grouping

    // Groups by the column as a person does: that hides it, and ungrouping may show it again. Answers false when it
    // can't be grouped.
    enum class Ungrouped : std::uint8_t { StaysAsItIs, IsShownAgain };
    bool ChangeGroupIndex(int level, Ungrouped ungrouped = Ungrouped::IsShownAgain);
    virtual bool HideOnGrouping() const;

    // --- selection. It shows with OptionsSelection.CellMultiSelect, in the selected rows.

    bool Selected() const;
    void SetSelected(bool value);
    // Unlike SetFocused it also makes this the only selected column, and their anchor.
    void Focus() override;

    // --- merging

    virtual bool CanCellMerging() const;
    bool CompareValuesForCellMerging(const TqvGridMergedValue& a, const TqvGridMergedValue& b);

    // --- editing. In the filter row it is the column's condition that is edited, wherever it can be filtered.

    bool CanFocus(const TqvCustomGridRecord* record) const override;
    // Merged cells are never edited.
    bool CanEdit() const override;
    Variant GetEditValue() const override;
    void SetEditValue(const Variant& value) override;
    // Whether its editor, for this record or in general, offers conditions with wildcards.
    bool AllowsLikeFilter(TqvCustomGridRecord* record) const;

    // --- these fire its events

    virtual void DoCustomDrawHeader(TCanvas& canvas, TqvGridColumnHeaderViewInfo& header, bool& done);
    virtual void DoCustomDrawFooterCell(TCanvas& canvas, TqvGridColumnHeaderViewInfo& cell, bool& done);
    virtual void DoCustomDrawGroupSummaryCell(TCanvas& canvas, TqvGridGroupRow& row, TqvDataSummaryItem& summary,
                                              TqvCustomGridViewCellViewInfo& cell, bool& done);
    // Its own event, and then the view's.
    virtual void DoHeaderClick();

protected:
    void Initialize() override;

    std::unique_ptr<TqvCustomGridTableItemOptions> CreateOptions() override;
    std::unique_ptr<TqvCustomGridTableItemStyles> CreateStyles() override;
    virtual std::unique_ptr<TqvGridColumnSummary> CreateSummary();
    void AssignSettings(const TqvCustomGridTableItem& source) override;

    // Where the columns share the view's width, each takes the width that it is shown with as its own.
    virtual void AssignColumnWidths();
    // Header and footers count too.
    int CalculateBestFitWidth() override;
    void BestFitApplied(TqvGridBestFitOptions options) override;

    bool IsVisibleStored() const override { return !IsPreview(); }
    bool IsVisibleForCustomizationStored() const override;

private:
    Alignment DefaultAlignment() const;
    void AssignAlignment(std::optional<Alignment>& field, Alignment value);
    bool IsFooterAlignmentStored() const { return FooterAlignmentHorz() != DefaultAlignment(); }
    bool IsGroupSummaryAlignmentStored() const { return GroupSummaryAlignment() != DefaultAlignment(); }

    TBitmap header_glyph_;
    Alignment glyph_alignment_horz_ = Alignment::Left;
    VerticalAlignment glyph_alignment_vert_ = VerticalAlignment::Center;
    std::optional<Alignment> footer_alignment_, group_summary_alignment_;
    std::unique_ptr<TqvGridColumnSummary> summary_;
};

}  // namespace kwv

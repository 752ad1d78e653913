// The styles of every view with records and items. Each colour, font and bitmap of a cell is the first that is assigned
// among these:
//
//     1. the style that the item's OnGetContentStyle answers
//     2. the item's Content
//     3. the style that the view's OnGetContentStyle answers
//     4. the view's ContentEven or ContentOdd, by the index of the row; without that style, its Content
//     5. the colours of the look, and the font of the grid
//
// A selected cell then takes its colours from Selection, or from Inactive while the grid doesn't have the focus.
#pragma once

#include "library/grid/styles/style_events.h"
#include "library/grid/view/grid_styles.h"

namespace kwv {

enum class PainterColor : std::uint8_t;

class TqvCustomGridTableViewStyles : public TqvCustomGridViewStyles {
public:
    static constexpr int vsContent = 1, vsContentEven = 2, vsContentOdd = 3, vsFilterBox = 4, vsInactive = 5,
                         vsIncSearch = 6, vsSelection = 7;

    using TqvCustomGridViewStyles::TqvCustomGridViewStyles;
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
    void Assign(const TPersistent& source) override;

    TqvStyle* Content() const { return GetStyle(vsContent); }
    void SetContent(TqvStyle* style) { SetStyle(vsContent, style); }
    TqvStyle* ContentEven() const { return GetStyle(vsContentEven); }
    void SetContentEven(TqvStyle* style) { SetStyle(vsContentEven, style); }
    TqvStyle* ContentOdd() const { return GetStyle(vsContentOdd); }
    void SetContentOdd(TqvStyle* style) { SetStyle(vsContentOdd, style); }
    TqvStyle* FilterBox() const { return GetStyle(vsFilterBox); }
    void SetFilterBox(TqvStyle* style) { SetStyle(vsFilterBox, style); }
    TqvStyle* Inactive() const { return GetStyle(vsInactive); }
    void SetInactive(TqvStyle* style) { SetStyle(vsInactive, style); }
    TqvStyle* IncSearch() const { return GetStyle(vsIncSearch); }
    void SetIncSearch(TqvStyle* style) { SetStyle(vsIncSearch, style); }
    TqvStyle* Selection() const { return GetStyle(vsSelection); }
    void SetSelection(TqvStyle* style) { SetStyle(vsSelection, style); }
    TqvGridGetCellStyleEvent OnGetContentStyle;

    // How a cell looks, selected or not as the view has it. Record and item may be null here and below.
    virtual TqvViewParams GetDataCellParams(TqvCustomGridRecord* record, TqvCustomGridTableItem* item) const;
    // The same for a caller that knows whether the cell is selected.
    virtual TqvViewParams GetDataCellParams(TqvCustomGridRecord* record, TqvCustomGridTableItem* item,
                                            bool is_selected) const;
    // How it looks while it isn't selected: all five steps.
    virtual TqvViewParams GetDataCellContentParams(TqvCustomGridRecord* record, TqvCustomGridTableItem* item) const;
    // How it looks while it is. The item may be whatever GetItemContentParams knows.
    virtual TqvViewParams GetSelectionParams(TqvCustomGridRecord* record, TPersistent* item) const;
    // The content of whatever stands in a row. Here that is an item or nothing; a descendant knows more.
    virtual TqvViewParams GetItemContentParams(TqvCustomGridRecord* record, TPersistent* item) const;
    // What the styles of an item fall back on. A descendant answers here for rows that show no record.
    virtual TqvViewParams GetDefaultItemContentParams(TqvCustomGridRecord* record, TqvCustomGridTableItem* item) const;
    // The steps from 3 on.
    virtual TqvViewParams GetRecordContentParams(TqvCustomGridRecord* record, TqvCustomGridTableItem* item) const;
    // Whether the item's cells can differ by more than being in an even or an odd row. A descendant that makes them
    // differ says so here.
    virtual bool DependsOnRecord(const TqvCustomGridTableItem& item) const;

    TqvStyleAttributes GetDefaultAttributes(int index, const TqvStyleSubject* subject) const override;

protected:
    // Null for the styles of a sheet.
    TqvCustomGridTableView* TableView() const;
    // The same with two colours of the look.
    TqvViewParams InColors(TqvViewParams params, PainterColor back, PainterColor text) const;
};

}  // namespace kwv

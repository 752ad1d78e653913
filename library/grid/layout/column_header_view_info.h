// The header of one column, in the header row or in the group-by box: its caption; a filter button, a sorting mark and
// a glyph that take their room from the caption; and the edge at which the column is sized.
#pragma once

#include "library/grid/view/view_cell_view_info.h"

#include <vector>

namespace kwv {

class TqvGridColumn;
class TqvGridColumnContainerViewInfo;
class TqvGridColumnHeaderFilterButtonViewInfo;
class TqvGridTableView;
class TqvGridTableViewInfo;
struct TqvAutoWidthItem;

class TqvGridColumnHeaderViewInfo : public TqvCustomGridViewCellViewInfo {
public:
    TqvGridColumnHeaderViewInfo(TqvGridColumnContainerViewInfo& container, TqvGridColumn& column);
    ~TqvGridColumnHeaderViewInfo() override;

    // The layout is outdated when the column leaves the view. From then on only the header's place may be asked for.
    TqvGridColumn& Column() const { return *column_; }
    bool IsOf(const TqvGridColumn& column) const { return column_ == &column; }
    TqvGridColumnContainerViewInfo& Container() const { return container_; }
    TqvGridTableViewInfo& GridViewInfo() const;
    TqvGridTableView& GridView() const;
    SideSet Neighbours() const { return neighbours_; }
    virtual bool IsPressed() const;

    // --- its place. Where the look lets neighbours share a line, the bounds reach over it, and the area doesn't.

    // GetVisible says afterwards whether any of it is in view.
    void Calculate(int left, int top, int width = OwnSize, int height = OwnSize) override;
    TRect GetAreaBounds() const override;
    TRect GetTextAreaBounds() const override { return text_area_; }
    TRect GetVisibleBounds() const override;
    // Each of these three is empty while the header has no such thing.
    const TRect& SortingMarkBounds() const { return sorting_mark_; }
    const TRect& GlyphBounds() const { return glyph_; }
    TRect GetHorzSizingEdgeBounds() const;
    // Null when the column has no filter popup.
    TqvGridColumnHeaderFilterButtonViewInfo* FilterButton() const { return filter_button_.get(); }
    // Called when that button has come or gone, to give the caption its room.
    void FilterButtonVisibilityChanged();

    // --- its size

    int CalculateWidth() override;
    int CalculateHeight() override { return GetHeightForText(); }
    int GetWidth() override { return GetAreaBounds().Width(); }
    int GetHeight() override { return GetAreaBounds().Height(); }
    void SetWidth(int value) override;
    int GetBestFitWidth() override;
    int GetBorderWidth(Sides side) const override;
    int GetCellHeight(int text_height) const override;
    // Where the column's cells stand: the header without the indents that it covers.
    int GetRealWidth() const;
    virtual int GetRealBoundsLeft() const { return Bounds().Right - GetRealWidth(); }

    virtual int GetMinWidth();
    // Where the columns share the view's width, the others must keep some of it.
    virtual int GetMaxWidth();
    // The nearest width that lies between these two.
    virtual int CheckWidth(int value);
    TqvAutoWidthItem GetAutoWidthItem();

    const TBitmap* GetBackgroundBitmap() const override;
    bool ShowEndEllipsis() const override;
    std::optional<TqvGridHitTest> GetHitTest(TPoint at) override;
    bool MouseDown(const TqvGridHitTest& hit, MouseButton button, ShiftState shift) override;

protected:
    // Something small that stands beside the caption. A height of 0 is that of the text area.
    struct Area {
        TSize Size;
        Alignment Horz = Alignment::Right;
        VerticalAlignment Vert = VerticalAlignment::Center;
        // Where its place is to be kept.
        TRect* Bounds = nullptr;
    };

    void Initialize() override;
    void ForEachPart(const PartVisit& visit) const override;
    virtual LatePtr<TqvGridColumnHeaderFilterButtonViewInfo> CreateFilterButton();

    virtual QString GetCaption() const;
    virtual bool HasFilterButton() const;
    // Whether that button takes its room also while it is hidden.
    virtual bool ReservesFilterButtonSpace() const { return false; }
    virtual bool HasSortingMark() const;
    virtual bool HasGlyph() const;
    virtual bool HasHorzSizingEdge() const;
    // Whether a press counts as a click on the column's header.
    virtual bool CanPress() const { return true; }
    // In the order in which they take their room.
    virtual std::vector<Area> GetAreas();
    virtual void CalculateTextAreaBounds();

    void CalculateParams() override;
    Alignment GetAlignmentHorz() const override;
    VerticalAlignment GetAlignmentVert() const override;
    TqvViewParams GetViewParams() override;
    SideSet GetBorders() const override;
    QString GetText() override;
    bool GetMultiLine() const override;
    bool GetMultiLinePainting() const override;
    void Offset(int dx, int dy) override;

    void DoPaint(TCanvas& canvas) override;
    void DrawContent(TCanvas& canvas) override;
    virtual void DrawAreas(TCanvas& canvas);
    virtual void DrawPressed(TCanvas& canvas);
    // The look draws the frame together with the content.
    void DrawBorders(TCanvas&) override {}
    bool ExcludeFromClipping() const override { return true; }
    // The cell as a look wants it described.
    TextCell AsTextCell();
    bool HasCustomDraw() const override;
    bool CustomDraw(TCanvas& canvas) override;

    std::optional<TqvGridHitCode> GetHitTestCode() const override { return TqvGridHitCode::ColumnHeader; }
    void InitHitTest(TqvGridHitTest& hit) override;
    bool IsOwnHitTest(const TqvGridHitTest& hit) const override;
    bool IsPressable() const override;
    void StateChanged(TqvGridCellState previous) override;
    bool HasHint() const override;
    TPersistent* DesignObject() const override;

private:
    void PlaceAreas();
    bool IsMouseAtFilterButton() const;
    TRect PlaceArea(const Area& area);
    int GapBeside(const std::vector<Area>& areas, Alignment side) const;
    void CalculateVisibility();

    TqvGridColumnContainerViewInfo& container_;
    TqvGridColumn* column_;
    std::optional<int> width_;
    int indent_;
    SideSet neighbours_;
    // How far the bounds reach over the neighbours at the left and at the top.
    TPoint overlap_;
    TRect text_area_, filter_button_bounds_, sorting_mark_, glyph_;
    LatePtr<TqvGridColumnHeaderFilterButtonViewInfo> filter_button_;
};

}  // namespace kwv

// The layout of one record, whatever its shape: its bounds, its expand button and its focus frame. A press on it
// focuses the record. A descendant puts cells into it.
#pragma once

#include "library/grid/view/view_cell_view_info.h"

namespace kwv {

class TqvCustomGridRecord;
class TqvCustomGridRecordsViewInfo;
class TqvCustomGridTableController;
class TqvCustomGridTableItem;
class TqvCustomGridTableView;
class TqvCustomGridTableViewInfo;
class TqvGridTableCellViewInfo;
class TqvGridTableDataCellViewInfo;
struct TqvCustomGridViewInfoCacheItem;

class TqvCustomGridRecordViewInfo : public TqvCustomGridViewCellViewInfo {
public:
    TqvCustomGridRecordViewInfo(TqvCustomGridRecordsViewInfo& records, TqvCustomGridRecord& record);

    TqvCustomGridRecordsViewInfo& RecordsViewInfo() const { return records_; }
    // The layout is outdated when the record ends. From then on only the place may be asked for.
    TqvCustomGridRecord& GridRecord() const { return record_; }
    TqvCustomGridTableViewInfo& GridViewInfo() const;
    TqvCustomGridTableView& GridView() const;
    TqvCustomGridTableController& Controller() const;
    // Where its measures are kept from one layout to the next. Null for a record without a row, and while all are
    // of one height.
    TqvCustomGridViewInfoCacheItem* CacheItem() const;

    // --- how it is drawn

    // It is worked out once for a calculation.
    bool Selected() const;
    bool Focused() const;
    bool Expanded() const;
    bool HasExpandButton() const;
    // Whether the texts of its cells wrap, and decide on its height.
    virtual bool GetAutoHeight() const { return false; }
    const TBitmap* GetBackgroundBitmap() const override;
    // Whether the background bitmap shows in this cell.
    virtual bool IsTransparent(const TqvGridTableCellViewInfo&) const { return HasBackgroundBitmap(); }

    // --- layout

    // Lays it out here, with its own width and height.
    virtual void CalculateAt(int left, int top);
    void Calculate(int left, int top, int width = OwnSize, int height = OwnSize) override;
    // It is known before the record has a place, and is measured only once while the cache keeps it.
    int GetHeight() override;
    virtual bool GetFullyVisible() const;

    const TRect& ExpandButtonBounds() const { return expand_button_bounds_; }
    // What has to be painted anew when the cell of an item has changed, or without one, the record.
    virtual TRect GetBoundsForItem(const TqvCustomGridTableItem* item) const;
    // Null when the item has no cell here, as when it is out of view.
    virtual TqvGridTableDataCellViewInfo* GetCellViewInfoByItem(const TqvCustomGridTableItem&) const { return nullptr; }

    // Called when the grid has gained or lost the focus.
    virtual void ControlFocusChanged() {}

    // --- its details, if it has any

    virtual bool IsDetailVisible(const TqvCustomGridView& /*detail*/) const { return false; }
    // Called once the whole view is laid out, to put their windows in place.
    virtual void ShowDetails() {}
    // Offered a letter that is typed with Alt. Answers whether it was an accelerator here.
    virtual bool HandleKey(QChar /*key*/) { return false; }

    // --- mouse

    std::optional<TqvGridHitTest> GetHitTest(TPoint at) override;
    bool MouseDown(const TqvGridHitTest& hit, MouseButton button, ShiftState shift) override;
    // Says in a hit test which record this is.
    void SetRecordOf(TqvGridHitTest& hit) const;

protected:
    void Initialize() override;
    void BeforeDestruction() override;

    virtual bool CalculateSelected() const;
    void PrepareRecalculation() override;
    void Offset(int dx, int dy) override;
    virtual TRect GetItemAreaBounds(const TqvCustomGridTableItem&) const { return {}; }
    // Where a press expands or collapses the record, and where in that the button is drawn.
    virtual TRect GetExpandButtonAreaBounds() const { return {}; }
    virtual TRect CalculateExpandButtonBounds(const TRect& area) const { return area; }

    // --- painting: the background bitmap, the content, and over it focus frame and expand button

    void DoPaint(TCanvas& canvas) override;
    void DrawBackground(TCanvas& canvas) override;
    void DrawContent(TCanvas&) override {}
    virtual TRect GetBackgroundBitmapBounds() const { return Bounds(); }
    virtual void DrawFocusRect(TCanvas& canvas);
    virtual TRect GetFocusRectBounds() const { return Bounds(); }
    virtual bool GetHideFocusRectOnExit() const;
    // Whether the focus frame goes around the record, and not around one of its cells.
    virtual bool IsWholeRecordSelection() const;
    virtual void DrawExpandButton(TCanvas& canvas);

    // --- mouse

    std::optional<TqvGridHitCode> GetHitTestCode() const override { return TqvGridHitCode::Record; }
    void InitHitTest(TqvGridHitTest& hit) override;
    virtual bool CanHitExpandButton() const { return true; }
    virtual bool CanMouseFocus(const TqvGridHitTest& hit) const { return hit.CanFocusRecordOnClick(); }
    // Answers whether the press goes on to the cell below it.
    virtual bool ProcessMouseDownFocus(ShiftState shift);

private:
    TqvCustomGridRecordsViewInfo& records_;
    TqvCustomGridRecord& record_;
    WeakLink<TqvCustomGridRecord> record_link_;  // for taking leave, which may come after the record's
    TRect expand_button_bounds_;
    std::optional<int> height_;
    mutable std::optional<bool> selected_;
};

}  // namespace kwv

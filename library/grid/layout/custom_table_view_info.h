// The layout of every view with records: strips along the top and the bottom, the parts, and the records between them.
//
// Each calculation makes all cells anew. Scrolling is the one shortcut: DoOffset moves the cells that stay in view, and
// must end with the layout that a calculation would have made.
#pragma once

#include "library/foundation/drawing/canvas.h"
#include "library/grid/layout/summary_errors.h"
#include "library/grid/view/late_object.h"
#include "library/grid/view/view_info.h"

#include <vector>

namespace kwv {

class TqvCustomGridPartViewInfo;
class TqvCustomGridRecordsViewInfo;
class TqvCustomGridTableController;
class TqvCustomGridTableView;
class TqvCustomGridTableViewData;
class TqvNavigatorSiteViewInfo;
class TqvGridFilterViewInfo;

enum class TqvGridPartAlignment : std::uint8_t { Top, Bottom };

class TqvCustomGridTableViewInfo : public TqvCustomGridViewInfo {
public:
    explicit TqvCustomGridTableViewInfo(TqvCustomGridTableView& view);
    ~TqvCustomGridTableViewInfo() override;

    TqvCustomGridTableView& GridView() const;
    TqvCustomGridTableController& Controller() const;
    TqvCustomGridTableViewData& ViewData() const;

    // --- records

    TqvCustomGridRecordsViewInfo& RecordsViewInfo() const { return *records_; }
    // The number of rows that are wholly in view. It is at least 1 when there is a row.
    int VisibleRecordCount() const;
    // The row with which the layout begins: the one that was set, or else the controller's top row.
    int FirstRecordIndex() const;
    // With a row of its own the layout only measures: it counts the rows that fit, and gives them no place.
    void SetFirstRecordIndex(int row) { first_row_ = row; }
    bool OnlyMeasures() const { return first_row_ != -1; }
    // With false it counts the rows that fit above that one, the row itself included.
    bool CalculateDown() const { return calculate_down_; }
    void SetCalculateDown(bool value) { calculate_down_ = value; }
    bool IsInternalUse() const override { return TqvCustomGridViewInfo::IsInternalUse() || OnlyMeasures(); }

    // How many rows of the usual height fit, or −1 where that can't be told.
    virtual int GetPageRecordCount() const { return -1; }
    // How many a view as high as the screen could show.
    virtual int GetMaxRecordCountOnScreen() const { return 0; }
    // The height of whole rows that comes nearest to this one. There may be some more rows than records.
    virtual int GetNearestViewHeight(int height, int /*extra_records*/) const { return height; }
    virtual int GetViewHeightForRecordCount(int /*count*/) const { return 0; }

    // --- parts. The earlier one in the list lies farther from the records.

    const std::vector<TqvCustomGridPartViewInfo*>& Parts() const { return parts_; }
    TqvGridFilterViewInfo& FilterViewInfo() const { return *filter_box_; }
    int GetPartsHeight(TqvGridPartAlignment alignment) const;
    // The parts before it must have their heights.
    virtual TRect GetPartBounds(TqvCustomGridPartViewInfo& part) const;
    // All that the rows can't have of the site's client area.
    virtual int GetNonRecordsAreaHeight() const;

    // --- areas

    // What the parts leave.
    TRect GetClientBounds() const override;
    virtual TRect GetRecordsAreaBounds() const { return GetContentBounds(); }
    // Outside of it the focused cell is hidden.
    virtual TRect GetEditAreaBounds() const { return GetRecordsAreaBounds(); }
    // The area in which the picture moves sideways.
    virtual TRect GetRecordsAreaBoundsWithParts() const { return GetRecordsAreaBounds(); }
    // The area in which the picture moves up and down.
    virtual TRect GetRecordsAreaBoundsForScrolling() const { return GetRecordsAreaBounds(); }

    // --- the navigator. It stands left of the horizontal scroll bar, or without one in a strip below the client area.

    // Null while it is hidden.
    TqvNavigatorSiteViewInfo* NavigatorSiteViewInfo() const { return navigator_site_.get(); }
    // The height of that strip, or 0.
    int NavigatorStripHeight() const;
    // The room between the navigator and the scroll bar.
    virtual int GetNavigatorOffset() const;
    void AdjustClientBounds(TRect& bounds) const override;
    void AdjustHScrollBarBounds(TRect& bounds) const override;

    // --- what a view without rows says

    virtual bool IsNoDataInfoTextVisible() const;
    virtual QString GetNoDataInfoText() const;
    virtual TRect GetNoDataInfoTextAreaBounds() const;
    virtual TqvViewParams GetNoDataInfoTextParams() const;

    // --- scrolling

    // Follows a top row that has changed by so many rows, or when that is 0, moves the cells by pixels. Answers how far
    // the picture may be moved, or nothing when it has posted a layout change instead.
    virtual std::optional<TPoint> DoOffset(int record_delta, int dx, int dy);
    // Whether a row that is laid out stays in view.
    virtual bool CanOffsetRecords(int delta) const;

    // Cells format their summaries through this. All layouts of a view answer the same one.
    SummaryErrors& Summaries() const;
    void ControlFocusChanged() override;

protected:
    virtual LatePtr<TqvCustomGridRecordsViewInfo> CreateRecordsViewInfo() = 0;
    virtual LatePtr<TqvNavigatorSiteViewInfo> CreateNavigatorSiteViewInfo();
    virtual LatePtr<TqvGridFilterViewInfo> CreateFilterViewInfo();
    // A descendant's CreateViewInfos lists its parts with this. It keeps them itself.
    void AddPart(TqvCustomGridPartViewInfo& part) { parts_.push_back(&part); }
    void CreateViewInfos() override;
    // The cells take leave. Each stays where it is until CreateViewInfos replaces it.
    void DestroyViewInfos() override;
    void DoCalculate() override;
    // Fixes the content bounds too.
    virtual void CalculateParts();
    virtual TRect CalculateNavigatorSiteBounds(int navigator_width) const;
    TqvGridViewHeight GetHeight(TSize max_size) override;
    TqvGridHitTest GetDefaultHitTest(TPoint at) override;

    // The steps of DoOffset. Without the first, the view is laid out anew.
    virtual bool CanOffset(int record_delta, int dx, int dy) const;
    // Answers by how many pixels the rows have moved down.
    virtual int OffsetRecords(int delta);
    virtual void OffsetRecordsArea(int dx, int dy);

private:
    void CalculateNavigator();
    std::optional<TPoint> TryOffset(int record_delta, int dx, int dy);

    std::vector<TqvCustomGridPartViewInfo*> parts_;
    LatePtr<TqvGridFilterViewInfo> filter_box_;
    LatePtr<TqvCustomGridRecordsViewInfo> records_;
    LatePtr<TqvNavigatorSiteViewInfo> navigator_site_;
    mutable SummaryErrors summary_errors_;
    int first_row_ = -1;
    bool calculate_down_ = true;
    // False while the cells are being placed or moved, and after a handler has ended that by an exception.
    bool is_complete_ = false;
};

}  // namespace kwv

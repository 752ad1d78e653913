// The layout of a view: where everything stands, and so what lies under a point.
//
// Laying out and painting call handlers, and a handler may remove a column, change the rows or release the view.
// Whoever does such a thing calls MarkOutdated. All cells then take leave, so that they are not painted or asked any
// more, and the work that is under way stops at its next StopIfOutdated and begins anew. So no loop over cells has to
// look after itself.
#pragma once

#include "library/foundation/drawing/measuring_canvas.h"
#include "library/grid/view/hit_test.h"
#include "library/grid/view/late_object.h"
#include "library/grid/view/view_handler.h"
#include "platform/base/errors.h"

#include <functional>
#include <optional>
#include <vector>

namespace kwv {

class TBitmap;
class TqvCustomGridViewCellViewInfo;
class TWinControl;

// Ends the work on an outdated layout. WorkOnCells catches it.
class ELayoutOutdated : public EAbort {};

struct TqvGridViewHeight {
    int Height = 0;
    // Whether all records can be seen in it.
    bool IsFullyVisible = true;
    // What it needs to show one of them.
    int LeastHeight = 0;
};

class TqvCustomGridViewInfo : public TqvGridViewHandler {
public:
    explicit TqvCustomGridViewInfo(TqvCustomGridView& view);
    ~TqvCustomGridViewInfo() override;

    // Gives the site these bounds in its parent, and lays the view out in it. Nothing while a calculation runs.
    void Calculate(const TRect& bounds);
    // The same for the bounds that the site has.
    void Recalculate();
    bool IsCalculating() const { return is_calculating_; }
    // Whether this is a trial layout, which only measures.
    virtual bool IsInternalUse() const { return is_trial_; }
    // The same, or a master's layout is one.
    bool IsInternalUseInChain() const;
    // Whether the layout is the one that the user sees, so that it may show or hide the site.
    virtual bool CanUpdateSiteVisibility() const;
    // Shows the site in its parent, or takes it away, or parks it.
    void UpdateVisibility(bool visible);
    virtual bool IsReadyForResize() const { return !is_calculating_ && !is_changing_visibility_; }

    // --- when cells refer to what is gone

    // Says that cells may refer to items or records that are gone. It holds for every layout of the view until that is
    // calculated again.
    void MarkOutdated();
    bool IsOutdated() const;
    // Runs work that lays out or paints cells. Answers false when the layout is outdated, before or on the way.
    // Calculate and the painter use it.
    bool WorkOnCells(const std::function<void()>& work);
    // The same for work that moves or recalculates the cells of a layout that stays. A handler may ask for that while
    // other work goes through these cells: then it isn't begun, the answer is false, and LayOutAnew sees to the rest.
    bool ChangeCells(const std::function<void()>& work);
    // Has the view laid out anew: now, or when the work that goes through its cells has ended.
    void LayOutAnew();
    // Leaves the work of WorkOnCells at once if the layout is outdated; outside of it, does nothing. Call it after each
    // call that can reach a handler. The cells do so after GetViewParams, GetText and custom drawing.
    void StopIfOutdated() const;

    // --- places, in the client area of the site

    // The site without its scroll bars, as it was at the last calculation.
    const TRect& SiteClientBounds() const { return site_client_bounds_; }
    // A descendant takes away what stands around its records.
    virtual TRect GetClientBounds() const { return site_client_bounds_; }
    // The client bounds, unless SetContentBounds has fixed others for this calculation.
    TRect GetContentBounds() const { return content_bounds_ ? *content_bounds_ : GetClientBounds(); }
    int GetContentWidth() const { return GetContentBounds().Width(); }
    int GetContentHeight() const { return GetContentBounds().Height(); }
    bool HasClientArea() const { return !GetClientBounds().IsEmpty(); }
    // The site lets its layout make room in these two.
    virtual void AdjustClientBounds(TRect&) const {}
    virtual void AdjustHScrollBarBounds(TRect&) const {}

    // The size that the view would like to have, within a limit.
    TqvGridViewHeight CalculateHeight(TSize max_size);
    int CalculateWidth(TSize max_size);
    // 0 while that bar isn't shown.
    int HScrollBarHeight() const;

    TqvGridHitTest GetHitTest(TPoint at);
    // A hit test of this view at which no cell stands.
    TqvGridHitTest MakeHitTest(TqvGridHitCode code, TPoint at) const;
    // Where the mouse was at the last UpdateMousePos. It is far away while the site has no window.
    TPoint MousePos() const { return mouse_pos_; }
    void UpdateMousePos();

    // The triangle at which a view is selected in a form designer. Null at run time.
    TqvCustomGridViewCellViewInfo* DesignSelectorViewInfo() const { return design_selector_.get(); }

    // For measuring. What is drawn on it is lost.
    TCanvas& Canvas() const { return canvas_; }
    static int GetFontHeight(const TFont& font) { return FontHeight(font); }
    // Null when there is none.
    virtual const TBitmap* GetBackgroundBitmap() const;
    virtual TColor GetBackgroundColor() const;

    // Called when the grid has gained or lost the focus.
    virtual void ControlFocusChanged() {}
    // Whether a calculation ends with the controller's CheckCoordinates.
    bool ChecksCoordinates = true;

protected:
    friend class TqvCustomGridView;
    friend class TqvCustomGridViewCellViewInfo;

    // Called once the view has all its objects, and by RecreateViewInfos.
    virtual void CreateViewInfos() {}
    // Called by RecreateViewInfos alone, which also runs before an outdated layout is calculated. Cells that are left
    // are freed with the view info.
    virtual void DestroyViewInfos() {}
    virtual void RecreateViewInfos();

    // The steps of Calculate. The last one runs also when the second throws, but not for a released view.
    virtual void BeforeCalculating() { UpdateMousePos(); }
    virtual void DoCalculate();
    virtual void AfterCalculating();
    virtual bool CanCheckCoordinates() const { return ChecksCoordinates && !IsInternalUseInChain(); }
    void SetContentBounds(const TRect& bounds) { content_bounds_ = bounds; }

    virtual LatePtr<TqvCustomGridViewCellViewInfo> CreateDesignSelectorViewInfo();
    virtual TPoint GetDesignSelectorOrigin() const { return GetClientBounds().TopLeft(); }

    // A descendant asks its cells here. It isn't called for an outdated layout.
    virtual TqvGridHitTest GetDefaultHitTest(TPoint at) { return MakeHitTest(TqvGridHitCode::None, at); }
    // A descendant adds to the first, which answers the room of the scroll bar, and limits its sum to the second's.
    virtual TqvGridViewHeight GetHeight(TSize max_size);
    virtual int GetWidth(TSize max_size, int content_width = 0);
    virtual void UpdateSiteVisibility(bool visible);
    // False for a detail that has the focus, or a detail of which has it.
    virtual bool CanRemoveSite() const;

private:
    // The view's own layout, as it stands.
    TqvCustomGridViewInfo& Shared() const;
    void CalculateOnce(const TRect& bounds);
    void FinishCalculation();
    TWinControl* GetSiteParent() const;

    TRect site_client_bounds_;
    std::optional<TRect> content_bounds_;
    TPoint mouse_pos_;
    mutable MeasuringCanvas canvas_;
    // The view's own layout counts how often it was marked; each layout remembers the count that it was made for.
    unsigned marks_ = 0, calculated_for_ = 0;
    // Of the view's own layout: the cells of all its layouts that haven't taken leave.
    std::vector<TqvCustomGridViewCellViewInfo*> cells_;
    // After the list, from which it takes itself.
    LatePtr<TqvCustomGridViewCellViewInfo> design_selector_;
    int working_ = 0;
    bool is_layout_awaited_ = false;  // by LayOutAnew, while working
    bool is_trial_ = false;
    // The first also holds between two attempts of one Calculate, when changes are accepted.
    bool is_attempting_ = false, is_calculating_ = false;
    bool is_size_calculating_ = false, is_changing_visibility_ = false;
    // A change of the data that arrived during the calculation, and is carried out after it.
    bool has_missed_data_change_ = false;
};

}  // namespace kwv

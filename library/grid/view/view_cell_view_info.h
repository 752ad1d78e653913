// A cell that belongs to a view, as nearly all do. It is repainted through the view's changes, and can show a hint.
#pragma once

#include "library/grid/view/cell_view_info.h"

namespace kwv {

class TqvCustomGridController;
class TqvCustomGridViewInfo;

struct TqvGridCellHint {
    QString Text;
    // Where the text is to stand, in the client area of the site. The hint lies over it.
    TRect TextRect;
    bool IsMultiLine = false;
};

class TqvCustomGridViewCellViewInfo : public TqvCustomGridCellViewInfo {
public:
    explicit TqvCustomGridViewCellViewInfo(TqvCustomGridViewInfo& view_info);
    ~TqvCustomGridViewCellViewInfo() override;

    // A descendant hides these with accessors that answer its own classes.
    TqvCustomGridViewInfo& GridViewInfo() const { return view_info_; }
    TqvCustomGridView& GridView() const;
    TqvCustomGridController& Controller() const;
    const TqvCustomLookAndFeelPainter& LookAndFeelPainter() const;
    // For measuring.
    TCanvas& Canvas() const;
    // Whether this is the canvas on which the site is being painted, and not that of a drag image, say.
    bool IsOwnCanvas(const TCanvas& canvas) const;

    void Calculate(int left, int top, int width = OwnSize, int height = OwnSize) override;
    // Takes over the popup that its predecessor has left open. Calculate does so too.
    void AdoptPopup();
    void Invalidate() override;
    bool MouseDown(const TqvGridHitTest& hit, MouseButton button, ShiftState shift) override;
    bool MouseMove(const TqvGridHitTest& hit, ShiftState shift) override;
    // Whether the mouse at this point shows the hint, or keeps it.
    virtual bool IsHintPoint(TPoint at) const;

protected:
    void BeforeDestruction() override;
    TqvControl* GetControl() const override;
    void StopIfOutdated() const override;
    void PrepareRecalculation() override;
    void InitHitTest(TqvGridHitTest& hit) override;
    bool IsOwnHitTest(const TqvGridHitTest& hit) const override;
    void InvalidateBounds() override;
    // Whether a cell that is laid out below the mouse turns hot without waiting for a move.
    virtual bool RecheckHotStateAfterCalculation() const { return false; }

    // --- design time

    // What a press on the cell selects in a form designer, if anything.
    virtual TPersistent* DesignObject() const { return nullptr; }
    // Whether the designer has selected that, so that the cell has a frame.
    virtual bool HasFocusRect() const;
    void DrawFocusRectIfNeeded(TCanvas& canvas) override;

    // --- hints

    virtual bool HasHint() const { return false; }
    // The hint for the mouse at this point, if it needs one.
    virtual std::optional<TqvGridCellHint> NeedsHint(TPoint at);
    // Whether there is a hint only for a text that doesn't fit.
    virtual bool IsHintForTruncatedText() const { return true; }
    virtual QString GetHintText() const { return Text; }
    virtual TRect GetHintTextRect(TPoint) const { return GetTextAreaBounds(); }
    virtual bool IsHintMultiLine() const { return MultiLinePainting; }
    virtual TRect GetHintAreaBounds() const { return GetTextAreaBounds(); }
    // An empty rectangle is no limit.
    virtual TRect GetHintClipBounds() const { return GetVisibleBounds(); }

private:
    bool IsTextTruncated();
    TRect WithinHintClip(const TRect& rect) const;
    void UpdateHint(TPoint at);
    void LeaveCellList();

    TqvCustomGridViewInfo& view_info_;
    // The list of the view's cells while the cell stands in it, and its place there.
    std::vector<TqvCustomGridViewCellViewInfo*>* list_;
    std::size_t place_;
};

}  // namespace kwv

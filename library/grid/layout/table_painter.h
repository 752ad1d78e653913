// Paints a view with records, and scrolls it by moving its picture wherever that gives the same pixels as painting.
#pragma once

#include "library/grid/view/grid_painter.h"

namespace kwv {

class TqvCustomGridTableView;
class TqvCustomGridTableViewInfo;
class TqvGridTableView;
class TqvGridTableViewInfo;

class TqvCustomGridTablePainter : public TqvCustomGridPainter {
public:
    explicit TqvCustomGridTablePainter(TqvCustomGridTableView& view);

    TqvCustomGridTableView& GridView() const;
    TqvCustomGridTableViewInfo& ViewInfo() const;

    // Follows a layout that DoOffset has moved by so many pixels, up and down or sideways.
    void Scroll(TPoint by);
    // Nothing without OptionsView.FocusRect.
    void DrawFocusRect(TCanvas& canvas, const TRect& rect, bool hide_without_focus) override;

protected:
    void StartPainting() override;
    void PaintContent() override;
    void DrawBackground() override;
    virtual void DrawNavigator();
    // A descendant calls this among its own parts.
    virtual void DrawFilterBox();
    virtual void DrawRecords();
    virtual void DrawNoDataInfoText();

    // False when something in the picture stays where it is, as the tiles of a bitmap do. Then all is painted anew.
    virtual bool CanScroll(TPoint by) const;
    // These two move the picture. Here they only have it painted.
    virtual void ScrollRecords(int dy);
    virtual void ScrollWindowArea(int dx);
};

class TqvGridTablePainter : public TqvCustomGridTablePainter {
public:
    explicit TqvGridTablePainter(TqvGridTableView& view);

    TqvGridTableView& GridView() const;
    TqvGridTableViewInfo& ViewInfo() const;

protected:
    void PaintContent() override;
    virtual void DrawGroupByBox();
    virtual void DrawIndicator();
    virtual void DrawHeader();
    virtual void DrawFooter();

    bool CanScroll(TPoint by) const override;
    void ScrollRecords(int dy) override;
    void ScrollWindowArea(int dx) override;

private:
    void MovePicture(TPoint by, const TRect& area);
};

}  // namespace kwv

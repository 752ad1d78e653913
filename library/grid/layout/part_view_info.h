// A part is a strip above or below the records of a view: the group-by box, the header, the footer.
#pragma once

#include "library/grid/layout/custom_table_view_info.h"
#include "library/grid/view/view_cell_view_info.h"

namespace kwv {

class TqvCustomGridPartViewInfo : public TqvCustomGridViewCellViewInfo {
public:
    explicit TqvCustomGridPartViewInfo(TqvCustomGridTableViewInfo& view_info);

    TqvCustomGridTableViewInfo& GridViewInfo() const;
    TqvCustomGridTableView& GridView() const;

    // Takes its height and its place in the view.
    void CalculatePart();
    // What it takes of the view's height: 0 while it is hidden.
    int PartHeight() const { return part_height_; }

    virtual TqvGridPartAlignment GetAlignment() const = 0;
    // Whether it spans the site. If not, it begins where the records do and is CalculateWidth wide.
    virtual bool IsFullWidth() const = 0;
    // Whether it moves sideways with the columns.
    virtual bool IsScrollable() const = 0;

protected:
    virtual void CalculateVisible();
    // Here a hidden part isn't laid out at all.
    virtual void CalculateInvisible() { part_height_ = 0; }
    virtual TRect CalculatePartBounds() { return GridViewInfo().GetPartBounds(*this); }

    bool HasCustomDrawBackground() const override;
    bool CustomDrawBackground(TCanvas& canvas) override;

private:
    int part_height_ = 0;
};

}  // namespace kwv

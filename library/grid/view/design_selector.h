// The triangle in the top left corner of a view in a form designer. A press on it selects the view.
#pragma once

#include "library/grid/view/view_cell_view_info.h"

#include <QRegion>

namespace kwv {

class TqvGridDesignSelectorViewInfo : public TqvCustomGridViewCellViewInfo {
public:
    using TqvCustomGridViewCellViewInfo::TqvCustomGridViewCellViewInfo;

    int CalculateWidth() override { return Extent; }
    int CalculateHeight() override { return Extent; }
    bool ContainsPoint(TPoint at) const override;

protected:
    void DoPaint(TCanvas& canvas) override;
    bool ExcludeFromClipping() const override { return true; }
    void ExcludeFromClipRect(TCanvas& canvas) override;

    std::optional<TqvGridHitCode> GetHitTestCode() const override { return TqvGridHitCode::DesignSelector; }
    bool IsPressable() const override { return true; }
    TPersistent* DesignObject() const override;
    // Its colours show that the view is selected.
    bool HasFocusRect() const override { return false; }

private:
    static constexpr int Extent = 20;

    QRegion Triangle() const;
};

}  // namespace kwv

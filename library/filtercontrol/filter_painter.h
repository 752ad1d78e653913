// Paints the rows of the filter builder. Buttons and border come from the control's look.
#pragma once

#include "library/filtercontrol/filter_rows.h"

namespace kwv {

class TqvCustomFilterControl;

class TqvFilterControlPainter {
public:
    explicit TqvFilterControlPainter(TqvCustomFilterControl& control) : control_(control) {}
    virtual ~TqvFilterControlPainter() = default;

    virtual TColor GetBackgroundColor() const;
    // The font, in a lighter colour where a dark ground would swallow its own.
    TFont Readable(TFont font) const;
    // The origin of the canvas is that of the row, and the background is there already.
    virtual void DrawRow(TCanvas& canvas, TqvCustomRowViewInfo& row) const;
    void DrawButton(TCanvas& canvas, const FilterLabel& button, TqvButtonState state) const;
    void DrawBorder(TCanvas& canvas) const;

protected:
    TqvCustomFilterControl& Control() const { return control_; }
    // Embossed while the builder is disabled.
    void DrawText(TCanvas& canvas, TPoint at, const QString& text, const TFont& font) const;

private:
    void DrawLabel(TCanvas& canvas, const FilterLabel& label) const;
    void DrawValues(TCanvas& canvas, const TqvConditionViewInfo& row) const;
    void DrawLevelLines(TCanvas& canvas, const TqvCustomRowViewInfo& row) const;

    TqvCustomFilterControl& control_;
};

}  // namespace kwv

#include "platform/controls/panel.h"

#include "platform/controls/published.h"
#include "platform/drawing/text.h"

namespace kwv {

const ClassInfo& TPanel::Info() {
    static const ClassInfo info =
        DescribeControl<TPanel>("TPanel", TWinControl::Info())
            .Property("BevelOuter", &TPanel::BevelOuter, &TPanel::SetBevelOuter, PanelBevel::Raised);
    return info;
}

TPanel::TPanel(TComponent* owner) : TCustomControl(owner) {
    Style.AcceptsControls = true;
    SetBounds(0, 0, 185, 41);
}

void TPanel::SetBevelOuter(PanelBevel value) {
    if (std::exchange(bevel_outer_, value) == value)
        return;
    Invalidate();
    Realign();
}

void TPanel::AdjustClientRect(TRect& area) const {
    if (bevel_outer_ != PanelBevel::None)
        area = area.Inflated(-1, -1);
}

void TPanel::Paint(TCanvas& canvas) {
    const TRect client = ClientRect();
    if (bevel_outer_ == PanelBevel::Raised)
        canvas.DrawEdge(client, EdgeStyle::RaisedInner);
    else if (bevel_outer_ == PanelBevel::Lowered)
        canvas.DrawEdge(client, EdgeStyle::SunkenOuter);
    DrawText(canvas, Caption(), client, TextFormat::SingleLine | TextFormat::Center | TextFormat::VCenter);
}

}  // namespace kwv

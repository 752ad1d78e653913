#include "library/foundation/controls/size_grip.h"

namespace kwv {

TqvSizeGrip::TqvSizeGrip(TComponent* owner) : TCustomControl(owner) {
    Transient = true;
    Style.Opaque = true;
    SetVisible(false);
    look_and_feel_.OnChanged = [this](TqvLookAndFeel&, TqvLookAndFeelValues) { Invalidate(); };
}

void TqvSizeGrip::Paint(TCanvas& canvas) {
    canvas.FillRect(ClientRect(), look_and_feel_.Painter().Color(PainterColor::SizeGripArea));
}

}  // namespace kwv

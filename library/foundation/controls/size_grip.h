// The corner between two scroll bars.
#pragma once

#include "library/foundation/look/look_and_feel.h"

namespace kwv {

class TqvSizeGrip : public TCustomControl {
public:
    explicit TqvSizeGrip(TComponent* owner = nullptr);

    TqvLookAndFeel& LookAndFeel() { return look_and_feel_; }

protected:
    void EraseBackground(TCanvas&) override {}
    void Paint(TCanvas& canvas) override;

private:
    TqvLookAndFeel look_and_feel_{this};
};

}  // namespace kwv

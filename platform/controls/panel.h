// A part of a form that holds controls and is aligned as a whole.
#pragma once

#include "platform/windows/win_control.h"

namespace kwv {

enum class PanelBevel : std::uint8_t { None, Lowered, Raised };

template <>
struct NamesOf<PanelBevel> {
    static constexpr const char* Names[] = {"bvNone", "bvLowered", "bvRaised"};
};

class TPanel : public TCustomControl {
public:
    explicit TPanel(TComponent* owner = nullptr);

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    PanelBevel BevelOuter() const { return bevel_outer_; }
    void SetBevelOuter(PanelBevel value);

protected:
    void Paint(TCanvas& canvas) override;
    void AdjustClientRect(TRect& area) const override;

private:
    PanelBevel bevel_outer_ = PanelBevel::Raised;
};

}  // namespace kwv

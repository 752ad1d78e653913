// Styles that several containers share: each that names this controller takes from it what it leaves open itself.
#pragma once

#include "library/foundation/containers/container_style.h"

namespace kwv {

class TqvStyleController : public TComponent {
public:
    explicit TqvStyleController(TComponent* owner = nullptr) : TComponent(owner) {}

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    TqvContainerStyle& Style(ContainerState state) const { return (*styles_)[state]; }
    TNotifyEvent OnStyleChanged;
    // Fires OnStyleChanged, and has all that depends on the styles drawn anew. A change of a style does this by itself.
    void Changed();
    // A length that was chosen for the screen on which the form was designed, as long on this one. Only a form that was
    // read knows of another screen.
    int ScaleToScreen(int length) const;

    // The styles that name it hear of each change, and of its end: then no weak link leads here any more.
    Listeners<> StyleListeners;

    void DefineProperties(ExtraEntries& entries) override;

protected:
    virtual TqvContainerStyleClass GetStyleClass() const { return StyleOf<TqvContainerStyle>::Create; }
    void Initialize() override;
    void BeforeDestruction() override;
    void ReadState(const std::function<void()>& read, TComponent* parent) override;
    void Loaded() override;

private:
    std::unique_ptr<TqvContainerStyles> styles_;
    int pixels_per_inch_ = 0;  // where the form was designed; 0: nobody says
};

// The one that every root style listens to while it names no other. The editors bring it; until then there is none.
TqvStyleController* DefaultStyleController();
void SetDefaultStyleController(TqvStyleController* controller);

}  // namespace kwv

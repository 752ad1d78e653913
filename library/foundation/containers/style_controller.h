// Styles that several containers share: each that names this controller takes from it what it leaves open itself.
#pragma once

#include "library/foundation/containers/container_style.h"

class TqvStyleController : public TComponent {
public:
    explicit TqvStyleController(TComponent* owner = nullptr);

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    TqvContainerStyle& Style(ContainerState state) const { return (*styles_)[state]; }
    TNotifyEvent OnStyleChanged;

    // The root styles that name it. They hear of each change, and of its end.
    virtual void AddStyleListener(TqvContainerStyle& style);
    virtual void RemoveStyleListener(TqvContainerStyle& style);

    int ScaleToScreen(int value) const;                        // from the dots an inch that its fonts were chosen for
    void DefineProperties(ExtraEntries& entries) override;

protected:
    virtual TqvContainerStyleClass GetStyleClass() const { return StyleOf<TqvContainerStyle>::Create; }
    void Initialize() override;
    void BeforeDestruction() override;
    void Loaded() override;

private:
    void Changed();

    std::unique_ptr<TqvContainerStyles> styles_;
    std::vector<TqvContainerStyle*> listeners_;
    int pixels_per_inch_ = 0;                                  // 0: none stored
};

// The one that every root style listens to while it names no other. The editors bring it; until then there is none.
TqvStyleController* DefaultStyleController();
void SetDefaultStyleController(TqvStyleController* controller);

#include "library/foundation/containers/style_controller.h"

#include "library/foundation/styles/design_resolution.h"
#include "platform/objects/class_info.h"
#include "platform/objects/object_text.h"

namespace kwv {

namespace {

WeakLink<TqvStyleController>& Default() {
    static WeakLink<TqvStyleController> controller;
    return controller;
}

}  // namespace

TqvStyleController* DefaultStyleController() { return Default().Get(); }

void SetDefaultStyleController(TqvStyleController* controller) {
    Default() = controller;
    if (controller)  // it is the last one in each chain
        controller->Style(ContainerState::Normal).SetStyleController(nullptr);
}

const ClassInfo& TqvStyleController::Info() {
    using enum ContainerState;
    static const ClassInfo info =
        Describe<TqvStyleController>("TqvStyleController", TComponent::Info())
            .Object("Style", [](TqvStyleController& controller) -> auto& { return controller.Style(Normal); })
            .Object("StyleFocused", [](TqvStyleController& controller) -> auto& { return controller.Style(Focused); })
            .Object("StyleDisabled", [](TqvStyleController& controller) -> auto& { return controller.Style(Disabled); })
            .Object("StyleHot", [](TqvStyleController& controller) -> auto& { return controller.Style(Hot); })
            .Event("OnStyleChanged", &TqvStyleController::OnStyleChanged);
    return info;
}

void TqvStyleController::Initialize() {
    TComponent::Initialize();
    styles_ = std::make_unique<TqvContainerStyles>(this, GetStyleClass());
    styles_->SetOnChanged([this](TPersistent&) { Changed(); });
}

void TqvStyleController::BeforeDestruction() {
    TComponent::BeforeDestruction();
    StyleListeners.Tell();
}

void TqvStyleController::Loaded() {
    TComponent::Loaded();
    Changed();
}

void TqvStyleController::Changed() {
    if (Is(ComponentState::Loading) || Is(ComponentState::Destroying))
        return;
    const WeakLink<TqvStyleController> self(this);
    OnStyleChanged(*this);
    if (self)
        StyleListeners.Tell();
}

void TqvStyleController::DefineProperties(ExtraEntries& entries) {
    DefineFakeStyleController(entries);
    DefineDesignResolution(entries, pixels_per_inch_);
}

void TqvStyleController::ReadState(const std::function<void()>& read, TComponent* parent) {
    TqvContainerStyle& style = Style(ContainerState::Normal);  // the others have its font
    const int height = style.Font().Height;
    TComponent::ReadState(read, parent);
    TFont font = style.Font();
    if (!style.IsAssignedHere(csvFont) || !IsUnscaled(*this, height, font.Height))
        return;
    font.Height = ScaleToScreen(font.Height);
    style.SetFont(font);
}

int TqvStyleController::ScaleToScreen(int length) const { return kwv::ScaleToScreen(length, pixels_per_inch_); }

}  // namespace kwv

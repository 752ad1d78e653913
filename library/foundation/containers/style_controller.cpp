#include "library/foundation/containers/style_controller.h"

#include "platform/objects/class_info.h"
#include "platform/objects/object_text.h"
#include "platform/values/rounding.h"
#include "platform/windows/desk.h"

namespace {

WeakLink<TqvStyleController>& Default() {
    static WeakLink<TqvStyleController> controller;
    return controller;
}

}  // namespace

TqvStyleController* DefaultStyleController() { return Default().Get(); }

void SetDefaultStyleController(TqvStyleController* controller) {
    Default() = controller;
    if (controller)                                            // it is the last one in each chain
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
    Notify(OnStyleChanged, *this);
    if (self)
        StyleListeners.Tell();
}

void TqvStyleController::DefineProperties(ExtraEntries& entries) {
    entries.Value(
        u"PixelsPerInch"_qs, [this](const Variant& value) { SetPixelsPerInch(value.ToInt()); },
        [] { return Variant(Desk::Get().Metrics.PixelsPerInch); }, !entries.Ancestor());
}

// The states share the font of the Normal style.
void TqvStyleController::SetPixelsPerInch(int value) {
    if (std::exchange(pixels_per_inch_, value) == value || value <= 0)
        return;
    TqvContainerStyle& style = Style(ContainerState::Normal);
    if (!style.IsAssignedHere(csvFont))
        return;
    TFont font = style.Font();
    font.Height = MulDiv(font.Height, Desk::Get().Metrics.PixelsPerInch, value);
    style.SetFont(font);
}

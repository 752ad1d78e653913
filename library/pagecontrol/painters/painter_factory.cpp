#include "library/pagecontrol/painters/painter_factory.h"

#include "library/pagecontrol/page_control_strings.h"
#include "library/pagecontrol/painters/tab_painter.h"

#include <algorithm>

namespace kwv {
namespace {

constexpr const char* FactoryName = "TqvPCPaintersFactory";

std::unique_ptr<TqvPCPaintersFactory> the_factory;

using Claim = bool (*)(const TqvLookAndFeel&);

// Whoever was registered later wins, so that an application can take a look and feel over.
const TqvPCPainterClass* LastToClaim(const std::vector<const TqvPCPainterClass*>& classes,
                                     Claim TqvPCPainterClass::* claim, const TqvLookAndFeel& look) {
    const auto found = std::find_if(classes.rbegin(), classes.rend(),
                                    [&](const TqvPCPainterClass* one) { return one->*claim && (one->*claim)(look); });
    return found == classes.rend() ? nullptr : *found;
}

}  // namespace

void TqvPCPaintersFactory::RegisterPainterClass(const TqvPCPainterClass& painter_class) {
    if (std::ranges::find(classes_, &painter_class) == classes_.end())
        classes_.push_back(&painter_class);
}

void TqvPCPaintersFactory::UnregisterPainterClass(const TqvPCPainterClass& painter_class) {
    std::erase(classes_, &painter_class);
}

const TqvPCPainterClass* TqvPCPaintersFactory::FindPainterClassByID(TqvPCStyleID id) const {
    const auto found = std::ranges::find(classes_, id, &TqvPCPainterClass::StyleID);
    return found == classes_.end() ? nullptr : *found;
}

TqvPCStyleID TqvPCPaintersFactory::FindStyleIDForLookAndFeel(const TqvLookAndFeel& look) const {
    const TqvPCPainterClass* const found = LastToClaim(classes_, &TqvPCPainterClass::IsDefaultStyleFor, look);
    return found ? found->StyleID : -1;
}

TqvPCStyleID TqvPCPaintersFactory::GetDefaultStyleID(const TqvLookAndFeel& look) const {
    if (classes_.empty())
        throw PageControlError(FactoryName, "GetDefaultStyleID", PageControlString("sqvPCNoRegisteredStyles"));
    const TqvPCPainterClass* const found = LastToClaim(classes_, &TqvPCPainterClass::IsNativeStyleFor, look);
    return (found ? found : classes_.front())->StyleID;
}

std::unique_ptr<TqvPCCustomPainter> TqvPCPaintersFactory::GetPainterInstance(const TqvPCPainterClass* painter_class,
                                                                             TqvCustomTabControl& control) const {
    if (!painter_class || !painter_class->Create)
        throw PageControlError(FactoryName, "GetPainterInstance", PageControlString("sqvPCPainterClassError"));
    return painter_class->Create(*painter_class, control);
}

TqvPCPaintersFactory* GetPCPaintersFactory() { return the_factory.get(); }

void RegisterPCPainterClass(const TqvPCPainterClass& painter_class) {
    if (!the_factory)
        the_factory = std::make_unique<TqvPCPaintersFactory>();
    the_factory->RegisterPainterClass(painter_class);
}

void UnregisterPCPainterClass(const TqvPCPainterClass& painter_class) {
    if (!the_factory)
        return;
    the_factory->UnregisterPainterClass(painter_class);
    if (the_factory->PainterClasses().empty())
        the_factory.reset();
}

}  // namespace kwv

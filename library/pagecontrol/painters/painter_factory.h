// The styles that tab controls can have. An application adds one by registering a row of its own:
//
//     constexpr TqvPCPainterClass Arcs = {.StyleID = 20, .StyleName = "Arcs", .Create = MakePainter<ArcsPainter>};
//     RegisterPCPainterClass(Arcs);
#pragma once

#include "library/pagecontrol/tab_types.h"

#include <memory>
#include <vector>

namespace kwv {

class TqvCustomTabControl;
class TqvLookAndFeel;
class TqvPCCustomPainter;
struct TqvPCPainterClass;

// The family of a style: it decides the spacing and the margins of the tabs.
enum class TqvPCStandardStyle { Tabs, Buttons, FlatButtons };

// What is known of a style without a painter. It is told from others by its address, and outlives its painters.
struct TqvPCPainterClass {
    TqvPCStyleID StyleID = -1;
    const char* StyleName = "";
    std::unique_ptr<TqvPCCustomPainter> (*Create)(const TqvPCPainterClass&, TqvCustomTabControl&) = nullptr;
    TqvPCStandardStyle StandardStyle = TqvPCStandardStyle::Tabs;

    // Whether controls with this look and feel take the style. Null means never.
    bool (*IsDefaultStyleFor)(const TqvLookAndFeel&) = nullptr;
    // Whether they take it when no style claims the look and feel. Null means never.
    bool (*IsNativeStyleFor)(const TqvLookAndFeel&) = nullptr;

    bool CanRotateTabs = true;
    // Whether the row of the current tab is moved next to the page.
    bool MovesMainTabRowToPage = StandardStyle == TqvPCStandardStyle::Tabs;
    bool AllowsMultiSelection = StandardStyle != TqvPCStandardStyle::Tabs;
    // Whether tabs behave as push buttons: they go down at the press and are selected at the release.
    bool HasPressableTabs = StandardStyle != TqvPCStandardStyle::Tabs;
};

template <class Painter>
std::unique_ptr<TqvPCCustomPainter> MakePainter(const TqvPCPainterClass& painter_class, TqvCustomTabControl& control) {
    return std::make_unique<Painter>(painter_class, control);
}

class TqvPCPaintersFactory {
public:
    void RegisterPainterClass(const TqvPCPainterClass& painter_class);
    void UnregisterPainterClass(const TqvPCPainterClass& painter_class);
    // The classes in the order of their registration.
    const std::vector<const TqvPCPainterClass*>& PainterClasses() const { return classes_; }

    // Answers the first class with this number, or null.
    const TqvPCPainterClass* FindPainterClassByID(TqvPCStyleID id) const;
    // Answers the last style that claims the look and feel, or -1.
    TqvPCStyleID FindStyleIDForLookAndFeel(const TqvLookAndFeel& look) const;
    // Answers the style for a look and feel that none claims. Throws when no style is registered.
    TqvPCStyleID GetDefaultStyleID(const TqvLookAndFeel& look) const;
    // Makes a painter for the control. Throws when the class is null.
    std::unique_ptr<TqvPCCustomPainter> GetPainterInstance(const TqvPCPainterClass* painter_class,
                                                           TqvCustomTabControl& control) const;

private:
    std::vector<const TqvPCPainterClass*> classes_;
};

// Answers null while no class is registered.
TqvPCPaintersFactory* GetPCPaintersFactory();
void RegisterPCPainterClass(const TqvPCPainterClass& painter_class);
void UnregisterPCPainterClass(const TqvPCPainterClass& painter_class);

// The start-up step of the library's own nine styles, and its undoing.
void RegisterBuiltInTabStyles();
void UnregisterBuiltInTabStyles();

}  // namespace kwv

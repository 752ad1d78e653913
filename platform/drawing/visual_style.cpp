#include "platform/drawing/visual_style.h"

namespace kwv {

namespace {

std::unique_ptr<VisualStyleEngine> current;

constexpr std::array OpenTogether = {StyleClass::Button, StyleClass::ScrollBar, StyleClass::Window, StyleClass::Header};

}  // namespace

VisualStyleEngine* VisualStyle() { return current.get(); }

std::unique_ptr<VisualStyleEngine> SetVisualStyle(std::unique_ptr<VisualStyleEngine> engine) {
    std::swap(current, engine);
    VisualStyleChanged().Tell();
    return engine;
}

Listeners<>& VisualStyleChanged() {
    static Listeners<> listeners;
    return listeners;
}

VisualStyleEngine* VisualStyleFor(StyleClass style_class) {
    const auto is_known = [](StyleClass one) { return current->Knows(one); };
    if (!current || !is_known(style_class))
        return nullptr;
    const bool has_company = std::find(OpenTogether.begin(), OpenTogether.end(), style_class) != OpenTogether.end();
    return !has_company || std::all_of(OpenTogether.begin(), OpenTogether.end(), is_known) ? current.get() : nullptr;
}

// --- The engine for tests

TColor RecordingStyle::FillOf(StylePart part) { return Rgb(int(part.Class) * 10, part.Part * 10, part.State * 10); }

bool RecordingStyle::Knows(StyleClass style_class) const {
    return std::find(Unknown.begin(), Unknown.end(), style_class) == Unknown.end();
}

void RecordingStyle::Draw(TCanvas& canvas, StylePart part, const TRect& rect, const TRect* clip) {
    Drawn.push_back({part, rect, Call::Draw, {}});
    canvas.FillRect(clip ? rect.Intersected(*clip) : rect, FillOf(part));
}

void RecordingStyle::DrawEdge(TCanvas& canvas, StylePart part, const TRect& rect, EdgeStyle edge, SideSet sides) {
    Drawn.push_back({part, rect, Call::Edge, {}});
    canvas.DrawEdge(rect, edge, sides);
}

void RecordingStyle::DrawText(TCanvas& canvas, StylePart part, const QString& text, const TRect& rect, int) {
    Drawn.push_back({part, rect, Call::Text, text});
    canvas.TextRect(rect, rect.Left, rect.Top, text);
}

TRect RecordingStyle::ContentRect(StylePart, const TRect& rect) { return rect.Inflated(-Inset, -Inset); }
std::optional<TSize> RecordingStyle::PartSize(StylePart, bool smallest) { return smallest ? SmallestSize : Size; }
QRegion RecordingStyle::Region(StylePart, const TRect& rect) { return rect.ToQt(); }
bool RecordingStyle::IsPartlyTransparent(StylePart) { return PartlyTransparent; }

std::optional<TColor> RecordingStyle::Color(StylePart, StyleColor which) {
    const auto found = Colors.find(which);
    return found == Colors.end() ? std::nullopt : std::optional(found->second);
}

}  // namespace kwv

// The native look: parts of the system's controls, drawn in a state and asked for their size, insets and colours.
// Without an engine, or when it doesn't know a class, the callers paint themselves.
#pragma once

#include "platform/base/listeners.h"
#include "platform/drawing/canvas.h"

#include <map>
#include <optional>

namespace kwv {

enum class StyleClass : std::uint8_t {
    Button,
    Clock,
    ComboBox,
    Edit,
    ExplorerBar,
    Header,
    ListBox,
    ListView,
    Menu,
    Page,
    Progress,
    Rebar,
    ScrollBar,
    Spin,
    StartPanel,
    Status,
    Tab,
    TaskBand,
    TaskBar,
    ToolBar,
    Tooltip,
    TrackBar,
    TrayNotify,
    TreeView,
    Window,
};

struct StylePart {
    StyleClass Class = StyleClass::Button;
    int Part = 0;
    int State = 0;
    bool operator==(const StylePart&) const = default;
};

enum class StyleColor { Face = 204, Border = 3801, Fill = 3802, Text = 3803 };

class VisualStyleEngine {
public:
    virtual ~VisualStyleEngine() = default;

    virtual QString Name() const = 0;
    virtual bool Knows(StyleClass style_class) const = 0;
    virtual void Draw(TCanvas& canvas, StylePart part, const TRect& rect, const TRect* clip = nullptr) = 0;
    virtual void DrawEdge(TCanvas& canvas, StylePart part, const TRect& rect, EdgeStyle edge, SideSet sides) = 0;
    virtual void DrawText(TCanvas& canvas, StylePart part, const QString& text, const TRect& rect, int format) = 0;
    virtual TRect ContentRect(StylePart part, const TRect& rect) = 0;
    virtual std::optional<TSize> PartSize(StylePart part, bool smallest = false) = 0;
    virtual QRegion Region(StylePart part, const TRect& rect) = 0;
    virtual bool IsPartlyTransparent(StylePart part) = 0;
    virtual std::optional<TColor> Color(StylePart part, StyleColor which) = 0;
};

// Null: no native look. Setting one answers the one before, and tells the receivers of settings changes.
VisualStyleEngine* VisualStyle();
std::unique_ptr<VisualStyleEngine> SetVisualStyle(std::unique_ptr<VisualStyleEngine> engine);
Listeners<>& VisualStyleChanged();  // the desk passes it on as WM_THEMECHANGED

// The engine if it draws this class, else null. Button, scroll bar, window and header open all or none: some of their
// sizes have no other source.
VisualStyleEngine* VisualStyleFor(StyleClass style_class);

// For tests: draws each part as a flat colour, notes what was drawn and answers what the test has set.
class RecordingStyle : public VisualStyleEngine {
public:
    enum class Call { Draw, Edge, Text };
    struct Entry {
        StylePart Part;
        TRect Rect;
        Call What = Call::Draw;
        QString Text;
        bool operator==(const Entry&) const = default;
    };
    std::vector<Entry> Drawn;

    std::vector<StyleClass> Unknown;  // these don't open
    int Inset = 3;                    // of the content, on each side
    TSize Size{13, 13}, SmallestSize{8, 8};
    bool PartlyTransparent = false;
    std::map<StyleColor, TColor> Colors;  // none for the others

    static TColor FillOf(StylePart part);

    QString Name() const override { return QStringLiteral("recording"); }
    bool Knows(StyleClass style_class) const override;
    void Draw(TCanvas& canvas, StylePart part, const TRect& rect, const TRect* clip) override;
    void DrawEdge(TCanvas& canvas, StylePart part, const TRect& rect, EdgeStyle edge, SideSet sides) override;
    void DrawText(TCanvas& canvas, StylePart part, const QString& text, const TRect& rect, int format) override;
    TRect ContentRect(StylePart part, const TRect& rect) override;
    std::optional<TSize> PartSize(StylePart part, bool smallest) override;
    QRegion Region(StylePart part, const TRect& rect) override;
    bool IsPartlyTransparent(StylePart part) override;
    std::optional<TColor> Color(StylePart part, StyleColor which) override;
};

}  // namespace kwv

// The native look: parts of the system's controls, drawn in a state and asked for their size, insets and colours.
// Without an engine, or when it doesn't know a class, the callers paint themselves.
#pragma once

#include "platform/drawing/canvas.h"

#include <optional>

enum class StyleClass : std::uint8_t {
    Button, Clock, ComboBox, Edit, ExplorerBar, Header, ListBox, ListView, Menu, Page, Progress, Rebar, ScrollBar, Spin,
    StartPanel, Status, Tab, TaskBand, TaskBar, ToolBar, Tooltip, TrackBar, TrayNotify, TreeView, Window,
};

struct StylePart {
    StyleClass Class = StyleClass::Button;
    int Part = 0;
    int State = 0;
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

// Null: no native look. Setting it closes everything that was open and then tells the receivers of settings changes.
VisualStyleEngine* VisualStyle();
std::unique_ptr<VisualStyleEngine> SetVisualStyle(std::unique_ptr<VisualStyleEngine> engine);

// For tests: draws each part as a flat colour and notes what was asked.
class RecordingStyle : public VisualStyleEngine {
public:
    struct Entry {
        StylePart Part;
        TRect Rect;
    };
    std::vector<Entry> Drawn;
    std::vector<StyleClass> Unknown;       // these don't open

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

// A record navigator as it is seen: the visible buttons in a row, with the information panel behind those that lead
// backward. Its host hands it the mouse and the canvas; all places lie in the client area of the host's control.
#pragma once

#include "library/foundation/look/painter_arguments.h"
#include "library/grid/navigator/navigator_interfaces.h"
#include "platform/windows/timer.h"

#include <optional>

namespace kwv {

class TCanvas;
class THintWindow;
class TqvCustomLookAndFeelPainter;
class TqvNavigatorButton;

struct TqvNavigatorButtonViewInfo {
    TqvNavigatorButton* Button = nullptr;
    TRect Bounds;
    bool Enabled = false;
};

struct TqvCustomNavigatorInfoPanelViewInfo {
    // Empty while there is nothing to show.
    TRect Bounds;
    QString Text;
};

class TqvNavigatorViewInfo {
public:
    // In place it is a part of a larger control, and else a control of its own.
    enum class Placement : std::uint8_t { InPlace, Alone };
    // Whether the row is at least as high as the glyphs with their buttons' borders.
    enum class GlyphHeight : std::uint8_t { Ignored, Included };

    TqvNavigatorViewInfo(IqvNavigatorOwner& host, Placement placement);
    virtual ~TqvNavigatorViewInfo();

    // --- layout

    // Lays the row out in this room, or in more where it needs more, and answers the size that it takes. The buttons
    // share equally what is left over.
    TSize Calculate(TSize room, GlyphHeight glyph_height);
    // The same for the host's bounds. It also asks which buttons are enabled.
    void Update();
    // Has the next Paint begin with Update.
    void MakeDirty() { is_dirty_ = true; }
    // Forgets the layout, the mouse and the hint.
    void Clear();
    // Repaints the buttons that have become enabled or disabled.
    void RefreshEnabledStates();

    const std::vector<TqvNavigatorButtonViewInfo>& Buttons() const { return buttons_; }
    const TqvCustomNavigatorInfoPanelViewInfo& InfoPanelViewInfo() const { return info_panel_; }
    // Null when there is none.
    const TqvNavigatorButtonViewInfo* GetButtonAt(TPoint at) const;
    TqvButtonState GetButtonState(const TqvNavigatorButtonViewInfo& button) const;

    // For a host that takes the keys. While any button is visible, one is focused.
    const TqvNavigatorButtonViewInfo* GetFocusedButton() const;
    void SetFocusedButton(const TqvNavigatorButtonViewInfo& button);

    void Paint(TCanvas& canvas);

    // --- the left mouse button. The host says that the mouse has left by a move to Outside.

    static constexpr TPoint Outside{-1, -1};
    void MouseDown(TPoint at);
    void MouseMove(TPoint at);
    void MouseUp(TPoint at);
    bool IsHot() const { return hot_ != nullptr; }
    bool IsPressed() const { return pressed_ || is_info_panel_pressed_; }
    // Lights the frame, in the looks that have one, while the navigator is in use. The host calls it when its focus
    // changes.
    void UpdateSelected();

    void ShowHint();
    void HideHint();
    // Null while no hint shows.
    THintWindow* HintWindow() const { return hint_window_.get(); }

private:
    const TqvCustomLookAndFeelPainter& Painter() const;
    TSize GlyphSizeOf(const TqvNavigatorButton& button) const;
    // Null unless the host has one and it is visible.
    IqvNavigatorInfoPanel* VisibleInfoPanel() const;
    void CollectVisibleButtons();
    TSize GetInfoPanelSize() const;
    TSize GetButtonSize(const TqvNavigatorButton& button, GlyphHeight glyph_height) const;
    const TqvNavigatorButtonViewInfo* Find(const TqvNavigatorButton* button) const;
    void Invalidate(const TqvNavigatorButton* button) const;

    void DrawButton(TCanvas& canvas, int index) const;
    void DrawInfoPanel(TCanvas& canvas, const IqvNavigatorInfoPanel& panel) const;

    void RepeatClick();
    void WaitForHint();

    IqvNavigatorOwner& host_;
    const Placement placement_;
    std::vector<TqvNavigatorButtonViewInfo> buttons_;
    TqvCustomNavigatorInfoPanelViewInfo info_panel_;
    bool is_dirty_ = true;

    // They outlast a new layout while their buttons stay visible.
    TqvNavigatorButton *hot_ = nullptr, *pressed_ = nullptr, *focused_ = nullptr;
    bool is_info_panel_pressed_ = false, is_selected_ = false;
    // Each is there only while it runs, or shows.
    Owned<TTimer> press_timer_, hint_timer_;
    Owned<THintWindow> hint_window_;
};

}  // namespace kwv

// The computed picture of one editor or cell. A view data (edit_view_data.h) fills it; it paints itself, answers the
// hit test, and tells what differs from an earlier picture. It holds values and weak links, so it may outlive the
// properties that it was laid out for.
#pragma once

#include "library/editors/view/edit_button_view_info.h"
#include "library/foundation/containers/container_view_info.h"
#include "platform/base/event.h"

#include <span>
#include <vector>

namespace kwv {

// A part of an editor is the index of a visible button, or one of these.
constexpr int EditPartContent = -1;
constexpr int EditPartNone = -2;

// The states in which the native look draws the frame of an editor.
struct NativeEditState {
    static constexpr int Normal = 1, Hot = 2, Disabled = 4, Focused = 5, ReadOnly = 6;
};

// What lies behind the content of an editor.
enum class TqvEditBackgroundKind : std::uint8_t {
    Event,             // What `OnDrawBackground` paints.
    Frame,             // The frame with the background colour in it.
    None,              // What is there stays.
    Color,             // The background colour alone.
    ParentImage,       // The parent, with the controls that lie below the editor.
    ParentBackground,  // The parent alone.
};

// Which frame the native look draws.
enum class EditFrameKind : std::uint8_t { Edit, ComboBox, DropDownList };
// Whether a frame is filled, or the caller covers its inside.
enum class EditInside : std::uint8_t { Fill, Leave };

// What the frame of a button leaves to be painted, and in which colours.
struct EditButtonFace {
    TRect Background;
    TRect Content;  // Empty: the background shows all there is.
    TColor BackColor = clBtnFace;
    TColor TextColor = clBtnText;
};

struct EditHint {
    QString Text;
    TRect Rect;  // In the coordinates of the control.
    bool IsMultiLine = false;
};

class TqvCustomEditViewInfo : public TqvContainerViewInfo {
public:
    TqvCustomEditViewInfo();
    ~TqvCustomEditViewInfo() override;

    // --- Set by its owner
    TqvCustomEdit* Edit = nullptr;  // The editor that owns it. A cell has none.
    TPoint Origin;                  // Where the origin of its rectangles lies in the control.
    bool Transparent = false;       // No background is drawn.

    // --- Set by the layout
    WeakLink<TqvCustomEditProperties> Properties;
    TFont Font;
    TColor TextColor = clWindowText;
    TRect InnerEditRect;  // The bounds of the inner edit; without one, the client rectangle.
    TqvEditPaintOptions PaintOptions;
    TqvEditPopupBorderStyle PopupBorderStyle = TqvEditPopupBorderStyle::Default;
    bool Enabled = true;
    bool Focused = false;
    bool IsSelected = false;  // Its cell is.
    bool IsInplace = false;
    bool IsDesigning = false;
    bool IsPaintCopy = false;
    bool IsContainerInnerControl = false;
    bool IsInnerEditVisible = false;
    bool HasContentOffsets = false;  // Its cell keeps a margin around it.
    bool EraseOnInvalidate = false;

    bool IsNative() const { return NativePart.has_value(); }
    int NativeState() const { return NativePart ? NativePart->State : 0; }

    // --- Buttons. An index counts the visible ones; −1 is none.
    int PressedButton = -1;
    int HotButton = -1;
    int PreviousPressedButton = -1;  // At the last `SaveLastState`.
    int PreviousHotButton = -1;      // At the last `SaveLastState`.
    bool HasPressed = false;         // The mouse is down on a button, even if that refuses to be pressed.

    int ButtonCount() const { return button_count_; }
    void SetButtonCount(int count);
    bool HasButton(int index) const { return index >= 0 && index < ButtonCount(); }
    TqvEditButtonViewInfo& Button(int index) { return *buttons_[std::size_t(index)]; }
    const TqvEditButtonViewInfo& Button(int index) const { return *buttons_[std::size_t(index)]; }

    // Called before each layout that may change the state, so that `HasStateChanged` can tell.
    virtual void SaveLastState();
    bool HasStateChanged() const;

    // --- Events. With a null canvas, a handler only says whether it would draw.
    using Sender = const TqvCustomEditViewInfo&;
    Event<Sender, TCanvas&> OnPaint;                              // Before anything is painted.
    Event<Sender, TCanvas*, bool& /*handled*/> OnDrawBackground;  // In place only.
    Event<Sender, TCanvas*, int /*index*/, bool& /*handled*/> OnDrawButton;
    Event<Sender, TCanvas*, const TRect&, int /*index*/, bool& /*handled*/> OnDrawButtonBackground;
    // Both rectangles arrive as the bounds of the button. The handler leaves in them what its border doesn't cover.
    Event<Sender, TCanvas*, int /*index*/, TRect& /*background*/, TRect& /*content*/, bool& /*handled*/>
        OnDrawButtonBorder;
    Event<Sender, int /*index*/, TqvEditButtonState&> OnGetButtonState;  // During the layout.

    bool IsBackgroundEventUsed() const { return IsBackgroundDrawnByEvent(nullptr); }
    bool IsBackgroundDrawnByEvent(TCanvas* canvas) const;
    bool IsButtonDrawnByEvent(int index, TCanvas* canvas = nullptr) const;
    bool IsButtonBackgroundDrawnByEvent(int index) const;
    bool IsButtonBorderDrawnByEvent(int index) const;
    bool IsButtonCustomDrawn(int index) const;

    // --- Hit test and hints. Parts lie in its own coordinates; the others take a point of the control.
    int GetButtonIndexAt(TPoint at) const;  // In its own coordinates, like a part.
    virtual int GetPartAt(TPoint at) const;
    virtual TRect GetPartBounds(int part) const;
    virtual bool IsButtonAt(TPoint at) const;
    virtual bool HasHotPart() const;
    QString GetButtonHint(int index) const;  // Empty for what is no button.
    std::optional<EditHint> GetHintInfo(TCanvas& canvas, TPoint at) const { return GetHintInfoEx(canvas, at, {}); }
    // The hint of the part at that point, if it has one. `visible` is the part of the cell that shows; empty: all.
    virtual std::optional<EditHint> GetHintInfoEx(TCanvas& canvas, TPoint at, const TRect& visible) const;

    // --- What has changed
    void SetBackgroundColor(TColor color) override;
    // Copies what `UpdateRegion` and `Repaint` compare, and nothing else.
    void Assign(const TqvContainerViewInfo& source) override;
    void Offset(int dx, int dy) override;
    QRegion UpdateRegion(const TqvContainerViewInfo& previous) const override;
    bool Repaint(TWinControl& control, const TqvCustomEditViewInfo* previous) const;
    // Invalidates what looks different from the previous picture, except where the inner edit stands, and answers
    // whether anything does. Without a previous picture it invalidates all and answers false.
    virtual bool RepaintEx(TWinControl& control, const TRect& inner_edit, const TqvCustomEditViewInfo* previous) const;

    // --- Painting
    // Colours that go before those of the style. The layout asks.
    virtual ContainerColors GetEditColors() const;
    // May change the font in which texts are measured and drawn.
    virtual void PrepareCanvasFont(TFont&) const {}
    TFont PreparedFont() const;

    void Paint(TCanvas& canvas) const final;
    TqvEditBackgroundKind GetBackgroundKind() const;
    bool HasNoOpaqueBackground() const;
    // Paints what lies behind the content into the rectangle, around `leave_out`.
    void DrawBackgroundKind(TCanvas& canvas, const TRect& rect, const TRect& leave_out = {}) const;
    // Background, border and shadow, and then the buttons.
    void DrawEditFrame(TCanvas& canvas, EditInside inside = EditInside::Fill,
                       EditFrameKind kind = EditFrameKind::Edit) const;
    void DrawButtons(TCanvas& canvas) const;

protected:
    virtual std::unique_ptr<TqvEditButtonViewInfo> CreateButtonViewInfo() const;
    // Whether all is painted anew when the editor gets or loses the focus or the mouse.
    virtual bool NeedsRepaintOnStateChange() const { return true; }

    // Paints the editor. Descendants add their content.
    virtual void DoPaint(TCanvas& canvas) const { DrawEditFrame(canvas); }

    // Clips the button to what shows of it, and paints it unless `OnDrawButton` does.
    virtual void DrawButton(TCanvas& canvas, int index) const;
    // Frame, background and content, in this order.
    virtual void PaintButton(TCanvas& canvas, int index) const;
    // Asks `OnDrawButtonBorder`, and else draws the frame of the button's style.
    virtual EditButtonFace DrawButtonFrame(TCanvas& canvas, int index) const;
    virtual EditButtonFace DrawHotFlatButtonFrame(TCanvas& canvas, int index) const;
    // Draws the frame of the Office11 style too.
    virtual EditButtonFace DrawUltraFlatButtonFrame(TCanvas& canvas, int index) const;
    // The native look draws frame and background in one, so this only finds the place of the content.
    virtual EditButtonFace DrawThemedButtonFrame(TCanvas& canvas, int index) const;
    virtual void DrawThemedButtonBackground(TCanvas& canvas, int index, const TRect& rect) const;
    virtual void DrawButtonBackground(TCanvas& canvas, int index, const EditButtonFace& face) const;
    virtual void DrawButtonContent(TCanvas& canvas, int index, const EditButtonFace& face) const;

    // The colour of a button's face in its style and state.
    TColor ButtonBackColor(const TqvEditButtonViewInfo& button) const;
    // Whether a hot ultra-flat button joins a border around the editor instead of having a frame of its own.
    bool HasBorderAroundButtons() const;

private:
    void DrawStandardEditBackground(TCanvas& canvas, EditInside inside) const;
    void DrawStandardBorder(TCanvas& canvas) const;
    void DrawThemedEditBackground(TCanvas& canvas, EditInside inside, EditFrameKind kind) const;
    bool HasSameBorder(const TqvCustomEditViewInfo& other) const;

    auto Buttons() const { return std::span(buttons_).first(std::size_t(button_count_)); }

    // Those beyond the count are kept for later. So a handler may take a button away while it is being painted.
    std::vector<std::unique_ptr<TqvEditButtonViewInfo>> buttons_;
    int button_count_ = 0;
    mutable bool is_drawing_buttons_ = false;
};

// The class factory of a view info: `return ViewInfoOf<TqvSpinEditViewInfo>;`
template <class ViewInfo>
std::unique_ptr<TqvCustomEditViewInfo> ViewInfoOf() {
    return std::make_unique<ViewInfo>();
}

}  // namespace kwv

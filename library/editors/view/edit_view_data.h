// The layout of an editor: properties, a style, bounds and the mouse go in, a filled view info comes out. It also
// measures. It makes no window, timer or listener, and one of it serves all the cells of a column:
//
//     const auto view_data = properties.CreateViewData(style, EditPlacement::Inplace);
//     view_data->EditValueToDrawValue(canvas, value, *cell);
//     view_data->ComputeLayout(canvas, bounds, {}, *cell);
//     cell->Paint(canvas);
//
// It is made for a task and doesn't outlive its properties, its style or its editor, nor follow their changes.
#pragma once

#include "library/editors/view/edit_view_info.h"
#include "platform/values/variant.h"

#include <any>

namespace kwv {

class TControl;

// What border and buttons add to the content, and how large the content has to be for the buttons to fit.
struct EditFrameSize {
    TSize Frame;
    TSize MinContent;
};

// The letters of a cell that an incremental search has found.
struct EditSelection {
    int Start = 0;
    int Length = 0;
    TColor TextColor = clDefault;
    TColor BackgroundColor = clDefault;
};

template <class ViewData>
std::unique_ptr<TqvCustomEditViewData> ViewDataOf(TqvCustomEditProperties& properties, TqvCustomEditStyle& style,
                                                  EditPlacement placement);

class TqvCustomEditViewData {
public:
    // Only `ViewDataOf` makes one, since `InitializeFromProperties` has to follow.
    TqvCustomEditViewData(TqvCustomEditProperties& properties, TqvCustomEditStyle& style, EditPlacement placement);
    virtual ~TqvCustomEditViewData();
    TqvCustomEditViewData(const TqvCustomEditViewData&) = delete;
    TqvCustomEditViewData& operator=(const TqvCustomEditViewData&) = delete;

    TqvCustomEditProperties& Properties() const { return properties_; }
    TqvCustomEditStyle& Style() const { return *style_; }  // A layout takes the active style of its editor.
    void SetStyle(TqvCustomEditStyle& style) { style_ = &style; }
    TFont VisibleFont() const;  // The font of the style, as texts are shown in it.
    bool IsInplace() const { return placement_ == EditPlacement::Inplace; }

    // --- Taken from properties and style when it is made
    int VisibleButtonCount = 0;  // An owner that wants no buttons sets it to 0.
    Alignment HorzAlignment = Alignment::Left;
    TqvEditVertAlignment VertAlignment = TqvEditVertAlignment::Top;
    TqvEditContentParams ContentParams;
    bool NativeStyle = false;
    bool FormatsValues = true;  // False: it is given the display texts of the data instead of its values.
    bool PreviewMode = false;   // It shows a sample of the editor, and no value.

    // --- Set by an editor
    TqvCustomEdit* Edit = nullptr;
    const TControl* InnerEdit = nullptr;
    const TControl* HScrollBar = nullptr;  // While it is visible.
    const TControl* VScrollBar = nullptr;  // While it is visible.
    bool Enabled = true;
    bool Focused = false;
    bool ReadOnly = false;
    bool IsDesigning = false;

    // --- Set by the owner of a cell
    TRect InplaceBorderExtent;  // Margins at the left, top, right and bottom.
    TqvEditPaintOptions PaintFlags;
    int MaxLineCount = 0;  // 0: no limit.
    bool IsSelected = false;
    EditSelection Selection;
    TqvInplaceEditPosition Position;
    std::any Data;  // Whatever the owner's handlers need, such as the record.

    // Asked for each button that has no width of its own. The index counts the visible buttons.
    Event<const TqvCustomEditViewData&, int /*index*/, int& /*width*/> OnGetDefaultButtonWidth;
    Event<const TqvCustomEditViewData&, QString&> OnGetDisplayText;

    // --- Layout
    // Puts what is shown of a value into the view info. It may come before or after the layout.
    virtual void EditValueToDrawValue(TCanvas&, const Variant& /*value*/, TqvCustomEditViewInfo&) {}
    // Finds state, frame, colours, buttons and client rectangle, in this order. Descendants then place their content.
    virtual void ComputeLayout(TCanvas& canvas, const TRect& bounds, const EditMouse& mouse,
                               TqvCustomEditViewInfo& info);
    // The text of a value, after `OnGetDisplayText` has seen it.
    QString ComposeDisplayText(const Variant& value) const;

    const TRect& Bounds() const { return bounds_; }              // Of the last layout.
    TqvContainerState ContainerState() const { return state_; }  // Of the last layout.
    bool IsActive() const;                                       // Focused or hot in the last layout.
    bool FocusedForDisplay() const;                              // Whether values are shown as while they are edited.
    int GetPressedButtonIndex() const;                           // The one on which its editor holds the mouse, or −1.
    TqvEditPaintOptions GetPaintFlags() const;
    TqvEditButtonStyle GetEffectiveButtonStyle() const;
    virtual TqvEditBorderStyle GetEffectiveBorderStyle() const;
    virtual bool HasShadow() const;
    virtual bool IsNativeStyle(const TqvLookAndFeel& look_and_feel) const;

    // --- Extents: margins at the left, top, right and bottom of the bounds
    // What border and shadow take.
    virtual TRect GetBorderExtent() const;
    // The border that the style asks for, without regard to the native look and the shadow.
    TRect GetStyleBorderExtent() const;
    // What the buttons keep clear of. The native look has a thinner border for them than for the content.
    TRect GetNativeBorderExtent() const;
    // What border, scroll bars and buttons take. The rest is the client rectangle.
    virtual TRect GetClientExtent(TCanvas& canvas, const TqvCustomEditViewInfo& info) const;

    // --- Sizes. A view info that is passed has been laid out; without one, a layout is made for the purpose.
    // The size that the whole editor needs for a value.
    TSize GetEditSize(TCanvas& canvas, const Variant& value, const TqvEditSizeProperties& limits = {},
                      const TqvCustomEditViewInfo* info = nullptr);
    enum class Sizing : std::uint8_t { Plain, AutoHeight };  // AutoHeight: for an editor that grows while one types.
    TSize CalculateEditSize(TCanvas& canvas, const Variant& value, Sizing sizing, const TqvEditSizeProperties& limits,
                            const TqvCustomEditViewInfo* info = nullptr);
    virtual EditFrameSize GetFrameSize(TCanvas& canvas, const Variant& value, const TqvEditSizeProperties& limits,
                                       const TqvCustomEditViewInfo* info);
    // The size of the client rectangle that a value needs.
    virtual TSize CalculateContentSize(TCanvas& canvas, const Variant& value, const TqvEditSizeProperties& limits);
    // What the client rectangle needs beyond the bare content, in width and height.
    virtual TSize GetContentMargins() const;

protected:
    template <class ViewData>
    friend std::unique_ptr<TqvCustomEditViewData> ViewDataOf(TqvCustomEditProperties&, TqvCustomEditStyle&,
                                                             EditPlacement);
    // Runs once, after the constructor. Descendants read here what they need for each cell.
    virtual void InitializeFromProperties();
    virtual TqvEditContentParams GetContentParams() const;
    virtual TRect GetDefaultContentOffsets() const;
    virtual QString GetDisplayTextOfValue(const Variant&) const { return {}; }

    // --- State and frame
    virtual TqvContainerState GetContainerState(const TRect& bounds, const EditMouse& mouse) const;
    // The state of the native look's edit part.
    virtual int GetNativeEditState() const;
    virtual TColor GetBorderColor() const;
    // That width on the sides where the style has edges.
    TRect GetEdgesExtent(int width) const;

    // --- Buttons. An index counts the visible ones.
    // Gives the view info its buttons: first their bounds, from the last button to the first, and then their states.
    virtual void CalculateButtonViewInfos(TCanvas& canvas, const TRect& bounds, const EditMouse& mouse,
                                          TqvCustomEditViewInfo& info);
    // Describes one button and calls `CalculateButtonBounds`.
    virtual void CalculateButtonViewInfo(TCanvas& canvas, TqvCustomEditViewInfo& info, TRect& room, int index);
    // Cuts the button off the room that is left.
    virtual void CalculateButtonBounds(TCanvas& canvas, TqvCustomEditViewInfo& info, TRect& room, int index);
    // If buttons are stretched, shares among them what they have left of the width.
    virtual void StretchButtons(TqvCustomEditViewInfo& info, int whole_width, int remaining);
    virtual bool IsButtonWidthFixed(int /*index*/) const { return false; }
    virtual bool CanPressButton(const TqvCustomEditViewInfo&, int /*index*/) const { return true; }
    // Whether the button is held down by something else than the mouse.
    virtual bool IsButtonPressed(const TqvCustomEditViewInfo&, int /*index*/) const { return false; }
    // Asks the button in the properties. A descendant whose buttons are none of those answers itself.
    virtual bool IsButtonEnabled(const TqvCustomEditViewInfo& info, int index) const;
    // Chooses the part of the native look, once the state of the button is known.
    virtual void CalculateButtonNativeInfo(TqvEditButtonViewInfo& button) const;
    // Finds the pressed and the hot one among buttons that have their bounds.
    void CalculateButtonStates(const EditMouse& mouse, TqvCustomEditViewInfo& info) const;
    bool StretchesButtons() const;

    // --- Sizes
    virtual EditFrameSize CalculateFrameSize(TCanvas& canvas, const Variant& value, const TqvEditSizeProperties& limits,
                                             const TqvCustomEditViewInfo& info);
    virtual TSize GetContentSize(TCanvas&, const Variant&, const TqvEditSizeProperties&) { return {}; }
    virtual TSize CalculateAutoHeightContentSize(TCanvas& canvas, const Variant& value,
                                                 const TqvEditSizeProperties& limits);
    // Keeps a size within the constraints of its editor.
    TSize ApplyMinMaxSize(TSize size) const;

private:
    void CalculateStateAndBorder(const TRect& bounds, const EditMouse& mouse, TqvCustomEditViewInfo& info);
    void DescribeEditor(TqvCustomEditViewInfo& info) const;
    void CalculateFrame(TqvCustomEditViewInfo& info) const;
    void CalculateColors(TqvCustomEditViewInfo& info) const;
    TqvEditPopupBorderStyle GetPopupBorderStyle(const TqvCustomEditViewInfo& info) const;
    bool ShowsButtons() const;
    bool HasComboButton(const TqvCustomEditViewInfo& info) const;
    int GetButtonContentHeight(const TqvCustomEditViewInfo& info) const;
    void PlaceButtons(TCanvas& canvas, const TRect& bounds, TqvCustomEditViewInfo& info);
    TqvEditButtonState FollowMouse(const EditMouse& mouse, int pressed_before, TqvCustomEditViewInfo& info,
                                   int index) const;

    TqvCustomEditProperties& properties_;
    TqvCustomEditStyle* style_;
    const EditPlacement placement_;
    TRect bounds_;
    TqvContainerState state_ = TqvContainerStateItem::Normal;
};

// The class factory of a view data: `return ViewDataOf<TqvSpinEditViewData>;`
template <class ViewData>
std::unique_ptr<TqvCustomEditViewData> ViewDataOf(TqvCustomEditProperties& properties, TqvCustomEditStyle& style,
                                                  EditPlacement placement) {
    std::unique_ptr<TqvCustomEditViewData> view_data = std::make_unique<ViewData>(properties, style, placement);
    view_data->InitializeFromProperties();
    return view_data;
}

}  // namespace kwv

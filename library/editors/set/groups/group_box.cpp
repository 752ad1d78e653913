#include "library/editors/set/groups/group_box.h"

#include "library/base/geometry.h"
#include "library/editors/set/groups/group_box_view.h"
#include "library/foundation/containers/container_published.h"
#include "platform/windows/post_call.h"

namespace kwv {

// --- Its properties

const ClassInfo& TqvCustomGroupBoxProperties::Info() {
    static const ClassInfo info =
        Describe<TqvCustomGroupBoxProperties>("TqvCustomGroupBoxProperties", TqvCustomEditProperties::Info());
    return info;
}

TqvCustomEditClass TqvCustomGroupBoxProperties::GetEditorClass() const { return EditOf<TqvCustomGroupBox>::Create; }

TqvCustomEditViewDataClass TqvCustomGroupBoxProperties::GetViewDataClass() const {
    return ViewDataOf<TqvGroupBoxViewData>;
}

TqvCustomEditViewInfoClass TqvCustomGroupBoxProperties::GetViewInfoClass() const {
    return ViewInfoOf<TqvGroupBoxViewInfo>;
}

// --- What is published

const ClassInfo& TqvCustomGroupBox::Info() {
    static const ClassInfo info("TqvCustomGroupBox", &TqvCustomEdit::Info());
    return info;
}

const ClassInfo& UsualGroupProperties() {
    using T = TqvCustomGroupBox;
    static const ClassInfo table =
        Describe<T>("", T::Info())
            .Hide("AutoSize")
            .Hide("EditValue")
            .Property("Alignment", &T::Alignment, &T::SetAlignment, TqvCaptionAlignment::TopLeft)
            .Property("Caption", &T::Caption, &T::SetCaption, QString())
            .Property("ParentBackground", &T::ParentBackground, &T::SetParentBackground, true)
            .Property("ParentColor", &T::ParentColor, &T::SetParentColor, true)
            .Property("Transparent", &T::Transparent, &T::SetTransparent, false);
    return table;
}

const ClassInfo& TqvGroupBox::Info() {
    using Own = TqvGroupBox;
    static const ClassInfo info = DescribeContainer<Own>("TqvGroupBox", TqvCustomGroupBox::Info())
                                      .Include(UsualGroupProperties())
                                      .Hide("Properties")
                                      .Hide("PropertiesEvents")
                                      .Hide("RepositoryItem")
                                      .Hide("OnEditing")
                                      .Object("PanelStyle", &Own::PanelStyle)
                                      .Field("RedrawOnResize", &Own::RedrawOnResize, true)
                                      .Property("TabStop", &Own::TabStop, &Own::SetTabStop, false)
                                      .Event("OnCustomDraw", &Own::OnCustomDraw)
                                      .Event("OnCustomDrawCaption", &Own::OnCustomDrawCaption)
                                      .Event("OnCustomDrawContentBackground", &Own::OnCustomDrawContentBackground)
                                      .Event("OnMeasureCaptionHeight", &Own::OnMeasureCaptionHeight);
    return info;
}

// --- The box

void TqvCustomGroupBox::Initialize() {
    panel_style_ = CreatePanelStyle();
    TqvCustomEdit::Initialize();
    TControl::Style.AcceptsControls = TControl::Style.ParentBackground = true;
    SetBounds(Left(), Top(), 185, 105);
    SetTabStop(false);
    OnCustomDraw.SetOwner(*this);
    OnCustomDrawCaption.SetOwner(*this);
    OnCustomDrawContentBackground.SetOwner(*this);
    OnMeasureCaptionHeight.SetOwner(*this);
}

// The handler is first called when the program has come to rest, so that setting it never throws.
void TqvCustomGroupBox::HandlerChanged() { PostCall(*this, &TqvCustomGroupBox::PanelStyleChanged); }

TqvGroupBoxViewInfo& TqvCustomGroupBox::ViewInfo() const {
    return static_cast<TqvGroupBoxViewInfo&>(TqvCustomEdit::ViewInfo());
}

void TqvCustomGroupBox::SetAlignment(TqvCaptionAlignment value) {
    if (std::exchange(alignment_, value) != value)
        PanelStyleChanged();
}

Sides TqvCustomGroupBox::CaptionSide() const {
    return IsInplace() || panel_style_->Active() ? Sides::None : CaptionAlignmentToPosition(alignment_);
}

void TqvCustomGroupBox::PanelStyleChanged() {
    UpdateStateFromCursor();
    Realign();
}

// Font and border decide on the room of the children.
void TqvCustomGroupBox::StyleChanged(TqvContainerStyle& style) {
    TqvCustomEdit::StyleChanged(style);
    Realign();
}

// Children are aligned before there is a window, and so before there is a layout to read this from.
void TqvCustomGroupBox::AdjustClientRect(TRect& rect) const {
    if (Is(ComponentState::Destroying) || ControlCount() == 0)
        return;
    const auto view_data = const_cast<TqvCustomGroupBox*>(this)->CreateViewData();
    const int margin = panel_style_->Active() ? panel_style_->BorderWidth() : 0;
    const TRect extent = static_cast<const TqvGroupBoxViewData&>(*view_data).GetFrameExtent();
    rect = RectInsideMargins(ClientRect(), extent).Inflated(-margin, -margin);
}

// The accelerator of the caption leads to the first child, preferably one that Tab reaches too.
void TqvCustomGroupBox::Dispatch(TMessage& message) {
    if (message.Msg != CM_DIALOGCHAR || !IsAccelerator(QChar(char16_t(message.WParam)), Caption()) || !CanFocus())
        return TqvCustomEdit::Dispatch(message);
    message.Result = 1;
    for (const bool tab_stops_only : {true, false})
        if (TWinControl* const first = FindNextControl(nullptr, true, tab_stops_only, false))
            return first->SetFocus();
    if (TabStop())
        SetFocus();
}

// --- Painting

void TqvCustomGroupBox::Paint(TCanvas& canvas) {
    bool done = false;
    OnCustomDraw(*this, canvas, done);
    if (!done)
        TqvCustomEdit::Paint(canvas);
}

bool TqvCustomGroupBox::DoCustomDrawCaption(TCanvas& canvas, const TRect& rect,
                                            const TqvCustomLookAndFeelPainter& painter) {
    bool done = false;
    OnCustomDrawCaption(*this, canvas, rect, painter, done);
    return done;
}

bool TqvCustomGroupBox::DoCustomDrawContentBackground(TCanvas& canvas, const TRect& rect,
                                                      const TqvCustomLookAndFeelPainter& painter) {
    bool done = false;
    OnCustomDrawContentBackground(*this, canvas, rect, painter, done);
    return done;
}

bool TqvCustomGroupBox::HasParentBackground() const {
    return ParentBackground() && !IsInplace() && !Transparent() && IsNativeStyle();
}

// --- The shadow. It would cross a caption at the right or the bottom.

bool TqvCustomGroupBox::HasShadow() const {
    const Sides side = CaptionSide();
    return (panel_style_->Active() || side == Sides::Top || side == Sides::Left) && TqvCustomEdit::HasShadow();
}

// The caption stands out of the frame, and belongs to the window too.
TRect TqvCustomGroupBox::GetShadowBounds() const {
    TRect bounds = ViewInfo().OuterFrame, whole = ClientRect();
    if (const Sides side = CaptionSide(); side != Sides::None)
        EdgeOf(bounds, side) = EdgeOf(whole, side);
    return bounds;
}

TRect TqvCustomGroupBox::GetShadowBoundsExtent() const {
    const TRect bounds = GetShadowBounds();
    const TRect& frame = ViewInfo().OuterFrame;
    return {frame.Left - bounds.Left, frame.Top - bounds.Top, 0, 0};
}

}  // namespace kwv

// What a control of the library is made of, and what it tells its descendants.
#include "library/foundation/controls/control.h"

#include "library/foundation/controls/control_child_component.h"
#include "library/foundation/controls/size_grip.h"
#include "platform/base/library_texts.h"
#include "platform/objects/class_info.h"
#include "platform/windows/desk.h"
#include "platform/windows/form.h"

namespace kwv {

const ClassInfo& TqvControl::Info() {
    static const ClassInfo info("TqvControl", &TWinControl::Info());
    return info;
}

TqvControl::TqvControl(TComponent* owner) : TCustomControl(owner) {
    Style.ParentBackground = true;
    Style.DisplayDragImage = true;
}
TqvControl::~TqvControl() = default;

void TqvControl::Initialize() {
    TCustomControl::Initialize();
    SetTabStop(MayFocus());
    look_and_feel_.OnChanged = [this](TqvLookAndFeel&, TqvLookAndFeelValues changed) {
        if (Is(ComponentState::Destroying))
            return;
        Invalidate();
        LookAndFeelChanged(changed);
    };
    texts_ = LibraryTextsChanged().Add([this] { TranslationChanged(); });
    settings_ = Desk::Get().SettingsChanged.Add([this](const TMessage& message) { FollowSettings(message); });
    UpdateScrollBarControls();
}

void TqvControl::BeforeDestruction() {
    texts_.Stop();
    settings_.Stop();
    FinishDragAndDrop(false);  // while descendants still can
    EndDrag(false);
    TCustomControl::BeforeDestruction();
}

void TqvControl::CreateWnd() {
    TCustomControl::CreateWnd();
    UpdateScrollBarControls();
    InitControl();
    UpdateScrollBars();
}

void TqvControl::SetHasBorder(bool value) {
    if (std::exchange(has_border_, value) == value)
        return;
    BoundsChanged();
    Invalidate();
}

void TqvControl::AddChildComponent(TqvControlChildComponent& component) { component.SetControl(this); }
void TqvControl::RemoveChildComponent(TqvControlChildComponent& component) { component.SetControl(nullptr); }

// --- changes

void TqvControl::Resize() {
    TCustomControl::Resize();
    BoundsChanged();
}

void TqvControl::BoundsChanged() {
    UpdateScrollBars();
    if (NeedsRedrawOnResize())
        Invalidate();
}

void TqvControl::FontChanged() {
    FontListeners.Tell(Font());
    Invalidate();
}

// --- focus and keys

int TqvControl::WantedKeys(ShiftState shift) const {
    return shift.testFlag(Shift::Ctrl) ? wanted_keys_ & ~DLGC_WANTTAB : wanted_keys_;
}

bool TqvControl::CanFocusOnClick() const {
    return FocusWhenClicked && !Is(ComponentState::Designing) && MayFocus() && CanFocus();
}

bool TqvControl::CanFocusInForm() const {
    const TCustomForm* const form = GetParentForm(this);
    return CanFocus() && (!form || (form->Visible() && form->Enabled()));
}

// --- picture

int TqvControl::GetBorderSize() const { return has_border_ ? Painter().ControlBorderWidth() : 0; }

TRect TqvControl::GetClientBounds() const {
    const int border = GetBorderSize();
    TRect bounds = GetBounds().Inflated(-border, -border);
    if (IsScrollBarVisible(ScrollBarKind::Horizontal))
        bounds.Bottom -= ScrollBar(ScrollBarKind::Horizontal)->Height();
    if (IsScrollBarVisible(ScrollBarKind::Vertical))
        bounds.Right -= ScrollBar(ScrollBarKind::Vertical)->Width();
    return bounds;
}

// The native look lets the parent show through, unless the control has a colour of its own.
void TqvControl::EraseBackground(TCanvas& canvas) {
    if (VisualStyle() && ParentColor())
        TCustomControl::EraseBackground(canvas);
    else
        canvas.FillRect(GetBounds(), Color());
}

void TqvControl::Paint(TCanvas& canvas) {
    if (!has_border_)
        return;
    Painter().DrawControlBorder(canvas, GetBounds());
    canvas.IntersectClip(GetClientBounds());
}

}  // namespace kwv

// The place of a control, its looks, and what it inherits from its parent.
#include "platform/windows/control.h"

#include "platform/objects/class_info.h"
#include "platform/windows/action.h"
#include "platform/windows/menu.h"

namespace kwv {

const ClassInfo& TControl::Info() {
    static const ClassInfo info = Describe<TControl>("TControl", TComponent::Info())
                                      .Property("Left", &TControl::Left, &TControl::SetLeft)
                                      .Property("Top", &TControl::Top, &TControl::SetTop)
                                      .Property("Width", &TControl::Width, &TControl::SetWidth)
                                      .Property("Height", &TControl::Height, &TControl::SetHeight);
    return info;
}

TControl::TControl(TComponent* owner) : TComponent(owner) {}

// One that wasn't made by Create is still in the tree.
TControl::~TControl() { LeaveTree(); }

void TControl::BeforeDestruction() {
    TComponent::BeforeDestruction();
    SetParent(nullptr);
    LeaveTree();
}

// It hears of no other death any more, so it keeps no pointer to what might die.
void TControl::AfterLeaving() {
    LeaveTree();
    popup_menu_ = nullptr;
    action_ = nullptr;
    action_changes_.Stop();
}

void TControl::LeaveTree() {
    if (parent_)
        parent_->RemoveControl(*this);
    Desk::Get().Forget(*this);
}

// --- parent

void TControl::SetParent(TWinControl* parent) {
    if (parent == parent_)
        return;
    if (parent_)
        parent_->RemoveControl(*this);
    if (parent && !parent->IsReleased() && !IsReleased() && !parent_)
        parent->InsertControl(*this);
}

TComponent* TControl::GetParentComponent() const { return parent_; }

void TControl::SetParentComponent(TComponent* value) {
    if (auto* const parent = dynamic_cast<TWinControl*>(value); parent || !value)
        SetParent(parent);
}

void TControl::BringToFront() {
    if (parent_)
        parent_->MoveInOrder(*this, true);
}

void TControl::SendToBack() {
    if (parent_)
        parent_->MoveInOrder(*this, false);
}

// --- place

void TControl::SetBounds(int left, int top, int width, int height) {
    constexpr int Far = 1 << 28;  // sums of places have to stay within their type
    left = std::clamp(left, -Far, Far);
    top = std::clamp(top, -Far, Far);
    if ((width != width_ || height != height_) && !FitSize(width, height)) {
        width = width_;
        height = height_;
    }
    const TRect before = BoundsRect();
    left_ = left;
    top_ = top;
    width_ = std::clamp(width, 0, Far);
    height_ = std::clamp(height, 0, Far);
    const bool is_only_sized = BoundsRect().TopLeft() == before.TopLeft();
    if (!(parent_ && parent_->IsAligning()) && !(is_only_sized && align_ != kwv::Align::None))
        RememberPlace();
    if (BoundsRect() == before)
        return;

    const bool sized = width_ != before.Width() || height_ != before.Height();
    Placed(before);
    Perform(WM_WINDOWPOSCHANGED);
    if (sized)
        Perform(WM_SIZE, width_, height_);
    RequestAlign();
}

bool TControl::FitSize(int& width, int& height) {
    const auto fit = [](int wanted, int least, int most) {
        return std::max(most > 0 ? std::min(wanted, most) : wanted, least);
    };
    width = fit(width, constraints_.MinWidth, constraints_.MaxWidth);
    height = fit(height, constraints_.MinHeight, constraints_.MaxHeight);
    return CanResize(width, height);
}

bool TControl::CanResize(int&, int&) { return true; }

void TControl::SetConstraints(const TSizeConstraints& value) {
    if (constraints_ == value)
        return;
    constraints_ = value;
    int width = width_, height = height_;
    if (FitSize(width, height))
        SetBounds(left_, top_, width, height);
}

void TControl::Resize() {
    if (!Is(ComponentState::Loading))
        OnResize(*this);
}

void TControl::Placed(const TRect& before) {
    if (!parent_ || !visible_)
        return;
    parent_->InvalidateRect(before);
    parent_->InvalidateRect(BoundsRect());
}

TPoint TControl::ScreenOrigin() const {
    if (!parent_)
        return {left_, top_};
    return parent_->ClientToScreen({left_, top_});
}

TPoint TControl::ClientToScreen(TPoint point) const { return ScreenOrigin() + ClientOffset() + point; }
TPoint TControl::ScreenToClient(TPoint point) const { return point - ScreenOrigin() - ClientOffset(); }

// --- looks

bool TControl::IsShowing() const { return visible_ && (!parent_ || parent_->IsShowing()); }

void TControl::SetVisible(bool value) {
    if (visible_ == value)
        return;
    visible_ = value;
    Perform(CM_VISIBLECHANGED, value);
    RequestAlign();
}

void TControl::Show() {
    if (parent_)
        parent_->ShowControl(*this);
    SetVisible(true);
}

void TControl::SetEnabled(bool value) {
    if (enabled_ == value)
        return;
    enabled_ = value;
    Perform(CM_ENABLEDCHANGED, value);
}

// Stores a value that a control has of its own or takes from its parent, and says so when it is another one or comes
// from somewhere else now.
template <class T>
void TControl::Take(T& field, const T& value, bool& from_parent, bool is_parents, int msg) {
    const bool same_source = std::exchange(from_parent, is_parents) == is_parents;
    if (same_source && field == value)
        return;
    field = value;
    Perform(msg);
}

void TControl::SetColor(TColor value) { Take(color_, value, parent_color_, false, CM_COLORCHANGED); }
void TControl::SetFont(const TFont& value) { Take(font_, value, parent_font_, false, CM_FONTCHANGED); }
void TControl::SetShowHint(bool value) { Take(show_hint_, value, parent_show_hint_, false, CM_SHOWHINTCHANGED); }

void TControl::SetParentColor(bool value) {
    if (value && parent_)
        return Take(color_, parent_->Color(), parent_color_, true, CM_COLORCHANGED);
    if (std::exchange(parent_color_, value) != value && parent_)
        Perform(CM_PARENTCOLORCHANGED);
}

void TControl::SetParentFont(bool value) {
    if (value && parent_)
        return Take(font_, parent_->Font(), parent_font_, true, CM_FONTCHANGED);
    if (std::exchange(parent_font_, value) != value && parent_)
        Perform(CM_PARENTFONTCHANGED);
}

void TControl::SetParentShowHint(bool value) {
    if (value && parent_)
        return Take(show_hint_, parent_->ShowHint(), parent_show_hint_, true, CM_SHOWHINTCHANGED);
    parent_show_hint_ = value;
}

void TControl::SetBiDiMode(kwv::BiDiMode value) {
    Take(bidi_mode_, value, parent_bidi_mode_, false, CM_BIDIMODECHANGED);
}

void TControl::SetParentBiDiMode(bool value) {
    if (value && parent_)
        return Take(bidi_mode_, parent_->BiDiMode(), parent_bidi_mode_, true, CM_BIDIMODECHANGED);
    parent_bidi_mode_ = value;
}

void TControl::SetCtl3D(bool value) { Take(ctl3d_, value, parent_ctl3d_, false, CM_CTL3DCHANGED); }

void TControl::SetParentCtl3D(bool value) {
    if (value && parent_)
        return Take(ctl3d_, parent_->Ctl3D(), parent_ctl3d_, true, CM_CTL3DCHANGED);
    parent_ctl3d_ = value;
}

void TControl::TakeParentValues() {
    for (const int change : {CM_PARENTCOLORCHANGED, CM_PARENTFONTCHANGED, CM_PARENTSHOWHINTCHANGED,
                             CM_PARENTBIDIMODECHANGED, CM_PARENTCTL3DCHANGED})
        Perform(change);
}

void TControl::FollowParent(int msg) {
    if (!parent_)
        return;
    if (msg == CM_PARENTCOLORCHANGED && parent_color_)
        SetParentColor(true);
    else if (msg == CM_PARENTFONTCHANGED && parent_font_)
        SetParentFont(true);
    else if (msg == CM_PARENTSHOWHINTCHANGED && parent_show_hint_)
        SetParentShowHint(true);
    else if (msg == CM_PARENTBIDIMODECHANGED && parent_bidi_mode_)
        SetParentBiDiMode(true);
    else if (msg == CM_PARENTCTL3DCHANGED && parent_ctl3d_)
        SetParentCtl3D(true);
}

void TControl::SetText(const QString& value) {
    if (text_ == value)
        return;
    text_ = value;
    Perform(CM_TEXTCHANGED);
}

void TControl::SetCursor(TCursor value) {
    if (cursor_ == value)
        return;
    cursor_ = value;
    Perform(CM_CURSORCHANGED);
}

void TControl::SetPopupMenu(TPopupMenu* value) {
    if (popup_menu_ == value)
        return;
    if (popup_menu_)
        popup_menu_->RemoveFreeNotification(*this);
    popup_menu_ = value;
    if (popup_menu_)
        popup_menu_->FreeNotification(*this);
}

void TControl::Notification(TComponent& component, Operation operation) {
    TComponent::Notification(component, operation);
    if (operation != Operation::Remove)
        return;
    if (&component == popup_menu_)
        popup_menu_ = nullptr;
    if (&component == action_)
        SetAction(nullptr);
}

void TControl::Loaded() {
    TComponent::Loaded();
    TakeParentValues();
}

// --- painting

void TControl::Invalidate() {
    if (parent_ && visible_)
        parent_->InvalidateRect(BoundsRect());
}

void TControl::Update() {
    if (parent_)
        parent_->Update();
}

void TControl::Repaint() {
    Invalidate();
    Update();
}

void TControl::PaintIn(TCanvas&) {}

}  // namespace kwv

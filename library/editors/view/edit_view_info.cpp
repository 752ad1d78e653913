// What the picture of an editor answers without painting: parts, hints, and what has changed.
#include "library/editors/view/edit_view_info.h"

#include "platform/windows/desk.h"
#include "platform/windows/hints.h"

namespace kwv {

TqvCustomEditViewInfo::TqvCustomEditViewInfo() = default;
TqvCustomEditViewInfo::~TqvCustomEditViewInfo() = default;

TFont TqvCustomEditViewInfo::PreparedFont() const {
    TFont font = Font;
    PrepareCanvasFont(font);
    return font;
}

// --- Buttons

std::unique_ptr<TqvEditButtonViewInfo> TqvCustomEditViewInfo::CreateButtonViewInfo() const {
    return std::make_unique<TqvEditButtonViewInfo>();
}

void TqvCustomEditViewInfo::SetButtonCount(int count) {
    while (std::ssize(buttons_) < count)
        buttons_.push_back(CreateButtonViewInfo());
    for (int index = button_count_; index < count; ++index)
        Button(index).State = TqvEditButtonState::Normal;
    button_count_ = count;
}

void TqvCustomEditViewInfo::SaveLastState() {
    PreviousPressedButton = PressedButton;
    PreviousHotButton = HotButton;
}

bool TqvCustomEditViewInfo::HasStateChanged() const {
    return PressedButton != PreviousPressedButton || HotButton != PreviousHotButton;
}

// --- What handlers draw

bool TqvCustomEditViewInfo::IsBackgroundDrawnByEvent(TCanvas* canvas) const {
    bool handled = false;
    if (IsInplace)
        OnDrawBackground(*this, canvas, handled);
    return handled;
}

bool TqvCustomEditViewInfo::IsButtonDrawnByEvent(int index, TCanvas* canvas) const {
    bool handled = false;
    OnDrawButton(*this, canvas, index, handled);
    return handled;
}

bool TqvCustomEditViewInfo::IsButtonBackgroundDrawnByEvent(int index) const {
    bool handled = false;
    OnDrawButtonBackground(*this, nullptr, Button(index).ButtonBounds, index, handled);
    return handled;
}

bool TqvCustomEditViewInfo::IsButtonBorderDrawnByEvent(int index) const {
    bool handled = false;
    TRect background = Button(index).ButtonBounds;
    TRect content = background;
    OnDrawButtonBorder(*this, nullptr, index, background, content, handled);
    return handled;
}

bool TqvCustomEditViewInfo::IsButtonCustomDrawn(int index) const {
    return IsButtonDrawnByEvent(index) || IsButtonBackgroundDrawnByEvent(index) || IsButtonBorderDrawnByEvent(index);
}

// --- Hit test and hints

int TqvCustomEditViewInfo::GetButtonIndexAt(TPoint at) const {
    for (int index = 0; index < ButtonCount(); ++index)
        if (Button(index).ButtonBounds.Contains(at))
            return index;
    return -1;
}

int TqvCustomEditViewInfo::GetPartAt(TPoint at) const {
    if (const int index = GetButtonIndexAt(at); index >= 0)
        return index;
    return BorderRect.Contains(at) ? EditPartContent : EditPartNone;
}

TRect TqvCustomEditViewInfo::GetPartBounds(int part) const {
    if (HasButton(part))
        return Button(part).ButtonBounds;
    if (part != EditPartContent)
        return {};
    TRect content = BorderRect;
    for (const auto& button : Buttons()) {
        if (button->AtLeft && button->IsRightEnd)
            content.Left = std::max(content.Left, button->ButtonBounds.Right);
        else if (!button->AtLeft && button->IsLeftEnd)
            content.Right = std::min(content.Right, button->ButtonBounds.Left);
    }
    return content;
}

bool TqvCustomEditViewInfo::IsButtonAt(TPoint at) const { return GetButtonIndexAt(at - Origin) >= 0; }

bool TqvCustomEditViewInfo::HasHotPart() const {
    return std::ranges::any_of(Buttons(), [](const auto& button) { return button->State == TqvEditButtonState::Hot; });
}

QString TqvCustomEditViewInfo::GetButtonHint(int index) const {
    return HasButton(index) ? Button(index).HintText : QString();
}

std::optional<EditHint> TqvCustomEditViewInfo::GetHintInfoEx(TCanvas&, TPoint at, const TRect&) const {
    const QString text = GetShortHint(GetButtonHint(GetPartAt(at - Origin)));
    if (text.isEmpty())
        return {};
    const TRect rect = CreateHintWindow(HintWindowClass())->CalcHintRect(Desk::Get().WorkArea({}).Width(), text);
    return EditHint{text, rect.MovedBy(at.X, at.Y + GetCursorExtent().Height)};
}

ContainerColors TqvCustomEditViewInfo::GetEditColors() const {
    return Edit && !IsInplace ? Edit->GetSkinColors() : ContainerColors();
}

// --- What has changed

void TqvCustomEditViewInfo::SetBackgroundColor(TColor color) {
    TqvContainerViewInfo::SetBackgroundColor(color);
    for (const auto& button : Buttons())
        button->BackColor = color;
}

void TqvCustomEditViewInfo::Assign(const TqvContainerViewInfo& source) {
    if (const auto* const other = dynamic_cast<const TqvCustomEditViewInfo*>(&source)) {
        SetBackgroundColor(other->BackgroundColor);
        BorderColor = other->BorderColor;
        BorderStyle = other->BorderStyle;
        State = other->State;
        NativePart = other->NativePart;
        SetButtonCount(other->ButtonCount());
        for (int index = 0; index < ButtonCount(); ++index)
            Button(index).Assign(other->Button(index));
        PressedButton = other->PressedButton;
        HotButton = other->HotButton;
    }
    TqvContainerViewInfo::Assign(source);
}

void TqvCustomEditViewInfo::Offset(int dx, int dy) {
    TqvContainerViewInfo::Offset(dx, dy);
    InnerEditRect = InnerEditRect.MovedBy(dx, dy);
    for (const auto& button : Buttons()) {
        button->ButtonBounds = button->ButtonBounds.MovedBy(dx, dy);
        button->ShownRect = button->ShownRect.MovedBy(dx, dy);
    }
}

bool TqvCustomEditViewInfo::HasSameBorder(const TqvCustomEditViewInfo& other) const {
    return BorderStyle == other.BorderStyle &&
           (BorderStyle == TqvEditBorderStyle::None || BorderColor == other.BorderColor);
}

QRegion TqvCustomEditViewInfo::UpdateRegion(const TqvContainerViewInfo& previous) const {
    const auto* const old = dynamic_cast<const TqvCustomEditViewInfo*>(&previous);
    if (!old || !HasSameBorder(*old) || ButtonCount() != old->ButtonCount() || NativePart != old->NativePart)
        return Bounds.ToQt();
    QRegion changed = TqvContainerViewInfo::UpdateRegion(previous);
    for (int index = 0; index < ButtonCount(); ++index)
        changed += Button(index).UpdateRegion(old->Button(index));
    return changed;
}

bool TqvCustomEditViewInfo::Repaint(TWinControl& control, const TqvCustomEditViewInfo* previous) const {
    return RepaintEx(control, {}, previous);
}

bool TqvCustomEditViewInfo::RepaintEx(TWinControl& control, const TRect& inner_edit,
                                      const TqvCustomEditViewInfo* previous) const {
    if (!control.HandleAllocated())
        return false;
    const auto in_control = [&](const TRect& rect) { return rect.MovedBy(Origin); };
    const auto invalidate_around = [&](const TRect& kept) {
        const QRegion changed = QRegion(in_control(Bounds).ToQt()) - kept.ToQt();
        if (!changed.isEmpty())
            control.InvalidateRegion(changed, EraseOnInvalidate);
        return !changed.isEmpty();
    };
    const TRect covered = inner_edit.Intersected(in_control(ClientRect));
    if (!previous) {
        invalidate_around(covered);
        return false;
    }

    const bool has_same_buttons = ButtonCount() == previous->ButtonCount();
    bool has_changed = false;
    if (!has_same_buttons || NativePart != previous->NativePart || BackgroundColor != previous->BackgroundColor ||
        (State != previous->State && NeedsRepaintOnStateChange()))
        has_changed = invalidate_around(covered);
    else if (!HasSameBorder(*previous))
        has_changed = invalidate_around(in_control(BorderRect));
    if (has_same_buttons)
        for (int index = 0; index < ButtonCount(); ++index)
            has_changed |= Button(index).Repaint(control, previous->Button(index), Origin);
    return has_changed;
}

}  // namespace kwv

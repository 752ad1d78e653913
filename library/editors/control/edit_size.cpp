// The size of an editor on a form. Its height follows its font, and its width may follow its buttons.
#include "library/editors/control/custom_edit.h"
#include "library/editors/view/edit_view_data.h"
#include "library/foundation/drawing/measuring_canvas.h"
#include "platform/controls/edit.h"
#include "platform/objects/object_text.h"
#include "platform/windows/alignment.h"
#include "platform/windows/desk.h"
#include "platform/windows/under_pointer.h"

namespace kwv {

// --- What follows the content

void TqvCustomEdit::SetAutoSize(bool value) {
    if (IsInplace() || std::exchange(auto_size_, value) == value)
        return;
    AutoSizeChanged();
    RefreshLayout();
}

bool TqvCustomEdit::IsButtonsAutoWidth() const {
    return ActiveProperties().ButtonsLayoutKind() == TqvEditButtonsLayout::AutoWidth;
}

bool TqvCustomEdit::CanAutoWidth() const {
    return CanAutoSize() && IsButtonsAutoWidth() && !ParentDecidesWidth(Align()) && !IsPlacedByProgram();
}

bool TqvCustomEdit::IsWidthStored() const {
    return !(CanAutoSize() && IsButtonsAutoWidth() && !IsWidthFixedOnAutoSize());
}

TqvEditSizeProperties TqvCustomEdit::GetEditSizeParameters() const {
    return {.MaxLineCount = 1, .Width = CanAutoWidth() && !IsWidthFixed() ? UnlimitedExtent : Width()};
}

// Until the editor has a parent it doesn't know its font, and while it is read it doesn't know its settings.
TSize TqvCustomEdit::CalculateAutoSize(TSize size) {
    if (!Parent() || !IsLive() || !CanAutoSize())
        return size;
    MeasuringCanvas measuring;
    const TSize needed = CreateViewData()->GetEditSize(measuring, EditValue(), GetEditSizeParameters());
    return {CanAutoWidth() ? needed.Width : size.Width,
            ParentDecidesHeight(Align()) || IsPlacedByProgram() ? size.Height : needed.Height};
}

bool TqvCustomEdit::CanResize(int& width, int& height) {
    if (!TqvCustomEditContainer::CanResize(width, height))
        return false;
    const TSize size = CalculateAutoSize({width, height});
    width = size.Width;
    height = size.Height;
    return true;
}

void TqvCustomEdit::TakeAutoSize() {
    if (!Parent() || !IsLive())
        return;
    const TSize size = CalculateAutoSize({Width(), Height()});
    const TPoint place = AnchoredPlace(size);
    if (place != BoundsRect().TopLeft() || size != TSize{Width(), Height()})
        SetBounds(place.X, place.Y, size.Width, size.Height);
}

// Whom only its parent has moved stays as it is, unless that has brought it below the pointer or away from there.
void TqvCustomEdit::RequestAlign() {
    TqvCustomEditContainer::RequestAlign();
    const bool is_moved_by_parent = Parent() && Parent()->IsAligning();
    if (!is_moved_by_parent || ContainsControl(Desk::Get().Hot()) || IsUnderPointer(*this))
        UpdateStateFromCursor();
}

// --- The inner edit

void TqvCustomEdit::AlignInnerControl() {
    if (!HandleAllocated() || Is(ComponentState::Destroying))
        return;
    TakeAutoSize();
    if (ViewInfo().Bounds != ClientRect())
        CalculateViewInfoAtCursor();
    AdjustInnerEditPosition();
}

void TqvCustomEdit::AdjustInnerEditPosition() { TqvCustomEditContainer::AlignInnerControl(); }

// --- Anchors: the point of the parent that stays covered by the same point of the editor when that changes its size

// From the editor's upper left corner to its anchors: its far edges, or its middle where the content is centred.
TSize TqvCustomEdit::AnchorOffset(TSize size) const {
    const TqvEditAlignment& alignment = ActiveProperties().Alignment();
    return {alignment.Horz() == Alignment::Center ? (size.Width + 1) / 2 : size.Width,
            alignment.Vert() == TqvEditVertAlignment::Center ? (size.Height + 1) / 2 : size.Height};
}

void TqvCustomEdit::CalculateAnchors() {
    if (Is(ComponentState::Loading) || Is(ComponentState::Reading))
        return;
    const TSize offset = AnchorOffset({Width(), Height()});
    anchor_x_ = UsesAnchorX() ? std::optional(Left() + offset.Width) : std::nullopt;
    anchor_y_ = UsesAnchorY() ? std::optional(Top() + offset.Height) : std::nullopt;
}

TPoint TqvCustomEdit::AnchoredPlace(TSize size) {
    if (!UsesAnchors() || !CanAutoWidth() || IsWidthFixed())
        return BoundsRect().TopLeft();
    if (!std::exchange(are_anchors_from_stream_, false))
        CalculateAnchors();
    const TSize offset = AnchorOffset(size);
    return {anchor_x_ ? *anchor_x_ - offset.Width : Left(), anchor_y_ ? *anchor_y_ - offset.Height : Top()};
}

void TqvCustomEdit::DefineProperties(ExtraEntries& entries) {
    TqvCustomEditContainer::DefineProperties(entries);
    const auto define = [&](const QString& name, std::optional<int>& anchor, bool is_used) {
        const auto read = [&anchor](const Variant& value) {
            anchor = std::clamp(value.ToInt(), -UnlimitedExtent, UnlimitedExtent);
        };
        const auto write = [this, &anchor] {
            CalculateAnchors();
            return Variant(anchor.value_or(0));
        };
        entries.Value(name, read, write, is_used);
    };
    define(u"AnchorX"_s, anchor_x_, UsesAnchorX());
    define(u"AnchorY"_s, anchor_y_, UsesAnchorY());
}

}  // namespace kwv

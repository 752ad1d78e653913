// An image editor and its picture: how that becomes the value, and how it is scrolled.
#include "library/editors/set/pictures/image_edit.h"

#include "library/base/geometry.h"
#include "library/editors/set/pictures/image_view.h"
#include "library/foundation/containers/container_published.h"

namespace kwv {

namespace {

constexpr int ScrollStep = 8;

}  // namespace

const ClassInfo& TqvCustomImage::Info() {
    static const ClassInfo info("TqvCustomImage", &TqvCustomEdit::Info());
    return info;
}

const ClassInfo& TqvImage::Info() {
    static const ClassInfo info = DescribeContainer<TqvImage>("TqvImage", TqvCustomImage::Info())
                                      .Property("AutoSize", &TqvImage::AutoSize, &TqvImage::SetAutoSize, false)
                                      .Object("Picture", &TqvImage::Picture)
                                      .Property("Transparent", &TqvImage::Transparent, &TqvImage::SetTransparent, false)
                                      .Event("OnGetGraphicClass", &TqvImage::OnGetGraphicClass)
                                      .Hide("EditValue");
    return info;
}

void TqvCustomImage::Initialize() {
    TqvCustomEdit::Initialize();
    SetAutoSize(false);
    SetBounds(Left(), Top(), 140, 100);
    picture_.OnChange = [this](TPersistent&) {
        unread_value_ = Variant::Null();
        PictureChanged();
    };
}

void TqvCustomImage::ApplyPropertiesChange() {
    PictureChanged();
    TqvCustomEdit::ApplyPropertiesChange();
}

// --- picture and value

const ClassInfo* TqvCustomImage::GetGraphicClass(GraphicUse use) {
    if (IsInplace())
        return ActiveProperties().GetGraphicClass(InplacePosition, use);
    return ChooseGraphicClass(ActiveProperties().PictureClass(), use, [this](bool is_pasting, auto& proposal) {
        OnGetGraphicClass(*this, is_pasting, proposal);
    });
}

// What a person clears with the clear key is a change like any other of theirs.
void TqvCustomImage::InternalSetEditValue(const Variant& value, Validate) {
    const InScope reading(is_reading_value_, !IsUserAction());
    if (!LoadPictureFromValue(picture_, GetGraphicClass(GraphicUse::Reading), value))
        unread_value_ = value;
    if (!IsUserAction())
        SetModifiedAfterEnter(false);
}

void TqvCustomImage::PictureChanged() {
    if (IsReleased())
        return;
    const auto events = LockChangeEvents();
    ShowPicture();
    if (is_reading_value_)
        return;
    if (IsUserAction())
        SetModified(true);
    DoChange();
    PostIfImmediate();
}

void TqvCustomImage::ShowPicture() {
    ApplyTransparency(picture_, ActiveProperties().GraphicTransparency());
    scrolled_ = {};
    if (Is(ComponentState::Loading))
        return;
    SetBounds(BoundsRect());  // With AutoSize it takes the size of the picture.
    UpdateStateFromCursor();
}

// --- scrolling

void TqvCustomImage::InitializeViewData(TqvCustomEditViewData& view_data) {
    TqvCustomEdit::InitializeViewData(view_data);
    static_cast<TqvImageViewData&>(view_data).Scrolled = scrolled_;
    if (CanAutoSize())
        view_data.HScrollBar = view_data.VScrollBar = nullptr;  // They are about to go, and need no room.
}

void TqvCustomImage::AlignInnerControl() {
    TqvCustomEdit::AlignInnerControl();
    UpdateScrollBars();
    const TSize range = ScrollRange();
    scrolled_ = {std::min(scrolled_.X, range.Width), std::min(scrolled_.Y, range.Height)};
}

TRect TqvCustomImage::GetClientBounds() const {
    using enum ScrollBarKind;
    TRect client = RectInsideMargins(ClientRect(), GetBorderExtent());
    if (IsScrollBarVisible(Vertical))
        client.Right -= ScrollBar(Vertical)->Width();
    if (IsScrollBarVisible(Horizontal))
        client.Bottom -= ScrollBar(Horizontal)->Height();
    return client;
}

// A proportional picture either fits or is scaled.
TSize TqvCustomImage::ScrollRange() const {
    const TqvCustomImageProperties& properties = ActiveProperties();
    const TRect client = GetClientBounds();
    if (CanAutoSize() || client.IsEmpty() || properties.Center() || properties.Stretch() || properties.Proportional())
        return {};
    return {std::max(0, picture_.Width() - client.Width()), std::max(0, picture_.Height() - client.Height())};
}

void TqvCustomImage::InitScrollBarsParameters() {
    const auto describe = [this](ScrollBarKind kind, int size, int range, int position) {
        SetScrollBarInfo(kind, {.Max = std::max(size - 1, 0),
                                .Step = ScrollStep,
                                .Page = size - range,
                                .Position = std::min(position, range),
                                .MayShow = range > 0});
    };
    const TSize range = ScrollRange();
    describe(ScrollBarKind::Horizontal, picture_.Width(), range.Width, scrolled_.X);
    describe(ScrollBarKind::Vertical, picture_.Height(), range.Height, scrolled_.Y);
}

void TqvCustomImage::Scroll(ScrollBarKind kind, ScrollCode code, int& position) {
    const bool is_vertical = kind == ScrollBarKind::Vertical;
    const TRect client = GetClientBounds();
    const int page = is_vertical ? client.Height() : client.Width();
    int& scrolled = is_vertical ? scrolled_.Y : scrolled_.X;
    switch (code) {
        case ScrollCode::LineUp: position = scrolled - ScrollStep; break;
        case ScrollCode::LineDown: position = scrolled + ScrollStep; break;
        case ScrollCode::PageUp: position = scrolled - page; break;
        case ScrollCode::PageDown: position = scrolled + page; break;
        default: break;
    }
    scrolled = position = std::clamp(position, 0, is_vertical ? ScrollRange().Height : ScrollRange().Width);
    UpdateStateFromCursor();
}

}  // namespace kwv

#include "library/pagecontrol/tab_sheet.h"

#include "library/pagecontrol/page_control.h"
#include "library/pagecontrol/painters/tab_painter.h"
#include "platform/base/guard.h"
#include "platform/controls/published.h"
#include "platform/objects/circle.h"

namespace kwv {

TqvTabSheet::TqvTabSheet(TComponent* owner) : TCustomControl(owner) {
    Style.AcceptsControls = true;
    Style.ParentBackground = true;
    SetVisible(false);
    SetAlign(Align::Client);
}

// The page control places, orders and shows its pages, so none of that is stored.
const ClassInfo& TqvTabSheet::Info() {
    using T = TqvTabSheet;
    static const ClassInfo info = DescribeControl<T>("TqvTabSheet", TWinControl::Info())
                                      .Hide("Align")
                                      .Hide("Anchors")
                                      .Hide("TabOrder")
                                      .Hide("TabStop")
                                      .Property("Left", &T::Left, &T::SetLeft)
                                      .Stored(&T::IsPlaceStored)
                                      .Property("Top", &T::Top, &T::SetTop)
                                      .Stored(&T::IsPlaceStored)
                                      .Property("Width", &T::Width, &T::SetWidth)
                                      .Stored(&T::IsPlaceStored)
                                      .Property("Height", &T::Height, &T::SetHeight)
                                      .Stored(&T::IsPlaceStored)
                                      .Property("Visible", &T::Visible, &T::SetVisible)
                                      .Stored(&T::IsPlaceStored)
                                      .Property("PageIndex", &T::PageIndex, &T::SetPageIndex)
                                      .Stored(&T::IsPlaceStored)
                                      .Property("BorderWidth", &T::BorderWidth, &T::SetBorderWidth, 0)
                                      .Property("Highlighted", &T::Highlighted, &T::SetHighlighted, false)
                                      .Property("ImageIndex", &T::ImageIndex, &T::SetImageIndex, -1)
                                      .Property("TabVisible", &T::TabVisible, &T::SetTabVisible, true)
                                      .Event("OnHide", &T::OnHide)
                                      .Event("OnShow", &T::OnShow);
    return info;
}

// --- its place

void TqvTabSheet::SetParent(TWinControl* parent) {
    auto* const page_control = dynamic_cast<TqvPageControl*>(parent);
    // A stored form holds a page without a page control as if it stood on the form.
    const bool has_none = Is(ComponentState::Loading) && parent == Owner();
    if (parent && !page_control && !has_none)
        throw EAbort();
    SetPageControl(page_control);
}

void TqvTabSheet::SetPageControl(TqvPageControl* value) {
    if (page_control_ == value)
        return;
    RefuseCircle(*this, value);
    const WeakLink<TqvPageControl> next(value);
    if (page_control_)
        page_control_->RemovePage(*this);
    if (next && !page_control_ && !IsReleased())
        next->InsertPage(*this);
}

void TqvTabSheet::SetPageControlLink(TqvPageControl* page_control) {
    page_control_ = page_control;
    TCustomControl::SetParent(page_control);
}

int TqvTabSheet::PageIndex() const { return page_control_ ? page_control_->IndexOfPage(this) : -1; }

void TqvTabSheet::SetPageIndex(int value) {
    if (page_control_)
        page_control_->MovePage(*this, value);
}

// --- its tab

void TqvTabSheet::UpdateTab() {
    if (page_control_)
        page_control_->UpdateTab(*this);
}

void TqvTabSheet::SetTabVisible(bool value) {
    if (std::exchange(tab_visible_, value) == value)
        return;
    UpdateTab();
    if (value && page_control_ && page_control_->VisibleTabCount() == 1 && !page_control_->ActivePage())
        page_control_->SetActivePage(this);
}

void TqvTabSheet::SetHighlighted(bool value) {
    highlighted_ = value;
    UpdateTab();
}

void TqvTabSheet::SetImageIndex(int value) {
    image_index_ = value;
    UpdateTab();
}

void TqvTabSheet::Dispatch(TMessage& message) {
    const int msg = message.Msg;
    if (msg == CM_ENABLEDCHANGED)  // before the focus leaves the page, which may fail
        UpdateTab();
    TCustomControl::Dispatch(message);
    switch (msg) {
        case CM_TEXTCHANGED: return UpdateTab();
        case CM_SHOWINGCHANGED: Guarded([&] { message.WParam ? DoShow() : DoHide(); }); return;
        case CM_COLORCHANGED:  // the tab and the page area may have the sheet's colour
        case CM_PARENTCOLORCHANGED:
        case WM_WINDOWPOSCHANGED:  // the page control hasn't painted what the sheet has covered
            if (page_control_)
                page_control_->Invalidate();
            return;
        default: return;
    }
}

// --- its picture

void TqvTabSheet::SetBorderWidth(int value) {
    value = std::clamp(value, 0, 32767);
    if (std::exchange(border_width_, value) == value)
        return;
    Realign();
    InvalidateWithChildren();
}

void TqvTabSheet::EraseBackground(TCanvas& canvas) { PaintPageArea(canvas, -FrameInset().TopLeft()); }

void TqvTabSheet::PaintFrame(TCanvas& canvas) {
    canvas.ExcludeClip(ClientRect().MovedBy(border_width_, border_width_));
    PaintPageArea(canvas, {});
}

// A sheet looks like the page area that it covers. The corner is its own, with the border, on the canvas.
void TqvTabSheet::PaintPageArea(TCanvas& canvas, TPoint corner) {
    if (!page_control_)
        return canvas.FillRect(BoundsRect().MovedBy(corner.X - Left(), corner.Y - Top()), Color());
    if (!page_control_->TabPainter().IsNativePainting())
        return page_control_->PaintTo(canvas, corner - BoundsRect().TopLeft(), BoundsRect(), false);
    const SavedState saved(canvas);
    canvas.SetViewportOrigin(canvas.ViewportOrigin() + corner);
    page_control_->TabPainter().PaintPageBackground(canvas, *this);
}

}  // namespace kwv

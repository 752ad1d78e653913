#include "library/editors/set/pictures/blob_view.h"

#include "library/base/geometry.h"
#include "library/editors/control/custom_edit.h"
#include "library/editors/set/pictures/blob_properties.h"
#include "library/editors/set/pictures/small_pictures.h"

namespace kwv {

namespace {

int IconFor(TqvBlobEditKind kind, const Variant& value) {
    constexpr int EmptyIconByKind[] = {0, 2, 4, 6, 0};
    const bool is_empty = value.IsText() ? value.ToString().isEmpty()
                                         : !value.HasValue() || (CanHoldBytes(value) && BytesOfValue(value).isEmpty());
    return EmptyIconByKind[int(kind)] + (is_empty ? 0 : 1);
}

}  // namespace

// --- layout

TqvCustomBlobEditProperties& TqvBlobEditViewData::Properties() const {
    return static_cast<TqvCustomBlobEditProperties&>(TqvCustomEditViewData::Properties());
}

bool TqvBlobEditViewData::ShowsIcon() const { return Properties().BlobPaintStyle() == TqvBlobPaintStyle::Icon; }

QString TqvBlobEditViewData::GetDisplayTextOfValue(const Variant& value) const {
    return Properties().GetMemoDisplayText(value, TextLength::Short);
}

void TqvBlobEditViewData::EditValueToDrawValue(TCanvas& canvas, const Variant& value, TqvCustomEditViewInfo& info) {
    auto& own = static_cast<TqvBlobEditViewInfo&>(info);
    own.ImageIndex = ShowsIcon() ? IconFor(Properties().ResolveAutoKind(), value) : -1;
    if (ShowsIcon())
        own.Text.clear();
    else
        TqvCustomDropDownEditViewData::EditValueToDrawValue(canvas, value, info);
}

// The kind decides on the button, so it comes first.
void TqvBlobEditViewData::ComputeLayout(TCanvas& canvas, const TRect& bounds, const EditMouse& mouse,
                                        TqvCustomEditViewInfo& info) {
    Properties().ResolveAutoKind();
    TqvCustomDropDownEditViewData::ComputeLayout(canvas, bounds, mouse, info);
    static_cast<TqvBlobEditViewInfo&>(info).IconBounds = CenterRectInRect(info.ClientRect, BlobIconSize);
    if (Edit && !info.IsPaintCopy)
        EditValueToDrawValue(canvas, Edit->EditValue(), info);
}

TextRowFlags TqvBlobEditViewData::GetDrawTextFlags() const {
    const TextRowFlags flags = TextRowFlag::SingleLine | TextRowFlag::CenterVert;
    return IsInplace() ? flags : flags | TextRowFlag::EndEllipsis;
}

EditFrameSize TqvBlobEditViewData::CalculateFrameSize(TCanvas& canvas, const Variant& value,
                                                      const TqvEditSizeProperties& limits,
                                                      const TqvCustomEditViewInfo& info) {
    EditFrameSize size = TqvCustomDropDownEditViewData::CalculateFrameSize(canvas, value, limits, info);
    if (ShowsIcon())
        size.Frame.Width += BlobIconSize.Width;
    return size;
}

// --- painting

void TqvBlobEditViewInfo::Offset(int dx, int dy) {
    TqvCustomTextEditViewInfo::Offset(dx, dy);
    IconBounds = IconBounds.MovedBy(dx, dy);
}

void TqvBlobEditViewInfo::DoPaint(TCanvas& canvas) const {
    if (!canvas.IsVisible(Bounds))
        return;
    TqvCustomTextEditViewInfo::DoPaint(canvas);
    if (ImageIndex < 0)
        return;
    const SavedState saved(canvas);
    canvas.IntersectClip(ClientRect);
    DrawBlobIcon(canvas, IconBounds.TopLeft(), ImageIndex);
}

}  // namespace kwv

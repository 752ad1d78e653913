// Cursors have numbers. A cursor for the whole application wins over those of the controls.
#include "platform/windows/desk.h"
#include "platform/windows/form.h"
#include "platform/windows/surface.h"

namespace kwv {

namespace {

// clang-format off
constexpr std::pair<TCursor, Qt::CursorShape> Shapes[] = {
    {crDefault, Qt::ArrowCursor},       {crNone, Qt::BlankCursor},        {crArrow, Qt::ArrowCursor},
    {crCross, Qt::CrossCursor},         {crIBeam, Qt::IBeamCursor},       {crSizeNESW, Qt::SizeBDiagCursor},
    {crSizeNS, Qt::SizeVerCursor},      {crSizeNWSE, Qt::SizeFDiagCursor}, {crSizeWE, Qt::SizeHorCursor},
    {crHourGlass, Qt::WaitCursor},      {crDrag, Qt::DragMoveCursor},     {crNoDrop, Qt::ForbiddenCursor},
    {crHSplit, Qt::SplitHCursor},       {crVSplit, Qt::SplitVCursor},     {crHandPoint, Qt::PointingHandCursor},
};
// clang-format on

}  // namespace

void Desk::RegisterCursor(TCursor number, const QCursor& cursor) { cursors_[number] = cursor; }

QCursor Desk::ToQt(TCursor cursor) const {
    if (const auto registered = cursors_.find(cursor); registered != cursors_.end())
        return registered->second;
    const auto shape = std::ranges::find(Shapes, cursor, [](const auto& row) { return row.first; });
    return shape == std::end(Shapes) ? QCursor(Qt::ArrowCursor) : QCursor(shape->second);
}

void Desk::ShowCursor(TCursor cursor) {
    if (std::exchange(shown_cursor_, cursor) == cursor)
        return;
    const QCursor shape = ToQt(cursor);
    for (const TCustomForm* const form : forms_)
        if (form->IsWindowVisible())
            form->surface_->SetCursor(shape);
}

void Desk::SetScreenCursor(TCursor cursor) {
    if (screen_cursor_ == cursor)
        return;
    screen_cursor_ = cursor;
    ShowCursor(cursor);
}

}  // namespace kwv

#include "platform/controls/published.h"

#include "platform/windows/menu.h"
#include "platform/windows/stored_constraints.h"

namespace kwv {

// Reading a colour or a font turns ParentColor or ParentFont off, so what comes from the parent isn't stored.
const ClassInfo& UsualControlProperties() {
    using T = TControl;
    static const ClassInfo table =
        Describe<T>("", T::Info())
            .Property("Align", &T::Align, &T::SetAlign, Align::None)
            .Property("Anchors", &T::Anchors, &T::SetAnchors, Anchors(Anchor::Left | Anchor::Top))
            .Property("BiDiMode", &T::BiDiMode, &T::SetBiDiMode)
            .StoredUnless(&T::ParentBiDiMode)
            .Property("Caption", &T::Caption, &T::SetCaption, QString())
            .Stored(&T::IsOwnValue<&ActionValues::Caption>)
            .Color("Color", &T::Color, &T::SetColor)
            .StoredUnless(&T::ParentColor)
            .Property("Constraints", &T::Constraints, &T::SetConstraints, TSizeConstraints())
            .Property("Cursor", &T::Cursor, &T::SetCursor, crDefault)
            .As(PropertyKind::Cursor)
            .Field("DragCursor", &T::DragCursor, crDrag)
            .As(PropertyKind::Cursor)
            .Property("DragMode", &T::DragMode, &T::SetDragMode, DragMode::Manual)
            .Property("Enabled", &T::Enabled, &T::SetEnabled, true)
            .Stored(&T::IsOwnValue<&ActionValues::Enabled>)
            .Property("Font", &T::Font, &T::SetFont)
            .StoredUnless(&T::ParentFont)
            .Field("HelpContext", &T::HelpContext, 0)
            .Field("HelpKeyword", &T::HelpKeyword, QString())
            .Field("HelpType", &T::HelpType, HelpType::Context)
            .Field("Hint", &T::Hint, QString())
            .Stored(&T::IsOwnValue<&ActionValues::Hint>)
            .Property("ParentBiDiMode", &T::ParentBiDiMode, &T::SetParentBiDiMode, true)
            .Property("ParentColor", &T::ParentColor, &T::SetParentColor)
            .Property("ParentFont", &T::ParentFont, &T::SetParentFont)
            .Property("ParentShowHint", &T::ParentShowHint, &T::SetParentShowHint, true)
            .Reference("PopupMenu", &T::PopupMenu, &T::SetPopupMenu)
            .Property("ShowHint", &T::ShowHint, &T::SetShowHint)
            .StoredUnless(&T::ParentShowHint)
            .Property("Visible", &T::Visible, &T::SetVisible, true)
            .Stored(&T::IsOwnValue<&ActionValues::Visible>)
            .Event("OnClick", &T::OnClick)
            .Event("OnContextPopup", &T::OnContextPopup)
            .Event("OnDblClick", &T::OnDblClick)
            .Event("OnDragDrop", &T::OnDragDrop)
            .Event("OnDragOver", &T::OnDragOver)
            .Event("OnEndDrag", &T::OnEndDrag)
            .Event("OnMouseDown", &T::OnMouseDown)
            .Event("OnMouseEnter", &T::OnMouseEnter)
            .Event("OnMouseLeave", &T::OnMouseLeave)
            .Event("OnMouseMove", &T::OnMouseMove)
            .Event("OnMouseUp", &T::OnMouseUp)
            .Event("OnResize", &T::OnResize)
            .Event("OnStartDrag", &T::OnStartDrag);
    return table;
}

const ClassInfo& UsualWindowProperties() {
    using T = TWinControl;
    static const ClassInfo table = Describe<T>("", T::Info())
                                       .Property("Ctl3D", &T::Ctl3D, &T::SetCtl3D)
                                       .StoredUnless(&T::ParentCtl3D)
                                       .Field("DockSite", &T::DockSite, false)
                                       .Property("DragKind", &T::DragKind, &T::SetDragKind, DragKind::Drag)
                                       .Property("ParentCtl3D", &T::ParentCtl3D, &T::SetParentCtl3D, true)
                                       .Event("OnDockDrop", &T::OnDockDrop)
                                       .Event("OnDockOver", &T::OnDockOver)
                                       .Event("OnEndDock", &T::OnEndDock)
                                       .Event("OnEnter", &T::OnEnter)
                                       .Event("OnExit", &T::OnExit)
                                       .Event("OnGetSiteInfo", &T::OnGetSiteInfo)
                                       .Event("OnKeyDown", &T::OnKeyDown)
                                       .Event("OnKeyPress", &T::OnKeyPress)
                                       .Event("OnKeyUp", &T::OnKeyUp)
                                       .Event("OnMouseWheel", &T::OnMouseWheel)
                                       .Event("OnMouseWheelDown", &T::OnMouseWheelDown)
                                       .Event("OnMouseWheelUp", &T::OnMouseWheelUp)
                                       .Event("OnStartDock", &T::OnStartDock)
                                       .Event("OnUnDock", &T::OnUnDock);
    return table;
}

}  // namespace kwv

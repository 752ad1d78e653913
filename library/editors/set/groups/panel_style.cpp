#include "library/editors/set/groups/panel_style.h"

#include "library/editors/set/groups/group_box.h"
#include "platform/objects/class_info.h"

namespace kwv {

const ClassInfo& TqvPanelStyle::Info() {
    using Own = TqvPanelStyle;
    static const ClassInfo info =
        Describe<Own>("TqvPanelStyle", TPersistent::Info())
            .Property("Active", &Own::Active, &Own::SetActive, false)
            .Property("BorderWidth", &Own::BorderWidth, &Own::SetBorderWidth, 0)
            .Property("CaptionIndent", &Own::CaptionIndent, &Own::SetCaptionIndent, LeastCaptionIndent)
            .Property("OfficeBackgroundKind", &Own::OfficeBackgroundKind, &Own::SetOfficeBackgroundKind,
                      TqvPanelOffice11BackgroundKind::Office11Color)
            .Property("WordWrap", &Own::WordWrap, &Own::SetWordWrap, false);
    return info;
}

TqvPanelStyle::TqvPanelStyle(TqvCustomGroupBox& box) : TqvInterfacedPersistent(&box), box_(box) {}

void TqvPanelStyle::Assign(const TPersistent& source) {
    const auto* const other = dynamic_cast<const TqvPanelStyle*>(&source);
    if (!other)
        return TqvInterfacedPersistent::Assign(source);
    SetActive(other->active_);
    SetCaptionIndent(other->caption_indent_);
    SetWordWrap(other->word_wrap_);
    SetOfficeBackgroundKind(other->office_background_kind_);
}

template <class Value>
void TqvPanelStyle::Change(Value& setting, Value value) {
    if (std::exchange(setting, value) != value && active_)
        box_.PanelStyleChanged();
}

void TqvPanelStyle::SetActive(bool value) {
    if (std::exchange(active_, value) != value)
        box_.PanelStyleChanged();
}

void TqvPanelStyle::SetBorderWidth(int value) { Change(border_width_, std::clamp(value, 0, UnlimitedExtent)); }

void TqvPanelStyle::SetCaptionIndent(int value) {
    Change(caption_indent_, std::clamp(value, LeastCaptionIndent, UnlimitedExtent));
}

void TqvPanelStyle::SetOfficeBackgroundKind(TqvPanelOffice11BackgroundKind value) {
    if (box_.Style().LookAndFeel().Kind() == TqvLookAndFeelKind::Office11)
        Change(office_background_kind_, value);
    else
        office_background_kind_ = value;
}

void TqvPanelStyle::SetWordWrap(bool value) { Change(word_wrap_, value); }

}  // namespace kwv

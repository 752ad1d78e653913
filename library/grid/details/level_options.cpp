#include "library/grid/details/level_options.h"

#include "library/foundation/look/painters.h"
#include "library/grid/control/grid_control.h"
#include "library/grid/view/grid_styles.h"
#include "platform/drawing/image_list.h"
#include "platform/objects/class_info.h"

namespace kwv {

namespace {

const TqvCustomLookAndFeelPainter& PainterOf(const TqvGridLevel& level) {
    return level.Control() ? level.Control()->Painter() : StandardPainter();
}

}  // namespace

// --- options

const ClassInfo& TqvGridLevelOptions::Info() {
    using T = TqvGridLevelOptions;
    static const ClassInfo info =
        Describe<T>("TqvGridLevelOptions", TPersistent::Info())
            .Color("DetailFrameColor", &T::DetailFrameColor, &T::SetDetailFrameColor, clDefault)
            .Property("DetailFrameWidth", &T::DetailFrameWidth, &T::SetDetailFrameWidth)
            .Stored(&T::IsFrameWidthStored)
            .Property("DetailTabsPosition", &T::DetailTabsPosition, &T::SetDetailTabsPosition,
                      TqvGridDetailTabsPosition::None)
            .Property("TabsForEmptyDetails", &T::TabsForEmptyDetails, &T::SetTabsForEmptyDetails, true);
    return info;
}

TPersistent* TqvGridLevelOptions::GetOwner() const { return &level_; }

void TqvGridLevelOptions::Assign(const TPersistent& source) {
    if (!dynamic_cast<const TqvGridLevelOptions*>(&source))
        return TPersistent::Assign(source);
    CopyProperties(source, *this);
}

TColor TqvGridLevelOptions::GetDetailFrameColor() const {
    return frame_color_ != clDefault ? frame_color_ : PainterOf(level_).Color(PainterColor::DetailFrame);
}

int TqvGridLevelOptions::DefaultFrameWidth() const { return level_.IsRoot() ? 0 : 1; }

void TqvGridLevelOptions::SetDetailFrameWidth(int value) {
    constexpr int Widest = 100'000;  // sums with it stay within their type
    value = std::clamp(value, 0, Widest);
    if (value != DetailFrameWidth())
        Change(frame_width_, std::optional(value));
}

void TqvGridLevelOptions::Changed() { level_.Changed(); }

// --- styles

TqvGridLevelStyles::TqvGridLevelStyles(TqvGridLevel& level) : TqvStyles(&level), level_(level) {}

const ClassInfo& TqvGridLevelStyles::Info() {
    using T = TqvGridLevelStyles;
    static const ClassInfo info = Describe<T>("TqvGridLevelStyles", TqvStyles::Info())
                                      .Reference("Tab", &T::Tab, &T::SetTab)
                                      .Reference("TabsBackground", &T::TabsBackground, &T::SetTabsBackground)
                                      .Event("OnGetOwnTabStyle", &T::OnGetOwnTabStyle)
                                      .Event("OnGetTabStyle", &T::OnGetTabStyle);
    return info;
}

void TqvGridLevelStyles::Assign(const TPersistent& source) {
    TqvStyles::Assign(source);
    if (const auto* const other = dynamic_cast<const TqvGridLevelStyles*>(&source)) {
        OnGetOwnTabStyle = other->OnGetOwnTabStyle;
        OnGetTabStyle = other->OnGetTabStyle;
        SetTab(other->Tab());
        SetTabsBackground(other->TabsBackground());
    }
}

TqvViewParams TqvGridLevelStyles::GetTabParams(TqvCustomGridRecord* master, TqvGridLevel& tab_level) {
    TqvStyle* style = nullptr;
    AskForStyle(OnGetTabStyle, level_, tab_level, style);
    tab_level.Styles().GetOwnTabStyle(master, style);
    return ResolveAttributes(lsTab, nullptr, style);
}

void TqvGridLevelStyles::GetOwnTabStyle(TqvCustomGridRecord* master, TqvStyle*& style) {
    AskForStyle(OnGetOwnTabStyle, level_, master, style);
}

TqvStyleAttributes TqvGridLevelStyles::GetDefaultAttributes(int index, const TqvStyleSubject* subject) const {
    TqvStyleAttributes attributes = TqvStyles::GetDefaultAttributes(index, subject);
    if (level_.Control())
        attributes.Font = level_.Control()->Font();
    attributes.Color = index == lsTab ? PainterOf(level_).Color(PainterColor::Tab) : clDefault;
    if (index == lsTab)
        attributes.TextColor = PainterOf(level_).Color(PainterColor::TabText);
    return attributes;
}

void TqvGridLevelStyles::ItemChanged(int index) {
    TqvStyles::ItemChanged(index);
    level_.Changed();
}

// --- the look of the tabs

TqvGridLevelTabs::TqvGridLevelTabs(TqvGridControl& grid) : grid_(grid) {
    images_.OnChange = [this] { Changed(); };
    slants_.OnChange = [this](TPersistent&) { Changed(); };
}

const ClassInfo& TqvGridLevelTabs::Info() {
    using T = TqvGridLevelTabs;
    static const ClassInfo info =
        Describe<T>("TqvGridLevelTabs", TPersistent::Info())
            .Property("CaptionAlignment", &T::CaptionAlignment, &T::SetCaptionAlignment, Alignment::Center)
            .Property("ImageBorder", &T::ImageBorder, &T::SetImageBorder, 0)
            .Reference("Images", &T::Images, &T::SetImages)
            .Object("Slants", &T::Slants)
            .Property("Style", &T::Style, &T::SetStyle, 0);
    return info;
}

TPersistent* TqvGridLevelTabs::GetOwner() const { return &grid_; }

void TqvGridLevelTabs::Assign(const TPersistent& source) {
    if (!dynamic_cast<const TqvGridLevelTabs*>(&source))
        return TPersistent::Assign(source);
    CopyProperties(source, *this);
}

void TqvGridLevelTabs::Changed() { grid_.LevelsChanged(); }

}  // namespace kwv

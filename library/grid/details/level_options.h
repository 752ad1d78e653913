// What a level says about the area in which its records show their details, and what the grid says about all tabs.
#pragma once

#include "library/foundation/styles/styles.h"
#include "library/pagecontrol/tab_images.h"
#include "library/pagecontrol/tab_slants.h"
#include "platform/base/names_of.h"
#include "platform/drawing/alignment.h"

namespace kwv {

class TqvCustomGridRecord;
class TqvGridControl;
class TqvGridLevel;

enum class TqvGridDetailTabsPosition : std::uint8_t { None, Left, Top };
template <>
struct NamesOf<TqvGridDetailTabsPosition> {
    static constexpr const char* Names[] = {"dtpNone", "dtpLeft", "dtpTop"};
};

// Those of the root level frame the whole grid, and give it tabs for its top levels.
class TqvGridLevelOptions : public TPersistent {
public:
    explicit TqvGridLevelOptions(TqvGridLevel& level) : level_(level) {}
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
    TPersistent* GetOwner() const override;
    void Assign(const TPersistent& source) override;

    TColor DetailFrameColor() const { return frame_color_; }
    void SetDetailFrameColor(TColor value) { Change(frame_color_, value); }
    // The same, but the look's in place of clDefault.
    TColor GetDetailFrameColor() const;
    // It is 1 at first, and 0 for the root.
    int DetailFrameWidth() const { return frame_width_.value_or(DefaultFrameWidth()); }
    void SetDetailFrameWidth(int value);

    TqvGridDetailTabsPosition DetailTabsPosition() const { return tabs_position_; }
    void SetDetailTabsPosition(TqvGridDetailTabsPosition value) { Change(tabs_position_, value); }
    // Without this a level that has no records for a master gets no tab there, unless it is the active one.
    bool TabsForEmptyDetails() const { return tabs_for_empty_details_; }
    void SetTabsForEmptyDetails(bool value) { Change(tabs_for_empty_details_, value); }

private:
    template <class T>
    void Change(T& field, const T& value) {
        if (std::exchange(field, value) != value)
            Changed();
    }
    void Changed();
    int DefaultFrameWidth() const;
    bool IsFrameWidthStored() const { return DetailFrameWidth() != DefaultFrameWidth(); }

    TqvGridLevel& level_;
    TColor frame_color_ = clDefault;
    std::optional<int> frame_width_;
    TqvGridDetailTabsPosition tabs_position_ = TqvGridDetailTabsPosition::None;
    bool tabs_for_empty_details_ = true;
};

// The record is null for the tabs of the top levels.
using TqvGridLevelGetOwnTabStyleEvent = Event<TqvGridLevel&, TqvCustomGridRecord* /*master*/, TqvStyle*&>;
using TqvGridLevelGetTabStyleEvent = Event<TqvGridLevel&, TqvGridLevel& /*tab_level*/, TqvStyle*&>;

class TqvGridLevelStyles : public TqvStyles {
public:
    static constexpr int lsTab = 0, lsTabsBackground = 1;

    explicit TqvGridLevelStyles(TqvGridLevel& level);
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
    void Assign(const TPersistent& source) override;

    TqvGridLevel& Level() const { return level_; }
    // Of the tabs of the levels below this one, and of the strip behind them.
    TqvStyle* Tab() const { return GetStyle(lsTab); }
    void SetTab(TqvStyle* style) { SetStyle(lsTab, style); }
    TqvStyle* TabsBackground() const { return GetStyle(lsTabsBackground); }
    void SetTabsBackground(TqvStyle* style) { SetStyle(lsTabsBackground, style); }

    // Chooses the style for the tab of a level below this one.
    TqvGridLevelGetTabStyleEvent OnGetTabStyle;
    // Fires after the parent's, and chooses the style for this level's own tab.
    TqvGridLevelGetOwnTabStyleEvent OnGetOwnTabStyle;

    // How the tab of a level below this one is drawn, under a record of this one.
    virtual TqvViewParams GetTabParams(TqvCustomGridRecord* master, TqvGridLevel& tab_level);
    TqvViewParams GetTabDefaultParams() const { return GetDefaultAttributes(lsTab, nullptr); }
    TqvStyleAttributes GetDefaultAttributes(int index, const TqvStyleSubject* subject) const override;

protected:
    virtual void GetOwnTabStyle(TqvCustomGridRecord* master, TqvStyle*& style);
    void ItemChanged(int index) override;

private:
    TqvGridLevel& level_;
};

// The look of all tabs in a grid. Each setting means what it means for a tab control.
class TqvGridLevelTabs : public TPersistent {
public:
    explicit TqvGridLevelTabs(TqvGridControl& grid);
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
    TPersistent* GetOwner() const override;
    void Assign(const TPersistent& source) override;

    // Of the tabs at the left.
    Alignment CaptionAlignment() const { return caption_alignment_; }
    void SetCaptionAlignment(Alignment value) { Change(caption_alignment_, value); }
    int ImageBorder() const { return image_border_; }
    void SetImageBorder(int value) { Change(image_border_, std::max(value, 0)); }
    // A level shows the one of its ImageIndex.
    TCustomImageList* Images() const { return images_.BaseImages(); }
    void SetImages(TCustomImageList* value) { images_.SetBaseImages(value); }
    TqvTabSlants& Slants() { return slants_; }
    // With 0 it follows the grid's look.
    TqvPCStyleID Style() const { return style_; }
    void SetStyle(TqvPCStyleID value) { Change(style_, value); }

private:
    template <class T>
    void Change(T& field, const T& value) {
        if (std::exchange(field, value) != value)
            Changed();
    }
    void Changed();

    TqvGridControl& grid_;
    Alignment caption_alignment_ = Alignment::Center;
    int image_border_ = 0;
    TqvPCImageList images_;
    TqvTabSlants slants_{this};
    TqvPCStyleID style_ = 0;
};

}  // namespace kwv

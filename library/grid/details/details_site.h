// The area in which one of several levels shows its view: below a master row, or filling the whole grid.
//
//     ┌──────┬───────┬────────────┐
//     │ tabs │       │            │   The tabs may also stand at the left, or be missing. They and the view are
//     ├──────┴───────┴────────────┤   windows, which outlast the site: each layout makes a new one, and Show puts
//     │ frame, and in it the view │   them in their places.
//     └───────────────────────────┘
#pragma once

#include "library/grid/view/late_object.h"
#include "library/grid/view/view_info.h"

namespace kwv {

class TqvGridLevelTabControl;

class TqvCustomGridDetailsSiteViewInfo : public LateObject, public Linkable {
public:
    // It shows one of the levels below this one.
    explicit TqvCustomGridDetailsSiteViewInfo(TqvGridLevel& level) : level_(level) {}

    // --- what it shows. Each pointer is null when there is nothing.

    TqvGridLevel& Level() const { return level_; }
    virtual TqvGridLevel* GetActiveLevel() const = 0;
    // It is looked for once.
    TqvCustomGridView* GetActiveGridView();
    virtual TqvCustomGridRecord* GetMasterRecord() const { return nullptr; }

    // --- its size

    int GetWidth();
    int GetHeight() { return Measured().Height; }
    // Whether the view shows all its records. If not, the site takes all the height that it may have.
    bool GetFullyVisible() { return Measured().IsFullyVisible; }
    // Whether the view has room for one record at least.
    bool ShowsARecord() { return Measured().LeastHeight <= GetHeight(); }

    // --- its place, in the client area of its container

    void Calculate(int left, int top);
    void CalculateFromBounds(const TRect& bounds);
    const TRect& Bounds() const { return bounds_; }
    // Empty without tabs.
    TRect GetTabsBounds() const;
    TRect GetFrameBounds() const;
    // What the view gets.
    TRect GetClientBounds() const;

    // Puts the tabs in their place and lays the view out in its own, once.
    void Show();
    virtual void Paint(TCanvas& canvas);
    // A tab, or else what the view has at that point.
    std::optional<TqvGridHitTest> GetHitTest(TPoint at);

    // --- its tabs

    // Null while it has none.
    TqvGridLevelTabControl* TabControl() const { return tabs_.Get(); }
    virtual bool IsTabVisible(const TqvGridLevel& level) const;
    // Whether the accelerators of the captions are underlined, and work.
    virtual bool ShowTabHotkeys() const { return false; }
    void ShowHotkeysChanged();
    // Answers whether a tab has this accelerator, and chooses it.
    bool ProcessDialogChar(QChar key);
    // Makes the level the active one. Its view may be asked to take the focus too.
    enum class FocusView : std::uint8_t { No, Yes };
    virtual void TabClick(TqvGridLevel& level, FocusView focus) = 0;

protected:
    void BeforeDestruction() override { CutLinks(); }

    virtual TWinControl& GetContainer() const = 0;
    virtual TqvCustomGridView* FindActiveGridView() = 0;
    // The same window for each site that shows the same thing.
    virtual TqvGridLevelTabControl& ProvideTabControl() = 0;
    // How far a new one is to be scrolled.
    virtual std::optional<int> RecallFirstShownTab() const { return {}; }
    virtual bool HasLevelData(const TqvGridLevel& level) const = 0;
    virtual void InitTabHitTest(TqvGridHitTest&) const {}
    // Called after each step that may have reached a handler. It throws when the work must not go on.
    virtual void StopIfOutdated() const {}

    virtual int GetMaxWidth() const = 0;
    virtual int GetMinWidth() const { return GetMaxWidth(); }
    virtual int GetMaxHeight() const = 0;
    // What it has in place of a view.
    virtual TSize GetEmptyClientSize() const { return {200, 100}; }
    virtual TqvGridViewHeight MeasureView(TqvCustomGridView& view, TSize room);

    virtual int GetFrameWidth() const;
    virtual TColor GetFrameColor() const;
    virtual TColor GetBkColor() const;
    struct Line {
        int Width = 0;
        TColor Color = clDefault;
    };
    virtual Line GetLineBelowLeftTabs() const { return {}; }

private:
    void PrepareTabs();
    // What the tabs and the frame take.
    TSize GetNonClientSize();
    const TqvGridViewHeight& Measured();
    bool HasLeftTabs() const;

    TqvGridLevel& level_;
    std::optional<WeakLink<TqvCustomGridView>> view_;
    WeakLink<TqvGridLevelTabControl> tabs_;
    // How far the tabs push the frame to the right, or down. It has no value until they are prepared.
    std::optional<TSize> tabs_size_;
    std::optional<TqvGridViewHeight> measured_;
    TRect bounds_;
    bool is_shown_ = false;
};

}  // namespace kwv

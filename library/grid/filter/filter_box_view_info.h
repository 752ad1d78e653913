// The filter box, the strip that says what the filter is:
//
//     ☒ ☑ (City = Wuhan) ▾                    [Customize...]
//
// Its buttons clear the filter, switch it off and on, drop down the filters used last, and open the filter builder.
#pragma once

#include "library/grid/layout/part_view_info.h"

namespace kwv {

class TqvDataFilterCriteria;
class TqvGridFilterViewInfo;

// In the order in which they take their places, from the two ends inwards.
enum class TqvGridFilterButtonKind : std::uint8_t { Close, Activate, Customize, DropDown };

class TqvGridFilterButtonViewInfo : public TqvCustomGridViewCellViewInfo {
public:
    TqvGridFilterButtonViewInfo(TqvGridFilterViewInfo& box, TqvGridFilterButtonKind kind);

    TqvGridFilterViewInfo& Box() const { return box_; }
    TqvGridFilterButtonKind Kind() const { return kind_; }
    virtual bool IsRightAligned() const;

    int CalculateWidth() override { return CalculateSize().Width; }
    int CalculateHeight() override { return CalculateSize().Height; }
    TRect GetOwnerBounds() override;

protected:
    TqvViewParams GetViewParams() override;
    QString GetText() override;
    void DrawContent(TCanvas& canvas) override;

    std::optional<TqvGridHitCode> GetHitTestCode() const override;
    bool IsPressable() const override { return true; }
    bool CaptureMouseOnPress() const override { return !HasPopup(); }
    void Click() override;
    void StateChanging() override;

    bool HasPopup() const override { return kind_ == TqvGridFilterButtonKind::DropDown; }
    TqvCustomGridPopup* GetPopup() override;
    TqvCustomGridPopup* FindPopup() const override;

private:
    TSize CalculateSize();

    TqvGridFilterViewInfo& box_;
    const TqvGridFilterButtonKind kind_;
};

class TqvGridFilterViewInfo : public TqvCustomGridPartViewInfo {
public:
    using TqvCustomGridPartViewInfo::TqvCustomGridPartViewInfo;

    TqvDataFilterCriteria& Filter() const;
    // Only those that are shown.
    const std::vector<LatePtr<TqvGridFilterButtonViewInfo>>& Buttons() const { return buttons_; }
    // Null while that one isn't shown.
    TqvGridFilterButtonViewInfo* FindButton(TqvGridFilterButtonKind kind) const;

    bool GetVisible() const override;
    void Calculate(int left, int top, int width = OwnSize, int height = OwnSize) override;
    int CalculateWidth() override { return GridViewInfo().GetContentWidth(); }
    int CalculateHeight() override;
    TRect GetTextAreaBounds() const override;
    const TBitmap* GetBackgroundBitmap() const override;
    std::optional<TqvGridHitTest> GetHitTest(TPoint at) override;
    // It is hot only there.
    bool ContainsPoint(TPoint at) const override { return link_.Contains(at); }

    TqvGridPartAlignment GetAlignment() const override;
    bool IsFullWidth() const override { return true; }
    bool IsScrollable() const override { return false; }

protected:
    void Initialize() override;
    void ForEachPart(const PartVisit& visit) const override;
    virtual bool HasButton(TqvGridFilterButtonKind kind) const;
    virtual LatePtr<TqvGridFilterButtonViewInfo> CreateButton(TqvGridFilterButtonKind kind);
    virtual TRect GetButtonsAreaBounds() const { return Bounds(); }
    virtual void CalculateButtons();

    VerticalAlignment GetAlignmentVert() const override { return VerticalAlignment::Center; }
    TqvViewParams GetViewParams() override;
    QString GetText() override;

    void DoPaint(TCanvas& canvas) override;
    void DrawBackgroundRect(TCanvas& canvas, const TRect& rect) override;
    void BeforeDrawText(TCanvas& canvas) override;
    virtual void DrawButtons(TCanvas& canvas);
    bool ExcludeFromClipping() const override { return true; }

    // The text is a link to the filters used last: a press on it presses the button that has the popup.
    std::optional<TqvGridHitCode> GetHitTestCode() const override { return TqvGridHitCode::Filter; }
    bool HasPoint(TPoint at) const override { return GetHitBounds().Contains(at); }
    bool IsOwnHitTest(const TqvGridHitTest& hit) const override;
    bool IsPressable() const override { return FindButton(TqvGridFilterButtonKind::DropDown) != nullptr; }
    bool HasPopup() const override { return true; }
    void ShowPopup() override;

private:
    // What the buttons at one end take, with the gaps around them.
    int GetSideWidth(Alignment side) const;

    std::vector<LatePtr<TqvGridFilterButtonViewInfo>> buttons_;
    // The part of the text that can be seen.
    TRect link_;
};

}  // namespace kwv

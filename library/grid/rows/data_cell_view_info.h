// The cell that shows the value of one item in one record. It draws no text itself: the item's editor lays it out,
// measures and paints it, so that it looks just as the editor will.
#pragma once

#include "library/grid/rows/table_cell_view_info.h"
#include "platform/values/variant.h"

namespace kwv {

class TqvCustomEditProperties;
class TqvCustomEditViewData;
class TqvCustomEditViewInfo;

class TqvGridTableDataCellViewInfo : public TqvGridTableCellViewInfo {
public:
    TqvGridTableDataCellViewInfo(TqvCustomGridRecordViewInfo& record_view_info, TqvCustomGridTableItem& item);
    ~TqvGridTableDataCellViewInfo() override;

    TqvCustomGridTableItem& Item() const { return item_; }
    // The item's editor for this record, or null. Ask again before each use.
    TqvCustomEditProperties* GetProperties() const;
    // What that editor has laid out. Null before the cell is calculated, and without an editor.
    TqvCustomEditViewInfo* EditViewInfo() const { return edit_view_info_.get(); }

    virtual Variant GetValue() const;
    // What these properties are given to show: the value, or the text that the data has for it.
    virtual Variant GetDisplayValue(const TqvCustomEditProperties& properties) const;
    virtual bool IsFocused() const;
    // Whether the editor is open on it.
    bool IsEditing() const;
    // Where that stands.
    virtual TRect GetEditBounds() const;
    // Whether more of it is hidden than has to be. A cell that is larger than the view is cut off in any case.
    bool IsScrolledOut() const;
    bool ShowButtons() const;
    // Whether it marks the letters that the incremental search has found.
    virtual bool IsIncSearchCell() const;
    bool CanDrawSelected() const override { return true; }

    void Calculate(int left, int top, int width = OwnSize, int height = OwnSize) override;
    // The height that its value needs in its width, after OnGetCellHeight has seen it.
    int CalculateHeight() override;
    TRect GetVisibleBounds() const override;
    bool ShowEndEllipsis() const override;

    bool MouseDown(const TqvGridHitTest& hit, MouseButton button, ShiftState shift) override;
    bool MouseMove(const TqvGridHitTest& hit, ShiftState shift) override;
    bool MouseUp(const TqvGridHitTest& hit, MouseButton button, ShiftState shift) override;

protected:
    // --- layout

    bool CalculateSelected() const override;
    TqvViewParams GetViewParams() override;
    bool GetMultiLine() const override;
    void Offset(int dx, int dy) override;

    // Has the editor lay out the value in the cell as it stands now.
    virtual void CalculateEditViewInfo(TqvCustomEditViewData& view_data, TqvCustomEditViewInfo& info);
    virtual TRect GetEditViewDataBounds() const { return GetContentBounds(); }
    // The margins that the editor keeps at the left, top, right and bottom of those bounds.
    virtual TRect GetEditViewDataContentOffsets() const;
    virtual bool GetAutoHeight() const { return RecordViewInfo().GetAutoHeight(); }
    // 0: no limit.
    virtual int GetMaxLineCount() const;
    // Whether an empty value has no height, instead of that of one line.
    virtual bool KeepsZeroAutoHeight() const { return false; }

    // --- painting. A handler sees, and changes, the colours and the font that the editor has chosen.

    void DoPaint(TCanvas& canvas) override;
    void DrawContent(TCanvas& canvas) override;
    virtual void DrawDataCellFocusRect(TCanvas& canvas);
    virtual bool ShowsFocusRect() const;
    bool HasCustomDraw() const override;
    bool CustomDraw(TCanvas& canvas) override;
    void BeforeCustomDraw(TCanvas& canvas) override;
    void AfterCustomDraw(TCanvas& canvas) override;
    TqvViewParams SaveParams() const override;
    void RestoreParams(const TqvViewParams& params) override;

    // --- mouse and hints

    std::optional<TqvGridHitCode> GetHitTestCode() const override { return TqvGridHitCode::Cell; }
    void InitHitTest(TqvGridHitTest& hit) override;
    bool InvalidateOnStateChange() const override { return false; }
    // Whether the editor's picture follows the mouse, as its buttons do.
    bool IsPressable() const override;
    void StateChanged(TqvGridCellState previous) override;
    virtual bool CanShowEditorByMouse() const { return true; }
    // Whether the press opens the editor. Otherwise the release may.
    virtual bool ShowsEditorOnMouseDown(const TqvGridHitTest& hit, MouseButton button, ShiftState shift) const;
    virtual bool IsEditorActivationPoint(const TqvGridHitTest& hit) const;

    bool HasHint() const override { return (UsesCellHints() || HasCellHintHandler()) && !IsEditing(); }
    std::optional<TqvGridCellHint> NeedsHint(TPoint at) override;
    TRect GetHintAreaBounds() const override { return GetContentBounds(); }
    virtual bool UsesCellHints() const;
    virtual bool HasCellHintHandler() const;
    // Whether the hint follows from the cell's Text, instead of being the editor's.
    virtual bool UsesBaseHint() const { return false; }

private:
    using EditViewInfoClass = std::unique_ptr<TqvCustomEditViewInfo> (*)();

    // The item's view data, set up for this cell.
    std::shared_ptr<TqvCustomEditViewData> BorrowViewData(TqvCustomEditProperties& properties);
    void LayOutValue();
    // None when the editor can't tell.
    std::optional<int> MeasureValue();
    std::optional<TqvGridCellHint> FindOwnHint(TPoint at);
    void UpdateHotTrackState(std::optional<TPoint> mouse);

    TqvCustomGridTableItem& item_;
    std::unique_ptr<TqvCustomEditViewInfo> edit_view_info_;
    EditViewInfoClass edit_view_info_class_ = nullptr;
    std::optional<TPoint> mouse_;  // while it is hot
};

}  // namespace kwv

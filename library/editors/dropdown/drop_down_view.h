// The layout of a drop-down editor: a text editor whose button, and whose text, show that the popup is open.
#pragma once

#include "library/editors/text/text_view.h"

namespace kwv {

class TqvCustomDropDownEditProperties;

class TqvCustomDropDownEditViewData : public TqvCustomTextEditViewData {
public:
    using TqvCustomTextEditViewData::TqvCustomTextEditViewData;

    TqvCustomDropDownEditProperties& Properties() const;

    // --- set by an editor
    bool PopupShown = false;
    bool HotWhileDroppedDown = false;
    // The beginning of an item has been typed, and is highlighted.
    bool ShowsTypedText = false;

    void ComputeLayout(TCanvas& canvas, const TRect& bounds, const EditMouse& mouse,
                       TqvCustomEditViewInfo& info) override;

protected:
    bool CanPressButton(const TqvCustomEditViewInfo& info, int index) const override;
    bool IsButtonPressed(const TqvCustomEditViewInfo& info, int index) const override;
    int GetNativeEditState() const override;

private:
    bool IsFixedList() const;
    bool IsDropDownButton(const TqvCustomEditViewInfo& info, int index) const;
    bool DrawArrowPressed() const;
};

}  // namespace kwv

// The list in the drop-down window of a text editor. It never has the focus, but looks as if it had, and its highlight
// follows the mouse. It holds one empty entry for each lookup item and asks for the texts when it paints.
#pragma once

#include "library/foundation/containers/inner_list_box.h"

namespace kwv {

class TqvCustomTextEdit;

class TqvCustomEditListBox : public TqvCustomInnerListBox {
public:
    explicit TqvCustomEditListBox(TComponent* owner = nullptr);

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    // The editor whose items it shows; null once that is gone.
    TqvCustomTextEdit* Edit() const;
    void SetEdit(TqvCustomTextEdit* value);

    void SetItemCount(int value);
    void SetItemIndex(int value) override;
    virtual QString GetItemText(int index);

    // The height of the item with that index, or with −1 that of any item.
    virtual int GetItemHeight(int index);
    virtual int GetItemWidth(int index);
    virtual int GetHeightForRows(int row_count);
    // Takes the heights of its items anew, after the font or the items have changed.
    virtual void RecreateWindow();

    // Whether the item below the mouse is highlighted.
    bool HotTrack = true;
    // Fires when the highlight was set, by code or by a click.
    TNotifyEvent OnItemIndexChanged;

protected:
    // A descendant that draws the item itself answers true.
    virtual bool DoDrawItem(TCanvas& /*canvas*/, int /*index*/, const TRect& /*rect*/, ItemState /*state*/) {
        return false;
    }

    void DrawItem(TCanvas& canvas, int index, const TRect& rect, ItemState state) override;
    void MeasureItem(int index, int& height) override;
    bool NeedsFocusRect() const override;
    void Dispatch(TMessage& message) override;
    void DoClick() override;
    void MouseMove(ShiftState shift, int x, int y) override;

private:
    void ItemIndexChanged();

    WeakLink<TqvCustomTextEdit> edit_;
};

}  // namespace kwv

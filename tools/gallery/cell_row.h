// One properties object as a row of cells: the least that an owner of in-place editors has to do. A click, F2, Enter or
// a character edits a cell; Enter, Tab and leaving the row take the value; Escape drops it.
//
//     auto& row = page.Add<TCellRow>("Names", 400, 20);
//     row.Use<TqvTextEditProperties>().SetMaxLength(10);
//     row.SetValues({u"Ada", u"Grace", Variant::Null()});
#pragma once

#include "library/editors/control/custom_edit.h"
#include "library/editors/control/inplace_edit_list.h"

namespace kwv {

class TCellRow : public TqvControl {
public:
    using TqvControl::TqvControl;

    // Gives the cells new properties of this class. The look of the cells is the row's LookAndFeel.
    template <class Properties>
    Properties& Use() {
        return static_cast<Properties&>(Use(Properties::Info()));
    }
    TqvCustomEditProperties& Use(const ClassInfo& properties_class);

    // The cells share the width of the row.
    const std::vector<Variant>& Values() const { return values_; }
    void SetValues(std::vector<Variant> values);
    // For texts that are too long for their cell.
    TqvEditPaintOptions PaintOptions = TqvEditPaintOption::EndEllipsis;

protected:
    void Initialize() override;
    bool HasScrollBars() const override { return false; }
    void Paint(TCanvas& canvas) override;
    void FocusChanged() override { Invalidate(); }
    void DoExit() override;
    void MouseDown(MouseButton button, ShiftState shift, int x, int y) override;
    void MouseMove(ShiftState, int /*x*/, int /*y*/) override { Invalidate(); }
    void MouseLeave(TControl*) override { Invalidate(); }
    void KeyDown(int& key, ShiftState shift) override;
    void KeyPress(QChar& key) override;

private:
    int CellCount() const { return int(values_.size()); }
    TRect CellBounds(int index) const;
    std::unique_ptr<TqvCustomEditViewData> CreateViewData();
    void MoveTo(int index);

    TqvCustomEdit& PrepareEdit();
    void EditKeyDown(int& key, ShiftState shift);
    void TakeValue();
    void FinishEdit();
    void HideEdit();

    std::unique_ptr<TqvCustomEditProperties> properties_;
    std::unique_ptr<TqvCustomEditStyle> style_;
    std::vector<Variant> values_;
    int current_ = 0;

    TqvInplaceEditList editors_{this};
    TqvEditDataSlot edit_data_;
    WeakLink<TqvCustomEdit> edit_;  // While a cell is edited.
};

}  // namespace kwv

#include "tools/gallery/cell_row.h"

#include "library/base/geometry.h"
#include "library/editors/view/edit_view_data.h"
#include "platform/windows/desk.h"

namespace kwv {

namespace {

// Around the content of each cell. The current cell has its frame there.
constexpr TRect CellMargins{1, 1, 1, 1};

}  // namespace

void TCellRow::Initialize() {
    TqvControl::Initialize();
    SetTabStop(true);
    SetKeys(DLGC_WANTARROWS | DLGC_WANTCHARS);
    Use<TqvCustomEditProperties>();
}

TqvCustomEditProperties& TCellRow::Use(const ClassInfo& properties_class) {
    HideEdit();
    edit_data_.reset();
    properties_ = CreateEditProperties(properties_class, this);
    properties_->OnPropertiesChanged = [this](TPersistent&) { Invalidate(); };
    style_ = CreateCellStyle(properties_->GetStyleClass(), this);
    style_->LookAndFeel().SetMaster(&LookAndFeel());
    Invalidate();
    return *properties_;
}

void TCellRow::SetValues(std::vector<Variant> values) {
    HideEdit();
    values_ = std::move(values);
    MoveTo(0);
}

// --- The cells

// A line runs around each.
TRect TCellRow::CellBounds(int index) const {
    const auto line_at = [this](int place) { return (Width() - 1) * place / CellCount(); };
    return {line_at(index) + 1, 1, line_at(index + 1), Height() - 1};
}

std::unique_ptr<TqvCustomEditViewData> TCellRow::CreateViewData() {
    style_->SetFont(Font());
    style_->SetColor(clWindow);
    style_->SetTextColor(Enabled() ? clWindowText : clGrayText);
    std::unique_ptr<TqvCustomEditViewData> view_data = properties_->CreateViewData(*style_, EditPlacement::Inplace);
    view_data->InplaceBorderExtent = CellMargins;
    view_data->PaintFlags = PaintOptions;
    view_data->Enabled = Enabled();
    return view_data;
}

void TCellRow::Paint(TCanvas& canvas) {
    canvas.FillRect(ClientRect(), clBtnShadow);
    const EditMouse mouse{.At = ScreenToClient(Desk::Get().Pointer()), .Held = Desk::Get().Shift()};
    const std::unique_ptr<TqvCustomEditViewData> view_data = CreateViewData();
    for (int index = 0; index < CellCount(); ++index) {
        const std::unique_ptr<TqvCustomEditViewInfo> cell = properties_->CreateViewInfo();
        view_data->EditValueToDrawValue(canvas, values_[index], *cell);
        view_data->ComputeLayout(canvas, CellBounds(index), mouse, *cell);
        canvas.FillRect(CellBounds(index), clWindow);
        cell->Paint(canvas);
    }
    if (CellCount() > 0 && (Focused() || edit_)) {
        canvas.Brush.Color = clHighlight;
        canvas.FrameRect(CellBounds(current_));
    }
}

void TCellRow::MoveTo(int index) {
    current_ = std::max(0, std::min(index, CellCount() - 1));
    Invalidate();
}

// --- What begins the editing

void TCellRow::MouseDown(MouseButton button, ShiftState shift, int x, int y) {
    FinishEdit();
    TqvControl::MouseDown(button, shift, x, y);
    for (int index = 0; index < CellCount(); ++index) {
        if (button != MouseButton::Left || !Focused() || !CellBounds(index).Contains({x, y}))
            continue;
        MoveTo(index);
        return PrepareEdit().ActivateByMouse(shift, {x, y}, edit_data_);
    }
}

void TCellRow::KeyDown(int& key, ShiftState) {
    if (key == VK_LEFT || key == VK_RIGHT)
        MoveTo(current_ + (key == VK_LEFT ? -1 : 1));
    else if ((key == VK_F2 || key == VK_RETURN || key == VK_PROCESSKEY) && CellCount() > 0)
        PrepareEdit().Activate(edit_data_);
    else
        return;
    key = 0;
}

void TCellRow::KeyPress(QChar& key) {
    if (CellCount() > 0 && !edit_ && key >= u' ')
        PrepareEdit().ActivateByKey(std::exchange(key, {}), edit_data_);
}

// The editor covers the content of the cell, and shows its letters on the same pixels.
TqvCustomEdit& TCellRow::PrepareEdit() {
    TqvCustomEdit& edit = editors_.AcquireEdit(*properties_);
    edit.ContentParams = CreateViewData()->ContentParams;
    edit.Style().Assign(*style_);
    edit.Style().LookAndFeel().SetMaster(&LookAndFeel());
    edit.InplacePosition = {this, current_};
    edit.OnKeyDown = [this](TWinControl&, int& key, ShiftState shift) { EditKeyDown(key, shift); };
    edit.OnPostEditValue = [this](TPersistent&) { TakeValue(); };

    const auto no_events = edit.LockChangeEvents(TqvCustomEdit::Pending::Drop);
    edit.SetParent(this);
    edit.SetBounds(RectInsideMargins(CellBounds(current_), CellMargins));
    edit.SetEditValue(values_[current_]);
    edit_ = edit;
    Invalidate();
    return edit;
}

// --- What ends it

// While the editor has a popup open, these keys are the popup's.
void TCellRow::EditKeyDown(int& key, ShiftState shift) {
    if (!edit_ || edit_->HasShownPopupWindow() || shift & (Shift::Ctrl | Shift::Alt))
        return;
    if (key == VK_ESCAPE) {
        edit_->RevertState();
        HideEdit();
    } else if (key == VK_RETURN || key == VK_TAB) {
        FinishEdit();
        MoveTo(key == VK_RETURN ? current_ : current_ + (shift & Shift::Shift ? -1 : 1));
    } else {
        return;
    }
    key = 0;
}

void TCellRow::DoExit() {
    FinishEdit();
    TqvControl::DoExit();
}

// An editor that refuses its text raises, and stays.
void TCellRow::FinishEdit() {
    if (!edit_ || !edit_->Deactivate())
        return;
    if (edit_->ModifiedAfterEnter())
        TakeValue();
    HideEdit();
}

void TCellRow::TakeValue() {
    if (!edit_)
        return;
    values_[current_] = edit_->EditValue();
    edit_->ActiveProperties().TransferRuntimeData(*properties_);
}

void TCellRow::HideEdit() {
    const WeakLink<TqvCustomEdit> edit = std::exchange(edit_, nullptr);
    if (!edit)
        return;
    edit->SetModifiedAfterEnter(false);
    if (edit->Focused())
        SetFocus();
    edit->SetVisible(false);
    Invalidate();
}

}  // namespace kwv

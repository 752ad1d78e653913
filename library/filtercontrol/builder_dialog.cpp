#include "library/filtercontrol/builder_dialog.h"

#include "library/editors/push_button/push_button.h"
#include "library/filtercontrol/filter_control.h"
#include "library/filtercontrol/filter_control_strings.h"
#include "library/filtercontrol/filter_dialogs.h"
#include "library/filtercontrol/filter_painter.h"
#include "library/filtercontrol/filter_view_info.h"
#include "library/foundation/containers/container.h"
#include "library/foundation/controls/form_font.h"
#include "platform/controls/panel.h"
#include "platform/objects/class_info.h"

#include <QFileInfo>

namespace kwv {

namespace {

std::optional<TRect> last_placement;

}  // namespace

bool ExecuteFilterControlDialog(TComponent* link_component, TqvLookAndFeel* look_and_feel,
                                const TNotifyEvent& on_apply_filter, const TNotifyEvent& on_show, TColor color,
                                const QString& initial_dir, const TFont* font) {
    return ExecuteFilterControlDialogOfClass(TqvFilterControl::Info(), link_component, look_and_feel, on_apply_filter,
                                             on_show, color, initial_dir, font);
}

bool ExecuteFilterControlDialogOfClass(const ClassInfo& filter_control_class, TComponent* link_component,
                                       TqvLookAndFeel* look_and_feel, const TNotifyEvent& on_apply_filter,
                                       const TNotifyEvent& on_show, TColor color, const QString& initial_dir,
                                       const TFont* font) {
    const Owned<TfmFilterControlDialog> dialog = MakeOwned<TfmFilterControlDialog>(filter_control_class);
    TqvCustomFilterControl& builder = *dialog->FilterControl();
    if (look_and_feel)
        dialog->SetLookAndFeel(*look_and_feel);
    if (font)
        SetFormFontScaled(*dialog, *font);
    if (auto* const linked = dynamic_cast<IqvFilterControlLinkSetter*>(&builder))
        linked->SetLinkComponent(link_component);
    if (color != clDefault)
        builder.SetColor(color);
    builder.OnApplyFilter = on_apply_filter;
    dialog->InitializeDialog(initial_dir);
    dialog->OnShow = on_show;
    return dialog->ShowModal() == mrOk;
}

// --- Setting it up

const ClassInfo& TfmFilterControlDialog::Info() {
    static const ClassInfo info("TfmFilterControlDialog", &TForm::Info());
    return info;
}

void TfmFilterControlDialog::ForgetPlacement() { last_placement.reset(); }

void TfmFilterControlDialog::Initialize() {
    TqvFilterDialogForm::Initialize();
    if (!filter_control_class_.InheritsFrom(TqvCustomFilterControl::Info()) || !filter_control_class_.Create())
        RaiseFilterControlError(u"%1 is no filter builder that can be created"_tr.arg(filter_control_class_.Name()));

    const auto command = [this](void (TfmFilterControlDialog::*run)()) {
        return TNotifyEvent([this, run](TPersistent&) { (this->*run)(); });
    };
    ReadForm(
        u"builder_dialog.form"_s,
        {{u"acOpenExecute"_s, command(&TfmFilterControlDialog::Open)},
         {u"acSaveExecute"_s, command(&TfmFilterControlDialog::Save)},
         {u"acApplyExecute"_s, command(&TfmFilterControlDialog::Apply)},
         {u"acOkExecute"_s, command(&TfmFilterControlDialog::Accept)},
         {u"FormClose"_s, decltype(OnClose)([this](TCustomForm&, CloseAction&) { last_placement = BoundsRect(); })},
         {u"FormKeyDown"_s, decltype(OnKeyDown)([this](TWinControl&, int&, ShiftState) { FormKeyDown(); })},
         {u"FormKeyPress"_s, decltype(OnKeyPress)([this](TWinControl&, QChar& key) { FormKeyPress(key); })}});
    pnlBottom = Find<TPanel>("pnlBottom");
    pnlBottomRight = Find<TPanel>("pnlBottomRight");
    btOpen = Find<TqvButton>("btOpen");
    btSave = Find<TqvButton>("btSave");
    btOk = Find<TqvButton>("btOk");
    btCancel = Find<TqvButton>("btCancel");
    btApply = Find<TqvButton>("btApply");
    filter_control_ = static_cast<TqvCustomFilterControl*>(filter_control_class_.Create()(this));
}

void TfmFilterControlDialog::SetLookAndFeel(TqvLookAndFeel& look_and_feel) {
    for (TqvButton* const button : {btOpen, btSave, btOk, btCancel, btApply})
        button->LookAndFeel().SetMaster(&look_and_feel);
    filter_control_->LookAndFeel().SetMaster(&look_and_feel);
}

void TfmFilterControlDialog::UpdateTexts() {
    OpenDialog.Filter = SaveDialog.Filter = FilterControlString("qvSFilterControlDialogFileFilter");
    OpenDialog.Title = FilterControlString("qvSFilterControlDialogOpenDialogCaption");
    SaveDialog.Title = FilterControlString("qvSFilterControlDialogSaveDialogCaption");
    SetFileName(SaveDialog.FileName);
    btOpen->SetCaption(FilterControlString("qvSFilterControlDialogActionOpenCaption"));
    btOpen->Hint = FilterControlString("qvSFilterControlDialogActionOpenHint");
    btSave->SetCaption(FilterControlString("qvSFilterControlDialogActionSaveCaption"));
    btSave->Hint = FilterControlString("qvSFilterControlDialogActionSaveHint");
    btApply->SetCaption(FilterControlString("qvSFilterControlDialogActionApplyCaption"));
    btOk->SetCaption(FilterControlString("qvSFilterControlDialogActionOkCaption"));
    btCancel->SetCaption(FilterControlString("qvSFilterControlDialogActionCancelCaption"));
    FitToTexts();
    FitIntoScreen();
}

void TfmFilterControlDialog::InitializeDialog(const QString& initial_dir) {
    OpenDialog.Folder = initial_dir;
    OpenDialog.DefaultExtension = FilterControlString("qvSFilterControlDialogFileExt");
    SaveDialog = OpenDialog;
    SaveDialog.Save = true;
    SaveDialog.FileName = FilterControlString("qvSFilterControlDialogNewFile");
    ShowTexts();

    const TColor color = filter_control_->ViewInfo().Painter().GetBackgroundColor();
    pnlBottom->SetColor(color);
    pnlBottomRight->SetColor(color);
    filter_control_->SetAlign(kwv::Align::Client);
    filter_control_->SetParent(this);
    SetActiveControl(filter_control_.Get());

    if (last_placement)
        SetBounds(*last_placement);
    else
        Position = FormPosition::ScreenCenter;
}

void TfmFilterControlDialog::FitToTexts() {
    const int at_left = FitButtons({btOpen, btSave}), at_right = FitButtons({btOk, btCancel, btApply});
    pnlBottomRight->SetWidth(pnlBottomRight->Width() + at_right);
    TSizeConstraints constraints = Constraints();
    constraints.MinWidth += at_left + at_right;
    SetConstraints(constraints);
    SetWidth(Width() + at_left + at_right);
}

void TfmFilterControlDialog::FitIntoScreen() {
    const int room = RoomOnScreen(), frame = Width() - ClientWidth();
    if (Width() <= room)
        return;
    const int at_left = PackButtons({btOpen, btSave}, btOpen->Left());
    const int at_right = PackButtons({btOk, btCancel, btApply}, 0);
    pnlBottomRight->SetWidth(at_right);
    TSizeConstraints constraints = Constraints();
    constraints.MinWidth = at_left + at_right + frame;
    SetConstraints(constraints);
    SetWidth(room);
}

void TfmFilterControlDialog::SetFileName(const QString& name) {
    SaveDialog.FileName = name;
    SetCaption(u"%1 - [%2]"_s.arg(FilterControlString("qvSFilterControlDialogCaption"), QFileInfo(name).fileName()));
}

// --- Its buttons

void TfmFilterControlDialog::Open() {
    const QString name = SystemDialogs().ChooseFile(OpenDialog);
    if (name.isEmpty() || !filter_control_)
        return;
    filter_control_->LoadFromFile(name);
    SetFileName(name);
}

void TfmFilterControlDialog::Save() {
    const QString name = SystemDialogs().ChooseFile(SaveDialog);
    if (name.isEmpty() || !filter_control_)
        return;
    filter_control_->SaveToFile(name);
    SetFileName(name);
}

void TfmFilterControlDialog::Apply() {
    if (filter_control_)
        filter_control_->ApplyFilter();
}

// The button has set the result already. It only holds when the filter could be applied.
void TfmFilterControlDialog::Accept() {
    const int result = std::exchange(Result, mrNone);
    Apply();
    Result = result;
}

// --- Escape. The builder takes that key, so Cancel never sees it. The key closes a popup, and its character the
// dialog.

void TfmFilterControlDialog::FormKeyDown() {
    const TqvContainer* const container = GetContainerOfControl(ActiveControl());
    had_open_popup_ = container && container->HasShownPopupWindow();
}

void TfmFilterControlDialog::FormKeyPress(QChar key) {
    if (key.unicode() == VK_ESCAPE && !had_open_popup_)
        Close();
}

}  // namespace kwv

// "Filter builder": the builder in a window, with buttons to open, save and apply its filter.
// ExecuteFilterControlDialog (filter_dialogs.h) shows it, and hands it to the handler of its showing.
#pragma once

#include "library/filtercontrol/dialog_form.h"
#include "platform/windows/dialogs.h"

namespace kwv {

class TPanel;
class TqvButton;
class TqvCustomFilterControl;
class TqvLookAndFeel;

class TfmFilterControlDialog : public TqvFilterDialogForm {
public:
    // EqvFilterControlError when the class isn't one of filter builders.
    TfmFilterControlDialog(TComponent* owner, const ClassInfo& filter_control_class)
        : TqvFilterDialogForm(owner), filter_control_class_(filter_control_class) {}

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    // Null once a handler has released it.
    TqvCustomFilterControl* FilterControl() const { return filter_control_.Get(); }
    void SetLookAndFeel(TqvLookAndFeel& look_and_feel);
    // Gives it its texts and its place. The last step before it is shown.
    void InitializeDialog(const QString& initial_dir);

    // Each dialog opens where the last one was closed. After this the next one is in the middle of the screen again.
    static void ForgetPlacement();

    // --- its controls
    TPanel *pnlBottom = nullptr, *pnlBottomRight = nullptr;
    TqvButton *btOpen = nullptr, *btSave = nullptr, *btOk = nullptr, *btCancel = nullptr, *btApply = nullptr;
    FileDialog OpenDialog, SaveDialog;

protected:
    void Initialize() override;
    void UpdateTexts() override;

private:
    void FitToTexts();
    void FitIntoScreen();
    void SetFileName(const QString& name);
    void Open();
    void Save();
    void Apply();
    void Accept();
    void FormKeyDown();
    void FormKeyPress(QChar key);

    const ClassInfo& filter_control_class_;
    WeakLink<TqvCustomFilterControl> filter_control_;
    bool had_open_popup_ = false;  // When the last key went down.
};

}  // namespace kwv

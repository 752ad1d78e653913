// A top-level window: it knows its active control, hands keys around, and can be shown modally.
#pragma once

#include "platform/base/event.h"
#include "platform/windows/form_focus.h"

namespace kwv {

enum class BorderStyle : std::uint8_t { None, Single, Sizeable, Dialog, ToolWindow, SizeableToolWindow };
enum class FormPosition : std::uint8_t { Designed, ScreenCenter, OwnerFormCenter };
// The buttons in the title bar. A dialog's border has none but the system menu, which brings the close button.
enum class BorderIcon { SystemMenu = 1, Minimize = 2, Maximize = 4 };
Q_DECLARE_FLAGS(BorderIcons, BorderIcon)
Q_DECLARE_OPERATORS_FOR_FLAGS(BorderIcons)
constexpr BorderIcons AllBorderIcons = BorderIcon::SystemMenu | BorderIcon::Minimize | BorderIcon::Maximize;
enum class CloseAction : std::uint8_t { None, Hide, Free, Minimize };

// How a window behaves towards others.
enum class WindowKind : std::uint8_t {
    Normal,
    Popup,    // frameless, takes the focus
    Passive,  // frameless, leaves the focus where it is
    Hint,     // the same, and clicks go through it
};

class Surface;

using ModalResult = int;
constexpr ModalResult mrNone = 0, mrOk = 1, mrCancel = 2, mrAbort = 3, mrRetry = 4, mrIgnore = 5, mrYes = 6, mrNo = 7;

class TCustomForm : public TWinControl {
public:
    explicit TCustomForm(TComponent* owner = nullptr);
    ~TCustomForm() override;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    void SetParent(TWinControl* parent) override;  // inside another window it is a control like any other
    void Show();
    void Hide() { SetVisible(false); }
    void Close();
    virtual bool CloseQuery();  // a veto or an exception keeps it open
    int ShowModal();
    bool IsModal() const { return modal_; }
    int Result = mrNone;  // set to anything else, it ends ShowModal
    bool IsMinimized() const;
    bool IsBlocked() const { return blocked_ > 0; }  // by a modal form: it takes no input
    bool Active() const;                             // the desktop's active window
    // Whether the form can have the keyboard now: it takes the focus, can be seen, and no modal form blocks it.
    bool CanTakeKeyboard() const;

    // Not the same as the focus: it can be set while the form is inactive.
    TWinControl* ActiveControl() const { return focus_.Active(); }
    void SetActiveControl(TWinControl* control);
    virtual bool SetFocusedControl(TWinControl& control);  // runs exit and enter; false: another change overtook it
    void DefocusControl(TWinControl& control, bool removing);
    void FocusControl(TWinControl& control);

    bool KeyPreview = false;
    kwv::BorderStyle BorderStyle() const { return border_style_; }
    void SetBorderStyle(kwv::BorderStyle value);
    kwv::BorderIcons BorderIcons() const { return border_icons_; }
    void SetBorderIcons(kwv::BorderIcons value);
    WindowKind Kind() const { return kind_; }
    void SetKind(WindowKind value);  // makes the window again
    bool TakesFocus() const { return kind_ == WindowKind::Normal || kind_ == WindowKind::Popup; }
    // The form that it stays above. For popups and modal forms that is the active one, unless another is given.
    void SetOwnerForm(TCustomForm* form) { owner_form_ = form; }
    bool StaysOnTop() const { return stays_on_top_; }
    void SetStaysOnTop(bool value);
    FormPosition Position = FormPosition::Designed;
    int AlphaBlendValue() const { return alpha_; }
    void SetAlphaBlendValue(int value);  // 0 to 255
    TColor TransparentColor = clNone;    // where the form has it, what lies below shows
    int PixelsPerInch = 96;
    int TextHeight = 0;  // of "0" when the form was designed; scales it when loaded
    void ScaleBy(int multiplier, int divisor);
    int ClientWidth() const { return ClientRect().Width(); }
    int ClientHeight() const { return ClientRect().Height(); }
    void SetClientSize(int width, int height);
    void SetClientWidth(int value) { SetClientSize(value, ClientHeight()); }
    void SetClientHeight(int value) { SetClientSize(ClientWidth(), value); }

    // Puts the form into an ordinary Qt window: the surface is then a child widget there. Ask for it before the form
    // shows, and again when the window that had it is gone. The form outlasts that, and opens no window of its own.
    QWidget* Widget();
    bool IsHosted() const { return hosted_; }
    bool IsHiddenByHost() const;  // on a page that doesn't show, say

    TNotifyEvent OnShow, OnHide, OnActivate, OnDeactivate, OnCreate, OnDestroy;
    Event<TCustomForm&, CloseAction&> OnClose;
    Event<TCustomForm&, bool& /*can_close*/> OnCloseQuery;
    Event<TCustomForm&, TMessage& /*key*/, bool& /*handled*/> OnShortCut;

    virtual bool IsShortCut(TMessage& key);  // menus and OnShortCut

protected:
    friend class Desk;
    friend class FormFocus;
    friend class Surface;
    friend class SurfaceWidget;
    friend class TWinControl;

    void Dispatch(TMessage& message) override;
    void CreateWnd() override;
    void DestroyWnd() override;
    virtual void Activate() { OnActivate(*this); }
    virtual void Deactivate() { OnDeactivate(*this); }
    virtual void DoShow() { OnShow(*this); }
    virtual void DoHide() { OnHide(*this); }
    void Loaded() override;
    void BeforeDestruction() override;

private:
    TPoint ScreenOrigin() const override;
    bool CanShow() const override { return !Parent() || TWinControl::CanShow(); }
    void Placed(const TRect& before) override;
    void PlaceSurface();
    void ShapeChanged() override;
    void ShowChange(const QRegion& region) override;
    int ScreenScale() const;  // the next whole one
    void UpdateOutline();
    void PaintAll();
    void CopyNow(const QRegion& region);
    void FollowSurface();  // the window manager has moved or sized it

    void EndWindow();
    void Appear();
    void Disappear();
    void TakeFirstPlace();
    void ScaleToFont();
    void RunModally();
    void CloseWindow();
    bool TryToEndModal();
    void HandleDialogKey(TMessage& message);
    void StepFocus(bool forward);

    void EnterByTab(bool forward);
    void FocusWhatIsEntered();

    std::unique_ptr<Surface> surface_;
    FormFocus focus_{*this};
    bool follows_foreign_window_ = false;  // somebody else's window or a dialog was active after this form
    WeakLink<TCustomForm> owner_form_;
    kwv::BorderStyle border_style_ = kwv::BorderStyle::Sizeable;
    kwv::BorderIcons border_icons_ = AllBorderIcons;
    WindowKind kind_ = WindowKind::Normal;
    bool modal_ = false;
    bool hosted_ = false;
    bool stays_on_top_ = false;
    bool following_surface_ = false;
    int blocked_ = 0;
    int alpha_ = 255;
};

class TForm : public TCustomForm {
public:
    using TCustomForm::TCustomForm;
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

private:
    // A stored form may give the client size, but Width and Height are what is written.
    bool IsClientSizeStored() const { return false; }
    // Where it stands as an ordinary window. One that is maximised or docked goes back there, so this is stored.
    TRect OrdinaryPlace() const;
    int OrdinaryLeft() const { return OrdinaryPlace().Left; }
    int OrdinaryTop() const { return OrdinaryPlace().Top; }
    int OrdinaryWidth() const { return OrdinaryPlace().Width(); }
    int OrdinaryHeight() const { return OrdinaryPlace().Height(); }
};

}  // namespace kwv

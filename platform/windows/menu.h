// Popup menus, shown by Qt. A handler runs after the menu call has returned, and the press that closed the menu is
// handed on to what lies below it.
#pragma once

#include "platform/base/names_of.h"
#include "platform/objects/component.h"
#include "platform/windows/keys.h"

namespace kwv {

class TControl;
class TCustomImageList;

class TMenuItem : public TComponent {
public:
    explicit TMenuItem(TComponent* owner = nullptr) : TComponent(owner) {}
    ~TMenuItem() override;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    QString Caption;  // with "&" before its accelerator; "-" is a separator
    bool Enabled = true;
    bool Visible = true;
    bool Checked = false;
    bool Default = false;  // bold
    int ImageIndex = -1;
    TShortCut ShortCut = 0;
    TNotifyEvent OnClick;

    int Count() const { return int(items_.size()); }
    TMenuItem& Item(int index) const { return *items_[std::size_t(index)]; }
    void Add(TMenuItem* item);  // owned from now on
    TMenuItem* Add(const QString& caption, TNotifyEvent on_click = {});
    void Clear();

    // In a stored form an item stands inside its menu or another item, while the form owns it.
    TComponent* GetParentComponent() const override;
    void SetParentComponent(TComponent* parent) override;
    void GetChildren(const std::function<void(TComponent&)>& report, const TComponent& root) const override;
    void SetChildOrder(TComponent& child, int order) override;

protected:
    void BeforeDestruction() override;
    void Notification(TComponent& component, Operation operation) override;

private:
    void Hold(TMenuItem& item);

    WeakLink<TMenuItem> parent_;
    std::vector<TMenuItem*> items_;
};

enum class PopupAlignment : std::uint8_t { Left, Right, Center };
template <>
struct NamesOf<PopupAlignment> {
    static constexpr const char* Names[] = {"paLeft", "paRight", "paCenter"};
};

class TPopupMenu : public TComponent {
public:
    explicit TPopupMenu(TComponent* owner = nullptr);

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    TMenuItem& Items() { return *items_; }
    bool AutoPopup = true;
    PopupAlignment Alignment = PopupAlignment::Left;
    WeakLink<TCustomImageList> Images;
    WeakLink<TControl> PopupComponent;  // the control that opened it
    TNotifyEvent OnPopup;               // items may be rebuilt here

    virtual void Popup(int x, int y);                          // on the screen; returns when the menu has closed
    TMenuItem* FindShortCut(int key, ShiftState shift) const;  // of those that can be chosen
    virtual bool IsShortCut(const TMessage& key);              // runs the item when it is one
    virtual int Height();                                      // when it is shown

    void GetChildren(const std::function<void(TComponent&)>& report, const TComponent& root) const override;
    void SetChildOrder(TComponent& child, int order) override { items_->SetChildOrder(child, order); }

private:
    TCustomImageList* GetImages() const { return Images.Get(); }
    void SetImages(TCustomImageList* value);

    TMenuItem* items_;
};

// A control's menu. False, and nothing happens, when it has none or one that isn't to open by itself.
bool ShowPopupMenu(TControl& control, TPopupMenu* menu, TPoint screen);

// Shows the menu and answers the item chosen. Tests put their own answer here.
using MenuRunner = std::function<TMenuItem*(TPopupMenu& menu, TPoint at)>;
MenuRunner SetMenuRunner(MenuRunner runner);

}  // namespace kwv

#include "platform/windows/menu.h"

#include "platform/drawing/image_list.h"
#include "platform/objects/circle.h"
#include "platform/objects/class_info.h"
#include "platform/windows/desk.h"

#include <QApplication>
#include <QMenu>

namespace kwv {

const ClassInfo& TMenuItem::Info() {
    static const ClassInfo info = Describe<TMenuItem>("TMenuItem", TComponent::Info())
                                      .Field("Caption", &TMenuItem::Caption, QString())
                                      .Field("Checked", &TMenuItem::Checked, false)
                                      .Field("Default", &TMenuItem::Default, false)
                                      .Field("Enabled", &TMenuItem::Enabled, true)
                                      .Field("ImageIndex", &TMenuItem::ImageIndex, -1)
                                      .Field("ShortCut", &TMenuItem::ShortCut, TShortCut(0))
                                      .Field("Visible", &TMenuItem::Visible, true)
                                      .Event("OnClick", &TMenuItem::OnClick);
    return info;
}

TMenuItem::~TMenuItem() = default;

void TMenuItem::Add(TMenuItem* item) {
    RefuseCircle(*item, this);
    InsertComponent(*item);
    Hold(*item);
}

void TMenuItem::Hold(TMenuItem& item) {
    RefuseCircle(item, this);
    if (item.parent_)
        std::erase(item.parent_->items_, &item);
    item.parent_ = this;
    item.FreeNotification(*this);
    items_.push_back(&item);
}

TMenuItem* TMenuItem::Add(const QString& caption, TNotifyEvent on_click) {
    auto* const item = Create<TMenuItem>(nullptr);
    item->Caption = caption;
    item->OnClick = std::move(on_click);
    Add(item);
    return item;
}

void TMenuItem::Clear() {
    while (!items_.empty()) {
        TMenuItem* const item = items_.back();
        items_.pop_back();
        Release(item);
    }
}

void TMenuItem::BeforeDestruction() {
    Clear();
    TComponent::BeforeDestruction();
}

void TMenuItem::Notification(TComponent& component, Operation operation) {
    TComponent::Notification(component, operation);
    if (operation == Operation::Remove)
        std::erase(items_, &component);
}

// --- in a stored form. The items of a menu stand in one that nobody sees.

TComponent* TMenuItem::GetParentComponent() const {
    auto* const menu = parent_ ? dynamic_cast<TPopupMenu*>(parent_->Owner()) : nullptr;
    return menu && &menu->Items() == parent_ ? static_cast<TComponent*>(menu) : parent_.Get();
}

void TMenuItem::SetParentComponent(TComponent* parent) {
    if (auto* const menu = dynamic_cast<TPopupMenu*>(parent))
        menu->Items().Hold(*this);
    else if (auto* const item = dynamic_cast<TMenuItem*>(parent))
        item->Hold(*this);
}

void TMenuItem::GetChildren(const std::function<void(TComponent&)>& report, const TComponent& root) const {
    for (TMenuItem* const item : items_)
        if (item->Owner() == &root)
            report(*item);
}

void TMenuItem::SetChildOrder(TComponent& child, int order) {
    if (std::erase(items_, &child) > 0)
        items_.insert(items_.begin() + std::clamp(order, 0, Count()), static_cast<TMenuItem*>(&child));
}

// --- the menu

const ClassInfo& TPopupMenu::Info() {
    static const ClassInfo info = Describe<TPopupMenu>("TPopupMenu", TComponent::Info())
                                      .Field("Alignment", &TPopupMenu::Alignment, PopupAlignment::Left)
                                      .Field("AutoPopup", &TPopupMenu::AutoPopup, true)
                                      .Reference("Images", &TPopupMenu::GetImages, &TPopupMenu::SetImages)
                                      .Event("OnPopup", &TPopupMenu::OnPopup);
    return info;
}

TPopupMenu::TPopupMenu(TComponent* owner) : TComponent(owner), items_(Create<TMenuItem>(this)) {}

void TPopupMenu::SetImages(TCustomImageList* value) { Images = value; }

void TPopupMenu::GetChildren(const std::function<void(TComponent&)>& report, const TComponent& root) const {
    items_->GetChildren(report, root);
}

namespace {

using Actions = std::map<const QAction*, WeakLink<TMenuItem>>;

bool IsSeparator(const TMenuItem& item) { return item.Caption == u"-"; }

// The action that shows the item already, or a new one.
QAction* ActionFor(TMenuItem& item, QMenu& menu, Actions& actions) {
    const bool has_menu = item.Count() > 0 && !IsSeparator(item);
    for (QAction* const action : menu.actions())
        if (actions[action].Get() == &item && action->isSeparator() == IsSeparator(item) &&
            (action->menu() != nullptr) == has_menu)
            return action;
    QAction* const made = has_menu ? (new QMenu(&menu))->menuAction() : new QAction(&menu);
    made->setSeparator(IsSeparator(item));
    actions[made] = &item;
    return made;
}

// Qt's menu is a copy of ours, which is brought up to date while it shows. Beside it stands which action means which
// item.
void Fill(QMenu& menu, const TMenuItem& items, const TCustomImageList* images, Actions& actions) {
    QList<QAction*> shown;
    for (int i = 0; i < items.Count(); ++i) {
        TMenuItem& item = items.Item(i);
        if (!item.Visible)
            continue;
        QAction* const action = shown.emplaceBack(ActionFor(item, menu, actions));
        if (IsSeparator(item))
            continue;
        if (action->menu())
            Fill(*action->menu(), item, images, actions);
        action->setText(item.ShortCut != 0 ? item.Caption + u'\t' + ShortCutToText(item.ShortCut) : item.Caption);
        if (images && item.ImageIndex >= 0 && item.ImageIndex < images->Count() && action->data() != item.ImageIndex) {
            action->setIcon(QPixmap::fromImage(images->Picture(item.ImageIndex)));
            action->setData(item.ImageIndex);
        }
        action->setEnabled(item.Enabled);
        action->setCheckable(item.Checked);
        action->setChecked(item.Checked);
        if (item.Default)
            menu.setDefaultAction(action);
    }
    for (QAction* const action : menu.actions())
        if (!shown.contains(action)) {
            menu.removeAction(action);
            actions.erase(action);
            action->menu() ? action->menu()->deleteLater() : action->deleteLater();
        }
    for (int place = 0; place < shown.size(); ++place)
        if (QAction* const present = menu.actions().value(place); present != shown[place])
            menu.insertAction(present, shown[place]);
}

int ShiftedLeft(PopupAlignment alignment, int width) {
    return alignment == PopupAlignment::Right ? width : alignment == PopupAlignment::Center ? width / 2 : 0;
}

bool IsOnMenu(const QMenu& menu, TPoint screen) {
    const auto is_hit = [&](const QMenu* part) {
        return part->isVisible() && part->geometry().contains(screen.ToQt());
    };
    return is_hit(&menu) || std::ranges::any_of(menu.findChildren<QMenu*>(), is_hit);
}

TMenuItem* ShowMenu(TPopupMenu& menu, TPoint at) {
    QMenu shown;
    Actions actions;
    Fill(shown, menu.Items(), menu.Images.Get(), actions);
    const QPoint place = at.ToQt() - QPoint(ShiftedLeft(menu.Alignment, shown.sizeHint().width()), 0);

    // Qt keeps the press that closes a menu. Here it belongs to what lies below.
    Desk& desk = Desk::Get();
    std::optional<TMessage> outside;
    const Listening presses = desk.HookMouse([&](SeenMessage seen) {
        if (!seen.Receiver && IsPress(seen.Message.Msg) && !IsOnMenu(shown, seen.Message.At))
            outside = seen.Message;
        return false;
    });
    // Somebody else may delete the row that it was opened for, or end the edit.
    const WeakLink<TControl> opener = menu.PopupComponent;
    const bool was_showing = opener && opener->IsShowing();
    const WeakLink<TPopupMenu> alive(menu);
    const Listening changes = desk.Idle.Add([&] {
        if (was_showing && !(opener && opener->IsShowing()))
            shown.close();
        else if (alive)
            Fill(shown, menu.Items(), menu.Images.Get(), actions);
    });
    const QAction* chosen = nullptr;
    {
        const Desk::ForeignLoop loop;
        chosen = shown.exec(place);
    }
    if (outside && !chosen)
        desk.HandPressOn(ButtonOf(outside->Msg), outside->At);
    return chosen ? actions[chosen].Get() : nullptr;
}

MenuRunner& Runner() {
    static MenuRunner runner = ShowMenu;
    return runner;
}

// A sign stands on the keypad, too, and "+" needs Shift on many keyboards. 0: the key has no such sign.
TShortCut ShortCutOfSign(int key, ShiftState shift) {
    switch (key) {
        case 187: return MakeShortCut(187, shift & ~ShiftState(Shift::Shift));
        case VK_ADD: return MakeShortCut(187, shift);
        case VK_SUBTRACT: return MakeShortCut(189, shift);
        case VK_DIVIDE: return MakeShortCut(191, shift);
        default: return 0;
    }
}

// The first item that fits, of those that one can get at.
TMenuItem* FindItem(const TMenuItem& items, const std::function<bool(const TMenuItem&)>& fits) {
    for (int i = 0; i < items.Count(); ++i) {
        TMenuItem& item = items.Item(i);
        if (!item.Enabled || !item.Visible)
            continue;
        if (item.Count() == 0 && fits(item))
            return &item;
        if (TMenuItem* const inner = FindItem(item, fits))
            return inner;
    }
    return nullptr;
}

}  // namespace

MenuRunner SetMenuRunner(MenuRunner runner) {
    return std::exchange(Runner(), runner ? std::move(runner) : MenuRunner(ShowMenu));
}

void TPopupMenu::Popup(int x, int y) {
    const WeakLink<TPopupMenu> self(this);
    OnPopup(*this);
    if (!self)
        return;
    const TMenuItem* const picked = Runner()(*this, {x, y});
    // What was disabled or hidden while the menu showed can't be chosen any more.
    const WeakLink<TMenuItem> chosen(
        self && picked ? FindItem(*items_, [&](const TMenuItem& item) { return &item == picked; }) : nullptr);
    if (chosen)
        Desk::Get().PostWork([chosen] {
            if (chosen)
                chosen->OnClick(*chosen);
        });
}

int TPopupMenu::Height() {
    QMenu shown;
    Actions actions;
    Fill(shown, *items_, Images.Get(), actions);
    return shown.sizeHint().height();
}

bool ShowPopupMenu(TControl& control, TPopupMenu* menu, TPoint screen) {
    if (!menu || !menu->AutoPopup)
        return false;
    menu->PopupComponent = control;
    menu->Popup(screen.X, screen.Y);
    return true;
}

TMenuItem* TPopupMenu::FindShortCut(int key, ShiftState shift) const {
    if (key == 0)  // a key without a code; to an item 0 means that it has no shortcut
        return nullptr;
    const auto find = [&](TShortCut pressed) {
        return FindItem(*items_, [&](const TMenuItem& one) { return one.ShortCut == pressed; });
    };
    TMenuItem* const item = find(MakeShortCut(key, shift));
    const TShortCut sign = ShortCutOfSign(key, shift);
    return item || sign == 0 ? item : find(sign);
}

bool TPopupMenu::IsShortCut(const TMessage& key) {
    TMenuItem* const item = FindShortCut(int(key.WParam), key.Shift);
    if (item)
        item->OnClick(*item);
    return item;
}

}  // namespace kwv

// All that a record navigator knows of the control that shows it, and of the data that it moves through.
#pragma once

#include "platform/base/weak_link.h"
#include "platform/drawing/geometry.h"

#include <QString>
#include <functional>
#include <vector>

namespace kwv {

class TComponent;
class TqvCustomNavigatorButtons;
class TqvLookAndFeel;
class TWinControl;
struct TqvStyleAttributes;

// What a button does. The buttons stand in this order.
enum class TqvNavigatorAction : std::uint8_t {
    First,
    PriorPage,
    Prior,
    Next,
    NextPage,
    Last,
    Insert,
    Append,
    Delete,
    Edit,
    Post,
    Cancel,
    Refresh,
    SaveBookmark,
    GotoBookmark,
    Filter,
};
constexpr int NavigatorButtonCount = int(TqvNavigatorAction::Filter) + 1;

enum class TqvNavigatorChangeKind : std::uint8_t { Properties, Size, Layout };

// The host: it gives the navigator a place, and hands it the mouse and the canvas.
class IqvNavigatorOwner : public Linkable {
public:
    virtual ~IqvNavigatorOwner() = default;

    virtual TqvCustomNavigatorButtons& GetNavigatorButtons() const = 0;
    // The component that stores the buttons.
    virtual TComponent& GetNavigatorOwner() const = 0;
    virtual TWinControl& GetNavigatorControl() const = 0;
    // In the client area of that control.
    virtual TRect GetNavigatorBounds() const = 0;
    virtual const TqvLookAndFeel& GetNavigatorLookAndFeel() const = 0;
    virtual bool GetNavigatorFocused() const = 0;
    virtual bool GetNavigatorShowHint() const = 0;
    virtual bool GetNavigatorTabStop() const = 0;

    // A setting of the buttons has changed.
    virtual void NavigatorChanged(TqvNavigatorChangeKind kind) = 0;
    // The data may allow other actions now.
    virtual void NavigatorStateChanged() = 0;
    // The navigator has to be laid out and painted anew.
    virtual void RefreshNavigator() = 0;
};

// A text between the buttons that lead backward and the others: "Record 17 of 250".
class IqvNavigatorInfoPanel {
public:
    virtual ~IqvNavigatorInfoPanel() = default;

    virtual bool Visible() const = 0;
    virtual QString GetInfoText() const = 0;
    virtual TqvStyleAttributes GetViewParams() const = 0;
    virtual void Click() = 0;
};

// A host that may have such a panel.
class IqvNavigatorOwner2 : public IqvNavigatorOwner {
public:
    virtual IqvNavigatorInfoPanel* GetNavigatorInfoPanel() const = 0;
};

// The hosts that follow one source. One that dies needn't leave.
class TqvNavigatorControlNotifier {
public:
    void AddNavigator(IqvNavigatorOwner& host);
    void RemoveNavigator(IqvNavigatorOwner& host);
    void RefreshNavigatorButtons();

private:
    std::vector<WeakLink<IqvNavigatorOwner>> hosts_;
};

class IqvNavigatorDataSource {
public:
    virtual ~IqvNavigatorDataSource() = default;

    virtual bool IsDataActive() const = 0;
    virtual bool IsAtFirstRecord() const = 0;
    virtual bool IsAtLastRecord() const = 0;
    virtual bool CanAppendRecord() const = 0;
    virtual bool CanInsertRecord() const = 0;
    virtual bool CanDeleteRecord() const = 0;
    virtual bool CanEditRecord() const = 0;
    virtual bool IsEditingRecord() const = 0;
    virtual bool HasBookmark() const = 0;
    virtual void DropBookmark() = 0;

    virtual bool SupportsAction(TqvNavigatorAction action) const = 0;
    virtual void PerformAction(TqvNavigatorAction action) = 0;
    // Asks, and deletes what the question was about. A source whose records may come, go or lose the focus while the
    // question is open has to override this. When the answer is no, the source may have ended.
    virtual void DeleteIf(const std::function<bool()>& is_confirmed) {
        if (is_confirmed())
            PerformAction(TqvNavigatorAction::Delete);
    }
    // It tells when one of the answers above may have changed.
    virtual TqvNavigatorControlNotifier& GetChangeNotifier() = 0;
};

}  // namespace kwv

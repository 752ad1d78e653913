// For what works beside a grid and must follow all its views, as a menu for its headers does. Unlike an event, these
// leave the application its own handlers.
#pragma once

#include "platform/base/weak_link.h"

#include <QFlags>

namespace kwv {

enum class TqvGridNotificationKind {
    FocusedRecordChanged = 1 << 1,
    DataChanged = 1 << 2,
    // The data is 1 when the keyboard has asked for the menu. Once it is handled, the view shows none of its own.
    ContextPopup = 1 << 3,
    // The customization form has been shown or hidden.
    Customization = 1 << 4,
    // The data is the key. Once it is handled, the view doesn't get it.
    KeyDown = 1 << 5,
};
Q_DECLARE_FLAGS(TqvGridNotificationKinds, TqvGridNotificationKind)
Q_DECLARE_OPERATORS_FOR_FLAGS(TqvGridNotificationKinds)

class TqvCustomGridNotifications : public Linkable {
public:
    virtual ~TqvCustomGridNotifications() = default;

    virtual TqvGridNotificationKinds NotificationKinds() const = 0;
    // Whoever was registered later doesn't hear of what is handled.
    virtual void Notify(TqvGridNotificationKind kind, int data, bool& handled) = 0;
};

}  // namespace kwv

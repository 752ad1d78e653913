#include "library/grid/navigator/navigator_interfaces.h"

namespace kwv {

void TqvNavigatorControlNotifier::AddNavigator(IqvNavigatorOwner& host) {
    RemoveNavigator(host);
    hosts_.emplace_back(host);
}

void TqvNavigatorControlNotifier::RemoveNavigator(IqvNavigatorOwner& host) {
    std::erase_if(hosts_, [&](const WeakLink<IqvNavigatorOwner>& link) { return !link || link == &host; });
}

void TqvNavigatorControlNotifier::RefreshNavigatorButtons() {
    for (const WeakLink<IqvNavigatorOwner>& host : std::vector(hosts_))
        if (host)
            host->NavigatorStateChanged();
}

}  // namespace kwv

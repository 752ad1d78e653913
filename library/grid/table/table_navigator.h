// The navigator of a table view. The view is both its host and its data source, and this object speaks for it in both
// roles. It outlasts the view's layouts, so that a button stays pressed while the rows scroll.
#pragma once

#include "library/grid/navigator/navigator_interfaces.h"

#include <memory>

namespace kwv {

class TqvCustomGridTableView;
class TqvNavigatorViewInfo;

class TableNavigator final : public IqvNavigatorOwner, public IqvNavigatorDataSource {
public:
    explicit TableNavigator(TqvCustomGridTableView& view);
    ~TableNavigator() override;

    TqvNavigatorViewInfo& ViewInfo() const { return *view_info_; }
    // The width that the buttons need.
    int CalculateWidth();

    // --- as the host
    TqvCustomNavigatorButtons& GetNavigatorButtons() const override;
    TComponent& GetNavigatorOwner() const override;
    TWinControl& GetNavigatorControl() const override;
    TRect GetNavigatorBounds() const override { return bounds_; }
    void SetNavigatorBounds(const TRect& bounds);
    const TqvLookAndFeel& GetNavigatorLookAndFeel() const override;
    bool GetNavigatorFocused() const override { return false; }
    bool GetNavigatorShowHint() const override;
    bool GetNavigatorTabStop() const override { return false; }
    void NavigatorChanged(TqvNavigatorChangeKind kind) override;
    void NavigatorStateChanged() override;
    void RefreshNavigator() override;

    // --- as the data source
    bool IsDataActive() const override;
    bool IsAtFirstRecord() const override;
    bool IsAtLastRecord() const override;
    bool CanAppendRecord() const override;
    bool CanInsertRecord() const override;
    bool CanDeleteRecord() const override;
    bool CanEditRecord() const override;
    bool IsEditingRecord() const override;
    bool HasBookmark() const override;
    void DropBookmark() override;
    bool SupportsAction(TqvNavigatorAction) const override { return true; }
    void PerformAction(TqvNavigatorAction action) override;
    void DeleteIf(const std::function<bool()>& is_confirmed) override;
    TqvNavigatorControlNotifier& GetChangeNotifier() override { return notifier_; }

private:
    TqvCustomGridTableView& view_;
    TRect bounds_;
    std::unique_ptr<TqvNavigatorViewInfo> view_info_;
    TqvNavigatorControlNotifier notifier_;
};

}  // namespace kwv

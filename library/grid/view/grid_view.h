// The root of every view of a grid. A view is no control: it stands on a level of the grid, and shows itself in a
// window of its own, the site. Its work is done by objects that it creates, so that a descendant chooses each class:
//
//     data controller → view data → view info (the layout) → painter → site
//                                        ↑                               ↓
//                                     changes    ←    options   ←    controller (the input)
#pragma once

#include "library/data/controller/update_control_info.h"
#include "library/foundation/controls/control_child_component.h"
#include "library/grid/view/changes.h"
#include "library/grid/view/hit_test.h"
#include "library/grid/view/late_object.h"
#include "library/grid/view/view_handler.h"
#include "library/grid/view/view_state.h"
#include "platform/base/change_lock.h"
#include "platform/base/scope.h"
#include "platform/windows/win_control.h"

namespace kwv {

class GridSynchronizer;
class IqvNavigatorDataSource;
class TqvCustomGridBackgroundBitmaps;
class TqvCustomGridOptionsBehavior;
class TqvCustomGridOptionsData;
class TqvCustomGridOptionsSelection;
class TqvCustomGridOptionsView;
class TqvCustomGridViewInfoCache;
class TqvCustomGridViewStyles;
class TqvGridViewRepository;
class TqvLookAndFeel;
class TSettingsStore;
class TStrings;
class Variant;

using TqvGridViewGetStoredPropertiesEvent = Event<TqvCustomGridView&, TStrings& /*names*/>;
using TqvGridViewGetStoredPropertyValueEvent = Event<TqvCustomGridView&, const QString& /*name*/, Variant&>;
using TqvGridViewSetStoredPropertyValueEvent = Event<TqvCustomGridView&, const QString& /*name*/, const Variant&>;
using TqvGridInitStoredObjectEvent = Event<TqvCustomGridView&, TPersistent&>;

class TqvCustomGridView : public TqvControlChildComponent,
                          public IqvGridStoredObject,
                          public IqvGridStoredParent,
                          public IqvGridViewLayoutEditing {
public:
    explicit TqvCustomGridView(TComponent* owner = nullptr);
    ~TqvCustomGridView() override;
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
    // Takes over the settings and events of another view, but not its records.
    void Assign(const TPersistent& source) override;
    virtual void RestoreDefaults() {}
    void SetName(const QString& name) override;

    // --- its objects. A descendant hides these with accessors that answer its own classes.

    TqvCustomGridController& Controller() const { return *controller_; }
    TqvCustomDataController& DataController() const { return *data_controller_; }
    TqvCustomGridPainter& Painter() const { return *painter_; }
    TqvCustomGridViewData& ViewData() const { return *view_data_; }
    // Both are brought up to date first. During an update they are as they were.
    TqvGridSite& Site() const;
    TqvCustomGridViewInfo& ViewInfo() const;
    // Carries out a layout that waits.
    void BringUpToDate() const;
    TqvCustomGridViewInfoCache& ViewInfoCache() const { return *view_info_cache_; }
    // A second layout, for measuring. It touches neither the site nor the scroll bars.
    std::unique_ptr<TqvCustomGridViewInfo> CreateTrialViewInfo();

    TqvCustomGridBackgroundBitmaps& BackgroundBitmaps() const { return *background_bitmaps_; }
    TqvCustomGridOptionsBehavior& OptionsBehavior() const { return *options_behavior_; }
    TqvCustomGridOptionsData& OptionsData() const { return *options_data_; }
    TqvCustomGridOptionsSelection& OptionsSelection() const { return *options_selection_; }
    TqvCustomGridOptionsView& OptionsView() const { return *options_view_; }
    TqvCustomGridViewStyles& Styles() const { return *styles_; }

    // --- its place in the grid

    // Each is null while the view has none.
    TqvGridControl* Control() const;
    TqvGridLevel* Level() const { return level_; }
    TqvLookAndFeel* LookAndFeel() const;
    void SetControl(TqvControl* control) override;
    const TqvCustomLookAndFeelPainter& LookAndFeelPainter() const;
    // Null unless a repository keeps the view. It is then stored with that, and outlives its grid.
    TqvGridViewRepository* Repository() const { return repository_; }
    TComponent* GetParentComponent() const override;
    void SetParentComponent(TComponent* value) override;

    // Whether its level has visible levels below it.
    bool IsMaster() const;
    // Whether it stands on a level below another view.
    bool IsDetail() const;
    // Whether it only says what the details of each record are like, and is never shown itself.
    bool IsPattern() const;
    // Whether the view is its master, or a master of that one.
    bool IsDetailOf(const TqvCustomGridView& view) const;
    // Null, or −1, unless it is a detail.
    TqvCustomGridView* MasterGridView() const;
    int MasterRecordIndex() const;
    int MasterRowIndex() const;

    // A clone shows the details of one record, and shares settings and handlers with its pattern.
    bool IsClone() const;
    // That of a clone, or else the view itself.
    TqvCustomGridView& PatternGridView();
    const std::vector<TqvCustomGridView*>& Clones() const;
    // Whether a pattern and its clones take over each other's settings. Only that of a pattern can be set.
    bool Synchronization() const;
    void SetSynchronization(bool value);
    GridSynchronizer& Synchronizer() const { return *synchronizer_; }
    // A new view of the same class, without any settings yet.
    virtual Owned<TqvCustomGridView> CreateClone() const;

    virtual bool IsVisible() const;
    bool IsLoading() const;
    // Whether it is on its way out, or its master is: then it takes no change, and isn't laid out any more. After a
    // handler, ask IsReleased before you go on: until then the view has all its objects.
    bool IsDestroying() const;
    bool IsDesigning() const { return Is(ComponentState::Designing); }

    // --- focus

    // Whether it is the grid's focused view, wherever the keys go at present.
    bool Focused() const;
    // A detail that has the keys keeps them when code moves the focus to another record here, until this is called.
    void SetFocused(bool value);
    virtual bool CanFocus() const;
    // Whether the keys go to the grid.
    bool IsControlFocused() const;
    // Checks and stores what is being typed into it, and posts its record. What was typed into stays open. Raises when
    // it is refused, and then nothing has changed.
    virtual void StoreTyping() {}
    // Closes the editor, and what is in it goes.
    virtual void DropTyping() {}
    // Called on the focused view before the grid focuses another one. It may throw to keep the focus.
    virtual void LeavingFocus() {}
    // Called in its place when the view may not refuse. What it can't store goes, with a message.
    virtual void StoreOrDropTyping() noexcept;
    // Calls that of the two which fits.
    void FinishTyping();
    // The same for a view that is about to be closed or hidden. Its editor stays open if it can, since leaving it comes
    // later and asks whether somebody is in the middle of a word.
    void StoreBeforeClosing();
    // Whether a refused text holds up what would close its editor. It doesn't during an update, which can't stop
    // halfway, nor when the view itself goes or is hidden.
    bool MayRefuse() const { return CanFocus() && !IsUpdateLocked(); }
    virtual void UpdateTabStop(bool value);

    // --- changes

    // Changes in between wait for the outermost EndUpdate; CancelUpdate drops them. `Updating` brackets a scope. Until
    // then the layout stays as it is at the beginning.
    void BeginUpdate();
    void EndUpdate();
    void CancelUpdate();
    bool IsUpdateLocked() const { return update_count_ > 0; }

    // What a setter of the view, of its options, styles or items calls.
    void Changed(TqvViewChangeKind kind);
    // The same for their events. The view is laid out when the program has come to rest.
    void HandlerChanged() override;
    // Answers false when the change is refused: while the view is laid out or is being destroyed.
    bool PostChange(TqvGridChange change);
    void PostLayoutChange();
    void PostSizeChange(TqvGridSizeScope scope = {});
    void PostRepaint();
    void PostRepaintRect(const TRect& rect);
    // Whether a change has any effect: the view belongs to a grid, and is shown or is a pattern.
    virtual bool CanPostChanges() const;
    // Called when the site has another size.
    virtual void NotifySizeChanged(TqvGridSizeScope scope);
    // Forgets the heights of its rows, and lays nothing out.
    virtual void ForgetMeasures();

    // The point lies in the client area of the site.
    virtual TqvGridHitTest GetHitTest(TPoint at) const;

    // Offered the actions that the site leaves while this is the focused view. They answer whether it was theirs.
    virtual bool ExecuteAction(TAction&) { return false; }
    virtual bool UpdateAction(TAction&) { return false; }

    // What the buttons of a navigator act on. Null for a view without records to step through.
    virtual IqvNavigatorDataSource* NavigatorDataSource() const { return nullptr; }

    // --- its state: what a person has arranged

    // Replaces the view's key below the path, and saves the store. The view and its items need names, or else the view
    // a StoringName.
    void StoreTo(TSettingsStore& store, const QString& path = {});
    // Takes what the store has, and leaves all else alone. Summaries that are missing are made. A column that the
    // program doesn't make any more comes back only where OnInitStoredObject can give it a caption. What can't be taken
    // is left out: when all else is restored, an EReadError says what it was and where it stands.
    void RestoreFrom(TSettingsStore& store, const QString& path = {});
    // With this the view is stored under it, and its items under their IDs: those of the next version have to be made
    // in the same order, and new ones last. Items with names are safe from that.
    QString StoringName;
    bool HasStoringName() const { return !StoringName.isEmpty(); }
    TqvGridStorageOptions StorageOptions = TqvGridStorageOption::Filter | TqvGridStorageOption::Summary;
    // The "Version" that was restored last, or 0.
    int RestoredVersion() const { return restored_version_; }

    QString GetStoredObjectName() const override { return HasStoringName() ? StoringName : Name(); }
    bool GetStoredProperties(TStrings& names) override;
    Variant GetStoredPropertyValue(const QString& name) override;
    void SetStoredPropertyValue(const QString& name, const Variant& value) override;
    std::vector<TqvGridStoredChild> GetStoredChildren() override { return {}; }
    TPersistent* CreateStoredChild(const QString& name, const QString& class_name) override;
    void DeleteStoredObject(TPersistent& object) override;

    bool IsLayoutEditable() const override { return true; }
    void PrepareLayoutCopy(TqvCustomGridView&) override {}
    void CopyLayoutFrom(const TqvCustomGridView&) override {}
    bool HasLayoutCustomization() const override { return false; }
    QString GetLayoutCustomizationCaption() const override { return {}; }
    void ShowLayoutCustomization() override;

    // --- events

    // Fires when the customization form has been opened or closed.
    TNotifyEvent OnCustomization;
    virtual void DoCustomization() { CallHandler(OnCustomization, *this); }
    TqvGridViewGetStoredPropertiesEvent OnGetStoredProperties;
    TqvGridViewGetStoredPropertyValueEvent OnGetStoredPropertyValue;
    TqvGridViewSetStoredPropertyValueEvent OnSetStoredPropertyValue;
    TqvGridInitStoredObjectEvent OnInitStoredObject;
    // Stored forms have these entries. They never fire.
    TNotifyEvent DataControllerEvents, StylesEvents;

    // --- what the site has on behalf of the view. It is also the sender of these events.

    kwv::DragMode DragMode() const;
    void SetDragMode(kwv::DragMode value);
    TPopupMenu* PopupMenu() const;
    void SetPopupMenu(TPopupMenu* value);

    TNotifyEvent OnDblClick, OnMouseEnter, OnMouseLeave;
    decltype(TWinControl::OnKeyDown) OnKeyDown, OnKeyUp;
    decltype(TWinControl::OnKeyPress) OnKeyPress;
    decltype(TControl::OnMouseDown) OnMouseDown, OnMouseUp;
    decltype(TControl::OnMouseMove) OnMouseMove;
    decltype(TControl::OnMouseWheel) OnMouseWheel;
    decltype(TControl::OnMouseWheelDown) OnMouseWheelDown, OnMouseWheelUp;
    decltype(TControl::OnStartDrag) OnStartDrag;
    decltype(TControl::OnDragOver) OnDragOver;
    decltype(TControl::OnDragDrop) OnDragDrop;
    decltype(TControl::OnEndDrag) OnEndDrag;

protected:
    friend class ChangingGridView;
    friend class GridSynchronizer;
    friend class TqvCustomGridViewInfo;
    friend class TqvGridControl;
    friend class TqvGridLevel;
    friend class TqvGridViewRepository;
    template <class View>
    friend View& CreateGridView(TComponent* owner);

    // Calls CreateOptions and then CreateHandlers.
    void Initialize() override;
    // Leaves focus, level and grid, and releases the site. Its other objects stay until its memory is freed.
    void BeforeDestruction() override;
    bool IsFreedLate() const override { return true; }
    void Loaded() override;
    void BeginUpdating() override;
    void EndUpdating() override;

    // --- creation. The constructors of these objects must not use one another.

    virtual void CreateOptions();
    virtual std::unique_ptr<TqvCustomGridBackgroundBitmaps> CreateBackgroundBitmaps();
    virtual std::unique_ptr<TqvCustomGridOptionsBehavior> CreateOptionsBehavior();
    virtual std::unique_ptr<TqvCustomGridOptionsData> CreateOptionsData();
    virtual std::unique_ptr<TqvCustomGridOptionsSelection> CreateOptionsSelection();
    virtual std::unique_ptr<TqvCustomGridOptionsView> CreateOptionsView();
    virtual std::unique_ptr<TqvCustomGridViewStyles> CreateStyles();

    virtual void CreateHandlers();
    virtual std::unique_ptr<TqvCustomGridController> CreateController() = 0;
    // Its owner must be the view.
    virtual std::unique_ptr<TqvCustomDataController> CreateDataController() = 0;
    virtual std::unique_ptr<TqvCustomGridPainter> CreatePainter() = 0;
    virtual std::unique_ptr<TqvCustomGridViewData> CreateViewData() = 0;
    virtual std::unique_ptr<TqvCustomGridViewInfo> CreateViewInfo() = 0;
    virtual std::unique_ptr<TqvCustomGridViewInfoCache> CreateViewInfoCache();
    virtual Owned<TqvGridSite> CreateSite();

    // --- the steps of Assign, in this order

    virtual void AssignDataController(const TqvCustomGridView& source);
    virtual void AssignViewProperties(const TqvCustomGridView& source);
    // Once more for the data controller, whose filter and summaries can find their items only now.
    virtual void AssignDataSettings(const TqvCustomGridView& source) { AssignDataController(source); }

    // --- events

    // The view, and each part of it that has events of its own. Their order is that of every view of this class.
    virtual std::vector<TPersistent*> PartsWithEvents();
    // Takes the handlers alone, also those of the parts and items.
    virtual void AssignEvents(TqvCustomGridView& source);

    // --- the steps of RestoreFrom

    // The values arrive between the first and one of the other two. What has to wait for all of them takes effect in
    // EndRestoring, and is dropped by CancelRestoring.
    virtual void BeginRestoring() {}
    virtual void EndRestoring() { AfterRestoring(); }
    virtual void CancelRestoring() {}
    virtual void AfterRestoring() {}
    // The two halves of CreateStoredChild.
    virtual TPersistent* CreateStoredObject(const QString& /*name*/, const QString& /*class_name*/) { return nullptr; }
    virtual void InitializeStoredObject(TPersistent& object, const QString& name);
    virtual void DoInitStoredObject(TPersistent& object) { CallHandler(OnInitStoredObject, *this, object); }

    // --- what happens to it

    // Carries out Repaint, Layout and Size. A descendant carries out the kinds that it posts itself.
    virtual void ExecuteChange(const TqvGridChange& change);
    // Called at the end of Changed.
    virtual void DoChanged(TqvViewChangeKind) {}
    // Hears all that the data controller reports.
    virtual void DataChanged(const TqvUpdateControlInfo& info);
    // Called when the view has been loaded.
    virtual void RefreshSizes() { PostSizeChange(); }
    // Called when the view has been loaded, assigned, or put on a level.
    virtual void UpdateControl() {}
    // Called when it becomes the grid's focused view, or ceases to be.
    virtual void FocusedChanged(bool focused);
    // Called when a level below its own is shown, hidden, added or removed, with the counts of the visible ones.
    virtual void DetailLevelsChanged(TqvGridLevel&, int /*old_count*/, int /*new_count*/) {}
    // Called when the records of one of its details have changed.
    virtual void DetailDataChanged(TqvCustomGridView& /*detail*/) {}
    virtual void SetLevel(TqvGridLevel* level);

    // --- what it is asked

    virtual bool AllowsTabStop() const;
    // Whether a window of the grid has the focus, or a popup of the view.
    virtual bool HasFocusedControl() const;
    // Whether the detail is what its record shows, and whether that is in view too.
    virtual bool IsDetailOpen(const TqvCustomGridView& /*detail*/) const { return false; }
    virtual bool IsDetailVisible(const TqvCustomGridView& /*detail*/) const { return false; }
    // Whether what it has measured depends on the size of its site.
    virtual bool ChangesSizeOnLayout() const { return false; }

private:
    // Whether it is shown once its masters have scrolled to it. A top view always is.
    bool IsOpen() const;
    void ExecuteSizeChange(TqvGridSizeScope scope);
    void ExecuteLayoutChange();
    void LeaveUpdate(void (TqvGridControl::*unlock)());

    // The site's memory once it is released. It is freed last, since other destructors may lead to it.
    std::unique_ptr<TComponent> released_site_;
    // In the order of creation: the data controller is freed after those who ask it.
    std::unique_ptr<TqvCustomGridBackgroundBitmaps> background_bitmaps_;
    std::unique_ptr<TqvCustomGridOptionsBehavior> options_behavior_;
    std::unique_ptr<TqvCustomGridOptionsData> options_data_;
    std::unique_ptr<TqvCustomGridOptionsSelection> options_selection_;
    std::unique_ptr<TqvCustomGridOptionsView> options_view_;
    std::unique_ptr<TqvCustomGridViewStyles> styles_;
    std::unique_ptr<TqvCustomDataController> data_controller_;
    std::unique_ptr<TqvCustomGridController> controller_;
    std::unique_ptr<TqvCustomGridPainter> painter_;
    std::unique_ptr<TqvCustomGridViewData> view_data_;
    std::unique_ptr<TqvCustomGridViewInfoCache> view_info_cache_;
    std::unique_ptr<TqvCustomGridViewInfo> view_info_;
    // Released with the view, and freed as late.
    TqvGridSite* site_ = nullptr;

    TqvGridControl* grid_ = nullptr;
    TqvGridLevel* level_ = nullptr;
    TqvGridViewRepository* repository_ = nullptr;
    std::unique_ptr<GridSynchronizer> synchronizer_;
    // Creates another view of the class that CreateGridView was given. That need not have a ClassInfo of its own.
    TqvCustomGridView* (*create_same_)() = nullptr;
    int update_count_ = 0;
    bool is_changing_ = false;  // by a ChangingGridView
    // Since the customization form was told last.
    bool have_records_changed_ = false;
    int restored_version_ = 0;
    // Until the layout that follows them.
    bool has_new_handlers_ = false;
    // The grid whose changes the present update has locked.
    WeakLink<TqvGridControl> locked_grid_;
};

// An update that begins without a layout. Updating has one made first that waits, since whoever is inside may ask where
// something stands, and is told how it was at the beginning. A setter that asks for no places takes this instead, so a
// thousand calls of it cost one layout.
class ChangingGridView {
public:
    explicit ChangingGridView(TqvCustomGridView& view) : changing_(view.is_changing_, true), update_(view) {}

private:
    const InScope<bool> changing_;
    const Updating<TqvCustomGridView> update_;
};

// A new view that belongs to no grid yet.
template <class View>
View& CreateGridView(TComponent* owner) {
    View& view = *Create<View>(owner);
    static_cast<TqvCustomGridView&>(view).create_same_ = []() -> TqvCustomGridView* { return Create<View>(nullptr); };
    return view;
}

}  // namespace kwv

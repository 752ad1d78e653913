// A grid shows its data through a tree of levels, each with one view. The root is the grid's own and has none. Of its
// children, the top levels, one is active. A level further down says what the details of its parent's records are like.
#pragma once

#include "platform/objects/component.h"

namespace kwv {

class TqvCustomDataRelation;
class TqvCustomGridRecord;
class TqvCustomGridView;
class TqvGridControl;
class TqvGridLevel;
class TqvGridLevelOptions;
class TqvGridLevelStyles;

// The master record is null while it has no row.
using TqvGridLevelGetGridViewEvent = Event<TqvGridLevel&, TqvCustomGridRecord* /*master*/, TqvCustomGridView*&>;

// Whether a level's caption is shown without the "&" of its accelerator.
inline bool StripLevelCaptionHotkeys = true;

class TqvGridLevel : public TComponent {
public:
    explicit TqvGridLevel(TComponent* owner = nullptr);
    ~TqvGridLevel() override;
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    // --- the tree

    // Each is null while the level stands in no tree.
    TqvGridControl* Control() const { return control_; }
    TqvGridLevel* Parent() const { return parent_; }
    bool IsRoot() const;
    bool IsTop() const { return parent_ && parent_->IsRoot(); }

    // Appends a new level, which the grid's owner owns. Release removes it, with all levels below it.
    TqvGridLevel& Add();
    // Appends a level, which leaves its former parent. EComponentError for the level itself or one above it.
    void AddItem(TqvGridLevel& level);
    void RemoveItem(TqvGridLevel& level);
    const std::vector<TqvGridLevel*>& Items() const { return items_; }
    int Count() const { return int(items_.size()); }
    // EListError for an index that doesn't exist.
    TqvGridLevel& Item(int index) const;
    std::vector<TqvGridLevel*> VisibleItems() const;
    int VisibleCount() const;
    bool HasVisibleItems() const { return VisibleCount() > 0; }
    // Null when there is none, or when the grid is being destroyed.
    TqvGridLevel* GetFirstVisibleItem() const;
    // Among the items of its parent, or −1. An index beyond them means the nearest.
    int Index() const;
    void SetIndex(int index);

    // --- what it shows

    TqvCustomGridView* GridView() const { return view_; }
    // The view leaves the level on which it stood, and joins this one's grid.
    void SetGridView(TqvCustomGridView* view);
    // May choose another pattern for the details of one record, or none. It fires when they are first needed.
    TqvGridLevelGetGridViewEvent OnGetGridView;
    // Makes the clone that shows the details of a record. Null when there are none.
    virtual Owned<TqvCustomGridView> CreateLinkObject(TqvCustomDataRelation& relation, int record);

    // Only a top level can be active. When it ceases to be, the first visible one is.
    bool Active() const;
    void SetActive(bool value);
    bool Visible() const { return is_visible_; }
    void SetVisible(bool value);
    bool IsVisibleWithParents() const;
    // The same, and its top level is the active one.
    bool IsDisplayed() const;

    QString Caption() const { return caption_; }
    void SetCaption(const QString& value);
    virtual QString GetDisplayCaption() const;
    int ImageIndex() const { return image_index_; }
    void SetImageIndex(int value);
    // Limits the details of the level's records, with their tabs; at a level that has none, its own view. 0 is no
    // limit.
    int MaxDetailHeight() const { return max_detail_height_; }
    void SetMaxDetailHeight(int value);
    // The height that a detail gets when it asks for this one.
    virtual int CheckHeight(int height) const;
    TqvGridLevelOptions& Options() const { return *options_; }
    TqvGridLevelStyles& Styles() const { return *styles_; }
    // Stored forms have this entry. It never fires.
    TNotifyEvent StylesEvents;

    void GetChildren(const std::function<void(TComponent&)>& report, const TComponent& root) const override;
    TComponent* GetParentComponent() const override;
    void SetName(const QString& name) override;
    void SetParentComponent(TComponent* value) override;
    void SetChildOrder(TComponent& child, int order) override;

protected:
    friend class TqvGridControl;
    friend class TqvGridLevelOptions;
    friend class TqvGridLevelStyles;

    void Initialize() override;
    virtual std::unique_ptr<TqvGridLevelOptions> CreateOptions();
    virtual std::unique_ptr<TqvGridLevelStyles> CreateStyles();
    void BeforeDestruction() override;
    bool IsFreedLate() const override { return true; }
    // Makes the level that Add appends.
    virtual TqvGridLevel* CreateLevel(TComponent* owner) const;
    // Tells the grid that the tree, or what the level shows, is another.
    virtual void Changed();
    // Called before another level becomes the active one, and before the level goes, is hidden or gets another view.
    // The view that is being typed in, here or in a detail, stores that. It may throw, and then nothing has changed.
    virtual void LeavingFocus();
    // Called after a child has been shown, hidden, added or removed.
    virtual void ChildVisibilityChanged(TqvGridLevel& child, int old_count);

private:
    void SetControl(TqvGridControl* control);
    void WithChangesLocked(const std::function<void()>& work) const;
    void AddDataRelation(TqvGridLevel& child);
    void RemoveDataRelation(TqvGridLevel& child);
    void UpdateDataRelation();
    void DetachView();
    void AttachView(TqvCustomGridView& view);

    TqvGridControl* control_ = nullptr;
    TqvGridLevel* parent_ = nullptr;
    std::vector<TqvGridLevel*> items_;
    TqvCustomGridView* view_ = nullptr;
    // Its entry among the relations of the data controller of its parent's view.
    WeakLink<TqvCustomDataRelation> relation_;

    std::unique_ptr<TqvGridLevelOptions> options_;
    std::unique_ptr<TqvGridLevelStyles> styles_;
    QString caption_;
    int image_index_ = -1;
    int max_detail_height_ = 0;
    bool is_visible_ = true;
};

}  // namespace kwv

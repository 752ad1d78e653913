// The tabs of a tab control: a list of captions with a TqvTab behind each, and the list of those that aren't hidden.
// They hold what the application sets and report each change to the control, which knows where a tab lies.
#pragma once

#include "library/pagecontrol/tab_types.h"
#include "platform/objects/string_list.h"
#include "platform/values/colors.h"

#include <memory>
#include <vector>

namespace kwv {

class TqvCustomTabControl;
class TqvTabs;
struct TabPlace;

class TqvTab : public TPersistent {
public:
    TqvTab(TqvTabs& owner, int index, QString caption);

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
    TPersistent* GetOwner() const override;
    TqvCustomTabControl& TabControl() const;

    QString Caption() const { return caption_; }
    void SetCaption(const QString& value);
    TColor Color() const { return color_; }
    void SetColor(TColor value);
    bool Enabled() const { return enabled_; }
    void SetEnabled(bool value);
    bool Highlighted() const { return highlighted_; }
    void SetHighlighted(bool value);
    // A new tab shows the image of its index. What is painted is the control's GetTabImageIndex.
    int ImageIndex() const { return image_index_; }
    void SetImageIndex(int value);
    // Only styles whose tabs are buttons let a tab be selected that isn't the current one.
    bool Selected() const { return selected_; }
    void SetSelected(bool value);
    bool Visible() const { return visible_; }
    void SetVisible(bool value);
    TPersistent* Object = nullptr;

    int Index() const { return index_; }                 // −1 once it is deleted
    int VisibleIndex() const { return visible_index_; }  // −1 while it is hidden

    // --- how it stands in the control
    bool IsEnabledInEffect() const;
    bool IsMain() const;
    bool IsHot() const;
    bool IsPressed() const;
    bool IsFocused() const;

    // --- where it lies, in the control's coordinates
    TabPlace Place() const;
    TRect GetNormalRect() const;
    // The normal rectangle as the painter changes it: most styles let the current tab stand out.
    TRect GetAdjustedRect() const;
    // What the rows let be seen of the adjusted rectangle. Empty for a tab that is hidden or scrolled out of the row.
    TRect GetShownRect() const;
    bool IsShown() const { return !GetShownRect().IsEmpty(); }
    // The side of the page on which it lies: with ScrollOpposite not always the control's TabPosition.
    TqvTabPosition GetEffectiveSide() const;

protected:
    void AssignTo(TPersistent& target) const override;

private:
    friend class TqvTabs;

    bool IsImageIndexStored() const { return image_index_ != index_; }
    bool IsOnNearSide() const;
    void Leave();
    template <class Value>
    void Change(Value& field, const Value& value, TabChange change);

    TqvTabs& owner_;
    int index_;
    int visible_index_ = -1;
    QString caption_;
    TColor color_ = clDefault;
    int image_index_;
    bool enabled_ = true;
    bool highlighted_ = false;
    bool selected_ = false;
    bool visible_ = true;
};

// Indexes that aren't there raise EqkException.
class TqvTabs : public TStrings {
public:
    explicit TqvTabs(TqvCustomTabControl& control) : control_(control) {}

    TPersistent* GetOwner() const override;
    TqvCustomTabControl& TabControl() const { return control_; }

    TqvTab& GetTab(int index) const;
    TqvTab& operator[](int index) const { return GetTab(index); }
    int VisibleTabCount() const { return int(visible_.size()); }
    TqvTab& GetVisibleTab(int visible_index) const;
    // The visible index of this tab or, when it is hidden, of the next visible one; after the last, of the last.
    int NearestVisibleIndex(int index) const;

    int Count() const override { return int(tabs_.size()); }
    QString Get(int index) const override;
    void Put(int index, const QString& caption) override;
    TPersistent* GetObject(int index) const override { return GetTab(index).Object; }
    void PutObject(int index, TPersistent* object) override { GetTab(index).Object = object; }
    // The control's TabIndex is a number and stays: these three can make another tab the current one, without an event.
    void Insert(int index, const QString& caption, TPersistent* object = nullptr) override;
    void Delete(int index) override;
    void Move(int from, int to) override;
    void Clear() override;
    void BeginUpdate() override { ++update_count_; }
    void EndUpdate() override;
    bool IsUpdating() const { return update_count_ > 0; }

    // Runs work that goes through the visible tabs and fires events on its way: measuring and painting. Whatever the
    // handlers do, the visible tabs and their numbers stay until it has ended.
    void Hold(const std::function<void()>& work);
    bool IsHeld() const { return hold_count_ > 0; }

private:
    friend class TqvTab;

    void CheckIndex(const char* operation, int index, int count) const;
    void ListChanged(int from);

    TqvCustomTabControl& control_;
    std::vector<std::shared_ptr<TqvTab>> tabs_;
    std::vector<std::shared_ptr<TqvTab>> visible_;
    int update_count_ = 0;
    int hold_count_ = 0;
    bool changed_while_held_ = false;
};

}  // namespace kwv

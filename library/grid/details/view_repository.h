// Keeps views that stand on no level. They are patterns, from which a level's OnGetGridView chooses for each record:
//
//     level.OnGetGridView = [&](TqvGridLevel&, TqvCustomGridRecord* master, TqvCustomGridView*& view) {
//         if (master && IsCompany(*master))
//             view = &repository.Item(0);
//     };
#pragma once

#include "library/grid/view/grid_view.h"

namespace kwv {

class TqvGridViewRepository : public TComponent {
public:
    using TComponent::TComponent;
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    // Its views end with it, and with no grid.
    const std::vector<TqvCustomGridView*>& Items() const { return views_; }
    int Count() const { return int(views_.size()); }
    // EListError for an index that doesn't exist.
    TqvCustomGridView& Item(int index) const;

    template <class View>
    View& CreateView() {
        View& view = CreateGridView<View>(Owner() ? Owner() : this);
        AddView(view);
        return view;
    }
    // The view leaves its level, its grid and its former repository.
    void AddView(TqvCustomGridView& view);
    void RemoveView(TqvCustomGridView& view);

    void GetChildren(const std::function<void(TComponent&)>& report, const TComponent& root) const override;

protected:
    void BeforeDestruction() override;
    bool IsFreedLate() const override { return true; }

private:
    std::vector<TqvCustomGridView*> views_;
};

}  // namespace kwv

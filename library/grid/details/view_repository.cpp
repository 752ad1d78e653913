#include "library/grid/details/view_repository.h"

#include "library/data/controller/data_controller.h"
#include "library/data/controller/details/data_details.h"
#include "library/grid/control/grid_control.h"
#include "platform/objects/class_info.h"

namespace kwv {

const ClassInfo& TqvGridViewRepository::Info() {
    static const ClassInfo info = Describe<TqvGridViewRepository>("TqvGridViewRepository", TComponent::Info());
    return info;
}

void TqvGridViewRepository::BeforeDestruction() {
    TComponent::BeforeDestruction();
    while (!views_.empty()) {
        TqvCustomGridView& last = *views_.back();
        Release(&last);
        RemoveView(last);  // one whose own Release has led here is still there
    }
}

TqvCustomGridView& TqvGridViewRepository::Item(int index) const {
    CheckListIndex(index, Count());
    return *views_[std::size_t(index)];
}

void TqvGridViewRepository::AddView(TqvCustomGridView& view) {
    if (view.repository_ == this || view.IsClone())
        return;
    if (view.repository_)
        view.repository_->RemoveView(view);
    view.SetControl(nullptr);
    if (IsReleased() || view.IsReleased())
        return;
    views_.push_back(&view);
    view.repository_ = this;
    view.DataController().Details().SetPatternRelation(nullptr, true);
}

void TqvGridViewRepository::RemoveView(TqvCustomGridView& view) {
    if (std::erase(views_, &view) == 0)
        return;
    view.repository_ = nullptr;
    if (view.Control() && !view.Level())
        view.Control()->DropChangesOf(view);
}

void TqvGridViewRepository::GetChildren(const std::function<void(TComponent&)>& report, const TComponent& root) const {
    TComponent::GetChildren(report, root);
    for (TqvCustomGridView* const view : views_)
        if (view->Owner() == &root)
            report(*view);
}

}  // namespace kwv

#include "library/grid/options/options_data.h"

#include "library/grid/editing/editing_controller.h"
#include "library/grid/table/custom_table_controller.h"
#include "library/grid/table/custom_table_view.h"
#include "platform/objects/class_info.h"

namespace kwv {

const ClassInfo& TqvCustomGridTableOptionsData::Info() {
    using T = TqvCustomGridTableOptionsData;
    static const ClassInfo info =
        Describe<T>("TqvCustomGridTableOptionsData", TqvCustomGridOptions::Info())
            .Property("Appending", &T::Appending, &T::SetAppending, false)
            .Property("CancelOnExit", &T::CancelOnExit, &T::SetCancelOnExit, true)
            .Property("Deleting", &T::Deleting, &T::SetDeleting, true)
            .Property("DeletingConfirmation", &T::DeletingConfirmation, &T::SetDeletingConfirmation, true)
            .Property("Editing", &T::Editing, &T::SetEditing, true)
            .Property("Inserting", &T::Inserting, &T::SetInserting, true);
    return info;
}

void TqvCustomGridTableOptionsData::SetEditing(bool value) {
    if (editing_ && !value)
        static_cast<TqvCustomGridTableView&>(GridView()).Controller().SetEditingItem(nullptr);
    Change(editing_, value, TqvViewChangeKind::Layout);
}

void TqvCustomGridTableOptionsData::Changed(TqvViewChangeKind kind) {
    static_cast<TqvCustomGridTableView&>(GridView()).RefreshNavigators();
    TqvCustomGridOptions::Changed(kind);
}

const ClassInfo& TqvGridTableOptionsData::Info() {
    static const ClassInfo info("TqvGridTableOptionsData", &TqvCustomGridTableOptionsData::Info());
    return info;
}

}  // namespace kwv

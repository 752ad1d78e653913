// The two dialogs in which a person edits a filter. Both are modal, and answer whether they were closed with OK. A
// filter that isn't Active stays so: for a table, `view.Filtering().ShowFilterDialog()` is the shorter way.
#pragma once

#include "platform/objects/persistent.h"
#include "platform/values/colors.h"

namespace kwv {

class ClassInfo;
class TComponent;
class TqvCustomEditProperties;
class TqvFilterCriteria;
class TqvLookAndFeel;
struct TFont;
struct TqvValueType;

// "Custom Filter": one or two conditions on one item, which on OK replace those that the item had. For properties
// without a filter helper nothing is shown, and the answer is false.
bool ExecuteFilterDialog(TqvFilterCriteria& criteria, TPersistent* item_link, const TqvCustomEditProperties& properties,
                         const QString& item_caption, const TqvValueType* value_type,
                         TqvLookAndFeel* look_and_feel = nullptr, const TFont* font = nullptr);

// Whether the filter is more than that dialog can show, so that the builder should be offered in its place.
bool IsCriteriaUnsupportedByFilterDialog(const TqvFilterCriteria& criteria);

// "Filter builder": the whole filter of a component that implements IqvFilterControl. The sender of on_apply_filter is
// the builder, that of on_show the dialog. Files are opened and saved in the initial folder.
bool ExecuteFilterControlDialog(TComponent* link_component, TqvLookAndFeel* look_and_feel = nullptr,
                                const TNotifyEvent& on_apply_filter = {}, const TNotifyEvent& on_show = {},
                                TColor color = clDefault, const QString& initial_dir = {}, const TFont* font = nullptr);

// The same with a builder of another class, which derives from TqvCustomFilterControl.
bool ExecuteFilterControlDialogOfClass(const ClassInfo& filter_control_class, TComponent* link_component,
                                       TqvLookAndFeel* look_and_feel = nullptr,
                                       const TNotifyEvent& on_apply_filter = {}, const TNotifyEvent& on_show = {},
                                       TColor color = clDefault, const QString& initial_dir = {},
                                       const TFont* font = nullptr);

}  // namespace kwv

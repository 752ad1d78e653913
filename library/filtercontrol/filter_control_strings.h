// The texts of the filter builder and the two filter dialogs, and their error. The operators' captions belong to the
// filters themselves (library/data/filter/filter_strings.h).
#pragma once

#include "library/base/errors.h"
#include "library/base/resource_strings.h"

namespace kwv {

inline constexpr ResourceString FilterControlStrings[] = {
    {"qvSFilterBoolOperatorAnd", "AND"},
    {"qvSFilterBoolOperatorOr", "OR"},
    {"qvSFilterBoolOperatorNotAnd", "NOT AND"},
    {"qvSFilterBoolOperatorNotOr", "NOT OR"},
    {"qvSFilterRootButtonCaption", "Filter"},
    {"qvSFilterAddCondition", "Add &Condition"},
    {"qvSFilterAddGroup", "Add &Group"},
    {"qvSFilterRemoveRow", "&Remove Row"},
    {"qvSFilterClearAll", "Clear &All"},
    {"qvSFilterFooterAddCondition", "press the button to add a new condition"},
    {"qvSFilterGroupCaption", "applies to the following conditions"},
    {"qvSFilterRootGroupCaption", "<root>"},
    {"qvSFilterControlNullString", "<empty>"},
    {"qvSFilterErrorBuilding", "Can't build filter from source"},
    {"qvSFilterDialogCaption", "Custom Filter"},
    {"qvSFilterDialogInvalidValue", "Invalid value"},
    {"qvSFilterDialogUse", "Use"},
    {"qvSFilterDialogSingleCharacter", "to represent any single character"},
    {"qvSFilterDialogCharactersSeries", "to represent any series of characters"},
    {"qvSFilterDialogOperationAnd", "AND"},
    {"qvSFilterDialogOperationOr", "OR"},
    {"qvSFilterDialogRows", "Show rows where:"},
    {"qvSFilterControlDialogCaption", "Filter builder"},
    {"qvSFilterControlDialogNewFile", "untitled.flt"},
    {"qvSFilterControlDialogOpenDialogCaption", "Open an existing filter"},
    {"qvSFilterControlDialogSaveDialogCaption", "Save the active filter to file"},
    {"qvSFilterControlDialogActionSaveCaption", "&Save As..."},
    {"qvSFilterControlDialogActionSaveHint", "Save As|Saves the active filter with a new name"},
    {"qvSFilterControlDialogActionOpenCaption", "&Open..."},
    {"qvSFilterControlDialogActionOpenHint", "Open|Opens an existing filter"},
    {"qvSFilterControlDialogActionApplyCaption", "&Apply"},
    {"qvSFilterControlDialogActionOkCaption", "OK"},
    {"qvSFilterControlDialogActionCancelCaption", "Cancel"},
    {"qvSFilterControlDialogFileExt", "flt"},
    {"qvSFilterControlDialogFileFilter", "Filters (*.flt)|*.flt"},
};
inline QString FilterControlString(StringOf<FilterControlStrings> name) { return GetLibraryResourceString(name); }

class EqvFilterControlError : public EqkException {
public:
    using EqkException::EqkException;
};

[[noreturn]] inline void RaiseFilterControlError(const QString& message) { throw EqvFilterControlError(message); }
[[noreturn]] inline void FailToBuildFilter() { RaiseFilterControlError(FilterControlString("qvSFilterErrorBuilding")); }

}  // namespace kwv

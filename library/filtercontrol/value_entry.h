// How the value of a condition is entered and checked, alike in the filter builder and in the custom filter dialog.
#pragma once

#include "library/editors/description/filter_helper.h"

namespace kwv {

class TqvFilterCriteria;
class TqvInplaceEditList;

// The helper that is registered for these properties, or else that of the text editor.
const TqvCustomFilterEditHelper& FilterHelperOf(const TqvCustomEditProperties& properties);

// An editor for the values of an item, prepared by its helper. With a list it is one of that list's in-place editors.
// Without one it is new and has no owner, so the caller releases it.
TqvCustomEdit& CreateFilterValueEdit(const TqvCustomFilterEditHelper& helper, const TqvCustomEditProperties& source,
                                     TqvInplaceEditList* list = nullptr);

// Lets a text editor take the filter's wildcards while the operator wants a pattern, even where the data refuses them.
void AdmitWildcards(TqvCustomEdit& edit, const TqvFilterCriteria& filter, TqvFilterControlOperator comparison);

// Turns what was entered into a value of the item's type, or raises EqvFilterControlError. An empty text is Null for
// all but texts. Null and patterns always pass, and so does everything for an item without a type.
void CheckFilterValue(Variant& value, TqvFilterControlOperator comparison, const TqvValueType* value_type,
                      const TqvCustomFilterEditHelper& helper);

// The editor's value, checked in that way, and its text. A number that the type has rounded gets the text of the
// result.
TqvFilterEditValue ReadFilterValue(TqvCustomEdit& edit, const TqvCustomEditProperties& source,
                                   TqvFilterControlOperator comparison, const TqvValueType* value_type,
                                   const TqvCustomFilterEditHelper& helper);

}  // namespace kwv

// How the value of a condition is entered and checked, alike in the filter builder and in the custom filter dialog.
#pragma once

#include "library/editors/description/filter_helper.h"

namespace kwv {

class IqvFilterControl;
class TqvFilterCriteria;

// The helper that is registered for these properties, or else that of the text editor.
const TqvCustomFilterEditHelper& FilterHelperOf(const TqvCustomEditProperties& properties);

// The class of the editor that the helper names for an item's values. Null: the item's own serves.
TqvCustomEditClass NamedValueEditClass(const TqvCustomFilterEditHelper& helper, const TqvCustomEditProperties& source);

// That class, or else the item's own. Whoever makes the editor has the helper prepare it.
TqvCustomEditClass FilterValueEditClass(const TqvCustomFilterEditHelper& helper, const TqvCustomEditProperties& source);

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

// For a filter that was stored, perhaps by a version of the program whose items held something else. Raises
// EqvFilterControlError when a condition compares an item with what its values can't be compared with.
void RequireFittingValues(const TqvFilterCriteria& filter, const IqvFilterControl& items);

// For a filter that was stored, perhaps in another country: its dates and fractions get the texts that they have here.
// Otherwise it would say 5/6 where the table says 06/05, and people would take it for another day.
void WriteValuesAsHere(TqvFilterCriteria& filter, const IqvFilterControl& items);

}  // namespace kwv

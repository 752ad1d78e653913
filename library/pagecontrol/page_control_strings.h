// The texts of the tab and page controls, and the form of their errors.
#pragma once

#include "library/base/errors.h"
#include "library/base/fill_in.h"
#include "library/base/resource_strings.h"

namespace kwv {

inline constexpr ResourceString PageControlStrings[] = {
    {"sqvPCImageListIndexError", "Index (%d) must be between 0 and %d"},
    {"sqvPCNoBaseImages", "BaseImages is not assigned"},
    {"sqvPCNoRegisteredStyles", "There are no styles registered"},
    {"sqvPCPageIndexError", "%d is an invalid PageIndex value.  PageIndex must be between 0 and %d"},
    {"sqvPCPainterClassError", "PCPainterClass is nil"},
    {"sqvPCStandardStyleError", "%s is an unsupported standard style"},
    {"sqvPCStyleNameError", "%s is an unregistered style name"},
    {"sqvPCTabCountEqualsZero", "Tabs.Count = 0"},
    {"sqvPCTabIndexError", "Tab's index (%d) out of bounds"},
    {"sqvPCTabVisibleIndexOutsOfBounds", "TabVisibleIndex (%d) must be between 0 and %d"},
    {"sqvPCVisibleTabListEmpty", "There are no visible tabs"},
    {"sqvPCAllowRotateError", "%s style does not support rotation of tabs"},
};
inline QString PageControlString(StringOf<PageControlStrings> name) { return GetLibraryResourceString(name); }

// An error that says where it arose: "TqvTabs.Delete: …".
inline EqkException PageControlError(const char* class_name, const char* operation, const QString& text) {
    return EqkException(QStringLiteral("%1.%2: %3").arg(QLatin1String(class_name), QLatin1String(operation), text));
}

}  // namespace kwv

// The texts of the data layer's errors.
#pragma once

#include "library/base/resource_strings.h"

namespace kwv {

inline constexpr ResourceString DataStrings[] = {
    {"qvSDataReadError", "Stream read error"},
    {"qvSDataWriteError", "Stream write error"},
    {"qvSDataItemExistError", "Item already exists"},
    {"qvSDataRecordIndexError", "RecordIndex out of range"},
    {"qvSDataItemIndexError", "ItemIndex out of range"},
    {"qvSDataProviderModeError", "This operation is not supported in provider mode"},
    {"qvSDataInvalidStreamFormat", "Invalid stream format"},
    {"qvSDataRowIndexError", "RowIndex out of range"},
    {"qvSDataCustomDataSourceInvalidCompare", "GetInfoForCompare not implemented"},
    {"qvSDBDetailFilterControllerNotFound", "DetailFilterController not found"},
    {"qvSDBNotInGridMode", "DataController not in GridMode"},
    {"qvSDBKeyFieldNotFound", "Key Field not found"},
};
inline QString DataString(StringOf<DataStrings> name) { return GetLibraryResourceString(name); }

}  // namespace kwv

// What nearly every source of the grid needs, compiled once.
#pragma once

#include "cmake/precompiled/controls.h"
#include "library/editors/control/custom_edit.h"
#include "library/grid/columns/column.h"
#include "library/grid/control/grid_control.h"
#include "library/grid/control/grid_level.h"
#include "library/grid/data/rows.h"
#include "library/grid/data/view_data.h"
#include "library/grid/layout/table_view_info.h"
#include "library/grid/options/options_behavior.h"
#include "library/grid/options/options_view.h"
#include "library/grid/rows/data_row_view_info.h"
#include "library/grid/rows/rows_view_info.h"
#include "library/grid/table/table_controller.h"
#include "library/grid/table/table_view.h"
#include "library/grid/view/site.h"

#include "library/grid/view/view_handler.h"

#include "library/data/controller/data_controller.h"
#include "library/grid/view/grid_view.h"

namespace kwv {

TqvGridControl* TqvGridViewHandler::Control() const { return view_.Control(); }
TqvCustomGridController& TqvGridViewHandler::Controller() const { return view_.Controller(); }
TqvCustomDataController& TqvGridViewHandler::DataController() const { return view_.DataController(); }
TqvCustomGridPainter& TqvGridViewHandler::Painter() const { return view_.Painter(); }
TqvGridSite& TqvGridViewHandler::Site() const { return view_.Site(); }
TqvCustomGridViewData& TqvGridViewHandler::ViewData() const { return view_.ViewData(); }
TqvCustomGridViewInfo& TqvGridViewHandler::ViewInfo() const { return view_.ViewInfo(); }
const TqvCustomLookAndFeelPainter& TqvGridViewHandler::LookAndFeelPainter() const { return view_.LookAndFeelPainter(); }

bool TqvCustomGridViewData::IsEmpty() const { return DataController().RowCount() == 0; }

}  // namespace kwv

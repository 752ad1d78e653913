#include "library/grid/view/hit_test.h"

#include "library/grid/view/grid_cursors.h"
#include "library/grid/view/grid_view.h"

#include <algorithm>

namespace kwv {

namespace {

using enum TqvGridHitCode;
using Drag = TqvGridDragKind;

struct HitKind {
    TqvGridHitCode Code = None;
    // The code of which this one is a special case.
    TqvGridHitCode General = None;
    bool FocusesRecord = false;
    TCursor Cursor = crDefault;
    TqvGridDragKind Begins = Drag::None;
};

// A code that isn't here stands for itself, and has neither a cursor nor a drag.
// clang-format off
constexpr HitKind HitKinds[] = {
    {DesignSelector,             None,       false, crHand},
    {Record,                     None,       true},
    {Cell,                       Record,     true},
    {ExpandButton,               Record,     false},
    {ColumnHeader,               None,       false, crDefault,          Drag::ColumnMoving},
    {ColumnHeaderHorzSizingEdge, None,       false, GridHorzSizeCursor, Drag::ColumnSizing},
    {GroupFooter,                Footer},
    {GroupFooterCell,            FooterCell},
    {RowIndicator,               Record,     true},
    {RowSizingEdge,              Record,     true,  GridVertSizeCursor, Drag::RowSizing},
    {IndicatorHeader,            Indicator},
    {RowLevelIndent,             Record,     false},
    {GroupSummary,               Record,     true},
    {Preview,                    Cell,       true},
};
// clang-format on

HitKind KindOf(TqvGridHitCode code) {
    const auto found = std::ranges::find(HitKinds, code, &HitKind::Code);
    return found != std::end(HitKinds) ? *found : HitKind{code};
}

}  // namespace

bool TqvGridHitTest::Is(TqvGridHitCode code) const {
    for (TqvGridHitCode own = Code; own != TqvGridHitCode::None; own = KindOf(own).General)
        if (own == code)
            return true;
    return Code == code;
}

TqvCustomGridRecord* TqvGridHitTest::Record() const {
    const bool has_one = GridView && RecordKind != TqvGridRecordKind::None;
    return has_one ? GridView->ViewData().GetRecordByKind(RecordKind, RowIndex) : nullptr;
}

int TqvGridHitTest::Cursor() const {
    return Code == TqvGridHitCode::RowIndicator && MultiSelect ? GridSelectRowCursor : KindOf(Code).Cursor;
}

TqvGridDragKind TqvGridHitTest::DragKind() const { return KindOf(Code).Begins; }

bool TqvGridHitTest::CanFocusRecordOnClick() const { return KindOf(Code).FocusesRecord; }

}  // namespace kwv

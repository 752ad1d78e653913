// The sample, for tests that rearrange its columns. It writes down the events that tell of that.
#pragma once

#include "library/grid/drags/column_moving.h"
#include "library/grid/options/options_customize.h"
#include "platform/base/clock.h"
#include "platform/windows/desk.h"
#include "tests/library/grid/sample_grid.h"

namespace kwv {

class DraggingGrid : public SampleGrid {
protected:
    // Heights in the view while nothing is grouped.
    static constexpr int InBox = 12, InHeader = 40, InRows = 200;

    DraggingGrid() {
        Clock::Hold(QDateTime::currentDateTime());
        Listen();
    }
    ~DraggingGrid() override { Clock::Release(); }

    void BeginAnew() {
        Release(grid);
        MakeSample();
        Listen();
        log.clear();
    }

    // Presses at the first point of the view, and moves to the second with the button held.
    void Carry(TPoint from, TPoint to) {
        hand.Move(Site(), from.X, from.Y);
        hand.Press();
        MoveTo(to);
    }
    void MoveTo(TPoint to) { hand.Move(Site(), to.X, to.Y); }
    void Drag(TPoint from, TPoint to) {
        Carry(from, to);
        hand.Release();
    }

    // The visible columns, and behind a bar the grouped ones: "Name Qty | City".
    std::string Columns() const {
        QStringList captions;
        for (const TqvCustomGridTableItem* const item : view->VisibleItems())
            captions << item->Caption();
        for (int level = 0; level < view->GroupedColumnCount(); ++level)
            captions << (level == 0 ? u"| "_s : QString()) + view->GroupedColumn(level).Caption();
        return captions.join(u' ').toStdString();
    }

    const TqvCustomGridMovingObject& Moving() const {
        return dynamic_cast<TqvCustomGridMovingObject&>(*Controller().GetDragAndDropObject());
    }
    TRect InView(const TControl& window) const {
        const TPoint origin = Site().ClientToScreen({0, 0});
        return window.BoundsRect().MovedBy(-origin);
    }
    // The drag image and the arrows.
    static int FloatingWindows() {
        return int(std::ranges::count_if(Desk::Get().Forms(), [](const TCustomForm* window) {
            return dynamic_cast<const TqvDragImage*>(window) && window->Visible();
        }));
    }
    TqvGridTableOptionsCustomize& Customize() const { return view->OptionsCustomize(); }

private:
    void Listen() {
        const auto write = [this](const char* what) {
            return [this, what](TqvGridTableView&, TqvGridColumn& column) {
                log.push_back(what + column.Caption().toStdString());
            };
        };
        view->OnColumnPosChanged = write("moved ");
        view->OnColumnSizeChanged = write("sized ");
    }
};

}  // namespace kwv

// A form with a table view of 400 × 300 on it, in the flat look and the box font, with rows of 20 and the focus in the
// first:
//
//     y   0..32    the group-by box
//     y  32..48    Name (100)   City (100)   Qty (64)
//     y  48..68    Li           Wuhan         5
//                  An           Xian         30
//                  Bo           Wuhan        20
//                  Cy           Xian          1
//                  Di           Yulin         7
#pragma once

#include "library/base/start_up.h"
#include "library/data/start_up.h"
#include "library/editors/set/start_up.h"
#include "library/editors/start_up.h"
#include "library/filtercontrol/start_up.h"
#include "library/foundation/start_up.h"
#include "library/grid/columns/column.h"
#include "library/grid/control/grid_control.h"
#include "library/grid/data/item_data_binding.h"
#include "library/grid/data/view_data.h"
#include "library/grid/options/options_view.h"
#include "library/grid/start_up.h"
#include "library/grid/table/table_controller.h"
#include "library/grid/table/table_view.h"
#include "library/grid/view/site.h"
#include "library/pagecontrol/start_up.h"
#include "platform/objects/released.h"
#include "tests/platform/windows/witness.h"
#include "tests/support/picture.h"

namespace kwv {

// The library runs from before the form is made until after its memory has been freed.
struct RunningGridLibrary {
    ~RunningGridLibrary() { FreeReleased(); }
    const StartUp started{{LibraryBaseStartUp(), LibraryFoundationStartUp(), LibraryDataStartUp(),
                           LibraryEditorsStartUp(), LibraryEditorSetStartUp(), LibraryFilterControlStartUp(),
                           LibraryPageControlStartUp(), LibraryGridStartUp()}};
};

class SampleGrid : private RunningGridLibrary, public WindowTest {
protected:
    SampleGrid() {
        form->SetBounds(60, 80, 440, 360);
        form->SetFont(BoxFont());
        MakeSample();
    }

    // Makes a new grid on the form. The one before stays, unless it has been released.
    template <class View = TqvGridTableView>
    void MakeSample() {
        grid = Create<TqvGridControl>(form.get());
        grid->LookAndFeel().SetKind(TqvLookAndFeelKind::Flat);
        grid->LookAndFeel().SetNativeStyle(false);
        grid->SetHasBorder(false);
        grid->SetBounds(0, 0, 400, 300);
        grid->SetParent(form.get());
        view = &grid->CreateView<View>();
        grid->Levels().Add().SetGridView(view);
        view->OptionsView().SetDataRowHeight(20);
        name = &AddColumn("Name");
        city = &AddColumn("City");
        qty = &AddColumn("Qty", 64, TqvIntegerValueType);
        AddRecord("Li", "Wuhan", 5);
        AddRecord("An", "Xian", 30);
        AddRecord("Bo", "Wuhan", 20);
        AddRecord("Cy", "Xian", 1);
        AddRecord("Di", "Yulin", 7);
        Controller().SetFocusedRowIndex(0);
        Show();
        Site().SetFocus();
        Settle();
    }

    TqvGridColumn& AddColumn(const QString& caption, int width = 100, const TqvValueType& type = TqvStringValueType) {
        TqvGridColumn& column = view->CreateColumn();
        column.SetCaption(caption);
        column.SetWidth(width);
        column.DataBinding().SetValueTypeClass(&type);
        return column;
    }

    void AddRecord(const QString& its_name, const QString& its_city, int its_qty) {
        const Updating update(*view);
        const int record = Data().AppendNewRecord();
        Data().SetValue(record, name->Index(), Variant::Text(its_name));
        Data().SetValue(record, city->Index(), Variant::Text(its_city));
        Data().SetValue(record, qty->Index(), its_qty);
    }

    // Appends records until there are so many: record 12 is "N12", "C5", 12. There are seven such cities.
    void FillTo(int count) {
        const Updating update(*view);
        for (int record = Data().RecordCount(); record < count; ++record)
            AddRecord(u"N%1"_s.arg(record), u"C%1"_s.arg(record % 7), record);
    }

    TqvGridDataController& Data() const { return view->DataController(); }
    TqvGridTableController& Controller() const { return view->Controller(); }
    TqvGridSite& Site() const { return view->Site(); }

    // Points lie in the view.
    void Click(int x, int y, ShiftState keys = {}) {
        hand.Keys = keys;
        hand.Click(Site(), x, y);
        hand.Keys = {};
    }
    TqvGridHitTest HitAt(int x, int y) const { return view->GetHitTest({x, y}); }
    TColor ColorAt(int x, int y) const { return Site().PixelAt(x, y); }

    // The names from the first row to the last, with the value of each group in brackets: "[Wuhan] Li Bo [Xian]".
    std::string Rows() const {
        QStringList texts;
        for (int row = 0; row < view->ViewData().RecordCount(); ++row) {
            const TqvCustomGridRecord& record = view->ViewData().GetRecord(row);
            texts << (record.IsData() ? u"%1"_s : u"[%1]"_s).arg(record.DisplayText(name->Index()));
        }
        return texts.join(u' ').toStdString();
    }

    TqvGridControl* grid = nullptr;
    TqvGridTableView* view = nullptr;
    TqvGridColumn *name = nullptr, *city = nullptr, *qty = nullptr;
};

}  // namespace kwv

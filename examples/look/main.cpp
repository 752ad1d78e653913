// A look of one's own: a painter that stands on one of the five, and is registered under a name.
#include "examples/sample_table.h"
#include "examples/show.h"
#include "library/foundation/look/extended_style_painters.h"
#include "library/foundation/look/ultra_flat_painter.h"
#include "library/grid/table/table_controller.h"
#include "library/start_up.h"

#include <QApplication>

using namespace kwv;

struct HarbourPainter : TqvUltraFlatLookAndFeelPainter {
    TColor Color(PainterColor which) const override {
        switch (which) {
            case PainterColor::Header: return Rgb(22, 78, 99);
            case PainterColor::HeaderText: return clWhite;
            case PainterColor::GroupByBox: return Rgb(207, 233, 240);
            case PainterColor::GroupByBoxText: return Rgb(22, 78, 99);
            case PainterColor::ContentOdd: return Rgb(240, 249, 251);
            case PainterColor::Selection:
            case PainterColor::Inactive: return Rgb(255, 221, 153);
            case PainterColor::SelectionText: return clBlack;
            default: return TqvUltraFlatLookAndFeelPainter::Color(which);
        }
    }
    void DrawHeaderFrame(TCanvas&, const TRect&, SideSet, SideSet) const override {}
    int HeaderBorderWidth() const override { return 0; }
};

int main(int argc, char** argv) {
    QApplication application(argc, argv);
    const StartUp library = StartLibrary();

    static const HarbourPainter harbour;
    ExtendedStylePainterList().Register("Harbour", harbour);
    RootLookAndFeel()->SetNativeStyle(false);
    RootLookAndFeel()->SetSkinName("Harbour");

    const auto form = MakeOwned<TForm>();
    form->SetCaption("Harbour");
    form->SetClientSize(380, 130);
    AddSampleTable(*form).Controller().SetFocusedRowIndex(2);
    return Show(*form);
}

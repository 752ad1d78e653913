// The library's texts in another language. No code is needed for that: start it with LANG=zh_CN.UTF-8, and the catalog
// locale/zh_CN/LC_MESSAGES/default.mo beside the program translates them. The program's own texts can go the same way.
#include "examples/sample_table.h"
#include "examples/show.h"
#include "i18n/translator.h"
#include "library/start_up.h"

#include <QApplication>

using namespace kwv;

int main(int argc, char** argv) {
    QApplication application(argc, argv);
    const StartUp library = StartLibrary();
    const auto form = MakeOwned<TForm>();
    form->SetCaption(TranslateText("Instruments"));
    form->SetClientSize(380, 150);

    TqvGridTableView& view = AddSampleTable(*form);
    view.Column(0).SetCaption(TranslateText("Instrument"));
    view.Column(1).SetCaption(TranslateText("Rating"));
    std::puts(qPrintable(form->Caption()));
    return Show(*form);
}

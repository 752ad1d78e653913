#include "benchmarks/editors/combo_box.h"

#include "benchmarks/support/figures.h"
#include "benchmarks/support/text_cells.h"
#include "library/editors/dropdown/combo_box.h"
#include "library/editors/dropdown/edit_popup_window.h"
#include "library/editors/text/lookup_data.h"
#include "library/editors/text/lookup_list.h"

#include <QAbstractItemView>
#include <QApplication>
#include <QComboBox>

namespace kwv {

namespace {

constexpr int ItemCount = 100'000;

QStringList Items() {
    QStringList items;
    for (int index = 0; index < ItemCount; ++index)
        items.append(u"Item %1"_s.arg(index * 7919 % ItemCount));
    return items;
}

void FillAndOpen(TqvComboBox& combo, const QStringList& items) {
    {
        const Updating update(combo.Properties());
        for (const QString& item : items)
            combo.Properties().Items().Add(item);
    }
    combo.SetDroppedDown(true);
    QApplication::processEvents();
    Check(combo.DroppedDown() && combo.LookupData()->GetListControl()->Count() == ItemCount, "our list isn't open");
    Check(!combo.PopupWindow().Picture().isNull(), "our list isn't painted");
    combo.SetDroppedDown(false);
}

void FillAndOpen(QComboBox& combo, const QStringList& items) {
    combo.addItems(items);
    combo.showPopup();
    QApplication::processEvents();
    Check(combo.view()->isVisible() && combo.count() == ItemCount, "Qt's list isn't open");
    Check(!combo.view()->window()->grab().isNull(), "Qt's list isn't painted");
    combo.hidePopup();
}

}  // namespace

void MeasureComboBox() {
    const auto form = MakeOwned<TForm>();
    auto* const ours = Create<TqvComboBox>(form.get());
    ours->SetParent(form.get());
    ours->Style().SetFont(TextCellFont());
    form->SetClientSize(ours->Width(), ours->Height());
    form->Show();

    QComboBox theirs;
    theirs.setEditable(true);
    theirs.setFont(TextCellFontOfQt());
    theirs.show();
    while (!theirs.isActiveWindow() || ours->Focused())
        QApplication::processEvents();

    const QStringList items = Items();
    const auto open_ours = [&] {
        ours->Properties().Items().Clear();
        FillAndOpen(*ours, items);
    };
    const auto open_theirs = [&] {
        theirs.clear();
        FillAndOpen(theirs, items);
    };
    Figure("100,000 items filled, opened and painted, to QComboBox", Ratio(open_ours, open_theirs), AtMost(0.3));

    QString beginning = u"Item x"_s, tail;
    const auto search_ours = [&] {
        Check(!ours->LookupData()->LocateText(beginning, tail, LookupStart::FirstItem), "we found an item");
    };
    const auto search_theirs = [&] { Check(theirs.findText(beginning, Qt::MatchStartsWith) < 0, "Qt found an item"); };
    Figure("  searched for a beginning that none has, to findText", Ratio(search_ours, search_theirs, 21), AtMost(1.0));
}

}  // namespace kwv

#include "library/pagecontrol/go_dialog.h"

#include "library/pagecontrol/painters/tab_painter.h"
#include "library/pagecontrol/tab_control.h"
#include "platform/drawing/image_list.h"
#include "platform/drawing/text.h"
#include "platform/values/formats.h"

namespace kwv {

TqvPCGoDialog::TqvPCGoDialog(TComponent* owner, TqvCustomTabControl& control) : TPopupMenu(owner), control_(control) {
    Transient = true;
}

void TqvPCGoDialog::Execute(GoDialogOrder order) {
    FillItems(order);
    if (control_.IsReleased())
        return;
    const TRect button = control_.TabPainter().GetGoDialogButtonBounds();
    const TPoint corner = control_.ClientToScreen({button.Left, button.Bottom});
    Popup(corner.X, corner.Y);
}

void TqvPCGoDialog::FillItems(GoDialogOrder order) {
    struct Entry {
        WeakLink<TqvTab> Tab;  // OnGetImageIndex may delete it
        QString Text;
    };
    std::vector<Entry> entries;
    for (int index = 0; index < control_.VisibleTabCount(); ++index)
        if (TqvTab& tab = control_.VisibleTab(index); tab.IsEnabledInEffect())
            entries.push_back({tab, ParseAccelerator(control_.TabText(tab)).Text});
    if (order == GoDialogOrder::Sorted)
        std::ranges::stable_sort(entries,
                                 [](const Entry& a, const Entry& b) { return CompareTexts(a.Text, b.Text, true) < 0; });

    Images = control_.Images();
    Items().Clear();
    for (const Entry& entry : entries) {
        const WeakLink<TqvTab> tab = entry.Tab;
        const int image_index = tab ? control_.GetTabImageIndex(tab->Index()) : -1;
        if (!tab || control_.IsReleased())
            continue;
        TMenuItem& item = *Items().Add(control_.TabText(*tab), [this, tab](TPersistent&) {
            if (tab)
                OnTabClick(tab->Index());
        });
        item.SetTag(tab->Index());
        item.ImageIndex = image_index;
        item.Checked = item.Default = tab->Index() == control_.TabIndex();
    }
}

}  // namespace kwv

// The sample table, and how a person works its filter popups and its filter box.
#pragma once

#include "library/grid/filter/filter_box_view_info.h"
#include "library/grid/filter/filter_button_view_info.h"
#include "library/grid/filter/filter_popup.h"
#include "library/grid/filter/filtering_options.h"
#include "library/grid/layout/header_view_info.h"
#include "library/grid/layout/table_view_info.h"
#include "tests/library/grid/sample_grid.h"

namespace kwv {

class FilteredGrid : public SampleGrid {
protected:
    TqvDataFilterCriteria& Filter() const { return Data().Filter(); }
    std::string Caption() const { return Filter().GetFilterCaption().toStdString(); }
    TqvGridFilterPopup& Popup() const { return Controller().GetFilterPopup(); }
    TqvGridFilterMRUItemsPopup& RecentPopup() const { return Controller().GetFilterMRUItemsPopup(); }
    TqvGridFilterViewInfo& Box() const { return view->ViewInfo().FilterViewInfo(); }
    TqvGridColumnHeaderViewInfo& HeaderOf(const TqvGridColumn& column) const {
        return *view->ViewInfo().HeaderViewInfo().FindItem(column);
    }

    void ClickOn(const TControl& control, const TRect& rect) {
        hand.Click(control, (rect.Left + rect.Right) / 2, (rect.Top + rect.Bottom) / 2);
    }
    void ClickFilterButton(const TqvGridColumnHeaderViewInfo& header) {
        const TRect bounds = header.Bounds();
        hand.Move(Site(), bounds.Left + 8, bounds.Top + 8);
        Click(bounds.Right - 10, bounds.Top + 8);
    }
    void Open(const TqvGridColumn& column) { ClickFilterButton(HeaderOf(column)); }
    void ClickInBox(TqvGridFilterButtonKind kind) {
        const TqvGridFilterButtonViewInfo* const button = Box().FindButton(kind);
        ASSERT_TRUE(button);
        ClickOn(Site(), button->Bounds());
    }

    void Choose(TqvGridPopupListBox& list, const QString& text) {
        ASSERT_TRUE(list.Popup().IsOpen());
        const int index = list.InnerListBox().FindItem(text);
        ASSERT_GE(index, 0) << Entries(list);
        list.SetTopIndex(index);
        ClickOn(list, list.ItemRect(index));
    }
    void Choose(const QString& text) { Choose(Popup().ListBox(), text); }

    // "(All)|(Custom...)|+Wuhan|Xian", where + is a tick. A separator has no text.
    static std::string Entries(const TqvGridPopupListBox& list) {
        QStringList texts;
        for (int index = 0; index < list.Count(); ++index)
            texts << (list.IsChecked(index) ? u"+"_s : QString()) + list.InnerListBox().ItemText(index);
        return texts.join(u'|').toStdString();
    }
    std::string Entries() const { return Entries(Popup().ListBox()); }
};

}  // namespace kwv

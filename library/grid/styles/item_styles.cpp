#include "library/grid/styles/item_styles.h"

#include "library/grid/columns/column.h"
#include "library/grid/data/rows.h"
#include "library/grid/styles/grid_style_subject.h"
#include "library/grid/styles/table_view_styles.h"
#include "library/grid/table/table_view.h"
#include "platform/objects/class_info.h"

namespace kwv {

TqvCustomGridTableItemStyles::TqvCustomGridTableItemStyles(TqvCustomGridTableItem& item)
    : TqvCustomGridStyles(&item), item_(item) {}

const ClassInfo& TqvCustomGridTableItemStyles::Info() {
    using T = TqvCustomGridTableItemStyles;
    static const ClassInfo info = Describe<T>("TqvCustomGridTableItemStyles", TqvCustomGridStyles::Info())
                                      .Reference("Content", &T::Content, &T::SetContent)
                                      .Event("OnGetContentStyle", &T::OnGetContentStyle);
    return info;
}

void TqvCustomGridTableItemStyles::Assign(const TPersistent& source) {
    TqvCustomGridStyles::Assign(source);
    if (const auto* const other = dynamic_cast<const TqvCustomGridTableItemStyles*>(&source)) {
        CopyHandlers(source, *this);
        SetContent(other->Content());
    }
}

TqvCustomGridView* TqvCustomGridTableItemStyles::GridView() const { return item_.GridView(); }

TqvViewParams TqvCustomGridTableItemStyles::GetContentParams(TqvCustomGridRecord* record) const {
    TqvStyle* style = nullptr;
    if (record && item_.GridView())
        AskForStyle(OnGetContentStyle, *item_.GridView(), record, &item_, style);
    const GridStyleSubject cell(record);
    return ResolveAttributes(isContent, &cell, style);
}

TqvStyleAttributes TqvCustomGridTableItemStyles::GetDefaultAttributes(int index, const TqvStyleSubject* subject) const {
    if (index != isContent || !item_.GridView())
        return TqvCustomGridStyles::GetDefaultAttributes(index, subject);
    return item_.GridView()->Styles().GetDefaultItemContentParams(GridStyleSubject::Of(subject).Record, &item_);
}

// --- Of a column

TqvGridColumnStyles::TqvGridColumnStyles(TqvGridColumn& column) : TqvCustomGridTableItemStyles(column) {}

const ClassInfo& TqvGridColumnStyles::Info() {
    using T = TqvGridColumnStyles;
    static const ClassInfo info = Describe<T>("TqvGridColumnStyles", TqvCustomGridTableItemStyles::Info())
                                      .Reference("Footer", &T::Footer, &T::SetFooter)
                                      .Reference("GroupSummary", &T::GroupSummary, &T::SetGroupSummary)
                                      .Reference("Header", &T::Header, &T::SetHeader)
                                      .Event("OnGetFooterStyle", &T::OnGetFooterStyle)
                                      .Event("OnGetFooterStyleEx", &T::OnGetFooterStyleEx)
                                      .Event("OnGetFooterSummaryStyle", &T::OnGetFooterSummaryStyle)
                                      .Event("OnGetGroupSummaryStyle", &T::OnGetGroupSummaryStyle)
                                      .Event("OnGetHeaderStyle", &T::OnGetHeaderStyle);
    return info;
}

void TqvGridColumnStyles::Assign(const TPersistent& source) {
    TqvCustomGridTableItemStyles::Assign(source);
    if (const auto* const other = dynamic_cast<const TqvGridColumnStyles*>(&source)) {
        for (const int index : {isFooter, isGroupSummary, isHeader})
            SetStyle(index, other->GetStyle(index));
    }
}

TqvGridColumn& TqvGridColumnStyles::Column() const { return static_cast<TqvGridColumn&>(Item()); }

TqvViewParams TqvGridColumnStyles::GetFooterParams(TqvCustomGridRow* row, int group_level,
                                                   TqvDataSummaryItem* summary) const {
    const GridStyleSubject cell(row, &Column(), summary, group_level);
    TqvGridTableView* const view = Column().GridView();
    return ResolveAttributes(isFooter, &cell, view ? AskForFooterStyle(*this, *view, cell) : nullptr);
}

TqvViewParams TqvGridColumnStyles::GetGroupSummaryParams(TqvGridGroupRow* row, TqvDataSummaryItem* summary) const {
    const GridStyleSubject cell(row, &Column(), summary);
    TqvStyle* style = nullptr;
    if (row && Column().GridView())
        AskForStyle(OnGetGroupSummaryStyle, *Column().GridView(), *row, &Column(), summary, style);
    return ResolveAttributes(isGroupSummary, &cell, style);
}

TqvViewParams TqvGridColumnStyles::GetHeaderParams() const {
    TqvStyle* style = nullptr;
    if (Column().GridView())
        AskForStyle(OnGetHeaderStyle, *Column().GridView(), &Column(), style);
    return ResolveAttributes(isHeader, nullptr, style);
}

TqvStyleAttributes TqvGridColumnStyles::GetDefaultAttributes(int index, const TqvStyleSubject* subject) const {
    if (index < isFooter || index > isHeader || !Column().GridView())
        return TqvCustomGridTableItemStyles::GetDefaultAttributes(index, subject);
    const TqvGridTableViewStyles& of_view = Column().GridView()->Styles();
    const GridStyleSubject& cell = GridStyleSubject::Of(subject);
    if (index == isFooter)
        return of_view.GetFooterParams(static_cast<TqvCustomGridRow*>(cell.Record), &Column(), cell.GroupLevel,
                                       cell.Summary.Get());
    if (index == isGroupSummary)
        return of_view.GetGroupSummaryParams(static_cast<TqvGridGroupRow*>(cell.Record), cell.Summary.Get());
    return of_view.GetHeaderParams(&Column());
}

}  // namespace kwv

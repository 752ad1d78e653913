#include "library/grid/styles/custom_table_view_styles.h"

#include "library/foundation/drawing/color_mixing.h"
#include "library/foundation/look/painter.h"
#include "library/grid/columns/table_item.h"
#include "library/grid/data/record.h"
#include "library/grid/styles/grid_style_subject.h"
#include "library/grid/styles/item_styles.h"
#include "library/grid/table/custom_table_view.h"
#include "platform/objects/class_info.h"

namespace kwv {

namespace {

int StripeOf(const TqvCustomGridRecord& record) {
    return record.Index() % 2 == 0 ? TqvCustomGridTableViewStyles::vsContentEven
                                   : TqvCustomGridTableViewStyles::vsContentOdd;
}

}  // namespace

const ClassInfo& TqvCustomGridTableViewStyles::Info() {
    using T = TqvCustomGridTableViewStyles;
    static const ClassInfo info = Describe<T>("TqvCustomGridTableViewStyles", TqvCustomGridViewStyles::Info())
                                      .Reference("Content", &T::Content, &T::SetContent)
                                      .Reference("ContentEven", &T::ContentEven, &T::SetContentEven)
                                      .Reference("ContentOdd", &T::ContentOdd, &T::SetContentOdd)
                                      .Reference("FilterBox", &T::FilterBox, &T::SetFilterBox)
                                      .Reference("Inactive", &T::Inactive, &T::SetInactive)
                                      .Reference("IncSearch", &T::IncSearch, &T::SetIncSearch)
                                      .Reference("Selection", &T::Selection, &T::SetSelection)
                                      .Event("OnGetContentStyle", &T::OnGetContentStyle);
    return info;
}

void TqvCustomGridTableViewStyles::Assign(const TPersistent& source) {
    TqvCustomGridViewStyles::Assign(source);
    if (const auto* const other = dynamic_cast<const TqvCustomGridTableViewStyles*>(&source)) {
        CopyHandlers(source, *this);
        for (int index = vsContent; index <= vsSelection; ++index)
            SetStyle(index, other->GetStyle(index));
    }
}

TqvCustomGridTableView* TqvCustomGridTableViewStyles::TableView() const {
    return static_cast<TqvCustomGridTableView*>(GridView());
}

TqvViewParams TqvCustomGridTableViewStyles::GetDataCellParams(TqvCustomGridRecord* record,
                                                              TqvCustomGridTableItem* item) const {
    return GetDataCellParams(record, item, TableView() && TableView()->DrawsRecordCellSelected(record, item));
}

TqvViewParams TqvCustomGridTableViewStyles::GetDataCellParams(TqvCustomGridRecord* record, TqvCustomGridTableItem* item,
                                                              bool is_selected) const {
    return is_selected ? GetSelectionParams(record, item) : GetDataCellContentParams(record, item);
}

TqvViewParams TqvCustomGridTableViewStyles::GetDataCellContentParams(TqvCustomGridRecord* record,
                                                                     TqvCustomGridTableItem* item) const {
    return item ? item->Styles().GetContentParams(record) : GetDefaultItemContentParams(record, nullptr);
}

TqvViewParams TqvCustomGridTableViewStyles::GetSelectionParams(TqvCustomGridRecord* record, TPersistent* item) const {
    const TqvCustomGridTableView* const view = TableView();
    const bool is_active = view && (record ? view->DrawsRecordActive(*record) : view->IsControlFocused());
    const GridStyleSubject cell(record, item);
    TqvViewParams params = ResolveAttributes(is_active ? vsSelection : vsInactive, &cell);
    params.Bitmap = nullptr;
    return params;
}

TqvViewParams TqvCustomGridTableViewStyles::GetItemContentParams(TqvCustomGridRecord* record, TPersistent* item) const {
    return GetDataCellContentParams(record, dynamic_cast<TqvCustomGridTableItem*>(item));
}

TqvViewParams TqvCustomGridTableViewStyles::GetDefaultItemContentParams(TqvCustomGridRecord* record,
                                                                        TqvCustomGridTableItem* item) const {
    return GetRecordContentParams(record, item);
}

TqvViewParams TqvCustomGridTableViewStyles::GetRecordContentParams(TqvCustomGridRecord* record,
                                                                   TqvCustomGridTableItem* item) const {
    TqvStyle* style = nullptr;
    if (record && TableView())
        AskForStyle(OnGetContentStyle, *TableView(), record, item, style);
    const GridStyleSubject cell(record, item);
    return ResolveAttributes(record && GetStyle(StripeOf(*record)) ? StripeOf(*record) : vsContent, &cell, style);
}

bool TqvCustomGridTableViewStyles::DependsOnRecord(const TqvCustomGridTableItem& item) const {
    return OnGetContentStyle || item.Styles().OnGetContentStyle;
}

TqvStyleAttributes TqvCustomGridTableViewStyles::GetDefaultAttributes(int index, const TqvStyleSubject* subject) const {
    const GridStyleSubject& cell = GridStyleSubject::Of(subject);
    TqvStyleAttributes params = TqvCustomGridViewStyles::GetDefaultAttributes(index, subject);
    if (cell.Record && (index == vsSelection || index == vsInactive))
        params = GetItemContentParams(cell.Record, cell.Item);

    switch (index == vsContent && cell.Record ? StripeOf(*cell.Record) : index) {
        case vsContent: return InColors(std::move(params), PainterColor::Content, PainterColor::ContentText);
        case vsContentEven: return InColors(std::move(params), PainterColor::ContentEven, PainterColor::ContentText);
        case vsContentOdd: return InColors(std::move(params), PainterColor::ContentOdd, PainterColor::ContentText);
        case vsFilterBox: return InColors(std::move(params), PainterColor::FilterBox, PainterColor::FilterBoxText);
        case vsInactive: return InColors(std::move(params), PainterColor::Inactive, PainterColor::InactiveText);
        case vsSelection: return InColors(std::move(params), PainterColor::Selection, PainterColor::SelectionText);
        default: return params;
    }
}

// In the colours of a dark window the face of a button and its shadow, say, are nearly the same.
TqvViewParams TqvCustomGridTableViewStyles::InColors(TqvViewParams params, PainterColor back, PainterColor text) const {
    const TqvCustomLookAndFeelPainter& look = LookAndFeelPainter();
    params.Color = look.Color(back);
    params.TextColor = look.Color(text);
    if (!IsReadableOn(params.Color, params.TextColor))
        params.TextColor = clBtnText;
    return params;
}

}  // namespace kwv

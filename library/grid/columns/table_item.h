// An item of a table view: one field of its records, and how that is shown. The column is its one descendant.
//
// The item keeps its caption, width and editor. Its values, its sort order and its group level live in the data
// controller, and its place among the others in the view. Outside a view it keeps what it is given and tells nobody.
#pragma once

#include "library/data/controller/order/sorting_fields.h"
#include "library/foundation/drawing/canvas.h"
#include "library/foundation/look/painter_arguments.h"
#include "library/grid/columns/best_fit.h"
#include "library/grid/columns/item_events.h"
#include "library/grid/options/date_time_kinds.h"
#include "library/grid/view/grid_kinds.h"
#include "library/grid/view/view_state.h"
#include "platform/objects/component.h"

#include <optional>

namespace kwv {

class ItemEditor;
class TqvCustomEditData;
class TqvCustomEditStyle;
class TqvCustomEditViewData;
class TqvCustomGridTableItemOptions;
class TqvCustomGridTableItemStyles;
class TqvEditRepositoryItem;
class TqvGridFilteringDateRanges;
class TqvGridGroupingDateRanges;
class TqvGridItemDataBinding;
enum class TqvEditSupportedOperation;

// The room between the borders of a cell and its editor, on each side.
constexpr int GridCellEditorMargin = 1;

class TqvCustomGridTableItem : public TComponent, public TableItemEvents, public IqvGridStoredObject {
public:
    explicit TqvCustomGridTableItem(TComponent* owner = nullptr);
    ~TqvCustomGridTableItem() override;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
    // Takes over the settings and events of another item, but neither its place nor its values.
    void Assign(const TPersistent& source) override;
    // The part of Assign that takes the handlers, also those of its styles and its editor.
    void AssignEvents(const TqvCustomGridTableItem& source);
    void HandlerChanged() override;
    void SetTag(std::intptr_t value) override;
    // Caption, width and the header's alignments are no longer assigned.
    virtual void RestoreDefaults();
    void DefineProperties(ExtraEntries& entries) override;
    TComponent* GetParentComponent() const override;
    void SetParentComponent(TComponent* parent) override;

    TqvCustomGridTableItemOptions& Options() const { return *options_; }
    TqvCustomGridTableItemStyles& Styles() const { return *styles_; }
    // Stored forms have these entries. They never fire.
    TNotifyEvent PropertiesEvents, StylesEvents;

    // --- its part of the view's stored state

    // Its ID while the view has a StoringName, and else its name.
    QString GetStoredObjectName() const override;
    bool GetStoredProperties(TStrings& names) override;
    Variant GetStoredPropertyValue(const QString& name) override;
    void SetStoredPropertyValue(const QString& name, const Variant& value) override;

    // --- its place in the view

    // Null while it belongs to none.
    TqvCustomGridTableView* GridView() const { return view_; }
    // Only an item that belongs to a view has one. Asking another is an error.
    TqvGridItemDataBinding& DataBinding() const;
    // Items are numbered from 0 as they are made. It stays the same when they are moved, so FindItemByID finds them.
    int ID() const { return id_; }
    // The position among all items, which is also the index of its item in the data controller. −1 outside a view.
    // It changes when items are moved, also by RestoreFrom: keep a reference to the item, and not this number.
    int Index() const { return index_; }
    void SetIndex(int value);
    // The position among the visible items, or −1.
    int VisibleIndex() const { return visible_index_; }
    bool IsFirst() const { return visible_index_ == 0; }
    bool IsLast() const;
    bool IsLoading() const;
    bool IsDestroying() const { return Is(ComponentState::Destroying); }

    virtual bool Visible() const { return visible_; }
    void SetVisible(bool value);
    // Whether it counts among the visible items. A descendant may show fewer than are Visible.
    virtual bool ActuallyVisible() const { return Visible(); }
    // Whether a person is offered to show and hide it.
    virtual bool VisibleForCustomization() const { return visible_for_customization_; }
    void SetVisibleForCustomization(bool value);
    virtual bool IsVisibleForCustomization() const { return VisibleForCustomization(); }

    // --- header

    QString Caption() const { return caption_ ? *caption_ : GetDefaultCaption(); }
    void SetCaption(const QString& value);
    bool IsCaptionAssigned() const { return caption_.has_value(); }
    // The name where the header's won't do: in group rows, filters and lists of items.
    const QString& AlternateCaption() const { return alternate_caption_; }
    void SetAlternateCaption(const QString& value);
    // That name, or the caption while there is none.
    QString GetAlternateCaption() const;
    QString GetFilterCaption() const { return GetAlternateCaption(); }
    // The text that its header shows.
    virtual QString GetVisibleCaption() const { return Caption(); }

    Alignment HeaderAlignmentHorz() const { return header_alignment_horz_; }
    void SetHeaderAlignmentHorz(Alignment value) { Change(header_alignment_horz_, value, TqvViewChangeKind::Layout); }
    VerticalAlignment HeaderAlignmentVert() const { return header_alignment_vert_; }
    void SetHeaderAlignmentVert(VerticalAlignment value) {
        Change(header_alignment_vert_, value, TqvViewChangeKind::Layout);
    }

    // --- width

    // Far beyond any screen, and small enough for the widths of thousands of items to be added up.
    static constexpr int MaxWidth = 100'000;
    int Width() const { return width_ ? *width_ : GetDefaultWidth(); }
    // It is raised to MinWidth, unless the width is fixed.
    void SetWidth(int value);
    // The whole width while that is fixed.
    int MinWidth() const { return HasFixedWidth() ? Width() : min_width_; }
    void SetMinWidth(int value);
    virtual bool HasFixedWidth() const { return false; }
    // Whether it keeps its width when the view's width is shared out among the items.
    virtual bool IsWidthFixedNow() const;
    // Gives it this width even where the items share the view's: the others give way.
    virtual void ForceWidth(int value);

    // 0: no limit.
    int BestFitMaxWidth() const { return best_fit_max_width_; }
    void SetBestFitMaxWidth(int value);
    // Makes it just wide enough for what it shows.
    virtual void ApplyBestFit(TqvGridBestFitOptions options = {});
    virtual int GetBestFitWidth();

    // --- sorting and grouping. Outside a view it is neither sorted nor grouped.

    TqvDataSortOrder SortOrder() const;
    void SetSortOrder(TqvDataSortOrder value);
    // The position among the sorted items, or −1.
    int SortIndex() const;
    void SetSortIndex(int value);
    // The level of its groups, or −1. Setting it doesn't hide the item.
    int GroupIndex() const;
    void SetGroupIndex(int value);
    bool WasVisibleBeforeGrouping = false;
    // What Options().SortByDisplayText() comes to. The editor has a say only when `ask_editor` is set.
    bool IsSortingByDisplayText(bool ask_editor) const;

    TqvGridDateTimeGrouping DateTimeGrouping() const { return date_time_grouping_; }
    void SetDateTimeGrouping(TqvGridDateTimeGrouping value);
    // Its own, or the view's in place of Default.
    TqvGridDateTimeGrouping GetEffectiveDateTimeGrouping() const;

    // --- filtering

    // Whether the view's filter has a condition on it. False removes these; true does nothing.
    bool Filtered() const;
    void SetFiltered(bool value);
    virtual bool GetFilterable() const { return CanFilter(FilterBy::AnyMeans); }
    // Whether its popup has check boxes, begins with the values chosen last, and lists only those of shown records.
    virtual bool CanFilterUsingChecks() const;
    virtual bool CanFilterMRUValueItems() const;
    virtual bool UsesFilteredItemsList() const;

    // --- ranges of dates. Only an item whose values are dates uses any.

    TqvGridFilteringDateRanges& FilteringDateRanges() const { return *filtering_date_ranges_; }
    TqvGridGroupingDateRanges& GroupingDateRanges() const { return *grouping_date_ranges_; }
    // Each fills its list anew from the options, and then lets the events of the view and the item change it.
    virtual void InitFilteringDateRanges();
    virtual void InitGroupingDateRanges();
    // Called before the groups are made anew. It fills that list anew if an event has a say, or the day is another.
    virtual void CheckGroupingDateRanges();
    virtual TqvGridDateTimeFilters GetDateTimeHandlingFilters() const;
    // Whether its popup offers "Yesterday" and its kin, and whether it offers the filtering ranges.
    virtual bool UsesRelativeDateFilters() const;
    virtual bool UsesFilteringDateRanges() const;
    virtual bool UsesGroupingDateRanges() const;

    // --- focus

    bool Focused() const;
    // False passes the focus on to the next item of the record.
    void SetFocused(bool value);
    // With CellMultiSelect the selected rows are selected in this item alone then.
    virtual void Focus();
    // Whether the incremental search is going on in this item.
    bool IncSearching() const;
    // Null unless the focused row is laid out and has a cell for this item.
    virtual TqvGridTableDataCellViewInfo* GetFocusedCellViewInfo() const;
    virtual bool IsFocusedCellPartlyHidden() const;

    // --- its cells that are laid out now, from top to bottom. They end when the view is laid out anew.

    int GetCellCount() const;
    TqvGridTableDataCellViewInfo& GetCell(int index) const;

    // --- editing, in the focused row

    // Whether its editor is open.
    bool Editing() const;
    // False drops what was typed.
    void SetEditing(bool value);
    // Whether the editor can open now: the cell is laid out, takes the focus, and may be edited.
    virtual bool CanInitEditing() const;
    // Begins the edit of the record, and answers whether the item's value may be changed.
    virtual bool InitEditing();
    // What the editor is given, and where its value goes.
    virtual Variant GetEditValue() const;
    virtual void SetEditValue(const Variant& value);
    // Those of the open editor, or else those that it would get. Null when there are none.
    TqvCustomEditProperties* GetEditingProperties() const;
    // What its editor remembers between two edits, such as the size of its popup. Other properties begin anew.
    std::unique_ptr<TqvCustomEditData>& EditData() const;
    void SetLastEditingProperties(const TqvCustomEditProperties& properties);

    // --- what a person may do with it. The editor, the view's options and its own must all agree.

    virtual bool CanAutoHeight() const;
    virtual bool CanEdit() const;
    // Filtering by its popup needs more than filtering by other means.
    enum class FilterBy : std::uint8_t { AnyMeans, Popup };
    virtual bool CanFilter(FilterBy means) const;
    // Without a record: whether cells take the focus at all.
    virtual bool CanFocus(const TqvCustomGridRecord* record) const;
    virtual bool CanGroup() const;
    virtual bool CanHide() const;
    virtual bool CanHorzSize() const { return !HasFixedWidth(); }
    virtual bool CanIgnoreTimeForFiltering() const;
    virtual bool CanIncSearch() const;
    virtual bool CanMove() const;
    virtual bool CanScroll() const { return true; }
    virtual bool CanSort() const;
    virtual bool ShowOnUngrouping() const { return true; }
    virtual bool ShowButtons(bool is_record_focused) const;

    // --- its editor: that of the repository item, or else its own, or else the default one of its value type

    // Its own properties. Null while no class is chosen.
    TqvCustomEditProperties* Properties() const;
    // Copies into its own, if it has any.
    void SetProperties(const TqvCustomEditProperties& value);
    const ClassInfo* PropertiesClass() const;
    void SetPropertiesClass(const ClassInfo* value);
    // A name that isn't registered stands for no class.
    QString PropertiesClassName() const;
    void SetPropertiesClassName(const QString& value);
    // Chooses the class and answers the properties: `column.UseProperties<TqvSpinEditProperties>().SetMaxValue(9);`
    template <class EditProperties>
    EditProperties& UseProperties() {
        SetPropertiesClass(&EditProperties::Info());
        return static_cast<EditProperties&>(*Properties());
    }
    TqvEditRepositoryItem* RepositoryItem() const;
    void SetRepositoryItem(TqvEditRepositoryItem* value);

    // The properties in force, or null. Items may share them, so they answer with this item's defaults only until
    // somebody else asks for them: ask again before each use.
    TqvCustomEditProperties* GetPropertiesForDisplay() const;
    TqvCustomEditProperties* GetPropertiesForRecord(TqvCustomGridRecord* record) const;
    // This makes a record object only when OnGetProperties needs one.
    TqvCustomEditProperties* GetPropertiesForRecordIndex(int record) const;
    // For the cell of the focused record.
    virtual TqvCustomEditProperties* GetPropertiesForEdit() const;

    // --- laying out its cells

    // What lays out cells with these properties. It has a style of its own, and is for use within one layout,
    // whatever handlers do meanwhile. Its Data is a `TqvCustomGridRecord*`, for OnGetDisplayText.
    std::shared_ptr<TqvCustomEditViewData> CreateEditViewData(TqvCustomEditProperties& properties);
    // The same, but one serves all cells that show the item's usual properties: set all that differs from cell to cell.
    std::shared_ptr<TqvCustomEditViewData> GetEditViewData(TqvCustomEditProperties& properties);
    virtual std::unique_ptr<TqvCustomEditStyle> CreateCellStyle(const TqvCustomEditProperties& properties) const;
    virtual void InitStyle(TqvCustomEditStyle& style, const TqvViewParams& params, bool is_record_focused) const;
    // The height of an empty cell.
    virtual int CalculateDefaultCellHeight(TCanvas& canvas, const TFont& font);

    // --- these fire its events

    virtual void DoCustomDrawCell(TCanvas& canvas, TqvGridTableDataCellViewInfo& cell, bool& done);
    virtual void DoGetCellHint(TqvCustomGridRecord& record, TqvGridTableDataCellViewInfo& cell, TPoint mouse,
                               QString& text, bool& is_multi_line, TRect& text_rect);
    virtual void DoGetDataText(int record, QString& text);
    virtual void DoGetDisplayText(TqvCustomGridRecord* record, QString& text);
    virtual void DoGetFilterDisplayText(const Variant& value, QString& text);
    virtual void DoGetFilterValues(TqvFilterValueList& list);
    virtual void DoUserFiltering(const Variant& value, const QString& text);
    virtual void DoInitFilteringDateRanges();
    virtual void DoInitGroupingDateRanges();

    // --- for its view and its parts

    // Passes the change on to the view, if there is one.
    virtual void Changed(TqvViewChangeKind kind);
    // Called when the item has been added to the view and its data controller, and with null when it has left them.
    virtual void SetGridView(TqvCustomGridTableView* view);
    void SetID(int value) { id_ = value; }
    // Called when the records have changed as a whole.
    virtual void DataChanged();
    virtual void ValueTypeClassChanged();
    // Called when it groups dates in another way.
    virtual void DateTimeHandlingChanged();

protected:
    void Initialize() override;
    void BeforeDestruction() override;
    bool IsFreedLate() const override { return true; }

    virtual std::unique_ptr<TqvCustomGridTableItemOptions> CreateOptions();
    virtual std::unique_ptr<TqvCustomGridTableItemStyles> CreateStyles();
    virtual std::unique_ptr<TqvGridFilteringDateRanges> CreateFilteringDateRanges();
    virtual std::unique_ptr<TqvGridGroupingDateRanges> CreateGroupingDateRanges();
    // The body of Assign. It runs inside one update of the view.
    virtual void AssignSettings(const TqvCustomGridTableItem& source);

    virtual QString GetDefaultCaption() const;
    virtual QString GetDefaultAlternateCaption() const { return Caption(); }
    virtual int GetDefaultWidth() const;
    // The properties for a record, after OnGetProperties has seen them.
    virtual TqvCustomEditProperties* GetProperties(TqvCustomGridRecord* record) const;
    // Has the properties take from this item whatever they leave unassigned.
    virtual void InitProperties(TqvCustomEditProperties& properties) const;

    // The width of its widest cell.
    virtual int CalculateBestFitWidth() { return MeasureWidestCell(*this); }
    // Called when ApplyBestFit has set the width.
    virtual void BestFitApplied(TqvGridBestFitOptions) {}
    virtual void CaptionChanged();
    virtual void VisibleChanged() {}
    virtual void VisibleForCustomizationChanged() { Changed(TqvViewChangeKind::Properties); }

    virtual bool IsVisibleStored() const { return true; }
    virtual bool IsVisibleForCustomizationStored() const { return !visible_for_customization_; }
    bool IsWidthStored() const { return width_.has_value(); }
    bool IsSortOrderStored() const { return SortOrder() != TqvDataSortOrder::None && SortIndex() >= 0; }
    // Unlike MinWidth() it is the same while the width is fixed.
    int StoredMinWidth() const { return min_width_; }

    // The body of most setters.
    template <class T>
    void Change(T& field, const std::type_identity_t<T>& value, TqvViewChangeKind kind) {
        if (std::exchange(field, value) != value)
            Changed(kind);
    }

private:
    friend class GridItemList;

    bool IsCaptionStored() const { return caption_ && *caption_ != GetDefaultCaption(); }
    // Whether the data controller knows it. On its way into and out of the view it doesn't.
    bool HasField() const { return view_ && index_ >= 0; }
    bool HasDates() const;
    void StoreVisible(bool value);
    void EditorReplaced();
    void EditorSettingsChanged();
    bool EditorSupports(TqvEditSupportedOperation operation) const;
    TqvCustomEditProperties* Initialized(TqvCustomEditProperties* properties) const;

    TqvCustomGridTableView* view_ = nullptr;
    int id_ = 0, index_ = -1, visible_index_ = -1;
    bool visible_ = false, visible_for_customization_ = true;

    std::optional<QString> caption_;
    QString alternate_caption_;
    Alignment header_alignment_horz_ = Alignment::Left;
    VerticalAlignment header_alignment_vert_ = VerticalAlignment::Top;
    std::optional<int> width_;
    int min_width_ = 20, best_fit_max_width_ = 0;
    TqvGridDateTimeGrouping date_time_grouping_ = TqvGridDateTimeGrouping::Default;

    std::unique_ptr<TqvGridItemDataBinding> data_binding_;
    std::unique_ptr<ItemEditor> editor_;
    std::unique_ptr<TqvGridFilteringDateRanges> filtering_date_ranges_;
    std::unique_ptr<TqvGridGroupingDateRanges> grouping_date_ranges_;
    std::unique_ptr<TqvCustomGridTableItemOptions> options_;
    std::unique_ptr<TqvCustomGridTableItemStyles> styles_;
};

}  // namespace kwv
